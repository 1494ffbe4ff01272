/*
 * Routes messages by server type. Init() makes a slot for each type listed there, services fill
 * them through SetHandler(), and onReceiveFgwMessage() looks up the slot of each reply and calls
 * it. Time-outs take the same path as answers, so a handler has to look at the result before the
 * body. Late replies are dropped first, unless WelcomeLate() has named their server type and
 * message id.
 */
#include "net/gateway/fgw_net_events.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/messages/constcfg.pb.h"

void FgwNetEvents::Init() {
  using namespace ConstCfg;
  // The element type is spelled out because the list mixes enumerators with the plain int
  // MediaServer, from which no common type could be deduced. A type listed here has a slot before
  // its service sets a handler, so its messages don't reach the error at the end of
  // onReceiveFgwMessage().
  for (const int serverType : std::initializer_list<int>{SVR_TYPE_LD_SVR,
                                                         SVR_TYPE_VIDEO_SMART_RECORD_CHESS_SVR,
                                                         SVR_TYPE_SHOP,
                                                         SVR_TYPE_ONLINE_PUSH_SVR,
                                                         SVR_TYPE_TASK,
                                                         SVR_TYPE_GAME_MATCH,
                                                         SVR_TYPE_GAME_LDVS,
                                                         SVR_TYPE_GAME_LDVS_MGR,
                                                         SVR_TYPE_GAME_LDVS_RECORD,
                                                         SVR_TYPE_LIMIT_SVR,
                                                         SVR_TYPE_PRIVATECHAT,
                                                         SVR_TYPE_SYSTEM_NOTICE,
                                                         SVR_TYPE_USER_INFO_PANEL_SVR,
                                                         SVR_TYPE_ROOM_USER_LIST_SVR,
                                                         SVR_TYPE_FRIEND_SVR,
                                                         SVR_TYPE_GAME_SKILL,
                                                         SVR_TYPE_KAIRO,
                                                         SVR_TYPE_ANSWER_CARD,
                                                         USERINFO_SVR,
                                                         GAME_SVR_MGR,
                                                         BROADCAST_SVR_MGR,
                                                         BROADCAST_SVR,
                                                         CHAT_SVR_MGR,
                                                         CHAT_SVR,
                                                         QeLogSvr,
                                                         PC_BROADCAST_ADAPTOR,
                                                         PAY_SVR,
                                                         OB_MEMBER_SVR,
                                                         GM_SVR,
                                                         ONLINE_STATE_SVR,
                                                         AI_SVR,
                                                         GAME_PASSTHOUGH_SVR,
                                                         RECORD_CHESS_SVR,
                                                         GAME_LD_RANDOM_SVR,
                                                         GAME_LD_BANK_SVR,
                                                         GAME_SVR,
                                                         MediaServer})
    Route(serverType);
}

Slot<void(const FgwReply&)>& FgwNetEvents::Route(int serverType) {
  // Makes a slot only if the type has none and otherwise returns the existing one, so SetHandler()
  // also works for a type that Init() doesn't list. The reference stays valid when more slots are
  // added, as unordered_map doesn't move its elements.
  return handlers_.try_emplace(serverType, u"server %1"_s.arg(serverType)).first->second;
}

void FgwNetEvents::SetHandler(int serverType, Handler handler) {
  // The lambda takes a whole FgwReply, which fits only the other overload, so this doesn't call
  // itself. The shorter form hides serverType, serverId and isLate; a service that must recognise
  // late replies needs a ReplyHandler.
  SetHandler(serverType, [handler = std::move(handler)](const FgwReply& reply) {
    handler(reply.result, reply.messageId, reply.body, reply.context);
  });
}

void FgwNetEvents::SetHandler(int serverType, ReplyHandler handler) {
  Route(serverType) = std::move(handler);
}

void FgwNetEvents::WelcomeLate(int serverType, std::initializer_list<int> messageIds) {
  // Kept as pairs, so that the same message id from another server type isn't let through. The id
  // must be the one the reply carries: for SVR_TYPE_KAIRO and SVR_TYPE_LD_SVR that is 12302, not
  // the 12301 that was asked. Repeated calls add to the set.
  for (const int messageId : messageIds) welcomeLate_.insert({serverType, messageId});
}

void FgwNetEvents::onReceiveFgwMessage(const FgwReply& reply) {
  // OverTime itself is not marked late and always passes; this stops only what arrives after it.
  if (reply.isLate && !welcomeLate_.contains({reply.serverType, reply.messageId}))
    return Log::Info(MT::FGW,
                     u"onReceiveFgwMessage too late: %1:%2"_s.arg(reply.serverType).arg(reply.messageId));
  if (reply.result != 0)
    Log::Info(MT::FGW, u"onReceiveFgwMessage result: %1 gamesvrType: %2 msgid: %3"_s.arg(reply.result)
                           .arg(reply.serverType)
                           .arg(reply.messageId));
  // A type with a slot ends here, and the list below matters only for types without one. The
  // handler runs within this call, so what it throws goes back to the caller; FGWChannel catches
  // std::exception there.
  if (const auto found = handlers_.find(reply.serverType); found != handlers_.end())
    return found->second(reply);
  // The client has no use for what these say: notices, and the receipts of its reports of state.
  for (const int unheard :
       {ConstCfg::SVR_TYPE_USER_LIST_MGR_SVR, ConstCfg::EXERCISE_SVR, ConstCfg::STATES_SVR})
    if (reply.serverType == unheard) return;
  // Reached only by types that have no slot and aren't in the list above. A new server type needs
  // a handler or an entry in Init(), or a place in that list if its messages are to be ignored.
  Log::Error(MT::FGW,
             u"FgwNetEvents SvrType: %1 svrId: %2 messageID: %3 message unhandle"_s.arg(reply.serverType)
                 .arg(reply.serverId)
                 .arg(reply.messageId));
}
