#pragma once

#include "problems/messages/game_ldvs_record.pb.h"
#include "problems/view/board/ui_lad_do_exercise_base.h"

// Solves the problems of one list of the player's library again, one after another. It opens with the list's
// type, on GrinderQuestionBankData's current problem.
class UIGamingLADStudyView : public UILadDoExerciseBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UILadDoExerciseBase::UILadDoExerciseBase;
  void RegEvents() override;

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

 private:
  void SwitchQuestion(bool previous);

  int curType = proto::game_ldvs_record::TYPE_DID_EXERCISE;
  proto::game_ldvs_record::QuestionInfo questionInfo;
};
