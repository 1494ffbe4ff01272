/*
 * Reads labelled photographs from disk and makes randomly altered copies of them. A photograph
 * enters the map only when its picture decodes and its truth parses in full; otherwise it is
 * passed over without a message. Vary moves the board's corners, warps the picture to match,
 * relights it and sends it through JPEG. It gives back pixels alone, without the new places of the
 * corners.
 */
#include "platform/board_reader/tools/photographs.h"

#include <QBuffer>
#include <QFile>
#include <fstream>
#include <numeric>
#include <opencv2/imgproc.hpp>
#include <optional>

#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/lessons.h"

namespace board_reader {
namespace {

std::optional<LabelledPicture> LoadPhotograph(std::filesystem::path file) {
  const cv::Mat picture = LoadPicture(file);
  // replace_extension changes `file` itself, so the picture has to be loaded first; the by-value
  // parameter keeps the caller's path as it was.
  std::ifstream truth(file.replace_extension(".txt"));
  int size = 0;
  Corners corners;
  truth >> size;
  for (cv::Point2d& corner : corners) truth >> corner.x >> corner.y;
  // One check after all the reads is enough, because a stream that has failed once stays failed.
  if (picture.empty() || !truth || size < 2 || size > 19) return std::nullopt;
  const auto grid = Grid::FromCorners(size, corners);
  if (!grid) return std::nullopt;
  LabelledPicture photograph{picture, Position(size), *grid, {}, std::vector<float>(size * size)};
  for (Stone& stone : photograph.position.stones) {
    char digit = 0;
    if (!(truth >> digit) || digit < '0' || digit > '2') return std::nullopt;
    stone = static_cast<Stone>(digit - '0');
  }
  return photograph;
}

}  // namespace

cv::Mat LoadPicture(const std::filesystem::path& file) {
  QFile source(file);
  return source.open(QIODevice::ReadOnly) ? ToMat(DecodePicture(source)) : cv::Mat();
}

std::map<std::string, LabelledPicture> LoadPhotographs(const std::filesystem::path& folder) {
  std::map<std::string, LabelledPicture> photographs;
  std::error_code missing;
  for (const auto& entry : std::filesystem::directory_iterator(folder, missing)) {
    if (entry.path().extension() != ".jpg") continue;
    if (const auto photograph = LoadPhotograph(entry.path())) photographs[entry.path().stem()] = *photograph;
  }
  return photographs;
}

cv::Mat Vary(const LabelledPicture& photograph, Dice& dice) {
  const float cell = photograph.grid.cell(), side = cell * photograph.grid.size();
  // The vector holds scale and rotation together: with 0.1 and 0.8 drawn it is (0.8, 0.08), which
  // shrinks to about 0.8 and turns by about 6 degrees.
  const cv::Point2d turn = cv::Point2d(1, dice.Normal(0.1)) * dice.Scale(0.6, 1);
  const cv::Matx22d turned(turn.x, -turn.y, turn.y, turn.x);
  std::vector<cv::Point2f> from, to;
  for (const cv::Point2d& corner : photograph.grid.corners()) {
    from.push_back(corner);
    to.push_back(cv::Point2f(turned * corner) + dice.Offset(0.03 * side * turn.x));
  }
  const auto margin = [&]() -> int { return cell * turn.x * dice.Scale(0.5, 5); };
  const cv::Rect bounds = cv::boundingRect(to);
  const cv::Rect frame(bounds.tl() - cv::Point{margin(), margin()},
                       bounds.br() + cv::Point{margin(), margin()});
  // The warp's output starts at pixel (0, 0), so the target corners are moved to count from the
  // frame's left-top.
  for (cv::Point2f& corner : to) corner -= cv::Point2f(frame.tl());
  cv::Mat picture;
  cv::warpPerspective(photograph.picture, picture, cv::getPerspectiveTransform(from, to), frame.size(),
                      cv::INTER_LINEAR, cv::BORDER_CONSTANT, cv::Scalar::all(dice.Between(0, 255)));
  cv::Mat light;
  // The three channels share one noise field, so this step changes brightness and not hue.
  cv::merge(std::vector<cv::Mat>(3, dice.Noise(picture.size(), 3, 3) * 0.12 + 0.95), light);
  cv::multiply(picture, light, picture, 1, CV_8U);
  Relight(picture, dice);
  QBuffer file;
  ToImage(picture).save(&file, "JPEG", dice.Between(40, 90));
  return ToMat(QImage::fromData(file.data()));
}

int CountErrors(const Position& read, const Position& truth) {
  // Adds 1 for each point that differs; `truth` must have at least as many stones as `read`.
  return std::inner_product(read.stones.begin(), read.stones.end(), truth.stones.begin(), 0, std::plus(),
                            std::not_equal_to());
}

}  // namespace board_reader
