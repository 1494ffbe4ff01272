/*
 * Keeps the one table of chat faces, which links a code in a message to a picture's name. All
 * fills it from the resource on its first call and then hands out the same table, while Load
 * clears and refills it from given text.
 */
#include "foundation/display/chat_faces.h"

#include <algorithm>

#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "engine/text/xml.h"
#include "foundation/log.h"

static std::vector<ChatFaces::Face>& Table() {
  static std::vector<ChatFaces::Face> faces;
  return faces;
}

const std::vector<ChatFaces::Face>& ChatFaces::All() {
  // The static makes this happen once, even if Load fails. A table loaded by hand before the first
  // call of All is replaced here.
  static const bool loaded = Load(Resources::ReadText(u"Config/face_mobile"_s));
  Q_UNUSED(loaded);
  return Table();
}

bool ChatFaces::Load(const QByteArray& xml) {
  Table().clear();
  XmlDocument document;
  bool read = XmlDocument::Parse(xml, &document);
  for (const XmlElement& element : document.FindAll("//NormalFace/Face")) {
    if (!element.HasAttribute("Shortcuts")) continue;
    const Face face{element.Attribute("Shortcuts"), element.Attribute("spritename")};
    const auto same = [&](const Face& known) { return known.shortcut == face.shortcut; };
    read = std::none_of(Table().begin(), Table().end(), same);
    if (!read) break;
    Table().push_back(face);
  }
  if (!read) Log::Error(u"Failed to load facemobile.xml."_s);
  return read;
}
