#pragma once

#include <QByteArray>
#include <QString>
#include <QStringList>

enum class ResourceType { Text, Picture, Sound, View };

// What is compiled into the client below qrc:/, addressed without extension: "Config/LanguageData",
// "Audio/STONE0". The type decides which extensions are tried.
class Resources {
 public:
  static QString File(const QString& path, ResourceType type);  // to open with QFile; empty when missing
  static QString Url(const QString& path, ResourceType type);   // "qrc:/…", for QML; empty when missing
  static QByteArray ReadText(const QString& path);              // whole text resource; empty when missing
  // The resources of a type in a folder, without extension and in the order of their names (numbers by
  // value).
  static QStringList List(const QString& folder, ResourceType type);

  // A folder whose files go before the compiled-in ones; for tests and for work on texts. Empty: none.
  static void SetOverride(const QString& folder);
};
