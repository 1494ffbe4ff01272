/*
 * Shows a running game to a moderator and takes his judgement of it. Events named after the room
 * drive the display: OnGameInit fetches the room and sets up the panels, and until then the
 * refresh handlers do nothing, because they test room_. A judgement goes the other way, from the
 * button through the choice of a winner and a confirmation to a room event that the controller
 * passes to the server. A trend judgement changes nothing in the game; its answer is only drawn
 * over the board.
 */
#include "service_desk/view/moderator/ui_gm_live_view.h"

#include "board/rooms/live_room.h"
#include "engine/frame_loop.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "game_view/dialogs/ui_judge_winner_view.h"
#include "game_view/judge/pos_judge_service.h"
#include "live/broadcast/live_events.h"
#include "service_desk/moderator/gm_events.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

static QString SeatName(const GameUserInfoPtr& player) {
  return player ? UIHelper::GetNickOrUserName(player->country(), QString::fromStdString(player->globalname()),
                                              QString::fromStdString(player->nickname()))
                : QString();
}

void UIGMLiveView::Create() {
  UIBookPlayerViewBase::Create();
  _funcBtns->InitFunc({GamingFuncType::TrendJudge, GamingFuncType::JudgeWinner}, this);
  // Stays hidden until a trend judgement has figures to show.
  _curScoreView->SetShown(false);
}

void UIGMLiveView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, u"页签"_s);
}

void UIGMLiveView::OnShow(const Args& args, bool isResume) {
  UIBookPlayerViewBase::OnShow(args, isResume);
  // Shown again without arguments, the tab keeps the room and the registrations it has.
  if (args.isEmpty()) return;
  const auto key = Arg<std::shared_ptr<const proto::game::RoomKey>>(args, 0);
  if (!key) return Log::Error(u"UIGMLiveView 初始化失败，RoomKey转换失败，确认初始参数是否传入RoomKey"_s);
  key_ = *key;
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(RoomEvent(LiveMsgID::CV_GAME_INIT, key_), this, &UIGMLiveView::OnGameInit);
  msgs.Register(RoomEvent(LiveMsgID::CV_REFRESH_BOADR, key_), this, &UIGMLiveView::OnRefreshBoard);
  msgs.Reg(RoomEvent(LiveMsgID::CV_REFRESH_GAMEINFO, key_), this, &UIGMLiveView::OnRefreshGameInfo);
  msgs.Reg(RoomEvent(LiveMsgID::CV_REFRESH_TIMER, key_), this, &UIGMLiveView::OnRefreshTimer);
  msgs.Reg(RoomEvent(LiveMsgID::CV_SET_LIVE_RESULT, key_), this, &UIGMLiveView::OnResult);
  // The moderators' panel waits for this: if the key matches the complaint being opened, it clears
  // that complaint.
  msgs.Fire(GMPanelMsg::CV_ROOM_OPENED, MakeArgs(std::make_shared<const proto::game::RoomKey>(key_)));
}

void UIGMLiveView::OnHide() {
  UIBookPlayerViewBase::OnHide();
  _GamingChat->LeaveRoom();
}

Room* UIGMLiveView::GetCurRoom() {
  return room_.get();
}

bool UIGMLiveView::IsGameEnd() {
  // Having no room counts as ended, which also keeps FixedUpdate from touching the timer before
  // the game's start has come.
  return !room_ || room_->GetGameTime().GetGameState() != RoomGameStatus::RGS_PLAY;
}

// --- What the controller tells ---

void UIGMLiveView::OnGameInit(const Args&) {
  room_ = control_->GetLiveRoom();
  const GameUserInfoPtr black = room_->Game().GetBlackPlayer(), white = room_->Game().GetWhitePlayer();
  // Must follow the assignment of room_, without which it returns at once.
  OnRefreshGameInfo();
  // White goes first here. A seat without a player gives uid 0 and an empty name.
  _curScoreView->InitModule(white ? white->uid() : 0, black ? black->uid() : 0, SeatName(white),
                            SeatName(black), true);
  _timer->InitModule(room_, this);
  _GamingChat->InitParam(key_, this, false);
  chessBoard->InitBoard(ModuleUsage::Live, this);
  bookPlayer->InitModule(this, chessBoard);
  ResetTabName();
}

void UIGMLiveView::ResetTabName() {
  if (!pcPage || !room_) return;
  const Game& game = room_->Game();
  pcPage->ResetPageName(SeatName(game.GetWhitePlayer()) + u" vs "_s + SeatName(game.GetBlackPlayer()) +
                        u" - 网管"_s);
}

void UIGMLiveView::OnRefreshBoard(BoardRedreshDataDto board) {
  if (!room_) return;
  chessBoard->RefreshBoard(*board._pCells, board.StartRound, board.LastRound);
  bookPlayer->SetInitHands();
  bookPlayer->SetSliderValue(true);
  _playerInfo->SetCurMarksState(control_->IsEnd);
}

void UIGMLiveView::OnRefreshGameInfo(const Args&) {
  if (room_) _playerInfo->InitModule(room_, control_->IsEnd, ModuleUsage::Live, false);
}

void UIGMLiveView::OnRefreshTimer(const Args&) {
  if (room_) _timer->RefreshTimerUI(true);
}

void UIGMLiveView::FixedUpdate() {
  // The remainder is zero once in kTicksPerSecond ticks, so the timer is redrawn once a second. It
  // is left alone while bookPlayer stands below its highest value.
  const bool isDue = FrameLoop::Inst().FrameCount() % FrameLoop::kTicksPerSecond == 0;
  if (isDue && !IsGameEnd() && bookPlayer->IsMaxValueEqualCurValue()) OnRefreshTimer();
}

void UIGMLiveView::OnResult(const Args& args) {
  OnRefreshGameInfo();
  const auto result = Arg<LiveResult>(args, 0);
  // remove() changes the string it is called on, and result is const, so it works on a copy.
  if (result.IsTip && !result.des.isEmpty())
    UIManager::Inst().ShowCommonTipSmall({.content = QString(result.des).remove(u"[b]"_s)});
}

// --- The two buttons ---

void UIGMLiveView::OnJudgeWinner() {
  // The dialog may answer after this tab has been closed; the QPointer is null by then and the
  // choice is dropped.
  const auto choose = [this] {
    UIJudgeWinnerView::ShowUI(1, [self = QPointer(this)](const UIJudgeWinnerCallBackDto& choice) {
      if (self) self->ConfirmWinner(choice.winner);
    });
  };
  // Where the result would change a player's grade, a warning comes first, and the dialog for the
  // winner opens only when that is confirmed.
  if (!_playerInfo->WillUpgrade()) return choose();
  UIManager::Inst().ShowCommonTipSmall({.content = u"这盘棋的结果影响用户升（降）段，请确认后再进行判罚"_s,
                                        .actionCommit = Guarded(this, choose)});
}

// A press may have slipped, and nobody can take it back.
void UIGMLiveView::ConfirmWinner(int winner) {
  if (!room_) return;
  const Game& game = room_->Game();
  // 0 is a draw, 1 is black, and any other number is read as white.
  const QString result = winner == 0   ? u"和棋"_s
                         : winner == 1 ? SeatName(game.GetBlackPlayer()) + u"（黑）胜"_s
                                       : SeatName(game.GetWhitePlayer()) + u"（白）胜"_s;
  // Holds copies of the event and the number and nothing of the view. The room key in the event's
  // name keeps the judgement from the controller of another open game.
  const auto judge = [event = RoomEvent(eEventType::OnGMJudgeWinner, key_), winner] {
    Msgs::Inst().Fire(event, MakeArgs(winner));
  };
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"确定判%1吗？"_s.arg(result),
                                        .actionCommit = judge,
                                        .closeEvent = RoomEvent(LiveMsgID::CV_SET_LIVE_RESULT, key_)});
}

void UIGMLiveView::OnTrendJudge(const QString& boardData, int boardSize, StoneColor, const QString& komi,
                                int blackCapture, int whiteCapture) {
  const auto show = [this, boardData](const PosJudegeRespone& judgement) {
    // The answer comes later. If the board no longer matches the position that was sent, the
    // judgement would be drawn over the wrong stones, so it is dropped.
    if (!chessBoard->IsStill(boardData)) return;
    chessBoard->ShowJudgeTrend(judgement.JudgeResultString);
    _curScoreView->SetScoreInfo(judgement);
    _curScoreView->SetShown(true);
    _funcBtns->ShowTrendState(true);
  };
  // Komi is sent in hundredths: "7.5" becomes 750. Rounding is needed because a product of doubles
  // can lie just below the whole number, and plain conversion would cut it down by one.
  PosJudgeService::Inst().TrendRequest(boardSize, blackCapture, whiteCapture, boardData,
                                       room_->Game()._gameCode, this, show, qRound(komi.toDouble() * 100));
}

void UIGMLiveView::HideTrend() {
  UIBookPlayerViewBase::HideTrend();
  _funcBtns->ShowTrendState(false);
}
