#pragma once
// A profile with its answers folded, so that the fields of a thousand forms can be looked up in them.
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "answers/resolver.h"
#include "answers/scopes_internal.h"
#include "base/text.h"

namespace quillon::answers {

class Candidate {
 public:
  Candidate(const profile::Profile& profile, const Time& now);

  const profile::Profile profile;
  const Time now;
  std::string homeCountry;
  std::vector<std::string> places;                       // where he lives and would like to work
  const profile::Education* highestEducation = nullptr;  // that is finished
  std::vector<std::string> skills, certificates;         // normalised, each between blanks

  // Answers that he saved himself, trimmed; null when there is none.
  const std::string* under(std::string_view key) const { return find(byKey_, key); }
  const std::string* forQuestion(std::string_view normal) const { return find(byQuestion_, normal); }
  // The answer that is kept under the key of this very wording, in this scope (see wordingKeyFor).
  const std::string* forLabel(std::string_view label, std::string_view scope) const {
    return (scope.empty() ? strayKeys_ : scopedKeys_) ? under(wordingKeyFor(label, scope)) : nullptr;
  }
  bool hasScoped() const { return scopedKeys_; }  // such answers, in any scope
  // For a question that says the same in other words. None when several such questions have different answers.
  const std::string* forWording(std::string_view wordingKey) const;

  // What the profile implies ("Yes" to remote work when that is what he looks for), and the default answers; or empty.
  std::string_view suggested(std::string_view key) const { return textOf(suggested_, key); }
  std::string_view byDefault(std::string_view key) const { return textOf(defaults_, key); }

 private:
  using Texts = std::unordered_map<std::string, std::string, text::Hash, std::equal_to<>>;
  static const std::string* find(const Texts& texts, std::string_view key) {
    const auto found = texts.find(key);
    return found == texts.end() ? nullptr : &found->second;
  }
  static std::string_view textOf(const Texts& texts, std::string_view key) {
    const std::string* const found = find(texts, key);
    return found ? std::string_view(*found) : std::string_view();
  }
  Texts byKey_, byQuestion_, suggested_, defaults_;
  // Keys of wordings are costly to make. Whether there are answers under them that their question doesn't find as well,
  // and answers that hold for a scope.
  bool strayKeys_ = false, scopedKeys_ = false;
  std::unordered_map<std::string, std::optional<std::string>, text::Hash, std::equal_to<>> byWording_;
};

}  // namespace quillon::answers
