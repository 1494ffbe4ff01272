#include "game_view/dialogs/ui_judge_winner_view.h"

#include <cmath>

#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "ui/ui_manager.h"

void UIJudgeWinnerView::ShowUI(int judger, UIJudgeWinnerViewCallBack callBack) {
  CallBack = std::move(callBack);
  UIManager::Inst().ShowUI(UIType::UIJudgeWinner, MakeArgs(judger));
}

void UIJudgeWinnerView::Create() {
  UIBase::Create();
  for (UIToggle* toggle : {togBlack, togWhite, togDraw}) group_.Add(toggle);
  QStringList types;
  for (int i = 1; i <= 5; ++i) types << LanguageManager::Inst().GetText(u"Judge_Type_%1"_s.arg(i));
  dropType->SetOptions(types, 0);
  dropType->OnChange(this, [this](int index) { ChooseType(index); });
  inputCount->OnChange(this, [this] { textWrong->Hide(); });
  btnConfirm->OnClick(this, [this] { Confirm(); });
  ChooseType(0);
}

void UIJudgeWinnerView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const bool isModerator = Arg<int>(args, 0) != 0;
  dropType->SetVisible(!isModerator);
  if (!isModerator) return ChooseType(dropType->CurIndex());
  goCount->Hide();
  for (UIToggle* toggle : {togBlack, togWhite, togDraw}) toggle->SetInteractable(true);
  togBlack->SetIsOn(true);
}

void UIJudgeWinnerView::ChooseType(int index) {
  curJudgeType_ = static_cast<JudgeType>(index + 1);
  const bool isCount = curJudgeType_ == JudgeType::Count, isDraw = curJudgeType_ == JudgeType::Draw;
  goCount->SetVisible(isCount);
  textWrong->Hide();
  togBlack->SetInteractable(!isCount && !isDraw);
  togWhite->SetInteractable(!isCount && !isDraw);
  togDraw->SetInteractable(isDraw || curJudgeType_ == JudgeType::Judge);
  group_.SetAllowSwitchOff(isCount);  // any other decision names its winner, or the draw
  if (isCount)
    group_.SetAllTogglesOff();
  else
    (isDraw ? togDraw : togBlack)->SetIsOn(true);
}

void UIJudgeWinnerView::Confirm() {
  UIJudgeWinnerCallBackDto decision{curJudgeType_, togBlack->IsOn() ? 1 : togWhite->IsOn() ? 2 : 0, 0};
  if (CallBack && curJudgeType_ == JudgeType::Count) {
    bool isNumber = false;
    const double count = inputCount->Text().toDouble(&isNumber);
    if (!isNumber || !(count >= 0 && count <= 361) || std::fmod(count, 0.5) != 0) return textWrong->Show();
    decision.points = count;
  }
  const UIJudgeWinnerViewCallBack decided = CallBack;
  Close();
  if (decided) decided(decision);
}
