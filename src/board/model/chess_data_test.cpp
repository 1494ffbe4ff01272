/*
 * Drives a ChessData through moves, server echoes, cuts, navigation and copies, and checks that
 * the board keeps showing what the tree says. The random script compares BoardState of the
 * record's board with ReplayedState of the record after each step, so it finds breaks in any mix
 * of operations. The tests behind it pin single rules with fixed moves: how a pending stone is
 * confirmed or replaced, what a viewer of an earlier position sees, and what a copy takes along.
 */
#include <gtest/gtest.h>

#include <random>

#include "board/legacy/board_state.h"
#include "engine/literals.h"

namespace {

using enum StoneColor;
using enum PutStoneResult;

// Plays for the side to move, so the colours alternate from the start position. A failed ASSERT
// leaves only this helper; the calling test runs on with the moves played so far.
void Play(ChessData& record, std::initializer_list<std::pair<int, int>> moves) {
  StoneColor stone;
  int taken;
  for (const auto& [x, y] : moves) ASSERT_EQ(record.PutStone(x, y, stone, taken), PUTSTONE_SUCCESS);
}

// The script is a function of the seed alone, because the output of std::mt19937 is fixed by the
// standard. A failing seed therefore replays exactly.
TEST(ChessData, BoardFollowsTheTreeThroughAnyScript) {
  for (unsigned seed = 1; seed <= 60; ++seed) {
    std::mt19937 random(seed);
    const auto pick = [&](int below) { return static_cast<int>(random() % below); };
    ChessData record;
    const int size = seed % 3 == 0 ? 9 : 5;  // small boards are full of captures and ko
    record.preFromProto(size, seed % 5 == 0 ? 3 : 0, nullptr, 0,
                        seed % 7 == 0 ? ChessRule::CHIZI : ChessRule::CHINA);
    record.postFromProto(0);
    std::string done;
    for (int step = 0; step < 400; ++step) {
      // The three draws happen from left to right, so each step uses them in the same order. They
      // are taken even when the chosen operation needs no point.
      const int x = pick(size), y = pick(size), kind = pick(14);
      StoneColor stone;
      int taken;
      switch (kind) {
        case 0:
        case 1:
        case 2:
          // The result is ignored on purpose: many random points are occupied or out of turn, and
          // the board has to match the tree after a refusal too.
          record.PutStonePending(x, y, stone, taken);
          break;
        case 3:
        case 4:
          // An echo repeats the waiting stone exactly and has to be accepted. The copy keeps its
          // values while the call empties the record's own pending stone.
          if (const PendingPutStone pending = record.Pending(); pending.isPending()) {
            EXPECT_EQ(record.PutStoneRemote(pending.x, pending.y, pending.stone, taken), PUTSTONE_SUCCESS);
          }
          break;
        case 5:
        case 6:
          // This move pays no regard to a pending stone, so it often lands elsewhere and replaces
          // it.
          record.PutStoneRemote(x, y, record.currStone(), taken);
          break;
        case 7:
          // The round lies between 1 and the last one; 0 would mean no cut. pick divides by its
          // argument, so GetLastRound() has to be at least 1 here.
          record.PutStoneRemote(x, y, record.currStone(), taken,
                                1 + pick(record.setPieceData().GetLastRound()));
          break;
        case 8:
          record.SkipRoundRemote();
          break;
        case 9:
          record.UnputStoneOnRound();
          break;
        case 10:
          record.Backward(1 + pick(3), 0);
          break;
        case 11:
          // A count of 0 is among the draws and goes to the end of the line.
          record.Forward(pick(3), -1);
          break;
        case 12:
          if (pick(2))
            record.CreateBranch(-1, BRANCH_COMMENT);
          else
            record.SwitchToBranch(0, 0, BRANCH_COMMENT);
          break;
        case 13:
          if (pick(2))
            record.UnputStoneRemote(1);
          else
            record.PutStone(x, y, stone, taken);
          break;
      }
      done += " " + std::to_string(kind);
      // Checked after each step, not once per script, so the last number in the list of kinds
      // names the operation that broke the match.
      ASSERT_EQ(BoardState(record.boardData()), ReplayedState(record)) << "seed " << seed << " after" << done;
    }
  }
}

TEST(ChessData, EchoConfirmsThePendingStone) {
  ChessData record;
  record.Init(9, 0, nullptr, 0, true);
  StoneColor stone;
  int taken;
  EXPECT_EQ(record.PutStonePending(4, 4, stone, taken), PUTSTONE_SUCCESS);
  EXPECT_EQ(record.PutStonePending(5, 5, stone, taken), PUTSTONE_INVALID);
  // The tree still has black to move, as the stone is not in it yet, while the board already shows
  // white's turn.
  EXPECT_EQ(record.currStone(), SC_BLACK);
  EXPECT_EQ(record.boardData().GetCurrStone(), SC_WHITE);
  EXPECT_EQ(record.PutStoneRemote(4, 4, SC_BLACK, taken), PUTSTONE_SUCCESS);
  EXPECT_FALSE(record.HasPending());
  EXPECT_EQ(record.setPieceData().GetMainBranchRoundNum(), 1);
  EXPECT_EQ(record.currStone(), SC_WHITE);

  // Another move in its place: the pending stone was never played.
  record.PutStonePending(2, 2, stone, taken);
  EXPECT_EQ(record.PutStoneRemote(6, 6, SC_WHITE, taken), PUTSTONE_SUCCESS);
  EXPECT_EQ(record.boardData().GetCell(2, 2).stone, SC_NONE);
  EXPECT_EQ(record.boardData().GetCell(6, 6).stone, SC_WHITE);
}

// View round 3 shows two moves, since round 1 is the start position. The server's move replaces
// round 5 and what follows, so the eight moves become 4 + 1 = 5 while the view stays at 3.
TEST(ChessData, AViewerOfAnEarlierPositionStaysThere) {
  ChessData record;
  record.Init(9, 0, nullptr, 0, true);
  Play(record, {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}, {6, 6}, {7, 7}});
  record.GotoRound(3, -1);
  int taken;
  StoneColor stone;
  EXPECT_EQ(record.PutStonePending(8, 8, stone, taken), PUTSTONE_INVALID);
  EXPECT_EQ(record.PutStoneRemote(8, 0, SC_BLACK, taken, 5), PUTSTONE_SUCCESS);
  EXPECT_EQ(record.setPieceData().GetViewRound(), 3);
  EXPECT_EQ(record.setPieceData().GetMainBranchRoundNum(), 5);
  EXPECT_EQ(record.boardData().CurRound(), 3);
  // Only at the end of the line do the new stone at round 5 and the loss of the old round 8 become
  // visible.
  record.Forward(0, -1);
  EXPECT_EQ(record.boardData().GetCell(8, 0).stone, SC_BLACK);
  EXPECT_EQ(record.boardData().GetCell(7, 7).stone, SC_NONE);

  // A refused tap on an earlier position costs nothing.
  record.GotoRound(3, -1);
  // The default cutTail is in force, yet the refused move leaves all five moves in the tree.
  EXPECT_EQ(record.PutStone(0, 0, stone, taken), PUTSTONE_OCCUPIED);
  EXPECT_EQ(record.setPieceData().GetMainBranchRoundNum(), 5);
}

TEST(ChessData, CutAtTheEndTakesTheStonesOffTheBoard) {
  ChessData record;
  record.Init(9, 0, nullptr, 0, true);
  Play(record, {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}, {6, 6}, {7, 7}});
  int taken;
  const Vector<int> moves = {ChessUtil::GetServerSetPiece(5, 5, SC_BLACK),
                             ChessUtil::GetServerSetPiece(6, 6, SC_WHITE),
                             ChessUtil::GetServerSetPiece(7, 7, SC_BLACK)};
  // Rounds 5 to 8 go and three moves come: 4 + 3 = 7. Point 5,5 held white's sixth move and now
  // holds black's fifth, so a stone left over from the old line would show up.
  EXPECT_EQ(record.PutSequenceRemote(moves, SC_WHITE, taken, 5), PUTSTONE_SUCCESS);
  EXPECT_EQ(record.setPieceData().GetMainBranchRoundNum(), 7);
  EXPECT_EQ(record.boardData().GetCell(4, 4).stone, SC_NONE);
  EXPECT_EQ(record.boardData().GetCell(5, 5).stone, SC_BLACK);
}

TEST(ChessData, CopiesKeepTheStartPosition) {
  auto setup = std::make_shared<SetPieces>();
  setup->push_back(std::make_shared<SetPiece>(8, 8, SC_WHITE));
  // Four ways to a start position: handicap, setup stones, another rule set, and setup stones with
  // a given side to move. A copy has to carry each of them.
  const auto start = [&](int kind, ChessData& record) {
    if (kind == 0) record.Init(9, 3, nullptr, 0, true);
    if (kind == 1) record.Init(9, 0, setup, 0, true);
    if (kind == 2) {
      record.preFromProto(9, 0, nullptr, 0, ChessRule::CHIZI);
      record.postFromProto(0);
    }
    if (kind == 3) {
      record.preFromProto(setup, {}, SC_BLACK, 9, true);
      record.postFromProto(0);
    }
  };
  for (int kind = 0; kind < 4; ++kind) {
    SCOPED_TRACE(kind);
    ChessData record, copy, merged;
    start(kind, record);
    Play(record, {{0, 0}, {1, 0}, {2, 0}});
    const std::string full = BoardState(record.boardData());
    record.Clone(copy);
    record.CopyMergedTo(merged, 0);
    EXPECT_EQ(BoardState(copy.boardData()), full);
    EXPECT_EQ(BoardState(merged.boardData()), full);
    EXPECT_EQ(copy.setPieceData()._initBranch->size(), record.setPieceData()._initBranch->size());
    // Going back to the start rebuilds the board from the copied start position, which the equal
    // end positions above would not prove.
    copy.Backward(0, 0);
    record.Backward(0, 0);
    EXPECT_EQ(BoardState(copy.boardData()), BoardState(record.boardData()));

    // Nothing is shared, and a new game in the same record starts afresh.
    copy.setPieceData().GetBranch(0, 0, 0)->at(0)->comment = u"x"_s;
    EXPECT_TRUE(record.setPieceData()._mainBranch->at(0)->comment.isEmpty());
    copy.Init(9, 0, nullptr, 0, true);
    // The cell string has 19 * 19 = 361 places even for a board of size 9, and no stone of the
    // earlier game or setup may remain.
    EXPECT_EQ(copy.boardData().GetCurBoardCellData(), QString(361, u'0'));
  }
}

TEST(ChessData, StepsThroughMarksOneByOne) {
  ChessData record;
  record.Init(9, 0, nullptr, 0, true);
  Play(record, {{0, 0}, {1, 1}, {2, 2}});
  record.SetReferencePoint(5, 5, ReferencePointType::RPT_CIRCLE, 2);
  record.SetReferencePoint(6, 6, ReferencePointType::RPT_CIRCLE, 2);
  // The start, three moves and two marks make six steps. Both marks belong to round 2, so steps 4
  // and 5 add them while the move count stays at 2; step 7 lies past the end and shows the same as
  // step 6.
  const struct {
    int step, moves, marks;
  } steps[] = {{1, 0, 0}, {2, 1, 0}, {3, 2, 0}, {4, 2, 1}, {5, 2, 2}, {6, 3, 2}, {7, 3, 2}};
  for (const auto& s : steps) {
    record.TryGotoRound(s.step, -1);
    int marks = 0;
    for (const int at : {5, 6})
      marks += record.boardData().GetCell(at, at).referencePointType == ReferencePointType::RPT_CIRCLE;
    EXPECT_EQ(record.boardData().DisPlayRound(), s.moves) << "step " << s.step;
    EXPECT_EQ(marks, s.marks) << "step " << s.step;
  }
}

}  // namespace
