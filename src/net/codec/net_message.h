#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>

#include <optional>

// One frame of the gateway and the transit link:
//   length (2 bytes, or 7F FF 00 0B and 4 bytes), type (2), flag (1), payload, Adler-32 (4); all big-endian.
// The length counts everything behind it.
class NetMessage {
 public:
  static constexpr int TAG_BIG_MESSAGE = 0x7FFF;          // in the short length: a long one follows
  static constexpr int TAG_MTID_CS_BIGPROTOCOL_MSG = 11;  // stands between the two
  static constexpr int MAX_BUFF_SIZE = 8388608;           // the first length that is refused

  NetMessage() = default;
  explicit NetMessage(int type, QByteArray proto = {}, quint8 flag = 0)
      : type_(static_cast<qint16>(type)), flag_(flag), proto_(std::move(proto)) {}

  int msgTypeID() const { return type_; }
  quint8 flag() const { return flag_; }
  const QByteArray& rawProto() const { return proto_; }
  int MsgLength() const { return static_cast<int>(proto_.size()) + 7; }

  QByteArray toBytes() const;  // the whole frame; empty, and logged, when it is too long

  // Reads an array that holds exactly one short frame, as the native adapter's records carry it. The checksum
  // is not examined there.
  bool extractFromBytes(const QByteArray& bytes);

  // The payload, or any reply's body, as a message. Absent required parts are accepted and an empty body
  // gives an empty message, which is how an unanswered request looks; bytes that are no such message are
  // logged and give nothing.
  template <class T>
  std::optional<T> getProto() const {
    return DecodeProto<T>(proto_);
  }
  template <class T>
  static std::optional<T> DecodeProto(const QByteArray& body) {
    std::optional<T> message(std::in_place);
    if (!Parse(body, &*message)) message.reset();
    return message;
  }
  template <class T>
  static bool DecodeProto(const QByteArray& body, T* message) {
    return Parse(body, message);
  }
  static QByteArray EncodeProto(const google::protobuf::MessageLite& message);

 private:
  friend class NetMessageDecoder;
  static bool Parse(const QByteArray& body, google::protobuf::MessageLite* message);

  qint16 type_ = 0;
  quint8 flag_ = 0;
  QByteArray proto_;
};

// Cuts received bytes into frames. A frame with a wrong checksum is dropped and the next one read; after a
// length that cannot be, nothing in the buffer can be trusted, so all of it goes and the next arrival begins
// a new frame.
class NetMessageDecoder {
 public:
  void Write(QByteArrayView bytes);
  bool Read(NetMessage* message);                           // false: no complete frame is left
  bool ExtractNetMsgFromBytes(NetMessage* message) const {  // the same, but the frame stays
    return NetMessageDecoder(*this).Read(message);
  }
  void Clear();

 private:
  enum class Found { Frame, BadFrame, Incomplete, Invalid };
  Found ReadOne(NetMessage* message);

  QByteArray buffer_;
  qsizetype start_ = 0;  // what lies before it has been read
};
