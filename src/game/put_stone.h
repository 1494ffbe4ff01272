#pragma once

#include <QtGlobal>

#include "board/rooms/game.h"

// How a stone reached the board.
enum class PutStoneViewType { SELF_LOCAL = 1, SELF_REMOTE = 2, OTHER_REMOTE = 3, REBUILD = 4 };

// A move that waits to be placed. The coordinates are those of whoever made it.
struct PutStone {
  int x = 0, y = 0;
  int color = 0;        // 1 black, 2 white
  qint64 playerId = 0;  // 0: nobody in particular
  PutStoneViewType bRefreshType = PutStoneViewType::SELF_LOCAL;
};

struct PutStoneSoMsg : PutStone {
  int iSeatID = 0;
  GameTimer timer;  // the mover's clock
};
