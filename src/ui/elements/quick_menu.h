#pragma once

#include <QPointF>
#include <QSizeF>

#include <functional>
#include <vector>

#include "ui/kit/controls.h"

// A short list of actions that pops up at a point. The view holds one (UI_PART(QuickMenu, quickMenu)) and its
// template draws it: QuickMenuPanel { part: view.quickMenu; anchors.fill: parent }.
class QuickMenu : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(UIRows* items READ Items CONSTANT)
  UI_VALUE(QPointF, centre, Centre, {})

 public:
  struct QuickMenuItem {
    QString itemName;
    std::function<void()> action;
  };

  explicit QuickMenu(QObject* parent = nullptr);

  // Replaces the entries and shows them; without any it stays as it is, empty. `pos` is a point of the panel,
  // `offset` leads from there to the menu's middle, upwards positive.
  void InitMenuItem(const std::vector<QuickMenuItem>& items, QPointF pos, QPointF offset = {});
  void ShowMenu(QPointF pos, QPointF offset = {});
  Q_INVOKABLE void HideMenu() { Hide(); }
  UIRows* Items() const { return items_; }

  // The middle, moved so that a menu of this size lies inside the bounds; of one too large, the start shows.
  Q_INVOKABLE static QPointF KeepInside(QPointF centre, QSizeF size, QSizeF bounds);

 private:
  UIRows* const items_ = new UIRows(this);
  std::vector<std::function<void()>> actions_;
};
