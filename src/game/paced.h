#pragma once

#include "engine/frame_loop.h"

// Keeps a second between the tries of a request whose failure leads to the next try.
class Paced {
 public:
  void Run(QObject* owner, const QString& name, FrameLoop::Action action) {
    FrameLoop& loop = FrameLoop::Inst();
    if (loop.IsPending(owner, name)) return;
    const double wait = last_ < 0 ? 0 : last_ + 1 - loop.Time();
    if (wait > 0)
      return loop.After(
          owner, wait, [this, action] { Now(action); }, name);
    Now(action);
  }

 private:
  void Now(const FrameLoop::Action& action) {
    last_ = FrameLoop::Inst().Time();
    action();
  }
  double last_ = -1;
};
