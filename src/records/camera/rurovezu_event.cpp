/*
 * Hands the library's reports to the handlers of the matching event, and stops exceptions on the
 * way.
 */
#include "records/camera/rurovezu_event.h"

#include <exception>

#include "engine/literals.h"
#include "foundation/log.h"

namespace RURovezuSDK {

void RURovezuEvent::RemoveAll(const QObject* owner) {
  // An event missing from this list would keep the handlers of an owner that is gone.
  for (Event* event : {&FirstDetectSuccessEvent, &ReceivedValidChessBoardEvent, &ReceivedAdjustedQuadPosEvent,
                       &InitializeFailedEvent, &ProcessDetectWarningEvent, &ProcessDetectFailedEvent,
                       &ProcessDetectRequestTimeoutEvent})
    event->Remove(owner);
}

void RURovezuEvent::HandleFirstDetectSuccessNotify(int code, const QString& text) {
  Log::Info(u"HandleFirstDetectSuccessNotify"_s);
  Raise(FirstDetectSuccessEvent, code, text);
}

// A std::exception from a handler is logged and doesn't reach whoever delivered the report.
void RURovezuEvent::Raise(Event& event, int code, const QString& text) {
  try {
    event.Call(code, text);
  } catch (const std::exception& failure) {
    Log::Error(QString::fromUtf8(failure.what()));
  }
}

}  // namespace RURovezuSDK
