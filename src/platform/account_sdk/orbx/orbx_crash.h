#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_base_ret.h"

namespace Nimbo::ORBX {

// The account SDK's own crash reports. The library asks for extra data on the crashing thread and waits for
// the text.
enum class ORBXCrashLevel {
  GlitraLogLevelSilent,
  GlitraLogLevelError,
  GlitraLogLevelWarn,
  GlitraLogLevelInfo,
  GlitraLogLevelDebug,
  GlitraLogLevelVerbose
};

class ORBXCrash {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXBaseRet, QString> CrashBaseRetEvent;

  static void LogInfo(int level, Text tag, Text log) {
    OrbxBridgeAdapter().Call({"logInfoAdapter", "LogInfo", "LogInfo  level=%1 tag=%2 log=%3"}, level, tag,
                             log);
  }
  static void SetUserValue(Text key, Text value) {
    OrbxBridgeAdapter().Call({"setUserValueAdapter", "SetUserValue", "SetUserValue  key=%1 value=%2"}, key,
                             value);
  }
  static void SetUserId(Text userId) {
    OrbxBridgeAdapter().Call({"setUserIdAdapter", "SetUserId", "SetUserId userId = %1"}, userId);
  }
  static void CloseCrashReport() {
    OrbxBridgeAdapter().Call({"closeCrashReportAdapter", "Close Crash Report", "Close Crash Report = "});
  }
  static void SetCrashCallback() { OrbxBridgeAdapter().Call({"vantaCrashCallback", "SetCrashCallback"}); }
  static void ReportException(int type, Text name, Text message, Text stack, const Json& extra) {
    OrbxBridgeAdapter().Call({"reportExceptionAdapter", "ReportException"}, type, name, message, stack,
                             QString::fromUtf8(extra.Write(true)));
  }

  // The reporters that the SDK's configuration names. This client has none of its own, so each is reported
  // missing.
  static void InitCrash() { ForEachReporter("Init Crash", "InitCrash"); }
  static void SetAutoReportLogLevel(int level) {
    ORBXLog::Log("SetAutoReportLogLevel, level= " + QString::number(level));
    ForEachReporter("Set report level", "SetAutoReportLogLevel");
  }

  static QString OnCrashCallbackData(Text json) { return Answer("OnCrashCallbackData", json); }
  static QString OnCrashCallbackMessage(Text json) { return Answer("OnCrashCallbackMessage", json); }

 private:
  static void ForEachReporter(const char* line, const char* name);
  static QString Answer(const char* name, Text json);
};

}  // namespace Nimbo::ORBX
