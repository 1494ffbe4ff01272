#pragma once

#include <QHash>
#include <QImage>

#include "game_view/board/board_geometry.h"
#include "game_view/board/board_picture.h"

class QPainter;

// Draws a board from pictures that are made once for its size: the wood with its lines, and one picture for
// each kind of stone. Works in pixels of the screen; the painter's transform must be the identity.
class BoardPainter {
 public:
  void Draw(QPainter* painter, const BoardGeometry& geometry, const BoardPicture& picture);
  static QImage Snapshot(const BoardPicture& picture, int pixels);
  static void DrawWoodAhead();  // so that the first board doesn't wait for it

 private:
  struct Ground {
    BoardGeometry geometry;
    bool style = false, coordinates = false;
    bool operator==(const Ground&) const = default;
  };

  void Prepare(const Ground& wanted);
  void DrawGrid(QPainter* painter) const;
  void DrawLabels(QPainter* painter) const;
  const QImage& Stone(bool black, int number);
  const QImage& Trend(bool black);
  void DrawLastMark(QPainter* painter, const BoardPicture& picture) const;
  QPoint CornerOf(int x, int y) const;  // of the picture of a stone there

  Ground ground_;
  QImage wood_;
  QHash<int, QImage> stones_;  // by number; white ones below kNoNumber
  QImage trends_[2];
};
