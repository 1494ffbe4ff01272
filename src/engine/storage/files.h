#pragma once

#include <QByteArray>
#include <QString>

// The per-user writable folder that everything the client keeps lives under, without a trailing "/".
// SetDataFolder (--data, tests) must come before its first use.
QString DataFolder();
void SetDataFolder(const QString& folder);

// Writes beside the file and renames, so that an interrupted save leaves the old content. Makes missing
// folders.
bool WriteFileSafely(const QString& path, const QByteArray& bytes);
QByteArray ReadWholeFile(const QString& path);  // empty when it can't be read
