/*
 * Filters the events of the whole window and hides the part when a press lands outside the panel,
 * its opener and the overlays, or when the wheel turns anywhere. The filter follows the item from
 * window to window through itemChange. It never swallows an event, so a closing press still
 * reaches what lies under it; closedAt_, shared by all instances, lets HasClosedBy recognise that
 * press there by its timestamp.
 */
#include "ui/kit/widgets/hide_on_click_outside.h"

#include <QMouseEvent>

#include <algorithm>

HideOnClickOutside::HideOnClickOutside(QQuickItem* parent) : EscapeKey(parent) {
  setEnabled(false);  // without a part it has nothing to close, and leaves the key to the view
  connect(this, &HideOnClickOutside::partChanged, this, [this] { setEnabled(Part() != nullptr); });
  connect(this, &EscapeKey::pressed, this, &HideOnClickOutside::Hide);
}

void HideOnClickOutside::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickItem::itemChange(change, data);
  if (change != ItemSceneChange) return;
  if (watched_) watched_->removeEventFilter(this);
  watched_ = data.window;
  // The window is null when the item leaves its scene; then nothing is watched.
  if (watched_) watched_->installEventFilter(this);
}

static bool Holds(const QQuickItem* item, const QPointF& at) {
  return item && item->isVisible() && item->contains(item->mapFromScene(at));
}

QQuickItem* HideOnClickOutside::OverlayAt(const QQuickWindow* window, const QPointF& at) {
  QQuickItem* above = nullptr;
  for (const QQuickItem* layer : window->contentItem()->childItems())
    if (layer->inherits("QQuickOverlay") && layer->isVisible())
      for (QQuickItem* popup : layer->childItems())
        if (Holds(popup, at)) above = popup;
  return above;
}

bool HideOnClickOutside::HasClosedBy(const QPointerEvent& press) {
  return static_cast<qint64>(press.timestamp()) == closedAt_;
}

// A list that drops down out of the panel belongs to it.
bool HideOnClickOutside::IsOutside(const QPointF& at) const {
  return !Holds(parentItem(), at) && !Holds(Opener(), at) && !OverlayAt(watched_, at);
}

void HideOnClickOutside::Hide() {
  if (Part()) Part()->Hide();
  Q_EMIT pressedOutside();
}

bool HideOnClickOutside::eventFilter(QObject* watched, QEvent* event) {
  if (!isVisible() || !watched_) return false;
  if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin ||
      event->type() == QEvent::TouchUpdate) {  // a second finger
    const bool isMiddle = event->type() == QEvent::MouseButtonPress &&
                          static_cast<QMouseEvent*>(event)->button() == Qt::MiddleButton;
    auto* press = static_cast<QPointerEvent*>(event);
    // A touch update also lists fingers that were already down; only a point pressed just now
    // counts.
    const bool isOutside = std::ranges::any_of(press->points(), [this](const QEventPoint& point) {
      return point.state() == QEventPoint::Pressed && IsOutside(point.position());
    });
    if (isMiddle || !isOutside) return false;
    // Noted before Hide, so that whoever reacts to the hiding can already ask HasClosedBy.
    closedAt_ = static_cast<qint64>(press->timestamp());
    Hide();
  } else if (event->type() == QEvent::Wheel && ScrollWheel()) {
    Hide();
  }
  return false;
}
