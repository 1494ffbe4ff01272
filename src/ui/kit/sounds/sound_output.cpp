/*
 * Mixes the voices and feeds them to a PulseAudio stream. The server's requests arrive in Feed on
 * the library's thread, while Add, Remove and Beat take the lock themselves. After about a second
 * of silence the stream is paused until Add wakes it. While no server fetches samples, Beat drops
 * them and connects again if the connection is gone.
 */
#include "ui/kit/sounds/sound_output.h"

namespace {

constexpr int kBeatMs = 1000;
constexpr int kBufferMs = 80;  // a stone is heard this much later while music plays

class Locked {
 public:
  explicit Locked(pa_threaded_mainloop* loop) : loop_(loop) { pa_threaded_mainloop_lock(loop_); }
  ~Locked() { pa_threaded_mainloop_unlock(loop_); }
  Q_DISABLE_COPY(Locked)

 private:
  pa_threaded_mainloop* const loop_;
};

// The operations aren't waited for, but the reference that the library returns must be given up.
void Forget(pa_operation* operation) {
  if (operation) pa_operation_unref(operation);
}

}  // namespace

SoundOutput::SoundOutput() : loop_(pa_threaded_mainloop_new()) {
  pa_threaded_mainloop_start(loop_);
  beat_.setInterval(kBeatMs);
  connect(&beat_, &QTimer::timeout, this, &SoundOutput::Beat);
}

SoundOutput::~SoundOutput() {
  {
    const Locked locked(loop_);
    Close();
  }
  // Stopping waits for the library's thread, which may need the lock, so that is released above.
  pa_threaded_mainloop_stop(loop_);
  pa_threaded_mainloop_free(loop_);
}

void SoundOutput::Add(const std::shared_ptr<Voice>& voice) {
  const Locked locked(loop_);
  // The voice goes in first, because Wake mixes at once. Open clears `isResting_` through Close,
  // so a fresh connection isn't woken.
  mixer_.Add(voice);
  if (!IsOpen()) Open();
  if (isResting_) Wake();
  if (!beat_.isActive()) beat_.start();
}

void SoundOutput::Remove(const std::shared_ptr<Voice>& voice) {
  const Locked locked(loop_);
  mixer_.Remove(voice);
}

// What nobody fetches passes all the same, or it would all be heard at once when a server comes.
void SoundOutput::Beat() {
  const Locked locked(loop_);
  if (mixer_.IsEmpty()) return beat_.stop();
  // The server took samples since the last beat, so the voices have already moved on.
  if (std::exchange(isFed_, false)) return;
  std::vector<qint16> unheard(kSoundRate * kBeatMs / 1000);
  mixer_.Mix(unheard);
  if (!IsOpen()) Open();
}

// --- The server; all below is called with the lock held ---

bool SoundOutput::IsOpen() const {
  return context_ && PA_CONTEXT_IS_GOOD(pa_context_get_state(context_)) &&
         (!stream_ || PA_STREAM_IS_GOOD(pa_stream_get_state(stream_)));
}

void SoundOutput::Open() {
  Close();
  context_ = pa_context_new(pa_threaded_mainloop_get_api(loop_), "goclient");
  pa_context_set_state_callback(
      context_,
      [](pa_context* context, void* self) {
        if (pa_context_get_state(context) == PA_CONTEXT_READY) static_cast<SoundOutput*>(self)->OpenStream();
      },
      this);
  pa_context_connect(context_, nullptr, PA_CONTEXT_NOAUTOSPAWN, nullptr);
}

void SoundOutput::OpenStream() {
  const pa_sample_spec format = {PA_SAMPLE_S16NE, kSoundRate, 1};
  // 80 ms are 1764 samples, or 3528 bytes.
  const auto bytes = static_cast<uint32_t>(pa_usec_to_bytes(kBufferMs * 1000, &format));
  constexpr uint32_t kServersChoice = -1, kStartAtOnce = 0;
  const pa_buffer_attr buffer = {kServersChoice, bytes, kStartAtOnce, kServersChoice, kServersChoice};
  stream_ = pa_stream_new(context_, "goclient", &format, nullptr);
  if (!stream_) return;
  pa_stream_set_write_callback(
      stream_, [](pa_stream*, size_t bytes, void* self) { static_cast<SoundOutput*>(self)->Feed(bytes); },
      this);
  pa_stream_connect_playback(stream_, nullptr, &buffer, PA_STREAM_ADJUST_LATENCY, nullptr, nullptr);
}

void SoundOutput::Close() {
  if (stream_) {
    // Without its callback the stream can't call into this object while it is taken down.
    pa_stream_set_write_callback(stream_, nullptr, nullptr);
    pa_stream_disconnect(stream_);
    pa_stream_unref(std::exchange(stream_, nullptr));
  }
  if (context_) {
    pa_context_set_state_callback(context_, nullptr, nullptr);
    pa_context_disconnect(context_);
    pa_context_unref(std::exchange(context_, nullptr));
  }
  isResting_ = false;
  silence_ = 0;
}

void SoundOutput::Feed(size_t bytes) {
  isFed_ = true;
  std::vector<qint16> samples(bytes / sizeof(qint16));
  silence_ = mixer_.IsEmpty() ? silence_ + static_cast<int>(samples.size()) : 0;
  // This request stays unanswered, which is why Wake feeds the stream itself.
  if (silence_ > kSoundRate) return Rest();
  mixer_.Mix(samples);
  // With no free function given, the library copies the samples, so the vector may go.
  pa_stream_write(stream_, samples.data(), samples.size() * sizeof(qint16), nullptr, 0, PA_SEEK_RELATIVE);
}

// A stream that rests costs neither side anything, and lets the sound card sleep.
void SoundOutput::Rest() {
  isResting_ = true;
  Forget(pa_stream_cork(stream_, true, nullptr, nullptr));
}

void SoundOutput::Wake() {
  isResting_ = false;
  silence_ = 0;
  Forget(pa_stream_flush(stream_, nullptr, nullptr));  // the silence that it still holds
  Forget(pa_stream_cork(stream_, false, nullptr, nullptr));
  Feed(pa_stream_writable_size(stream_));
}
