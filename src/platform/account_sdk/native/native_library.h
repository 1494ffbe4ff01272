#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <typeindex>

#include "platform/account_sdk/native/native_values.h"

// A closed C library as its bindings see it: exported entries, found by name. Ours are stand-ins within the
// process, which export what they can do; any other entry is reported as missing.
class NativeLibrary {
 public:
  using LogLine = void (*)(const QString&);
  NativeLibrary(const char* name, LogLine log, LogLine logError)
      : name_(name), log_(log), logError_(logError) {}

  template <class R, class... A>
  void Export(const std::string& entry, R (*function)(A...)) {
    entries_.insert_or_assign(entry, Entry{reinterpret_cast<void (*)()>(function), typeid(R(A...))});
  }
  void Withdraw(const std::string& entry) { entries_.erase(entry); }

  // Calls an entry; throws SdkFailure when it is missing.
  template <class R = void, class... A>
  R CallEntry(const char* entry, const A&... args) const {
    using Function = typename native::Result<R>::Native(typename native::Argument<A>::Native...);
    const auto function = reinterpret_cast<Function*>(Find(entry, typeid(Function)));
    if constexpr (std::is_void_v<R>) {
      function(native::Argument<A>(args)...);
    } else {
      return native::Result<R>::Take(function(native::Argument<A>(args)...));
    }
  }

  // An operation of a binding: its entry, its name for the line after a failure, and the line before the
  // call, in which %1, %2 … stand for the arguments (none: no line).
  struct Operation {
    const char *entry, *name;
    const char* line = nullptr;
  };
  // As CallEntry, but a failure is logged and gives `neutral`.
  template <class... A>
  void Call(const Operation& operation, const A&... args) const {
    Guard(operation.name, [&] {
      LogStart(operation, {native::Shown(args)...});
      CallEntry<void>(operation.entry, args...);
    });
  }
  template <class R, class... A>
  R Ask(R neutral, const Operation& operation, const A&... args) const {
    Guard(operation.name, [&] {
      LogStart(operation, {native::Shown(args)...});
      neutral = CallEntry<R>(operation.entry, args...);
    });
    return neutral;
  }

  void LogStart(const Operation& operation, std::initializer_list<QString> values) const;
  template <class F>
  void Guard(const char* name, F action) const {
    try {
      action();
    } catch (const std::exception& failure) {
      logError_(QLatin1String(name) + " with unknown error = \n" + QString::fromUtf8(failure.what()));
    }
  }

 private:
  struct Entry {
    void (*function)();
    std::type_index type;
  };
  using AnyFunction = void (*)();
  AnyFunction Find(const char* entry, std::type_index type) const;

  std::string name_;
  std::map<std::string, Entry> entries_;
  LogLine log_, logError_;
};
