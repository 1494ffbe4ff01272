/*
 * Wraps pugixml so that callers work with QString and with elements that share ownership of their
 * document. Parse() loads a text and checks its depth before handing out the tree; searches run
 * XPath over the whole document and return elements that hold the same shared pointer. Edits
 * through an element therefore show up in Write() of its document.
 */
#include "engine/text/xml.h"

#include <sstream>

namespace {

// Writing indents every level: the text grows with the square of the depth.
struct DepthCheck : pugi::xml_tree_walker {
  // The root has depth 0, so 100 nested nodes pass, texts included, and returning false stops the
  // walk. At 30000 levels, two blanks per level would make about 900 million blanks for the
  // opening tags alone.
  bool for_each(pugi::xml_node&) override { return depth() < 100; }
};

}  // namespace

QString XmlElement::Attribute(const char* name, const QString& fallback) const {
  const pugi::xml_attribute attribute = node_.attribute(name);
  // An attribute that is present but empty gives "", not the fallback.
  return attribute ? QString::fromUtf8(attribute.value()) : fallback;
}

std::optional<qint64> XmlElement::Number(const char* name) const {
  bool read = false;
  // A missing attribute arrives here as "", which fails to convert and so gives nothing.
  const qint64 number = Attribute(name).trimmed().toLongLong(&read);
  return read ? std::optional(number) : std::nullopt;
}

std::vector<XmlElement> XmlElement::Children() const {
  std::vector<XmlElement> children;
  // The child nodes also include texts and comments, which are passed over.
  for (const pugi::xml_node& child : node_.children())
    if (child.type() == pugi::node_element) children.push_back({document_, child});
  return children;
}

std::vector<std::pair<QString, QString>> XmlElement::Attributes() const {
  std::vector<std::pair<QString, QString>> attributes;
  for (const pugi::xml_attribute& attribute : node_.attributes())
    attributes.emplace_back(QString::fromUtf8(attribute.name()), QString::fromUtf8(attribute.value()));
  return attributes;
}

void XmlElement::SetText(const QString& text) {
  node_.text().set(text.toUtf8().constData());
}

void XmlElement::SetAttribute(const char* name, const QString& value) {
  pugi::xml_attribute attribute = node_.attribute(name);
  // Looking the name up first keeps it from appearing twice in the element.
  if (!attribute) attribute = node_.append_attribute(name);
  attribute.set_value(value.toUtf8().constData());
}

XmlElement XmlElement::Append(const QString& name) {
  return {document_, node_.append_child(name.toUtf8().constData())};
}

XmlElement XmlElement::ChildOrNew(const QString& name) {
  const XmlElement child = Child(name.toUtf8().constData());
  return child ? child : Append(name);
}

bool XmlDocument::Parse(const QByteArray& text, XmlDocument* out) {
  *out = XmlDocument();
  DepthCheck shallow;
  // The added flag keeps blanks that are an element's sole content, as in "<a> </a>", while the
  // indentation between elements is still dropped. The depth is checked last, on a tree that
  // loaded.
  const bool read = out->document_->load_buffer(text.constData(), text.size(),
                                                pugi::parse_default | pugi::parse_ws_pcdata_single) &&
                    !out->IsEmpty() && out->document_->traverse(shallow);
  // A failed load can leave the part read so far in the tree, so a fresh document replaces it.
  if (!read) *out = XmlDocument();
  return read;
}

XmlDocument XmlDocument::Make(const QString& rootName) {
  XmlDocument made;
  made.document_->append_child(rootName.toUtf8().constData());
  return made;
}

std::vector<XmlElement> XmlDocument::FindAll(const char* path) const {
  std::vector<XmlElement> found;
  try {
    pugi::xpath_node_set nodes = document_->select_nodes(path);
    // XPath results may come unsorted, and Find() relies on the first being the earliest in the
    // document.
    nodes.sort();
    // A path can also select attributes, as "//A/@n" does; these have no node and are skipped.
    for (const pugi::xpath_node& node : nodes)
      if (node.node()) found.push_back({document_, node.node()});
  } catch (const pugi::xpath_exception&) {
    found.clear();
  }
  return found;
}

XmlElement XmlDocument::Find(const char* path) const {
  const auto found = FindAll(path);
  return found.empty() ? XmlElement() : found.front();
}

QByteArray XmlDocument::Write() const {
  std::ostringstream out;
  document_->save(out, "  ", pugi::format_default, pugi::encoding_utf8);
  return QByteArray::fromStdString(out.str());
}
