/*
 * Holds one parsed configuration document and looks up addresses in it by path; the caller's own
 * address is the answer while no document is held or the path matches nothing.
 */
#include "foundation/config/common_info_url_manager.h"

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/log.h"

bool CommonInfoUrlManager::Init(const QString& pathText, const std::optional<XmlDocument>& document, int type,
                                const QByteArray& localConfig) {
  xml = document;
  // A given document wins over both sources. Without one, the assignment above has already dropped
  // the previous document, so a failed read leaves none behind.
  if (xml) return true;
  if (type == 1 && localConfig.isEmpty()) Log::Error(u"GameUrlConfig init error localConfig is null"_s);
  const QByteArray text = type == 1 ? localConfig : type == 0 ? ReadWholeFile(pathText) : QByteArray();
  XmlDocument read;
  if (!text.isEmpty() && XmlDocument::Parse(text, &read)) xml = read;
  return xml.has_value();
}

QString CommonInfoUrlManager::GetCommonInfoXmlUrl(const char* nodePath, const QString& DefaultUrl) const {
  const XmlElement element = xml ? xml->Find(nodePath) : XmlElement();
  return element ? element.Attribute("url") : DefaultUrl;
}
