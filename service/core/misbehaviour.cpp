/*
 * Turns the text of switches into a Misbehaviour, starting from one with everything off, so that a
 * switch not named is ended.
 */
#include "service/core/misbehaviour.h"

#include <QStringList>

std::optional<Misbehaviour> Misbehaviour::Read(const QString& switches) {
  constexpr int kLongest = 3600;  // seconds
  Misbehaviour result;
  for (const QString& item : switches.split(',', Qt::SkipEmptyParts)) {
    const QString name = item.section('=', 0, 0).trimmed(), value = item.section('=', 1);
    if (name == QLatin1String("delay")) {
      // toInt gives 0 for text that isn't a number, so such a delay means none; negative values
      // become 0 too.
      result.delayMs = std::clamp(value.toInt(), 0, kLongest * 1000);
    } else if (name == QLatin1String("late")) {
      result.lateMs = std::clamp(value.toInt(), 0, kLongest * 1000);
    } else if (name == QLatin1String("lose")) {
      result.lose = true;
      result.loseType = value.section(':', 0, 0).toInt();
      // A missing part reads as 0, which matches any: lose=7 covers every message of type 7,
      // lose=7:5 just message 5.
      result.loseId = value.section(':', 1).toInt();
    } else if (name == QLatin1String("drop")) {
      result.drop = true;
      result.dropType = value.section(':', 0, 0).toInt();
      result.dropId = value.section(':', 1).toInt();
    } else if (name == QLatin1String("split")) {
      result.split = true;
    } else if (name == QLatin1String("stale")) {
      result.stale = true;
    } else if (name == QLatin1String("refuse")) {
      result.refuse = true;
    } else if (name == QLatin1String("restart")) {
      result.restartSeconds = std::clamp<double>(value.toDouble(), 0, kLongest);
    } else {
      // One unknown name refuses the whole text, so the caller can tell it from an empty one,
      // which gives a result with everything off.
      return {};
    }
  }
  return result;
}
