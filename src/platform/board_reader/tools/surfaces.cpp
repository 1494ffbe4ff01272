/*
 * Paints the flat surfaces of a scene, the board's face and the table, and provides the mask tools
 * that other drawing code shares. Shapes are first drawn as coverage from 0 to 255 into a mask,
 * and Blend then moves the canvas towards a colour by that coverage. PaintBoardFace works in
 * layers: wood and grain, lines, lettering, then wear over all of them. Strokes keep the larger
 * coverage, so a mask has to be cleared before it serves for another layer.
 */
#include "platform/board_reader/tools/surfaces.h"

#include <algorithm>
#include <opencv2/imgproc.hpp>
#include <string>

namespace board_reader {
namespace {

constexpr int kFaceCell = BoardFace::kCell;

cv::Scalar AsScalar(const cv::Vec3f& colour) {
  return {colour[0], colour[1], colour[2]};
}

// For float images OpenCV takes the hue in degrees from 0 to 360 and the other two from 0 to 1.
cv::Vec3f FromHue(float hue, float saturation, float value) {
  Canvas pixel(1, 1, cv::Vec3f(hue, saturation, value));
  cv::cvtColor(pixel, pixel, cv::COLOR_HSV2RGB);
  return pixel(0, 0);
}

cv::Vec3f AnyColour(Dice& dice) {
  return FromHue(dice.Chance(0.5) ? dice.Between(10, 50) : dice.Between(0, 360), dice.Scale(0.04, 0.9),
                 dice.Between(0.04, 1));
}

// An ordinary board always gets the first range of colours, as its `kind` is 0. For harsh ones the
// limits are cumulative, leaving widths of 0.45, 0.15, 0.15, 0.15 and 0.10.
cv::Vec3f BoardColour(bool harsh, Dice& dice) {
  const float kind = harsh ? dice.Between(0, 1) : 0;
  if (kind < 0.45) return FromHue(dice.Between(26, 54), dice.Between(0.3, 0.85), dice.Between(0.6, 0.95));
  if (kind < 0.60) return FromHue(dice.Between(20, 60), dice.Between(0.1, 0.35), dice.Between(0.6, 0.95));
  if (kind < 0.75) return FromHue(dice.Between(8, 38), dice.Between(0.4, 0.9), dice.Between(0.28, 0.7));
  if (kind < 0.90) return FromHue(dice.Between(0, 360), dice.Between(0, 0.1), dice.Between(0.55, 0.95));
  return FromHue(dice.Between(0, 360), dice.Between(0.15, 0.85), dice.Between(0.35, 0.9));
}

void AddGrain(Canvas& canvas, float strength, Dice& dice) {
  const cv::Size size = canvas.size();
  const int fine = dice.Scale(25, 300), along = dice.Scale(2, 24);
  // Many waves one way and few the other stretch the noise into fibres, upright or level.
  cv::Mat_<float> grain = dice.Chance(0.5) ? dice.Noise(size, fine, along) : dice.Noise(size, along, fine);
  if (dice.Chance(0.3)) {  // glued from strips
    cv::Mat_<float> strips;
    // A single row of noise enlarged without interpolation gives upright strips with hard edges.
    cv::resize(dice.Noise({static_cast<int>(dice.Scale(3, 50)), 1}, 50, 1), strips, size, 0, 0,
               cv::INTER_NEAREST);
    grain += strips;
  }
  const int blotches = dice.Scale(3, 120);
  cv::scaleAdd(dice.Noise(size, blotches, blotches), dice.Between(0, 0.7), grain, grain);
  // Blue varies at least as much as green, and red the least, so the grain shifts the hue as well.
  // The change is in proportion to the pixel's own colour, so dark wood gets a fainter grain.
  const cv::Vec3f depth = cv::Vec3f(0.8, 1, dice.Between(1, 1.7)) * strength;
  for (int y = 0; y < size.height; ++y) {
    for (int x = 0; x < size.width; ++x) canvas(y, x) += canvas(y, x).mul(depth) * grain(y, x);
  }
}

void Scribble(cv::Mat_<uchar>& mask, int count, float step, float width, Dice& dice) {
  for (int i = 0; i < count; ++i) {
    cv::Point2f at = dice.Within(mask.size()), heading = dice.Direction() * step;
    for (int part = dice.Below(5); part >= 0; --part) {
      Stroke(mask, at, at + heading, width * dice.Between(0.4, 1));
      at += heading;
      // Bending the heading a little after each part makes a crooked line instead of unrelated
      // strokes.
      heading += dice.Offset(step / 3);
    }
  }
}

void DrawLines(cv::Mat_<uchar>& ink, const BoardFace& face, int size, bool harsh, Dice& dice) {
  const float last = size - 1;
  const float width = kFaceCell * (harsh ? dice.Scale(0.02, 0.11) : dice.Between(0.04, 0.07));
  const float outer = dice.Chance(0.4) ? std::min(width * dice.Between(1.3, 3.5), 0.2f * kFaceCell) : width;
  // Draws the upright and the level line with the same index, each lengthened by `beyond` at both
  // ends.
  const auto line = [&](float at, float beyond, float thickness) {
    Stroke(ink, face.PixelOf({at, -beyond}), face.PixelOf({at, last + beyond}), thickness);
    Stroke(ink, face.PixelOf({-beyond, at}), face.PixelOf({last + beyond, at}), thickness);
  };
  for (int i = 0; i < size; ++i)
    line(i, 0, i == 0 || i == size - 1 ? outer : width * dice.Between(0.85, 1.15));
  if (dice.Chance(0.2)) {  // a frame around the grid
    const float gap = dice.Scale(0.12, harsh ? 1.1 : 0.4), thickness = kFaceCell * dice.Scale(0.03, 0.2);
    // Lines at -gap and last + gap, both lengthened by the gap, meet at the corners and close the
    // frame.
    line(-gap, gap, thickness);
    line(last + gap, gap, thickness);
  }
  const float star = kFaceCell * dice.Between(0.06, harsh ? 0.19 : 0.12);
  // The outer star points lie on the third line of small boards and the fourth of others: 2, 4 and
  // 6 on 9 lines; 3, 9 and 15 on 19.
  const float first = size < 13 ? 2 : 3;
  for (float x : {first, last / 2, last - first}) {
    for (float y : {first, last / 2, last - first}) Disc(ink, face.PixelOf({x, y}), star);
  }
}

void DrawLettering(cv::Mat_<uchar>& ink, const BoardFace& face, int size, Dice& dice) {
  const float gap = dice.Between(0.45, 0.95), scale = dice.Between(0.3, 0.65);
  // `sides` has a bit for each entry of `places`: 5, for example, sets bits 0 and 2 and letters
  // the edges above and to the left.
  const int weight = 1 + dice.Below(2), sides = dice.Below(16);
  const bool coordinates = dice.Chance(0.6);
  for (int i = 0; i < size; ++i) {
    const float at = i, far = size - 1 + gap;
    const cv::Point2f places[] = {{at, -gap}, {at, far}, {-gap, at}, {far, at}};
    for (int side = 0; side < 4; ++side) {
      if (!(sides >> side & 1) || (!coordinates && dice.Chance(0.3))) continue;
      // Several letters on top of each other pass for a Chinese character.
      for (int layer = coordinates ? 1 : 3; layer > 0; --layer) {
        const std::string text =
            coordinates && side > 1 ? std::to_string(i + 1) : std::string(1, 'A' + dice.Below(26));
        // putText starts at the text's left-bottom corner, so it is moved left by 10 for each
        // character and down by 10, times the scale, which roughly centres it on its place.
        const cv::Point2f corner = face.PixelOf(places[side]) + cv::Point2f(-10.0f * text.size(), 10) * scale;
        cv::putText(ink, text, corner + dice.Offset(coordinates ? 0 : 2.5), cv::FONT_HERSHEY_SIMPLEX, scale,
                    255, weight, cv::LINE_AA);
      }
    }
  }
}

void AddWear(BoardFace& face, int size, Dice& dice) {
  cv::Mat_<uchar> mask(face.canvas.size(), 0);
  if (dice.Chance(0.25)) {  // the hinge of a folding board
    const float at = (size - 1) / 2.0f + (dice.Chance(0.6) ? dice.Normal(0.04) : dice.Normal(2));
    const bool upright = dice.Chance(0.5);
    const auto end = [&](float along) {
      return face.PixelOf(upright ? cv::Point2f(at, along) : cv::Point2f(along, at));
    };
    // Both ends lie well outside the grid, so the hinge runs across the board; Stroke clips what
    // falls off the canvas.
    Stroke(mask, end(-3), end(size + 2), kFaceCell * dice.Scale(0.04, 0.28));
    Blend(face.canvas, mask, cv::Vec3f::all(dice.Chance(0.8) ? 0.05 : 0.9), dice.Between(0.4, 1));
  }
  if (dice.Chance(0.25)) {  // creases and scratches
    // The hinge may still be in the mask and would be blended a second time in this colour.
    mask = 0;
    Scribble(mask, dice.Scale(5, 150), kFaceCell * dice.Scale(0.2, 1.5), dice.Scale(1, 5), dice);
    Blend(face.canvas, mask, cv::Vec3f::all(dice.Chance(0.7) ? 1 : 0.1), dice.Between(0.1, 0.6));
  }
  if (dice.Chance(0.25)) {  // stains, knots and prints
    mask = 0;
    for (int i = dice.Scale(2, 30); i > 0; --i)
      Disc(mask, dice.Within(mask.size()), kFaceCell * dice.Scale(0.05, 0.8));
    cv::GaussianBlur(mask, mask, {}, dice.Scale(0.7, 4));
    Blend(face.canvas, mask, AnyColour(dice), dice.Between(0.1, 0.45));
  }
}

}  // namespace

// Coverage and strength multiply: a mask of 128 at strength 0.5 moves the pixel about a quarter of
// the way to the colour, while 255 at 1 replaces it. The mask must be at least as large as the
// canvas.
void Blend(Canvas& canvas, const cv::Mat_<uchar>& mask, const cv::Vec3f& colour, float strength) {
  for (int y = 0; y < canvas.rows; ++y) {
    for (int x = 0; x < canvas.cols; ++x) {
      if (mask(y, x)) canvas(y, x) += (colour - canvas(y, x)) * (mask(y, x) * strength / 255);
    }
  }
}

// The amount is relative: 0 leaves a pixel as it is and -1 at full strength makes it black.
void Shade(Canvas& canvas, const cv::Mat_<float>& amount, float strength) {
  for (int y = 0; y < canvas.rows; ++y) {
    for (int x = 0; x < canvas.cols; ++x) canvas(y, x) *= 1 + strength * amount(y, x);
  }
}

// A stroke without length is a disc, because strokes have round ends.
void Disc(cv::Mat_<uchar>& mask, cv::Point2f middle, float radius) {
  Stroke(mask, middle, middle, 2 * radius);
}

void Stroke(cv::Mat_<uchar>& mask, cv::Point2f from, cv::Point2f to, float width) {
  const int reach = width / 2 + 2;
  // Only the box around both ends, widened by the stroke, is visited, and it is clipped to the
  // mask, so the ends may lie outside.
  const cv::Rect area = (cv::Rect(cv::Point(from), cv::Point(to)) - cv::Point(reach, reach) +
                         cv::Size(2 * reach + 1, 2 * reach + 1)) &
                        cv::Rect({}, mask.size());
  const cv::Point2f along = to - from;
  // The small addend avoids dividing by zero when both ends are the same, as in Disc.
  const float inverse_length = 1 / (along.dot(along) + 1e-6f), darkest = std::min(width, 1.0f);
  for (int y = area.y; y < area.br().y; ++y) {
    for (int x = area.x; x < area.br().x; ++x) {
      cv::Point2f away = cv::Point2f(x, y) - from;
      // Subtracts the nearest point of the segment, which leaves the distance to it; the clamp is
      // what rounds the ends.
      away -= along * std::clamp(away.dot(along) * inverse_length, 0.0f, 1.0f);
      // At width 4 a pixel 2 away from the line is half covered and one 3 away not at all. Lines
      // thinner than a pixel are capped at their width, so 0.4 gives a faint line and not a full
      // one.
      const float covered = std::clamp(width / 2 + 0.5f - std::sqrt(away.dot(away)), 0.0f, darkest);
      mask(y, x) = std::max<int>(mask(y, x), covered * 255);
    }
  }
}

BoardFace PaintBoardFace(int size, bool harsh, Dice& dice) {
  BoardFace face;
  const float margin = dice.Scale(0.45, 1.5);
  face.origin = cv::Point2f(margin, margin * (dice.Chance(0.25) ? dice.Between(1, 2) : 1)) * kFaceCell;
  face.colour = BoardColour(harsh, dice);
  // Adding the origin once more past the last crossing gives the far sides the same margins as the
  // near ones.
  const cv::Point far = face.PixelOf(cv::Point2f(size - 1, size - 1)) + face.origin;
  face.canvas = Canvas(far.y, far.x, face.colour);
  AddGrain(face.canvas, dice.Scale(0.006, harsh ? 0.1 : 0.04), dice);

  cv::Mat_<uchar> ink(face.canvas.size(), 0);
  DrawLines(ink, face, size, harsh, dice);
  if (harsh && dice.Chance(0.2)) {  // rubbed off in places
    const int waves = dice.Scale(3, 40);
    // The factor is cut at 1, so the noise can only fade lines, never strengthen them.
    cv::multiply(ink, cv::min(dice.Noise(ink.size(), waves, waves) * 0.3 + 0.8, 1), ink, 1, CV_8U);
  }
  cv::Vec3f ink_colour = face.colour * dice.Between(0, 0.25);
  if (harsh && dice.Chance(0.12)) ink_colour = AnyColour(dice) * 0.5;
  // Light ink is kept for boards whose green is below 0.45, where it stands out.
  if (harsh && face.colour[1] < 0.45 && dice.Chance(0.2)) ink_colour = dice.Tint(0.1) * 0.85;
  Blend(face.canvas, ink, ink_colour, harsh && dice.Chance(0.35) ? dice.Between(0.3, 0.8) : 0.95);
  if (dice.Chance(0.45)) {
    // The lines are on the canvas already; left in the mask, they would be blended again with the
    // lettering.
    ink = 0;
    DrawLettering(ink, face, size, dice);
    Blend(face.canvas, ink, dice.Chance(0.7) ? ink_colour : AnyColour(dice), 0.9);
  }
  if (harsh) AddWear(face, size, dice);
  return face;
}

Canvas PaintTable(cv::Size size, const cv::Vec3f& board_colour, Dice& dice) {
  // Painted at half size and enlarged at the end, so steps, widths and axes below count double in
  // the finished picture, and the table looks softer than the board.
  Canvas table(size / 2, dice.Chance(0.2) ? board_colour * dice.Between(0.6, 1.1) : AnyColour(dice));
  if (dice.Chance(0.3)) {  // boards, tiles or a pattern on the cloth
    const float step = dice.Scale(4, 70);
    const cv::Scalar colour = AsScalar(AnyColour(dice));
    cv::Point2f along = dice.Direction();
    // Only steps wider than 22 may get a second set of lines, which `along = across` turns by a
    // right angle to make tiles.
    for (int directions = step > 22 ? 1 + dice.Below(2) : 1; directions > 0; --directions) {
      const cv::Point2f across(-along.y, along.x);
      const int width = 1 + step * dice.Scale(0.01, 0.5);
      for (float at = -size.width; at < size.width; at += step) {
        cv::line(table, across * at - along * 2000, across * at + along * 2000, colour, width);
      }
      along = across;
    }
  }
  for (int i = dice.Below(25); i > 0; --i) {
    const cv::Point at = dice.Within(table.size());
    const cv::Scalar colour = AsScalar(AnyColour(dice));
    const cv::Size axes(dice.Scale(3, 60), dice.Scale(3, 60));
    switch (dice.Below(4)) {
      case 0:
        cv::ellipse(table, at, axes, dice.Between(0, 180), 0, 360, colour, dice.Chance(0.7) ? cv::FILLED : 2);
        break;
      case 1:
        cv::rectangle(table, cv::Rect(at, axes), colour, cv::FILLED);
        break;
      case 2:
        cv::line(table, at, dice.Within(table.size()), colour, dice.Scale(1, 20));
        break;
      default:
        cv::putText(table, std::to_string(dice.Seed()), at, dice.Below(4), dice.Scale(0.25, 1), colour);
    }
  }
  // The grain goes over the pattern and the objects too, and before the enlarging, which softens
  // it as well.
  AddGrain(table, dice.Scale(0.01, 0.2), dice);
  cv::resize(table, table, size);
  return table;
}

}  // namespace board_reader
