/*
 * Checks the order of hooks, the timers and the real clock of FrameLoop, and the life of a
 * SingletonMono service. Probes write each hook into the shared list, which Taken() reads and
 * empties, so that a check sees only what is new. Tests step the loop by hand, except those that
 * need real time and run an event loop through TicksIn(). All share one FrameLoop, so a test must
 * end whatever it made active, and frame numbers run on from one to the next.
 */
#include "engine/frame_loop.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QEventLoop>
#include <QStringList>
#include <QThread>

#include "engine/life_cycle.h"
#include "engine/singleton_mono.h"

namespace {

QStringList calls;

class Probe : public QObject, public LifeCycle {
 public:
  explicit Probe(const QString& name, std::function<void()> onUpdate = {}) : onUpdate_(std::move(onUpdate)) {
    setObjectName(name);
  }
  ~Probe() override { calls += objectName() + " gone"; }
  void Create() override { Note("create"); }
  void OnEnable() override { Note("enable"); }
  void Start() override { Note("start"); }
  void FixedUpdate() override { Note("fixed"); }
  void Update() override {
    Note("update");
    if (onUpdate_) onUpdate_();
  }
  void LateUpdate() override { Note("late"); }
  // The inner EndLife() finds the probe inactive but alive and runs Destroy(); the outer one then
  // stops at its alive_ check.
  void OnDisable() override {
    Note("disable");
    EndLife();  // ending twice must not destroy twice
  }
  void Destroy() override { Note("destroy"); }

 private:
  void Note(const char* what) { calls += objectName() + " " + what; }
  std::function<void()> onUpdate_;
};

QStringList Taken() {
  return std::exchange(calls, {});
}

class FrameLoopTest : public testing::Test {
 protected:
  FrameLoop& loop = FrameLoop::Inst();
  void SetUp() override { calls.clear(); }
};

TEST_F(FrameLoopTest, HooksRunInOrderAndDeferredDestructionRunsThemToo) {
  auto* a = new Probe("a");
  a->BeginLife();
  EXPECT_EQ(Taken(), QStringList({"a create", "a enable"}));
  loop.Tick();
  EXPECT_EQ(Taken(), QStringList({"a start", "a fixed", "a update", "a late"}));
  loop.DestroyLater(a);
  // Asked twice, yet "a gone" may appear only once below.
  loop.DestroyLater(a);
  loop.Tick();
  EXPECT_EQ(Taken(), QStringList({"a fixed", "a update", "a late", "a disable", "a destroy", "a gone"}));
}

TEST_F(FrameLoopTest, OneThatBecomesActiveDuringATickStartsInTheNext) {
  Probe late("late");
  // Declared after the probe it refers to, so it is destroyed first. Its Update() activates the
  // other in mid-tick, which leaves that one enabled but not started.
  Probe first("first", [&] { late.BeginLife(); });
  first.BeginLife();
  loop.Tick();
  EXPECT_EQ(Taken().filter("late "), QStringList({"late create", "late enable"}));
  loop.Tick();
  EXPECT_EQ(Taken().filter("late ").value(0), "late start");
  first.EndLife();
  late.EndLife();
}

TEST_F(FrameLoopTest, TimersRunByDueTimeThenByCreationAndNeverInTheirOwnTick) {
  QObject owner;
  const auto note = [](const QString& name) { return [name] { calls += name; }; };
  // Created first but due two ticks ahead, so due time has to win over creation.
  loop.After(&owner, 2.0 / 60, note("second tick"));
  loop.After(&owner, 0, [&] {
    calls += "first";
    loop.NextTick(&owner, note("added meanwhile"));
  });
  loop.After(&owner, 0, note("after first"));
  loop.Tick();
  EXPECT_EQ(Taken(), QStringList({"first", "after first"}));
  loop.Tick();
  // Both are due in this tick, so here the order of creation decides.
  EXPECT_EQ(Taken(), QStringList({"second tick", "added meanwhile"}));
}

TEST_F(FrameLoopTest, TimersAreReplacedByNameCountedAndSilentWithoutOwner) {
  auto owner = std::make_unique<QObject>();
  int named = 0, repeated = 0;
  loop.After(
      owner.get(), 0, [&] { named += 100; }, "same");
  loop.After(
      owner.get(), 0, [&] { ++named; }, "same");
  loop.Every(
      owner.get(), 0.5, [&] { ++repeated; }, {}, 3);
  // Time enough for twenty runs of 0.5 s, so 3 shows that the count ends them. The replaced action
  // would have added 100.
  loop.TickSeconds(10);
  EXPECT_EQ(named, 1);
  EXPECT_EQ(repeated, 3);

  // The loop runs a copy of the action, so the lambda outlives the timer's owner. The timer at 0.2
  // s then finds no owner and stays silent.
  loop.Every(owner.get(), 0.1, [&] { owner.reset(); });  // the call destroys its owner
  loop.After(owner.get(), 0.2, [&] { ++named; });
  loop.TickSeconds(1);
  EXPECT_EQ(named, 1);
}

TEST_F(FrameLoopTest, RepeatsDontDrift) {
  QObject owner;
  int count = 0;
  loop.Every(&owner, 0.51, [&] { ++count; });
  // 0.51 s is 30.6 ticks, and 51 s is 3060 ticks, exactly 100 periods. Rounding each period up to
  // 31 would give only 98.
  loop.TickSeconds(51);
  EXPECT_EQ(count, 100);
}

// Runs the real clock in an event loop for that long, and gives the number of ticks.
int TicksIn(int ms) {
  // A difference, because earlier tests have already advanced the shared counter.
  const qint64 before = FrameLoop::Inst().FrameCount();
  FrameLoop::Inst().Start();
  QTimer::singleShot(ms, qApp, &QCoreApplication::quit);
  QCoreApplication::exec();
  FrameLoop::Inst().Stop();
  return static_cast<int>(FrameLoop::Inst().FrameCount() - before);
}

TEST_F(FrameLoopTest, TicksFollowTheSteadyClockAndAStallIsNotMadeUpFor) {
  const int ticks = TicksIn(500);
  // 500 ms make 30 ticks; the low bound leaves room for a busy machine.
  EXPECT_GT(ticks, 15);
  EXPECT_LE(ticks, 31);
  QObject owner;
  loop.After(&owner, 0.1, [] { QThread::msleep(1000); });
  // 1.3 s would make 78 ticks. The sleep takes one second, leaving about 18, plus at most 5 caught
  // up after it.
  EXPECT_LT(TicksIn(1300), 40);  // not 78
}

TEST_F(FrameLoopTest, RestsInsideANestedEventLoop) {
  QObject owner;
  // Starts at -1, so the test also fails if the action never ran.
  qint64 during = -1;
  loop.After(&owner, 0.05, [&] {
    const qint64 before = loop.FrameCount();
    QEventLoop nested;
    QTimer::singleShot(100, &nested, &QEventLoop::quit);
    // Opened from within a tick: the loop's single-shot timer is set again only once that tick has
    // returned.
    nested.exec();
    during = loop.FrameCount() - before;
  });
  EXPECT_GT(TicksIn(300), 5);
  EXPECT_EQ(during, 0);
}

class Service final : public SingletonMono<Service> {
 public:
  int updates = 0;

 private:
  void Update() override { ++updates; }
  void Destroy() override { calls += "service destroyed"; }
};

TEST_F(FrameLoopTest, AServiceLivesFromItsFirstUseUntilServicesAreDropped) {
  Service::Inst();
  loop.Tick(2);
  EXPECT_EQ(Service::Inst().updates, 2);
  Services::DropAll();
  EXPECT_EQ(Taken(), QStringList({"service destroyed"}));
  EXPECT_FALSE(Service::HasInst());
  // A new instance, so its count starts over; the line below drops it too, leaving nothing active.
  EXPECT_EQ(Service::Inst().updates, 0);
  Services::DropAll();
}

}  // namespace
