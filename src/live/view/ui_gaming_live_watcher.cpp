// What the watcher of a broadcast does himself: trying moves, asking for a judgement, sharing the room.
#include "board/rooms/local_room.h"
#include "engine/literals.h"
#include "hall/share/share_panel.h"
#include "live/broadcast/live_info_mgr.h"
#include "live/view/live_texts.h"
#include "live/view/ui_gaming_live_view.h"
#include "platform/profile.h"
#include "protocol/transit/messages/transit.pb.h"
#include "ui/ui_manager.h"

// --- Trying ---

void UIGamingLiveView::CheckTry() {
  QPoint point;
  // The tests run from left to right, so the board is asked only when the room is being followed
  // and no try is running. The point that was hit goes unused: this only opens a try at the shown
  // position.
  if (follower_ && !follower_->IsWaiting() && !isTry && chessBoard->RaycastHit(&point)) OnStartTry();
}

void UIGamingLiveView::BeforeTry(GamingTryGo::Face face) {
  UIBookPlayerViewBase::OnStartTry();
  // Read before either caller puts the book player into its trying state; OnEndTry sends the
  // slider back to this value.
  handBeforeTry_ = _chessBookPlayer->GetCurValue();
  _gamingTry->SetShown(true);
  _gamingTry->ShowType(face);
  btnToNewest->Hide();
  ShowPage();
  HideTrend();
  chessBoard->SetIsTry(true);
  chessBoard->HideTimer();
}

void UIGamingLiveView::OnStartTry() {
  BeforeTry(GamingTryGo::Plain);
  // The tried line begins one round after the shown move: with move 30 in view it starts at 31.
  // The limit set below is the same 31, since nothing has been tried yet.
  tryStartHand_ = ShownMove() + 1;
  curLiveRoom->Room::StartTry(TryType::None, tryStartHand_, 0);
  _chessBookPlayer->OnStartTry(tryStartHand_);
  _chessBookPlayer->ChangeTryMaxHand(tryStartHand_);
  RefreshBoard(-1, false);
}

void UIGamingLiveView::OnOpenRefBook(const Args& args) {
  const auto variation = Arg<ChangeMapInfo>(args, 0);
  if (!variation.HasMoves() || follower_->IsWaiting()) return;
  _chessBookPlayer->ClickEndTry();
  // The room decides first. Only when it reports that it is trying do handBeforeTry_, the panels
  // and the book player's start change, so a line that finds no place leaves them as they are
  // after ClickEndTry.
  curLiveRoom->Room::StartTry(*variation.branch, variation.branchType);
  if (!curLiveRoom->GetBoardOpStatus().isTrying()) return;  // it starts at no move of this game
  _GamingChat->StopLayout = _GamingChat->IsShown();
  BeforeTry(variation.HasFigures() ? GamingTryGo::Ai : GamingTryGo::Plain);
  if (variation.HasFigures())
    _gamingTry->RefreshKairoVarGraphText(variation.FirstSide(), variation.KaiRorate, variation.KaiRoscore,
                                         false, variation.FirstSide());
  tryStartHand_ = curLiveRoom->GetBoardOpStatus()._startRound;
  _chessBookPlayer->OnStartTry(tryStartHand_);
  ShowTriedLine();
}

void UIGamingLiveView::DoDropPiece(int x, int y, StoneColor color) {
  int taken = 0;
  curLiveRoom->PutStoneLocal(x, y, color, taken);
  ShowTriedLine();
}

void UIGamingLiveView::ShowTriedLine() {
  const int round = curLiveRoom->GetTryChessData().setPieceData().GetViewRound();
  // The limit moves before the shown round, so that the new round is already within range when it
  // is set.
  _chessBookPlayer->ChangeTryMaxHand(round);
  _chessBookPlayer->ChangeTryShowHand(round);
  RefreshBoard();
}

void UIGamingLiveView::OnEndTry() {
  UIBookPlayerViewBase::OnEndTry();
  _gamingTry->SetShown(false);
  ShowPage();
  chessBoard->SetIsTry(false);
  // Has to come before RefreshBoard and ShownMove() below, which are meant to work on the game
  // again and not on the tried line.
  curLiveRoom->EndTry();
  _chessBookPlayer->OnEndTry();
  _chessBookPlayer->SetInitHands();
  _chessBookPlayer->SetSliderValue(true);
  _chessBookPlayer->ChangeSliderValue(handBeforeTry_);
  tryStartHand_ = -1;
  RefreshBoard();
  DoChangeHand(ShownMove() + 1);
}

std::shared_ptr<proto::SetPieceBranch> UIGamingLiveView::GetRefBranch() {
  // Filled by GetResearchBranch. The result is null when no try is running or the room has no
  // branch, so callers must check it.
  int startRound = 0;
  const SetPieceBranchPtr tried = isTry ? curLiveRoom->GetResearchBranch(startRound) : nullptr;
  if (!tried) return nullptr;
  const auto line = std::make_shared<proto::SetPieceBranch>();
  line->set_start_round(startRound);
  line->set_desc(" ");
  line->set_next_stone(static_cast<int>(tried->currStone));
  for (const SetPiecePtr& move : *tried)
    line->add_set_piece(ChessUtil::MakeXYInt(move->x, move->y, static_cast<int>(move->side)));
  return line;
}

// --- Judging ---

QString UIGamingLiveView::ChessId() {
  return Entry().ChessID;
}

// --- Sharing ---

void UIGamingLiveView::InitShareTitleAndUrl(const Args&) {
  if (!IsActiveNow() || !follower_) return;
  const LiveTexts texts(curLiveRoom->Game(), Entry());
  const QString title = texts.ShareTitle(), description = texts.MakePCShareDesc();
  const QString link = texts.H5shareMaker(roomKey, title, description);
  if (AppRoot::IsMobilePlat()) return SharePanel::OpenShareChessBookPanel(title, description, link);
  // This page takes a single text, so title and description are joined as "Title | Description".
  UIManager::Inst().ShowUI(UIType::UIShare, MakeArgs(title + u" | "_s + description, link));
}
