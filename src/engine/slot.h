#pragma once

#include <QString>
#include <QStringList>

#include <functional>

// What all slots share: a name, and a place in the list of those that exist.
class SlotBase {
 public:
  // "NAME: empty" or "NAME: filled twice" for each slot that isn't filled exactly once, sorted.
  static QStringList Holes();

  SlotBase(const SlotBase&) = delete;
  SlotBase& operator=(const SlotBase&) = delete;

 protected:
  explicit SlotBase(QString name);
  ~SlotBase();
  void ComplainOfEmptiness() const;

  int fills_ = 0;

 private:
  QString name_;
};

// A call to code that rests on the caller, and so can't be named by it: the caller declares the slot, and the
// start-up fills it, once. Calling an empty one is a fault: it is logged, and the result is R().
//
//   Slot<void(qint64 seconds)> serverTime{"NetHooks::serverTime"};
template <class Signature>
class Slot;

template <class R, class... Arguments>
class Slot<R(Arguments...)> : public SlotBase {
 public:
  explicit Slot(const char* name) : SlotBase(QString::fromLatin1(name)) {}
  explicit Slot(QString name) : SlotBase(std::move(name)) {}

  void operator=(std::function<R(Arguments...)> receiver) {
    receiver_ = std::move(receiver);
    ++fills_;
  }
  R operator()(Arguments... arguments) const {
    if (const auto receiver = receiver_) return receiver(std::forward<Arguments>(arguments)...);
    ComplainOfEmptiness();
    return R();
  }

 private:
  std::function<R(Arguments...)> receiver_;
};
