/*
 * Passes quality steps on to the telemetry. Mark takes them in order, works out each step's facts
 * from the phase's open trace, and decides whether the step starts or ends that trace.
 */
#include "game/quality.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/utility_tools.h"
#include "game/session/game_result_data.h"
#include "telemetry/quality_report_control.h"
#include "telemetry/quality_report_model.h"

namespace {

qint64 Value(Quality::Fact fact, const QualityReportModel::Trace& trace) {
  switch (fact) {
    case Quality::SinceLastEvent:
      return UtilityTools::GetTotalSecondsLong() - trace.EventUpTime;
    case Quality::SinceStart:
      return UtilityTools::GetTotalSecondsLong() - trace.EventStarTime;
    case Quality::LastSubtype:
      return trace.lastSubtype;
    case Quality::SceneId:
      return GameResultData::Inst().SceneId;
    case Quality::Zero:
      break;
  }
  return 0;
}

}  // namespace

void Quality::Mark(const std::vector<Step>& steps, int code, const QString& codeMsg) {
  for (const Step& step : steps) {
    const auto* trace = QualityReportModel::Inst().Find(step.phase);
    // Facts are read from the trace, so a step that has them needs an open phase. Without one the
    // whole call stops: earlier steps are already reported, later ones are not.
    if (!trace && !step.facts.empty())
      return Log::Info(
          u"QualityReportControl SetQualityReportInfo:phase %1 is closed"_s.arg(int(step.phase)));
    QualityReportControl::Arguments arguments;
    for (const auto& [name, fact] : step.facts)
      arguments.emplace_back(QString::fromLatin1(name), QString::number(Value(fact, *trace)));
    // Failure is judged by the text, not the code: a refused login passes code 0 with a text and
    // still ends its traces.
    const bool ends = step.edge == Ends || (step.edge == EndsOnFailure && !codeMsg.isEmpty());
    QualityReportControl::SetQualityReportInfo(step.phase, step.event, code, codeMsg, arguments, {},
                                               step.edge == Starts, ends);
  }
}
