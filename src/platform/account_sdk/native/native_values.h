#pragma once

#include <QByteArray>
#include <QString>

#include <cstdint>
#include <cstdlib>

#include "engine/literals.h"
#include "platform/account_sdk/sdk_record.h"

// How values travel to the C entries of a native library and back, and how the log shows them.
namespace native {

struct Secret {  // a text that the log may not show
  QString text;
};

template <class T>
struct Argument {  // a number as itself, a bool as a 32-bit integer
  using Native = std::conditional_t<std::is_same_v<T, bool>, int32_t, T>;
  explicit Argument(T value) : value(value) {}
  operator Native() const { return value; }
  Native value;
};

struct TextArgument {  // lasts for the call; an absent text is a null pointer
  using Native = const char*;
  explicit TextArgument(const QString& text) : bytes(text.isNull() ? QByteArray() : text.toUtf8()) {}
  operator const char*() const { return bytes.isNull() ? nullptr : bytes.constData(); }
  QByteArray bytes;
};
template <>
struct Argument<QString> : TextArgument {
  using TextArgument::TextArgument;
};
template <>
struct Argument<Secret> : TextArgument {
  explicit Argument(const Secret& secret) : TextArgument(secret.text) {}
};
template <class R>
struct Argument<const R*> : TextArgument {  // a record goes as its JSON text
  static const R& Present(const R* record) {
    if (!record) throw SdkFailure(u"the record is absent"_s);
    return *record;
  }
  explicit Argument(const R* record) : TextArgument(Present(record).ToString()) {}
};

template <class R>
struct Result {
  using Native = std::conditional_t<std::is_same_v<R, bool>, int32_t, R>;
  static R Take(Native value) { return static_cast<R>(value); }
};
template <>
struct Result<void> {
  using Native = void;
};
template <>
struct Result<QString> {  // allocated by the library with malloc
  using Native = char*;
  static QString Take(char* text) {
    const QString copy = text ? u""_s + QString::fromUtf8(text) : QString();
    std::free(text);
    return copy;
  }
};

inline QString Shown(const QString& text) {
  return text;
}
inline QString Shown(const Secret&) {
  return u"***"_s;
}
inline QString Shown(bool value) {
  return value ? u"True"_s : u"False"_s;
}
inline QString Shown(int32_t value) {
  return QString::number(value);
}
inline QString Shown(double value) {
  return QString::number(value);
}
inline QString Shown(const JsonSerializable* record) {
  return record ? record->ToString() : QString();
}

}  // namespace native
