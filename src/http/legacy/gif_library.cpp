/*
 * Decodes a GIF into RGBA pixels and hands them out in a malloc block that CloseGif frees, since
 * the image itself ends with the call.
 */
#include "http/legacy/gif_library.h"

#include <cstdlib>
#include <cstring>

#include "http/pictures/gif_decoder.h"

void* OpenGif(const void* pData, int32_t len, int32_t* width, int32_t* height) {
  *width = *height = 0;
  if (!pData || len <= 0) return nullptr;
  const auto file = QByteArray::fromRawData(static_cast<const char*>(pData), len);
  const QImage picture = GIFDecoder::Decode(file).convertToFormat(QImage::Format_RGBA8888);
  void* pixels = picture.isNull() ? nullptr : std::malloc(static_cast<size_t>(picture.sizeInBytes()));
  if (!pixels) return nullptr;
  // Rows of four-byte pixels need no padding, so one copy gives width * 4 bytes per row.
  std::memcpy(pixels, picture.constBits(), static_cast<size_t>(picture.sizeInBytes()));
  *width = picture.width();
  *height = picture.height();
  return pixels;
}

void CloseGif(void* pGif) {
  std::free(pGif);
}
