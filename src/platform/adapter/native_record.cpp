/*
 * Reads and writes fields by name in a flat block of bytes, following the field table of a
 * NativeType. Typed access goes through Find, which checks kind and index, then takes its address
 * from At for reading or from Writable for writing. A part shares the byte array of its whole and
 * only shifts start_. Writing to a part cuts its bytes out first and leaves the whole as it was,
 * so a changed part has to be handed back with SetPart.
 */
#include "platform/adapter/native_record.h"

#include <QDebug>

#include <algorithm>
#include <bit>
#include <cstring>

// Has no fields and size 0, so lookups in it fail and read as 0 or empty; Part returns such a
// record when its field is not found.
constexpr NativeType NativeRecord::kNone{"no record", {}};

NativeRecord::NativeRecord(const NativeType& type) : type_(&type), bytes_(type.size, '\0') {}

std::optional<NativeRecord> NativeRecord::Read(const NativeType& type, const void* data, int length) {
  // A longer block is accepted and its tail ignored; null passes only for a type of size 0.
  if (length < type.size || (!data && type.size > 0)) return {};
  NativeRecord record(kNone);
  record.type_ = &type;
  record.bytes_ = QByteArray(static_cast<const char*>(data), type.size);
  return record;
}

const NativeField* NativeRecord::Find(std::string_view name, NativeKind kind, int index) const {
  const NativeField* field = type_->Find(name);
  // Signed asks for either integer kind, which lets Int and Set serve unsigned fields too.
  const bool matches =
      field && (field->kind == kind || (kind == NativeKind::Signed && field->kind == NativeKind::Unsigned));
  if (matches && index >= 0 && index < field->elements) return field;
  qCritical("native record %.*s has no such field: %.*s[%d]", int(type_->name.size()), type_->name.data(),
            int(name.size()), name.data(), index);
  return nullptr;
}

const char* NativeRecord::At(const NativeField& field, int index) const {
  return bytes_.constData() + start_ + field.offset + index * field.width;
}

// The record takes its own bytes out of those of the whole before it changes them.
char* NativeRecord::Writable(const NativeField& field, int index) {
  // A part as large as its whole starts at 0, so equal sizes need no cut; data() then detaches
  // from other copies.
  if (bytes_.size() != type_->size) {
    bytes_ = bytes_.mid(start_, type_->size);
    start_ = 0;
  }
  return bytes_.data() + field.offset + index * field.width;
}

int64_t NativeRecord::Int(std::string_view name, int index) const {
  const NativeField* field = Find(name, NativeKind::Signed, index);
  if (!field) return 0;
  const char* from = At(*field, index);
  uint64_t value = 0;
  // Lowest byte first: 34 12 gives 0x1234. Going through uint8_t keeps a byte above 0x7F from
  // filling the upper bits with ones.
  for (int i = 0; i < field->width; ++i) value |= uint64_t(uint8_t(from[i])) << (8 * i);
  if (field->kind == NativeKind::Unsigned) return int64_t(value);
  // For width 2 this is 48: 0xFFFE moves to the top and comes back as -2.
  const int unused = 64 - 8 * field->width;  // carries the sign up
  return int64_t(value << unused) >> unused;
}

NativeRecord& NativeRecord::Set(std::string_view name, int64_t value, int index) {
  if (const NativeField* field = Find(name, NativeKind::Signed, index)) {
    char* to = Writable(*field, index);
    // Keeps only the low bytes: 300 in a field one byte wide becomes 44.
    for (int i = 0; i < field->width; ++i) to[i] = char(uint64_t(value) >> (8 * i));
  }
  return *this;
}

float NativeRecord::Float(std::string_view name) const {
  static_assert(std::endian::native == std::endian::little);
  float value = 0;
  if (const NativeField* field = Find(name, NativeKind::Float))
    std::memcpy(&value, At(*field, 0), sizeof value);
  return value;
}

NativeRecord& NativeRecord::SetFloat(std::string_view name, float value) {
  if (const NativeField* field = Find(name, NativeKind::Float))
    std::memcpy(Writable(*field, 0), &value, sizeof value);
  return *this;
}

int NativeRecord::Count(std::string_view name) const {
  const NativeField* field = type_->Find(name);
  if (!field) return 0;
  if (field->count.empty()) return field->elements;
  // With 20 elements, a stored 25 gives 20 and a stored -1 gives 0.
  return int(std::clamp<int64_t>(Int(field->count), 0, field->elements));
}

QByteArray NativeRecord::Bytes(std::string_view name) const {
  const NativeField* field = Find(name, NativeKind::Bytes);
  return field ? QByteArray(At(*field, 0), Count(name)) : QByteArray();
}

QString NativeRecord::Text(std::string_view name) const {
  const QByteArray bytes = Bytes(name);
  // The length is bounded by the array, since a full one may have no zero byte.
  return QString::fromUtf8(bytes.constData(), qstrnlen(bytes.constData(), bytes.size()));
}

NativeRecord& NativeRecord::SetBytes(std::string_view name, const QByteArray& bytes) {
  const NativeField* field = Find(name, NativeKind::Bytes);
  if (!field || bytes.size() > field->elements) {
    complete_ = false;
    return *this;
  }
  char* to = Writable(*field, 0);
  // Zeroes the rest, so a shorter value leaves nothing of the old one behind. A count field is not
  // touched; the caller sets it.
  std::fill_n(std::copy(bytes.begin(), bytes.end(), to), field->elements - bytes.size(), '\0');
  return *this;
}

NativeRecord& NativeRecord::SetText(std::string_view name, const QString& text) {
  // The zero byte counts towards the size: 16 elements take at most 15 bytes of UTF-8.
  return SetBytes(name, text.toUtf8().append('\0'));
}

NativeRecord NativeRecord::Part(std::string_view name, int index) const {
  const NativeField* field = Find(name, NativeKind::Record, index);
  if (!field) return NativeRecord(kNone);
  NativeRecord part = *this;
  part.type_ = field->record;
  // Added, not assigned, because this record may itself be a part.
  part.start_ += field->offset + index * field->width;
  return part;
}

std::vector<NativeRecord> NativeRecord::Parts(std::string_view name) const {
  std::vector<NativeRecord> parts;
  for (int i = 0, n = Count(name); i < n; ++i) parts.push_back(Part(name, i));
  return parts;
}

NativeRecord& NativeRecord::SetPart(std::string_view name, const NativeRecord& part, int index) {
  const NativeField* field = Find(name, NativeKind::Record, index);
  // Layouts are compared by address, so an equal table elsewhere does not match.
  if (field && field->record == part.type_) {
    std::ranges::copy(part.Data(), Writable(*field, index));
    // A part that lost a value makes the whole incomplete too.
    complete_ = complete_ && part.complete_;
  }
  return *this;
}
