#pragma once

#include <QHash>

#include <map>

#include "board/formats/lad_engine.h"
#include "game_view/board/chess_board_teach.h"
#include "ui/ui_base.h"

// The rules of Go for beginners, in twelve steps on a small board. Some steps only explain; the others ask
// for a stone, and a right one leads on to the next step.
class UITeachView : public UIBase, public IBoard {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ChessBoardTeach, chessBoard)
  UI_PART(UIRows, marks)  // column, row, text or sprite, stone (the colour of what lies below)
  UI_PART(UIText, textStep)
  UI_PART(UIText, textContent)
  UI_PART(UIButton, btnNPC)  // the teacher; its picture is his mood
  UI_PART(UIPart, markRight)
  UI_PART(UIPart, markWrong)
  UI_PART(UIButton, btnPre)
  UI_PART(UIButton, btnRetry)
  UI_PART(UIButton, btnNext)
  UI_VALUE(double, progress, Progress, 0)  // the share of the steps reached

 public:
  using UIBase::UIBase;

  void Create() override;
  void InitPCPageInfo() override;
  bool NeedTipWhenClose(CloseQuestion& question) override;

  // The lesson reads the taps itself: the board has no game to ask about.
  bool IsActiving() override;
  Room* GetCurRoom() override { return nullptr; }
  void OnTrendJudge(const QString&, int, StoneColor, const QString&, int, int) override {}
  bool NowCanDropPiece() override { return false; }
  bool CanPutStone(int, int) override { return false; }
  void DoDropPiece(int, int, StoneColor) override {}
  void HideTrend() override {}
  bool ShowLastHandMark() override { return false; }
  SettingType UseSettingMode() override { return SettingType::All; }
  bool ShowConfirmDrop() override { return false; }
  std::vector<UIPart*> GetInfluenceList() override { return {}; }

 private:
  enum class Mood { Normal, Pleased, Sad };

  void ShowGuideStep(int index);
  void SetBtnsState();
  void DrawReferencePoint();
  void OnPreClick();
  void OnNextClick();
  void OnRetryClick();
  void OnNPCClick();

  void OnBoardPressed();
  void OnRightAnswer();
  void OnWrongAnswer(const QPoint& point);
  void NPCStateChange(Mood mood);
  void ShowRightAnim() { Flash(markRight); }
  void ShowWrongAnim() { Flash(markWrong); }
  void Flash(UIPart* mark);
  void CheckTeachOver();

  LADProblem step_;
  std::map<int, bool> teachStageFinishDict;
  QHash<QString, QString> textAnswerDict;  // the label at each labelled point
};

// Tells the guide service that the player has finished the lesson.
struct PushGuideProgressReqCommand {
  void Execute();
};
