#pragma once

#include "problems/messages/game_ld_random.pb.h"
#include "problems/view/board/ui_lad_do_exercise_base.h"

// One random problem after another. The player has a few tries at each; once it is solved or the tries are
// gone he may review it, which is judged but not reported, and ask for the next.
class UIGamingLadRandomView : public UILadDoExerciseBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnRecord)
  UI_PART(UIText, textNoRecord)
  UI_PART(UIText, textTodayFinish)
  UI_PART(UIText, textTodayRight)
  UI_PART(UIText, textTodayRightRate)
  UI_PART(UIText, textTodayAverageHard)

 public:
  using UILadDoExerciseBase::UILadDoExerciseBase;

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  bool ShowConfirmDrop() override { return !IsReviewMode() && !isTry; }
  bool IsReviewMode() const;

 protected:
  QString PageName() const override;
  void SetQuestionData(const Args& args) override;
  void InitOtherUI() override;
  void SetTopButtons() override;
  void SetBottomText() override;
  void SetTitle() override;
  using UILadDoExerciseBase::Init;
  void Init() override;
  void OnNextQuestion() override { RefreshNext(); }
  void OnReAnswer() override;
  void RecordHistory(const RecordSetPiece& move) override;
  void AnswerRight() override;
  void AnswerWrong() override;
  void OnAnswerRsp(const Args& args) override;

 private:
  void LoadLocalQuestionInfo();
  void SaveCurQuestionHistory() const;
  void SetTodayRecord();
  void SwitchMode();
  void RefreshNext();

  proto::game_ld_random::Question questionInfo;
  bool isOnShow = false;
};
