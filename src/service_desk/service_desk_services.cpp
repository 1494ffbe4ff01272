#include "service_desk/service_desk_services.h"

#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/moderator/gm_service.h"
#include "service_desk/support/media_manager.h"
#include "service_desk/support/video_mgr.h"

void StartServiceDeskServices() {
  FgwNetEvents& routes = FgwNetEvents::Inst();
  routes.SetHandler(ConstCfg::GM_SVR, [](const FgwReply& reply) {
    const bool isLate = reply.messageId == proto::gm::MTID_GM_CHAT_SEND_MESSAGE && !reply.context;
    if (isLate) return;  // its message has been given up, and the next one waits for its own answer
    GMService::Inst().GMServiceProcess(reply.result, reply.messageId, reply.body);
  });
  routes.SetHandler(FgwNetEvents::MediaServer, [](const FgwReply& reply) {
    VideoMgrService::Process(reply.result, reply.messageId, reply.body);
  });
  MediaManager::Inst();  // it hears of a log-out from now on
}
