// The lists that screens show and the pipeline works through.
#include <algorithm>

#include "store/jobs_internal.h"
#include "store/set_aside_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

constexpr std::string_view kindOrder[] = {"location",  "role",    "work_mode", "seniority",   "language",
                                          "residence", "company", "stale",     "talent_pool", "closed",
                                          "ai",        "skipped", "other"};

void addCondition(std::string& conditions, std::string_view condition) {
  conditions += conditions.empty() ? " WHERE " : " AND ";
  conditions += condition;
}

constexpr int64_t few = 1000;  // rows are found again by their places

// What the rows say: their number, what kinds they are of and, when they are few, where they stand.
Result<LookedAt> look(const JobFilter& filter, Result<Rows> query) {
  LookedAt found;
  std::vector<int64_t> places;
  Rows rows = TRY(std::move(query));
  while (TRY(rows.next())) {
    const std::string_view kind =
        filter.View == ViewSetAside || !filter.Kind.empty() ? asideKind(rows.text(1), rows.text(2), rows.text(3)) : "";
    if (filter.View == ViewSetAside) {
      auto counted = std::ranges::find(found.Kinds, kind, &KindCount::Kind);
      if (counted == found.Kinds.end()) counted = found.Kinds.insert(counted, {std::string(kind), 0});
      ++counted->Count;
    }
    if (!filter.Kind.empty() && filter.Kind != kind) continue;
    if (++found.Total <= few) places.push_back(rows.integer(0));
  }
  std::ranges::sort(found.Kinds, [](const KindCount& a, const KindCount& b) {
    return a.Count != b.Count ? a.Count > b.Count
                              : std::ranges::find(kindOrder, a.Kind) < std::ranges::find(kindOrder, b.Kind);
  });
  if (found.Total <= few) found.Places = json::write(places);
  return found;
}

}  // namespace

Result<JobList> Store::ListJobs(const JobFilter& filter) {
  // Parameters keep their numbers, used or not: ?1 statuses, ?2 least score, ?3 search, ?4 kind.
  std::string where;
  const std::vector<std::string_view> view = ViewStatuses(filter.View);
  std::vector<std::string> statuses = filter.Statuses;
  if (statuses.empty()) statuses.assign(view.begin(), view.end());
  if (!view.empty())
    std::erase_if(statuses, [&](const std::string& status) { return std::ranges::find(view, status) == view.end(); });
  if (!view.empty() || !filter.Statuses.empty()) addCondition(where, "status IN (SELECT value FROM json_each(?1))");
  if (filter.MinScore > 0) addCondition(where, "score >= ?2");
  const std::string_view words = text::trim(filter.Search);
  if (!words.empty()) addCondition(where, "has_words(?3, title, company, location)");
  const std::string list = json::write(statuses);

  JobList page;
  Session session(*reading_);
  // Texts and reasons are looked at row by row, once for all that is asked of them, and not again for the next page.
  const bool looks = !words.empty() || !filter.Kind.empty() || filter.View == ViewSetAside;
  if (looks) {
    const int64_t version = TRY(session.number("PRAGMA data_version"));
    std::string question = fmt::format("{}\n{}\n{}\n{}\n{}\n{}", filter.View == ViewSetAside, where, list,
                                       filter.MinScore, words, filter.Kind);
    if (looked_->Version != version || looked_->Question != question) {
      LookedAt found = TRY(
          look(filter,
               session.query(
                   fmt::format("SELECT rowid, status, filtered_reason, skip_reason FROM job_list NOT INDEXED{}", where),
                   list, filter.MinScore, words)));
      found.Version = version;
      found.Question = std::move(question);
      *looked_ = std::move(found);
    }
    page.Total = looked_->Total;
    page.Kinds = looked_->Kinds;
  } else {
    page.Total = TRY(session.number(fmt::format("SELECT COUNT(*) FROM job_list{}", where), list, filter.MinScore));
  }

  const int64_t limit = filter.Limit < 1 ? -1 : filter.Limit, offset = std::max<int64_t>(filter.Offset, 0);
  const bool byScore = filter.Sort == "score";
  const std::string_view order = byScore ? bestFirst : newestFirst;
  if (looks && page.Total <= few) {
    page.Jobs = TRY(loadJobs(
        session,
        fmt::format("SELECT id FROM job_list WHERE rowid IN (SELECT value FROM json_each(?1)) {} LIMIT ?2 OFFSET ?3",
                    order),
        looked_->Places, limit, offset));
    return page;
  }
  const bool judged = !filter.Kind.empty() && filter.Kind != "skipped";  // by its reason; skipping has a status
  if (judged)
    addCondition(where, "status = 'filtered' AND set_aside_kind(status, filtered_reason, skip_reason) = ?4");
  else if (!filter.Kind.empty())
    addCondition(where, "status = 'skipped'");
  // The best of each status stand at the beginning of its part of the index. Conditions on what the index lacks look up
  // row after row: that pays when many rows meet them and the page is soon full; else reading the whole narrow table is
  // quicker.
  const bool covered = words.empty() && !judged;
  const bool soonFull = byScore && !statuses.empty() && limit > 0 && page.Total / 8 - limit > offset;
  page.Jobs = TRY(loadJobs(session,
                           fmt::format("SELECT id FROM job_list {}{} {} LIMIT ?5 OFFSET ?6",
                                       covered || soonFull ? "INDEXED BY job_list_best" : "NOT INDEXED", where, order),
                           list, filter.MinScore, words, filter.Kind, limit, offset));
  return page;
}

Result<std::vector<JobRecord>> Store::JobsWithStatus(std::string_view status) {
  Session session(*reading_);
  return loadJobs(session, fmt::format("SELECT id FROM job_list WHERE status = ? {}", bestFirst), status);
}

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
  for (std::string_view status : JobStatuses) counts.emplace(status, 0);
  Session session(*reading_);
  Rows rows = TRY(session.query("SELECT status, COUNT(*) FROM jobs GROUP BY status"));
  while (TRY(rows.next())) counts[rows.string(0)] = rows.integer(1);
  return counts;
}

}  // namespace quillon::store
