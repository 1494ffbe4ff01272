#pragma once

#include <QObject>
#include <QPointer>
#include <QQuickWindow>

class QKeyEvent;

// Sees every key before the window delivers it, and lets it go only to what a person can see and use. Qt
// itself leaves the keyboard with a button that was clicked, also once that is hidden or scrolled away, and
// with nobody once a list that dropped down has closed.
//
// What covers a page has the keyboard to itself, and the tab key goes round in it; only who writes on the
// page below may finish. Under the load ring nothing but text can be written.
class KeyGuard : public QObject {
 public:
  explicit KeyGuard(QQuickWindow* window);

  static bool IsWriting(const QQuickItem* item);  // a text editor in sight

 protected:
  bool eventFilter(QObject* window, QEvent* event) override;

 private:
  bool Takes(const QKeyEvent& key);
  void Follow();
  void HandOver();
  QQuickItem* RoomToEnter() const;
  void Enter(QQuickItem* room) const;

  QQuickWindow* const window_;
  QPointer<QQuickItem> last_;  // who had the keyboard last, in a view
  int tab_ = 0;                // the key that moves the keyboard on, while it is held
};
