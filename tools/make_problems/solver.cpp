/*
 * Plays out the positions reachable from a life-and-death diagram and labels them backwards from
 * the captures, with stones held as sets of bits over at most 29 points. Solve numbers the points,
 * then walks nodes_ as a queue: AddMove plays a stone, and Find looks up the outcome or has
 * Classify settle it or append it for the same walk to reach. Propagate needs the finished graph.
 * FateOf and Moves need a Solve that returned true, and it can run just once per Solver, since it
 * appends to points_.
 */
#include "solver.h"

#include <algorithm>
#include <bit>

namespace make_problems {

namespace {

// Bits in dead_: 1 means the target dies if the attacker wins the kos, 2 that it dies even if the
// defender does. So 0 is life, 1 a ko and 3 death.
constexpr uint8_t kIfAttackerWinsKos = 1, kWhoeverWinsKos = 3;

uint32_t Lowest(uint32_t bits) {
  return bits & -bits;
}

}  // namespace

bool Solver::MapPoints(Stones& start) {
  for (const Cell cell : {kEmpty, kBlock, kAttacker, kDefender})
    for (const Point point : diagram_.All(cell)) points_.push_back(point);
  if (points_.size() > kMaxPoints) return false;
  const auto bit = [&](Point point) -> Bits {
    const auto found = std::find(points_.begin(), points_.end(), point);
    return found == points_.end() ? 0 : Bits{1} << (found - points_.begin());
  };
  for (size_t i = 0; i < points_.size(); ++i) {
    const Bits self = Bits{1} << i;
    const Cell cell = diagram_[points_[i]];
    all_ |= self;
    if (cell == kAttacker) start.attacker |= self;
    if (cell == kDefender) start.defender |= self;
    if (cell == kBlock) blocks_ |= self;
    Bits around = 0;
    for (const Point side : kSides) {
      around |= bit(points_[i] + side);
      if (diagram_[points_[i] + side] == kWall) safe_ |= self;
    }
    // Files the neighbours under each byte value that contains the point, which leaves Neighbours
    // four lookups. Point 9 is bit 1 of the second byte and goes into neighbours_[1][2], [1][3],
    // [1][6] and so on.
    for (int byte = 0; byte < 256; ++byte)
      if (byte >> i % 8 & 1) neighbours_[i / 8][byte] |= around;
  }
  safe_ |= blocks_;
  target_ = bit(diagram_.Target().front());
  return true;
}

Solver::Bits Solver::Neighbours(Bits points) const {
  return neighbours_[0][points & 255] | neighbours_[1][points >> 8 & 255] |
         neighbours_[2][points >> 16 & 255] | neighbours_[3][points >> 24];
}

Solver::Bits Solver::Spread(Bits from, Bits within) const {
  for (Bits before = 0; before != from;) {
    before = from;
    from |= Neighbours(from) & within;
  }
  return from;
}

// 2 stands for two or more.
int Solver::Liberties(Bits chain, Bits empty, Side side) const {
  if (side == Side::Attacker && chain & safe_) return 2;
  const Bits liberties = Neighbours(chain) & empty;
  return liberties == 0 ? 0 : liberties == Lowest(liberties) ? 1 : 2;
}

// The areas that the chain shuts in and whose empty points all touch it. The attacker can't fill two of them.
int Solver::CountEyes(Bits chain, const Stones& stones) const {
  const Bits apart = all_ & ~stones.attacker & ~stones.defender & ~Neighbours(chain);
  int eyes = 0;
  for (Bits rest = all_ & ~chain; rest;) {
    const Bits area = Spread(Lowest(rest), rest);
    // Attacker's stones inside don't spoil an eye. Three empty points in a row are one eye; a
    // defender's stone in the middle makes them two.
    eyes += !(area & (safe_ | apart | stones.defender));
    rest &= ~area;
  }
  return eyes;
}

Solver::Position Solver::Classify(const Stones& stones) {
  if (!(stones.defender & target_)) {
    // If the other defenders live on without the target, its capture doesn't decide the group's
    // fate, and Solve gives up.
    unclear_ |= CountEyes(stones.defender, stones) >= 2;
    return kDead;
  }
  const Bits target = Spread(target_, stones.defender);
  if (CountEyes(target, stones) >= 2) return kAlive;
  // A point beside a stone of the wall never becomes an eye.
  const Bits wall = Spread(stones.attacker & safe_, stones.attacker);
  if (std::popcount(all_ & ~(target | safe_ | wall | Neighbours(wall))) < 2) return kDead;
  nodes_.push_back({stones});
  return static_cast<Position>(nodes_.size() - 1);
}

Solver::Position Solver::Find(const Stones& stones) {
  const uint64_t key = stones.Key();
  // The top bits of the product choose the slot, so the size must be a power of two: 2^18 slots
  // give a shift of 46.
  size_t slot = key * 0x9e3779b97f4a7c15 >> (64 - std::countr_zero(known_.size()));
  for (; known_[slot].first != 0; slot = (slot + 1) & (known_.size() - 1))
    if (known_[slot].first == key) return known_[slot].second;
  const Position position = Classify(stones);
  if (position >= kStart) known_[slot] = {key, position};
  return position;
}

void Solver::AddMove(Stones stones, Side side, int point) {
  const Bits stone = Bits{1} << point;
  Bits& own = side == Side::Attacker ? stones.attacker : stones.defender;
  Bits& other = side == Side::Attacker ? stones.defender : stones.attacker;
  own |= stone;
  const Bits empty = all_ & ~own & ~other;
  Bits taken = 0;
  for (Bits touched = Neighbours(stone) & other; touched;) {
    const Bits chain = Spread(Lowest(touched), other);
    if (Liberties(chain, empty, Other(side)) == 0) taken |= chain;
    touched &= ~chain;
  }
  other &= ~taken;
  const Bits chain = Spread(stone, own);
  const int liberties = Liberties(chain, empty | taken, side);
  // Captures were lifted first, so a move is suicide only if it still has no liberty after them.
  if (liberties == 0) return;
  // A lone stone that takes one stone and keeps one liberty starts a ko. If it took point 7, ko
  // becomes 7, and a ko capture there on the next move is marked as a retake, not left out.
  const bool takesKo = chain == stone && liberties == 1 && std::has_single_bit(taken);
  const bool retakes = takesKo && point == stones.ko;
  stones.ko = takesKo ? std::countr_zero(taken) : kNoKo;
  moves_.push_back({Find(stones), static_cast<uint8_t>(point), retakes, taken != 0, liberties == 1});
}

bool Solver::Solve(size_t maxPositions) {
  Stones start;
  if (!MapPoints(start)) return false;
  known_.resize(std::bit_ceil(maxPositions * 2));
  // Keeps 0 and 1 for kDead and kAlive, so the first position stored is kStart.
  nodes_.resize(kStart);
  if (Find(start) != kStart) return false;
  for (Position at = kStart; at < nodes_.size(); ++at) {
    if (nodes_.size() > maxPositions || unclear_) return false;
    // A copy, because Find may grow nodes_ and move its elements.
    Node node = nodes_[at];
    const Stones& stones = node.stones;
    const Bits empty = all_ & ~stones.attacker & ~stones.defender;
    for (const Side side : {Side::Attacker, Side::Defender}) {
      node.moves[static_cast<int>(side)] = static_cast<uint32_t>(moves_.size());
      for (Bits open = side == Side::Attacker ? empty : empty & ~blocks_; open; open &= open - 1)
        AddMove(stones, side, std::countr_zero(open));
    }
    node.moves[2] = static_cast<uint32_t>(moves_.size());
    // A pass lifts the ko, which leads to the same stones without one.
    node.afterPass = stones.ko == kNoKo ? at : Find({stones.attacker, stones.defender});
    nodes_[at] = node;
  }
  Propagate();
  return !unclear_;
}

// Death spreads backwards from the captures until nothing changes.
void Solver::Propagate() {
  constexpr int kAttackerMoves = static_cast<int>(Side::Attacker), kDefenderMoves = 1 - kAttackerMoves;
  // A new node passes to 0, which is kDead, but life must stay life.
  nodes_[kAlive].afterPass = kAlive;
  dead_.resize(nodes_.size());
  dead_[kDead] = {kWhoeverWinsKos, kWhoeverWinsKos};
  for (bool changed = true; changed;) {
    changed = false;
    for (Position at = static_cast<Position>(nodes_.size() - 1); at >= kStart; --at) {
      if (dead_[at] == dead_[kDead]) continue;
      const std::array<uint8_t, 2> before = dead_[at];
      // One way to kill is enough. A retake helps only where the attacker wins the kos, so it
      // passes on bit 1 alone.
      uint8_t attacked = dead_[AfterPass(at)][kDefenderMoves];
      for (const Move& move : Moves(at, Side::Attacker))
        attacked |= dead_[move.to][kDefenderMoves] & (move.retakesKo ? kIfAttackerWinsKos : kWhoeverWinsKos);
      dead_[at][kAttackerMoves] = attacked;
      // The defender is dead only if the pass and all his moves fail; the pass spares him from
      // ruining his own seki. A retake counts as failed where the attacker wins the kos, so one
      // that leads to life gives 1, not 0.
      uint8_t defended = dead_[AfterPass(at)][kAttackerMoves];
      for (const Move& move : Moves(at, Side::Defender))
        defended &= dead_[move.to][kAttackerMoves] | (move.retakesKo ? kIfAttackerWinsKos : 0);
      dead_[at][kDefenderMoves] = defended;
      changed |= dead_[at] != before;
    }
  }
}

Fate Solver::FateOf(Position position, Side toMove) const {
  const uint8_t dead = dead_[position][static_cast<int>(toMove)];
  return dead == 0 ? Fate::Alive : dead == kWhoeverWinsKos ? Fate::Dead : Fate::Ko;
}

// kDead and kAlive have zero bounds and so give an empty span.
std::span<const Solver::Move> Solver::Moves(Position position, Side side) const {
  const auto& bounds = nodes_[position].moves;
  const int first = static_cast<int>(side);
  return {moves_.data() + bounds[first], moves_.data() + bounds[first + 1]};
}

}  // namespace make_problems
