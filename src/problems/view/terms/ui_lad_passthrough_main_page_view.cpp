/*
 * Shows one term and keeps it up to date. OnShow and the refresh message both end in Refresh,
 * which stores the term, fills the texts, redraws the map and finally sets the start button. The
 * messages are named by term, so the page listens only for the one it shows, and a press on start
 * sends a message under that same term.
 */
#include "problems/view/terms/ui_lad_passthrough_main_page_view.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "problems/problem_texts.h"
#include "ui/common/ui_rule_des_normal_view.h"
#include "ui/shell/ui_pc_window_manager.h"

UILadPassthroughMainPageView::UILadPassthroughMainPageView(QQuickItem* parent) : UIBase(parent) {
  new LadPassthroughMainPageController(this);
  _StartButton->OnClick(this, &UILadPassthroughMainPageView::OnClick);
  _RecordButton->OnClick(this, &UILadPassthroughMainPageView::OnRecordClick);
  _HelpButton->OnClick(this, &UILadPassthroughMainPageView::OnHelpClick);
}

void UILadPassthroughMainPageView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, UIPageName::pageLadPass);
}

void UILadPassthroughMainPageView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Opened without a term, the page takes the running one.
  Refresh(Arg<LadTermPtr>(args, 0, LadPassthroughData::CurTerm()));
}

void UILadPassthroughMainPageView::Refresh(const LadTermPtr& data) {
  if (!data) return;
  // The subscription is swapped only on the first data or a change of term. A refresh for the same
  // term, which arrives through this very handler, leaves it alone, so the handler isn't
  // registered twice. The old name must be dropped before heardTerm_ is overwritten.
  if (!_data || heardTerm_ != data->Term) {
    Msgs::Inst().UnRegister(EventName(LadPassthroughMsg::VC_REFRESHDATA, heardTerm_), this);
    heardTerm_ = data->Term;
    Msgs::Inst().Register(EventName(LadPassthroughMsg::VC_REFRESHDATA, heardTerm_), this,
                          &UILadPassthroughMainPageView::Refresh);
  }
  _data = data;
  const QString day = u"yyyy/MM/dd"_s;
  _Term->SetText(u"第%1期"_s.arg(data->Term));
  _Time->SetText(data->StartTime.toString(day) + u'-' + data->EndTime.toString(day));
  _PlayerCount->SetText(QString::number(data->PlayerCount));
  _CurRank->SetText(data->IsEnRoll && data->Rank > 0 ? ProblemTexts::Rank(data->Rank, data->PlayerCount)
                                                     : u"-"_s);
  // Enrolment is tested first, since CurStage means nothing to the player before it.
  _CurStage->SetText(!data->IsEnRoll       ? u"未开始"_s
                     : data->IsAllPassed() ? u"已通关"_s
                                           : u"第%1关"_s.arg(data->CurStage));
  scrollView->LoadStageCount(*data);
  // Has to come after the texts and _data are set, because the button's note is copied from
  // _CurStage.
  ShowStartButton();
}

void UILadPassthroughMainPageView::ShowStartButton() {
  // Three states come out of these two flags: passed shows the trophy, enrolled but not through
  // offers to go on and names the stage, and neither offers a start without a note.
  const bool passed = _data->IsAllPassed(), goesOn = _data->IsEnRoll && !passed;
  _StartButton->SetVisible(!_data->IsHistory);
  _StartButton->SetText(passed ? u"已通关"_s : goesOn ? u"继续闯关"_s : u"开始闯关"_s);
  _StartButton->SetSprite(passed ? u"trophy"_s : u"play"_s);
  _StartButton->SetNote(goesOn ? _CurStage->Text() : QString());
}

void UILadPassthroughMainPageView::OnClick() {
  Msgs::Inst().Send(EventName(LadPassthroughMsg::VC_START_GAME, heardTerm_));
}

void UILadPassthroughMainPageView::OnRecordClick() {
  UIManager::Inst().ShowUI(UIType::UILadPassthroughHistory);
}

void UILadPassthroughMainPageView::OnHelpClick() {
  UIRuleDesNormalView::ShowUI(LadPassthroughData::Help(), false, u"死活题闯关说明"_s, 23);
}
