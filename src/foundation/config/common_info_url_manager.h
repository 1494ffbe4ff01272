#pragma once

#include "engine/singleton.h"
#include "engine/text/xml.h"

#include <optional>

// The common-info document of the last configuration load, for single addresses asked by path.
class CommonInfoUrlManager : public SingletonBase<CommonInfoUrlManager> {
 public:
  static CommonInfoUrlManager& Instance() { return Inst(); }

  // Takes the given document; without one, reads the file (type 0) or the built-in copy (type 1). False, and
  // no document is kept, when there is nothing to read or it is no XML.
  bool Init(const QString& pathText, const std::optional<XmlDocument>& xml, int type = 0,
            const QByteArray& localConfig = {});
  using SingletonBase::Init;

  // The "url" of the first element at the path, empty when it has none; DefaultUrl when there is no such
  // element.
  QString GetCommonInfoXmlUrl(const char* nodePath, const QString& DefaultUrl) const;

  std::optional<XmlDocument> xml;
};
