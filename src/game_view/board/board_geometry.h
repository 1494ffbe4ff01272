#pragma once

#include <QPoint>
#include <QPointF>
#include <QRectF>

#include <optional>
#include <vector>

// Where the lines and points of a drawn board lie. Lines stand on whole pixels of the screen and all have the
// same distance, so that every line and stone is equally sharp.
class BoardGeometry {
 public:
  struct Layout {
    int lines = 19;
    QSizeF area = {720, 720};  // the item's size, in device-independent pixels, as all below
    double ratio = 1;          // pixels of the screen in one of them
    bool coordinates = false;  // leaves room for the labels
    double scale = 1;          // the part of the area that the board takes
  };

  BoardGeometry() : BoardGeometry(Layout()) {}
  explicit BoardGeometry(const Layout& layout);

  int Lines() const { return lines_; }
  double Ratio() const { return ratio_; }
  double Cell() const { return cell_ / ratio_; }  // from line to line; also a stone's diameter
  double GridSize() const { return cell_ * (lines_ - 1) / ratio_; }
  QRectF Wood() const { return {left_ / ratio_, top_ / ratio_, side_ / ratio_, side_ / ratio_}; }
  QPointF PositionOf(int x, int y) const;
  // The point whose square, one cell wide, holds the position; extraRows go on below the board.
  std::optional<QPoint> PointAt(const QPointF& position, int extraRows = 0) const;

  // The same in pixels of the screen: of the wood's corner, and of the first point counted from there.
  int PixelCell() const { return cell_; }
  int PixelSide() const { return side_; }
  int PixelLeft() const { return left_; }
  int PixelTop() const { return top_; }
  int PixelOrigin() const { return origin_; }
  int PixelLine(int index) const { return origin_ + index * cell_; }

  bool operator==(const BoardGeometry&) const = default;

  static std::vector<QPoint> StarPoints(int lines);

 private:
  int lines_;
  double ratio_;
  int cell_, side_, left_, top_, origin_;
};
