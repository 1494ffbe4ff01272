#pragma once

#include <array>
#include <vector>

#include "board/model/set_piece.h"

class SetPieceBranch;
class SetPieceData;

// What a point counts as when a game is scored.
enum BoardCellPrisonerStatus : int {
  BCPS_UNINIT = -1,  // the user hasn't touched it
  BCPS_NONE = 0,
  BCPS_BLACK_STONE = 1,
  BCPS_WHITE_STONE = 2,
  BCPS_BLACK_SPACE = 3,
  BCPS_WHITE_SPACE = 4,
  BCPS_BLACK_PRISONER = 5,  // a dead white stone in black's area
  BCPS_WHITE_PRISONER = 6,
  BCPS_NEITHER = 7,
  BCPS_SPACE_AUTO1 = 8,  // its owner is to be worked out again
  BCPS_SPACE_AUTO2 = 9,  // in the region being walked
};

// Scratch bits of the counting walks.
enum BoardCellFlag : int {
  BCF_COUNTING_AIR = 1,
  BCF_CALCULATING_FIX = 2,
  BCF_UNDETERMINED_KO = 4,
  BCF_EDITING_PRISONER = 8,
  BCF_EDITING_PRISONER2 = 16,
};

struct BoardCell {
  int flag = 0;
  StoneColor stone = StoneColor::SC_NONE;
  ReferencePointType referencePointType = ReferencePointType::RPT_NONE;
  char16_t referencePointValue = u'0';  // the letter of a letter mark; of a number mark the number itself
  BoardCellPrisonerStatus prisonerStatus = BCPS_NONE;
  BoardCellPrisonerStatus manualStatus = BCPS_UNINIT;
  int round = 0;  // the move number of the stone; 0 for setup stones

  BoardCellPrisonerStatus FinalPrisonerStatus() const {
    return manualStatus == BCPS_UNINIT ? prisonerStatus : manualStatus;
  }
};
using BoardCells =
    std::array<std::array<BoardCell, BS_MAX>, BS_MAX>;  // [y][x]; the board is the corner at 0, 0

// A stone that the last move removed.
struct TakenStone {
  int x = 0;
  int y = 0;
  StoneColor side = StoneColor::SC_NONE;
  bool operator==(const TakenStone&) const = default;
};

// What the counting of a rule family weighs, in 1/100 point.
struct GameRuleDefine {
  int takenWeight;
  int stoneWeight;
  int areaWeight;
  int defaultKomi;          // when neither a komi nor a handicap is set
  bool returnHalfHandicap;  // white gets half a point for each handicap stone

  static const GameRuleDefine ChineseRule;
  static const GameRuleDefine KoreanRule;
  static const GameRuleDefine& GetRule(bool chineseRule) { return chineseRule ? ChineseRule : KoreanRule; }
};

// One Go board: places stones by the rules (capture, simple ko, no suicide), shows marks and counts. A
// record's board is derived from its move tree; see ChessData.
//
// Points are x (column) and y (row) from 0. Whatever lies off the board is refused or skipped here, so
// callers may pass on what they were sent.
class BoardData {
 public:
  BoardData();

  // Lays out a fresh game. A size of 0 is 19; setup stones are kept by reference, so that stones added to the
  // list later appear with the next rebuild.
  void Init(int size, int handicap, SetPiecesPtr initPieces, int komi, bool chineseRule);
  void Init(int size, int handicap, SetPiecesPtr initPieces, int komi, ChessRule chessRule);
  // A position given as a whole, as problems are.
  void Init(SetPiecesPtr setPieces, const ReferencePoints& refPoints, int size, bool chineseRule);
  // The start of another board, its stones copied.
  void InitLike(const BoardData& other, CloneContext& copy);
  void GetInitData(int& size, StoneColor& currStone, int& branchStartRound, int& handicap, int& komi,
                   bool& chineseRule) const;
  void SetInitData(int size, int handicap, int komi, bool chineseRule);

  int Size() const { return start_.size; }
  int GetBoardSize() const { return start_.size; }
  int handicap() const { return start_.handicap; }
  const SetPiecesPtr& initpieces() const { return start_.initPieces; }
  int komi() const { return start_.komi; }
  bool chineseRule() const { return start_.chineseRule; }
  ChessRule chessRule() const { return start_.chessRule; }
  int blackTaken() const { return _blackTaken; }
  int whiteTaken() const { return _whiteTaken; }
  int CurRound() const { return _currRound; }          // the number of the next move
  int DisPlayRound() const { return _currRound - 1; }  // moves made
  StoneColor GetCurrStone() const { return _currStone; }
  void SetCurrStone(StoneColor color) { _currStone = color; }
  void GetTaken(int& black, int& white) const { black = _blackTaken, white = _whiteTaken; }
  const std::vector<TakenStone>& GetTakenData() const { return _takenCells; }
  const BoardCells& GetCells() const { return _cells; }
  void GetData(int& size, const BoardCells*& cells, StoneColor& currStone) const {
    size = start_.size, cells = &_cells, currStone = _currStone;
  }
  const BoardCell& GetCell(int x, int y) const;  // an empty one off the board
  QString GetCurBoardCellData() const;           // 361 characters, row by row: '1' black, '2' white, '0'
  bool hasKo() const { return _koX != -1 && _koY != -1; }
  int koX() const { return _koX; }
  int koY() const { return _koY; }
  void SetKo(int x, int y) { _koX = x, _koY = y; }
  void ResetKo() { SetKo(-1, -1); }
  void setCurrentRound(int count) { m_currentRoundCount = count; }  // passes, counted by the game session
  int getCurrentRound() const { return m_currentRoundCount; }
  void TransSize(RectDirect direct, int dest);  // the start position on a board of another size

  // Places a stone of the colour to move, which stays as it is. A refusal changes nothing.
  PutStoneResult PutStone(int x, int y, int& taken);
  bool CanMoveAt(int x, int y) const;
  // Adds setup stones to the position and to the setup list, so that a rebuild keeps them.
  void SetInitStone(const SetPieces& pieces);
  // Edits without any rule.
  void PlaceStone(int x, int y, StoneColor stone);
  void PlaceStone(int x, int y, ReferencePointType type, char16_t character);
  void TakeStone(int x, int y);

  // Gives letters and numbers to the marks in the order of the list. Marks on other points stay.
  void SetReferencePoints(const ReferencePoints& marks);
  void ResetReferencePoints();

  // Rebuilding from a record. Moves that the rules refuse are skipped.
  void Regenerate(const SetPieceData& record);      // up to the record's view
  void Regenerate(const SetPieceBranch& sequence);  // goes on from the position on the board
  void RegenerateEx(const SetPieceData& record);    // the selected line of a problem tree
  // With every mark of the first `round` moves and the first `pointnum` of the next one.
  void TryRegenerate(const SetPieceData& record, int round, int pointnum);
  void SetShowRefPoint(const SetPieceData& record);
  void SetShowRefPoint(const SetPieceBranch& branch);
  int* ShownMarks() { return &_refPointNum; }  // of the last move, in stepped replay; -1: all

  // Counting. Scores and komi are in 1/100 point. Stones count by their status, see MarkStones.
  void MarkStones();  // gives every stone the status of a living one
  void ManualCalculate(int& blackPoints, int& whitePoints, int& totalKomi) const;
  bool EditPrisoner(int x, int y);  // kills or revives the group, or makes the area neutral
  void CalculateFix(int x, int y, int weight, int& blackPoints, int& whitePoints);
  void UnmarkCalculate();
  void UnmarkCalculateFlag();
  void UnmarkAllEditPrisoner();

  // Capture of dead groups outside the game's own moves.
  int MarkTaking(int x, int y, StoneColor stone);
  bool MarkTaking(int x, int y, StoneColor stone, int& taking);  // whether the group has a liberty
  int UnmarkAllTaking(bool takeMarked);
  void UnmarkTaking(int x, int y);
  int MarkUndeterminedKo(int x, int y);
  int TryToTakeSide(int x, int y, StoneColor stone);

 private:
  // The stones once more, a byte each and with a rim, for the walks that judge a move.
  static constexpr int kRow = BS_MAX + 1;
  static constexpr int kArea = kRow * (BS_MAX + 2) + 1;
  static constexpr uint8_t kRim = 3;
  static int At(int x, int y) { return (y + 1) * kRow + x + 1; }
  static int Column(int at) { return at % kRow - 1; }
  static int Line(int at) { return at / kRow - 1; }

  struct Start {
    int size = 0;
    int handicap = 0;
    int komi = 0;
    bool chineseRule = false;
    ChessRule chessRule = ChessRule::UNKOWN;
    SetPiecesPtr initPieces;
    SetPiecesPtr setPieces;  // a given position, in place of all the rest
    ReferencePoints refPoints;
  };

  // What a placement would do, worked out without touching the board.
  struct Judge {
    std::array<uint32_t, kArea> mark{};
    uint32_t walk = 0;       // the current walk's mark
    uint32_t firstWalk = 0;  // the first one of this placement
    std::array<uint16_t, BS_CELLS_MAX> dead{};
    int deadCount = 0;
  };

  bool OnBoard(int x, int y) const { return x >= 0 && y >= 0 && x < start_.size && y < start_.size; }
  void LayOut();
  void LaySetup(const SetPieces& pieces);
  void LayHandicap();
  void LayCaptureGo();
  void Lay(int x, int y, StoneColor stone, int round);
  void Lift(int x, int y) { Lay(x, y, StoneColor::SC_NONE, 0); }
  bool IsLegal(int at) const;  // leaves the stones to remove in judge_
  bool HasLiberty(int from, int played, uint8_t color) const;
  void Replay(const SetPieces& moves);
  template <class Visit>
  void Walk(int x, int y, Visit visit);
  template <class Change>
  void ForEachCell(Change change);
  BoardCellPrisonerStatus ClaimRegion(int x, int y, bool edited, int& points);

  Start start_;
  BoardCells _cells;
  std::array<uint8_t, kArea> points_;
  mutable Judge judge_;
  StoneColor _currStone = StoneColor::SC_NONE;
  int _currRound = 0;
  int _blackTaken = 0;
  int _whiteTaken = 0;
  int _koX = -1;
  int _koY = -1;
  int _refPointNum = -1;
  int m_currentRoundCount = 0;
  bool hasMarks_ = false;
  std::vector<TakenStone> _takenCells;
};
