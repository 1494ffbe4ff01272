#pragma once

#include "board/model/board_data.h"

// A board to draw, with the moves whose numbers may show.
struct BoardRedreshDataDto {
  const BoardCells* _pCells = nullptr;  // the room's own
  int StartRound = 0;
  int LastRound = 0;
  bool IsTry = false;
};
