#include "ui/shell/press_guard.h"

#include <QGuiApplication>
#include <QPointerEvent>
#include <QStyleHints>

#include "ui/kit/widgets/hide_on_click_outside.h"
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

static QDeadlineTimer DoubleClick() {
  return QDeadlineTimer(QGuiApplication::styleHints()->mouseDoubleClickInterval());
}

static QRectF PlaceOf(const QQuickItem* item) {
  return item->mapRectToScene(item->boundingRect());
}

// What the last press uncovered is drawn first, and the next press may have waited for that.
void PressGuard::Recall(const QPointerEvent& press) {
  const quint64 interval = QGuiApplication::styleHints()->mouseDoubleClickInterval();
  const bool isSoon = press.device() == last_.device && press.timestamp() - last_.time < interval;
  if (isSoon && last_.again.hasExpired()) last_.again.setRemainingTime(10);
}

void PressGuard::Keep(QQuickItem* item, const QPointF& place, const QPointerEvent& press) {
  constexpr double kSlip = 15;
  disconnect(last_.hidden);
  last_ = {item, place, DoubleClick(), press.timestamp(), press.device(), {}, {}};
  for (QQuickItem* part = item; part; part = part->parentItem())
    last_.around.emplace_back(part, PlaceOf(part).marginsAdded({kSlip, kSlip, kSlip, kSlip}));
  // It may go only when it is let go, or with the answer to it.
  last_.hidden = connect(item, &QQuickItem::visibleChanged, [] { last_.again = DoubleClick(); });
}

// The place of what has gone since it was pressed: a button, or the whole panel or popup that it lay in. What
// comes and goes by itself uncovers nothing here, so nobody has to wait for it; but see GoneByItself.
QRectF PressGuard::Uncovered() {
  QRectF place;
  if (!last_.again.hasExpired())
    for (const auto& [part, covered] : last_.around)
      if (!part || !part->isVisible()) place = covered;
  return place;
}

void PressGuard::GoneByItself(const QQuickItem* question) {
  disconnect(last_.hidden);
  last_.again = DoubleClick();
  last_.around = {{nullptr, PlaceOf(question)}};
}

// Whether it belongs to a list that has dropped down since the last press, and the place to what was pressed.
bool PressGuard::HasJustDropped(const QQuickItem* item, const QPointF& place) {
  while (item && !item->inherits("QQuickOverlay")) item = item->parentItem();
  return item && !last_.again.hasExpired() && !item->isAncestorOf(last_.item) &&
         last_.around.front().second.contains(place);
}

bool PressGuard::Takes(const QQuickItem* item) {
  const QRectF place = PlaceOf(item);
  if (!IsSettled(item) || HasJustDropped(item, place.center()) || Uncovered().intersects(place)) return false;
  if (last_.again.hasExpired() || !item->contains(item->mapFromScene(last_.place))) return true;
  return last_.item &&
         (last_.item == item || item->isAncestorOf(last_.item) || last_.item->isAncestorOf(item));
}

bool PressGuard::Counts(QQuickItem* item, const QPointF& place) {
  const bool isSecond =
      !last_.again.hasExpired() &&
      (place - last_.place).manhattanLength() <= QGuiApplication::styleHints()->mouseDoubleClickDistance();
  return IsSettled(item) && !Uncovered().contains(place) && (!isSecond || last_.item == item);
}

bool PressGuard::childMouseEventFilter(QQuickItem* item, QEvent* event) {
  if (!event->isPointerEvent() || dynamic_cast<QHoverEvent*>(event)) return false;
  auto* press = static_cast<QPointerEvent*>(event);
  // Qt lets the item have what follows a press, also one that was ended here.
  if (!press->isBeginEvent()) return item == refused_;
  const QPointF place = press->point(0).scenePosition();
  if (press->timestamp() != time_) Recall(*press);
  const bool isNew = std::exchange(time_, press->timestamp()) != press->timestamp();
  if (HideOnClickOutside::HasClosedBy(*press) && item->inherits("ChessBoardItem")) {
    // Who presses the board beside a small panel wants that closed, and no stone; nor by a second click.
    Keep(item, place, *press);
    last_.around = {{nullptr, PlaceOf(item)}};
    refused_ = item;
  } else if (isNew) {
    refused_ = Counts(item, place) ? nullptr : item;
    if (!refused_) Keep(item, place, *press);
  } else if (refused_ || !IsSettled(item)) {  // the one above it had no use for the press
    refused_ = item;
  }
  if (refused_) event->accept();
  return refused_;
}

// A list that drops down lies in the window's overlay, outside of every guard. It has the same rules.
bool PressGuard::eventFilter(QObject* object, QEvent* event) {
  if (object != window() || !event->isPointerEvent() || event->type() == QEvent::Wheel) return false;
  auto* press = static_cast<QPointerEvent*>(event);
  if (!press->isBeginEvent()) return false;
  const QPointF place = press->point(0).position();
  Recall(*press);
  QQuickItem* above = HideOnClickOutside::OverlayAt(window(), place);
  if (!above) return false;
  if (HasJustDropped(above, place)) {
    event->accept();
    return true;
  }
  Keep(above, place, *press);
  last_.around.resize(1);  // the layer around it covers the window
  return false;
}
