#pragma once

#include <cstdint>
#include <opencv2/core.hpp>

#include "platform/board_reader/position.h"

// Draws parts of a board as books print problems, for the trainer and for tests.
namespace board_reader {

struct Diagram {
  // What a reader should see: only the stones of the part that is shown.
  Position Truth() const;

  Position position;          // on 19 lines
  cv::Rect part;              // the lines that are shown
  float line_ends = 0.5;      // how far a line that goes on runs beyond the last one shown, in cells
  uint64_t look = 0;          // decides the widths, the margins and the light
  bool annotated = false;     // numbers on the stones, letters on some points, words around
  bool photographed = false;  // else as a screen shows it
  bool squared = false;       // with grey bands, as the client sends a chosen picture that isn't square
};

// About as large as the client sends it.
cv::Mat Print(const Diagram& diagram);

}  // namespace board_reader
