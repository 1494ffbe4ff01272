#pragma once

#include "board/model/board_data.h"

// A board to draw, with the moves whose numbers may show.
struct BoardRedreshDataDto {
  BoardCells pCells;
  int StartRound = 0;
  int LastRound = 0;
  bool IsTry = false;
};
