#pragma once

#include <QImage>
#include <QPointF>
#include <QString>

// How a photograph lies behind the square that becomes the head. Lengths are pixels of that head.
class HeadCrop {
 public:
  static constexpr int kSide = 500;

  // A photograph from a file, upright and no larger than a head can show; or why there is none.
  struct Photo {
    QImage picture;
    QString fault;
  };
  static Photo Load(const QString& path);
  static double FittingScale(const QSize& photo);  // its shorter side spans the square

  void Reset(const QImage& photo, double scale);
  void SetScale(double scale);
  void Turn(int quarters);  // clockwise
  void MoveBy(const QPointF& step);

  // The square, with `margin` of what lies around it. The photograph always covers the square.
  QImage Draw(int margin = 0) const;

 private:
  QImage photo_;
  double scale_ = 1;
  int quarters_ = 0;
  QPointF offset_;  // of the photograph's middle from the square's
};
