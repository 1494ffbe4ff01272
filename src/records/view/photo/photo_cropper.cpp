/*
 * Keeps a point of the photograph, middle_, and a zoom, from which Side() works out the square's
 * side. A move or a zoom clamps the point and asks for a redraw in a later frame, which shows what
 * Square() cuts. Begin supplies the photograph that all this is measured by, so it comes first.
 */
#include "records/view/photo/photo_cropper.h"

#include <QPainter>

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"

PhotoCropper::PhotoCropper(QObject* parent) : UIControllerBase(parent) {
  zoom->SetRange(1, 4);
  // A smaller zoom makes the square larger, so the middle has to be clamped anew even without a
  // move.
  zoom->OnChange(this, [this] { MoveBy(0, 0); });
  btnCancel->OnClick(this, [this] { SetShown(false); });
  SetShown(false);
}

void PhotoCropper::Begin(const QImage& photo) {
  photo_ = photo;
  middle_ = QRectF(photo.rect()).center();
  zoom->SetValueSilently(1);
  Redraw();
  SetShown(true);
}

double PhotoCropper::Side() const {
  return std::max(photo_.width(), photo_.height()) / zoom->Value();
}

void PhotoCropper::MoveBy(double x, double y) {
  // A square longer than the picture makes both bounds length / 2, which holds the middle there.
  // With 4000 by 3000 pixels, zoom 1 gives a side of 4000 and y stays at 1500; zoom 2 gives 2000
  // and y may go from 1000 to 2000.
  const auto keepInside = [this](double middle, double length) {
    const double half = std::min(Side(), length) / 2;
    return std::clamp(middle, half, length - half);
  };
  middle_ = {keepInside(middle_.x() - x * Side(), photo_.width()),
             keepInside(middle_.y() - y * Side(), photo_.height())};
  // A pointer moves more often than the picture can be drawn.
  FrameLoop::Inst().After(
      this, 0, [this] { Redraw(); }, u"Redraw"_s);
}

QImage PhotoCropper::Square(int mostPixels) const {
  const int side = std::max(qRound(Side()), 1);
  QImage square(side, side, QImage::Format_RGB32);
  square.fill(Qt::darkGray);
  // The offset brings middle_ to the square's centre; what the picture doesn't cover stays grey.
  QPainter(&square).drawImage((QPointF(side, side) / 2 - middle_).toPoint(), photo_);
  if (side <= mostPixels) return square;
  return square.scaled(mostPixels, mostPixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

void PhotoCropper::Redraw() {
  constexpr int kPreviewPixels = 900;
  preview->SetPicture(Square(kPreviewPixels));
}
