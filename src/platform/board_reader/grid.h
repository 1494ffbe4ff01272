#pragma once

#include <array>
#include <opencv2/core.hpp>
#include <optional>
#include <span>

namespace board_reader {

// Left-top, right-top, right-bottom, left-bottom, in pixels.
using Corners = std::array<cv::Point2d, 4>;

// A point of the board, counted in cells, and where the picture shows it.
struct Sighting {
  cv::Point2d point;
  cv::Point2d pixel;
  double weight = 1;
};

cv::Point2d Project(const cv::Matx33d& map, cv::Point2d point);
// The perspective map that fits best, or nothing when the sightings don't determine one.
std::optional<cv::Matx33d> FitPerspective(std::span<const Sighting> sightings);

// Where the points of a board lie in a picture: a perspective map, and a gentle bend for lenses, folding
// boards and cloth. Point (0, 0) is the left-top crossing.
class Grid {
 public:
  Grid() = default;
  Grid(int size, const cv::Matx33d& map) : size_(size), map_(map) {}
  // Nothing unless the corners make a convex quadrilateral.
  static std::optional<Grid> FromCorners(int size, const Corners& corners);
  // Sightings that disagree with the rest count for little.
  static std::optional<Grid> Fit(int size, std::span<const Sighting> sightings);

  int size() const { return size_; }
  const cv::Matx33d& map() const { return map_; }  // without the bend
  cv::Point2d Pixel(cv::Point2d point) const;
  Corners corners() const;
  // The mean side of a cell, in pixels.
  double cell() const;
  // The same grid in a picture that was moved, turned or scaled by `change`.
  Grid Transformed(const cv::Matx33d& change) const;
  // The same points, numbered so that the corners lie as nearly as possible like `model`'s.
  Grid TurnedLike(const Corners& model) const;

 private:
  static constexpr int kBendTerms = 15;
  cv::Vec<double, kBendTerms> BendTerms(cv::Point2d point) const;

  int size_ = 0;
  cv::Matx33d map_ = cv::Matx33d::eye();
  cv::Matx<double, kBendTerms, 2> bend_;
};

// Whether a stone at this pixel would lie so far beyond the picture's border that nothing can be said of it.
inline bool IsOutOfSight(cv::Point2d pixel, double cell, cv::Size picture) {
  const double reach = 0.4 * cell;
  return !cv::Rect2d(-reach, -reach, picture.width + 2 * reach, picture.height + 2 * reach).contains(pixel);
}

// How far apart the corners of two grids are at most, in cells.
double CornerDistance(const Grid& one, const Grid& other);

}  // namespace board_reader
