#include "ui/kit/lists/ui_loop_view_plus.h"

#include <algorithm>

#include "engine/frame_loop.h"

UILoopViewPlus::UILoopViewPlus(QObject* parent) : UIRows(parent) {
  OnEndReached(this, [this] { Drag(minDrag_); });
  OnPullDown(this, [this] { Drag(maxDrag_); });
}

void UILoopViewPlus::Init(int totalCount, FillAction fill, bool addData) {
  fill_ = std::move(fill);
  FillOnDemand(totalCount, fill_, addData);
  if (!addData && !Empty()) ScrollTo(0, true);
}

void UILoopViewPlus::AddItems(int addCount, FillAction fill) {
  Init(std::max(0, Count() + addCount), fill ? std::move(fill) : fill_, true);
}

void UILoopViewPlus::SetDragDataAction(int dragTime, Action maxDrag, Action minDrag) {
  dragTime_ = std::max(200, dragTime);
  maxDrag_ = std::move(maxDrag);
  minDrag_ = std::move(minDrag);
  SetLoadsMore(minDrag_ != nullptr);
}

void UILoopViewPlus::ResetArrCount(int newArr) {
  SetNumPerColOrRow(std::max(1, newArr));
  if (!Empty()) ScrollTo(0, true);
}

void UILoopViewPlus::Drag(const Action& action) {
  if (!action) return;
  SetLoading(true);
  FrameLoop::Inst().After(
      this, dragTime_ / 1000.0,
      [this, action] {
        SetLoading(false);
        action();
      },
      "drag");
}
