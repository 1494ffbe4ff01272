/*
 * Turns wave files into samples of one channel and one rate, and adds up the voices that sound
 * together. ReadWave copies what already fits; otherwise it averages the channels and interpolates
 * between frames. Mix moves each voice on by the samples it takes.
 */
#include "ui/kit/sounds/mixer.h"

#include <QByteArray>
#include <QtEndian>

#include <algorithm>

std::vector<qint16> ReadWave(const QByteArray& file) {
  constexpr int kHeadSize = 44;
  if (file.size() <= kHeadSize || !file.startsWith("RIFF")) return {};
  const int channels = qFromLittleEndian<quint16>(file.constData() + 22);
  const int rate = qFromLittleEndian<qint32>(file.constData() + 24);
  const int bits = qFromLittleEndian<quint16>(file.constData() + 34);
  if (channels < 1 || rate < 1000 || (bits != 8 && bits != 16)) return {};

  const char* const data = file.constData() + kHeadSize;
  // The division drops a frame that is cut off at the end: 7 bytes of 16-bit stereo are 1 frame.
  const qint64 frames = (file.size() - kHeadSize) / (channels * bits / 8);
  std::vector<qint16> samples(frames * kSoundRate / rate);
  if (rate == kSoundRate && channels == 1 && bits == 16) {  // as nearly all are
    qFromLittleEndian<qint16>(data, frames, samples.data());
    return samples;
  }

  const auto sample = [=](qint64 index) {
    return bits == 8 ? (static_cast<quint8>(data[index]) - 128) * 256
                     : qFromLittleEndian<qint16>(data + 2 * index);
  };
  const auto frame = [=](qint64 index) {
    double sum = 0;
    for (int channel = 0; channel < channels; ++channel) sum += sample(index * channels + channel);
    return sum / channels;
  };
  for (size_t i = 0; i < samples.size(); ++i) {
    // At a rate of 11025, sample 3 lies at place 1.5, halfway between frames 1 and 2. Beyond the
    // last frame that one is held.
    const double place = static_cast<double>(i) * rate / kSoundRate;
    const qint64 before = static_cast<qint64>(place);
    const double first = frame(before), second = frame(std::min(before + 1, frames - 1));
    samples[i] = static_cast<qint16>(first + (second - first) * (place - before));
  }
  return samples;
}

void Mixer::Mix(std::span<qint16> out) {
  // Wider than the output, so that loud voices add up without wrapping before they are clamped.
  std::vector<int> sum(out.size());
  for (const auto& voice : voices_) {
    const auto& samples = voice->samples;
    for (int& place : sum) {
      // This relies on Add refusing empty voices: a loop without samples would read past its end.
      if (voice->loop && voice->at == samples.size()) voice->at = 0;
      if (voice->at == samples.size()) break;
      place += samples[voice->at++];
    }
  }
  std::ranges::transform(sum, out.begin(),
                         [](int value) { return static_cast<qint16>(std::clamp(value, -32768, 32767)); });
  std::erase_if(voices_,
                [](const auto& voice) { return !voice->loop && voice->at == voice->samples.size(); });
}
