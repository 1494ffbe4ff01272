#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace make_problems {

struct Point {
  int x = 0;
  int y = 0;
  Point operator+(Point other) const { return {x + other.x, y + other.y}; }
  bool operator==(const Point&) const = default;
};
inline constexpr Point kSides[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

enum Cell : char {
  kOutside = '-',  // empty, and no part of the fight
  kWall = '#',     // an attacker's stone that cannot die
  kEmpty = '.',
  kBlock = ',',  // beyond an open end of the wall: the attacker may block here, the defender gains nothing
  kAttacker = 'X',
  kDefender = 'O',
  kOffBoard = ' ',
};

// A group under siege, with line 0 as the edge of the board that it leans on.
class Diagram {
 public:
  static constexpr int kSize = 13;

  explicit Diagram(const std::vector<std::string>& lines = {});

  Cell operator[](Point at) const;
  void Set(Point at, Cell cell) { cells_[at.y * kSize + at.x] = cell; }
  bool InFight(Point at) const;
  bool InCorner() const { return InFight({0, 0}); }
  std::vector<Point> All(Cell cell) const;
  std::vector<Point> Chain(Point stone) const;  // of equal cells
  std::vector<Point> Target() const;            // the defender's longest chain, which decides
  // Four stones of a colour in a square, or a chain with one liberty: no book would print it.
  bool IsClumsy() const;

 private:
  std::array<Cell, kSize * kSize> cells_;
};

// A random eye space in the corner or on the side, with defenders around it, flaws in their line, and the
// wall. None when this seed's shape is of no use.
std::optional<Diagram> GrowDiagram(uint64_t seed);

}  // namespace make_problems
