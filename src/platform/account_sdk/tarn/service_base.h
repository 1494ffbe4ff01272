#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/tarn/data_converter.h"

namespace TARN::ORBX {

using Nimbo::ORBX::ORBXLog;
template <class T>
using OnResultHandler = typename ResultEvent<T>::Handler;

// An operation that goes to the lower binding as it is.
#define SDK_FORWARD(name, Lower)       \
  template <class... A>                \
  static auto name(const A&... args) { \
    return Lower::name(args...);       \
  }

// What this channel doesn't offer is answered at once, with NOT_SUPPORT.
inline void NotSupported() {
  ORBXLog::Log(u"Waring : function not support"_s);
}
template <class T>
void NotSupported(const ResultEvent<T>& event, int methodId, const char* operation) {
  NotSupported();
  if (event.IsEmpty()) return;
  T result;
  result.MethodId = methodId;
  result.RetCode = TARNErrorCode::NOT_SUPPORT;
  result.RetMsg = QLatin1String(operation) + u" is not support"_s;
  event(result);
}

// Hands a lower event's records on, converted.
template <class Lower, class Upper>
void PassOn(ResultEvent<Lower>& from, const ResultEvent<Upper>& to, const char* line, const char* nobody) {
  from.Add(&to, [&to, line, nobody](const Lower& ret) {
    Nimbo::ORBX::Raise(line, nobody, to, DataConverter::ConvertToTARN(ret));
  });
}

}  // namespace TARN::ORBX
