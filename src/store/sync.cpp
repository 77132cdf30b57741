// The candidate's data as a whole, for the user's account.
#include <algorithm>

#include "base/digest.h"
#include "store/files_internal.h"
#include "store/profile_records.h"
#include "store/profile_rows_internal.h"
#include "store/state_keys.h"
#include "store/state_rows_internal.h"
#include "store/store.h"

namespace quillon::store {

namespace {

Result<SyncData> load(Session& session, const std::vector<std::string>& keys) {
  SyncData data;
  data.Sources = TRY(loadLayers(session));
  data.Achievements = TRY(loadAchievements(session));
  for (const std::string& key : keys)
    if (std::string value = TRY(getState(session, key)); !value.empty()) data.State.emplace(key, std::move(value));
  // Compared as times: older rows hold texts of varying width.
  Rows rows =
      TRY(session.query("SELECT updated_at FROM profile_sources UNION ALL SELECT updated_at FROM achievements"));
  while (TRY(rows.next())) data.UpdatedAt = std::max(data.UpdatedAt, rows.time(0));
  return data;
}

// What is named by no row any more was his, too: an earlier version stored it.
Result<void> forgetState(Session& session) {
  std::vector<std::string> his;
  {
    Rows rows = TRY(session.query("SELECT key FROM app_state"));
    while (TRY(rows.next()))
      if (const StateKey* key = FindStateKey(rows.string(0)); !key || key->Of == StateOf::person)
        his.push_back(rows.string(0));
  }
  for (const std::string& key : his) TRY(deleteState(session, key));
  return {};
}

// What was found, judged, written and answered for the one who was here before isn't the next one's: he begins with a
// search of his own. What was sent, or may have been, stays on record.
Result<void> forgetPerson(Session& session) {
  TRY(
      session.run("DELETE FROM jobs WHERE submit_clicked_at IS NULL AND status <> 'applied' "
                  "AND id NOT IN (SELECT job_id FROM applications)"));
  for (const std::string_view table :
       {"tailored", "tailor_drafts", "form_answer_cache", "score_reasons_pending", "job_triage"})
    TRY(session.run(fmt::format("DELETE FROM {}", table)));
  TRY(session.run("DELETE FROM pipeline_runs WHERE finished_at IS NOT NULL"));
  TRY(session.run("DELETE FROM apply_runs WHERE mode = 'dry_run'"));
  for (const std::string_view table :
       {"outreach_drafts", "outreach_jobs", "outreach_events", "linkedin_applied", "linkedin_stats"})
    TRY(session.run(fmt::format("DELETE FROM {}", table)));
  TRY(forgetState(session));
  TRY(forgetFiles(session));
  TRY(setState(session, PersonKey, randomHex(8)));
  TRY(session.run("UPDATE manual_answers SET answer = '', source = '', needs_review = 0, confidence = 0"));
  return {};
}

Result<void> replace(Session& session, const SyncData& data, const std::vector<std::string>& keys) {
  const Time now = Time::now().utc();
  if (data.AnotherPerson) TRY(forgetPerson(session));
  TRY(session.run("DELETE FROM profile_sources"));
  for (const auto& [source, profile] : data.Sources)
    if (auto saved = saveLayer(session, source, profile, now); !saved)
      return fail("restore source {}: {}", source, saved.error());

  TRY(session.run("DELETE FROM achievements"));
  for (profile::Achievement entry : data.Achievements) {
    profile::NormalizeAchievement(entry);
    // The times filled in here stay out of the entry itself: its text must equal the account's.
    const Time created = entry.CreatedAt.isZero() ? now : entry.CreatedAt;
    TRY(saveAchievement(session, entry, created, entry.UpdatedAt.isZero() ? created : entry.UpdatedAt));
  }

  for (const std::string& key : keys) {
    const auto value = data.State.find(key);
    TRY(value == data.State.end() || value->second.empty() ? deleteState(session, key)
                                                           : setState(session, key, value->second));
  }
  return {};
}

}  // namespace

Result<store::SyncData> Store::SyncData(const std::vector<std::string>& keys) {
  Session session(*reading_);
  return load(session, keys);
}

Result<void> Store::RestoreSyncData(const store::SyncData& data, const std::vector<std::string>& keys) {
  TRY(connection_->change([&](Session& session) { return replace(session, data, keys); }));
  if (data.AnotherPerson) removeForgotten(*connection_, folder_);
  return {};
}

Result<bool> Store::ChangeSyncData(
    const std::vector<std::string>& keys,
    const std::function<std::optional<store::SyncData>(const store::SyncData& now)>& change) {
  bool anotherPerson = false;
  const bool done = TRY(connection_->change([&](Session& session) -> Result<bool> {
    const auto changed = change(TRY(load(session, keys)));
    if (!changed) return false;
    anotherPerson = changed->AnotherPerson;
    TRY(replace(session, *changed, keys));
    return true;
  }));
  if (anotherPerson) removeForgotten(*connection_, folder_);
  return done;
}

}  // namespace quillon::store
