// The friend server (20047): who follows whom, and what the followed players are doing.
#include "service/players/follows.h"

#include "players/messages/friends.pb.h"
#include "service/game/game_server.h"
#include "service/live/broadcasts.h"

bool follows::Has(Store& store, qint64 uid, qint64 target) {
  // The table's key allows a pair once, so the count is 0 or 1.
  return store.Number("SELECT COUNT(*) FROM follows WHERE uid = ? AND target = ?", {uid, target}) > 0;
}

int follows::Fans(Store& store, qint64 uid) {
  return static_cast<int>(store.Number("SELECT COUNT(*) FROM follows WHERE target = ?", {uid}));
}

namespace {

// A running game comes before everything else, so a player in one is shown as playing even without
// a connection. House players have no connection to go by: they count as there as long as the
// option houseAfter is above 0.
proto::friends::PlayerState StateOfPlayer(Service& service, qint64 uid) {
  const GameServer& games = GameServer::Of(service);
  if (games.IsPlaying(uid)) return proto::friends::INGAME;
  const bool isThere =
      service.IsOnline(uid) || (games.IsHousePlayer(uid) && service.Options().houseAfter > 0);
  return isThere ? proto::friends::ONLINE : proto::friends::OFFLINE;
}

int Follow(Service& service, qint64 uid, qint64 target) {
  constexpr int kMostFollowed = 1000, kTooMany = -4, kFailed = -1;
  // Nobody follows himself, and the target has to be a known player, so Follow adds no row for a
  // uid without an account.
  if (target == uid || !service.players().Find(target)) return kFailed;
  // Counted before the insert, so the 1000th is accepted and the next refused. At that limit,
  // asking again for someone already followed is answered with kTooMany too.
  if (service.store().Number("SELECT COUNT(*) FROM follows WHERE uid = ?", {uid}) >= kMostFollowed)
    return kTooMany;
  // Following someone twice changes nothing and still reports success.
  service.store().Run("INSERT OR IGNORE INTO follows VALUES (?, ?)", {uid, target});
  return 0;
}

}  // namespace

void AddFollows(Service& service) {
  using namespace proto::friends;
  constexpr int kServer = ConstCfg::SVR_TYPE_FRIEND_SVR;
  Store& store = service.store();
  // Defined before the handlers below are registered, since they read and write this table. The
  // pair as key is what lets Follow ignore a repeat.
  store.Define("follows (uid INTEGER, target INTEGER, PRIMARY KEY (uid, target))");

  service.On<AddFollowRequest, AddFollowResponse>(
      kServer, MTID_ADD_FOLLOW, [&](const Call& call, const auto& request, auto& response) {
        // The response repeats the request's user whatever the result, so only the result tells
        // whether the player is followed now.
        response.set_result(Follow(service, call.uid, request.follow_user().follow_uid()));
        response.set_uid(call.uid);
        *response.mutable_follow_user() = request.follow_user();
      });
  service.On<DeleteFollowRequest, DeleteFollowResponse>(
      kServer, MTID_DELETE_FOLLOW, [&](const Call& call, const auto& request, auto& response) {
        // Deleting a pair that isn't there removes no row, and the answer is 0 just the same.
        store.Run("DELETE FROM follows WHERE uid = ? AND target = ?",
                  {call.uid, qint64(request.follow_uid())});
        response.set_result(0);
        response.set_uid(request.follow_uid());  // where clients look for the other player
        response.set_follow_uid(request.follow_uid());
      });
  service.On<FetchFollowUidListStateRequest, FetchFollowUidListStateResponse>(
      kServer, MTID_FETCH_FOLLOW_LIST, [&](const Call& call, const auto&, auto& response) {
        response.set_result(0);
        for (const Store::Row& row : store.Rows("SELECT target FROM follows WHERE uid = ?", {call.uid})) {
          FollowStateUser* player = response.add_follow();
          player->set_uid(row.Number("target"));
          // Reads the uid back from the entry, so it has to be set first. The state is worked out
          // anew at each request; the table holds no states.
          player->set_state(StateOfPlayer(service, player->uid()));
        }
      });
  service.On<FetchFollowRoomRequest, FetchFollowRoomResponse>(
      kServer, MTID_FETCH_FOLLOW_ROOM, [&](const Call&, const auto& request, auto& response) {
        response.set_result(0);
        // When the player is in no broadcast, room_infos stays unset and the result is still 0:
        // the missing field is the answer.
        if (const Broadcast* room = Broadcasts::Of(service).GameOf(request.uid()))
          *response.mutable_room_infos() = room->Brief();
      });
  service.On<FetchPlayerStatusRequest, FetchPlayerStatusResponse>(
      kServer, MTID_FETCH_PLAYER_STATUS, [&](const Call&, const auto& request, auto& response) {
        response.set_result(0);
        response.set_uid(request.uid());
        // An unknown uid isn't refused: unless the game server knows it, it comes out as OFFLINE.
        response.set_status(StateOfPlayer(service, request.uid()));
      });
  service.On<UpdateFollowRequest, UpdateFollowResponse>(  // it names nothing to change
      kServer, MTID_UPDATE_FOLLOW, [](const Call&, const auto&, auto& response) { response.set_result(0); });
  // Only answers; nothing is noted about the caller, and StateOfPlayer doesn't depend on these
  // calls in this file.
  service.On<FriendHeartBeatRequest, FriendHeartBeatResponse>(
      kServer, MTID_FRIEND_HEARTBEAT,
      [](const Call&, const auto&, auto& response) { response.set_result(0); });
}
