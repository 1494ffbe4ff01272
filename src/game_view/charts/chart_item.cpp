/*
 * Paints a GamingChartBase's picture, whose positions are shares of the item's width and height,
 * with 0 at the bottom. The item tells the chart its size and repaints on pictureChanged. Each
 * repaint goes from back to front: ground and rules, bars, curves, then stones with their labels,
 * so the order of the calls in paint decides what covers what.
 */
#include "game_view/charts/chart_item.h"

#include <QPainter>

#include "ui/kit/theme/theme.h"

namespace {

QColor ChartStoneColor(StoneColor side) {
  return side == StoneColor::SC_WHITE ? Theme::Inst().whiteStone() : Theme::Inst().blackStone();
}

QColor Faint(QColor color, float alpha) {
  color.setAlphaF(alpha);
  return color;
}

}  // namespace

ChartItem::ChartItem(QQuickItem* parent) : QQuickPaintedItem(parent) {
  setAntialiasing(true);
  // Holds because PaintGround fills the whole bounding rectangle before anything else is drawn.
  setOpaquePainting(true);
}

void ChartItem::SetChart(GamingChartBase* chart) {
  // Drops the old chart's connection, or its changes would go on repainting this item.
  if (chart_) disconnect(chart_, nullptr, this, nullptr);
  chart_ = chart;
  if (chart) connect(chart, &GamingChartBase::pictureChanged, this, [this] { update(); });
  // A new chart gets the size at once, since geometryChange reports it only when the geometry
  // changes.
  if (chart) chart->SetChartSize(size());
  emit chartChanged();
}

void ChartItem::geometryChange(const QRectF& now, const QRectF& old) {
  QQuickPaintedItem::geometryChange(now, old);
  if (chart_) chart_->SetChartSize(now.size());
}

QPolygonF ChartItem::Line(const std::vector<QPointF>& shares) const {
  QPolygonF line;
  for (const QPointF& share : shares) line += At(share);
  return line;
}

void ChartItem::paint(QPainter* painter) {
  if (!chart_) return;
  const ChartPicture& picture = chart_->Picture();
  PaintGround(*painter, picture);
  PaintBars(*painter, picture);
  PaintCurves(*painter, picture);
  PaintStones(*painter, picture);
}

// Like the board in both styles, so that black and white stand out alike.
void ChartItem::PaintGround(QPainter& painter, const ChartPicture& picture) const {
  const Theme& theme = Theme::Inst();
  painter.fillRect(boundingRect(), theme.chartGround());
  const auto rule = [&](const QRectF& line, float alpha) {
    painter.fillRect(line.toRect(), Faint(theme.boardLine(), alpha));
  };
  // The middle rule is stronger than the quarter rules, as it is the line the rate curve is
  // measured against.
  for (const double share : {0.25, 0.5, 0.75})
    rule({0, share * height(), width(), 1}, share == 0.5 ? 0.6f : 0.18f);
  for (const double share : picture.separators) rule({share * width(), 0, 1, height()}, 0.6f);
}

// Between the curve and the middle lies the colour of who leads.
void ChartItem::PaintCurves(QPainter& painter, const ChartPicture& picture) const {
  if (picture.rate.empty()) return;
  const QPolygonF curve = Line(picture.rate);
  const double middle = height() / 2;
  QPolygonF area = curve;
  // Closes the curve along the middle. At a height of 200 a share of 0.75 lies at y = 50, so the
  // area there spans 50 to 100.
  area << QPointF(curve.last().x(), middle) << QPointF(curve.first().x(), middle);
  painter.setPen(Qt::NoPen);
  // The same polygon is filled twice, clipped to one half each time: above the middle in the
  // colour of picture.side, below it in the opponent's.
  for (const bool upper : {true, false}) {
    painter.setClipRect(QRectF(0, upper ? 0 : middle, width(), middle));
    painter.setBrush(
        Faint(ChartStoneColor(upper ? picture.side : ChessUtil::GetOpponentStone(picture.side)), 0.88f));
    painter.drawPolygon(area);
  }
  // The clip is still on the lower half here and would cut off the curves above the middle.
  painter.setClipping(false);
  painter.setPen(QPen(Theme::Inst().boardLine(), 1));
  painter.drawPolyline(curve);

  QPolygonF lead = Line(picture.lead);
  // Keeps the line visible at the edges. The inner max holds the upper bound at 1 or more on a
  // very low item, as std::clamp needs bounds in order.
  for (QPointF& point : lead) point.setY(std::clamp(point.y(), 1.0, std::max(1.0, height() - 1)));
  painter.setPen(QPen(Theme::Inst().chartBlue(), 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  painter.drawPolyline(lead);
}

void ChartItem::PaintBars(QPainter& painter, const ChartPicture& picture) const {
  // At least one pixel to each side, so that a narrow bar doesn't vanish.
  const double half = std::max(1.0, picture.barWidth * width() / 2);
  for (const ChartPicture::Bar& bar : picture.bars) {
    const QColor color = !redAndBlue_                       ? ChartStoneColor(bar.side)
                         : bar.side == StoneColor::SC_BLACK ? Theme::Inst().accent()
                                                            : Theme::Inst().chartBlue();
    // At turns y over, so the larger share gives the top edge.
    const QRectF place(At({bar.x, bar.to}), At({bar.x, bar.from}));
    painter.fillRect(place.adjusted(-half, 0, half, 0).toAlignedRect(), color);
  }
}

void ChartItem::PaintStones(QPainter& painter, const ChartPicture& picture) const {
  constexpr double kRadius = 6, kLabelWidth = 60, kLabelHeight = 16;
  const Theme& theme = Theme::Inst();
  QFont font(theme.Font());
  // Reckons 42 pixels a label: at a width of 300, seven stones (294) keep the full size and eight
  // (336) get a font 3 pixels smaller.
  font.setPixelSize(theme.noteSize() - (picture.stones.size() * kLabelWidth * 0.7 > width() ? 3 : 0));
  painter.setFont(font);
  for (const ChartPicture::Stone& stone : picture.stones) {
    const QPointF at = At(stone.at);
    painter.setPen(theme.boardLine());
    painter.setBrush(ChartStoneColor(stone.side));
    painter.drawEllipse(at, kRadius, kRadius);
    // A label needs 22 pixels under the stone's centre. At a height of 200 it fits below for y =
    // 177, but goes above from y = 178.
    const bool fitsBelow = at.y() + kRadius + kLabelHeight < height();
    const QRectF label(at.x() - kLabelWidth / 2,
                       fitsBelow ? at.y() + kRadius : at.y() - kRadius - kLabelHeight, kLabelWidth,
                       kLabelHeight);
    painter.setPen(theme.blackStone());
    painter.drawText(label, Qt::AlignCenter, theme.inScript(stone.text));
  }
}
