#pragma once

#include <QAudioSink>
#include <QFile>

#include "ui/kit/assets/asset_manger.h"

// One clip on its way to the sound device, once or over and over. It deletes itself after its end. Qt's own
// sound effect can't be held where it is; this can.
class ClipPlayer : public QIODevice {
 public:
  static ClipPlayer* Start(const AudioClip& clip, bool loop, QObject* parent);  // none without a device
  ~ClipPlayer() override;

  void Pause() { sink_->suspend(); }
  void Resume() { sink_->resume(); }

  bool isSequential() const override { return true; }
  qint64 bytesAvailable() const override { return loop_ ? wave_.size() : wave_.bytesAvailable(); }

 protected:
  qint64 readData(char* data, qint64 most) override;
  qint64 writeData(const char*, qint64) override { return -1; }

 private:
  ClipPlayer(const QString& file, bool loop, QObject* parent);

  QFile wave_;
  const bool loop_;
  QAudioSink* sink_;
};
