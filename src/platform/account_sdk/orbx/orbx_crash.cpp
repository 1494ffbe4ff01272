#include "platform/account_sdk/orbx/orbx_crash.h"

#include "platform/account_sdk/orbx/orbx_tools.h"

namespace Nimbo::ORBX {

void ORBXCrash::ForEachReporter(const char* line, const char* name) {
  Guarded([&] {
    if (!ORBXTools::GetConfig(QStringLiteral("CRASH_REPORT_ENABLE"), false)) return;
    const QString channels =
        ORBXTools::GetConfig(QStringLiteral("CRASH_REPORT_CHANNEL"), QStringLiteral("Glitra"));
    for (const QString& channel : channels.split(u',', Qt::SkipEmptyParts)) {
      const QString reporter = QStringLiteral("Nimbo.ORBX.ORBX%1Crash").arg(channel);
      qInfo().noquote() << QLatin1String(line) + QStringLiteral(", channel= ") + reporter;
      ORBXLog::LogError(QLatin1String(name) + QStringLiteral(" failed ") + reporter +
                        QStringLiteral(" is missing"));
    }
  });
}

QString ORBXCrash::Answer(const char* name, Text json) {
  ORBXLog::Log(QLatin1String(name) + QStringLiteral("  json= ") + json);
  QString answer = QStringLiteral("");
  if (CrashBaseRetEvent.IsEmpty()) {
    ORBXLog::LogError(QStringLiteral("No callback for %1 !").arg(QLatin1String(name)));
    return answer;
  }
  Guarded([&] { answer = CrashBaseRetEvent(RecordFrom<ORBXBaseRet>(json)); });
  return answer;
}

}  // namespace Nimbo::ORBX
