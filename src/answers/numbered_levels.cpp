/*
 * Matches a degree to numbered qualification levels. A table of scales gives the levels that each
 * rank of education has in each scale; the scale comes from the question and options, or else from
 * the country of the job. A degree that states its own number on the same scale is matched
 * directly, and otherwise its highest rank is translated through the table. Dutch yes-or-no
 * questions take a separate path, which puts the question and each finished education on one
 * ladder and compares them.
 */
#include <algorithm>
#include <array>
#include <optional>
#include <set>

#include "answers/degree_levels_internal.h"
#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/studies_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/words/levels_internal.h"
#include "profile/degrees.h"

namespace quillon::answers {
namespace {

struct Levels {
  int lowest, highest;
  // Both ends count: 4 to 5 holds 5 alone, but 5 alone doesn't hold 4 to 5.
  bool holds(const Levels& other) const { return lowest <= other.lowest && other.highest <= highest; }
};

// The order is tied to the table of scales: the rank at place i has its levels in column i + 3 of
// a row. A new rank needs a new column at the same place.
constexpr std::array ranks{10, 15, 20, 30, 35, 40, 50};
// "Level 4/5", "Mbo niveau 3-4", "AQF 7"; a bare number where the question says what it counts.
std::optional<Levels> levelsIn(std::string_view text, bool bare) {
  static const Pattern named(
      R"((?i)\b(?:levels?|niveau|n[ií]vel|[a-z]{1,3}qc?[fr]|q[en]q|cec)\s*(\d{1,2})(?:\s?[/–-]\s?(\d{1,2}))?\b)"),
      alone(R"(^\s*(\d{1,2})(?:\s?[/–-]\s?(\d{1,2}))?\s*$)");
  // "3-4" alone is read only when bare is set; otherwise a word like "level" must precede it. A
  // single number makes a range with equal ends, so "AQF 7" is 7 to 7.
  const auto found = bare && alone.matches(text) ? alone.find(text) : named.find(text);
  if (!found) return std::nullopt;
  const int first = int(*text::integer((*found)[1]));
  return Levels{first, found->has(2) ? int(*text::integer((*found)[2])) : first};
}

struct Scale {
  Phrases names;
  std::string_view countries;  // whose forms mean it without saying so
  bool honours;                // a bachelor's degree with honours counts more than one without
  std::vector<Levels> levels;  // of the ranks above
};
// Built once and never changed, so the pointers handed out below stay valid and can be compared to
// tell whether two scales are the same.
const std::vector<Scale>& scales() {
  static const std::vector<Scale> all = [] {
    std::vector<Scale> scales;
    for (const Row& row : rowsOf(words::numberedLevels)) {
      scales.push_back({phrasesOf(row[0]), row[1], !row[2].empty(), {}});
      // The result is used unchecked, so each of these cells must hold a number or a range.
      for (size_t i = 0; i < ranks.size(); ++i) scales.back().levels.push_back(*levelsIn(row[i + 3], true));
    }
    return scales;
  }();
  return all;
}

// Null where none is named.
const Scale* scaleNamed(std::string_view text) {
  const std::string normal = Normalize(text);
  // The first scale in the table with a matching name wins, so the order of its rows matters.
  const auto found = std::ranges::find_if(scales(), [&](const Scale& scale) { return scale.names.in(normal) != 0; });
  return found == scales().end() ? nullptr : &*found;
}
const Scale* scaleOf(std::string_view country) {
  const auto found = std::ranges::find_if(
      scales(), [&](const Scale& scale) { return !country.empty() && HasPhrase(scale.countries, country); });
  return found == scales().end() ? nullptr : &*found;
}

}  // namespace

int chooseNumbered(const Earned& earned, const OptionTexts& options, std::string_view question,
                   std::string_view country) {
  const Scale* offered = scaleNamed(fmt::format("{} {}", question, text::join(options, " ")));
  // Bare numbers count as levels only if the question or an option names the scale. With a scale
  // taken from the country, an option must say "level 4" or the like.
  const bool bare = offered != nullptr;
  if (!offered) offered = scaleOf(country);
  const Scale* const named = scaleNamed(earned.degree);
  const std::optional<Levels> own = levelsIn(earned.degree, false);
  const auto optionFor = [&](const Levels& levels) {
    return onlyIndex(options, [&](const std::string&, const std::string& option) {
      const auto numbers = levelsIn(option, bare);
      // The option must cover the whole range: one for "Level 4/5" fits a degree at 5, but one for
      // 6 doesn't fit a degree that spans 5 to 6.
      return numbers && numbers->holds(levels);
    });
  };
  // The number in the degree is kept only if it belongs to the scale offered. Two unknown scales
  // compare equal, both being null, and then the numbers are matched as they stand.
  if (own && (named ? named : scaleOf(earned.home)) == offered) return optionFor(*own);
  if (!offered || earned.ranks.empty()) return -1;
  // The set is sorted, so its last element is the highest rank.
  const int rank = *earned.ranks.rbegin();
  const auto* const place = std::ranges::find(ranks, rank);
  if (place == ranks.end()) return -1;
  Levels levels = offered->levels[size_t(place - ranks.begin())];
  static const Phrases honours{"honours", "honors", "hons"};
  // Honours move a bachelor's degree to the top of its range: 5 to 6 would become 6 alone.
  if (offered->honours && rank == 30 && honours.in(Normalize(earned.degree))) levels.lowest = levels.highest;
  const int chosen = optionFor(levels);
  // France once counted the other way round: "Niveau 5 (CAP, BEP)".
  const std::set<int> said = chosen < 0 ? std::set<int>() : profile::EducationRanks(options[size_t(chosen)]);
  // An option that also names a kind of degree must agree with the rank. One that tells of 35 is
  // accepted for the higher ranks 40 and 50 as well.
  const bool agrees = said.empty() || said.contains(rank) || (said.contains(35) && rank > 35);
  return agrees ? chosen : -1;
}

std::string dutchLevelHeld(const Asked& asked) {
  // These continue the mbo levels, so that plain numbers compare: mbo 4 is below hbo, and hbo
  // below wo.
  constexpr int hbo = 5, wo = 6;
  static const Pattern named(R"((?i)\b(mbo|hbo|wo)\b(?:[^\d?]*?(\d)\b)?)");
  const auto levelIn = [&](std::string_view text) {
    const auto found = named.find(text);
    if (!found) return 0;
    const std::string school = text::lower((*found)[1]);
    // 0 means that no school is named, and 1 is also given to an mbo without a number.
    return school == "hbo" ? hbo : school == "wo" ? wo : found->has(2) ? int(*text::integer((*found)[2])) : 1;
  };
  const int wanted = levelIn(asked.question);
  if (!wanted || !isYesOrNo(Labels(asked.control.Options)) || (mannerOf(asked.question, asked.tongue) & mannerOthers))
    return "";
  // "Mbo-diploma elektrotechniek" asks for more than a level.
  static const Phrases idle = phrasesOf(words::aroundDutchLevels);
  if (!marksOfAll(idle, Normalize(asked.question))) return "";
  int own = 0;
  for (const profile::Education& entry : asked.candidate().educations) {
    if (!isFinished(asked.candidate(), entry)) continue;
    const std::set<int> ranks = profile::EducationRanks(entry);
    const int rank = ranks.empty() ? 0 : *ranks.rbegin();
    // A degree without a Dutch name still counts by its rank: 30 or 35 reaches hbo, 40 or more
    // reaches wo.
    own = std::max({own, levelIn(entry.Degree), rank >= 40 ? wo : rank >= 30 ? hbo : 0});
  }
  // Of an "Mbo-diploma" nobody knows how high it counts, nor what a lower one of another country does.
  const bool tells = own >= wanted || (own > 1 && asked.candidate().homeCountry == "nl");
  return tells ? yesOrNo(asked, FactSkill, own >= wanted) : "";
}

}  // namespace quillon::answers
