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

// Whether words name those who speak for him, as headings and buttons do: "Add referee", "References".
bool NamesReferees(std::string_view words);
// "Relationship": a name beside it is that of somebody else.
bool AsksForRelation(std::string_view label);
// How many referees a page asks for: 2 of "Please enter two referees". 0 when it names no number.
size_t RefereesWanted(std::string_view text);
// What is asked about one of several referees: "Reference 2: Name" of "References: Name". What names the one stays as
// it is.
std::string AskedOfReferee(std::string_view label, size_t number);

// Whether words name his languages, as buttons do: "Add language".
bool NamesLanguages(std::string_view words);

// What a question asks for where a language is entered.
enum class OfLanguage { Nothing, Name, Level };
OfLanguage AskedOfLanguage(const Control& control);

}  // namespace quillon::answers
