#pragma once

#include <stdexcept>
#include <vector>

#include "board/model/clone_object.h"

// A list of the record model. Objects are held as std::shared_ptr, so several lists may hold the same one.
// Reading by [] never fails and gives an empty value outside the list; at(), erase() and the range operations
// throw std::out_of_range there.
template <class T>
class Vector : public CloneObject<Vector<T>> {
 public:
  Vector() = default;
  Vector(std::initializer_list<T> items) : arraylist(items) {}

  int size() const { return static_cast<int>(arraylist.size()); }
  bool empty() const { return arraylist.empty(); }

  const T& operator[](int index) const { return Has(index) ? arraylist[index] : Nothing(); }
  const T& at(int index) const { return arraylist[Checked(index)]; }
  T& at(int index) { return arraylist[Checked(index)]; }
  const T& back() const { return (*this)[size() - 1]; }

  void push_back(T item) { arraylist.push_back(std::move(item)); }
  void pop_back() {
    if (!empty()) arraylist.pop_back();
  }
  void clear() { arraylist.clear(); }
  void erase(int index) { arraylist.erase(arraylist.begin() + Checked(index)); }
  void insert(T item, int index) {
    if (index < 0 || index > size()) throw std::out_of_range("Vector::insert");
    arraylist.insert(arraylist.begin() + index, std::move(item));
  }
  // Appends `count` elements of the other list, from `start` on.
  void insert(const Vector& other, int start, int count) {
    if (count <= 0) return;
    if (start < 0 || count > other.size() - start) throw std::out_of_range("Vector::insert");
    const std::vector<T> items(other.arraylist.begin() + start, other.arraylist.begin() + start + count);
    arraylist.insert(arraylist.end(), items.begin(), items.end());
  }
  void append(const Vector& other) { insert(other, 0, other.size()); }
  Vector range(int start, int count) const {
    Vector result;
    result.insert(*this, start, count);
    return result;
  }
  void reserve(int count) { arraylist.reserve(count); }

  auto begin() { return arraylist.begin(); }
  auto end() { return arraylist.end(); }
  auto begin() const { return arraylist.begin(); }
  auto end() const { return arraylist.end(); }

  void CopyParts(CloneContext& copy) {
    for (T& item : arraylist) copy(item);
  }

 protected:
  std::vector<T> arraylist;

 private:
  bool Has(int index) const { return index >= 0 && index < size(); }
  int Checked(int index) const { return Has(index) ? index : throw std::out_of_range("Vector"); }
  static const T& Nothing() {
    static const T nothing{};
    return nothing;
  }
};
