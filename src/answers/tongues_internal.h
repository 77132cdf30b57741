#pragma once
// The languages in which questions are understood and answers typed.
#include <string>
#include <string_view>

namespace quillon::answers {

// Questions in those from German on are read in English (see other_tongues_internal.h).
enum class Tongue { English, Portuguese, Spanish, German, French, Italian, Dutch, Polish, Swedish, Norwegian, Danish };
// "German", "Polish"
std::string_view englishName(Tongue tongue);
// Of a form, from its question, else from the country of the job (two small letters, or empty).
Tongue tongueOf(std::string_view question, std::string_view country);
// How many words of a text tell that it is in one of them.
size_t wordsOfTongues(std::string_view text);

// An answer as one types it into a form in this language: "30 days" is "30 dias". What isn't made of known words stays.
std::string inTongue(std::string_view answer, Tongue tongue);

// A country's name; the English one where another isn't known.
std::string countryIn(std::string_view country, Tongue tongue);

// Whether a normalised text says "or". The Spanish one is an article in Portuguese.
bool saysOr(std::string_view normal, Tongue tongue);

}  // namespace quillon::answers
