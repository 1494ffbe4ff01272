/*
 * Measures pauses by the wall clock and matches texts against patterns; RecordTime marks the
 * moment that IsReachMinTime measures from.
 */
#include "foundation/timers.h"

#include <QRegularExpression>

#include "engine/clock.h"

void MyTimerPlus::RecordTime() {
  last_ = Clock::Inst().NowMs();
}

bool MyTimerPlus::IsReachMinTime(float* interval) const {
  // Doubles, because last_ starts at the lowest qint64 and an integer subtraction from the clock
  // would overflow.
  const double passed = (static_cast<double>(Clock::Inst().NowMs()) - static_cast<double>(last_)) / 1000;
  if (interval) *interval = static_cast<float>(passed);
  return passed >= minInterval_ || passed < 0;  // the clock was set back
}

bool ToolDataChecker::IsMatch(const QString& pattern, const QString& text) {
  return !text.isEmpty() && QRegularExpression(pattern).match(text).hasMatch();
}

bool ToolDataChecker::IsEmail(const QString& text) {
  return IsMatch(
      R"(^([\w.-]+)@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.)|(([\w-]+\.)+))([a-zA-Z]{2,4}|[0-9]{1,3})(\]?)$)",
      text);
}
