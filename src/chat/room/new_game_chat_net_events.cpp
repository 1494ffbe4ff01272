/*
 * Routes what the chat manager and the chat servers send to its handlers. Each Dispatch builds its
 * ReplyTable on the first call and keeps it, logs failures, then lets the table pick the handler
 * by message type. The lobby count goes to AppData and out as an event; the other entries end in
 * methods of ChatManage.
 */
#include "chat/room/new_game_chat_net_events.h"

#include "chat/room/chat_manage.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "net/gateway/reply_table.h"

namespace {

// The method is a template argument, so each use is a plain function without captured state, and
// the singleton is fetched only when a message arrives.
template <auto handler, class Message>
void ToChatManage(const Message& message) {
  (ChatManage::Inst().*handler)(message);
}

// The lobby holds everybody who is signed in.
void OnLobbyCount(const proto::chat_mgr::GetCountPlayerByRoomKeyResponse& reply) {
  const proto::game::RoomKey& key = reply.room_key();
  // An absent field reads as 0, just like the fields of the lobby's key, so presence is tested
  // first; otherwise a reply with an incomplete key would pass for the lobby's. A room_id of 12
  // fails the next test.
  if (!Succeeded(reply) || !key.has_room_id() || !key.has_create_time() || !key.has_server_id()) return;
  if (key.room_id() != 0 || key.create_time() != 0 || key.server_id() != 0) return;
  // Stored before the event fires, so that a listener reading AppData finds the new number.
  AppData::Inst().SetTotalOnlinePlayerNumber(reply.count_player());
  Msgs::Inst().Fire(eEventType::NEW_HALL_ALL_PEOPLE_NUM_NETWORK_RSP, MakeArgs(reply.count_player()));
}

ReplyTable ChatManagerReplies() {
  using namespace proto::chat_mgr;
  ReplyTable table;
  table.On(GET_CHAT_SVR_INFO_BY_ROOM_KEY,
           ToChatManage<&ChatManage::GetChatSvrInfoByRoomKeyRsp, GetChatSvrInfoByRoomKeyResponse>);
  table.On(GET_COUNT_PLAYER_BY_ROOM_KEY, OnLobbyCount);
  table.On(GET_MUTE_INFO, ToChatManage<&ChatManage::MuteNotifly, GetMuteInfoResponse>);
  return table;
}

ReplyTable ChatServerReplies() {
  using namespace proto::chat;
  ReplyTable table;
  table.On(ENTER_ROOM, ToChatManage<&ChatManage::EnterRoomRsp, EnterRoomResponse>);
  table.On(LEAVE_ROOM, ToChatManage<&ChatManage::LeaveRoomRsp, LeaveRoomResponse>);
  table.On(ROOM_CLOSE, ToChatManage<&ChatManage::RoomCloseNotify, RoomCloseNotify>);
  table.On(HEART_BEAT, ToChatManage<&ChatManage::HeartBeatRsp, HeartBeatResponse>);
  table.OnTimeOut(HEART_BEAT, [] { ChatManage::Inst().HeartBeatTimeOut(); });
  table.On(SEND_MESSAGE, ToChatManage<&ChatManage::SendMessageRsp, SendMessageResponse>);
  table.On(MESSAGE_NOTIFY, ToChatManage<&ChatManage::MessageNotify, MessageNotify>);
  table.On(ANNOUNCEMENT_NOTIFY, ToChatManage<&ChatManage::Announcement_notifyReq, AnnouncementNotify>);
  return table;
}

}  // namespace

void NewGameChatMGRNetEvents::Dispatch(int result, int msgType, const QByteArray& bytes) {
  static const ReplyTable kReplies = ChatManagerReplies();
  if (msgType == proto::chat_mgr::GET_CHAT_SVR_INFO_BY_ROOM_KEY && result == 0)
    Log::Info(MT::Chat, u"GET_CHAT_SVR_INFO_BY_ROOM_KEY sucess  "_s);
  else if (msgType == proto::chat_mgr::GET_CHAT_SVR_INFO_BY_ROOM_KEY)
    Log::Error(MT::Chat, u"GET_CHAT_SVR_INFO_BY_ROOM_KEY out of time . result: %1"_s.arg(result));
  else if (result != 0)
    Log::Error(MT::Chat, u"GET_MUTE_INFO result :%1"_s.arg(result));
  kReplies.Handle(result, msgType, bytes);
}

void NewGameChatNetEvents::Dispatch(int result, int msgType, const QByteArray& bytes) {
  static const ReplyTable kReplies = ChatServerReplies();
  if (result != 0)
    Log::Error(MT::Chat, u"NewGameChatNetEvents Dispatch result: %1 msgType: %2"_s.arg(result).arg(msgType));
  // A failed result is logged but still handed on, because the table is also what runs the
  // time-out handler of HEART_BEAT.
  kReplies.Handle(result, msgType, bytes);
}
