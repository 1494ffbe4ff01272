/*
 * Keeps the fill function of a list, so that a later change of the row count can fill it again
 * through Init. A pull past an end shows the loading state and runs the action for that end after
 * a delay.
 */
#include "ui/kit/lists/ui_loop_view_plus.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"

UILoopViewPlus::UILoopViewPlus(QObject* parent) : UIRows(parent) {
  OnEndReached(this, [this] { Drag(minDrag_); });
  OnPullDown(this, [this] { Drag(maxDrag_); });
}

void UILoopViewPlus::Init(int totalCount, FillAction fill, bool addData) {
  fill_ = std::move(fill);
  FillOnDemand(totalCount, fill_);
  if (!addData && !Empty()) ScrollTo(0, true);
}

void UILoopViewPlus::AddItems(int addCount, FillAction fill) {
  // The count can't go below zero: 5 rows and -8 give 0. Without a new `fill` the last one is used
  // again.
  Init(std::max(0, Count() + addCount), fill ? std::move(fill) : fill_, true);
}

void UILoopViewPlus::SetTotalCount(int newCount) {
  if (newCount != Count()) Init(newCount, fill_, true);
}

void UILoopViewPlus::MoveContentTo(int index, double time) {
  if (index < 0 || index >= Count()) return Log::Error(u"不存在的Key%1"_s.arg(index));
  ScrollTo(index, true, time);
}

void UILoopViewPlus::SetDragDataAction(int dragTime, Action maxDrag, Action minDrag) {
  dragTime_ = std::max(200, dragTime);
  maxDrag_ = std::move(maxDrag);
  minDrag_ = std::move(minDrag);
  SetRefreshes(maxDrag_ != nullptr);
  SetLoadsMore(minDrag_ != nullptr);
}

void UILoopViewPlus::ResetArrCount(int newArr) {
  SetNumPerColOrRow(std::max(1, newArr));
  if (!Empty()) ScrollTo(0, true);
}

void UILoopViewPlus::Drag(const Action& action) {
  if (!action) return;
  SetLoading(true);
  // The action is captured by value, so the one set at the time of the pull runs even if
  // SetDragDataAction replaces it meanwhile.
  FrameLoop::Inst().After(
      this, dragTime_ / 1000.0,
      [this, action] {
        SetLoading(false);
        action();
      },
      "drag");
}
