// The postings: storing, reading, and finding the same opening again.
#include "judge/normalise.h"
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
Result<JobRecord> Store::Job(std::string_view id) {
  Session session(*reading_);
  return loadJob(session, id);
}

// Answers the ids that were not stored before, in the order of the postings. An id that occurs
// twice in one call is inserted by its first posting and updated by the second. Stored JSON that
// is damaged makes the CASE below yield NULL, which doesn't protect it, so even a placeholder
// overwrites it.
Result<std::vector<std::string>> Store::UpsertJobs(const std::vector<jobs::Job>& postings, const Time& now) {
  // Everything that needs no database is done before it is held.
  struct Row {
    std::string json, key;
  };
  // Runs parallel to postings: rows[i] belongs to postings[i].
  std::vector<Row> rows;
  rows.reserve(postings.size());
  for (const jobs::Job& posting : postings) rows.push_back({json::write(posting), judge::DedupeKey(posting)});

  return connection_->change([&](Session& session) -> Result<std::vector<std::string>> {
    std::vector<std::string> fresh;
    for (size_t i = 0; i < postings.size(); ++i) {
      const jobs::Job& posting = postings[i];
      const auto& [json, key] = rows[i];
      // On a conflict nothing is inserted and the count is 0, which leads on to the updates below.
      // These leave first_seen_at, status and score alone.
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

// Unlike UpsertJobs it overwrites the posting without asking about placeholders, and a job that
// isn't stored is ErrNotFound instead of being inserted.
Result<void> Store::SaveJobDetails(const jobs::Job& posting, const Time& now) {
  const std::string json = json::write(posting), key = judge::DedupeKey(posting);
  Session session(*connection_);
  return oneRow(session.run("UPDATE jobs SET json = ?, posted_at = ?, dedupe_key = ?, updated_at = ? WHERE id = ?",
                            json, posting.PostedAt, key, now, posting.ID));
}

// Asks once per id, so a long list never becomes a long statement. Repeated ids fall together in
// the set.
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
    // A key given twice is looked up once, provided that it had jobs; a key without any gets no
    // entry in the answer.
    if (groups.contains(key)) continue;
    // Closed and stale postings don't count as the same opening unless their submit button was
    // clicked. COALESCE is needed because NULL NOT IN (...) is NULL, which would drop the jobs
    // that have no set-aside kind.
    auto ids = TRY(session.list<std::string>([](const Rows& row) { return row.string(0); }, R"(
SELECT id FROM jobs WHERE dedupe_key = ? AND (submit_clicked_at IS NOT NULL
  OR COALESCE(set_aside_kind(status, filtered_reason, skip_reason), '') NOT IN ('closed', 'stale')) ORDER BY id)",
                                             key));
    if (!ids.empty()) groups.emplace(key, std::move(ids));
  }
  return groups;
}

}  // namespace quillon::store
