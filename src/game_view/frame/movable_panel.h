#pragma once

#include <QPointer>
#include <QQuickItem>

// A place in a screen whose content can be taken elsewhere and brought back: the place keeps its room in the
// layout, so whatever comes back fills it exactly as before.
class MovablePanel : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QQuickItem* panel READ Panel WRITE SetPanel)

 public:
  explicit MovablePanel(QQuickItem* parent = nullptr) : QQuickItem(parent) {}

  QQuickItem* Panel() const { return panel_; }
  void SetPanel(QQuickItem* panel);
  bool IsAway() const { return away_; }
  void MoveTo(QQuickItem* parent, const QRectF& place, double scale,
              int index = -1);  // -1: above the others there
  void MoveBack();

 protected:
  void geometryChange(const QRectF& now, const QRectF& old) override;

 private:
  QPointer<QQuickItem> panel_;
  bool away_ = false;
};
