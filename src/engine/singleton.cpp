/*
 * Stacks up the clean-up calls of the services and runs them until none is left.
 */
#include "engine/singleton.h"

#include <utility>

static std::vector<std::function<void()>>& Drops() {
  static std::vector<std::function<void()>> drops;
  return drops;
}

void Services::Add(std::function<void()> drop) {
  Drops().push_back(std::move(drop));
}

void Services::DropAll() {
  while (!Drops().empty()) {
    // Taken off the list before it runs, since drop() may itself add a service.
    const auto drop = std::move(Drops().back());
    Drops().pop_back();
    drop();
  }
}
