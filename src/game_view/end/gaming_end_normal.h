#pragma once

#include "board/rooms/game.h"
#include "game_view/board/chess_board_base.h"
#include "players/avatars/player_head.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// One player on an end view.
class EndFace : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("part of an end view")
  UI_PART(UIImage, imageHead)
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)
  UI_VALUE(int, stone, Stone, 0)  // 1 black, 2 white

 public:
  using QObject::QObject;
  void Show(const GameUserInfoPtr& player);
};

// The result panel that a game screen shows in place of its players and buttons, beside the final board.
// Drawn by EndPanel { part: view._endNormal }.
class GamingEndNormal : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(EndFace, left)  // whose result it tells
  UI_PART(EndFace, right)
  UI_PART(UIPart, imageResultWin)
  UI_PART(UIPart, imageResultLose)
  UI_PART(UIPart, imageResultDraw)
  UI_PART(UIText, textResult)  // how the game ended
  UI_PART(UIText, textReward)
  UI_PART(UIText, textRewardNum)
  UI_PART(UIButton, btnChessBook)
  UI_PART(UIButton, btnContinueGame)
  UI_PART(UIPart, textLeaveBet)
  UI_PART(UIPart, AIJudgeTitle)

 public:
  explicit GamingEndNormal(QObject* parent) : UIControllerBase(parent) { SetShown(false); }

  using UIControllerBase::OnShow;
  // isChessRule: the margin is in hundredths of a stone, else in points.
  void OnShow(const GameUserInfoPtr& leftPlayer, const GameUserInfoPtr& rightPlayer, int winnerColor,
              double winPoint, int endReason, bool isChessRule);
  // Locks the board and, unless the game was decided otherwise, asks for the final territory.
  void SetChessBoard(ChessBoardBase* board);
  void SetContinuBtnState(bool visible, std::function<void()> action) {
    Offer(btnContinueGame, visible, std::move(action));
  }
  void SetChessBookBtnState(bool visible, std::function<void()> action) {
    Offer(btnChessBook, visible, std::move(action));
  }
  void SetLeaveBetShow(bool show) { textLeaveBet->SetVisible(show); }

  static bool IsDecidedOffBoard(int endReason);  // by time, resignation or absence

 private:
  void Offer(UIButton* button, bool visible, std::function<void()> action);

  int endReason_ = 0;
};
