#pragma once

#include <QByteArray>
#include <QImage>

// Reads the first image of a GIF: a picture as large as the logical screen, transparent where the image
// leaves it free. The bytes may come from anywhere.
class GIFDecoder {
 public:
  // A null picture when the bytes are no GIF. Image data that ends early is filled up with colour 0 of the
  // table.
  static QImage Decode(const QByteArray& data);
};
