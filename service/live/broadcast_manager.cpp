// What is asked about broadcast rooms from outside them: lists and look-ups (30016), win rates (30028), and
// the reports of observers (30042).
#include <algorithm>

#include "live/messages/broadcast_svr_mgr.pb.h"
#include "live/messages/ob_member.pb.h"
#include "service/live/broadcasts.h"
#include "service/live/replays.h"

namespace mgr = proto::broadcast_svr_mgr;

namespace {

// The server id is the one under which Broadcasts pushes to watchers, so what a client learns here
// fits what it gets later.
mgr::BroadCastSvrInfo TheBroadcastServer() {
  mgr::BroadCastSvrInfo server;
  server.set_server_type(ConstCfg::BROADCAST_SVR);
  server.set_server_id(Broadcasts::kServerId);
  return server;
}

// A template because the lists have entries of different types, which share these two fields.
template <class Entry>
void DescribeRoom(const Broadcast& room, Entry* entry) {
  *entry->mutable_room_info() = room.Brief();
  *entry->mutable_broadcast_svr_info() = TheBroadcastServer();
}

// Room type 0 is all of them.
mgr::FetchRoomResult PageOfRooms(const Broadcasts& rooms, int roomType, int start, int count) {
  // A larger count is cut to this; a count of 0 gives an empty page that still has the total.
  constexpr int kMostRooms = 100;
  mgr::FetchRoomResult page;
  int total = 0;
  for (const Broadcast* room : rooms.Listed()) {
    if (roomType != 0 && room->Brief().room_type() != roomType) continue;
    // The total rises for each room of the type, also outside the page. With 35 matches, start 20
    // and count 10, those at positions 20 to 29 are added and the total is 35. The increment must
    // stay first in the condition, or rooms after a full page would not be counted.
    if (total++ >= start && page.sort_rooms_size() < std::min(count, kMostRooms))
      DescribeRoom(*room, page.add_sort_rooms());
  }
  page.set_room_type(roomType);
  page.set_start_index(start);
  // The number of rooms really sent, which is below the count asked for on the last page.
  page.set_count(page.sort_rooms_size());
  page.set_total_count(total);
  return page;
}

void AddRoomLists(Service& service, Broadcasts& rooms) {
  constexpr int kServer = ConstCfg::BROADCAST_SVR_MGR;
  service.On<mgr::GetHomeRoomListRequest, mgr::GetHomeRoomListResponse>(
      kServer, mgr::GET_HOME_ROOM_LIST, [&](const Call&, const auto& request, auto& response) {
        BeginReplays(service);
        response.set_result(0);
        *response.mutable_fetch_room_result() = PageOfRooms(rooms, 0, request.start_index(), request.count());
      });
  service.On<mgr::GetRoomListByTypeRequest, mgr::GetRoomListByTypeResponse>(
      kServer, mgr::GET_ROOM_LIST_BY_TYPE, [&](const Call&, const auto& request, auto& response) {
        BeginReplays(service);
        const mgr::FetchRoomInfo& asked = request.fetch_room_info();
        response.set_result(0);
        *response.mutable_fetch_room_result() =
            PageOfRooms(rooms, asked.room_type(), asked.start_index(), asked.count());
      });
  service.On<mgr::GetRoomListByUidRequest, mgr::GetRoomListByUidResponse>(
      kServer, mgr::GET_ROOM_LIST_BY_UID, [&](const Call&, const auto& request, auto& response) {
        response.set_result(0);
        // The set drops repeated uids and sorts them, so the answer follows the uids' order and
        // not the request's. Players without a listed, running game are left out, so entries can't
        // be matched to the request by position.
        for (const qint64 uid : std::set<qint64>(request.uid().begin(), request.uid().end()))
          if (const Broadcast* room = rooms.GameOf(uid)) DescribeRoom(*room, response.add_broad_room_info());
      });

  // One generic handler for two pairs of messages with the same fields. On() keeps its own copy,
  // so it may be a local here. For an unknown room only the result is set.
  const auto lookUp = [&](const Call&, const auto& request, auto& response) {
    const Broadcast* room = rooms.Find(request.room_key());
    response.set_result(room ? 0 : Broadcasts::kNotFound);
    if (!room) return;
    *response.add_server_info() = TheBroadcastServer();
    *response.mutable_room_brief_info() = room->Brief();
  };
  service.On<mgr::GetBroadCastSvrInfoByShareRequest, mgr::GetBroadCastSvrInfoByShareResponse>(
      kServer, mgr::GET_BROADCAST_SVR_INFO_BY_SHARE_INFO, lookUp);
  service.On<mgr::GetBroadCastSvrInfoRequest, mgr::GetBroadCastSvrInfoResponse>(
      kServer, mgr::GET_BROADCAST_SVR_INFO, lookUp);
  service.On<mgr::GetOBCountRequest, mgr::GetOBCountResponse>(
      kServer, mgr::GET_OB_PLAYER_COUNT, [&](const Call&, const auto& request, auto& response) {
        const Broadcast* room = rooms.Find(request.room_key());
        response.set_result(room ? 0 : Broadcasts::kNotFound);
        // The count comes from Brief(), which takes it from the watchers of this moment.
        response.set_ob_count(room ? room->Brief().ob_count() : 0);
        *response.mutable_room_key() = request.room_key();
      });
}

// One value for the position after each move.
void AddWinRates(Service& service, Broadcasts& rooms) {
  using namespace proto::broadcast;
  service.On<GetWinRateRequest, GetWinRateResponse>(
      ConstCfg::PC_BROADCAST_ADAPTOR, GET_WINRATE, [&](const Call&, const auto& request, auto& response) {
        const Broadcast* room = rooms.Find(request.room_key());
        response.set_result(room ? 0 : Broadcasts::kNotFound);
        if (!room) return;
        *response.mutable_room_key() = room->Key();
        // The range is narrowed to positions that exist, and the answer names the narrowed one.
        // Asked for 0 to 50 with 30 stones on the board, it covers 1 to 30. Asked for 40 to 50, it
        // becomes 40 to 30, so the loop doesn't run and both lists stay empty.
        response.set_start(std::max(request.start(), 1));
        response.set_stop(std::min(request.stop(), room->Stones()));
        for (int stones = response.start(); stones <= response.stop(); ++stones) {
          // The index is the number of stones. Where no estimate has arrived yet a default one
          // fills the place, since the client can match values to moves only by their position in
          // the list.
          const auto estimate =
              stones < std::ssize(room->estimates) ? room->estimates[stones] : Broadcast::Estimate();
          response.add_winrates(estimate.blackRate);
          response.add_scores(estimate.blackLead);
        }
      });
}

// Watchers are counted where they enter, so a report only learns whether its room is still there.
void AddObservers(Service& service, Broadcasts& rooms) {
  using namespace proto::ob_member;
  for (const int report : {USER_ENTER_ROOM, USER_LEAVE_ROOM, USER_ROOM_HEARTBEAT})  // they have one form
    service.On<UserRoomHeartbeatRequest, UserRoomHeartbeatResponse>(
        ConstCfg::OB_MEMBER_SVR, report, [&](const Call&, const auto& request, auto& response) {
          response.set_result(rooms.Find(request.room_key()) ? 0 : Broadcasts::kNotFound);
        });
}

}  // namespace

// The rooms are state that the service owns, so the handlers may hold this reference as long as
// they are registered.
void AddBroadcastManager(Service& service) {
  Broadcasts& rooms = Broadcasts::Of(service);
  AddRoomLists(service, rooms);
  AddWinRates(service, rooms);
  AddObservers(service, rooms);
}
