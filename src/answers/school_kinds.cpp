#include "answers/school_kinds.h"

#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/education_internal.h"
#include "profile/degrees.h"

namespace quillon::answers {
namespace {

constexpr uint32_t besideKind = 1;
constexpr uint32_t markOf(SchoolKind kind) { return 1u << (int(kind) + 1); }

const Phrases& kindNames() {
  static const Phrases names{{markOf(SchoolKind::High), phrasesIn(words::highSchools)},
                             {markOf(SchoolKind::Trade), phrasesIn(words::tradeSchools)},
                             {markOf(SchoolKind::College), phrasesIn(words::colleges)},
                             {markOf(SchoolKind::Graduate), phrasesIn(words::graduateSchools)},
                             {besideKind, phrasesIn(words::aroundSchoolKinds)}};
  return names;
}

const Phrases& anySchool() {
  static const Phrases names = phrasesOf(words::anySchool);
  return names;
}

SchoolKind kindOf(const profile::Education& school) {
  const std::set<int> ranks = profile::EducationRanks(school);
  const uint32_t named = kindNames().in(Normalize(school.School));
  if (!ranks.empty() && *ranks.rbegin() >= 35) return SchoolKind::Graduate;
  if (ranks == std::set{10} || (ranks.empty() && (named & markOf(SchoolKind::High)))) return SchoolKind::High;
  if ((!ranks.empty() && *ranks.rbegin() >= 20) || (named & markOf(SchoolKind::College))) return SchoolKind::College;
  return SchoolKind::Trade;
}

}  // namespace

// By their marks; 0 where anything else is named.
static uint32_t kindsNamed(std::string_view words) {
  // "School / College / University" asks for whichever it was, and so does "School or University".
  static const Pattern either(R"((?i)\s(?:or|ou|o|oder)\s)");
  const std::string all = either.replaceAll(words, "/");
  for (const std::string_view part : text::splitWhere(all, [](char32_t c) { return c == U'/' || c == U','; }))
    if (anySchool().of(Normalize(part))) return 0;
  return marksOfAll(kindNames(), Normalize(words)) & ~besideKind;
}

SchoolKind SchoolKindNamed(std::string_view words) {
  const uint32_t named = kindsNamed(words);
  for (const auto kind : {SchoolKind::High, SchoolKind::Trade, SchoolKind::College, SchoolKind::Graduate})
    if (named == markOf(kind)) return kind;
  return SchoolKind::None;
}

std::string_view WithoutSchoolKind(std::string_view question) {
  const auto [row, rest, cut] = text::cut(question, ": ");
  return cut && SchoolKindNamed(row) != SchoolKind::None ? text::trim(rest) : question;
}

bool LeavesOut(std::string_view words, const profile::Education& school) {
  const uint32_t named = kindsNamed(words);
  return named != 0 && !(named & markOf(kindOf(school)));
}

SchoolFit FitOf(const profile::Education& school, std::string_view words) {
  const bool kind = SchoolKindNamed(words) == kindOf(school);
  const bool name = HasPhrase(Normalize(school.School), Normalize(words));
  return kind ? name ? SchoolFit::Both : SchoolFit::Kind : name ? SchoolFit::Name : SchoolFit::None;
}

}  // namespace quillon::answers
