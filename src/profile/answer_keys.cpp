/*
 * Builds answer keys from free text with foldQuestion; two texts share a key when they fold alike,
 * so a change to that fold would cut stored answers off from their questions.
 */
#include "profile/answer_keys.h"

#include "base/digest.h"
#include "profile/text_internal.h"

namespace quillon::profile {

std::string ScopedKey(std::string_view base, std::string_view qualifier) {
  return fmt::format("{}:{}", base, text::replaceAll(foldQuestion(qualifier), " ", "_"));
}

KeyParts SplitScopedKey(std::string_view key) {
  // Later colons stay in the qualifier: "a:b:c" gives "a" and "b:c".
  const auto [base, qualifier, found] = text::cut(key, ":");
  return {base, qualifier};
}

std::string QuestionKey(std::string_view question) { return "q_" + sha256Hex(foldQuestion(question)).substr(0, 12); }

bool IsDerivedKey(std::string_view key) {
  // Built at the first call and shared by later ones.
  static const WordSet keys{"email",
                            "phone",
                            "current_location",
                            "linkedin_url",
                            "github_url",
                            "portfolio_url",
                            "years_of_experience",
                            "desired_salary",
                            "notice_period",
                            "work_authorization",
                            "needs_sponsorship"};
  return keys.contains(key);
}

}  // namespace quillon::profile
