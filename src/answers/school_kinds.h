#pragma once
// Kinds of schools by which forms ask for one: "High School: Years attended", "College / University".
#include <string_view>

#include "profile/profile.h"

namespace quillon::answers {

enum class SchoolKind { None, High, Trade, College, Graduate };
// The kind that words name, if they name but one and nothing else.
SchoolKind SchoolKindNamed(std::string_view words);
// A question in the row of such a school without its name: "Years attended".
std::string_view WithoutSchoolKind(std::string_view question);

// Whether words name kinds of schools, and this is one of none of them: a high school below "College or trade school".
bool LeavesOut(std::string_view words, const profile::Education& school);

// How well a school fits words that name a kind: "University" best the "University of Leeds", and "College" also one
// that only has it in its name.
enum class SchoolFit { None, Name, Kind, Both };
SchoolFit FitOf(const profile::Education& school, std::string_view words);

}  // namespace quillon::answers
