// The rules of the count, in the order in which they are applied.
#include "service/game/board_count.h"

#include <cmath>

namespace {

constexpr size_t kStray = 3;   // stones at most
constexpr size_t kGroup = 7;   // the same where the end has been played out
constexpr double kFirm = 0.2;  // a share that is so near to none or all, whoever moves, won't change

template <class Visit>
void ForEachOf(const Points& points, Visit visit) {
  for (int point = 0; point < BS_CELLS_MAX; ++point)
    if (points[point]) visit(point);
}

Owners Marked(Owners owners, const Points& points, char mark) {
  ForEachOf(points, [&](int point) { owners[point] = mark; });
  return owners;
}

// The borders are drawn when hardly a point is left for both.
bool AreBordersDrawn(const Owners& owners, int size) {
  int shared = 0;
  for (int i = 0; i < size * size; ++i) shared += OwnerAt(owners, i % size, i / size) == '0';
  return shared <= size;
}

// Two stones don't own a whole board: while one colour is alone on it, it needs enough of them for a wall.
bool MayOwn(const Owners& living, int size) {
  const auto black = living.count('1'), white = living.count('2');
  return (black > 0 && white > 0) || black + white >= size;
}

// A point that living stones of both colours touch is nobody's, whoever would win it.
bool IsBetween(const Owners& living, int point, int size) {
  int touching = 0;
  const auto touch = [&](int stone) { touching |= living[stone] == kUncertain ? 0 : living[stone] - '0'; };
  const int x = point % BS_MAX, y = point / BS_MAX;
  if (x > 0) touch(point - 1);
  if (x + 1 < size) touch(point + 1);
  if (y > 0) touch(point - BS_MAX);
  if (y + 1 < size) touch(point + BS_MAX);
  return touching == 3;
}

}  // namespace

// At first the engine's word holds. A few stones that it thinks alive, but not in a seki, are strays.
BoardCount::BoardCount(const BoardData& board, BoardView view)
    : board_(board), stones_(LivingStones(board)), view_(std::move(view)) {
  using enum BoardView::Life;
  for (const auto& [stones, life] : view_.groups) {
    if (life == Dead) dead_ |= stones;
    if (life == Critical) critical_ |= stones;
    if (life != Dead && life != Seki && stones.count() <= kStray) strays_ |= stones;
  }
}

// Who would own the points if neither the dead nor the strays were there. Nobody, before both have more.
Owners BoardCount::WithoutStrays() const {
  const Owners stones = Marked(stones_, dead_ | strays_, '0');
  return stones.contains('1') && stones.contains('2') ? WithTerritory(stones, board_.Size()) : stones;
}

// So few stones have no two eyes. Inside of what the opponent has walled off they are dead, though the engine
// sees room to live: their owner has passed. What fell to them lives again, as only its own colour is left
// around it.
void BoardCount::GiveUpStrays() {
  const Owners owners = WithoutStrays();
  ForEachOf(strays_, [&](int stray) {
    if (owners[stray] == '0') return;
    critical_.reset(stray);
    if (owners[stray] != stones_[stray]) dead_.set(stray);
  });
  ForEachOf(Points(dead_), [&](int stone) {
    if (owners[stone] == stones_[stone]) dead_.reset(stone);
  });
}

// Of two ends it is the one in which fewer stones die. But a small group that needs another move to live is a
// stray, and so is one that the first look has called dead: it reads deeper than who plays the end out.
void BoardCount::Settle(BoardEnd end, BoardEnd other) {
  end.dead = WithoutThoseOfLivingGroups(end.dead);
  other.dead = WithoutThoseOfLivingGroups(other.dead);
  if (other.dead.count() <= end.dead.count()) std::swap(end, other);
  dead_ = end.dead;
  critical_.reset();
  // Records on 19 lines often end before a ko that is already decided.
  if (board_.Size() < BS_19) KeepLastOfKos();
  for (const auto& [stones, life] : view_.groups)
    if (stones.count() <= kGroup &&
        (life == BoardView::Life::Dead || (stones & other.dead & ~end.dead).any()))
      strays_ |= stones;
  strays_ &= ~end.seki;
  GiveUpStrays();
}

// Playing the end out, the engine now and then gives up a stone of a group that lives. Its owner wouldn't.
Points BoardCount::WithoutThoseOfLivingGroups(const Points& dead) const {
  Points whole;
  for (const auto& [stones, life] : view_.groups)
    if ((stones & ~dead).none()) whole |= stones;
  return whole;
}

// Nobody has taken the last stone of an open ko, though playing the end out the engine does. It stays, unless
// the stones that it belongs to are dead.
void BoardCount::KeepLastOfKos() {
  ForEachOf(Points(dead_), [&](int stone) {
    const GoMove last{stone % BS_MAX, stone / BS_MAX};
    const StoneColor color = board_.GetCell(last.x, last.y).stone;
    Owners living = Marked(stones_, dead_, '0');
    living[stone] = stones_[stone];
    for (const auto& [x, y] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
      const GoMove taker{last.x + x, last.y + y};
      BoardData after = board_;
      int taken;
      after.SetCurrStone(ChessUtil::GetOpponentStone(color));
      const auto takesOne = [&](const GoMove& move) {
        after.SetKo(-1, -1);
        return after.PutStone(move.x, move.y, taken) == PutStoneResult::PUTSTONE_SUCCESS && taken == 1;
      };
      if (!takesOne(taker)) continue;
      after.SetCurrStone(color);
      if (takesOne(last) && OwnerAt(WithTerritory(living, board_.Size()), taker.x, taker.y) == stones_[stone])
        dead_.reset(stone);
    }
  });
}

// What living stones of one colour enclose is theirs, however large it is. Elsewhere the engine's influence
// decides, which is weak far from any stone.
BoardJudgement BoardCount::Divide() const {
  const int size = board_.Size();
  const Owners living = Marked(Marked(stones_, dead_, '0'), critical_, kUncertain);
  const Owners enclosed = MayOwn(living, size) ? WithTerritory(living, size) : living;
  BoardJudgement judgement{stones_, static_cast<double>(board_.blackTaken() - board_.whiteTaken())};
  judgement.isDrawn = AreBordersDrawn(WithoutStrays(), size);
  for (int i = 0; i < size * size; ++i) {
    const int point = i / size * BS_MAX + i % size;
    const bool isStone = stones_[point] != '0';
    if (isStone && living[point] == stones_[point]) continue;
    double share = (view_.ifBlackMoves[i] + view_.ifWhiteMoves[i]) / 2;
    if (living[point] == kUncertain) {
      ++judgement.open;
    } else if (isStone) {
      share = stones_[point] == '1' ? -2 : 2;
    } else if (enclosed[point] != '0') {
      share = enclosed[point] == '1' ? 1 : -1;
    } else if (IsBetween(living, point, size)) {
      share = 0;
    } else {
      const double part = std::abs(share), swing = std::abs(view_.ifBlackMoves[i] - view_.ifWhiteMoves[i]);
      judgement.open += swing > kFirm || std::min(part, 1 - part) > kFirm;
    }
    judgement.lead += share;
    if (living[point] == '0' && std::abs(share) >= 0.5) judgement.owners[point] = share > 0 ? '1' : '2';
  }
  return judgement;
}
