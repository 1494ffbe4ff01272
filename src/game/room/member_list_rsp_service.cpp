/*
 * Turns each message of the member-list server into an event that only the listeners of one room
 * receive. Process looks up the handler by message id, and the handler builds the event key from
 * the message name and the room key inside the body. Listeners must build their key with Key,
 * which uses the same function.
 */
#include "game/room/member_list_rsp_service.h"

#include "engine/literals.h"
#include "foundation/tools/common_tool.h"
#include "game/talk.h"
#include "net/gateway/reply_table.h"

using namespace proto::user_list_room;

namespace {

// A template because listeners hold the game's key type and messages the protocol's own. Both must
// give the same text: type 30017 and room 1 make SUBSCRIBE_ROOM_30017_0_1_0.
template <class Key>
QString KeyOf(MessageID message, const Key& roomKey) {
  return QString::fromStdString(MessageID_Name(message)) + CommonTool::GetRoomKeyString(roomKey);
}

template <MessageID id, class M>
void Deliver(const M& message) {
  Msgs::Inst().Fire(KeyOf(id, message.room_key()), Shared(message));
}

void OnSubscribed(const SubscribeRoomResponse& reply) {
  if (Succeeded(reply)) Deliver<SUBSCRIBE_ROOM>(reply);
}
void OnPage(const FetchRoomListResponse& reply) {
  if (reply.result() == 0) Deliver<FETCH_ROOM_LIST>(reply);  // also without a result
}
// A notice without a count is dropped, so listeners don't take the field's default for a real
// number.
void OnCount(const RoomUserCountNotify& notify) {
  if (notify.has_total_user_cnt())
    Msgs::Inst().Fire(KeyOf(ROOM_USER_COUNT_NOTIFY, notify.room_key()),
                      MakeArgs(int(notify.total_user_cnt())));
}

ReplyTable Replies() {
  ReplyTable table;
  table.On(SUBSCRIBE_ROOM, OnSubscribed);
  table.OnTimeOut(SUBSCRIBE_ROOM, [] { InfoTip(u"成员列表请求错误，请稍后再试~"_s); });
  for (const int id : {UNSUBSCRIBE_ROOM, HEART_BEAT}) table.On(id, [] {});  // nothing follows from them
  table.On(FETCH_ROOM_LIST, OnPage);
  table.On(ROOM_USER_COUNT_NOTIFY, OnCount);
  table.On(USER_ENTER_ROOM_NOTIFY, Deliver<USER_ENTER_ROOM_NOTIFY, UserEnterRoomNotify>);
  table.On(USER_EXIT_ROOM_NOTIFY, Deliver<USER_EXIT_ROOM_NOTIFY, UserExitRoomNotify>);
  table.On(USER_INFO_CHANGE_NOTIFY, Deliver<USER_INFO_CHANGE_NOTIFY, UserInfoChangeNotify>);
  table.On(USER_INFO_MULT_NOTIFY, Deliver<USER_INFO_MULT_NOTIFY, UserInfoChangeMultNotify>);
  return table;
}

}  // namespace

QString MemberListRspService::Key(MessageID message, const proto::game::RoomKey& roomKey) {
  return KeyOf(message, roomKey);
}

void MemberListRspService::Process(int result, int messageId, const QByteArray& body) {
  // Built on the first call and reused for every later message.
  static const ReplyTable kReplies = Replies();
  kReplies.Handle(result, messageId, body);
}
