#pragma once

#include <QByteArray>
#include <QImage>

namespace ImageHelper {

enum class ImageType { Null = 0, Png = 1, Jpg = 2, Gif = 3, Bmp = 4 };

class ImageTypeHelper {
 public:
  // A picture's format by its first bytes, of which at least eight are needed.
  static ImageType GetImageType(const QByteArray& header);
};

// Turns a GIF into a picture. A read that fails leaves the last picture as it was.
class GifReader {
 public:
  bool Open(const QByteArray& data);
  bool Open(const QString& name);  // a file; false when it is missing or empty
  const QImage& texture() const { return m_texture; }

 private:
  QImage m_texture;
};

}  // namespace ImageHelper
