#pragma once

#include <functional>
#include <map>
#include <optional>

// States with actions and, where wanted, an expiry after which a successor follows. The owner calls Process()
// with its own time in seconds; a state's age starts with the first Process() after it was entered. States
// may be set from inside the actions, and an action of Process() may destroy the machine.
template <class State>
class StateMachine {
 public:
  using Action = std::function<void()>;
  struct Rules {
    Action enter{}, leave{}, stay{};  // stay: at every Process() while in the state
    double expiry = 0;                // seconds; 0 for ever
    State next{};
  };

  void Define(State state, Rules rules) { rules_[state] = std::move(rules); }

  // Always runs the old state's leave and the new one's enter action, also when they are the same.
  void Set(State state) {
    const Action leave = current_ ? rules_[*current_].leave : Action();
    const Action enter = rules_[state].enter;
    if (leave) leave();
    current_ = state;
    since_.reset();
    if (enter) enter();
  }

  bool IsStarted() const { return current_.has_value(); }
  State Current() const { return current_.value_or(State{}); }

  void Process(double now) {
    if (!current_) return;
    if (!since_) since_ = now;
    const Rules rules = rules_[*current_];
    if (rules.expiry > 0 && now - *since_ >= rules.expiry) {
      Set(rules.next);
    } else if (rules.stay) {
      rules.stay();
    }
  }

 private:
  std::map<State, Rules> rules_;
  std::optional<State> current_;
  std::optional<double> since_;
};
