#pragma once

#include <QDeadlineTimer>
#include <QPointer>
#include <QPointerEvent>
#include <QQuickItem>

#include <utility>
#include <vector>

// Sees every press of mouse and finger before the items inside it do, and ends those that were meant for
// something else: what has just appeared or has just changed its meaning takes none for the time of a double
// click, nor does what has just been uncovered by a press; a button whose request is open takes none either,
// and the second half of a double click goes only where the first went.
class PressGuard : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit PressGuard(QQuickItem* parent = nullptr);

  // Whether a press on the item would count now. What lies above it is not asked.
  static bool Takes(const QQuickItem* item);
  // Of a question over the whole page: a press that was meant for it may be on its way, and nobody has played
  // through it. So the page takes none for the same time as if a press had closed it.
  static void GoneByItself(const QQuickItem* question);
  static QPointF LastPlace() { return last_.place; }  // in the window; a finger moves no pointer

 protected:
  bool childMouseEventFilter(QQuickItem* item, QEvent* event) override;
  bool eventFilter(QObject* object, QEvent* event) override;  // of the root guard

 private:
  // The last press that counted.
  struct Press {
    QPointer<QQuickItem> item;
    QPointF place;  // in the window
    QDeadlineTimer again;
    quint64 time = 0;  // of the device's own clock
    const QInputDevice* device = nullptr;
    std::vector<std::pair<QPointer<QQuickItem>, QRectF>> around;  // it, and what it lies in
    QMetaObject::Connection hidden;
  };
  static Press last_;

  static void Recall(const QPointerEvent& press);
  static void Keep(QQuickItem* item, const QPointF& place, const QPointerEvent& press);
  static QRectF Uncovered();
  static bool HasJustDropped(const QQuickItem* item, const QPointF& place);
  static bool Counts(QQuickItem* item, const QPointF& place);
  static inline quint64 time_ = 0;  // of the event that is being delivered, to one item after the other
  static inline QPointer<QQuickItem> refused_;
};
