#pragma once

#include <QString>

// The crash library's bindings. A failed call goes to the console and gets no further.
namespace Nimbo::VYRO {

struct VYROCrashLevel {
  enum {
    FXLogLevelSilent,
    FXLogLevelError,
    FXLogLevelWarn,
    FXLogLevelInfo,
    FXLogLevelDebug,
    FXLogLevelVerbose
  };
};

class VYROLog {
 public:
  enum class Level { None, Log, Warning, Error };
  inline static Level level = Level::Log;
  static void Log(const QString& message);
  static void LogError(const QString& message);
};

class VYROCrash {
 public:
  using Text = const QString&;
  static void ConfigAutoReportLogLevel(int level);
  static void ConfigDebugMode(bool enable);
  static void ConfigCrashServerUrl(Text serverUrl);
  static void ConfigGameType(int gameType);
  static void InitWithAppId(Text appId);
  static void SetUserId(Text userId);
  static void SetLogPath(Text logPath);
  static void SetCrashCallback();
  static void UnsetCrashCallback();
  static void SetCrashLogCallback();
  static void ReportException(int severity, Text message);
};

}  // namespace Nimbo::VYRO
