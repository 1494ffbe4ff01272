#pragma once

#include <opencv2/core.hpp>
#include <optional>
#include <vector>

#include "platform/board_reader/grid.h"
#include "platform/board_reader/network.h"
#include "platform/board_reader/position.h"

namespace board_reader {

// What the classifier makes of one point. The floats are probabilities.
struct PointReading {
  Stone stone() const;
  float certainty() const { return chances[static_cast<int>(stone())]; }

  cv::Vec3f chances;  // in the order of Stone
  float on_board = 0;
  float covered = 0;     // by a hand
  bool in_sight = true;  // else it counts as empty
  cv::Point2d shift;     // to the true crossing, in cells
};

// One look at every point of a grid, and at `margin` rings of points around it.
class Survey {
 public:
  // `way` (0 to 7) turns and mirrors what the classifier sees: the same question, put differently.
  Survey(const Network& classifier, const cv::Mat& picture, const Grid& grid, int margin, int way = 0);

  const PointReading& at(int column, int row) const {
    return readings_[(row + margin_) * side() + column + margin_];
  }

  // By how many lines the grid must move, within the margin, to cover most of the board.
  cv::Point BestMove() const;
  // The grid moved so, and fitted to the crossings that were seen.
  std::optional<Grid> Refitted(cv::Point move) const;
  // How far the crossings are from the grid's points, in cells, on average.
  double MeanShift() const;
  // How much like a board some points are, the whole grid, and its worst outer line; hands are left out.
  double OnBoard(const cv::Rect& points) const;
  double Inside() const { return OnBoard({0, 0, grid_.size(), grid_.size()}); }
  double WeakestEdge() const;
  // How much like a board the likeliest line just outside the grid is. Needs a margin.
  double StrongestSurround() const;

 private:
  int side() const { return grid_.size() + 2 * margin_; }

  Grid grid_;
  int margin_;
  std::vector<PointReading> readings_;
};

}  // namespace board_reader
