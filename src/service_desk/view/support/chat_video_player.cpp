#include "service_desk/view/support/chat_video_player.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QFileInfo>
#include <QMediaDevices>
#include <QMediaPlayer>
#include <QVideoFrame>
#include <QVideoSink>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/msgs.h"
#include "http/pictures/image_loader.h"
#include "service_desk/support/media_manager.h"

ChatVideoPlayer::ChatVideoPlayer(QObject* parent) : QObject(parent) {
  NoneImg->Hide();
  pauseImg->Hide();
  LoadImg->SetFillAmount(0);
  BtnSlef->OnClick(this, &ChatVideoPlayer::SetPlaying);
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
  constexpr int kLargest = 1600;
  if (frame.isNull()) return ShowNone();
  const bool isHuge = std::max(frame.width(), frame.height()) > kLargest;
  image->SetPicture(isHuge ? frame.scaled(kLargest, kLargest, Qt::KeepAspectRatio, Qt::SmoothTransformation)
                           : frame);
  SetSize(image->Picture().size());
  LoadImg->Hide();
  NoneImg->Hide();
}

void ChatVideoPlayer::ShowUpload(const Args& args) {
  const double done = Arg<double>(args, 0);
  textUpload->SetText(done == MediaManager::kFailed ? u"发送失败"_s
                      : done < 1                    ? u"正在发送 %1%"_s.arg(int(100 * done))
                                                    : QString());
}

void ChatVideoPlayer::ShowNone() {
  LoadImg->Hide();
  pauseImg->Hide();
  NoneImg->Show();
}

// The frames are painted like a picture: Qt's own video item draws nothing without a graphics device.
void ChatVideoPlayer::ShowVideoFromPath() {
  delete videoPlayer;
  videoPlayer = new QMediaPlayer(this);
  auto* sink = new QVideoSink(videoPlayer);
  videoPlayer->setVideoSink(sink);
  if (!QMediaDevices::audioOutputs().isEmpty()) videoPlayer->setAudioOutput(new QAudioOutput(videoPlayer));
  const auto paint = [this](const QVideoFrame& frame) {
    if (const QImage picture = frame.toImage(); !picture.isNull()) ShowFrame(picture);
  };
  // Queued: the decoder ends with an error when handing over a frame takes 0.3 s, as converting the first one
  // can.
  connect(sink, &QVideoSink::videoFrameChanged, this, paint, Qt::QueuedConnection);
  connect(videoPlayer, &QMediaPlayer::errorOccurred, this, &ChatVideoPlayer::ShowNone);
  connect(videoPlayer, &QMediaPlayer::playbackStateChanged, this, [this](QMediaPlayer::PlaybackState state) {
    SetIsPlaying(state == QMediaPlayer::PlayingState);
    pauseImg->SetVisible(!IsPlaying() && !NoneImg->Visible());
  });
  videoPlayer->setSource(QUrl::fromLocalFile(Path()));
  videoPlayer->pause();  // on its first frame
}

void ChatVideoPlayer::SetPlaying() {
  if (!videoPlayer || NoneImg->Visible()) return;
  IsPlaying() ? videoPlayer->stop() : videoPlayer->play();
}
