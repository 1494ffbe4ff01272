#pragma once

#include <QObject>
#include <QPointer>

#include <functional>

// The callback, silent once `owner` is gone. Without an owner it is always called.
template <class... A>
std::function<void(A...)> TiedTo(QObject* owner, std::function<void(A...)> callback) {
  if (!owner || !callback) return callback;
  return [guard = QPointer<QObject>(owner), callback = std::move(callback)](A... args) {
    if (guard) callback(std::forward<A>(args)...);
  };
}
