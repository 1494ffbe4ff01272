/*
 * Shows short notices with pooled items. ShowATip takes an item, fills it through Init and, for a
 * positive time, plans its return to the pool. A tip can also end earlier, by its close event or
 * HideAllTips, so a late timer has to check that the item still serves the same tip. ClearItemInfo
 * ends the countdown and the registration that Init began.
 */
#include "ui/tips/float_on_tips.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"

static const QString kCountDown = u"countDown"_s;

void FloatOnTipItem::Init(int style, const QString& content, int posType, double showSec, bool showTimeAtText,
                          const QString& closeEvent) {
  style_ = style;
  posType_ = posType;
  originContent_ = text_ = content;
  time_ = showSec;
  autoCloseEvent_ = closeEvent;
  if (!autoCloseEvent_.isEmpty()) Msgs::Inst().Reg(autoCloseEvent_, this, &FloatOnTipItem::OnCloseEvent);
  const int seconds = static_cast<int>(showSec);
  // A time of 0.8 is cut to 0 and gets no countdown. With 3 the text starts without a number, and
  // the first tick makes it end in (2).
  if (showTimeAtText && seconds > 0) {
    const auto count = [this] {
      --time_;
      RefreshTimerText();
    };
    FrameLoop::Inst().Every(this, 1, count, kCountDown, seconds);
  }
  emit changed();
}

void FloatOnTipItem::RefreshTimerText() {
  text_ = originContent_ + u"(%1)"_s.arg(qRound(time_));
  emit changed();
}

void FloatOnTipItem::ClearItemInfo() {
  FrameLoop::Inst().Cancel(this, kCountDown);
  backMask = false;
  if (autoCloseEvent_.isEmpty()) return;
  // Needs the event's name, so that the name can be cleared only afterwards.
  Msgs::Inst().UnReg(autoCloseEvent_, this);
  autoCloseEvent_.clear();
}

void FloatOnTipItem::OnCloseEvent(const Args&) {
  SetActive(false);
}

// --- FloatOnTips ---

FloatOnTips::FloatOnTips(QObject* parent)
    : QObject(parent),
      itemPool_(new GameObjectPool(
          u"FloatOnTipItem"_s, [] { return new FloatOnTipItem; }, this)) {
  connect(itemPool_, &GameObjectPool::activeCountChanged, this, &FloatOnTips::maskedChanged);
}

FloatOnTipItem* FloatOnTips::ShowATip(BackStyle style, const QString& content, int posType, double showSec,
                                      bool showTimeAtText, const QString& closeEvent, bool backMask) {
  auto* item = itemPool_->Get<FloatOnTipItem>();
  item->backMask = backMask;
  item->Init(static_cast<int>(style), content, posType, showSec, showTimeAtText, closeEvent);
  // The pool's count may change before backMask is set, so the mask is announced again here.
  emit maskedChanged();
  if (showSec > 0) DelayHide(showSec, item);
  return item;
}

void FloatOnTips::HideAllTips() {
  itemPool_->RecycleAllGo();
}

// ClearItemInfo doesn't cancel this timer, so it can fire after the item was recycled and taken
// again. The use number remembered here tells the two tips apart.
void FloatOnTips::DelayHide(double seconds, FloatOnTipItem* item) {
  FrameLoop::Inst().After(item, seconds, [this, item, use = item->Use()] {
    if (item->Use() == use) itemPool_->RecycleGameObj(item);  // else it shows another tip by now
  });
}

bool FloatOnTips::IsMasked() const {
  const auto& tips = itemPool_->Elements();
  // Recycled items stay in the pool's list, so only active ones count.
  return std::any_of(tips.begin(), tips.end(), [](PoolElement* tip) {
    return tip->IsActive() && static_cast<FloatOnTipItem*>(tip)->backMask;
  });
}
