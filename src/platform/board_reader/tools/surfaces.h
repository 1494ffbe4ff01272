#pragma once

#include <opencv2/core.hpp>

#include "platform/board_reader/tools/dice.h"

// The flat things of a drawn scene, in colours from 0 to 1.
namespace board_reader {

using Canvas = cv::Mat_<cv::Vec3f>;

// A board seen from straight above, without stones.
struct BoardFace {
  static constexpr int kCell = 28;
  cv::Point2f PixelOf(cv::Point2f point) const { return origin + point * kCell; }

  Canvas canvas;
  cv::Point2f origin;  // of the left-top crossing
  cv::Vec3f colour;
};

BoardFace PaintBoardFace(int size, bool harsh, Dice& dice);
// A table with things on it that are no board.
Canvas PaintTable(cv::Size size, const cv::Vec3f& board_colour, Dice& dice);

// Moves `canvas` towards `colour` where the mask (0 to 255) says so.
void Blend(Canvas& canvas, const cv::Mat_<uchar>& mask, const cv::Vec3f& colour, float strength);
// Multiplies by 1 + strength · amount.
void Shade(Canvas& canvas, const cv::Mat_<float>& amount, float strength);
// With smooth edges, between pixels too.
void Disc(cv::Mat_<uchar>& mask, cv::Point2f middle, float radius);
void Stroke(cv::Mat_<uchar>& mask, cv::Point2f from, cv::Point2f to, float width);

}  // namespace board_reader
