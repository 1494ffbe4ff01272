#pragma once

#include <QByteArray>
#include <QObject>
#include <QPointer>

#include <algorithm>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

// Handlers in order of registration, each tied to its owner. The list may change while it is called: one
// added meanwhile is called too, after the others; one removed before its turn isn't; nobody is passed over.
template <class... A>
class HandlerList {
 public:
  using Handler = std::function<void(A...)>;

  // `identity` tells an owner's handlers apart: the same one is added only once. An empty one is always new.
  void Add(QObject* owner, const QByteArray& identity, Handler handler) {
    for (const auto& entry : entries_)
      if (!identity.isEmpty() && entry->Is(owner, identity)) return;
    entries_.push_back(std::make_shared<Entry>(Entry{owner, owner, identity, std::move(handler), false}));
  }

  // Without an identity: all of the owner's.
  void Remove(const QObject* owner, const QByteArray& identity = {}) {
    for (const auto& entry : entries_)
      if (identity.isEmpty() ? entry->key == owner : entry->Is(owner, identity)) entry->dead = true;
    Tidy();
  }

  // Those of the object and of all its descendants.
  void RemoveWithin(const QObject* root) {
    for (const auto& entry : entries_)
      for (const QObject* above = entry->owner; above; above = above->parent())
        if (above == root) entry->dead = true;
    Tidy();
  }

  void Clear() {
    for (const auto& entry : entries_) entry->dead = true;
    Tidy();
  }

  // What a handler throws ends the round and reaches the caller.
  void Call(A... args) {
    const Round round(this);
    for (size_t i = 0; i < entries_.size(); ++i) {
      const auto entry = entries_[i];
      if (!entry->dead && entry->owner) entry->handler(args...);
    }
  }

  bool IsEmpty() const {
    return std::none_of(entries_.begin(), entries_.end(), [](const auto& e) { return !e->dead && e->owner; });
  }

 private:
  struct Entry {
    QPointer<QObject> owner;
    const QObject* key;
    QByteArray identity;
    Handler handler;
    bool dead;
    bool Is(const QObject* object, const QByteArray& id) const {
      return !dead && owner == object && identity == id;
    }
  };
  struct Round {
    explicit Round(HandlerList* l) : list(l) { ++list->rounds_; }
    ~Round() {
      --list->rounds_;
      list->Tidy();
    }
    HandlerList* list;
  };

  void Tidy() {
    if (rounds_ == 0) std::erase_if(entries_, [](const auto& entry) { return entry->dead || !entry->owner; });
  }

  std::vector<std::shared_ptr<Entry>> entries_;
  int rounds_ = 0;
};

// The identity of a member function, for HandlerList.
template <class Method>
QByteArray MethodIdentity(Method method) {
  QByteArray bytes(sizeof method, '\0');
  std::memcpy(bytes.data(), &method, sizeof method);
  return bytes;
}
