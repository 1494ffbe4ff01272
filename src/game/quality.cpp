#include "game/quality.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/utility_tools.h"
#include "game/session/game_result_data.h"

namespace {

qint64 Value(Quality::Fact fact, const QualityPhase& phase) {
  switch (fact) {
    case Quality::SinceLastEvent:
      return UtilityTools::GetTotalSecondsLong() - phase.lastTime;
    case Quality::SinceStart:
      return UtilityTools::GetTotalSecondsLong() - phase.startTime;
    case Quality::LastSubtype:
      return phase.lastSubtype;
    case Quality::SceneId:
      return GameResultData::Inst().SceneId;
    case Quality::Zero:
      break;
  }
  return 0;
}

}  // namespace

void Quality::Mark(const std::vector<Step>& steps, int code, const QString& codeMsg) {
  const GameHooks& hooks = GameHooks::Inst();
  for (const Step& step : steps) {
    const auto phase = hooks.qualityPhase(step.phase);
    if (!phase && !step.facts.empty())
      return Log::Info(u"QualityReportControl SetQualityReportInfo:phase %1 is closed"_s.arg(step.phase));
    QualityMark mark{.phase = step.phase, .event = step.event, .code = code, .codeMsg = codeMsg};
    mark.isStart = step.edge == Starts;
    mark.isEnd = step.edge == Ends || (step.edge == EndsOnFailure && !codeMsg.isEmpty());
    for (const auto& [name, fact] : step.facts)
      mark.arguments.emplace_back(QString::fromLatin1(name), QString::number(Value(fact, *phase)));
    hooks.markQuality(mark);
  }
}
