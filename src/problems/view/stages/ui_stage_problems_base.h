#pragma once

#include "problems/stages/lad_passthrough_data.h"
#include "problems/view/board/ui_lad_do_exercise_base.h"

// The problems of one stage, with a button for each: what the screens of the running and of a past term
// share. StageProblems draws it.
class UIStageProblemsBase : public UILadDoExerciseBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("the base of the two stage screens")
  UI_PART(UIRows, btnList)  // Text, Image_Finish, Image_Select, usable

 public:
  using UILadDoExerciseBase::UILadDoExerciseBase;
  void Create() override;

 protected:
  using Question = LadPassthroughData::Question;

  virtual int Stage() const = 0;
  virtual const std::vector<Question>& Questions() const = 0;  // at least one
  virtual const std::vector<int>& FinishedList() const = 0;
  virtual int InitButtonSelectedFront() const = 0;  // the place of the problem to begin with
  virtual bool CanSelect(const Question&) const { return true; }

  void SetQuestionData(const Args& args) override;
  void SetTopButtons() override;
  void SetBottomText() override {}
  void SetTitle() override;
  bool HasNextQuestion() const override;
  void OnNextQuestion() override { Select(place_ + 1); }

  void Select(int place);
  void ShowButtons();
  bool IsDone(const Question& question) const;

  Question questionInfo;

 private:
  void Take(int place);

  int place_ = 0;
};
