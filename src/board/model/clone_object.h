#pragma once

#include <memory>
#include <unordered_map>

// Deep copies of the record model. Records share their moves, so a copy has to share its own moves in the
// same way: each object reached is copied once, however many lists hold it.
//
// A type takes part by being copyable and by having
//   void CopyParts(CloneContext& copy) { copy(moves_); copy(next_); }
// which is called on the fresh copy and replaces each part that it still shares with the original.
class CloneContext {
 public:
  template <class T>
  void operator()(std::shared_ptr<T>& part) {
    if (!part) return;
    const void* original = part.get();
    if (const auto known = copies_.find(original); known != copies_.end()) {
      part = std::static_pointer_cast<T>(known->second);
      return;
    }
    part = std::make_shared<T>(*part);
    copies_.emplace(original, part);
    (*this)(*part);
  }
  template <class T>
  void operator()(T& value) {
    if constexpr (requires { value.CopyParts(*this); }) value.CopyParts(*this);
  }

 private:
  std::unordered_map<const void*, std::shared_ptr<void>> copies_;
};

template <class T>
std::shared_ptr<T> DeepCopy(const T& source) {
  auto copy = std::make_shared<T>(source);
  CloneContext context;
  context(*copy);
  return copy;
}

// Base of the types that can be copied whole. T is the type itself.
template <class T>
class CloneObject {
 public:
  std::shared_ptr<T> Clone() const { return DeepCopy(static_cast<const T&>(*this)); }
};
