/*
 * Checks the record model below the board: its containers, the packed points and marks, the rich
 * comments, and the tree of lines with its view. Line builds a loose variation and Game a main
 * line; most tree tests start from one of them, apply an operation and compare length, view and
 * selected variation. Rounds count from 1, and a view of n shows the n - 1 moves before it, so a
 * line of ten moves seen to its end has view 11.
 */
#include <gtest/gtest.h>

#include "board/model/set_piece_data.h"
#include "engine/literals.h"
#include "protocol/transit/messages/transit.pb.h"

namespace {

using enum StoneColor;

// The moves lie along the top row with black first. PutStone is told its colour here, so the side
// to move next is set by hand: after three moves it is white.
SetPieceBranchPtr Line(int moves, const QString& lastComment = {}) {
  auto line = std::make_shared<SetPieceBranch>();
  for (int i = 0; i < moves; ++i) line->PutStone(i, 0, i % 2 == 0 ? SC_BLACK : SC_WHITE);
  line->currStone = moves % 2 == 0 ? SC_BLACK : SC_WHITE;
  line->AddComment(lastComment);
  return line;
}

// The tree's PutStone doesn't pass the turn on, so each move needs a SwapStone of its own. The
// moves run down the diagonal and never capture.
SetPieceData Game(int moves) {
  SetPieceData tree;
  tree.Init(0);
  for (int i = 0; i < moves; ++i) {
    tree.PutStone(i, i);
    tree.SwapStone();
  }
  return tree;
}

// Key 11 takes the place that 7 left, so it is walked second although it was added last.
TEST(Containers, WalkReusesTheLastFreedPlace) {
  hash_map<int, int> map;
  for (const int key : {5, 7, 9}) map.set(key, key);
  map.erase(7);
  map.set(11, 11);
  std::vector<int> keys;
  for (const auto& [key, value] : map) keys.push_back(key);
  EXPECT_EQ(keys, (std::vector<int>{5, 11, 9}));
  EXPECT_THROW(map.set(5, 1), std::invalid_argument);
  EXPECT_EQ(map.find(7), 0);
}

// One piece is held twice. The copy must hold one new piece twice, not two pieces, and past the
// end operator[] gives null where at() throws.
TEST(Containers, CopyKeepsWhatIsShared) {
  Vector<SetPiecePtr> moves = {std::make_shared<SetPiece>(1, 2, SC_BLACK)};
  moves.push_back(moves[0]);
  const auto copy = moves.Clone();
  EXPECT_EQ((*copy)[0], (*copy)[1]);
  EXPECT_NE((*copy)[0], moves[0]);
  EXPECT_EQ(moves[2], nullptr);
  EXPECT_THROW(moves.at(2), std::out_of_range);
}

TEST(SetPiece, ReadsPackedPoints) {
  using enum ReferencePointType;
  EXPECT_EQ(ChessUtil::GetServerSetPiece(3, 15, SC_WHITE), 2531);
  EXPECT_EQ(ChessUtil::MakeXYInt(4, 4, 70), 6276);
  const std::pair<int, ReferencePointType> marks[] = {
      {3, RPT_ALPHABET}, {7, RPT_CIRCLE}, {8, RPT_ARROW}, {9, RPT_X}, {12, RPT_NONE}};
  // A fresh piece for each code, so that index 0 is the mark just read. Such a value carries a
  // mark and no stone, hence no side.
  for (const auto& [code, type] : marks) {
    SetPiece piece;
    piece.fromProto(ChessUtil::MakeXYInt(4, 5, code));
    EXPECT_EQ(piece.side, SC_NONE);
    EXPECT_EQ(piece.referencePoints[0], ReferencePoint(4, 5, type));
  }
  ReferencePoint mark;
  // Code 3 is a triangle when read by ReferencePoint but a letter when read by SetPiece, as the
  // table above shows. The two readings can't be merged.
  mark.fromProto(ChessUtil::MakeXYInt(1, 1, 3));
  EXPECT_EQ(mark.type, RPT_TRIANGLE);
}

TEST(SetPiece, MarksOfATypeAreLimited) {
  using enum ReferencePointType;
  SetPiece piece;
  // Fills 300 different points, up to 14,15, so 18,18 is still free. The next triangle is refused
  // because of the limit alone, and a square still fits because each type is counted by itself.
  for (int i = 0; i < 300; ++i) EXPECT_TRUE(piece.setReferencePoint(i % 19, i / 19, RPT_TRIANGLE));
  EXPECT_FALSE(piece.setReferencePoint(18, 18, RPT_TRIANGLE));
  EXPECT_TRUE(piece.setReferencePoint(18, 18, RPT_SQUARE));
  EXPECT_EQ(piece.delReferencePoint(18, 18, RPT_CIRCLE), 4);
  EXPECT_EQ(piece.delReferencePoint(18, 18, RPT_CIRCLE), 3);
  EXPECT_EQ(piece.delReferencePoint(18, 18, RPT_CIRCLE), -1);
}

TEST(RichComments, KeepThePlayedFlagWhenRebuilt) {
  // Each read rebuilds the list with new objects, so list[0] has to be fetched again afterwards.
  // The played flag isn't part of the record; it can only come over from the old entry with the
  // same file id.
  const auto read = [](SP_RichCommentArray& list, const char* file) {
    proto::Comment record;
    auto* voice = record.add_rich_comment_ary();
    voice->set_type(2);
    voice->mutable_voice_comment()->set_file_id(file);
    voice->mutable_voice_comment()->set_time_seconds(3);
    list.FromProto(record);
  };
  SP_RichCommentArray list;
  read(list, "a");
  list[0]->m_clsVoiceMsgData.m_bListenClicked = true;
  read(list, "a");
  EXPECT_TRUE(list[0]->m_clsVoiceMsgData.m_bListenClicked);
  read(list, "b");
  EXPECT_FALSE(list[0]->m_clsVoiceMsgData.m_bListenClicked);
}

// A variation at round 4 replaces the root's moves from there on: three moves stay and two follow,
// so the end has view 6.
TEST(SetPieceBranch, SelectsTheVariationAndItsView) {
  auto root = Line(4);
  for (int i = 0; i < 3; ++i) root->AddBranch(4, Line(2), false);
  EXPECT_FALSE(root->SwitchToBranch(6, 0, 0));
  // 0 asks for the end, 1 is raised to the round of the variation, 9 is lowered to the end, and 5
  // is taken as it is.
  for (const auto& [asked, view] : {std::pair{0, 6}, {1, 4}, {9, 6}, {5, 5}}) {
    EXPECT_TRUE(root->SwitchToBranch(4, 2, asked));
    EXPECT_EQ(root->_viewRound, view);
  }
  EXPECT_EQ(root->GetFullBranch().size(), 3 + 2);
  // Removing a variation before the selected one moves the index from 2 to 1. Removing the
  // selected one goes back to the main line, with the view at the round where it branched off.
  root->DeleteBranch(4, 0);
  EXPECT_EQ(root->_branchIndex, 1);
  root->DeleteBranch(4, 1);
  EXPECT_EQ(root->_branchRound, 0);
  EXPECT_EQ(root->_viewRound, 4);
}

TEST(SetPieceBranch, FindsTheFirstCorrectLine) {
  auto root = Line(0);
  // This line carries no verdict itself; one of its variations fails and the other is correct. The
  // search has to go down into it and find that one before the plain correct line added later.
  auto wrong = Line(2);
  wrong->AddBranch(3, Line(1, u"失败"_s), false);
  wrong->AddBranch(2, Line(1, u"白死,正解"_s), false);
  root->AddBranch(1, wrong, false);
  root->AddBranch(1, Line(3, u"right"_s), false);
  BranchInfos path;
  int view = 0;
  ASSERT_TRUE(root->GetCorrectPath(path, view));
  EXPECT_EQ(path.size(), 2);
  EXPECT_EQ(path[0], (BranchInfo{1, 0}));
  EXPECT_EQ(path[1], (BranchInfo{2, 0}));
  EXPECT_EQ(view, 2);
  std::vector<bool> correct;
  // Three lines end somewhere in this tree, and each is judged by its own comment, in the order in
  // which the variations were added.
  for (const BranchPath& line : root->GetAllPath({})) correct.push_back(line.correct);
  EXPECT_EQ(correct, (std::vector<bool>{false, true, true}));
}

TEST(SetPieceData, OperationsMoveLengthAndView) {
  // Each case starts from ten moves with view 11. One round takes back two moves when black is to
  // move, because white's answer lies on top of black's own move; after SwapStone white is to move
  // and owns the last move, so one is enough. A target beyond the remote round leaves the view
  // where it was, here at 3, and doesn't move it to the limit.
  const struct {
    const char* what;
    std::function<void(SetPieceData&)> operation;
    int length, view;
  } cases[] = {
      {"append behind the view", [](SetPieceData& t) { t.GotoRound(4, -1), t.PutStone(9, 0); }, 11, 4},
      {"drop the tail", [](SetPieceData& t) { t.GotoRound(4, -1), t.RevertToViewRound(); }, 3, 4},
      {"revert lowers the view", [](SetPieceData& t) { t.Revert(2); }, 8, 9},
      {"revert keeps an earlier view", [](SetPieceData& t) { t.GotoRound(2, -1), t.Revert(2); }, 8, 2},
      {"one round", [](SetPieceData& t) { t.RevertOneRound(); }, 8, 9},
      {"one round with a pass", [](SetPieceData& t) { t.SwapStone(), t.RevertOneRound(); }, 9, 10},
      {"to a round", [](SetPieceData& t) { t.RevertToRound(3); }, 2, 3},
      {"to a round beyond the end", [](SetPieceData& t) { t.RevertToRound(30); }, 10, 11},
      {"back to the start", [](SetPieceData& t) { t.Backward(0, 0); }, 10, 1},
      {"held by the remote round", [](SetPieceData& t) { t.GotoRound(3, -1), t.GotoRound(9, 5); }, 10, 3},
  };
  for (const auto& c : cases) {
    SetPieceData tree = Game(10);
    c.operation(tree);
    EXPECT_EQ(tree.GetMainBranchRoundNum(), c.length) << c.what;
    EXPECT_EQ(tree.GetViewRound(), c.view) << c.what;
  }
}

TEST(SetPieceData, RevertsDropTheCommentVariationsBehind) {
  SetPieceData tree = Game(5);
  // Round 6 is the one just after the fifth move, where a variation may still start.
  for (const int round : {4, 5, 6}) {
    tree.AddBranch(round, Line(1), false, BRANCH_COMMENT, 0);
    tree.AddBranch(round, Line(1), false, BRANCH_CHAT, 7);
  }
  // Three moves remain, so round 4 is the next to be played and its comment variation stays; those
  // at 5 and 6 have lost the moves before them. Chat variations are kept.
  tree.Revert(2);
  EXPECT_EQ(tree.GetBranchNum(4, BRANCH_COMMENT), 1);
  EXPECT_EQ(tree.GetBranchNum(5, BRANCH_COMMENT), 0);
  EXPECT_EQ(tree.GetBranchNum(6, BRANCH_COMMENT), 0);
  EXPECT_EQ(tree.GetBranchNum(6, BRANCH_CHAT), 7);
}

TEST(SetPieceData, DeletingTheCurrentLineReturnsToTheMainOne) {
  SetPieceData tree = Game(10);
  tree.AddBranch(7, Line(2), false, BRANCH_COMMENT, 0);
  tree.AddBranch(7, Line(2), false, BRANCH_CHAT, 1);
  tree.AddBranch(7, Line(3), true, BRANCH_CHAT, 1);
  // Six moves of the main line and three of the variation give nine moves, so the end has view 10.
  EXPECT_EQ(tree.GetViewRound(), 10);
  // Comment and chat variations of one round are numbered separately, so this deletion leaves the
  // selected chat index at 1.
  tree.DeleteBranch(7, 0, BRANCH_COMMENT);
  EXPECT_EQ(tree.GetBranchIndex(), 1);
  SetPieceBranch merged;
  EXPECT_EQ(tree.CopyMergedToBranch(merged, 0), 10);
  EXPECT_EQ(merged.size(), 9);
  tree.DeleteBranch(7, 1, BRANCH_CHAT);
  EXPECT_EQ(tree.GetBranchRound(), 0);
  EXPECT_EQ(tree.GetViewRound(), 7);
}

TEST(SetPieceData, ReadsRichCommentsOfTheMainLine) {
  SetPieceData tree = Game(2);
  EXPECT_FALSE(tree.ParseMainBranchRichCommentFromJsonUTF8(u"{\"allcomment\":["_s));
  EXPECT_FALSE(tree.ParseMainBranchRichCommentFromJsonUTF8(u"[1]"_s));
  // Round 99 doesn't exist and is passed over without failing the whole text. The second comment
  // of round 2 is empty and therefore dropped, so one remains.
  EXPECT_TRUE(tree.ParseMainBranchRichCommentFromJsonUTF8(
      u"{\"allcomment\":[{\"round\":99,\"richcomment\":[]},{\"round\":2,\"richcomment\":[{\"type\":1,"
      u"\"comment\":\"好\","
      u"\"user\":{\"id\":10001,\"namegradetxt\":\"n\"}},{\"type\":1,\"comment\":\"\"}]}]}"_s));
  const SP_RichCommentArray& comments = tree.GetSetPiece(2)->spRichCommentAry;
  ASSERT_EQ(comments.size(), 1);
  EXPECT_EQ(comments[0]->m_wstrComment, u"好"_s);
  EXPECT_EQ(comments[0]->m_clsSQUserInfo.m_n64ID, 10001);
}

TEST(SetPieceData, ReadsLinesFromTheWire) {
  SetPieceData tree;
  tree.Init(0);
  proto::SetPieceBranch record;
  for (int i = 0; i < 3; ++i) record.add_set_piece(ChessUtil::GetServerSetPiece(i, 1, SC_BLACK));
  // A record without a start round is refused, although it holds moves.
  EXPECT_FALSE(tree.fromProto(record));
  record.set_start_round(0);
  record.set_next_stone(2);
  EXPECT_TRUE(tree.fromProto(record));
  EXPECT_EQ(tree.GetMainBranchRoundNum(), 3);
  EXPECT_EQ(tree.CurrStone(), SC_WHITE);
  // After three moves a variation can start at round 4 at the latest; round 5 would leave a gap.
  record.set_start_round(5);
  EXPECT_FALSE(tree.fromProto(record));
  record.set_start_round(4);
  EXPECT_TRUE(tree.fromProto(record));
  EXPECT_EQ(tree.GetBranchNum(4, BRANCH_COMMENT), 1);
}

}  // namespace
