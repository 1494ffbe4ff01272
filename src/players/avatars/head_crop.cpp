/*
 * Loads a photograph within limits and keeps its zoom, turn and offset so that it covers the
 * head's square. Reset starts from a photograph and a scale; SetScale, Turn and MoveBy then change
 * the state, and Draw renders it without altering it. The offset is kept in head pixels after
 * scaling and turning, which is why zooming and turning must adjust it as well.
 */
#include "players/avatars/head_crop.h"

#include <QFileInfo>
#include <QImageReader>
#include <QPainter>

#include <algorithm>

#include "engine/literals.h"

HeadCrop::Photo HeadCrop::Load(const QString& path) {
  constexpr qint64 kMostBytes = 20 << 20, kMostPixels = 50'000'000;
  constexpr int kSharpest = 2 * kSide;  // the shorter side at the closest zoom
  const QString unreadable = u"无法读取这张图片，请选择 JPG 或 PNG 图片"_s, huge = u"图片太大，请换一张吧"_s;
  if (QFileInfo(path).size() > kMostBytes) return {{}, huge};
  QImageReader reader(path);
  reader.setDecideFormatFromContent(true);
  reader.setAutoTransform(true);
  if (reader.format() != "png" && reader.format() != "jpeg") return {{}, unreadable};
  // Read without decoding the pixels, so an oversized picture is refused before memory is spent on
  // it.
  const QSize size = reader.size();
  if (qint64(size.width()) * size.height() > kMostPixels) return {{}, huge};
  // The shorter side becomes 1000: 4000 x 3000 is read as 1333 x 1000. The box is square, so a
  // turn stored in the file doesn't matter.
  if (std::min(size.width(), size.height()) > kSharpest)
    reader.setScaledSize(size.scaled(kSharpest, kSharpest, Qt::KeepAspectRatioByExpanding));
  const QImage picture = reader.read();
  return {picture, picture.isNull() ? unreadable : QString()};
}

double HeadCrop::FittingScale(const QSize& photo) {
  // 1000 x 400 gives 500 / 400 = 1.25. The lower bound of 1 avoids dividing by zero for an empty
  // picture.
  return double(kSide) / std::max(1, std::min(photo.width(), photo.height()));
}

void HeadCrop::Reset(const QImage& photo, double scale) {
  *this = {};
  photo_ = photo;
  scale_ = scale;
}

void HeadCrop::SetScale(double scale) {
  offset_ *= scale / scale_;  // what is in the middle stays there
  scale_ = scale;
  // An empty step only clamps: zooming out leaves less room, and the old offset could uncover an
  // edge.
  MoveBy({});
}

void HeadCrop::Turn(int quarters) {
  // May turn negative, as % keeps the sign; Draw and the parity test in MoveBy work with that too.
  quarters_ = (quarters_ + quarters) % 4;
  offset_ = QTransform().rotate(90 * quarters).map(offset_);
}

void HeadCrop::MoveBy(const QPointF& step) {
  const QSizeF size = QSizeF(quarters_ % 2 ? photo_.size().transposed() : photo_.size()) * scale_;
  const auto within = [](double offset, double length) {
    // Half of what sticks out of the square. 1000 x 400 at 1.25 is 1250 x 500: 375 to either side,
    // none up or down.
    const double room = std::max(0.0, (length - kSide) / 2);
    return std::clamp(offset, -room, room);
  };
  offset_ = {within(offset_.x() + step.x(), size.width()), within(offset_.y() + step.y(), size.height())};
}

QImage HeadCrop::Draw(int margin) const {
  QImage drawn(kSide + 2 * margin, kSide + 2 * margin, QImage::Format_ARGB32_Premultiplied);
  drawn.fill(Qt::transparent);
  QPainter painter(&drawn);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  // The picture undergoes these steps from last to first: centred on the origin, scaled, turned,
  // then moved into place.
  painter.translate(QRectF(drawn.rect()).center() + offset_);
  painter.rotate(90 * quarters_);
  painter.scale(scale_, scale_);
  painter.drawImage(-QRectF(photo_.rect()).center(), photo_);
  return drawn;
}
