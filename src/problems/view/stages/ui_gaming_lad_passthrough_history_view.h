/*
 * Answers the base class's questions about stage, problems and progress from the page's own
 * copies, and so doesn't depend on the running term.
 */
#pragma once

#include "problems/view/stages/ui_stage_problems_base.h"

// Reviews a stage of a past term; nothing is reported. It opens with the server's GetQuestionResponse.
class UIGamingLadPassthroughHistoryView : public UIStageProblemsBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIStageProblemsBase::UIStageProblemsBase;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 protected:
  QString PageName() const override;
  int Stage() const override { return stage; }
  const std::vector<Question>& Questions() const override { return questionInfoList; }
  const std::vector<int>& FinishedList() const override { return finishedList; }
  int InitButtonSelectedFront() const override;
  // Only problems finished at the time can be chosen.
  bool CanSelect(const Question& question) const override { return IsDone(question); }
  void AnswerRight() override;
  void AnswerWrong() override;

 private:
  // These three are filled together by OnShow and belong to the same reply; until then they are
  // empty and the stage is 0.
  std::vector<Question> questionInfoList;
  std::vector<int> finishedList;
  int stage = 0;
};
