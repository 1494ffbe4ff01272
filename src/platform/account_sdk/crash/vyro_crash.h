#pragma once

#include <QString>

#include "platform/account_sdk/result_event.h"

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
  // What the library asks and tells around a crash. The one that stands in for it keeps its reports on this
  // device and raises none of them.
  struct Ret {
    int methodId = 0, crashType = 0, result = 0;
  };
  inline static ResultEvent<Ret, QString> CrashBaseRetEvent, CrashSetLogPathRetEvent;
  inline static ResultEvent<Ret> CrashLogUploadRetEvent;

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
