#pragma once

#include <QByteArray>

#include <optional>

#include "net/messages/common.pb.h"

// What a gateway frame carries: the length of the header (2 bytes, big-endian), the header, the body.
struct FgwPacket {
  Common::FGWHead head;
  QByteArray body;

  QByteArray Pack() const;  // empty, and logged, when the header is too long for its length field
  static std::optional<FgwPacket> Unpack(
      const QByteArray& payload);  // nothing, and logged, when it is damaged
};
