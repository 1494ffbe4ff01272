/*
 * Runs a two-player Go game from the ready check to the booked result, through moves, passes,
 * take-backs, lost connections and a restart of the server. Requests change record_, moves_ and
 * the clocks and put messages in outbox_, which Flush() sends; Advance() moves time on and flushes
 * as its last step. state_ goes from READY to PLAY and at End() to FREE, with RECOVER in between
 * while the server is down. One question can be open at a time, and during play it holds up moves
 * and the move clock. sequence_ rises with each change to the board, so that a request made on an
 * older board can be told apart.
 */
#include "service/game/game_room.h"

#include <QDateTime>
#include <QRandomGenerator>

#include <cmath>

#include "game/messages/game_mines.pb.h"
#include "game/messages/game_result.pb.h"
#include "net/messages/error.pb.h"
#include "service/game/grades.h"
#include "service/game/house_player.h"
#include "service/players/heads.h"
#include "service/records/record_store.h"

using namespace proto::game;
using namespace proto::error;
using namespace KOBAChess;
using enum ::StoneColor;

namespace {

// In turn: how long a room waits for its players to be ready, how long it is kept after a game,
// and how long players have to come back once the announced downtime is over.
constexpr double kReadySeconds = 15, kForgetSeconds = 1800, kComeBackSeconds = 60;
constexpr double kTakeBackSeconds = 13;  // a little longer than the clients show the question
constexpr double kAwaySeconds = 20;      // for which a question waits for who is away
constexpr double kBackSeconds = 18;      // to answer it then
// Both are for each player and each game; Start() sets the counts back to zero.
constexpr int kTakeBacks = 3, kPasses = 3;
constexpr int kTakeBackQuestions = 12;  // each of them stops the clock

int CapturesToWin(int boardSize) {
  return boardSize == 9 ? 3 : 5;
}

qint64 Now() {
  return QDateTime::currentSecsSinceEpoch();
}
// Rounds up, so that a player sees 0 only when the time is really gone: 0.2 becomes 1, and
// anything below zero becomes 0.
int Seconds(double seconds) {
  return static_cast<int>(std::ceil(std::max(seconds, 0.0)));
}

}  // namespace

// Uses up main time first and charges only the rest to the period. With 5 s of main time and three
// periods of 30 s, Run(40) leaves 35 s for the period: it falls to -5, one period is lost, and the
// next starts with 25 s left, so the result is PeriodUsed with two periods to go.
GameClock::Tick GameClock::Run(double seconds) {
  const double fromMain = std::min(main, seconds);
  main -= fromMain;
  seconds -= fromMain;
  if (main > 0) return Tick::Runs;
  if (periods <= 0) return Tick::Over;
  period -= seconds;
  Tick tick = Tick::Runs;
  // One long step may use up several periods. Each pass takes one away, so the loop ends even if
  // fullPeriod is 0.
  for (; period <= 0; period += fullPeriod, tick = Tick::PeriodUsed)
    if (--periods == 0) return Tick::Over;
  return tick;
}

GameRoom::GameRoom(Service& service, GnuGo& engine, Setup setup)
    : service_(service), engine_(engine), setup_(std::move(setup)) {
  GameRule& rule = setup_.rule;
  const bool isFirstBlack = rule.black_uid() == setup_.players[0];
  const bool isOpen = !isFirstBlack && rule.black_uid() != setup_.players[1];
  // If the rule names neither player as black, the colours are drawn by lot. Start() then writes
  // the outcome back into the rule.
  const size_t black = isOpen ? QRandomGenerator::global()->bounded(2) : isFirstBlack ? 0 : 1;
  for (size_t i = 0; i < 2; ++i) {
    seats_[i].uid = setup_.players[i];
    seats_[i].color = i == black ? SC_BLACK : SC_WHITE;
  }
  createTime_ = Now();
}

// Defined here and not in the header, where HousePlayer is only declared: the unique_ptr in Seat
// needs the whole type to delete it.
GameRoom::~GameRoom() = default;

// --- sending ---

void GameRoom::Flush() {
  // Comes first, so that a pause or resume notice goes out in the same batch as the messages that
  // caused it.
  TellClocks();
  // The outbox is emptied before the first send, so a message queued during sending waits for the
  // next Flush() and doesn't disturb this loop.
  for (const auto& send : std::exchange(outbox_, {})) send();
}

// For who watches; the players know it from what they are asked.
void GameRoom::TellClocks() {
  const bool stand = state_ == proto::room::RGS_RECOVER || question_.what != Question::None;
  // Only a change is told, and the exchange remembers it at once. IsRunning() is tested first so
  // that a finished game leaves clocksStand_ alone.
  if (!IsRunning() || std::exchange(clocksStand_, stand) == stand) return;
  const auto tell = [this](int messageId, auto notify) {
    for (const Seat& seat : seats_) *notify.add_countdowns() = Countdown(seat);
    TellWitnesses(messageId, notify);
  };
  stand ? tell(GC_GAME_PAUSE_NOTIFY, GamePauseNotify()) : tell(GC_GAME_RESUME_NOTIFY, GameResumeNotify());
}

// --- looks ---

CheckSyn GameRoom::Sync() const {
  CheckSyn sync;
  sync.set_syn_seq_id(sequence_);
  return sync;
}

GameRoom::Seat* GameRoom::SeatOf(qint64 uid) {
  for (Seat& seat : seats_)
    if (seat.uid == uid) return &seat;
  return nullptr;
}

// Advance() sets RGS_UNKNOWN when the players weren't ready in time. After a game idle_ counts
// from End().
bool GameRoom::IsOver() const {
  return state_ == proto::room::RGS_UNKNOWN || (state_ == proto::room::RGS_FREE && idle_ > kForgetSeconds);
}

// A counted result is put to both players until each agrees. The other questions go to the one who
// didn't ask, and while Counting or Judging there is nothing for a player to answer.
bool GameRoom::IsAsked(const Seat& seat) const {
  switch (question_.what) {
    case Question::None:
    case Question::Counting:
    case Question::Judging:
      return false;
    case Question::Result:
      return !seat.agrees;
    default:
      return question_.asker != &seat;
  }
}

// A request without a sequence number is judged by the turn alone. One with a number must carry
// the current one, or a move meant for an earlier board could be played on this one.
bool GameRoom::IsTurnOf(const Seat& seat, const CheckSyn& seen) const {
  return state_ == proto::room::RGS_PLAY && question_.what == Question::None &&
         seat.color == record_.currStone() && (!seen.has_syn_seq_id() || seen.syn_seq_id() == sequence_);
}

// The position after the first `move` entries of moves_, with the setup stones put before them.
// `move` may equal moves_.size() but not exceed it.
GoPosition GameRoom::PositionBefore(size_t move) const {
  GoPosition position;
  position.size = setup_.rule.boardsize();
  // The rule's komi has a different unit under each rule: 650 becomes 6.5 under the Japanese one,
  // and 375 becomes 7.5 under the others.
  position.komi = setup_.rule.komi() / (Is(E_JanpaneseRule) ? 100.0 : 50.0);
  position.moves = setupStones_;
  position.moves.insert(position.moves.end(), moves_.begin(), moves_.begin() + static_cast<qsizetype>(move));
  // Inside the game the colour to play is that of the move which followed; at its end only the
  // record knows it.
  position.next = move < moves_.size() ? moves_[move].color : record_.currStone();
  return position;
}

RoomKey GameRoom::Key() const {
  RoomKey key;
  key.set_server_type(ConstCfg::GAME_SVR);
  key.set_server_id(kServerId);
  key.set_room_id(setup_.id);
  key.set_create_time(createTime_);
  return key;
}

GameCountdownNotify GameRoom::Countdown(const Seat& seat) const {
  GameCountdownNotify countdown;
  countdown.set_uid(seat.uid);
  countdown.set_remaining_jushi_time(Seconds(seat.clock.main));
  countdown.set_remaining_dumiao_time(Seconds(seat.clock.period));
  countdown.set_remaining_dumiao_num(seat.clock.periods);
  countdown.set_remaining_offline_time(Seconds(seat.clock.grace));
  return countdown;
}

GameUserInfo GameRoom::UserInfo(const Seat& seat) const {
  GameUserInfo info;
  info.set_uid(seat.uid);
  info.set_stone_color(static_cast<int>(seat.color));
  // The first seat belongs to who asked for the game, as the constructor fills the seats in the
  // order of setup_.players.
  info.set_is_inviter(&seat == &seats_[0]);
  info.set_is_offline(seat.isOffline);
  info.set_remaining_jushi_time(Seconds(seat.clock.main));
  info.set_remaining_dumaio_time(Seconds(seat.clock.period));
  info.set_remaining_dumiao_num(seat.clock.periods);
  info.set_remaining_offline_time(Seconds(seat.clock.grace));
  info.set_remaining_takeback_num(kTakeBacks - seat.takeBacks);
  info.set_remaining_draw_num(kDraws - seat.draws);
  if (setup_.rule.additional_rule() == EN_ADDI_FLY_CUTTER) info.set_fly_cutter_left_num(seat.knifeAt ? 1 : 0);
  // For a player who isn't found the personal fields stay unset; seat and clock are sent all the
  // same.
  if (const Player* player = service_.players().Find(seat.uid)) {
    info.set_nickname(player->name.toStdString());
    info.set_globalname(player->englishName.toStdString());
    info.set_grade(player->grade);
    info.set_mapped_grade(player->grade);
    info.set_country(player->country);
    info.set_gender(player->gender);
    info.set_occupation(player->occupation);
    info.set_avatar(player->avatar);
    info.set_avatar_md5(std::to_string(HeadVersion(service_, player->uid)));
  }
  return info;
}

void GameRoom::AddStones(google::protobuf::RepeatedPtrField<StoneMove>* stones, bool withMoves) const {
  const auto add = [stones](const GoMove& move, StoneMoveFlag flag) {
    StoneMove* stone = stones->Add();
    stone->set_flag(flag);
    // Negative coordinates are sent as 0, so a client has to tell a pass from a stone at 0,0 by
    // its flag.
    stone->set_x(std::max(move.x, 0));
    stone->set_y(std::max(move.y, 0));
    stone->set_color(static_cast<proto::game::StoneColor>(move.color));
  };
  for (const GoMove& move : setupStones_) add(move, E_HANDICAP);
  if (!withMoves) return;
  for (const GoMove& move : moves_) add(move, move.IsPass() ? E_PASS : E_NOMAL_MOVE);
}

FetchGameEnvResponse GameRoom::Environment() {
  FetchGameEnvResponse environment;
  environment.set_result(0);
  *environment.mutable_game_rule() = setup_.rule;
  for (const Seat& seat : seats_) *environment.add_game_users() = UserInfo(seat);
  AddStones(environment.mutable_stone_moves(), true);
  *environment.mutable_check_syn() = Sync();
  environment.set_game_state(state_);
  environment.set_room_id(setup_.id);
  environment.set_room_create_time(createTime_);
  environment.set_server_type(ConstCfg::GAME_SVR);
  environment.set_server_id(kServerId);
  environment.set_chess_id(gameId_);
  environment.set_invite_type(setup_.inviteType);
  environment.set_game_start_time(startTime_);
  *environment.mutable_field_cfg() = setup_.field;
  // Sent only after the game, since during play result_ may hold a count that is still on offer.
  if (state_ == proto::room::RGS_FREE) *environment.mutable_game_result() = result_;
  return environment;
}

// --- start ---

int GameRoom::Ready(Seat& seat, const RecoverReadyRequest&) {
  // Being ready again in a running game is answered with success and changes nothing, so a
  // repeated request does no harm.
  if (state_ != proto::room::RGS_READY) return IsRunning() ? 0 : NEC_ROOM_NOT_EXIST;
  seat.isReady = true;
  // The house sends no such request, so against it one ready player is enough.
  if (Other(seat).isReady || Other(seat).house) Start();
  return 0;
}

// Sets up everything that belongs to a single game, so the room can be used for another one. The
// order matters: the record must be prepared before the setup stones are read from it, and the
// seats and ids must be set before the notice is filled.
void GameRoom::Start() {
  GameRule& rule = setup_.rule;
  for (Seat& seat : seats_) {
    seat.clock = {static_cast<double>(rule.jushi_time()), static_cast<double>(rule.dumiao_time()),
                  static_cast<double>(rule.dumiao_time()), rule.dumiao_num(),
                  static_cast<double>(rule.offline_timeout_time())};
    seat.isBack = seat.agrees = false;
    seat.takeBacks = seat.draws = seat.counts = seat.passes = seat.judgements = 0;
    seat.takeBackQuestions = 0;
    seat.passesFreely = false;
    seat.tellRefusal = nullptr;
    // The upper bound is excluded, so the knife falls on one of the player's stones from the 4th
    // to the 10th. It is drawn for each seat separately.
    seat.knifeAt =
        rule.additional_rule() == EN_ADDI_FLY_CUTTER ? QRandomGenerator::global()->bounded(4, 11) : 0;
    (seat.color == SC_BLACK ? rule.set_black_uid(seat.uid) : rule.set_white_uid(seat.uid));
  }
  record_.preFromProto(rule.boardsize(), rule.handicap(), nullptr, rule.komi(),
                       static_cast<::ChessRule>(rule.chess_rule()));
  record_.postFromProto(0);
  // Stones that stand on the board before the first move are kept apart from moves_, so they are
  // neither counted as moves nor taken back.
  setupStones_ =
      GoPosition::FromCells(record_.boardData().GetCurBoardCellData(), rule.boardsize(), SC_BLACK).moves;
  moves_.clear();
  countRefusedAt_ = 0;
  sequence_ = 0;
  question_ = {};
  clocksStand_ = false;
  result_.Clear();
  state_ = proto::room::RGS_PLAY;
  startTime_ = Now();
  // A second game within the same second still gets a later time, and with it an id of its own.
  // Room 7 created at 1000 has game id 10000007; its next game, started in that same second, takes
  // 1001 and 10010007.
  createTime_ = std::max(createTime_ + (gameId_ ? 1 : 0), startTime_);  // another game is another room
  gameId_ = static_cast<quint64>(createTime_) * 10000 + static_cast<quint64>(setup_.id);

  StartSetPieceNotify notify;
  notify.set_result(0);
  *notify.mutable_rule() = rule;
  notify.set_chess_id(gameId_);
  notify.set_room_id(setup_.id);
  notify.set_room_create_time(createTime_);
  notify.set_server_type(ConstCfg::GAME_SVR);
  notify.set_server_id(kServerId);
  notify.set_game_start_time(startTime_);
  notify.set_invite_type(setup_.inviteType);
  notify.set_field_id(setup_.field.field_id());
  *notify.mutable_field_cfg() = setup_.field;
  for (const Seat& seat : seats_) *notify.add_game_users() = UserInfo(seat);
  AddStones(notify.mutable_stone_moves(), false);
  TellBoth(GC_START_SET_PIECE_NOTIFY, notify);
  // Done last because Leave() does nothing before the state is RGS_PLAY, and so that the notice of
  // absence follows the one that starts the game.
  for (Seat& seat : seats_)
    if (!seat.house && !service_.IsOnline(seat.uid)) Leave(seat);
}

bool GameRoom::CanPay(const Seat& seat) const {
  const Player* player = service_.players().Find(seat.uid);
  return player && player->money >= setup_.field.fee_money() + setup_.field.capital_money();
}

// --- moves ---

int GameRoom::Move(Seat& seat, const SetPieceRequest& request) {
  int taken;
  // PutStoneRemote() has to stay the last test: it puts the stone on the record, so turn and
  // colour must have been checked by then.
  if (!IsTurnOf(seat, request.check_syn()) ||
      static_cast<int>(request.color()) != static_cast<int>(seat.color) ||
      record_.PutStoneRemote(request.x(), request.y(), seat.color, taken) != PutStoneResult::PUTSTONE_SUCCESS)
    return NEC_CHECK_SYC_ERROR;
  moves_.push_back({request.x(), request.y(), seat.color});
  // Gives back the period only; main time that has been spent is gone.
  seat.clock.Refill();

  SetPieceNotify notify;
  notify.set_x(request.x());
  notify.set_y(request.y());
  notify.set_color(request.color());
  notify.set_uid(seat.uid);
  *notify.mutable_countdown() = Countdown(seat);
  *notify.mutable_check_syn() = NextSync();
  TellBoth(GC_SET_PIECE_NOTIFY, notify);

  const BoardData& board = record_.boardData();
  // Under the capture rule three stones win on a 9x9 board and five on any other. The knife comes
  // after this test, as it has no place in a game that has just ended.
  const int captured = seat.color == SC_BLACK ? board.blackTaken() : board.whiteTaken();
  if (Is(E_ChiziRule) && captured >= CapturesToWin(setup_.rule.boardsize())) {
    End(seat.color, EER_CHIZI_FORCE);
  } else if (seat.knifeAt) {
    PlayKnife(seat);
  }
  return 0;
}

// With his flying knife a player moves twice: the other one's turn is skipped.
void GameRoom::PlayKnife(Seat& mover) {
  // Counts the mover's stones in moves_ afresh, so passes don't bring the knife nearer and stones
  // taken back no longer count.
  const auto own = std::count_if(moves_.begin(), moves_.end(), [&](const GoMove& move) {
    return !move.IsPass() && move.color == mover.color;
  });
  // With knifeAt at 5 nothing happens after four stones; after the fifth the opponent's turn is
  // skipped and the mover is to play again.
  if (own < mover.knifeAt) return;
  mover.knifeAt = 0;
  UseFlyCutterPromptNotify used;
  used.set_uid(mover.uid);
  TellBoth(GC_USE_FLY_CUTTER_PROMPT_NOTIFY, used);
  FlyCutterLeftNumNotify left;
  left.set_uid(mover.uid);
  left.set_left_num(0);
  TellBoth(GC_FLY_CUTTER_LEFT_NUM_NOTIFY, left);
  SkipTurn(Other(mover), SkipSetPieceFlyCutter);
}

// The record only passes the turn on, while moves_ gets an entry for the pass. Both must happen
// together, or PositionBefore() and the record would disagree about who is to move.
void GameRoom::SkipTurn(Seat& passer, SkipSetPieceReason reason) {
  record_.SkipRoundRemote();
  moves_.push_back(GoMove::Pass(passer.color));
  // Pass() reads this, so that a turn lost to the knife isn't taken for the first of two passes
  // that end the game.
  turnWasSkipped_ = reason == SkipSetPieceFlyCutter;
  passer.clock.Refill();
  SkipSetPieceNotify notify;
  notify.set_uid(passer.uid);
  notify.set_reason(reason);
  *notify.mutable_countdown() = Countdown(passer);
  *notify.mutable_check_syn() = NextSync();
  TellBoth(GC_SKIP_SET_PIECE_NOTIFY, notify);
}

// A broken link may have lost the answer: what is asked again needn't be done twice.
bool GameRoom::IsAskedAgain(const Seat& seat, Question what) const {
  return question_.what == what && question_.asker == &seat;
}

int GameRoom::Pass(Seat& seat, const SkipSetPieceRequest& request) {
  const CheckSyn& seen = request.check_syn();
  const bool isDone = !moves_.empty() && moves_.back().IsPass() && moves_.back().color == seat.color;
  // A pass raises sequence_ by one, so the same request sent again carries the number before it:
  // made at 41, the pass leads to 42, and a repeat still says 41. This must precede IsTurnOf(),
  // which would turn the repeat down.
  if (isDone && IsRunning() && seen.has_syn_seq_id() && seen.syn_seq_id() == sequence_ - 1) return 0;
  if (!IsTurnOf(seat, request.check_syn())) return NEC_CHECK_SYC_ERROR;
  // Neither player may pass while either knife is still to come.
  if (seats_[0].knifeAt || seats_[1].knifeAt) return NEC_NO_SKIP_ROUND_BEFORE_FLY_CUTTER_ZERO;
  if (seat.passes >= kPasses && !seat.passesFreely) return NEC_SKIPONEROUND_TIME_IS_OVERLIMIT;
  ++seat.passes;
  // Must be worked out before SkipTurn(), which adds this pass and overwrites turnWasSkipped_. The
  // size test also guards back() against an empty list. After a count refused at 20 moves, a pass
  // as the 21st starts nothing, but a pass in reply to it does.
  const bool bothPassed = moves_.size() > countRefusedAt_ && moves_.back().IsPass() && !turnWasSkipped_;
  SkipTurn(seat, SkipSetPieceNormal);
  // Under the capture rule territory decides nothing, so passes in a row don't lead to a count.
  if (bothPassed && !Is(E_ChiziRule)) StartCounting(seat);
  return 0;
}

// --- taking back ---

// The record holds no passes, so after two in a row the players' boards would take back the wrong stones.
bool GameRoom::CanTakeBack() const {
  if (moves_.size() < 2) return false;
  // The take-back is tried on a copy, and the outcome is compared with a replay of moves_ without
  // its last two entries. Board and side to move must both agree.
  ChessData after;
  record_.Clone(after);
  after.UnputStoneOnRound();
  BoardData expected;
  const GoPosition position = PositionBefore(moves_.size() - 2);
  position.Replay(&expected);
  return after.currStone() == position.next &&
         after.boardData().GetCurBoardCellData() == expected.GetCurBoardCellData();
}

int GameRoom::AskTakeBack(Seat& seat, const UndoSetPieceRequest& request) {
  // Must come before the limits and the turn test: with his own question open it is no longer his
  // turn, and a repeat would be refused.
  if (IsAskedAgain(seat, Question::TakeBack)) return 0;
  // Two separate limits: takeBacks counts those that were granted, takeBackQuestions every one
  // that was asked.
  if (seat.takeBacks >= kTakeBacks || seat.takeBackQuestions >= kTakeBackQuestions)
    return NEC_TAKEBACK_TIME_IS_OVERLIMIT;
  if (!setup_.rule.allow_retract() || !IsTurnOf(seat, request.check_syn()) || !CanTakeBack())
    return NEC_CANNOT_UNDO_SET_PIECE;
  ++seat.takeBackQuestions;
  UndoSetPieceConfirmNotify notify;
  notify.set_uid(seat.uid);
  notify.set_timeout(10);
  AskPlayers(Question::TakeBack, seat, kTakeBackSeconds, GC_UNDO_SET_PIECE_REQ_NOTIFY, notify);
  return 0;
}

int GameRoom::AnswerTakeBack(Seat& seat, const UndoSetPieceAnswerRequest& request) {
  return TakeAnswer(seat, Question::TakeBack, request.accept());
}

void GameRoom::TakeBack(Seat& asker) {
  ++asker.takeBacks;
  record_.UnputStoneOnRound();
  // Two entries are always there to remove: CanTakeBack() required them when the question was
  // asked, and no move is accepted while it is open.
  moves_.resize(moves_.size() - 2);
  // Keeps the mark inside the shorter list. If a count was refused at 20 and 21 moves become 19,
  // the mark falls to 19; left at 20, it would cover moves played later.
  countRefusedAt_ = std::min(countRefusedAt_, moves_.size());
  for (Seat& seat : seats_) seat.clock.Refill();
  UndoSetPieceNotify notify;
  notify.set_undoer(asker.uid);
  notify.set_step(2);
  *notify.mutable_countdown() = Countdown(asker);
  *notify.mutable_check_syn() = NextSync();
  // sequence_ goes up here as well and never back during a game, so a number seen before the
  // take-back can't fit the new board.
  TellBoth(GC_UNDO_SET_PIECE_NOTIFY, notify);
}

// --- the end ---

void GameRoom::End(::StoneColor winner, ENGameEndReason reason, int points, const char* text) {
  const bool isGivenUp =
      reason == EER_OPP_RESIGN || reason == EER_OPP_OVERTIME || reason == EER_OPP_OFFLINE_TIMEOUT;
  // A game given up before enough stones were played has no winner, and the changed reason keeps
  // BookResult() from moving money, results or grades.
  if (isGivenUp && Stones() < setup_.rule.valid_round_num())
    winner = SC_NONE, reason = EER_INVALIDGAME_ROUNDNUM_TOO_SMALL;
  state_ = proto::room::RGS_FREE;
  question_ = {};
  for (Seat& seat : seats_) seat.tellRefusal = nullptr;
  idle_ = 0;
  result_.Clear();
  result_.set_winner(static_cast<int>(winner));
  result_.set_points(points);
  result_.set_reason(reason);
  result_.set_desc(text);
  result_.set_game_start_time(startTime_);
  result_.set_game_end_time(Now());
  // Booking adds the figures before and after the game to result_, which the result notice below
  // copies. The record is kept only once winner, reason and points are set, because Record() reads
  // them.
  BookResult(&result_);
  KeepRecord();

  const auto fill = [this](auto* notify) {
    notify->set_result(0);
    notify->set_winner(result_.winner());
    notify->set_points(result_.points());
    notify->set_reason(result_.reason());
    notify->set_desc(result_.desc());
    notify->set_game_start_time(result_.game_start_time());
    notify->set_game_end_time(result_.game_end_time());
    notify->set_chess_id(static_cast<qint64>(gameId_));
    *notify->mutable_check_syn() = Sync();
  };
  SetGameEndNotify end;
  fill(&end);
  TellBoth(GC_SET_GAME_END_NOTIFY, end);
  SetGameResultNotify notify;
  fill(&notify);
  *notify.mutable_old_game_infos() = result_.old_game_infos();
  *notify.mutable_new_game_infos() = result_.new_game_infos();
  *notify.mutable_old_extended_user_info() = result_.old_extended_user_info();
  *notify.mutable_new_extended_user_info() = result_.new_extended_user_info();
  notify.set_rule_type(setup_.rule.chess_rule());
  *notify.mutable_field_cfg() = setup_.field;
  TellBoth(GC_SET_GAME_RESULT_NOTIFY, notify);
}

// Both players' figures before and after the game, in one order. The tickets are paid here too, so that a
// game that is lost with the service costs nobody anything.
void GameRoom::BookResult(GameResult* result) {
  // Lives until the method returns, and so spans the saves of both players.
  const Store::Transaction both(service_.store());
  const bool counts =
      result->reason() != EER_INVALIDGAME_ROUNDNUM_TOO_SMALL && result->reason() != EER_FIRST_STONE_TIMEOUT;
  const auto note = [](const Player& player, auto* infos, auto* grades) {
    proto::userinfo::UserGameInfo* info = infos->Add();
    info->set_uid(player.uid);
    info->set_money(player.money);
    info->set_grade(player.grade);
    info->set_total_win(player.won);
    info->set_total_lost(player.lost);
    info->set_total_draw(player.drawn);
    info->set_qili(0);
    ExtendedUserInfo* grade = grades->Add();
    grade->set_uid(player.uid);
    grade->set_mapped_grade(player.grade);
  };
  for (const Seat& seat : seats_) {
    Player* player = service_.players().Find(seat.uid);
    if (!player) continue;
    // The fee is taken before the old figures are noted, so the change shown is the stake alone.
    // With 1000 in hand, a fee of 10 and a stake of 100, the winner goes from 990 to 1090 and the
    // loser from 990 to 890.
    if (counts) player->money -= setup_.field.fee_money();
    note(*player, result->mutable_old_game_infos(), result->mutable_old_extended_user_info());
    if (counts) {
      const bool isDraw = result->winner() == 0, won = result->winner() == static_cast<int>(seat.color);
      ++(isDraw ? player->drawn : won ? player->won : player->lost);
      // A draw costs both players the fee but moves no stake.
      if (!isDraw) player->money += won ? setup_.field.capital_money() : -setup_.field.capital_money();
      if (!isDraw && setup_.rule.playing_type() == E_PlayingType_Dan) {
        const Standing standing = Standing{player->grade, player->recent}.After(won);
        player->recent = standing.recent;
        if (!seat.house) player->grade = standing.grade;  // the house keeps one player for each strength
      }
      service_.players().Save(*player);
    }
    // Noted for a game that doesn't count too; the new figures then equal the old ones.
    note(*player, result->mutable_new_game_infos(), result->mutable_new_extended_user_info());
  }
}

void GameRoom::KeepRecord() {
  if (Stones() > 0) RecordStore(service_).Add(Record());
}

// Works during a game as well; winner, reason and points are then whatever result_ holds at that
// moment.
GameRecord GameRoom::Record() const {
  GameRecord record;
  record.id = static_cast<qint64>(gameId_);
  record.type = setup_.rule.playing_type() == E_PlayingType_Dan ? GameRecord::Rated : GameRecord::Friendly;
  for (const Seat& seat : seats_) {
    if (const Player* player = service_.players().Find(seat.uid))
      (seat.color == SC_BLACK ? record.black : record.white) = GameRecord::Side::Of(*player);
    record.withProgram |= seat.house != nullptr;
  }
  record.size = setup_.rule.boardsize();
  record.handicap = setup_.rule.handicap();
  record.chineseRule = Is(E_ChineseRule);
  record.komi = setup_.rule.komi();
  record.setup = setupStones_;
  record.moves = moves_;
  record.winner = result_.winner();
  record.reason = result_.reason();
  // For a resignation, lost time or a lost link the points field holds a marker for the way it
  // ended instead of a margin.
  record.points = record.reason == EER_OPP_RESIGN            ? GameRecord::ByResignation
                  : record.reason == EER_OPP_OVERTIME        ? GameRecord::ByTime
                  : record.reason == EER_OPP_OFFLINE_TIMEOUT ? GameRecord::ByDisconnection
                                                             : result_.points();
  return record;
}

// --- time and connections ---

void GameRoom::Advance(double seconds) {
  switch (state_) {
    case proto::room::RGS_READY:
      idle_ += seconds;
      // From here on IsOver() holds, though no game was ever played.
      if (idle_ > kReadySeconds) state_ = proto::room::RGS_UNKNOWN;
      break;
    case proto::room::RGS_FREE:
      idle_ += seconds;
      // A refusal held back while the asker was away is handed over as soon as he is here, and the
      // exchange makes sure he hears it once.
      for (Seat& seat : seats_)
        if (seat.tellRefusal && IsHere(seat)) std::exchange(seat.tellRefusal, nullptr)();
      if (question_.what == Question::None) break;
      // The asker's link must have held for kWordSeconds before an accepted rematch begins. A new
      // question starts with that time already credited, so only a break in the link, which sets
      // it to 0, brings on the wait of 3 s.
      question_.linked = service_.IsOnline(question_.asker->uid) ? question_.linked + seconds : 0;
      if (question_.isAgreed && question_.linked >= kWordSeconds && IsHere(Other(*question_.asker)))
        Settle(true);
      else if ((question_.left -= seconds) <= 0)
        Settle(false, false);
      break;
    case proto::room::RGS_RECOVER:
      AdvanceRecovery(seconds);
      break;
    case proto::room::RGS_PLAY:
      AdvanceGame(seconds);
      break;
    default:
      break;
  }
  // The house has its turn after the clocks have moved, and before Flush(), so what it does goes
  // out in the same step.
  for (Seat& seat : seats_)
    if (seat.house) seat.house->Advance(*this, seat, seconds);
  Flush();
}

void GameRoom::AdvanceGame(double seconds) {
  // The allowance for being away runs even while a question is open. It isn't refilled during the
  // game, so several short absences add up.
  for (Seat& seat : seats_)
    if (seat.isOffline && (seat.clock.grace -= seconds) <= 0)
      return End(Other(seat).color, EER_OPP_OFFLINE_TIMEOUT);
  if (question_.what != Question::None) {
    // Where IsAskedAway() holds, the time may run on to 20 s below zero: a take-back question of
    // 13 s then counts as refused after 33 s.
    if ((question_.left -= seconds) <= (IsAskedAway() ? -kAwaySeconds : 0)) Settle(false, false);
    return;
  }
  // Nobody's thinking time runs while a player is away; his absence is paid for from grace alone.
  if (seats_[0].isOffline || seats_[1].isOffline) return;

  Seat& mover = ToMove();
  const GameClock::Tick tick = mover.clock.Run(seconds);
  if (tick == GameClock::Tick::Over) return End(Other(mover).color, EER_OPP_OVERTIME);
  if (tick == GameClock::Tick::PeriodUsed) TellBoth(GC_GAME_COUNTDOWN_NOTIFY, Countdown(mover));
  // Who was matched and doesn't begin isn't there. A take-back to the empty board is no beginning.
  const int total = setup_.rule.jushi_time();
  const double limit = total < 600 ? 30 : 60;
  // sequence_ is below 2 only until each side has had its first turn. With 300 s of main time, a
  // player who uses more than 30 s on it ends the game without a winner, and nothing is booked.
  if (setup_.inviteType == IT_AUTO && total > 60 && sequence_ < 2 && total - mover.clock.main > limit)
    End(SC_NONE, EER_FIRST_STONE_TIMEOUT);
}

void GameRoom::Leave(Seat& seat) {
  // A second loss of the same link is ignored, or absences would count it twice.
  if (!IsRunning() || seat.isOffline || seat.house) return;
  seat.isOffline = true;
  OpponentOfflineNotify notify;
  notify.set_offline_uid(seat.uid);
  notify.set_countdown_time(Seconds(seat.clock.grace));
  notify.set_offline_num(++seat.absences);
  Tell(Other(seat), GC_OPPONENT_OFFLINE_NOTIFY, notify);
  TellWitnesses(GC_OPPONENT_OFFLINE_NOTIFY, notify);
}

void GameRoom::Return(Seat& seat) {
  // The flag is cleared in any state, even where nobody is told about the return.
  const bool wasAway = std::exchange(seat.isOffline, false);
  if (state_ != proto::room::RGS_PLAY) return;
  if (wasAway) {
    OpponentReconnectNotify notify;
    notify.set_reconnect_uid(seat.uid);
    Tell(Other(seat), GC_OPPONENT_RECONNECT_NOTIFY, notify);
    TellWitnesses(GC_OPPONENT_RECONNECT_NOTIFY, notify);
    if (const auto tell = std::exchange(seat.tellRefusal, nullptr)) tell();
    // With a question still open the clocks go on standing, so there is nothing to resume yet.
    if (question_.what == Question::None) Resume(GAME_USER_RECONNECT);
  }
  // Who was here all along and has been shown the question needs neither more time nor a second
  // showing.
  if (!IsAsked(seat) || (!wasAway && !seat.missedQuestion)) return;
  // Time that has run low, or below zero, is raised to 18 s; a longer remainder is kept.
  question_.left = std::max(question_.left, kBackSeconds);
  if (std::exchange(seat.missedQuestion, false)) question_.tell(seat);
}

// --- a restart of the server ---

void GameRoom::GoDown(double seconds) {
  if (!IsRunning()) return;
  state_ = proto::room::RGS_RECOVER;
  // An open question is dropped without an answer; players may ask again once the game goes on.
  question_ = {};
  downLeft_ = seconds;
  recoverLeft_ = seconds + kComeBackSeconds;
  // The house needn't reconnect, so against it the game goes on when the one player is back.
  for (Seat& seat : seats_) seat.isBack = seat.house != nullptr;
  ServiceDownNotify notify;
  *notify.mutable_room_key() = Key();
  // Sent as a point in time, in seconds since the epoch, and not as a duration.
  notify.set_max_wait_time_s(Now() + Seconds(seconds));
  TellBoth(GC_GAME_SERVICE_DOWN_NOTIFY, notify);
}

int GameRoom::ComeBack(Seat& seat) {
  if (state_ != proto::room::RGS_RECOVER) return IsRunning() ? 0 : NEC_ROOM_NOT_EXIST;
  // Nobody can come back before the announced downtime has passed.
  if (downLeft_ > 0) return kRefused;
  seat.isBack = true;
  // The first one back only waits; the game and its clocks go on when both are there.
  if (!Other(seat).isBack) return 0;
  state_ = proto::room::RGS_PLAY;
  GameRecoverNotify notify;
  notify.set_game_state(state_);
  *notify.mutable_check_syn() = Sync();
  notify.set_cur_round_uid(ToMove().uid);
  for (const Seat& player : seats_) *notify.add_countdowns() = Countdown(player);
  TellBoth(GC_GAME_RECOVER_NOTIFY, notify);
  return 0;
}

void GameRoom::AdvanceRecovery(double seconds) {
  downLeft_ -= seconds;
  recoverLeft_ -= seconds;
  if (recoverLeft_ > 0) return;
  // If just one player has returned, the game goes to him. Both can't be back at this point, since
  // ComeBack() would have returned the room to play.
  for (Seat& seat : seats_)
    if (!seat.isBack && Other(seat).isBack) return End(Other(seat).color, EER_OPP_OFFLINE_TIMEOUT);
  // Reached when nobody came back. The reason given here is one that BookResult() doesn't count,
  // so neither player loses anything.
  End(SC_NONE, EER_INVALIDGAME_ROUNDNUM_TOO_SMALL, 0, "对局服务中断，本局无效");
}
