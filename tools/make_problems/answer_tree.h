#pragma once

#include "solver.h"

namespace make_problems {

// A move of the answer tree with what may follow it, the main line first.
struct Answer {
  enum class End { None, Right, Ko };

  Point point;
  End end = End::None;
  std::vector<Answer> next;
};

constexpr int kMaxLength = 6;  // black's moves in a line

// Black is to move, and exactly one move succeeds without a ko.
struct Problem {
  Diagram diagram;
  Side black = Side::Attacker;
  std::vector<Answer> answers;
  int length = 0;          // black's moves in the main line
  int choices = 0;         // first moves that a person might try
  bool sacrifice = false;  // black's main line puts stones into atari
  // Mirrors it into one of the board's corners: 0 the upper left, 1 the upper right, 2 and 3 below them.
  int turn = 2;
  int checkedMoves = 0;  // black's moves at which GNU Go has been asked for a second answer
  bool hasSecondAnswer = false;

  std::vector<Point> MainLine() const;
  Point OnBoard(Point point) const;  // where the player sees it, from the upper left
  std::string ToSgf() const;
};

// The problem at the start of a solved diagram. Its tree has every move of black that succeeds, white's most
// testing replies, and a refutation of each failure. None when the position makes no clean problem.
std::optional<Problem> PoseProblem(const Diagram& diagram, const Solver& solver, Side black);

}  // namespace make_problems
