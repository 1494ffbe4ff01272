/*
 * Lays the stages of a term out on a winding map, five to a row, and works out how far the view
 * should be scrolled. LoadStageCount can be called again for new data: it reuses the items there
 * are, makes those still lacking and computes size and target afresh.
 */
#include "problems/view/terms/lad_main_page_scroll_view.h"

#include <algorithm>

#include "foundation/msgs.h"

namespace {

constexpr int kStagesInARow = 5;
// 1354 * 5 / 30, about 225.7 units a row.
constexpr double kMapRowHeight =
    LadMainPageScrollView::kDefaultHeigth * kStagesInARow / LadMainPageScrollView::kDefaultCount;
constexpr int kMostStages = 1000;  // whatever a server says

// The order of the tests matters: without enrolment nothing is passed, whatever CurStage says, and
// a past term has no current stage.
LadStageItem::StageKind KindOfStage(const LadPassthroughData& term, int stage) {
  if (!term.IsEnRoll) return LadStageItem::kAhead;
  if (stage < term.CurStage || term.IsAllPassed()) return LadStageItem::kPassed;
  return stage == term.CurStage && !term.IsHistory ? LadStageItem::kCurrent : LadStageItem::kAhead;
}

}  // namespace

LadStageItem::LadStageItem() {
  OnClick(this, [this] {
    Msgs::Inst().Send(EventName(LadPassthroughMsg::VC_GET_STAGEINFO, term_), term_, stage_);
  });
}

void LadStageItem::Init(int term, int stage, StageKind kind, const QPointF& position) {
  term_ = term;
  stage_ = stage;
  SetText(QString::number(stage));
  SetKind(kind);
  SetPos(position);
}

QPointF LadMainPageScrollView::GetPosFormIndex(int place) {
  const int row = place / kStagesInARow, along = place % kStagesInARow;
  // Odd rows run backwards so that the way stays connected: places 4 and 5 are both in column 4,
  // one above the other.
  const int column = row % 2 == 0 ? along : kStagesInARow - 1 - along;
  return {(column + 0.5) * kDefaultWidth / kStagesInARow, (row + 0.5) * kMapRowHeight};
}

void LadMainPageScrollView::LoadStageCount(const LadPassthroughData& term) {
  constexpr int kStagesSeenBefore = 7;
  const int count = std::clamp(term.TotalStage, 0, kMostStages);
  std::vector<QObject*> items;
  for (int place = 0; place < count; ++place) {
    auto* item = place < stages->Count() ? stages->Object<LadStageItem>(place) : new LadStageItem;
    item->Init(term.Term, place + 1, KindOfStage(term, place + 1), GetPosFormIndex(place));
    // The first stage has none before it, so its way begins at itself.
    item->SetFrom(GetPosFormIndex(std::max(0, place - 1)));
    items.push_back(item);
  }
  stages->Fill(items);
  // Rounded up, so 31 stages take 7 rows.
  const int rows = (count + kStagesInARow - 1) / kStagesInARow;
  SetSize({kDefaultWidth, rows * kMapRowHeight});
  const int current = term.IsEnRoll ? std::clamp(term.CurStage, 0, count) - 1 : 0;
  const int lowest = term.IsAllPassed() ? count - 1 : current - kStagesSeenBefore;
  // Half a row is taken off to get from the middle of a row to its lower edge. At stage 20 of 30,
  // current is 19 and lowest 12, in row 2, so the target is two row heights.
  SetTarget(GetPosFormIndex(std::max(0, lowest)).y() - kMapRowHeight / 2);
}
