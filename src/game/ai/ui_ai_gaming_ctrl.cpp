/*
 * Runs a game between the user and the AI, from the choices in Init to the result. A user's stone
 * passes through SetPiece and Put and, after a pause, leads to GetNextMove; the answer returns as
 * an event to AINextMove, which plays it or asks again. _room holds the board and the turn, while
 * _pieceList keeps the history with passes and setup stones, so a change to one needs its match in
 * the other. _WaittingAI marks an open question, and StopAsking closes it together with a delayed
 * one.
 */
#include "game/ai/ui_ai_gaming_ctrl.h"

#include <QGuiApplication>
#include <QStyleHints>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "game/ai/ai_server.h"
#include "game/board_redresh_data_dto.h"
#include "game/game_end_dto.h"
#include "game/session/game_service.h"
#include "game/talk.h"
#include "state/user_info_data.h"
#include "ui/kit/sounds/share_sounds.h"

namespace {

// The AI's uid as a player in the room; its entries in _pieceList carry 0 instead.
constexpr qint64 kAiUid = 1;
// The tag of delayed questions: After and Cancel must use the same one, or StopAsking misses them.
const QString kAsk = u"ask"_s;

int OtherColor(int color) {
  // 1 becomes 2 and 2 becomes 1. With 0 it would give 3, which is no colour.
  return 3 - color;
}

GameUserInfoPtr MakeUser(int color) {
  const User& self = *UserInfoData::Inst().Self;
  auto user = std::make_shared<proto::game::GameUserInfo>();
  user->set_uid(self.uid);
  user->set_nickname(self.userName.toStdString());
  user->set_grade(self.grade_old);
  user->set_avatar(self.avatarid);
  user->set_avatar_md5(std::to_string(self.avatar_md5));
  user->set_stone_color(color);
  return user;
}

GameUserInfoPtr MakeAi(int level, int color) {
  auto user = std::make_shared<proto::game::GameUserInfo>();
  user->set_uid(kAiUid);
  user->set_nickname("围棋精灵");
  user->set_grade(level == 2 ? 201 : level == 3 || level == 4 ? 202 : 200);
  user->set_stone_color(color);
  return user;
}

GameRule MakeRule(const AIGameInitDto& game) {
  GameRule rule;
  rule.SetGameType(GameType::GT_AI);
  rule.setChessRule(ChessRule::JAPAN);
  rule.setBoardSize(game.board_size);
  rule.setHandicap(game.handicap);
  rule.setKomi(game.handicap == 0 ? 650 : 0);
  // The same three clock values go to InitBothGameTime in CreatRoom; change them together.
  rule.setTotalTime(3600);
  rule.setCountdownTime(120);
  rule.setCountdownCount(3);
  rule.setAllowRetract(true);
  rule.setAllowRetractCount(1000);
  rule.setAllowDraw(true);
  rule.setAllowDrawCount(1000);
  rule.SetAllowJudgeSituation(true);
  return rule;
}

proto::game::SetPieceNotify Stone(int x, int y, int color) {
  proto::game::SetPieceNotify stone;
  stone.set_x(x);
  stone.set_y(y);
  stone.set_color(static_cast<proto::game::StoneColor>(color));
  return stone;
}

// The AI may answer between the two halves of a double click.
bool IsSecondClick(double& clickedAt, int interval) {
  const double now = FrameLoop::Inst().Time();
  // Time is in seconds, interval in milliseconds. A refused click does not move clickedAt: with
  // 250 ms, clicks at 10.0, 10.2 and 10.3 are taken, refused and taken.
  if ((now - clickedAt) * 1000 <= interval) return true;
  clickedAt = now;
  return false;
}

}  // namespace

void UIAIGamingCtrl::RegEvent() {
  Msgs& msgs = Msgs::Inst();
  msgs.Register(AIGameMsgID::VC_SET_PIECE, this, &UIAIGamingCtrl::SetPiece);
  msgs.Register(AIGameMsgID::SC_NEXT_MOVE, this, &UIAIGamingCtrl::AINextMove);
  msgs.Reg(AIGameMsgID::VC_REGRET, this, &UIAIGamingCtrl::OnRegret);
  msgs.Reg(AIGameMsgID::VC_STOP_ONE_PIECE, this, &UIAIGamingCtrl::OnSkip);
  msgs.Reg(AIGameMsgID::VC_SURRENDER, this, &UIAIGamingCtrl::OnSurrender);
  msgs.Reg(AIGameMsgID::VC_CONTINIU, this, &UIAIGamingCtrl::OnReStart);
  msgs.Reg(AIGameMsgID::VC_DRAW, this, &UIAIGamingCtrl::OnDraw);
  msgs.Reg(eEventType::OnFGWChannelConnected, this, &UIAIGamingCtrl::OnFGWReconnectSuccess);
}

void UIAIGamingCtrl::UnRegEvent() {
  // Cancels the delayed question and clears the waiting mark, so an answer that still arrives is
  // ignored.
  StopAsking();
}

// --- a game begins ---

void UIAIGamingCtrl::Init(const Args& args) {
  // Without arguments a running game is left alone.
  if (args.isEmpty()) return;
  if (!HasArg<AIGameInitDto>(args, 0)) return Log::Error(MT::Game, u"Init Data Error"_s);
  initData = Arg<AIGameInitDto>(args, 0);
  StartGame();
}

void UIAIGamingCtrl::StartGame() {
  // The order matters: an old question must not fire into the new game, InitPieceList reads the
  // board that CreatRoom makes, and GetNextMove does nothing before the state is RGS_PLAY.
  StopAsking();
  CreatRoom();
  InitPieceList();
  _room->GetGameTime().SetGameState(RoomGameStatus::RGS_PLAY);
  if (!UsersTurn()) GetNextMove();
}

void UIAIGamingCtrl::CreatRoom() {
  // Shared by the controllers, so two rooms of one run get different names.
  static int games = 0;
  const int own = initData.player_color;
  const GameUserInfoPtr user = MakeUser(own), ai = MakeAi(initData.ai_level, OtherColor(own));
  const auto black = own == 1 ? user : ai, white = own == 1 ? ai : user;
  _room = std::make_shared<PlayRoom>();
  _room->BeginGame(black, white, MakeRule(initData));
  _room->Game()._gameCode = u"AI%1"_s.arg(++games);  // its name among the ticking clocks
  GameTimeData& clocks = _room->GetGameTime();
  clocks.SetPlayerUid(black->uid(), white->uid());
  clocks.InitBothGameTime(3600, 120, 3, 180);
  // Listeners receive the room before StartGame fills _pieceList and sets RGS_PLAY.
  Msgs::Inst().Fire(AIGameMsgID::CV_GAME_INIT, MakeArgs(_room));
}

// Records the stones a new board already holds, such as handicap stones. As Defult entries they
// are sent to the AI, but OnRegret does not pick them as a move of the user.
void UIAIGamingCtrl::InitPieceList() {
  _pieceList.clear();
  const BoardData& board = _room->GetChessData().boardData();
  for (int x = 0; x < board.Size(); ++x)
    for (int y = 0; y < board.Size(); ++y)
      if (const StoneColor stone = board.GetCell(x, y).stone; ChessUtil::IsStone(stone))
        _pieceList.push_back({0, AIPieceType::Defult, Stone(x, y, static_cast<int>(stone))});
}

bool UIAIGamingCtrl::Playing() const {
  // Events can come before Init, hence the test for a room.
  return _room && _room->isPlaying() && _room->GetGameTime().GetGameState() == RoomGameStatus::RGS_PLAY;
}

bool UIAIGamingCtrl::UsersTurn() const {
  // Needs a room, so event handlers ask Playing() first.
  return static_cast<int>(_room->GetChessData().currStone()) == initData.player_color;
}

// --- asking the AI ---

void UIAIGamingCtrl::GetNextMove() {
  // Checked again here because the call may come from a timer or a new connection, after the
  // position has changed.
  if (!Playing() || UsersTurn()) return;
  AIGetNextMoveDto position;
  for (const AIPiece& piece : _pieceList)
    if (piece.type != AIPieceType::Skip) position.set_pieces.push_back(piece.pieces);
  position.ai_level = initData.ai_level;
  position.board_size = initData.board_size;
  // askedRound_ is what Belongs compares the answer with.
  position.round = askedRound_ = _room->GetChessData().setPieceData().GetViewRound();
  position.next_color = static_cast<int>(_room->GetChessData().currStone());
  // Set before sending, because AINextMove drops answers while it is false.
  _WaittingAI = true;
  AIServer::Inst().AI_GET_NEXT_MOVE(position);
}

// After a failure, with a growing pause.
void UIAIGamingCtrl::AskAgain() {
  // The pauses are 1, 2, 4, 8 and 16 seconds, then 30: the shift stops at 5, and its 32 is cut.
  // _WaittingAI stays true meanwhile, so a good answer that comes during the pause is still played
  // and cancels the repeat.
  const double pause = std::min(30, 1 << std::min(failures_++, 5));
  FrameLoop::Inst().After(
      this, pause, [this] { GetNextMove(); }, kAsk);
}

void UIAIGamingCtrl::StopAsking() {
  FrameLoop::Inst().Cancel(this, kAsk);
  _WaittingAI = false;
  // The next failure starts again at one second.
  failures_ = 0;
}

// Answers may be late: to an earlier position, or to a game that is over. The server names the move's number
// as the one asked about or the one after it.
bool UIAIGamingCtrl::Belongs(const proto::ai_svr::GetNextMoveResponse& reply) const {
  const int round = reply.round();
  // After asking about round 7, the rounds 7 and 8 fit and 6 and 9 do not. A round or colour of 0
  // counts as not given and passes.
  if (round > 0 && round != askedRound_ && round != askedRound_ + 1) return false;
  return reply.color() == 0 || reply.color() != initData.player_color;
}

void UIAIGamingCtrl::AINextMove(const proto::ai_svr::GetNextMoveResponse& reply) {
  if (!_WaittingAI || !Playing()) return;
  if (!reply.has_ret() || reply.ret() != 0) {
    Log::Error(MT::Game, u"AIServer AINextMove error: "_s +
                             (reply.has_ret() ? QString::number(reply.ret()) : QString()));
    return AskAgain();
  }
  if (!Belongs(reply)) return AskAgain();  // in case the right answer never comes
  const QString line = u"AIServer AINextMove X: %1 Y: %2 color: %3 round: %4"_s.arg(reply.pos_x())
                           .arg(reply.pos_y())
                           .arg(reply.color())
                           .arg(reply.round());
  if (reply.flag() == 1) {
    StopAsking();
    // Must be read before Pass adds the AI's own entry; then the last entry tells whether the user
    // passed just before.
    const bool bothPassed = !_pieceList.empty() && _pieceList.back().type == AIPieceType::Skip;
    Pass(0);
    return Msgs::Inst().Fire(AIGameMsgID::CV_STOP_ONE_PIECE, MakeArgs(bothPassed));
  }
  if (reply.flag() != 0) return;
  // The colour is worked out and not taken from the reply, where it may be 0. Put refuses points
  // off the board and moves the record does not accept.
  if (!Put(reply.pos_x(), reply.pos_y(), OtherColor(initData.player_color), 0)) {
    Log::Error(MT::Game, line);
    return AskAgain();
  }
  StopAsking();
  Log::Info(MT::Game, line);
  RefreshBoard();
}

void UIAIGamingCtrl::OnFGWReconnectSuccess(const Args&) {
  // The question or its answer may have been lost with the connection, so the present position is
  // sent again.
  if (_WaittingAI) GetNextMove();
}

// --- moves ---

bool UIAIGamingCtrl::Put(int x, int y, int color, qint64 uid) {
  if (!GameService::IsMove(x, y, color, initData.board_size)) return false;
  int taken = 0;
  // The record judges the move. The sound and the list entry follow only on success, which keeps
  // the list in step with the board.
  if (_room->GetChessData().PutStoneRemote(x, y, static_cast<StoneColor>(color), taken) !=
      PutStoneResult::PUTSTONE_SUCCESS)
    return false;
  using Sound = ShareSounds::SoundEffectType;
  ShareSounds::Inst().PlayGamingSound(taken > 0 ? Sound::ChiZi : Sound::LuoZi, SettingType::Game,
                                      taken > 0 ? taken : -1);
  _pieceList.push_back({uid, AIPieceType::SetPiece, Stone(x, y, color)});
  return true;
}

void UIAIGamingCtrl::Pass(qint64 uid) {
  // Hands the turn over in the record; the entry below is what remembers the pass for OnRegret and
  // AINextMove.
  _room->GetChessData().SkipRoundRemote();
  _pieceList.push_back({uid, AIPieceType::Skip, {}});
}

void UIAIGamingCtrl::SetPiece(int x, int y, int color) {
  // The second half of a double click ends here, as the first has already given the turn to the
  // AI.
  if (!Playing() || !UsersTurn() || color != initData.player_color) return;
  if (!Put(x, y, color, UserInfoData::Inst().Self->uid)) return;
  RefreshBoard();
  // During these two seconds _WaittingAI is still false, so a new connection does not send the
  // question early.
  FrameLoop::Inst().After(
      this, 2, [this] { GetNextMove(); }, kAsk);
}

void UIAIGamingCtrl::OnSkip(const Args&) {
  const int interval = QGuiApplication::styleHints()->mouseDoubleClickInterval();
  // IsSecondClick stands last because it notes the time: a click out of turn must not block the
  // next valid one.
  if (!Playing() || !UsersTurn() || IsSecondClick(skippedAt_, interval)) return;
  Pass(UserInfoData::Inst().Self->uid);
  GetNextMove();
}

// Takes back the user's last move or pass and what the AI answered.
void UIAIGamingCtrl::OnRegret(const Args&) {
  constexpr int kDoubleClick = 250;  // who takes back several moves clicks more slowly
  if (!Playing() || !UsersTurn() || IsSecondClick(regrettedAt_, kDoubleClick)) return;
  const qint64 self = UserInfoData::Inst().Self->uid;
  const auto own = std::find_if(_pieceList.rbegin(), _pieceList.rend(), [self](const AIPiece& piece) {
    return piece.uid == self && piece.type != AIPieceType::Defult;
  });
  // Nothing to take back, for example when the AI opened and the user has not moved yet.
  if (own == _pieceList.rend()) return;
  // base() points one past the entry found, so prev steps back onto it. For stone, stone, pass,
  // stone with the user's pass third, two entries are erased but only one stone is lifted.
  const auto first = std::prev(own.base());
  const auto stones = std::count_if(first, _pieceList.end(),
                                    [](const AIPiece& piece) { return piece.type == AIPieceType::SetPiece; });
  _pieceList.erase(first, _pieceList.end());
  ChessData& record = _room->GetChessData();  // it holds no passes
  record.UnputStoneRemote(static_cast<int>(stones));
  // Needed after a pass, where the colour of the last stone left on the board does not tell whose
  // turn it is.
  record.setCurrStone(static_cast<StoneColor>(initData.player_color), true);
  RefreshBoard();
}

void UIAIGamingCtrl::RefreshBoard() {
  ChessData& record = _room->GetChessData();
  // The cells go out by address, not as a copy, so a receiver that keeps the pointer sees later
  // moves too.
  Msgs::Inst().Send(AIGameMsgID::CV_REFRESH_BOADR,
                    BoardRedreshDataDto{&record.boardData().GetCells(), _room->GetBoardOpStatus()._startRound,
                                        record.setPieceData().GetViewRound()});
}

// --- the end ---

void UIAIGamingCtrl::EndGame(int winner, KOBAChess::ENGameEndReason reason) {
  // A game that has ended is not ended twice.
  if (!Playing()) return;
  StopAsking();
  Game& game = _room->Game();
  const bool isBlack = initData.player_color == 1;
  game.SetResult(static_cast<StoneColor>(winner), 0, reason, {});
  _room->GetGameTime().SetGameState(RoomGameStatus::RGS_FREE);
  game.SetStatus(GameStatus::GS_END);
  GameEndDto end;
  // The user is on the left whichever colour they play.
  end.leftPlayer = isBlack ? game.GetBlackPlayer() : game.GetWhitePlayer();
  end.rightPlayer = isBlack ? game.GetWhitePlayer() : game.GetBlackPlayer();
  end.winnerColor = winner;
  end.reason = reason;
  Msgs::Inst().Send(AIGameMsgID::CV_SET_GAMERESULT, end);
}

void UIAIGamingCtrl::OnSurrender(const Args&) {
  EndGame(OtherColor(initData.player_color), KOBAChess::EER_OPP_RESIGN);
}

void UIAIGamingCtrl::OnDraw(const Args&) {
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"确定和棋吗？"_s,
                                        .actionCommit = Guarded(this, [this, room = _room] {
                                          // The user may confirm after a new game has begun; the
                                          // answer then belongs to the old room and is dropped.
                                          // Holding room also keeps its address from being reused,
                                          // so the comparison stays sound.
                                          if (room == _room) EndGame(0, KOBAChess::EER_DRAW_AGREE);
                                        })});
}

void UIAIGamingCtrl::OnReStart(const Args&) {
  if (!_room) return;
  // A wished colour stays for the next game; without one it is drawn anew. Level, size and
  // handicap are kept from the last Init.
  if (initData.type == 0) initData.player_color = Clock::Inst().Random(1, 3);
  StartGame();
}
