/*
 * Turns log lines into fixed-size records and hands them to the sink. WriteLog() applies the level
 * and passes on to WriteSDKLog(), which masks and filters the text; NEXALog() and RLog() mask it
 * but skip the filter. All of them end in SendRecord(), which drops the record while no sink is
 * set. Level, feedback and sink are shared by all threads, hence the atomics and the lock.
 */
#include "foundation/log.h"

#include <atomic>
#include <cstring>
#include <memory>
#include <mutex>

#include "foundation/secrets.h"
#include "foundation/tools/utility_tools.h"

namespace {

std::atomic<int> minLevel{0}, feedback{0};
std::mutex sinkLock;
std::shared_ptr<const Log::Sink> sink;

constexpr int kTextSize = 1024, kModuleSize = 256;
constexpr int kSendLogMessage = 400;

// The adapter's record: command, level, text and module, without padding.
struct Record {
  qint32 command, level;
  char text[kTextSize], module[kModuleSize];
};
// 4 + 4 + 1024 + 256 bytes; the taker gets raw bytes, so a changed layout must not go unnoticed.
static_assert(sizeof(Record) == 1288);

// Cuts at the field's size in bytes, which may fall inside a UTF-8 character. A text that fills
// the field has no closing zero; after a shorter one the zeros set by SendRecord() remain.
void Copy(const QString& text, char* field, size_t size) {
  const QByteArray bytes = text.toUtf8();
  std::memcpy(field, bytes.constData(), std::min<size_t>(bytes.size(), size));
}

void SendRecord(int nativeLevel, const QString& module, const QString& text) {
  std::shared_ptr<const Log::Sink> taker;
  {
    // The lock covers only the copying of the pointer. The sink then runs without it, and stays
    // alive even if SetSink() replaces it meanwhile.
    const std::lock_guard lock(sinkLock);
    taker = sink;
  }
  if (!taker) return;
  Record record{kSendLogMessage, nativeLevel, {}, {}};
  Copy(text, record.text, kTextSize);
  Copy(module, record.module, kModuleSize);
  (*taker)(sizeof record, reinterpret_cast<const char*>(&record));
}

// Whole replies are logged, megabytes at times, and masking takes its time. What is cut off here would not
// fit into a record; a secret that the cut runs through is still masked.
QString MaskedStart(const QString& text) {
  return MaskSecrets(text.left(8 * kTextSize));
}

int NativeLevel(LogLevel level) {
  return level <= LogLevel::Info ? 2 : 1;
}
// All and Off serve as thresholds, not as levels of a line.
bool IsLine(LogLevel level) {
  return level >= LogLevel::Debug && level <= LogLevel::Fatal;
}

}  // namespace

void Log::SetLevel(int level) {
  minLevel = level;
}
void Log::SetAutoFeedBack(int autoFeedBack) {
  feedback = autoFeedBack;
}

void Log::SetSink(Sink taker) {
  const std::lock_guard lock(sinkLock);
  // An empty function becomes null, which is what SendRecord() tests for.
  sink = taker ? std::make_shared<const Sink>(std::move(taker)) : nullptr;
}

void Log::WriteLog(LogLevel level, MT module, const QString& text) {
  // With a minimum of 2 a Debug line (1) is dropped and an Info line (2) passes.
  if (static_cast<int>(level) < minLevel && feedback == 0) return;
  if (IsLine(level)) WriteSDKLog(NativeLevel(level), "Vanta", text);
}

void Log::WriteSDKLog(int nativeLevel, const QString& module, const QString& text) {
  // Masked first: the filter would take away the signs by which a secret is found.
  SendRecord(nativeLevel, module, UtilityTools::FilterLogSpecial(MaskedStart(text)));
}

void Log::NEXALog(int nativeLevel, const QString& module, const QString& text) {
  SendRecord(nativeLevel, module, MaskedStart(text));
}

void Log::RLog(MT module, const QString& text, LogLevel level) {
  if (!IsLine(level)) return;
  // Masked once, for both the console and the record.
  const QString masked = MaskedStart(text);
  if (level == LogLevel::Debug)
    qInfo("<color=white>%s</color>", qUtf8Printable(masked));
  else if (level == LogLevel::Info)
    qInfo("<color=yellow>%s</color>", qUtf8Printable(masked));
  else if (level == LogLevel::Warning)
    qWarning("%s", qUtf8Printable(masked));
  else
    qCritical("%s", qUtf8Printable(masked));
  SendRecord(NativeLevel(level), ModuleName(module), masked);
}

QString ModuleName(MT module) {
  // In the order of MT, whose values are the indexes.
  static const char* const kNames[] = {
      "Undefined", "Login",         "Selection",    "Game",     "Shop",           "Bag",
      "Avatar",    "LoadResources", "Gaming",       "QiPu",     "Live",           "Chat",
      "Hall",      "GrinderGaming", "GrinderStudy", "FGW",      "VersionControl", "ORBXReport",
      "Registe",   "PersonInfo",    "AD",           "GOLDFARM", "USERINFO",       "PHOTO_RECOGNITION",
  };
  // A negative number becomes a huge one here, so the single comparison below also catches it, and
  // it is returned as digits.
  const auto number = static_cast<size_t>(module);
  return number < std::size(kNames) ? QString::fromLatin1(kNames[number])
                                    : QString::number(static_cast<int>(module));
}
