#pragma once

#include <QObject>
#include <QTimer>

#include <pulse/pulseaudio.h>

#include "engine/singleton.h"
#include "ui/kit/sounds/mixer.h"

// The client's one way to the sound server, opened with the first sound and kept. It speaks to the server
// itself, because Qt's outputs can end or hang the process when they are dropped, or when the server goes.
//
// The server's library fetches the samples on a thread of its own; what both sides touch is guarded by its
// lock. Without a server the sounds pass in silence, and it is looked for again as long as there are any.
class SoundOutput : public QObject, public SingletonBase<SoundOutput> {
 public:
  SoundOutput();
  ~SoundOutput() override;

  void Add(const std::shared_ptr<Voice>& voice);
  void Remove(const std::shared_ptr<Voice>& voice);

 private:
  void Beat();
  bool IsOpen() const;
  void Open();
  void OpenStream();
  void Close();
  void Feed(size_t bytes);
  void Rest();
  void Wake();

  pa_threaded_mainloop* const loop_;
  pa_context* context_ = nullptr;
  pa_stream* stream_ = nullptr;
  Mixer mixer_;
  bool isFed_ = false;      // since the last beat
  bool isResting_ = false;  // until the next sound
  int silence_ = 0;         // samples since the last sound
  QTimer beat_;             // runs while something sounds
};
