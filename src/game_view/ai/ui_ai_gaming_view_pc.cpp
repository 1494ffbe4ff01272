/*
 * Shows a game against the AI and turns what the user does into messages for the controller, which
 * answers through the handlers set in RegEvents. _room is null until GameInit and is replaced with
 * each new game, so late callbacks compare it with the room they began with. Counting takes
 * several steps: OnApplyCount sends the position to the service, the answer waits in offerCount_,
 * and Update offers it once the page is in front. OnCounted then asks the user, and agreement
 * leads to OnGameResult, which also takes results sent by the controller.
 */
#include "game_view/ai/ui_ai_gaming_view_pc.h"

#include <cmath>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "game/talk.h"
#include "game_view/end/game_end_texts.h"
#include "game_view/judge/pos_judge_service.h"
#include "game_view/screens/place_beside_board.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"

using namespace KOBAChess;

// --- The screen ---

void UIAIGamingView_PC::Create() {
  UIGamingViewBase::Create();
  settingType = SettingType::Game;
  useBgChange = true;
  bgmType = BGMType::Gaming;
  _curScoreView->SetShown(false);
}

void UIAIGamingView_PC::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, u"页签"_s);
}

void UIAIGamingView_PC::RegEvents() {
  UIGamingViewBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  // Handlers given to Reg unpack the Args themselves, those given to Register receive the typed
  // message.
  msgs.Reg(AIGameMsgID::CV_GAME_INIT, this, &UIAIGamingView_PC::GameInit);
  msgs.Reg(AIGameMsgID::CV_STOP_ONE_PIECE, this, &UIAIGamingView_PC::StopOnePiece);
  msgs.Register(AIGameMsgID::CV_REFRESH_BOADR, this, &UIAIGamingView_PC::OnRefreshBoard);
  msgs.Register(AIGameMsgID::CV_SET_GAMERESULT, this, &UIAIGamingView_PC::OnGameResult);
}

bool UIAIGamingView_PC::NeedTipWhenClose(CloseQuestion& question) {
  // Filled in even when the answer is false, so callers have to go by the return value. No room,
  // an ended game or one without a round needs no question.
  question.content = u"对局还没有结束，离开后不会保留"_s;
  return _room && !_room->Game().IsGameEnd() && _room->GetMainTotalRound() > 0;
}

// --- A game ---

void UIAIGamingView_PC::GameInit(const Args& args) {
  const auto room = Arg<std::shared_ptr<PlayRoom>>(args, 0);
  if (!room) return;
  _room = room;
  // Drops a count of the previous game that is waiting to be offered. One still on its way is
  // stopped later by comparing its room with _room.
  offerCount_ = {};
  const Game& game = room->Game();
  const GameUserInfoPtr black = game.GetBlackPlayer(), white = game.GetWhitePlayer();
  // A player without a uid is not compared, since uid() would then give the field's default. The
  // user counts as white whenever this is false.
  const bool userIsBlack = black->has_uid() && black->uid() == UserInfoData::Inst().Self->uid;
  _endNormal->SetShown(false);
  _playerInfo->ShowOpponentsPass(false);
  _playerInfo->InitModule(room, false, ModuleUsage::Game, userIsBlack);
  const ScoreViewInfo score = {.wUid = white->uid(),
                               .bUid = black->uid(),
                               .wName = QString::fromStdString(white->nickname()),
                               .bName = QString::fromStdString(black->nickname()),
                               .getName = true};
  _curScoreView->InitModule(score);
  _immerseMode->SetScoreInfo(score);
  chessBoard->InitBoard(ModuleUsage::Game, this);
  chessBoard->SetBoardCanClick(true);
  _timer->InitModule(room, this);
  _timer->timerIsActive = true;
  RefreshBoard(-1, true);

  using F = GamingFuncType;
  _funcBtns->InitFunc({F::Surrender, F::ApplyCount, F::SmartJudge, F::TrendJudge, F::Draw, F::Regret,
                       F::PauseOneHand, F::ImmerseMode},
                      this);
  _funcBtns->SetShown(true);
  // In the bar but switched off. Update changes the state of Draw, Regret and PauseOneHand alone,
  // so this one stays off.
  _funcBtns->SetButtonState(F::SmartJudge, false);
  _funcBtns->SetButtonText(F::ApplyCount, u"申请点目"_s);
  _startView->Init(*room, userIsBlack ? 1 : 2, u"AI对局"_s);
  // Clears the judgement and score that the previous game may have left on the same screen.
  HideTrend();
}

void UIAIGamingView_PC::Update() {
  UIGamingViewBase::Update();
  // While the result is shown, the buttons, the timer and a waiting count are left alone.
  if (!_room || _endNormal->IsShown()) return;
  const bool isUsersTurn = NowCanDropPiece();
  for (const auto function : {GamingFuncType::Draw, GamingFuncType::Regret, GamingFuncType::PauseOneHand})
    _funcBtns->SetButtonState(function, isUsersTurn);
  if (FrameLoop::Inst().FrameCount() % 60 == 0) _timer->RefreshTimerUI(true);
  // Not below the result of another game, whose page has just closed.
  if (UIManager::Inst().InFront() != this) return;
  // Emptied before it is called, so a count is offered once, and anything stored during the call
  // is not wiped out afterwards.
  if (const auto offer = std::exchange(offerCount_, {})) offer();
}

void UIAIGamingView_PC::DoDropPiece(int x, int y, StoneColor color) {
  SwitchTrendAndPlayer(true);
  // No stone is drawn here. Positions reach the board in OnRefreshBoard.
  Msgs::Inst().Send(AIGameMsgID::VC_SET_PIECE, x, y, static_cast<int>(color));
}

void UIAIGamingView_PC::OnRefreshBoard(const BoardRedreshDataDto& board) {
  chessBoard->RefreshBoard(*board._pCells, board.StartRound, board.LastRound);
  HideTrend();  // it was about the position before
  _playerInfo->ShowOpponentsPass(false);
  _playerInfo->SetCurMarksState(false);
}

void UIAIGamingView_PC::StopOnePiece(const Args& args) {
  Toast(u"对方停一手"_s);
  _playerInfo->ShowOpponentsPass(true);
  // The flag says that this pass should lead to a count, as when the user has passed just before.
  // A pass after a stone of the user only shows the notice.
  if (Arg<bool>(args, 0)) OnApplyCount();  // who refuses the result plays on
}

void UIAIGamingView_PC::OnDraw() {
  Msgs::Inst().Fire(AIGameMsgID::VC_DRAW);
}
void UIAIGamingView_PC::OnRegret() {
  Msgs::Inst().Fire(AIGameMsgID::VC_REGRET);
}
void UIAIGamingView_PC::OnPauseOnHand() {
  Msgs::Inst().Fire(AIGameMsgID::VC_STOP_ONE_PIECE);
}

void UIAIGamingView_PC::OnSurrender() {
  // The callback captures nothing, so it does not depend on this screen still being there when the
  // user answers.
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel, .content = u"确定认输吗？"_s, .actionCommit = [] {
         Msgs::Inst().Fire(AIGameMsgID::VC_SURRENDER);
       }});
}

// --- Judgement ---

void UIAIGamingView_PC::SwitchTrendAndPlayer(bool showPlayers) {
  // Immerse mode has a score view of its own. Players and score take turns: showing one puts the
  // other away.
  if (_immerseMode->IsImmerseMode())
    _immerseMode->SetCurScoreViewShow(!showPlayers);
  else
    _curScoreView->SetShown(!showPlayers);
}

void UIAIGamingView_PC::OnTrendJudge() {
  // Puts an older score away while the request runs. ShowScore brings the view back with the new
  // numbers.
  SwitchTrendAndPlayer(true);
  chessBoard->OnTrendJudgeRequest([this](const PosJudegeRespone& judgement) { ShowScore(judgement); });
}

void UIAIGamingView_PC::ShowScore(const PosJudegeRespone& judgement) {
  chessBoard->ShowJudgeTrend(judgement.JudgeResultString);
  SwitchTrendAndPlayer(false);
  (_immerseMode->IsImmerseMode() ? _immerseMode->curScoreView : _curScoreView)->SetScoreInfo(judgement);
  _funcBtns->ShowTrendState(true);
}

void UIAIGamingView_PC::HideTrend() {
  UIGamingViewBase::HideTrend();
  // Both score views are hidden whatever the mode, since the mode may have changed after the score
  // was shown.
  _curScoreView->SetShown(false);
  _immerseMode->SetCurScoreViewShow(false);
  _immerseMode->OnTrendStateChange(false);
  _funcBtns->ShowTrendState(false);
}

// --- Counting ---

// By the service that counts finished games. A judgement is only a look at a running one.
void UIAIGamingView_PC::OnApplyCount() {
  if (!_room) return;
  UIManager::Inst().HideLoadRing();
  HideTrend();
  const BoardData& board = _room->GetCurChessData().boardData();
  const GameRule& rule = _room->Game().rule();
  // The position as it was sent. It is compared again when the answer is offered, because play
  // goes on meanwhile.
  const QString stones = _room->GetBoardPiecesStr();
  const bool isAisTurn = !NowCanDropPiece();
  const ChinaPosJudgeReqStruct request{
      .uid = static_cast<quint32>(UserInfoData::Inst().Self->uid),
      .chess_rule = static_cast<int>(rule.IsChinaRule() ? ChessRule::CHINA : ChessRule::JAPAN),
      .cur_stone_color = static_cast<int>(board.GetCurrStone()),
      .status = stones,
      .board_size = board.Size(),
      .komi = QString::number(rule.GetFloatKomi()),
      .black_capture = board.blackTaken(),
      .white_capture = board.whiteTaken(),
      .handicap = rule.handicap()};
  // Each request takes the next number, and an answer is kept if its number is still the latest.
  // After two quick presses counts_ is 2, so the answer to number 1 is dropped.
  PosJudgeService::Inst().TrendRequestChinaRule(
      request, this, [=, this, room = _room, number = ++counts_](const ChinaPosJudgeRspStruct& count) {
        if (number != counts_) return;
        offerCount_ = [=, this] {
          if (room != _room) return;
          // A count asked for in the AI's turn is repeated if the turn has come back to the user.
          // In other cases a board that has changed lets the count lapse without a word.
          if (isAisTurn && NowCanDropPiece()) return OnApplyCount();  // it has moved since
          if (chessBoard->IsStill(stones)) OnCounted(count);
        };
      });
}

void UIAIGamingView_PC::OnCounted(const ChinaPosJudgeRspStruct& count) {
  const GameRule& rule = _room->Game().rule();
  const bool isChina = rule.IsChinaRule();
  // Positive for black and negative for white, with komi already taken off. A lead of -6.5 gives
  // point 6.5 and winnerColor 2, and exactly 0 gives winnerColor 0, a draw.
  const double lead =
      isChina ? rule.BlackLead(count.black_point) : count.black_point - count.white_point - count.komi;
  GameEndDto end;
  end.leftPlayer = _playerInfo->left->info;
  end.rightPlayer = _playerInfo->right->info;
  end.point = static_cast<float>(std::abs(lead));
  end.winnerColor = lead > 0 ? 1 : lead < 0 ? 2 : 0;
  end.reason = EER_CALCULATE_END;

  const bool isDraw = lead == 0;
  const char* winner = isDraw ? "Game_End_Draw_1" : lead > 0 ? "Game_End_BlackWin" : "Game_End_WhiteWin";
  // A draw has neither a number nor a unit, so both places in the text are filled with empty
  // strings.
  const QString text =
      GameText("Apply_Result_Tip",
               MakeArgs(GameText(isChina ? "Rule_Shu_Zi" : "Rule_Dian_Mu"), GameText(winner),
                        isDraw ? QString() : GameEndTexts::Plain(end.point),
                        isDraw ? QString() : GameText(isChina ? "Gaming_Rule_Zi" : "Gaming_Rule_Mu")));
  // Kept beyond the drawing, because OnGameResult hides the trend first and then draws this
  // territory again.
  territory_ = count.status;
  chessBoard->ShowJudgeTrend(territory_);
  AskBesideBoard(*this,
                 {.type = TipData::TipType::CommitCancel,
                  .content = text,
                  .actionCommit = Guarded(this,
                                          [this, end, room = _room, stones = _room->GetBoardPiecesStr()] {
                                            // Play can go on while the question is open, so an
                                            // answer for another room, or after the game has
                                            // ended, does nothing.
                                            if (room != _room || _endNormal->IsShown()) return;
                                            if (stones == room->GetBoardPiecesStr()) return OnGameResult(end);
                                            OnApplyCount();  // the AI has moved meanwhile
                                          }),
                  .actionCancel = Guarded(this, [this] { chessBoard->HideAllTrend(); }),
                  .timer = 15});
}

// --- The end ---

void UIAIGamingView_PC::OnGameResult(const GameEndDto& end) {
  if (!_room) return;
  _immerseMode->ExitImmerseMode(true);
  HideTrend();
  Game& game = _room->Game();
  const bool isCounted =
      end.reason == EER_CALCULATE_END || end.reason == EER_FORCE_CALCULATE || end.reason == EER_AI_JUDGE;
  // The result takes the margin in hundredths as a whole number: 3.5 points become 350.
  game.SetResult(static_cast<StoneColor>(end.winnerColor), static_cast<int>(end.point * 100), end.reason, {});
  game.SetStatus(GameStatus::GS_END);
  _room->GetGameTime().SetGameState(RoomGameStatus::RGS_FREE);
  _playerInfo->SetCurMarksState(true);

  _endNormal->OnShow(end.leftPlayer, end.rightPlayer, end.winnerColor, end.point, end.reason, false);
  _endNormal->SetChessBoard(chessBoard);
  _endNormal->SetChessBookBtnState(false, {});
  _endNormal->SetContinuBtnState(true, [] { Msgs::Inst().Fire(AIGameMsgID::VC_CONTINIU); });
  _endNormal->SetLeaveBetShow(false);
  _funcBtns->SetShown(false);
  // Has to come after HideTrend above, which would take it away again. Results without a count
  // skip it, as territory_ may still hold a count that the user refused.
  if (isCounted) chessBoard->ShowJudgeTrend(territory_);
}
