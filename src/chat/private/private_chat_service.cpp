/*
 * Routes the answers and notices of the private-chat server: the message id picks the protobuf
 * type and the PrivateChatMsg handler that gets the decoded body. A result other than 0 skips the
 * handlers, and the request kept in the reply's context decides how to recover. A sent line
 * without an answer is first looked for in the partner's history, then sent again if it isn't
 * there. When that doesn't help either, LostLines keeps it with a message for the player.
 */
#include "chat/private/private_chat_service.h"

#include "chat/lost_lines.h"
#include "chat/private/private_chat_command.h"
#include "chat/private/private_chat_msg.h"
#include "chat/private/short_message_data.h"
#include "chat/room/peer_text.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"

static PrivateRequest AskedBy(const FgwReply& reply) {
  // A reply without a request in its context gets a default one, so the callers needn't test for
  // it.
  const auto request = reply.context.As<PrivateRequest>();
  return request ? *request : PrivateRequest();
}

// Request is deduced from the handler: for one that takes just the message the pack is empty and
// AskedBy isn't called, otherwise the request is passed along. A body that can't be decoded is
// dropped here without a call.
template <class Message, class... Request>
static void ApplyPrivateReply(const FgwReply& reply, void (*handler)(const Message&, Request...)) {
  if (const auto message = NetMessage::DecodeProto<Message>(reply.body))
    handler(*message, static_cast<Request>(AskedBy(reply))...);
}

static void KeepLost(const PrivateRequest& request) {
  const ShortMessageData::PrivateUser* user = ShortMessageData::Inst().Find(request.partner);
  // A partner who isn't in the list is named by his uid.
  const QString name = user ? PeerName(user->target_info().nickname()) : QString::number(request.partner);
  LostLines::Inst().Keep(request.line, u"网络错误，发给%1的消息请稍后重试"_s.arg(name));
}

// Nothing came in time.
static void OnPrivateSilence(int messageId, PrivateRequest request) {
  using namespace proto::privatechat;
  const bool isOnline = ChannelMgr::Inst().FGWChannelIsConnected();  // else all is asked for when it is back
  if (LostLines::Inst().TakeUnseen(request.line.id)) {
    // Decided before isRepeated is set below, or no line would ever be looked for. When the search
    // itself fails, it arrives here as MTID_GET_CHAT and so goes to KeepLost.
    const bool isWorthALook = messageId == MTID_SEND_PRIVATECHAT && isOnline && !request.isRepeated;
    request.isRepeated = true;
    return isWorthALook ? PrivateChatCommand::LookForLine(request) : KeepLost(request);
  }
  if (!isOnline) return;
  if (request.repeat) request.repeat();
  if (messageId != MTID_DELCHAT) return;
  PrivateChatCommand::GetChatUserRequest();  // it shows whether he is gone
  PrivateChatCommand::GetUnreadCountRequest();
}

// The history that a line was looked for in has come.
static void OnLookedFor(const PrivateRequest& request) {
  if (LostLines::Inst().TakeUnseen(request.line.id)) return PrivateChatCommand::SendAgain(request);
  PrivateChatCommand::GetChatUserRequest();  // it is in there, and perhaps the last one
}

void PrivateChatService::PrivateChatServiceProcess(const FgwReply& reply) {
  using namespace proto::privatechat;
  const QString arrival = u"PrivateChatService PrivateChatServiceProcess msgID: %1"_s.arg(reply.messageId);
  if (reply.result != 0) {
    OnPrivateSilence(reply.messageId, AskedBy(reply));
    const QString name = QString::fromStdString(PRICHAT_MSG_ID_Name(reply.messageId));
    return Log::Error(MT::Chat, arrival + u" proto: %1 result: %2"_s.arg(name).arg(reply.result));
  }
  Log::Info(MT::Chat, arrival + u" result: 0"_s);
  switch (reply.messageId) {
    case MTID_SEND_PRIVATECHAT:
      return ApplyPrivateReply(reply, PrivateChatMsg::SendRsp);
    case MTID_SEND_CHATNOTIFY:
      return ApplyPrivateReply(reply, PrivateChatMsg::NotifyRsp);
    case MTID_GET_CHATUSER:
      return ApplyPrivateReply(reply, PrivateChatMsg::GetChatUserListRsp);
    case MTID_GET_CHAT:
      ApplyPrivateReply(reply, PrivateChatMsg::GetChatOneRsp);
      // The page is applied first, because OnLookedFor then asks whether the line is still unseen.
      // A request for history that was not made for a line has line id 0 and ends here.
      if (const PrivateRequest asked = AskedBy(reply); asked.line.id) OnLookedFor(asked);
      return;
    case MTID_ALREADY_READ:
      return ApplyPrivateReply(reply, PrivateChatMsg::AlreadyReadRsp);
    case MTID_DELCHAT:
      return ApplyPrivateReply(reply, PrivateChatMsg::DelChatRsp);
    case MTID_LOGINCHAT:
      return ApplyPrivateReply(reply, PrivateChatMsg::LoginChatRsp);
    case MTID_DELALLCHAT:
      return ApplyPrivateReply(reply, PrivateChatMsg::DelAllSelfChatRsp);
    case MTID_GET_UNREAD_COUNT:
      return ApplyPrivateReply(reply, PrivateChatMsg::GetUnreadCountRsp);
    default:
      gaps::NoHandler(u"message %1"_s.arg(reply.messageId));
  }
}
