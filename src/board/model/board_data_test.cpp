/*
 * Exercises BoardData through its public calls on positions small enough to verify by eye. The
 * table-driven tests build a fresh board for each row, run the operation and compare cells,
 * captures or scores with the expected values. Position lays out a 9-line board from text, while
 * the other tests call Init themselves. The ko, mark and prisoner tests depend on the order of
 * their calls, because later checks start from the state that earlier ones left.
 */
#include "board/model/board_data.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

using enum StoneColor;
using enum PutStoneResult;

// A 9-line board from a few rows, the rest empty: 'x' black, 'o' white.
BoardData Position(const char* rows, StoneColor toMove) {
  BoardData board;
  board.Init(9, 0, nullptr, 0, true);
  // Extraction splits on whitespace, so each word is one row: ".o. o.." puts white stones at (1,0)
  // and (0,1). A character other than '.' and 'x' becomes white, and an empty text leaves the
  // board empty.
  std::istringstream lines(rows);
  std::string row;
  for (int y = 0; lines >> row; ++y)
    for (size_t x = 0; x < row.size(); ++x)
      if (row[x] != '.') board.PlaceStone(static_cast<int>(x), y, row[x] == 'x' ? SC_BLACK : SC_WHITE);
  board.SetCurrStone(toMove);
  return board;
}

TEST(BoardData, PlacesByTheRules) {
  const struct {
    const char* what;
    const char* rows;
    StoneColor toMove;
    int x, y;
    PutStoneResult result;
    // Compared in order, so captures must be reported row by row from the top. In the ".ox oox
    // xx." case the point (0,0) touches the white group from two sides, yet its three stones are
    // listed once, not twice.
    std::vector<TakenStone> taken;
  } cases[] = {
      {"single stone in the corner", "o. x.", SC_BLACK, 1, 0, PUTSTONE_SUCCESS, {{0, 0, SC_WHITE}}},
      {"one group on two sides counts once",
       ".ox oox xx.",
       SC_BLACK,
       0,
       0,
       PUTSTONE_SUCCESS,
       {{1, 0, SC_WHITE}, {0, 1, SC_WHITE}, {1, 1, SC_WHITE}}},
      {"two groups at once",
       "o.ox xxxx",
       SC_BLACK,
       1,
       0,
       PUTSTONE_SUCCESS,
       {{0, 0, SC_WHITE}, {2, 0, SC_WHITE}}},
      {"suicide of one stone", ".o. o..", SC_BLACK, 0, 0, PUTSTONE_INVALID, {}},
      {"suicide of a group", "x.o xo. o..", SC_BLACK, 1, 0, PUTSTONE_INVALID, {}},
      {"the last own liberty, but it captures",
       "x.o xox oxx",
       SC_BLACK,
       1,
       0,
       PUTSTONE_SUCCESS,
       {{1, 1, SC_WHITE}}},
      {"own group lives elsewhere", "x.o x.o", SC_BLACK, 1, 0, PUTSTONE_SUCCESS, {}},
      {"occupied", "x", SC_WHITE, 0, 0, PUTSTONE_OCCUPIED, {}},
      {"off the board", "", SC_BLACK, 9, 0, PUTSTONE_INVALID, {}},
      {"no colour", "", SC_NONE, 4, 4, PUTSTONE_INVALID, {}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    BoardData board = Position(c.rows, c.toMove);
    const QString before = board.GetCurBoardCellData();
    // CanMoveAt must agree with PutStone about the same point and must leave the cells untouched,
    // or the real move below would start from another position.
    EXPECT_EQ(board.CanMoveAt(c.x, c.y), c.result == PUTSTONE_SUCCESS);
    EXPECT_EQ(board.GetCurBoardCellData(), before);
    // Starts at -1 so that a refused move shows whether PutStone really writes 0.
    int taken = -1;
    EXPECT_EQ(board.PutStone(c.x, c.y, taken), c.result);
    EXPECT_EQ(board.GetTakenData(), c.taken);
    EXPECT_EQ(taken, static_cast<int>(c.taken.size()));
    EXPECT_EQ(board.blackTaken() + board.whiteTaken(), taken);
    // Stones laid by Position do not count as moves: the round is still 1 before the first
    // PutStone, and a refusal keeps it there.
    EXPECT_EQ(board.CurRound(), c.result == PUTSTONE_SUCCESS ? 2 : 1);
    EXPECT_EQ(board.GetCurBoardCellData() == before, c.result != PUTSTONE_SUCCESS);
  }
}

TEST(BoardData, KoLastsUntilSomeoneElsePlays) {
  BoardData board = Position(".xo. x.xo .xo.", SC_WHITE);
  int taken;
  // White at (1,1) takes the black stone at (2,1), whose other three neighbours are already white.
  // The new stone's one liberty is then (2,1), which makes this a ko. The rest of the test is
  // meaningless without that capture, hence the asserts.
  ASSERT_EQ(board.PutStone(1, 1, taken), PUTSTONE_SUCCESS);
  ASSERT_EQ(taken, 1);
  board.SetCurrStone(SC_BLACK);
  EXPECT_EQ(board.PutStone(2, 1, taken), PUTSTONE_INVALID);
  EXPECT_TRUE(board.hasKo());
  // The refused retake must leave the ko in force; one accepted stone elsewhere lifts it, and the
  // same point is then playable.
  EXPECT_EQ(board.PutStone(8, 8, taken), PUTSTONE_SUCCESS);
  EXPECT_EQ(board.PutStone(2, 1, taken), PUTSTONE_SUCCESS);
}

// Size 0 falls back to 19 lines. Handicaps of 1 and 10 lay no stones and leave Black to move,
// whereas 4 and 5 lay stones and give White the turn. CHIZI starts from four crossed stones in the
// middle.
TEST(BoardData, StartPositions) {
  const struct {
    int size, handicap;
    ChessRule rule;
    std::vector<TakenStone> stones;
    StoneColor toMove;
  } cases[] = {
      {19, 1, ChessRule::CHINA, {}, SC_BLACK},
      {0, 0, ChessRule::JAPAN, {}, SC_BLACK},
      {13,
       4,
       ChessRule::CHINA,
       {{3, 3, SC_BLACK}, {9, 3, SC_BLACK}, {3, 9, SC_BLACK}, {9, 9, SC_BLACK}},
       SC_WHITE},
      {9,
       5,
       ChessRule::CHINA,
       {{2, 2, SC_BLACK}, {6, 2, SC_BLACK}, {4, 4, SC_BLACK}, {2, 6, SC_BLACK}, {6, 6, SC_BLACK}},
       SC_WHITE},
      {19, 10, ChessRule::CHINA, {}, SC_BLACK},
      {9,
       0,
       ChessRule::CHIZI,
       {{3, 3, SC_WHITE}, {4, 3, SC_BLACK}, {3, 4, SC_BLACK}, {4, 4, SC_WHITE}},
       SC_WHITE},
  };
  for (const auto& c : cases) {
    BoardData board;
    board.Init(c.size, c.handicap, nullptr, 0, c.rule);
    EXPECT_EQ(board.Size(), c.size == 0 ? 19 : c.size);
    EXPECT_EQ(board.GetCurrStone(), c.toMove);
    std::vector<TakenStone> stones;
    // Scans the full 19 by 19 whatever the size, so points beyond the edge of a smaller board must
    // read as SC_NONE. The expected stones are listed in this same row-by-row order.
    for (int y = 0; y < 19; ++y)
      for (int x = 0; x < 19; ++x)
        if (board.GetCell(x, y).stone != SC_NONE) stones.push_back({x, y, board.GetCell(x, y).stone});
    EXPECT_EQ(stones, c.stones) << c.size << " lines, handicap " << c.handicap;
  }
}

TEST(BoardData, WhatLiesOffTheBoardIsSkipped) {
  auto setup = std::make_shared<SetPieces>();
  // Covers both edges of a 9-line board (-1 and 9), the largest coordinate that five packed bits
  // can hold (31), and a value far beyond.
  for (const int far : {-1, 9, 31, 1 << 20}) {
    setup->push_back(std::make_shared<SetPiece>(far, 0, SC_BLACK));
    setup->back()->referencePoints.push_back({0, far, ReferencePointType::RPT_CIRCLE});
  }
  BoardData board;
  board.Init(9, 0, setup, 0, true);
  board.Init(setup, {{9, 9, ReferencePointType::RPT_NUMBER}}, 9, true);
  board.PlaceStone(-3, 4, SC_WHITE);
  board.TakeStone(99, 99);
  // The cell string covers all 361 points of the largest board even when 9 lines are in play, with
  // '0' for an empty point.
  EXPECT_EQ(board.GetCurBoardCellData(), QString(361, u'0'));
  board.Init(99, 0, nullptr, 0, true);
  EXPECT_EQ(board.Size(), 19);
}

TEST(BoardData, NumbersMarksInOrderAndClearsThemWithAMove) {
  using enum ReferencePointType;
  BoardData board = Position("", SC_BLACK);
  // Letters and numbers count separately. The repeated mark on (2,2) uses up no letter, so (7,7)
  // gets C rather than D.
  board.SetReferencePoints({{2, 2, RPT_ALPHABET},
                            {5, 5, RPT_ALPHABET},
                            {2, 2, RPT_ALPHABET},
                            {1, 1, RPT_NUMBER},
                            {7, 7, RPT_ALPHABET}});
  EXPECT_EQ(board.GetCell(2, 2).referencePointValue, u'A');
  EXPECT_EQ(board.GetCell(5, 5).referencePointValue, u'B');
  EXPECT_EQ(board.GetCell(7, 7).referencePointValue, u'C');
  EXPECT_EQ(board.GetCell(1, 1).referencePointValue, 1);
  int taken;
  // A refused move, here off the board, keeps the marks; an accepted one clears them.
  board.PutStone(20, 0, taken);
  EXPECT_EQ(board.GetCell(2, 2).referencePointType, RPT_ALPHABET);
  board.PutStone(0, 0, taken);
  EXPECT_EQ(board.GetCell(2, 2).referencePointType, RPT_NONE);
}

TEST(BoardData, CountsByTheRuleFamily) {
  const struct {
    bool chinese;
    // Amounts are in hundredths of a point. A komi of 0 selects the default, which in an even game
    // is 375 for the Chinese family and 650 for the other, while 700 is taken as given. White's
    // total includes the komi.
    int handicap, komi, black, white;
  } cases[] = {
      {true, 0, 0, 0, 375},  {true, 2, 0, 200, 100}, {false, 2, 0, 0, 0},
      {false, 0, 0, 0, 650}, {true, 0, 700, 0, 700},
  };
  for (const auto& c : cases) {
    BoardData board;
    board.Init(9, c.handicap, nullptr, c.komi, c.chinese);
    board.MarkStones();
    int black, white, komi;
    board.ManualCalculate(black, white, komi);
    EXPECT_EQ(black, c.black);
    EXPECT_EQ(white, c.white);
  }
}

TEST(BoardData, KillingAGroupGivesItsAreaAway) {
  // Black's stone in the corner stands inside a white wall; the outside is open to nobody else.
  BoardData board = Position("x.o ..o ooo", SC_BLACK);
  board.MarkStones();
  EXPECT_TRUE(board.EditPrisoner(0, 0));
  EXPECT_EQ(board.GetCell(0, 0).FinalPrisonerStatus(), BCPS_WHITE_PRISONER);
  EXPECT_EQ(board.GetCell(1, 1).FinalPrisonerStatus(), BCPS_WHITE_SPACE);
  EXPECT_EQ(board.GetCell(8, 8).FinalPrisonerStatus(), BCPS_NONE);
  int black, white, komi;
  board.ManualCalculate(black, white, komi);
  // The 3 by 3 corner holds five white stones, one prisoner and three empty points: nine points at
  // 100 each.
  EXPECT_EQ(white - komi, 900);

  // A second call on the same stone undoes the first, for the stone and for the space around it.
  EXPECT_TRUE(board.EditPrisoner(0, 0));
  EXPECT_EQ(board.GetCell(0, 0).FinalPrisonerStatus(), BCPS_BLACK_STONE);
  EXPECT_EQ(board.GetCell(1, 1).FinalPrisonerStatus(), BCPS_NONE);

  black = white = 0;
  // The region outside the wall has 81 - 9 = 72 points, worth 7200. The second call names another
  // point of that same region and must not count it again.
  board.CalculateFix(8, 8, 100, black, white);
  board.CalculateFix(7, 8, 100, black, white);
  EXPECT_EQ(white, 7200);
  EXPECT_EQ(black, 0);
}

}  // namespace
