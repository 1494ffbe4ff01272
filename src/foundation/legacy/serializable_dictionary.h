/*
 * Holds key-value pairs in a vector and finds them through an index from key to list position. The
 * index is made at the first lookup and again after it was dropped; appending extends it, while
 * removing, clearing and loading discard it. Lookups by key go through Place(), and iteration
 * reads the list alone.
 */
#pragma once

#include <map>
#include <optional>
#include <stdexcept>
#include <vector>

// The family's common base, by which an editor can recognise it.
class SerializableDictionaryBase {
 protected:
  // Protected, so that nobody can delete a dictionary through this base, which has no virtual
  // destructor.
  ~SerializableDictionaryBase() = default;
};

// A map that keeps its entries as one list, in the order in which their keys came: the list is what is saved
// and loaded. After changing or loading it, call OnAfterDeserialize().
template <class TKey, class TValue>
class SerializableDictionary : public SerializableDictionaryBase {
 public:
  struct SerializableKeyValuePair {
    TKey Key;
    TValue Value;
  };
  std::vector<SerializableKeyValuePair> list;

  void OnAfterDeserialize() { positions_.reset(); }

  // The reference points into the list, so adding or removing entries can invalidate it.
  const TValue& At(const TKey& key) const {
    const int place = Place(key);
    if (place < 0) throw std::out_of_range("The given key was not present in the dictionary.");
    return list[place].Value;
  }
  // A known key keeps its place in the order; a new one goes to the end.
  void Set(const TKey& key, TValue value) {
    const int place = Place(key);
    if (place >= 0)
      list[place] = {key, std::move(value)};
    else
      Append(key, std::move(value));
  }
  void Add(const TKey& key, TValue value) {
    if (ContainsKey(key))
      throw std::invalid_argument("An element with the same key already exists in the dictionary.");
    Append(key, std::move(value));
  }
  bool ContainsKey(const TKey& key) const { return Place(key) >= 0; }
  // On a miss the value is overwritten with a default one, not left as it was.
  bool TryGetValue(const TKey& key, TValue* value) const {
    const int place = Place(key);
    *value = place < 0 ? TValue() : list[place].Value;
    return place >= 0;
  }
  bool Remove(const TKey& key) {
    const int place = Place(key);
    if (place < 0) return false;
    list.erase(list.begin() + place);
    // Later entries have moved down by one: without b, the list b, a, c has a at 0, no longer at
    // 1.
    positions_.reset();
    return true;
  }
  void Clear() {
    list.clear();
    positions_.reset();
  }
  int Count() const { return static_cast<int>(list.size()); }

  std::vector<TKey> Keys() const {
    std::vector<TKey> keys;
    for (const auto& pair : list) keys.push_back(pair.Key);
    return keys;
  }
  std::vector<TValue> Values() const {
    std::vector<TValue> values;
    for (const auto& pair : list) values.push_back(pair.Value);
    return values;
  }
  void CopyTo(std::vector<SerializableKeyValuePair>* array, int arrayIndex) const {
    // The negative index is ruled out first, because the sum is unsigned.
    if (arrayIndex < 0 || arrayIndex + list.size() > array->size()) throw std::invalid_argument("arrayIndex");
    std::copy(list.begin(), list.end(), array->begin() + arrayIndex);
  }
  auto begin() const { return list.begin(); }
  auto end() const { return list.end(); }

 private:
  void Append(const TKey& key, TValue value) {
    // Must come before push_back(): the count is still the new entry's place. Without an index
    // nothing is lost, as the next lookup reads the whole list.
    if (positions_) positions_->emplace(key, Count());
    list.push_back({key, std::move(value)});
  }
  int Place(const TKey& key) const {
    if (!positions_) MakeKeyPositions();
    const auto found = positions_->find(key);
    return found == positions_->end() ? -1 : found->second;
  }
  void MakeKeyPositions() const {  // of a key that was loaded twice, the last place counts
    positions_.emplace();
    for (int i = 0; i < Count(); ++i) (*positions_)[list[i].Key] = i;
  }

  // Empty means out of date. Mutable, because even a const lookup may have to build it.
  mutable std::optional<std::map<TKey, int>> positions_;
};
