#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <vector>

// The handlers of one kind of SDK result. The list is replaced as a whole whenever one comes or goes, so that
// any thread may do that, and a result is delivered to the list as it was when the delivery began. With a
// text result the last handler's text counts.
template <class T, class R = void>
class ResultEvent {
 public:
  using Handler = std::function<R(const T&)>;

  void Add(const void* owner, Handler handler) {
    Change([&](List& list) { list.push_back({owner, handler}); });
  }
  void Remove(const void* owner) {
    Change(
        [&](List& list) { std::erase_if(list, [&](const Entry& entry) { return entry.owner == owner; }); });
  }
  bool IsEmpty() const {
    const auto list = list_.load();
    return !list || list->empty();
  }
  R operator()(const T& result) const {
    const auto list = list_.load();
    if constexpr (std::is_void_v<R>) {
      if (list)
        for (const Entry& entry : *list) entry.handler(result);
    } else {
      R last{};
      if (list)
        for (const Entry& entry : *list) last = entry.handler(result);
      return last;
    }
  }

 private:
  struct Entry {
    const void* owner;
    Handler handler;
  };
  using List = std::vector<Entry>;

  template <class F>
  void Change(F change) {
    auto old = list_.load();
    for (;;) {
      auto next = old ? std::make_shared<List>(*old) : std::make_shared<List>();
      change(*next);
      if (list_.compare_exchange_weak(old, next)) return;
    }
  }

  std::atomic<std::shared_ptr<List>> list_;
};
