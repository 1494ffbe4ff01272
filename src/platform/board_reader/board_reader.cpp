/*
 * Finds the grid of a board in a picture and reads a stone or an empty point at each crossing. For
 * a whole board, the spotter's spots give rough grids at several scales, the classifier pulls the
 * likely ones tight and judges them, and the winner is classified in eight ways that are averaged.
 * A part of a board takes its own path, which fits the lines first and then decides how many are
 * on the board and at which edge they lie. Large pictures are reduced for the classifier, so a
 * grid must stay with the picture that it was made for, or pass through the map between them.
 */
#include "platform/board_reader/board_reader.h"

#include <algorithm>
#include <cmath>

#include "platform/board_reader/lattice.h"
#include "platform/board_reader/printed_part.h"

namespace board_reader {
namespace {

const Corners kUpright = {{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};

// The picture with cells that the classifier can sample without skipping lines.
ScaledPicture ForClassifier(const cv::Mat& picture, const Grid& grid) {
  // Cells up to 1.3 times the usual size keep the scale 1, and small pictures are never enlarged.
  // A cell of twice the usual size gives the scale 0.5.
  constexpr double kUsualCell = 1.75 * classifier::kCell;
  return {picture, grid.cell() > 1.3 * kUsualCell ? kUsualCell / grid.cell() : 1};
}

// The lines of a survey that are on the board and in the picture.
cv::Rect LinesOnBoard(const Survey& survey, int size) {
  std::vector<int> in_column(size), in_row(size);
  for (int i = 0; i < size * size; ++i) {
    const PointReading& reading = survey.at(i % size, i / size);
    if (!reading.in_sight || reading.on_board < 0.5) continue;
    ++in_column[i % size];
    ++in_row[i / size];
  }
  // Grows from the fullest line to both sides while the neighbour has more than half as many
  // points. With the counts 1, 6, 10, 9, 4 it starts at the 10 and takes in the 6 and the 9, which
  // is the range from 1 up to but not including 4. Counts that are all zero give an empty range,
  // which ReadPart refuses.
  const auto span = [size](const std::vector<int>& counts) {
    const auto fullest = std::ranges::max_element(counts);
    int first = fullest - counts.begin(), end = first;
    while (first > 0 && 2 * counts[first - 1] > *fullest) --first;
    while (end < size && 2 * counts[end] > *fullest) ++end;
    return cv::Range(first, end);
  };
  const cv::Range columns = span(in_column), rows = span(in_row);
  return {columns.start, rows.start, columns.size(), rows.size()};
}

}  // namespace

std::optional<Reading> BoardReader::Read(const cv::Mat& picture, int size) const {
  const auto grid = Find(picture, size);
  if (!grid) return std::nullopt;
  return Classify(picture, *grid);
}

std::optional<Reading> BoardReader::ReadPart(const cv::Mat& picture) const {
  constexpr int kSize = 19, kFewestLines = 5;
  if (std::min(picture.rows, picture.cols) < 4 * kSize) return std::nullopt;
  std::optional<GridGuess> best;
  for (double side : {400, 250, 160}) {
    const auto spots = FindSpots(models_.spotter, picture, side / std::max(picture.rows, picture.cols));
    const auto guesses = GuessGrids(spots, kSize, kFewestLines * kFewestLines);
    if (!guesses.empty() && (!best || guesses[0].support > best->support)) best = guesses[0];
  }
  if (!best) return std::nullopt;
  // Numbered as the picture lies, the grid has its first column at the left and its first row at
  // the top, on which the choice of edges below rests.
  Grid grid = Unsheared(best->grid).TurnedLike(kUpright);
  // The classifier has learnt from real boards and sees white stones in blank paper.
  if (const PrintedPart printed(picture, grid); printed.IsPrint()) return printed.Read();
  const ScaledPicture scaled = ForClassifier(picture, grid);
  grid = grid.Transformed(scaled.map);
  // The grid is captured by reference, so each call surveys it as last refitted. The margin of 1
  // makes the lines -1 and 19 readable, which the comparison of edges needs when the lines seen
  // reach the end of the grid.
  const auto look = [&] { return Survey(models_.classifier, scaled.picture, grid, 1); };
  for (int round = 0; round < 2; ++round) grid = look().Refitted({}).value_or(grid);
  const Survey survey = look();
  const cv::Rect seen = LinesOnBoard(survey, kSize);
  if (std::min(seen.width, seen.height) < kFewestLines) return std::nullopt;
  // No edge vouches for a part, and some lattice turns up in any grainy picture: both networks must agree.
  if (best->support * kSize * kSize < 0.5 * seen.area() || survey.OnBoard(seen) < 0.85) return std::nullopt;

  // Of two opposite sides the board's edge is the one beyond which the lines go on least.
  const auto column = [&](int x) { return survey.OnBoard({x, seen.y, 1, seen.height}); };
  const auto row = [&](int y) { return survey.OnBoard({seen.x, y, seen.width, 1}); };
  // If the lines go on less to the right, the part belongs to the right side: eight columns then
  // start at 19 - 8 = 11, otherwise at 0. Rows go the same way, and a tie goes to the left or the
  // top.
  const cv::Point first(column(seen.br().x) < column(seen.x - 1) ? kSize - seen.width : 0,
                        row(seen.br().y) < row(seen.y - 1) ? kSize - seen.height : 0);
  const Reading read = Classify(scaled.picture, grid);
  // Points that the part doesn't show stay empty with certainty 1, so that value doesn't mean that
  // a point was seen.
  Reading placed{Position(kSize), std::vector<float>(kSize * kSize, 1)};
  for (int y = 0; y < seen.height; ++y) {
    for (int x = 0; x < seen.width; ++x) {
      // The first index counts in the fitted grid, the second on the placed board: with seen.x = 4
      // and first.x = 11, column 4 becomes column 11.
      const int from = (seen.y + y) * kSize + seen.x + x, to = (first.y + y) * kSize + first.x + x;
      placed.position.stones[to] = read.position.stones[from];
      placed.certainty[to] = read.certainty[from];
    }
  }
  return placed;
}

std::optional<Grid> BoardReader::Find(const cv::Mat& picture, int size) const {
  constexpr int kGuessesPerScale = 3;
  constexpr double kBeyondDoubt = 0.85, kLeastSupport = 0.25, kLargestSide = 1100;
  if (std::min(picture.rows, picture.cols) < 4 * size) return std::nullopt;
  // The spotter knows a limited range of cells. First as if the board filled most of the picture, then as if
  // it were smaller, or larger.
  const double side = std::sqrt(1.0 * picture.rows * picture.cols);
  std::optional<Settled> best;
  // For 19 lines the mean side of the picture becomes about 410, 650, 291 and 1026 pixels in turn.
  for (double cells_across : {1.2, 1.9, 0.85, 3.0}) {
    const double scale = std::min(cells_across * size * 18, kLargestSide) / side;
    const auto guesses = GuessGrids(FindSpots(models_.spotter, picture, scale), size, size * size / 4);
    for (int i = 0; i < std::min<int>(guesses.size(), kGuessesPerScale); ++i) {
      // If the first guess has a support of 0.5, another needs 0.35. If it has 0.3, the floor of
      // 0.25 applies instead of 0.21.
      if (guesses[i].support < std::max(kLeastSupport, 0.7 * guesses[0].support)) break;
      const Grid upright = guesses[i].grid.TurnedLike(kUpright);
      // Another scale may lead to the same grid again, and each Examine costs up to five surveys.
      if (best && CornerDistance(upright, best->grid) < 0.4) continue;
      const auto settled = Examine(picture, upright);
      // Quality alone decides between candidates. A winner that is no board makes the search fail
      // once the scales are used up.
      if (settled && (!best || settled->quality > best->quality)) best = settled;
      if (best && best->quality > kBeyondDoubt) return best->grid;
    }
  }
  return best && best->is_board ? std::optional(best->grid) : std::nullopt;
}

std::optional<Grid> BoardReader::Settle(const cv::Mat& picture, const Grid& rough) const {
  const auto settled = Examine(picture, rough);
  return settled && settled->is_board ? std::optional(settled->grid) : std::nullopt;
}

std::optional<BoardReader::Settled> BoardReader::Examine(const cv::Mat& picture, const Grid& rough) const {
  constexpr int kMostRounds = 5, kMargin = 2;
  const ScaledPicture scaled = ForClassifier(picture, rough);
  Grid grid = rough.Transformed(scaled.map);
  // Refits until the corners hardly move. A grid that still moves in the fifth round is judged all
  // the same, by the survey that was taken just before its last refit.
  for (int round = 1;; ++round) {
    const Survey survey(models_.classifier, scaled.picture, grid, kMargin, round % 4);
    const auto better = survey.Refitted(survey.BestMove());
    if (!better || survey.Inside() < 0.4) return std::nullopt;
    const bool steady = CornerDistance(grid, *better) < 0.12;
    grid = *better;
    if (!steady && round < kMostRounds) continue;
    // A small board fits perfectly inside a large one: only the lines that go on around it tell.
    const double edge = survey.WeakestEdge(), surround = survey.StrongestSurround(),
                 shift = survey.MeanShift();
    // With 0.95 inside, an edge of 0.9, a surround of 0.1 and a shift of 0.05 the quality is 0.95
    // - 0.3 * 0.2 - 0.05 = 0.84. The grid goes back through the inverse map because the caller
    // holds the full picture.
    return Settled{grid.Transformed(scaled.map.inv()), survey.Inside() - 0.3 * (1 - edge + surround) - shift,
                   survey.Inside() > 0.8 && edge > 0.3 && surround < 0.7 && shift < 0.13};
  }
}

Reading BoardReader::Classify(const cv::Mat& picture, const Grid& grid) const {
  const ScaledPicture scaled = ForClassifier(picture, grid);
  const int size = grid.size();
  std::vector<PointReading> sums(size * size);
  for (int way = 0; way < 8; ++way) {
    const Survey survey(models_.classifier, scaled.picture, grid.Transformed(scaled.map), 0, way);
    // Adding an eighth of each survey makes the sums averages on the scale of a single reading, so
    // stone() and certainty() can be asked of them as usual.
    for (int i = 0; i < size * size; ++i) sums[i].chances += survey.at(i % size, i / size).chances / 8;
  }
  Reading reading{Position(size), std::vector<float>(size * size)};
  std::ranges::transform(sums, reading.position.stones.begin(), &PointReading::stone);
  std::ranges::transform(sums, reading.certainty.begin(), &PointReading::certainty);
  return reading;
}

Survey BoardReader::Glance(const cv::Mat& picture, const Grid& grid) const {
  const ScaledPicture scaled = ForClassifier(picture, grid);
  return {models_.classifier, scaled.picture, grid.Transformed(scaled.map), 0};
}

}  // namespace board_reader
