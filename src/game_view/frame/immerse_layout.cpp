/*
 * Computes where the board, the strips beside it and the panels in them go, purely from sizes and
 * without touching any item. Of treats both orientations as one case along a single axis, from
 * side 1 to side 2, and turns the result into x and y at the end. In then places one panel within
 * a strip of that layout.
 */
#include "game_view/frame/immerse_layout.h"

#include <algorithm>
#include <cmath>

ImmerseLayout ImmerseLayout::Of(const QSizeF& screen, double reserved1, double reserved2, bool tallWindow) {
  ImmerseLayout layout;
  layout.landscape = IsLandscape(screen);
  const double w = screen.width(), h = screen.height();
  const int halfWidth = static_cast<int>(w) / 2, halfHeight = static_cast<int>(h) / 2;
  if (layout.landscape)
    layout.scale = std::max(w / 1920, 1.0);
  else if (tallWindow)
    layout.scale = std::max(h / 1334, 1.0);
  reserved1 *= layout.scale;
  reserved2 *= layout.scale;

  // Along the axis on which the strips lie, counted from side 1 towards side 2.
  const double length = layout.landscape ? w : h, across = layout.landscape ? h : w;
  const int half = layout.landscape ? halfWidth : halfHeight;
  // The board is square: as long as the reserved room allows, no larger than the short side, and
  // never negative.
  const double side = layout.boardSide = std::max(0.0, std::min(length - reserved1 - reserved2, across));
  const double gap = length - side;
  double centre, edge1, edge2;
  if (gap / 2 >= reserved1 && gap / 2 >= reserved2) {
    centre = 0, edge1 = gap / 2 - half, edge2 = half - gap / 2;
  } else if (reserved1 > reserved2) {
    // For 1920 x 1080 with 500 and 300 reserved, the board is 1080 and the gap 840. Half of it,
    // 420, is less than 500, so the centre moves to 80 and the edges to -460 and 620. The strips
    // become 500 and 340 long.
    centre = reserved1 - half + side / 2, edge1 = reserved1 - half, edge2 = reserved1 - gap + half;
  } else {
    centre = half - reserved2 - side / 2, edge1 = gap - reserved2 - half, edge2 = half - reserved2;
  }

  const double length1 = std::abs(edge1 + half), length2 = std::abs(half - edge2);
  const double middle1 = (edge1 - half) / 2, middle2 = (edge2 + half) / 2;
  if (layout.landscape) {
    layout.boardCentre = {centre, 0};
    layout.edge1 = edge1, layout.edge2 = edge2;
    layout.strip1 = {{middle1, 0}, {length1, h}};
    layout.strip2 = {{middle2, 0}, {length2, h}};
  } else {  // side 1 is the top, and y grows upwards
    layout.boardCentre = {0, -centre};
    layout.edge1 = -edge1, layout.edge2 = -edge2;
    layout.strip1 = {{0, -middle1}, {w, length1}};
    layout.strip2 = {{0, -middle2}, {w, length2}};
  }
  return layout;
}

ImmersePlacing::Place ImmersePlacing::In(const ImmerseLayout& layout, const ImmerseLayout::Strip& strip,
                                         const QSizeF& screen, const QSizeF& panel,
                                         const QPointF& from) const {
  const double length = layout.landscape ? strip.size.width() : strip.size.height();
  Place place{layout.scale, {}};
  const auto fit = [&place](double room, double size) {
    // An empty panel is left out, which also avoids dividing by zero. A size of 400 in a room of
    // 300 brings the scale down to 0.75.
    if (size > 0) place.scale = std::min(place.scale, room / size);
  };
  // The strip limits a panel along its own axis; across it the whole screen counts.
  if (limitMaxWidth) fit(layout.landscape ? length : screen.width(), panel.width());
  if (limitMaxHeight) fit(layout.landscape ? screen.height() : length, panel.height());

  const QSizeF size = panel * place.scale;
  if (customPos) {
    // Along the axis the space gives way when the panel would stick out at the strip's far end.
    const double x = layout.landscape ? std::min(length - size.width(), xSpace) : xSpace;
    const double y = layout.landscape ? ySpace : std::min(length - size.height(), ySpace);
    place.centre = {x + size.width() / 2, y + size.height() / 2};
  } else {
    const QPointF middle(strip.size.width() / 2, strip.size.height() / 2);
    // Across the axis the strip is centred on the screen, so adding the offset from the screen's
    // centre keeps the panel's distance from it.
    place.centre = middle + (layout.landscape ? QPointF(0, from.y()) : QPointF(from.x(), 0));
  }
  return place;
}
