/*
 * Tells a picture's format from its first bytes, and decodes GIFs from bytes or from a named file
 * into m_texture.
 */
#include "http/pictures/image_type.h"

#include <QFile>

#include "http/pictures/gif_decoder.h"

namespace ImageHelper {

ImageType ImageTypeHelper::GetImageType(const QByteArray& header) {
  static const std::pair<QByteArray, ImageType> signatures[] = {
      {"BM", ImageType::Bmp},       {"GIF89a", ImageType::Gif},
      {"GIF87a", ImageType::Gif},   {"\x89PNG\r\n\x1a\n", ImageType::Png},
      {"\xff\xd8", ImageType::Jpg},
  };
  // Eight bytes is the length of the longest signature, PNG's; a shorter header is Null even if it
  // starts with BM.
  if (header.size() < 8) return ImageType::Null;
  for (const auto& [start, type] : signatures)
    if (header.startsWith(start)) return type;
  return ImageType::Null;
}

bool GifReader::Open(const QByteArray& data) {
  const QImage picture = GIFDecoder::Decode(data);
  // A failed decode leaves m_texture as it was.
  if (picture.isNull()) return false;
  m_texture = picture;
  return true;
}

bool GifReader::Open(const QString& name) {
  QFile file(name);
  return file.open(QIODevice::ReadOnly) && Open(file.readAll());
}

}  // namespace ImageHelper
