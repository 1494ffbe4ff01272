/*
 * Draws a part of a board as a printed page and, if asked, makes it look photographed. Sheet
 * paints in cells of the board, which Pixel turns into places on a large page: lines first, then
 * stones over them, then words. Print shrinks that page before the photograph's blur and noise are
 * added, and puts the grey bands on last, so they stay even. All random values come from one Dice,
 * so adding or moving a draw changes the ones after it.
 */
#include "platform/board_reader/tools/diagram.h"

#include <QBuffer>
#include <algorithm>
#include <opencv2/imgproc.hpp>
#include <string>
#include <vector>

#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/dice.h"
#include "platform/board_reader/tools/lessons.h"

namespace board_reader {
namespace {

// A sheet of paper, measured in cells of the board.
class Sheet {
 public:
  Sheet(const Diagram& diagram, Dice& dice) : diagram_(diagram), dice_(dice) {
    const auto margin = [&] { return dice.Between(0.9, 2.6); };
    const cv::Point2f before(margin(), margin()), after(margin(), margin());
    // Puts the part's first line one margin in: with a part from column 10 and a margin of 1.5,
    // the origin is -8.5 and column 10 lands at 1.5 cells, pixel 120.
    origin_ = before - cv::Point2f(diagram.part.tl());
    // Nine lines span only eight cells, hence the 1 taken off.
    const cv::Point2f size = cv::Point2f(diagram.part.size()) + before + after - cv::Point2f(1, 1);
    page_ = cv::Mat(size.y * kCell, size.x * kCell, CV_8UC3, paper_);
  }

  void DrawLines() {
    const cv::Rect& part = diagram_.part;
    const int last = diagram_.position.size - 1;
    const float width = dice_.Between(0.025, 0.06);
    // Without line ends only its width tells the board's edge from the cut.
    const float edge = width * dice_.Between(diagram_.line_ends < 0.1 ? 1.8 : 1, 3);
    // Gives where lines start and stop. At the board's edge they stop on the last line, at a cut
    // they run on by `line_ends`: for columns 10 to 18 and ends of 0.5, from 9.5 to 18.
    const auto reach = [&](int first, int end) {
      return cv::Point2f(first == 0 ? 0 : first - diagram_.line_ends,
                         end > last ? last : end - 1 + diagram_.line_ends);
    };
    // `across` bounds the rows and `down` the columns; each is used for the lines of the other
    // direction.
    const cv::Point2f across = reach(part.x, part.br().x), down = reach(part.y, part.br().y);
    for (int x = part.x; x < part.br().x; ++x)
      Line(cv::Point2f(x, down.x), cv::Point2f(x, down.y), x == 0 || x == last ? edge : width);
    for (int y = part.y; y < part.br().y; ++y)
      Line(cv::Point2f(across.x, y), cv::Point2f(across.y, y), y == 0 || y == last ? edge : width);
    const float star = dice_.Between(0.07, 0.13);
    for (int x : {3, 9, 15}) {
      for (int y : {3, 9, 15}) {
        if (part.contains({x, y})) Disc(cv::Point(x, y), star, ink_);
      }
    }
  }

  // The radius stays below half a cell, so neighbours hardly touch. Numbers follow the reading
  // order of the points, not an order of play.
  void DrawStones() {
    const float radius = dice_.Between(0.4, 0.495), outline = dice_.Between(0.03, 0.075);
    int number = 0;
    for (int y = diagram_.part.y; y < diagram_.part.br().y; ++y) {
      for (int x = diagram_.part.x; x < diagram_.part.br().x; ++x) {
        const Stone stone = diagram_.position.at(x, y);
        const cv::Point at(x, y);
        if (stone != Stone::kNone) {
          Disc(at, radius, ink_);
          // A smaller disc of paper on the ink leaves the ring that makes a white stone.
          if (stone == Stone::kWhite) Disc(at, radius - outline, paper_);
          if (diagram_.annotated && dice_.Chance(0.4))
            Write(std::to_string(++number), at, 0.5, stone == Stone::kWhite ? ink_ : paper_);
        } else if (diagram_.annotated && dice_.Chance(0.05)) {
          // Clears the crossing so that the letter can be read; for Truth the point is still
          // empty.
          Disc(at, dice_.Between(0.25, 0.4), paper_);
          Write(std::string(1, 'A' + dice_.Below(8)), at, 0.5, ink_);
        }
      }
    }
  }

  // Below, above and beside the board.
  void DrawWords() {
    // Keeps the words a quarter cell beyond the line ends, and at least 0.75 from the outer lines,
    // past the stones' rims.
    const float clear = std::max(diagram_.line_ends + 0.25f, 0.75f), height = dice_.Between(0.45, 0.8);
    // br() is one past the last line, hence the -1: with a last column of 18 and `clear` 0.75,
    // `end.x` is 19 - 0.25 = 18.75.
    const cv::Point2f first = cv::Point2f(diagram_.part.tl()) - cv::Point2f(clear, clear),
                      end = cv::Point2f(diagram_.part.br()) + cv::Point2f(clear - 1, clear - 1);
    if (dice_.Chance(0.8))
      WriteRow({first.x + dice_.Between(0, 4), end.y + height / 2}, height, 3 + dice_.Below(9));
    if (dice_.Chance(0.5))
      WriteRow({first.x + dice_.Between(0, 4), first.y - height / 2}, height, 2 + dice_.Below(9));
    if (!dice_.Chance(0.5)) return;
    // Rows of twelve letters fill the side from top to bottom; what runs off the page is clipped.
    for (float y = first.y; y < end.y; y += 1.4f * height) WriteRow({end.x + height / 2, y}, height, 12);
  }

  const cv::Mat& page() const { return page_; }

 private:
  static constexpr int kCell = 80;

  cv::Point2f Pixel(cv::Point2f point) const { return (point + origin_) * kCell; }
  void Line(cv::Point2f from, cv::Point2f to, float width) {
    // The thinnest line, 0.025 cells, is still 2 pixels wide; OpenCV refuses a thickness of 0.
    cv::line(page_, Pixel(from), Pixel(to), ink_, cvRound(width * kCell), cv::LINE_AA);
  }
  void Disc(cv::Point2f at, float radius, const cv::Scalar& colour) {
    cv::circle(page_, Pixel(at), cvRound(radius * kCell), colour, cv::FILLED, cv::LINE_AA);
  }
  void Write(const std::string& text, cv::Point2f middle, float height, const cv::Scalar& colour) {
    // Longer texts are set smaller to fit on a stone: at height 0.5, which is 40 pixels, the scale
    // is 1.82 for one character and 1.54 for two.
    const double scale = height * kCell / (text.size() > 1 ? 26 : 22);
    const int weight = cvRound(height * kCell / 9);
    const cv::Size size = cv::getTextSize(text, cv::FONT_HERSHEY_SIMPLEX, scale, weight, nullptr);
    // putText wants the lower left corner, and y grows downwards, so it goes half the width left
    // and half the height down.
    const cv::Point corner = Pixel(middle) + cv::Point2f(-size.width, size.height) / 2;
    cv::putText(page_, text, corner, cv::FONT_HERSHEY_SIMPLEX, scale, colour, weight, cv::LINE_AA);
  }
  void WriteRow(cv::Point2f at, float height, int letters) {
    for (; letters > 0; --letters, at.x += 1.1f * height) {
      // Several letters on top of each other pass for a Chinese character.
      for (int layer = 0; layer < 3; ++layer)
        Write(std::string(1, 'A' + dice_.Below(26)), at + dice_.Offset(0.04), 0.8f * height, ink_);
    }
  }

  // Both are only referred to and must outlive the sheet.
  const Diagram& diagram_;
  Dice& dice_;
  const cv::Scalar paper_ = cv::Scalar::all(255), ink_ = cv::Scalar::all(20);
  cv::Point2f origin_;
  cv::Mat page_;
};

cv::Mat PhotographPage(const cv::Mat& page, Dice& dice) {
  const cv::Point2f far(page.cols, page.rows), middle = far / 2;
  const float slip = 0.03f * std::max(far.x, far.y), turn = dice.Normal(0.05);
  const std::vector<cv::Point2f> from{{0, 0}, {far.x, 0}, far, {0, far.y}};
  std::vector<cv::Point2f> to;
  for (const cv::Point2f& corner : from) {
    const cv::Point2f away = corner - middle;
    // Moving each corner at right angles to its way from the middle is a turn by a small angle:
    // (300, 200) with 0.05 moves by (-10, 15). The separate offsets then make the perspective.
    to.push_back(corner + cv::Point2f(-away.y, away.x) * turn + dice.Offset(slip));
  }
  cv::Mat picture, light;
  cv::warpPerspective(page, picture, cv::getPerspectiveTransform(from, to), page.size(), cv::INTER_LINEAR,
                      cv::BORDER_REPLICATE);
  // One noise for all three channels dims the page in soft patches without tinting it.
  cv::merge(std::vector<cv::Mat>(3, dice.Noise(picture.size(), 2, 2) * 0.12 + 0.88), light);
  // The two pictures differ in type, so OpenCV needs to be told the type of the result.
  cv::multiply(picture, light, picture, 1, CV_8U);
  Relight(picture, dice);
  cv::GaussianBlur(picture, picture, {}, dice.Scale(0.4, 1.8));
  // The noise comes after the blur, which would otherwise smooth it away.
  cv::Mat noise(picture.size(), CV_8SC3);
  const int loudness = dice.Scale(1, 12);
  // The upper bound is exclusive; the 1 keeps the noise even around 0.
  dice.generator().fill(noise, cv::RNG::UNIFORM, -loudness, loudness + 1);
  cv::add(picture, noise, picture, cv::noArray(), CV_8U);
  QBuffer file;
  // Going through a JPEG file leaves the traces of its compression in the picture.
  ToImage(picture).save(&file, "JPEG", dice.Between(50, 90));
  return ToMat(QImage::fromData(file.data()));
}

cv::Mat Squared(const cv::Mat& picture) {
  const int side = std::max(picture.rows, picture.cols);
  cv::Mat square(side, side, picture.type(), cv::Scalar::all(128));
  // A picture of 600 by 400 gets bands of 100 above and below; a square one gets none.
  picture.copyTo(square({{(side - picture.cols) / 2, (side - picture.rows) / 2}, picture.size()}));
  return square;
}

}  // namespace

Position Diagram::Truth() const {
  // Stones keep their coordinates on the whole board, wherever the part lies.
  Position shown(position.size);
  for (int y = part.y; y < part.br().y; ++y) {
    for (int x = part.x; x < part.br().x; ++x) shown.at(x, y) = position.at(x, y);
  }
  return shown;
}

cv::Mat Print(const Diagram& diagram) {
  constexpr double kLongestSide = 600;
  Dice dice(diagram.look);
  Sheet sheet(diagram, dice);
  sheet.DrawLines();
  sheet.DrawStones();
  if (diagram.annotated) sheet.DrawWords();
  cv::Mat picture;
  // A page 21.5 cells long has 1720 pixels and is shrunk to 600, about 28 for a cell.
  const double scale = kLongestSide / std::max(sheet.page().rows, sheet.page().cols);
  cv::resize(sheet.page(), picture, {}, scale, scale, cv::INTER_AREA);
  if (diagram.photographed) picture = PhotographPage(picture, dice);
  return diagram.squared ? Squared(picture) : picture;
}

}  // namespace board_reader
