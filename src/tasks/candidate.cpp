/*
 * Sums up a candidate's working life for triage and ties suggested edits to single roles.
 * NewTriageCandidate uses one month count for the whole career and again for each family of
 * titles. For edits, BindExperienceEdits must run first: it stores a copy of the role and its
 * ExperienceKey in the edit, and ResolveExperience later uses both to find the role again.
 */
#include "tasks/candidate.h"

#include "base/digest.h"
#include "base/text.h"
#include "judge/languages.h"

namespace quillon::tasks {
namespace {

// Months since year 0 of "2021" (its January) or "2021-3"; nothing for any other text.
std::optional<int64_t> month(std::string_view date) {
  const auto parts = text::cut(text::trim(date), "-");
  const auto year = text::integer(parts.before);
  if (parts.before.size() != 4 || !year) return std::nullopt;
  if (!parts.found) return *year * 12;
  const auto number = text::integer(parts.after);
  if (!number || *number < 1 || *number > 12) return std::nullopt;
  // January adds 0, so "2021-3" gives 2021 * 12 + 2 = 24254, and the difference of two results is
  // a number of months.
  return *year * 12 + *number - 1;
}

// Merges the roles' spans so that shared months count once. The end month itself is not counted:
// "2021-1" to "2021-3" makes two months.
template <class Roles>
double years(const Roles& roles, const Time& now) {
  const auto date = now.civil();
  const int64_t current = int64_t(date.year) * 12 + date.month - 1;
  std::vector<std::pair<int64_t, int64_t>> spans;
  for (const profile::Experience& role : roles) {
    const auto start = month(role.Start);
    const auto end = role.Current ? std::optional(current) : month(role.End);
    // Roles with unreadable dates, or that end no later than they start, are left out. An end in
    // the future is cut to the current month.
    if (start && end && *start < std::min(*end, current)) spans.emplace_back(*start, std::min(*end, current));
  }
  // In order of start, one pass is enough: only the end of the months covered so far must be
  // remembered.
  std::sort(spans.begin(), spans.end());
  int64_t covered = -1, total = 0;
  for (const auto& [start, end] : spans) {
    // With spans 0 to 12 and 6 to 18, the second counts from 12 and adds 6, which makes 18 months
    // or 1.5 years.
    const int64_t from = std::max(start, covered);
    covered = std::max(covered, end);
    if (from < end) total += end - from;
  }
  // The whole-number division cuts off the rest: 23 months give 230 / 12 = 19, so 1.9.
  return double(total * 10 / 12) / 10;
}

}  // namespace

double YearsOfExperience(const std::vector<profile::Experience>& roles, const Time& now) { return years(roles, now); }

TriageCandidate NewTriageCandidate(const Time& now, const judge::Classifier* classifier,
                                   const profile::Profile& profile) {
  TriageCandidate candidate{.Title = {},
                            .Headline = std::string(text::trim(profile.Basics.Headline)),
                            .YearsExperience = YearsOfExperience(profile.Experience, now),
                            .FamilyYears = {},
                            .Languages = judge::SpokenLanguages(profile)};
  const profile::Experience* latest = nullptr;
  std::map<std::string, std::vector<profile::Experience>> families;
  for (const profile::Experience& role : profile.Experience) {
    // A current role goes before an ended one, whatever their dates.
    if (!latest || (role.Current && !latest->Current) ||
        (role.Current == latest->Current && role.Start > latest->Start))
      latest = &role;
    // Without a classifier the family years stay empty, but the rest is still filled in.
    const auto known = classifier ? classifier->Class(role.Title) : std::nullopt;
    // A role may count in several families, so their years can add up to more than the total.
    if (known)
      for (const std::string& family : known->Families) families[family].push_back(role);
  }
  if (latest) candidate.Title = text::trim(latest->Title);
  // A family with a single month comes to 0.0 years and is left out.
  for (const auto& [family, roles] : families)
    if (const double spent = years(roles, now); spent > 0) candidate.FamilyYears[family] = spent;
  return candidate;
}

std::string NormalizeLanguage(std::string_view language) {
  const std::string lower = text::lower(text::trim(language));
  return lower == "pt" || lower.starts_with("pt-") || lower.starts_with("pt_") ? "pt-BR" : "";
}

// The values are hashed as a JSON list, which keeps their borders: "ab", "c" and "a", "bc" give
// different keys.
std::string ExperienceKey(const profile::Experience& role) {
  json::Writer list;
  list.open('[');
  const auto add = [&](std::string_view value) {
    list.item();
    list.string(value);
  };
  if (!role.ID.empty()) {
    for (const std::string_view value :
         {std::string_view("source"), std::string_view(role.ID), std::string_view(role.CompanyID)})
      add(value);
  } else {
    for (const std::string* value :
         {&role.CompanyID, &role.Company, &role.Title, &role.Location, &role.Start, &role.End})
      add(*value);
    list.item();
    list.boolean(role.Current);
  }
  list.close(']');
  return sha256Hex(list.out);
}

void BindExperienceEdits(std::vector<ExperienceEdit>& edits, const std::vector<profile::Experience>& roles) {
  for (ExperienceEdit& edit : edits) {
    // An earlier binding is cleared first, so an edit that no longer matches can't keep its old
    // role.
    edit.ExperienceID.clear();
    edit.Target.reset();
    if (edit.Index < 0 || edit.Index >= int64_t(roles.size()) || roles[size_t(edit.Index)].Company != edit.Company)
      continue;
    edit.Target = roles[size_t(edit.Index)];
    // Neither list is part of the key, so the copy without them still has the key of the full
    // role.
    edit.Target->Highlights.makeAbsent();
    edit.Target->Skills.makeAbsent();
    edit.ExperienceID = ExperienceKey(*edit.Target);
  }
}

const profile::Experience* ResolveExperience(const std::vector<profile::Experience>& roles,
                                             const ExperienceEdit& edit) {
  // The key is worked out again from the stored copy, which shows whether copy or key was changed
  // after binding.
  if (!edit.Target || edit.ExperienceID.empty() || ExperienceKey(*edit.Target) != edit.ExperienceID) return nullptr;
  const profile::Experience* found = nullptr;
  for (const profile::Experience& role : roles) {
    if (ExperienceKey(role) != edit.ExperienceID) continue;
    if (found) return nullptr;
    found = &role;
  }
  // The pointer leads into the caller's vector and holds only while that is not changed.
  return found;
}

}  // namespace quillon::tasks
