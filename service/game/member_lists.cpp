// Who is in which room (20045): the two players of a game, its watchers, and everyone who has subscribed to
// the room.
#include "service/game/member_lists.h"

#include <set>

#include "net/messages/common.pb.h"
#include "players/messages/user_list_room.pb.h"
#include "service/core/membership.h"
#include "service/game/game_server.h"
#include "service/players/heads.h"

using namespace proto::user_list_room;
using proto::user_list_mgr::PlayerEntry;

namespace {

// Pages are numbered from 1, so page 3 begins at index 100 of the sorted list.
constexpr int kPageSize = 50;
constexpr int kMostRooms = 100;  // that one player follows

using RoomId = std::tuple<int, int, int, qint64>;
// The four fields together are the map key, so two rooms with the same number but different
// creation times keep separate lists. Both maps use it.
RoomId IdOf(const Common::RoomKey& key) {
  return {key.svr_type(), key.svr_id(), key.room_id(), key.create_time()};
}

PlayerEntry EntryOf(Service& service, const Player& player) {
  PlayerEntry entry;
  entry.set_id(player.uid);
  entry.set_username(player.englishName.toStdString());  // what players of other countries see
  entry.set_nickname(player.name.toStdString());
  entry.set_grade(player.grade);
  entry.set_country(player.country);
  entry.set_gender(player.gender);
  entry.set_occupation(player.occupation);
  entry.set_ai_certification(player.isAi);
  entry.set_amateur_certification(player.isAmateurSix);
  entry.set_member_type(MembershipOf(player));
  entry.set_gm(player.IsModerator());
  entry.set_avatar(player.avatar);
  // The field carries the head's version number as decimal text, not a digest.
  entry.set_avatar_md5(std::to_string(HeadVersion(service, player.uid)));
  entry.set_total_won(player.won);
  entry.set_total_lost(player.lost);
  entry.set_total_drawn(player.drawn);
  return entry;
}

// Subscribers and watchers are kept here, while seated players are asked from the GameServer each
// time. Attach has to come first, since Members and Tell use service_ without a test. The handlers
// hold this object's address, so it must stay where it is while they can run.
class MemberLists {
 public:
  void Attach(Service& service);
  void SetWatching(const Common::RoomKey& key, qint64 uid, bool watching);

 private:
  std::set<qint64> Members(const Common::RoomKey& key) const;
  // Counts subscriptions only; rooms where the player merely watches or plays are not included.
  auto RoomsOf(qint64 uid) const {
    return std::count_if(rooms_.begin(), rooms_.end(),
                         [uid](const auto& entry) { return entry.second.subscribers.count(uid) > 0; });
  }
  void Leave(const Common::RoomKey& key, qint64 uid);
  void FillPage(const FetchRoomListRequest& request, FetchRoomListResponse* response) const;
  // Call this after the lists have changed: the total is counted here, and the receivers are
  // whoever is subscribed at this moment. Watchers and players without a subscription count in the
  // total but get no message.
  template <class Message>
  void Tell(const Common::RoomKey& key, int messageId, Message message) const {
    *message.mutable_room_key() = key;
    message.set_total_user_cnt(static_cast<int>(Members(key).size()));
    if (const auto room = rooms_.find(IdOf(key)); room != rooms_.end())
      for (const qint64 uid : room->second.subscribers)
        service_->Push(uid, ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, messageId, message);
  }

  struct Room {
    // Kept beside the tuple so that a sign-off can hand Leave a whole key.
    Common::RoomKey key;
    std::set<qint64> subscribers;
  };
  Service* service_ = nullptr;
  // No room stays here without subscribers, because Leave removes it with the last one.
  std::map<RoomId, Room> rooms_;
  std::map<RoomId, std::set<qint64>> watchers_;
};

// Joins three sources in one set, so somebody who is both seated and subscribed counts once.
// Callers compare its result before and after a change to see whether anybody really came or went.
std::set<qint64> MemberLists::Members(const Common::RoomKey& key) const {
  std::set<qint64> members;
  if (const auto room = rooms_.find(IdOf(key)); room != rooms_.end()) members = room->second.subscribers;
  if (const auto room = watchers_.find(IdOf(key)); room != watchers_.end())
    members.insert(room->second.begin(), room->second.end());
  // Games are looked up by another key type, so the fields are copied over. If no game is found,
  // subscribers and watchers alone are the members.
  proto::game::RoomKey game;
  game.set_server_type(key.svr_type());
  game.set_room_id(key.room_id());
  game.set_create_time(key.create_time());
  if (const auto room = GameServer::Of(*service_).RoomAt(game))
    for (const GameRoom::Seat& seat : room->Seats()) members.insert(seat.uid);
  return members;
}

// Ends a subscription. Without one nothing happens, so a second call for the same player sends no
// second notice.
void MemberLists::Leave(const Common::RoomKey& key, qint64 uid) {
  const auto room = rooms_.find(IdOf(key));
  if (room == rooms_.end() || room->second.subscribers.erase(uid) == 0) return;
  // With the last subscriber gone there is nobody to tell, and the entry goes too.
  if (room->second.subscribers.empty()) {
    rooms_.erase(room);
    return;
  }
  if (Members(key).count(uid)) return;  // a player stays in his game's list
  UserExitRoomNotify notify;
  notify.set_uid(uid);
  Tell(key, USER_EXIT_ROOM_NOTIFY, notify);
}

void MemberLists::SetWatching(const Common::RoomKey& key, qint64 uid, bool watching) {
  // Must be read before the set changes, or the comparison below would find no difference.
  const bool wasMember = Members(key).contains(uid);
  std::set<qint64>& watchers = watchers_[IdOf(key)];
  // The two calls return different types, hence the casts to void.
  watching ? void(watchers.insert(uid)) : void(watchers.erase(uid));
  // Also clears the empty set that the lookup above creates when somebody stops watching a room
  // that had no watchers. The reference is dead from here on.
  if (watchers.empty()) watchers_.erase(IdOf(key));
  const Player* player = service_->players().Find(uid);
  // A subscriber who begins to watch was a member already, so the list did not change for the
  // others and no notice goes out.
  if (!player || wasMember == Members(key).contains(uid)) return;
  if (watching) {
    UserEnterRoomNotify notify;
    *notify.mutable_user_info() = EntryOf(*service_, *player);
    return Tell(key, USER_ENTER_ROOM_NOTIFY, notify);
  }
  UserExitRoomNotify notify;
  notify.set_uid(uid);
  Tell(key, USER_EXIT_ROOM_NOTIFY, notify);
}

// The client's eight orders are four columns, each with its reverse four further on.
void MemberLists::FillPage(const FetchRoomListRequest& request, FetchRoomListResponse* response) const {
  std::vector<const Player*> players;
  for (const qint64 uid : Members(request.room_key()))
    if (const Player* player = service_->players().Find(uid)) players.push_back(player);
  // A value outside the range becomes the nearest order instead of an error.
  const int order = std::clamp<int>(request.rule_type(), SortRuleType1, SortRuleType8);
  const bool isReversed = order > SortRuleType4;
  // Order 6 gives column (6 - 1) % 4 = 1, the wins, and being in the second half it is reversed:
  // fewest wins first.
  const auto isBefore = [column = (order - 1) % 4](const Player& a, const Player& b) {
    switch (column) {
      case 1:
        return a.won > b.won;
      case 2:
        return a.lost < b.lost;
      case 3:
        return a.name < b.name;
      default:
        return a.grade > b.grade;
    }
  };
  // Reversing swaps the arguments rather than negating the result, since a negated comparison
  // would call equal players "before" each other, which a sort does not allow. Equal players stay
  // in order of uid in both directions.
  std::stable_sort(players.begin(), players.end(), [&](const Player* a, const Player* b) {
    return isReversed ? isBefore(*b, *a) : isBefore(*a, *b);
  });
  response->set_total_user_cnt(static_cast<int>(players.size()));
  // Page 0 or less is read as page 1. A page past the end leaves the loop without a turn, so the
  // list is empty but the total is still set.
  const auto first = static_cast<size_t>(std::clamp(request.page(), 1, 1000000) - 1) * kPageSize;
  for (size_t i = first; i < std::min(players.size(), first + kPageSize); ++i)
    *response->add_user_list() = EntryOf(*service_, *players[i]);
}

void MemberLists::Attach(Service& service) {
  service_ = &service;
  constexpr int kServer = ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR;
  service.OnCall(kServer, SUBSCRIBE_ROOM, [this](const Call& call) {
    const auto request = NetMessage::DecodeProto<SubscribeRoomRequest>(call.body);
    if (!request) return;
    const Common::RoomKey& key = request->room_key();
    // Taken before the insertion below. A watcher or seated player who subscribes is not new, and
    // neither is one who subscribes twice.
    const bool isNew = !Members(key).count(call.uid);
    if (!rooms_.count(IdOf(key)) && RoomsOf(call.uid) >= kMostRooms) {
      SubscribeRoomResponse refusal;
      refusal.set_result(1);
      *refusal.mutable_room_key() = key;
      return service_->Reply(call, refusal);
    }
    Room& room = rooms_[IdOf(key)];
    room.key = key;
    room.subscribers.insert(call.uid);
    SubscribeRoomResponse response;
    response.set_result(0);
    *response.mutable_room_key() = key;
    response.set_total_user_cnt(static_cast<int>(Members(key).size()));
    // The answer is sent before the notice, which also goes to the new subscriber himself.
    service_->Reply(call, response);
    const Player* player = service_->players().Find(call.uid);
    if (!isNew || !player) return;
    UserEnterRoomNotify notify;
    *notify.mutable_user_info() = EntryOf(*service_, *player);
    Tell(key, USER_ENTER_ROOM_NOTIFY, notify);
  });
  service.On<UnSubscribeRoomRequest, UnSubscribeRoomResponse>(
      kServer, UNSUBSCRIBE_ROOM, [this](const Call& call, const auto& request, auto& response) {
        response.set_result(0);
        *response.mutable_room_key() = request.room_key();
        Leave(request.room_key(), call.uid);
      });
  service.On<HeartBeatRequest, HeartBeatResponse>(kServer, HEART_BEAT,
                                                  [](const Call&, const auto& request, auto& response) {
                                                    *response.mutable_room_key() = request.room_key();
                                                  });
  service.On<FetchRoomListRequest, FetchRoomListResponse>(
      kServer, FETCH_ROOM_LIST, [this](const Call&, const auto& request, auto& response) {
        response.set_result(0);
        response.set_rule_type(request.rule_type());
        response.set_page(request.page());
        *response.mutable_room_key() = request.room_key();
        FillPage(request, &response);
      });
  QObject::connect(&service, &Service::SignedOff, &service, [this](qint64 uid) {
    // Leave may erase rooms from rooms_, so the loop runs over a copy, whose keys also outlive the
    // erased entries.
    const auto rooms = rooms_;
    for (const auto& [id, room] : rooms) Leave(room.key, uid);
  });
}

}  // namespace

// The key must be filled in all four fields, or the watcher would land in another list than the
// subscribers of the same room.
void ListAsWatcher(Service& service, const proto::game::RoomKey& room, qint64 uid, bool watching) {
  Common::RoomKey key;
  key.set_svr_type(room.server_type());
  key.set_svr_id(room.server_id());
  key.set_room_id(room.room_id());
  key.set_create_time(room.create_time());
  service.State<MemberLists>().SetWatching(key, uid, watching);
}

void AddMemberLists(Service& service) {
  service.State<MemberLists>().Attach(service);
}
