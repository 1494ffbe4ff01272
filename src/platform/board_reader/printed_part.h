#pragma once

#include <opencv2/core.hpp>
#include <optional>
#include <vector>

#include "platform/board_reader/board_reader.h"

namespace board_reader {

// A part of a board as books print problems. On paper a white stone, a letter's background and the page
// beside the board look all the same, so only ink counts: a line, a ring or a disc. Most lines run on a
// little beyond the last point that is shown, which tells a cut from the board's edge.
class PrintedPart {
 public:
  // `rough` is a grid of 19 lines that lies around the part.
  PrintedPart(const cv::Mat& picture, const Grid& rough);

  // False for a real board, whose white stones are brighter than its wood.
  bool IsPrint() const { return is_print_; }
  // Nothing when hardly a line is seen, or no edge of the board can be told from a cut.
  std::optional<Reading> Read() const;

 private:
  static constexpr int kSize = 19, kMargin = 2, kSide = kSize + 2 * kMargin;

  struct PointInk {
    Stone stone = Stone::kNone;
    float certainty = 1;
  };
  // The piece of line between a point and the next one.
  struct SegmentInk {
    bool seen = false;     // or hidden by two stones
    bool reaches = false;  // all the way
    float shift = 0;       // of the line from the grid's, in cells
  };

  // Rows and columns are measured by the same code: `line` is the row or column, `along` the place on it.
  const PointInk& Point(bool upright, int line, int along) const {
    return upright ? points_[Index(along, line)] : points_[Index(line, along)];
  }
  const SegmentInk& Segment(bool upright, int line, int along) const {
    return segments_[upright][Index(line, along)];
  }
  static int Index(int row, int column) { return (row + kMargin) * kSide + column + kMargin; }
  cv::Range Span(bool upright) const {
    return upright ? cv::Range(seen_.x, seen_.br().x) : cv::Range(seen_.y, seen_.br().y);
  }
  float Ink(bool upright, float line, float along) const;
  std::pair<float, float> Ridge(bool upright, int line, float along) const;

  void Straighten(const cv::Mat& grey, const Grid& grid);
  void Examine();
  PointInk LookAt(cv::Point point) const;
  SegmentInk Follow(bool upright, int line, int along) const;
  std::optional<Grid> Refitted(const Grid& grid) const;
  cv::Range LinesSeen(bool upright, cv::Range along) const;
  bool HasWhiteThings(const cv::Rect& points) const;

  float Overhang(bool upright, int line, int outwards) const;
  float LineWidth(bool upright, int line) const;
  std::optional<int> Place(bool upright) const;

  cv::Mat_<float> light_, ink_;  // of the straightened picture; ink from 0 to about 1
  std::vector<PointInk> points_;
  std::vector<SegmentInk> segments_[2];
  cv::Rect seen_;  // the points whose lines are seen
  bool is_clear_ = false, is_print_ = false;
};

}  // namespace board_reader
