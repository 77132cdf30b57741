// The postings: storing, reading, and finding the same opening again.
#include "judge/normalise.h"
#include "store/apply_runs_internal.h"
#include "store/jobs_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// A clean dry run that counts; used inside the query below.
#define CLEAN_DRY_RUN                                                                                                \
  "FROM apply_runs r LEFT JOIN apply_run_meta m ON m.run_id = r.id WHERE r.job_id = jobs.id AND r.mode = 'dry_run' " \
  "AND r.error = '' AND " EMPTY_LIST("r.unfilled") " AND m.review_invalidated_at IS NULL"

constexpr std::string_view oneJob = R"(
SELECT json, status, score, dealbreaker, reasons, concerns, filtered_reason, skip_reason, fail_reason,
  first_seen_at, updated_at, submit_clicked_at,
  (SELECT created_at FROM tailored WHERE job_id = jobs.id),
  (SELECT mode FROM apply_runs WHERE job_id = jobs.id AND error <> 'cancelled' ORDER BY id DESC LIMIT 1),
  (SELECT error = '' AND )" EMPTY_LIST("unfilled") R"( FROM apply_runs
    WHERE job_id = jobs.id AND error <> 'cancelled' ORDER BY id DESC LIMIT 1),
  (SELECT r.finished_at )" CLEAN_DRY_RUN R"( ORDER BY r.id DESC LIMIT 1),
  (SELECT m.adapter_id <> '' AND m.adapter_version <> '' AND m.adapter_digest <> '' AND m.adapter_variant <> ''
    AND m.adapter_policy <> '' )" CLEAN_DRY_RUN R"( ORDER BY r.id DESC LIMIT 1),
  CASE WHEN status = 'failed' THEN (SELECT error_kind FROM apply_runs
    WHERE job_id = jobs.id AND mode = 'submit' AND error = fail_reason ORDER BY id DESC LIMIT 1) END
FROM jobs WHERE id = ?)";
#undef CLEAN_DRY_RUN

}  // namespace

Result<void> oneRow(const Result<int64_t>& changed) {
  if (!changed) return fail(changed.error());
  return *changed ? Result<void>() : fail(ErrNotFound);
}

Result<JobRecord> loadJob(Session& session, std::string_view id) {
  Rows row = TRY(session.query(oneJob, id));
  if (!TRY(row.next())) return fail("job {}: {}", id, ErrNotFound);
  JobRecord job;
  if (auto read = json::readOver(job.Job, row.text(0)); !read) return fail("job {}: {}", id, read.error());
  job.Status = row.text(1);
  if (!row.isNull(2)) job.Score = row.integer(2);
  job.Dealbreaker = row.flag(3);
  job.Reasons = row.texts(4);
  job.Concerns = row.texts(5);
  job.FilteredReason = row.text(6);
  job.SkipReason = row.text(7);
  job.FailReason = row.text(8);
  job.FirstSeenAt = row.time(9);
  job.UpdatedAt = row.time(10);
  if (!row.text(11).empty()) job.SubmitClickedAt = row.time(11);
  job.HasTailored = !row.isNull(12);
  job.TailoredAt = row.time(12);
  job.LastApplyMode = row.text(13);
  job.LastApplyOK = row.flag(14);
  job.DryRunOKAt = row.time(15);
  job.DryRunPinned = row.flag(16);
  if (job.Status == StatusFailed) job.FailKind = errorKind(row, 17, job.FailReason);
  return job;
}

Result<JobRecord> Store::Job(std::string_view id) {
  Session session(*reading_);
  return loadJob(session, id);
}

Result<std::vector<std::string>> Store::UpsertJobs(const std::vector<jobs::Job>& postings, const Time& now) {
  // Everything that needs no database is done before it is held.
  struct Row {
    std::string json, key;
  };
  std::vector<Row> rows;
  rows.reserve(postings.size());
  for (const jobs::Job& posting : postings) rows.push_back({json::write(posting), judge::DedupeKey(posting)});

  return connection_->change([&](Session& session) -> Result<std::vector<std::string>> {
    std::vector<std::string> fresh;
    for (size_t i = 0; i < postings.size(); ++i) {
      const jobs::Job& posting = postings[i];
      const auto& [json, key] = rows[i];
      if (TRY(session.run(R"(
INSERT INTO jobs (id, json, posted_at, first_seen_at, updated_at, dedupe_key) VALUES (?1, ?2, ?3, ?4, ?4, ?5)
ON CONFLICT (id) DO NOTHING)",
                          posting.ID, json, posting.PostedAt, now, key))) {
        fresh.push_back(posting.ID);
        continue;
      }
      // A placeholder replaces only a placeholder.
      if (posting.DetailsPending && TRY(session.number(R"(
SELECT CASE WHEN json_valid(json) THEN NOT COALESCE(json_extract(json, '$.detailsPending'), 0) END
FROM jobs WHERE id = ?)",
                                                       posting.ID)))
        TRY(session.run("UPDATE jobs SET updated_at = ? WHERE id = ?", now, posting.ID));
      else
        TRY(session.run("UPDATE jobs SET json = ?, posted_at = ?, dedupe_key = ?, updated_at = ? WHERE id = ?", json,
                        posting.PostedAt, key, now, posting.ID));
    }
    return fresh;
  });
}

Result<void> Store::SaveJobDetails(const jobs::Job& posting, const Time& now) {
  const std::string json = json::write(posting), key = judge::DedupeKey(posting);
  Session session(*connection_);
  return oneRow(session.run("UPDATE jobs SET json = ?, posted_at = ?, dedupe_key = ?, updated_at = ? WHERE id = ?",
                            json, posting.PostedAt, key, now, posting.ID));
}

Result<std::set<std::string, std::less<>>> Store::KnownJobIDs(const std::vector<std::string>& ids) {
  std::set<std::string, std::less<>> known;
  Session session(*connection_);
  for (const std::string& id : ids)
    if (TRY(session.number("SELECT COUNT(*) FROM jobs WHERE id = ?", id))) known.insert(id);
  return known;
}

Result<std::map<std::string, std::vector<std::string>, std::less<>>> Store::JobIDsByDedupeKey(
    const std::vector<std::string>& keys) {
  std::map<std::string, std::vector<std::string>, std::less<>> groups;
  Session session(*reading_);
  for (const std::string& key : keys) {
    if (groups.contains(key)) continue;
    auto ids = TRY(session.list<std::string>([](const Rows& row) { return row.string(0); }, R"(
SELECT id FROM jobs WHERE dedupe_key = ? AND (submit_clicked_at IS NOT NULL
  OR COALESCE(set_aside_kind(status, filtered_reason, skip_reason), '') NOT IN ('closed', 'stale')) ORDER BY id)",
                                             key));
    if (!ids.empty()) groups.emplace(key, std::move(ids));
  }
  return groups;
}

Result<void> backfillDedupeKeys(Connection& connection) {
  std::vector<std::pair<std::string, std::string>> keys;
  {
    Session session(connection);
    Rows rows = TRY(session.query("SELECT id, json FROM jobs WHERE dedupe_key = ''"));
    while (TRY(rows.next()))
      if (auto posting = json::read<jobs::Job>(rows.text(1)))
        keys.emplace_back(rows.text(0), judge::DedupeKey(*posting));
  }
  if (keys.empty()) return {};
  return connection.change([&](Session& session) -> Result<void> {
    for (const auto& [id, key] : keys) TRY(session.run("UPDATE jobs SET dedupe_key = ? WHERE id = ?", key, id));
    return {};
  });
}

}  // namespace quillon::store
