#include "ui/kit/widgets/pressable.h"

#include <QGuiApplication>
#include <QStyleHints>

#include <algorithm>

// Rows that come into sight while a person scrolls surprise nobody.
static bool IsScrolledIn(const QQuickItem* item) {
  while (item && !item->inherits("QQuickFlickable")) item = item->parentItem();
  return item && item->property("moving").toBool();
}

bool Pressable::IsGliding() const {
  return IsScrolledIn(this);
}

void Pressable::Settle() {
  if (isComponentComplete() && isVisible() && !IsScrolledIn(this))
    settled_.setRemainingTime(QGuiApplication::styleHints()->mouseDoubleClickInterval());
}

void Pressable::SetMeaning(const QString& meaning) {
  if (meaning == meaning_) return;
  // A countdown or a price that ticks doesn't change what the press does.
  const auto words = [](QString text) { return text.removeIf([](QChar unit) { return !unit.isLetter(); }); };
  const bool means = words(meaning) != words(meaning_);
  meaning_ = meaning;
  if (means) Settle();
  Q_EMIT meaningChanged();
}

void Pressable::SetBusy(bool busy) {
  if (busy == busy_) return;
  busy_ = busy;
  Settle();  // the answer may be quicker than the second half of a double click
  Q_EMIT busyChanged();
}

void Pressable::componentComplete() {
  QQuickItem::componentComplete();
  Settle();
}

void Pressable::itemChange(ItemChange change, const ItemChangeData& data) {
  if (change == ItemVisibleHasChanged && data.boolValue) Settle();
  if (change == ItemChildAddedChange && data.item->inherits("QQuickMouseArea"))
    data.item->installEventFilter(this);
  QQuickItem::itemChange(change, data);
}

// A mouse area would take the second press for a double click while the finger is still down, and may yet
// scroll; its release would then count for nothing.
bool Pressable::eventFilter(QObject* area, QEvent* event) {
  if (event->type() != QEvent::MouseButtonDblClick) return QQuickItem::eventFilter(area, event);
  event->accept();
  return true;
}
