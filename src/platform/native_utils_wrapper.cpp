/*
 * Lets the user pick pictures, writes them as JPEG files within limits of size, and passes on a
 * few requests to the system. Picking gives no direct result: the path goes to the receiver
 * registered under the pair of gameobject and method, so SetPicker and RegisterReceiver have to be
 * called beforehand. Picked and saved pictures alike end in WriteScaled. The receivers, the picker
 * and the toaster are shared by the whole process without a lock, so these calls belong on one
 * thread.
 */
#include "platform/native_utils_wrapper.h"

#include <QBuffer>
#include <QDir>
#include <QFileInfo>
#include <QGuiApplication>
#include <QImageReader>
#include <QPointer>
#include <QScreen>
#include <QStandardPaths>

#include <algorithm>
#include <map>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "platform/device.h"
#include "platform/profile.h"

namespace {
struct Entry {
  // Turns null when the owner is destroyed, after which Answer no longer calls the receiver, whose
  // captures may be gone.
  QPointer<QObject> owner;
  NativeUtilsWrapper::Receiver receiver;
};
std::map<std::pair<QString, QString>, Entry> receivers;
NativeUtilsWrapper::Picker picker;

// An answer that nobody is registered for, or whose owner is gone, is dropped silently.
void Answer(const QString& gameobject, const QString& method, const QString& path) {
  const auto entry = receivers.find({gameobject, method});
  if (entry == receivers.end() || !entry->second.owner) return;
  const auto receiver = entry->second.receiver;  // it may register anew
  receiver(path);
}

// Answers with `imagePath` once the scaled copy is written there, and with an empty path if the
// user picked nothing or the copy failed.
void PickScaled(const QString& gameobject, const QString& callback, const QString& imagePath, int resolution,
                int maxKB, bool square) {
  // Without a picker the answer comes at once, as if the user had cancelled, so the caller isn't
  // left waiting.
  if (!picker) return Answer(gameobject, callback, {});
  // Captures by value, since the picker may call back long after this function has returned.
  picker(NativeUtilsWrapper::Kind::Picture, [=](const QString& path) {
    const bool done = !path.isEmpty() &&
                      NativeUtilsWrapper::WriteScaled(path, imagePath, resolution, resolution, maxKB, square);
    Answer(gameobject, callback, done ? imagePath : QString());
  });
}

// Hands on the picked file's own path, unscaled. The outcome shows in which of the two methods is
// called.
void PickPath(NativeUtilsWrapper::Kind kind, const QString& gameobject, const QString& ok,
              const QString& cancel) {
  if (!picker) return Answer(gameobject, cancel, {});
  picker(kind, [=](const QString& path) { Answer(gameobject, path.isEmpty() ? cancel : ok, path); });
}
}  // namespace

void NativeUtilsWrapper::SetPicker(Picker newPicker) {
  picker = std::move(newPicker);
}

void NativeUtilsWrapper::RegisterReceiver(const QString& gameobject, const QString& method, QObject* owner,
                                          Receiver receiver) {
  // A second registration under the same two names replaces the first.
  receivers[{gameobject, method}] = {owner, std::move(receiver)};
}

// Opens the same picker as the gallery does; the last two numbers have no effect.
void NativeUtilsWrapper::OpenNativeCameraView(const QString& gameobject, const QString& callback,
                                              const QString& imagePath, int resolution, int maxKB, int, int) {
  PickScaled(gameobject, callback, imagePath, resolution, maxKB, false);
}

void NativeUtilsWrapper::GetScaledPhotoFromGallery(const QString& gameobject, const QString& callback,
                                                   const QString& imagePath, int resolution, int maxKB, int,
                                                   int isSquareCropping) {
  PickScaled(gameobject, callback, imagePath, resolution, maxKB, isSquareCropping);
}

void NativeUtilsWrapper::GetPhotoPathFromGallery(const QString& gameobject, const QString& callback_OK,
                                                 const QString& callback_Cancel) {
  PickPath(Kind::Picture, gameobject, callback_OK, callback_Cancel);
}

void NativeUtilsWrapper::GetPhotoOrVideoPathFromGallery(const QString& gameobject, const QString& callback_OK,
                                                        const QString& callback_Cancel) {
  PickPath(Kind::PictureOrVideo, gameobject, callback_OK, callback_Cancel);
}

bool NativeUtilsWrapper::SaveImageToGallery(const QString& imagePath, int resolution, int maxKB) {
  return SaveImageToGallery(imagePath, resolution, resolution, maxKB);
}

bool NativeUtilsWrapper::SaveImageToGallery(const QString& imagePath, int Width, int Heigth, int maxKB) {
  return WriteScaled(imagePath, GalleryPath(imagePath), Width, Heigth, maxKB, false);
}

QString NativeUtilsWrapper::GalleryPath(const QString& imagePath) {
  const QDir gallery(QStandardPaths::writableLocation(QStandardPaths::PicturesLocation));
  // completeBaseName cuts only the last suffix: "shots/game.1.png" becomes "game.1.jpg". Pictures
  // from different folders with the same name thus share one file in the gallery.
  return gallery.filePath(QFileInfo(imagePath).completeBaseName() + u".jpg"_s);
}

bool NativeUtilsWrapper::OpenURLWithExteralExplore(const QString& url) {
  return Device::OpenInBrowser(url);
}

bool NativeUtilsWrapper::WriteScaled(const QString& from, const QString& to, int width, int height, int maxKB,
                                     bool square) {
  QImageReader reader(from);
  // Turns the picture as its orientation tag says, so that width, height and the square below
  // refer to what the viewer sees.
  reader.setAutoTransform(true);
  QImage picture = reader.read();
  if (picture.isNull()) return false;
  if (square) {
    const int side = std::min(picture.width(), picture.height());
    // Cuts from the middle: a picture of 400 by 300 loses 50 columns on each side. This comes
    // before scaling, so the square fills the wanted size.
    picture = picture.copy((picture.width() - side) / 2, (picture.height() - side) / 2, side, side);
  }
  return WriteScaled(picture, to, width, height, maxKB);
}

bool NativeUtilsWrapper::WriteScaled(QImage picture, const QString& to, int width, int height, int maxKB) {
  // Only ever shrinks and keeps the proportions: 4000 by 3000 within 1024 by 1024 becomes 1024 by
  // 768. A width or height of 0 or less means no limit.
  if (width > 0 && height > 0 && (picture.width() > width || picture.height() > height))
    picture = picture.scaled(width, height, Qt::KeepAspectRatio, Qt::SmoothTransformation);

  QByteArray bytes;
  // Tries the qualities 90, 70, 50, 30 and 10 until the file fits. If even 10 is too large, that
  // last attempt is written all the same; with maxKB at 0 or less the first is taken.
  for (int quality = 90; quality >= 10; quality -= 20) {
    QBuffer buffer(&bytes);
    // Truncate empties `bytes`, which still holds the previous, larger attempt.
    buffer.open(QIODevice::WriteOnly | QIODevice::Truncate);
    if (!picture.save(&buffer, "JPG", quality)) return false;
    if (maxKB <= 0 || bytes.size() <= maxKB * 1024) break;
  }
  return WriteFileSafely(to, bytes);
}

QString NativeUtilsWrapper::GetDeviceProductor() {
  return QString::fromUtf8(ReadWholeFile("/sys/class/dmi/id/sys_vendor")).trimmed();
}

float NativeUtilsWrapper::GetAndroidDpi() {
  return AppRoot::AndroidDeviceDPI();
}

// Below two lines of headings: name, status, quality, and the level in dBm.
int AndroidHelper::GetWifiPower() {
  const QByteArrayList first =
      ReadWholeFile("/proc/net/wireless").split('\n').value(2).simplified().split(' ');
  // Turns the level into a small number of steps: -50 dBm gives 4, -90 gives 0. Without a wireless
  // interface the line is missing and the result is 0 as well.
  return first.size() > 3 ? (static_cast<int>(first[3].toDouble()) + 90) / 10 : 0;
}

QRectF AndroidHelper::GetSafeArea() {
  const QScreen* screen = QGuiApplication::primaryScreen();
  // The part of the screen that panels and docks leave free; empty when there is no screen.
  return screen ? screen->availableGeometry() : QRect();
}

static std::function<void(const QString&)> windowToaster;

void AndroidHelper::SetToaster(std::function<void(const QString&)> toaster) {
  windowToaster = std::move(toaster);
}

// Before a window has set its toaster, the text goes to the log instead of being lost.
void AndroidHelper::ToastText(const QString& text) {
  if (windowToaster) return windowToaster(text);
  qWarning().noquote() << "No window to show this in:" << text;
}

void AndroidHelper::RestartApp(int) {
  AppRoot::RestartApp();
}
