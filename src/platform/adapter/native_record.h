#pragma once

#include <QByteArray>
#include <QString>

#include <array>
#include <initializer_list>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

// Records that travel to and from the lobby/game adapter: fields one after another without padding,
// little-endian, arrays inline at their full size. A layout is a table of fields, whose offsets are worked
// out when it is compiled; nexa_records.h holds them all.
enum class NativeKind : uint8_t { Signed, Unsigned, Float, Bytes, Record };

struct NativeType;
struct NativeField {
  std::string_view name;
  NativeKind kind = NativeKind::Signed;
  int width = 0;                // of one element, in bytes
  int elements = 1;             // of an inline array
  std::string_view count = {};  // the field that says how many elements are valid; none: all are
  const NativeType* record = nullptr;
  int offset = 0;
};

struct NativeType {
  std::string_view name;
  int size = 0;
  int fieldCount = 0;
  std::array<NativeField, 20> fields{};

  consteval NativeType(std::string_view name, std::initializer_list<NativeField> list) : name(name) {
    for (NativeField field : list) {
      field.offset = size;
      size += field.width * field.elements;
      fields[fieldCount++] = field;
      if (!field.count.empty() && IndexOf(field.count) < 0) throw "the count stands before its array";
    }
  }
  constexpr int IndexOf(std::string_view field) const {
    for (int i = 0; i < fieldCount; ++i)
      if (fields[i].name == field) return i;
    return -1;
  }
  const NativeField* Find(std::string_view field) const {
    const int index = IndexOf(field);
    return index < 0 ? nullptr : &fields[index];
  }
};

// clang-format off
namespace native_layout {
using Name = std::string_view;
constexpr NativeField Number(NativeKind kind, int width, Name name, int n = 1, Name count = {}) {
  return {name, kind, width, n, count};
}
constexpr NativeField I8(Name name) { return Number(NativeKind::Signed, 1, name); }
constexpr NativeField U8(Name name) { return Number(NativeKind::Unsigned, 1, name); }
constexpr NativeField I16(Name name) { return Number(NativeKind::Signed, 2, name); }
constexpr NativeField I32(Name name) { return Number(NativeKind::Signed, 4, name); }
constexpr NativeField U32(Name name) { return Number(NativeKind::Unsigned, 4, name); }
constexpr NativeField I64(Name name) { return Number(NativeKind::Signed, 8, name); }
constexpr NativeField U64(Name name) { return Number(NativeKind::Unsigned, 8, name); }
constexpr NativeField F32(Name name) { return Number(NativeKind::Float, 4, name); }
constexpr NativeField I16s(Name name, int n, Name count = {}) {
  return Number(NativeKind::Signed, 2, name, n, count);
}
constexpr NativeField I32s(Name name, int n, Name count = {}) {
  return Number(NativeKind::Signed, 4, name, n, count);
}
constexpr NativeField Bytes(Name name, int n, Name count = {}) {
  return {name, NativeKind::Bytes, 1, n, count};
}
constexpr NativeField Parts(Name name, const NativeType& type, int n, Name count = {}) {
  return {name, NativeKind::Record, type.size, n, count, &type};
}
constexpr NativeField Part(Name name, const NativeType& type) { return Parts(name, type, 1); }
// clang-format on
}  // namespace native_layout

// One record. Copies share their bytes until one of them is written to, so it is passed by value also when it
// is a megabyte long. Whatever the record holds, reading stays inside it: a count is taken as 0 to the size
// of its array. A field that the type doesn't have is a mistake of ours: it is reported and reads as 0 or
// empty.
class NativeRecord {
 public:
  explicit NativeRecord(const NativeType& type = kNone);  // all zero
  // Copies a record out of foreign memory; nothing when `length` is less than its type needs.
  static std::optional<NativeRecord> Read(const NativeType& type, const void* data, int length);

  const NativeType& Type() const { return *type_; }
  std::span<const char> Data() const { return {bytes_.constData() + start_, size_t(type_->size)}; }

  int64_t Int(std::string_view field, int index = 0) const;  // an uint64 above the range comes as its bits
  float Float(std::string_view field) const;
  int Count(std::string_view field) const;         // valid elements of an array
  QByteArray Bytes(std::string_view field) const;  // the valid ones
  QString Text(std::string_view field) const;      // UTF-8 up to the first zero byte
  NativeRecord Part(std::string_view field, int index = 0) const;
  std::vector<NativeRecord> Parts(std::string_view field) const;  // the valid ones

  NativeRecord& Set(std::string_view field, int64_t value, int index = 0);
  NativeRecord& SetFloat(std::string_view field, float value);
  // A text needs room for its closing zero byte, bytes don't. What doesn't fit is not written, and the record
  // then refuses to be sent.
  NativeRecord& SetText(std::string_view field, const QString& text);
  NativeRecord& SetBytes(std::string_view field, const QByteArray& bytes);
  NativeRecord& SetPart(std::string_view field, const NativeRecord& part, int index = 0);
  bool IsComplete() const { return complete_; }

 private:
  static const NativeType kNone;
  const NativeField* Find(std::string_view field, NativeKind kind, int index = 0) const;
  const char* At(const NativeField& field, int index) const;
  char* Writable(const NativeField& field, int index);

  const NativeType* type_;
  QByteArray bytes_;
  int start_ = 0;  // a part looks into the bytes of the whole
  bool complete_ = true;
};
