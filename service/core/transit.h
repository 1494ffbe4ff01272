/*
 * Declares the server for the transit link, which remembers who has registered and signed in on
 * each connection and passes logical messages to handlers by id.
 */
#pragma once

#include <map>
#include <set>

#include "service/core/frame_server.h"
#include "service/handlers.h"

// The old lobby's link: registration, sign-in, then logical messages in an envelope.
class Transit : public FrameServer {
 public:
  explicit Transit(Service& service) : service_(service) {}

  void SetHandler(int logicalId, Service::TransitHandler handler) {
    // A later handler for the same id replaces the earlier one.
    handlers_[logicalId] = std::move(handler);
  }
  void Reply(const TransitCall& call, int logicalId, const QByteArray& body);

 protected:
  void OnFrame(qint64 handle, const NetMessage& frame) override;
  void OnClosed(qint64 handle) override;

 private:
  void LogIn(qint64 handle, const QByteArray& body);
  void SendLogical(qint64 handle, int logicalId, const QByteArray& body);

  Service& service_;
  std::map<int, Service::TransitHandler> handlers_;
  std::map<qint64, qint64> signedIn_;  // connection -> player
  std::set<qint64> registered_;
  // Messages sent so far on all connections; OnFrame() compares it to see whether a handler
  // answered.
  qint64 sent_ = 0;
};
