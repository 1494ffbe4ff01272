/*
 * Turns steady time into ticks: a single-shot timer reaches OnTimeout(), which works out how many
 * ticks are owed and runs them through Tick(). LifeCycle objects enter and leave the loop through
 * SetActive(), and Tick() calls their hooks, then the due timers, then deletes what was doomed.
 * Hooks and actions may change these lists while they are being walked, so removal only marks an
 * entry and sweeping waits. Nothing here locks: it all belongs to the main thread.
 */
#include "engine/frame_loop.h"

#include <QThread>

#include <algorithm>
#include <cmath>

#include "engine/life_cycle.h"

LifeCycle::~LifeCycle() {
  // Too late for the hooks: an override would no longer be reached. EndLife() must have been called.
  if (active_) FrameLoop::Inst().Remove(this);
}

void LifeCycle::BeginLife(bool active) {
  if (alive_) return;
  alive_ = true;
  Create();
  if (active) SetActive(true);
}

void LifeCycle::SetActive(bool active) {
  if (!alive_ || active == active_) return;
  // Set before the hook runs, so that a hook asking for the same state again returns at the check
  // above.
  active_ = active;
  if (active) {
    FrameLoop::Inst().Add(this);
    OnEnable();
  } else {
    FrameLoop::Inst().Remove(this);
    OnDisable();
  }
}

void LifeCycle::EndLife() {
  SetActive(false);
  if (!alive_) return;  // OnDisable may have ended it already
  // Cleared before Destroy(), so that a nested EndLife() does nothing. Clearing started_ lets an
  // object that is begun again have a new Start().
  alive_ = started_ = false;
  Destroy();
}

FrameLoop& FrameLoop::Inst() {
  static FrameLoop* loop = new FrameLoop;  // outlives every static object that still holds a timer
  return *loop;
}

void FrameLoop::Start() {
  if (running_) return;
  running_ = true;
  steady_.start();
  // The frame at which the steady clock stood at zero; the ticks owed are counted from here.
  startedAt_ = frame_;
  timer_.setTimerType(Qt::PreciseTimer);
  timer_.setSingleShot(true);
  // Without this, a Start() after a Stop() would connect a second time and each timeout would be
  // handled twice.
  disconnect(&timer_, nullptr, this, nullptr);
  connect(&timer_, &QTimer::timeout, this, [this] { OnTimeout(); });
  timer_.start(1000 / kTicksPerSecond);
}

void FrameLoop::Stop() {
  running_ = false;
  timer_.stop();
}

void FrameLoop::OnTimeout() {
  constexpr int kCatchUp = 5;
  // Rests inside a nested event loop: a library's dialog must not see the screens change below it.
  if (QThread::currentThread()->loopLevel() <= 1) {
    // With startedAt_ 100 and 500 ms gone, 130 ticks are wanted; at frame 128 two are run.
    const qint64 wanted = startedAt_ + steady_.nsecsElapsed() * kTicksPerSecond / 1'000'000'000;
    const int behind = static_cast<int>(std::min<qint64>(wanted - frame_, kCatchUp));
    for (int i = 0; i < behind; ++i) Tick();
    // At frame 100 with 160 wanted, five ticks lead to 105 and the origin moves back by 55, so the
    // next tick due is 106.
    if (wanted > frame_) startedAt_ -= wanted - frame_;  // after a long stall the rest is dropped
  } else {
    // Moves the origin along, so that no ticks are owed for the time spent resting.
    startedAt_ = frame_ - steady_.nsecsElapsed() * kTicksPerSecond / 1'000'000'000;
  }
  if (!running_) return;  // stopped in one of the ticks
  const double next = (frame_ - startedAt_ + 1) * 1000.0 / kTicksPerSecond;
  // Rounded up, or the timer would fire before the tick is owed. With 30 ticks done since the
  // origin, the next is due at 516.7 ms; at 501.2 ms that means waiting 16 ms.
  timer_.start(std::max(0, static_cast<int>(std::ceil(next - steady_.nsecsElapsed() / 1e6))));
}

template <class F>
void FrameLoop::ForEach(F visit) {
  // A depth, not a flag: a hook may start another walk. Only the outermost one erases, since
  // erasing earlier would shift the indices and skip objects.
  ++walking_;
  // The count is taken first, so objects added during the walk wait for the next one. An index
  // survives the vector growing; an iterator wouldn't.
  for (size_t i = 0, count = objects_.size(); i < count; ++i)
    if (objects_[i]) visit(objects_[i]);
  if (--walking_ == 0) std::erase(objects_, nullptr);
}

void FrameLoop::Tick(int count) {
  for (; count > 0; --count) {
    ++frame_;
    StartNew();
    // One that became active in this tick waits for its Start() in the next.
    ForEach([](LifeCycle* object) {
      if (object->started_) object->FixedUpdate();
    });
    ForEach([](LifeCycle* object) {
      if (object->started_) object->Update();
    });
    RunTimers();
    ForEach([](LifeCycle* object) {
      if (object->started_) object->LateUpdate();
    });
    // The list is emptied first, so what a Destroy() dooms waits for the next tick. An object
    // already deleted reads as null here, and deleting null does nothing.
    for (const auto& object : std::exchange(doomed_, {})) {
      if (auto* life = dynamic_cast<LifeCycle*>(object.data())) life->EndLife();
      delete object.data();
    }
  }
}

void FrameLoop::StartNew() {
  ForEach([](LifeCycle* object) {
    // started_ outlasts SetActive(false), so an object switched off and on again isn't started
    // twice.
    if (object->started_) return;
    object->started_ = true;
    object->Start();
  });
}

void FrameLoop::RunTimers() {
  std::vector<std::shared_ptr<Timer>> due;
  for (const auto& timer : timers_)
    if (timer->due <= frame_) due.push_back(timer);
  std::sort(due.begin(), due.end(), [](const auto& a, const auto& b) {
    return a->due != b->due ? a->due < b->due : a->order < b->order;
  });
  for (const auto& timer : due) {
    // An earlier action of this round may have cancelled it.
    if (timer->dead) continue;
    if (!timer->owner) {
      timer->dead = true;
      continue;
    }
    // left counts the runs to come, and 0 means for ever: a count of 3 goes 3, 2, 1, and the run
    // at 1 is the last.
    if (timer->left != 1) {
      if (timer->left) --timer->left;
      // Adds to the unrounded time: 30.6 ticks from frame 0 give 31, 62, 92, where adding to the
      // rounded one would give 93. The 1e-6 keeps a rounding error from costing a whole tick.
      timer->exact += std::max(1.0, timer->period);
      timer->due = std::max(frame_ + 1, static_cast<qint64>(std::ceil(timer->exact - 1e-6)));
    } else {
      timer->dead = true;
    }
    const auto action = timer->action;  // the call may cancel its own timer
    action();
  }
  std::erase_if(timers_, [](const auto& timer) { return timer->dead || !timer->owner; });
}

void FrameLoop::AddTimer(QObject* owner, double seconds, Action action, const QString& name, int count,
                         bool repeat) {
  Q_ASSERT(owner);
  if (!owner) return;
  if (!name.isEmpty()) Cancel(owner, name);
  auto timer = std::make_shared<Timer>();
  timer->owner = owner;
  // Only compared, never followed: it still matches after the QPointer has become null.
  timer->key = owner;
  timer->name = name;
  timer->period = std::max(0.0, seconds) * kTicksPerSecond;
  timer->exact = frame_ + timer->period;
  timer->due = std::max(frame_ + 1, static_cast<qint64>(std::ceil(timer->exact - 1e-6)));
  timer->order = ++order_;
  timer->left = repeat ? count : 1;
  timer->action = std::move(action);
  timers_.push_back(std::move(timer));
}

void FrameLoop::After(QObject* owner, double seconds, Action action, const QString& name) {
  AddTimer(owner, seconds, std::move(action), name, 1, false);
}

void FrameLoop::Every(QObject* owner, double seconds, Action action, const QString& name, int count) {
  AddTimer(owner, seconds, std::move(action), name, count, true);
}

void FrameLoop::Cancel(QObject* owner, const QString& name) {
  // Only marks, since an action may call this from within RunTimers(), which sweeps later. An
  // empty name matches all the owner's nameless timers.
  for (const auto& timer : timers_)
    if (timer->key == owner && timer->name == name) timer->dead = true;
}

void FrameLoop::CancelAll(QObject* owner) {
  for (const auto& timer : timers_)
    if (timer->key == owner) timer->dead = true;
}

bool FrameLoop::IsPending(const QObject* owner, const QString& name) const {
  return std::any_of(timers_.begin(), timers_.end(), [&](const auto& timer) {
    return !timer->dead && timer->owner == owner && timer->name == name;
  });
}

void FrameLoop::DestroyLater(QObject* object) {
  if (object && !std::count(doomed_.begin(), doomed_.end(), object)) doomed_.emplace_back(object);
}

void FrameLoop::SetApplicationPaused(bool paused) {
  // Reaches active objects only, even those whose Start() is still to come.
  ForEach([paused](LifeCycle* object) { object->OnApplicationPause(paused); });
}

void FrameLoop::Add(LifeCycle* object) {
  objects_.push_back(object);
}

void FrameLoop::Remove(LifeCycle* object) {
  std::replace(objects_.begin(), objects_.end(), object, static_cast<LifeCycle*>(nullptr));
  if (!walking_) std::erase(objects_, nullptr);
}
