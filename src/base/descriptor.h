/*
 * Gives a file descriptor a single owner: moving or releasing leaves -1 behind, so the old owner's
 * destructor closes nothing.
 */
#pragma once
#include <utility>

namespace quillon {

// A descriptor that closes itself.
class Descriptor {
 public:
  Descriptor() = default;
  explicit Descriptor(int number) : number_(number) {}
  Descriptor(Descriptor&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
  // The number held so far is closed first, or it would leak.
  Descriptor& operator=(Descriptor&& other) noexcept {
    close();
    number_ = std::exchange(other.number_, -1);
    return *this;
  }
  ~Descriptor() { close(); }
  int get() const { return number_; }
  // From here on the caller has to close it.
  int release() { return std::exchange(number_, -1); }
  void close();
  explicit operator bool() const { return number_ >= 0; }

 private:
  int number_ = -1;
};

}  // namespace quillon
