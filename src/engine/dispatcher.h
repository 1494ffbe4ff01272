#pragma once

#include <QVariant>

#include <map>
#include <memory>
#include <set>
#include <typeindex>

#include "engine/handler_list.h"

// Joins the dispatchers of several contexts: an event whose key was added here is dispatched in each of them.
class Dispatcher;
class DispatcherBridge {
 public:
  template <class E>
  void Add(E event) {
    keys_.insert({std::type_index(typeid(E)), static_cast<qint64>(event)});
  }

 private:
  friend class Dispatcher;
  std::set<std::pair<std::type_index, qint64>> keys_;
  std::vector<Dispatcher*> joined_;
};

// Events of one context. A key is a member of any enumeration: equal numbers of two enumerations are two
// keys. The payload is any value. An event that nobody handles has no effect.
class Dispatcher {
 public:
  using Handler = std::function<void(const QVariant&)>;

  explicit Dispatcher(DispatcherBridge* bridge = nullptr) : bridge_(bridge) {
    if (bridge_) bridge_->joined_.push_back(this);
  }
  ~Dispatcher() {
    if (bridge_) std::erase(bridge_->joined_, this);
  }
  Dispatcher(const Dispatcher&) = delete;
  Dispatcher& operator=(const Dispatcher&) = delete;

  template <class E>
  void Add(E event, QObject* owner, Handler handler) {
    auto& list = handlers_[KeyOf(event)];
    if (!list) list = std::make_shared<HandlerList<const QVariant&>>();
    list->Add(owner, {}, std::move(handler));
  }
  template <class E>
  void Remove(E event, const QObject* owner) {
    if (const auto found = handlers_.find(KeyOf(event)); found != handlers_.end())
      found->second->Remove(owner);
  }
  template <class E>
  void Dispatch(E event, const QVariant& payload = {}) {
    const Key key = KeyOf(event);
    const auto joined = bridge_ && bridge_->keys_.count(key) ? bridge_->joined_ : std::vector<Dispatcher*>();
    DispatchHere(key, payload);
    for (Dispatcher* other : joined)
      if (other != this) other->DispatchHere(key, payload);
  }

 private:
  using Key = std::pair<std::type_index, qint64>;
  template <class E>
  static Key KeyOf(E event) {
    return {std::type_index(typeid(E)), static_cast<qint64>(event)};
  }
  void DispatchHere(const Key& key, const QVariant& payload) {
    const auto found = handlers_.find(key);
    if (found == handlers_.end()) return;
    const auto list = found->second;
    list->Call(payload);
  }

  DispatcherBridge* bridge_;
  std::map<Key, std::shared_ptr<HandlerList<const QVariant&>>> handlers_;
};
