/*
 * Feeds lists of round trips to a fresh RoundTrips and checks both the grade and the trimmed mean.
 */
#include <gtest/gtest.h>

#include "net/gateway/round_trips.h"

TEST(RoundTrips, GradeTheConnection) {
  // The negative sample is left out of the means, so 1200 alone decides and gives 1.
  const struct {
    std::vector<double> samples;
    int delay;
    double trimmedMean;
  } cases[] = {
      {{}, 3, 0},
      {{100, 200}, 3, 0},
      {{100, 300}, 2, 0},
      {{1000, 1002}, 1, 0},
      {{300000}, 0, 0},
      {{-900000, 1200}, 1, 0},
      {{9, 100, 200, 300, 50, 60}, 3, (100.0 + 200 + 60) / 3},  // only the last five count
  };
  for (const auto& c : cases) {
    RoundTrips trips;
    for (double ms : c.samples) trips.AddNewHearBeatTTL(ms);
    EXPECT_EQ(trips.GetNetDelay(), c.delay);
    EXPECT_DOUBLE_EQ(trips.GetFgwAverageTTL(), c.trimmedMean);
  }
}
