#include "ui/shell/press_guard.h"

#include <QGuiApplication>
#include <QPointerEvent>
#include <QStyleHints>

#include "ui/kit/widgets/pressable.h"
#include "ui/ui_base.h"

PressGuard::Press PressGuard::last_;

PressGuard::PressGuard(QQuickItem* parent) : QQuickItem(parent) {
  setFiltersChildMouseEvents(true);
}

static bool IsSettled(const QQuickItem* item) {
  for (; item; item = item->parentItem()) {
    if (const auto* button = qobject_cast<const Pressable*>(item); button && !button->Takes()) return false;
    if (const auto* view = qobject_cast<const UIBase*>(item); view && !view->IsSettled()) return false;
  }
  return true;
}

bool PressGuard::Takes(const QQuickItem* item) {
  if (!IsSettled(item)) return false;
  if (last_.again.hasExpired() || !item->contains(item->mapFromScene(last_.place))) return true;
  return last_.item &&
         (last_.item == item || item->isAncestorOf(last_.item) || last_.item->isAncestorOf(item));
}

bool PressGuard::Counts(QQuickItem* item, const QPointF& place) const {
  const bool isSecond =
      !last_.again.hasExpired() &&
      (place - last_.place).manhattanLength() <= QGuiApplication::styleHints()->mouseDoubleClickDistance();
  return IsSettled(item) && (!isSecond || last_.item == item);
}

bool PressGuard::childMouseEventFilter(QQuickItem* item, QEvent* event) {
  if (!event->isPointerEvent()) return false;
  auto* press = static_cast<QPointerEvent*>(event);
  if (!press->isBeginEvent()) return false;
  const QPointF place = press->point(0).scenePosition();
  if (std::exchange(time_, press->timestamp()) != press->timestamp()) {
    refused_ = !Counts(item, place);
    const int again = QGuiApplication::styleHints()->mouseDoubleClickInterval();
    if (!refused_) last_ = {item, place, QDeadlineTimer(again)};
  } else {
    refused_ = refused_ || !IsSettled(item);  // the one above it had no use for the press
  }
  if (refused_) event->accept();
  return refused_;
}
