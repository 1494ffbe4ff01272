/*
 * Plays moves by the capturing rules on a board kept as one flat vector of points. Play puts the
 * stone down, lifts the opponent's chains that this smothers, and only then looks at the stone's
 * own chain.
 */
#include "platform/board_reader/position.h"

#include <algorithm>

namespace board_reader {
namespace {

// The remainder tells the column, so a side edge does not wrap into the next row: on 9 lines,
// point 9 has the neighbours 10, 0 and 18.
std::vector<int> Neighbours(int point, int size) {
  std::vector<int> neighbours;
  if (point % size > 0) neighbours.push_back(point - 1);
  if (point % size < size - 1) neighbours.push_back(point + 1);
  if (point >= size) neighbours.push_back(point - size);
  if (point < size * (size - 1)) neighbours.push_back(point + size);
  return neighbours;
}

// The chain of the stone on `point` if it has no liberty, else nothing.
std::vector<int> SmotheredChain(const Position& position, int point) {
  // The list is also the queue: it grows while the loop walks it, until no new stone joins. The
  // first empty neighbour ends the search.
  std::vector<int> chain{point};
  for (size_t i = 0; i < chain.size(); ++i) {
    for (int next : Neighbours(chain[i], position.size)) {
      if (position.stones[next] == Stone::kNone) return {};
      if (position.stones[next] == position.stones[point] && std::ranges::count(chain, next) == 0)
        chain.push_back(next);
    }
  }
  return chain;
}

}  // namespace

bool Position::Play(const Move& move) {
  if (std::min(move.column, move.row) < 0 || std::max(move.column, move.row) >= size) return false;
  const int point = move.row * size + move.column;
  if (stones[point] != Stone::kNone) return false;
  stones[point] = move.stone;
  for (int next : Neighbours(point, size)) {
    if (stones[next] != Opponent(move.stone)) continue;
    // Two neighbours may belong to one chain; once it is lifted, the second is empty and skipped
    // above.
    for (int captured : SmotheredChain(*this, next)) stones[captured] = Stone::kNone;
  }
  // Any capture would have left a liberty beside the stone. So in a suicide nothing was lifted,
  // and taking the stone back restores the board.
  if (SmotheredChain(*this, point).empty()) return true;
  stones[point] = Stone::kNone;
  return false;
}

}  // namespace board_reader
