#include "service_desk/view/support/chat_video_player.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QFileInfo>
#include <QMediaDevices>
#include <QMediaPlayer>
#include <QPointer>
#include <QTimer>
#include <QVideoFrame>
#include <QVideoSink>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/msgs.h"
#include "http/pictures/image_loader.h"
#include "service_desk/support/media_manager.h"

namespace {

// A player with its decoder takes 100 MB and more, so one video at a time is asked for its first picture. The
// latest goes first, because a chat opens at its end.
class FirstPictures : public QObject, public SingletonBase<FirstPictures> {
 public:
  void Ask(ChatVideoPlayer* video) {
    waiting_.push_back(video);
    GoOn();
  }
  void Forget(ChatVideoPlayer* video) {
    std::erase(waiting_, video);
    if (asked_ == video) asked_ = nullptr;
    GoOn();
  }

 private:
  void GoOn() {  // soon: a whole chat may be on its way out
    QTimer::singleShot(0, this, [this] {
      if (asked_ || waiting_.empty()) return;
      asked_ = waiting_.back();
      waiting_.pop_back();
      asked_->FetchPicture();
    });
  }

  std::vector<ChatVideoPlayer*> waiting_;
  ChatVideoPlayer* asked_ = nullptr;
};

}  // namespace

ChatVideoPlayer::ChatVideoPlayer(QObject* parent) : QObject(parent) {
  NoneImg->Hide();
  pauseImg->Hide();
  LoadImg->SetFillAmount(0);
  BtnSlef->OnClick(this, &ChatVideoPlayer::SetPlaying);
}

ChatVideoPlayer::~ChatVideoPlayer() {
  if (FirstPictures::HasInst()) FirstPictures::Inst().Forget(this);
}

void ChatVideoPlayer::Show(const GMMessageDto& message) {
  Msgs& msgs = Msgs::Inst();
  for (const auto event : {eEventType::Refesh_ChatVieoPlayer, eEventType::MediaDownLoadProcess})
    msgs.UnReg(event, serverName_, this);
  // Only this device's own note of a file is followed; a path in a message is the sender's word.
  if (QFileInfo(message.videoPath).isFile()) {
    msgs.Reg(MediaManager::kUploadProgress + message.videoPath, this, &ChatVideoPlayer::ShowUpload);
    return Show(message.videoPath);
  }
  const FileData file = FileData::FromJson(message.content);
  serverName_ = file.ServerPath;
  if (const QString kept = VideoHelp::GetLocalPath(serverName_); !kept.isEmpty()) return Show(kept);
  msgs.Reg(eEventType::Refesh_ChatVieoPlayer, serverName_, this,
           [this](const Args& args) { Show(Arg<QString>(args, 0)); });
  msgs.Reg(eEventType::MediaDownLoadProcess, serverName_, this,
           [this](const Args& args) { LoadImg->SetFillAmount(Arg<double>(args, 0)); });
  MediaManager::Inst().DownLoadMediaReq(serverName_, file.Pack_count, message.session_uid);
}

void ChatVideoPlayer::Show(const QString& path) {
  SetPath(path);
  LoadImg->SetFillAmount(1);  // a video takes a moment more, until its first frame
  switch (VideoHelp::ClassFile(path)) {
    case kPictureMedia:
      return ShowFrame(ImageLoader::DecodePicture(ReadWholeFile(path)));
    case kVideoMedia:
      return ShowVideoFromPath();
    case kNoMedia:
      return ShowNone();
  }
}

void ChatVideoPlayer::ShowFrame(const QImage& frame) {
  if (frame.isNull()) return ShowNone();
  const bool isHuge = std::max(frame.width(), frame.height()) > largest;
  image->SetPicture(isHuge ? frame.scaled(largest, largest, Qt::KeepAspectRatio, Qt::SmoothTransformation)
                           : frame);
  SetSize(image->Picture().size());
  LoadImg->Hide();
  NoneImg->Hide();
}

void ChatVideoPlayer::ShowUpload(const Args& args) {
  const double done = Arg<double>(args, 0);
  const bool isOnItsWay = done != MediaManager::kFailed && done < 1;
  textUpload->SetText(isOnItsWay ? u"正在发送 %1%"_s.arg(int(100 * done)) : QString());
}

void ChatVideoPlayer::ShowNone() {
  Close();
  FirstPictures::Inst().Forget(this);
  LoadImg->Hide();
  pauseImg->Hide();
  NoneImg->Show();
}

void ChatVideoPlayer::ShowVideoFromPath() {
  isVideo_ = VideoHelp::IsPlayable(Path());
  isVideo_ ? FirstPictures::Inst().Ask(this) : ShowNone();
}

// The frames are painted like a picture: Qt's own video item draws nothing without a graphics device.
void ChatVideoPlayer::Open() {
  Close();
  auto* player = videoPlayer = new QMediaPlayer(this);
  auto* sink = new QVideoSink(player);
  player->setVideoSink(sink);
  // Queued: the decoder ends with an error when handing over a frame takes 0.3 s, as converting the first one
  // can. So a player that has been let go may still be heard.
  const auto onFrame = [this, player](const QVideoFrame& frame) {
    if (player == videoPlayer) ShowVideoFrame(frame.toImage());
  };
  const auto onError = [this, player] {
    if (player == videoPlayer) ShowNone();
  };
  connect(sink, &QVideoSink::videoFrameChanged, this, onFrame, Qt::QueuedConnection);
  connect(player, &QMediaPlayer::errorOccurred, this, onError, Qt::QueuedConnection);
  player->setSource(QUrl::fromLocalFile(Path()));
}

void ChatVideoPlayer::Close() {
  if (!videoPlayer) return;
  videoPlayer->disconnect(this);
  std::exchange(videoPlayer, nullptr)->deleteLater();
  SetIsPlaying(false);
}

void ChatVideoPlayer::FetchPicture() {
  constexpr int kLongestMs = 10'000;  // some have no pictures
  Open();
  QTimer::singleShot(kLongestMs, videoPlayer, [this] { Rest(); });
  videoPlayer->pause();  // on its first frame
}

void ChatVideoPlayer::ShowVideoFrame(const QImage& frame) {
  if (frame.isNull()) return;
  ShowFrame(frame);
  if (firstPicture_.isNull()) firstPicture_ = image->Picture();
  if (!IsPlaying()) Rest();
}

void ChatVideoPlayer::Rest() {
  Close();
  FirstPictures::Inst().Forget(this);
  if (!firstPicture_.isNull()) image->SetPicture(firstPicture_);
  LoadImg->Hide();
  pauseImg->Show();
}

void ChatVideoPlayer::SetPlaying() {
  if (!isVideo_ || NoneImg->Visible()) return;
  if (IsPlaying()) return Rest();
  static QPointer<ChatVideoPlayer> last;
  if (last && last->IsPlaying()) last->Rest();
  last = this;
  FirstPictures::Inst().Forget(this);
  Open();
  if (!QMediaDevices::audioOutputs().isEmpty()) videoPlayer->setAudioOutput(new QAudioOutput(videoPlayer));
  connect(videoPlayer, &QMediaPlayer::playbackStateChanged, this, [this](QMediaPlayer::PlaybackState state) {
    if (state == QMediaPlayer::StoppedState) Rest();
  });
  SetIsPlaying(true);
  pauseImg->Hide();
  videoPlayer->play();
}
