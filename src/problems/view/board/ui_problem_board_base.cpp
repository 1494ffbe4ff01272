/*
 * Draws the problem of the current room and keeps the steps that wait for a moment. SetUpBoard()
 * begins a problem: it drops the waiting steps, prepares the board and draws it through
 * RefreshBoard(). Later() hangs its timers on steps_, which lets CancelLater() drop them together
 * and leave the view's other timers alone.
 */
#include "problems/view/board/ui_problem_board_base.h"

#include "board/rooms/room.h"
#include "engine/frame_loop.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

UIProblemBoardBase::UIProblemBoardBase(QQuickItem* parent) : UIGamingViewBase(parent) {
  settingType = SettingType::Lad;
}

QString UIProblemBoardBase::PageName() const {
  return UIPageName::pageLAD;
}

void UIProblemBoardBase::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, PageName());
}

void UIProblemBoardBase::ResetTabName() {
  if (pcPage) pcPage->ResetPageName(PageName());
  ResetMobileName(PageName());
}

void UIProblemBoardBase::SetUpBoard() {
  CancelLater();
  isInit = true;
  chessBoard->InitBoard(ModuleUsage::SiHuoTi, this);
  chessBoard->SetIsTry(false);
  chessBoard->SetBoardCanClick(true);
  RefreshBoard();
}

void UIProblemBoardBase::RefreshBoard(int, bool canPlaySound) {
  Room* room = GetCurRoom();
  if (!room) return;
  const BoardData& board = room->GetCurChessData().boardData();
  chessBoard->RefreshBoard(board.GetCells(), 1, board.CurRound());  // the moves of a problem count from 1
  if (!IsActiveNow() || !canPlaySound) return;
  using Sound = ShareSounds::SoundEffectType;
  const int taken = static_cast<int>(board.GetTakenData().size());
  // Three stones taken play ChiZi with 3; none taken play LuoZi with -1.
  ShareSounds::Inst().PlayGamingSound(taken > 0 ? Sound::ChiZi : Sound::LuoZi, UseSettingMode(),
                                      taken > 0 ? taken : -1);
}

void UIProblemBoardBase::Later(double seconds, std::function<void()> step) {
  FrameLoop::Inst().After(&steps_, seconds, [this, step = std::move(step)] {
    // Asked when the step is due, not when it is given, so a view that ended meanwhile skips it.
    if (IsAlive()) step();
  });
}

void UIProblemBoardBase::CancelLater() {
  FrameLoop::Inst().CancelAll(&steps_);
}
