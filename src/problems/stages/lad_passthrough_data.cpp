/*
 * Gives access to the running term held by LadPassthroughService, builds terms from the history,
 * and names the events that pages and service exchange. Terms are handed out as shared pointers,
 * so their holders see the same object.
 */
#include "problems/stages/lad_passthrough_data.h"

#include <algorithm>
#include <limits>

#include "foundation/tools/common_tool.h"
#include "problems/stages/lad_passthrough_service.h"

const LadTermPtr& LadPassthroughData::CurTerm() {
  return LadPassthroughService::Inst().curTerm_;
}

QStringList& LadPassthroughData::Help() {
  return LadPassthroughService::Inst().help_;
}

LadTermPtr LadPassthroughData::OfPastTerm(const proto::game_ld_passthough::TermInfo& term) {
  const auto data = std::make_shared<LadPassthroughData>();
  data->IsEnRoll = data->IsHistory = true;
  data->Term = term.term();
  data->StartTime = CommonTool::UnixToDataTime(term.start_time());
  data->EndTime = CommonTool::UnixToDataTime(term.end_time());
  data->TotalStage = term.total_stage();
  data->PlayerCount = term.player_count();
  data->Rank = term.rank();
  // Capped one below the largest int so that adding 1 for CurStage can't overflow.
  data->PassStage = std::min(term.stage(), std::numeric_limits<int>::max() - 1);
  data->CurStage = data->PassStage + 1;
  return data;
}

void LadPassthroughData::AddQuestions(std::vector<Question> questions) {
  curQuestions = std::move(questions);
  // Sorted by index whatever the order of arrival; problems with equal indexes keep theirs.
  std::ranges::stable_sort(curQuestions, {}, &Question::index);
}

QString EventName(LadPassthroughMsg event) {
  // Indexed by the enum's value, so the names must stand in the order of LadPassthroughMsg.
  static const char* const kNames[] = {"VC_GET_STAGEINFO",        "SC_GET_STAGEINFO", "VC_START_GAME",
                                       "VC_START_GAME_FOR_STAGE", "SC_GET_HISTORY",   "SC_REFRESHDATA",
                                       "VC_REFRESHDATA"};
  return QLatin1String(kNames[static_cast<int>(event)]);
}

// Adds the term, so that term 12 hears SC_REFRESHDATA12 and not the news of another.
QString EventName(LadPassthroughMsg event, int term) {
  return EventName(event) + QString::number(term);
}
