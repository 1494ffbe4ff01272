#pragma once

#include <chrono>
#include <functional>
#include <span>

#include "platform/board_reader/network.h"
#include "platform/board_reader/tools/lessons.h"

namespace board_reader {

struct Course {
  std::function<Lesson(const Network&, const LabelledPicture&, Dice&)> lesson;
  // Taken for a small share of the lessons; the rest is drawn.
  std::span<const LabelledPicture> photographs;
  std::chrono::seconds duration;
  double rate = 0.002;
  int threads = 1;
  uint64_t seed = 1;
  // Called about twice a minute and at the end.
  std::function<void(const Network&, int steps, double loss)> report;
};

// Adam, with a rate that falls to nothing over the course's time.
void Train(Network& network, const Course& course);

}  // namespace board_reader
