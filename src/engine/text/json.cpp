/*
 * Holds a JSON value as a tree that is read from text, changed and written back. Parse() feeds the
 * parser's events to JsonReader, which builds the tree from the outside in; Write() walks it
 * recursively through WriteTo(). Lists and maps sit behind shared pointers, so a copied Json shows
 * later changes to the same container, and Clone() is the way to a separate one. The readers such
 * as ToText() convert between kinds and hand back the fallback where they can't.
 */
#include "engine/text/json.h"

#include <QHash>

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/literals.h"

// Members in the order of insertion, with a hash from key to position once there are kLarge of
// them. Below that, places stays empty and Place() searches from the front.
struct Json::Map {
  Members members;
  QHash<QString, int> places;  // kept only for large maps

  static constexpr int kLarge = 12;

  int Place(const QString& key) const {
    if (!places.isEmpty()) return places.value(key, -1);
    for (size_t i = 0; i < members.size(); ++i)
      if (members[i].first == key) return static_cast<int>(i);
    return -1;
  }
  void Set(const QString& key, Json value) {
    const int place = Place(key);
    // A known key keeps its position and takes the new value: {"a":1,"b":2,"a":3} is read as
    // {"a":3,"b":2}.
    if (place >= 0) {
      members[place].second = std::move(value);
      return;
    }
    members.emplace_back(key, std::move(value));
    if (!places.isEmpty())
      places.insert(key, static_cast<int>(members.size()) - 1);
    else if (members.size() == kLarge)
      Index();
  }
  void Index() {
    places.clear();
    // After a removal the map may be small again. The hash must then stay empty, as Place() relies
    // on it whenever it isn't.
    if (members.size() < kLarge) return;
    for (size_t i = 0; i < members.size(); ++i) places.insert(members[i].first, static_cast<int>(i));
  }
};

namespace {

// General format with the fewest digits that read back the same: 12, 0.5, 1E+21, 1E-05.
QByteArray GeneralForm(double number) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  const double size = std::abs(number);
  char digits[400];
  // From 0.0001 up to, but not including, 1e15 the number is written out; 1e15 itself becomes
  // 1E+15.
  const bool plain = size == 0 || (size >= 1e-4 && size < 1e15);
  const auto end = std::to_chars(digits, digits + sizeof digits, number,
                                 plain ? std::chars_format::fixed : std::chars_format::scientific)
                       .ptr;
  QByteArray text(digits, end - digits);
  return text == "-0" ? QByteArray("0") : text.toUpper();
}

void WriteText(const QString& text, QByteArray* out, bool asciiOnly) {
  out->append('"');
  const auto escape = [out](ushort unit) {
    static const char kHex[] = "0123456789abcdef";
    out->append("\\u");
    for (int shift = 12; shift >= 0; shift -= 4) out->append(kHex[unit >> shift & 15]);
  };
  qsizetype plain = 0;
  // Copies the run of plain characters before end and lets the next run start after it. For a,
  // line feed, b: flush(1) writes a, then comes the escape, and flush(3) writes b. Converting
  // whole runs keeps the two halves of a surrogate pair together.
  const auto flush = [&](qsizetype end) {
    if (end > plain) out->append(QStringView(text).sliced(plain, end - plain).toUtf8());
    plain = end + 1;
  };
  for (qsizetype i = 0; i < text.size(); ++i) {
    const ushort unit = text[i].unicode();
    // Pairs of a character and the letter that follows the backslash. The terminating zero ends
    // the search, so the character 0 itself goes out as four hex digits.
    static const char kShort[] = "\"\"\\\\\bb\ff\nn\rr\tt";
    const char* known = nullptr;
    for (const char* pair = kShort; *pair; pair += 2)
      if (unit == static_cast<uchar>(*pair)) known = pair;
    if (!known && unit >= 32 && !(asciiOnly && unit > 126)) continue;
    flush(i);
    if (known)
      out->append('\\').append(known[1]);
    else
      escape(unit);
  }
  flush(text.size());
  out->append('"');
}

}  // namespace

// Builds the value from the parser's events.
class JsonReader {
 public:
  using number_integer_t = nlohmann::json::number_integer_t;
  using number_unsigned_t = nlohmann::json::number_unsigned_t;
  using number_float_t = nlohmann::json::number_float_t;
  using string_t = nlohmann::json::string_t;
  using binary_t = nlohmann::json::binary_t;

  bool null() { return Add({}); }
  bool boolean(bool value) { return Add(value); }
  bool number_integer(number_integer_t value) { return Add(static_cast<qint64>(value)); }
  bool number_unsigned(number_unsigned_t value) {
    if (value <= static_cast<number_unsigned_t>(std::numeric_limits<qint64>::max()))
      return Add(static_cast<qint64>(value));
    return AddWritten(Json(0), QByteArray::number(static_cast<quint64>(value)));
  }
  bool number_float(number_float_t value, const string_t& written) {
    const bool point = written.find('.') != string_t::npos;
    return AddWritten(point ? Json(value) : Json(0), QByteArray::fromStdString(written));
  }
  bool string(string_t& value) { return Add(QString::fromStdString(value)); }
  bool binary(binary_t&) { return false; }
  bool key(string_t& value) {
    keys_.back() = QString::fromStdString(value);
    return true;
  }
  bool start_object(std::size_t) { return Open(Json::MakeMap()); }
  bool end_object() { return Close(); }
  bool start_array(std::size_t) { return Open(Json::MakeList()); }
  bool end_array() { return Close(); }
  bool parse_error(std::size_t, const std::string&, const nlohmann::json::exception&) { return false; }

  Json result;

 private:
  bool AddWritten(Json value, const QByteArray& written) {
    value.written_ = written;
    return Add(std::move(value));
  }
  bool Add(Json value) {
    if (open_.empty())
      result = std::move(value);
    else if (open_.back().IsMap())
      open_.back().Set(keys_.back(), std::move(value));
    else
      open_.back().Append(std::move(value));
    return true;
  }
  bool Open(const Json& container) {
    // Refusing ends the parse as failed. The limit also bounds how deep WriteTo() and Clone()
    // recurse into a parsed value.
    if (open_.size() >= Json::kMaxDepth) return false;
    // Comes before the push, since Add() puts the value into the innermost open container, which
    // is still the parent here.
    Add(container);  // shared: what is added below shows in the parent
    open_.push_back(container);
    keys_.emplace_back();
    return true;
  }
  bool Close() {
    open_.pop_back();
    keys_.pop_back();
    return true;
  }

  // Both stacks grow and shrink together: keys_ holds, for each open container, the key its next
  // value goes under. For a list that entry stays unused.
  std::vector<Json> open_;
  std::vector<QString> keys_;
};

Json::Json(float number) {
  char digits[64];  // by the float's own shortest form: 0.1f is 0.1, not 0.10000000149
  const auto end = std::to_chars(digits, digits + sizeof digits, number).ptr;
  value_ = QByteArray(digits, end - digits).toDouble();
}

Json Json::MakeMap(std::initializer_list<Member> members) {
  Json map;
  map.value_ = std::make_shared<Map>();
  for (const auto& [key, value] : members) map.Set(key, value);
  return map;
}

Json Json::MakeList(std::initializer_list<Json> items) {
  Json list;
  list.value_ = std::make_shared<List>(items);
  return list;
}

bool Json::Parse(const QByteArray& text, Json* out) {
  JsonReader reader;
  bool read = false;
  try {
    read = nlohmann::json::sax_parse(text.begin(), text.end(), &reader);
  } catch (const std::exception&) {  // out of a hostile length; the parser itself reports by its result
  }
  *out = read ? reader.result : Json();
  return read;
}

// Unreadable text gives the same null as the text "null"; the other Parse() tells them apart.
Json Json::Parse(const QByteArray& text) {
  Json value;
  Parse(text, &value);
  return value;
}

QByteArray Json::Write(bool asciiOnly) const {
  QByteArray out;
  WriteTo(&out, asciiOnly);
  return out;
}

void Json::WriteTo(QByteArray* out, bool asciiOnly) const {
  // A fraction that was read goes out as it stood: 1.50 stays 1.50 and isn't shortened to 1.5.
  if (!written_.isEmpty()) {
    out->append(written_);
  } else if (IsNull()) {
    out->append("null");
  } else if (IsBool()) {
    out->append(std::get<bool>(value_) ? "true" : "false");
  } else if (IsInt()) {
    out->append(QByteArray::number(std::get<qint64>(value_)));
  } else if (IsDouble()) {
    const double number = std::get<double>(value_);
    // JSON has no NaN or infinity, though ToText() does give their names.
    out->append(std::isfinite(number) ? GeneralForm(number) : QByteArray("null"));
  } else if (IsText()) {
    WriteText(std::get<QString>(value_), out, asciiOnly);
  } else if (IsList()) {
    out->append('[');
    for (size_t i = 0; i < Items().size(); ++i) {
      if (i) out->append(',');
      Items()[i].WriteTo(out, asciiOnly);
    }
    out->append(']');
  } else {
    out->append('{');
    for (size_t i = 0; i < GetMembers().size(); ++i) {
      if (i) out->append(',');
      WriteText(GetMembers()[i].first, out, asciiOnly);
      out->append(':');
      GetMembers()[i].second.WriteTo(out, asciiOnly);
    }
    out->append('}');
  }
}

QString Json::ToText(const QString& fallback) const {
  if (IsText()) return std::get<QString>(value_);
  if (IsInt()) return QString::number(std::get<qint64>(value_));
  if (IsDouble()) return QString::fromLatin1(GeneralForm(std::get<double>(value_)));
  if (IsBool()) return std::get<bool>(value_) ? u"True"_s : u"False"_s;
  return fallback;
}

// Reads the value as a whole number from low to high. A negative result goes into *negative, zero
// and above into *positive, and the other one isn't touched. Text with a fraction or an exponent
// is refused; "-0" counts as 0.
bool Json::ReadInteger(qint64 low, quint64 high, qint64* negative, quint64* positive) const {
  const QString text = ToText().trimmed();
  const bool minus = text.startsWith('-');
  const QStringView digits = QStringView(text).sliced(minus || text.startsWith('+') ? 1 : 0);
  if (digits.isEmpty()) return false;
  quint64 size = 0;
  for (const QChar digit : digits) {
    const uint value = digit.unicode() - u'0';
    // A character below '0' wraps to a large unsigned value and so fails the first test too. The
    // second has to come before the multiplication, which could otherwise wrap past the quint64
    // range.
    if (value > 9 || size > (std::numeric_limits<quint64>::max() - value) / 10) return false;
    size = size * 10 + value;
  }
  if (!minus || size == 0) {
    *positive = size;
    // *positive is set by now even if the size is too large, so it counts only when the result is
    // true.
    return size <= high;
  }
  // The lowest qint64 has no positive counterpart, hence the detour by one: low = -128 allows
  // sizes up to 127 + 1 = 128, and 128 then becomes -127 - 1 = -128.
  if (low == 0 || size > static_cast<quint64>(-(low + 1)) + 1) return false;
  *negative = -static_cast<qint64>(size - 1) - 1;
  return true;
}

double Json::ToDouble(double fallback) const {
  if (IsDouble()) return std::get<double>(value_);
  if (IsInt()) return static_cast<double>(std::get<qint64>(value_));
  bool read = false;
  const double number =
      IsText() ? std::get<QString>(value_).trimmed().toDouble(&read) : 0;  // "." in every locale
  return read ? number : fallback;
}

bool Json::ToBool(bool fallback) const {
  if (IsBool()) return std::get<bool>(value_);
  const QString text = ToText().trimmed();
  // Goes by the text form, so the numbers 1 and 1.0 count as true too, while 2 gives the fallback.
  if (text == u"1" || text.compare(u"true", Qt::CaseInsensitive) == 0) return true;
  if (text == u"0" || text.compare(u"false", Qt::CaseInsensitive) == 0) return false;
  return fallback;
}

// The pointer leads into the member vector: adding or removing a member can leave it dangling.
const Json* Json::Find(const QString& key) const {
  if (!IsMap()) return nullptr;
  const auto& map = *std::get<std::shared_ptr<Map>>(value_);
  const int place = map.Place(key);
  return place < 0 ? nullptr : &map.members[place].second;
}

Json Json::operator[](const QString& key) const {
  const Json* found = Find(key);
  return found ? *found : Json();
}

Json& Json::Set(const QString& key, Json value) {
  // Null turns into a map, while on a number, a text or a list the call changes nothing.
  if (IsNull()) *this = MakeMap();
  if (IsMap()) std::get<std::shared_ptr<Map>>(value_)->Set(key, std::move(value));
  return *this;
}

bool Json::Remove(const QString& key) {
  if (!IsMap()) return false;
  auto& map = *std::get<std::shared_ptr<Map>>(value_);
  const int place = map.Place(key);
  if (place < 0) return false;
  map.members.erase(map.members.begin() + place);
  // The members behind the removed one have moved up by one, so their places are counted anew.
  map.Index();
  return true;
}

const Json::Members& Json::GetMembers() const {
  static const Members kNone;
  return IsMap() ? std::get<std::shared_ptr<Map>>(value_)->members : kNone;
}

Json Json::At(int index) const {
  return index >= 0 && index < static_cast<int>(Items().size()) ? Items()[index] : Json();
}

Json& Json::Append(Json value) {
  if (IsNull()) *this = MakeList();
  if (IsList()) MutableItems()->push_back(std::move(value));
  return *this;
}

const Json::List& Json::Items() const {
  static const List kNone;
  return IsList() ? *std::get<std::shared_ptr<List>>(value_) : kNone;
}

Json::List* Json::MutableItems() {
  return IsList() ? std::get<std::shared_ptr<List>>(value_).get() : nullptr;
}

int Json::Size() const {
  // Text and numbers have size 0, as Items() is empty for them.
  return static_cast<int>(IsMap() ? GetMembers().size() : Items().size());
}

Json Json::Clone() const {
  // Enough for plain values, and it takes a number's written form along; a container would still
  // be shared.
  Json copy = *this;
  if (IsList()) {
    copy = MakeList();
    for (const Json& item : Items()) copy.Append(item.Clone());
  } else if (IsMap()) {
    copy = MakeMap();
    for (const auto& [key, value] : GetMembers()) copy.Set(key, value.Clone());
  }
  return copy;
}

bool Json::operator==(const Json& other) const {
  // Kinds must match, so 1 and 1.0 differ. Maps are compared in order: {"a":1,"b":2} isn't equal
  // to {"b":2,"a":1}. Containers need their own cases because the last line would compare only
  // their pointers.
  if (value_.index() != other.value_.index()) return false;
  if (IsList()) return Items() == other.Items();
  if (IsMap()) return GetMembers() == other.GetMembers();
  return value_ == other.value_;
}
