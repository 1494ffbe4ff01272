/*
 * Encodes a text into a square grey matrix, then makes a picture of it. The static calls of
 * QRCodeTool do this at once: DisposeMargin cuts the matrix down to its black points, colours it,
 * turns it and draws the icon. EncodeQRCode runs the same encoder on another thread and leaves the
 * matrix in a shared future, from which GetQRimage takes it, turned but uncut. QRCodeUtils scales
 * the static results to the size asked for.
 */
#include "hall/share/qr_code_tool.h"

#include <QPainter>
#include <QTransform>

#include <cmath>
#include <qrcodegen/qrcodegen.hpp>

namespace {

const QColor kNoColor(0, 0, 0, 0);

// 256 stays 256 and 300 becomes 512. A width of 0 gives 0, which EncodeQr answers with a null
// matrix.
int EncodedSide(double width) {
  return static_cast<int>(std::ceil(width / 256)) * 256;
}

BitMatrix EncodeQr(const QString& text, int side, int quietModules) {
  using qrcodegen::QrCode;
  if (text.isEmpty() || side <= 0) return {};
  try {
    // The text goes in as UTF-8. The -1 leaves the choice of the mask to the library, and the
    // false keeps it from raising the error correction above LOW.
    const QrCode code =
        QrCode::encodeSegments(qrcodegen::QrSegment::makeSegments(qUtf8Printable(text)), QrCode::Ecc::LOW,
                               QrCode::MIN_VERSION, QrCode::MAX_VERSION, -1, false);
    // Whole pixels for each module; what the division leaves over goes to the margin. A code of 21
    // modules on a side of 256 without quiet modules gets blocks of 12, fills 252 and has a margin
    // of 2. The largest code has 177 modules, 185 with four quiet ones on each side, so with a
    // side of at least 256 a block is never 0.
    const int block = side / (code.getSize() + 2 * quietModules),
              margin = (side - block * code.getSize()) / 2;
    BitMatrix matrix(side, side, QImage::Format_Grayscale8);
    matrix.fill(Qt::white);
    // Here y counts pixel rows but x counts modules, so y / block finds the module's row, and a
    // set module becomes a run of block zero bytes, one byte to a pixel.
    for (int y = 0; y < block * code.getSize(); ++y)
      for (int x = 0; x < code.getSize(); ++x)
        if (code.getModule(x, y / block))
          std::fill_n(matrix.scanLine(margin + y) + margin + x * block, block, 0);
    return matrix;
  } catch (const qrcodegen::data_too_long&) {
    return {};
  }
}

bool IsSetPoint(const BitMatrix& matrix, int x, int y) {
  return matrix.constScanLine(y)[x] == 0;
}

// A matrix's rows are a picture's columns, and its columns count upwards: a quarter turn, not a mirror image.
QImage Turned(const QImage& picture) {
  return picture.transformed(QTransform().rotate(-90));
}

}  // namespace

QImage QRCodeTool::NormalEncodeQRCode(const QString& code, QSize size) {
  return NormalEncodeQRCodeWithColor(code, size, kNoColor, kNoColor);
}

QImage QRCodeTool::NormalEncodeQRCodeWithColor(const QString& code, QSize size, const QColor& outColor,
                                               const QColor& inColor, const QImage& centerIcon) {
  // The width alone decides, as the matrix is square; the height is not looked at.
  const int side = EncodedSide(size.width());
  return DisposeMargin(EncodeQr(code, side, 0), {side, side}, centerIcon, outColor, inColor);
}

// DisposeMargin cuts the one quiet module off again, so it shows only in the size of the blocks:
// 21 modules on 256 get 256 / 23 = 11 pixels each instead of 12.
QImage QRCodeTool::GenerateQRCodeHasLogo(const QString& content, QSize size, const QImage& centerIcon) {
  const int side = EncodedSide(size.width());
  return DisposeMargin(EncodeQr(content, side, 1), {side, side}, centerIcon, kNoColor, kNoColor);
}

QImage QRCodeTool::DisposeMargin(const BitMatrix& bitMatrix, QSize size, const QImage& centerIcon,
                                 QColor outColor, QColor inColor) {
  // A null matrix has no size, so nothing is scanned, the extent stays empty and a null picture is
  // returned. For other matrices this keeps the reads below inside the image.
  size = size.boundedTo(bitMatrix.size());
  QRect extent;
  for (int y = 0; y < size.height(); ++y)
    for (int x = 0; x < size.width(); ++x)
      if (IsSetPoint(bitMatrix, x, y) && !extent.contains(x, y)) extent |= QRect(x, y, 1, 1);
  if (extent.isEmpty()) return {};

  const QRgb set = outColor == kNoColor ? qRgb(0, 0, 0) : outColor.rgba();
  const QRgb unset = inColor == kNoColor ? qRgb(255, 255, 255) : inColor.rgba();
  QImage picture(extent.size() - QSize(1, 1), QImage::Format_ARGB32);
  for (int y = 0; y < picture.height(); ++y)
    for (int x = 0; x < picture.width(); ++x)
      picture.setPixel(x, y, IsSetPoint(bitMatrix, extent.x() + x, extent.y() + y) ? set : unset);
  picture = Turned(picture);
  // Drawn after the turn, so that the icon stays upright. On a picture 500 wide, an icon of 24
  // starts at 250 - 12 = 238.
  if (!centerIcon.isNull())
    QPainter(&picture).drawImage(picture.width() / 2 - centerIcon.width() / 2,
                                 picture.height() / 2 - centerIcon.height() / 2, centerIcon);
  return picture;
}

void QRCodeTool::EncodeQRCode(const QString& code, QSizeF vector2) {
  constexpr int kUsualQuietZone = 4;
  if (code.isNull() || IsEncodeing()) return;
  // A shared state from std::async waits for its thread when the last future lets go of it. This
  // assignment doesn't block, since the earlier encoding is finished by now, but destroying the
  // tool during an encoding does.
  encoding_ = std::async(std::launch::async, EncodeQr, code, EncodedSide(vector2.width()), kUsualQuietZone);
}

bool QRCodeTool::IsEncodeing() const {
  // The test of valid() must come first: waiting on a future without a state is undefined.
  return encoding_.valid() && encoding_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

QImage QRCodeTool::GetQRimage() const {
  // A shared future can be read repeatedly, so the picture may be fetched again until the next
  // EncodeQRCode replaces it.
  return encoding_.valid() && !IsEncodeing() ? Turned(encoding_.get()) : QImage();
}

QImage QRCodeUtils::ScaleTexture(const QImage& source, int w, int h) {
  if (source.isNull()) return {};
  // Smooth scaling may change the pixel format, so the result is converted back to that of the
  // source.
  return source.scaled(w, h, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).convertedTo(source.format());
}

QImage QRCodeUtils::CreateQRCodeTexture(const QString& code, QSize size) {
  return ScaleTexture(QRCodeTool::NormalEncodeQRCode(code, size), size.width(), size.height());
}

QImage QRCodeUtils::CreateQRCodeTextureWithColor(const QString& code, QSize size, const QColor& outColor,
                                                 const QColor& inColor) {
  return ScaleTexture(QRCodeTool::NormalEncodeQRCodeWithColor(code, size, outColor, inColor), size.width(),
                      size.height());
}

void QRCodeUtils::CreateQRCode(const QString& code, QSize size, const std::function<void()>& callback) {
  CreateQRCodeTexture(code, size);
  if (callback) callback();
}
