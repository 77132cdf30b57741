#pragma once
// For tests that try something else each time: they tell what they drew by, and QUILLON_SEED makes them draw it again.
#include <cstdlib>
#include <iostream>
#include <random>

namespace quillon {

inline std::mt19937 drawn() {
  const char* given = std::getenv("QUILLON_SEED");
  const unsigned seed = given ? unsigned(std::strtoul(given, nullptr, 10)) : std::random_device()();
  std::cout << "QUILLON_SEED=" << seed << std::endl;
  return std::mt19937(seed);
}

}  // namespace quillon
