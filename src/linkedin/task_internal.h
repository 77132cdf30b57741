#pragma once
// What is known of each kind of step.
#include <cstddef>
#include <string_view>

namespace quillon::linkedin {

struct TaskRule {
  std::string_view Kind;
  size_t Longest;        // characters of the text
  bool MaySave = false;  // its form only has a box and Save
  bool NeedsText = true;
  bool ToPerson = false;
};
const TaskRule* RuleOf(std::string_view kind);  // null for a kind that isn't known

}  // namespace quillon::linkedin
