/*
 * Stores the state before announcing it, so listeners that ask GameState() get the new one.
 */
#include "state/game_manager.h"

#include "foundation/first_launch.h"
#include "foundation/msgs.h"

void GameManager::SetGameState(GameStateDef state) {
  state_ = state;
  Msgs::Inst().Fire(eEventType::GAME_STATE_CHANGED, MakeArgs(state));
}

bool GameManager::CheckFirstOpenGame() {
  return CheckFirstLaunch();
}
