#pragma once

// Base of a process-wide object without hooks: made at its first use, on whatever thread that is, and there
// to the end of the process.
template <class T>
class SingletonSafe {
 public:
  static T& Inst() {
    static T instance;
    return instance;
  }
};
