#include "ui/kit/sounds/audio_source.h"

#include <limits>

#include "engine/frame_loop.h"
#include "ui/kit/sounds/clip_player.h"

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  if (clip == clip_) return;
  Stop();
  clip_ = std::move(clip);
}

ClipPlayer* AudioSource::Start(const AudioClip& clip, bool loop) {
  ++playCount_;
  return ClipPlayer::Start(clip, loop, this);
}

void AudioSource::Play() {
  Stop();
  if (!clip_) return;
  endsAt_ = loop_ ? std::numeric_limits<double>::infinity() : FrameLoop::Inst().Time() + clip_->seconds;
  player_ = Start(*clip_, loop_);
}

void AudioSource::Stop() {
  endsAt_ = pausedLeft_ = 0;
  delete player_.data();
}

void AudioSource::Pause() {
  if (!IsPlaying()) return;
  pausedLeft_ = std::exchange(endsAt_, 0) - FrameLoop::Inst().Time();
  if (player_) player_->Pause();
}

bool AudioSource::Resume() {
  if (pausedLeft_ <= 0) return false;
  endsAt_ = FrameLoop::Inst().Time() + std::exchange(pausedLeft_, 0);
  if (player_) player_->Resume();
  return true;
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& clip) {
  if (clip) Start(*clip, false);
}

bool AudioSource::IsPlaying() const {
  return FrameLoop::Inst().Time() < endsAt_;
}
