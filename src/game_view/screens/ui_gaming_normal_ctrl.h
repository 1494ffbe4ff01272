#pragma once

#include "board/rooms/room.h"
#include "ui/ui_controller_base.h"

// The two players of the game screen; the signed-in player is on the left.
class UIGamingNormalCtrl : public UIControllerBase {
  Q_OBJECT
 public:
  using UIControllerBase::UIControllerBase;

  GameUserInfoPtr leftPlayerInfo, rightPlayerInfo;

  void SetCurPlayer(GameUserInfoPtr left, GameUserInfoPtr right) {
    leftPlayerInfo = std::move(left), rightPlayerInfo = std::move(right);
  }
  int GetLeftColor() const;                          // 1 black, 2 white
  static QString GetGameType(const GameRule& rule);  // the game's title
  QString Versus() const;                            // "甲[3段] VS 乙[2段]"
};
