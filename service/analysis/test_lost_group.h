#pragma once

#include "service/records/game_record.h"

// For tests: white mirrors black, and each walls the other's living corner in. Then black fills an eye of his
// own, and white kills the group.
inline constexpr int kLosingMove = 41;

inline GameRecord GameWithALostGroup() {
  GameRecord game;
  game.komi = 650;
  const auto play = [&game](int x, int y) {
    game.moves.push_back({x, y, game.moves.size() % 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK});
  };
  const auto mirrored = [&play](int x, int y) { play(x, y), play(18 - x, 18 - y); };
  for (const int y : {2, 1})
    for (int x = 4; x >= 0; --x) mirrored(x, y);
  mirrored(4, 0);
  for (int x = 18; x > 13; --x) mirrored(x, 15);
  for (int y = 15; y <= 18; ++y) mirrored(13, y);
  play(3, 0), play(1, 0);
  mirrored(15, 3), mirrored(15, 9);
  return game;
}
