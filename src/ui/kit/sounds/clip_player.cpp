/*
 * Streams the samples of a wave file to the default sound device. The sink pulls them through
 * readData, and the player deletes itself a second after the sink has stopped or run dry at the
 * end.
 */
#include "ui/kit/sounds/clip_player.h"

#include <QAudioDevice>
#include <QMediaDevices>
#include <QTimer>
#include <QtEndian>

#include "engine/storage/resources.h"

namespace {
constexpr int kWaveHeadSize = 44;  // our clips have the plain head

QAudioFormat WaveFormat(const QByteArray& head) {
  QAudioFormat format;
  if (head.size() < kWaveHeadSize) return format;
  format.setChannelCount(qFromLittleEndian<quint16>(head.constData() + 22));
  format.setSampleRate(qFromLittleEndian<qint32>(head.constData() + 24));
  format.setSampleFormat(head[34] == 8 ? QAudioFormat::UInt8 : QAudioFormat::Int16);
  return format;
}
}  // namespace

ClipPlayer* ClipPlayer::Start(const AudioClip& clip, bool loop, QObject* parent) {
  static const bool silent = QMediaDevices::defaultAudioOutput().isNull();
  if (silent || clip.seconds <= 0) return nullptr;
  return new ClipPlayer(Resources::File(clip.path, ResourceType::Sound), loop, parent);
}

ClipPlayer::ClipPlayer(const QString& file, bool loop, QObject* parent)
    : QIODevice(parent), wave_(file), loop_(loop) {
  wave_.open(ReadOnly);
  open(ReadOnly | Unbuffered);
  // Reading the head also moves the file on to the first sample, where the sink begins.
  sink_ = new QAudioSink(WaveFormat(wave_.read(kWaveHeadSize)), this);
  connect(sink_, &QAudioSink::stateChanged, this, [this](QAudio::State state) {
    constexpr int kLastSamplesMs = 1000;  // what the device still holds
    if (state == QAudio::StoppedState || (state == QAudio::IdleState && atEnd()))
      QTimer::singleShot(kLastSamplesMs, this, &QObject::deleteLater);
  });
  sink_->start(this);
}

ClipPlayer::~ClipPlayer() {
  // Disconnected first, or stopping would report a new state to an object that is going. The sink
  // must stop here, while the `wave_` it reads from still exists.
  sink_->disconnect(this);
  sink_->stop();
}

qint64 ClipPlayer::readData(char* data, qint64 most) {
  // Back to the first sample, not to 0, because the head isn't sound.
  if (loop_ && wave_.atEnd()) wave_.seek(kWaveHeadSize);
  return wave_.read(data, most);
}
