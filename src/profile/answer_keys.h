#pragma once
// Application forms ask the same questions in different words. An answer is kept under a key that stays the same across
// forms. A key, once made, is stored and looked up for years: how a text is folded into one never changes.
#include <string>
#include <string_view>

namespace quillon::profile {

// The base key with a qualifier: "language_level" and "Inglês (fluente)" give "language_level:ingles_fluente".
std::string ScopedKey(std::string_view base, std::string_view qualifier);

struct KeyParts {
  std::string_view Base, Qualifier;  // views into the key
  bool operator==(const KeyParts&) const = default;
};
// Apart at the first ":"; a key without one has an empty qualifier.
KeyParts SplitScopedKey(std::string_view key);

// The key of a free question: "q_" and 12 hexadecimal digits, the same whatever its letter case, accents, punctuation
// and spacing.
std::string QuestionKey(std::string_view question);

// True for the keys whose answers always come from the rest of the profile ("email", "desired_salary", …). An answer
// stored under one of them is never used.
bool IsDerivedKey(std::string_view key);

}  // namespace quillon::profile
