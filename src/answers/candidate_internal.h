#pragma once
// A profile with its answers folded, so that the fields of a thousand forms can be looked up in them.
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "answers/extents_internal.h"
#include "answers/hours_internal.h"
#include "answers/scopes_internal.h"
#include "base/text.h"

namespace quillon::answers {

// The answer to the opposite question; empty for what is neither a yes nor a no.
std::string opposite(std::string_view answer);

// Whether a saved answer was given to a question that asks for this and nothing else.
bool asksFor(const profile::Answer& answer, std::string_view intent, const Held& held, std::string_view home,
             std::string_view currency);

// Whether he said to such a question that he would work at hours at which he wouldn't now, or the other way round.
bool deniesHours(const profile::Answer& answer, std::string_view question, std::string_view now, std::string_view home);

class Candidate {
 public:
  Candidate(const profile::Profile& profile, const Time& now);

  const profile::Profile profile;
  const Time now;
  std::string homeCountry;
  std::vector<std::string> places;                // where he lives and would like to work
  std::vector<std::string> skills, certificates;  // normalised, each between blanks
  HoursTold hours;

  // What he wrote himself in the language of the question, instead of what it means in English: "1 maand".
  std::string inOwnWords(std::string text, std::string_view question) const;

  // Answers that he saved himself, trimmed; null when there is none.
  const std::string* under(std::string_view key) const { return find(byKey_, key); }
  const std::string* forQuestion(std::string_view normal) const { return find(byQuestion_, normal); }
  // The answer that is kept with a question's own words (OwnKey), as far as it holds (see heldForWords).
  const std::string* forWords(std::string_view ownKey, const Held& held) const {
    return under(ownKey.empty() ? std::string() : scopedKey(ownKey, held));
  }
  // Whether some of them don't hold everywhere.
  bool hasScoped(std::string_view ownKey) const { return scoped_.contains(ownKey); }
  // What he said to a subject: under its key, or to a question that asks for it and nothing else.
  const std::string* told(std::string_view intent, const Held& held) const;
  // Whether he said no to a subject for any company, country or job at all.
  bool everDenied(std::string_view intent) const;
  // For a question that asks the same in other words. None when two such have different answers. `exactly`: with the
  // same words but for those that only ask.
  const std::string* inOtherWords(std::string_view question, bool exactly) const;

  // What the profile implies ("Yes" to remote work when that is what he looks for), and the default answers; or empty.
  std::string_view suggested(std::string_view key) const { return textOf(suggested_, key); }
  std::string_view byDefault(std::string_view key) const { return textOf(defaults_, key); }
  // What may be assumed until he says so himself.
  std::string_view assumed(std::string_view key) const { return textOf(assumed_, key); }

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
  void readAnswers();
  void readOwn(const profile::Answer& answer, const std::string& text, bool everywhere);  // to a question of its own
  void readQuestion(const profile::Answer& answer, const std::string& text, bool own);
  void tellSubject(const profile::Answer& answer);                 // what its question asks for, if that is one thing
  void offer(std::string_view question, const std::string& text);  // to the same in other words
  void readWishes();

  Texts byKey_, byQuestion_, bySubject_, suggested_, defaults_, assumed_;
  Texts written_;  // his own words, by what they mean in English
  std::unordered_set<std::string, text::Hash, std::equal_to<>> scoped_;
  struct Saved {
    std::vector<std::string> words;  // see toldWords
    std::vector<std::string> names;  // see namesIn
    uint32_t manner;                 // see mannerOf
    Extent extent;
    std::string text;
  };
  std::vector<Saved> saved_;
};

}  // namespace quillon::answers
