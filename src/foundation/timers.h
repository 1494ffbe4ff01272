#pragma once

#include <QDebug>
#include <QString>

#include <iterator>
#include <limits>

// A countdown that its owner advances with each frame's seconds.
class MyTimer {
 public:
  explicit MyTimer(float duration = 0) : duration_(duration) {}

  float Duration() const { return duration_; }
  void SetDuration(float seconds) { duration_ = seconds; }
  float Timer() const { return timer_; }
  void SetTimer(float seconds) { timer_ = seconds; }
  float RemainTime() const { return duration_ - timer_; }
  float TimerPercent() const { return timer_ / duration_; }
  float RemainTimePercent() const { return 1 - timer_ / duration_; }

  void ResetTimer(float duration) { *this = MyTimer(duration); }
  bool Ticking(float deltaTime, bool resetTimer = false) {  // whether it is still running
    timer_ += deltaTime;
    if (timer_ < duration_) return true;
    if (resetTimer) timer_ = 0;
    return false;
  }

 private:
  float duration_, timer_ = 0;
};

// Tells by the wall clock whether enough time has passed since the last recorded moment.
class MyTimerPlus {
 public:
  explicit MyTimerPlus(float minInterval) : minInterval_(minInterval) {}
  void RecordTime();
  bool IsReachMinTime(float* interval = nullptr) const;

 private:
  float minInterval_;
  qint64 last_ = std::numeric_limits<qint64>::min();  // ms; the first check always passes
};

class ToolDataChecker {
 public:
  static bool IsMatch(const QString& pattern, const QString& text);  // somewhere in a text that isn't empty
  static bool IsEmail(const QString& text);

  template <class List>
  static bool IsListNullOrCountZero(const List& list) {
    return std::empty(list);
  }
  template <class Map>
  static bool IsDictNullOrKeyCountZero(const Map& map) {
    return std::empty(map);
  }
  template <class List>
  static bool IsIndexAtListRange(const List& list, int index) {
    if (std::empty(list)) qWarning("list有误");
    return index >= 0 && index < static_cast<int>(std::size(list));
  }
  // The action gets each index, also of what it appends itself.
  template <class List, class Action>
  static void DoActionForList(const List& list, Action action) {
    if (std::empty(list)) qInfo("列表不符合条件");
    for (int i = 0; i < static_cast<int>(std::size(list)); ++i) action(i);
  }
  template <class Map, class Action>
  static void DoActionForDict(const Map& map, Action action) {
    if (std::empty(map)) qInfo("字典不符合条件");
    for (const auto& [key, value] : map) action(key);
  }
};
