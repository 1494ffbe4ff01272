#pragma once

#include <QPointF>
#include <QString>

#include <vector>

#include "board/model/board_types.h"

// What a chart draws. Places are shares of its width, from the left, and of its height, from below.
struct ChartPicture {
  struct Bar {
    double x, from, to;
    StoneColor side;
  };
  struct Stone {
    QPointF at;
    StoneColor side;
    QString text;
  };

  StoneColor side = StoneColor::SC_BLACK;  // whose curves these are
  std::vector<QPointF> rate, lead;
  std::vector<Bar> bars;
  double barWidth = 0;
  std::vector<Stone> stones;
  std::vector<double> separators;
};
