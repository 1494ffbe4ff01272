#pragma once

#include <QElapsedTimer>
#include <QObject>
#include <QPointer>
#include <QTimer>

#include <functional>
#include <memory>
#include <vector>

class LifeCycle;

// The one logical clock: 60 ticks a second from a steady clock, never from painting, so that a covered window
// keeps its heartbeats. A tick is: fixed steps; updates; due timers, by due time and then by order of
// creation (one added meanwhile waits for the next tick); late updates; deferred destruction. Tests don't
// call Start(); they step the loop with Tick().
class FrameLoop : public QObject {
 public:
  static constexpr int kTicksPerSecond = 60;
  static constexpr double kStep = 1.0 / kTicksPerSecond;
  using Action = std::function<void()>;

  static FrameLoop& Inst();

  void Start();
  void Stop();
  void Tick(int count = 1);
  void TickSeconds(double seconds) { Tick(static_cast<int>(seconds * kTicksPerSecond + 0.5)); }

  qint64 FrameCount() const { return frame_; }    // counts every tick, starting at 0
  double Time() const { return frame_ * kStep; }  // seconds of logical time

  // Runs `action` after `seconds` (at the earliest in the next tick), unless `owner` is gone by then. With a
  // name, an earlier call of the same owner and name is replaced. Every() repeats, `count` times or (0) for
  // ever.
  void After(QObject* owner, double seconds, Action action, const QString& name = {});
  void Every(QObject* owner, double seconds, Action action, const QString& name = {}, int count = 0);
  void NextTick(QObject* owner, Action action) { After(owner, 0, std::move(action)); }
  void Cancel(QObject* owner, const QString& name);
  void CancelAll(QObject* owner);
  bool IsPending(const QObject* owner, const QString& name) const;

  // Deletes the object at the end of the running tick (or of the next one), after its OnDisable and Destroy.
  void DestroyLater(QObject* object);

  void SetApplicationPaused(bool paused);

 private:
  friend class LifeCycle;
  struct Timer {
    QPointer<QObject> owner;
    const QObject* key;
    QString name;
    qint64 due, order;
    double period, exact;  // exact: due time in ticks, kept unrounded so that repeats don't drift
    int left;
    Action action;
    bool dead = false;
  };

  void Add(LifeCycle* object);
  void Remove(LifeCycle* object);
  template <class F>
  void ForEach(F visit);
  void StartNew();
  void RunTimers();
  void OnTimeout();
  void AddTimer(QObject* owner, double seconds, Action action, const QString& name, int count, bool repeat);

  std::vector<LifeCycle*> objects_;  // null where one was removed; tidied between ticks
  std::vector<std::shared_ptr<Timer>> timers_;
  std::vector<QPointer<QObject>> doomed_;
  QTimer timer_;
  QElapsedTimer steady_;
  qint64 frame_ = 0, order_ = 0, startedAt_ = 0;
  int walking_ = 0;
  bool running_ = false;
};
