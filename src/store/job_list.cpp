// The lists that screens show and the pipeline works through.
#include <algorithm>

#include "store/job_rows_internal.h"
#include "store/looked_at_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// The first condition brings the WHERE and later ones an AND, so conditions can be left out
// freely.
void addCondition(std::string& conditions, std::string_view condition) {
  conditions += conditions.empty() ? " WHERE " : " AND ";
  conditions += condition;
}

}  // namespace

// The view and the statuses narrow each other, and Total counts what matches before limit and
// offset cut out the page. Searches, kinds and the counts of kinds go through looked_; other lists
// are counted and read by SQL alone.
Result<JobList> Store::ListJobs(const JobFilter& filter) {
  const std::vector<std::string_view> view = ViewStatuses(filter.View);
  std::vector<std::string> statuses = filter.Statuses;
  if (statuses.empty()) statuses.assign(view.begin(), view.end());
  // A status outside of the view is dropped: asking for applied jobs among the matches leaves no
  // status, and so no jobs.
  if (!view.empty())
    std::erase_if(statuses, [&](const std::string& status) { return std::ranges::find(view, status) == view.end(); });
  // An empty list of statuses can mean no restriction or that nothing is left. Only the first may
  // drop the condition.
  const bool anyStatus = view.empty() && filter.Statuses.empty();
  const std::string_view words = text::trim(filter.Search);

  JobList page;
  Session session(*reading_);
  // Parameters keep their numbers, used or not: ?1 statuses, ?2 least score, ?3 places.
  const std::string list = json::write(statuses);
  std::string where;
  if (!anyStatus) addCondition(where, "status IN (SELECT value FROM json_each(?1))");
  if (filter.MinScore > 0) addCondition(where, "score >= ?2");

  const bool byScore = filter.Sort == "score";
  const std::string_view order = byScore ? bestFirst : newestFirst;
  // SQLite takes a limit of -1 as none, so a Limit of 0 gives the whole list.
  const int64_t limit = filter.Limit < 1 ? -1 : filter.Limit, offset = std::max<int64_t>(filter.Offset, 0);
  std::string_view places;
  if (!words.empty() || !filter.Kind.empty() || filter.View == ViewSetAside) {
    const LookedAt::Answer& found =
        *TRY(looked_->ask(session, {.Statuses = anyStatus ? std::nullopt : std::optional(statuses),
                                    .MinScore = filter.MinScore,
                                    .Search = std::string(words),
                                    .Kind = filter.Kind,
                                    .CountsKinds = filter.View == ViewSetAside}));
    page.Total = found.Total;
    page.Kinds = found.Kinds;
    // These places already meet the filter given to ask, so the query only sorts and cuts them.
    if (!found.FewPlaces.empty()) {
      page.Jobs = TRY(loadJobs(
          session,
          fmt::format("SELECT id FROM job_list WHERE rowid IN (SELECT value FROM json_each(?1)) {} LIMIT ?2 OFFSET ?3",
                      order),
          found.FewPlaces, limit, offset));
      return page;
    }
    places = found.Places;
    // Where ask was needed just to count the kinds, the status and score conditions already pick
    // the right jobs.
    if (!words.empty() || !filter.Kind.empty()) addCondition(where, "stands_in(?3, rowid)");
  } else {
    // Uses the same conditions as the page below, so the two agree.
    page.Total = TRY(session.number(fmt::format("SELECT COUNT(*) FROM job_list{}", where), list, filter.MinScore));
  }
  // The best of each status stand at the beginning of its part of the index; for other orders it is the smallest thing
  // to read.
  page.Jobs = TRY(loadJobs(
      session, fmt::format("SELECT id FROM job_list INDEXED BY job_list_best{} {} LIMIT ?4 OFFSET ?5", where, order),
      list, filter.MinScore, places, limit, offset));
  return page;
}

Result<std::vector<JobRecord>> Store::JobsWithStatus(std::string_view status) {
  Session session(*reading_);
  return loadJobs(session, fmt::format("SELECT id FROM job_list WHERE status = ? {}", bestFirst), status);
}

// Jobs that have documents or a dealbreaker are left out. Equal scores go by the newest posting,
// then by id, so the limit cuts at a definite place.
Result<std::vector<JobRecord>> Store::ToTailor(int64_t minimumScore, int64_t limit) {
  Session session(*connection_);
  return loadJobs(session, R"(
SELECT id FROM job_list l WHERE status = 'scored' AND score >= ?
  AND NOT EXISTS (SELECT 1 FROM tailored WHERE job_id = l.id) AND NOT (SELECT dealbreaker FROM jobs WHERE id = l.id)
ORDER BY score DESC, posted_at DESC, id LIMIT ?)",
                  minimumScore, limit);
}

Result<std::map<JobStatus, int64_t>> Store::CountByStatus() {
  std::map<JobStatus, int64_t> counts;
  // GROUP BY gives no row for a status without jobs; starting at 0 keeps it in the answer.
  for (std::string_view status : JobStatuses) counts.emplace(status, 0);
  Session session(*reading_);
  Rows rows = TRY(session.query("SELECT status, COUNT(*) FROM jobs GROUP BY status"));
  while (TRY(rows.next())) counts[rows.string(0)] = rows.integer(1);
  return counts;
}

}  // namespace quillon::store
