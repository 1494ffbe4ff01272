#include <benchmark/benchmark.h>

#include <QGuiApplication>
#include <QPainter>

#include "game_view/board/board_painter.h"

// A full redraw of a board of 19 lines with 250 stones. Measured: the pixels of a phone, of a desktop window
// and of one at twice the density.
static void DrawBoard(benchmark::State& state) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  static int argc = 0;
  static QGuiApplication app(argc, nullptr);
  const int side = static_cast<int>(state.range(0));
  BoardPicture picture;
  picture.size = 19;
  picture.coordinates = true;
  for (int i = 0; i < 250; ++i) {
    auto& point = picture.points[(i * 7) % BS_CELLS_MAX];
    point.stone = i % 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
    if (state.range(1)) point.number = i + 1;
  }
  picture.lastMark = QPoint(0, 0);
  const BoardGeometry geometry({.lines = 19, .area = QSizeF(side, side), .coordinates = true});
  QImage image(side, side, QImage::Format_ARGB32_Premultiplied);
  BoardPainter painter;
  QPainter target(&image);
  painter.Draw(&target, geometry, picture);
  for (auto _ : state) painter.Draw(&target, geometry, picture);
}
BENCHMARK(DrawBoard)
    ->ArgNames({"side", "numbers"})
    ->ArgsProduct({{720, 750, 1440}, {0, 1}})
    ->Unit(benchmark::kMillisecond);
