#include "chat/private/private_chat_command.h"

#include "chat/private/short_message_data.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"

namespace privatechat = proto::privatechat;

constexpr int kPrivatePage = 50;

static void SendPrivateRequest(int id, const google::protobuf::MessageLite& request,
                               PrivateRequest context = {}) {
  ChannelMgr::Inst().SendFGWChannelMsg(id, request, ConstCfg::SVR_TYPE_PRIVATECHAT, ChannelMgr::kAnyServer,
                                       ChannelMgr::kTimeOut,
                                       std::make_shared<PrivateRequest>(std::move(context)));
  const QString name = QString::fromStdString(request.GetTypeName()).section(u'.', -1);
  Log::Info(MT::Chat, name + u" Sended============"_s);
}

void PrivateChatCommand::SendChatRequest(const privatechat::SendChatRequest& request) {
  const ShortMessageData::PrivateUser* partner = ShortMessageData::Inst().Find(request.target_uid());
  SendPrivateRequest(privatechat::MTID_SEND_PRIVATECHAT, request,
                     {request.target_uid(), QString::fromStdString(request.content()),
                      partner ? partner->last_chat().chat_id() : 0});
}

void PrivateChatCommand::GetChatUserRequest() {
  privatechat::GetChatUserRequest request;
  request.set_last_uid(0);
  request.set_last_chat_id(0);
  request.set_max_count(kPrivatePage);
  SendPrivateRequest(privatechat::MTID_GET_CHATUSER, request);
}

void PrivateChatCommand::GetChatRequest() {
  privatechat::GetChatRequest request;
  request.set_target_uid(ShortMessageData::Inst().curChatid);
  request.set_last_chat_id(0);
  request.set_max_count(kPrivatePage);
  SendPrivateRequest(privatechat::MTID_GET_CHAT, request, {request.target_uid()});
}

void PrivateChatCommand::AlreadyReadRequest(const privatechat::AlreadyReadRequest& request) {
  SendPrivateRequest(privatechat::MTID_ALREADY_READ, request, {request.other_uid()});
}

void PrivateChatCommand::DelChatRequest(const privatechat::DelChatRequest& request) {
  SendPrivateRequest(privatechat::MTID_DELCHAT, request,
                     {request.other_uid().empty() ? 0 : request.other_uid(0)});
}

void PrivateChatCommand::LoginChatRequest() {
  SendPrivateRequest(privatechat::MTID_LOGINCHAT, privatechat::LoginChatRequest());
}

void PrivateChatCommand::DelAllSelfChatRequest() {
  SendPrivateRequest(privatechat::MTID_DELALLCHAT, privatechat::DelAllSelfChatRequest());
}

void PrivateChatCommand::GetUnreadCountRequest() {
  SendPrivateRequest(privatechat::MTID_GET_UNREAD_COUNT, privatechat::GetUnreadCountRequest());
}
