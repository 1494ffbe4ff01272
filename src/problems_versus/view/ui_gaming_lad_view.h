#pragma once

#include <array>
#include <memory>
#include <optional>

#include "problems/problem_judge.h"
#include "problems/view/board/ui_problem_board_base.h"
#include "problems_versus/view/gaming_end_lad.h"

// A battle with problems, from the entry into its room to the end panel: the player's problem, his countdown,
// the live ranks and the four skill cards. It keeps no copy of the battle, which is GrinderQuestionData.
// Judging and reporting are in ui_gaming_lad_judging.cpp.
class UIGamingLADView : public UIProblemBoardBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(GamingEndLAD, gamingEnd)
  UI_PART(UIPart, LADGO)  // the board and all that goes with it
  UI_PART(UIButton, btnSkillFeng)
  UI_PART(UIButton, btnSkillShen)
  UI_PART(UIButton, btnSkillHua)
  UI_PART(UIButton, btnSkillDou)
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textTimer)
  UI_PART(UISlider, sliderTime)
  UI_PART(UIRows, playerRankPool)
  UI_VALUE(bool, hurry, Hurry, false)  // the last seconds

 public:
  using UIProblemBoardBase::UIProblemBoardBase;

  int questionCount = 0;

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  bool NeedTipWhenClose(CloseQuestion& question) override;
  bool IsShareBtnShow() override;
  void OnFGWReconnectDisconect(const Args& args) override;
  void OnFGWReconnectSuccess(const Args& args) override;

  Room* GetCurRoom() override { return curLADRoom.get(); }
  bool NowCanDropPiece() override { return true; }
  bool ShowConfirmDrop() override { return true; }
  void DoDropPiece(int x, int y, StoneColor color) override { PutStoneCheckInStoneList(y, x, color); }

 protected:
  void Update() override;

 private:
  using Handler = void (*)(UIGamingLADView&, const Args&);
  static const std::vector<std::pair<eEventType, Handler>>& Handlers();

  void Init();  // loads the shown question
  void ShowBattle();
  void DrawRanks();
  void SetCountdown(double seconds);
  void DrawCountdown();
  void OnAnswerStatus(int verdict, int seconds, const QString& text);
  void OnDelayRefresh(int seconds);
  void OnGameResult(const QString& text);
  void OnRestart();

  void OnServiceDown(qint64 deadline);
  void OnRoomPreparing();
  void OnLockQueried(int code);

  std::array<UIButton*, 4> SkillButtons() const {
    return {btnSkillFeng, btnSkillShen, btnSkillHua, btnSkillDou};
  }
  void RefreshSkills();
  void UseSkill(int id);

  void LoadSGFInfo(const QString& text);
  void OfferToSkip();
  void PutStoneCheckInStoneList(int row, int col, StoneColor color);
  ESiHuoQiPutStoneResult SiHuoQiPutStone(int row, int col, StoneColor color);
  void AnswerRight() { Report(true); }
  void AnswerWrong() { Report(false); }
  void ReportSoon(bool right);
  void Report(bool right);
  void AutoPutStone();
  void CloseProblem();

  std::shared_ptr<LADRoom> curLADRoom;
  int openIndex_ = -1;  // of the question on the board, until it is reported or the server has moved on
  std::optional<bool> outcome_;  // of that question; it is reported when the board has shown why
  bool canUseSkill = true;
  bool IsInGame = false;     // the countdown runs
  bool GameReStart = false;  // the battle has started anew since the server went down
  double remainTime = 0, eachQuestionTime = 0;
  double countedAt_ = 0;  // a page behind another tab gets no updates, but its time goes on
};
