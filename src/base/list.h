#pragma once
// A list that remembers whether it was given: absent is written as null, empty as [].
#include <initializer_list>
#include <utility>
#include <vector>

namespace quillon {

template <class T>
class List : public std::vector<T> {
 public:
  using Vector = std::vector<T>;
  List() = default;  // absent
  List(std::initializer_list<T> items) : Vector(items), given_(true) {}
  List(Vector items) : Vector(std::move(items)), given_(true) {}
  template <class Iterator>
  List(Iterator first, Iterator last) : Vector(first, last), given_(true) {}
  // An empty list that was given.
  static List given() { return List(Vector()); }

  bool present() const { return given_ || !this->empty(); }
  void makePresent() { given_ = true; }
  void makeAbsent() {
    this->clear();
    given_ = false;
  }
  // Equal when the entries are; absent equals empty.
  friend bool operator==(const List& a, const List& b) {
    return static_cast<const Vector&>(a) == static_cast<const Vector&>(b);
  }

 private:
  bool given_ = false;
};

}  // namespace quillon
