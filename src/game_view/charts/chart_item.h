#pragma once

#include <QPointer>
#include <QQuickPaintedItem>

#include "game_view/charts/gaming_chart_base.h"

// Paints a chart's picture. The handle is an item above it, so that a step paints nothing here.
class ChartItem : public QQuickPaintedItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(GamingChartBase* chart READ Chart WRITE SetChart NOTIFY chartChanged)
  // The bars in red for black and blue for white, in place of the stones' colours.
  Q_PROPERTY(bool redAndBlue MEMBER redAndBlue_ NOTIFY chartChanged)

 public:
  explicit ChartItem(QQuickItem* parent = nullptr);

  GamingChartBase* Chart() const { return chart_; }
  void SetChart(GamingChartBase* chart);
  void paint(QPainter* painter) override;

 signals:
  void chartChanged();

 protected:
  void geometryChange(const QRectF& now, const QRectF& old) override;

 private:
  QPointF At(const QPointF& share) const { return {share.x() * width(), (1 - share.y()) * height()}; }
  QPolygonF Line(const std::vector<QPointF>& shares) const;
  void PaintGround(QPainter& painter, const ChartPicture& picture) const;
  void PaintCurves(QPainter& painter, const ChartPicture& picture) const;
  void PaintBars(QPainter& painter, const ChartPicture& picture) const;
  void PaintStones(QPainter& painter, const ChartPicture& picture) const;

  QPointer<GamingChartBase> chart_;
  bool redAndBlue_ = false;
};
