#pragma once

#include <span>

#include "diagram.h"

namespace make_problems {

enum class Side { Attacker, Defender };
inline Side Other(Side side) {
  return side == Side::Attacker ? Side::Defender : Side::Attacker;
}

enum class Fate { Alive, Ko, Dead };  // a seki is life

// Lists every position that can arise from a diagram and works out in which of them the attacker can force
// the capture of the target. What he cannot force, endless repetition included, is life. It does so twice,
// with either side winning every ko; where the two disagree, the fate is a ko.
class Solver {
 public:
  using Position = uint32_t;
  static constexpr Position kStart = 2;

  struct Move {
    Position to;
    uint8_t point;
    bool retakesKo : 1;  // allowed only after a threat elsewhere
    bool captures : 1;
    bool selfAtari : 1;
  };

  explicit Solver(const Diagram& diagram) : diagram_(diagram) {}
  bool Solve(size_t maxPositions);  // false: too large, or the target alone doesn't decide the group's fate

  Fate FateOf(Position position, Side toMove) const;
  // None once the fate is plain to see.
  std::span<const Move> Moves(Position position, Side side) const;
  Position AfterPass(Position position) const { return nodes_[position].afterPass; }
  Point PointOf(const Move& move) const { return points_[move.point]; }

 private:
  using Bits = uint32_t;  // one for each of points_
  static constexpr Position kDead = 0, kAlive = 1;
  static constexpr int kMaxPoints = 29, kNoKo = 31;

  struct Stones {
    Bits attacker = 0;
    Bits defender = 0;
    int ko = kNoKo;
    uint64_t Key() const { return uint64_t{attacker} << 34 | uint64_t{defender} << 5 | ko; }
  };
  struct Node {
    Stones stones;
    Position afterPass = 0;
    std::array<uint32_t, 3> moves{};  // in moves_: the attacker's, the defender's, the end
  };

  bool MapPoints(Stones& start);
  Bits Neighbours(Bits points) const;
  Bits Spread(Bits from, Bits within) const;
  int Liberties(Bits chain, Bits empty, Side side) const;
  int CountEyes(Bits chain, const Stones& stones) const;
  Position Find(const Stones& stones);
  Position Classify(const Stones& stones);
  void AddMove(Stones stones, Side side, int point);
  void Propagate();

  Diagram diagram_;
  std::vector<Point> points_;
  std::array<std::array<Bits, 256>, 4> neighbours_{};  // by byte of a set of points
  Bits all_ = 0;
  Bits safe_ = 0;    // where an attacker's stone joins the wall
  Bits blocks_ = 0;  // the attacker's alone
  Bits target_ = 0;
  bool unclear_ = false;

  std::vector<Node> nodes_;
  std::vector<Move> moves_;
  std::vector<std::pair<uint64_t, Position>> known_;  // open addressing; key 0 is free
  std::vector<std::array<uint8_t, 2>> dead_;          // by side to move: a bit for each winner of the kos
};

}  // namespace make_problems
