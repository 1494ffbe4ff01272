#include "service/game/grades.h"

#include <gtest/gtest.h>

// At 15 kyu twelve games count: 7 wins are a grade and 10 two, 8 losses are a grade and 10 two.
TEST(Standing, FollowsTheRatedGames) {
  struct Case {
    int grade;
    const char* results;
    int after;  // the last result, and no earlier one, changes the grade
  };
  for (const Case& c : {Case{3, "0001111111", 4}, Case{3, "1111111111", 5}, Case{3, "11111110001", 4},
                        Case{3, "11100000000", 2}, Case{3, "0000000000", 1}, Case{3, "0101010101011", 4},
                        Case{3, "00000000011", 3}, Case{0, "0000000000000", 0},
                        Case{26, "111111111111111111111", 26}, Case{105, "000000000000000000000", 105}}) {
    Standing standing{c.grade, {}};
    for (const char* result = c.results; *result; ++result) {
      ASSERT_EQ(standing.grade, c.grade) << c.results;
      standing = standing.After(*result == '1');
    }
    EXPECT_EQ(standing.grade, c.after) << c.results;
    EXPECT_EQ(standing.recent.isEmpty(), c.after != c.grade) << c.results;
  }
}
