/*
 * Connects the service desk to the gateway at start-up. Replies of the moderator server go to
 * GMService and those of the media server to VideoMgrService, each through a handler set here. It
 * also names the replies that are still welcome when they come late, and creates the two
 * singletons that must listen from the beginning.
 */
#include "service_desk/service_desk_services.h"

#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/messages/uploadsvr.pb.h"
#include "service_desk/moderator/gm_service.h"
#include "service_desk/support/kept_support_chat.h"
#include "service_desk/support/media_manager.h"
#include "service_desk/support/support_outbox.h"
#include "service_desk/support/video_mgr.h"

void StartServiceDeskServices() {
  using namespace proto::gm;
  FgwNetEvents& routes = FgwNetEvents::Inst();
  routes.SetHandler(ConstCfg::GM_SVR, [](const FgwReply& reply) {
    // The history is passed on first, and only then does the outbox hear how its look-up ended.
    // The context is checked here because GMServiceProcess doesn't receive it; a history reply
    // without one is none of the outbox's business.
    GMService::Inst().GMServiceProcess(reply.result, reply.messageId, reply.body);
    if (reply.messageId == MTID_GM_CHAT_GET_HISTORY && reply.context)
      SupportOutbox::Inst().OnLookedUp(reply.result);
  });
  routes.SetHandler(FgwNetEvents::MediaServer, [](const FgwReply& reply) {
    VideoMgrService::Process(reply.result, reply.messageId, reply.body);
  });
  // What moderators have done to somebody isn't among these: the answer doesn't say to whom.
  routes.WelcomeLate(ConstCfg::GM_SVR,
                     {MTID_GM_GET_PERMISSION, MTID_GM_GET_COMPLAINT_LIST, MTID_GM_CHAT_LOGIN,
                      MTID_GM_GET_UNREAD_MESSAGE, MTID_GM_CHAT_GET_HISTORY});
  routes.WelcomeLate(FgwNetEvents::MediaServer,
                     {UploadSvr::MTID_UPLOAD_VIDEO, UploadSvr::MTID_DOWNLOAD_VIDEO});
  KeptSupportChat::Inst();  // they hear of messages and of a log-out from now on
  MediaManager::Inst();
}
