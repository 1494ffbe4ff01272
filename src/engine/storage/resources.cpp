/*
 * Turns a path without extension into a file by trying each root folder with each extension of the
 * type. File() does the search, and Url() and ReadText() build on it; List() walks the same roots
 * and extensions to collect names.
 */
#include "engine/storage/resources.h"

#include <QCollator>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QUrl>

#include "engine/literals.h"
#include "engine/storage/files.h"

static QString& Override() {
  static QString folder;
  return folder;
}

// The order is the order of preference: with a.svg and a.png side by side, File() returns a.svg.
static QStringList Extensions(ResourceType type) {
  switch (type) {
    case ResourceType::Text:
      return {"json", "xml", "txt", "sgf", "csv"};
    case ResourceType::Picture:
      return {"svg", "png", "webp", "jpg"};
    case ResourceType::Sound:
      return {"ogg", "wav", "mp3"};
    case ResourceType::View:
      return {"qml"};
  }
  return {};
}

static QStringList Roots() {
  QStringList roots = {u":/"_s};
  if (!Override().isEmpty()) roots.prepend(Override() + "/");
  return roots;
}

void Resources::SetOverride(const QString& folder) {
  Override() = folder;
}

QString Resources::File(const QString& path, ResourceType type) {
  const QStringList extensions = Extensions(type);
  // Roots go outside, so a jpg in the override folder beats a compiled-in svg of the same path.
  for (const QString& root : Roots())
    for (const QString& extension : extensions)
      if (const QString file = root + path + "." + extension; QFile::exists(file)) return file;
  return {};
}

QString Resources::Url(const QString& path, ResourceType type) {
  const QString file = File(path, type);
  if (file.isEmpty()) return {};
  // ":/a.svg" becomes "qrc:/a.svg"; a file of the override folder gets a file URL.
  return file.startsWith(u":/") ? "qrc" + file : QUrl::fromLocalFile(file).toString();
}

QByteArray Resources::ReadText(const QString& path) {
  return ReadWholeFile(File(path, ResourceType::Text));
}

QStringList Resources::List(const QString& folder, ResourceType type) {
  QStringList names, filters;
  for (const QString& extension : Extensions(type)) filters += "*." + extension;
  // A name found under several extensions or in both roots is listed once.
  for (const QString& root : Roots())
    for (const QFileInfo& file : QDir(root + folder).entryInfoList(filters, QDir::Files))
      if (!names.contains(file.completeBaseName())) names += file.completeBaseName();
  QCollator byNumber{QLocale(QLocale::English)};  // the C locale knows no numbers
  byNumber.setNumericMode(true);
  std::sort(names.begin(), names.end(), byNumber);
  return names;
}
