/*
 * Settles on one data folder, and reads and writes whole files.
 */
#include "engine/storage/files.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <QStandardPaths>

static QString& Folder() {
  static QString folder;
  return folder;
}

QString DataFolder() {
  // Looked up at first need and then kept, so a folder set earlier wins.
  if (Folder().isEmpty()) Folder() = QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation);
  return Folder();
}

void SetDataFolder(const QString& folder) {
  // cleanPath() drops a trailing slash, "/tmp/a/" becoming "/tmp/a", so that callers can append
  // "/keys.json".
  Folder() = QDir::cleanPath(QDir(folder).absolutePath());
}

bool WriteFileSafely(const QString& path, const QByteArray& bytes) {
  QDir().mkpath(QFileInfo(path).absolutePath());
  // Unless commit() succeeds, the temporary file is discarded and the target stays as it was.
  QSaveFile file(path);
  // commit() overlooks an error of its last write, so the buffer is emptied first.
  return file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size() && file.flush() &&
         file.commit();
}

QByteArray ReadWholeFile(const QString& path) {
  if (path.isEmpty()) return {};
  QFile file(path);
  return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}
