/*
 * Draws random numbers from one shared generator, so that Seed() makes them repeatable.
 */
#include "engine/clock.h"

int Clock::Random(int from, int below) {
  // The distribution includes both ends, hence the - 1.
  return below <= from ? from : std::uniform_int_distribution<int>(from, below - 1)(random_);
}

double Clock::RandomUnit() {
  return std::uniform_real_distribution<double>(0, 1)(random_);
}
