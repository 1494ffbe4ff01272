#pragma once

#include "problems/view/stages/ui_stage_problems_base.h"
#include "ui/shell/awaited_page.h"

// Plays a stage of the running term. First right answers and wrong ones go to the server, whose verdict says
// how it goes on; a problem that is done may be practised freely.
class UIGamingLadPassthroughView : public UIStageProblemsBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnChessBoard)  // covers the board while no wrong answers are left for today

 public:
  using UIStageProblemsBase::UIStageProblemsBase;

  void Create() override;
  void RegEvents() override;
  bool ShowConfirmDrop() override;
  void DoDropPiece(int x, int y, StoneColor color) override;
  void OnStartTry() override;

 protected:
  QString PageName() const override;
  int Stage() const override;
  const std::vector<Question>& Questions() const override;
  const std::vector<int>& FinishedList() const override;
  int InitButtonSelectedFront() const override;

  using UIStageProblemsBase::Init;
  void Init() override;
  void SetBottomText() override;
  void AnswerRight() override;
  void AnswerWrong() override;
  void OnAnswerRsp(const Args& args) override;

 private:
  void Send(int stage, bool right);
  void OnStagePassed(const Args& args);
  void OnSolved(int stage, int index);
  void OnMissed();
  void OnAnswerRefused(int stage, int index);
  void AskForWrongAnswersLeft();
  void OnTermInfo();

  AwaitedPage awaited_;  // the verdict, which opens a tip or the rewards
  bool asksForWrongAnswersLeft_ = false;
};
