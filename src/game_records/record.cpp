/*
 * Converts records between values, bytes and a text dump, driven by tables that describe their
 * fields. A Record holds one variant for each field, in table order; its operations walk the
 * fields and let std::visit choose the treatment by the kind of value held. Packing and unpacking
 * use counted arrays and texts with a length, while loading reads a little-endian image in which
 * arrays and texts have their full size. A counted array takes its length from the field right
 * before it, so the order of the table matters. The first error ends a walk, and what was done up
 * to then remains.
 */
#include "game_records/record.h"

#include <algorithm>

namespace {
// Joins several lambdas into one object whose call operator is overloaded, so that std::visit
// finds the one that fits the value held.
template <class... F>
struct Overloaded : F... {
  using F::operator()...;
};
template <class... F>
Overloaded(F...) -> Overloaded<F...>;

using Numbers = std::vector<int32_t>;
using Records = std::vector<Record>;

// The length is passed along because a string_view need not end with a zero. "hp" becomes "[hp]".
QString Label(std::string_view name) {
  return QLatin1Char('[') + QString::fromLatin1(name.data(), qsizetype(name.size())) + QLatin1Char(']');
}

// A negative indent means no indentation and has to stay negative: counting up from -1 would start
// to indent two levels further down.
int Deeper(int indent) {
  return indent < 0 ? indent : indent + 1;
}

// All types know one version only, so that every cut version ends up there.
ErrorType Resolve(uint32_t& cutVer) {
  // 0 asks for the current version and a higher one is lowered to it; what is then below
  // BASEVERSION is refused. The caller's variable is changed, so nested records get the resolved
  // number.
  if (cutVer == 0 || cutVer > Record::CURRVERSION) cutVer = Record::CURRVERSION;
  return cutVer < Record::BASEVERSION ? PDX_ERR_CUTVER_TOO_SMALL : PDX_NO_ERROR;
}

// Calls step for the first `count` elements of a list, until one fails.
template <class List, class F>
ErrorType Each(List& list, int count, F step) {
  // Checked before the first step, so a list that is too short fails without a single element
  // handled. Elements beyond the count are ignored.
  if (int(list.size()) < count) return PDX_ERR_VAR_ARRAY_CONFLICT;
  for (int i = 0; i < count; ++i)
    if (const ErrorType error = step(list[i])) return error;
  return PDX_NO_ERROR;
}

// Signed and unsigned kinds of one width share a case because their bytes are equal: 200 becomes
// int8_t -56, which is the byte 0xC8. Values are not checked against the width; higher bits are
// dropped.
ErrorType WriteInt(PdxWriteBuf& to, Wire wire, int64_t value) {
  switch (wire) {
    case Wire::Int8:
    case Wire::UInt8:
      return to.writeInt8(int8_t(value));
    case Wire::Int16:
    case Wire::UInt16:
      return to.writeInt16(int16_t(value));
    case Wire::Int32:
    case Wire::UInt32:
      return to.writeInt32(int32_t(value));
    default:
      return to.writeInt64(value);
  }
}

// Widens what was read to 64 bits according to its own type, and leaves the value alone on
// failure. Unlike writing, reading must tell signed from unsigned: the byte 0xC8 is -56 as Int8
// but 200 as UInt8.
template <class T>
ErrorType ReadAs(PdxReadBuf& from, int64_t& value, ErrorType (PdxReadBuf::*read)(T&)) {
  T number = 0;
  const ErrorType error = (from.*read)(number);
  if (!error) value = int64_t(number);
  return error;
}

ErrorType ReadInt(PdxReadBuf& from, Wire wire, int64_t& value) {
  switch (wire) {
    case Wire::Int8:
      return ReadAs<int8_t>(from, value, &PdxReadBuf::readInt8);
    case Wire::UInt8:
      return ReadAs<uint8_t>(from, value, &PdxReadBuf::readUInt8);
    case Wire::Int16:
      return ReadAs<int16_t>(from, value, &PdxReadBuf::readInt16);
    case Wire::UInt16:
      return ReadAs<uint16_t>(from, value, &PdxReadBuf::readUInt16);
    case Wire::Int32:
      return ReadAs<int32_t>(from, value, &PdxReadBuf::readInt32);
    case Wire::UInt32:
      return ReadAs<uint32_t>(from, value, &PdxReadBuf::readUInt32);
    default:
      // Unsigned 64-bit numbers come through here too. Those above the signed maximum are held as
      // negative ones with the same bits, and Shown turns them back for the dump.
      return from.readInt64(value);
  }
}

// A text: the byte count with the closing zero, the bytes, the zero.
ErrorType PackText(PdxWriteBuf& to, QString text, int capacity) {
  const int start = to.getUsedSize();
  if (const ErrorType error = to.reserve(4)) return error;
  // The capacity counts bytes including the closing zero, hence the 1 less. The text was passed by
  // value because this call may shorten it.
  if (const ErrorType error = to.writeCString(text, capacity - 1)) return error;
  if (const ErrorType error = to.writeInt8(0)) return error;
  // Now that the size is known, it goes into the gap reserved at the start. With "abc" at position
  // 10 the gap is 10 to 13, the bytes and the zero end at 18, and 18 - 10 - 4 gives 4.
  return to.writeUInt32(uint32_t(to.getUsedSize() - start - 4), start);
}

ErrorType UnpackText(PdxReadBuf& from, QString& text, int capacity) {
  uint32_t length = 0;
  if (const ErrorType error = from.readUInt32(length)) return error;
  // Comes before the conversion to int further down: a length that passes here is no larger than
  // an int can hold.
  if (length > uint32_t(from.getLeftSize())) return PDX_ERR_SHORT_BUF_FOR_READ;
  if (length > uint32_t(capacity)) return PDX_ERR_STR_LEN_TOO_BIG;
  // Even an empty text has its closing zero, so the smallest valid length is 1.
  if (length == 0) return PDX_ERR_STR_LEN_TOO_SMALL;
  QString read;
  if (const ErrorType error = from.readCString(read, int(length))) return error;
  // The destination is still untouched at this point, though the reader has already moved past the
  // bytes. Only the last zero is removed; earlier ones would stay in the text.
  if (!read.endsWith(QChar(0))) return PDX_ERR_STR_LEN_CONFLICT;
  read.chop(1);
  text = read;
  return PDX_NO_ERROR;
}

// Picks the argument type that prints properly: as int8_t a -1 has two hexadecimal digits instead
// of sixteen, and as uint64_t a large number does not appear negative.
PdxVisualBuf::Argument Shown(Wire wire, int64_t value) {
  if (wire == Wire::Int8) return int8_t(value);
  if (wire == Wire::UInt64) return uint64_t(value);
  return value;
}

QStringView FormatOf(Wire wire) {
  return wire == Wire::Int8 ? u"0x{0:x2}" : u"{0:d}";
}

// The forms that work on an array wrap those that work on a buffer.
bool IsUsable(std::span<const char> array, int size) {
  // An empty array is refused even for size 0. Once this holds, taking the first `size` elements
  // of the array is valid.
  return !array.empty() && size >= 0 && array.size() >= size_t(size);
}

// Packs into the first `size` bytes. The used size is reported on success only; after an error the
// caller's variable keeps its value, although bytes may have been written.
template <class F>
ErrorType ToArray(std::span<char> array, int size, int& used, F pack) {
  if (!IsUsable(array, size)) return PDX_ERR_INVALID_BUFFER_PARAMETER;
  PdxWriteBuf to(array.first(size_t(size)));
  const ErrorType error = pack(to);
  if (!error) used = to.getUsedSize();
  return error;
}

// Reports the used size after a failed read as well, which shows how far it came. Only a refused
// array leaves the variable alone.
template <class F>
ErrorType FromArray(std::span<const char> array, int size, int& used, F read) {
  if (!IsUsable(array, size)) return PDX_ERR_INVALID_BUFFER_PARAMETER;
  PdxReadBuf from(array.first(size_t(size)));
  const ErrorType error = read(from);
  used = from.getUsedSize();
  return error;
}

template <class F>
ErrorType ToText(QString& text, F visualize) {
  PdxVisualBuf to;
  const ErrorType error = visualize(to);
  // Replaces the caller's text even on an error, then with the part printed before it.
  text = to.getVisualBuf();
  return error;
}
}  // namespace

// Values share their index with the fields of the table. The type is kept as a pointer and has to
// outlive the record.
Record::Record(const RecordType& type) : type_(&type) {
  values_.reserve(size_t(type.fieldCount));
  for (int i = 0; i < type.fieldCount; ++i) values_.push_back(NewValue(type.fields[i]));
}

// Decides which alternative a field holds, and the visits below rely on it. Single bytes are
// numbers but arrays of them are byte strings; texts are a list even when there is one. A single
// nested record is created at once, so a type must not contain itself that way.
Record::Value Record::NewValue(const FieldType& field) {
  const bool one = field.extent == Extent::One;
  switch (field.wire) {
    case Wire::Float:
      return 0.0f;
    case Wire::Text:
      return QStringList();
    case Wire::Record:
      return one ? Records{Record(*field.record)} : Records();
    case Wire::Union:
      return RecordUnion(*field.body);
    case Wire::Int8:
    case Wire::UInt8:
      if (!one) return QByteArray();
      break;
    default:
      if (!one) return Numbers();
  }
  return int64_t(0);
}

int Record::IndexOf(std::string_view name) const {
  for (int i = 0; i < type_->fieldCount; ++i)
    if (type_->fields[i].name == name) return i;
  return -1;
}

// Gives access by name to the stored value itself. An unknown name and a T that differs from the
// alternative held are both programming errors and end the program through qFatal.
template <class T>
T& Record::Field(std::string_view name) {
  const int index = IndexOf(name);
  T* const value = index < 0 ? nullptr : std::get_if<T>(&values_[size_t(index)]);
  if (!value)
    qFatal("%.*s has no such field: %.*s", int(type_->name.size()), type_->name.data(), int(name.size()),
           name.data());
  return *value;
}
// The template is defined in this file, so other files can only link to the types listed here. A
// new alternative needs its own line.
template int64_t& Record::Field(std::string_view);
template float& Record::Field(std::string_view);
template QByteArray& Record::Field(std::string_view);
template Numbers& Record::Field(std::string_view);
template QStringList& Record::Field(std::string_view);
template Records& Record::Field(std::string_view);
template RecordUnion& Record::Field(std::string_view);

// How many elements a field has on the wire.
ErrorType Record::CountOf(int index, int& count) const {
  const FieldType& field = type_->fields[index];
  // Holds for fields that are not counted, single ones too. The table must therefore give 1 for a
  // single record: with 0 it would be passed over, and with 2 Each would refuse the list of one.
  count = field.bound;
  if (field.extent != Extent::Counted) return PDX_NO_ERROR;
  // The counter is the field directly before. A counted field thus can't come first in its table,
  // and std::get throws if its neighbour isn't an integer.
  const int64_t given = std::get<int64_t>(values_[size_t(index) - 1]);
  if (given < 0) return PDX_ERR_MINUS_REFER_VALUE;
  // The bound itself is allowed: with 10, a count of 10 passes and 11 fails. When unpacking, this
  // also limits how much is allocated for a count that came from outside.
  if (given > field.bound) return PDX_ERR_REFER_SURPASS_COUNT;
  count = int(given);
  return PDX_NO_ERROR;
}

ErrorType Record::construct() {
  if (type_->construct == RecordType::Construct::Nothing) return PDX_NO_ERROR;
  for (int i = 0; i < type_->fieldCount; ++i) {
    const int32_t initial = type_->fields[i].initial;
    const auto constructAll = [](Records& records) {
      // Covers the elements that the list holds now, whatever the counter says; the list is not
      // resized.
      return Each(records, int(records.size()), [](Record& record) { return record.construct(); });
    };
    // All lambdas have to return ErrorType for std::visit, hence the comma expressions. The
    // generic one at the end is chosen only when none of the others fits. The union's selector is
    // asked for when its turn comes, after the fields before it were set.
    const ErrorType error = std::visit(
        Overloaded{[&](int64_t& value) { return value = initial, PDX_NO_ERROR; },
                   [](float& value) { return value = 0, PDX_NO_ERROR; },
                   [&](Numbers& values) { return std::ranges::fill(values, initial), PDX_NO_ERROR; },
                   constructAll, [&](RecordUnion& body) { return body.construct(Selector()); },
                   [](auto&) { return PDX_NO_ERROR; }},  // byte strings and texts stay
        values_[size_t(i)]);
    if (error) return error;
  }
  return PDX_NO_ERROR;
}

ErrorType Record::pack(PdxWriteBuf& to, uint32_t cutVer) const {
  if (const ErrorType error = Resolve(cutVer)) return error;
  const int start = to.getUsedSize();
  for (int i = 0; i < type_->fieldCount; ++i)
    if (const ErrorType error = PackValue(i, to, cutVer)) return error;
  if (!type_->framed) return PDX_NO_ERROR;
  // Replaces the length that was packed as part of the head; the record's own field is not
  // changed. The head takes four bytes that don't count: a unit from 20 to 50 gets 26, written at
  // 22.
  return to.writeUInt16(uint16_t(to.getUsedSize() - start - 4), start + 2);
}

ErrorType Record::PackValue(int index, PdxWriteBuf& to, uint32_t cutVer) const {
  const FieldType& field = type_->fields[index];
  int count = 0;
  // A bad count fails before anything of the field is written.
  if (const ErrorType error = CountOf(index, count)) return error;
  return std::visit(
      Overloaded{[&](int64_t value) { return WriteInt(to, field.wire, value); },
                 [&](float value) { return to.writeFloat(value); },
                 [&](const QByteArray& bytes) {
                   // Extra bytes in the string are left out; missing ones are an error and are not
                   // filled up.
                   return bytes.size() < count ? PDX_ERR_VAR_ARRAY_CONFLICT : to.writeBytes(bytes, count);
                 },
                 [&](const Numbers& values) {
                   return Each(values, count, [&](int32_t value) { return WriteInt(to, field.wire, value); });
                 },
                 [&](const QStringList& texts) {
                   return Each(texts, count,
                               [&](const QString& t) { return PackText(to, t, field.capacity); });
                 },
                 [&](const Records& records) {
                   return Each(records, count, [&](const Record& record) { return record.pack(to, cutVer); });
                 },
                 [&](const RecordUnion& body) { return body.pack(Selector(), to, cutVer); }},
      values_[size_t(index)]);
}

// Fields are overwritten one after the other, so a failure leaves a mix of new and old values.
// Counters have to be read before their arrays, which the order of the table ensures.
ErrorType Record::unpack(PdxReadBuf& from, uint32_t cutVer) {
  if (const ErrorType error = Resolve(cutVer)) return error;
  if (type_->framed) return UnpackFramed(from, cutVer);
  for (int i = 0; i < type_->fieldCount; ++i)
    if (const ErrorType error = UnpackValue(i, from, cutVer)) return error;
  return PDX_NO_ERROR;
}

// A unit says how long its value is. The value may be shorter than the sender's (the rest is passed over) and
// may end where the sender's ended, before the last fields that we know.
ErrorType Record::UnpackFramed(PdxReadBuf& from, uint32_t cutVer) {
  const int start = from.getUsedSize();
  // The first two fields are the head. They must take four bytes together, with the length in the
  // last two, as both the position used below and the packing count on it.
  for (int i : {0, 1})
    if (const ErrorType error = UnpackValue(i, from, cutVer)) return error;
  uint16_t length = 0;
  if (const ErrorType error = from.readUInt16(length, start + 2)) return error;
  if (length > from.getLeftSize()) return PDX_ERR_SHORT_BUF_FOR_READ;

  const int total = from.getTotalSize(), end = from.getUsedSize() + length;
  // Keeps the value from reading into whatever follows the unit.
  from.setTotalSize(end);
  const ErrorType error = UnpackValue(2, from, cutVer);
  // Has to happen before any return below, or the reader would stay narrowed for the caller after
  // an error.
  from.setTotalSize(total);
  // Running out of data is accepted only exactly at the border. With a length of 4 and a value of
  // two Int32, the second one fails at the end and that is fine; with a length of 6 it fails two
  // bytes before the end and remains an error.
  const bool endedWithTheValue = error == PDX_ERR_SHORT_BUF_FOR_READ && from.getUsedSize() == end;
  if (error && !endedWithTheValue) return error;
  // Passes over what a longer value of the sender has left, so that the next read starts behind
  // the unit.
  return from.skipForward(end - from.getUsedSize());
}

ErrorType Record::UnpackValue(int index, PdxReadBuf& from, uint32_t cutVer) {
  const FieldType& field = type_->fields[index];
  int count = 0;
  if (const ErrorType error = CountOf(index, count)) return error;
  return std::visit(
      Overloaded{[&](int64_t& value) { return ReadInt(from, field.wire, value); },
                 [&](float& value) { return from.readFloat(value); },
                 [&](QByteArray& bytes) { return from.readBytes(bytes, count); },
                 [&](Numbers& values) {
                   // The list gets exactly the received size, and old elements are dropped.
                   values.assign(size_t(count), 0);
                   return Each(values, count, [&](int32_t& value) { return from.readInt32(value); });
                 },
                 [&](QStringList& texts) {
                   texts = QStringList(count);
                   return Each(texts, count, [&](QString& t) { return UnpackText(from, t, field.capacity); });
                 },
                 [&](Records& records) {
                   // A single record is unpacked in place and keeps the values that aren't
                   // reached. The elements of arrays start as new records, so nothing of an
                   // earlier message remains in them.
                   if (field.extent != Extent::One) records.assign(size_t(count), Record(*field.record));
                   return Each(records, count, [&](Record& record) { return record.unpack(from, cutVer); });
                 },
                 [&](RecordUnion& body) { return body.unpack(Selector(), from, cutVer); }},
      values_[size_t(index)]);
}

ErrorType Record::load(PdxReadBuf& from, uint32_t cutVer) {
  // The reader stays little-endian after the call, also for whatever the caller reads from it
  // next.
  from.disableEndian();
  if (const ErrorType error = Resolve(cutVer)) return error;
  for (int i = 0; i < type_->fieldCount; ++i)
    if (const ErrorType error = LoadValue(i, from, cutVer)) return error;
  return PDX_NO_ERROR;
}

// Takes the full bound for arrays and doesn't look at the counter, because the image has room for
// all elements. A counter outside its range therefore goes unnoticed here and is reported by
// packing or the dump.
ErrorType Record::LoadValue(int index, PdxReadBuf& from, uint32_t cutVer) {
  const FieldType& field = type_->fields[index];
  const size_t count = size_t(field.bound);
  return std::visit(
      Overloaded{[&](int64_t& value) { return ReadInt(from, field.wire, value); },
                 [&](float& value) { return from.readFloat(value); },
                 [&](QByteArray& bytes) { return from.readBytes(bytes, field.bound); },
                 [&](Numbers& values) {
                   // Only a list that is too short is replaced. A longer one keeps its further
                   // elements, which are not read.
                   if (values.size() < count) values.assign(count, 0);
                   return Each(values, field.bound, [&](int32_t& value) { return from.readInt32(value); });
                 },
                 [&](QStringList& texts) {
                   if (texts.size() < field.bound) texts = QStringList(field.bound);
                   return Each(texts, field.bound,
                               [&](QString& text) { return from.readCString(text, field.capacity); });
                 },
                 [&](Records& records) {
                   if (records.size() < count) records.assign(count, Record(*field.record));
                   return Each(records, field.bound,
                               [&](Record& record) { return record.load(from, cutVer); });
                 },
                 [&](RecordUnion& body) { return body.load(Selector(), from, cutVer); }},
      values_[size_t(index)]);
}

ErrorType Record::visualize(PdxVisualBuf& to, int indent, QChar separator) {
  for (int i = 0; i < type_->fieldCount; ++i)
    if (const ErrorType error = VisualizeValue(i, to, indent, separator)) return error;
  return PDX_NO_ERROR;
}

ErrorType Record::VisualizeValue(int index, PdxVisualBuf& to, int indent, QChar separator) {
  const FieldType& field = type_->fields[index];
  if (field.dump == Dump::Hidden) return PDX_NO_ERROR;
  const QString name = Label(field.name);
  int count = 0;
  // An invalid counter makes the dump fail too, before the name is printed.
  if (const ErrorType error = CountOf(index, count)) return error;

  const auto printNumbers = [&](const auto& list, Wire wire) {
    if (const ErrorType error = PdxBufUtil::printArray(to, indent, separator, name, count)) return error;
    const auto print = [&](auto value) { return to.sprintf(FormatOf(wire), {Shown(wire, value)}); };
    // The head shows the count while the elements end with the list, so a list that is too short
    // doesn't fail: count 5 with three elements prints "[0:5]" and three numbers.
    if (const ErrorType error = Each(list, std::min(count, int(list.size())), print)) return error;
    return to.sprintf(u"{0}", {separator});
  };
  return std::visit(
      Overloaded{[&](int64_t value) {
                   return PdxBufUtil::printVariable(to, indent, separator, name, FormatOf(field.wire),
                                                    Shown(field.wire, value));
                 },
                 [&](float value) {
                   return PdxBufUtil::printVariable(to, indent, separator, name, u"{0:g}", value);
                 },
                 [&](const QByteArray& bytes) {
                   const bool hex = field.wire == Wire::Int8 || field.dump == Dump::Hex;
                   // Copied as unsigned because char may be signed: the byte 0xC8 has to print as
                   // 200 in decimal. For hexadecimal, Shown makes it an int8_t, which gives 0xc8.
                   const std::vector<uint8_t> values(bytes.begin(), bytes.end());
                   return printNumbers(values, hex ? Wire::Int8 : Wire::UInt8);
                 },
                 [&](const Numbers& values) { return printNumbers(values, field.wire); },
                 [&](const QStringList& texts) {
                   int i = 0;
                   return Each(texts, std::min(count, int(texts.size())), [&](const QString& text) {
                     return PdxBufUtil::printString(to, indent, separator, name, i++, text);
                   });
                 },
                 [&](Records& records) {
                   int64_t i = 0;
                   return Each(records, std::min(count, int(records.size())), [&](Record& record) {
                     // The name stands on a line of its own, with an index unless the record is a
                     // single one, and the fields follow one level deeper.
                     const ErrorType error =
                         field.extent == Extent::One
                             ? PdxBufUtil::printVariable(to, indent, separator, name, true)
                             : PdxBufUtil::printVariable(to, indent, separator, name, i++, true);
                     return error ? error : record.visualize(to, Deeper(indent), separator);
                   });
                 },
                 [&](RecordUnion& body) {
                   const ErrorType error = PdxBufUtil::printVariable(to, indent, separator, name, true);
                   return error ? error : body.visualize(Selector(), to, Deeper(indent), separator);
                 }},
      values_[size_t(index)]);
}

// The forms from here on work on a plain array or string; each wraps it in a buffer and calls the
// overload above.
ErrorType Record::pack(std::span<char> array, int size, int& used, uint32_t cutVer) const {
  return ToArray(array, size, used, [&](PdxWriteBuf& to) { return pack(to, cutVer); });
}
ErrorType Record::unpack(std::span<const char> array, int size, int& used, uint32_t cutVer) {
  return FromArray(array, size, used, [&](PdxReadBuf& from) { return unpack(from, cutVer); });
}
ErrorType Record::load(std::span<const char> array, int size, int& used, uint32_t cutVer) {
  return FromArray(array, size, used, [&](PdxReadBuf& from) { return load(from, cutVer); });
}
ErrorType Record::visualize(QString& text, int indent, QChar separator) {
  return ToText(text, [&](PdxVisualBuf& to) { return visualize(to, indent, separator); });
}
ErrorType Record::getSizeInfo(std::span<const char> array, int size) const {
  // There is no successful answer: a usable array gets the error that no size information is set.
  return IsUsable(array, size) ? PDX_ERR_HAVE_NOT_SET_SIZEINFO : PDX_ERR_INVALID_BUFFER_PARAMETER;
}

// Makes the stored body fit the selector. Null means either an unknown selector or a member that
// is a plain number; callers ask Find to tell them apart.
Record* RecordUnion::select(int64_t selector) {
  const UnionType::Member* member = type_->Find(selector);
  if (!member || !member->record) return nullptr;
  // A body of the right type is kept with its values; otherwise a new one replaces it and the old
  // values are lost. Types are compared by address, so two equal tables still count as different.
  if (body_.empty() || &body_[0].Type() != member->record) body_.assign(1, Record(*member->record));
  return body_.data();
}

ErrorType RecordUnion::construct(int64_t selector) {
  if (Record* body = select(selector)) return body->construct();
  if (type_->Find(selector)) number_ = 0;
  return PDX_NO_ERROR;
}

ErrorType RecordUnion::pack(int64_t selector, PdxWriteBuf& to, uint32_t cutVer) const {
  const UnionType::Member* member = type_->Find(selector);
  // An unknown selector is no error: nothing is written, and unpacking likewise reads nothing.
  if (!member) return PDX_NO_ERROR;
  if (!member->record) return to.writeInt32(number_);
  // Being const, this can't create the body as select does. The body must already be there and
  // belong to the selected member.
  if (body_.empty() || &body_[0].Type() != member->record) return PDX_ERR_UNION_SELECTE_FIELD_IS_NULL;
  return body_[0].pack(to, cutVer);
}

ErrorType RecordUnion::unpack(int64_t selector, PdxReadBuf& from, uint32_t cutVer) {
  const UnionType::Member* member = type_->Find(selector);
  if (!member) return PDX_NO_ERROR;
  if (!member->record) return from.readInt32(number_);
  // Starts from a new body even if the type is the same, unlike select, so that fields which a
  // shorter message doesn't reach hold their start values.
  body_.assign(1, Record(*member->record));
  return body_[0].unpack(from, cutVer);
}

ErrorType RecordUnion::load(int64_t selector, PdxReadBuf& from, uint32_t cutVer) {
  // Needed here as well, since a number is read directly and doesn't pass through Record::load.
  from.disableEndian();
  if (Record* body = select(selector)) return body->load(from, cutVer);
  return type_->Find(selector) ? from.readInt32(number_) : PDX_NO_ERROR;
}

ErrorType RecordUnion::visualize(int64_t selector, PdxVisualBuf& to, int indent, QChar separator) {
  // May create or replace the body, which is why a dump isn't const. A member that was never
  // filled is shown with its start values.
  if (Record* body = select(selector)) return body->visualize(to, indent, separator);
  const UnionType::Member* member = type_->Find(selector);
  if (!member) return PDX_NO_ERROR;
  return PdxBufUtil::printVariable(to, indent, separator, Label(member->name), u"{0:d}", int64_t(number_));
}

ErrorType RecordUnion::pack(int64_t selector, std::span<char> array, int size, int& used,
                            uint32_t cutVer) const {
  return ToArray(array, size, used, [&](PdxWriteBuf& to) { return pack(selector, to, cutVer); });
}
ErrorType RecordUnion::unpack(int64_t selector, std::span<const char> array, int size, int& used,
                              uint32_t cutVer) {
  return FromArray(array, size, used, [&](PdxReadBuf& from) { return unpack(selector, from, cutVer); });
}
ErrorType RecordUnion::load(int64_t selector, std::span<const char> array, int size, int& used,
                            uint32_t cutVer) {
  return FromArray(array, size, used, [&](PdxReadBuf& from) { return load(selector, from, cutVer); });
}
ErrorType RecordUnion::visualize(int64_t selector, QString& text, int indent, QChar separator) {
  return ToText(text, [&](PdxVisualBuf& to) { return visualize(selector, to, indent, separator); });
}

// Begins without a body; select, unpacking or loading creates it when a selector names a record.
RecordUnion::RecordUnion(const UnionType& type) : type_(&type) {}

// Returns the last body made, without regard to a selector: choosing a number member afterwards
// doesn't remove it.
const Record* RecordUnion::Body() const {
  return body_.empty() ? nullptr : body_.data();
}
