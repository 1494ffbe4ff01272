#pragma once

#include <QString>

#include <utility>
#include <vector>

#include "telemetry/quality_report_enum.h"

// Traces how the client passes through a phase: a start opens the phase, its steps are gathered, and an end
// posts them as one report. Steps of a phase that isn't open are ignored, and so is a step that came before.
class QualityReportControl {
 public:
  using Phase = QualityReportEnum::QualityyEventType;
  struct Arguments : std::vector<std::pair<QString, QString>> {
    using vector::vector;
    static value_type SetArguments(const QString& key, const QString& value) { return {key, value}; }
  };

  // Without `eventInfo` the step gets its own description.
  static void SetQualityReportInfo(Phase phase, int eventId, int code = 0, const QString& codeMsg = {},
                                   const Arguments& arguments = {}, const QString& eventInfo = {},
                                   bool isStart = false, bool isEnd = false);
  // Ends the login's trace with the step that failed.
  static void ReportLoginFailure(int eventId, int code, const QString& codeMsg, const QString& resultId);

  static void ReportOfflineCout();  // the basics report: how often the gateway was lost since the last one
  static void GetJsonFile();        // sends the reports again that got no answer

  static QString GetIP();       // of a wireless interface that is up; empty without one
  static QString GetNetType();  // "NotNet", "4G" or "Wifi"
};
