/*
 * Lends panel_ to another parent and takes it back, with away_ keeping resizes of the empty place
 * from reaching a lent panel.
 */
#include "game_view/frame/movable_panel.h"

void MovablePanel::SetPanel(QQuickItem* panel) {
  panel_ = panel;
  if (panel_) MoveBack();
}

void MovablePanel::MoveTo(QQuickItem* parent, const QRectF& place, double scale, int index) {
  if (!panel_) return;
  away_ = true;
  // Listed before the panel is reparented, so a newcomer does not count itself in index.
  const auto there = parent->childItems();
  panel_->setParentItem(parent);
  if (index >= 0 && index < there.size()) panel_->stackBefore(there[index]);
  panel_->setPosition(place.topLeft());
  panel_->setSize(place.size());
  panel_->setScale(scale);
}

void MovablePanel::MoveBack() {
  away_ = false;
  if (!panel_) return;
  panel_->setParentItem(this);
  panel_->setPosition({});
  // The place may have been resized while the panel was away.
  panel_->setSize(size());
  panel_->setScale(1);
}

void MovablePanel::geometryChange(const QRectF& now, const QRectF& old) {
  QQuickItem::geometryChange(now, old);
  if (panel_ && !away_) panel_->setSize(now.size());
}
