#pragma once

#include <QString>

#include <optional>

struct PingReply {
  QString address;
  int roundTripMs = 0, timeToLive = 0, dataBytes = 0;
};

// One ICMP echo; waits for the reply, at most timeoutMs. Nothing when the host is unknown or silent, or the
// system allows no echo without special rights.
std::optional<PingReply> Ping(const QString& host, int timeoutMs);
