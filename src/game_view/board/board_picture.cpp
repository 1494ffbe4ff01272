/*
 * Chooses which stones carry numbers: with endRound 6 and showNum 2, rounds 4 and 5.
 */
#include "game_view/board/board_picture.h"

std::optional<int> HandNumbers::Of(int round) const {
  if (fromStart) return round < startRound ? std::nullopt : std::optional(round - startRound + 1);
  if (showNum == kAll || (showNum != 0 && round >= endRound - showNum)) return round;
  return {};
}
