/*
 * Builds a position from its start data and plays stones on it. Each Init, like InitLike, fills
 * start_, from which LayOut derives the board anew. Stones are held twice, as cells with round,
 * marks and counting status, and as a byte map with a rim; Lay writes both, so stones must change
 * through it. IsLegal judges a stone on the byte map and leaves the captures in judge_, where
 * PutStone picks them up before another judgement overwrites them.
 */
#include "board/model/board_data.h"

#include <QLoggingCategory>

namespace {

Q_LOGGING_CATEGORY(board, "board", QtInfoMsg)

constexpr int kSides[] = {-(BS_MAX + 1), BS_MAX + 1, -1, 1};

// The three lines on which handicap stones stand.
struct Lines {
  int near, middle, far;
};
// Counted from 0, so 3 is the fourth line. For other sizes far is 0, which tells LayHandicap that
// there is no layout.
constexpr Lines HandicapLines(int size) {
  if (size == BS_19) return {3, 9, 15};
  if (size == BS_13) return {3, 6, 9};
  if (size == BS_9) return {2, 4, 6};
  return {};
}

// LayHandicap has eight points in its table plus the centre, so nothing above 9 may get through.
int KnownHandicap(int stones) {
  return stones >= 0 && stones <= 9 ? stones : 0;
}

}  // namespace

BoardData::BoardData() {
  start_.initPieces = std::make_shared<SetPieces>();
  points_.fill(kRim);
}

void BoardData::Init(int size, int handicap, SetPiecesPtr initPieces, int komi, bool chineseRule) {
  // The pieces come by value, so they outlive this reset even when they are the board's own list.
  start_ = {};
  start_.size = size >= 1 && size <= BS_MAX ? size : BS_19;
  start_.handicap = KnownHandicap(handicap);
  start_.komi = komi;
  start_.chineseRule = chineseRule;
  start_.initPieces = initPieces ? std::move(initPieces) : std::make_shared<SetPieces>();
  LayOut();
}

void BoardData::Init(int size, int handicap, SetPiecesPtr initPieces, int komi, ChessRule chessRule) {
  Init(size, handicap, std::move(initPieces), komi, chessRule == ChessRule::CHINA);
  start_.chessRule = chessRule;
  // The layout above ran before chessRule was set, so the four stones are laid here; later layouts
  // find the rule in start_.
  if (chessRule == ChessRule::CHIZI) LayCaptureGo();
}

void BoardData::Init(SetPiecesPtr setPieces, const ReferencePoints& refPoints, int size, bool chineseRule) {
  const ReferencePoints marks = refPoints;  // may be this board's own
  Init(size, 0, nullptr, 0, chineseRule);
  start_.setPieces = std::move(setPieces);
  start_.refPoints = marks;
  LayOut();
}

void BoardData::InitLike(const BoardData& other, CloneContext& copy) {
  start_ = other.start_;
  // The assignment shares the lists; copying them keeps setup edits on one board from reaching the
  // other.
  copy(start_.initPieces);
  copy(start_.setPieces);
  LayOut();
}

void BoardData::GetInitData(int& size, StoneColor& currStone, int& branchStartRound, int& handicap, int& komi,
                            bool& chineseRule) const {
  size = start_.size;
  currStone = _currStone;
  branchStartRound = 0;
  handicap = start_.handicap;
  komi = start_.komi;
  chineseRule = start_.chineseRule;
}

void BoardData::SetInitData(int size, int handicap, int komi, bool chineseRule) {
  const bool resized = size != start_.size;
  start_.size = size >= 1 && size <= BS_MAX ? size : BS_19;
  start_.handicap = KnownHandicap(handicap);
  start_.komi = komi;
  start_.chineseRule = chineseRule;
  // With the size unchanged the stones stay, and a new handicap shows only after the next LayOut.
  if (resized) LayOut();
}

void BoardData::TransSize(RectDirect, int dest) {
  SetInitData(dest, start_.handicap, start_.komi, start_.chineseRule);
}

void BoardData::LayOut() {
  static const BoardCells kFresh;
  _cells = kFresh;
  points_.fill(kRim);
  // Everything is rim first, then only the board's corner is opened, so on a small board the
  // unused points stop a walk as well.
  for (int y = 0; y < start_.size; ++y) std::fill_n(points_.begin() + At(0, y), start_.size, 0);
  _takenCells.clear();
  hasMarks_ = false;
  _refPointNum = -1;
  _currRound = 1;
  _currStone = StoneColor::SC_BLACK;
  _blackTaken = _whiteTaken = 0;
  ResetKo();

  // A given position replaces handicap and setup stones, and starts with black to move.
  const bool given = (start_.setPieces && !start_.setPieces->empty()) || !start_.refPoints.empty();
  if (given) {
    if (start_.setPieces)
      for (const SetPiecePtr& piece : *start_.setPieces) PlaceStone(piece->x, piece->y, piece->side);
    SetReferencePoints(start_.refPoints);
    return;
  }
  LayHandicap();
  LaySetup(*start_.initPieces);
  if (start_.chessRule == ChessRule::CHIZI) LayCaptureGo();
}

void BoardData::LayHandicap() {
  const auto [near, middle, far] = HandicapLines(start_.size);
  const int stones = start_.handicap;
  if (stones < 2 || far == 0) return;
  // The order matters: 5 stones are the four corners and the centre, 6 the corners and two sides,
  // 7 those six and the centre.
  const int points[][2] = {{far, near},    {near, far},   {near, near},   {far, far},
                           {near, middle}, {far, middle}, {middle, near}, {middle, far}};
  const bool center = stones >= 5 && stones % 2 == 1;
  for (int i = 0; i < stones - (center ? 1 : 0); ++i)
    Lay(points[i][0], points[i][1], StoneColor::SC_BLACK, 0);
  if (center) Lay(middle, middle, StoneColor::SC_BLACK, 0);
  _currStone = StoneColor::SC_WHITE;
}

void BoardData::LayCaptureGo() {
  const int c = (start_.size - 1) / 2;
  PlaceStone(c, c, StoneColor::SC_WHITE);
  PlaceStone(c - 1, c - 1, StoneColor::SC_WHITE);
  PlaceStone(c, c - 1, StoneColor::SC_BLACK);
  PlaceStone(c - 1, c, StoneColor::SC_BLACK);
  _currStone = StoneColor::SC_WHITE;
}

void BoardData::LaySetup(const SetPieces& pieces) {
  for (const SetPiecePtr& piece : pieces) {
    if (ChessUtil::IsStone(piece->side)) PlaceStone(piece->x, piece->y, piece->side);
    for (const ReferencePoint& mark : piece->referencePoints)
      PlaceStone(mark.x, mark.y, mark.type, mark.character);
  }
}

void BoardData::SetInitStone(const SetPieces& pieces) {
  LaySetup(pieces);
  SetPieces& setup = *start_.initPieces;
  if (&pieces == &setup) return;
  for (const SetPiecePtr& piece : pieces) {
    // A stone of the other colour on the same point isn't known. It goes to the end of the list,
    // where it wins at the next layout.
    const bool known = std::any_of(setup.begin(), setup.end(), [&](const SetPiecePtr& other) {
      return other->x == piece->x && other->y == piece->y && other->side == piece->side;
    });
    if (!known) setup.push_back(piece);
  }
}

const BoardCell& BoardData::GetCell(int x, int y) const {
  static const BoardCell kNothing;
  return x >= 0 && y >= 0 && x < BS_MAX && y < BS_MAX ? _cells[y][x] : kNothing;
}

QString BoardData::GetCurBoardCellData() const {
  // Rows are 19 long whatever the board's size: on 9 lines the second row starts at index 19.
  QString text(BS_CELLS_MAX, u'0');
  int i = 0;
  for (const auto& row : _cells)
    for (const BoardCell& cell : row) {
      if (ChessUtil::IsStone(cell.stone)) text[i] = cell.stone == StoneColor::SC_BLACK ? u'1' : u'2';
      ++i;
    }
  return text;
}

void BoardData::Lay(int x, int y, StoneColor stone, int round) {
  // There is no range check here, so callers have to pass a point on the board. The byte is 1 for
  // black and 2 for white, on which IsLegal's 3 - own relies.
  points_[At(x, y)] = static_cast<uint8_t>(stone);
  BoardCell& cell = _cells[y][x];
  cell.stone = stone;
  cell.round = round;
}

void BoardData::PlaceStone(int x, int y, StoneColor stone) {
  const bool valid = stone == StoneColor::SC_NONE || ChessUtil::IsStone(stone);
  if (OnBoard(x, y) && valid) Lay(x, y, stone, _cells[y][x].round);
}

void BoardData::TakeStone(int x, int y) {
  if (OnBoard(x, y)) Lift(x, y);
}

// Walks the group at `from` and tells whether it has a liberty besides the point being played. Without one,
// its stones are added to the dead ones. The nearest liberty ends the walk, and so does a stone of an earlier
// walk: a group met again from another side lives, or is already among the dead.
bool BoardData::HasLiberty(int from, int played, uint8_t color) const {
  Judge& judge = judge_;
  const uint32_t walk = ++judge.walk;
  int end = judge.deadCount;
  // The list past deadCount is also the queue of this walk. deadCount moves only when the group
  // has no liberty; otherwise the next walk writes over these entries.
  judge.dead[end++] = static_cast<uint16_t>(from);
  judge.mark[from] = walk;
  for (int i = judge.deadCount; i < end; ++i)
    for (const int side : kSides) {
      const int at = judge.dead[i] + side;
      const uint8_t there = points_[at];
      if (there == 0 && at != played) return true;
      if (there != color || judge.mark[at] == walk) continue;
      if (judge.mark[at] >= judge.firstWalk) return true;
      judge.mark[at] = walk;
      judge.dead[end++] = static_cast<uint16_t>(at);
    }
  judge.deadCount = end;
  return false;
}

bool BoardData::IsLegal(int at) const {
  Judge& judge = judge_;
  // A placement takes up to five walks. If the counter wrapped round, old marks would look
  // current, so everything is cleared before that.
  if (judge.walk > UINT32_MAX - 8) judge = {};
  // Marks below this come from earlier placements and count as unvisited, which saves clearing the
  // array for each stone.
  judge.firstWalk = judge.walk + 1;
  judge.deadCount = 0;
  const auto own = static_cast<uint8_t>(_currStone);
  const uint8_t other = 3 - own;
  bool free = false;
  for (const int side : kSides) {
    const int next = at + side;
    if (points_[next] == 0) free = true;
    // The loop goes on after a free point, since PutStone needs the stones of all captured groups.
    if (points_[next] == other && judge.mark[next] < judge.firstWalk) HasLiberty(next, at, other);
  }
  // The ko point holds the stone that took, so the refused answer is the one that takes this stone
  // alone; taking it along with others is allowed.
  if (judge.deadCount == 1) return !hasKo() || judge.dead[0] != At(_koX, _koY);
  if (judge.deadCount > 1 || free) return true;
  const bool lives = HasLiberty(at, at, own);
  // After a suicide the list holds the player's own group, which must not pass for captures.
  judge.deadCount = 0;
  return lives;
}

bool BoardData::CanMoveAt(int x, int y) const {
  if (!OnBoard(x, y) || !ChessUtil::IsStone(_currStone)) return false;
  const int at = At(x, y);
  if (points_[at] != 0) {
    qCDebug(board, "cell.stone=%s", points_[at] == 1 ? "SC_BLACK" : "SC_WHITE");
    return false;
  }
  return IsLegal(at);
}

PutStoneResult BoardData::PutStone(int x, int y, int& taken) {
  // Emptied before any check, so after a refusal GetTakenData gives nothing.
  _takenCells.clear();
  taken = 0;
  if (!OnBoard(x, y) || !ChessUtil::IsStone(_currStone)) return PutStoneResult::PUTSTONE_INVALID;
  const int at = At(x, y);
  if (points_[at] != 0) return PutStoneResult::PUTSTONE_OCCUPIED;
  if (!IsLegal(at)) return PutStoneResult::PUTSTONE_INVALID;

  Lay(x, y, _currStone, _currRound);
  taken = judge_.deadCount;
  if (taken > 0) {
    const auto dead = judge_.dead.begin();
    if (taken > 1) std::sort(dead, dead + taken);  // row by row
    const StoneColor other = ChessUtil::GetOpponentStone(_currStone);
    for (int i = 0; i < taken; ++i) {
      const int column = Column(dead[i]), line = Line(dead[i]);
      _takenCells.push_back({column, line, other});
      Lift(column, line);
    }
    (_currStone == StoneColor::SC_BLACK ? _blackTaken : _whiteTaken) += taken;
  }
  // Any single capture sets the ko, without a look at the shape. A reply that takes more than one
  // stone still passes IsLegal.
  if (taken == 1) {
    SetKo(x, y);
  } else {
    ResetKo();
  }
  ++_currRound;
  // Marks belong to the position before the move. The flag spares a long replay a pass over all
  // cells for each stone.
  if (hasMarks_) ResetReferencePoints();
  return PutStoneResult::PUTSTONE_SUCCESS;
}

void BoardData::PlaceStone(int x, int y, ReferencePointType type, char16_t character) {
  if (!OnBoard(x, y)) return;
  _cells[y][x].referencePointType = type;
  _cells[y][x].referencePointValue = character;
  hasMarks_ = true;
}

void BoardData::SetReferencePoints(const ReferencePoints& marks) {
  std::array<std::array<uint64_t, BS_MAX>, BS_MAX> seen{};  // the kinds already counted on each point
  char16_t letters = 0, numbers = 0;
  for (const ReferencePoint& mark : marks) {
    if (!OnBoard(mark.x, mark.y)) continue;
    BoardCell& cell = _cells[mark.y][mark.x];
    cell.referencePointType = mark.type;
    hasMarks_ = true;
    const uint64_t kind = uint64_t{1} << (static_cast<int>(mark.type) & 63);
    // Two letter marks on one point use up one letter: for points p, p, q the letters are A and B.
    // The character in the mark itself isn't read.
    if (seen[mark.y][mark.x] & kind) continue;
    seen[mark.y][mark.x] |= kind;
    if (mark.type == ReferencePointType::RPT_ALPHABET) cell.referencePointValue = u'A' + letters++;
    if (mark.type == ReferencePointType::RPT_NUMBER) cell.referencePointValue = ++numbers;
  }
}

void BoardData::ResetReferencePoints() {
  for (auto& row : _cells)
    for (BoardCell& cell : row) {
      cell.referencePointType = ReferencePointType::RPT_NONE;
      cell.referencePointValue = u'0';
    }
  hasMarks_ = false;
}
