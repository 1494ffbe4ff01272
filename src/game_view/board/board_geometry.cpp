/*
 * Lays out a board in whole screen pixels and converts between its points and positions in the
 * item. The constructor fixes all lengths, and dividing by the ratio turns them back into
 * device-independent pixels.
 */
#include "game_view/board/board_geometry.h"

#include <algorithm>
#include <cmath>

// The wood beyond the outer lines, in cells: room for half a stone and its shadow, and for the labels.
static constexpr double kRim = 0.6, kLabelledRim = 1.0;

BoardGeometry::BoardGeometry(const Layout& layout)
    : lines_(std::clamp(layout.lines, 2, 19)), ratio_(layout.ratio) {
  const auto pixels = [this](double length) { return static_cast<int>(std::lround(length * ratio_)); };
  const int width = pixels(layout.area.width()), height = pixels(layout.area.height());
  side_ = static_cast<int>(std::min(width, height) * layout.scale);
  left_ = (width - side_) / 2;
  top_ = (height - side_) / 2;
  const double rim = layout.coordinates ? kLabelledRim : kRim;
  // Rounded down so that the grid fits. With 720 pixels, 19 lines and no labels, 720 / 19.2 = 37.5
  // gives 37, and origin_ is (720 - 666) / 2 = 27.
  cell_ = std::max(1, static_cast<int>(side_ / (lines_ - 1 + 2 * rim)));
  origin_ = (side_ - cell_ * (lines_ - 1)) / 2;
}

QPointF BoardGeometry::PositionOf(int x, int y) const {
  // The middle of a line that is one pixel wide.
  return QPointF(left_ + PixelLine(x) + 0.5, top_ + PixelLine(y) + 0.5) / ratio_;
}

std::optional<QPoint> BoardGeometry::PointAt(const QPointF& position, int extraRows) const {
  const QPointF cells = (position - PositionOf(0, 0)) / Cell();
  // Uses floor because a cast rounds towards zero: -0.7 cells must become -1, outside, and not 0.
  const QPoint point(static_cast<int>(std::floor(cells.x() + 0.5)),
                     static_cast<int>(std::floor(cells.y() + 0.5)));
  const bool inside =
      point.x() >= 0 && point.x() < lines_ && point.y() >= 0 && point.y() < lines_ + extraRows;
  return inside ? std::optional(point) : std::nullopt;
}

std::vector<QPoint> BoardGeometry::StarPoints(int lines) {
  if (lines < 7) return {};
  const int near = lines < 13 ? 2 : 3, far = lines - 1 - near, middle = lines / 2;
  std::vector<QPoint> points = {{near, near}, {far, near}, {near, far}, {far, far}};
  if (lines % 2) points.push_back({middle, middle});
  if (lines == 19)
    points.insert(points.end(), {{middle, near}, {middle, far}, {near, middle}, {far, middle}});
  return points;
}
