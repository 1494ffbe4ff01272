#pragma once

#include <deque>

#include "records/view/keeping/camera_device_controller.h"
#include "ui/ui_controller_base.h"

class UIGamingRecordBookView;

// Lets the camera keep the record. The recorder marks the board's corners on one face of the screen; on the
// other he sees the record grow, and can pause to mend it by hand.
class VideoEntry : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(CameraDeviceController, camera)
  UI_PART(UIPart, VideoPanel)  // the camera's face, over the record's
  UI_PART(UIButton, ConfirmBtn)
  UI_PART(UIButton, closeBtn)
  UI_PART(UIButton, StartDetctBtn)
  UI_PART(UIButton, StopDetectBtn)
  UI_PART(UIButton, btnShowChange)  // the thumbnail

 public:
  explicit VideoEntry(QObject* parent);
  void Open(UIGamingRecordBookView* screen);
  void Shut();
  void ReturnSelectPanel() { VideoPanel->Show(); }
  void OnChooseQuadBtnClicked();  // frees the corners, or fixes them again
  void OnStopDetectBtnClicked();
  static QString AfterPassText();

 protected:
  void FixedUpdate() override;
  void OnApplicationPause(bool paused) override { camera->SetPaused(paused); }

 private:
  void ConfirmVideoRect();
  void OnStartDetectBtnClicked();
  void AwaitCamera();
  void CheckAwaitedCamera();
  void SendDetectMessage();
  void CheckCamera();
  void GoToLastMove();
  void OnClickCamImage();
  void closeThispanel();
  void SetBtnStartAndPause(bool pause);

  void OnFirstDetectSuccess(int code, const QString& text);
  void OnReceivedValidChessBoard(int code, const QString& text);
  void OnReceivedAdjustedQuadPos(int code, const QString& text);
  void OnInitializeFailed(int code, const QString& text);
  void OnProcessDetectFailed(int code, const QString& text);
  void OnProcessDetectWarning(int code, const QString& text);
  void OnProcessDetectRequestTimeout(int code, const QString& text);
  void Fail(const QString& why);

  UIGamingRecordBookView* gamingRecordBookView = nullptr;  // none until it is opened
  std::deque<RURovezuSDK::RURovezuMove> setPieceQueue;
  QSize detectedSize;            // of the frames that the library expects
  bool isCameraAwaited = false;  // detection starts with its first picture
};
