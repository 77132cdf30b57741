#pragma once
// Work modes as the files of this folder share them.
#include <cstdint>
#include <string_view>

#include "judge/work_mode.h"

namespace quillon::judge {

// The three modes as marks, in the order in which they are looked for.
enum ModeMark : uint32_t { remoteMark = 1, hybridMark = 2, onsiteMark = 4, unknownMark = 8 };

inline std::string_view modeOf(uint32_t marks) {  // of exactly one mark
  return marks == remoteMark ? Remote : marks == hybridMark ? Hybrid : marks == onsiteMark ? Onsite : UnknownMode;
}

// Whether a job of this mode suits a candidate who wants the mode `wanted`. Hybrid work includes remote work, for
// example.
bool workModeFits(std::string_view wanted, std::string_view mode);

}  // namespace quillon::judge
