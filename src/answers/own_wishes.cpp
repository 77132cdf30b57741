/*
 * Answers a form's questions about the kind of work from two free texts of the profile.
 * Dealbreakers can only give a no to a yes-or-no question, and AboutMe can only pick one of
 * several offered options. Both functions first turn away questions of the wrong shape, then
 * compare normalized words, and return an empty string whenever the texts don't settle the matter.
 * They share no state but the asked question, so neither needs the other to run first.
 */
#include <algorithm>

#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/named_things_internal.h"
#include "answers/options_internal.h"
#include "answers/own_wishes_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/sentences_internal.h"
#include "answers/titles_internal.h"
#include "answers/wording.h"
#include "answers/words/skills_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {

std::string refusedByWishes(const Asked& asked) {
  static const Phrases willing = phrasesOf(words::wouldHe), idle = phrasesOf(words::ofAnyWork);
  const std::string said = Normalize(asked.all);
  const auto& limits = asked.profile().Preferences.Dealbreakers;
  // A question with a negation in it is left alone, since a plain no would then say the opposite.
  if (text::isBlank(limits) || !isYesOrNo(Labels(asked.control.Options)) || !willing.in(Normalize(asked.question)) ||
      negates(asked.all, asked.tongue))
    return "";
  const auto words = text::fields(said);
  // Each piece is weighed alone, so that words from two different limits never add up to one
  // refusal.
  for (const std::string_view limit :
       text::splitWhere(limits, [](char32_t c) { return c == U',' || c == U';' || c == U'.' || c == U'\n'; })) {
    Named named = namedIn(limit);
    // Words that fit any work would tell nothing. A limit made only of them ends up empty, and
    // all_of holds for an empty list, hence the test for emptiness below.
    std::erase_if(named, [&](std::string_view word) { return idle.of(word) != 0; });
    const bool all = std::ranges::all_of(named, [&](std::string_view word) {
      return std::ranges::any_of(words, [&](std::string_view one) { return isKin(one, word); });
    });
    if (!named.empty() && all && !negates(limit, asked.tongue)) return yesOrNo(asked, FactHours, false);
  }
  return "";
}

std::string toldByWishes(const Asked& asked) {
  static const Phrases wants = phrasesOf(words::looksFor);
  const std::string question = Normalize(asked.question);
  // "Full-time or part-time?"
  static const Phrases present = phrasesOf(words::hasNow);
  // A question that itself names two or more of its options counts as one about wishes, unless it
  // asks for what he has now.
  const auto offered = std::ranges::count_if(
      asked.control.Options, [&](const Option& option) { return HasPhrase(question, Normalize(option.Label)); });
  if (asked.control.Options.size() < 2 || asked.control.Multiple || isYesOrNo(Labels(asked.control.Options)) ||
      !(wants.in(question) || (offered > 1 && !present.in(question))))
    return "";
  // Each line is one wish in the words of forms and people.
  static const std::vector<std::pair<Pattern, std::string_view>> same = [] {
    std::vector<std::pair<Pattern, std::string_view>> all;
    for (
        const auto& [words, name] : {
            std::pair(
                R"(\b(?:full ?time|(?:tempo|periodo) (?:integral|inteiro)|(?:jornada|tiempo) complet[oa]|complet[oa])\b)",
                "fulltime"),
            std::pair(R"(\b(?:part ?time|meio periodo|media jornada|(?:tempo |periodo |jornada |tiempo )?parcial)\b)",
                      "parttime"),
            std::pair(R"(\b1st\b)", "first"),
            std::pair(R"(\b2nd\b)", "second"),
            std::pair(R"(\b3rd\b)", "third"),
        })
      all.emplace_back(Pattern(words), name);
    return all;
  }();
  // The remark in parentheses goes first, while the parentheses that the pattern needs still
  // stand. "full time" and "tempo integral" both become "fulltime", so a wish in one language
  // meets an option in another.
  const auto spelled = [](std::string_view text) {
    static const Pattern aside(R"(\([^()]*\))");
    std::string normal = Normalize(aside.replaceAll(text, " "));
    for (const auto& [words, name] : same) normal = words.replaceAll(normal, name);
    return normal;
  };
  static const Phrases refuses{"no", "not", "dont", "never", "nao", "nunca"};
  std::string wishes;
  // One refusing word drops the whole sentence, with any wish that stands beside it.
  for (const std::string_view sentence : sentencesOf(asked.profile().Preferences.AboutMe))
    if (!refuses.in(Normalize(sentence))) wishes += spelled(sentence) + " ";
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const std::string one = spelled(option);
    return one.size() > 1 && HasPhrase(text::trim(wishes), one);
  });
}

}  // namespace quillon::answers
