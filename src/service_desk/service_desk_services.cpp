#include "service_desk/service_desk_services.h"

#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "service_desk/moderator/gm_service.h"
#include "service_desk/support/media_manager.h"
#include "service_desk/support/video_mgr.h"

void StartServiceDeskServices() {
  FgwNetEvents& routes = FgwNetEvents::Inst();
  routes.SetHandler(ConstCfg::GM_SVR, [](const FgwReply& reply) {
    GMService::Inst().GMServiceProcess(reply.result, reply.messageId, reply.body);
  });
  routes.SetHandler(FgwNetEvents::MediaServer, [](const FgwReply& reply) {
    VideoMgrService::Process(reply.result, reply.messageId, reply.body);
  });
  MediaManager::Inst();  // it hears of a log-out from now on
}
