#pragma once

#include <memory>
#include <typeinfo>

// What a request was sent with, and what comes back with its answer. It is given only to who asks for the
// type that went in: the answer may be one that a service takes for another.
class RequestContext {
 public:
  RequestContext() = default;
  RequestContext(std::nullptr_t) {}
  template <class T>
  RequestContext(std::shared_ptr<T> value)
      : value_(std::const_pointer_cast<std::remove_const_t<T>>(std::move(value))), type_(&typeid(T)) {}

  template <class T>
  std::shared_ptr<T> As() const {
    return value_ && *type_ == typeid(T) ? std::static_pointer_cast<T>(value_) : nullptr;
  }
  explicit operator bool() const { return value_ != nullptr; }
  bool operator==(const RequestContext& other) const { return value_ == other.value_; }

 private:
  std::shared_ptr<void> value_;
  const std::type_info* type_ = nullptr;
};
