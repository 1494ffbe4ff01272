/*
 * Turns the first camera, or a still picture in its place, into a run of frames at the wished
 * pace. Both go through the same sink to OnFrame, which takes one frame for each beat of the
 * timer. OnBeat makes the next frame due and counts the beats since the last one; after too many
 * it opens the camera anew, and then reports failure. A camera_ that is null while playing means
 * that the still picture is filmed.
 */
#include "records/camera/camera_feed.h"

#include <QCamera>
#include <QCameraDevice>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/literals.h"
#include "foundation/log.h"

// One picture for all feeds, created at first use.
static QImage& FilmedPicture() {
  static QImage picture;
  return picture;
}

CameraFeed::CameraFeed(QObject* parent) : QObject(parent), sink_(new QVideoSink(this)) {
  // Queued: the camera's thread waits for whoever hears this, and ends the recording after 0.3 s. Converting
  // the first picture alone can take longer.
  connect(sink_, &QVideoSink::videoFrameChanged, this, &CameraFeed::OnFrame, Qt::QueuedConnection);
  connect(&beat_, &QTimer::timeout, this, &CameraFeed::OnBeat);
}

CameraFeed::~CameraFeed() {
  Stop();
}

QString CameraFeed::DeviceName() {
  if (!FilmedPicture().isNull()) return u"picture"_s;
  return QMediaDevices::videoInputs().value(0).description();
}

void CameraFeed::FilmPicture(const QImage& picture) {
  // FilmOnce relies on this format's four bytes a pixel. A null picture stays null when converted.
  FilmedPicture() = picture.convertToFormat(QImage::Format_RGBA8888);
}

bool CameraFeed::Open(const QSize& size, int framesPerSecond) {
  size_ = size;
  framesPerSecond_ = framesPerSecond;
  isReopened_ = false;
  if (!Connect()) return false;
  Play();
  return true;
}

bool CameraFeed::Connect() {
  Stop();
  session_.reset();
  camera_.reset();
  if (!FilmedPicture().isNull()) return true;
  const QCameraDevice device = QMediaDevices::videoInputs().value(0);
  if (device.isNull()) return false;
  camera_ = std::make_unique<QCamera>(device);
  const QList<QCameraFormat> formats = device.videoFormats();
  // Pairs compare their first parts first, and false is less than true: a format that is too slow
  // loses to one that is fast enough, whatever its size. For 640x480 at 12 a second, 640x480 at 30
  // (off by 0) beats 800x600 at 30 (off by 160 + 120 = 280), and both beat 640x480 at 5.
  const auto nearest = std::ranges::min_element(formats, {}, [this](const QCameraFormat& format) {
    const QSize off = format.resolution() - size_;
    return std::pair(format.maxFrameRate() < framesPerSecond_,
                     std::abs(off.width()) + std::abs(off.height()));
  });
  if (nearest != formats.end()) camera_->setCameraFormat(*nearest);
  connect(camera_.get(), &QCamera::errorOccurred, this, [this](QCamera::Error, const QString& why) {
    Log::Error(u"camera: "_s + why);
    // Stopped first, so that whoever hears the signal finds IsPlaying false and may open the feed
    // again.
    Stop();
    emit failed();
  });
  session_ = std::make_unique<QMediaCaptureSession>();
  session_->setCamera(camera_.get());
  session_->setVideoSink(sink_);
  return true;
}

void CameraFeed::Play() {
  if (playing_ || (!camera_ && FilmedPicture().isNull())) return;
  playing_ = true;
  silentBeats_ = 0;
  // The rate must not be 0. At 12 a second a beat is 83 ms.
  beat_.start(1000 / framesPerSecond_);
  if (camera_) camera_->start();
}

void CameraFeed::Stop() {
  if (!std::exchange(playing_, false)) return;
  beat_.stop();
  if (camera_) camera_->stop();
}

// A camera may stop without a word. Opened anew, it often goes on.
void CameraFeed::OnBeat() {
  // In seconds: at 12 frames a second the limit is 60 beats.
  constexpr int kPatience = 5;
  due_ = true;
  if (!camera_) FilmOnce();
  if (++silentBeats_ != kPatience * framesPerSecond_) return;
  // One attempt for each silence; OnFrame allows the next. Connect has stopped the feed, so Play
  // starts it again with a count of zero.
  if (camera_ && !std::exchange(isReopened_, true) && Connect()) return Play();
  emit failed();
}

void CameraFeed::OnFrame(const QVideoFrame& frame) {
  // The due mark is tested last, so an invalid frame doesn't use up the beat. Frames still queued
  // when the feed stops are dropped.
  if (!playing_ || !frame.isValid() || !std::exchange(due_, false)) return;
  const QImage picture = frame.toImage();  // which also turns and mirrors it as the frame says
  if (picture.isNull()) return;
  frame_ = picture.convertToFormat(QImage::Format_RGBA8888);
  silentBeats_ = 0;
  isReopened_ = false;
  emit frameArrived();
}

void CameraFeed::FilmOnce() {
  const QImage& picture = FilmedPicture();
  if (picture.isNull()) return;
  QVideoFrame frame(QVideoFrameFormat(picture.size(), QVideoFrameFormat::Format_RGBA8888));
  if (!frame.map(QVideoFrame::WriteOnly)) return;
  // Row by row, since the frame's rows may be longer than the picture's.
  for (int y = 0; y < picture.height(); ++y)
    std::memcpy(frame.bits(0) + y * frame.bytesPerLine(0), picture.constScanLine(y), picture.width() * 4);
  frame.unmap();
  sink_->setVideoFrame(frame);
}
