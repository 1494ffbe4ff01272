/*
 * Builds the requests about a room's members and sends them all by one path to the room-user-list
 * server, on whichever instance the gateway picks. The game's room key is first translated into
 * the key type of that server's protocol. Nothing is returned here, since the answers arrive as
 * separate messages.
 */
#include "game/room/member_list_req_command.h"

#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "players/messages/user_list_room.pb.h"

using namespace proto::user_list_room;

// Copies just the fields that are set, so an unset server id stays absent instead of being sent as
// an explicit 0.
static void Convert(const proto::game::RoomKey& from, Common::RoomKey* to) {
  if (from.has_server_type()) to->set_svr_type(from.server_type());
  if (from.has_server_id()) to->set_svr_id(from.server_id());
  if (from.has_room_id()) to->set_room_id(from.room_id());
  if (from.has_create_time()) to->set_create_time(from.create_time());
}

void MemberListReqCommand::SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request) {
  constexpr double kTimeOut = 10;  // nobody is told during a game that the list failed when it is only slow
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR,
                                       ChannelMgr::kAnyServer, kTimeOut);
}

void MemberListReqCommand::SubMemberOnEnter(const RoomKey& roomKey) {
  SubscribeRoomRequest request;
  Convert(roomKey, request.mutable_room_key());
  SendMsgToGameSvr(SUBSCRIBE_ROOM, request);
}

void MemberListReqCommand::UnsubMemberOnExit(const RoomKey& roomKey) {
  UnSubscribeRoomRequest request;
  Convert(roomKey, request.mutable_room_key());
  SendMsgToGameSvr(UNSUBSCRIBE_ROOM, request);
}

void MemberListReqCommand::HeartBeatMemberList(const std::vector<RoomKey>& roomKeys) {
  HeartBeatRequest request;
  // All rooms share one request, so two watched rooms cost one message with two keys. An empty
  // list would still send a request.
  for (const RoomKey& key : roomKeys) Convert(key, request.add_room_key());
  SendMsgToGameSvr(HEART_BEAT, request);
}

void MemberListReqCommand::FetchRoomMemberList(const RoomKey& roomKey, int page, int sortType) {
  FetchRoomListRequest request;
  Convert(roomKey, request.mutable_room_key());
  request.set_page(page);
  request.set_rule_type(sortType);
  SendMsgToGameSvr(FETCH_ROOM_LIST, request);
}
