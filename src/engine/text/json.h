#pragma once

#include <QByteArray>
#include <QString>

#include <initializer_list>
#include <memory>
#include <utility>
#include <variant>
#include <vector>

// A JSON value as the services' replies need it: members keep their order, lists and maps are shared by
// reference (a copy of a Json sees what is added through another copy; Clone() makes a separate one), and
// numbers keep the form in which they were written. Reading never fails: a value that is missing or of
// another kind gives the fallback.
class Json {
 public:
  using Member = std::pair<QString, Json>;
  using List = std::vector<Json>;
  using Members = std::vector<Member>;

  Json() = default;  // null
  Json(std::nullptr_t) {}
  Json(const QString& text) : value_(text) {}
  Json(const char* text) : value_(QString::fromUtf8(text)) {}
  Json(double number) : value_(number) {}
  Json(float number);
  template <class T, std::enable_if_t<std::is_same_v<T, bool>, int> = 0>
  Json(T value) : value_(value) {}
  template <class T, std::enable_if_t<std::is_integral_v<T> && !std::is_same_v<T, bool>, int> = 0>
  Json(T value) : value_(static_cast<qint64>(value)) {}
  static Json MakeMap(std::initializer_list<Member> members = {});
  static Json MakeList(std::initializer_list<Json> items = {});

  // False for text that is no JSON, or is nested deeper than kMaxDepth; *out is then null.
  static constexpr int kMaxDepth = 200;
  static bool Parse(const QByteArray& text, Json* out);
  static bool Parse(const QString& text, Json* out) { return Parse(text.toUtf8(), out); }
  static Json Parse(const QByteArray& text);  // null when it can't be read
  // Without blanks. With asciiOnly, every character outside 32..126 is written as \uXXXX.
  QByteArray Write(bool asciiOnly = false) const;

  bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
  bool IsBool() const { return std::holds_alternative<bool>(value_); }
  bool IsInt() const { return std::holds_alternative<qint64>(value_); }     // a number without "."
  bool IsDouble() const { return std::holds_alternative<double>(value_); }  // a number with "."
  bool IsNumber() const { return IsInt() || IsDouble(); }
  bool IsText() const { return std::holds_alternative<QString>(value_); }
  bool IsList() const { return std::holds_alternative<std::shared_ptr<List>>(value_); }
  bool IsMap() const { return std::holds_alternative<std::shared_ptr<Map>>(value_); }

  // The text form: a text itself; 12.0 gives "12", 1e21 "1E+21", true "True"; null, lists and maps give "".
  QString ToText(const QString& fallback = {}) const;
  // Numbers are read from the text form, so "5", " 5 " and 5.0 give 5, while 5.5, true and a value outside
  // the type's range give the fallback. An integer too large for 64 bits, or written 1e3, counts as 0.
  int ToInt(int fallback = 0) const { return ToInteger<int>(fallback); }
  qint64 ToLong(qint64 fallback = 0) const { return ToInteger<qint64>(fallback); }
  template <class T>
  T ToInteger(T fallback = 0) const;
  double ToDouble(double fallback = 0) const;
  bool ToBool(bool fallback = false) const;  // also 0 and 1, "true" and "false"

  // Maps. Set() turns a null into a map, replaces a value in place and appends a new key.
  bool Has(const QString& key) const { return Find(key); }
  Json operator[](const QString& key) const;  // null when missing
  Json operator[](const char* key) const { return (*this)[QString::fromUtf8(key)]; }
  Json& Set(const QString& key, Json value);  // gives *this back
  bool Remove(const QString& key);
  const Members& GetMembers() const;  // in order; empty for anything but a map

  // Lists. Append() turns a null into a list.
  Json At(int index) const;  // null when out of range
  Json& Append(Json value);
  const List& Items() const;  // empty for anything but a list
  List* MutableItems();       // none for anything but a list

  int Size() const;  // members or items
  Json Clone() const;
  bool operator==(const Json& other) const;  // by content

 private:
  struct Map;
  friend class JsonReader;
  const Json* Find(const QString& key) const;
  bool ReadInteger(qint64 low, quint64 high, qint64* signedValue, quint64* unsignedValue) const;
  void WriteTo(QByteArray* out, bool asciiOnly) const;

  std::variant<std::monostate, bool, qint64, double, QString, std::shared_ptr<List>, std::shared_ptr<Map>>
      value_;
  QByteArray written_;  // a number's own form, where it differs from ours
};

template <class T>
T Json::ToInteger(T fallback) const {
  qint64 negative = 0;
  quint64 positive = 0;
  const auto low = static_cast<qint64>(std::numeric_limits<T>::min());
  const auto high = static_cast<quint64>(std::numeric_limits<T>::max());
  if (!ReadInteger(low, high, &negative, &positive)) return fallback;
  return negative < 0 ? static_cast<T>(negative) : static_cast<T>(positive);
}
