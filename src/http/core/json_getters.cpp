/*
 * Reads single values out of parsed replies and gives a default, or nullopt from the two stricter
 * readers, where the value doesn't fit.
 */
#include "http/core/json_getters.h"

#include <QLocale>

Json JsonGetters::ReadObject(const QByteArray& text) {
  const Json value = Json::Parse(text);
  return value.IsMap() ? value : Json();
}

Json JsonGetters::ReadObject(const QString& text) {
  return ReadObject(text.toUtf8());
}

float JsonGetters::GetJsonFloat(const Json& map, const QString& key) {
  // Always with "." as decimal point: the device's own number format would read 7.5 as 75 in half of Europe.
  bool read = false;
  const float value = QLocale::c().toFloat(map[key].ToText().trimmed(), &read);
  return read ? value : 0;
}

Json JsonGetters::GetJsonList(const Json& map, const QString& key) {
  const Json value = map[key];
  return value.IsList() ? value : Json::MakeList();
}

Json JsonGetters::GetJsonDictionary(const Json& map, const QString& key) {
  const Json value = map[key];
  return value.IsMap() ? value : Json::MakeMap();
}

std::optional<QString> JsonGetters::GetJsonBase64String(const Json& map, const QString& key) {
  QByteArray text = map[key].ToText().toUtf8();
  for (const char* blank : {" ", "\t", "\r", "\n"}) text.replace(blank, "");
  // Checked after the blanks are removed: "YWI=" gives "ab", while "YWI" has three characters and
  // gives none.
  if (text.size() % 4 != 0) return std::nullopt;
  const auto decoded = QByteArray::fromBase64Encoding(text, QByteArray::AbortOnBase64DecodingErrors);
  if (!decoded) return std::nullopt;
  return QString::fromUtf8(decoded.decoded);
}

QString JsonGetters::GetObjectByBytes(const QByteArray& bytes) {
  Json map = Json::MakeMap();
  for (int i = 0; i < bytes.size(); ++i)
    map.Set(QString::number(i), QString::number(static_cast<quint8>(bytes[i])));
  // The cast above keeps bytes from 128 up positive: 0xFF is written as "255", not "-1".
  return QString::fromUtf8(map.Write());
}

std::optional<QByteArray> JsonGetters::GetJsonBytes(const QString& text, int count) {
  // Bytes from `count` on stay zero, and an empty text gives 30 zeros whatever `count` is.
  QByteArray bytes(30, '\0');
  if (text.isEmpty()) return bytes;
  const Json map = ReadObject(text);
  if (!map.IsMap() || count > bytes.size()) return std::nullopt;
  for (int i = 0; i < count; ++i) {
    const int value = map[QString::number(i)].ToInteger<quint8>(0);
    // 0 is also the default for a missing or unreadable member, so a zero counts only when its
    // text really is "0".
    if (value == 0 && map[QString::number(i)].ToText().trimmed() != "0") return std::nullopt;
    bytes[i] = static_cast<char>(value);
  }
  return bytes;
}
