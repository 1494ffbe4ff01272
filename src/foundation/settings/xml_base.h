#pragma once

#include "engine/text/xml.h"

// An XML document bound to a file; elements are addressed by slash-separated paths such as "/setting/music".
// The file changes only in Save().
class XmlBase {
 public:
  XmlBase() = default;
  XmlBase(const XmlBase&) = delete;
  XmlBase& operator=(const XmlBase&) = delete;
  virtual ~XmlBase() = default;

  // Reads the file, when there is one, and tells whether there was. A file that is no XML document is moved
  // beside itself, with the ending ".broken", and counts as none.
  bool Open(const QString& fileName);

  XmlElement FindElement(const QString& path) const;
  XmlElement CreateElement(const QString& path);  // with all that is missing above it; null for another root
  void SetElement(const QString& path, const QString& value);
  void RemoveElement(const QString& path);
  QString GetSingleElement(const QString& path) const;
  XmlElement GetRoot() const { return m_XmlDoc.Root(); }

  // Replaces the file as a whole, so that an interrupted save leaves the old one.
  bool Save();

 protected:
  void KeepBroken(const QString& why);  // moves the file aside and starts an empty document

  QString m_FileName;
  XmlDocument m_XmlDoc;
};
