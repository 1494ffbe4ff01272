#pragma once

#include <QObject>

#include <memory>

#include "ui/kit/assets/asset_manger.h"

struct Voice;

// Plays one clip at a time, and short ones over it. It keeps time by the logical clock, so that it behaves
// the same on a machine without a sound device; there it is just silent.
class AudioSource : public QObject {
 public:
  explicit AudioSource(QObject* parent = nullptr) : QObject(parent) {}
  ~AudioSource() override { Stop(); }

  // Another clip ends the one that plays.
  void SetClip(std::shared_ptr<AudioClip> clip);
  const std::shared_ptr<AudioClip>& Clip() const { return clip_; }
  void SetLoop(bool loop) { loop_ = loop; }

  void Play();  // from the start
  void Stop();
  void Pause();                                              // until Resume
  bool Resume();                                             // false when it wasn't paused
  void PlayOneShot(const std::shared_ptr<AudioClip>& clip);  // over whatever plays
  bool IsPlaying() const;
  int PlayCount() const { return playCount_; }  // how often something was started

 private:
  std::shared_ptr<Voice> Start(const AudioClip& clip, bool loop);

  std::shared_ptr<AudioClip> clip_;
  bool loop_ = false;
  double endsAt_ = 0;      // logical time
  double pausedLeft_ = 0;  // seconds of the clip
  int playCount_ = 0;
  std::shared_ptr<Voice> voice_;
};
