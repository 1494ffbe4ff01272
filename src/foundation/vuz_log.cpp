/*
 * Masks secrets in each line, keeps the newest thousand and, if the screen view is on, sends it
 * the whole list. ShowLog stores nothing at level None.
 */
#include "foundation/vuz_log.h"

#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/secrets.h"

static void Store(const QString& text) {
  constexpr int kMost = 1000;
  VuzLog::listStr += MaskSecrets(text);
  if (VuzLog::listStr.size() > kMost) VuzLog::listStr.removeFirst();
  if (VuzLog::isShowInfoInScr) Msgs::Inst().Send(WEventType::ShowLogInfo, VuzLog::listStr);
}

void VuzLog::ShowLog(const QString& text) {
  if (Level != LogLevel::None) Store(text);
  // Level is no threshold; it picks the Log call.
  if (Level == LogLevel::Normal) Log::Info(text);
  if (Level == LogLevel::Warning) Log::Warning(text);
  if (Level == LogLevel::Error) Log::Error(text);
}

void VuzLog::JavaLog(const QString& text) {
  Store(text);
  Log::Info(text);
}
