/*
 * Grows random sieges from a seed, and answers questions about the cells of a diagram. Grower lays
 * the eye space, then defenders around it, then the wall around both; each step finds its place by
 * the cells that are still outside, so their order matters. After that it opens and thins the
 * wall, and turns down shapes that are too scattered, badly placed or clumsy. All choices draw on
 * one engine, so one more draw or another order changes what a seed gives.
 */
#include "diagram.h"

#include <algorithm>
#include <random>

namespace make_problems {

namespace {

constexpr Point kDiagonals[] = {{1, 1}, {-1, 1}, {1, -1}, {-1, -1}};

bool Holds(const std::vector<Point>& points, Point point) {
  return std::find(points.begin(), points.end(), point) != points.end();
}

// The cells of that kind around some points, each once.
std::vector<Point> Around(const Diagram& diagram, const std::vector<Point>& points, const Point (&steps)[4],
                          Cell cell) {
  // Steps over the edge need no check: they read as kOffBoard, which doesn't match a cell of the
  // board.
  std::vector<Point> found;
  for (const Point point : points)
    for (const Point step : steps)
      if (diagram[point + step] == cell && !Holds(found, point + step)) found.push_back(point + step);
  return found;
}

class Grower {
 public:
  explicit Grower(uint64_t seed) : random_(seed) {}

  std::optional<Diagram> Grow() {
    if (!LayEyeSpace()) return {};
    LayDefenders();
    LayWall();
    // All returns a copy, so OpenEnd may change the wall while this loop runs.
    for (const Point stone : d_.All(kWall))
      if (stone.y == 0 && Chance(85)) OpenEnd(stone);
    ThinWall();
    const size_t defenders = d_.All(kDefender).size(), target = d_.Target().size();
    // The longest chain needs three stones and at least half of the defenders: 5 of 10 will do, 4
    // of 9 will not.
    if (target < 3 || target * 2 < defenders || !Fits() || d_.IsClumsy()) return {};
    return d_;
  }

 private:
  // The standard's distributions differ from library to library; the engine doesn't.
  int Between(int low, int high) { return low + static_cast<int>(random_() % (high - low + 1)); }
  // Between includes both ends, so 85 is met by 0 to 84, which is 85 cases of 100.
  bool Chance(int percent) { return Between(0, 99) < percent; }
  // The list must not be empty, or the remainder would divide by zero.
  Point AnyOf(const std::vector<Point>& points) { return points[random_() % points.size()]; }

  bool LayEyeSpace() {
    const bool corner = Chance(50);
    const int width = corner ? Between(2, 6) : Between(3, 6);
    // On the side the space sits in the middle: a width of 4 starts at (13 - 4) / 2 = 4 or (13 - 4
    // + 1) / 2 = 5.
    const int left = corner ? 0 : (Diagram::kSize - width + Between(0, 1)) / 2;
    int height = Between(1, corner ? 3 : 2);
    for (int x = left; x < left + width; ++x) {
      for (int y = 0; y < height; ++y) d_.Set({x, y}, kEmpty);
      // The new height holds from the next column on. In the corner it sinks more often than it
      // rises, so the space tends to flatten away from the corner.
      if (Chance(40)) height = std::clamp(height + (Chance(corner ? 70 : 50) ? -1 : 1), 1, 3);
    }
    // Remembers the whole space, since stones thrown into it later are no longer kEmpty.
    space_ = d_.All(kEmpty);
    return space_.size() >= 4 && space_.size() <= 10;
  }

  // What stays outside here becomes wall.
  void LayDefenders() {
    const std::vector<Point> ring = Around(d_, space_, kSides, kOutside);
    for (const Point point : Around(d_, space_, kDiagonals, kOutside))
      if (!Holds(ring, point))
        d_.Set(point, Chance(point.y == 1 ? 85 : 55) ? kDefender : Chance(35) ? kEmpty : kOutside);
    for (const Point point : ring) {
      if (point.y == 0) {
        // The second draw only happens when the first fails: 60% empty, 20% of the other 40%, so
        // 8%, attacker, and 32% defender.
        d_.Set(point, Chance(60) ? kEmpty : Chance(20) ? kAttacker : kDefender);
      } else {
        // These are the flaws in the line: of the 14% without a defender, 70% stay empty, about
        // 10% in all, and about 4% are left for the wall.
        d_.Set(point, Chance(86) ? kDefender : Chance(70) ? kEmpty : kOutside);
      }
    }
    if (Chance(15)) d_.Set(AnyOf(Around(d_, ring, kSides, kOutside)), kEmpty);
    const int room = static_cast<int>(space_.size());
    // The same point can be drawn twice, and a defender can replace an attacker, so the numbers
    // are upper limits: a space of 7 gets at most 3 and 2.
    for (int i = Between(0, room / 2); i > 0; --i) d_.Set(AnyOf(space_), kAttacker);
    for (int i = Between(0, room / 3); i > 0; --i) d_.Set(AnyOf(space_), kDefender);
  }

  void LayWall() {
    // Wall cells are not among the kinds that get surrounded, so the wall stays one layer thick.
    for (const Cell cell : {kEmpty, kAttacker, kDefender})
      for (const auto* steps : {&kSides, &kDiagonals})
        for (const Point point : Around(d_, d_.All(cell), *steps, kOutside)) d_.Set(point, kWall);
  }

  bool OnlyConnects(Point stone) const {
    return d_[stone] == kWall && std::none_of(std::begin(kSides), std::end(kSides),
                                              [&](Point side) { return d_.InFight(stone + side); });
  }

  // Lets the wall end on the second line, with a stone behind it that makes a cut there a self-atari.
  void OpenEnd(Point foot) {
    // The wall's foot has the fight on one side; `out` points to the other. With the fight to the
    // right of {3, 0}, at(1, 0) is {2, 0} and at(2, 1) is {1, 1}.
    const int out = d_.InFight(foot + Point{1, 0}) ? -1 : 1;
    const auto at = [&](int outwards, int y) { return Point{foot.x + outwards * out, y}; };
    if (d_[at(1, 0)] != kOutside || d_[at(1, 1)] != kOutside || d_[at(0, 1)] != kWall) return;
    const bool low = OnlyConnects(at(0, 2)) && d_[at(-1, 2)] == kWall;
    const Point support = low ? at(1, 2) : at(2, 1);
    // All tests come before the first change, so an end that can't be opened stays whole. The
    // limits keep the support off the outer columns, where Fits could turn the diagram down.
    if (support.x < 1 || support.x > Diagram::kSize - 2) return;
    d_.Set(foot, kEmpty);
    d_.Set(at(1, 0), kBlock);
    d_.Set(support, kWall);
    if (low) d_.Set(at(0, 2), kOutside);
  }

  // Takes the stones off the wall's corners where the pieces are too strong for a cut to matter.
  void ThinWall() {
    for (const Point stone : d_.All(kWall)) {
      const std::vector<Point> joined = Around(d_, {stone}, kSides, kWall);
      if (!OnlyConnects(stone) || joined.size() != 2) continue;
      // The stone is taken off first, so that its own point counts among the outside liberties.
      // Each neighbour's chain needs four of them; with three the stone goes back.
      d_.Set(stone, kOutside);
      for (const Point piece : joined) {
        const std::vector<Point> chain = d_.Chain(piece);
        if (Around(d_, chain, kSides, kOutside).size() < 4) d_.Set(stone, kWall);
      }
    }
  }

  // No wall on an edge that the problem doesn't lean on, and no defender's stone adrift.
  bool Fits() const {
    for (const Point stone : d_.All(kWall))
      if (stone.x == Diagram::kSize - 1 || (stone.x == 0 && !d_.InCorner())) return false;
    for (const Point stone : d_.All(kDefender))
      if (Around(d_, {stone}, kSides, kDefender).empty() && Around(d_, {stone}, kSides, kWall).size() > 1 &&
          Around(d_, {stone}, kDiagonals, kDefender).empty())
        return false;
    return true;
  }

  std::mt19937_64 random_;
  Diagram d_;
  std::vector<Point> space_;
};

}  // namespace

Diagram::Diagram(const std::vector<std::string>& lines) {
  // Short or absent rows leave their cells outside. The text may have at most kSize rows of kSize
  // characters, each one a Cell.
  cells_.fill(kOutside);
  for (size_t y = 0; y < lines.size(); ++y)
    for (size_t x = 0; x < lines[y].size(); ++x) cells_[y * kSize + x] = static_cast<Cell>(lines[y][x]);
}

Cell Diagram::operator[](Point at) const {
  // Callers may look past the edge freely; Set has no such guard and needs a point on the board.
  return at.x < 0 || at.y < 0 || at.x >= kSize || at.y >= kSize ? kOffBoard : cells_[at.y * kSize + at.x];
}

bool Diagram::InFight(Point at) const {
  const Cell cell = (*this)[at];
  return cell != kOutside && cell != kWall && cell != kOffBoard;
}

std::vector<Point> Diagram::All(Cell cell) const {
  std::vector<Point> points;
  for (int i = 0; i < kSize * kSize; ++i)
    if (cells_[i] == cell) points.push_back({i % kSize, i / kSize});
  return points;
}

std::vector<Point> Diagram::Chain(Point stone) const {
  std::vector<Point> chain{stone};
  // The chain is its own work list and grows during the loop, hence the index. The stone must be
  // on the board: beyond it all cells are equal and the search would not end.
  for (size_t i = 0; i < chain.size(); ++i)
    for (const Point side : kSides) {
      const Point next = chain[i] + side;
      if ((*this)[next] == (*this)[stone] && !Holds(chain, next)) chain.push_back(next);
    }
  return chain;
}

std::vector<Point> Diagram::Target() const {
  std::vector<Point> longest;
  // Of two equally long chains the first in reading order stays; without defenders the result is
  // empty.
  for (const Point stone : All(kDefender))
    if (const std::vector<Point> chain = Chain(stone); chain.size() > longest.size()) longest = chain;
  return longest;
}

bool Diagram::IsClumsy() const {
  Diagram plain = *this;
  // Judges the position as the player sees it: wall stones are ordinary stones, and outside or
  // blocked points are liberties.
  for (const Point stone : All(kWall)) plain.Set(stone, kAttacker);
  for (const Cell cell : {kOutside, kBlock})
    for (const Point point : All(cell)) plain.Set(point, kEmpty);
  for (const Cell colour : {kAttacker, kDefender})
    for (const Point stone : plain.All(colour)) {
      const auto same = [&](int dx, int dy) { return plain[stone + Point{dx, dy}] == colour; };
      // Looking right and down is enough, since each square is met at its upper left stone.
      if (same(1, 0) && same(0, 1) && same(1, 1)) return true;
      if (Around(plain, plain.Chain(stone), kSides, kEmpty).size() < 2) return true;
    }
  return false;
}

std::optional<Diagram> GrowDiagram(uint64_t seed) {
  return Grower(seed).Grow();
}

}  // namespace make_problems
