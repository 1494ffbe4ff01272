/*
 * Holds an XML document in memory and carries it from and to its file. Open loads it, the element
 * methods walk down from the root along a path, and Save writes the whole document. After a failed
 * Open the document is empty, and CreateElement then makes a root from the first name of the path.
 */
#include "foundation/settings/xml_base.h"

#include <QFile>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/log.h"

bool XmlBase::Open(const QString& fileName) {
  // Set before the checks, so that Save has its target even when there was no file.
  m_FileName = fileName;
  m_XmlDoc = XmlDocument();
  if (!QFile::exists(fileName)) return false;
  if (XmlDocument::Parse(ReadWholeFile(fileName), &m_XmlDoc)) return true;
  KeepBroken(u"not an XML document"_s);
  return false;
}

void XmlBase::KeepBroken(const QString& why) {
  const QString aside = m_FileName + ".broken";
  // QFile::rename doesn't overwrite, so an older file set aside has to go first.
  QFile::remove(aside);
  const bool kept = QFile::rename(m_FileName, aside);
  Log::Error(m_FileName + ": " + why + (kept ? ", kept as " + aside : QString()));
  m_XmlDoc = XmlDocument();
}

XmlElement XmlBase::FindElement(const QString& path) const {
  const QStringList names = path.split('/', Qt::SkipEmptyParts);
  XmlElement element = GetRoot();
  // The first name must be that of the root. For "/setting/music" the loop then looks up "music"
  // alone; for "/setting" it doesn't run and the root itself is the result.
  if (names.isEmpty() || element.Name() != names.first()) return {};
  for (const QString& name : names.sliced(1)) element = element.Child(name.toUtf8().constData());
  return element;
}

XmlElement XmlBase::CreateElement(const QString& path) {
  const QStringList names = path.split('/', Qt::SkipEmptyParts);
  if (names.isEmpty()) return {};
  if (m_XmlDoc.IsEmpty()) m_XmlDoc = XmlDocument::Make(names.first());
  XmlElement element = GetRoot();
  if (element.Name() != names.first()) return {};
  for (const QString& name : names.sliced(1)) element = element.ChildOrNew(name);
  return element;
}

void XmlBase::SetElement(const QString& path, const QString& value) {
  // An empty path or another root gives a null element, and the value is dropped.
  if (XmlElement element = CreateElement(path)) element.SetText(value);
}

void XmlBase::RemoveElement(const QString& path) {
  FindElement(path).Remove();
}

QString XmlBase::GetSingleElement(const QString& path) const {
  return FindElement(path).Text();
}

bool XmlBase::Save() {
  const bool saved = WriteFileSafely(m_FileName, m_XmlDoc.Write());
  if (!saved) Log::Error("can't write " + m_FileName);
  return saved;
}
