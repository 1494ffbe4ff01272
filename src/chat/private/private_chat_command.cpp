/*
 * Sends the private-chat requests, each with a PrivateRequest that the reply handler gets back.
 * Requests that may be made twice go through AskPrivateServer(), which adds a way to repeat them;
 * letters, deletions and the login go out without one. A letter is also entered in LostLines
 * before it leaves, so that its text can be recovered if no confirmation arrives.
 */
#include "chat/private/private_chat_command.h"

#include "chat/private/short_message_data.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"

namespace privatechat = proto::privatechat;

static void SendPrivateRequest(int id, const google::protobuf::MessageLite& request,
                               PrivateRequest context = {}) {
  ChannelMgr::Inst().SendFGWChannelMsg(id, request, ConstCfg::SVR_TYPE_PRIVATECHAT, ChannelMgr::kAnyServer,
                                       ChannelMgr::kTimeOut,
                                       std::make_shared<PrivateRequest>(std::move(context)));
  const QString name = QString::fromStdString(request.GetTypeName()).section(u'.', -1);
  Log::Info(MT::Chat, name + u" Sended============"_s);
}

template <class Request>
static void AskPrivateServer(int id, const Request& request, PrivateRequest context = {}) {
  // The lambda copies the context before `repeat` is assigned, so its copy has none: a repeated
  // request cannot be repeated again this way, and the context does not contain itself. It also
  // needs its own copy of the request, which is why this is a template on the concrete message
  // type.
  context.repeat = [id, request, context] { SendPrivateRequest(id, request, context); };
  SendPrivateRequest(id, request, std::move(context));
}

static void SendLetter(const privatechat::SendChatRequest& request, PrivateRequest context) {
  // The id has to be in the context before sending, because SendRsp() uses it to find the line
  // when the server refuses it.
  context.line.id = LostLines::Inst().Send(context.line);
  SendPrivateRequest(privatechat::MTID_SEND_PRIVATECHAT, request, std::move(context));
}

static void AskForHistory(PrivateRequest context) {
  // Noted before the request leaves, so that the page can later be set against what was known then
  // and not against messages that arrived in between.
  context.newest = ShortMessageData::Inst().NewestOf(context.partner);
  privatechat::GetChatRequest request;
  request.set_target_uid(context.partner);
  request.set_last_chat_id(context.below);
  request.set_max_count(PrivateChatCommand::kPage);
  AskPrivateServer(privatechat::MTID_GET_CHAT, request, std::move(context));
}

void PrivateChatCommand::SendChatRequest(const privatechat::SendChatRequest& request) {
  const qint64 uid = request.target_uid();
  const ShortMessageData::PrivateUser* partner = ShortMessageData::Inst().Find(uid);
  // The last value of the line is the newest message listed for the partner: 900 if that is the
  // last chat's id, 0 for a partner who is not listed.
  SendLetter(request, {.partner = uid,
                       .line = {LostLines::PlaceOf(uid), QString::fromStdString(request.content()),
                                partner ? partner->last_chat().chat_id() : 0}});
}

void PrivateChatCommand::LookForLine(PrivateRequest request) {
  // The line gets a new id and stays in the context of the history request. When the page arrives,
  // the player's own messages in it are reported to LostLines, which shows whether the line had
  // got through.
  request.line.id = LostLines::Inst().Send(request.line);
  AskForHistory(std::move(request));
}

void PrivateChatCommand::SendAgain(PrivateRequest request) {
  // The letter is rebuilt from the partner and the text, which the context has kept.
  privatechat::SendChatRequest letter;
  letter.set_target_uid(request.partner);
  letter.set_content(request.line.text.toStdString());
  SendLetter(letter, std::move(request));
}

void PrivateChatCommand::GetChatUserRequest() {
  privatechat::GetChatUserRequest request;
  request.set_last_uid(0);
  request.set_last_chat_id(0);
  request.set_max_count(kPage);
  AskPrivateServer(privatechat::MTID_GET_CHATUSER, request,
                   {.newest = ShortMessageData::Inst().NewestListed()});
}

void PrivateChatCommand::GetChatRequest(qint64 below) {
  AskForHistory({.partner = ShortMessageData::Inst().curChatid, .below = below});
}

void PrivateChatCommand::AlreadyReadRequest(const privatechat::AlreadyReadRequest& request) {
  AskPrivateServer(privatechat::MTID_ALREADY_READ, request);
}

void PrivateChatCommand::DelChatRequest(const privatechat::DelChatRequest& request) {
  // DelChatRsp() removes this partner from the local data. The check avoids reading the first uid
  // of an empty request, which gives 0.
  SendPrivateRequest(privatechat::MTID_DELCHAT, request,
                     {.partner = request.other_uid().empty() ? 0 : request.other_uid(0)});
}

void PrivateChatCommand::LoginChatRequest() {
  SendPrivateRequest(privatechat::MTID_LOGINCHAT, privatechat::LoginChatRequest());
}

void PrivateChatCommand::DelAllSelfChatRequest() {
  SendPrivateRequest(privatechat::MTID_DELALLCHAT, privatechat::DelAllSelfChatRequest());
}

void PrivateChatCommand::GetUnreadCountRequest() {
  AskPrivateServer(privatechat::MTID_GET_UNREAD_COUNT, privatechat::GetUnreadCountRequest());
}
