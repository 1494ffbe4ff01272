#include "platform/account_sdk/crash/vyro_crash.h"

#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QtDebug>

#include <mutex>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/orbx_log.h"

namespace {

// Stands behind the crash library: reports stay on this device, in one file that doesn't grow without end.
void IgnoreCall() {}
void Ignore(int32_t) {}
void IgnoreText(const char*) {}

void KeepReport(int32_t severity, const char* message) {
  constexpr qint64 kLargest = 1 << 20;
  static std::mutex lock;
  const std::lock_guard guard(lock);
  QDir().mkpath(DataFolder());
  QFile file(DataFolder() + u"/CrashReports.log"_s);
  if (!file.open(file.size() > kLargest ? QIODevice::WriteOnly : QIODevice::Append)) return;
  file.write(QDateTime::currentDateTimeUtc().toString(Qt::ISODate).toLatin1() + ' ' +
             QByteArray::number(severity) + ' ' + message + '\n');
}

}  // namespace

NativeLibrary& Ferrix() {
  static NativeLibrary library = [] {
    NativeLibrary ferrix("Ferrix", Nimbo::VYRO::VYROLog::Log, Nimbo::VYRO::VYROLog::LogError);
    for (const char* entry :
         {"fx_configAutoReportLogLevelAdapter", "fx_configDebugModeAdapter", "fx_configGameTypeAdapter"})
      ferrix.Export(entry, Ignore);
    for (const char* entry : {"fx_configCrashServerUrlAdapter", "fx_initWithAppIdAdapter",
                              "fx_setUserIdAdapter", "fx_setLogPathAdapter"})
      ferrix.Export(entry, IgnoreText);
    for (const char* entry :
         {"fx_vantaCrashCallback", "fx_unregisterVantaCrashCallback", "fx_vantaCrashLogCallback"})
      ferrix.Export(entry, IgnoreCall);
    ferrix.Export("fx_reportExceptionAdapter", KeepReport);
    return ferrix;
  }();
  return library;
}

namespace Nimbo::VYRO {

constexpr char kHeader[] = "[FerrixPlugin-Vanta]";

void VYROLog::Log(const QString& message) {
  if (level <= Level::Log) qInfo().noquote() << QLatin1String(kHeader) + message;
}
void VYROLog::LogError(const QString& message) {
  if (level <= Level::Error) qCritical().noquote() << QLatin1String(kHeader) + message;
}

void VYROCrash::ConfigAutoReportLogLevel(int level) {
  Ferrix().Call({"fx_configAutoReportLogLevelAdapter", "ConfigAutoReportLogLevel",
                 "ConfigAutoReportLogLevel  level=%1"},
                level);
}
void VYROCrash::ConfigDebugMode(bool enable) {
  Ferrix().Call({"fx_configDebugModeAdapter", "ConfigDebugMode", "ConfigDebugMode  enable=%1"}, enable);
}
void VYROCrash::ConfigCrashServerUrl(Text serverUrl) {
  Ferrix().Call(
      {"fx_configCrashServerUrlAdapter", "ConfigCrashServerUrl", "ConfigCrashServerUrl  serverUrl=%1"},
      serverUrl);
}
void VYROCrash::ConfigGameType(int gameType) {
  Ferrix().Call({"fx_configGameTypeAdapter", "SetGameType", "SetGameType gameType=%1"}, gameType);
}
void VYROCrash::InitWithAppId(Text appId) {
  constexpr int kGame = 2;
  ConfigGameType(kGame);
  Ferrix().Call({"fx_initWithAppIdAdapter", "InitWithAppId", "InitWithAppId appId = %1"}, appId);
}
void VYROCrash::SetUserId(Text userId) {
  Ferrix().Call({"fx_setUserIdAdapter", "SetUserId", "SetUserId userId = ***"}, userId);
}
void VYROCrash::SetLogPath(Text logPath) {
  Ferrix().Call({"fx_setLogPathAdapter", "SetLogPath", "SetLogPath logPath = %1"}, logPath);
}
void VYROCrash::SetCrashCallback() {
  Ferrix().Call({"fx_vantaCrashCallback", "SetCrashCallback", "SetCrashCallback"});
}
void VYROCrash::UnsetCrashCallback() {
  Ferrix().Call({"fx_unregisterVantaCrashCallback", "UnsetCrashCallback", "UnsetCrashCallback"});
}
void VYROCrash::SetCrashLogCallback() {
  Ferrix().Call({"fx_vantaCrashLogCallback", "SetCrashLogCallback", "SetCrashLogCallback"});
}
void VYROCrash::ReportException(int severity, Text message) {
  Ferrix().Call({"fx_reportExceptionAdapter", "ReportException"}, severity, ORBX::ORBXLog::Mask(message));
}

}  // namespace Nimbo::VYRO
