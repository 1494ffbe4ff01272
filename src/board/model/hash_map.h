#pragma once

#include <optional>
#include <stdexcept>
#include <unordered_map>
#include <vector>

#include "board/model/clone_object.h"

// A table of the record model. A walk visits the entries in the order in which they were added; a new entry
// takes the place of the one erased last. Which of several correct answers of a problem is found first rests
// on this order.
template <class K, class V>
class hash_map : public CloneObject<hash_map<K, V>> {
 public:
  struct Entry {
    K key;
    V value;
  };

  int size() const { return static_cast<int>(places_.size()); }
  bool empty() const { return places_.empty(); }

  // The value under the key, or an empty one.
  V find(const K& key) const {
    const auto place = places_.find(key);
    return place == places_.end() ? V{} : entries_[place->second]->value;
  }
  // The value under the key; throws std::out_of_range without one.
  V& at(const K& key) { return entries_[places_.at(key)]->value; }
  const V& at(const K& key) const { return entries_[places_.at(key)]->value; }
  // Adds an entry. It never replaces one: throws std::invalid_argument when the key is taken.
  void set(const K& key, V value) {
    if (places_.contains(key)) throw std::invalid_argument("hash_map: the key is taken");
    int place = static_cast<int>(entries_.size());
    if (free_.empty()) {
      entries_.emplace_back();
    } else {
      place = free_.back();
      free_.pop_back();
    }
    entries_[place] = Entry{key, std::move(value)};
    places_.emplace(key, place);
  }
  void erase(const K& key) {
    const auto place = places_.find(key);
    if (place == places_.end()) return;
    entries_[place->second].reset();
    free_.push_back(place->second);
    places_.erase(place);
  }
  void clear() {
    entries_.clear();
    free_.clear();
    places_.clear();
  }

  // for (const auto& [key, value] : map); don't add or erase meanwhile.
  class Walk {
   public:
    Walk(const std::vector<std::optional<Entry>>& entries, size_t at) : entries_(&entries), at_(at) {
      Skip();
    }
    const Entry& operator*() const { return *(*entries_)[at_]; }
    Walk& operator++() {
      ++at_;
      Skip();
      return *this;
    }
    bool operator==(const Walk& other) const { return at_ == other.at_; }

   private:
    void Skip() {
      while (at_ < entries_->size() && !(*entries_)[at_]) ++at_;
    }
    const std::vector<std::optional<Entry>>* entries_;
    size_t at_;
  };
  Walk begin() const { return Walk(entries_, 0); }
  Walk end() const { return Walk(entries_, entries_.size()); }

  void CopyParts(CloneContext& copy) {
    for (auto& slot : entries_)
      if (slot) copy(slot->value);
  }

 private:
  std::vector<std::optional<Entry>> entries_;
  std::vector<int> free_;  // last freed at the end
  std::unordered_map<K, int> places_;
};
