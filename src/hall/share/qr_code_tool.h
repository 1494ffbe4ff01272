#pragma once

#include <QColor>
#include <QImage>
#include <QSizeF>

#include <functional>
#include <future>

// The points of a QR code, each module a square of them, centred in the size that was asked for.
using BitMatrix = QImage;  // grey; black where a point is set

// Turns a text into the picture of a QR code. A text that is empty or too long gives a null picture. The
// width asked for is rounded up to a multiple of 256, and the picture has no quiet zone: show it on white.
class QRCodeTool {
 public:
  static QImage NormalEncodeQRCode(const QString& code, QSize size);
  // `outColor` is that of the set points. A colour that is all zero stands for black, or for white.
  static QImage NormalEncodeQRCodeWithColor(const QString& code, QSize size, const QColor& outColor,
                                            const QColor& inColor, const QImage& centerIcon = {});
  static QImage GenerateQRCodeHasLogo(const QString& content, QSize size, const QImage& centerIcon);
  static QImage DisposeMargin(const BitMatrix& bitMatrix, QSize size, const QImage& centerIcon,
                              QColor outColor, QColor inColor);

  // The same on another thread, one at a time, and with the quiet zone.
  void EncodeQRCode(const QString& code, QSizeF vector2);
  bool IsEncodeing() const;
  QImage GetQRimage() const;  // null until it is done

 private:
  std::shared_future<BitMatrix> encoding_;
};

// QR codes of an exact size.
struct QRCodeUtils {
  static QImage ScaleTexture(const QImage& source, int w, int h);
  static QImage CreateQRCodeTexture(const QString& code, QSize size);
  static QImage CreateQRCodeTextureWithColor(const QString& code, QSize size, const QColor& outColor,
                                             const QColor& inColor);
  static void CreateQRCode(const QString& code, QSize size, const std::function<void()>& callback);
};
