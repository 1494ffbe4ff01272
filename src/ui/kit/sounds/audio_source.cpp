#include "ui/kit/sounds/audio_source.h"

#include <QAudioDevice>
#include <QMediaDevices>
#include <QSoundEffect>

#include <limits>

#include "engine/frame_loop.h"

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  if (clip == clip_) return;
  Stop();
  clip_ = std::move(clip);
}

// None without a device.
QSoundEffect* AudioSource::Start(const AudioClip& clip, bool loop) {
  ++playCount_;
  static const bool silent = QMediaDevices::defaultAudioOutput().isNull();
  if (silent) return nullptr;
  auto* effect = new QSoundEffect(this);
  effect->setSource(clip.url);
  effect->setLoopCount(loop ? QSoundEffect::Infinite : 1);
  connect(effect, &QSoundEffect::playingChanged, effect, [effect] {
    if (!effect->isPlaying()) effect->deleteLater();
  });
  connect(effect, &QObject::destroyed, this, [this, effect] {
    if (effect_ == effect) effect_ = nullptr;
  });
  effect->play();
  return effect;
}

void AudioSource::Play() {
  Stop();
  if (!clip_) return;
  endsAt_ = loop_ ? std::numeric_limits<double>::infinity() : FrameLoop::Inst().Time() + clip_->seconds;
  effect_ = Start(*clip_, loop_);
}

void AudioSource::Stop() {
  endsAt_ = pausedLeft_ = 0;
  if (QSoundEffect* effect = std::exchange(effect_, nullptr)) {
    effect->stop();
    effect->deleteLater();
  }
}

// A sound effect can't be held, only silenced.
void AudioSource::Pause() {
  if (!IsPlaying()) return;
  pausedLeft_ = std::exchange(endsAt_, 0) - FrameLoop::Inst().Time();
  if (effect_) effect_->setMuted(true);
}

bool AudioSource::Resume() {
  if (pausedLeft_ <= 0) return false;
  endsAt_ = FrameLoop::Inst().Time() + std::exchange(pausedLeft_, 0);
  if (effect_) effect_->setMuted(false);
  return true;
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& clip) {
  if (clip) Start(*clip, false);
}

bool AudioSource::IsPlaying() const {
  return FrameLoop::Inst().Time() < endsAt_;
}
