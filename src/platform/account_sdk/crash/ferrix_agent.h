#pragma once

#include <QString>

enum class FXLogSeverity { Log, LogDebug, LogInfo, LogWarning, LogAssert, LogError, LogException };

// Starts crash reporting, and from then on passes serious lines of the process's log and uncaught failures
// on.
class FerrixAgent {
 public:
  static void ConfigDebugMode(bool enable);
  static void ConfigCrashReporter(int type, int logLevel);
  static void ConfigAutoReportLogLevel(FXLogSeverity level);
  static void ConfigCrashServerUrl(const QString& url);
  static void InitWithAppId(const QString& appId);  // once a run; nothing for an empty id
  static void SetUserId(const QString& userId);     // nothing before that
  static bool IsInitialized() { return isInitialized_; }

 private:
  static void RegisterExceptionHandler();
  static void Say(const QString& line);
  inline static bool isInitialized_ = false, debugMode_ = false;
};
