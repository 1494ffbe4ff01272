/*
 * Offers one list of handlers for each kind of report, shared through the singleton. Whoever
 * receives a report calls the matching Handle method, which passes code and text through Raise to
 * the handlers. Listeners add themselves to the events they need and leave them all with
 * RemoveAll.
 */
#pragma once

#include <QString>

#include "engine/handler_list.h"
#include "engine/singleton.h"

namespace RURovezuSDK {

// What the board-recognition library reports, on the main thread:
//   RURovezuEvent::Inst().ProcessDetectFailedEvent.Add(this, {}, [this](int code, const QString& text) { …
//   }); RURovezuEvent::Inst().RemoveAll(this);
class RURovezuEvent : public SingletonBase<RURovezuEvent> {
 public:
  using Event = HandlerList<int, const QString&>;

  Event FirstDetectSuccessEvent;
  Event ReceivedValidChessBoardEvent;  // the text is a RURovezuMoveEntity
  Event ReceivedAdjustedQuadPosEvent;  // the text is a RURovezuQuadEntity
  Event InitializeFailedEvent;
  Event ProcessDetectWarningEvent;
  Event ProcessDetectFailedEvent;
  Event ProcessDetectRequestTimeoutEvent;

  // To be called before the owner is destroyed, as handlers usually capture it. One call covers
  // all events, including those it never joined.
  void RemoveAll(const QObject* owner);

  // Logs the report before raising it; the others raise theirs directly.
  void HandleFirstDetectSuccessNotify(int code, const QString& text);
  void HandleReceivedValidChessBoardNotify(int code, const QString& text) {
    Raise(ReceivedValidChessBoardEvent, code, text);
  }
  void HandleReceivedAdjustedQuadPosNotify(int code, const QString& text) {
    Raise(ReceivedAdjustedQuadPosEvent, code, text);
  }
  void HandleInitializeFailedNotify(int code, const QString& text) {
    Raise(InitializeFailedEvent, code, text);
  }
  void HandleProcessDetectWarningNotify(int code, const QString& text) {
    Raise(ProcessDetectWarningEvent, code, text);
  }
  void HandleProcessDetectFailedNotify(int code, const QString& text) {
    Raise(ProcessDetectFailedEvent, code, text);
  }
  void HandleProcessDetectRequestTimeoutNotify(int code, const QString& text) {
    Raise(ProcessDetectRequestTimeoutEvent, code, text);
  }

 private:
  // Common to all the Handle methods, so that failures in handlers are treated alike.
  static void Raise(Event& event, int code, const QString& text);
};

}  // namespace RURovezuSDK
