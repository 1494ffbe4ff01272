#pragma once

#include <QString>

enum class FXLogSeverity { Log, LogDebug, LogInfo, LogWarning, LogAssert, LogError, LogException };

// What an application derives from to hear of a crash, and to add its log to the report.
class FerrixCallback {
 public:
  virtual ~FerrixCallback() = default;
  virtual QString OnCrashBaseRetEvent(int methodId, int crashType) = 0;
};
class FerrixLogCallback {
 public:
  virtual ~FerrixLogCallback() = default;
  virtual QString OnSetLogPathEvent(int methodId, int crashType) = 0;
  virtual void OnLogUploadResultEvent(int methodId, int crashType, int result) = 0;
};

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
