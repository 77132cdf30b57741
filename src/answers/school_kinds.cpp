#include "answers/school_kinds.h"

#include <algorithm>

#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

SchoolKind kindOf(const profile::Education& school) {
  static const Pattern college(R"(\b(?:college|university|universidade?|faculdade)\b)"),
      high(R"(\b(?:high school|secondary school|escola estadual|colegio|instituto de educacion)\b)");
  const std::set<int> ranks = profile::EducationRanks(school);
  const std::string name = Normalize(school.School);
  if (!ranks.empty() && *ranks.rbegin() >= 35) return SchoolKind::Graduate;
  if (ranks == std::set{10} || (ranks.empty() && high.matches(name))) return SchoolKind::High;
  if ((!ranks.empty() && *ranks.rbegin() >= 20) || college.matches(name)) return SchoolKind::College;
  return SchoolKind::Trade;
}

}  // namespace

SchoolKind SchoolKindNamed(std::string_view words) {
  static const std::pair<SchoolKind, Pattern> kinds[]{
      {SchoolKind::High,
       Pattern(
           R"(^(?:(?:junior )?high school|secondary(?: school)?|ensino medio|secundaria|bachillerato|preparatoria)(?: or ged| ged)?$)")},
      {SchoolKind::Graduate,
       Pattern(
           R"(^(?:graduate|postgraduate|grad|professional)(?: or professional)?(?: school| studies)?$|^pos graduacao$|^posgrado$)")},
      {SchoolKind::College,
       Pattern(
           R"(^(?:undergraduate )?(?:college|university|community college)(?: (?:or )?(?:college|university))*$|^(?:ensino )?superior$|^universidade?$|^graduacao$)")},
      {SchoolKind::Trade,
       Pattern(
           R"(^(?:(?:trade|vocational|technical|business|correspondence|tech|military|or|other|training) ?)+(?:school|college|training|course)?s?$|^(?:curso |ensino )?tecnico$)")},
  };
  const std::string normal = Normalize(words);
  for (const auto& [kind, named] : kinds)
    if (named.matches(normal)) return kind;
  return SchoolKind::None;
}

std::string_view WithoutSchoolKind(std::string_view question) {
  const auto [row, rest, cut] = text::cut(question, ": ");
  return cut && SchoolKindNamed(row) != SchoolKind::None ? text::trim(rest) : question;
}

std::optional<size_t> SchoolOfKind(const profile::Profile& profile, SchoolKind kind) {
  const auto found = std::ranges::find(profile.Education, kind, kindOf);
  return found == profile.Education.end() ? std::nullopt : std::optional(size_t(found - profile.Education.begin()));
}

}  // namespace quillon::answers
