#pragma once

#include <QVariant>

#include <map>
#include <memory>
#include <typeindex>

#include "engine/handler_list.h"

// Events of one context. A key is a member of any enumeration: equal numbers of two enumerations are two
// keys. The payload is any value. An event that nobody handles has no effect.
class Dispatcher {
 public:
  using Handler = std::function<void(const QVariant&)>;

  Dispatcher() = default;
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
    const auto found = handlers_.find(KeyOf(event));
    if (found == handlers_.end()) return;
    const auto list = found->second;
    list->Call(payload);
  }

 private:
  using Key = std::pair<std::type_index, qint64>;
  template <class E>
  static Key KeyOf(E event) {
    return {std::type_index(typeid(E)), static_cast<qint64>(event)};
  }

  std::map<Key, std::shared_ptr<HandlerList<const QVariant&>>> handlers_;
};
