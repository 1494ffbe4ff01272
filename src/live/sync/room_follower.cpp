/*
 * Keeps a LiveRoom in step with a broadcast by applying its numbered operations in order. A
 * message arrives in OnMessage, passes the number check in OperateFrame, is parsed in Apply,
 * changes the room through Applier and is then signalled. A gap, or an operation that can't be
 * applied, makes the follower ask for the whole list; until that comes, new operations are parked.
 * The list is replayed from the start, and the parked ones that it didn't contain follow.
 * Followers of one room each have a LiveRoom of their own but share its place in
 * RoomBrocastSeqMgr, and the last to go leaves the room.
 */
#include "live/sync/room_follower.h"

#include <algorithm>
#include <stdexcept>

#include "board/rooms/room_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_comments.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/room/heartbeat_manager.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/live_events.h"
#include "live/broadcast/live_info_mgr.h"
#include "live/messages/broadcast_svr.pb.h"
#include "live/sync/room_brocast_seq_mgr.h"
#include "net/gateway/channel_mgr.h"

namespace game = proto::game;

namespace {

// What an operation lacks ends it there; OperateFrame catches it.
void Require(bool holds, const char* what) {
  if (!holds) throw std::invalid_argument(what);
}

// The effect of each operation on a room.
class Applier {
 public:
  Applier(LiveRoom& room, RoomFollower::Reader reader)
      : room_(room), clocks_(room.GetGameTime()), forWatcher_(reader == RoomFollower::Reader::Watcher) {}

  // Stones of the starting position go into the rule before the game begins, and the others are
  // played afterwards. With 2 handicap stones and 3 moves, a Moderator gets 2 initial stones and 3
  // moves, a Watcher 5 initial stones and none to step through. Passes in the list are played for
  // the Moderator and left out for the Watcher.
  void operator()(const game::StartSetPieceNotify& notify) const {
    GameRule rule = RuleOf(notify.rule());
    const auto isSetup = [this](const game::StoneMove& stone) {
      return forWatcher_ || stone.flag() == game::E_HANDICAP;
    };
    for (const game::StoneMove& stone : notify.stone_moves()) {
      if (!isSetup(stone) || stone.flag() == game::E_PASS) continue;
      // Checked before BeginGame, so a bad starting position leaves the earlier game in the room
      // untouched.
      RequireStone(stone, rule.boardSize());
      rule.initPieces()->push_back(
          std::make_shared<SetPiece>(stone.x(), stone.y(), static_cast<StoneColor>(stone.color())));
    }
    room_.BeginGame(PlayerOf(notify.game_users(), 1), PlayerOf(notify.game_users(), 2), Nobody(), rule,
                    static_cast<int>(notify.game_no()), notify.game_no());
    Entry().ChessID = QString::fromStdString(notify.chess_id_str());
    // The clocks are set up only now because they take the uids from the players that BeginGame
    // has put into the room. Later countdowns find their clock by uid.
    clocks_.Reset();
    clocks_.SetPlayerUid(room_.Game().GetBlackPlayer()->uid(), room_.Game().GetWhitePlayer()->uid());
    clocks_.InitBothGameTime(rule.totalTime(), rule.countdownTime(), rule.countdownCount(),
                             notify.rule().offline_timeout_time());
    clocks_.SetGameState(RoomGameStatus::RGS_PLAY);
    // Has to come after BeginGame, since Put checks each stone against the room's board size and
    // plays it on the room's record.
    for (const game::StoneMove& stone : notify.stone_moves())
      if (!isSetup(stone)) stone.flag() == game::E_PASS ? room_.OnSkipRound(0) : Put(stone);
  }

  void operator()(const game::GameCountdownNotify& notify) const { SetClock(notify.uid(), notify); }
  void operator()(const game::GamePauseNotify& notify) const { SetClocks(notify, false); }
  void operator()(const game::GameResumeNotify& notify) const { SetClocks(notify, true); }

  // The stone comes first: if the board refuses it, the exception leaves the clocks as they were.
  // For a Watcher the time belongs to the uid of the move, for a Moderator to the uid inside the
  // countdown. A move without a countdown leaves the clocks alone.
  void operator()(const game::SetPieceNotify& notify) const {
    Put(notify);
    if (!notify.has_countdown()) return;
    SetClock(forWatcher_ ? notify.uid() : notify.countdown().uid(), notify.countdown());
    if (forWatcher_) clocks_.ResetDuMiaoTime();
  }

  void operator()(const game::SkipSetPieceNotify& notify) const {
    room_.OnSkipRound(notify.countdown().uid());
  }
  void operator()(const game::UndoSetPieceConfirmNotify& notify) const {
    room_.OnRetractConfirm(notify.uid(), true);
  }

  void operator()(const game::SetGameResultNotify& notify) const {
    // The range is checked before the cast, so no number outside 0 to 2 becomes a StoneColor.
    Require(notify.has_winner() && notify.winner() >= 0 && notify.winner() <= 2, "no winner");
    room_.OnGameResult(static_cast<StoneColor>(notify.winner()), notify.points(), notify.reason(),
                       QString::fromStdString(notify.desc()));
  }

  // Only the time allowed for being offline is new. SynGameTime wants all the values, so the
  // player's present ones are read into a copy and passed back unchanged.
  void operator()(const game::OpponentOfflineNotify& notify) const {
    const int color = clocks_.SetOffLinePlayerUid(notify.offline_uid());
    const PlayerTimerInfo clock = clocks_.Timer(color);
    clocks_.SynGameTime(color, clock.juShi, clock.duMiaoTime, clock.duMiaoCount, notify.countdown_time());
  }
  void operator()(const game::OpponentReconnectNotify& notify) const {
    clocks_.SetReconnectPlayerUid(notify.reconnect_uid());
  }

  void operator()(const game::SetSequencePieceNotify& notify) const {
    // Stops at the first stone that is refused. Those before it stay on the board until the whole
    // list is replayed.
    for (const auto& stone : notify.sequence_piece()) Put(stone);
  }

  void operator()(const game::AddCommentNotify& notify) const {
    // Made even if the message has no rich comment, so the record gets an empty one and not null.
    const auto rich = std::make_shared<SP_RichComment>();
    if (notify.has_rich_comment()) rich->fromProto(notify.rich_comment());
    room_.GetChessData().AddCommentEx(QString::fromStdString(notify.comment()), rich,
                                      static_cast<SetPieceType>(notify.set_piece_type()), notify.round());
  }

  void operator()(const game::AddRefBranchNotify& notify) const {
    const int kind = notify.branch_type();
    // Other kinds are ignored without an error, so they don't cause a new request for the whole
    // list.
    if (kind != BRANCH_COMMENT && kind != BRANCH_CHAT) return;
    const auto branch = std::make_shared<SetPieceBranch>();
    branch->fromProto(notify.set_piece_branch());
    room_.GetChessData().AddBranch(notify.set_piece_branch().start_round(), branch, kind,
                                   kind == BRANCH_CHAT ? notify.branch_num() : 0);
  }
  // Only comment branches can be deleted this way; the index counts within that kind.
  void operator()(const game::DelRefBranchNotify& notify) const {
    room_.GetChessData().DeleteBranch(notify.branch_round(), notify.branch_index(), BRANCH_COMMENT);
  }

  // Changes the rule and the players of the running game. BeginGame isn't called, so the moves
  // stay.
  void operator()(const game::ModifyGameInfoNotify& notify) const {
    room_.SetGameRule(RuleOf(notify.rule()));
    room_.UpdatePlayerInfo(PlayerOf(notify.game_users(), 1), PlayerOf(notify.game_users(), 2), Nobody());
  }

 private:
  static GameUserInfoPtr Nobody() { return std::make_shared<game::GameUserInfo>(); }
  LiveInfoStruct& Entry() const { return LiveInfoMgr::Inst().GetLiveInfo(*room_.GetRoomKey()); }

  GameRule RuleOf(const game::GameRule& message) const {
    GameRule rule = RoomFollower::GetRule(message);
    // A Watcher's room gets the basic additional rule, whatever the message says.
    if (forWatcher_) rule.SetAdditionRuleType(AdditionalRuleType::EN_ADDI_BASIC);
    return rule;
  }

  // Gives null if nobody has the colour. Otherwise the result is a copy, which may be filled in
  // without touching the message.
  GameUserInfoPtr PlayerOf(const google::protobuf::RepeatedPtrField<game::GameUserInfo>& users,
                           int color) const {
    const auto user = std::ranges::find(users, color, &game::GameUserInfo::stone_color);
    if (user == users.end()) return nullptr;
    const auto player = std::make_shared<game::GameUserInfo>(*user);
    if (!forWatcher_) return player;
    // By uid where there is one: the colours may have changed since the list was made.
    for (const auto& listed : {Entry().blackPlayer, Entry().whitePlayer}) {
      // With a uid the colour is ignored: if the message has uid 5 as black and the list has uid 5
      // as white, the details come from the listed white player. A uid of 0 falls back to the
      // colour, and the listed uid is then filled in.
      if (!listed || (user->uid() ? listed->uid() != user->uid() : listed->stone_color() != color)) continue;
      player->set_uid(listed->uid());
      player->set_grade(listed->grade());
      player->set_avatar(listed->avatar());
      player->set_avatar_md5(listed->avatar_md5());
      player->set_avatar_url(listed->head_url());
    }
    return player;
  }

  template <class Stone>
  static void RequireStone(const Stone& stone, int size) {
    const int color = static_cast<int>(stone.color());
    // Points count from 0, so on a board of 19 both coordinates run from 0 to 18.
    Require(stone.x() >= 0 && stone.x() < size && stone.y() >= 0 && stone.y() < size,
            "a point off the board");
    Require(color == 1 || color == 2, "a stone without a colour");
  }

  // What SetPieceRemote returns isn't used; a refused move shows in the main branch not growing.
  // If it had 41 rounds before and has 41 after, the operation fails, and OperateFrame decides
  // whether to ask for the whole list.
  template <class Stone>
  void Put(const Stone& stone) const {
    RequireStone(stone, room_.Game().rule().boardSize());
    const int before = room_.GetMainTotalRound();
    room_.SetPieceRemote(stone.x(), stone.y(), static_cast<StoneColor>(stone.color()));
    Require(room_.GetMainTotalRound() > before, "a move that the board refuses");
  }

  void SetClock(qint64 uid, const game::GameCountdownNotify& left) const {
    clocks_.SynGameTimeByUid(uid, left.remaining_jushi_time(), left.remaining_dumiao_time(),
                             left.remaining_dumiao_num(), left.remaining_offline_time());
  }

  // The times are set before the clocks start or stop, so a resumed clock runs from the server's
  // values.
  template <class Notify>
  void SetClocks(const Notify& notify, bool run) const {
    for (const game::GameCountdownNotify& left : notify.countdowns()) SetClock(left.uid(), left);
    clocks_.SetTimerActive(run);
  }

  LiveRoom& room_;
  GameTimeData& clocks_;
  const bool forWatcher_;
};

// The name of the waiting repeat request, by which StopWaiting cancels it.
const QString kAskAgain = u"AskForAll"_s;

}  // namespace

// Only counts itself and registers. The owner calls AskForAll once its signals are connected. A
// restored connection asks again, because operations may have been missed in the meantime.
RoomFollower::RoomFollower(const game::RoomKey& key, Reader reader, QObject* parent)
    : QObject(parent), key_(key), reader_(reader), room_(std::make_shared<LiveRoom>()) {
  room_->roomKey = std::make_shared<game::RoomKey>(key);
  ++RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(key).followers;
  Msgs::Inst().Reg(RoomEvent(eEventType::LIVE_BROADCAST, key), this, &RoomFollower::OnMessage);
  Msgs::Inst().Reg(RoomEvent(LiveMsgID::CLOSE_NOTIFY, key), this, &RoomFollower::OnClosed);
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) { AskForAll(); });
}

RoomFollower::~RoomFollower() {
  // With two followers the first to go leaves a count of 1 and stops here. The second brings it to
  // 0 and takes the client out of the room and its heartbeats.
  if (--RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(key_).followers > 0) return;
  BroadcastCommand::Inst().LeaveRoomRequest(key_);
  HeartbeatManager::Inst().RemoveRoomKey(key_);
  RoomManage::Inst().RemoveRefRoom(CommonTool::GetRoomKeyString(key_));
  RoomManage::Inst().RemoveLiveRoom(key_);
}

// --- the stream ---

void RoomFollower::OnMessage(const Args& args) {
  using namespace proto::broadcast_svr;
  switch (Arg<int>(args, 1)) {
    case OPERATION_NOTIFY: {
      const auto notify = Arg<std::shared_ptr<const OperationNotify>>(args, 2);
      return OnOperation(notify->opt());
    }
    case ENV_INFO_NOTIFY: {
      const auto notify = Arg<std::shared_ptr<const EnvInfoNotify>>(args, 2);
      proto::broadcast::Operation operation;
      // These messages have no place in the sequence. Wrapped as an unnumbered operation, one
      // takes the same path as the others but neither passes through the number check nor moves
      // the place in the room.
      operation.set_seq(kUnnumbered);
      operation.set_op_type(notify->env_info().msg_id());
      operation.set_data(notify->env_info().info());
      return OnOperation(operation);
    }
    // If nothing is being waited for and the last number is 57, a list that ends at 55 is dropped,
    // as it would take the room back. While waiting, any answer is taken.
    case GET_ROOM_INFO: {
      const auto reply = Arg<std::shared_ptr<const GetRoomInfoResponse>>(args, 2);
      const auto& list = reply->room_detail().op_list().opt_list();
      // An answer that was long on its way may be older than what has come since.
      if (!isWaiting_ && !list.empty() && list.rbegin()->seq() < lastSeq_) return;
      return ExtractAllOperationList({list.begin(), list.end()});
    }
    // Taken without comparing numbers, since a reset may well start again from lower ones.
    case RESET_NOTIFY: {
      const auto notify = Arg<std::shared_ptr<const AllOperationNotify>>(args, 2);
      return ExtractAllOperationList({notify->opt().begin(), notify->opt().end()});
    }
  }
}

void RoomFollower::OnOperation(const proto::broadcast::Operation& operation) {
  // The list on its way may already contain this operation, or lack ones before it, so whether it
  // applies is decided in StopWaiting.
  if (isWaiting_) return meanwhile_.push_back(operation);
  OperateFrame(operation.seq(), operation.op_type(), operation.data(), false);
}

void RoomFollower::OnClosed(const Args&) {
  // A second notice does nothing. The flag is set before StopWaiting, so a gap among the parked
  // operations can't start another request: AskForAll returns at once for a closed room.
  if (std::exchange(room_->IsRoomClosed, true)) return;
  HeartbeatManager::Inst().RemoveRoomKey(key_);
  if (isWaiting_) StopWaiting();  // nothing better will come
  emit closed();
}

// Repeats itself until a list comes or the room closes. The next try is due just after the
// channel's time-out. lostStep is emitted only when the waiting begins, not with each repetition.
void RoomFollower::AskForAll() {
  if (room_->IsRoomClosed) return;
  if (!std::exchange(isWaiting_, true)) emit lostStep();
  BroadcastCommand::Inst().GetRoomInfoRequest(key_);
  FrameLoop::Inst().After(
      this, ChannelMgr::kTimeOut + 1, [this] { AskForAll(); }, kAskAgain);
}

// The flag has to fall first, or OnOperation would park everything again. If the list ended at 40
// and 39, 40 and 41 were parked, only 41 is applied. The parked list is emptied before the loop,
// so if one of them shows a gap and the waiting starts anew, the rest go into a fresh list and not
// into the one being walked through.
void RoomFollower::StopWaiting() {
  isWaiting_ = false;
  FrameLoop::Inst().Cancel(this, kAskAgain);
  emit replayed();
  for (const auto& operation : std::exchange(meanwhile_, {}))
    if (operation.seq() == kUnnumbered || operation.seq() > lastSeq_) OnOperation(operation);
}

// The waiting flag is set even if nobody asked, as with a reset. It keeps a faulty operation in
// the list from starting a new request in the middle of the replay: that one is logged and the
// next one follows.
void RoomFollower::ExtractAllOperationList(const Operations& list) {
  if (!std::exchange(isWaiting_, true)) emit lostStep();
  // An empty list thus leaves the place at 0, as before the first operation.
  Take(0);
  for (const auto& operation : list)
    OperateFrame(operation.seq(), operation.op_type(), operation.data(), true);
  StopWaiting();
}

// The heartbeats report it.
void RoomFollower::Take(int seq) {
  // The follower keeps its own number beside the shared one. Two followers of a room both receive
  // operation 58, and the second would take it for a repetition if it compared with the shared
  // number that the first had already moved.
  lastSeq_ = RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(key_).BrocastSeq = seq;
}

// After 57 only 58 moves the place on. A repeated 57 or a 60 is logged and leads to a request for
// the whole list, with the place still at 57. The sum is made in 64 bits so that it can't overflow
// at the largest int.
void RoomFollower::CheckSeqError(int seq) {
  if (seq == kUnnumbered) return;
  if (seq == qint64(lastSeq_) + 1) return Take(seq);
  Log::Error(
      MT::Live,
      u"broadcastLiveProcess CheckSeqError %1 GetRoomBrocastSeq().BrocastSeq : %2"_s.arg(seq).arg(lastSeq_));
  if (!isWaiting_) AskForAll();
}

// The number is dealt with before the content, so an operation that fails has still used up its
// number. After a gap the operation is applied all the same, and the requested list then replaces
// the result. Only invalid_argument is caught, the kind that Require throws.
void RoomFollower::OperateFrame(int seq, int type, const std::string& bytes, bool isload) {
  // A whole list is the server's last word, gaps and all: asking again would bring the same.
  isload ? Take(seq) : CheckSeqError(seq);
  try {
    Apply(type, bytes, isload);
  } catch (const std::invalid_argument& fault) {
    Log::Error(MT::Live, u"OperateFrame Execption: %1 (%2)"_s.arg(QLatin1String(fault.what())).arg(type));
    // A refused operation means that this room differs from the server's. Nothing is asked if an
    // answer is already due, or if the operation was unnumbered.
    if (!isWaiting_ && seq != kUnnumbered) AskForAll();
  }
}

// --- one operation ---

void RoomFollower::Apply(int type, const std::string& bytes, bool isload) {
  using namespace proto::game;
  // The type of the argument selects both the parser and the Applier overload. Partial parsing
  // lets a message with missing required fields through, so what an operation really needs is
  // checked by Require. The signal comes last: receivers see the changed room, and an operation
  // that threw is never signalled.
  const auto as = [&](auto notice) {
    Require(notice.ParsePartialFromString(bytes), "no message");
    Applier(*room_, reader_)(notice);
    emit applied(type, notice, isload);
  };
  // A type that isn't listed is passed over in silence, but its number has already been taken.
  switch (type) {
    case GC_START_SET_PIECE_NOTIFY:
      return as(StartSetPieceNotify());
    case GC_GAME_COUNTDOWN_NOTIFY:
      return as(GameCountdownNotify());
    case GC_GAME_PAUSE_NOTIFY:
      return as(GamePauseNotify());
    case GC_GAME_RESUME_NOTIFY:
      return as(GameResumeNotify());
    case GC_SET_PIECE_NOTIFY:
      return as(SetPieceNotify());
    case GC_SKIP_SET_PIECE_NOTIFY:
      return as(SkipSetPieceNotify());
    case GC_UNDO_SET_PIECE_REQ_NOTIFY:
    case GC_UNDO_SET_PIECE_NOTIFY:
      return as(UndoSetPieceConfirmNotify());
    case GC_SET_GAME_RESULT_NOTIFY:
      return as(SetGameResultNotify());
    case GC_OPPONENT_OFFLINE_NOTIFY:
      return as(OpponentOfflineNotify());
    case GC_OPPONENT_RECONNECT_NOTIFY:
      return as(OpponentReconnectNotify());
    case GC_SET_SEQUENCE_PIECE_NOTIFY:
      return as(SetSequencePieceNotify());
    case GC_ADD_COMMENT_NOTIFY:
      return as(AddCommentNotify());
    case GC_ADD_REF_BRANCH_NOTIFY:
      return as(AddRefBranchNotify());
    case GC_DEL_REF_BRANCH_NOTIFY:
      return as(DelRefBranchNotify());
    case GC_MODIFY_GAME_INFO_NOTIFY:
      return as(ModifyGameInfoNotify());
    case GC_EXCHANGE_BLACK_WHITE_NOTIFY:
      room_->ExchangeBlackWhite();
      // There is no message to parse, so the room key stands in as the notice. A receiver must not
      // cast it to one of the game's messages.
      emit applied(type, key_, isload);  // it says nothing more
  }
}

// Throws on an incomplete message instead of filling in defaults, before a rule is made. Inside
// the follower OperateFrame catches that; other callers have to do so themselves. The additional
// rule may be missing.
GameRule RoomFollower::GetRule(const game::GameRule& message) {
  constexpr int kAllowed = 3;  // take-backs, or offers of a draw
  Require(message.has_playing_type() && message.has_handicap() && message.has_komi() &&
              message.has_jushi_time() && message.has_dumiao_time() && message.has_dumiao_num() &&
              message.has_allow_judge_situation() && message.has_chess_rule() &&
              message.has_allow_retract() && message.has_allow_draw(),
          "an incomplete rule");
  Require(message.boardsize() >= 2 && message.boardsize() <= BS_MAX, "no such board");
  GameRule rule;
  rule.SetGameType(static_cast<GameType>(message.playing_type()));
  rule.setHandicap(message.handicap());
  rule.setKomi(message.komi());
  rule.setTotalTime(message.jushi_time());
  rule.setCountdownTime(message.dumiao_time());
  rule.setCountdownCount(message.dumiao_num());
  rule.SetAllowJudgeSituation(message.allow_judge_situation());
  rule.setBoardSize(message.boardsize());
  rule.setChessRule(static_cast<ChessRule>(message.chess_rule()));
  // Must follow setChessRule, because IsChinaRule is asked of this same rule.
  rule.setChineseRule(rule.IsChinaRule());
  rule.SetAdditionRuleType(static_cast<AdditionalRuleType>(message.additional_rule()));
  // The message only says yes or no, while the rule wants a number: yes becomes 3, no becomes 0.
  // Offers of a draw are treated alike.
  rule.setAllowRetractCount(message.allow_retract() ? kAllowed : 0);
  rule.setAllowDraw(message.allow_draw());
  rule.setAllowDrawCount(message.allow_draw() ? kAllowed : 0);
  return rule;
}
