#pragma once

#include <opencv2/core.hpp>
#include <optional>
#include <vector>

#include "platform/board_reader/grid.h"
#include "platform/board_reader/models.h"
#include "platform/board_reader/position.h"
#include "platform/board_reader/survey.h"

namespace board_reader {

struct Reading {
  Position position;
  std::vector<float> certainty;  // of each point, up to 1
};

// Reads a real board from a picture of three bytes a pixel (red, green, blue). It keeps nothing between
// calls, so several threads may use one reader. A photograph takes some tenths of a second: not for the main
// thread.
class BoardReader {
 public:
  explicit BoardReader(Models models) : models_(std::move(models)) {}
  // The reader with the weights that are built into the program.
  static const BoardReader& Trained();

  // Nothing unless a whole board of exactly `size` lines is in the picture.
  std::optional<Reading> Read(const cv::Mat& picture, int size) const;
  // A corner or a side of a board, five lines each way at least, put in its place on a board of 19 lines.
  std::optional<Reading> ReadPart(const cv::Mat& picture) const;

  // The steps of Read. Find numbers the points as the picture lies; Settle takes a grid that is roughly
  // right, keeps its numbering, and is five times as quick.
  std::optional<Grid> Find(const cv::Mat& picture, int size) const;
  std::optional<Grid> Settle(const cv::Mat& picture, const Grid& rough) const;
  Reading Classify(const cv::Mat& picture, const Grid& grid) const;

  // One quick look, for a camera's frame. It may be at a reduced copy, so its Refitted() is not for
  // `picture`.
  Survey Glance(const cv::Mat& picture, const Grid& grid) const;

 private:
  struct Settled {
    Grid grid;
    double quality;  // 1 at best
    bool is_board;
  };
  std::optional<Settled> Examine(const cv::Mat& picture, const Grid& rough) const;

  Models models_;
};

}  // namespace board_reader
