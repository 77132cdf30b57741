#pragma once
// Kinds of schools by which forms ask for one: "High School: Years attended", "College / University".
#include <cstddef>
#include <optional>
#include <string_view>

#include "profile/profile.h"

namespace quillon::answers {

enum class SchoolKind { None, High, Trade, College, Graduate };
// The kind that words name, if they name but one and nothing else.
SchoolKind SchoolKindNamed(std::string_view words);
// A question in the row of such a school without its name: "Years attended".
std::string_view WithoutSchoolKind(std::string_view question);

// The place of his latest school of this kind; nothing when he has told of none.
std::optional<size_t> SchoolOfKind(const profile::Profile& profile, SchoolKind kind);

}  // namespace quillon::answers
