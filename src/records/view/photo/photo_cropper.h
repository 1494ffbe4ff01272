#pragma once

#include <QImage>
#include <QPointF>

#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// Cuts a square out of a chosen photograph, which is moved and enlarged behind it. At first all of it is
// inside, so that nothing of the board is lost to who just goes on.
class PhotoCropper : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIImage, preview)
  UI_PART(UISlider, zoom)
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIButton, btnCancel)

 public:
  explicit PhotoCropper(QObject* parent);

  void Begin(const QImage& photo);
  Q_INVOKABLE void MoveBy(double x, double y);  // in sides of the square
  QImage Square(int mostPixels) const;

 private:
  double Side() const;  // in the photograph's pixels
  void Redraw();

  QImage photo_;
  QPointF middle_;
};
