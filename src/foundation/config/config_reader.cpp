/*
 * Turns attribute texts of the configuration document into typed values, with one Put for each
 * target type; the numeric ones share a conversion that throws instead of yielding zero.
 */
#include "foundation/config/config_reader.h"

namespace {

// Surrounding blanks are allowed, so " 1 " reads as 1; empty text, "many" or a number beyond the
// type's range throws before the target is written.
template <class Read>
auto Number(const QString& text, Read read) {
  bool valid = false;
  const auto number = read(text.trimmed(), &valid);
  if (!valid) throw ConfigError{"\"" + text + "\" is no number"};
  return number;
}

}  // namespace

std::optional<QString> GetAttribute(const XmlDocument& document, const char* path, const char* attribute) {
  const XmlElement element = document.Find(path);
  // An element with no attributes counts as absent, which lets callers keep their fallback.
  if (!element || element.Attributes().empty()) return std::nullopt;
  return element.Attribute(attribute);
}

void Put(const QString& text, QString* target) {
  *target = text;
}
void Put(const QString& text, int* target) {
  *target = Number(text, [](const QString& digits, bool* valid) { return digits.toInt(valid); });
}
void Put(const QString& text, qint64* target) {
  *target = Number(text, [](const QString& digits, bool* valid) { return digits.toLongLong(valid); });
}
void Put(const QString& text, quint32* target) {
  *target = Number(text, [](const QString& digits, bool* valid) { return digits.toUInt(valid); });
}
void Put(const QString& text, float* target) {
  *target = Number(text, [](const QString& digits, bool* valid) { return digits.toFloat(valid); });
}
