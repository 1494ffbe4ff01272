#pragma once

#include <functional>

// The action of a message's only button, when all it does is to tidy up behind the message: then Enter and
// Escape take it too, as they do where there is no action.
//   .actionCommit = TidyUp{Guarded(this, [this] { Close(); })}
struct TidyUp {
  std::function<void()> action;
  void operator()() const { action(); }
};
