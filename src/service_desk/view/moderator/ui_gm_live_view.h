/*
 * Joins the controller of a watched room to the panels that display it. The base class and the two
 * interfaces reach the view through the public overrides, while the private handlers are called by
 * room events that OnShow registers. The handlers share room_, which OnGameInit fills from the
 * controller, so OnShow has to come first and the game's start second.
 */
#pragma once

#include "chat/view/room/page_gaming_chat.h"
#include "game_view/frame/gaming_func_btns.h"
#include "game_view/panels/gaming_player_info.h"
#include "game_view/panels/gaming_timer.h"
#include "game_view/study/chess_book_player.h"
#include "game_view/study/ui_book_player_view_base.h"
#include "service_desk/view/moderator/ui_gm_live_control.h"

// A running game as a moderator sees it, with the room's log in its chat and the means to judge it. Its
// argument is the shared room key.
class UIGMLiveView : public UIBookPlayerViewBase, public IGamingTimer, public IGameChat {
  Q_OBJECT
  QML_NAMED_ELEMENT(UIGMLiveViewView)
  UI_PART(GamingPlayerInfo, _playerInfo)
  UI_PART(GamingTimer, _timer)
  UI_PART(GamingFuncBtns, _funcBtns)
  UI_PART(ChessBookPlayer, bookPlayer)
  UI_PART(PageGamingChat, _GamingChat)

 public:
  using UIBookPlayerViewBase::OnTrendJudge;
  using UIBookPlayerViewBase::UIBookPlayerViewBase;

  void Create() override;
  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void ResetTabName() override;
  bool IsShareBtnShow() override { return false; }

  Room* GetCurRoom() override;
  bool IsGameEnd() override;
  bool OnlyLocalTimer() override { return false; }
  SettingType UseSettingMode() override { return SettingType::Live; }
  bool ShowQuickWord() override { return false; }

  void OnJudgeWinner() override;
  void OnTrendJudge(const QString& boardData, int boardSize, StoneColor curColor, const QString& komi,
                    int blackCapture, int whiteCapture) override;
  void HideTrend() override;

 protected:
  void FixedUpdate() override;

 private:
  void OnGameInit(const Args& args);
  void OnRefreshBoard(BoardRedreshDataDto board);
  // The default argument lets the view call this directly as well as through an event.
  void OnRefreshGameInfo(const Args& args = {});
  void OnRefreshTimer(const Args& args = {});
  void OnResult(const Args& args);
  void ConfirmWinner(int winner);

  // Made together with the view and never replaced, so the handlers can use it without a test.
  UIGMLiveControl* const control_ = new UIGMLiveControl(this);
  // Taken from the argument of OnShow. The names of the room's events are built from it.
  proto::game::RoomKey key_;
  std::shared_ptr<LiveRoom> room_;  // none before the game's start has come
};
