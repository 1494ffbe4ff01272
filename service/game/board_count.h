#pragma once

#include <bitset>
#include <vector>

#include "service/game/go_position.h"

struct BoardJudgement {
  Owners owners;
  double lead = 0;       // black's territory and captures less white's; whole once all is settled
  int open = 0;          // points that may still change hands; with none the lead is exact
  bool isDrawn = false;  // the borders are: only the life of some stones may be open
  bool byEngine = true;  // else every stone counts as alive
  bool IsSettled() const { return open == 0; }
};

using Points = std::bitset<BS_CELLS_MAX>;  // in the order of Owners

// What an engine says of a board.
struct BoardView {
  enum class Life { Alive, Critical, Dead, Seki };
  struct Group {  // stones that live or die together
    Points stones;
    Life life;
  };
  std::vector<double> ifBlackMoves,
      ifWhiteMoves;  // black's share of each point; of a dead stone's twice as much
  std::vector<Group> groups;
};

// How a board looked after the engine had played it out.
struct BoardEnd {
  Points dead, seki;
};

// Who lives, and who owns what. A running game is only divided. At the end of one its strays are given up
// first, and where that leaves a doubt, or on a small board, the engine plays it out, which settles the rest.
class BoardCount {
 public:
  BoardCount(const BoardData& board, BoardView view);
  void GiveUpStrays();
  // The two ends differ by who moved first.
  void Settle(BoardEnd end, BoardEnd other);
  bool HasDoubts() const { return critical_.any(); }
  BoardJudgement Divide() const;

 private:
  Points WithoutThoseOfLivingGroups(const Points& dead) const;
  void KeepLastOfKos();
  Owners WithoutStrays() const;

  BoardData board_;
  Owners stones_;
  BoardView view_;
  Points dead_, critical_, strays_;  // strays: small groups that may be dead though the engine sees them live
};
