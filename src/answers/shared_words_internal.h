#pragma once
// Words and phrases that the questions of many subjects share: they stand in words/shared.txt.
#include <cstdint>
#include <string_view>

namespace quillon::answers {

namespace shared {
inline constexpr uint32_t now = 1;      // "current"
inline constexpr uint32_t job = 2;      // "this position"
inline constexpr uint32_t willing = 4;  // "would you be open to"
inline constexpr uint32_t places = 8;   // names of places
inline constexpr uint32_t numbers = 16;
inline constexpr uint32_t problems = 32;  // "would it be a problem" turns it round
inline constexpr uint32_t permission = 64;
inline constexpr uint32_t office = 128;
inline constexpr uint32_t person = 256;     // "where do you live"
inline constexpr uint32_t survey = 512;     // "voluntary self-identification"
inline constexpr uint32_t employer = 1024;  // the company's name
inline constexpr uint32_t closed = 2048;    // wants a yes or a no: "which" and "how" ask for something else
inline constexpr uint32_t some = 4096;      // "any"
inline constexpr uint32_t papers = 8192;    // "as on your passport"
inline constexpr uint32_t trade = 16384;    // what the candidate always worked as: "nursing experience"
inline constexpr uint32_t self = 32768;     // his own data: what stands around the question may say that it's another's
inline constexpr uint32_t plain = 65536;    // everyday words that bring no other subject in: "something", "manage"
inline constexpr uint32_t stated = 131072;  // asks for what is so, never for a wish, a plan or a story
inline constexpr uint32_t open = 262144;    // takes no object: a word that no subject knows changes nothing
}  // namespace shared

// The words of a shared list; those for 0 are harmless in every question.
std::string_view sharedWords(uint32_t list);

}  // namespace quillon::answers
