#pragma once

#include <functional>
#include <vector>

// The process-wide services, in the order in which they came into being. The client's main() and every test
// end with DropAll(), which destroys them newest first; the next Inst() makes a new one.
class Services {
 public:
  static void Add(std::function<void()> drop);
  static void DropAll();
};

// Base of a process-wide service: class ChannelMgr : public QObject, public SingletonBase<ChannelMgr>.
// The first Inst() constructs the object, publishes it and then calls its Init(); do no work in the
// constructor. Main thread only.
template <class T>
class SingletonBase {
 public:
  static T& Inst() {
    if (!instance_) {
      instance_ = new T;
      Services::Add([] {
        if (!instance_) return;
        instance_->BeforeDrop();
        delete instance_;
      });
      instance_->Init();
    }
    return *instance_;
  }
  static bool HasInst() { return instance_; }
  void Init() {}
  void BeforeDrop() {}

 protected:
  SingletonBase() = default;
  ~SingletonBase() { instance_ = nullptr; }

 private:
  inline static T* instance_ = nullptr;
};
