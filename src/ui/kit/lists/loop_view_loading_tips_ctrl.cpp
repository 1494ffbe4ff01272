/*
 * Turns the pulled distance into a status and starts the load on release; further pulls are
 * ignored until its end is reported.
 */
#include "ui/kit/lists/loop_view_loading_tips_ctrl.h"

#include "engine/frame_loop.h"

void LoopViewLoadingTipsCtrl::Init(LoadAction load, double tipHeight) {
  loadDataFunc_ = std::move(load);
  tipHeight_ = tipHeight;
}

void LoopViewLoadingTipsCtrl::Pull(int direction, double pulled) {
  // A pull during a load must not change its direction or start a second one.
  if (Status() >= LoadingTipStatus::WaitLoad) return;
  SetDirDrag(direction);
  SetStatus(pulled > tipHeight_ ? LoadingTipStatus::WaitRelease : LoadingTipStatus::None);
}

void LoopViewLoadingTipsCtrl::OnEndDrag() {
  if (Status() != LoadingTipStatus::WaitRelease) return;
  // Set before the load runs, because that may report its end before it returns.
  SetStatus(LoadingTipStatus::WaitLoad);
  if (const LoadAction load = loadDataFunc_) load(DirDrag());
}

void LoopViewLoadingTipsCtrl::OnDataSourceLoadMoreFinished(bool isRefresh) {
  if (isRefresh) return ResetLoadingTipStatus();
  SetDirDrag(kLoadMore);
  SetStatus(LoadingTipStatus::NoMoreData);
  FrameLoop::Inst().After(this, 0.2, [this] { ResetLoadingTipStatus(); });
}
