/*
 * Goes once through the whole problem set and loads each sgf into a room. Canonical reduces the
 * stones of a position to one form that its turned and mirrored images share, and a set of these
 * forms shows whether two problems are alike. A second set gathers the mixes of grade, goal and
 * place.
 */
#include "service/problems/problem_set.h"

#include <gtest/gtest.h>

#include <set>

#include "board/problems/grinder_room.h"

namespace {

// The least of the position's eight images, pushed to the left where it leans on one edge only.
std::set<std::array<int, 3>> Canonical(const SetPieces& stones, bool slides) {
  std::set<std::set<std::array<int, 3>>> images;
  for (int turn = 0; turn < 8; ++turn) {
    std::vector<std::array<int, 3>> image;
    for (const SetPiecePtr& stone : stones) {
      // Bit 0 mirrors x, bit 1 mirrors y and bit 2 swaps the two. A stone at (2, 0) with turn 5
      // goes to (10, 0) and then to (0, 10).
      const int x = turn & 1 ? 12 - stone->x : stone->x, y = turn & 2 ? 12 - stone->y : stone->y;
      image.push_back({turn & 4 ? y : x, turn & 4 ? x : y, static_cast<int>(stone->side)});
    }
    // Arrays compare by their first number first, so the least stone is also a leftmost one.
    const int left = slides ? std::ranges::min(image)[0] : 0;
    for (auto& stone : image) stone[0] -= left;
    images.emplace(image.begin(), image.end());
  }
  return *images.begin();
}

TEST(ProblemSet, HasEveryKindInEveryGradeAndNoTwoAlike) {
  std::set<std::set<std::array<int, 3>>> positions;
  std::set<std::tuple<int, Problem::Goal, Problem::Place>> kinds;
  for (const Problem& problem : ProblemSet::All()) {
    SCOPED_TRACE(problem.id);
    EXPECT_EQ(ProblemSet::Find(problem.id), &problem);
    GrinderRoom room;
    ASSERT_TRUE(room.InitWithSGFString(QString::fromStdString(problem.sgf)));
    const SetPieces& stones = *room.ladRoom->GetChessData().setPieceData()._initBranch;
    EXPECT_TRUE(positions.insert(Canonical(stones, problem.place == Problem::Place::Side)).second);
    kinds.emplace(problem.grade, problem.goal, problem.place);
  }
  // Two goals and two places make four kinds a grade, twenty in all.
  EXPECT_EQ(kinds.size(), ProblemSet::kGrades * 4u);
  EXPECT_FALSE(ProblemSet::Find(0));
  EXPECT_FALSE(ProblemSet::Find(std::ssize(ProblemSet::All()) + 1));
}

}  // namespace
