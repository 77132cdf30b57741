/*
 * Turns written dates into month numbers and uses them, with IDs, companies and titles, to tell
 * whether two positions are the same. parseMonth is the base: roleSpan builds periods on it, and
 * sameRole accepts two differently dated roles if those overlap. findRole tries the strict key of
 * exactRole before the looser sameRole.
 */
#include <limits>

#include "jobs/companies.h"
#include "profile/roles_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {

// "2023-04" gives 2023 × 12 + 3 = 24279. Subtracting two results gives the months between them.
std::optional<int64_t> parseMonth(std::string_view text) {
  text = text::trim(text);
  const auto digits = [](std::string_view part) { return part.find_first_not_of("0123456789") == part.npos; };
  if (text.size() != 4 && !(text.size() == 7 && text[4] == '-' && digits(text.substr(5)))) return {};
  if (!digits(text.substr(0, 4))) return {};
  const int64_t year = *text::integer(text.substr(0, 4));
  const int64_t month = text.size() == 4 ? 1 : *text::integer(text.substr(5));
  if (month < 1 || month > 12) return {};
  return year * 12 + month - 1;
}

std::string writtenMonth(std::string_view text) {
  const std::string_view plain = text::trim(text);
  const size_t cut = plain.find_first_of("-/.");
  if (cut == plain.npos) return std::string(text);
  std::string_view year = plain.substr(0, cut), month = plain.substr(cut + 1);
  // The four digits are the year, wherever they stand: "4/2023" is swapped and filled up to
  // "2023-04".
  if (month.size() == 4) std::swap(year, month);
  std::string written = fmt::format("{}-{:0>2}", year, month);
  return parseMonth(written) ? written : std::string(text);
}

int64_t monthOf(const Time& time) {
  const Time::Civil civil = time.local().civil();
  return int64_t(civil.year) * 12 + civil.month - 1;
}

std::optional<Span> roleSpan(const Experience& role) {
  const auto from = parseMonth(role.Start);
  if (!from) return {};
  const auto end = role.Current ? std::nullopt : parseMonth(role.End);
  if (!end) return Span{*from, std::numeric_limits<int64_t>::max()};
  // An end of "2020" is read as January, 24240, and 11 more months reach December.
  return Span{*from, *end + (text::trim(role.End).size() == 4 ? 11 : 0)};
}

bool periodsOverlap(const Experience& a, const Experience& b) {
  const auto first = roleSpan(a), second = roleSpan(b);
  return !first || !second || (first->from <= second->to && second->from <= first->to);
}

bool periodWithin(const Experience& inner, const Experience& outer) {
  const auto in = roleSpan(inner), out = roleSpan(outer);
  return !in || !out || (in->from >= out->from && in->to <= out->to);
}

// The prefixes keep an ID, a company's ID and a plain company name from ever being taken for each
// other.
std::string exactRole(const Experience& role) {
  if (!role.ID.empty()) return fmt::format("id:{}|{}", role.ID, role.CompanyID);
  if (!role.CompanyID.empty())
    return fmt::format("company:{}|{}|{}", role.CompanyID, norm(role.Title), norm(writtenMonth(role.Start)));
  return fmt::format("{}|{}|{}", norm(role.Company), norm(role.Title), norm(writtenMonth(role.Start)));
}

bool sameRole(const Experience& a, const Experience& b) {
  // Two different company IDs settle it before the roles' own IDs are looked at.
  if (!a.CompanyID.empty() && !b.CompanyID.empty() && a.CompanyID != b.CompanyID) return false;
  if (!a.ID.empty() && !b.ID.empty()) return a.ID == b.ID;
  if (!jobs::IsWrittenAlike(a.Company, b.Company) || norm(a.Title) != norm(b.Title)) return false;
  return periodsOverlap(a, b);
}

// Needs a flag in claimed for each role. With two passes, an exact match late in the list beats a
// loose one before it.
int findRole(std::span<const Experience> roles, const std::vector<bool>& claimed, const Experience& role) {
  const std::string key = exactRole(role);
  for (size_t i = 0; i < roles.size(); ++i)
    if (!claimed[i] && exactRole(roles[i]) == key) return int(i);
  for (size_t i = 0; i < roles.size(); ++i)
    if (!claimed[i] && sameRole(roles[i], role)) return int(i);
  return -1;
}

// Only the year of the start counts, so "04/2020" and "2020-09" give the same key.
std::string roleSeenKey(const Experience& role) {
  return fmt::format("{}|{}|{}", norm(role.Company), norm(role.Title),
                     text::firstCharacters(text::trim(writtenMonth(role.Start)), 4));
}

std::string educationKey(const Education& education) {
  return fmt::format("{}|{}", norm(education.School), norm(education.Degree));
}

void sortExperience(std::vector<Experience>& roles) {
  // Starts are compared as text, which puts "2021-03" before "2021" and that before "2020-12".
  std::stable_sort(roles.begin(), roles.end(), [](const Experience& a, const Experience& b) {
    return a.Current != b.Current ? a.Current : a.Start > b.Start;
  });
}

}  // namespace quillon::profile
