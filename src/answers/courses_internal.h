#pragma once
// What one studies: the names of courses, and the areas that they belong to.
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace quillon::answers {

// What a subject is called in the three languages, and by whom else.
struct Course {
  std::string_view english, portuguese, spanish, others = {};
};

// All names, normalised and between blanks, the longest first.
const std::vector<std::pair<std::string, const Course*>>& courseNames();
const Course* courseNamed(std::string_view field);  // null when none is called so
const Course* courseIn(std::string_view text);      // the same of a text that names one beside other things

namespace area {
inline constexpr uint32_t computers = 1, engineering = 1 << 3, sciences = 1 << 8;
}
// The areas that a text names, a bit for each; the most telling ones come first.
uint32_t areasIn(std::string_view normal);
inline uint32_t firstOf(uint32_t areas) { return areas & ~(areas - 1); }

}  // namespace quillon::answers
