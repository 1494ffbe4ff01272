#pragma once

#include <QObject>
#include <QPointer>

#include "engine/dispatcher.h"
#include "engine/literals.h"
#include "foundation/log.h"

// What a view is when it takes the events of the things inside it.
struct EventView {
  virtual ~EventView() = default;
  Dispatcher dispatcher;
};

// Sends an event to the nearest EventView above an object, and remembers which that was.
class BubbleEventHelper {
 public:
  static constexpr int LOOP_MAX = 50;

  template <class E>
  void BubbleDispatch(const QObject* trans, E eventType, const QVariant& data = {}) {
    QObject* above = trans->parent();
    for (int i = 0; !eventView_ && above && i < LOOP_MAX; ++i, above = above->parent())
      if (dynamic_cast<EventView*>(above)) eventView_ = above;
    if (auto* view = dynamic_cast<EventView*>(eventView_.data()))
      return view->dispatcher.Dispatch(eventType, data);
    Log::Error(u"BubbleDispatch Failed. EventType:%1"_s.arg(static_cast<qint64>(eventType)));
  }
  void ClearViewCache() { eventView_ = nullptr; }

 private:
  QPointer<QObject> eventView_;
};
