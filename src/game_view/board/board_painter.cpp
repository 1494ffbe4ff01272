/*
 * Paints a board in layers: wood with grid and labels, then the stones, the ring on the last one,
 * and the territory dots. Draw calls Prepare first, because the helpers read their measures from
 * ground_. Prepare remakes the wood when the ground differs and drops stone and dot pictures when
 * the cell or the number of lines does; Stone and Trend make theirs again on first use. The source
 * picture of the wood is shared by all painters.
 */
#include "game_view/board/board_painter.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

#include "ui/kit/assets/pictures.h"
#include "ui/kit/theme/theme.h"

namespace {

QImage PictureOf(const char* name, int size) {
  Pictures::Look look;
  look.size = {size, size};
  return Pictures::Draw(QString::fromLatin1(name), look);
}

// Drawn from its vectors once; every size is scaled from that.
std::future<QImage>& ComingWood() {
  // A static local, so the drawing is started once, by whichever of DrawWoodAhead and Wood comes
  // first.
  static std::future<QImage> wood = [] {
    Pictures::Look look;
    look.size = {1440, 1440};
    return Pictures::DrawAhead(QStringLiteral("Board/wood"), look);
  }();
  return wood;
}

const QImage& Wood() {
  // get() waits for the picture and empties the future, so it may run only once; the static image
  // sees to that.
  static const QImage wood = ComingWood().get().convertToFormat(QImage::Format_RGB32);
  return wood;
}

// A stone's picture is a little wider than a cell, because its shadow is in it; the stone itself stands up
// and to the left of the middle.
constexpr double kPictureSize = 1.06, kStoneX = 0.49, kStoneY = 0.48;

QFont FontOf(double pixels, bool bold) {
  QFont font(Theme::Inst().Font());
  // Qt takes no pixel size below 1, which a tiny board would round to.
  font.setPixelSize(std::max(1, static_cast<int>(std::lround(pixels))));
  font.setBold(bold);
  return font;
}

double Unit(const BoardGeometry& geometry) {  // of the measures' grid, in pixels
  return geometry.PixelCell() * (geometry.Lines() - 1) / BoardMeasures::kGrid;
}

}  // namespace

void BoardPainter::DrawWoodAhead() {
  ComingWood();
}

void BoardPainter::Prepare(const Ground& wanted) {
  // The null check makes the first call draw even if the wanted ground equals the default one.
  if (!wood_.isNull() && wanted == ground_) return;
  // The size of a stone and the font of its number depend on just these two, so stones outlive a
  // change of wood style.
  if (wanted.geometry.PixelCell() != ground_.geometry.PixelCell() ||
      wanted.geometry.Lines() != ground_.geometry.Lines()) {
    stones_.clear();
    trends_[0] = trends_[1] = {};
  }
  // Has to be set before DrawGrid and DrawLabels, which read it.
  ground_ = wanted;
  // At least one pixel: an image of no size is null, can't be painted on, and would be remade at
  // each call.
  const int side = std::max(1, wanted.geometry.PixelSide());
  wood_ = Wood().isNull() ? QImage(side, side, QImage::Format_RGB32)
                          : Wood().scaled(side, side, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  if (Wood().isNull()) wood_.fill(QColor(0xe3b972));
  QPainter painter(&wood_);
  if (wanted.style) painter.fillRect(wood_.rect(), QColor(0xf6, 0xee, 0xdc, 0x9c));  // pale wood
  DrawGrid(&painter);
  if (wanted.coordinates) DrawLabels(&painter);
}

void BoardPainter::DrawGrid(QPainter* painter) const {
  const BoardGeometry& g = ground_.geometry;
  const QColor ink = Theme::Inst().boardLine();
  // At ratio 1 a cell of 40 pixels gives lines of 1 pixel, a cell of 90 gives 2.
  const int thin = std::max(1, static_cast<int>(std::lround(std::max(g.Ratio(), g.PixelCell() / 45.0))));
  const int last = g.Lines() - 1;
  for (int i = 0; i <= last; ++i) {
    const bool rim = i == 0 || i == last;
    const int width = rim ? 2 * thin : thin;
    // The rim grows outwards, so that the field inside keeps its size.
    const int at = g.PixelLine(i) - thin / 2 - (rim && i == 0 ? thin : 0);
    // Reaches from the outer edge of the first rim to that of the last, which closes the corners:
    // one thin before the first line's own edge, two after the last one's. 19 lines with cells of
    // 40 and thin 1 make 720 + 3 = 723.
    const int from = g.PixelLine(0) - thin / 2 - thin, length = last * g.PixelCell() + 3 * thin;
    painter->fillRect(at, from, width, length, ink);
    painter->fillRect(from, at, length, width, ink);
  }
  painter->setRenderHint(QPainter::Antialiasing);
  painter->setPen(Qt::NoPen);
  painter->setBrush(ink);
  // At ratio 1 a cell of 40 gives 4.4; from 60 on it stays at 6.6, and small cells stop at 1.5.
  // The half added to the centre is the middle of the line's pixel.
  const double radius = std::max(1.5 * g.Ratio(), 0.11 * std::min<double>(g.PixelCell(), 60 * g.Ratio()));
  for (const QPoint& star : BoardGeometry::StarPoints(g.Lines()))
    painter->drawEllipse(QPointF(g.PixelLine(star.x()) + 0.5, g.PixelLine(star.y()) + 0.5), radius, radius);
}

void BoardPainter::DrawLabels(QPainter* painter) const {
  const BoardGeometry& g = ground_.geometry;
  painter->setPen(Theme::Inst().boardLabel());
  const double size = BoardMeasures::CoordinateFontSize(g.Lines()) * Unit(g);
  // With 19 lines and cells of 20, 10 units are only 6 pixels; at ratio 1 this raises them to 9.
  painter->setFont(FontOf(std::max(size, 9 * g.Ratio()), true));
  const int cell = g.PixelCell();
  const int away = (g.PixelOrigin() - cell / 2) / 2;  // between the outermost stones and the end of the wood
  for (int i = 0; i < g.Lines(); ++i) {
    const int along = g.PixelLine(i) - cell / 2;
    // The letters run on without leaving out I, so 19 lines end at S; the numbers start with 1 at
    // the top.
    painter->drawText(QRect(along, away - cell / 2, cell, cell), Qt::AlignCenter, QChar(u'A' + i));
    painter->drawText(QRect(away - cell / 2, along, cell, cell), Qt::AlignCenter, QString::number(i + 1));
  }
}

const QImage& BoardPainter::Stone(bool black, int number) {
  // Black uses the number itself, from -1 for none; white gets -2 for none and -4 for 1, so the
  // two can't meet. The returned reference holds only until another entry is added, so draw it at
  // once.
  QImage& image = stones_[black ? number : -3 - number];
  if (!image.isNull()) return image;
  const int size = static_cast<int>(std::lround(ground_.geometry.PixelCell() * kPictureSize));
  image = PictureOf(black ? "Board/black" : "Board/white", size);
  // A null picture counts as absent, so the next call tries again.
  if (image.isNull() || number == BoardPicture::kNoNumber) return image;
  QPainter painter(&image);
  painter.setRenderHint(QPainter::TextAntialiasing);
  painter.setPen(black ? Qt::white : Qt::black);
  painter.setFont(FontOf(
      BoardMeasures::RoundNumFontSize(ground_.geometry.Lines()) * Unit(ground_.geometry) * 1.08, false));
  // Moves the text's box so that its centre is the stone's, not the picture's: for a size of 42,
  // by -0.42 and -0.84.
  const QRectF stone(size * (kStoneX - 0.5), size * (kStoneY - 0.5), size, size);
  painter.drawText(stone, Qt::AlignCenter, QString::number(number));
  return image;
}

const QImage& BoardPainter::Trend(bool black) {
  QImage& image = trends_[black];
  if (!image.isNull()) return image;
  const BoardGeometry& g = ground_.geometry;
  // 19 lines with cells of 40 give 15.5 * 0.7 * 1.2 = 13.02, and so a picture of 14 + 2 pixels.
  // The two spare ones take the half of the outline that falls outside the square.
  const double side = std::max(4.0 * g.Ratio(), 15.5 * BoardMeasures::TrendScale(g.Lines()) * Unit(g));
  const int size = static_cast<int>(std::ceil(side)) + 2;
  image = QImage(size, size, QImage::Format_ARGB32_Premultiplied);
  image.fill(Qt::transparent);
  QPainter painter(&image);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(QPen(black ? QColor(255, 255, 255, 110) : QColor(60, 45, 20, 130), g.Ratio()));
  painter.setBrush(black ? Theme::Inst().blackStone() : Theme::Inst().whiteStone());
  painter.drawRoundedRect(QRectF((size - side) / 2, (size - side) / 2, side, side), side * 0.22, side * 0.22);
  return image;
}

QPoint BoardPainter::CornerOf(int x, int y) const {
  const BoardGeometry& g = ground_.geometry;
  // Must be rounded as in Stone, or the corner would belong to a picture of another size.
  const double size = std::lround(g.PixelCell() * kPictureSize);
  return {g.PixelLeft() + static_cast<int>(std::lround(g.PixelLine(x) + 0.5 - size * kStoneX)),
          g.PixelTop() + static_cast<int>(std::lround(g.PixelLine(y) + 0.5 - size * kStoneY))};
}

// A ring in the middle of the last stone; around its number when it has one.
void BoardPainter::DrawLastMark(QPainter* painter, const BoardPicture& picture) const {
  const BoardGeometry& g = ground_.geometry;
  // The caller must have checked that there is a last mark.
  const QPoint at = *picture.lastMark;
  const BoardPicture::Point& point = picture.At(at.x(), at.y());
  const bool black = point.stone == StoneColor::SC_BLACK, numbered = point.number != BoardPicture::kNoNumber;
  const QPointF centre(g.PixelLeft() + g.PixelLine(at.x()) + 0.5, g.PixelTop() + g.PixelLine(at.y()) + 0.5);
  const double size = g.PixelCell();
  const double radius = numbered ? size * 0.41 : size * 0.155;
  const double width =
      numbered ? std::max(size * 0.05, 1.3 * g.Ratio()) : std::max(size * 0.075, 1.5 * g.Ratio());
  painter->setRenderHint(QPainter::Antialiasing);
  painter->setBrush(Qt::NoBrush);
  painter->setPen(QPen(black ? QColor(0xe5, 0x6d, 0x54) : Theme::Inst().accent(), width));
  painter->drawEllipse(centre, radius, radius);
  painter->setRenderHint(QPainter::Antialiasing, false);
}

void BoardPainter::Draw(QPainter* painter, const BoardGeometry& geometry, const BoardPicture& picture) {
  Prepare({geometry, picture.style, picture.coordinates});
  painter->drawImage(geometry.PixelLeft(), geometry.PixelTop(), wood_);
  const auto forEach = [&picture](auto visit) {
    for (int y = 0; y < picture.size; ++y)
      for (int x = 0; x < picture.size; ++x) visit(x, y, picture.At(x, y));
  };
  // Stones get a pass of their own, so that no stone is painted over a territory dot.
  forEach([&](int x, int y, const BoardPicture::Point& point) {
    if (point.stone == StoneColor::SC_NONE) return;
    // The countdown replaces the stone's own number. Its 0 is drawn, whereas a move number of 0
    // becomes kNoNumber.
    const bool counting = picture.countdown && picture.countdownAt == QPoint(x, y);
    const int number = counting           ? *picture.countdown
                       : point.number > 0 ? point.number
                                          : BoardPicture::kNoNumber;
    painter->drawImage(CornerOf(x, y), Stone(point.stone == StoneColor::SC_BLACK, number));
  });
  if (picture.lastMark && !picture.countdown) DrawLastMark(painter, picture);
  if (!picture.trendShown) return;
  forEach([&](int x, int y, const BoardPicture::Point& point) {
    if (point.trend == StoneColor::SC_NONE || point.trend == point.stone)
      return;  // a living stone says it itself
    const QImage& dot = Trend(point.trend == StoneColor::SC_BLACK);
    painter->drawImage(geometry.PixelLeft() + geometry.PixelLine(x) - dot.width() / 2,
                       geometry.PixelTop() + geometry.PixelLine(y) - dot.height() / 2, dot);
  });
}

QImage BoardPainter::Snapshot(const BoardPicture& picture, int pixels) {
  QImage image(pixels, pixels, QImage::Format_RGB32);
  QPainter painter(&image);
  const BoardGeometry geometry(
      {.lines = picture.size, .area = QSizeF(pixels, pixels), .coordinates = picture.coordinates});
  // A painter of its own, so that the pictures another one keeps for its size aren't dropped.
  BoardPainter().Draw(&painter, geometry, picture);
  return image;
}
