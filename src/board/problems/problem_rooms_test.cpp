/*
 * Plays small go problems, written as SGF text, through the solving room, the bare problem room
 * and the problem editor, and checks boards, turns and result codes on the way. The Solving tests
 * run once for each colour to move, on one problem with a right line and a trap. The editor test
 * goes full circle: it builds a problem, writes it out and solves the text it wrote. Steps within
 * a test build on one another, as a room keeps its position between calls. GrinderRoom takes a
 * point as row, column; At() and the editor take column, row.
 */
#include <gtest/gtest.h>

#include "board/formats/csgf.h"
#include "board/legacy/lad_editor.h"
#include "board/problems/grinder_room.h"
#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/literals.h"

namespace {

using enum StoneColor;
using enum PutStoneResult;

// In the lower right corner of 19 lines, so it is shown on 13. `a` solves it, with `b` replying.
QString Problem(QChar a, QChar b) {
  // Going from 19 lines to 13 shifts this corner by 6: [pp], (15,15), is shown at (9,9) and [rr]
  // at (11,11). Only SE and the moves take the solver's colour; the setup stones stay as written.
  const QString text =
      u"(;SZ[19]SE[%1]AB[pp][qp]AW[rp]C[start]LB[rq:A]"
      u"(;%1[rr]C[good];%2[sr]C[reply];%1[rs]C[正解])(;%1[ss]C[trap];%2[rr]))"_s;
  return text.arg(a, b);
}

class Solving : public testing::TestWithParam<StoneColor> {
 protected:
  const StoneColor solver = GetParam();
  const StoneColor opponent = ChessUtil::GetOpponentStone(solver);
  const QString text = solver == SC_BLACK ? Problem(u'B', u'W') : Problem(u'W', u'B');
  // 9 is none of the codes expected below (-1, 0, 1, 2), so a call that leaves it unwritten is
  // noticed.
  int correct = 9;

  // The cells are stored by row, hence y first in the index.
  static StoneColor At(const GrinderRoom& room, int x, int y) {
    return room.GetCurHandBoardSliceInfo()._pCells[y][x].stone;
  }
};
INSTANTIATE_TEST_SUITE_P(BothColours, Solving, testing::Values(SC_BLACK, SC_WHITE));

TEST_P(Solving, TheRightLine) {
  GrinderRoom room(text);
  EXPECT_EQ(room.BoardSize(), 13);
  EXPECT_EQ(room.GetCurStoneColor(), solver);
  EXPECT_EQ(room.GetCurComment(), u"start");
  EXPECT_EQ(room.GetCurHandBoardSliceInfo()._pCells[10][11].referencePointType,
            ReferencePointType::RPT_ALPHABET);

  EXPECT_EQ(room.PutStone(9, 9, solver, correct), PUTSTONE_OCCUPIED);
  EXPECT_EQ(correct, -1);
  EXPECT_EQ(room.PutStone(11, 11, solver, correct), PUTSTONE_SUCCESS);
  EXPECT_EQ(correct, 0);
  EXPECT_EQ(room.GetCurComment(), u"good");
  EXPECT_EQ(room.GetCurStoneColor(), opponent);
  // After the reply [sr] the solver still has a move, so the code is 0; once [rs] is played, the
  // same call finds nothing left and gives 2.
  room.MoveNextStep(correct);
  EXPECT_EQ(correct, 0);
  EXPECT_EQ(At(room, 12, 11), opponent);
  EXPECT_EQ(room.GetCurComment(), u"reply");
  EXPECT_TRUE(room.IsThisHandIsSameWithRightBranch(12, 11, solver));
  EXPECT_EQ(room.PutStone(12, 11, solver, correct), PUTSTONE_SUCCESS);
  EXPECT_EQ(correct, 1);
  EXPECT_TRUE(room.IsLastRound());
  room.MoveNextStep(correct);
  EXPECT_EQ(correct, 2);
}

TEST_P(Solving, WrongMoves) {
  GrinderRoom room(text);
  // The trap [ss] is in the tree and so counts as a success; its reply [rr] ends that line, hence
  // 2.
  EXPECT_EQ(room.PutStone(12, 12, solver, correct), PUTSTONE_SUCCESS);
  room.MoveNextStep(correct);
  EXPECT_EQ(correct, 2);
  EXPECT_EQ(At(room, 11, 11), opponent);

  room.InitWithSGFString(text);
  // The tree has no move at row 2, column 3. The stone still shows at x 3, y 2, and the turn
  // passes on.
  EXPECT_EQ(room.PutStone(2, 3, solver, correct), PUTSTONE_INVALID);
  EXPECT_EQ(At(room, 3, 2), solver);  // it stays to be seen
  EXPECT_EQ(room.GetCurStoneColor(), opponent);
}

TEST_P(Solving, TheAnswerAndTryingFromIt) {
  GrinderRoom room(text);
  // This wrong move must be gone from the board once the answer is laid out.
  room.PutStone(12, 12, solver, correct);
  room.SeeAnswer();
  EXPECT_EQ(At(room, 11, 12), solver);
  EXPECT_EQ(At(room, 12, 12), SC_NONE);
  // Takes back [rs], the last of three moves; [rr] and [sr] remain, so the solver is to move.
  EXPECT_TRUE(room.Backward(1));
  EXPECT_EQ(At(room, 11, 12), SC_NONE);
  EXPECT_EQ(room.GetCurStoneColor(), solver);

  // The try goes on from where the answer stood, two moves in.
  room.StartTryInSeeAnswerStatusByHand(0);
  EXPECT_EQ(At(room, 11, 11), solver);
  EXPECT_EQ(At(room, 12, 11), opponent);
  EXPECT_EQ(At(room, 9, 9), SC_BLACK);
  EXPECT_EQ(room.PutStone(0, 1, solver, correct), PUTSTONE_TRY_PUT_SUCCESS);
  EXPECT_EQ(At(room, 1, 0), solver);
  EXPECT_EQ(room.PutStone(0, 1, solver, correct), PUTSTONE_OCCUPIED);
  EXPECT_TRUE(room.Backward(0));
  EXPECT_EQ(At(room, 11, 11), SC_NONE);
  EXPECT_FALSE(room.IsLastRound());

  // Back to the problem's start: neither the answer nor the earlier trap is left, or it would not
  // be the solver's turn.
  room.StopTry();
  room.EndSeeAnswer();
  EXPECT_EQ(At(room, 11, 11), SC_NONE);
  EXPECT_EQ(room.GetCurStoneColor(), solver);
  EXPECT_EQ(room.PutStone(11, 11, solver, correct), PUTSTONE_SUCCESS);
}

TEST(GrinderRoom, TheReplyMayBeAPass) {
  // The pass has no point and must not hinder the cut to 13 lines. In the upper right corner only
  // columns shift: [rb] becomes row 1, column 11.
  GrinderRoom room(u"(;SZ[19]AB[sa]AW[qa](;B[rb];W[];B[pd]C[RIGHT]))"_s);
  EXPECT_EQ(room.BoardSize(), 13);
  int correct;
  room.PutStone(1, 11, SC_BLACK, correct);
  room.MoveNextStep(correct);
  EXPECT_EQ(correct, 0);
  EXPECT_EQ(room.GetCurStoneColor(), SC_BLACK);
  EXPECT_EQ(room.PutStone(3, 9, SC_BLACK, correct), PUTSTONE_SUCCESS);
  EXPECT_EQ(correct, 1);
}

TEST(GrinderRoom, TryingDoesNotGiveTheAnswerAway) {
  // No move was made before the try, so going to the end must not reveal [bb], the answer's first
  // move. White is to move, as in the tree, though the record has no SE.
  GrinderRoom room(u"(;SZ[19]AB[aa][ba]AW[ca][cb];W[bb];B[ac];W[ab]C[RIGHT])"_s);
  room.StartTry();
  room.Forward(0);
  const Room::SliceInfo shown = room.GetCurHandBoardSliceInfo();
  EXPECT_EQ(shown._pCells[0][0].stone, SC_BLACK);
  EXPECT_EQ(shown._pCells[1][1].stone, SC_NONE);
  EXPECT_EQ(room.GetCurStoneColor(), SC_WHITE);
}

TEST(LADRoom, KnowsTheWayOnFromAnyRightLine) {
  // The line from [ii] has no right end and is passed over for [bb], x 1. After [ee] and [ff] the
  // way on is [gg], x 6; after [ab] there is none.
  GrinderRoom room(
      u"(;SZ[9]AB[aa](;B[ii];W[hh])(;B[bb];W[cc];B[dd]C[RIGHT])(;B[ee];W[ff](;B[ab])(;B[gg]C[RIGHT])))"_s);
  EXPECT_EQ(room.ladRoom->NextRightMove()->x, 1);
  int correct;
  room.PutStone(4, 4, SC_BLACK, correct);
  room.MoveNextStep(correct);
  EXPECT_EQ(room.ladRoom->NextRightMove()->x, 6);
  room.PutStone(1, 0, SC_BLACK, correct);
  EXPECT_FALSE(room.ladRoom->NextRightMove());
}

TEST(LADRoom, RightMoveOfARound) {
  const auto room = RoomManage::Inst().GetNewLADRoom();
  EXPECT_EQ(RoomManage::Inst().GetLADRoom(), room);
  int result;
  const auto read = [&](const QString& text) {
    CSGF::SGF2LDChessData(text, room->GetChessData(), room->Game());
    room->Init();
  };
  read(Problem(u'B', u'W'));
  EXPECT_EQ(room->AutoPlaceStoneInTheNextRound(1, result)->x, 11);
  EXPECT_EQ(result, 0);
  // The right line has three moves, so round 4 lies beyond it.
  room->AutoPlaceStoneInTheNextRound(4, result);
  EXPECT_EQ(result, 2);
  // A path step is a round and a branch: {1, 1} takes the second line at round 1. There is no
  // branch 7, so that path yields no move.
  EXPECT_EQ(room->GetRigthPiece({{1, 1}}, 1)->comment, u"trap");
  EXPECT_FALSE(room->GetRigthPiece({{1, 7}, {1, 0}}, 1));
  // Round 2 is the one about to be played: [ss] is down, its reply [rr] is not.
  room->SwitchToBranch({{1, 1}}, 2);  // the trap's first move
  room->Regenerate();
  EXPECT_FALSE(room->CanPutStone(12, 12));
  EXPECT_TRUE(room->CanPutStone(11, 11));
  read(u"(;AB[aa](;B[bb]))"_s);  // the former problem is gone
  EXPECT_EQ(room->GetChessData().boardData().Size(), 19);
  EXPECT_EQ(room->GetInitRect().rightbottom->x, 0);
  EXPECT_FALSE(room->GetCorrectPath());
  EXPECT_EQ(room->AutoPlaceStoneInTheNextRound(1, result)->side, SC_NONE);
  EXPECT_EQ(result, 1);
}

TEST(LADRoom, FitsOnASmallerBoard) {
  // Lying within 13 lines is not enough: [gm] would land on column 0 and [sl] on row 11, too near
  // the cut sides. A problem without stones doesn't fit either.
  const std::pair<const char*, bool> cases[] = {
      {"(;AB[ma][sg])", true},       // upper right
      {"(;AB[mm][ss])", true},       // lower right
      {"(;AB[mm](;B[gm]))", false},  // a move too far left
      {"(;AB[ma][sl])", false},     {"(;SZ[19])", false},
  };
  for (const auto& [text, fits] : cases) {
    LADRoom room;
    CSGF::SGF2LDChessData(QString::fromUtf8(text), room.GetChessData(), room.Game());
    EXPECT_EQ(room.CanTransSize(13), fits) << text;
  }
}

TEST(LADEditor, MakesAProblemThatCanBeSolved) {
  using enum ReferencePointType;
  const auto room = std::make_shared<LADRoom>();
  LADEditor editor(room);
  editor.EditInitBoard();
  EXPECT_EQ(editor.EditInitPutRefpoint(1, 1, RPT_TRIANGLE), -1);
  // The second tap on (2,1) takes its stone off again, so only [bb] appears in the texts below.
  for (const auto& [x, y] : {std::pair(1, 1), {2, 1}, {2, 1}}) editor.EditInitPutStone(x, y, SC_WHITE);
  editor.SetTitle(u"白先"_s);
  EXPECT_EQ(editor.EditInitPutRefpoint(5, 5, RPT_ALPHABET), 1);
  EXPECT_EQ(editor.EditInitPutRefpoint(6, 5, RPT_ALPHABET), 1);
  // Another kind of mark replaces the letter (4), the same kind again removes it (3). The first
  // letter is then free, so the next number is 0 though B is still in use.
  EXPECT_EQ(editor.EditInitPutRefpoint(5, 5, RPT_TRIANGLE), 4);
  EXPECT_EQ(editor.EditInitPutRefpoint(5, 5, RPT_TRIANGLE), 3);
  EXPECT_EQ(editor.ChooseLetterNum(), 0);

  const auto answer = [&](std::initializer_list<std::pair<int, int>> points, bool right) {
    editor.EditInitColor(SC_WHITE);
    for (const auto& [x, y] : points) EXPECT_EQ(editor.EditPutStone(x, y), 0);
    return editor.EditInsertBranch(right);
  };
  EXPECT_TRUE(answer({{0, 0}, {0, 1}, {0, 2}, {0, 3}, {0, 4}}, false));
  EXPECT_TRUE(answer({{0, 0}, {0, 1}, {9, 9}}, true));  // splits the first one
  EXPECT_TRUE(answer({{8, 8}}, false));
  // These moves are only the beginning of the first line, so nothing is added.
  EXPECT_FALSE(answer({{0, 0}, {0, 1}, {0, 2}}, false));

  editor.EditInitColor(SC_WHITE);
  EXPECT_EQ(editor.EditPutStone(1, 1), 2);
  editor.EditPutStone(7, 7);
  editor.EditPutStone(7, 8);
  editor.EditRetract();
  // Holds the setup and the line being entered, without the tree; the retracted [hi] is gone.
  EXPECT_EQ(editor.ToAnswerSGF(), u"(;CA[gb2312]SZ[13]SE[W]AW[bb]LB[gf:B]C[白先]\r\n(;W[hh]C[]))\r\n");

  const QString text = CSGF::LadToString(room->GetChessData(), room->Game());
  EXPECT_EQ(text,
            u"(;CA[gb2312]SZ[13]SE[W]AW[bb]LB[gf:B]C[白先]\r\n(;W[aa];B[ab]"
            u"\r\n(;W[ac];B[ad];W[ae]C[])\r\n(;W[jj]C[正解]C[])C[])\r\n(;W[ii]C[]))\r\n");
  GrinderRoom solving(text);
  int correct;
  EXPECT_EQ(solving.PutStone(0, 0, SC_WHITE, correct), PUTSTONE_SUCCESS);
  solving.MoveNextStep(correct);
  EXPECT_EQ(solving.PutStone(9, 9, SC_WHITE, correct), PUTSTONE_SUCCESS);
  EXPECT_EQ(correct, 1);

  // Takes the line through branch 0 at rounds 1 and 3, five moves long, out of the tree for
  // editing; two of the three lines remain there.
  editor.EditRebuild({{1, 0}, {3, 0}});
  EXPECT_EQ(room->m_editBranch->size(), 5);
  EXPECT_EQ(editor.EditPutStone(0, 5), 0);
  EXPECT_EQ(room->GetAllPath().size(), 2u);
}

}  // namespace
