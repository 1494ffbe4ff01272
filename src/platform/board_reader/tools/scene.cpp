/*
 * Paints an artificial photograph of a board together with its truth, and invents positions to put
 * on it. Paint chooses camera, stones and lamps, casts shadows on the flat board face, projects
 * that face over a table, and ray-casts the stones from far to near. Glare, clutter, a hand,
 * uneven light and the camera's own blur and noise follow in that order, each working on what is
 * already there. The random draws are made in a fixed sequence from the scene's look, so adding,
 * removing or reordering a draw changes the pictures that come after it. What may differ between
 * two frames of one film, the hand's shape and the noise, comes from a second source.
 */
#include "platform/board_reader/tools/scene.h"

#include <algorithm>
#include <cmath>
#include <opencv2/imgproc.hpp>
#include <string>

#include "platform/board_reader/tools/dice.h"
#include "platform/board_reader/tools/surfaces.h"

namespace board_reader {
namespace {

// Space is measured in cells: x and y as on the board, z upwards.
struct Camera {
  // Perspective projection: the third component is the depth in front of the eye, by which the
  // other two are divided, so a place must lie in front of the camera.
  cv::Point2f Pixel(const cv::Vec3f& place) const {
    const cv::Vec3f seen = lens * (place - eye);
    return {seen[0] / seen[2], seen[1] / seen[2]};
  }
  // The same projection as Pixel for places with z = 0: the matrix takes (x, y, 1) to (x, y, 0) -
  // eye before the lens is applied. It has to be asked for again if the eye or the lens changes.
  cv::Matx33d BoardMap() const { return lens * cv::Matx33f(1, 0, -eye[0], 0, 1, -eye[1], 0, 0, -eye[2]); }

  cv::Vec3f eye;
  cv::Matx33f lens;
  cv::Size size;
};

// The camera looks at the middle of the board. Its focus grows with its distance, so the cell size
// stays near scene.cell there and the distance only decides how strong the perspective is: on 19
// lines at distance 36 with cell 28 the focus is 1008, and 1008 / 36 gives 28 pixels again.
Camera PlaceCamera(const Scene& scene, Dice& dice) {
  const float last = scene.position.size - 1;
  const float tilt = dice.Between(0, scene.harsh && dice.Chance(0.45) ? 1.0 : 0.5);
  const float side = dice.Normal(scene.harsh && dice.Chance(0.25) ? 0.6 : 0.06);
  // `back` points from the board to the eye. With no tilt and no turn it is (0, 0, 1), `right` is
  // (1, 0, 0) and `down` is (0, 1, 0), so rows run down the picture as they do on the board.
  const cv::Vec3f back(std::sin(tilt) * std::sin(side), std::sin(tilt) * std::cos(side), std::cos(tilt));
  const cv::Vec3f right(std::cos(side), -std::sin(side), 0), down = back.cross(right);
  const float distance = last * dice.Scale(scene.harsh ? 1.1 : 1.6, 3.5);
  const float focus = distance * scene.cell, stretch = scene.harsh ? dice.Scale(0.85, 1.18) : 1;
  Camera camera;
  camera.eye = cv::Vec3f(last / 2, last / 2, 0) + back * distance;
  camera.lens =
      cv::Matx33f::diag({focus * stretch, focus / stretch, 1}) *
      cv::Matx33f(right[0], right[1], right[2], down[0], down[1], down[2], -back[0], -back[1], -back[2]);
  std::vector<cv::Point2f> corners;
  for (float x : {0.0f, last}) {
    for (float y : {0.0f, last}) corners.push_back(camera.Pixel({x, y, 0}));
  }
  const cv::Rect bounds = cv::boundingRect(corners);
  const bool tight = scene.harsh && dice.Chance(0.35);
  const auto margin = [&]() -> int {
    if (!tight) return scene.cell * dice.Between(1.5, 3.5);
    // A negative margin cuts into the grid, so a tight crop can lose outer lines.
    return scene.cell * dice.Between(dice.Chance(0.25) ? -1.6 : -0.2, 1.2);
  };
  const cv::Point before{margin(), margin()}, after{margin(), margin()};
  // Shifts all pixels so that the corner crossings' bounds begin at `before`. Multiplying from the
  // left does this after the projection but before the division by depth.
  camera.lens = cv::Matx33f(1, 0, before.x - bounds.x, 0, 1, before.y - bounds.y, 0, 0, 1) * camera.lens;
  camera.size = bounds.size() + cv::Size(before + after);
  // Moving the eye one way looks like moving the board the other way: with the eye at 9 and a
  // nudge of 0.1, a crossing at 3 appears where 3.1 was. It comes after the framing, so the frame
  // stays still and the board moves within it.
  camera.eye -= cv::Vec3f(scene.nudge.x, scene.nudge.y, 0);
  return camera;
}

struct Lamp {
  cv::Vec3f direction;
  float strength;
};

struct Material {
  cv::Vec3f colour;
  float ambient;    // the share of its colour that needs no lamp
  float highlight;  // how bright a lamp's reflection is
  float polish;     // and how small
  float sheen;      // the room's reflection, towards the rim
};

// Lengths are in cells; `scatter` is how far stones lie off their points and `variety` how much
// they differ in shade and size.
struct StoneSet {
  float radius, half_height, centre_height, scatter, variety;
  float flat;  // the share of the stones whose top is flat: magnetic ones, or one-sided ones upside down
  bool outlined;
  Material black, white;
};

StoneSet ChooseStones(bool harsh, Dice& dice) {
  StoneSet set;
  set.radius = harsh && dice.Chance(0.25) ? dice.Between(0.34, 0.46) : dice.Between(0.44, 0.51);
  const bool lens_shaped = dice.Chance(0.5);
  set.half_height = lens_shaped ? dice.Between(0.13, 0.24) : dice.Between(0.15, 0.33);
  // A lens-shaped stone touches the board with its lowest point. The other kind has its centre
  // just above the board, and DrawStone leaves out the part that would be below the surface.
  set.centre_height = lens_shaped ? set.half_height : 0.06;
  set.scatter = dice.Between(0.02, harsh ? 0.13 : 0.06);
  set.variety = dice.Scale(0.01, harsh ? 0.09 : 0.03);
  set.flat = dice.Chance(0.1) ? 1 : harsh && dice.Chance(0.25) ? dice.Scale(0.02, 0.3) : 0;
  set.outlined = harsh && set.flat == 1 && dice.Chance(0.3);
  const float polish = dice.Scale(5, 300);
  // Duller stones get weaker highlights: a polish of 6 gives a factor of 0.2, raised to 0.45, and
  // one of 300 gives 10, cut to 2.
  const float highlight = dice.Scale(0.05, harsh ? 1 : 0.4) * std::clamp(polish / 30, 0.45f, 2.0f);
  set.black = {dice.Tint(0.14) * dice.Scale(0.02, harsh ? 0.24 : 0.15), 0.6, highlight, polish,
               dice.Scale(0.02, 0.3)};
  cv::Vec3f white = dice.Tint(0.025) * dice.Between(harsh ? 0.66 : 0.85, 1.05);
  // Less blue makes the white stones yellowish.
  if (dice.Chance(0.3)) white[2] *= dice.Between(harsh ? 0.72 : 0.88, 1);
  set.white = {white, dice.Between(0.45, 0.92), highlight * dice.Between(0.1, 0.6), polish,
               dice.Between(-0.3, 0.05)};
  return set;
}

struct PlacedStone {
  cv::Vec3f centre;
  float radius;
  bool flat;
  Material material;
};

PlacedStone PlaceStone(const StoneSet& set, Stone stone, cv::Point2f at, Dice& dice) {
  Material material = stone == Stone::kBlack ? set.black : set.white;
  material.colour = material.colour.mul(dice.Tint(set.variety / 2)) * (1 + dice.Normal(set.variety));
  material.highlight *= dice.Between(0.6, 1.3);
  const bool flat = dice.Chance(set.flat);
  if (flat) {  // it mirrors the ceiling evenly, and a lamp all over if at all
    // Only in a mixed set are flat stones lightened; when the whole set is flat, the set's colour
    // already stands for them.
    material.colour += cv::Vec3f::all(set.flat < 1 ? dice.Scale(0.02, 0.22) : 0);
    material.highlight = std::min(material.highlight, 0.3f);
  }
  return {{at.x, at.y, set.centre_height},
          set.radius * (1 + dice.Normal(set.variety / 3 + 0.01)),
          flat,
          material};
}

// Expects unit vectors. The lamps' light is divided by what a level surface would get, so a level
// spot shows the material's own colour before the shine is added, however many lamps there are.
// `ambient` is the part that doesn't depend on the normal.
cv::Vec3f StoneColour(const Material& material, const cv::Vec3f& normal, const cv::Vec3f& to_eye,
                      const std::vector<Lamp>& lamps) {
  const float facing = std::clamp(normal.dot(to_eye), 0.0f, 1.0f);
  const cv::Vec3f mirrored = normal * (2 * facing) - to_eye;
  // `facing` falls to 0 at the rim, where the sheen is strongest; a negative sheen darkens the rim
  // instead.
  float lit = 0, all = 0, shine = material.sheen * (1 - facing);
  for (const Lamp& lamp : lamps) {
    lit += lamp.strength * std::max(normal.dot(lamp.direction), 0.0f);
    all += lamp.strength * lamp.direction[2];
    // The highlight is brightest where the mirrored view meets the lamp and fades with the angle,
    // faster for a higher polish. Below -6 it would add less than 0.3 percent of its peak, so the
    // exponential is skipped.
    const float falloff = material.polish * 0.5f * (mirrored.dot(lamp.direction) - 1);
    if (falloff > -6) shine += material.highlight * lamp.strength * std::exp(falloff);
  }
  return material.colour * (material.ambient + (1 - material.ambient) * lit / all) + cv::Vec3f::all(shine);
}

// Casts a ray through every pixel near the stone, which is an ellipsoid. `bare` loses what the stone hides.
void DrawStone(Canvas& canvas, cv::Mat_<float>& bare, const Camera& camera, const StoneSet& set,
               const PlacedStone& stone, const std::vector<Lamp>& lamps) {
  const cv::Point2f middle = camera.Pixel(stone.centre);
  // The radius in pixels is measured along both board axes and the larger taken, since a low
  // camera or a stretched lens shortens one of them.
  const float radius =
      std::max(cv::norm(camera.Pixel(stone.centre + cv::Vec3f(stone.radius, 0, 0)) - middle),
               cv::norm(camera.Pixel(stone.centre + cv::Vec3f(0, stone.radius, 0)) - middle));
  // Written as a negation so that NaN, for which every comparison is false, returns here as well.
  if (!(radius < 100)) return;
  const int reach = radius * 1.35f + 2;
  const cv::Rect area =
      cv::Rect(cv::Point(middle) - cv::Point(reach, reach), cv::Size(2 * reach, 2 * reach)) &
      cv::Rect({}, canvas.size());
  const cv::Vec3f squeeze(1 / stone.radius, 1 / stone.radius, 1 / set.half_height);
  // Dividing each axis by the stone's half extent turns the ellipsoid into a unit sphere around
  // the origin. The eye and the rays are brought into that space, while `to_eye` stays in the real
  // one for the shading.
  const cv::Vec3f eye = (camera.eye - stone.centre).mul(squeeze),
                  to_eye = cv::normalize(camera.eye - stone.centre);
  // The inverse lens turns a pixel into a direction from the eye, which is then squeezed like the
  // stone.
  const cv::Matx33f rays = cv::Matx33f::diag(squeeze) * camera.lens.inv();
  for (int y = area.y; y < area.br().y; ++y) {
    for (int x = area.x; x < area.br().x; ++x) {
      const cv::Vec3f ray = cv::normalize(rays * cv::Vec3f(x, y, 1));
      // The ray's closest point to the sphere's centre; the ray hits when its distance, `miss`, is
      // below 1.
      const cv::Vec3f nearest = eye - ray * eye.dot(ray);
      const float miss = std::sqrt(nearest.dot(nearest));
      // Softens the rim over about a pixel: with a radius of 14, a ray that just grazes the stone
      // covers 0.5, and one with a miss of 1.04 gives -0.06 and is skipped.
      const float covered = std::min((1 - miss) * radius + 0.5f, 1.0f);
      if (covered <= 0) continue;
      // Goes back from the closest point towards the eye by half the chord, to the near side of
      // the stone. Rays in the soft rim may miss slightly, and max keeps the root from being taken
      // of a negative number.
      const cv::Vec3f hit = nearest - ray * std::sqrt(std::max(1 - miss * miss, 0.0f));
      if (hit[2] * set.half_height + stone.centre[2] < 0) continue;
      // An ellipsoid's normal is the hit point squeezed a second time. It isn't of unit length,
      // hence the normalising below.
      cv::Vec3f normal = hit.mul(squeeze);
      // Above 0.55 of the half height the normal is bent upright, so the top is shaded as if level
      // while the outline stays the same.
      if (stone.flat && hit[2] > 0.55f) normal[2] *= 8;
      cv::Vec3f colour = StoneColour(stone.material, cv::normalize(normal), to_eye, lamps);
      if (set.outlined && miss > 0.9f) colour *= 0.25f;
      canvas(y, x) += (colour - canvas(y, x)) * covered;
      // What stays visible is multiplied for each stone: two that each cover half a pixel leave
      // 0.25 of the board bare.
      bare(y, x) *= 1 - covered;
    }
  }
}

// Each vector has height 1 before it is normalised, so lamps are always above the board;
// CastShadows and StoneColour divide by that height. The first lamp has the full strength of 1.
std::vector<Lamp> ChooseLamps(Dice& dice) {
  std::vector<Lamp> lamps;
  for (int i = dice.Scale(1, 6); i > 0; --i) {
    const cv::Point2f aside = dice.Direction() * dice.Scale(0.15, 2);
    lamps.push_back(
        {cv::normalize(cv::Vec3f(aside.x, aside.y, 1)), lamps.empty() ? 1 : dice.Between(0.3, 1)});
  }
  return lamps;
}

// Works on the flat face and so has to run before LayBoard projects it.
void CastShadows(BoardFace& face, const std::vector<PlacedStone>& stones, const Lamp& lamp, Dice& dice) {
  // A shadow reaches away from the lamp as that of something 0.22 cells high: a lamp at (0.6, 0,
  // 0.8) moves it by -0.165 in x.
  const cv::Point2f away = cv::Point2f(lamp.direction[0], lamp.direction[1]) * (-0.22f / lamp.direction[2]);
  cv::Mat_<uchar> shadow(face.canvas.size(), 0);
  for (const PlacedStone& stone : stones) {
    const cv::Point2f foot(stone.centre[0], stone.centre[1]);
    // All stones share one mask in which strokes keep the larger value, so overlapping shadows of
    // one lamp don't get darker.
    Stroke(shadow, face.PixelOf(foot), face.PixelOf(foot + away), 2 * stone.radius * BoardFace::kCell);
  }
  cv::GaussianBlur(shadow, shadow, {}, dice.Scale(0.8, 4));
  Blend(face.canvas, shadow, face.colour.mul(face.colour) * 0.15,
        dice.Between(0.05, 0.75) * std::sqrt(lamp.strength));
}

void LayBoard(Canvas& canvas, const BoardFace& face, const Camera& camera, Dice& dice) {
  // The face's corners in cells; `low` is negative because the canvas begins a margin before the
  // first crossing.
  const cv::Point2f low = -face.origin / BoardFace::kCell;
  const cv::Point2f high = low + cv::Point2f(face.canvas.cols, face.canvas.rows) / BoardFace::kCell;
  const float thickness = dice.Scale(0.05, 2.5);
  std::vector<cv::Point> block, outline;
  for (float z : {0.0f, -thickness}) {
    for (float x : {low.x, high.x}) {
      for (float y : {low.y, high.y}) block.push_back(camera.Pixel({x, y, z}));
    }
  }
  // The outline of the whole block is filled with the side's colour, and the top is then laid over
  // it, which leaves just the visible sides.
  cv::convexHull(block, outline);
  const cv::Vec3f side = face.colour * dice.Between(0.25, 0.9);
  cv::fillConvexPoly(canvas, outline, cv::Scalar(side[0], side[1], side[2]));
  const double step = 1.0 / BoardFace::kCell;
  // Takes face pixels to cells and cells to picture pixels. BORDER_TRANSPARENT leaves the table
  // and the sides untouched outside the face.
  cv::warpPerspective(face.canvas, canvas,
                      camera.BoardMap() * cv::Matx33d(step, 0, low.x, 0, step, low.y, 0, 0, 1), canvas.size(),
                      cv::INTER_LINEAR, cv::BORDER_TRANSPARENT);
}

// Lamps and windows mirrored in the varnish. The stones, being round, mirror less of them.
void AddGlare(Canvas& canvas, const cv::Mat_<float>& bare, float cell, Dice& dice) {
  constexpr int kCoarse = 3;
  // The glare is worked out at a third of the size, which is why widths are divided by kCoarse.
  cv::Mat_<float> glare(canvas.size() / kCoarse, 0.0f);
  for (int i = dice.Scale(1, 6); i > 0; --i) {
    const cv::Point2f middle = dice.Within(glare.size()), along = dice.Direction();
    const float width = (dice.Chance(0.25) ? dice.Between(0.25, 0.6) : dice.Scale(0.2, 6)) * cell / kCoarse;
    const float length = width * (dice.Chance(0.35) ? dice.Scale(2, 30) : dice.Between(1, 1.6));
    // Patches wider than 2.5 cells are held to a lower strength than small ones.
    const float strength = dice.Between(0.25, width * kCoarse > 2.5 * cell ? 0.85 : 1.7);
    for (int y = 0; y < glare.rows; ++y) {
      for (int x = 0; x < glare.cols; ++x) {
        const cv::Point2f away = cv::Point2f(x, y) - middle;
        const float u = away.dot(along) / length, v = away.cross(along) / width;
        if (u * u + v * v < 8) glare(y, x) += strength * std::exp(-u * u - v * v);
      }
    }
  }
  const int ripples = dice.Scale(20, 200);
  glare = glare.mul(dice.Noise(glare.size(), ripples, ripples) * dice.Scale(0.02, 0.4) + 1);
  cv::resize(glare, glare, canvas.size());
  const cv::Vec3f colour = dice.Tint(0.04) * dice.Between(0.95, 1.15);
  const float on_stones = dice.Scale(0.05, 0.55), on_ink = dice.Between(0.3, 1);
  for (int y = 0; y < canvas.rows; ++y) {
    for (int x = 0; x < canvas.cols; ++x) {
      cv::Vec3f& pixel = canvas(y, x);
      // Dark ink mirrors less than bright wood: with on_ink at 0.3, a red value of 0.05 gives 0.35
      // and one of 0.8 gives the full 1.
      const float on_board = std::min(on_ink + pixel[0], 1.0f);
      // `bare` slides between the stones' share and the board's. The limit of 0.97 keeps a trace
      // of what lies beneath even in the brightest glare.
      const float share = std::min(glare(y, x), 0.97f) * (on_stones + (on_board - on_stones) * bare(y, x));
      pixel += (colour - pixel) * share;
    }
  }
}

void LightUnevenly(Canvas& canvas, bool harsh, Dice& dice) {
  const cv::Size coarse = canvas.size() / 4;
  // `light` is a logarithm until the exponential below, so the effects add up here and brightness
  // can't become negative.
  cv::Mat_<float> light = dice.Noise(coarse, 2, 2) * dice.Scale(0.02, harsh ? 0.22 : 0.08);
  if (harsh && dice.Chance(0.4)) {  // the photographer's shadow, or sun through a window
    const int waves = dice.Scale(2, 9);
    // Noise minus a threshold, made steep and cut to 0 to 1, gives patches whose edges are soft or
    // sharp by the last factor. A patch can darken to exp(-0.8), about 0.45, or brighten to
    // exp(0.3), about 1.35.
    const cv::Mat_<float> edge = (dice.Noise(coarse, waves, waves) - dice.Between(0, 1)) * dice.Scale(1, 25);
    light -= cv::min(cv::max(edge, 0), 1) * dice.Between(-0.3, 0.8);
  }
  cv::exp(light, light);
  // Shade multiplies by 1 plus the amount, so the 1 is taken off first.
  cv::resize(light - 1, light, canvas.size());
  Shade(canvas, light, 1);
}

// Returns the hand's mask.
cv::Mat_<uchar> DrawHand(Canvas& canvas, cv::Point2f tip, float cell, Dice& dice) {
  cv::Point2f along = dice.Direction();
  // `across` is taken while `along` still has unit length; after the next line it would be scaled
  // by the cell twice. Both then measure one cell.
  const cv::Point2f across = cv::Point2f(-along.y, along.x) * cell;
  along *= cell;
  cv::Mat_<uchar> mask(canvas.size(), 0), sleeve(canvas.size(), 0), shadow;
  for (int finger = 0; finger < 5; ++finger) {
    const float aside = (finger - 1) * 0.8f;
    // Finger 1 begins exactly at `tip`, so the asked-for point is really covered; the others begin
    // up to 2.2 cells further back.
    Stroke(mask,
           tip + along * (finger == 1 ? 0 : dice.Between(0, 2.2)) + across * aside * dice.Between(0.8, 1.3),
           tip + along * 4 + across * aside * 0.9f, cell * dice.Between(0.65, 0.9));
  }
  Stroke(mask, tip + along * 4.5 + across * 0.7, tip + along * 6 + across * 0.7, cell * 3.8);
  Stroke(mask, tip + along * 7 + across * 0.7, tip + along * 40, cell * 2.9);
  Stroke(sleeve, tip + along * dice.Between(9, 20), tip + along * 40, cell * 4.2);
  const cv::Point2f drop = dice.Offset(cell * 0.6);
  cv::warpAffine(mask | sleeve, shadow, cv::Matx23f(1, 0, drop.x, 0, 1, drop.y), mask.size());
  cv::blur(shadow, shadow, cv::Size(cell / 2, cell / 2));
  // The shadow goes on before skin and sleeve, so they hide it where they overlap.
  Blend(canvas, shadow, {}, dice.Between(0.1, 0.5));
  const int motion = dice.Scale(1, cell * 0.7);
  cv::blur(mask, mask, {motion, motion});
  const cv::Vec3f skin =
      cv::Vec3f(1, dice.Between(0.68, 0.88), dice.Between(0.55, 0.88)) * dice.Between(0.35, 0.95);
  Blend(canvas, mask, skin, 1);
  Blend(canvas, sleeve, dice.Tint(0.2) * dice.Scale(0.05, 1), 1);
  // From here on the mask includes the sleeve, so both are shaded and both count as cover for the
  // caller.
  mask |= sleeve;
  cv::Mat_<float> solid, rounded;
  mask.convertTo(solid, CV_32F, 1 / 255.0);
  cv::blur(solid, rounded, cv::Size(cell * 0.8, cell * 0.8));
  // The blurred mask falls below 1 near the edges, so the hand darkens there and looks round;
  // multiplying by `solid` leaves the surroundings alone.
  Shade(canvas, solid.mul(rounded - 1 + dice.Noise(mask.size(), 40, 40) * 0.08), dice.Between(0.3, 0.9));
  return mask;
}

// Sharp little reflections from creased foil, and a watermark.
void AddClutter(Canvas& canvas, float cell, Dice& dice) {
  cv::Mat_<uchar> mask(canvas.size(), 0);
  for (int i = dice.Scale(3, 80); i > 0; --i) {
    const cv::Point2f at = dice.Within(mask.size());
    Stroke(mask, at, at + dice.Offset(cell * dice.Scale(0.02, 0.4)), cell * dice.Scale(0.03, 0.25));
  }
  if (dice.Chance(0.4)) {
    cv::putText(mask, std::to_string(dice.Seed()), dice.Within(mask.size()), dice.Below(4),
                cell * dice.Scale(0.015, 0.04), 255, 1 + dice.Below(2), cv::LINE_AA);
  }
  Blend(canvas, mask, dice.Tint(0.1), dice.Between(0.3, 1));
}

// Exposure, blur and sharpening are drawn from `dice` and so are the same in all frames of a film;
// only the sensor noise comes from `moment`.
cv::Mat Photograph(const Canvas& canvas, const Scene& scene, Dice& dice, Dice& moment) {
  cv::Mat picture;
  canvas.convertTo(picture, CV_8U, 255 * scene.light * (scene.harsh ? dice.Between(0.7, 1.2) : 0.9));
  const double blur = dice.Scale(0.35, scene.harsh ? std::max(scene.cell * 0.07, 0.8) : 0.8);
  cv::GaussianBlur(picture, picture, {}, blur * dice.Scale(0.75, 1.3), blur);
  if (dice.Chance(0.35)) {  // phones sharpen
    cv::Mat soft;
    cv::GaussianBlur(picture, soft, {}, dice.Between(1, 2.5));
    const double amount = dice.Between(0.3, 1.3);
    // The weights add up to 1, so even areas keep their value and only edges gain contrast.
    cv::addWeighted(picture, 1 + amount, soft, -amount, 0, picture);
  }
  cv::Mat noise(picture.size(), CV_8SC3);
  const int loudness = dice.Scale(1, scene.harsh ? 14 : 6);
  // The upper bound is exclusive, hence the 1: a loudness of 3 gives noise from -3 to 3.
  moment.generator().fill(noise, cv::RNG::UNIFORM, -loudness, loudness + 1);
  cv::add(picture, noise, picture, cv::noArray(), CV_8U);
  return picture;
}

// A stone keeps its place and its shade whatever else lies on the board.
PlacedStone PlaceOnPoint(const Scene& scene, const StoneSet& set, int column, int row, cv::Point2f pushed) {
  constexpr float kFurthest = 0.4;
  // Each point has its own seed, so stones elsewhere don't disturb it. On 19 lines row * 31 +
  // column is different for each point and at most 576, so neighbouring looks don't share seeds
  // either.
  Dice dice(scene.look * 1000 + row * 31 + column);
  cv::Point2f off = pushed + dice.Offset(scene.harsh && dice.Chance(0.05) ? 0.22 : set.scatter);
  // Less than half a cell, so a stone stays closest to its own crossing.
  off = {std::clamp(off.x, -kFurthest, kFurthest), std::clamp(off.y, -kFurthest, kFurthest)};
  return PlaceStone(set, scene.position.at(column, row), cv::Point2f(column, row) + off, dice);
}

// Prisoners, and heaps as in a bowl, beside the grid.
void AddLooseStones(std::vector<PlacedStone>& stones, const StoneSet& set, int size, Dice& dice) {
  // Reaches 0.9 cells beyond the outer lines, from -0.9 to 18.9 on 19 lines, so no loose stone can
  // pass for one on a point.
  const cv::Rect2f grid(-0.9, -0.9, size + 0.8, size + 0.8);
  for (int heap = dice.Below(6); heap > 0; --heap) {
    const cv::Point2f middle = dice.Within({size + 5, size + 5}) - cv::Point2f(3, 3);
    if (grid.contains(middle)) continue;
    const Stone stone = dice.Chance(0.5) ? Stone::kBlack : Stone::kWhite;
    for (int i = dice.Scale(1, 50); i > 0; --i) {
      const cv::Point2f at = middle + dice.Offset(1.1);
      if (!grid.contains(at)) stones.push_back(PlaceStone(set, stone, at, dice));
    }
  }
}

}  // namespace

LabelledPicture Paint(const Scene& scene) {
  const int size = scene.position.size;
  // The shift binds before the exclusive or. Adding 1 makes frame 0 differ from the bare look as
  // well, so the two dice never start from the same seed.
  Dice dice(scene.look), moment(scene.look ^ (scene.frame + 1) << 32);
  const Camera camera = PlaceCamera(scene, dice);
  const StoneSet set = ChooseStones(scene.harsh, dice);
  const std::vector<Lamp> lamps = ChooseLamps(dice);
  BoardFace face = PaintBoardFace(size, scene.harsh, dice);
  LabelledPicture result{
      {}, scene.position, Grid(size, camera.BoardMap()), {}, std::vector<float>(size * size)};

  std::vector<PlacedStone> stones;
  // Smooth noise pushes neighbouring stones in similar directions, on top of each stone's own
  // scatter.
  const cv::Mat_<float> push_x = dice.Noise({size, size}, 6, 6), push_y = dice.Noise({size, size}, 6, 6);
  for (int row = 0; row < size; ++row) {
    for (int column = 0; column < size; ++column) {
      cv::Vec3f mark(column, row, 0);
      if (scene.position.at(column, row) != Stone::kNone) {
        const cv::Point2f pushed = cv::Point2f(push_x(row, column), push_y(row, column)) * set.scatter * 0.6f;
        stones.push_back(PlaceOnPoint(scene, set, column, row, pushed));
        mark = stones.back().centre;
      }
      result.marks.push_back(camera.Pixel(mark));
      // A stone outside the picture is taken from the truth but stays in `stones`, so any part or
      // shadow of it that reaches into the frame is still painted.
      if (IsOutOfSight(result.marks.back(), scene.cell, camera.size))
        result.position.at(column, row) = Stone::kNone;
    }
  }
  AddLooseStones(stones, set, size, dice);
  for (size_t i = 0; i < std::min<size_t>(lamps.size(), 2); ++i) CastShadows(face, stones, lamps[i], dice);

  Canvas canvas = PaintTable(camera.size, face.colour, dice);
  LayBoard(canvas, face, camera, dice);
  // Farthest first, so that nearer stones paint over those behind them.
  std::ranges::sort(stones, std::greater(),
                    [&](const PlacedStone& s) { return cv::norm(s.centre - camera.eye); });
  cv::Mat_<float> bare(canvas.size(), 1.0f);
  for (const PlacedStone& stone : stones) DrawStone(canvas, bare, camera, set, stone, lamps);
  if (scene.harsh && dice.Chance(0.5)) AddGlare(canvas, bare, scene.cell, dice);
  if (scene.harsh && dice.Chance(0.12)) AddClutter(canvas, scene.cell, dice);
  if (scene.hand) {
    cv::Mat_<uchar> hand = DrawHand(canvas, result.grid.Pixel(*scene.hand), scene.cell, moment);
    // Blurring makes the value at a mark the share covered around it, not just at one pixel. Marks
    // outside the picture keep a cover of 0.
    cv::blur(hand, hand, cv::Size(scene.cell * 0.7, scene.cell * 0.7));
    for (size_t i = 0; i < result.marks.size(); ++i) {
      const cv::Point mark = result.marks[i];
      if (mark.inside(cv::Rect({}, hand.size()))) result.cover[i] = hand(mark) / 255.0f;
    }
  }
  LightUnevenly(canvas, scene.harsh, dice);
  result.picture = Photograph(canvas, scene, dice, moment);
  return result;
}

Position RandomPosition(int size, uint64_t seed) {
  Dice dice(seed);
  const int regions = dice.Scale(2, size), clusters = dice.Scale(2, size);
  const cv::Mat_<float> owner = dice.Noise({size, size}, regions, regions) * dice.Scale(0.5, 10);
  const cv::Mat_<float> crowd = dice.Noise({size, size}, clusters, clusters) * dice.Scale(0.4, 5);
  const float fullness = dice.Chance(0.2) ? dice.Between(-4, -1) : dice.Between(-1, 2);
  Position position(size);
  for (int row = 0; row < size; ++row) {
    for (int column = 0; column < size; ++column) {
      if (crowd(row, column) + fullness + dice.Normal(1.5) < 0) continue;
      position.at(column, row) = owner(row, column) + dice.Normal(1) > 0 ? Stone::kBlack : Stone::kWhite;
    }
  }
  return position;
}

}  // namespace board_reader
