#pragma once

#include <cstdint>
#include <opencv2/core.hpp>
#include <optional>
#include <vector>

#include "platform/board_reader/grid.h"
#include "platform/board_reader/position.h"

// Draws boards as a camera would see them, for the trainer and for tests.
namespace board_reader {

struct Scene {
  // Decides the board, the stones, the table, the lamps and where the camera stands. Two scenes with the same
  // look and size are two frames of one film.
  uint64_t look = 0;
  Position position;
  // Glare, faint lines, stones far off their points, low angles, tight crops: all that makes a photograph
  // hard.
  bool harsh = false;
  double cell = 28;  // pixels, roughly

  std::optional<cv::Point2f> hand;  // the point at which its fingers are
  cv::Point2f nudge;                // how far the board was pushed, in cells
  float light = 1;
  uint64_t frame = 0;  // decides the sensor's noise and the hand's shape
};

// A picture with its truth.
struct LabelledPicture {
  cv::Mat picture;
  Position position;
  Grid grid;
  // For each point: where its stone or its crossing is seen, and how much of it a hand covers (0 to 1).
  std::vector<cv::Point2f> marks;
  std::vector<float> cover;
};

LabelledPicture Paint(const Scene& scene);

// Anything from a few stones to a board packed for counting; not necessarily legal.
Position RandomPosition(int size, uint64_t seed);

}  // namespace board_reader
