/*
 * Turns Qt arguments into the plain pointers that the library's functions take, and passes each
 * call straight on. Neither class keeps state, so the order of calls is left to whoever holds the
 * object. The Windows methods here write to the log and call no library; the rest of that class is
 * in the header.
 */
#include "records/camera/rurovezu_platform.h"

#include <QByteArray>

#include <vector>

#include "engine/literals.h"
#include "foundation/log.h"

namespace RURovezuSDK {

bool RURovezuPlatformAndroid::SetSavedFolder(const QString& folder) {
  Log::Info(u"RURovezuPlatformAndroid SetSavedFolder "_s + folder);
  return RURovezuNativeAndroid::SetSavedFolder(folder.toUtf8().constData());
}

void RURovezuPlatformAndroid::ApplyChessBoardVertex(const double* vertices, int length) {
  RURovezuNativeAndroid::ApplyChessBoardVertex(vertices, length);
}

void RURovezuPlatformAndroid::StartDetect(int format, int frameWidth, int frameHeight,
                                          const QStringList& phoneNumberArray, const QString& message,
                                          const QString& history) {
  // `numbers` owns the UTF-8 bytes and `texts` only points into them, so both must last until the
  // library's StartDetect returns. When `numbers` grows, its QByteArray objects move but their
  // character data stays where it is, which keeps the earlier pointers good.
  std::vector<QByteArray> numbers;
  std::vector<const char*> texts;
  for (const QString& number : phoneNumberArray)
    texts.push_back(numbers.emplace_back(number.toUtf8()).constData());
  // The closing null isn't counted: two numbers make three pointers and a length of 2.
  texts.push_back(nullptr);
  // Without numbers the library gets a null pointer and a length of 0, not an array with just the
  // closing null. The bytes of `message` and `history` are temporaries that end with this
  // statement.
  RURovezuNativeAndroid::StartDetect(format, frameWidth, frameHeight,
                                     numbers.empty() ? nullptr : texts.data(), numbers.size(),
                                     message.toUtf8().constData(), history.toUtf8().constData());
}

void RURovezuPlatformAndroid::TickImgFrame(const uint8_t* frameData, int frameDataLength) {
  RURovezuNativeAndroid::TickImgFrame(frameData, frameDataLength);
}

void RURovezuPlatformAndroid::StopDetect() {
  RURovezuNativeAndroid::StopDetect();
}

void RURovezuPlatformAndroid::UnInitSDK() {
  Log::Info(u"RURovezuPlatformAndroid UnInitSDK"_s);
  RURovezuNativeAndroid::UnInitSDK();
}

bool RURovezuPlatformAndroid::CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight,
                                                       const double* imgPosArray, int imgPosLen,
                                                       double* outMatrixArray) {
  return RURovezuNativeAndroid::CalcInvPerspectiveMatrix(targetImgWidth, targetImgHeight, imgPosArray,
                                                         imgPosLen, outMatrixArray);
}

bool RURovezuPlatformWin::SetSavedFolder(const QString& folder) {
  Log::Info(u"RURovezuPlatformWin SetSavedFolder "_s + folder);
  return true;
}

void RURovezuPlatformWin::UnInitSDK() {
  Log::Info(u"RURovezuPlatformWin unInitSDK"_s);
}

}  // namespace RURovezuSDK
