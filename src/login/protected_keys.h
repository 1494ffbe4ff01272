#pragma once

#include <QString>

// Small secrets that outlive the process, by key: encrypted (AES-256-GCM) under a key of this installation
// that only its user can read. What was changed from outside reads as absent.
class ProtectedKeys {
 public:
  static QString GetString(const QString& key, const QString& fallback = {});
  static void SetString(const QString& key, const QString& value);
  static void DeleteKey(const QString& key);
};
