// The match server (20030), which brings players together for a race, on the one field or in a room that one
// of them opens for his friends; and the manager (20033), which counts them.
#include <QDeadlineTimer>
#include <QRandomGenerator>

#include <algorithm>

#include "engine/literals.h"
#include "problems_versus/messages/game_ldvs_mgr.pb.h"
#include "problems_versus/messages/game_match.pb.h"
#include "service/game/game_server.h"
#include "service/problems_versus/battle_server.h"

namespace {

namespace gms = proto::game_match;

// Keeps those who wait on the field and the invite rooms that gather friends; both ways end in
// Start, which opens the race. A player is in one of them at most: waiting takes him out of his
// room, and opening or entering a room takes him off the field. Handlers and timers hold this
// object's address, so it must outlive them.
class RaceMatcher {
 public:
  // service_ must be set first, as the Add methods register through it. Signing off takes a player
  // off the field only; as a member of an invite room he stays.
  void Attach(Service& service) {
    service_ = &service;
    AddField();
    AddInviteRooms();
    QObject::connect(&service, &Service::SignedOff, &service,
                     [this](qint64 uid) { std::erase(waiting_, uid); });
  }

 private:
  static constexpr int kField = 201;
  static constexpr const char* kFieldName = "死活题对战";
  static constexpr int kQuestions = 8, kMostPlayers = 4;
  static constexpr double kGatherSeconds = 2;  // two who have met wait this long for more
  // The members' own countdowns start the race; the room outlives them by a moment.
  static constexpr int kRoomSeconds = 300, kRoomGrace = 5;

  // Never without members while it is in rooms_: it begins with its owner, and goes when he does.
  // The code that reads members.front() relies on this.
  struct InviteRoom {
    ldvs::GameRule rule;
    std::vector<qint64> members;  // the owner first
    QDeadlineTimer start;
  };
  using InviteRooms = std::map<std::string, InviteRoom>;

  template <class Request, class Response, class Handler>
  void On(int messageId, Handler handler) {
    service_->On<Request, Response>(ConstCfg::SVR_TYPE_GAME_MATCH, messageId, handler);
  }
  static ldvs::GameRule Rule(int level, int seconds);
  BattleServer& Battles() const { return BattleServer::Of(*service_); }
  bool IsBusy(qint64 uid) const { return GameServer::Of(*service_).IsBusy(uid); }
  void Start(gms::MatchType type, const ldvs::GameRule& rule, const std::vector<qint64>& players,
             const std::vector<qint64>& house);
  gms::UserInfo InfoOf(qint64 uid) const;

  void AddField();
  void Wait(qint64 uid);
  void StartField();
  std::vector<qint64> HouseFor(qint64 uid) const;

  void AddInviteRooms();
  // Whoever knows the key may come in.
  static std::string NewKey() {
    return QByteArray::number(QRandomGenerator::system()->generate64(), 16).toStdString();
  }
  InviteRooms::iterator RoomOf(qint64 uid);
  int Create(qint64 uid, const ldvs::GameRule& wish, const std::string& key);
  int Join(qint64 uid, const std::string& key);
  int StartRoom(qint64 uid, const std::string& key);
  void Quit(qint64 uid);
  void Cancel(InviteRooms::iterator room);
  gms::MatchStatus StatusOf(InviteRooms::iterator room,
                            gms::MatchRoomStatus state = gms::E_MRS_Matching) const;
  void TellMembers(InviteRooms::iterator room, gms::MatchRoomStatus state, qint64 except = 0);

  Service* service_ = nullptr;
  std::vector<qint64> waiting_;
  int arrivals_ = 0;  // tells a timer whether somebody has come since it was set
  InviteRooms rooms_;
};

// Only level and time vary. Whatever else a player puts into his wish for a room is dropped here,
// so the number of questions and of players is the same for every race.
ldvs::GameRule RaceMatcher::Rule(int level, int seconds) {
  ldvs::GameRule rule;
  rule.set_question_num(kQuestions);
  rule.set_each_time_s(seconds);
  rule.set_category(ldvs::E_Category_LIFE_DEATH);
  rule.set_algorithm(level);
  rule.set_max_player_count(kMostPlayers);
  return rule;
}

// The uid must be that of an existing player, since the result of Find is used without a check.
gms::UserInfo RaceMatcher::InfoOf(qint64 uid) const {
  const Player& player = *service_->players().Find(uid);
  gms::UserInfo info;
  info.set_uid(uid);
  info.set_nickname(player.name.toStdString());
  info.set_grade(player.grade);
  info.set_avatar(player.avatar);
  return info;
}

// The race has to be opened first, because the notification carries the key it gets. The house is
// listed among the players, after the real ones, but no notification is pushed to it.
void RaceMatcher::Start(gms::MatchType type, const ldvs::GameRule& rule, const std::vector<qint64>& players,
                        const std::vector<qint64>& house) {
  const ldvs::RoomKey& key = Battles().Open({0, type, rule, players, house}).Key();
  gms::MatchResultNotify notify;
  notify.set_result(0);
  notify.set_server_type(key.server_type());
  notify.set_server_id(key.server_id());
  notify.set_room_id(key.room_id());
  notify.set_room_create_time(key.create_time());
  notify.set_match_type(type);
  for (const auto* group : {&players, &house})
    for (const qint64 uid : *group) *notify.add_players() = InfoOf(uid);
  for (const qint64 uid : players)
    service_->Push(uid, ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_MATCH_RESULT_NOTIFY, notify);
}

// --- the field ---

void RaceMatcher::AddField() {
  // The rule shown here must agree with the one StartField races by; both are written out as the
  // same level and 60 s, so change them together.
  On<gms::FetchFieldCfgRequest, gms::FetchFieldCfgResponse>(
      gms::GMS_FETCH_FIELD_CFG_REQUEST, [](const Call&, const auto&, auto& response) {
        response.set_result(0);
        gms::FieldCfg* field = response.add_fields();
        field->set_field_id(kField);
        field->set_field_name(kFieldName);
        field->set_match_type(gms::E_MatchType_LDVS_AUTO);
        *field->mutable_ldvs_rule() = Rule(ldvs::E_Algorithm_Duan, 60);
      });
  On<gms::StartAutoMatchRequest, gms::StartAutoMatchResponse>(
      gms::GMS_START_AUTO_MATCH_REQUEST, [this](const Call& call, const auto& request, auto& response) {
        if (request.field_id() != kField) return response.set_result(ConstCfg::NEC_GMS_FIELD_NOT_EXIST);
        if (IsBusy(call.uid)) return response.set_result(ConstCfg::NEC_GMS_PLAYER_IS_GAMING);
        response.set_result(0);
        response.mutable_match_status()->set_match_type(gms::E_MatchType_LDVS_AUTO);
        response.mutable_match_status()->set_field_id(kField);
        // Comes last because the fourth to wait sets off the race inside this call, and the match
        // result is then pushed before the handler returns.
        Wait(call.uid);
      });
  On<gms::StopAutoMatchRequest, gms::StopAutoMatchResponse>(
      gms::GMS_STOP_AUTO_MATCH_REQUEST, [this](const Call& call, const auto&, auto& response) {
        std::erase(waiting_, call.uid);  // also comes when a match has succeeded, and then finds nothing
        response.set_result(0);
      });
  namespace mgr = proto::game_ldvs_mgr;
  service_->On<mgr::GetPlayerCountRequest, mgr::GetPlayerCountResponse>(
      ConstCfg::SVR_TYPE_GAME_LDVS_MGR, mgr::LDVS_MGR_GET_PLAYER_COUNT,
      [this](const Call&, const auto&, auto& response) {
        response.set_result(0);
        // Counts those in opened races. Members of an invite room that is still gathering are not
        // in it, whereas those who wait on the field are added to the field's number below.
        response.set_invite_people_num(Battles().People(gms::E_MatchType_LDVS_MANUAL));
        mgr::FieldInfo* info = response.add_info();
        info->set_field_id(kField);
        info->set_field_name(kFieldName);
        info->set_people_num(Battles().People(gms::E_MatchType_LDVS_AUTO) +
                             static_cast<int>(waiting_.size()));
      });
}

// Asking again moves a player to the end of the queue instead of adding him twice. One alone waits
// for the house, two or three wait 2 s for more, and four start at once. If A comes at 0 s, B at 1
// s and C at 2 s, only C's timer still counts, and the race starts at 4 s.
void RaceMatcher::Wait(qint64 uid) {
  Quit(uid);
  std::erase(waiting_, uid);
  waiting_.push_back(uid);
  if (waiting_.size() == kMostPlayers) return StartField();
  const double patience = waiting_.size() > 1 ? kGatherSeconds : service_->Options().houseAfter;
  // Counted even if no timer is set, so that earlier timers lapse. The fourth arrival doesn't
  // count itself; the third's timer then finds an empty queue, or a newer arrival, and starts
  // nothing.
  const int arrival = ++arrivals_;
  if (patience > 0)
    service_->After(patience, [this, arrival] {
      if (arrival == arrivals_) StartField();
    });
}

// Drops whoever has begun to play elsewhere while waiting. If one is left, also because others
// stopped, the house fills up for him, provided houseAfter allows it. With fewer than two in all,
// the queue stays as it is and the next arrival sets a new timer.
void RaceMatcher::StartField() {
  std::erase_if(waiting_, [this](qint64 uid) { return IsBusy(uid); });
  std::vector<qint64> house;
  if (waiting_.size() == 1 && service_->Options().houseAfter > 0) house = HouseFor(waiting_.front());
  if (waiting_.size() + house.size() >= 2)
    Start(gms::E_MatchType_LDVS_AUTO, Rule(ldvs::E_Algorithm_Duan, 60), std::exchange(waiting_, {}), house);
}

// Those nearest to his strength.
std::vector<qint64> RaceMatcher::HouseFor(qint64 uid) const {
  // Only house accounts that nobody is signed in to can be lent.
  Players& players = service_->players();
  std::vector<qint64> house;
  for (const auto& [other, player] : players.All())
    if (GameServer::Of(*service_).IsHousePlayer(other) && !service_->IsOnline(other)) house.push_back(other);
  // Stronger and weaker count alike: for a player of grade 10, others of 8, 11 and 15 are 2, 1 and
  // 5 away and come as 11, 8, 15. Equal distances keep the order of the player list.
  std::ranges::stable_sort(house, {}, [&](qint64 other) {
    return std::abs(players.Find(other)->grade - players.Find(uid)->grade);
  });
  // The minimum makes sure that resize only cuts. With fewer than three candidates all are taken,
  // and with none the result is empty.
  house.resize(std::min<size_t>(house.size(), kMostPlayers - 1));
  return house;
}

// --- rooms for friends ---

void RaceMatcher::AddInviteRooms() {
  // Adds the room's status only to a success, and only if the caller is in a room; a query from
  // somebody without one gets a plain 0. The handlers copy this lambda, as it ends with
  // AddInviteRooms.
  const auto answer = [this](const Call& call, int result, auto& response) {
    response.set_result(result);
    if (const auto room = RoomOf(call.uid); result == 0 && room != rooms_.end())
      *response.mutable_match_status() = StatusOf(room);
  };
  On<gms::QueryStatuesRequest, gms::QueryStatuesResponse>(
      gms::GMS_QUERY_STATUES_REQUEST,
      [answer](const Call& call, const auto&, auto& response) { answer(call, 0, response); });
  On<gms::CreateInviteRoomRequest, gms::CreateInviteRoomResponse>(
      gms::GMS_CREATE_INVITE_ROOM_REQUEST,
      [this, answer](const Call& call, const auto& request, auto& response) {
        answer(call, Create(call.uid, request.rule(), NewKey()), response);
      });
  On<gms::EnterInviteRoomRequest, gms::EnterInviteRoomResponse>(
      gms::GMS_ENTER_INVITE_ROOM_REQUEST,
      [this, answer](const Call& call, const auto& request, auto& response) {
        answer(call, Join(call.uid, request.match_key()), response);
      });
  // The key must name the room he is in now, so a late request for an earlier room doesn't take
  // him out of his present one. The answer is 0 either way.
  On<gms::QuitInviteRoomRequest, gms::QuitInviteRoomResponse>(
      gms::GMS_QUIT_INVITE_ROOM_REQUEST, [this](const Call& call, const auto& request, auto& response) {
        if (const auto room = RoomOf(call.uid); room != rooms_.end() && room->first == request.match_key())
          Quit(call.uid);
        response.set_result(0);
      });
  On<gms::StartInviteRoomRequest, gms::StartInviteRoomResponse>(
      gms::GMS_START_INVITE_ROOM_REQUEST, [this](const Call& call, const auto& request, auto& response) {
        // The reply has no more than the result; the members learn of the race from the
        // notification that Start pushes.
        response.set_result(StartRoom(call.uid, request.match_key()));
      });
  // Only phones open rooms; so the desktop's tour has one to be invited into.
  service_->Control(u"race_room"_s, [this](const WebRequest& request) {
    // Here the key comes from the request, so that the caller knows it beforehand. An unknown
    // owner and a refused room both give 404.
    const qint64 owner = request.Field(u"owner"_s).toLongLong();
    const bool opened = service_->players().Find(owner) && Create(owner, Rule(ldvs::E_Algorithm_Jiwei, 60),
                                                                  request.Field(u"key"_s).toStdString()) == 0;
    return WebReply::Status(opened ? 200 : 404);
  });
}

// Looks through the members of all rooms and gives end() for who is in none. As nobody is in two
// rooms, the first found is the only one.
RaceMatcher::InviteRooms::iterator RaceMatcher::RoomOf(qint64 uid) {
  return std::ranges::find_if(rooms_,
                              [&](const auto& room) { return std::ranges::count(room.second.members, uid); });
}

// All checks come before the first change, so a refused wish leaves the player in his old room or
// in the queue. Times of 5 and 600 s are still accepted.
int RaceMatcher::Create(qint64 uid, const ldvs::GameRule& wish, const std::string& key) {
  if (IsBusy(uid)) return ConstCfg::NEC_GMS_PLAYER_IS_GAMING;
  if (wish.each_time_s() < 5 || wish.each_time_s() > 600 || wish.algorithm() < ldvs::E_Algorithm_Rumen ||
      wish.algorithm() > ldvs::E_Algorithm_Chuji)
    return ConstCfg::NEC_GMS_PARAM_ERR;
  Quit(uid);
  std::erase(waiting_, uid);
  rooms_[key] = {Rule(wish.algorithm(), wish.each_time_s()), {uid}, QDeadlineTimer(kRoomSeconds * 1000)};
  // Looks the room up by its key after 305 s, because it may have started or been cancelled by
  // then, and a kept iterator would dangle.
  service_->After(kRoomSeconds + kRoomGrace, [this, key] {
    if (const auto room = rooms_.find(key); room != rooms_.end()) Cancel(room);
  });
  return 0;
}

int RaceMatcher::Join(qint64 uid, const std::string& key) {
  const auto room = rooms_.find(key);
  if (room == rooms_.end()) return ConstCfg::NEC_GMS_MATCH_ROOM_NOT_EXIST;
  // Entering one's own room again succeeds and tells nobody. It must be ruled out before Quit
  // below, which could otherwise erase the very room that this iterator points to; erasing another
  // room leaves it valid.
  if (room == RoomOf(uid)) return 0;
  if (IsBusy(uid)) return ConstCfg::NEC_GMS_PLAYER_IS_GAMING;
  if (room->second.members.size() == kMostPlayers) return ConstCfg::NEC_GMS_MATCH_ROOM_IS_FULL;
  Quit(uid);
  std::erase(waiting_, uid);
  room->second.members.push_back(uid);
  // The newcomer is left out, since the reply to his request already carries the status.
  TellMembers(room, gms::E_MRS_Matching, uid);
  return 0;
}

// The owner may at any time, a guest once the countdown has run out.
int RaceMatcher::StartRoom(qint64 uid, const std::string& key) {
  const auto found = RoomOf(uid);
  if (found == rooms_.end() || found->first != key) return ConstCfg::NEC_GMS_MATCH_ROOM_NOT_EXIST;
  // Works on a copy, so that a refusal leaves the room with all its members, and rule and members
  // outlast the erasing.
  InviteRoom room = found->second;
  // Must be settled before busy members are dropped, as the owner may be among them. For a guest
  // the last 5 s count as run out: he may start from 295 s on.
  const bool may = uid == room.members.front() || room.start.remainingTime() < kRoomGrace * 1000;
  std::erase_if(room.members, [this](qint64 member) { return IsBusy(member); });
  if (!may) return ConstCfg::NEC_GMS_IS_NOT_ROOM_OWNER;
  if (room.members.size() < 2) return ConstCfg::NEC_GMS_PLAYER_COUNT_NOT_ENOUGH;
  gms::MatchStatusChangeNotify closed;  // for those who play elsewhere
  *closed.mutable_match_status() = StatusOf(found, gms::E_MRS_Cancel);
  // If the owner himself plays elsewhere, the first of those who remain is named instead. The
  // status is taken from the room as it was, so it has to be built before the room is erased.
  closed.mutable_match_status()->mutable_room_info()->set_owner_uid(room.members.front());
  for (const qint64 member : found->second.members)
    if (IsBusy(member))
      service_->Push(member, ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_MATCH_STATUS_CHANGE_NOTIFY, closed);
  rooms_.erase(found);
  Start(gms::E_MatchType_LDVS_MANUAL, room.rule, room.members, {});
  return 0;
}

// Does nothing for who is in no room, so callers needn't ask first. A guest leaves alone and the
// rest are told; when the owner goes, the room goes with him.
void RaceMatcher::Quit(qint64 uid) {
  const auto room = RoomOf(uid);
  if (room == rooms_.end()) return;
  if (uid == room->second.members.front()) return Cancel(room);
  std::erase(room->second.members, uid);
  TellMembers(room, gms::E_MRS_Matching);
}

// The members are told first, because the message is made from the room that is then erased.
void RaceMatcher::Cancel(InviteRooms::iterator room) {
  TellMembers(room, gms::E_MRS_Cancel);
  rooms_.erase(room);
}

// The room doesn't store its state; the caller gives it. The time left is in milliseconds, at most
// 300000, and stays at 0 once the countdown is over.
gms::MatchStatus RaceMatcher::StatusOf(InviteRooms::iterator room, gms::MatchRoomStatus state) const {
  gms::MatchStatus status;
  status.set_match_type(gms::E_MatchType_LDVS_MANUAL);
  status.set_time_out_ms(static_cast<int>(room->second.start.remainingTime()));
  gms::InviteRoomInfo* info = status.mutable_room_info();
  info->set_match_key(room->first);
  info->set_status(state);
  *info->mutable_rule() = room->second.rule;
  info->set_owner_uid(room->second.members.front());
  for (const qint64 uid : room->second.members) *info->add_players() = InfoOf(uid);
  return status;
}

void RaceMatcher::TellMembers(InviteRooms::iterator room, gms::MatchRoomStatus state, qint64 except) {
  gms::MatchStatusChangeNotify notify;
  *notify.mutable_match_status() = StatusOf(room, state);
  for (const qint64 uid : room->second.members)
    if (uid != except)
      service_->Push(uid, ConstCfg::SVR_TYPE_GAME_MATCH, gms::GMS_MATCH_STATUS_CHANGE_NOTIFY, notify);
}

}  // namespace

// The matcher comes from the service's own state rather than a local, as the handlers registered
// here go on using it after the return.
void AddMatchServer(Service& service) {
  service.State<RaceMatcher>().Attach(service);
}
