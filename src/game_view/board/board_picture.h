#pragma once

#include <QPoint>
#include <QString>

#include <array>
#include <optional>

#include "board/model/board_types.h"

// How move numbers are chosen.
struct HandNumbers {
  static constexpr int kAll = 10000;

  bool fromStart = false;  // try-play and problems: counted from startRound, whatever showNum says
  int startRound = 1;
  int endRound = 0;  // one more than the last move shown
  int showNum = 0;   // 0 none, kAll all, else the last so many moves

  // None: the stone carries no number. Setup stones (round 0) get a 0, which is not drawn.
  std::optional<int> Of(int round) const;
};

// Sizes that depend on the lines of the board. Font sizes are for a grid of kGrid units and grow with it.
struct BoardMeasures {
  static constexpr double kGrid = 600;
  static int CoordinateFontSize(int lines) { return lines <= 9 ? 14 : lines <= 13 ? 12 : 10; }
  static int RoundNumFontSize(int lines) { return lines <= 9 ? 22 : lines <= 13 ? 16 : 12; }
  static double TrendScale(int lines) { return lines <= 9 ? 1.0 : lines <= 13 ? 0.8 : 0.7; }
};

// All that a board shows, ready to be drawn.
struct BoardPicture {
  static constexpr int kNoNumber = -1;
  struct Point {
    StoneColor stone = StoneColor::SC_NONE;
    int number = kNoNumber;                  // drawn when it is above 0
    StoneColor trend = StoneColor::SC_NONE;  // whose territory it seems to be
    bool operator==(const Point&) const = default;
  };

  int size = 9;
  bool style = false;  // the second of the two boards
  bool coordinates = false;
  bool trendShown = false;
  std::optional<QPoint> lastMark;
  std::optional<int> countdown;  // byo-yomi seconds left, on the stone at countdownAt
  QPoint countdownAt;
  std::array<Point, BS_CELLS_MAX> points;

  bool Has(int x, int y) const { return x >= 0 && y >= 0 && x < size && y < size; }
  Point& At(int x, int y) { return points[y * BS_MAX + x]; }
  const Point& At(int x, int y) const { return points[y * BS_MAX + x]; }
  bool operator==(const BoardPicture&) const = default;
};
