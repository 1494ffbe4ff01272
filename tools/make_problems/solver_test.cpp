/*
 * Checks the solver against known shapes, then poses problems from solved diagrams and puts them
 * to GNU Go. The last two tests need the engine installed: without it AskGnuGo gives NoAnswer, and
 * HasSecondAnswer takes the missing replies for a second answer.
 */
#include <gtest/gtest.h>

#include "second_opinion.h"

namespace make_problems {

namespace {

using enum Fate;

TEST(Solver, KnowsTheShapesOfTheBooks) {
  const struct {
    const char* name;
    std::vector<std::string> lines;
    // The fate when the attacker moves first, and when the defender does. The corner shape goes
    // from Dead to Ko to Alive as it gains no, one and two outside liberties.
    Fate attacked, defended;
  } shapes[] = {
      {"three in a row", {"-#O...O#", "-#OOOOO#", "-#######"}, Dead, Alive},
      {"four in a row", {"-#O....O#", "-#OOOOOO#", "-########"}, Alive, Alive},
      {"square four", {"-#O..O#", "-#O..O#", "-#OOOO#", "-######"}, Dead, Dead},
      {"bulky five", {"-#O...O#", "-#O..OO#", "-#OOOO##", "-######"}, Dead, Alive},
      {"six on the side", {"-#O...O#", "-#O...O#", "-#OOOOO#", "-#######"}, Alive, Alive},
      {"six in the corner", {"...O#", "...O#", "OOOO#", "#####"}, Dead, Alive},
      {"the same with a liberty outside", {"...O.#", "...O##", "OOOO#", "#####"}, Ko, Alive},
      {"the same with two", {"...O.#", "...O.#", "OOOO##", "#####"}, Alive, Alive},
      {"seki", {"-#O.XXX.O#", "-#OOOOOOO#", "-#########"}, Alive, Alive},
      {"false eye", {"-#O.O..#", "-#OOO###", "-#####"}, Dead, Dead},
  };
  for (const auto& shape : shapes) {
    Solver solver{Diagram(shape.lines)};
    const bool plain = !solver.Solve(100'000);  // settled at a glance, which makes no problem
    // A shape that Solve turns down has no fates to compare, so the table must at least give it
    // the same one twice. The false eye is such a case: one point is left for eyes, and two are
    // needed.
    ASSERT_TRUE(!plain || shape.attacked == shape.defended) << shape.name;
    if (plain) continue;
    EXPECT_EQ(solver.FateOf(Solver::kStart, Side::Attacker), shape.attacked) << shape.name;
    EXPECT_EQ(solver.FateOf(Solver::kStart, Side::Defender), shape.defended) << shape.name;
  }
}

TEST(AnswerTree, HasTheVitalPointAndARefutationOfEachOtherMove) {
  const Diagram diagram({"-#O...O#", "-#OOOOO#", "-#######"});
  Solver solver(diagram);
  ASSERT_TRUE(solver.Solve(100'000));
  const std::optional<Problem> problem = PoseProblem(diagram, solver, Side::Defender);
  ASSERT_TRUE(problem);
  EXPECT_TRUE(problem->ToSgf().ends_with("C[黑先做活](;B[em]C[正解])(;B[dm];W[em])(;B[fm];W[em]))"))
      << problem->ToSgf();
  EXPECT_EQ(AskGnuGo(*problem), Opinion::Finds);

  // With the first two answers swapped, a wrong move stands in the place of the right one.
  Problem forged = *problem;
  std::swap(forged.answers[0], forged.answers[1]);
  EXPECT_EQ(AskGnuGo(forged), Opinion::Doubts);
}

TEST(SecondOpinion, SeesAWayOutThroughTheWall) {
  // Solve must succeed on both diagrams; the gap in the wall shows only in what GNU Go finds.
  // Black has to defend, as HasSecondAnswer is false at once where black kills.
  for (const bool open : {false, true}) {
    const Diagram diagram(open ? std::vector<std::string>{"O..X.O.,", "OOOOOOO#", "#######-#"}
                               : std::vector<std::string>{"O..X.O.#", "OOOOOOO#", "########"});
    Solver solver(diagram);
    ASSERT_TRUE(solver.Solve(100'000));
    const std::optional<Problem> problem = PoseProblem(diagram, solver, Side::Defender);
    ASSERT_TRUE(problem);
    EXPECT_EQ(HasSecondAnswer(*problem, 0), open);
  }
}

}  // namespace

}  // namespace make_problems
