#pragma once

#include <QObject>

#include "engine/singleton.h"

enum class GameStateDef {
  None = 0,
  Login = 2,
  MainPage = 4,
  LADGame = 8,
  MatchGame = 16,
  AIGame = 32,
  FeiDaoGame = 64,
  WatchLive = 128,
  InGame = LADGame | MatchGame | AIGame | FeiDaoGame | WatchLive,
  KairoGame = 256,
  ChessBook = 512,
};
constexpr bool Overlaps(GameStateDef a, GameStateDef b) {
  return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

// What the player is doing. Every change, also to the same state, fires GAME_STATE_CHANGED with the new
// state.
class GameManager : public QObject, public SingletonBase<GameManager> {
 public:
  GameStateDef GameState() const { return state_; }
  void SetGameState(GameStateDef state);

  // True once per installation: the call itself ends the first launch.
  bool CheckFirstOpenGame();
  bool NeedShowPermission() const { return false; }

 private:
  GameStateDef state_ = GameStateDef::None;
};
