/*
 * Gets a board picture from the camera, from a chosen file or from the platform's own camera view,
 * and hands its path with the upload parameter to the callback. The three ways meet in
 * GoShowPhoto. The kind of recognition sets _roadType, targetResolution and MaxKB, which saving
 * and the native calls then read; Create applies the stored choice. Capturing and picking a file
 * first pass UnlessUsedUp, which may keep the action in wish_ until OnCountAnswered.
 */
#include "records/view/photo/ui_take_photo.h"

#include <QFile>

#include <algorithm>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/res_paths.h"
#include "platform/board_reader/picture.h"
#include "platform/native_utils_wrapper.h"
#include "records/photo/photo_recognition.h"
#include "records/photo/take_photo_command.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/tips/failure.h"

namespace {

const QString kTakePane = u"UITakePhoto"_s;

// The stem is only exact to the second, so further pictures within it are numbered: x.jpg,
// x-2.jpg, x-3.jpg. Nothing is created here; a name counts as taken once its file exists.
QString NewPicturePath() {
  const QString stem = DataFolder() + u"/cropping/"_s + Clock::Inst().Now().toString(u"yyyyMMddHHmmss"_s);
  QString path = stem + u".jpg"_s;
  for (int copy = 2; QFile::exists(path); ++copy) path = stem + u"-%1.jpg"_s.arg(copy);
  return path;
}

// 640 x 480 gives a side of 480 from (80, 0), so equal strips fall away left and right.
QImage MiddleSquare(const QImage& picture) {
  const int side = std::min(picture.width(), picture.height());
  return picture.copy((picture.width() - side) / 2, (picture.height() - side) / 2, side, side);
}

}  // namespace

UITakePhoto::UITakePhoto(QObject* parent) : PhotoPane(parent) {
  _CapturePhotoBtn->OnClick(this, &UITakePhoto::CapturePhoto);
  _CloseBtn->OnClick(this, &UITakePhoto::OnTakePhotoBackButtonClick);
  _OpenGallereyBtn->OnClick(this, &UITakePhoto::OpenGallerey);
  _RoadTypeDropDown->OnChange(this, &UITakePhoto::OnRecognitionTypeChanged);
  // The cut is made at 2048 pixels a side; Save then brings it to targetResolution, 1280 until a
  // type sets another.
  cropper->btnConfirm->OnClick(this, [this] { GoShowPhoto(Save(cropper->Square(PictureWidth * 2))); });
  connect(&webcamTexture, &CameraFeed::frameArrived, this, &UITakePhoto::OnFrame);
  connect(&webcamTexture, &CameraFeed::failed, this, [this] {
    isInit = false;  // plugged in again, it is another one
    ShowNoCamera(u"摄像头无法使用"_s);
  });
}

void UITakePhoto::Create() {
  PhotoPane::Create();
  SetUpDropDown();
  const std::pair<QString, void (UITakePhoto::*)(const QString&)> receivers[] = {
      {u"OnFileChosen"_s, &UITakePhoto::OnFileChosen},
      {u"GoShowPhoto"_s, &UITakePhoto::GoShowPhoto},
      {u"OnRecognitionTypeChangedBystr"_s, &UITakePhoto::OnRecognitionTypeChangedBystr},
      {u"OnRecognitionTypePromptChanged"_s, &UITakePhoto::OnRecognitionTypePromptChanged},
      {u"IOSCameraCallBack"_s, &UITakePhoto::IOSCameraCallBack}};
  // Native code is given pane and method by name, so these names must stay equal to the strings
  // that OpenGallerey and OpenPlatformCamera pass on.
  for (const auto& [name, receiver] : receivers)
    NativeUtilsWrapper::RegisterReceiver(kTakePane, name, this, std::bind_front(receiver, this));
}

// The callback is kept after use and runs for each picture until another call replaces it.
void UITakePhoto::GetTakePhotoImagePath(Callback callback) {
  _callback = std::move(callback);
  cropper->SetShown(false);
  SetShown(true);
}

void UITakePhoto::SetRemainNum(int count) {
  _remainNum = count;
  remainLabel->SetText(PhotoRecognition::RemainText(count));
}

// Save returns an empty path when it has already told the user of a failure; the pane then stays
// open for another try.
void UITakePhoto::GoShowPhoto(const QString& path) {
  if (path.isEmpty()) return;
  SetShown(false);
  if (_callback) _callback(path, _roadType);
}

void UITakePhoto::OnTakePhotoBackButtonClick() {
  webcamTexture.Stop();
  UIManager::Inst().HideUI(UIType::UIPhotoRecognition);
}

// --- The kind of recognition ---

void UITakePhoto::SetUpDropDown() {
  const GameUrlConfigManager& config = GameUrlConfigManager::Inst();
  XmlSetting& setting = XmlSetting::Inst();
  if (!config.PhotoRecognitionAllTypes.contains(setting.m_defaultRecognitonType))
    setting.SetDefaultRecognitonType(u"19路数子"_s);
  QStringList types;
  // prepend turns the configured order round: A, B, C is listed as C, B, A. A stored type without
  // an entry has index -1, which max makes 0, the first option.
  for (const UploadPictureConfig& picture : config.UploadPictureConfigList) types.prepend(picture.type);
  _RoadTypeDropDown->SetOptions(types, std::max<int>(types.indexOf(setting.m_defaultRecognitonType), 0));
  // Also when the choice is the list's first: what is sent must be what the list shows.
  if (!types.isEmpty()) OnRecognitionTypeChanged();
}

// A name that isn't known changes neither the upload parameter nor the limits: the former values
// stay and are sent to the native side again. The name is stored all the same.
void UITakePhoto::OnRecognitionTypeChangedBystr(const QString& type) {
  _roadType = PhotoRecognition::UploadParameterOf(type).value_or(_roadType);
  SetTakesPart(_roadType == PhotoRecognition::kPartOfBoard);
  const auto& configs = GameUrlConfigManager::Inst().UploadPictureConfigList;
  if (const auto config = std::ranges::find(configs, type, &UploadPictureConfig::type);
      config != configs.end()) {
    targetResolution = config->resolution;
    MaxKB = config->maxKB;
  }
  NativeUtilsWrapper::SetResolutionAndMaxKB(targetResolution, MaxKB);
  XmlSetting::Inst().SetDefaultRecognitonType(type);
}

// --- The camera ---

void UITakePhoto::OnEnable() {
  ShowNoCamera(u"正在打开摄像头…"_s);
  // Looking for cameras takes a moment, in which the page should be seen already.
  FrameLoop::Inst().After(
      this, 0.1, [this] { OpenCamera(); }, u"OpenCamera"_s);
}

void UITakePhoto::OpenCamera() {
  constexpr int kFramesPerSecond = 12;
  // The pane may have been left during the delay, and the camera must not start behind another
  // page.
  if (!IsActiveNow()) return;
  // isInit outlasts OnDisable, so coming back resumes the opened camera; only a failure of the
  // feed leads to opening it anew.
  if (isInit) return webcamTexture.Play();
  if (!webcamTexture.Open({PictureWidth, PictureWidth}, kFramesPerSecond)) ShowNoCamera(u"没有找到摄像头"_s);
}

void UITakePhoto::ShowNoCamera(const QString& why) {
  cameraState->SetText(why);
  _PicturePhoto->SetPicture({});
  _ForceRegion->Hide();
  _CapturePhotoBtn->SetInteractable(false);
}

// Undoes what ShowNoCamera did, so the pane recovers with the first frame. While the cropper is
// open the preview keeps its last picture.
void UITakePhoto::OnFrame() {
  isInit = true;
  cameraState->SetText({});
  _ForceRegion->Show();
  _CapturePhotoBtn->SetInteractable(true);
  if (!cropper->IsShown()) _PicturePhoto->SetPicture(MiddleSquare(webcamTexture.Frame()));
}

// The service is asked again before he is refused: the count may be yesterday's.
void UITakePhoto::UnlessUsedUp(std::function<void()> act) {
  // Only a known 0 holds the action back: an empty optional also differs from 0, so everything
  // passes before the first count. wish_ is set before the signal because the answer may come
  // during the emit. A newer wish replaces an older one.
  if (_remainNum != 0) return act();
  wish_ = std::move(act);
  emit countWanted();
}

// Reads _remainNum, so a new count must have come through SetRemainNum before this call. Emptying
// wish_ first lets one press act only once, and an answer after OnDisable finds nothing to do.
void UITakePhoto::OnCountAnswered(bool isKnown) {
  const auto act = std::exchange(wish_, nullptr);
  if (!act) return;
  if (!isKnown) return TellFailure();
  _remainNum == 0 ? UIManager::Inst().ShowCommonTipSmall(u"今天的使用次数已经用完"_s) : act();
}

void UITakePhoto::OnDisable() {
  webcamTexture.Stop();
  wish_ = nullptr;
}

// Saves the square that the preview holds at this moment, so the user gets what he sees. The
// gallery is given the written file, hence only after Save has succeeded.
void UITakePhoto::CapturePhoto() {
  UnlessUsedUp([this] {
    ShareSounds::Inst().PlaySound(GameResPath::CameraClickRes);
    const QString path = Save(_PicturePhoto->Picture());
    if (!path.isEmpty()) NativeUtilsWrapper::SaveImageToGallery(path, targetResolution, MaxKB);
    GoShowPhoto(path);
  });
}

QString UITakePhoto::Save(const QImage& square) const {
  const QString path = NewPicturePath();
  if (NativeUtilsWrapper::WriteScaled(square, path, targetResolution, targetResolution, MaxKB)) return path;
  UIManager::Inst().ShowCommonTipSmall(u"照片无法保存，请检查存储空间"_s);
  return {};
}

// --- A file ---

void UITakePhoto::OpenGallerey() {
  // Permission comes first, then the count, then the choice of a file. OnFileChosen leads through
  // the cropper, while GoShowPhoto takes a path as finished.
  TakePhotoCommand::Inst().WithStoragePermission(this, [this] {
    UnlessUsedUp(
        [] { NativeUtilsWrapper::GetPhotoPathFromGallery(kTakePane, u"OnFileChosen"_s, u"GoShowPhoto"_s); });
  });
}

void UITakePhoto::OnFileChosen(const QString& path) {
  QFile file(path);
  // A file that can't be opened and one that can't be decoded both end as a null image, and so in
  // the same tip.
  const QImage photo = file.open(QIODevice::ReadOnly) ? board_reader::DecodePicture(file) : QImage();
  if (photo.isNull())
    return UIManager::Inst().ShowCommonTipSmall(u"这个文件不是可以读取的图片，请另选一张"_s);
  cropper->Begin(photo);
}

// --- The platform's own camera view ---

void UITakePhoto::OpenPlatformCamera() {
  UIManager::Inst().SetIOSBackGroundVisable(false);
  NativeUtilsWrapper::InitIOSRecognitionType(
      kTakePane, u"OnRecognitionTypeChangedBystr"_s, XmlSetting::Inst().m_defaultRecognitonType,
      GameUrlConfigManager::Inst().PhotoRecognitionAllTypes, u"OnRecognitionTypePromptChanged"_s, u"0"_s);
  // A count that isn't known yet is passed as 1, in step with UnlessUsedUp, which doesn't take
  // unknown for used up.
  NativeUtilsWrapper::OpenNativeCameraView(kTakePane, u"IOSCameraCallBack"_s, NewPicturePath(),
                                           targetResolution, MaxKB, _remainNum.value_or(1), 1);
}

void UITakePhoto::OnRecognitionTypePromptChanged(const QString& text) {
  XmlSetting::Inst().SetIsShowPopupListPrompt(text == u"1");
}

// The background hidden by OpenPlatformCamera comes back on both ways out. An empty path is taken
// as leaving and closes the whole photo screen.
void UITakePhoto::IOSCameraCallBack(const QString& path) {
  UIManager::Inst().SetIOSBackGroundVisable(true);
  path.isEmpty() ? OnTakePhotoBackButtonClick() : GoShowPhoto(path);
}
