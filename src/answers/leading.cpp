#include <algorithm>

#include "answers/leading_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/wording.h"
#include "answers/words/experience_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// Of a title, a skill or a sentence of his.
bool tellsOfLeading(std::string_view text) {
  static const Phrases leads = phrasesOf(words::leads);
  static const Pattern did(
      R"(\b(?:(?:lead|led|manage|managed|supervise|supervised|run|ran) (?:a |the |an )?(?:\w+ ){0,2}team\b|supervised? (?:\d+|a team)\b|)"
      R"((?:lidero|liderei|coordeno|coordenei|dirijo|dirigi|lidere) (?:\w+ )?(?:equip\w+|\d+)|geeft? leiding|leitung eines teams|encadre \w+))");
  const std::string normal = Normalize(text);
  return leads.in(normal) || did.matches(normal);
}

}  // namespace

bool ledOthers(const profile::Experience& role) {
  // Who manages a product, a project or accounts may lead nobody.
  static const Phrases leaders = phrasesOf(words::leaders), managers = phrasesOf(words::managers),
                       things = phrasesOf(words::managedThings);
  const std::string title = Normalize(fmt::format("{} {}", role.Title, inEnglish(role.Title)));
  return leaders.in(title) || (managers.in(title) && !things.in(title)) || tellsOfLeading(role.Title) ||
         std::ranges::any_of(role.Skills, tellsOfLeading);
}

bool hasLedOthers(const profile::Profile& profile) {
  return std::ranges::any_of(profile.Skills, tellsOfLeading) ||
         std::ranges::any_of(profile.Experience, [](const profile::Experience& role) {
           return ledOthers(role) || std::ranges::any_of(role.Highlights, tellsOfLeading);
         });
}

std::string workOfTeam(std::string_view question, std::string_view about) {
  static const Phrases leading = phrasesOf(words::leadingATeam), teams = phrasesOf(words::teamsLed);
  if (!teams.in(Normalize(question))) return "";
  std::string work;
  bool leads = false;
  for (const std::string_view word : text::fields(about))
    if (leading.of(word))
      leads = true;
    else if (!teams.of(word))
      work += (work.empty() ? "" : " ") + std::string(word);
  return leads ? work : "";
}

bool meansLeading(std::string_view about) {
  static const Phrases leads = phrasesOf(words::leadingOthers), others = phrasesOf(words::whoIsLed);
  static const Phrases both = phrasesOf(together({words::leadingOthers, words::whoIsLed}));
  const auto words = text::fields(about);
  return leads.in(about) && marksOfAll(both, about) &&
         (others.in(about) || std::ranges::all_of(words, [&](std::string_view word) { return leads.of(word) != 0; }));
}

}  // namespace quillon::answers
