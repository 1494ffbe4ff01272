#pragma once

#include <QDeadlineTimer>
#include <QPointer>
#include <QQuickItem>

// Sees every press of mouse and finger before the items inside it do, and ends those that were meant for
// something else: what has just appeared or has just changed its meaning takes none for the time of a double
// click, a button whose request is open takes none either, and the second half of a double click goes only
// where the first went.
class PressGuard : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit PressGuard(QQuickItem* parent = nullptr);

  // Whether a press on the item would count now. What lies above it is not asked.
  static bool Takes(const QQuickItem* item);

 protected:
  bool childMouseEventFilter(QQuickItem* item, QEvent* event) override;

 private:
  // The last press that counted.
  struct Press {
    QPointer<QQuickItem> item;
    QPointF place;  // in the window
    QDeadlineTimer again;
  };
  static Press last_;

  bool Counts(QQuickItem* item, const QPointF& place) const;
  quint64 time_ = 0;  // of the event that is being delivered, to one item after the other
  bool refused_ = false;
};
