#pragma once

#include <QByteArray>
#include <QString>

#include <functional>

#include "platform/adapter/native_record.h"
#include "platform/adapter/nexa_ids.h"

// What stands behind the adapter's entry points: it keeps a copy of each request, answers it during a later
// UpdateFrame as lobby and game servers would, and performs the relayed web services. The log facade writes
// into it, so nothing here may use that: its lines come out under Qt's category "adapter".
class NexaStandIn {
 public:
  using WebReply = std::function<void(int httpStatus, const QByteArray& body)>;
  using WebExchange =
      std::function<void(const QString& url, const QByteArray& body, bool post, WebReply reply)>;

  // The base of relayed addresses that are only a path.
  static void SetWebHost(const QString& host);
  // In place of the network; none: the network again. The reply may come at once or later, on the main
  // thread.
  static void SetWebExchange(WebExchange exchange);
  // Delivers a notification with the next UpdateFrame; from any thread.
  static void Notify(NEXAMessage::NEXAToVanta id, const NativeRecord& record = NativeRecord());
  static void Notify(int id, const QByteArray& record);
  // Forgets requests, notifications and settings.
  static void Reset();
};
