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

template <class Message, class... Partner>
static void ApplyPrivateReply(const FgwReply& reply, void (*handler)(const Message&, Partner...)) {
  const auto* request = static_cast<const PrivateRequest*>(reply.context.get());
  [[maybe_unused]] const qint64 asked = request ? request->partner : 0;
  if (const auto message = NetMessage::DecodeProto<Message>(reply.body)) handler(*message, Partner(asked)...);
}

static void KeepLost(const PrivateRequest& line) {
  const ShortMessageData::PrivateUser* user = ShortMessageData::Inst().Find(line.partner);
  const QString name = user ? PeerName(user->target_info().nickname()) : QString::number(line.partner);
  LostLines::Inst().Keep({LostLines::PlaceOf(line.partner), line.text, line.after},
                         u"网络错误，发给%1的消息请稍后重试"_s.arg(name));
}

void PrivateChatService::PrivateChatServiceProcess(const FgwReply& reply) {
  using namespace proto::privatechat;
  const QString arrival = u"PrivateChatService PrivateChatServiceProcess msgID: %1"_s.arg(reply.messageId);
  if (reply.result != 0) {
    const auto* request = static_cast<const PrivateRequest*>(reply.context.get());
    if (request && reply.messageId == MTID_SEND_PRIVATECHAT) KeepLost(*request);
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
      return ApplyPrivateReply(reply, PrivateChatMsg::GetChatOneRsp);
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
