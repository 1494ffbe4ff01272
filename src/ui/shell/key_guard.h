#pragma once

#include <QDeadlineTimer>
#include <QObject>
#include <QPointer>
#include <QQuickWindow>

class QKeyEvent;

// Sees every key before the window delivers it, and lets it go only to what a person can see and use. Qt
// itself leaves the keyboard with a button that was clicked, also once that is hidden or scrolled away, and
// with nobody once a list that dropped down has closed.
//
// What covers a page has the keyboard to itself, and the tab key goes round in it; only who writes on the
// page below may finish. Under the load ring nothing but text can be written. Where a list has put another
// row in the place of the one that was clicked, that is shown before it can be pressed. A key that is pressed
// twice in a row presses only what it pressed first, as a double click does. What another player has just
// asked can't be answered yet.
class KeyGuard : public QObject {
 public:
  explicit KeyGuard(QQuickWindow* window);

  static bool IsWriting(const QQuickItem* item);  // a text editor in sight

 protected:
  bool eventFilter(QObject* window, QEvent* event) override;

 private:
  bool Takes(const QKeyEvent& key);
  void MoveOn(bool forward) const;
  void Follow();
  void HandOver();
  QQuickItem* RoomToEnter() const;

  QQuickWindow* const window_;
  QPointer<QQuickItem> last_;     // who had the keyboard last, in a view
  QPointer<QQuickItem> pointed_;  // who had it when the pointer was used last
  bool byPointer_ = false;        // and no key since
  QPointer<QQuickItem> pressed_;  // by the last key, when that pressed something
  QDeadlineTimer again_;          // and for how long another one is its double
};
