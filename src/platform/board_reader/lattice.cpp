/*
 * Finds where a board may lie in a picture without a first guess of its place. FindSpots has a
 * network mark likely crossings, strongest first. GuessGrids starts from many of these spots:
 * SeedMap reads two axes from a spot's neighbours, Grow extends them outwards by turns of Gather
 * and FitPerspective, and BestWindow lays a board of the wanted size on the result. Guesses that
 * are the same grid are then merged, best support first. Unsheared stands apart and renumbers a
 * finished grid whose axes run along the diagonals of cells.
 */
#include "platform/board_reader/lattice.h"

#include <algorithm>
#include <cmath>
#include <opencv2/imgproc.hpp>
#include <optional>
#include <utility>

#include "platform/board_reader/models.h"

namespace board_reader {
namespace {

// From corner to corner it is 18 × √2, about 25.5 cells, so a seed anywhere on the board reaches
// all of it.
constexpr int kLatticeReach = 26;  // cells from the seed: a 19-line board's diagonal

// The first has to be the identity, since BestWindow spares it the penalty by its address. All
// have determinant 1, so whole points stay whole and no two fall together.
const cv::Matx22d kShears[] = {{1, 0, 0, 1}, {1, 1, 0, 1},  {1, -1, 0, 1}, {1, 0, 1, 1}, {1, 0, -1, 1},
                               {1, 2, 0, 1}, {1, -2, 0, 1}, {1, 0, 2, 1},  {1, 0, -2, 1}};

struct Lattice {
  std::vector<Sighting> sightings;
  std::vector<size_t> spots;  // the sightings' places in the list of spots
};

// The seed's nearest neighbour gives one axis, the nearest that isn't in line with it the other.
std::optional<cv::Matx33d> SeedMap(std::span<const Spot> spots, cv::Point2d seed) {
  constexpr size_t kNeighbours = 9;
  std::vector<cv::Point2d> ways;
  for (const Spot& spot : spots) ways.push_back(spot.pixel - seed);
  if (ways.size() < kNeighbours) return std::nullopt;
  std::ranges::partial_sort(ways, ways.begin() + kNeighbours, {},
                            [](cv::Point2d way) { return way.dot(way); });
  const std::span near = std::span(ways).subspan(1, kNeighbours - 1);
  std::vector<cv::Point2d> axes;
  for (const cv::Point2d& way : near) {
    // A neighbour counts only with a partner on the seed's other side: (20, 1) and (-18, 1) add up
    // to a length of 2.8, less than 0.35 × 20, and give the axis (19, 0).
    const auto opposite = std::ranges::find_if(
        near, [&](cv::Point2d other) { return cv::norm(way + other) < 0.35 * cv::norm(way); });
    if (opposite == near.end()) continue;
    const cv::Point2d axis = (way - *opposite) / 2;
    // 0.6 is the sine of the angle between the axes, so their lines have to differ by about 37
    // degrees.
    if (axes.empty() || std::abs(axes[0].cross(axis)) > 0.6 * cv::norm(axes[0]) * cv::norm(axis))
      axes.push_back(axis);
    if (axes.size() == 2)
      return cv::Matx33d(axes[0].x, axes[1].x, seed.x, axes[0].y, axes[1].y, seed.y, 0, 0, 1);
  }
  return std::nullopt;
}

// The spots within `radius` cells of the seed that lie on points of the map, and not alone there.
Lattice Gather(std::span<const Spot> spots, const cv::Matx33d& map, double radius) {
  constexpr double kFurthestMiss = 0.36;
  // Shifts points to indices from 0. The 2 beyond the reach leaves room for the look at neighbours
  // below.
  constexpr int kMiddle = kLatticeReach + 2;
  const cv::Matx33d back = map.inv();
  cv::Mat_<uchar> taken(2 * kMiddle + 1, 2 * kMiddle + 1, uchar{0});
  Lattice all, lattice;
  for (size_t i = 0; i < spots.size(); ++i) {
    const cv::Point2d at = Project(back, spots[i].pixel);
    if (!(at.dot(at) <= radius * radius)) continue;
    const cv::Point point = at;
    const double miss = cv::norm(at - cv::Point2d(point)) / kFurthestMiss;
    // The order matters: a spot that misses by too much mustn't occupy the point. Of several spots
    // on one point the first wins, which is the strongest when the list comes sorted from
    // FindSpots.
    if (miss > 1 || std::exchange(taken(point.y + kMiddle, point.x + kMiddle), 1)) continue;
    all.sightings.push_back({point, spots[i].pixel, spots[i].strength * (1 - 0.7 * miss * miss)});
    all.spots.push_back(i);
  }
  for (size_t i = 0; i < all.spots.size(); ++i) {
    const cv::Point at = cv::Point(all.sightings[i].point) + cv::Point(kMiddle, kMiddle);
    // Starts at -1 because the count takes in the spot itself.
    int company = -1;
    for (int y = -1; y <= 1; ++y) {
      for (int x = -1; x <= 1; ++x) company += taken(at.y + y, at.x + x);
    }
    if (company < 2) continue;
    lattice.sightings.push_back(all.sightings[i]);
    lattice.spots.push_back(all.spots[i]);
  }
  return lattice;
}

// Ring by ring, each time with a better map. Empty when it doesn't take.
Lattice Grow(std::span<const Spot> spots, cv::Matx33d map) {
  Lattice lattice;
  for (double radius : {1.7, 2.5, 3.4, 4.5, 6.0, 8.0, 10.5, 13.5, 17.0, 21.0, 1.0 * kLatticeReach}) {
    lattice = Gather(spots, map, radius);
    const auto better = FitPerspective(lattice.sightings);
    // Asks for 6 spots at radius 1.7, 10 at 2.5, and 20 from 4.5 on.
    if (!better || lattice.spots.size() < std::min(radius * radius + 3, 20.0)) return {};
    // The first ring's fit has to exist but isn't used: the seed's own axes serve for the second
    // ring too.
    if (radius > 2) map = *better;
  }
  return lattice;
}

// The square of size × size points that holds most of the lattice. Seen at a slant a cell's diagonal can be
// shorter than its side, so the lattice's axes may not be the board's: the sheared ones are tried too.
std::optional<GridGuess> BestWindow(const Lattice& lattice, int size) {
  double most = 0;
  std::vector<Sighting> best;
  for (const cv::Matx22d& shear : kShears) {
    std::vector<cv::Point> points;
    for (const Sighting& sighting : lattice.sightings) points.push_back(shear * sighting.point);
    cv::Rect bounds = cv::boundingRect(points);
    // Lets windows overhang a lattice that shows only part of the board: one 15 points wide gets 4
    // more on either side, which gives five places for 19 lines.
    const cv::Point slack(std::max(size - bounds.width, 0), std::max(size - bounds.height, 0));
    bounds = cv::Rect(bounds.tl() - slack, bounds.br() + slack);
    cv::Mat_<double> weights(bounds.size(), 0.0), sums;
    for (size_t i = 0; i < points.size(); ++i) weights(points[i] - bounds.tl()) = lattice.sightings[i].weight;
    cv::integral(weights, sums);
    for (int y = 0; y + size <= bounds.height; ++y) {
      for (int x = 0; x + size <= bounds.width; ++x) {
        // A part of a board fits in many ways: then unsheared and in the middle is best.
        const double penalty = 0.1 * (&shear != kShears) + 1e-3 * (std::abs(2 * x + size - bounds.width) +
                                                                   std::abs(2 * y + size - bounds.height));
        // The window's weight comes from four corners of the integral image. The penalty for lying
        // off the middle is small: across those five places it is 0.004, 0.002, 0, 0.002 and
        // 0.004.
        const double sum =
            sums(y + size, x + size) - sums(y, x + size) - sums(y + size, x) + sums(y, x) - penalty;
        if (sum <= most) continue;
        most = sum;
        best.clear();
        for (size_t i = 0; i < points.size(); ++i) {
          const cv::Point point = points[i] - bounds.tl() - cv::Point(x, y);
          if (!point.inside({0, 0, size, size})) continue;
          best.push_back({point, lattice.sightings[i].pixel, lattice.sightings[i].weight});
        }
      }
    }
  }
  const auto map = FitPerspective(best);
  if (!map) return std::nullopt;
  const auto grid = Grid::FromCorners(size, Grid(size, *map).corners());
  if (!grid) return std::nullopt;
  return GridGuess{*grid, most / (size * size)};
}

}  // namespace

Grid Unsheared(const Grid& grid) {
  const double half = (grid.size() - 1) / 2.0;
  const cv::Point2d middle(half, half);
  const auto slant = [&](const cv::Matx22d& shear) {
    const cv::Point2d at = grid.Pixel(middle);
    const cv::Point2d across = grid.Pixel(middle + shear * cv::Point2d(1, 0)) - at,
                      down = grid.Pixel(middle + shear * cv::Point2d(0, 1)) - at;
    // Gives 2 for a square cell and more the longer or more slanted it gets: sides of 20 pixels
    // make (400 + 400) / 400.
    return (across.dot(across) + down.dot(down)) / std::abs(across.cross(down));
  };
  const cv::Matx22d s = *std::ranges::min_element(kShears, {}, slant);
  // Keeps the board's middle where it is under the shear. The returned grid has the map only, not
  // the bend.
  const cv::Point2d shift = middle - s * middle;
  return {grid.size(),
          grid.map() * cv::Matx33d(s(0, 0), s(0, 1), shift.x, s(1, 0), s(1, 1), shift.y, 0, 0, 1)};
}

ScaledPicture::ScaledPicture(const cv::Mat& original, double scale) {
  const cv::Size size(std::max(cvRound(original.cols * scale), 1),
                      std::max(cvRound(original.rows * scale), 1));
  cv::resize(original, picture, size, 0, 0, scale < 1 ? cv::INTER_AREA : cv::INTER_LINEAR);
  const double x = 1.0 * size.width / original.cols, y = 1.0 * size.height / original.rows;
  // Uses the sides as rounded, and takes a pixel's centre as its place: at half size 0.5, midway
  // between pixels 0 and 1, goes to 0.
  map = {x, 0, (x - 1) / 2, 0, y, (y - 1) / 2, 0, 0, 1};
}

std::vector<Spot> FindSpots(const Network& spotter, const cv::Mat& picture, double scale) {
  constexpr float kFaintest = 0.2f;
  constexpr size_t kMostSpots = 1500;
  const ScaledPicture scaled(picture, scale);
  const int border = spotter.field() / 2 + spotter.stride();
  cv::Mat framed, logits, highest;
  cv::copyMakeBorder(scaled.picture, framed, border, border, border, border, cv::BORDER_CONSTANT,
                     kBeyondPicture);
  const cv::Mat answers = spotter.Run(Network::Input(framed));
  cv::extractChannel(answers, logits, spotter::kIsPoint);
  cv::dilate(logits, highest, cv::Mat());
  const double first = (spotter.field() - 1) / 2.0 - border;
  const cv::Matx33d back = scaled.map.inv();
  std::vector<Spot> spots;
  for (int y = 0; y < answers.rows; ++y) {
    for (int x = 0; x < answers.cols; ++x) {
      const float* answer = answers.ptr<float>(y, x);
      // dilate with its default kernel gives the highest of 3 × 3 answers, so only peaks stay.
      if (answer[spotter::kIsPoint] < highest.at<float>(y, x)) continue;
      const float strength = Sigmoid(answer[spotter::kIsPoint]);
      if (strength < kFaintest) continue;
      const cv::Point2d at(x + answer[spotter::kShiftX], y + answer[spotter::kShiftY]);
      spots.push_back(
          {Project(back, at * spotter.stride() + cv::Point2d(first, first)), std::min(strength / 0.6, 1.0)});
    }
  }
  std::ranges::stable_sort(spots, std::greater(), &Spot::strength);
  if (spots.size() > kMostSpots) spots.resize(kMostSpots);
  return spots;
}

std::vector<GridGuess> GuessGrids(std::span<const Spot> spots, int size, size_t least) {
  constexpr int kMostSeeds = 120, kEnoughLattices = 3;
  constexpr size_t kSeedStep = 7919;  // a prime, so that the seeds come from all over the list
  std::vector<GridGuess> guesses;
  std::vector<int> lattices_of_spot(spots.size());
  int seeds = 0;
  for (size_t i = 0; i < spots.size() && seeds < kMostSeeds; ++i) {
    const size_t seed = i * kSeedStep % spots.size();
    if (lattices_of_spot[seed] >= kEnoughLattices) continue;
    const auto map = SeedMap(spots, spots[seed].pixel);
    if (!map) continue;
    ++seeds;
    const Lattice lattice = Grow(spots, *map);
    if (lattice.spots.size() < least) continue;
    const auto guess = BestWindow(lattice, size);
    if (!guess) continue;
    guesses.push_back(*guess);
    // A weakly supported guess is kept, but its spots stay open as seeds for a better lattice.
    if (guess->support < 0.6) continue;
    for (size_t spot : lattice.spots) ++lattices_of_spot[spot];
  }
  std::ranges::sort(guesses, std::greater(), &GridGuess::support);
  std::vector<GridGuess> different;
  for (const GridGuess& guess : guesses) {
    const auto same = [&](const GridGuess& other) {
      // Turned alike first, because the numbering follows from the seed's axes, and the same grid
      // may come numbered from another corner.
      return CornerDistance(guess.grid.TurnedLike(other.grid.corners()), other.grid) < 0.5;
    };
    if (std::ranges::none_of(different, same)) different.push_back(guess);
  }
  return different;
}

}  // namespace board_reader
