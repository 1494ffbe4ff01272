#pragma once

#include <QDateTime>
#include <QTimeZone>

#include <functional>
#include <random>

#include "engine/singleton_safe.h"

// Wall clock, time zone and random numbers for the whole process, in one place so that tests can set them.
// Elapsed time comes from FrameLoop, never from here.
class Clock : public SingletonSafe<Clock> {
 public:
  qint64 NowMs() const { return now_ ? now_() : QDateTime::currentMSecsSinceEpoch(); }  // since 1970, UTC
  qint64 NowSeconds() const { return NowMs() / 1000; }
  // The device's local time.
  QDateTime Now() const { return QDateTime::fromMSecsSinceEpoch(NowMs(), Zone()); }
  QTimeZone Zone() const { return zone_.isValid() ? zone_ : QTimeZone::systemTimeZone(); }

  int Random(int from, int below);  // from <= result < below; `from` when the range is empty
  double RandomUnit();              // 0 <= result < 1

  void SetNow(std::function<qint64()> now) { now_ = std::move(now); }  // none: the real clock
  void SetZone(const QTimeZone& zone) { zone_ = zone; }
  void Seed(unsigned seed) { random_.seed(seed); }

 private:
  std::function<qint64()> now_;
  QTimeZone zone_;
  std::mt19937 random_{std::random_device{}()};
};
