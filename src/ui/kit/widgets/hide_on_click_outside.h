#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>

#include "ui/kit/ui_part.h"
#include "ui/kit/widgets/escape_key.h"

// Put into a pop-out panel, it hides the panel's part when the pointer is pressed elsewhere, the wheel is
// turned or Escape is pressed.
//   AppPanel { part: view.panelInfo; HideOnClickOutside { part: view.panelInfo; opener: btnInfo } }
class HideOnClickOutside : public EscapeKey {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(UIPart*, part, Part, nullptr)
  UI_VALUE(QQuickItem*, opener, Opener, nullptr)  // shows and hides the panel itself
  UI_VALUE(bool, scrollWheel, ScrollWheel, true)

 public:
  explicit HideOnClickOutside(QQuickItem* parent = nullptr);

  // What lies there above everything else: a list that has dropped down, or what keeps presses from the rest.
  static QQuickItem* OverlayAt(const QQuickWindow* window, const QPointF& at);
  static bool HasClosedBy(const QPointerEvent& press);  // whether the press has closed such a panel

 Q_SIGNALS:
  void pressedOutside();

 protected:
  void itemChange(ItemChange change, const ItemChangeData& data) override;
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  void Hide();
  bool IsOutside(const QPointF& at) const;
  QPointer<QQuickWindow> watched_;
  static inline qint64 closedAt_ = -1;
};
