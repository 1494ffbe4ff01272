#pragma once

#include <functional>

#include "engine/life_cycle.h"

// The moments of a life cycle as actions, for what needs no class of its own.
class TovrelEventTrigger : public LifeCycle {
 public:
  std::function<void()> onEnable, start, update, onDisable, onDestroy;

 protected:
  void OnEnable() override { Run(onEnable); }
  void Start() override { Run(start); }
  void Update() override { Run(update); }
  void OnDisable() override { Run(onDisable); }
  void Destroy() override { Run(onDestroy); }

 private:
  static void Run(std::function<void()> action) {  // a copy: it may replace itself
    if (action) action();
  }
};
