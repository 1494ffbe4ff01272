#pragma once

#include <QDebug>
#include <QPointer>
#include <QVariant>

#include <memory>

// The loosely typed arguments of events, ShowUI, OnShow, RefreshPanel and Init. An element is a QString,
// bool, int, qint64, double, a std::shared_ptr<const Message> or other shared record, a QPointer<...> or a
// std::function<void()>. MakeArgs builds a list from values; Arg<T> reads one.
using Args = QVariantList;

// What a value is kept as: without const and reference; a literal text is a QString.
template <class T>
using ArgType =
    std::conditional_t<std::is_same_v<std::decay_t<T>, const char*> || std::is_same_v<std::decay_t<T>, char*>,
                       QString, std::decay_t<T>>;

template <class T>
QVariant ArgOf(T&& value) {
  return QVariant::fromValue(ArgType<T>(std::forward<T>(value)));
}
template <class... T>
Args MakeArgs(T&&... values) {
  return Args{ArgOf(std::forward<T>(values))...};
}

// Whether args has an element `index` that can be read as T.
template <class T>
bool HasArg(const Args& args, int index) {
  if (index < 0 || index >= args.size()) return false;
  const QMetaType type = args[index].metaType(), wanted = QMetaType::fromType<T>();
  if (type == wanted) return true;
  if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    const auto number = [](QMetaType t) {
      switch (t.id()) {
        case QMetaType::Int:
        case QMetaType::UInt:
        case QMetaType::LongLong:
        case QMetaType::ULongLong:
        case QMetaType::Long:
        case QMetaType::ULong:
        case QMetaType::Short:
        case QMetaType::Double:
        case QMetaType::Float:
          return true;
        default:
          return bool(t.flags() & QMetaType::IsEnumeration);
      }
    };
    if constexpr (std::is_same_v<T, bool>) return false;
    return number(type);
  }
  return false;
}

// Element `index` as T. Integers convert between their widths. Anything else that doesn't match is logged and
// gives `fallback`, as a missing one does.
template <class T>
T Arg(const Args& args, int index, T fallback = T()) {
  if (!HasArg<T>(args, index)) {
    if (index < args.size())
      qWarning("argument %d is a %s, not a %s", index, args[index].typeName(),
               QMetaType::fromType<T>().name());
    return fallback;
  }
  if constexpr (std::is_enum_v<T>) {
    if (args[index].metaType() != QMetaType::fromType<T>()) return static_cast<T>(args[index].toLongLong());
  }
  return args[index].value<T>();
}
