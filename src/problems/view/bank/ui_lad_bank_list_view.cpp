/*
 * Shows the bank's problems page by page, with the bank service holding all the data and this view
 * redrawing from it. OnShow goes straight to ShowBank if the bank is already open, and otherwise
 * asks for it and waits for the Opened signal. From there a reload, a confirmed filter or a drag
 * at either end leads to the service, whose kBrowsed and kFiltered messages bring back the rows.
 * Each wait is paired with a StopWaiting, which also sets what an empty list says.
 */
#include "problems/view/bank/ui_lad_bank_list_view.h"

#include <utility>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/problem_texts.h"
#include "problems/waiting.h"
#include "telemetry/qelog_svr_command.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

// Both halves are needed: a filter with three levels and no category counts as none, and so does a
// bank that has not been opened.
static bool BankHasFilter() {
  const auto& filter = LadBankService::Inst().FilterParams;
  return filter && !filter->levels().empty() && !filter->categories().empty();
}

void UILadBankListView::Create() {
  bankFilter->SetShown(false);
  btnEarlier->Hide();
  btnFilter->Hide();
  goSummary->Hide();
  loopView->SetNumPerColOrRow(3);
  loopView->OnPress(this, [this](int index, const QString&) { OnItemClick(index); });
  btnEarlier->OnClick(this, [] { LadBankService::Inst().GetQuestionsSummary(LadBankService::kPrevious, 0); });
  btnFilter->OnClick(this, &UILadBankListView::OnFilterBtnClick);
  connect(bankFilter, &UIControllerBase::shownChanged, this, &UILadBankListView::SetFilterBtnText);
  UIBase::Create();
}

void UILadBankListView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageLadBankLib);
}

void UILadBankListView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(LadBankService::kBrowsed, this, &UILadBankListView::OnQuestionDataRsp);
  Msgs::Inst().Reg(LadBankService::kFiltered, this, &UILadBankListView::OnFiltered);
  connect(&LadBankService::Inst(), &LadBankService::Opened, this, [this] {
    // The flag is taken down as it is read, so one wait leads to one ShowBank, and an Opened
    // signal that comes when nothing waits is ignored.
    if (std::exchange(waitsForBank_, false)) ShowBank();
  });
}

void UILadBankListView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  waitsForBank_ = !LadBankService::Inst().FilterParams;
  if (!waitsForBank_) return ShowBank();
  WaitForServer();
  LadBankService::Inst().GetBankOpenInfo();
}

// The order matters. The filter panel is built first because the summary reads its count and
// descriptions, and OnReqData comes last because it may start a new wait, which StopWaiting would
// otherwise end at once.
void UILadBankListView::ShowBank() {
  StopWaiting(u"先选好难度和分类，再开始训练"_s);
  btnFilter->Show();
  bankFilter->Init();
  bankFilter->SetShown(!BankHasFilter());
  SetFilterBtnText();
  SetFilterSummary();
  OnReqData();
}

// Back from the board, the list shows the problem that the player has moved on to.
void UILadBankListView::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  const LadBankService& bank = LadBankService::Inst();
  if (loopView->Empty()) return;
  ShowBriefs();
  const int index = bank.CurQuestionIndex();
  // Scrolls only if the problem changed while the list was away. Opened at problem 7 and left at
  // 7, the list stays put; left at 9, it goes to 9, provided that 9 is among the rows held.
  if (index >= 0 && curEid != bank.PlayState.eid()) loopView->ScrollTo(index);
  curEid = bank.PlayState.eid();
}

void UILadBankListView::OnScreenSizeChanged(bool) {
  const PCScreenType screen = PCScreenManager::Inst().ScreenType();
  // Phones keep the three columns set in Create.
  if (IsPhone()) return;
  loopView->SetNumPerColOrRow(screen == PCScreenType::NORMAL || screen == PCScreenType::SPECIAL ? 6 : 5);
}

void UILadBankListView::WaitForServer() {
  loopView->SetLoading(true);
  // The timer goes by the name NoReply, by which StopWaiting finds it again.
  FrameLoop::Inst().After(
      this, kProblemPatience, [this] { StopWaiting(u"题库暂时打不开，请稍后再试"_s); }, u"NoReply"_s);
}

void UILadBankListView::StopWaiting(const QString& emptyText) {
  // Without this the timer would still run out after a reply and put its failure text in place of
  // the right one.
  FrameLoop::Inst().Cancel(this, u"NoReply"_s);
  loopView->SetLoading(false);
  loopView->SetEmptyText(emptyText);
}

// --- The filter ---

void UILadBankListView::OnFilterBtnClick() {
  bankFilter->SetShown(!bankFilter->IsShown());
}

void UILadBankListView::SetFilterBtnText() {
  btnFilter->SetText(bankFilter->IsShown() ? u"收起筛选"_s : u"筛选"_s);
  btnFilter->SetSprite(bankFilter->IsShown() ? u"up"_s : u"filter"_s);
}

void UILadBankListView::SetFilterSummary() {
  goSummary->SetVisible(BankHasFilter());
  textNoFilter->SetVisible(!BankHasFilter());
  const QString form = u"%1\n<color=#CC6423>%2</color>"_s;
  textQuesCount->SetText(form.arg(u"题目数"_s).arg(bankFilter->GetQuestionCount()));
  textQuesHard->SetText(form.arg(u"题目难度"_s, bankFilter->GetQuestionHardsDes()));
  textQuesCata->SetText(form.arg(u"题目分类"_s, bankFilter->GetQuestionCataDes()));
}

// No page follows a filter that nothing passes, so the old problems have to go now.
void UILadBankListView::OnFiltered(const Args&) {
  ShowBriefs();
  SetFilterSummary();
  // With problems left, the wait lasts until their first page arrives as kBrowsed.
  LadBankService::Inst().CurSelectQuestionCount > 0 ? WaitForServer() : StopWaiting(u"没有符合条件的题目"_s);
}

// --- The list ---

void UILadBankListView::OnReqData() {
  LadBankService& bank = LadBankService::Inst();
  // With no filter nothing is requested, and the list keeps the hint that ShowBank gave it.
  if (!BankHasFilter()) return;
  if (bank.CurSelectQuestionCount == 0) return StopWaiting(u"没有符合条件的题目"_s);
  WaitForServer();
  bank.GetQuestionsSummary(LadBankService::kReload);
}

void UILadBankListView::OnReqMoreData(bool previous) {
  if (!BankHasFilter()) return;
  LadBankService::Inst().GetQuestionsSummary(previous ? LadBankService::kPrevious : LadBankService::kNext,
                                             loopView->GetCurFirstItemIndex(),
                                             loopView->GetCurLastItemIndex());
}

// The list jumps to its place: a glide would fetch the picture of every problem on the way.
void UILadBankListView::OnQuestionDataRsp(const Args& args) {
  const LadBankService& bank = LadBankService::Inst();
  StopWaiting({});
  ShowBriefs();
  // A false first argument means a fresh list: go to the current problem, or to the top when it is
  // not held (index -1 becomes 0).
  if (!Arg<bool>(args, 0)) {
    loopView->MoveContentTo(std::max(0, bank.CurQuestionIndex()), 0);
    curEid = bank.PlayState.eid();
  } else if (bank.CurReqDir == LadBankService::kPrevious) {
    // New rows in front push the old ones down. If 20 were added, the old first row is now at 20
    // and the list moves to 19, the new row just before it. A page added at the end shifts no
    // index and needs no move.
    loopView->MoveContentTo(Arg<int>(args, 1) - 1, 0);
  }
}

void UILadBankListView::ShowBriefs() {
  const LadBankService& bank = LadBankService::Inst();
  loopView->FillOnDemand(static_cast<int>(bank.questionBriefsList.size()),
                         [this](int index, QVariantMap& row) { SetQuesItem(index, row); });
  btnEarlier->SetVisible(bank.HasEarlierPage());
  // An end without a further page gets an empty action. The actions are made anew on each fill,
  // since a new page can change which ends have more.
  const auto more = [this](bool exists, bool previous) -> UILoopViewPlus::Action {
    if (!exists) return nullptr;
    return [this, previous] { OnReqMoreData(previous); };
  };
  loopView->SetDragDataAction(800, more(bank.HasEarlierPage(), true), more(bank.HasLaterPage(), false));
}

void UILadBankListView::SetQuesItem(int index, QVariantMap& row) const {
  const LadBankService& bank = LadBankService::Inst();
  // An index past the list leaves the row as it came.
  if (index >= std::ssize(bank.questionBriefsList)) return;
  const LadBankService::Brief& brief = bank.questionBriefsList[index];
  // The mark needs has_eid as well, because an unset eid reads as 0 and would match a play state
  // whose eid is 0.
  row = {{u"eid"_s, QString::number(brief.eid())},
         {u"TextInfo"_s, ProblemTexts::Info(brief.level_desc(), brief.knowledge_desc())},
         {u"url"_s, QString::fromStdString(brief.thumbnail())},
         {u"ImageMark"_s, brief.has_eid() && brief.eid() == bank.PlayState.eid()}};
}

void UILadBankListView::OnItemClick(int index) {
  LadBankService& bank = LadBankService::Inst();
  if (index < 0 || index >= std::ssize(bank.questionBriefsList)) return;
  // Noted before the board opens, so that RefreshPanel can tell later whether the player moved on.
  curEid = bank.questionBriefsList[index].eid();
  QelogSvrCommand::ReportSnsFlowParams(QelogSvrCommand::EPORTED_LADBANK, 1, QString::number(curEid));
  bank.GetQuestionDetail(curEid);
}
