#include "platform/board_reader/models.h"

#include <algorithm>
#include <opencv2/imgproc.hpp>

namespace board_reader::classifier {

cv::Mat Straighten(const cv::Mat& picture, int count,
                   const std::function<cv::Point2d(cv::Point2d)>& pixel_of) {
  // Sampled twice as finely and then halved, or thin lines would fall between the samples. The map is worked
  // out at one knot for each cell and interpolated.
  constexpr int kFine = 2 * kCell, kKnotsBefore = 3;
  const int knots = count + 2 * kKnotsBefore;
  cv::Mat_<cv::Point2f> coarse(knots, knots);
  for (int y = 0; y < knots; ++y) {
    for (int x = 0; x < knots; ++x) {
      const cv::Point2d pixel = pixel_of(cv::Point2d(x - kKnotsBefore, y - kKnotsBefore));
      coarse(y, x) = cv::Point2d(std::clamp(pixel.x, -2e4, 2e4), std::clamp(pixel.y, -2e4, 2e4));
    }
  }
  cv::Mat map, fine, straight;
  cv::resize(coarse, map, {}, kFine, kFine, cv::INTER_LINEAR);
  const int first = kKnotsBefore * kFine + kFine / 2 - kField;
  const int side = kField + (count - 1) * kCell;
  cv::remap(picture, fine, map(cv::Rect(first, first, 2 * side, 2 * side)), cv::noArray(), cv::INTER_LINEAR,
            cv::BORDER_CONSTANT, kBeyondPicture);
  cv::resize(fine, straight, {side, side}, 0, 0, cv::INTER_AREA);
  return straight;
}

}  // namespace board_reader::classifier
