/*
 * Decides which job boards may be learned from postings, and brings board reports and pick
 * requests into one bounded form. ValidLearnedBoard is the gate for learned boards: LearnBoard
 * asks it about a posting's own board and then about its links, and BoardReport::Normalize asks it
 * after cleaning the names. PicksRequest::Normalize passes learned entries through a BoardReport,
 * so both kinds of record follow the same rules.
 */
#include "tasks/boards.h"

#include <set>

#include "base/pattern.h"
#include "base/text.h"
#include "jobs/sources.h"
#include "judge/countries.h"
#include "sites/hosts.h"
#include "sites/postings.h"
#include "sites/searches.h"
#include "sites/slugs.h"

namespace quillon::tasks {
namespace {

bool learnable(std::string_view source) {
  const auto* known = jobs::FindSource(source);
  return known && known->Boards == jobs::Boards::ofCompanies;
}

// Trimmed, in small letters, at most `most` of those that pass the test, each once.
template <class Test>
std::vector<std::string> keepKnown(const std::vector<std::string>& values, size_t most, const Test& accepts) {
  std::vector<std::string> kept;
  for (const std::string& value : values) {
    // The limit counts values kept, not values read, so rejected ones use up no place.
    if (kept.size() == most) break;
    std::string key = text::lower(text::trim(value));
    // Duplicates are sought after trimming and lowering: " DE" and "de" leave one entry.
    if (key.empty() || key.size() > 40 || !accepts(key) || std::find(kept.begin(), kept.end(), key) != kept.end())
      continue;
    kept.push_back(std::move(key));
  }
  return kept;
}

bool isCountry(std::string_view code) { return !judge::CountryName(code).empty(); }

// Unlike keepKnown, this shortens entries that are too long and leaves duplicates and empty ones
// in place.
void cutList(std::vector<std::string>& list, size_t most, size_t bytes) {
  if (list.size() > most) list.resize(most);
  for (std::string& entry : list) entry.resize(text::firstBytes(entry, bytes).size());
}

}  // namespace

Result<void> ValidLearnedBoard(std::string_view source, std::string_view slug, std::string_view company) {
  if (!learnable(source)) return fail("ats: {} boards are not one company's", text::quoted(source));
  // Outer spaces are refused here, not removed, so a caller with raw text must trim it first. The
  // slug is measured in bytes, the company below in characters.
  if (slug.empty() || slug.size() > 200 || text::trim(slug) != slug || sites::HasControl(slug))
    return fail("ats: invalid board slug");
  if (text::characters(company) > 120 || sites::HasControl(company)) return fail("ats: invalid company name");
  if (source == "workday") {
    // The parsed parts are not needed; only a failure matters, and TRY returns it.
    TRY(sites::ParseWorkdaySlug(slug));
    return {};
  }
  if (source == "solides" || source == "gupy") {
    if (!sites::IsLabel(slug)) return fail("ats: invalid {} career page", source);
    if (source == "gupy" && text::isBlank(company)) return fail("ats: a gupy board needs its career page's name");
    return {};
  }
  // The first character must be a letter or digit: "acme-jobs" passes, "-acme" and "a/b" do not.
  // Being static, the pattern is built once.
  static const Pattern plain("^[A-Za-z0-9][A-Za-z0-9 ._-]*$");
  if (!plain.matches(slug)) return fail("ats: invalid board slug");
  return {};
}

std::optional<jobs::Board> LearnBoard(const jobs::Job& job) {
  const std::string company = text::squash(job.BoardName.empty() ? job.Company : job.BoardName);
  // The European boards of two services have the same form of name, but this program can't read them.
  if (learnable(job.Source) && !job.BoardSlug.empty() && !(job.FromLink && sites::IsEUHosted(job)) &&
      ValidLearnedBoard(job.Source, job.BoardSlug, company))
    return jobs::Board{job.Source, job.BoardSlug, company};
  for (const std::string& link : {job.ApplyURL, job.URL}) {
    const auto address = sites::IsEUHosted(link) ? std::nullopt : sites::ResolveURL(link);
    // A gupy board can come only from the posting's own fields above, not from a link.
    if (address && address->Source != "gupy" && ValidLearnedBoard(address->Source, address->Slug, company))
      return jobs::Board{address->Source, address->Slug, company};
  }
  return std::nullopt;
}

Result<void> BoardReport::Normalize() {
  // Cleaning comes before the check, which refuses outer spaces and compares sources in small
  // letters. The slug keeps its case. On failure the names stay changed, while families and
  // countries are untouched.
  Source = text::lower(text::trim(Source));
  Slug = std::string(text::trim(Slug));
  Company = text::squash(Company);
  TRY(ValidLearnedBoard(Source, Slug, Company));
  Families = keepKnown(Families, 6, judge::IsFamily);
  Countries = keepKnown(Countries, 8, isCountry);
  return {};
}

PicksRequest PicksRequestFor(const profile::Profile& profile) {
  PicksRequest request{.TargetRoles = profile.Preferences.TargetRoles,
                       .Headline = profile.Basics.Headline,
                       .Titles = {},
                       .Skills = profile.Skills,
                       .Countries = judge::ProfileCountries(profile),
                       .Remote = judge::ProfileRemote(profile)};
  for (size_t i = 0; i < std::min<size_t>(2, profile.Experience.size()); ++i)
    request.Titles.push_back(profile.Experience[i].Title);
  return request;
}

void PicksRequest::Normalize() {
  cutList(TargetRoles, 20, 300);
  Headline.resize(text::firstBytes(Headline, 600).size());
  cutList(Titles, 2, 300);
  cutList(Skills, 200, 100);
  Countries = keepKnown(Countries, 60, isCountry);

  std::vector<std::string> searches;
  for (std::string& search : Searches) {
    if (searches.size() == 50) break;
    // A search that is too long is dropped whole, since a shortened slug would no longer be the
    // same slug.
    if (search.empty() || search.size() > 1000 || std::find(searches.begin(), searches.end(), search) != searches.end())
      continue;
    searches.push_back(std::move(search));
  }
  Searches = std::move(searches);

  std::vector<PickLearned> learned;
  std::set<std::string> taken;
  for (PickLearned& entry : Learned) {
    if (learned.size() == 1000) break;
    BoardReport board{entry.Source, entry.Slug, entry.Company, entry.Families, entry.Countries};
    // The key uses the cleaned names, and an invalid entry never reaches the set. Of two entries
    // for one board the first stays, whatever their job counts.
    if (!board.Normalize() || !taken.insert(board.Source + ":" + board.Slug).second) continue;
    learned.push_back({std::move(board.Source), std::move(board.Slug), std::move(board.Company),
                       std::move(board.Families), std::move(board.Countries), std::max<int64_t>(0, entry.Jobs)});
  }
  Learned = std::move(learned);
}

}  // namespace quillon::tasks
