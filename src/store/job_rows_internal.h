#pragma once
// Reading job rows, for all parts of the database that answer jobs, and changing single rows.
#include <string>
#include <string_view>
#include <vector>

#include "store/connection_internal.h"
#include "store/job_records.h"

namespace quillon::store {

// Gives rows that were written without the key of their opening one.
Result<void> backfillDedupeKeys(Connection& connection);

// One job by its id; an error that wraps ErrNotFound when there is none.
Result<JobRecord> loadJob(Session& session, std::string_view id);

// The jobs that a query names by their ids, in its order. Choosing and ordering is done in job_list; the wide rows are
// read only for what was chosen.
template <class... Parameters>
Result<std::vector<JobRecord>> loadJobs(Session& session, std::string_view ids, const Parameters&... parameters) {
  std::vector<JobRecord> jobs;
  Rows rows = TRY(session.query(ids, parameters...));
  while (TRY(rows.next())) jobs.push_back(TRY(loadJob(session, rows.text(0))));
  return jobs;
}

// The orders of job_list. Jobs without a score come last.
inline constexpr std::string_view bestFirst =
    "ORDER BY score DESC, relevance DESC, posted_at DESC, first_seen_at DESC, id";
inline constexpr std::string_view newestFirst = "ORDER BY posted_at DESC, first_seen_at DESC, id";

// Notes the click on the employer's button, or takes the note away.
Result<void> setClicked(Session& session, std::string_view jobID, const std::optional<Time>& at);
// The job is applied to, and nothing about its click is open any more. ErrNotFound.
Result<void> setApplied(Session& session, std::string_view jobID);

// For a statement that must change a row: ErrNotFound when it didn't.
Result<void> oneRow(const Result<int64_t>& changed);

}  // namespace quillon::store
