/*
 * Carries log lines from Qt's message handler, the tagged helpers and the terminate handler into
 * hourly files. All of them end in WriteCharacters, which masks secrets, picks the file and writes
 * under one lock. RegisterLogCallBack puts the handlers in place; LogReporter calls it and later
 * gathers the newest files into a single one.
 */
#include "app/log_listener.h"

#include <QDir>
#include <QFile>
#include <QLoggingCategory>

#include <exception>
#include <mutex>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/secrets.h"
#include "foundation/tools/file_manager.h"

namespace {

std::recursive_mutex lock;  // opening a file may log, too
QFile file;
QDateTime hour;  // that the open file is for
// The recursive lock lets its own thread in again, so this flag is what stops a line logged during
// writing from starting another write.
bool isWriting = false;
QtMessageHandler console = nullptr;
bool isRegistered = false;

// "2026-03-05-14-07.log"; anything else in the folder is none of our business.
QStringList LogFiles(const QDir& folder) {
  const QString digits = u"[0-9]"_s;
  // Four digits and four groups of two. The fixed width makes the order by name the order in time,
  // on which deleting the oldest and reading the newest rely.
  const QString name = digits.repeated(4) + (QLatin1Char('-') + digits.repeated(2)).repeated(4);
  return folder.entryList({name + u".log"_s}, QDir::Files, QDir::Name);
}

void OpenFile(const QDateTime& now) {
  file.close();
  const QDir folder(FileManager::GetLogFilesPath());
  QStringList names = LogFiles(folder);
  while (names.size() > LogListener::MAX_LOGFILE_COUNT) QFile::remove(folder.filePath(names.takeFirst()));

  // A restart within the hour goes on with that hour's file: started at 14:07 and again at 14:40,
  // both runs write to the file ending in 14-07.
  const QStringList ofThisHour = names.filter(now.toString(u"yyyy-MM-dd-HH"_s));
  const QString name =
      ofThisHour.isEmpty() ? now.toString(u"yyyy-MM-dd-HH-mm"_s) + u".log"_s : ofThisHour.constFirst();
  file.setFileName(folder.filePath(name));
  // Unbuffered, so that lines already written are not lost in the process when it aborts.
  file.open(QIODevice::Append | QIODevice::Unbuffered);
  hour = now;
}

bool IsSameHour(const QDateTime& a, const QDateTime& b) {
  return a.date() == b.date() && a.time().hour() == b.time().hour();
}

void HandleVantaLog(QtMsgType type, const QMessageLogContext& context, const QString& text) {
  // Qt's own lines may quote an address with its tokens. The console is for what went wrong.
  static const bool kVerbose = qEnvironmentVariableIsSet("GOCLIENT_VERBOSE");
  // The file gets routine lines in any case; only the console depends on the variable.
  const bool isRoutine = type == QtDebugMsg || type == QtInfoMsg;
  if (console && (!isRoutine || kVerbose)) console(type, context, MaskSecrets(text));
  const QString condition = u"condition: "_s + text;
  if (isRoutine) return LogListener::WriteStringToFile(u"Log"_s, condition);
  const auto tag = type == QtWarningMsg ? u"Warning"_s : type == QtCriticalMsg ? u"Error"_s : u"Exception"_s;
  // Qt leaves the file name null where the build records no context.
  const QString place =
      context.file ? u" stackTrace: %1:%2"_s.arg(QLatin1String(context.file)).arg(context.line) : QString();
  LogListener::WriteStringToFile(tag, condition + place);
}

// The last that the process does.
[[noreturn]] void HandleUncaught() {
  QString what = u"unknown"_s;
  try {
    // Terminate can also come without an exception. Then, as with a thrown type not derived from
    // std::exception, the text stays "unknown".
    if (const std::exception_ptr thrown = std::current_exception()) std::rethrow_exception(thrown);
  } catch (const std::exception& failure) {
    what = QString::fromUtf8(failure.what());
  } catch (...) {
  }
  LogListener::Exception(u"UnhandledExceptionEventArgs: "_s + what);
  std::abort();
}

}  // namespace

void LogListener::RegisterLogCallBack() {
  // A second installation would get HandleVantaLog back as the previous handler, and it would then
  // call itself without end.
  if (std::exchange(isRegistered, true)) return;
  std::set_terminate(HandleUncaught);
  QLoggingCategory::setFilterRules(u"adapter.info=true"_s);  // the lines of Log::Info
  console = qInstallMessageHandler(HandleVantaLog);
}

void LogListener::UnRegisterLogCallBack() {
  if (!std::exchange(isRegistered, false)) return;
  // The handler goes before the file closes, or a message in between would open the file again.
  qInstallMessageHandler(console);
  Close();
}

void LogListener::WriteStringToFile(const QString& tag, const QString& content) {
  WriteCharacters(u"%1 %2 : %3"_s.arg(Clock::Inst().Now().toString(u"yyyy/M/d H:mm:ss"_s), tag, content));
}

void LogListener::WriteCharacters(const QString& line) {
  const std::lock_guard guard(lock);
  if (std::exchange(isWriting, true)) return;  // a line about the writing itself
  const QDateTime now = Clock::Inst().Now();
  // A file that could not be opened is tried again with the next line; the present line is
  // dropped.
  if (!file.isOpen() || !IsSameHour(now, hour)) OpenFile(now);
  if (file.isOpen()) file.write(MaskSecrets(line).toUtf8() + '\n');
  isWriting = false;
}

QByteArray LogListener::GetLastestLogFilesContent(int count) {
  const std::lock_guard guard(lock);
  const QDir folder(FileManager::GetLogFilesPath());
  const QStringList names = LogFiles(folder);
  QByteArray content;
  // With 20 files and a count of 12 the first 8 are skipped. With fewer files than the count, all
  // are read.
  for (const QString& name : names.mid(std::max<qsizetype>(0, names.size() - count)))
    content += ReadWholeFile(folder.filePath(name));
  return content;
}

void LogListener::Close() {
  const std::lock_guard guard(lock);
  file.close();
}

LogReporter::LogReporter(QObject* parent) : QObject(parent) {
  LogListener::RegisterLogCallBack();
  FrameLoop::Inst().After(this, 3, [this] { ReportLogFilesToSvr(); });
}

void LogReporter::ReportLogFilesToSvr() const {
  // The seconds keep reports of the same minute apart, and a name with them does not fit the
  // pattern of LogFiles.
  const QString name = Clock::Inst().Now().toString(u"yyyy-MM-dd-HH-mm-ss"_s) + u".log"_s;
  if (!WriteFileSafely(FileManager::GetFilePath(u"/OpenID/"_s) + name,
                       LogListener::GetLastestLogFilesContent(ReportFileCount)))
    qWarning("The log report could not be written");
}
