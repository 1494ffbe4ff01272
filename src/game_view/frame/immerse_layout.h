#pragma once

#include <QPointF>
#include <QSizeF>

// The side of the board to which a panel goes.
enum class PosMatchDir { ToLeft = 0, ToRight = 1, ToTop = 2, ToBottom = 3 };

// Where everything lies while the board fills the screen. Positions count from the centre of the screen, y
// upwards. The board stays in the middle while the panels of both sides fit into half of what it leaves;
// otherwise it moves away from the larger ones, which get exactly their size.
struct ImmerseLayout {
  struct Strip {
    QPointF centre;
    QSizeF size;
  };

  bool landscape = true;
  double scale = 1;  // of the panels
  double boardSide = 0;
  QPointF boardCentre;
  double edge1 = 0, edge2 = 0;  // of the board, on the axis along which the strips lie
  Strip strip1, strip2;         // left and right, or top and bottom

  static bool IsLandscape(const QSizeF& screen) { return screen.width() >= screen.height(); }
  // reserved1, reserved2: the largest panel's size on each side. tallWindow: a desktop window that is higher
  // than wide.
  static ImmerseLayout Of(const QSizeF& screen, double reserved1, double reserved2, bool tallWindow);
};

// How a panel sits in its strip.
struct ImmersePlacing {
  bool limitMaxWidth = false, limitMaxHeight = false;  // its scale is reduced until it fits
  // At the strip's top-left corner, with the spaces. Else in the middle of the strip's short side, and along
  // the other as far from the centre of the screen as before.
  bool customPos = false;
  double xSpace = 0, ySpace = 0;

  struct Place {
    double scale = 1;
    QPointF centre;  // from the strip's top-left corner, y downwards
  };
  // from: where the panel's centre was, counted from that of the screen, y downwards.
  Place In(const ImmerseLayout& layout, const ImmerseLayout::Strip& strip, const QSizeF& screen,
           const QSizeF& panel, const QPointF& from) const;
};
