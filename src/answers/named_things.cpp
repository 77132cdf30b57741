/*
 * Turns a question into the words that name its subject, and tests whether another text has a
 * kindred word for each of them. Short forms are written out first, so that both ways of saying a
 * thing meet in one word. Two further tests use phrase lists to tell how the question wants to
 * know it, and whether it asks what others did to the person.
 */
#include <algorithm>

#include "answers/named_things_internal.h"
#include "answers/phrases_internal.h"
#include "answers/titles_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/skills_internal.h"

namespace quillon::answers {

std::string spelledOut(std::string_view normal) {
  // Applied in this order: "digi tacho" becomes "digi tachograph", then "digital tachograph".
  static constexpr std::pair<std::string_view, std::string_view> shorter[]{
      {"first aider", "first aid"}, {"tacho", "tachograph"}, {"digi", "digital"}, {"flt", "forklift"}};
  // The spaces around the text let its first and last words match as whole words too, so "flt"
  // changes but a longer word containing it doesn't.
  std::string text = fmt::format(" {} ", normal);
  for (const auto& [brief, whole] : shorter)
    text = text::replaceAll(text, fmt::format(" {} ", brief), fmt::format(" {} ", whole));
  return std::string(text::trim(text));
}

Named namedIn(std::string_view text) {
  const std::string normal = spelledOut(replaced<words::peopleWith>(Normalize(text), ""));
  Named named;
  // A word in both lists stays, as the second test overrides the first.
  for (const std::string_view word : text::fields(normal))
    if (!isOneOf<words::onlyAsks>(word) || isOneOf<words::pointing>(word)) named.emplace_back(word);
  // "A levels", "CNH E": a large letter amid small words is no article, and tells which one is meant.
  static const Pattern letter(
      R"((?:\b\p{Ll}+|\b\p{Lu}{2,}|\b(?:Categor(?:y|ia)|Class[ei]?|Clase)) ["“']?([A-HJ-Z])\b|\+ ?([A-Z])\b)"),
      small(R"(\p{Ll}{2})");
  // Letters are sought in the text as written, because their case matters. A text without two
  // small letters in a row, such as one all in capitals, gives none.
  for (const Match& one : small.matches(text) ? letter.findAll(text) : std::vector<Match>())
    if (std::string which = text::lower(one[one.has(1) ? 1 : 2]); std::ranges::find(named, which) == named.end())
      named.push_back(std::move(which));
  return named;
}

bool tellsAll(std::string_view normal, const Named& named) {
  const auto words = text::fields(normal);
  // With nothing named this is true, so a caller must look for an empty list itself.
  return std::ranges::all_of(named, [&](std::string_view word) {
    return std::ranges::any_of(words, [&](std::string_view one) { return isKin(one, word); });
  });
}

uint32_t wantedBy(std::string_view normal) {
  // A permit sets two bits, 1 | 2 = 3, so a test for proof alone holds for it too.
  static const Phrases manners{{proof, phrasesIn(words::proofs)},
                               {proof | permit, phrasesIn(words::permits)},
                               {study, phrasesIn(words::diplomas)},
                               {knowing, phrasesIn(words::knowledge)}};
  return manners.in(normal);
}

bool asksWhatWasDone(std::string_view normal) {
  static const Pattern done(words::doneToHim);
  // Just the first match counts; its verb is in group 1 or 2, depending on which form of the
  // phrase matched.
  const auto found = done.find(normal);
  return found && !matches<words::learnedWithOthers>((*found)[found->has(1) ? 1 : 2]);
}

}  // namespace quillon::answers
