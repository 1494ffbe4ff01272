/*
 * Turns labelled pictures into lessons for the two networks. Each lesson cuts out a randomly
 * turned piece and relights it, and its `mark` compares the network's answers with the truth,
 * returning the mean loss and writing the slopes. The truth is worked out with the same geometry
 * that cut the picture, so the two must be changed together. Marks left out on purpose, such as a
 * stone under a hand, leave their slopes as they came.
 */
#include "platform/board_reader/tools/lessons.h"

#include <algorithm>
#include <cmath>
#include <opencv2/imgproc.hpp>

#include "platform/board_reader/models.h"

namespace board_reader {
namespace {

// One of the eight ways to lay a square down.
cv::Matx22d AnyTurn(Dice& dice) {
  const double x = dice.Chance(0.5) ? 1 : -1, y = dice.Chance(0.5) ? 1 : -1;
  return dice.Chance(0.5) ? cv::Matx22d(x, 0, 0, y) : cv::Matx22d(0, x, y, 0);
}

// Each returns its loss and writes its slope.
double MarkLogit(float logit, float truth, float weight, float& slope) {
  // `truth` may lie between 0 and 1. This form of the loss never takes the exponent of a large
  // number: logit 0 with truth 1 costs 0.69 and has a slope of -0.5, logit 100 costs nothing.
  slope = weight * (Sigmoid(logit) - truth);
  return weight * (std::max(logit, 0.0f) - logit * truth + std::log1p(std::exp(-std::abs(logit))));
}

double MarkShift(const float* answer, cv::Point2d truth, float weight, float* slope) {
  const cv::Point2d miss = cv::Point2d(answer[0], answer[1]) - truth;
  // Nearly square for small misses and straight for large ones, so the slope never exceeds
  // `weight`. A miss of (1.2, 0) gives 1.3 here, a loss of 0.8 and a slope of 0.92.
  const double softened = std::sqrt(miss.dot(miss) + 0.25);
  slope[0] = weight * miss.x / softened;
  slope[1] = weight * miss.y / softened;
  return weight * (softened - 0.5);
}

double MarkStone(const float* logits, Stone truth, float weight, float* slope) {
  // Taking off the largest logit prevents overflow; it is added back in the loss. Three equal
  // logits cost log 3 = 1.1, with slopes of -0.67 for the truth and 0.33 for the others.
  const float most = *std::max_element(logits, logits + 3);
  float sum = 0;
  for (int i = 0; i < 3; ++i) sum += std::exp(logits[i] - most);
  for (int i = 0; i < 3; ++i)
    slope[i] = weight * (std::exp(logits[i] - most) / sum - (i == static_cast<int>(truth)));
  return weight * (std::log(sum) + most - logits[static_cast<int>(truth)]);
}

}  // namespace

void Relight(cv::Mat& picture, Dice& dice) {
  const float colourful = dice.Chance(0.04) ? 0 : dice.Scale(0.6, 1.4);
  // Each row of the matrix sums to 1, so greys stay as they are; 0 makes everything grey and more
  // than 1 strengthens the colours.
  cv::transform(picture, picture, cv::Matx33f::eye() * colourful + cv::Matx33f::all((1 - colourful) / 3));
  const cv::Vec3f gain = dice.Tint(0.07) * dice.Scale(0.6, 1.25);
  const float gamma = dice.Scale(0.7, 1.45), haze = dice.Chance(0.3) ? dice.Between(-0.08, 0.18) : 0;
  cv::Mat_<cv::Vec3b> table(1, 256);
  for (int value = 0; value < 256; ++value) {
    // Haze lifts the dark end only: at 0.1, black becomes 25.5 and white stays 255, before the
    // gain. Values outside 0 to 255 are clipped.
    table(value) = gain * (255 * (haze + (1 - haze) * std::pow(value / 255.0f, gamma)));
  }
  cv::LUT(picture, table, picture);
}

Lesson SpotterLesson(const Network& network, const LabelledPicture& source, Dice& dice) {
  constexpr int kAnswers = 32;
  constexpr double kPeakWidth = 0.6;  // strides
  // Just large enough for 32 answers each way: the first needs a whole field, each further one a
  // stride more.
  const int stride = network.stride(), side = network.field() + (kAnswers - 1) * stride;
  // Brings a cell to a random size within the spotter's range.
  const double scale = dice.Scale(spotter::kSmallestCell, spotter::kLargestCell) / source.grid.cell();
  const cv::Point2d middle = dice.Within(source.picture.size()), heading = dice.Direction();
  cv::Matx22d turn = AnyTurn(dice) * scale;
  if (dice.Chance(0.25)) turn = turn * cv::Matx22d(heading.x, -heading.y, heading.y, heading.x);
  // Carries the chosen middle to the centre of the lesson.
  const cv::Point2d shift = cv::Point2d(side, side) / 2 - turn * middle;

  Lesson lesson;
  cv::Mat fine;
  // Drawn at double size and then averaged, so that shrinking leaves no jagged lines. Lesson pixel
  // p covers fine pixels 2p and 2p + 1, whose middle is 2p + 0.5 = 2 (p + 0.25).
  cv::warpAffine(
      source.picture, fine,
      cv::Matx23d(turn(0, 0), turn(0, 1), shift.x + 0.25, turn(1, 0), turn(1, 1), shift.y + 0.25) * 2,
      {2 * side, 2 * side}, cv::INTER_LINEAR, cv::BORDER_CONSTANT, kBeyondPicture);
  cv::resize(fine, lesson.picture, {side, side}, 0, 0, cv::INTER_AREA);
  Relight(lesson.picture, dice);

  // The starting distance is so long that its peak is practically 0, which means no point here.
  cv::Mat_<cv::Point2d> way(kAnswers, kAnswers, cv::Point2d(9, 9));  // to the nearest point, in strides
  // The middle of the first answer's field, in pixels of the lesson.
  const double first = (network.field() - 1) / 2.0;
  for (size_t i = 0; i < source.marks.size(); ++i) {
    if (source.cover[i] > 0.6 || IsOutOfSight(source.marks[i], source.grid.cell(), source.picture.size()))
      continue;
    const cv::Point2d at = (turn * cv::Point2d(source.marks[i]) + shift - cv::Point2d(first, first)) / stride;
    // Answers further away than this would have a peak below 0.001 anyway.
    const cv::Rect near =
        cv::Rect(cv::Point(at) - cv::Point(2, 2), cv::Size(5, 5)) & cv::Rect({}, way.size());
    for (int y = near.y; y < near.br().y; ++y) {
      for (int x = near.x; x < near.br().x; ++x) {
        if (const cv::Point2d to = at - cv::Point2d(x, y); cv::norm(to) < cv::norm(way(y, x))) way(y, x) = to;
      }
    }
  }
  lesson.mark = [way](const cv::Mat& answers, cv::Mat& slopes) {
    double loss = 0;
    for (int y = 0; y < kAnswers; ++y) {
      for (int x = 0; x < kAnswers; ++x) {
        const float* answer = answers.ptr<float>(y, x);
        float* slope = slopes.ptr<float>(y, x);
        // 1 on the point itself, 0.61 at 0.6 strides and 0.25 at one stride.
        const float peak = std::exp(-way(y, x).dot(way(y, x)) / (2 * kPeakWidth * kPeakWidth));
        loss += MarkLogit(answer[spotter::kIsPoint], peak, 1, slope[spotter::kIsPoint]);
        // The shift is only asked for within about 1.08 strides, and counts less the further the
        // point is.
        if (peak > 0.2)
          loss += MarkShift(answer + spotter::kShiftX, way(y, x), 0.3 * peak, slope + spotter::kShiftX);
      }
    }
    return loss / way.total();
  };
  return lesson;
}

Lesson ClassifierLesson(const Network&, const LabelledPicture& source, Dice& dice) {
  using namespace classifier;
  constexpr int kAnswers = 10;
  const int size = source.position.size;
  const double half = (kAnswers - 1) / 2.0;
  const cv::Point2d middle(half, half);
  // Up to two lines beyond the board can be seen: on 19 lines, the first of the ten lies between
  // -2 and 11.
  const auto start = [&] { return dice.Below(std::max(size - kAnswers, 0) + 5) - 2 + half; };
  const cv::Point2d centre{start(), start()};
  // The reader's grid is never exact, least of all on its first look.
  const bool rough = dice.Chance(0.25);
  const float skew = rough ? 0.018 : 0.006;
  const cv::Matx22d turn = AnyTurn(dice);
  // The picture is cut with `seen` and `slip`, the truth is looked up with the exact `turn`; the
  // difference is what the shift has to teach.
  const cv::Matx22d seen =
      turn + cv::Matx22d(dice.Normal(skew), dice.Normal(skew), dice.Normal(skew), dice.Normal(skew));
  const cv::Point2d slip = dice.Offset(rough ? 0.16 : 0.045);

  Lesson lesson;
  // Survey straightens its pictures with the same function, so the network meets the same kind of
  // picture in use.
  lesson.picture = Straighten(source.picture, kAnswers, [&](cv::Point2d point) {
    return source.grid.Pixel(centre + slip + seen * (point - middle));
  });
  Relight(lesson.picture, dice);
  // Position and cover are copied, so the lesson doesn't need `source` to live on.
  lesson.mark = [=, position = source.position, cover = source.cover](const cv::Mat& answers,
                                                                      cv::Mat& slopes) {
    double loss = 0;
    for (int y = 0; y < kAnswers; ++y) {
      for (int x = 0; x < kAnswers; ++x) {
        const float* answer = answers.ptr<float>(y, x);
        float* slope = slopes.ptr<float>(y, x);
        const cv::Point2d from_middle = cv::Point2d(x, y) - middle;
        // The halves in `centre` and `from_middle` add up to whole numbers, so this is an exact
        // point.
        const cv::Point point = centre + turn * from_middle;
        const bool on_board = point.inside({0, 0, size, size});
        const float covered = on_board ? cover[point.y * size + point.x] : 0;
        // Above a cover of 0.5 only `kCovered` is asked for; from 0.3 to 0.5 the point counts as
        // covered but its stone is still asked for.
        if (covered < 0.5) loss += MarkLogit(answer[kOnBoard], on_board, 0.4, slope[kOnBoard]);
        if (!on_board) continue;
        loss += MarkLogit(answer[kCovered], covered > 0.3, 0.3, slope[kCovered]);
        if (covered > 0.5) continue;
        // Finds where the true crossing appears in the lesson by undoing the cut. With no turn or
        // skew and a slip of (0.1, 0), it appears at (-0.1, 0) from the answer's place.
        const cv::Point2d way = seen.inv() * (turn * from_middle - slip) - from_middle;
        loss += MarkShift(answer + kShiftX, way / kShiftUnit, 0.2, slope + kShiftX);
        loss += MarkStone(answer + kEmpty, position.at(point.x, point.y), rough ? 0.7 : 2, slope + kEmpty);
      }
    }
    return loss / (kAnswers * kAnswers);
  };
  return lesson;
}

}  // namespace board_reader
