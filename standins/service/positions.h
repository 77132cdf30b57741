#pragma once
// Positions of a résumé, found by their dates.
#include "profile/profile.h"
#include "service/resume_parts.h"

namespace quillon::standins {

struct Positions {
  List<profile::Experience> All;
  std::vector<std::string> Remarks;  // times without work
};
Positions ReadPositions(std::vector<Line> lines);

}  // namespace quillon::standins
