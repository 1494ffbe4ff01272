#pragma once

#include "ui/kit/sounds/audio_source.h"

// One sound at a time, whatever the player's switches say.
class AudioManager : public QObject, public SingletonBase<AudioManager> {
 public:
  // With isStopLast the new sound ends the one that plays; without, it isn't played while that one lasts.
  void PlayAudio(const QString& path, bool isStopLast = true) {
    if (!isStopLast && source_.IsPlaying()) return;
    source_.Stop();
    source_.SetClip(ResourceManager::Inst().ResourceLoad<AudioClip>(path));
    source_.Play();
  }
  const AudioSource& Source() const { return source_; }

 private:
  AudioSource source_;
};
