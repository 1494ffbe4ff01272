/*
 * Writes and reads the gateway's frames and the protobuf messages inside them. Outgoing,
 * EncodeProto() makes the payload and toBytes() wraps it in length, type, flag and checksum.
 * Incoming, the decoder gathers bytes with Write(), and Read() takes one frame at a time, skipping
 * damaged ones. The decoder moves an offset over what it has read and frees that space only at the
 * next Write().
 */
#include "net/codec/net_message.h"

#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>
#include <QDebug>
#include <QtEndian>

#include "net/codec/adler_checksum.h"

namespace {

constexpr int kTypeAndFlag = 3, kChecksum = 4, kSmallest = kTypeAndFlag + kChecksum;

quint32 Checksum(QByteArrayView bytes) {
  AdlerChecksum sum;
  sum.MakeForBuff(bytes);
  return sum.ChecksumValue();
}

}  // namespace

QByteArray NetMessage::toBytes() const {
  const qsizetype length = proto_.size() + kSmallest;
  if (length >= MAX_BUFF_SIZE) {
    qCritical("send message length(%lld) is exceed MAX_BUFF_SIZE(%d)", static_cast<long long>(length),
              MAX_BUFF_SIZE);
    return {};
  }
  // 0x7FFF itself must already take the long form, since in the short field it is the marker. So
  // 32766, a payload of 32759 bytes, is the last short length.
  const bool big = length >= TAG_BIG_MESSAGE;
  const int header = big ? 8 : 2;
  QByteArray bytes(header + length, Qt::Uninitialized);
  char* out = bytes.data();
  if (big) {
    qToBigEndian<quint16>(TAG_BIG_MESSAGE, out);
    qToBigEndian<quint16>(TAG_MTID_CS_BIGPROTOCOL_MSG, out + 2);
    qToBigEndian<quint32>(static_cast<quint32>(length), out + 4);
  } else {
    qToBigEndian<quint16>(static_cast<quint16>(length), out);
  }
  char* body = out + header;
  qToBigEndian<qint16>(type_, body);
  body[2] = static_cast<char>(flag_);
  if (!proto_.isEmpty()) memcpy(body + kTypeAndFlag, proto_.constData(), static_cast<size_t>(proto_.size()));
  // Written last because it covers type, flag and payload; the length in front isn't covered.
  qToBigEndian<quint32>(Checksum({body, length - kChecksum}), body + length - kChecksum);
  return bytes;
}

bool NetMessage::extractFromBytes(const QByteArray& bytes) {
  if (bytes.size() < 2 + kSmallest) return false;
  const int length = qFromBigEndian<qint16>(bytes.constData());
  if (length < kSmallest || length > bytes.size() - 2) return false;
  type_ = qFromBigEndian<qint16>(bytes.constData() + 2);
  flag_ = static_cast<quint8>(bytes[4]);
  // The payload's size comes from the array, not from the length field, so the array must end with
  // the frame: 11 bytes give 11 - 2 - 7 = 2 bytes of payload.
  proto_ = bytes.mid(5, bytes.size() - 2 - kSmallest);
  return true;
}

bool NetMessage::Parse(const QByteArray& body, google::protobuf::MessageLite* message) {
  if (message->ParsePartialFromArray(body.constData(), static_cast<int>(body.size()))) return true;
  qCritical("DecodeProto error\n%s, %lld bytes", message->GetTypeName().c_str(),
            static_cast<long long>(body.size()));
  // A failed parse can leave some fields filled, and the message may be the caller's own.
  message->Clear();
  return false;
}

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

std::string ValueOf(const Message& message, const FieldDescriptor* field) {
  std::string text;
  // The index -1 stands for a field that isn't repeated. As text, values of every field type can
  // be compared in the same way.
  google::protobuf::TextFormat::PrintFieldValueToString(message, field, -1, &text);
  return text;
}

// Only numbers and flags; a text or message that was never set isn't sent.
void SetToZero(Message* message, const FieldDescriptor* field) {
  const auto* fields = message->GetReflection();
  switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
      return fields->SetInt32(message, field, 0);
    case FieldDescriptor::CPPTYPE_INT64:
      return fields->SetInt64(message, field, 0);
    case FieldDescriptor::CPPTYPE_UINT32:
      return fields->SetUInt32(message, field, 0);
    case FieldDescriptor::CPPTYPE_UINT64:
      return fields->SetUInt64(message, field, 0);
    case FieldDescriptor::CPPTYPE_DOUBLE:
      return fields->SetDouble(message, field, 0);
    case FieldDescriptor::CPPTYPE_FLOAT:
      return fields->SetFloat(message, field, 0);
    case FieldDescriptor::CPPTYPE_BOOL:
      return fields->SetBool(message, field, false);
    case FieldDescriptor::CPPTYPE_ENUM:
      return fields->SetEnumValue(message, field, 0);
    default:
      return;
  }
}

// As the other clients write it: a required number is there even when nobody set it, or the peer would refuse
// the message; an optional one that equals its declared default isn't.
void Complete(Message* message) {
  const auto* type = message->GetDescriptor();
  const auto* fields = message->GetReflection();
  for (int i = 0; i < type->field_count(); ++i) {
    const FieldDescriptor* field = type->field(i);
    if (field->is_repeated()) {
      // Plain repeated values are neither required nor have a default; only repeated messages need
      // a visit.
      if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
      for (int n = 0; n < fields->FieldSize(*message, field); ++n)
        Complete(fields->MutableRepeatedMessage(message, field, n));
    } else if (!fields->HasField(*message, field)) {
      if (field->is_required()) SetToZero(message, field);
    } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
      Complete(fields->MutableMessage(message, field));
    } else if (field->is_optional() && field->has_default_value()) {
      // An untouched message of the same type yields the declared default. If that is 5 and the
      // field was set to 5, the field is cleared, and a reader gets 5 all the same. An optional 0
      // without a declared default stays and is sent.
      const std::unique_ptr<Message> fresh(message->New());
      if (ValueOf(*message, field) == ValueOf(*fresh, field)) fields->ClearField(message, field);
    }
  }
}

}  // namespace

QByteArray NetMessage::EncodeProto(const google::protobuf::MessageLite& given) {
  // Complete() changes the message, so it works on a copy and the caller's stays as it was. A lite
  // message has no reflection and is written as it is.
  const std::unique_ptr<google::protobuf::MessageLite> copy(given.New());
  copy->CheckTypeAndMergeFrom(given);
  if (auto* whole = dynamic_cast<Message*>(copy.get())) Complete(whole);
  const auto& message = *copy;
  // ByteSizeLong() also stores the sizes that the serializing call below relies on, so it has to
  // run first.
  QByteArray bytes(static_cast<qsizetype>(message.ByteSizeLong()), Qt::Uninitialized);
  message.SerializeWithCachedSizesToArray(reinterpret_cast<quint8*>(bytes.data()));
  return bytes;
}

void NetMessageDecoder::Write(QByteArrayView bytes) {
  // Drops what was read in one go per arrival; doing it after each frame would move the rest of
  // the buffer every time.
  if (start_) buffer_.remove(0, std::exchange(start_, 0));
  buffer_.append(bytes);
}

void NetMessageDecoder::Clear() {
  buffer_.clear();
  start_ = 0;
}

bool NetMessageDecoder::Read(NetMessage* message) {
  for (;;) {
    switch (ReadOne(message)) {
      case Found::Frame:
        return true;
      case Found::BadFrame:
        // ReadOne() has already stepped over the bad frame, so the next turn starts at the one
        // behind it and the loop comes to an end.
        break;
      case Found::Incomplete:
        return false;
      case Found::Invalid:
        qCritical("bytes is invalid, discard whole");
        Clear();
        return false;
    }
  }
}

NetMessageDecoder::Found NetMessageDecoder::ReadOne(NetMessage* message) {
  const char* in = buffer_.constData() + start_;
  const qsizetype have = buffer_.size() - start_;
  if (have < 2) return Found::Incomplete;
  qint32 length = qFromBigEndian<qint16>(in);  // signed: from 8000 on it is invalid
  int header = 2;
  if (length == NetMessage::TAG_BIG_MESSAGE) {
    if (have < 4) return Found::Incomplete;
    // Checked as soon as 4 bytes are there, so a wrong marker is refused without waiting for the
    // long length.
    if (qFromBigEndian<qint16>(in + 2) != NetMessage::TAG_MTID_CS_BIGPROTOCOL_MSG) return Found::Invalid;
    if (have < 8) return Found::Incomplete;
    length = qFromBigEndian<qint32>(in + 4);
    header = 8;
  }
  // Has to come before the wait for the rest: a negative length would pass that test, and a huge
  // one would keep the decoder waiting for bytes.
  if (length < kSmallest || length >= NetMessage::MAX_BUFF_SIZE) return Found::Invalid;
  if (have < header + length) return Found::Incomplete;

  const char* body = in + header;
  // Moves on before the checksum is compared, so that a bad frame is consumed too. With a short
  // length of 9, start_ advances by 11, the checksum covers 5 bytes and the payload has 2.
  start_ += header + length;
  const int covered = length - kChecksum;
  if (Checksum({body, covered}) != qFromBigEndian<quint32>(body + covered)) return Found::BadFrame;
  message->type_ = qFromBigEndian<qint16>(body);
  message->flag_ = static_cast<quint8>(body[2]);
  // Copies the bytes, so the message stays valid when the buffer changes.
  message->proto_ = QByteArray(body + kTypeAndFlag, length - kSmallest);
  return Found::Frame;
}
