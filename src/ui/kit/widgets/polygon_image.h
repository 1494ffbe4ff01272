#pragma once

#include <QPolygonF>
#include <QQuickItem>

#include "ui/kit/ui_part.h"

// Narrows where a thing takes the pointer to the box around a polygon:
//   MouseArea { containmentMask: PolygonImage { polyCollider: [Qt.point(0, 0), …] } }
class PolygonImage : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(QList<QPointF>, polyCollider, PolyCollider, {})

 public:
  using QQuickItem::QQuickItem;
  bool contains(const QPointF& point) const override {
    return QPolygonF(PolyCollider()).boundingRect().contains(point);
  }
};

// The same, to the polygon itself.
class UnregularButtonWithCollider : public PolygonImage {
  Q_OBJECT
  QML_ELEMENT

 public:
  using PolygonImage::PolygonImage;
  bool contains(const QPointF& point) const override {
    return QPolygonF(PolyCollider()).containsPoint(point, Qt::OddEvenFill);
  }
};
