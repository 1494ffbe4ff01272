#pragma once

#include <functional>
#include <optional>

#include "records/camera/camera_feed.h"
#include "records/view/photo/photo_cropper.h"
#include "records/view/photo/photo_pane.h"

// The photo screen's first pane: the kind of recognition, and a square picture from the camera or from a
// file.
class UITakePhoto : public PhotoPane {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIImage, _PicturePhoto)
  UI_PART(UIPart, _CutArea)
  UI_PART(UIPart, _ForceRegion)
  UI_PART(UIButton, _CapturePhotoBtn)
  UI_PART(UIButton, _CloseBtn)
  UI_PART(UIButton, _OpenGallereyBtn)
  UI_PART(UIDropDown, _RoadTypeDropDown)
  UI_PART(UIText, remainLabel)
  UI_PART(UIText, cameraState)  // why the preview is empty
  UI_PART(PhotoCropper, cropper)
  UI_VALUE(bool, takesPart, TakesPart, false)  // of a board, not a whole one

 public:
  using Callback = std::function<void(const QString& path, int uploadParameter)>;
  static constexpr int PictureWidth = 1024;

  explicit UITakePhoto(QObject* parent);

  void GetTakePhotoImagePath(Callback callback);
  void SetRemainNum(int count);
  void OnCountAnswered(bool isKnown);  // after countWanted
  void GoShowPhoto(const QString& path);
  void OnRecognitionTypeChangedBystr(const QString& type);

  // Where the platform has a camera view of its own, this opens it in place of the preview.
  void OpenPlatformCamera();
  void OnRecognitionTypePromptChanged(const QString& text);
  void IOSCameraCallBack(const QString& path);

 signals:
  void countWanted();

 protected:
  void Create() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetUpDropDown();
  void OnRecognitionTypeChanged() { OnRecognitionTypeChangedBystr(_RoadTypeDropDown->GetCurContent()); }
  void OpenCamera();
  void OnFrame();
  void ShowNoCamera(const QString& why);
  void UnlessUsedUp(std::function<void()> act);
  void CapturePhoto();
  void OpenGallerey();
  void OnFileChosen(const QString& path);
  QString Save(const QImage& square) const;  // the file's path; empty, and told, when it can't be written
  void OnTakePhotoBackButtonClick();

  CameraFeed webcamTexture;
  Callback _callback;
  int targetResolution = 1280, MaxKB = 200, _roadType = 19;
  std::optional<int> _remainNum;  // until the service has told it, the service decides
  std::function<void()> wish_;    // waits for the count
  bool isInit = false;            // the camera has delivered a frame
};
