#pragma once

#include "game_view/panels/gaming_player_info.h"

// The two players of a stored record, and how it ended.
class ChessBookPlayerInfo : public GamingPlayerInfo {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")

 public:
  explicit ChessBookPlayerInfo(QObject* parent) : GamingPlayerInfo(parent) {}

  void InitModule(std::shared_ptr<Room> room, bool isGameEnd, ModuleUsage usage, bool playerIsBlack) override;
  void SetPlayerImg(const User& user, bool isLeft) { (isLeft ? left : right)->head->Init(user); }
};
