#pragma once

#include <QByteArray>
#include <QStringList>

#include <span>
#include <variant>
#include <vector>

#include "game_records/pdx_visual.h"
#include "game_records/record_type.h"

class Record;

// The body that a selector chooses: a record or a number, or nothing.
class RecordUnion {
 public:
  explicit RecordUnion(const UnionType& type);

  // The body for the selector, made new unless the union holds one of that type; none for a selector without
  // one.
  Record* select(int64_t selector);
  const Record* Body() const;
  int32_t& Number() { return number_; }

  ErrorType construct(int64_t selector);
  ErrorType pack(int64_t selector, PdxWriteBuf& to, uint32_t cutVer) const;
  ErrorType unpack(int64_t selector, PdxReadBuf& from, uint32_t cutVer);
  ErrorType load(int64_t selector, PdxReadBuf& from, uint32_t cutVer);
  ErrorType visualize(int64_t selector, PdxVisualBuf& to, int indent, QChar separator);

  ErrorType pack(int64_t selector, std::span<char> array, int size, int& used, uint32_t cutVer) const;
  ErrorType unpack(int64_t selector, std::span<const char> array, int size, int& used, uint32_t cutVer);
  ErrorType load(int64_t selector, std::span<const char> array, int size, int& used, uint32_t cutVer);
  ErrorType visualize(int64_t selector, QString& text, int indent, QChar separator);

 private:
  const UnionType* type_;
  std::vector<Record> body_;  // none or one
  int32_t number_ = 0;
};

// One record of the game server, laid out by its type:
//   Record move(BrisaGameSo::TCMD_REQUEST_PLAYING);
//   move.Part("stStone").Int("bColor") = 1;
// Every operation stops at the first step that fails and returns its code. Fields read before that keep their
// new values.
class Record {
 public:
  static constexpr uint32_t BASEVERSION = 1, CURRVERSION = 1;  // of every type

  explicit Record(const RecordType& type);
  const RecordType& Type() const { return *type_; }

  // The fields by name. Asking for one that the type doesn't have, or as something else, is a mistake in the
  // code and ends the program.
  int64_t& Int(std::string_view field) { return Field<int64_t>(field); }  // integers of any width
  float& Float(std::string_view field) { return Field<float>(field); }
  QByteArray& Bytes(std::string_view field) { return Field<QByteArray>(field); }
  std::vector<int32_t>& Ints(std::string_view field) { return Field<std::vector<int32_t>>(field); }
  QStringList& Texts(std::string_view field) { return Field<QStringList>(field); }
  std::vector<Record>& Parts(std::string_view field) { return Field<std::vector<Record>>(field); }
  Record& Part(std::string_view field) { return Parts(field).front(); }
  RecordUnion& Union(std::string_view field) { return Field<RecordUnion>(field); }
  bool Has(std::string_view field) const { return IndexOf(field) >= 0; }

  ErrorType construct();
  ErrorType pack(PdxWriteBuf& to, uint32_t cutVer) const;
  ErrorType unpack(PdxReadBuf& from, uint32_t cutVer);
  ErrorType load(PdxReadBuf& from, uint32_t cutVer);  // a memory image: little-endian, arrays at full size
  ErrorType visualize(PdxVisualBuf& to, int indent, QChar separator);
  ErrorType getSizeInfo(const PdxReadBuf& from) const { return PDX_ERR_HAVE_NOT_SET_SIZEINFO; }

  // The same on the first `size` bytes of an array. `used` is set to the bytes written, when all went well,
  // or read.
  ErrorType pack(std::span<char> array, int size, int& used, uint32_t cutVer) const;
  ErrorType unpack(std::span<const char> array, int size, int& used, uint32_t cutVer);
  ErrorType load(std::span<const char> array, int size, int& used, uint32_t cutVer);
  ErrorType visualize(QString& text, int indent, QChar separator);
  ErrorType getSizeInfo(std::span<const char> array, int size) const;

 private:
  using Value = std::variant<int64_t, float, QByteArray, std::vector<int32_t>, QStringList,
                             std::vector<Record>, RecordUnion>;
  static Value NewValue(const FieldType& field);
  int IndexOf(std::string_view field) const;
  template <class T>
  T& Field(std::string_view name);

  int64_t Selector() const { return std::get<int64_t>(values_.front()); }
  ErrorType CountOf(int index, int& count) const;
  ErrorType PackValue(int index, PdxWriteBuf& to, uint32_t cutVer) const;
  ErrorType UnpackValue(int index, PdxReadBuf& from, uint32_t cutVer);
  ErrorType UnpackFramed(PdxReadBuf& from, uint32_t cutVer);
  ErrorType LoadValue(int index, PdxReadBuf& from, uint32_t cutVer);
  ErrorType VisualizeValue(int index, PdxVisualBuf& to, int indent, QChar separator);

  const RecordType* type_;
  std::vector<Value> values_;
};
