/*
 * Holds a page around a finished game: board, result, rematch talk and share button, fed from the
 * three values kept at the end of the class. The page is also the board's IBoard, and answers most
 * of that interface right here with fixed values that refuse every move, so the same board control
 * can display a position without a game running behind it.
 */
#pragma once

#include "game_view/end/gaming_end_normal.h"
#include "game_view/end/rematch_talk.h"
#include "game_view/end/ui_gaming_end.h"
#include "login/update/share_service.h"
#include "ui/ui_base.h"

// The end of a game against a person as a page of its own, with the final board and its territory.
// Opened with MakeArgs(GameEndDto, std::shared_ptr<Room>, ShareData).
class UIGamingEndNormalView : public UIBase, public IBoard {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ChessBoardBase, endChessBoard)
  UI_PART(GamingEndNormal, result)
  UI_PART(RematchTalk, rematch)
  UI_PART(UIButton, btnShare)

 public:
  using UIBase::UIBase;

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void InitPCPageInfo() override;
  void ResetTabName() override;
  void RegEvents() override;
  // The action is moved into the rematch part; the page keeps no copy of it.
  void SetContinueAction(std::function<void()> action) { rematch->SetContinueAction(std::move(action)); }
  bool IsFeiDaoMode() const;

  // --- The board only shows ---
  Room* GetCurRoom() override { return gameRoom_.get(); }
  void OnTrendJudge(const QString& boardData, int boardSize, StoneColor curColor, const QString& komi,
                    int blackCapture, int whiteCapture) override;
  bool IsActiving() override { return false; }
  bool NowCanDropPiece() override { return false; }
  bool CanPutStone(int, int) override { return false; }
  void DoDropPiece(int, int, StoneColor) override {}
  void HideTrend() override {}
  bool ShowLastHandMark() override { return true; }
  SettingType UseSettingMode() override { return SettingType::Game; }
  bool ShowConfirmDrop() override { return false; }
  std::vector<UIPart*> GetInfluenceList() override { return {}; }

 private:
  void ShowBoard();
  void OpenRecord();
  void OnShare(const Args&);

  GameEndDto endDto_;
  // Shared ownership keeps the room alive while the page holds it. GetCurRoom gives out the bare
  // pointer, which is null until a room has been stored.
  std::shared_ptr<Room> gameRoom_;
  ShareData shareData_;
};
