#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/orbx/orbx_log.h"
#include "platform/account_sdk/result_event.h"
#include "platform/account_sdk/sdk_record.h"

namespace Nimbo::ORBX {

// Runs handlers; what one of them throws ends the round and goes to the log.
template <class F>
void Guarded(F action) {
  try {
    action();
  } catch (const std::exception& failure) {
    ORBXLog::LogError(QString::fromUtf8(failure.what()));
  } catch (...) {
    ORBXLog::LogError(u"unknown failure"_s);
  }
}

// Gives a result of the library to a feature's handlers. A text that is no such record throws: the callback
// centre drops it.
template <class T>
void Deliver(const char* line, const char* nobody, const ResultEvent<T>& event, const QString& json) {
  ORBXLog::Log(QString::fromUtf8(line) + json);
  if (event.IsEmpty()) return ORBXLog::LogError(QString::fromUtf8(nobody));
  const T record = RecordFrom<T>(json);
  Guarded([&] { event(record); });
}

// The same one layer up, with a converted record.
template <class T>
void Raise(const char* line, const char* nobody, const ResultEvent<T>& event, const T& result) {
  ORBXLog::Log(QString::fromUtf8(line) + result.ToString());
  if (event.IsEmpty()) return ORBXLog::LogError(QString::fromUtf8(nobody));
  Guarded([&] { event(result); });
}

}  // namespace Nimbo::ORBX
