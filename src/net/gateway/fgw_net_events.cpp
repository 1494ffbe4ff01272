#include "net/gateway/fgw_net_events.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/messages/constcfg.pb.h"

void FgwNetEvents::SetHandler(int serverType, Handler handler) {
  SetHandler(serverType, [handler = std::move(handler)](const FgwReply& reply) {
    handler(reply.result, reply.messageId, reply.body, reply.context);
  });
}

void FgwNetEvents::SetHandler(int serverType, ReplyHandler handler) {
  handlers_[serverType] = std::move(handler);
}

void FgwNetEvents::onReceiveFgwMessage(const FgwReply& reply) {
  if (const auto found = handlers_.find(reply.serverType); found != handlers_.end()) {
    const auto handler = found->second;  // it may register others
    handler(reply);
    return;
  }
  // Two servers send notices that the client has no use for.
  if (reply.serverType == ConstCfg::SVR_TYPE_USER_LIST_MGR_SVR || reply.serverType == ConstCfg::EXERCISE_SVR)
    return;
  Log::Error(MT::FGW,
             u"FgwNetEvents SvrType: %1 svrId: %2 messageID: %3 message unhandle"_s.arg(reply.serverType)
                 .arg(reply.serverId)
                 .arg(reply.messageId));
}
