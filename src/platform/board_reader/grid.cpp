/*
 * Relates points of a board, counted in cells, to pixels of a picture. FitPerspective finds the
 * map for a set of weighted sightings; FromCorners uses it on four corners, and Fit repeats it
 * while adding a polynomial bend and taking weight from outliers. Pixel applies the bend in board
 * cells before the map, which is why Transformed can change the map and leave the bend alone.
 */
#include "platform/board_reader/grid.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace board_reader {
namespace {

// Moves the sightings' middle to the origin and their spread to 1, which keeps the equations
// well-conditioned.
cv::Matx33d Normaliser(std::span<const Sighting> sightings, cv::Point2d Sighting::*member) {
  const double count = sightings.size();
  cv::Point2d middle;
  for (const Sighting& sighting : sightings) middle += sighting.*member / count;
  double spread = 1e-9;
  for (const Sighting& sighting : sightings) spread += cv::norm(sighting.*member - middle) / count;
  return {1 / spread, 0, -middle.x / spread, 0, 1 / spread, -middle.y / spread, 0, 0, 1};
}

}  // namespace

cv::Point2d Project(const cv::Matx33d& map, cv::Point2d point) {
  const cv::Vec3d projected = map * cv::Vec3d(point.x, point.y, 1);
  return {projected[0] / projected[2], projected[1] / projected[2]};
}

std::optional<cv::Matx33d> FitPerspective(std::span<const Sighting> sightings) {
  if (sightings.size() < 4) return std::nullopt;
  const cv::Matx33d from = Normaliser(sightings, &Sighting::point);
  const cv::Matx33d to = Normaliser(sightings, &Sighting::pixel);
  using Row = cv::Vec<double, 8>;
  cv::Matx<double, 8, 8> normal;
  Row right;
  for (const Sighting& sighting : sightings) {
    const cv::Point2d p = Project(from, sighting.point), q = Project(to, sighting.pixel);
    // Both rows come from u = (h0 x + h1 y + h2) / (h6 x + h7 y + 1), multiplied out to be linear
    // in h. A sighting gives two equations for eight unknowns, hence the four sightings that are
    // needed.
    const Row across(p.x, p.y, 1, 0, 0, 0, -p.x * q.x, -p.y * q.x);
    const Row down(0, 0, 0, p.x, p.y, 1, -p.x * q.y, -p.y * q.y);
    normal += (across * across.t() + down * down.t()) * sighting.weight;
    right += (across * q.x + down * q.y) * sighting.weight;
  }
  Row h;
  if (!cv::solve(normal, right, h, cv::DECOMP_CHOLESKY)) return std::nullopt;
  const cv::Matx33d map(h[0], h[1], h[2], h[3], h[4], h[5], h[6], h[7], 1);
  // Near zero the map squashes the board to a line. Written with a negation, the test refuses NaN
  // too.
  if (!(std::abs(cv::determinant(map)) > 1e-3)) return std::nullopt;
  return to.inv() * map * from;
}

std::optional<Grid> Grid::FromCorners(int size, const Corners& corners) {
  double turns = 0;
  for (int i = 0; i < 4; ++i) {
    const double turn = (corners[(i + 1) % 4] - corners[i]).cross(corners[(i + 2) % 4] - corners[i]);
    // Adds 1 or -1 for the side to which the outline turns at a corner, 0 where it runs straight.
    // A convex outline gives 4 or -4, one with a dent 2 or -2, a crossed one 0.
    turns += (turn > 0) - (turn < 0);
  }
  if (std::abs(turns) != 4) return std::nullopt;
  const double last = size - 1;
  const Sighting sightings[] = {
      {{0, 0}, corners[0]}, {{last, 0}, corners[1]}, {{last, last}, corners[2]}, {{0, last}, corners[3]}};
  const auto map = FitPerspective(sightings);
  if (!map) return std::nullopt;
  return Grid(size, *map);
}

std::optional<Grid> Grid::Fit(int size, std::span<const Sighting> sightings) {
  constexpr double kUsualMiss = 0.15;  // cells
  constexpr double kStiffness = 0.4;
  std::vector<Sighting> weighed(sightings.begin(), sightings.end());
  Grid grid;
  for (int round = 0; round < 3; ++round) {
    const auto map = FitPerspective(weighed);
    if (!map) return std::nullopt;
    grid = Grid(size, *map);
    const cv::Matx33d back = map->inv();
    // The stiffness on the diagonal draws the bend towards none and keeps the system solvable when
    // there are fewer sightings than terms.
    auto normal = cv::Matx<double, kBendTerms, kBendTerms>::eye() * kStiffness;
    cv::Matx<double, kBendTerms, 2> right;
    for (const Sighting& sighting : weighed) {
      const auto terms = grid.BendTerms(sighting.point);
      const cv::Point2d miss = Project(back, sighting.pixel) - sighting.point;
      normal += terms * terms.t() * sighting.weight;
      right += terms * cv::Matx12d(miss.x, miss.y) * sighting.weight;
    }
    grid.bend_ = normal.solve(right, cv::DECOMP_CHOLESKY);
    for (size_t i = 0; i < weighed.size(); ++i) {
      const cv::Point2d miss = Project(back, weighed[i].pixel) - Project(back, grid.Pixel(weighed[i].point));
      // Starts from the original weight each round, so a sighting can win back its say. A miss of
      // 0.15 cells halves the weight, one of 0.45 leaves a tenth.
      weighed[i].weight = sightings[i].weight / (1 + miss.dot(miss) / (kUsualMiss * kUsualMiss));
    }
  }
  return grid;
}

cv::Vec<double, Grid::kBendTerms> Grid::BendTerms(cv::Point2d point) const {
  // Beyond the board the bend stays as it is at the edge: a polynomial would run away there.
  const double x = std::clamp(2 * point.x / (size_ - 1) - 1, -1.0, 1.0);
  const double y = std::clamp(2 * point.y / (size_ - 1) - 1, -1.0, 1.0);
  cv::Vec<double, kBendTerms> terms;
  // The powers x^i y^j with i + j up to 4 make 5 + 4 + 3 + 2 + 1 = 15 terms, which has to agree
  // with kBendTerms.
  int next = 0;
  double x_power = 1;
  for (int i = 0; i <= 4; ++i, x_power *= x) {
    double term = x_power;
    for (int j = 0; i + j <= 4; ++j, term *= y) terms[next++] = term;
  }
  return terms;
}

cv::Point2d Grid::Pixel(cv::Point2d point) const {
  const cv::Matx12d bend = BendTerms(point).t() * bend_;
  return Project(map_, point + cv::Point2d(bend(0), bend(1)));
}

Corners Grid::corners() const {
  const double last = size_ - 1;
  return {Pixel({0, 0}), Pixel({last, 0}), Pixel({last, last}), Pixel({0, last})};
}

double Grid::cell() const {
  const Corners c = corners();
  // Half the cross product of the diagonals is the area, and its root the side of an equal square:
  // 360 pixels for a square of 360, so 20 a cell on 19 lines.
  return std::sqrt(std::abs((c[2] - c[0]).cross(c[3] - c[1])) / 2) / (size_ - 1);
}

Grid Grid::Transformed(const cv::Matx33d& change) const {
  Grid grid = *this;
  grid.map_ = change * map_;
  return grid;
}

Grid Grid::TurnedLike(const Corners& model) const {
  const double last = size_ - 1;
  const auto turned = [last](cv::Point2d point, int way) {
    // The three bits make the eight ways to lay a square on itself; 5, for example, is a quarter
    // turn that sends (0, 0) to (0, 18) on 19 lines.
    if (way & 1) point.x = last - point.x;
    if (way & 2) point.y = last - point.y;
    return way & 4 ? cv::Point2d(point.y, point.x) : point;
  };
  const auto likeness = [&](int way) {
    const cv::Point2d points[] = {{0, 0}, {last, 0}, {last, last}, {0, last}};
    double sum = 0;
    for (int i = 0; i < 4; ++i) {
      const cv::Point2d side = Pixel(turned(points[(i + 1) % 4], way)) - Pixel(turned(points[i], way));
      const cv::Point2d wanted = model[(i + 1) % 4] - model[i];
      // Adds cosines between sides, so only directions count, not place or size; a perfect match
      // gives 4.
      sum += side.dot(wanted) / (cv::norm(side) * cv::norm(wanted));
    }
    return sum;
  };
  const int way = std::ranges::max({0, 1, 2, 3, 4, 5, 6, 7}, {}, likeness);
  if (way == 0) return *this;
  std::vector<Sighting> sightings;
  for (int i = 0; i < size_ * size_; ++i) {
    const cv::Point2d point(i % size_, i / size_);
    sightings.push_back({point, Pixel(turned(point, way))});
  }
  return Fit(size_, sightings).value_or(*this);
}

double CornerDistance(const Grid& one, const Grid& other) {
  const Corners these = one.corners(), those = other.corners();
  double furthest = 0;
  for (int i = 0; i < 4; ++i) furthest = std::max(furthest, cv::norm(these[i] - those[i]));
  // Corners are compared by number, so grids that may be numbered differently need TurnedLike
  // first.
  return furthest / one.cell();
}

}  // namespace board_reader
