#include "chat/chat_services.h"

#include "chat/lost_lines.h"
#include "chat/mail/mail_data_mgr.h"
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
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "net/net_hooks.h"

static void GiveBack(const SentLine& line) {
  if (line.variation) return ChatManage::Inst().OfferTrendAgain(*line.variation, line.room);
  LostLines::Inst().Keep({LostLines::PlaceOf(line.room), line.text}, u"网络错误，请稍后重试"_s);
}

static void HearChatServer(const FgwReply& reply) {
  if (reply.context && reply.result != 0) GiveBack(*std::static_pointer_cast<const SentLine>(reply.context));
  NewGameChatNetEvents::Dispatch(reply.result, reply.messageId, reply.body);
}

void StartChatServices() {
  FgwNetEvents& events = FgwNetEvents::Inst();
  const auto hear = [&events](int serverType, void (*process)(int, int, const QByteArray&)) {
    events.SetHandler(
        serverType, [process](const FgwReply& reply) { process(reply.result, reply.messageId, reply.body); });
  };
  hear(ConstCfg::CHAT_SVR_MGR, NewGameChatMGRNetEvents::Dispatch);
  events.SetHandler(ConstCfg::CHAT_SVR, HearChatServer);
  hear(ConstCfg::SVR_TYPE_ONLINE_PUSH_SVR, OnlinePushSvrService::OnlinePushSvrServiceProcess);
  events.SetHandler(ConstCfg::SVR_TYPE_PRIVATECHAT, PrivateChatService::PrivateChatServiceProcess);
  events.SetHandler(ConstCfg::SVR_TYPE_SYSTEM_NOTICE, SystemNotifyService::SystemNotifyServiceProcess);
  NetHooks::Inst().SetAfterLogin(AfterLogin::PrivateChatLogin, PrivateChatCommand::LoginChatRequest);

  // What was written while the link was down is never pushed.
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, &ShortMessageData::Inst(), [](const Args&) {
    PrivateChatCommand::GetChatUserRequest();
    PrivateChatCommand::GetUnreadCountRequest();
    SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  });

  // They listen from now on.
  ChatManage::Inst();
  ShortMessageData::Inst();
  SystemNoticesData::Inst();
  MailDataMgr::GetInstance();
}
