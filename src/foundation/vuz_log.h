#pragma once

#include <QStringList>

// Keeps lines for a log view on the screen, and passes them on to Log.
class VuzLog {
 public:
  enum class LogLevel { None, Normal, Warning, Error };

  static inline bool isShowInfoInScr = false;  // announce each line by WEventType::ShowLogInfo
  static inline LogLevel Level = LogLevel::Normal;
  static inline QStringList listStr;  // the latest lines, oldest first

  static void ShowLog(const QString& text);
  static void JavaLog(const QString& text);  // kept whatever the level
  static void ErrorShow(const QString&) {}
};
