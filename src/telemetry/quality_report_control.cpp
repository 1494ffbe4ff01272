#include "telemetry/quality_report_control.h"

#include "engine/literals.h"
#include "foundation/log.h"

void QualityReportControl::SetQualityReportInfo(QualityReportEnum::QualityyEventType phase, int eventId,
                                                int code, const QString& codeMsg, const Arguments& arguments,
                                                const QString& eventInfo, bool isStart, bool isEnd) {
  QString line = u"Quality phase: %1 event: %2 %3 code: %4 %5"_s.arg(static_cast<int>(phase))
                     .arg(eventId)
                     .arg(eventInfo)
                     .arg(code)
                     .arg(codeMsg);
  for (const auto& [key, value] : arguments) line += u' ' + key + u'=' + value;
  if (isStart) line += u" start"_s;
  if (isEnd) line += u" end"_s;
  Log::Info(line);
}
