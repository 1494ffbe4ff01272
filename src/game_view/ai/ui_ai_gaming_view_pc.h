#pragma once

#include "board/rooms/play_room.h"
#include "game/ai/ui_ai_gaming_ctrl.h"
#include "game/board_redresh_data_dto.h"
#include "game/game_end_dto.h"
#include "game_view/end/gaming_end_normal.h"
#include "game_view/frame/gaming_func_btns.h"
#include "game_view/frame/ui_gaming_view_base.h"
#include "game_view/judge/gaming_cur_score_view.h"
#include "game_view/panels/gaming_player_info.h"
#include "game_view/panels/gaming_start_view.h"
#include "game_view/panels/gaming_timer.h"

struct ChinaPosJudgeRspStruct;
struct PosJudegeRespone;

// The screen of a game against the AI, in both layouts. Its controller owns the game; the screen shows it,
// passes on what the user does, and has the game counted. Opened with MakeArgs(AIGameInitDto).
class UIAIGamingView_PC : public UIGamingViewBase, public IGamingTimer {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(GamingPlayerInfo, _playerInfo)
  UI_PART(GamingFuncBtns, _funcBtns)
  UI_PART(GamingTimer, _timer)
  UI_PART(GamingCurScoreView, _curScoreView)
  UI_PART(GamingEndNormal, _endNormal)
  UI_PART(GamingStartView, _startView)

 public:
  using UIGamingViewBase::UIGamingViewBase;

  void Create() override;
  void InitPCPageInfo() override;
  void RegEvents() override;
  bool NeedTipWhenClose(CloseQuestion& question) override;  // games against the AI aren't kept
  bool IsShareBtnShow() override { return false; }          // nor can others look at them

  Room* GetCurRoom() override { return _room.get(); }
  bool NowCanDropPiece() override { return _playerInfo->IsLeftTurn() && !_endNormal->IsShown(); }
  bool ShowConfirmDrop() override { return true; }
  bool IsGameEnd() override { return false; }
  bool OnlyLocalTimer() override { return true; }
  SettingType UseSettingMode() override { return SettingType::Game; }
  void DoDropPiece(int x, int y, StoneColor color) override;

  using UIGamingViewBase::OnTrendJudge;
  void OnSurrender() override;
  void OnApplyCount() override;
  void OnTrendJudge() override;
  void HideTrend() override;
  void OnDraw() override;
  void OnRegret() override;
  void OnPauseOnHand() override;

  UIAIGamingCtrl* const ctrl = new UIAIGamingCtrl(this);

 protected:
  void Update() override;

 private:
  void GameInit(const Args& args);
  void OnRefreshBoard(const BoardRedreshDataDto& board);
  void StopOnePiece(const Args& args);
  void OnGameResult(const GameEndDto& end);
  void SwitchTrendAndPlayer(bool showPlayers);
  void ShowScore(const PosJudegeRespone& judgement);
  void OnCounted(const ChinaPosJudgeRspStruct& count);

  std::shared_ptr<PlayRoom> _room;
  int counts_ = 0;                    // asked for so far; only the last is offered
  std::function<void()> offerCount_;  // waits until the page is seen
  QString territory_;                 // of the last count
};
