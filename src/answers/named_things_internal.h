#pragma once
// What a question names, and how it wants to know it.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::answers {

// What people say for short in whole words: "forklift" for "flt".
std::string spelledOut(std::string_view normal);

using Named = std::vector<std::string>;
// The words that name something: without those that only ask. What points elsewhere ("if", "last") no entry says, but
// for "First aid".
Named namedIn(std::string_view text);

// Whether a normalised text tells of each of them, in whichever form: "welder" of "welding".
bool tellsAll(std::string_view normal, const Named& named);

// How a question wants to know it. Who knows Excel isn't certified in it, and who cares for patients needn't be one.
constexpr uint32_t proof = 1, permit = 2, knowing = 4, study = 8;
uint32_t wantedBy(std::string_view normal);

// "Have you ever been excluded from Medicare?" What others did to him no entry tells, but for what he learned with
// them.
bool asksWhatWasDone(std::string_view normal);

}  // namespace quillon::answers
