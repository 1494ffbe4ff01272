/*
 * Offers a list of entries, each with an action found by its row. A press hides the menu before
 * running the action, so an action that fills the menu again leaves it open.
 */
#include "ui/elements/quick_menu.h"

#include <algorithm>

#include "engine/literals.h"

QuickMenu::QuickMenu(QObject* parent) : UIPart(parent) {
  Hide();
  items_->OnPress(this, [this](int index, const QString&) {
    const auto action = actions_.at(index);  // it may fill the menu anew
    HideMenu();
    if (action) action();
  });
}

void QuickMenu::InitMenuItem(const std::vector<QuickMenuItem>& items, QPointF pos, QPointF offset) {
  std::vector<QVariantMap> rows;
  // Filled in step with the rows, because a press looks its action up by index.
  actions_.clear();
  for (const QuickMenuItem& item : items) {
    rows.push_back({{u"name"_s, item.itemName}});
    actions_.push_back(item.action);
  }
  items_->Fill(rows);
  if (!items.empty()) ShowMenu(pos, offset);
}

void QuickMenu::ShowMenu(QPointF pos, QPointF offset) {
  SetCentre({pos.x() + offset.x(), pos.y() - offset.y()});
  Show();
}

QPointF QuickMenu::KeepInside(QPointF centre, QSizeF size, QSizeF bounds) {
  const auto keep = [](double middle, double length, double room) {
    // The lower limit is applied last, so a menu longer than the room starts at 0 and overhangs at
    // the far end.
    return std::max(std::min(middle, room - length / 2), length / 2);
  };
  return {keep(centre.x(), size.width(), bounds.width()), keep(centre.y(), size.height(), bounds.height())};
}
