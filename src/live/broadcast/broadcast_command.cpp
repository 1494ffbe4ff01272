/*
 * Fills protobuf requests and sends them through SendMsgToSvr to the broadcast manager, to the
 * server that holds a room, or to the one that answers win rates. The usual path is a look-up at
 * the manager, whose answer names a server; EnterBroadcastRoom makes that the target and enters
 * the room there. serverOfRoom_ then ties the room to its server, so later requests about it find
 * their way by key. A RoomVisit goes along with look-up and entry and comes back with the reply,
 * so one visit can be followed through both.
 */
#include "live/broadcast/broadcast_command.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "live/broadcast/broadcast_service.h"
#include "live/broadcast/live_info_mgr.h"
#include "live/messages/broadcast_svr.pb.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "ui/tips/reply_ring.h"

namespace manager = proto::broadcast_svr_mgr;
namespace server = proto::broadcast_svr;

namespace {

// Works for any message with a room_key field.
template <class Request>
Request AboutRoom(const proto::game::RoomKey& roomKey) {
  Request request;
  *request.mutable_room_key() = roomKey;
  return request;
}

}  // namespace

// --- the manager ---

void BroadcastCommand::GetHomeRoomListRequest(int startIndex, int count) {
  manager::GetHomeRoomListRequest request;
  request.set_start_index(startIndex);
  request.set_count(count);
  SendMsgToBroadcstSvrMgr(manager::GET_HOME_ROOM_LIST, request);
}

void BroadcastCommand::GetRoomListByTypeRequest(int roomType, int startIndex, int count) {
  manager::GetRoomListByTypeRequest request;
  request.mutable_fetch_room_info()->set_room_type(roomType);
  request.mutable_fetch_room_info()->set_start_index(startIndex);
  request.mutable_fetch_room_info()->set_count(count);
  SendMsgToBroadcstSvrMgr(manager::GET_ROOM_LIST_BY_TYPE, request);
}

void BroadcastCommand::GetRoomListByUidList(const std::vector<qint64>& uidList) {
  manager::GetRoomListByUidRequest request;
  request.mutable_uid()->Assign(uidList.begin(), uidList.end());
  SendMsgToBroadcstSvrMgr(manager::GET_ROOM_LIST_BY_UID, request);
}

void BroadcastCommand::GET_OB_PLAYER_COUNT(const std::optional<RoomKey>& req) {
  manager::GetOBCountRequest request;
  // With neither a given room nor a current one, the request goes out without a key.
  if (const auto& key = req ? req : CurBrocastRoomKey) *request.mutable_room_key() = *key;
  SendMsgToBroadcstSvrMgr(manager::GET_OB_PLAYER_COUNT, request);
}

void BroadcastCommand::GetBroadCastSvrInfoRequest(const manager::GetBroadCastSvrInfoRequest& request) {
  SendMsgToBroadcstSvrMgr(manager::GET_BROADCAST_SVR_INFO, request);
}

void BroadcastCommand::GetBroadcastSvrInofBySharInfo(const RoomKey& roomKey, const QString& tag) {
  LookUp(roomKey, tag, false);
}

void BroadcastCommand::LookUp(const RoomKey& roomKey, const QString& tag, bool isPressed) {
  auto request = AboutRoom<manager::GetBroadCastSvrInfoByShareRequest>(roomKey);
  request.set_tag(tag.toStdString());
  // The visit carries isPressed to the reply handlers, which use it to decide whether a failed
  // look-up is shown to the player.
  SendMsgToSvr(manager::GET_BROADCAST_SVR_INFO_BY_SHARE_INFO, request, ConstCfg::BROADCAST_SVR_MGR,
               ChannelMgr::kAnyServer, std::make_shared<RoomVisit>(roomKey, isPressed));
}

void BroadcastCommand::WatchRoom(const RoomKey& roomKey) {
  // The ring goes up before the request; the handlers in the broadcast service take it down when
  // the room can't be entered.
  ShowRingUntilReply();
  LookUp(roomKey, {}, true);
}

// --- a room ---

void BroadcastCommand::EnterBroadcastRequest(const RoomKey& roomKey, int svrType, int svrID) {
  // Noted before sending, since sending looks it up. With {7, 2} noted, a heartbeat for this room
  // still goes to id 2 after the target has changed to {7, 3}. Entering again overwrites the note.
  serverOfRoom_[CommonTool::GetRoomKeyString(roomKey)] = {svrType, svrID};
  // Set while a reply is being handled: an entry that follows a look-up goes on with the same
  // visit, and so keeps its isPressed and its remaining attempts.
  std::shared_ptr<RoomVisit> visit = BroadcastService::Inst().answeredVisit;
  if (!visit) visit = std::make_shared<RoomVisit>(roomKey, true);  // chosen from a list, not looked up
  // The visit must name the room that is really entered, because a repeated entry and a leave
  // after a time-out read the key from it.
  visit->room = roomKey;
  EnterAgain(visit);
}

void BroadcastCommand::EnterAgain(const std::shared_ptr<RoomVisit>& visit) {
  // Relies on the server noted by EnterBroadcastRequest; without that note the request would go to
  // the current target.
  SendMsgToBroadcstSvr(server::ENTER_ROOM, AboutRoom<server::EnterRoomRequest>(visit->room), visit->room,
                       visit);
}

void BroadcastCommand::EnterBroadcastRoom(const manager::GetBroadCastSvrInfoByShareResponse& info,
                                          bool isGM) {
  const proto::broadcast::RoomBriefInfo& room = info.room_brief_info();
  // The test for an empty list also makes server_info(0) below valid. With isGM the condition
  // stops early, and SetLiveInfo isn't called.
  if (info.server_info().empty() ||
      (!isGM && !LiveInfoMgr::SetLiveInfo(LiveInfoMgr::Inst().GetLiveInfo(room.room_key()), room)))
    return BroadcastService::TellCannotEnter();
  // Set before the request, as the answer to the entry reads this flag and clears it.
  BroadcastService::Inst().IsGMView = isGM;
  // Takes the first server listed. The target must be set before the entry, which reads type and
  // id from it.
  SetBroadcastSvrTagert(info.server_info(0).server_type(), info.server_info(0).server_id());
  EnterBroadcastRequest(room.room_key());
}

void BroadcastCommand::LeaveRoomRequest(const RoomKey& roomKey) {
  SendMsgToBroadcstSvr(server::LEAVE_ROOM, AboutRoom<server::LeaveRoomRequest>(roomKey), roomKey);
}

void BroadcastCommand::GetRoomInfoRequest(const RoomKey& roomKey) {
  SendMsgToBroadcstSvr(server::GET_ROOM_INFO, AboutRoom<server::GetRoomInfoRequest>(roomKey), roomKey);
}

void BroadcastCommand::HeartBeatRequest(int seq, const RoomKey& roomKey) {
  // The message holds a list of rooms but gets one, and goes to that room's server. Rooms on
  // different servers need a beat each.
  server::HeartBeatRequest request;
  request.set_seq(seq);
  *request.add_entered_room_key() = roomKey;
  SendMsgToBroadcstSvr(server::HEART_BEAT, request, roomKey);
}

void BroadcastCommand::GetWinRateRequest(const RoomKey& roomKey, int start, int stop) {
  auto request = AboutRoom<proto::broadcast::GetWinRateRequest>(roomKey);
  request.set_start(start);
  request.set_stop(stop);
  // Addressed by server type, not through serverOfRoom_, so the room needs no noted server.
  SendMsgToSvr(proto::broadcast::GET_WINRATE, request, ConstCfg::PC_BROADCAST_ADAPTOR,
               ChannelMgr::kAnyServer);
}

// --- sending ---

void BroadcastCommand::SendMsgToBroadcstSvrMgr(int msgID, const Request& request) {
  SendMsgToSvr(msgID, request, ConstCfg::BROADCAST_SVR_MGR, ChannelMgr::kAnyServer);
}

void BroadcastCommand::SendMsgToBroadcstSvr(int msgID, const Request& request, const RoomKey& roomKey,
                                            std::shared_ptr<RoomVisit> visit) {
  // A room that was never entered isn't in the map, so its request goes to the current target.
  // Leaving doesn't remove a room, so late requests still find its server.
  const auto known = serverOfRoom_.find(CommonTool::GetRoomKeyString(roomKey));
  const Server& holder = known == serverOfRoom_.end() ? target_ : known->second;
  SendMsgToSvr(msgID, request, holder.type, holder.id, std::move(visit));
}

void BroadcastCommand::SendMsgToSvr(int msgID, const Request& request, int svrType, int svrID,
                                    std::shared_ptr<RoomVisit> visit) {
  Log::Info(MT::Live, u"broadcast_svr: %1 to %2"_s.arg(msgID).arg(svrType));
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, svrType, svrID, ChannelMgr::kTimeOut,
                                       std::move(visit));
}
