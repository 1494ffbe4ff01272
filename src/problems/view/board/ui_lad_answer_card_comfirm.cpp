/*
 * Passes the caller's action through the window arguments to OnShow, which stores it for the
 * commit button; cancel closes the panel without running it.
 */
#include "problems/view/board/ui_lad_answer_card_comfirm.h"

#include "game/talk.h"
#include "problems/library/grinder_question_bank_data.h"

void UILADAnswerCardComfirm::ShowPanel(std::function<void()> confirmed) {
  UIManager::Inst().ShowUI(kType, MakeArgs(std::move(confirmed)));
}

void UILADAnswerCardComfirm::Create() {
  buttonCommit->OnClick(this, &UILADAnswerCardComfirm::OnComfirm);
  buttonCancel->OnClick(this, [this] { Close(); });
  UIBase::Create();
}

void UILADAnswerCardComfirm::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  confirmed_ = Arg<std::function<void()>>(args, 0);
  textContent->SetText(
      GameText("LAD_Result_Limit", MakeArgs(GrinderQuestionBankData::Inst().AnswerCardCost)));
}

void UILADAnswerCardComfirm::OnComfirm() {
  // Stored on commit only, so ticking the box and then cancelling changes nothing, and CheckCost
  // asks again next time.
  if (toggleRemain->IsOn()) GrinderQuestionBankData::Inst().AnswerCardCostCheck = true;
  if (confirmed_) confirmed_();
  Close();
}
