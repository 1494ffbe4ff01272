/*
 * Keeps the rooms in which games are shown and sends each one's course to its watchers. Open()
 * makes a room; each notice of the game then passes through Add(), which updates the room's
 * summary, records the notice as a numbered operation and pushes it. Who enters gets the whole
 * record, and a heartbeat with another number than the record's length gets it again, so a lost
 * push heals itself. Rooms, watchers and service pointer are shared state, to be reached through
 * Broadcasts::Of(), which sets the pointer that all else here needs.
 */
#include "service/live/broadcasts.h"

#include <algorithm>

#include "game/messages/game_result.pb.h"
#include "live/messages/broadcast_svr.pb.h"
#include "service/game/member_lists.h"
#include "service/players/heads.h"

namespace svr = proto::broadcast_svr;

// --- one room ---

Broadcast::Broadcast(Service& service, int roomType, const QString& title, const proto::game::RoomKey& key)
    : service_(service) {
  *brief_.mutable_room_key() = *operations_.mutable_room_key() = key;
  brief_.set_create_time(key.create_time());
  brief_.set_room_type(roomType);
  brief_.mutable_room_show_config()->set_title(title.toStdString());
}

// Starts the record afresh, both for a new room and for Rewrite(). The watchers stay as they are.
void Broadcast::Begin(const proto::game::StartSetPieceNotify& start) {
  // Watchers refuse a rule that leaves one of these out.
  proto::game::StartSetPieceNotify whole = start;
  proto::game::GameRule& rule = *whole.mutable_rule();
  // These lines look idle but aren't: the getter gives the default of a field that is unset, and
  // the setter marks it as present, so that it is written out even with its default value.
  rule.set_playing_type(rule.playing_type());
  rule.set_chess_rule(rule.chess_rule());
  rule.set_handicap(rule.handicap());
  rule.set_komi(rule.komi());
  rule.set_jushi_time(rule.jushi_time());
  rule.set_dumiao_time(rule.dumiao_time());
  rule.set_dumiao_num(rule.dumiao_num());
  rule.set_allow_judge_situation(rule.allow_judge_situation());
  rule.set_allow_retract(rule.allow_retract());
  rule.set_allow_draw(rule.allow_draw());
  if (start.has_chess_id() && !start.has_chess_id_str())
    whole.set_chess_id_str(std::to_string(start.chess_id()));

  *brief_.mutable_rule() = rule;
  brief_.set_chess_id(start.chess_id());
  brief_.mutable_room_show_config()->set_game_type(rule.playing_type());
  // A result left from before would make Note() call the new game over at once.
  brief_.clear_result();
  brief_.clear_game_users();
  for (const proto::game::GameUserInfo& player : start.game_users()) {
    proto::broadcast::UserInfo* listed = brief_.add_game_users();
    listed->set_uid(static_cast<qint32>(player.uid()));
    listed->set_stone_color(player.stone_color());
    listed->set_nick(player.nickname());
    listed->set_global_nick(player.globalname().empty() ? player.nickname() : player.globalname());
    listed->set_grade(player.grade());
    listed->set_country(player.country());
    listed->set_gender(player.gender());
    listed->set_attestation(player.occupation());
    listed->set_avatar(player.avatar());
    listed->set_avatar_md5(player.avatar_md5());
    if (const Player* account = service_.players().Find(player.uid()))
      listed->set_head_url(HeadAddress(service_, *account).toStdString());
  }
  // Must come before Add(), so that the start notice is operation 1 and moves are counted from an
  // empty board.
  stones_ = 0;
  operations_.clear_opt_list();
  Add(proto::game::GC_START_SET_PIECE_NOTIFY, whole);
}

// The end is known by the class of the notice, moves and their undoing by the type. Once there is
// a result the state stays over until Begin() clears it.
void Broadcast::Note(int type, const Notice& notice) {
  using namespace proto::broadcast;
  if (const auto* end = dynamic_cast<const proto::game::SetGameResultNotify*>(&notice)) {
    brief_.mutable_result()->set_winner(end->winner());
    brief_.mutable_result()->set_reason(end->reason());
    brief_.mutable_result()->set_points(end->points());
  }
  if (type == proto::game::GC_SET_PIECE_NOTIFY) ++stones_;
  if (type == proto::game::GC_UNDO_SET_PIECE_NOTIFY) --stones_;
  // The phase follows from the share of the board that is filled. On 19 by 19 there are 361
  // points, so the limits are 51 and 154 in whole numbers: 50 stones are still STATE_BUJU, 51 to
  // 153 STATE_ZHONGPAN, and from 154 on it is STATE_GUANZI.
  const int points = brief_.rule().boardsize() * brief_.rule().boardsize();
  brief_.set_state(brief_.has_result()        ? STATE_OVER
                   : stones_ < points / 7     ? STATE_BUJU
                   : stones_ < points * 3 / 7 ? STATE_ZHONGPAN
                                              : STATE_GUANZI);
}

void Broadcast::Add(int type, const Notice& notice) {
  using Mishap = Broadcasts::Mishap;
  Note(type, notice);
  svr::OperationNotify notify;
  proto::broadcast::Operation& operation = *notify.mutable_opt();
  *operation.mutable_room_key() = Key();
  operation.set_op_type(type);
  operation.set_data(notice.SerializePartialAsString());
  // Counts from 1, so the newest operation's number equals the length of the list. OnHeartBeat()
  // relies on this.
  operation.set_seq(operations_.opt_list_size() + 1);
  *operations_.add_opt_list() = operation;
  // The record is complete by now; only the sending is left out. As this comes before the mishap
  // is taken, a planned mishap waits for an operation that somebody would see.
  if (isQuiet_ || !IsWatched()) return;

  // Taking it resets it, so it strikes one operation only. The recorded copy was made above and
  // stays intact, which lets SendAll() repair what the mishap did.
  const Mishap mishap = std::exchange(Broadcasts::Of(service_).nextMishap, Mishap::None);
  if (mishap == Mishap::Spoilt) {
    proto::game::SetPieceNotify offBoard;
    offBoard.set_x(99);
    operation.mutable_data()->append(offBoard.SerializePartialAsString());  // the later value holds
  }
  if (mishap != Mishap::Lost) Tell(svr::OPERATION_NOTIFY, notify);
  if (mishap == Mishap::Doubled) Tell(svr::OPERATION_NOTIFY, notify);
}

// Replaces the whole course of a game. What fill() adds is recorded without being pushed one by
// one, and then each watcher gets the new record in one message.
void Broadcast::Rewrite(const proto::game::StartSetPieceNotify& start, const std::function<void()>& fill) {
  isQuiet_ = true;
  Begin(start);
  fill();
  isQuiet_ = false;
  for (const qint64 uid : watchers_) SendAll(uid);
}

void Broadcast::SendAll(qint64 uid) const {
  svr::AllOperationNotify all;
  *all.mutable_room_key() = Key();
  *all.mutable_opt() = operations_.opt_list();
  service_.Push(uid, ConstCfg::BROADCAST_SVR, svr::RESET_NOTIFY, all, Broadcasts::kServerId);
}

void Broadcast::Tell(int messageId, const Notice& message) const {
  for (const qint64 uid : watchers_)
    service_.Push(uid, ConstCfg::BROADCAST_SVR, messageId, message, Broadcasts::kServerId);
}

// A copy, with the parts that change filled in when asked. Estimates count from the empty board,
// so 30 stones have 31 when complete; 30 are enough here, which lets the newest be missing. With
// fewer, or with less than two in all, no rate is given.
proto::broadcast::RoomBriefInfo Broadcast::Brief() const {
  proto::broadcast::RoomBriefInfo brief = brief_;
  brief.set_ob_count(static_cast<int>(watchers_.size()));
  // The newest move's estimate may still be on its way; older ones are no longer news.
  if (std::ssize(estimates) >= std::max(stones_, 2)) brief.set_black_winrate(estimates.back().blackRate);
  return brief;
}

// --- all rooms ---

Broadcasts& Broadcasts::Of(Service& service) {
  // State() makes the object without arguments, so the service has to be set here, before any
  // other method is used.
  auto& broadcasts = service.State<Broadcasts>();
  broadcasts.service_ = &service;
  return broadcasts;
}

// Two keys mean the same room when these four agree. The time of creation keeps rooms apart that
// have the same number on the same server.
Broadcasts::RoomId Broadcasts::IdOf(const RoomKey& key) {
  return {key.server_type(), key.server_id(), key.room_id(), key.create_time()};
}

// A room that is already open under this key is closed first, and its watchers are told. The
// reference returned holds until the room is closed.
Broadcast& Broadcasts::Open(const RoomKey& key, int roomType, const QString& title,
                            const proto::game::StartSetPieceNotify& start) {
  Close(key);
  auto& room = rooms_[IdOf(key)];
  room.reset(new Broadcast(*service_, roomType, title, key));
  room->Begin(start);
  return *room;
}

Broadcast* Broadcasts::Find(const RoomKey& key) {
  const auto room = rooms_.find(IdOf(key));
  return room == rooms_.end() ? nullptr : room->second.get();
}

void Broadcasts::Close(const RoomKey& key) {
  Broadcast* room = Find(key);
  if (!room) return;
  // Goes over a copy, because SetWatching() removes each uid from the set itself.
  for (const qint64 uid : std::set(room->watchers_)) {
    TellClosed(uid, key);
    SetWatching(*room, uid, false);
  }
  // Destroys the room, so pointers from Find() or GameOf() must not be used after this.
  rooms_.erase(IdOf(key));
}

void Broadcasts::CloseWhenLeft(const RoomKey& key) {
  constexpr double kOpenAfterEnd = 600;
  // Looks again every 600 seconds while somebody watches and closes the room at the first look
  // that finds nobody. The key is captured by value and the room is found anew, since it may be
  // gone by then; Close() then does nothing.
  service_->After(kOpenAfterEnd, [this, key] {
    const Broadcast* room = Find(key);
    room && room->IsWatched() ? CloseWhenLeft(key) : Close(key);
  });
}

void Broadcasts::TellClosed(qint64 uid, const RoomKey& key) {
  svr::CloseRoomNotify notify;
  *notify.mutable_room_key() = key;
  service_->Push(uid, ConstCfg::BROADCAST_SVR, svr::CLOSE_NOTIFY, notify, kServerId);
}

// Finished and unlisted rooms don't count, so a player whose games are all over gets null.
const Broadcast* Broadcasts::GameOf(qint64 uid) const {
  for (const auto& [id, room] : rooms_)
    for (const auto& player : room->brief_.game_users())
      if (player.uid() == uid && room->isListed && !room->IsOver()) return room.get();
  return nullptr;
}

// Running games before finished ones, people before replays, then by watchers, the newest first.
std::vector<const Broadcast*> Broadcasts::Listed() const {
  std::vector<const Broadcast*> listed;
  for (const auto& [id, room] : rooms_)
    if (room->isListed) listed.push_back(room.get());
  // The tuples are compared from left to right, and greater puts true before false. So a running
  // replay that nobody watches still stands before a finished game with 50 watchers. Rooms equal
  // in all four keep the map's order.
  std::ranges::stable_sort(listed, std::greater(), [](const Broadcast* room) {
    const int server = room->Key().server_type();
    return std::tuple(!room->IsOver(), server == ConstCfg::GAME_SVR || server == ConstCfg::RECORD_CHESS_SVR,
                      room->watchers_.size(), room->Key().create_time());
  });
  return listed;
}

// The set tells whether anything changed, and only then is the member list touched. Repeated
// heartbeats or leaving twice therefore do nothing. Change watchers_ only through here, or the
// list and the set drift apart.
void Broadcasts::SetWatching(Broadcast& room, qint64 uid, bool watching) {
  if (watching ? room.watchers_.insert(uid).second : room.watchers_.erase(uid) > 0)
    ListAsWatcher(*service_, room.Key(), uid, watching);
}

// Forgets the watchers without telling them; the rooms and their records remain, and the next
// heartbeat brings each watcher back.
void Broadcasts::Restart() {
  for (const auto& [id, room] : rooms_)
    for (const qint64 uid : std::set(room->watchers_)) SetWatching(*room, uid, false);
}

// --- requests ---

// Who asks for a room's details is watching it, whether the server knew that or not.
template <class Request, class Response>
void Broadcasts::ServeWholeRoom(int messageId) {
  // The free form is needed because the answer has to leave first and the clocks follow it as
  // messages of their own.
  service_->OnCall(ConstCfg::BROADCAST_SVR, messageId, [this](const Call& call) {
    const auto request = NetMessage::DecodeProto<Request>(call.body);
    if (!request) return;
    Broadcast* room = Find(request->room_key());
    Response response;
    response.set_result(room ? 0 : kNotFound);
    if (!room) {
      // The answer alone carries only a result; the notice names the room that is closed.
      service_->Reply(call, response);
      return TellClosed(call.uid, request->room_key());
    }
    *response.mutable_room_detail()->mutable_room_key() = room->Key();
    *response.mutable_room_detail()->mutable_op_list() = room->operations_;
    service_->Reply(call, response);
    SetWatching(*room, call.uid, true);
    // A room need not have clocks, and those of a finished game no longer run.
    if (!room->clocks || room->IsOver()) return;
    for (const auto& clock : room->clocks()) {
      svr::EnvInfoNotify now;
      *now.mutable_room_key() = room->Key();
      now.mutable_env_info()->set_msg_id(proto::game::GC_GAME_COUNTDOWN_NOTIFY);
      now.mutable_env_info()->set_info(clock.SerializePartialAsString());
      // A reply rather than a push: the clocks go to the connection that asked, not to all of the
      // player's.
      service_->Reply(call, now, svr::ENV_INFO_NOTIFY);
    }
  });
}

// It finds watchers again whom a restart has lost, and those who missed the last operations.
void Broadcasts::OnHeartBeat(const Call& call) {
  const auto request = NetMessage::DecodeProto<svr::HeartBeatRequest>(call.body);
  // A heartbeat from outside any room gets no answer. Of several rooms only the first is looked
  // at.
  if (!request || request->entered_room_key().empty()) return;
  const RoomKey& key = request->entered_room_key(0);
  Broadcast* room = Find(key);
  svr::HeartBeatResponse response;
  response.set_result(room ? 0 : kNotFound);
  service_->Reply(call, response);
  if (!room) return TellClosed(call.uid, key);
  SetWatching(*room, call.uid, true);
  // A client that has seen 41 of 42 operations gets all 42 again, not just the missing one.
  if (request->seq() != room->operations_.opt_list_size()) room->SendAll(call.uid);
}

void Broadcasts::Serve() {
  ServeWholeRoom<svr::EnterRoomRequest, svr::EnterRoomResponse>(svr::ENTER_ROOM);
  ServeWholeRoom<svr::GetRoomInfoRequest, svr::GetRoomInfoResponse>(svr::GET_ROOM_INFO);
  service_->OnCall(ConstCfg::BROADCAST_SVR, svr::HEART_BEAT, [this](const Call& call) { OnHeartBeat(call); });
  service_->On<svr::LeaveRoomRequest, svr::LeaveRoomResponse>(
      ConstCfg::BROADCAST_SVR, svr::LEAVE_ROOM,
      [this](const Call& call, const auto& request, auto& response) {
        if (Broadcast* room = Find(request.room_key())) SetWatching(*room, call.uid, false);
        response.set_result(0);
        *response.mutable_room_key() = request.room_key();
      });
  // Comes only when the last connection is gone, so a player with two goes on watching after
  // closing one.
  QObject::connect(service_, &Service::SignedOff, service_, [this](qint64 uid) {
    for (const auto& [id, room] : rooms_) SetWatching(*room, uid, false);
  });
}

void AddBroadcasts(Service& service) {
  Broadcasts::Of(service).Serve();
}
