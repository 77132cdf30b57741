#pragma once
// How a question is put, whatever it asks for.
#include <cstdint>
#include <string_view>

#include "answers/tongues_internal.h"

namespace quillon::answers {

// Whether a question denies anything, in whatever way.
bool negates(std::string_view question, Tongue tongue);

// Whether a normalised question speaks to him as the one who does something, or is no sentence at all: "Is an office
// necessary for good work?" asks for an opinion.
bool addressed(std::string_view normal, Tongue tongue);

// "Has any employer ever sponsored you?", "Você já precisou de visto?": what was tells nothing of what is or would be.
bool asksOfThePast(std::string_view normal, Tongue tongue);

// Words that say that a form asks for somebody else's data.
bool speaksOfOthers(std::string_view text);

// Whether a question denies anything, asks for what was, isn't put to him, or speaks of others, as one number: two that
// differ in it have different answers, whatever words they share.
uint32_t mannerOf(std::string_view question, Tongue tongue);
inline constexpr uint32_t mannerPast = 2;    // it asks for what was
inline constexpr uint32_t mannerOthers = 8;  // it speaks of others

}  // namespace quillon::answers
