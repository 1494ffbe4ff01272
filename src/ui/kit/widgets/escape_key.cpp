/*
 * Offers the key to a tree of items, front to back, until an EscapeKey takes it.
 */
#include "ui/kit/widgets/escape_key.h"

#include <algorithm>

bool EscapeKey::PressWithin(QQuickItem* item) {
  if (!item->isVisible() || !item->isEnabled()) return false;
  QList<QQuickItem*> children = item->childItems();
  // Stable, so that siblings with equal z keep their drawing order.
  std::ranges::stable_sort(children, {}, &QQuickItem::z);
  if (std::any_of(children.rbegin(), children.rend(), PressWithin)) return true;
  auto* key = qobject_cast<EscapeKey*>(item);
  if (key) Q_EMIT key->pressed();
  return key != nullptr;
}
