#pragma once

#include <optional>

#include "problems/bank/lad_bank_service.h"
#include "problems/view/board/ui_lad_do_exercise_base.h"

// Solves the bank's current problem, and steps to its neighbours in the list. Every verdict is reported.
class UIGamingLadBankView : public UILadDoExerciseBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UILadDoExerciseBase::UILadDoExerciseBase;

 protected:
  QString PageName() const override;
  void SetQuestionData(const Args& args) override;
  void SetTopButtons() override;
  void SetBottomText() override { ShowProblemNumber(); }
  void SetTitle() override;
  void SetPreAndNextBtnState() override;
  void OnPreQuestion() override { SwitchQuestion(true); }
  void OnNextQuestion() override { SwitchQuestion(false); }
  void AnswerRight() override;
  void AnswerWrong() override;

 private:
  void SwitchQuestion(bool previous);

  std::optional<LadBankService::Brief> curQuestionBrief;
};
