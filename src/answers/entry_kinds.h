#pragma once
// What forms take one by one, and what the profile tells of each: a row in entry_kinds.cpp.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/form.h"

namespace quillon::answers {

// The kind that words name, as headings and buttons do: "Work experience", "Add language".
std::optional<EntryKind> EntriesNamed(std::string_view words);

// A heading that says so, for questions that stand below none.
std::string_view HeadingOf(EntryKind kind);

// How pages call one of his entries.
struct EntryNames {
  std::string Name;                // of the company, the school
  std::vector<std::string> Parts;  // what tells it from another one of that name
};
// All that he has of a kind, in their order.
std::vector<EntryNames> EntriesOf(EntryKind kind, const profile::Profile& profile);

}  // namespace quillon::answers
