#pragma once

#include <functional>

#include "board/problems/grinder_room.h"

enum class ESiHuoQiPutStoneResult : int {
  PUTSTONE_NOT_FIND_STONE_IN_BRANCH = -2,  // no answer goes there: wrong
  PUTSTONE_OCCUPIED = -1,                  // the rules refuse the stone; nothing has happened
  PUTSTONE_SUCCESS_GO_NEXT_ROUND = 0,      // the problem has replied, and the player moves again
  PUTSTONE_SUCCESS_FINISHED = 1,           // solved by the player's stone
  PUTSTONE_FAIL_FINISHED = 2,              // the line has ended without being right
  PUTSTONE_SUCCESS_WHITE_FINISHED = 3,     // solved, which the reply shows
  TRY_PUTSTONE_SUCCESS = 4,                // a stone on the try board; nothing is judged
};

// One judged move of the player.
struct RecordSetPiece {
  int x = 0, y = 0;
  StoneColor color = StoneColor::SC_BLACK;
  bool operator==(const RecordSetPiece&) const = default;
};

// Judges the player's stones by a problem's tree of answers and plays the problem's replies, for every screen
// on which problems are solved, alone or in a battle.
class ProblemJudge {
 public:
  using Result = ESiHuoQiPutStoneResult;

  // `placed` is called when the player's stone has been dealt with and the reply has not been played yet:
  // the moment to draw it.
  static Result Judge(LADRoom& room, int row, int col, StoneColor color,
                      const std::function<void()>& placed = {});
  static Result Judge(GrinderRoom& room, int row, int col, StoneColor color,
                      const std::function<void()>& placed = {});

  // Whether a problem that has just been read is black's to play and has a right answer.
  static bool CanBeSolved(LADRoom& room);

  static bool IsSolved(Result result) {
    return result == Result::PUTSTONE_SUCCESS_FINISHED || result == Result::PUTSTONE_SUCCESS_WHITE_FINISHED;
  }
  static bool IsFailed(Result result) {
    return result == Result::PUTSTONE_NOT_FIND_STONE_IN_BRANCH || result == Result::PUTSTONE_FAIL_FINISHED;
  }
  static QString NameOf(Result result);
};
