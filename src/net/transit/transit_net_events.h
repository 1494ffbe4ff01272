#pragma once

#include <optional>

#include "net/codec/net_message.h"

namespace proto {
class TransitProtocol;
}

// The name of a LegacyVespra::MsgTypeID, or its digits when it has none. Replies of the transit link are sent
// on the event bus under it.
QString MsgTypeName(int id);

// The receiving side of the transit link. Every logical message is offered to the betting handler and then
// sent, as a QByteArray, to the typed handlers that Msgs holds under its name.
class TransitNetEvents {
 public:
  static void Dispatch(const NetMessage& frame);

  // What such a handler reads its bytes with.
  template <class T>
  static std::optional<T> upPack(const QByteArray& body) {
    std::optional<T> message = NetMessage::DecodeProto<T>(body);
    if (!message) LogUnreadable(T());
    return message;
  }

 private:
  static void LogUnreadable(const google::protobuf::MessageLite& wanted);
  static void onReceiveTransitProtocol(const proto::TransitProtocol& envelope);
};
