#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "problems/problem_judge.h"
#include "problems/view/board/ui_problem_board_base.h"
#include "ui/kit/controls.h"

// The screen on which one player solves a problem: it judges his moves, plays the replies, says right or
// wrong, and lets him take a move back, start over, try freely and look at the answer. A derived screen gives
// the problem (`chessbookInfo`, `eid`), the texts around it, what follows an answer, and the way to other
// problems. ExerciseTable draws it.
class UILadDoExerciseBase : public UIProblemBoardBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("the base of the problem screens")
  Q_PROPERTY(qint64 eid MEMBER eid)
  UI_PART(UIText, Text_Title)
  UI_PART(UIText, Text_QuestionInfo)
  UI_PART(UIText, Text_DesBottom)
  UI_PART(UIText, Text_Verdict)  // in its place once the board is closed by a mistake
  UI_PART(UIPart, TopBtns)       // the ways to other problems
  UI_PART(UIButton, BtnPreQuestion)
  UI_PART(UIButton, BtnNextQuestion)
  UI_PART(UIPart, Bottom)  // holds the next two panels, of which one shows
  UI_PART(UIPart, Common)
  UI_PART(UIButton, BtnPreStep)
  UI_PART(UIButton, BtnLookReAnswer)
  UI_PART(UIButton, BtnLookTry)
  UI_PART(UIButton, BtnLookAnswer)
  UI_PART(UIPart, Try)  // while trying, or looking at the answer
  UI_PART(UIText, Text_TryOrAnswer)
  UI_PART(UIButton, BtnFirst)
  UI_PART(UIButton, BtnPre)
  UI_PART(UIButton, BtnNext)
  UI_PART(UIButton, BtnLast)
  UI_PART(UIButton, BtnEndTry)

 public:
  using UIProblemBoardBase::UIProblemBoardBase;

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  bool IsShareBtnShow() override { return false; }

  Room* GetCurRoom() override;
  bool NowCanDropPiece() override;
  bool CanPutStone(int row, int col) override;
  void DoDropPiece(int x, int y, StoneColor color) override;
  void OnStartTry() override;
  void OnEndTry() override;

  // Through the moves tried, or those of the answer: -1 back, 1 forward, 5 five forward.
  void ChangeHand(int direction, bool toEnd = false);

 protected:
  enum ResultTip { kRightTip = 0, kWrongTip = 1, kWaitTip = 3 };

  // --- What a derived screen supplies ---
  virtual void SetQuestionData(const Args& args) { historyPieceList.clear(); }
  virtual void InitOtherUI();
  virtual void SetTopButtons() { TopBtns->Hide(); }
  virtual void SetBottomText() { Text_DesBottom->Hide(); }
  virtual void SetQuestionInfoText() { Text_QuestionInfo->Hide(); }
  virtual void SetTitle() { Text_Title->SetVisible(IsPhone()); }
  virtual void SetPreAndNextBtnState() {}
  virtual void OnPreQuestion() {}
  virtual void OnNextQuestion() {}
  virtual bool HasNextQuestion() const { return BtnNextQuestion->Usable(); }
  virtual void RecordHistory(const RecordSetPiece& move) { historyPieceList.push_back(move); }
  virtual void AnswerRight();
  virtual void AnswerWrong();
  virtual void OnAnswerRsp(const Args& args) { ShowResultTip(args); }

  // --- What the player can do ---
  virtual void Init();                  // starts the problem, or starts it over
  virtual void Init(const Args& args);  // takes another problem and starts it
  virtual void OnLookAnswer();
  virtual void OnReAnswer();
  virtual void OnTry();
  virtual void OnBtnEndTry();
  virtual void OnNext() { ChangeHand(1); }
  virtual void OnPrevious() { ChangeHand(-1); }
  virtual void OnNextFive() { ChangeHand(5); }
  virtual void OnFirst() { ChangeHand(-1, true); }
  virtual void OnLadRegret();
  virtual void ShowResultTip(const Args& args);  // with a ResultTip
  void SetWrong();                               // until the problem starts over

  // Judges the recorded moves again, but for the last `dropped`. It never reports: moves that end the
  // problem, or no longer fit it, start it over.
  void RePlayToHand(int dropped);
  void ShowProblemNumber();

  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;

  std::unique_ptr<GrinderRoom> curRoom;
  QString chessbookInfo;
  qint64 eid = 0;
  bool isWrong = false;
  bool isCheckAnwser = false;  // the problem is under way, or its verdict is
  bool isLookAnswer = false;
  bool isBroken = false;  // it can't be solved as it came
  std::vector<RecordSetPiece> historyPieceList;

 private:
  ESiHuoQiPutStoneResult GetGrinderPutStoneResult(int row, int col, StoneColor color, bool byPlayer);
  void CheckPutStoneResult(int row, int col, StoneColor color);
  void Conclude(bool right);
  void OfferWayOn();
  void ShowTryPanel(const char* textKey);
  void CheckCost(int answerType);
  void PayForAnswer();
  void OnSeeAnswerRsp(const Args& args);
  void OnWheel(double notches);

  // Every open problem screen hears the answer service; only the one that asked may pay or show.
  std::optional<qint64> priceAskedFor_, paidFor_;
  double mouseScroll = 0;
};
