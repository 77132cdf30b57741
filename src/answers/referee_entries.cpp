/*
 * Reads from headings and labels whether people who speak for him are asked for, how many of them,
 * and which one a field means. NamesReferees and RefereesWanted share one list of nouns, and
 * AskedOfReferee relies on NamesReferees to tell a heading from the question behind it.
 */
#include "answers/referee_entries.h"

#include "answers/numbers_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/wording.h"
#include "answers/words/labels_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/form_texts.h"

namespace quillon::answers {

bool NamesReferees(std::string_view words) {
  const std::string& nouns = judge::WordsOfForms().Referees;
  static const Pattern named("(?i)" + nouns), code("(?i)" + nouns + R"(\W*(?:number|no\b|n[º°.]|code|id\b|#))");
  // A reference that is a code is nobody: "Reference number" matches both patterns and is refused.
  return named.matches(words) && !code.matches(words);
}

bool AsksForRelation(std::string_view label) {
  static const Phrases relations = phrasesOf(words::relationAsked);
  return relations.of(Normalize(CleanLabel(inEnglish(label)))) != 0;
}

size_t RefereesWanted(std::string_view text) {
  // Up to three words may stand between number and noun, and a digit in brackets: "two (2)
  // professional referees".
  static const Pattern wanted(
      "(?i)\\b(" + anyNumber() + R"(|deux|trois|zwei|drei|twee|drie)\b(?:\s*\(\d\))?(?:\s+[\p{L}'-]+){0,3}?\s+(?:)" +
      judge::WordsOfForms().Referees + R"(|people|persons|personas|pessoas|personnes|personen)\b)");
  static const Pattern pair("^(?i:deux|zwei|twee)$"), three("^(?i:trois|drei|drie)$");
  size_t most = 0;
  for (const Match& match : wanted.findAll(text)) {
    const std::string number = text::lower(match[1]);
    const size_t named = pair.matches(number)    ? 2
                         : three.matches(number) ? 3
                                                 : size_t(text::integer(number).value_or(numberNamed(number)));
    // Six and more are dropped, so "10 people" gives 0. Of several numbers the largest counts.
    if (named < 6) most = std::max(most, named);
  }
  return most;
}

std::string AskedOfReferee(std::string_view label, size_t number) {
  const auto [whose, asked, apart] = text::cut(label, ": ");
  const bool named = apart && NamesReferees(whose);
  static const Pattern one(
      R"((?i)\d|\b(?:first|second|third|primeir[ao]|segund[ao]|primer[ao]?|erste|zweite|premi[èe]re|deuxi[èe]me)\b)"),
      many(R"((?i)(referenz)en$|s$)");
  if (one.matches(named ? whose : label)) return std::string(label);
  const std::string single =
      named ? many.replaceAll(whose, [](const Match& match) { return std::string(match.has(1) ? match[1] : ""); })
            : "Referee";
  return fmt::format("{} {}: {}", single, number, named ? asked : label);
}

}  // namespace quillon::answers
