#pragma once

#include <QQuickItem>

// Put into something that a person can close, it takes Escape and the phone's back key while it can be seen
// and is enabled. Of several in the view on top the one drawn last gets the key; without any the view's
// OnKeyEsc does. AppPopupFrame's close button has one, and HideOnClickOutside is one.
//   EscapeKey { onPressed: view.btnCancel.Press() }
class EscapeKey : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT

 public:
  using QQuickItem::QQuickItem;
  static bool PressWithin(QQuickItem* item);  // whether one took the key

 Q_SIGNALS:
  void pressed();
};
