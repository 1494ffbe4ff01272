/*
 * Tells the frame loop of pauses, from Qt's application state and from sleep of the machine,
 * measured once per interval by comparing two clocks.
 */
#include "app/suspension_watch.h"

#include <QGuiApplication>

#include <ctime>

#include "engine/frame_loop.h"

// One of the two clocks stands still while the machine sleeps.
static double SleptSeconds() {
  timespec all{}, awake{};
  clock_gettime(CLOCK_BOOTTIME, &all);
  clock_gettime(CLOCK_MONOTONIC, &awake);
  // The nanosecond part may be negative: 100.1 less 99.9 is 1 - 0.8, thus 0.2.
  return double(all.tv_sec - awake.tv_sec) + double(all.tv_nsec - awake.tv_nsec) / 1e9;
}

void SuspensionWatch::Init() {
  // Sleep from before the start must not count.
  slept_ = SleptSeconds();
  FrameLoop::Inst().Every(this, 1, [this] { OnSleptSeconds(SleptSeconds()); });
  connect(qGuiApp, &QGuiApplication::applicationStateChanged, this,
          [this](Qt::ApplicationState state) { SetPaused(state == Qt::ApplicationSuspended); });
}

void SuspensionWatch::OnSleptSeconds(double slept) {
  constexpr double kShortestSleep = 2;
  const double before = std::exchange(slept_, slept);
  if (slept - before < kShortestSleep || paused_) return;
  // The sleep is already over when it is noticed, so pause and resume follow at once. From 10 to
  // 15 slept seconds triggers them, from 10 to 11 does not.
  SetPaused(true);
  SetPaused(false);
}

void SuspensionWatch::SetPaused(bool paused) {
  if (std::exchange(paused_, paused) != paused) FrameLoop::Inst().SetApplicationPaused(paused);
}
