#pragma once

#include "board/model/board_types.h"

class LiveRoom;

// The recorder's own changes to the record room. After each the room's list of moves is made anew from its
// record, stored on the device and sent whole, so the three can't drift apart. False: he isn't the room's
// recorder, or there was nothing to do.
struct RecordBookCommand {
  // Takes the place of all moves after the viewed one. One that the rules refuse changes nothing.
  static bool OnDropPiece(int x, int y, StoneColor color, LiveRoom& room);
  static bool OnRetract(LiveRoom& room);  // the viewed move and all after it
  static void CutAfterView(LiveRoom& room);

  static bool EndsWithPass(LiveRoom& room);  // and is viewed there
  static void ListMoves(LiveRoom& room);
  static void Keep(LiveRoom& room);  // lists, stores and sends them
};
