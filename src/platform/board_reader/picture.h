#pragma once

#include <QImage>
#include <opencv2/core.hpp>

class QIODevice;

// Between Qt's pictures and the reader's, which have three bytes a pixel: red, green, blue.
namespace board_reader {

// Turned as the camera held it, and no larger than the reader has use for. Null when it is no picture.
QImage DecodePicture(QIODevice& source);

cv::Mat ToMat(const QImage& image);
QImage ToImage(const cv::Mat& picture);

}  // namespace board_reader
