#pragma once
// What queries can ask of the program.
#include <cstdint>
#include <string_view>

struct sqlite3;

namespace quillon::store {

// set_aside_kind(status, filtered_reason, skip_reason), and stands_in(places, place).
void addFunctions(sqlite3* database);

// Whether a place is among those of a LookedAt::Answer.
inline bool standsIn(std::string_view places, int64_t place) {
  const auto byte = size_t(place) / 8;
  return place >= 0 && byte < places.size() && (places[byte] >> (place % 8) & 1);
}

}  // namespace quillon::store
