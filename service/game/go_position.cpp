/*
 * Turns a list of stones and moves into a board, and a board into owners and points. Replay puts
 * the moves down under the rules, LivingStones and WithTerritory read off who owns each point, and
 * GoScore adds that up. The functions of plain_go use the same pieces to move and to judge without
 * an engine. Owner strings keep rows of BS_MAX on smaller boards too.
 */
#include "service/game/go_position.h"

#include <QRandomGenerator>

namespace {

constexpr int kSides[][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
constexpr char kSeen = 'x';

template <class Visit>
void ForEachPoint(const BoardData& board, Visit visit) {
  for (int y = 0; y < board.Size(); ++y)
    for (int x = 0; x < board.Size(); ++x) visit(x, y);
}

bool OnBoard(const BoardData& board, int x, int y) {
  return x >= 0 && y >= 0 && x < board.Size() && y < board.Size();
}

// Looks only at neighbours on the board, so a corner point needs two stones; diagonals don't
// count. Without this test plain_go::Move would fill its own eyes instead of passing.
bool IsOwnEye(const BoardData& board, int x, int y) {
  for (const auto& [dx, dy] : kSides)
    if (OnBoard(board, x + dx, y + dy) && board.GetCell(x + dx, y + dy).stone != board.GetCurrStone())
      return false;
  return true;
}

}  // namespace

GoPosition GoPosition::FromCells(const QString& cells, int size, StoneColor next) {
  GoPosition position;
  position.size = size;
  position.next = next;
  // The stones come row by row, not in the order of play. Replay still captures nothing if every
  // group in the full picture has a liberty, since any part of such a picture leaves its groups
  // one too.
  for (int i = 0; i < std::min<int>(cells.size(), BS_CELLS_MAX); ++i)
    if (cells[i] == u'1' || cells[i] == u'2')
      position.moves.push_back({i % BS_MAX, i / BS_MAX, static_cast<StoneColor>(cells[i].digitValue())});
  return position;
}

bool GoPosition::Replay(BoardData* board) const {
  board->Init(size, 0, nullptr, 0, true);
  for (const GoMove& move : moves) {
    int taken;
    // Setup stones may follow one another in the same colour, so the colour comes from the move
    // and not from taking turns.
    board->SetCurrStone(move.color);
    if (!move.IsPass() && board->PutStone(move.x, move.y, taken) != PutStoneResult::PUTSTONE_SUCCESS)
      return false;
  }
  board->SetCurrStone(next);
  return true;
}

Owners LivingStones(const BoardData& board) {
  return board.GetCurBoardCellData().toLatin1();
}

Owners WithTerritory(Owners stones, int boardSize) {
  Owners owners = stones;
  // On 9 lines the places 9 to 18 of each row are off the board and skipped.
  for (int start = 0; start < boardSize * BS_MAX; ++start) {
    if (start % BS_MAX >= boardSize || stones[start] != '0') continue;
    std::vector<int> region{start};
    stones[start] = kSeen;
    int borders = 0;
    // The region grows while it is walked, so it is read by index: push_back may move the
    // elements, which would break a range-based loop.
    for (size_t i = 0; i < region.size(); ++i)
      for (const auto& [dx, dy] : kSides) {
        const int x = region[i] % BS_MAX + dx, y = region[i] / BS_MAX + dy, point = y * BS_MAX + x;
        if (x < 0 || y < 0 || x >= boardSize || y >= boardSize || stones[point] == kSeen) continue;
        if (stones[point] != '0') {
          // A set of two bits: black adds 1, white 2, and kUncertain both at once. A region ending
          // at 3, or at 0 on an empty board, stays nobody's.
          borders |= stones[point] - '0';
          continue;
        }
        stones[point] = kSeen;
        region.push_back(point);
      }
    if (borders == 1 || borders == 2)
      for (const int point : region) owners[point] = static_cast<char>('0' + borders);
  }
  return owners;
}

GoScore::GoScore(const BoardData& board, const Owners& owners) {
  black.territory = black.captured = board.blackTaken();
  white.territory = white.captured = board.whiteTaken();
  ForEachPoint(board, [&](int x, int y) {
    const char owner = OwnerAt(owners, x, y);
    if (owner == '0') {
      black.area += 0.5, white.area += 0.5;
      return;
    }
    Side& side = owner == '1' ? black : white;
    const StoneColor stone = board.GetCell(x, y).stone;
    side.area += 1;
    if (stone == StoneColor::SC_NONE) side.territory += 1;
    if (ChessUtil::IsStone(stone) && static_cast<int>(stone) != owner - '0') side.territory += 2;
  });
}

GoScore::GoScore(const BoardData& board, const Owners& owners, double lead) : GoScore(board, owners) {
  // With 30 to 25 points and a lead of 8.4, wanted is 8 and both 55: black gets 63 / 2 = 31, white
  // 23. The area shifts by (8 - 5) / 2 = 1.5 each way, so its sum stays. Lead() must be read
  // before the territories are overwritten.
  const int wanted = qRound(lead), both = black.territory + white.territory;
  const double change = (wanted - Lead()) / 2.0;
  black.area += change, white.area -= change;
  // The larger bounds keep both sides from going below 0: with 4 points in all and a lead of 10,
  // black gets 10 and white 0, not 7 and -3.
  black.territory = std::max({(both + wanted) / 2, wanted, 0});
  white.territory = black.territory - wanted;
}

GoMove plain_go::Move(const BoardData& board) {
  std::vector<GoMove> choices;
  int most = 0;
  ForEachPoint(board, [&](int x, int y) {
    if (!board.CanMoveAt(x, y) || IsOwnEye(board, x, y)) return;
    BoardData after = board;
    int taken;
    after.PutStone(x, y, taken);
    // A larger capture throws out the choices so far and then joins the emptied list itself.
    if (taken > most) choices.clear(), most = taken;
    if (taken == most) choices.push_back({x, y, board.GetCurrStone()});
  });
  if (choices.empty()) return GoMove::Pass(board.GetCurrStone());
  return choices[QRandomGenerator::global()->bounded(static_cast<quint32>(choices.size()))];
}

// A lone black stone on an empty board thus owns all of it.
Owners plain_go::Judge(const BoardData& board) {
  return WithTerritory(LivingStones(board), board.Size());
}
