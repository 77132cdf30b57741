/*
 * Takes questions, labels and options that name two or more things and cuts them apart with
 * regular expressions. Where a piece would be no question alone, the opening captured from the
 * asking text is put back before it. Text that doesn't fit a pattern gives an empty result. Apart
 * from patterns and a set built on first use, nothing is kept between calls, so their order
 * doesn't matter.
 */
#include <algorithm>
#include <set>

#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/joined_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/words/labels_internal.h"

namespace quillon::answers {
namespace {

// How one asks whether he has something.
const std::string having =
    R"((?i)^\W*((?:do you (?:currently |also )?(?:have|hold|own|possess)|have you got|)"
    R"((?:você |tu )?(?:tem|tens|possui|possuis)|(?:usted )?(?:tienes?|dispones? de|cuentas? con))\s+))";

}  // namespace

std::optional<std::pair<std::string, std::string>> halvesOf(std::string_view question) {
  // "A full, clean licence" is one thing.
  static const Pattern joined(having + R"(((?:an? \p{L}+, )?[^?,]+?)\s+(?:and|as well as|e|y)\s+([^?,]+?)\s*\?)");
  // "Do you drive and have a car?"
  static const Pattern doing(
      R"((?i)^\W*((?:do|can) you\s+)([^?,]+?)\s+and\s+((?:have|own|hold|speak|know|use|work|live|drive)\b[^?,]*?)\s*\?)");
  static const Pattern owning(R"((?i)^\W*(have you\s+)(an?\s[^?,]+?)\s+and\s+((?:an?|the|your)\s[^?,]+?)\s*\?)");
  // The verb pair goes first: "Do you have a licence and own a car?" would also fit the next
  // pattern, whose second half would read "Do you have own a car?"
  auto found = doing.find(question);
  if (!found) found = joined.find(question);
  if (!found) found = owning.find(question);
  // "Carta de condução e viatura própria"
  static const Pattern bare(R"((?i)^\W*()([^?,]{4,40}?)\s+(?:and|e|y)\s+([^?,]{4,40}?)\s*\??$)");
  if (!found && !opensWithVerb(question)) found = bare.find(question);
  if (!found) return std::nullopt;
  // Each pattern must keep the opening in group 1 and the halves in 2 and 3. The bare one captures
  // an empty opening, giving "Carta de condução?" and "viatura própria?"
  return std::pair(fmt::format("{}{}?", (*found)[1], (*found)[2]), fmt::format("{}{}?", (*found)[1], (*found)[3]));
}

std::vector<std::string_view> namesOf(std::string_view question) {
  // A slash needs no blanks around it, but the words do, or "Major" would be cut at its "or".
  static const Pattern between(R"((?i)\s*/\s*|\s+(?:or|ou|o|oder)\s+)");
  return between.split(question);
}

bool wantsSeveral(std::string_view label) {
  static const Pattern joint(R"((?i)\s(?:and|&|e|y|und|et)\s)"), sentence(R"([?.:]|['’]s\b)");
  constexpr size_t mostWords = 8;
  return joint.matches(label) && !sentence.matches(label) && text::fields(label).size() <= mostWords &&
         !opensWithVerb(label);
}

std::vector<std::string_view> thingsIn(std::string_view label) {
  static const Pattern between(R"((?i)\s*,\s*|\s+(?:and|&|e|y|und|et)\s+)"),
      of(R"((?i)\s(?:of|from|de|do|da|del|des|du|von|der)\s)");
  // Commas alone don't make a list: "Town, postcode" has no joining word and gives nothing.
  if (!wantsSeveral(label)) return {};
  std::vector<std::string_view> things = between.split(label);
  // In "Date and place of birth" the "of birth" at the end may belong to the bare "Date" too, so
  // the pieces can't stand alone.
  const bool shared = of.matches(things.back()) && std::ranges::any_of(things, [](std::string_view thing) {
                        return isOneOf<words::barePartsAsked>(Normalize(thing));
                      });
  return shared ? std::vector<std::string_view>() : things;
}

bool isPartOfEntry(std::string_view subject) {
  static const std::set<std::string_view> parts{IntentEducationLevel, FactSchool,           FactFieldOfStudy,
                                                FactGraduationYear,   IntentCurrentCompany, IntentCurrentTitle,
                                                FactPreviousCompany,  FactPreviousTitle};
  return parts.contains(subject);
}

std::vector<std::string> eitherOf(std::string_view option) {
  // Both anchors and the letters-only names make this strict: "ISO 9001 / HACCP" gives none
  // because of its digits.
  static const Pattern either(R"((?i)^((?:\p{L}+ ?){1,2}) (?:/|or|ou|o|oder|of) ((?:\p{L}+ ?){1,2})$)");
  const auto names = either.find(option);
  return names ? std::vector{Normalize((*names)[1]), Normalize((*names)[2])} : std::vector<std::string>();
}

std::string_view shortNameIn(std::string_view name) {
  // Something must stand before the bracket, and the bracket must end the name.
  static const Pattern aside(R"(\S\s*\(([^()]+)\)\s*$)");
  const auto found = aside.find(name);
  return found && isAcronym((*found)[1]) ? (*found)[1] : std::string_view();
}

Added addedBy(std::string_view option, std::string_view question) {
  static const Pattern opening(having),
      more(R"((?i)^[^\p{L}]*(?:yes|sim|s[íi])(?:[^\p{L}]+|$)(?:(?:and|but|with|e|mas|com|y|pero|con)\s+)?)"
           R"((?:(without|no|not|sem|não|sin)\s+)?(.*?)[^\p{L}\d]*$)");
  const auto asked = opening.find(question), said = more.find(option);
  // A plain "Yes" leaves group 2 blank and so adds nothing.
  if (!asked || !said || text::isBlank((*said)[2])) return {};
  // "Sí, pero sin vehículo propio" gives "Tienes vehículo propio?", with denied set because "sin"
  // was captured.
  return {fmt::format("{}{}?", (*asked)[1], (*said)[2]), said->has(1)};
}

}  // namespace quillon::answers
