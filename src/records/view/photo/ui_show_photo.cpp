/*
 * Uploads the picture while a countdown runs. Fetching begins once both the upload's receipt is
 * due and the countdown or the button has set CanRecieve; then the service is polled until it
 * gives a final result or the time is up. All outcomes leave through NoticeResult, which hides the
 * pane and calls back. Hiding runs StopRoutines, which ends the timers and the one request held in
 * request_.
 */
#include "records/view/photo/ui_show_photo.h"

#include <algorithm>
#include <utility>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "ui/ui_manager.h"

// The upload's time-out, the delay after it and the polling's time-out share this key, so that
// each takes the place of the one before.
static const QString kPhotoTimeOut = u"TimeOut"_s;

UIShowPhoto::UIShowPhoto(QObject* parent) : PhotoPane(parent) {
  _CloseBtn->OnClick(this, &UIShowPhoto::LeaveToMainPage);
  _ReTakeBtn->OnClick(this, &UIShowPhoto::retakeAsked);
  _ShibieBtn->OnClick(this, &UIShowPhoto::showScanPage);
  // Not in OnDisable: a look at another tab mustn't end a recognition.
  connect(this, &UIShowPhoto::shownChanged, this, &UIShowPhoto::StopRoutines);
}

void UIShowPhoto::Destroy() {
  StopRoutines();
  PhotoPane::Destroy();
}

void UIShowPhoto::StopRoutines() {
  FrameLoop::Inst().CancelAll(this);
  receipt_.reset();
  // request_ is emptied before the abort, so that an answer brought on by it no longer matches in
  // Send.
  if (const WebRequestPtr request = std::exchange(request_, nullptr)) request->Abort();
}

void UIShowPhoto::ScanPhoto(const QString& imagePath, int uploadParameter, Callback callback) {
  UIManager::Inst().SetIOSBackGroundVisable(false);
  SetShown(true);
  // Showing the pane may already have done this, but not if it was visible before. It has to come
  // before the timers and the upload are set up, as it would end them.
  StopRoutines();
  _imagePath = imagePath;
  _uploadParameter = uploadParameter;
  _callback = std::move(callback);
  _PictureBytes = ReadWholeFile(imagePath);
  // If the bytes can't be read as an image, the preview keeps its picture and the upload still
  // goes ahead.
  if (const QImage picture = QImage::fromData(_PictureBytes); !picture.isNull())
    _PicturePhoto->SetPicture(picture);

  const GameUrlConfigManager& config = GameUrlConfigManager::Inst();
  FrameLoop::Inst().After(
      this, config.UploadPictureTimeout,
      [this] {
        Log::Info(u"UploadPictureTimeout"_s, MT::PHOTO_RECOGNITION);
        NoticeResult(RecognitionResult::UploadPictureTimeout);
      },
      kPhotoTimeOut);
  const WebRequestPtr upload = PhotoRecognition::Submit(_PictureBytes, uploadParameter);
  uploadProgress_ = 0;
  upload->SetUploadProgress([self = QPointer(this)](qint64 sent, qint64 total) {
    // A total of 0 would be a division by zero. The factor 1.0 keeps the fraction: 512 of 2048
    // gives 0.25.
    if (self && total > 0) self->uploadProgress_ = 1.0 * sent / total;
  });
  Send(upload, &UIShowPhoto::OnUploaded);
  Log::Info(u"OnSubmitPhotoToServer uploadPicture content-length:%1"_s.arg(_PictureBytes.size()),
            MT::PHOTO_RECOGNITION);
  // Sending has filled request_ by now; the address is logged without its query.
  Log::Info(u"PhotoRecognitionView start Upload pic, request url: "_s + request_->Url().section(u'?', 0, 0),
            MT::PHOTO_RECOGNITION);

  // Set back for the new picture, so that an early receipt waits for the countdown or the button.
  CanRecieve = false;
  _Scanning->Hide();
  _ImagePicker->Show();
  CountDown(config.ShowScanPageCountdown);
}

void UIShowPhoto::CountDown(int seconds) {
  // The count runs on after the button is pressed. CanRecieve is set by then, so its end does
  // nothing; otherwise it opens the scan page itself.
  if (seconds <= 0) return CanRecieve ? void() : showScanPage();
  shibieLable->SetText(u"开始识别（%1）"_s.arg(seconds));
  FrameLoop::Inst().After(this, 1, [this, seconds] { CountDown(seconds - 1); });
}

void UIShowPhoto::showScanPage() {
  Log::Info(u"OnSubmitPhotoToServer PictureBytes length:%1"_s.arg(_PictureBytes.size()),
            MT::PHOTO_RECOGNITION);
  _ImagePicker->Hide();
  _Scanning->Show();
  CanRecieve = true;
  FetchWhenStarted();
}

void UIShowPhoto::Send(WebRequestPtr request, void (UIShowPhoto::*done)(const WebRequest&)) {
  request_ = std::move(request);
  request_->Send(this, [this, done](const WebRequestPtr& answered) {
    // Emptied before the handler runs: if that gives a result, hiding the pane finds no request
    // left to abort.
    if (request_ == answered) (this->*done)(*std::exchange(request_, nullptr));
  });
}

void UIShowPhoto::OnUploaded(const WebRequest& request) {
  // Bounds the wait that the service asks for, in seconds: 90 becomes 60, and -5 becomes 0.
  constexpr int kLongestDelay = 60;
  Log::Info(u"PhotoRecognition  Upload pic end!  uploadProgress:  %1"_s.arg(uploadProgress_),
            MT::PHOTO_RECOGNITION);
  const std::optional<Json> reply = PhotoRecognition::ReplyOf(request);
  if (!reply) return NoticeResult(RecognitionResult::UploadPictureFailed);
  Log::Info(u"uploadPicture Success: "_s + request.Text(), MT::PHOTO_RECOGNITION);
  // In the time-out's place: from here on a slow answer is the service's fault, not the network's.
  FrameLoop::Inst().After(
      this, std::clamp((*reply)["ReRequest"].ToInt(), 0, kLongestDelay),
      [this, reply] {
        receipt_ = reply;
        FetchWhenStarted();
      },
      kPhotoTimeOut);
}

void UIShowPhoto::FetchWhenStarted() {
  // Called from both sides, by the receipt and by the scan page; whichever comes second goes on.
  if (!CanRecieve || !receipt_) return;
  // Taken out, so that a second press on the button doesn't begin another polling.
  const Json receipt = *std::exchange(receipt_, std::nullopt);
  // A code other than 0 in the receipt is itself the outcome, and nothing is polled.
  if (const int result = receipt["result"].ToInt())
    return NoticeResult(static_cast<RecognitionResult>(result));
  reserve_ = receipt["Reserve"].ToText();
  // Set once before the first poll, so it limits the whole polling and not a single request.
  FrameLoop::Inst().After(
      this, GameUrlConfigManager::Inst().ServerProcessingTimeout,
      [this] { NoticeResult(RecognitionResult::ServerProcessingTimeout); }, kPhotoTimeOut);
  Poll();
}

void UIShowPhoto::Poll() {
  Send(PhotoRecognition::Poll(reserve_), &UIShowPhoto::OnPolled);
}

void UIShowPhoto::OnPolled(const WebRequest& request) {
  const std::optional<Json> reply = PhotoRecognition::ReplyOf(request);
  if (!reply) return NoticeResult(RecognitionResult::ServerProcessingFailed);
  Log::Info(u"getRecognitionResult Success: "_s + request.Text(), MT::PHOTO_RECOGNITION);
  const auto result = static_cast<RecognitionResult>((*reply)["result"].ToInt());
  // These two codes are taken as not ready yet: the next poll follows after a second, until the
  // time-out set above ends it.
  if (result == RecognitionResult::CurlTimeout || result == RecognitionResult::ServerFileNotExist)
    return FrameLoop::Inst().After(this, 1, [this] { Poll(); });
  NoticeResult(result, *reply);
}

void UIShowPhoto::NoticeResult(RecognitionResult result, const Json& reply) {
  UIManager::Inst().SetIOSBackGroundVisable(true);
  // Hidden before the callback, which stops the remaining timers, so that no time-out can report a
  // second result for the same picture.
  SetShown(false);
  if (_callback) _callback({result, reply, _uploadParameter, _imagePath});
}
