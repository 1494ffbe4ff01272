/*
 * Shows one picture in a Qt Quick scene as a single textured node. A change of the source, the
 * image object or the square side goes through OnPictureChanged, which renews the implicit size; a
 * change of look goes straight to Redraw. Redraw only marks the item, and updatePaintNode makes
 * the new texture at the next frame. Qt calls that while the GUI thread is blocked, so it can read
 * the properties without a lock.
 */
#include "ui/kit/assets/picture_item.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>

#include <algorithm>
#include <cmath>

PictureItem::PictureItem(QQuickItem* parent) : QQuickItem(parent) {
  // Without this flag Qt never calls updatePaintNode.
  setFlag(ItemHasContents);
  for (auto signal : {&PictureItem::sourceChanged, &PictureItem::squareChanged})
    connect(this, signal, this, &PictureItem::OnPictureChanged);
  for (auto signal : {&PictureItem::tintChanged, &PictureItem::tintAllChanged, &PictureItem::coverChanged,
                      &PictureItem::stretchChanged, &PictureItem::roundChanged, &PictureItem::radiusChanged,
                      &PictureItem::fillAmountChanged, &PictureItem::fillRoundChanged})
    connect(this, signal, this, &PictureItem::Redraw);
}

void PictureItem::SetImage(UIImage* image) {
  if (image == image_) return;
  // Cuts only the old image's links to this item; its other listeners stay.
  if (image_) disconnect(image_, nullptr, this, nullptr);
  image_ = image;
  if (image) connect(image, &UIImage::pictureChanged, this, &PictureItem::OnPictureChanged);
  Q_EMIT imageChanged();
  OnPictureChanged();
}

void PictureItem::OnPictureChanged() {
  const QSize size = Picture().isNull() ? Pictures::SizeOf(Source()) : Picture().size();
  // The size of a picture that isn't found is -1 by -1, which must not become the implicit size.
  setImplicitSize(Square() > 0 ? Square() : std::max(0, size.width()),
                  Square() > 0 ? Square() : std::max(0, size.height()));
  if (std::exchange(found_, size.isValid() && !size.isEmpty()) != found_) Q_EMIT foundChanged();
  Redraw();
}

void PictureItem::Redraw() {
  // update() alone would keep the old texture: updatePaintNode draws again only when this is set
  // or there is no node.
  changed_ = true;
  update();
}

void PictureItem::geometryChange(const QRectF& now, const QRectF& before) {
  QQuickItem::geometryChange(now, before);
  // A mere move keeps the texture.
  if (now.size() != before.size()) Redraw();
}

void PictureItem::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickItem::itemChange(change, data);
  if (change == ItemDevicePixelRatioHasChanged || change == ItemSceneChange) Redraw();
}

QImage PictureItem::Drawn() const {
  const double ratio = window() ? window()->effectiveDevicePixelRatio() : 1;
  Pictures::Look look;
  // The look is in device pixels, so the radius is scaled below as well. Rounded up: a width of
  // 24.5 at a ratio of 1.5 is 36.75 and gives 37.
  look.size = QSize(std::ceil(width() * ratio), std::ceil(height() * ratio));
  look.fit = Stretch() ? Pictures::Stretch : Cover() ? Pictures::Cover : Pictures::Inside;
  look.tint = Tint();
  look.tintAll = TintAll();
  look.round = Round();
  look.radius = Radius() * ratio;
  QImage image = Picture().isNull() ? Pictures::Draw(Source(), look) : Pictures::Draw(Picture(), look);
  const double part = std::clamp(FillAmount(), 0., 1.);
  if (part >= 1 || image.isNull()) return image;
  QImage filled(image.size(), QImage::Format_ARGB32_Premultiplied);
  filled.fill(Qt::transparent);
  QPainter painter(&filled);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.setBrush(QBrush(image));
  if (FillRound()) {
    // The circle's radius is the longer side, so the pie reaches past the corners: for 30x40 it is
    // 40, and a corner is 25 from the centre.
    const double side = 2.0 * std::max(image.width(), image.height());
    const QRectF around(image.width() / 2.0 - side / 2, image.height() / 2.0 - side / 2, side, side);
    // Qt counts sixteenths of a degree, anticlockwise from three o'clock. 90 * 16 is the top and a
    // negative span runs clockwise: a part of 0.25 gives -1440, from the top to the right.
    painter.drawPie(around, 90 * 16, -std::lround(part * 360 * 16));
  } else {
    painter.drawRect(QRectF(0, 0, image.width() * part, image.height()));
  }
  return filled;
}

QSGNode* PictureItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
  auto* node = static_cast<QSGImageNode*>(old);
  if (!node || changed_) {
    // An empty size would mean the picture's own size to Pictures, so an item without area must
    // not be drawn at all.
    const QImage image = width() > 0 && height() > 0 ? Drawn() : QImage();
    if (image.isNull()) {
      delete node;
      return nullptr;
    }
    if (!node) {
      node = window()->createImageNode();
      // The node deletes its texture when it gets another or goes away; otherwise each redraw
      // would leave one behind.
      node->setOwnsTexture(true);
      node->setFiltering(QSGTexture::Linear);
    }
    node->setTexture(window()->createTextureFromImage(image));
    changed_ = false;
  }
  node->setRect(boundingRect());
  return node;
}
