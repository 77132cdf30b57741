#pragma once
// Benchmarks and long trials also run as tests, only to show that they still work. Then QUILLON_SHORT_RUN is set, and
// they take the smaller of two amounts.
#include <cstdlib>

namespace quillon {

inline int shortened(int usually, int shortly) { return std::getenv("QUILLON_SHORT_RUN") ? shortly : usually; }

}  // namespace quillon
