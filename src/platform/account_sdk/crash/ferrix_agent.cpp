#include "platform/account_sdk/crash/ferrix_agent.h"

#include <QtDebug>

#include <exception>

#include "platform/account_sdk/crash/vyro_crash.h"

using Nimbo::VYRO::VYROCrash;

namespace {

constexpr FXLogSeverity kLeast = FXLogSeverity::LogError;
const QString kOwnLine = QStringLiteral("[FerrixAgent] <Log>");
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
  QString what = QStringLiteral("terminated");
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
  Say((enable ? QStringLiteral("Enable") : QStringLiteral("Disable")) +
      QStringLiteral(" the log message print to console"));
}

void FerrixAgent::ConfigCrashReporter(int, int logLevel) {
  VYROCrash::ConfigAutoReportLogLevel(logLevel);
}
void FerrixAgent::ConfigAutoReportLogLevel(FXLogSeverity level) {
  VYROCrash::ConfigAutoReportLogLevel(static_cast<int>(level));
}

void FerrixAgent::ConfigCrashServerUrl(const QString& url) {
  Say(QStringLiteral("Config crashServerUrl:") + url);
  VYROCrash::ConfigCrashServerUrl(url);
}

void FerrixAgent::InitWithAppId(const QString& appId) {
  if (isInitialized_) return Say(QStringLiteral("FerrixAgent has already been initialized."));
  if (appId.isEmpty()) return;
  VYROCrash::InitWithAppId(appId);
  Say(QStringLiteral("Initialized with app id: ") + appId);
  RegisterExceptionHandler();
}

void FerrixAgent::RegisterExceptionHandler() {
  previousHandler = qInstallMessageHandler(OnLine);
  previousTerminate = std::set_terminate(OnTerminate);
  isInitialized_ = true;
}

void FerrixAgent::SetUserId(const QString& userId) {
  if (!isInitialized_) return;
  Say(QStringLiteral("Set user id"));
  VYROCrash::SetUserId(userId);
}
