/*
 * Gives the ring one time limit and one action; the timer runs the action, while HideLoadRing
 * drops it.
 */
#include "ui/tips/common_load_ring.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"

static const QString kWait = u"wait"_s;

void CommonLoadRing::ShowLoadRing(double maxTime, std::function<void()> act) {
  ringHideAct_ = std::move(act);
  const auto timeUp = [this] {
    // Taken out first, since HideLoadRing empties ringHideAct_. Run last, it can show the ring
    // again.
    const auto action = std::exchange(ringHideAct_, {});
    HideLoadRing();
    if (action) action();
  };
  FrameLoop::Inst().After(this, maxTime, timeUp, kWait);
  if (std::exchange(shown_, true)) return;
  emit shownChanged();
}

void CommonLoadRing::HideLoadRing() {
  FrameLoop::Inst().Cancel(this, kWait);
  ringHideAct_ = {};
  if (!std::exchange(shown_, false)) return;
  emit shownChanged();
}
