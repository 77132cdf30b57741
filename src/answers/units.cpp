/*
 * Strips from an answer what already stands beside its field, or counts it anew in that unit.
 * WithoutUnitBeside tries the start of an address first, then the same unit, and last a conversion
 * through noticeDays and DaysIn; what fits none of them comes back whole.
 */
#include "answers/units.h"

#include <cmath>

#include "answers/amounts.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"

namespace quillon::answers {

std::string DaysIn(std::string_view unit, int days) {
  const uint32_t named = unitOf(Normalize(unit));
  const int one = named == 1 ? 1 : named == 2 ? 7 : named == 4 ? 30 : 0;  // 0: "in days or weeks"
  if (one == 0) return {};
  const int count = int(std::lround(days / double(one)));
  // Rounding may be off by a tenth of the days: 30 days are 4 weeks, 2 days off, but 10 days are
  // no week, being 3 off.
  return std::abs(count * one - days) * 10 > days ? std::string() : std::to_string(count);
}

std::string WithoutUnitBeside(std::string text, std::string_view written) {
  static const Pattern counted(R"(^\s*(\d+(?:[.,]\d+)?)\s*(%|\p{L}[\p{L}\s]*)\.?\s*$)"), money(R"(\p{Sc})");
  // "linkedin.com/in/" before the rest of the address
  static const Pattern scheme(R"((?i)^(?:https?://)?(?:www\.)?)");
  if (written.ends_with("/")) {
    const std::string begun = text::lower(scheme.replaceAll(written, "")), whole = scheme.replaceAll(text, "");
    // Only the comparison is in lower case; the rest of the address keeps its capitals.
    if (text::lower(whole).starts_with(begun)) return std::string(text::trimRightOf(whole.substr(begun.size()), "/"));
  }
  const std::string affix = inEnglish(written);  // "in giorni"
  if (text::isBlank(affix) || money.matches(affix) || !CurrencyIn(affix).empty()) return text;
  if (const auto said = counted.find(text)) {
    const std::string unit = Normalize((*said)[2]), beside = Normalize(written);
    const bool sameTime = !text::contains(unit, " ") && unitOf(unit) && unitOf(unit) == unitOf(Normalize(affix));
    // Normalize leaves nothing of "%", so an empty unit means percent.
    const bool same = unit.empty() ? text::contains(affix, "%")
                                   : HasPhrase(beside, unit) || (!beside.empty() && unit.starts_with(beside + " "));
    if (same || sameTime) return std::string((*said)[1]);
  }
  const auto days = noticeDays(text);
  const std::string count = days ? DaysIn(affix, *days) : "";
  return count.empty() ? std::move(text) : count;
}

}  // namespace quillon::answers
