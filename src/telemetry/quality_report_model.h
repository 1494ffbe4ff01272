#pragma once

#include <map>
#include <vector>

#include "engine/singleton.h"
#include "telemetry/messages/jxgamequalityreport.pb.h"
#include "telemetry/quality_report_enum.h"

// What the quality reporter has gathered and not sent yet. Times are milliseconds since 1970.
struct QualityReportModel : SingletonBase<QualityReportModel> {
  using Phase = QualityReportEnum::QualityyEventType;
  struct Trace {
    QString traceId;
    qint64 EventStarTime = 0;  // when it was opened
    qint64 EventUpTime = 0;    // of its last step
    int lastSubtype = 0;       // the id of that step
    std::vector<JXGameQualityReport::LogsInfo> logs = {};
  };

  const Trace* Find(Phase phase) const {  // none while the phase is closed
    const auto found = traces.find(phase);
    return found == traces.end() ? nullptr : &found->second;
  }

  std::map<Phase, Trace> traces;
  int OfflineGameCount = 0;  // losses of the gateway since the last basics report
};
