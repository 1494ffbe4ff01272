#pragma once

#include <QString>

#include <optional>

#include "engine/text/json.h"

// How every reply of the web services is read: a missing reply, a missing key, null or a value of another
// kind gives the default (0, an empty text, a new empty container), a number may come as text and a text as
// number. CGIMaker inherits these, so callers write CGIMaker::GetJsonInt(reply, "result").
class JsonGetters {
 public:
  // The reply as a map; null when the text is no JSON object.
  static Json ReadObject(const QString& text);
  static Json ReadObject(const QByteArray& text);

  static qint32 GetJsonInt(const Json& map, const QString& key) { return map[key].ToInteger<qint32>(); }
  static qint64 GetJsonLong(const Json& map, const QString& key) { return map[key].ToInteger<qint64>(); }
  static quint32 GetJsonUint(const Json& map, const QString& key) { return map[key].ToInteger<quint32>(); }
  static quint8 GetJsonByte(const Json& map, const QString& key) { return map[key].ToInteger<quint8>(); }
  static float GetJsonFloat(const Json& map, const QString& key);
  static QString GetJsonString(const Json& map, const QString& key) { return map[key].ToText(""); }
  // The map's own list or map, not a copy: what is added to it is added to the reply.
  static Json GetJsonList(const Json& map, const QString& key);
  static Json GetJsonDictionary(const Json& map, const QString& key);
  // Base64 of a UTF-8 text. None when the value is no Base64.
  static std::optional<QString> GetJsonBase64String(const Json& map, const QString& key);

  // A row of bytes as an object, {"0":"1","1":"255"}, and back into 30 bytes, of which the first `count` are
  // read. None when `text` holds anything but that.
  static QString GetObjectByBytes(const QByteArray& bytes);
  static std::optional<QByteArray> GetJsonBytes(const QString& text, int count);
};
