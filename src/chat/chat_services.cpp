/*
 * Connects the chat features to the net layer at start-up. StartChatServices gives FgwNetEvents
 * one handler per server type, names the answers that WelcomeLate applies to, hooks in the private
 * chat login and calls up the objects that hold chat data. From then on a reply goes through its
 * handler to the service that deals with it; for a sent line, ChatManage hears the outcome as
 * well.
 */
#include "chat/chat_services.h"

#include "chat/mail/mail_data_mgr.h"
#include "chat/messages/system_notice.pb.h"
#include "chat/notices/online_push_svr_service.h"
#include "chat/notices/system_notices_data.h"
#include "chat/notices/system_notify_command.h"
#include "chat/notices/system_notify_service.h"
#include "chat/private/private_chat_command.h"
#include "chat/private/private_chat_service.h"
#include "chat/private/short_message_data.h"
#include "chat/room/chat_manage.h"
#include "chat/room/new_game_chat_commands.h"
#include "chat/room/new_game_chat_net_events.h"
#include "foundation/msgs.h"
#include "net/codec/net_message.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"

static void HearChatManager(const FgwReply& reply) {
  NewGameChatMGRNetEvents::Dispatch(reply.result, reply.messageId, reply.body);
}

static void HearChatServer(const FgwReply& reply) {
  NewGameChatNetEvents::Dispatch(reply.result, reply.messageId, reply.body);
  if (reply.messageId != proto::chat::SEND_MESSAGE) return;
  // The context travels with the request. If it holds no SentLine, there is no line to settle and
  // nothing is reported.
  const auto line = reply.context.As<SentLine>();
  const auto answer = NetMessage::DecodeProto<proto::chat::SendMessageResponse>(reply.body);
  // An error of the reply comes before the one inside the answer: result 5 is reported as 5 even
  // if the answer says 0. Only a reply result of 0 lets the answer's own result through.
  if (line && answer)
    ChatManage::Inst().OnLineAnswered(*line, reply.result ? reply.result : answer->result());
}

static void HearPushedDialog(const FgwReply& reply) {
  OnlinePushSvrService::OnlinePushSvrServiceProcess(reply.result, reply.messageId, reply.body);
}

void StartChatServices() {
  FgwNetEvents& events = FgwNetEvents::Inst();
  events.SetHandler(ConstCfg::CHAT_SVR_MGR, HearChatManager);
  events.SetHandler(ConstCfg::CHAT_SVR, HearChatServer);
  events.SetHandler(ConstCfg::SVR_TYPE_ONLINE_PUSH_SVR, HearPushedDialog);
  events.SetHandler(ConstCfg::SVR_TYPE_PRIVATECHAT, PrivateChatService::PrivateChatServiceProcess);
  events.SetHandler(ConstCfg::SVR_TYPE_SYSTEM_NOTICE, SystemNotifyService::SystemNotifyServiceProcess);
  // These say which room, conversation or message they are about.
  events.WelcomeLate(ConstCfg::CHAT_SVR_MGR,
                     {proto::chat_mgr::GET_CHAT_SVR_INFO_BY_ROOM_KEY,
                      proto::chat_mgr::GET_COUNT_PLAYER_BY_ROOM_KEY, proto::chat_mgr::GET_MUTE_INFO});
  events.WelcomeLate(ConstCfg::CHAT_SVR, {proto::chat::ENTER_ROOM});
  events.WelcomeLate(ConstCfg::SVR_TYPE_PRIVATECHAT,
                     {proto::privatechat::MTID_SEND_PRIVATECHAT, proto::privatechat::MTID_GET_CHATUSER,
                      proto::privatechat::MTID_GET_CHAT, proto::privatechat::MTID_GET_UNREAD_COUNT});
  events.WelcomeLate(ConstCfg::SVR_TYPE_SYSTEM_NOTICE,
                     {proto::system_notice::MTID_GET_SYSTEM_NOTICE_FLAT_LIST});
  NetHooks::Inst().SetAfterLogin(AfterLogin::PrivateChatLogin, PrivateChatCommand::LoginChatRequest);

  // What was written while the link was down is never pushed.
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, &ShortMessageData::Inst(), [](const Args&) {
    // This runs at each connection event, not just the first, and so asks again for conversations,
    // unread counts and notices.
    PrivateChatCommand::GetChatUserRequest();
    PrivateChatCommand::GetUnreadCountRequest();
    SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  });

  // They listen from now on.
  ChatManage::Inst();
  // Only the call matters here, not what it returns. ShortMessageData was already called up above,
  // as the owner of the registration.
  ShortMessageData::Inst();
  SystemNoticesData::Inst();
  MailDataMgr::GetInstance();
}
