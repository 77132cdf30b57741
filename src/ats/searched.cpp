/*
 * Lists a board through the given reader and fills gaps by searching. If the reader reports that
 * its list is incomplete, listSearched runs the same reader again for each cleaned query and adds
 * jobs not yet seen. Failed searches don't cost the jobs already found; they are reported in the
 * coverage.
 */
#include "ats/readers_internal.h"
#include "base/text.h"

namespace quillon::ats {
namespace {

constexpr size_t mostQueries = 3;
constexpr int64_t jobsOfSearch = 60;

std::vector<std::string> cleanQueries(const std::vector<std::string>& queries) {
  std::vector<std::string> clean;
  std::set<std::string> seen;
  for (const auto& query : queries) {
    std::string tidy = text::squash(query);
    // Compared in small letters, so "Go Developer" and "go  developer" count once.
    if (!tidy.empty() && clean.size() < mostQueries && seen.insert(text::lower(tidy)).second)
      clean.push_back(std::move(tidy));
  }
  return clean;
}

}  // namespace

Result<Jobs> listSearched(Core& core, const Context& context, const jobs::Board& board, const Listing& listing,
                          Reader reader) {
  const auto queries = cleanQueries(listing.Queries);
  if (queries.empty() || !text::isBlank(listing.SearchText)) return reader(core, context, board, listing);
  ListCoverage own;
  Listing whole = listing;
  // The decision below needs the coverage, even when the caller didn't ask for it.
  if (!whole.Coverage) whole.Coverage = &own;
  ListCoverage& coverage = *whole.Coverage;
  Jobs jobs = TRY(reader(core, context, board, whole));
  if (!coverage.Known || coverage.Complete) return jobs;

  std::unordered_set<std::string> seen;
  for (const auto& job : jobs) seen.insert(job.ID);
  std::vector<Error> failures;
  for (const auto& query : queries) {
    // A fresh Listing without Coverage, so that a search can't overwrite the numbers of the whole
    // list.
    Listing search;
    search.SearchText = query;
    search.Limit = jobsOfSearch;
    auto found = reader(core, context, board, search);
    if (!found) {
      failures.push_back(errorf("search {}: {}", text::quoted(query), found.error()));
      // Once the context has ended, further searches would fail as well.
      if (context.ended()) break;
      continue;
    }
    ++coverage.Searches;
    for (auto& job : *found)
      if (seen.insert(job.ID).second) jobs.push_back(std::move(job));
  }
  if (auto failed = joined(std::move(failures)); !failed) coverage.SearchErr = failed.error();
  return jobs;
}

}  // namespace quillon::ats
