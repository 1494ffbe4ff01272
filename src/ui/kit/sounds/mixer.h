#pragma once

#include <QtGlobal>

#include <memory>
#include <span>
#include <vector>

class QByteArray;

constexpr int kSoundRate = 22050;  // of all that is mixed, with one channel: most of our clips have it

// A clip on its way. It keeps its place while it is out of the mixer, so a paused one goes on from there.
struct Voice {
  std::vector<qint16> samples;
  bool loop = false;
  size_t at = 0;
};

// Nothing unless the file is a wave of whole 8-bit or 16-bit samples with the plain head.
std::vector<qint16> ReadWave(const QByteArray& file);

// The sum of all that sounds at a time.
class Mixer {
 public:
  void Add(std::shared_ptr<Voice> voice) {
    if (!voice->samples.empty()) voices_.push_back(std::move(voice));
  }
  void Remove(const std::shared_ptr<Voice>& voice) { std::erase(voices_, voice); }
  bool IsEmpty() const { return voices_.empty(); }
  void Mix(std::span<qint16> out);

 private:
  std::vector<std::shared_ptr<Voice>> voices_;
};
