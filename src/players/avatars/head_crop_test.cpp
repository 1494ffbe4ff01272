/*
 * Follows a two-coloured photograph through turns, zooms and an excessive move, reading the
 * square's four corners after most steps; a '?' would mean an uncovered or blended corner.
 */
#include "players/avatars/head_crop.h"

#include <gtest/gtest.h>

#include <QPainter>

TEST(HeadCrop, ThePhotographCoversTheSquareHoweverItIsMoved) {
  QImage photo(1000, 400, QImage::Format_RGB32);  // red on the left, blue on the right
  photo.fill(Qt::red);
  QPainter(&photo).fillRect(500, 0, 500, 400, Qt::blue);
  HeadCrop crop;
  const auto corners = [&crop] {
    const QImage head = crop.Draw();
    std::string colors;
    for (const QPoint corner : {QPoint(0, 0), QPoint(499, 0), QPoint(499, 499), QPoint(0, 499)})
      colors += head.pixelColor(corner) == Qt::red ? 'r' : head.pixelColor(corner) == Qt::blue ? 'b' : '?';
    return colors;
  };
  crop.Reset(photo, HeadCrop::FittingScale(photo.size()));
  EXPECT_EQ(corners(), "rbbr");
  crop.Turn(1);
  EXPECT_EQ(corners(), "rrbb");
  crop.SetScale(2.5);
  // Clamped to (250, 1000), which leaves only the red end in the square.
  crop.MoveBy({5000, 5000});
  EXPECT_EQ(corners(), "rrrr");
  crop.Turn(-3);
  crop.Turn(-1);
  crop.Turn(-1);
  // The turns add up to upright again, with the offset at (1000, -250). Zooming out halves it and
  // clamps it to (375, 0), so the photograph's left 400 pixels show, all red.
  crop.SetScale(1.25);
  EXPECT_EQ(corners(), "rrrr");
}
