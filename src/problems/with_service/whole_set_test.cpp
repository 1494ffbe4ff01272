// The client's judge against every line of every problem that the local service can ask.
#include <gtest/gtest.h>

#include "problems/problem_judge.h"
#include "service/problems/problem_set.h"
#include "service/problems/test_answer_tree.h"

namespace {

using Line = std::vector<const TestAnswerTree*>;

// Walks the tree depth first and stores a line only at a leaf. Popping after each child gives the
// next sibling the same beginning: a root with A, answered by B, and with C yields the lines A B
// and C. The root move itself is not part of a line.
void CollectLines(const TestAnswerTree& move, Line line, std::vector<Line>& lines) {
  for (const TestAnswerTree& next : move.next) {
    line.push_back(&next);
    next.next.empty() ? lines.push_back(line) : CollectLines(next, line, lines);
    line.pop_back();
  }
}

// The judge's last word on the line; none when the problem chose another reply on the way.
std::optional<ProblemJudge::Result> PlayLine(LADRoom& room, const Line& line) {
  room.Reset();
  auto result = ProblemJudge::Result::PUTSTONE_SUCCESS_GO_NEXT_ROUND;
  // Even places are Black's moves and odd ones the replies, hence the step of two.
  for (size_t i = 0; i < line.size(); i += 2) {
    if (result != ProblemJudge::Result::PUTSTONE_SUCCESS_GO_NEXT_ROUND)
      return ProblemJudge::Result::PUTSTONE_OCCUPIED;  // it ended too early: neither right nor wrong
    result = ProblemJudge::Judge(room, line[i]->point.y(), line[i]->point.x(), StoneColor::SC_BLACK);
    // Judge has put the reply on the board as well, so the newest piece is compared with the reply
    // the line expects. A line that ends with Black's move has none to compare.
    const SetPiece& last = *room.m_editBranch->back();
    if (i + 1 < line.size() && QPoint(last.x, last.y) != line[i + 1]->point) return {};
  }
  return result;
}

TEST(WholeSet, CorrectLinesAreJudgedRightAndRefutedOnesWrong) {
  int right = 0, wrong = 0;
  for (const Problem& problem : ProblemSet::All()) {
    SCOPED_TRACE(problem.id);
    const GrinderRoom room(QString::fromStdString(problem.sgf));
    ASSERT_TRUE(ProblemJudge::CanBeSolved(*room.ladRoom));
    const TestAnswerTree tree = TestAnswerTree::Of(problem.sgf);
    std::vector<Line> lines;
    CollectLines(tree, {}, lines);
    for (const Line& line : lines) {
      std::optional<ProblemJudge::Result> result;
      // The judge may choose among several replies, so the line is replayed from the start until
      // the choices happen to follow it. A line that ended too early also counts as a result and
      // fails the check below.
      for (int attempt = 0; !result && attempt < 10000; ++attempt) result = PlayLine(*room.ladRoom, line);
      ASSERT_TRUE(result);
      const bool isRight = line.back()->markedRight;
      ASSERT_TRUE(isRight ? ProblemJudge::IsSolved(*result) : ProblemJudge::IsFailed(*result));
      ++(isRight ? right : wrong);
    }
  }
  // A bound on the total: on average at least one correct line for each problem.
  EXPECT_GE(right, std::ssize(ProblemSet::All()));
  printf("%zu problems, %d correct lines, %d refuted ones\n", ProblemSet::All().size(), right, wrong);
}

}  // namespace
