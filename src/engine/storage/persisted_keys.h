#pragma once

#include <QString>

#include "engine/text/json.h"

// Small values that outlive the process ("FirstOpenApp", "SystemLanguage" …), by key. Every change is written
// at once, beside the old file, so that an interrupted save loses at most the last change.
class PersistedKeys {
 public:
  static bool HasKey(const QString& key);
  static int GetInt(const QString& key, int fallback = 0);
  static double GetFloat(const QString& key, double fallback = 0);
  static QString GetString(const QString& key, const QString& fallback = {});
  static void SetInt(const QString& key, int value) { Set(key, value); }
  static void SetFloat(const QString& key, double value) { Set(key, value); }
  static void SetString(const QString& key, const QString& value) { Set(key, value); }
  static void DeleteKey(const QString& key);
  static void Reload();  // reads the file again, as a new process would

 private:
  static void Set(const QString& key, const Json& value);
};
