#pragma once

#include <functional>
#include <memory>

#include "records/photo/photo_recognition.h"
#include "records/view/photo/photo_pane.h"

// The photo screen's second pane: uploads the picture at once, and fetches the result when the player has
// pressed the button or its countdown has run out. Hiding the pane ends all that without a result.
class UIShowPhoto : public PhotoPane {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIImage, _PicturePhoto)
  UI_PART(UIPart, _ImagePicker)
  UI_PART(UIPart, _Scanning)
  UI_PART(UIText, shibieLable)
  UI_PART(UIText, remainLabel)
  UI_PART(UIButton, _CloseBtn)
  UI_PART(UIButton, _ReTakeBtn)
  UI_PART(UIButton, _ShibieBtn)

 public:
  using Callback = std::function<void(const ResultPhotoDto&)>;

  explicit UIShowPhoto(QObject* parent);

  void ScanPhoto(const QString& imagePath, int uploadParameter, Callback callback);
  void SetRemainNum(int count) { remainLabel->SetText(PhotoRecognition::RemainText(count)); }

 protected:
  void Destroy() override;

 private:
  void CountDown(int seconds);
  void showScanPage();
  void Send(WebRequestPtr request, void (UIShowPhoto::*done)(const WebRequest&));
  void OnUploaded(const WebRequest& request);
  void FetchWhenStarted();
  void Poll();
  void OnPolled(const WebRequest& request);
  void NoticeResult(RecognitionResult result, const Json& reply = {});
  void StopRoutines();

  QByteArray _PictureBytes;
  int _uploadParameter = 19;
  QString _imagePath;
  Callback _callback;
  bool CanRecieve = false;
  double uploadProgress_ = 0;
  WebRequestPtr request_;  // the one whose answer counts
  std::optional<Json>
      receipt_;  // the upload's reply, once the service's delay is over and until polling begins
  QString reserve_;
};
