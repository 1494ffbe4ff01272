// The board's counting half: every point has a status that says for whom it counts.
#include "board/model/board_data.h"

// Chinese counting pays for stones and area but not for prisoners, Korean counting for area and
// prisoners. The default komi is 3.75 and 6.5 points.
const GameRuleDefine GameRuleDefine::ChineseRule{0, 100, 100, 375, true};
const GameRuleDefine GameRuleDefine::KoreanRule{100, 0, 100, 650, false};

namespace {

// Separate bits, so that ClaimRegion can OR the owners along a border: 3 means both colours.
constexpr int kBlack = 1, kWhite = 2;

// BCPS_UNINIT is -1 and would index in front of the table. A dead stone counts for the other
// colour.
int Owner(BoardCellPrisonerStatus status) {
  constexpr int kOwners[] = {0, kBlack, kWhite, kBlack, kWhite, kBlack, kWhite, 0, 0, 0};
  return status < 0 ? 0 : kOwners[status];
}

// An edit spreads from a point with the row's status over points with the column's, which get the status in
// the table; -1 stops it. A group changes between living and dead, and the area around it is counted anew.
constexpr int8_t kEdit[10][10] = {
    {7, -1, -1, 7, 7, -1, -1, -1, -1, -1},    // nothing decided
    {8, 6, -1, 8, 8, -1, -1, -1, -1, -1},     // black stone
    {8, -1, 5, 8, 8, -1, -1, -1, -1, -1},     // white stone
    {7, -1, -1, 7, 7, -1, -1, -1, -1, -1},    // black space
    {7, -1, -1, 7, 7, -1, -1, -1, -1, -1},    // white space
    {8, -1, -1, 8, 8, 2, -1, -1, -1, -1},     // dead white stone
    {8, -1, -1, 8, 8, -1, 1, -1, -1, -1},     // dead black stone
    {-1, -1, -1, -1, -1, -1, -1, 8, -1, -1},  // neutral
    {-1, -1, -1, -1, -1, -1, -1, -1, -1, -1}, {-1, -1, -1, -1, -1, -1, -1, -1, -1, -1},
};

}  // namespace

// Calls visit(cell) for the point and, where that answers true, for the points around it.
template <class Visit>
void BoardData::Walk(int x, int y, Visit visit) {
  // An explicit stack takes the place of recursion. A point can be pushed from several sides, so
  // visit has to refuse what it has already accepted, or the walk wouldn't end.
  std::vector<std::pair<int, int>> open{{x, y}};
  while (!open.empty()) {
    const auto [column, line] = open.back();
    open.pop_back();
    if (!OnBoard(column, line) || !visit(_cells[line][column])) continue;
    open.insert(open.end(), {{column + 1, line}, {column - 1, line}, {column, line + 1}, {column, line - 1}});
  }
}

template <class Change>
void BoardData::ForEachCell(Change change) {
  for (int y = 0; y < start_.size; ++y)
    for (int x = 0; x < start_.size; ++x) change(_cells[y][x], x, y);
}

void BoardData::MarkStones() {
  // Has to run before ClaimRegion works on the automatic statuses: a stone still at BCPS_NONE
  // would be walked as open space instead of forming a border.
  ForEachCell([](BoardCell& cell, int, int) {
    if (ChessUtil::IsStone(cell.stone))
      cell.prisonerStatus = cell.stone == StoneColor::SC_BLACK ? BCPS_BLACK_STONE : BCPS_WHITE_STONE;
  });
}

void BoardData::ManualCalculate(int& blackPoints, int& whitePoints, int& totalKomi) const {
  const GameRuleDefine& rule = GameRuleDefine::GetRule(start_.chineseRule);
  // A dead stone is worth a prisoner and the point under it: 100 by the Chinese rule, 200 by the
  // Korean one.
  const int dead = rule.takenWeight + rule.areaWeight;
  const int weights[] = {
      0, rule.stoneWeight, rule.stoneWeight, rule.areaWeight, rule.areaWeight, dead, dead, 0, 0, 0};
  blackPoints = _blackTaken * rule.takenWeight;
  whitePoints = _whiteTaken * rule.takenWeight;
  for (int y = 0; y < start_.size; ++y)
    for (int x = 0; x < start_.size; ++x) {
      const BoardCellPrisonerStatus status = _cells[y][x].FinalPrisonerStatus();
      if (const int owner = Owner(status)) (owner == kBlack ? blackPoints : whitePoints) += weights[status];
    }
  // With a handicap a komi of 0 stays 0; in an even game it stands for the default. A Chinese game
  // with 3 handicap stones and no komi gives white 150.
  if (start_.handicap != 0) {
    totalKomi = start_.komi + (rule.returnHalfHandicap ? start_.handicap * 100 / 2 : 0);
  } else {
    totalKomi = start_.komi != 0 ? start_.komi : rule.defaultKomi;
  }
  // White's points include the komi from here on; a caller that adds totalKomi would count it
  // twice.
  whitePoints += totalKomi;
}

// Gives the open region around the point to the colour that alone borders it. `edited` works on the user's
// statuses, else on the automatic ones. The answer is the region's new status; points is its size.
BoardCellPrisonerStatus BoardData::ClaimRegion(int x, int y, bool edited, int& points) {
  const auto status = edited ? &BoardCell::manualStatus : &BoardCell::prisonerStatus;
  const BoardCellPrisonerStatus open = edited ? BCPS_SPACE_AUTO1 : BCPS_NONE;
  const int seen = edited ? BCF_EDITING_PRISONER2 : BCF_CALCULATING_FIX;
  int border = 0;
  std::vector<BoardCell*> region;
  Walk(x, y, [&](BoardCell& cell) {
    const BoardCellPrisonerStatus now = edited ? cell.FinalPrisonerStatus() : cell.prisonerStatus;
    if (now != open) {
      border |= Owner(now);
      return false;
    }
    if (cell.flag & seen) return false;
    cell.flag |= seen;
    cell.*status = BCPS_SPACE_AUTO2;
    region.push_back(&cell);
    return true;
  });
  // A region that touches both colours, or no stone at all, belongs to nobody.
  const BoardCellPrisonerStatus result = border == kBlack   ? BCPS_BLACK_SPACE
                                         : border == kWhite ? BCPS_WHITE_SPACE
                                                            : BCPS_NONE;
  for (BoardCell* cell : region) cell->*status = result;
  points = static_cast<int>(region.size());
  return result;
}

bool BoardData::EditPrisoner(int x, int y) {
  if (!OnBoard(x, y)) return false;
  // A click on a living black stone reads row 1: black stones joined to it, also across open
  // space, turn to 6 and the space to 8, while living white stones stop the walk. A second click
  // reads row 6 and turns them back to 1.
  const auto& edit = kEdit[_cells[y][x].FinalPrisonerStatus()];
  Walk(x, y, [&](BoardCell& cell) {
    if (cell.flag & BCF_EDITING_PRISONER) return false;
    cell.flag |= BCF_EDITING_PRISONER;
    const int next = edit[cell.FinalPrisonerStatus()];
    if (next == -1) return false;
    cell.manualStatus = static_cast<BoardCellPrisonerStatus>(next);
    return true;
  });
  int points;
  ForEachCell([&](BoardCell& cell, int column, int line) {
    // The first cell of a region settles all of it, so the others no longer have this status when
    // their turn comes.
    if (cell.manualStatus == BCPS_SPACE_AUTO1) ClaimRegion(column, line, true, points);
  });
  UnmarkAllEditPrisoner();
  return true;
}

void BoardData::CalculateFix(int x, int y, int weight, int& blackPoints, int& whitePoints) {
  int points;
  // A region counts once: a second call inside it finds no cell to claim and adds 0 points.
  const BoardCellPrisonerStatus result = ClaimRegion(x, y, false, points);
  if (result == BCPS_BLACK_SPACE) blackPoints += points * weight;
  if (result == BCPS_WHITE_SPACE) whitePoints += points * weight;
}

void BoardData::UnmarkCalculate() {
  // The user's edits go too, and stones need MarkStones again before the next count.
  ForEachCell([](BoardCell& cell, int, int) {
    cell.flag &= ~BCF_CALCULATING_FIX;
    cell.prisonerStatus = BCPS_NONE;
    cell.manualStatus = BCPS_UNINIT;
  });
}

void BoardData::UnmarkCalculateFlag() {
  ForEachCell([](BoardCell& cell, int, int) { cell.flag &= ~BCF_CALCULATING_FIX; });
}

void BoardData::UnmarkAllEditPrisoner() {
  ForEachCell(
      [](BoardCell& cell, int, int) { cell.flag &= ~(BCF_EDITING_PRISONER | BCF_EDITING_PRISONER2); });
}

int BoardData::MarkTaking(int x, int y, StoneColor stone) {
  int taking = 0;
  MarkTaking(x, y, stone, taking);
  return taking;
}

bool BoardData::MarkTaking(int x, int y, StoneColor stone, int& taking) {
  bool liberty = false;
  Walk(x, y, [&](BoardCell& cell) {
    liberty |= cell.stone == StoneColor::SC_NONE;
    // After the first liberty every cell is refused, which drains the stack. Stones marked until
    // then keep their flag, so the caller has to run UnmarkAllTaking afterwards.
    if (liberty || cell.stone != stone || cell.flag & BCF_COUNTING_AIR) return false;
    cell.flag |= BCF_COUNTING_AIR;
    ++taking;
    return true;
  });
  if (liberty) taking = 0;
  return liberty;
}

int BoardData::UnmarkAllTaking(bool takeMarked) {
  int taken = 0;
  ForEachCell([&](BoardCell& cell, int x, int y) {
    if (takeMarked && cell.flag & BCF_COUNTING_AIR) {
      // Only the board changes here; the players' prisoner counts stay, and the caller gets the
      // number.
      Lift(x, y);
      ++taken;
    }
    cell.flag &= ~BCF_COUNTING_AIR;
  });
  return taken;
}

void BoardData::UnmarkTaking(int x, int y) {
  if (OnBoard(x, y)) _cells[y][x].flag &= ~BCF_COUNTING_AIR;
}

int BoardData::MarkUndeterminedKo(int x, int y) {
  if (!OnBoard(x, y)) return 0;
  if (x == _koX && y == _koY) {
    _cells[y][x].flag |= BCF_UNDETERMINED_KO;
    return 0;
  }
  Lift(x, y);
  return 1;
}

int BoardData::TryToTakeSide(int x, int y, StoneColor stone) {
  if (!OnBoard(x, y) || _cells[y][x].stone != stone) return 0;
  const int taking = MarkTaking(x, y, stone);
  // Several stones are lifted at once; with 0 the call merely clears the marks that a living group
  // left. A single stone may be the one that has just taken a ko, so MarkUndeterminedKo decides:
  // on the ko point it stays and is flagged.
  if (taking != 1) return UnmarkAllTaking(taking > 1);
  UnmarkTaking(x, y);
  return MarkUndeterminedKo(x, y);
}
