#include "platform/account_sdk/legacy/nimbo_core.h"

#include <QtDebug>

#include <array>

#include "engine/literals.h"
#include "platform/account_sdk/orbx/delivery.h"

// What stands in for the core has no server: every key of its remote configuration has the default, and its
// log is the process's.
NativeLibrary& NimboCoreLibrary() {
  static NativeLibrary library = [] {
    using Text = const char*;
    static int32_t logLevel = 0;
    NativeLibrary core(
        Nimbo::NimboCoreCommon::PluginName, [](const QString&) {}, [](const QString&) {});
    core.Export(
        "nimbocore_init", +[](Text, int32_t) { return 0; });
    for (Text entry : {"nimbocore_releaseInstance", "nimbo_log_init"})
      core.Export(
          entry, +[] {});
    for (Text entry : {"NimboCore_SetZeltoLogLevel", "NimboCore_SetZeltoLogMode"})
      core.Export(
          entry, +[](int32_t) {});
    core.Export(
        "nimbocore_configure_seturl", +[](Text) { return 0; });
    core.Export(
        "nimbocore_configure_clear", +[] { return 1; });
    core.Export(
        "nimbocore_set_spid", +[](Text) {});
    for (Text entry : {"nimbocore_setUserInfo", "nimbo_log_set_option_str"})
      core.Export(
          entry, +[](Text, Text) {});
    core.Export(
        "nimbo_log_set_option_int", +[](Text, int32_t) {});
    core.Export(
        "nimbo_log_remove_logfile", +[](int32_t, int32_t) {});
    core.Export(
        "nimbo_log_set_loglevel", +[](int32_t level) { logLevel = level; });
    core.Export(
        "nimbo_log_get_loglevel", +[] { return logLevel; });
    core.Export(
        "nimbo_log_logx", +[](int32_t priority, Text line, Text, int32_t, Text, Text tag) {
          if (priority >= logLevel) qInfo("%s: %s", tag, line);
        });
    core.Export(
        "zelto_remoteconfig_SetCallback", +[](void (*)(Text)) {});
    core.Export(
        "zelto_remoteconfig_GetLong", +[](Text, qint64 fallback) { return fallback; });
    core.Export(
        "zelto_remoteconfig_GetDouble", +[](Text, double fallback) { return fallback; });
    for (Text entry : {"zelto_remoteconfig_GetInt", "zelto_remoteconfig_GetBool"})
      core.Export(
          entry, +[](Text, int32_t fallback) { return fallback; });
    core.Export(
        "zelto_remoteconfig_GetString", +[](Text, char* buffer, int32_t size, Text fallback) {
          return int32_t{qstrncpy(buffer, fallback, size) != nullptr};
        });
    return core;
  }();
  return library;
}

namespace Nimbo {
namespace {

void OnConfigureRefreshed(const char* keys) {
  const QString list = QString::fromUtf8(keys);
  qInfo().noquote() << "OnConfigureRefreshed KeyList : " + list;
  ORBX::Guarded([&] { RemoteConfig::RemoteConfigRefreshedEvent(list); });
}

}  // namespace

int NimboCore::Initialize() {
  if (hasInit) return 0;
  const int result = Lib().CallEntry<int>("nimbocore_init", QString(), 0);
  hasInit = true;
  return result;
}

void NimboCore::OnApplicationQuit() {
  qInfo("NimboCore OnApplicationQuit");
  Lib().CallEntry("nimbocore_releaseInstance");
}

RemoteConfig& RemoteConfig::Instance() {
  static RemoteConfig config;
  return config;
}

RemoteConfig::RemoteConfig() {
  Lib().CallEntry("zelto_remoteconfig_SetCallback", &OnConfigureRefreshed);
}

QString RemoteConfig::GetString(Text key, Text defaultValue) const {
  std::array<char, 1280> buffer{};
  const int given = Lib().CallEntry<int>("zelto_remoteconfig_GetString", key, buffer.data(),
                                         static_cast<int>(buffer.size()), defaultValue);
  buffer.back() = '\0';
  return given ? QString::fromUtf8(buffer.data()) : u""_s;
}

}  // namespace Nimbo
