/*
 * Lists the player's daily results out of the service's recordsList. Opening the page shows the
 * days already held, or asks for them if there are none; the action given to the list in Create
 * asks for more. Each kRecords message that concerns the list rebuilds all rows from recordsList,
 * so the page keeps no rows of its own.
 */
#include "problems/view/random/ui_lad_random_record_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/waiting.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

// The keys have to be those named beside loopView in the header.
static QVariantMap SetRecordItem(const proto::game_ld_random::Record& day) {
  return {{u"TextDate"_s, ToolTimeHelper::GetYMDDate(day.time(), u"-"_s)},
          {u"TextComplete"_s, QString::number(day.total())},
          {u"TextRightCount"_s, QString::number(day.correct())},
          {u"TextRightRate"_s, u"%1%"_s.arg(day.correct_rate())},
          {u"TextAverageHard"_s, QString::fromStdString(day.avg_level())}};
}

void UILadRandomRecordView::Create() {
  loopView->SetDragDataAction(800, nullptr, [this] { ReqRecord(); });
  UIBase::Create();
}

void UILadRandomRecordView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageLadRandomRecord);
}

void UILadRandomRecordView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(LadDoOneRandomService::kRecords, this, &UILadRandomRecordView::OnReqRsp);
}

void UILadRandomRecordView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Days already held are drawn at once, without asking the server.
  if (!LadDoOneRandomService::Inst().recordsList.empty()) return OnReqRsp({});
  loopView->SetLoading(true);
  // Nothing is fired when the server has no days to tell of.
  FrameLoop::Inst().After(this, kProblemPatience, [this] { loopView->SetLoading(false); });
  ReqRecord();
}

void UILadRandomRecordView::ReqRecord() {
  LadDoOneRandomService& random = LadDoOneRandomService::Inst();
  // With 7 days held the request carries 8; with none it carries 0.
  const int held = static_cast<int>(random.recordsList.size());
  random.GetGameRecord(held > 0 ? held + 1 : 0, false);  // the server counts today too
}

void UILadRandomRecordView::OnReqRsp(const Args&) {
  const LadDoOneRandomService& random = LadDoOneRandomService::Inst();
  // The message also comes for today's figures alone. Without past days there is nothing to list
  // yet, and the loading sign must stay.
  if (random.isTodayRecord && random.recordsList.empty()) return;
  std::vector<QVariantMap> rows;
  for (const auto& day : random.recordsList) rows.push_back(SetRecordItem(day));
  loopView->SetLoading(false);
  loopView->Fill(rows);
}
