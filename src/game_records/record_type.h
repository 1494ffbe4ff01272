#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string_view>

// The schema of the game server's records: a record is a table of fields in wire order, a union a table of
// members by selector. Everything that a record can do follows from its table (record.h); game_messages.h
// holds them all.
enum class Wire : uint8_t {
  Int8,
  UInt8,
  Int16,
  UInt16,
  Int32,
  UInt32,
  Int64,
  UInt64,
  Float,
  Text,
  Record,
  Union
};
enum class Extent : uint8_t {
  One,
  Fixed,    // always `bound` elements
  Counted,  // as many as the field before says, at most `bound`
};
enum class Dump : uint8_t { Usual, Hex, Hidden };

struct RecordType;
struct UnionType;
struct FieldType {
  std::string_view name;
  Wire wire = Wire::Int32;
  Extent extent = Extent::One;
  int bound = 1;
  int32_t initial = 0;  // what construct sets, in records that set anything
  const RecordType* record = nullptr;
  const UnionType* body = nullptr;  // its selector is the record's first field
  int capacity = 0;                 // of a text in bytes, with its closing zero
  Dump dump = Dump::Usual;
};

struct RecordType {
  enum class Construct : uint8_t { Nothing, SetsDefaults };

  std::string_view name;
  Construct construct;
  bool framed = false;  // the second field holds the byte count of what follows it
  int fieldCount = 0;
  std::array<FieldType, 14> fields{};

  consteval RecordType(std::string_view name, Construct construct, std::initializer_list<FieldType> list,
                       bool framed = false)
      : name(name), construct(construct), framed(framed) {
    for (const FieldType& field : list) fields[fieldCount++] = field;
  }
};

struct UnionType {
  struct Member {
    int64_t selector = 0;
    std::string_view name;
    const RecordType* record = nullptr;  // none: an int32
  };
  std::string_view name;
  int memberCount = 0;
  std::array<Member, 22> members{};

  consteval UnionType(std::string_view name, std::initializer_list<Member> list) : name(name) {
    for (const Member& member : list) members[memberCount++] = member;
  }
  constexpr const Member* Find(int64_t selector) const {
    for (int i = 0; i < memberCount; ++i)
      if (members[i].selector == selector) return &members[i];
    return nullptr;
  }
};

// clang-format off
namespace BrisaGameSo {
using Name = std::string_view;
constexpr FieldType I8(Name name) { return {name, Wire::Int8}; }
constexpr FieldType U8(Name name) { return {name, Wire::UInt8}; }
constexpr FieldType I16(Name name, int32_t initial = 0) {
  return {name, Wire::Int16, Extent::One, 1, initial};
}
constexpr FieldType I32(Name name, int32_t initial = 0) {
  return {name, Wire::Int32, Extent::One, 1, initial};
}
constexpr FieldType U32(Name name) { return {name, Wire::UInt32}; }
constexpr FieldType I64(Name name) { return {name, Wire::Int64}; }
constexpr FieldType U64(Name name) { return {name, Wire::UInt64}; }
constexpr FieldType F32(Name name) { return {name, Wire::Float}; }
constexpr FieldType I32s(Name name, int most) { return {name, Wire::Int32, Extent::Counted, most}; }
constexpr FieldType FixedI32s(Name name, int n, int32_t initial) {
  return {name, Wire::Int32, Extent::Fixed, n, initial};
}
// Byte strings of signed and of unsigned bytes: the same on the wire, different in a dump.
constexpr FieldType Chars(Name name, int most) { return {name, Wire::Int8, Extent::Counted, most}; }
constexpr FieldType Bytes(Name name, int most) { return {name, Wire::UInt8, Extent::Counted, most}; }
constexpr FieldType FixedBytes(Name name, int n) { return {name, Wire::UInt8, Extent::Fixed, n}; }
constexpr FieldType Texts(Name name, int capacity, int most) {
  return {name, Wire::Text, Extent::Counted, most, 0, nullptr, nullptr, capacity};
}
constexpr FieldType Part(Name name, const RecordType& type) {
  return {name, Wire::Record, Extent::One, 1, 0, &type};
}
constexpr FieldType Parts(Name name, const RecordType& type, int most) {
  return {name, Wire::Record, Extent::Counted, most, 0, &type};
}
constexpr FieldType FixedParts(Name name, const RecordType& type, int n) {
  return {name, Wire::Record, Extent::Fixed, n, 0, &type};
}
constexpr FieldType Body(Name name, const UnionType& type) {
  return {name, Wire::Union, Extent::One, 1, 0, nullptr, &type};
}
constexpr FieldType Shown(Dump how, FieldType field) {
  field.dump = how;
  return field;
}
// clang-format on
}  // namespace BrisaGameSo
