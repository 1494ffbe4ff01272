/*
 * Reads a board diagram printed on paper, starting from a rough grid. Straighten resamples the
 * picture so that each cell is a square of kInkCell pixels and measures how dark each pixel is
 * against the paper; Examine then judges each point and each piece of line between points. The
 * constructor repeats both after each better fit of the grid, and afterwards finds which rows and
 * columns are drawn. Read sets that part into a full board, using the overhang and the thickness
 * of the outer lines to tell which sides are edges.
 */
#include "platform/board_reader/printed_part.h"

#include <algorithm>
#include <cmath>
#include <opencv2/imgproc.hpp>
#include <ranges>

#include "platform/board_reader/lattice.h"

namespace board_reader {
namespace {

constexpr int kInkCell = 32;  // pixels of the straightened picture
// In units of ink, where 1 is about the darkest print in the picture. Follow and Overhang both
// take fainter ridges for no line.
constexpr float kFaintestLine = 0.15f;

// Takes a copy, because nth_element reorders it. Of an even number it gives the upper middle: the
// third smallest of four.
float MedianOf(std::vector<float> values) {
  if (values.empty()) return 0;
  const auto middle = values.begin() + values.size() / 2;
  std::ranges::nth_element(values, middle);
  return *middle;
}

// Between the stones at its ends, a line can be seen from here to there.
std::pair<float, float> Bare(bool stone_before, bool stone_after) {
  // Counted in cells from the first point. A stone hides more than half a cell, so with stones at
  // both ends the range runs from 0.58 to 0.42 and loops over it do nothing.
  return {stone_before ? 0.58f : 0.2f, stone_after ? 0.42f : 0.86f};
}

}  // namespace

PrintedPart::PrintedPart(const cv::Mat& picture, const Grid& rough) {
  constexpr int kRefits = 2, kFewestLines = 5;
  // Reduced to cells of about 42 pixels at most, a little finer than kInkCell, so that sampling
  // does not step over thin lines. A cell of 64 pixels gives a scale of 0.65; small pictures are
  // not enlarged.
  const ScaledPicture scaled(picture, std::min(1.0, 1.3 * kInkCell / rough.cell()));
  cv::Mat grey;
  cv::cvtColor(scaled.picture, grey, cv::COLOR_RGB2GRAY);
  Grid grid = rough.Transformed(scaled.map);
  Straighten(grey, grid);
  Examine();
  for (int round = 0; round < kRefits; ++round) {
    const auto better = Refitted(grid);
    // Too few crossings or a failed fit keep the last grid, and the measurements already match it.
    if (!better) break;
    grid = *better;
    Straighten(grey, grid);
    Examine();
  }
  // Rows are judged by the columns they cross and columns by the rows, so both start at the whole
  // area, margin included, and narrow each other in turn.
  cv::Range columns(-kMargin, kSize + kMargin), rows = columns;
  for (int round = 0; round < 3; ++round) {
    rows = LinesSeen(false, columns);
    columns = LinesSeen(true, rows);
  }
  seen_ = {columns.start, rows.start, columns.size(), rows.size()};
  is_clear_ =
      std::min(seen_.width, seen_.height) >= kFewestLines && std::max(seen_.width, seen_.height) <= kSize;
  // Without a clear part the whole board is searched for white things instead.
  is_print_ = !HasWhiteThings(is_clear_ ? seen_ : cv::Rect(0, 0, kSize, kSize));
}

void PrintedPart::Straighten(const cv::Mat& grey, const Grid& grid) {
  // Half a cell off the lines, so that each crossing falls in the middle of its square. The grid
  // is asked only for these corners, and the pixels between them are interpolated.
  cv::Mat_<cv::Point2f> corners(kSide + 1, kSide + 1), map(kSide * kInkCell, kSide * kInkCell);
  for (int y = 0; y <= kSide; ++y) {
    for (int x = 0; x <= kSide; ++x) {
      const cv::Point2d pixel = grid.Pixel(cv::Point2d(x - kMargin - 0.5, y - kMargin - 0.5));
      // A slanted grid can throw a corner very far off; the limit keeps the coordinates bounded
      // for the interpolation and for remap.
      corners(y, x) = cv::Point2d(std::clamp(pixel.x, -2e4, 2e4), std::clamp(pixel.y, -2e4, 2e4));
    }
  }
  for (int y = 0; y < map.rows; ++y) {
    const int row = y / kInkCell;
    const float down = (y % kInkCell + 0.5f) / kInkCell;
    for (int x = 0; x < map.cols; ++x) {
      const int column = x / kInkCell;
      const float across = (x % kInkCell + 0.5f) / kInkCell;
      const auto between = [&](int at) {
        return corners(at, column) * (1 - across) + corners(at, column + 1) * across;
      };
      map(y, x) = between(row) * (1 - down) + between(row + 1) * down;
    }
  }
  cv::Mat straight, paper, inside;
  // Repeating the border makes no false dark edge where the picture ends.
  cv::remap(grey, straight, map, cv::noArray(), cv::INTER_LINEAR, cv::BORDER_REPLICATE);
  straight.convertTo(light_, CV_32F);
  cv::GaussianBlur(light_, light_, {}, 0.03 * kInkCell);
  // Bare paper is never further away than a cell's middle.
  cv::morphologyEx(light_, paper, cv::MORPH_CLOSE, cv::Mat::ones(kInkCell + 1, kInkCell + 1, CV_8U));
  // The closing has wiped out whatever is darker and narrower than a cell, which leaves the local
  // brightness of the paper; the blur smooths its blocks.
  cv::blur(paper, paper, {kInkCell, kInkCell});
  // Relative to the paper near by, so that shadows do not count: a brightness of 50 on paper of
  // 200 gives 0.75.
  ink_ = 1 - light_ / paper;
  // A picture of ones, sampled with the default border of 0, marks which pixels came from inside;
  // outside there is no ink.
  cv::remap(cv::Mat_<uchar>(grey.size(), uchar{1}), inside, map, cv::noArray(), cv::INTER_NEAREST);
  ink_.setTo(0, inside == 0);
  std::vector<float> values(ink_.begin(), ink_.end());
  // The value that 99 of 100 pixels do not exceed becomes 1, so grey print reads like black. If it
  // is 0.6, an ink of 0.3 becomes 0.5. The least divisor of 0.15 keeps the noise of an empty page
  // from being blown up. A few pixels still end above 1.
  const auto darkest = values.begin() + values.size() * 99 / 100;
  std::ranges::nth_element(values, darkest);
  ink_ /= std::max(*darkest, 0.15f);
}

float PrintedPart::Ink(bool upright, float line, float along) const {
  // From lines to pixels, the reverse of the map in Straighten: the half cell is the offset of the
  // corners, the half pixel that of a pixel's centre.
  const float x = ((upright ? line : along) + kMargin + 0.5f) * kInkCell - 0.5f;
  const float y = ((upright ? along : line) + kMargin + 0.5f) * kInkCell - 0.5f;
  const int column = std::floor(x), row = std::floor(y);
  // One less than the size each way, since the interpolation also reads the next column and row.
  if (!cv::Rect(0, 0, ink_.cols - 1, ink_.rows - 1).contains({column, row})) return 0;
  const float across = x - column, down = y - row;
  return (ink_(row, column) * (1 - across) + ink_(row, column + 1) * across) * (1 - down) +
         (ink_(row + 1, column) * (1 - across) + ink_(row + 1, column + 1) * across) * down;
}

// How much darker a line is than the paper on both sides of it, and where it runs.
std::pair<float, float> PrintedPart::Ridge(bool upright, int line, float along) const {
  constexpr float kFurthest = 0.2f, kBeside = 0.16f;
  // Starts at height 0 and shift 0, which is the answer where nothing rises above its
  // surroundings.
  std::pair<float, float> best;
  for (float aside = -kFurthest; aside <= kFurthest; aside += 0.02f) {
    // The darker side counts, so the rim of a black area is no ridge: 0.8 between 0.1 and 0.7
    // gives only 0.1.
    const float height =
        Ink(upright, line + aside, along) -
        std::max(Ink(upright, line + aside - kBeside, along), Ink(upright, line + aside + kBeside, along));
    best = std::max(best, {height, aside});
  }
  return best;
}

void PrintedPart::Examine() {
  points_.clear();
  // The points must be complete before the segments, because Follow asks which ends are covered by
  // stones.
  for (int i = 0; i < kSide * kSide; ++i)
    points_.push_back(LookAt(cv::Point(i % kSide, i / kSide) - cv::Point(kMargin, kMargin)));
  for (bool upright : {false, true}) {
    segments_[upright].clear();
    for (int i = 0; i < kSide * kSide; ++i)
      segments_[upright].push_back(Follow(upright, i / kSide - kMargin, i % kSide - kMargin));
  }
}

PrintedPart::PointInk PrintedPart::LookAt(cv::Point point) const {
  constexpr int kWays = 24;
  constexpr float kFaintestRing = 0.13f, kDisc = 0.6f, kOutline = 0.12f;  // as wide as any
  const auto ink = [&](int way, float radius) {
    const double turn = way * 2 * CV_PI / kWays;
    return std::min(Ink(false, point.y + radius * std::sin(turn), point.x + radius * std::cos(turn)), 1.0f);
  };
  std::vector<float> inside, rim, edges;
  for (int way = 0; way < kWays; ++way) {
    // The ways are 15° apart. Those on an axis and next to one are skipped, which leaves 30°, 45°
    // and 60° in each quarter, twelve in all.
    if (way % 6 < 2 || way % 6 > 4) continue;  // where the board's lines run
    rim.push_back(0);
    for (float radius = 0.38f; radius < 0.55f; radius += 0.02f)
      rim.back() = std::max(rim.back(), ink(way, radius));
    // Walks inwards from 0.55 until the ink reaches half of this way's darkest, which is the outer
    // side of the outline.
    edges.push_back(0.55f);
    while (edges.back() > 0.38f && ink(way, edges.back()) < rim.back() / 2) edges.back() -= 0.01f;
  }
  // Between the number on a stone and its outline.
  const float edge = MedianOf(edges);
  for (int way = 0; way < kWays; ++way)
    inside.push_back((ink(way, edge - kOutline) + ink(way, edge - kOutline - 0.02f)) / 2);
  // A letter is dark here and there, a stone nearly all around.
  std::ranges::nth_element(rim, rim.begin() + 2);
  // The third faintest of the twelve: a ring is accepted only if at least ten ways are dark
  // enough. The disc is the median over all 24 ways, so a few strokes of a number do not turn it.
  const float ring = rim[2], disc = MedianOf(inside);
  // Certainty is 0.5 at a threshold and reaches 1 at 0.0625 away from it; a ring of 0.17 is 0.04
  // off and gives 0.82.
  const auto sure = [](float off) { return std::min(0.5f + 8 * std::abs(off), 1.0f); };
  if (ring < kFaintestRing) return {Stone::kNone, sure(ring - kFaintestRing)};
  // Both decisions must hold for a stone's colour, so the less certain one counts.
  return {disc > kDisc ? Stone::kBlack : Stone::kWhite,
          std::min(sure(ring - kFaintestRing), sure(disc - kDisc))};
}

PrintedPart::SegmentInk PrintedPart::Follow(bool upright, int line, int along) const {
  // The last point has no next one, and its segment stays unseen.
  if (along + 1 >= kSize + kMargin) return {};
  const bool before = Point(upright, line, along).stone != Stone::kNone,
             after = Point(upright, line, along + 1).stone != Stone::kNone;
  // Hidden lines count as drawn, or a row of touching stones would look like the end of the board.
  if (before && after) return {true, true, 0};
  std::vector<float> heights, shifts;
  for (auto [at, end] = Bare(before, after); at < end; at += 0.05f) {
    const auto [height, shift] = Ridge(upright, line, along + at);
    heights.push_back(height);
    shifts.push_back(shift);
  }
  const float usual = MedianOf(heights);
  // A break is a sample below 0.4 of the usual height. Up to two are forgiven; with more, the line
  // is seen but does not reach the next point.
  const auto gaps = std::ranges::count_if(heights, [=](float height) { return height < 0.4f * usual; });
  return {usual > kFaintestLine, usual > kFaintestLine && gaps < 3, MedianOf(shifts)};
}

std::optional<Grid> PrintedPart::Refitted(const Grid& grid) const {
  constexpr size_t kFewestCrossings = 8;
  std::vector<Sighting> sightings;
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      // Only where both lines are bare.
      if (Point(false, y, x).stone != Stone::kNone) continue;
      float shift[2] = {};
      int seen[2] = {};
      // The segments on both sides of the point, on the level line and on the upright one.
      for (int step : {-1, 0}) {
        for (const auto& [upright, segment] :
             {std::pair(false, Segment(false, y, x + step)), std::pair(true, Segment(true, x, y + step))}) {
          seen[upright] += segment.seen;
          // An unseen segment adds nothing to the sum or the count, so the average is over real
          // sightings.
          shift[upright] += segment.seen * segment.shift;
        }
      }
      if (!seen[0] || !seen[1]) continue;
      // An upright line is shifted sideways and a level one up or down, hence index 1 for x and
      // index 0 for y. Level segments off by 0.04 and 0.06 move the crossing by 0.05 of a cell.
      const cv::Point2d point(x, y), off(shift[1] / seen[1], shift[0] / seen[0]);
      sightings.push_back({point, grid.Pixel(point + off)});
    }
  }
  // Each sighting pairs a point with the pixel where its lines really cross; fewer than 8 are not
  // fitted at all.
  return sightings.size() < kFewestCrossings ? std::nullopt : Grid::Fit(kSize, sightings);
}

// The rows or columns that are drawn between the given ends, and are joined to each other: words may stand in
// the next row, and lines that run on may nearly reach it. The end of the paper can be longer than any line.
cv::Range PrintedPart::LinesSeen(bool upright, cv::Range along) const {
  std::vector<int> drawn(kSide), joined(kSide);  // the latter to the next line
  for (int line = 0; line < kSide; ++line) {
    for (int at = along.start; at < along.end; ++at) {
      // Counts pieces with both ends inside the range; the next line counts the crossing lines
      // that run through to the line after.
      drawn[line] += at + 1 < along.end && Segment(upright, line - kMargin, at).seen;
      joined[line] += Segment(!upright, at, line - kMargin).reaches;
    }
  }
  const auto strength = [&](int line) { return std::min(drawn[line], joined[line]); };
  // Grows from the strongest line in both directions, as long as the next one is drawn and joined
  // well enough. If the strongest has 18 pieces drawn, 7 are enough.
  int first = *std::ranges::max_element(std::views::iota(0, kSide), {}, strength), last = first;
  const int enough = drawn[first] / 3 + 1;
  while (first > 0 && std::min(drawn[first - 1], joined[first - 1]) >= enough) --first;
  while (last + 1 < kSide && std::min(drawn[last + 1], joined[last]) >= enough) ++last;
  // Back from indices to the board's lines, with the end excluded.
  return {first - kMargin, last + 1 - kMargin};
}

bool PrintedPart::HasWhiteThings(const cv::Rect& points) const {
  constexpr float kBrighter = 1.1f;
  const auto light = [this](cv::Point2f at) {
    const cv::Point pixel = (at + cv::Point2f(kMargin + 0.5f, kMargin + 0.5f)) * kInkCell;
    return light_(pixel);
  };
  // A printed white stone is as bright as its paper, while a real one outshines the board. Eight
  // places around the point are compared with the four cell middles by their medians: 200 against
  // 170 is over the limit of 187, and one such point is enough.
  for (int i = 0; i < points.area(); ++i) {
    const cv::Point2f point = points.tl() + cv::Point(i % points.width, i / points.width);
    std::vector<float> here, around;
    for (float x : {-1.0f, 1.0f}) {
      for (float y : {-1.0f, 1.0f}) {
        here.push_back(light(point + cv::Point2f(x, y) * 0.22f));
        here.push_back(light(point + cv::Point2f(x * 0.22f, y * 0.11f)));
        around.push_back(light(point + cv::Point2f(x, y) * 0.5f));
      }
    }
    if (MedianOf(here) > kBrighter * MedianOf(around)) return true;
  }
  return false;
}

// How far the lines across run on beyond a row or column, in cells.
float PrintedPart::Overhang(bool upright, int line, int outwards) const {
  constexpr float kStep = 0.02f, kFurthest = 0.8f;
  std::vector<float> lengths;
  const cv::Range across = Span(!upright);
  for (int at = across.start; at < across.end; ++at) {
    if (Point(upright, line, at).stone != Stone::kNone) continue;
    // `away` counts outwards from the row or column, so negative values lie inside the part, where
    // the line's usual height is taken.
    const auto height = [&](float away) { return Ridge(!upright, at, line + outwards * away).first; };
    const float usual =
        MedianOf({height(-0.25f), height(-0.3f), height(-0.35f), height(-0.4f), height(-0.45f)});
    if (usual < kFaintestLine) continue;
    // Each step adds its share of the usual height, at most a full step. A line that runs on
    // unbroken comes to nearly 0.8, one that stops at the edge to very little.
    lengths.push_back(0);
    for (float away = kStep; away < kFurthest; away += kStep)
      lengths.back() += kStep * std::min(height(away) / usual, 1.0f);
  }
  return MedianOf(lengths);
}

float PrintedPart::LineWidth(bool upright, int line) const {
  constexpr float kStep = 0.02f;
  std::vector<float> widths;
  const cv::Range along = Span(!upright);
  for (int at = along.start; at < along.end - 1; ++at) {
    const bool before = Point(upright, line, at).stone != Stone::kNone,
               after = Point(upright, line, at + 1).stone != Stone::kNone;
    // Follow also calls a piece between two stones seen, though none of it is visible, so that
    // case is left out here.
    if (!Segment(upright, line, at).seen || (before && after)) continue;
    for (auto [place, end] = Bare(before, after); place < end; place += 0.1f) {
      widths.push_back(0);
      // Ink summed across the line gives its width in cells: full black over 0.05 of a cell adds
      // up to about 0.05, and blurring hardly changes the sum.
      for (float aside = -0.2f; aside <= 0.2f; aside += kStep)
        widths.back() += kStep * Ink(upright, line + aside, at + place);
    }
  }
  // Place divides by this and takes a logarithm, so it must not be 0.
  return std::max(MedianOf(widths), 0.01f);
}

// Where the first column or row belongs.
std::optional<int> PrintedPart::Place(bool upright) const {
  constexpr float kRunsOn = 0.08f;
  const cv::Range span = Span(upright);
  // Not negative, since Read calls this only for a clear part, which has at most kSize lines each
  // way. If kSize is 19 and 10 lines are seen, room is 9 and the answer is 0, 4 or 9.
  const int room = kSize - span.size();
  if (room == 0) return 0;
  const float before = Overhang(upright, span.start, -1), after = Overhang(upright, span.end - 1, 1);
  if (std::min(before, after) > kRunsOn) return room / 2;  // a side of the board
  // Books draw its edge thicker than the other lines, most of them.
  const float thicker = std::log(LineWidth(upright, span.start) / LineWidth(upright, span.end - 1));
  // Positive speaks for the first line as the edge: lines run on further past the last one, or the
  // first is thicker. Overhangs of 0.02 before and 0.12 after with equal widths give 1, hence
  // place 0. The overhang can weigh twice as much as the thickness.
  const float first_is_edge =
      std::clamp((after - before) / 0.1f, -2.0f, 2.0f) + std::clamp(thicker / 0.3f, -1.0f, 1.0f);
  // Too close to call, and then Read gives no answer rather than a guessed place.
  if (std::abs(first_is_edge) < 0.5f) return std::nullopt;
  return first_is_edge > 0 ? 0 : room;
}

std::optional<Reading> PrintedPart::Read() const {
  if (!is_clear_) return std::nullopt;
  const auto left = Place(true), top = Place(false);
  if (!left || !top) return std::nullopt;
  // Points outside the printed part stay empty with a certainty of 1; only the seen ones are
  // overwritten.
  Reading reading{Position(kSize), std::vector<float>(kSize * kSize, 1)};
  for (int y = 0; y < seen_.height; ++y) {
    for (int x = 0; x < seen_.width; ++x) {
      // Point takes the row first when `upright` is false, while Position::at takes the column
      // first.
      const PointInk& point = Point(false, seen_.y + y, seen_.x + x);
      reading.position.at(*left + x, *top + y) = point.stone;
      reading.certainty[(*top + y) * kSize + *left + x] = point.certainty;
    }
  }
  return reading;
}

}  // namespace board_reader
