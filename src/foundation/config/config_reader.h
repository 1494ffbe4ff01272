#pragma once

#include <optional>

#include "engine/text/xml.h"

// How the configuration stores read the common-info document: values stand in attributes, found by searches
// over the whole document. A value that must be a number and is none throws ConfigError; every store catches
// it at the end of the part of its reading that the failure may end.
struct ConfigError {
  QString text;
};

// The attribute of the first element at the path; empty when the element lacks it. Nothing without such an
// element or when it has no attributes at all.
std::optional<QString> GetAttribute(const XmlDocument& document, const char* path, const char* attribute);

// Parses the text into the target, by its type.
void Put(const QString& text, QString* target);
void Put(const QString& text, int* target);
void Put(const QString& text, qint64* target);
void Put(const QString& text, quint32* target);
void Put(const QString& text, float* target);

template <class T>
T Parse(const QString& text) {
  T value{};
  Put(text, &value);
  return value;
}

template <class T>
T GetAttributeValue(const T& fallback, const XmlDocument& document, const char* path, const char* attribute) {
  const std::optional<QString> text = GetAttribute(document, path, attribute);
  return text ? Parse<T>(*text) : fallback;
}

// The attribute of every element at the path, in document order; each must have it.
template <class T>
std::vector<T> ReadAll(const XmlDocument& document, const char* path, const char* attribute) {
  std::vector<T> values;
  for (const XmlElement& element : document.FindAll(path)) {
    if (!element.HasAttribute(attribute)) throw ConfigError{QLatin1String(path) + " without " + attribute};
    values.push_back(Parse<T>(element.Attribute(attribute)));
  }
  return values;
}
