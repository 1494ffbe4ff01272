/*
 * Takes the current problem's id, record and brief from the bank service in SetQuestionData, so
 * this has to run before the title is set or a verdict is reported. The base screen judges the
 * moves; both verdict overrides let it show the result first and then report under the eid taken
 * here.
 */
#include "problems/view/bank/ui_gaming_lad_bank_view.h"

#include "problems/problem_texts.h"
#include "ui/ui_type.h"

QString UIGamingLadBankView::PageName() const {
  return UIPageName::pageLadBankLib;
}

void UIGamingLadBankView::SetQuestionData(const Args& args) {
  UILadDoExerciseBase::SetQuestionData(args);
  const LadBankService& bank = LadBankService::Inst();
  eid = bank.PlayState.eid();
  chessbookInfo = bank.CurSGF;
  const int index = bank.CurQuestionIndex();
  // The current problem may not be among the briefs held (index -1); the brief is then empty and
  // SetTitle hides the info text.
  curQuestionBrief = index < 0 ? std::nullopt : std::optional(bank.questionBriefsList[index]);
}

void UIGamingLadBankView::SetTopButtons() {
  TopBtns->Show();
  SetPreAndNextBtnState();
}

void UIGamingLadBankView::SetTitle() {
  UILadDoExerciseBase::SetTitle();
  Text_QuestionInfo->SetVisible(curQuestionBrief.has_value());
  if (curQuestionBrief)
    Text_QuestionInfo->SetText(
        ProblemTexts::Info(curQuestionBrief->level_desc(), curQuestionBrief->knowledge_desc()));
}

void UIGamingLadBankView::SetPreAndNextBtnState() {
  BtnPreQuestion->SetInteractable(!LadBankService::Inst().CurQuestionIsFirst());
  BtnNextQuestion->SetInteractable(!LadBankService::Inst().CurQuestionIsLast());
}

void UIGamingLadBankView::SwitchQuestion(bool previous) {
  // Set from a judged move until the verdict or a restart, so neither button leaves a problem half
  // played.
  if (isCheckAnwser) return;
  LadBankService::Inst().SwitchCurQuestion(previous);
  SetPreAndNextBtnState();
}

void UIGamingLadBankView::AnswerRight() {
  UILadDoExerciseBase::AnswerRight();
  LadBankService::Inst().SetQuesAnswer(eid, true);
}

void UIGamingLadBankView::AnswerWrong() {
  UILadDoExerciseBase::AnswerWrong();
  LadBankService::Inst().SetQuesAnswer(eid, false);
}
