/*
 * Runs the network once over a straightened picture of a grid and the rings around it, and answers
 * questions about the fit from what it said. The constructor fills `readings_`, stored in the
 * grid's own orientation whatever `way` was; the rest only reads them. OnBoard is the measure that
 * the search for a move and both edge checks share. A move from BestMove can go to Refitted, which
 * turns it into a new grid.
 */
#include "platform/board_reader/survey.h"

#include <algorithm>
#include <cmath>

#include "platform/board_reader/models.h"

namespace board_reader {

Stone PointReading::stone() const {
  return static_cast<Stone>(std::max_element(chances.val, chances.val + 3) - chances.val);
}

Survey::Survey(const Network& network, const cv::Mat& picture, const Grid& grid, int margin, int way)
    : grid_(grid), margin_(margin), readings_(side() * side()) {
  using namespace classifier;
  // Bits 1 and 2 mirror the axes and bit 4 swaps them. With way 5 and a side of 21, the answer at
  // (0, 0) belongs to point (20, 0).
  const double x_sign = way & 1 ? -1 : 1, y_sign = way & 2 ? -1 : 1;
  const cv::Matx22d turn = way & 4 ? cv::Matx22d(0, x_sign, y_sign, 0) : cv::Matx22d(x_sign, 0, 0, y_sign);
  const cv::Point2d middle = cv::Point2d(side() - 1, side() - 1) / 2;
  const auto turned = [&](cv::Point2d point) { return middle + turn * (point - middle); };
  const cv::Mat straight = Straighten(picture, side(), [&](cv::Point2d point) {
    return grid.Pixel(turned(point) - cv::Point2d(margin, margin));
  });
  const cv::Mat answers = network.Run(Network::Input(straight));
  const double cell = grid.cell();
  for (int y = 0; y < side(); ++y) {
    for (int x = 0; x < side(); ++x) {
      const float* answer = answers.ptr<float>(y, x);
      const cv::Point point = turned(cv::Point2d(x, y));
      PointReading& reading = readings_[point.y * side() + point.x];
      // With the largest answer taken off, no exponent is above 0, so nothing overflows and the
      // sum is at least 1.
      const float most = std::max({answer[kEmpty], answer[kBlack], answer[kWhite]});
      for (int i = 0; i < 3; ++i) reading.chances[i] = std::exp(answer[kEmpty + i] - most);
      reading.chances /= reading.chances[0] + reading.chances[1] + reading.chances[2];
      reading.in_sight =
          !IsOutOfSight(grid.Pixel(point - cv::Point(margin, margin)), 1.25 * cell, picture.size());
      // Only the stone is overruled here; `on_board` and `covered` keep the network's answer.
      if (!reading.in_sight) reading.chances = {1, 0, 0};
      reading.on_board = Sigmoid(answer[kOnBoard]);
      reading.covered = Sigmoid(answer[kCovered]);
      // The network measures along the turned picture's axes, so the shift is turned back to the
      // grid's.
      reading.shift = turn * cv::Point2d(answer[kShiftX], answer[kShiftY]) * kShiftUnit;
    }
  }
}

double Survey::OnBoard(const cv::Rect& points) const {
  // A line that is all hidden is neither for nor against.
  double sum = 0.05, seen = 0.1;
  for (int row = points.y; row < points.br().y; ++row) {
    for (int column = points.x; column < points.br().x; ++column) {
      const PointReading& reading = at(column, row);
      // Cover only counts where there seems to be a board: with `on_board` 0.1 and `covered` 1,
      // the point still weighs 0.9.
      const double visible = 1 - reading.covered * reading.on_board;
      sum += reading.on_board * visible;
      seen += visible;
    }
  }
  return sum / seen;
}

double Survey::WeakestEdge() const {
  const int size = grid_.size();
  return std::min({OnBoard({0, 0, size, 1}), OnBoard({0, size - 1, size, 1}), OnBoard({0, 0, 1, size}),
                   OnBoard({size - 1, 0, 1, size})});
}

double Survey::StrongestSurround() const {
  const int size = grid_.size();
  return std::max({OnBoard({0, -1, size, 1}), OnBoard({0, size, size, 1}), OnBoard({-1, 0, 1, size}),
                   OnBoard({size, 0, 1, size})});
}

cv::Point Survey::BestMove() const {
  cv::Point best;
  // A gain of 0.002 or less is not worth a move, so the answer is then (0, 0).
  double most = Inside() + 0.002;
  for (int y = -margin_; y <= margin_; ++y) {
    for (int x = -margin_; x <= margin_; ++x) {
      const double share = OnBoard({x, y, grid_.size(), grid_.size()});
      if (share <= most) continue;
      most = share;
      best = {x, y};
    }
  }
  return best;
}

std::optional<Grid> Survey::Refitted(cv::Point move) const {
  std::vector<Sighting> sightings;
  for (int row = 0; row < grid_.size(); ++row) {
    for (int column = 0; column < grid_.size(); ++column) {
      // With a move of (1, 0), column 0 of the new grid lies where column 1 of the old one was
      // seen.
      const cv::Point2d point = cv::Point(column, row) + move;
      const PointReading& reading = at(point.x, point.y);
      // A crossing is seen; under a stone it is only guessed.
      const double weight =
          reading.in_sight * reading.on_board * (1 - reading.covered) * (0.35 + 0.65 * reading.chances[0]);
      sightings.push_back({cv::Point2d(column, row), grid_.Pixel(point + reading.shift), weight + 1e-4});
    }
  }
  const auto grid = Grid::Fit(grid_.size(), sightings);
  // A fit whose corners FromCorners turns down is dropped.
  return grid && Grid::FromCorners(grid->size(), grid->corners()) ? grid : std::nullopt;
}

double Survey::MeanShift() const {
  // The tiny start makes the result 0, not 0 / 0, when no point counts.
  double sum = 0, seen = 1e-6;
  for (const PointReading& reading : readings_) {
    const double weight = reading.in_sight * reading.on_board * (1 - reading.covered);
    sum += weight * cv::norm(reading.shift);
    seen += weight;
  }
  return sum / seen;
}

}  // namespace board_reader
