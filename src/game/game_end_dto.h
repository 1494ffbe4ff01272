#pragma once

#include "board/rooms/game.h"
#include "game/messages/kobachess.pb.h"

// A finished game as the end views show it. `point` is in points, but in games against people under the
// Chinese rule in hundredths of a stone.
struct GameEndDto {
  GameUserInfoPtr leftPlayer;  // the signed-in player
  GameUserInfoPtr rightPlayer;
  int winnerColor = 0;  // 1 black, 2 white, 0 nobody
  float point = 0;
  KOBAChess::ENGameEndReason reason = KOBAChess::EER_REASON_UNKNOWN;
  QString des;
};

// It ended before enough was played, and counts for nobody.
inline bool IsVoidGame(int winner, int reason) {
  using namespace KOBAChess;
  return winner == 0 && (reason == EER_INVALIDGAME_ROUNDNUM_TOO_SMALL ||
                         reason == EER_ESCAPE_ROUNDNUM_TOO_SMALL || reason == EER_FIRST_STONE_TIMEOUT);
}
