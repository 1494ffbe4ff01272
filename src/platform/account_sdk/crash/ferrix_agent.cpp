#include "platform/account_sdk/crash/ferrix_agent.h"

#include <QtDebug>

#include <exception>

#include "engine/literals.h"
#include "platform/account_sdk/crash/vyro_crash.h"

using Nimbo::VYRO::VYROCrash;

namespace {

constexpr FXLogSeverity kLeast = FXLogSeverity::LogError;
const QString kOwnLine = u"[FerrixAgent] <Log>"_s;
QtMessageHandler previousHandler = nullptr;
std::terminate_handler previousTerminate = nullptr;

FXLogSeverity SeverityOf(QtMsgType type) {
  switch (type) {
    case QtWarningMsg:
      return FXLogSeverity::LogWarning;
    case QtCriticalMsg:
      return FXLogSeverity::LogError;
    case QtFatalMsg:
      return FXLogSeverity::LogException;
    default:
      return FXLogSeverity::Log;
  }
}

void Report(FXLogSeverity severity, const QString& message) {
  static thread_local bool reporting = false;  // a failed report writes lines of its own
  if (severity < kLeast || reporting || message.contains(kOwnLine)) return;
  reporting = true;
  VYROCrash::ReportException(static_cast<int>(severity), message);
  reporting = false;
}

void OnLine(QtMsgType type, const QMessageLogContext& context, const QString& message) {
  Report(SeverityOf(type), message);
  if (previousHandler) previousHandler(type, context, message);
}

[[noreturn]] void OnTerminate() {
  QString what = u"terminated"_s;
  try {
    if (const auto failure = std::current_exception()) std::rethrow_exception(failure);
  } catch (const std::exception& failure) {
    what = QString::fromUtf8(failure.what());
  } catch (...) {
  }
  Report(FXLogSeverity::LogException, what);
  if (previousTerminate) previousTerminate();
  std::abort();
}

}  // namespace

void FerrixAgent::Say(const QString& line) {
  if (debugMode_) qInfo().noquote() << kOwnLine + line;
}

void FerrixAgent::ConfigDebugMode(bool enable) {
  debugMode_ = enable;
  VYROCrash::ConfigDebugMode(enable);
  Say((enable ? u"Enable"_s : u"Disable"_s) + u" the log message print to console"_s);
}

void FerrixAgent::ConfigCrashReporter(int, int logLevel) {
  VYROCrash::ConfigAutoReportLogLevel(logLevel);
}
void FerrixAgent::ConfigAutoReportLogLevel(FXLogSeverity level) {
  VYROCrash::ConfigAutoReportLogLevel(static_cast<int>(level));
}

void FerrixAgent::ConfigCrashServerUrl(const QString& url) {
  Say(u"Config crashServerUrl:"_s + url);
  VYROCrash::ConfigCrashServerUrl(url);
}

void FerrixAgent::InitWithAppId(const QString& appId) {
  if (isInitialized_) return Say(u"FerrixAgent has already been initialized."_s);
  if (appId.isEmpty()) return;
  VYROCrash::InitWithAppId(appId);
  Say(u"Initialized with app id: "_s + appId);
  RegisterExceptionHandler();
}

void FerrixAgent::RegisterExceptionHandler() {
  previousHandler = qInstallMessageHandler(OnLine);
  previousTerminate = std::set_terminate(OnTerminate);
  isInitialized_ = true;
}

void FerrixAgent::SetUserId(const QString& userId) {
  if (!isInitialized_) return;
  Say(u"Set user id"_s);
  VYROCrash::SetUserId(userId);
}
