#include "ui/shell/key_guard.h"

#include <QKeyEvent>
#include <QQuickItem>

#include <algorithm>

#include "ui/ui_manager.h"

namespace {

bool IsEditor(const QQuickItem* item) {
  return item && (item->inherits("QQuickTextInput") || item->inherits("QQuickTextEdit"));
}

// A list keeps the items of rows that have gone, to use them again.
bool IsInKeptRow(QQuickItem* item) {
  for (QQuickItem* row = item; row && row->parentItem(); row = row->parentItem()) {
    QQuickItem* list = row->parentItem()->parentItem();
    const QVariant index = row->property("index");
    if (!list || !list->inherits("QQuickItemView") || !index.isValid()) continue;
    QQuickItem* shown = nullptr;
    QMetaObject::invokeMethod(list, "itemAtIndex", Q_RETURN_ARG(QQuickItem*, shown),
                              Q_ARG(int, index.toInt()));
    return shown != row;
  }
  return false;
}

bool IsUsable(QQuickItem* item) {
  return item->isVisible() && item->isEnabled() && !IsInKeptRow(item);
}

// Scrolls as little as it takes. True when nothing of it was in sight before.
bool BringIntoSight(const QQuickItem* item) {
  constexpr double kAir = 8;
  bool wasAway = false;
  for (QQuickItem* area = item->parentItem(); area; area = area->parentItem()) {
    if (!area->inherits("QQuickFlickable")) continue;
    const QRectF place = item->mapRectToItem(area, item->boundingRect());
    wasAway |= !place.intersects(area->boundingRect());
    const auto scroll = [area](const char* position, const char* origin, const char* content, double from,
                               double to, double length) {
      const double before = from - kAir, after = to + kAir - length;
      const double way = before < 0  ? std::max(before, std::min(after, 0.0))
                         : after > 0 ? std::min(before, after)
                                     : 0;
      if (way == 0) return;
      const double first = area->property(origin).toDouble();
      const double last = std::max(first, first + area->property(content).toDouble() - length);
      area->setProperty(position, std::clamp(area->property(position).toDouble() + way, first, last));
    };
    scroll("contentX", "originX", "contentWidth", place.left(), place.right(), area->width());
    scroll("contentY", "originY", "contentHeight", place.top(), place.bottom(), area->height());
  }
  return wasAway;
}

}  // namespace

KeyGuard::KeyGuard(QQuickWindow* window) : QObject(window), window_(window) {
  window->installEventFilter(this);
  // Not from within: the input method hears of a change only after this signal, and would keep to the older
  // one.
  connect(window, &QQuickWindow::activeFocusItemChanged, this, &KeyGuard::Follow, Qt::QueuedConnection);
}

bool KeyGuard::IsWriting(const QQuickItem* item) {
  return IsEditor(item) && item->isVisible();
}

bool KeyGuard::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::KeyPress && event->type() != QEvent::KeyRelease) return false;
  return !Takes(*static_cast<QKeyEvent*>(event));
}

bool KeyGuard::Takes(const QKeyEvent& key) {
  const bool isPress = key.type() == QEvent::KeyPress;
  tab_ = isPress && (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab) ? key.key() : 0;
  HandOver();
  const bool isWriting = IsWriting(window_->activeFocusItem());
  if (!isWriting && UIManager::Inst().LoadRing()->IsShown()) return false;
  if (QQuickItem* room = tab_ || !isWriting ? RoomToEnter() : nullptr) {
    Enter(room);
    if (tab_) return false;
  }
  const QQuickItem* focused = window_->activeFocusItem();
  if (!focused || !isPress) return true;
  if (isWriting) {
    if (!key.text().isEmpty()) BringIntoSight(focused);
    return true;
  }
  const bool presses =
      key.key() == Qt::Key_Space || key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
  return !presses || !(key.isAutoRepeat() || BringIntoSight(focused));
}

void KeyGuard::Follow() {
  HandOver();
  if (QQuickItem* room = RoomToEnter()) Enter(room);
  QQuickItem* focused = window_->activeFocusItem();
  if (!focused || !UIManager::Inst().Root()->isAncestorOf(focused)) return;
  if (tab_) BringIntoSight(focused);
  if (last_ == focused) return;
  if (last_) disconnect(last_, nullptr, this, nullptr);
  last_ = focused;
  // An input method writes without a key that could be seen here.
  connect(focused, &QQuickItem::visibleChanged, this, &KeyGuard::HandOver, Qt::QueuedConnection);
}

// From what can't be used to the next around it that can.
void KeyGuard::HandOver() {
  if (!window_->isActive()) return;
  constexpr int kDeep = 8;  // what gets it may have had something hidden in use, too
  for (int i = 0; i < kDeep; ++i) {
    QQuickItem* focused = window_->activeFocusItem();
    const bool isNobody = !focused || focused == window_->contentItem();
    if (!isNobody && IsUsable(focused)) return;
    QQuickItem* next = isNobody ? last_.data() : focused;
    while (next && !IsUsable(next)) next = next->parentItem();
    if (!isNobody || next != last_)
      while (next && !next->isFocusScope()) next = next->parentItem();
    if (!next || !UIManager::Inst().Root()->isAncestorOf(next)) next = UIManager::Inst().InFront();
    if (!next) return;
    if (QQuickItem* inner = next->scopedFocusItem(); inner && !IsUsable(inner)) inner->setFocus(false);
    next->forceActiveFocus();
  }
}

// What the keyboard belongs in, when it is outside of that.
QQuickItem* KeyGuard::RoomToEnter() const {
  const QQuickItem* focused = window_->activeFocusItem();
  UIBase* view = UIManager::Inst().InFront();
  QQuickItem* room = view ? view->KeyRoom() : nullptr;
  if (!room || !UIManager::Inst().Root()->isAncestorOf(focused)) return nullptr;
  return room == focused || room->isAncestorOf(focused) ? nullptr : room;
}

// Without the tab key it has the keyboard back as it was, with the field or the button that was in use.
void KeyGuard::Enter(QQuickItem* room) const {
  QQuickItem* first = tab_ != 0 ? room->nextItemInFocusChain() : nullptr;
  if (!first || !room->isAncestorOf(first)) return room->forceActiveFocus();
  QQuickItem* last = first;
  for (QQuickItem* next = first; room->isAncestorOf(next);) {
    last = next;
    next = next->nextItemInFocusChain();
    if (next == first) break;
  }
  (tab_ == Qt::Key_Tab ? first : last)->forceActiveFocus(Qt::TabFocusReason);
}
