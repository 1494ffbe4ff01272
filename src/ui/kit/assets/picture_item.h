#pragma once

#include <QPointer>
#include <QQuickItem>

#include "ui/kit/assets/pictures.h"
#include "ui/kit/controls.h"

// Draws a picture or an icon, sharp at its size, in one colour when it is an icon. AppIcon, AppImage and
// AppHead are made of it. It never loads from the network.
class PictureItem : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(QString, source, Source, {})  // as for Pictures
  // A control object whose picture, when it has one, is drawn in place of the source.
  Q_PROPERTY(UIImage* image READ Image WRITE SetImage NOTIFY imageChanged)
  UI_VALUE(QColor, tint, Tint, {})
  UI_VALUE(bool, tintAll, TintAll, false)
  UI_VALUE(bool, cover, Cover, false)  // fill the area and cut what is over
  UI_VALUE(bool, stretch, Stretch, false)
  UI_VALUE(bool, round, Round, false)
  UI_VALUE(double, radius, Radius, 0)
  UI_VALUE(double, fillAmount, FillAmount, 1)  // the part that is drawn …
  UI_VALUE(int, square, Square, 0)             // the side that a layout gives it; 0: the picture's own size
  UI_VALUE(bool, fillRound, FillRound, false)  // … clockwise from the top, or else from the left
  Q_PROPERTY(bool found READ Found NOTIFY foundChanged)

 public:
  explicit PictureItem(QQuickItem* parent = nullptr);
  bool Found() const { return found_; }
  UIImage* Image() const { return image_; }
  void SetImage(UIImage* image);

 Q_SIGNALS:
  void foundChanged();
  void imageChanged();

 protected:
  QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
  void geometryChange(const QRectF& now, const QRectF& before) override;
  void itemChange(ItemChange change, const ItemChangeData& data) override;

 private:
  void OnPictureChanged();
  void Redraw();
  QImage Drawn() const;
  QImage Picture() const { return image_ ? image_->Picture() : QImage(); }
  QPointer<UIImage> image_;
  bool found_ = false, changed_ = true;
};
