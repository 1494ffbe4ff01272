#pragma once

#include <QByteArray>
#include <QString>

#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <vector>

// An element of an XmlDocument; cheap to copy, and keeps its document alive. A missing element is null, and
// every question to it gives the fallback.
class XmlElement {
 public:
  XmlElement() = default;
  explicit operator bool() const { return !node_.empty(); }

  QString Name() const { return QString::fromUtf8(node_.name()); }
  QString Text() const { return QString::fromUtf8(node_.text().get()); }
  bool HasAttribute(const char* name) const { return !node_.attribute(name).empty(); }
  QString Attribute(const char* name, const QString& fallback = {}) const;
  // White space around the number and a sign are allowed; anything else, or no such attribute, gives nothing.
  std::optional<qint64> Number(const char* name) const;

  std::vector<XmlElement> Children() const;  // elements only, in document order
  XmlElement Child(const char* name) const { return {document_, node_.child(name)}; }
  std::vector<std::pair<QString, QString>> Attributes() const;

  void SetText(const QString& text);
  void SetAttribute(const char* name, const QString& value);
  XmlElement Append(const QString& name);      // a new last child
  XmlElement ChildOrNew(const QString& name);  // the first child of that name, appended when missing
  void Remove() { node_.parent().remove_child(node_); }  // with all that is below it

 private:
  friend class XmlDocument;
  XmlElement(std::shared_ptr<pugi::xml_document> document, pugi::xml_node node)
      : document_(std::move(document)), node_(node) {}

  std::shared_ptr<pugi::xml_document> document_;
  pugi::xml_node node_;
};

// A document with searches over the whole of it. Nothing outside the given text is ever read: no DTD, no
// entities. Copies share the document.
class XmlDocument {
 public:
  XmlDocument() : document_(std::make_shared<pugi::xml_document>()) {}
  // False when it isn't well formed; *out is then empty.
  static bool Parse(const QByteArray& text, XmlDocument* out);
  static XmlDocument Make(const QString& rootName);

  bool IsEmpty() const { return document_->document_element().empty(); }
  XmlElement Root() const { return {document_, document_->document_element()}; }
  // Elements at an XPath such as "//Root/GameUrl/NewH5Url", in document order; none for a bad path.
  std::vector<XmlElement> FindAll(const char* path) const;
  XmlElement Find(const char* path) const;  // the first of them, or null
  QByteArray Write() const;

 private:
  std::shared_ptr<pugi::xml_document> document_;
};
