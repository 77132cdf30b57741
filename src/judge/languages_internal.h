#pragma once
// Compares the languages that a posting asks for with those that the candidate speaks. A set of languages is a number
// with one bit for each, in alphabetical order.
#include <cstdint>
#include <optional>
#include <string>

#include "judge/posting_text_internal.h"
#include "profile/profile.h"

namespace quillon::judge {

// Nothing when the profile lists no known language: languages are then not judged. Otherwise English and the languages
// of his country are included.
std::optional<uint64_t> spokenLanguages(const profile::Profile& profile);

// The first languages that the posting requires and the candidate doesn't speak: "German", "German or French".
std::string missingLanguages(const PostingText& posting, uint64_t spoken);

}  // namespace quillon::judge
