#include <algorithm>
#include <array>
#include <optional>

#include "answers/numbered_levels_internal.h"
#include "answers/options_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

struct Levels {
  int lowest, highest;
  bool holds(const Levels& other) const { return lowest <= other.lowest && other.highest <= highest; }
};

constexpr std::array ranks{10, 15, 20, 30, 35, 40, 50};
struct Scale {
  std::string_view names, countries;  // of the countries whose forms mean it without saying so
  std::array<Levels, ranks.size()> levels;
  bool honours = false;  // a bachelor's degree with honours counts more than one without
};
constexpr Scale scales[]{
    {"eqf eqr dqr nqr qeq qnq cec quadro_nacional_de_qualificacoes quadro_europeu_de_qualificacoes "
     "marco_europeo_de_cualificaciones european_qualifications_framework",
     "pt fr de at",
     {{{3, 4}, {3, 4}, {5, 5}, {6, 6}, {6, 7}, {7, 7}, {8, 8}}}},
    {"rqf regulated_qualifications_framework", "gb", {{{2, 3}, {2, 3}, {4, 5}, {6, 6}, {6, 7}, {7, 7}, {8, 8}}}},
    {"nfq national_framework_of_qualifications",
     "ie",
     {{{4, 5}, {5, 6}, {6, 6}, {7, 8}, {8, 9}, {9, 9}, {10, 10}}},
     true},
    {"scqf", "", {{{5, 6}, {5, 6}, {7, 8}, {9, 10}, {10, 11}, {11, 11}, {12, 12}}}, true},
    {"nzqf nzqcf new_zealand_qualifications_framework",
     "nz",
     {{{1, 3}, {2, 4}, {5, 6}, {7, 7}, {8, 8}, {9, 9}, {10, 10}}}},
    {"aqf australian_qualifications_framework", "au", {{{1, 4}, {3, 4}, {5, 6}, {7, 7}, {8, 8}, {9, 9}, {10, 10}}}},
    {"nqf", "za", {{{4, 4}, {4, 5}, {5, 6}, {7, 8}, {8, 8}, {9, 9}, {10, 10}}}},
};

// Null where none is named.
const Scale* scaleNamed(std::string_view text) {
  static const std::vector<Phrases> names = [] {
    std::vector<Phrases> all;
    for (const Scale& scale : scales) all.push_back(phrasesOf(scale.names));
    return all;
  }();
  const std::string normal = Normalize(text);
  for (size_t i = 0; i < names.size(); ++i)
    if (names[i].in(normal)) return &scales[i];
  return nullptr;
}
const Scale* scaleOf(std::string_view country) {
  const auto* const found = std::ranges::find_if(
      scales, [&](const Scale& scale) { return !country.empty() && HasPhrase(scale.countries, country); });
  return found == std::end(scales) ? nullptr : found;
}

// "Level 4/5", "Mbo niveau 3-4", "AQF 7"; a bare number where the question says what it counts.
std::optional<Levels> levelsIn(std::string_view text, bool bare) {
  static const Pattern named(
      R"((?i)\b(?:levels?|niveau|n[ií]vel|[a-z]{1,3}qc?[fr]|q[en]q|cec)\s*(\d{1,2})(?:\s?[/–-]\s?(\d{1,2}))?\b)"),
      alone(R"(^\s*(\d{1,2})(?:\s?[/–-]\s?(\d{1,2}))?\s*$)");
  const auto found = bare && alone.matches(text) ? alone.find(text) : named.find(text);
  if (!found) return std::nullopt;
  const int first = int(*text::integer((*found)[1]));
  return Levels{first, found->has(2) ? int(*text::integer((*found)[2])) : first};
}

}  // namespace

int chooseNumbered(const Earned& earned, const OptionTexts& options, std::string_view question,
                   std::string_view country) {
  const Scale* offered = scaleNamed(fmt::format("{} {}", question, text::join(options, " ")));
  const bool bare = offered != nullptr;
  if (!offered) offered = scaleOf(country);
  const Scale* const named = scaleNamed(earned.degree);
  const std::optional<Levels> own = levelsIn(earned.degree, false);
  const auto optionFor = [&](const Levels& levels) {
    return onlyIndex(options, [&](const std::string&, const std::string& option) {
      const auto numbers = levelsIn(option, bare);
      return numbers && numbers->holds(levels);
    });
  };
  if (own && (named ? named : scaleOf(earned.home)) == offered) return optionFor(*own);
  if (!offered || earned.ranks.empty()) return -1;
  const int rank = *earned.ranks.rbegin();
  const auto* const place = std::ranges::find(ranks, rank);
  if (place == ranks.end()) return -1;
  Levels levels = offered->levels[size_t(place - ranks.begin())];
  static const Phrases honours{"honours", "honors", "hons"};
  if (offered->honours && rank == 30 && honours.in(Normalize(earned.degree))) levels.lowest = levels.highest;
  const int chosen = optionFor(levels);
  // France once counted the other way round: "Niveau 5 (CAP, BEP)".
  const std::set<int> said = chosen < 0 ? std::set<int>() : profile::EducationRanks(options[size_t(chosen)]);
  const bool agrees = said.empty() || said.contains(rank) || (said.contains(35) && rank > 35);
  return agrees ? chosen : -1;
}

}  // namespace quillon::answers
