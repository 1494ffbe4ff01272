#pragma once

#include <functional>
#include <opencv2/core.hpp>

#include "platform/board_reader/network.h"

// The reader's two networks: their shapes, and what their inputs and answers mean. The trainer shares this.
namespace board_reader {

// What the networks see beyond the picture's border.
inline const cv::Scalar kBeyondPicture = cv::Scalar::all(110);

// The spotter looks at a picture as it is and marks what may be a point of a board: a crossing or a stone.
namespace spotter {
inline constexpr Network::Layer kLayers[] = {{4, 2, 16}, {4, 2, 32}, {3, 1, 32}, {3, 1, 32},
                                             {3, 1, 32}, {3, 1, 32}, {1, 1, 16}};
// The cells that it knows, in pixels.
inline constexpr double kSmallestCell = 10, kLargestCell = 28;
// A logit, and the way to the point in strides.
enum Channel { kIsPoint, kShiftX, kShiftY };
}  // namespace spotter

// The classifier looks at a straightened board and gives one answer for each point.
namespace classifier {
inline constexpr Network::Layer kLayers[] = {{4, 2, 16}, {4, 2, 32}, {3, 1, 32}, {4, 2, 48},
                                             {4, 2, 64}, {3, 1, 64}, {1, 1, 64}, {1, 1, 16}};
inline constexpr int kCell = 16, kField = 86;
// Three logits in the order of Stone, two of their own, and the way to the true crossing in kShiftUnit cells.
enum Channel { kEmpty, kBlack, kWhite, kOnBoard, kCovered, kShiftX, kShiftY };
inline constexpr float kShiftUnit = 0.25f;

// The picture from which the classifier answers for points (0, 0) to (count - 1, count - 1); `pixel_of` says
// where a point lies in `picture`, whose cells should not be much over 2 · kCell pixels.
cv::Mat Straighten(const cv::Mat& picture, int count,
                   const std::function<cv::Point2d(cv::Point2d)>& pixel_of);
}  // namespace classifier

struct Models {
  Network spotter{spotter::kLayers};
  Network classifier{classifier::kLayers};
};

}  // namespace board_reader
