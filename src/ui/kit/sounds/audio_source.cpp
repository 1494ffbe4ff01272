/*
 * Hands the samples of a clip to SoundOutput and tells from the logical clock whether it still
 * plays. `endsAt_` lies ahead while it plays, `pausedLeft_` is above zero while it is paused, and
 * Stop clears both.
 */
#include "ui/kit/sounds/audio_source.h"

#include <limits>

#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "ui/kit/sounds/sound_output.h"

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  if (clip == clip_) return;
  Stop();
  clip_ = std::move(clip);
}

std::shared_ptr<Voice> AudioSource::Start(const AudioClip& clip, bool loop) {
  ++playCount_;
  const QString file = Resources::File(clip.path, ResourceType::Sound);
  auto voice = std::make_shared<Voice>(Voice{ReadWave(ReadWholeFile(file)), loop});
  SoundOutput::Inst().Add(voice);
  return voice;
}

void AudioSource::Play() {
  Stop();
  if (!clip_) return;
  endsAt_ = loop_ ? std::numeric_limits<double>::infinity() : FrameLoop::Inst().Time() + clip_->seconds;
  voice_ = Start(*clip_, loop_);
}

void AudioSource::Stop() {
  endsAt_ = pausedLeft_ = 0;
  // HasInst keeps a late Stop, as from the destructor, from making the output anew.
  if (voice_ && SoundOutput::HasInst()) SoundOutput::Inst().Remove(voice_);
  voice_.reset();
}

void AudioSource::Pause() {
  if (!IsPlaying()) return;
  // Ending at 12 and paused at 9, it has 3 seconds left; the zero in `endsAt_` makes IsPlaying
  // false. A loop has infinity left.
  pausedLeft_ = std::exchange(endsAt_, 0) - FrameLoop::Inst().Time();
  SoundOutput::Inst().Remove(voice_);
}

bool AudioSource::Resume() {
  if (pausedLeft_ <= 0) return false;
  endsAt_ = FrameLoop::Inst().Time() + std::exchange(pausedLeft_, 0);
  SoundOutput::Inst().Add(voice_);
  return true;
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& clip) {
  // The voice isn't kept, so Stop and Pause don't reach it.
  if (clip) Start(*clip, false);
}

bool AudioSource::IsPlaying() const {
  return FrameLoop::Inst().Time() < endsAt_;
}
