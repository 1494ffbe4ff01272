/*
 * Tells picture formats apart by their first bytes, and turns a GIF from memory or from a file
 * into a picture through OpenGif and CloseGif.
 */
#include "http/legacy/image_type.h"

#include <QFile>

#include <memory>

#include "http/legacy/gif_library.h"

namespace ImageHelper {

ImageType ImageTypeHelper::GetImageType(const QByteArray& header) {
  static const std::pair<QByteArray, ImageType> signatures[] = {
      {"BM", ImageType::Bmp},       {"GIF89a", ImageType::Gif},
      {"GIF87a", ImageType::Gif},   {"\x89PNG\r\n\x1a\n", ImageType::Png},
      {"\xff\xd8", ImageType::Jpg},
  };
  // The length counts even for short signatures: "BM" alone gives Null.
  if (header.size() < 8) return ImageType::Null;
  for (const auto& [start, type] : signatures)
    if (header.startsWith(start)) return type;
  return ImageType::Null;
}

bool GifReader::Open(const QByteArray& data) {
  int width = 0, height = 0;
  const std::unique_ptr<void, decltype(&CloseGif)> pixels(
      OpenGif(data.constData(), static_cast<int32_t>(data.size()), &width, &height), CloseGif);
  if (!pixels) return false;
  // The inner QImage only borrows the pixels, so copy() must run before `pixels` frees them on
  // return.
  m_texture = QImage(static_cast<const uchar*>(pixels.get()), width, height, QImage::Format_RGBA8888).copy();
  return true;
}

bool GifReader::Open(const QString& name) {
  QFile file(name);
  return file.open(QIODevice::ReadOnly) && Open(file.readAll());
}

}  // namespace ImageHelper
