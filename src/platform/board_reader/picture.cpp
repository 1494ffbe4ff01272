/*
 * Decodes pictures with Qt and converts them to and from OpenCV matrices, copying the pixels each
 * way.
 */
#include "platform/board_reader/picture.h"

#include <QImageReader>

namespace board_reader {

QImage DecodePicture(QIODevice& source) {
  constexpr int kLongestSide = 2048;
  QImageReader reader(&source);
  reader.setAutoTransform(true);
  const QSize size = reader.size();
  if (size.width() > kLongestSide || size.height() > kLongestSide) {
    // Scaling is asked for before reading, so 4096 × 3072 arrives as 2048 × 1536. An unknown size
    // is negative and sets no scale.
    reader.setScaledSize(size.scaled(kLongestSide, kLongestSide, Qt::KeepAspectRatio));
  }
  return reader.read();
}

cv::Mat ToMat(const QImage& image) {
  if (image.isNull()) return {};
  QImage rgb = image.convertToFormat(QImage::Format_RGB888);
  // The matrix only borrows the pixels of `rgb`, which go when the function returns; hence the
  // clone.
  return cv::Mat(rgb.height(), rgb.width(), CV_8UC3, rgb.bits(), rgb.bytesPerLine()).clone();
}

QImage ToImage(const cv::Mat& picture) {
  return QImage(picture.data, picture.cols, picture.rows, picture.step, QImage::Format_RGB888).copy();
}

}  // namespace board_reader
