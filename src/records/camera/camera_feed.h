#pragma once

#include <QImage>
#include <QObject>
#include <QTimer>

#include <memory>

class QCamera;
class QMediaCaptureSession;
class QVideoFrame;
class QVideoSink;

// The device's first camera as a run of pictures, upright and not mirrored.
class CameraFeed : public QObject {
  Q_OBJECT

 public:
  explicit CameraFeed(QObject* parent = nullptr);
  ~CameraFeed() override;

  // Empty when there is no camera.
  static QString DeviceName();
  // For tests and for machines without a camera: from now on every feed films this picture. A null one ends
  // that.
  static void FilmPicture(const QImage& picture);

  // Starts the camera in the format that is nearest to the wish. False when there is none.
  bool Open(const QSize& size, int framesPerSecond);
  void Play();
  void Stop();  // Frame() stays
  bool IsPlaying() const { return playing_; }

  // The newest picture, in Format_RGBA8888; null before the first.
  const QImage& Frame() const { return frame_; }

 signals:
  void frameArrived();
  // Taken by another program, unplugged or silent. Should it speak again, frames arrive as before.
  void failed();

 private:
  bool Connect();
  void OnBeat();
  void OnFrame(const QVideoFrame& frame);
  void FilmOnce();

  QVideoSink* const sink_;
  std::unique_ptr<QCamera> camera_;
  std::unique_ptr<QMediaCaptureSession> session_;
  QTimer beat_;  // many cameras can't go as slowly as they are asked to: one frame a beat is taken
  QImage frame_;
  QSize size_;
  int framesPerSecond_ = 1, silentBeats_ = 0;
  bool playing_ = false, due_ = true, isReopened_ = false;
};
