// The small pictures of the problems in the client's lists: the part of the board where the stones are.
#include <QBuffer>
#include <QImage>
#include <QPainter>

#include <algorithm>

#include "board/problems/grinder_room.h"
#include "engine/literals.h"
#include "service/handlers.h"
#include "service/problems/problem_facts.h"

namespace {

constexpr int kThumbnailSide = 256, kFewestLinesShown = 7;

// A square of points around the stones, with a free line where the board goes on.
QRect ShownPart(const ChessRect& stones, int size) {
  // The box of the stones grows by one line each way, and & cuts off what lies beyond the board.
  // Stones on x 5 to 7 and y 0 to 2 give x 4 to 8 and y 0 to 3, so 5 by 4 lines.
  const QRect used = QRect(QPoint(stones.topleft->x, stones.topleft->y),
                           QPoint(stones.rightbottom->x, stones.rightbottom->y))
                         .adjusted(-1, -1, 1, 1) &
                     QRect(0, 0, size, size);
  // Never more lines than the board has, which keeps the upper bound of the clamp below from
  // falling under 0.
  const int lines = std::min(size, std::max({used.width(), used.height(), kFewestLinesShown}));
  // Centres the stones, then pushes the square back onto the board. For the box above, 7 lines are
  // shown: x starts at 4 - (7 - 5) / 2 = 3, and y at 0 - (7 - 4) / 2 = -1, which becomes 0.
  const auto first = [&](int from, int length) {
    return std::clamp(from - (lines - length) / 2, 0, size - lines);
  };
  return {first(used.x(), used.width()), first(used.y(), used.height()), lines, lines};
}

void DrawLines(QPainter& painter, int size) {
  const int last = size - 1;
  for (int line = 0; line <= last; ++line) {
    painter.setPen(QPen(QColor(0x6b4a1f), line == 0 || line == last ? 0.08 : 0.035));
    painter.drawLine(QLineF(line, 0, line, last));
    painter.drawLine(QLineF(0, line, last, line));
  }
}

void DrawStone(QPainter& painter, const QPointF& centre, bool black) {
  constexpr double kRadius = 0.47;
  // DrawLines leaves its pen in the painter; without this each stone would get an outline.
  painter.setPen(Qt::NoPen);
  painter.setBrush(QColor(0, 0, 0, 60));
  painter.drawEllipse(centre + QPointF(0.03, 0.05), kRadius, kRadius);
  QRadialGradient light(centre - QPointF(0.15, 0.18), 0.65);
  light.setColorAt(0, QColor(black ? 0x55585e : 0xffffff));
  light.setColorAt(1, QColor(black ? 0x121315 : 0xdedad0));
  painter.setBrush(light);
  painter.drawEllipse(centre, kRadius, kRadius);
}

QImage Thumbnail(const Problem& problem) {
  const GrinderRoom room(QString::fromStdString(problem.sgf));
  const BoardData& board = room.ladRoom->GetChessData().boardData();
  const QRect part = ShownPart(room.ladRoom->GetInitRect(), board.Size());
  QImage picture(kThumbnailSide, kThumbnailSide, QImage::Format_RGB32);
  picture.fill(0xe6bd78);
  QPainter painter(&picture);
  painter.setRenderHint(QPainter::Antialiasing);
  constexpr double kRim = 0.62;  // in lines, as all that follows
  // Seven lines have six gaps, so 256 / (6 + 1.24) gives about 35 pixels a line.
  const double scale = kThumbnailSide / (part.width() - 1 + 2 * kRim);
  painter.scale(scale, scale);
  // Follows the scaling, so the shift is in lines: the first shown line lands 0.62 from the
  // picture's edge.
  painter.translate(kRim - part.x(), kRim - part.y());
  // Draws the lines of the whole board; what lies outside the part falls off the picture, and the
  // rim shows where the board goes on.
  DrawLines(painter, board.Size());
  for (int y = part.top(); y <= part.bottom(); ++y)
    for (int x = part.left(); x <= part.right(); ++x)
      if (const StoneColor stone = board.GetCell(x, y).stone; ChessUtil::IsStone(stone))
        DrawStone(painter, QPointF(x, y), stone == StoneColor::SC_BLACK);
  return picture;
}

}  // namespace

void AddProblemPictures(Service& service) {
  service.Web(u"/problems/"_s, [](const WebRequest& request) {
    // "/problems/12.png" gives "12.png", then 12. A name that is no number gives 0, which Find
    // does not know.
    const Problem* problem = ProblemSet::Find(request.path.section(u'/', -1).section(u'.', 0, 0).toInt());
    if (!problem) return WebReply::Status(404);
    QBuffer file;
    Thumbnail(*problem).save(&file, "PNG", 85);  // packed lightly: it only crosses the loopback
    return WebReply(file.data(), "image/png");
  });
}
