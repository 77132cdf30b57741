#pragma once
// What a candidate's own sentences limit. Each is read once: what it is about, from which value on, and for which jobs.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "service/speech.h"
#include "service/subjects.h"

namespace quillon::standins {

struct Limit {
  const Subject* About = nullptr;   // null: what only his own words name
  std::vector<std::string> Own;     // those words; of the way to work, the places that he names
  bool Needed = false;              // he can't do without it
  std::optional<Amount> Value;      // how much of it he takes; nothing: none at all
  bool Least = false;               // he takes it from this value on, not up to it
  bool Open = false;                // he said more about it than was understood: he is asked where it would decide
  bool Unsure = false;              // a word of it wasn't understood: nothing breaks it
  const Subject* For = nullptr;     // only jobs that have this
  std::vector<std::string> Unless;  // words that make it good again
};
// `among`: the text tells other things, too, and only what it plainly refuses is a limit.
std::vector<Limit> LimitsIn(std::string_view wishes, bool among = false);

// Whether a text denies something, in its language.
bool Denies(const Words& words, bool portuguese);
// The words that carry a text's meaning.
std::vector<std::string> Weighty(std::string_view text);

}  // namespace quillon::standins
