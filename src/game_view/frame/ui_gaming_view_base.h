#pragma once

#include "game_view/board/chess_board_base.h"
#include "game_view/frame/i_gaming.h"
#include "game_view/frame/immerse_mode_ctrl.h"
#include "ui/ui_base.h"

// The base of every screen that shows a game on the board. A screen overrides what it offers and gives its
// room with GetCurRoom(); whatever it leaves out does nothing. It calls chessBoard->InitBoard() when it shows
// its game.
//
// OnTrendJudge has two forms, the button's and the board's: an override of one needs
// `using UIGamingViewBase::OnTrendJudge;`.
class UIGamingViewBase : public UIBase, public IGamingFuncButtons, public IBoard {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ChessBoardBase, chessBoard)
  UI_PART(ImmerseModeCtrl, _immerseMode)
  UI_PART(UIToggle, togSheet)  // phones: the pages lie over the board

 public:
  using UIBase::UIBase;

  void OnKeyEsc() override;  // leaves immersive mode or closes the sheet first
  QQuickItem* KeyRoom() override;
  bool IsShareBtnShow() override { return true; }

  virtual void SetGameRuleText() {}
  virtual void CheckTry() {}
  virtual void OnEndTry() { isTry = false; }
  virtual void OnStartTry() { isTry = true; }
  virtual bool IsTry() { return isTry; }

  // --- The function buttons ---
  void OnSurrender() override {}
  void OnApplyCount() override {}
  void OnSmartJudge() override {}
  void OnTrendJudge() override { chessBoard->OnTrendJudgeRequest(); }
  void OnDraw() override {}
  void OnRegret() override {}
  void OnPauseOnHand() override {}
  void OnForceCount() override {}
  void OnCallGM() override;
  void OnShieldInfo() override {}
  void OnDeletePiece() override {}
  void OnJudgeWinner() override {}
  void OnModifyGameInfo() override {}
  void OnImmerseMode() final;

  // --- The board's questions ---
  Room* GetCurRoom() override { return nullptr; }
  bool IsActiving() override;
  void OnTrendJudge(const QString& boardData, int boardSize, StoneColor curColor, const QString& komi,
                    int blackCapture, int whiteCapture) override {}
  void HideTrend() override { chessBoard->HideAllTrend(); }
  bool NowCanDropPiece() override { return false; }
  bool CanPutStone(int row, int col) override;
  void DoDropPiece(int x, int y, StoneColor color) override {}
  bool ShowLastHandMark() override { return true; }
  SettingType UseSettingMode() override { return SettingType::Game; }
  bool ShowConfirmDrop() override { return false; }
  std::vector<UIPart*> GetInfluenceList() override { return boardConfirmInfluenceList; }

  // Redraws the board from the room: up to viewRound, or (-1) as far as the room is viewed. With sound when a
  // person sees it.
  virtual void RefreshBoard(int viewRound = -1, bool canPlaySound = true);
  std::vector<TakenStone> RealRefreshBoard(int viewRound);  // gives what the last move captured
  void ChessBoardReadSecond();  // the mover's byo-yomi seconds on the last stone; call it every 60th tick

 protected:
  std::vector<UIPart*> boardConfirmInfluenceList;  // for a screen whose confirm panel has no place of its own
  bool isTry = false;
};
