/*
 * Runs a record's hook and then its WriteTo or ReadFrom, and turns a reader's bytes back into
 * values. The reads end in Take, the one place that moves the position; after a first failure
 * nothing more is read.
 */
#include "telemetry/legacy/t_buffer.h"

#include <algorithm>

namespace RALK {

bool TBufferBase::Encode(TBufferWriter* writer) {
  if (!writer) return false;
  BeforeEncode();
  WriteTo(*writer);
  return true;
}

bool TBufferBase::Decode(TBufferReader* reader) {
  if (!reader) return false;
  BeforeDecode();
  ReadFrom(*reader);
  return !reader->Failed();
}

void TBufferReader::Read(bool& value) {
  quint8 byte = value;
  Read(byte);
  value = byte != 0;
}

void TBufferReader::Read(QByteArray& bytes) {
  if (Left() == 0) return;
  const int length = ReadCount();
  bytes = length > 0 ? QByteArray(Take(length), length) : QByteArray();
}

void TBufferReader::Read(QString& text) {
  if (const auto bytes = Next<QByteArray>(); !bytes.isEmpty()) text = QString::fromUtf8(bytes);
}

const char* TBufferReader::Take(qsizetype size) {
  failed_ |= size > Left();
  if (failed_) return nullptr;
  position_ += size;
  return buffer_.constData() + position_ - size;
}

// Whatever is counted takes at least one byte.
int TBufferReader::ReadCount() {
  // A negative count reads as 0 without a failure, while a count of 9 with 5 bytes left behind it
  // fails before any item is read.
  const auto count = Next<qint32>();
  failed_ |= count > Left();
  return failed_ ? 0 : std::max(count, 0);
}

}  // namespace RALK
