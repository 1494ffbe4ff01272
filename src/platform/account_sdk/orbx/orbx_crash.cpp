#include "platform/account_sdk/orbx/orbx_crash.h"

#include "engine/literals.h"
#include "platform/account_sdk/orbx/orbx_tools.h"

namespace Nimbo::ORBX {

void ORBXCrash::ForEachReporter(const char* line, const char* name) {
  Guarded([&] {
    if (!ORBXTools::GetConfig(u"CRASH_REPORT_ENABLE"_s, false)) return;
    const QString channels = ORBXTools::GetConfig(u"CRASH_REPORT_CHANNEL"_s, u"Glitra"_s);
    for (const QString& channel : channels.split(u',', Qt::SkipEmptyParts)) {
      const QString reporter = u"Nimbo.ORBX.ORBX%1Crash"_s.arg(channel);
      qInfo().noquote() << QLatin1String(line) + u", channel= "_s + reporter;
      ORBXLog::LogError(QLatin1String(name) + u" failed "_s + reporter + u" is missing"_s);
    }
  });
}

QString ORBXCrash::Answer(const char* name, Text json) {
  ORBXLog::Log(QLatin1String(name) + u"  json= "_s + json);
  QString answer = u""_s;
  if (CrashBaseRetEvent.IsEmpty()) {
    ORBXLog::LogError(u"No callback for %1 !"_s.arg(QLatin1String(name)));
    return answer;
  }
  Guarded([&] { answer = CrashBaseRetEvent(RecordFrom<ORBXBaseRet>(json)); });
  return answer;
}

}  // namespace Nimbo::ORBX
