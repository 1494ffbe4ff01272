#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/result_event.h"

// The game cloud's core: set-up, its log and its remote configuration. Nothing here catches a failure: a
// missing entry throws SdkFailure.
namespace Nimbo {

struct NimboCoreCommon {
  static constexpr char PluginName[] = "nimbocore";
};

struct SDKName {
  static constexpr const char *Core = "NimboCore", *Login = "ORBX", *Account = "TARN", *Crash = "Ferrix",
                              *Analytics = "Ledra", *Lobby = "NEXA", *Push = "Dovr", *Log = "NimboGameLog",
                              *Config = "Zelto", *WebView = "WebView";
};

class NimboCore {
 public:
  using Text = const QString&;
  inline static bool hasInit = false;
  static int Initialize();  // once a run; later calls give 0
  static void SetLogLevel(int level) { Lib().CallEntry("NimboCore_SetZeltoLogLevel", level); }
  static void SetLogMode(int mode) { Lib().CallEntry("NimboCore_SetZeltoLogMode", mode); }
  static bool SetRemoteConfigUrl(Text url) {
    return Lib().CallEntry<bool>("nimbocore_configure_seturl", url);
  }
  static bool ClearRemoteConfigCache() { return Lib().CallEntry<bool>("nimbocore_configure_clear"); }
  static void SetUserInfo(Text channelid, Text openid) {
    Lib().CallEntry("nimbocore_setUserInfo", channelid, openid);
  }
  static void SetSPID(Text spid) { Lib().CallEntry("nimbocore_set_spid", spid); }
  static void OnApplicationQuit();

 private:
  static NativeLibrary& Lib() { return NimboCoreLibrary(); }
};

class NimboGameLog {
 public:
  using Text = const QString&;
  static void SetLogLevel(int logLevel) { Lib().CallEntry("nimbo_log_set_loglevel", logLevel); }
  static int GetLogLevel() { return Lib().CallEntry<int>("nimbo_log_get_loglevel"); }
  static void SetOption(Text key, int value) { Lib().CallEntry("nimbo_log_set_option_int", key, value); }
  static void SetOption(Text key, Text value) { Lib().CallEntry("nimbo_log_set_option_str", key, value); }
  static void Init() { Lib().CallEntry("nimbo_log_init"); }
  static void Log(int priority, Text log, Text file, int line, Text function, Text tag) {
    Lib().CallEntry("nimbo_log_logx", priority, log, file, line, function, tag);
  }
  static void RemoveLogFile(int hoursAgo, int logFileNumLimit) {
    Lib().CallEntry("nimbo_log_remove_logfile", hoursAgo, logFileNumLimit);
  }

 private:
  static NativeLibrary& Lib() { return NimboCoreLibrary(); }
};

class IRemoteConfig {
 public:
  using Text = const QString&;
  virtual ~IRemoteConfig() = default;
  virtual int GetInt(Text key, int defaultValue) const = 0;
  virtual qint64 GetLong(Text key, qint64 defaultValue) const = 0;
  virtual QString GetString(Text key, Text defaultValue) const = 0;
  virtual bool GetBool(Text key, bool defaultValue) const = 0;
  virtual double GetDouble(Text key, double defaultValue) const = 0;
};

class RemoteConfig : public IRemoteConfig {
 public:
  static RemoteConfig& Instance();  // the first use registers for refreshes
  inline static ResultEvent<QString>
      RemoteConfigRefreshedEvent;  // the refreshed keys; on the library's thread

  qint64 GetLong(Text key, qint64 defaultValue) const override {
    return Lib().CallEntry<qint64>("zelto_remoteconfig_GetLong", key, defaultValue);
  }
  int GetInt(Text key, int defaultValue) const override {
    return Lib().CallEntry<int>("zelto_remoteconfig_GetInt", key, defaultValue);
  }
  bool GetBool(Text key, bool defaultValue) const override {
    return Lib().CallEntry<bool>("zelto_remoteconfig_GetBool", key, defaultValue);
  }
  double GetDouble(Text key, double defaultValue) const override {
    return Lib().CallEntry<double>("zelto_remoteconfig_GetDouble", key, defaultValue);
  }
  // The library puts the default in place itself; an empty or refused value is empty.
  QString GetString(Text key, Text defaultValue) const override;

 private:
  RemoteConfig();
  static NativeLibrary& Lib() { return NimboCoreLibrary(); }
};

}  // namespace Nimbo
