#include "ui/shell/key_guard.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QQuickItem>
#include <QStyleHints>

#include <algorithm>

#include "ui/ui_manager.h"

namespace {

bool IsEditor(const QQuickItem* item) {
  return item && (item->inherits("QQuickTextInput") || item->inherits("QQuickTextEdit"));
}

QQuickItem* ListOf(const QQuickItem* row) {
  QQuickItem* list = row->parentItem() ? row->parentItem()->parentItem() : nullptr;
  return list && list->inherits("QQuickItemView") ? list : nullptr;
}

// The row that it lies in, or is.
QQuickItem* RowOf(QQuickItem* item) {
  while (item && !ListOf(item)) item = item->parentItem();
  return item;
}

// A list keeps the items of rows that have gone, to use them again; but its current row is itself also out of
// sight.
bool IsInKeptRow(QQuickItem* item) {
  QQuickItem* row = RowOf(item);
  const QVariant index = row ? row->property("index") : QVariant();
  if (!index.isValid() || ListOf(row)->property("currentItem").value<QQuickItem*>() == row) return false;
  QQuickItem* shown = nullptr;
  QMetaObject::invokeMethod(ListOf(row), "itemAtIndex", Q_RETURN_ARG(QQuickItem*, shown),
                            Q_ARG(int, index.toInt()));
  return shown != row;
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
  const QEvent::Type type = event->type();
  if (type == QEvent::MouseButtonRelease || type == QEvent::TouchEnd) {
    pointed_ = window_->activeFocusItem();
    byPointer_ = true;
    again_ = {};
  }
  if (type != QEvent::KeyPress && type != QEvent::KeyRelease) return false;
  return !Takes(*static_cast<QKeyEvent*>(event));
}

bool KeyGuard::Takes(const QKeyEvent& key) {
  const bool isPress = key.type() == QEvent::KeyPress;
  const bool isFirst = isPress && std::exchange(byPointer_, false);
  HandOver();
  const bool isWriting = IsWriting(window_->activeFocusItem());
  if (!isWriting && UIManager::Inst().LoadRing()->IsShown()) return false;
  const bool isTab = (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab) &&
                     !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
  const bool isInView = UIManager::Inst().Root()->isAncestorOf(window_->activeFocusItem());
  if (isPress && isTab && isInView) {
    again_ = {};
    MoveOn(key.key() == Qt::Key_Tab && !(key.modifiers() & Qt::ShiftModifier));
    return false;
  }
  if (QQuickItem* room = isWriting ? nullptr : RoomToEnter()) room->forceActiveFocus();
  QQuickItem* focused = window_->activeFocusItem();
  const bool presses =
      key.key() == Qt::Key_Space || key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
  const QDeadlineTimer again(QGuiApplication::styleHints()->mouseDoubleClickInterval());
  if (!isPress && presses && pressed_ && pressed_ == focused) again_ = again;
  if (!focused || !isPress) return true;
  if (isWriting || !presses) again_ = {}, pressed_ = nullptr;
  if (isWriting) {
    if (!key.text().isEmpty()) BringIntoSight(focused);
    return true;
  }
  // The list chose another row, when the one that was clicked had gone: it is shown first.
  const bool isNews = isFirst && isInView && focused != pointed_ && RowOf(window_->activeFocusItem());
  if (!presses) return true;
  if (!again_.hasExpired() && pressed_ != focused) return false;
  if (const UIBase* view = UIManager::Inst().InFront(); view && view->IsSurprise()) return false;
  pressed_ = focused;
  again_ = again;
  return !(key.isAutoRepeat() || BringIntoSight(focused) || isNews);
}

// To the next that can be seen and used, and lies in the same room.
void KeyGuard::MoveOn(bool forward) const {
  constexpr int kLongestWay = 5000;
  UIBase* view = UIManager::Inst().InFront();
  const QQuickItem* room = view ? view->KeyRoom() : nullptr;
  QQuickItem* next = window_->activeFocusItem();
  for (int i = 0; next && i < kLongestWay; ++i) {
    next = next->nextItemInFocusChain(forward);
    if (!next || !IsUsable(next) || (room && !room->isAncestorOf(next))) continue;
    next->forceActiveFocus(forward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return static_cast<void>(BringIntoSight(window_->activeFocusItem()));
  }
}

void KeyGuard::Follow() {
  HandOver();
  if (QQuickItem* room = RoomToEnter()) room->forceActiveFocus();
  QQuickItem* focused = window_->activeFocusItem();
  if (!focused || !UIManager::Inst().Root()->isAncestorOf(focused)) return;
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

// What the keyboard belongs in, when it is outside of that. It has the keyboard back as it was, with the
// field or the button that was in use.
QQuickItem* KeyGuard::RoomToEnter() const {
  const QQuickItem* focused = window_->activeFocusItem();
  UIBase* view = UIManager::Inst().InFront();
  QQuickItem* room = view ? view->KeyRoom() : nullptr;
  if (!room || !UIManager::Inst().Root()->isAncestorOf(focused)) return nullptr;
  return room == focused || room->isAncestorOf(focused) ? nullptr : room;
}
