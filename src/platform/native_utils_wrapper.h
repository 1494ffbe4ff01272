#pragma once

#include <QObject>
#include <QString>

#include <functional>

#include "engine/literals.h"

class QImage;
class QRectF;

// The phone platform's services on a desktop: permissions are granted, the camera and the gallery are a file
// dialog.
//
// An answer that comes later goes to the receiver registered under the two names that the request carries:
//   NativeUtilsWrapper::RegisterReceiver("UIPropHead", "GoShowPhoto", this, [this](const QString& path) { …
//   }); NativeUtilsWrapper::GetPhotoPathFromGallery("UIPropHead", "GoShowPhoto", "GoCancel");
class NativeUtilsWrapper {
 public:
  using Receiver = std::function<void(const QString& path)>;
  enum class Kind { Picture, PictureOrVideo };
  using Picker = std::function<void(Kind, Receiver done)>;  // an empty path: cancelled

  static void SetPicker(Picker picker);  // the window's file dialog
  static void RegisterReceiver(const QString& gameobject, const QString& method, QObject* owner,
                               Receiver receiver);

  // 0 granted, -1 denied.
  static int CheckCameraPremission() { return 0; }
  static int CheckExternalStoragePremission() { return 0; }
  static int CheckRecordAudioPremission() { return 0; }
  static int CheckRecordAudioPremissionGrant() { return CheckRecordAudioPremission(); }
  static int GetRecordPower(const QString& powerType) { return 0; }
  static bool GetRecord(const QString& powerType) { return GetRecordPower(powerType) == 0; }
  static bool GetRecordStat(const QString& powerType) { return GetRecordPower(powerType) == 0; }
  static bool CheckIOSCarmeLimit() { return CheckCameraPremission() == 0; }
  static bool CheckIOSPhotoLibrary() { return false; }
  enum PowerType { camera = 1, location, video, assetsLibrary, addressBook };
  static bool CheckPower(int index) { return index == camera && CheckIOSCarmeLimit(); }
  static void GetPremissionGrant(const QString& premissionStr, int value) {}
  static void GetCameraPremissionGrant() {}
  static void GetExternalStoragePremission() {}
  static void GetRecordAudioPremissionGrant() {}
  static void GetInstallPackagePremissionGrant() {}

  // The chosen picture, scaled and compressed into `imagePath`.
  static void OpenNativeCameraView(const QString& gameobject, const QString& callback,
                                   const QString& imagePath, int resolution, int maxKB,
                                   int remainingCount = 1, int isSquareCropping = 0);
  static void GetScaledPhotoFromGallery(const QString& gameobject, const QString& callback,
                                        const QString& imagePath, int resolution, int maxKB,
                                        int remainingCount = 1, int isSquareCropping = 0);
  // The chosen file itself.
  static void GetPhotoPathFromGallery(const QString& gameobject, const QString& callback_OK,
                                      const QString& callback_Cancel);
  static void GetPhotoOrVideoPathFromGallery(const QString& gameobject, const QString& callback_OK,
                                             const QString& callback_Cancel);

  // Copies a picture into the user's picture folder; false when it can't.
  static bool SaveImageToGallery(const QString& imagePath, int resolution, int maxKB);
  static bool SaveImageToGallery(const QString& imagePath, int Width, int Heigth, int maxKB);
  static QString GalleryPath(const QString& imagePath);  // where they put it

  static bool OpenURLWithExteralExplore(const QString& url);  // false when no browser takes it
  static QString GetAndroidSDcardDir() { return {}; }  // none: callers use the application's own folder
  static int GetSDKInt() { return 0; }                 // no phone system
  static QString GetDeviceProductor();
  static float GetAndroidDpi();
  static int GetIOSWifiLevel() { return 0; }
  static int SetDeviceVibrator(qint64 tiemr) { return -1; }  // there is nothing to shake
  static void ResponVantaLife() {}
  // Settings of a platform's own camera view; the file dialog has none.
  static void SetResolutionAndMaxKB(int resolution, int maxKB) {}
  static void InitIOSRecognitionType(const QString& gameobject, const QString& typeCallback,
                                     const QString& defaultType, const QString& allTypes,
                                     const QString& promptCallback, const QString& prompt) {}

  // Writes `from` as a JPEG of at most this size, in pixels and (as far as quality allows) in kilobytes.
  static bool WriteScaled(const QString& from, const QString& to, int width, int height, int maxKB,
                          bool square);
  static bool WriteScaled(QImage picture, const QString& to, int width, int height, int maxKB);
};

// The phone activity's own calls. The settings page asks for its permission dialog, which a desktop doesn't
// have.
class AndroidHelper {
 public:
  inline static const QString RecordShowDialogSetting = u"RecordShowDialogSetting"_s;
  static void Call(const QString& method) {}
  static int GetWifiPower();  // 0 at -90 dBm and without a wireless link, one more for every 10 dBm
  static QString GetCarrierName() { return u"Unkonwn"_s; }  // a desktop has no telephone service
  static int GetMobileSignalPower() { return 0; }           // and so no signal
  static QRectF GetSafeArea();                              // of the screen: what no panel covers
  static void ToastText(const QString& text);
  static void SetToaster(std::function<void(const QString& text)> toaster);  // the window's floating tip
  static void RestartApp(int = 0);
};
