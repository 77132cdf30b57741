// What the LinkedIn features keep beside their notes to people (outreach.cpp).
#include "store/connection_internal.h"
#include "store/linkedin_records.h"
#include "store/store.h"
#include "store/via_internal.h"

namespace quillon::store {
namespace {

// Saving and loading both go through this one key, so the suggestions are kept as a single record
// and not as rows per set.
constexpr std::string_view suggestionsKey = "linkedin.suggestions";

// A null column stays absent instead of turning into 0, so a number that could not be read differs
// from a real zero.
std::optional<int64_t> figure(const Rows& row, int column) {
  return row.isNull(column) ? std::nullopt : std::optional(row.integer(column));
}

// Nothing to suggest is an empty list, in what is stored and in what was.
LinkedInSuggestions withLists(LinkedInSuggestions suggestions) {
  // Without this a list that was never filled would stay absent instead of empty.
  suggestions.SkillsToAdd.makePresent();
  suggestions.ExperienceEdits.makePresent();
  suggestions.Notes.makePresent();
  return suggestions;
}

}  // namespace

Result<void> Store::SaveLinkedInSuggestions(const store::LinkedInSuggestions& suggestions) {
  return SetJSON(suggestionsKey, withLists(suggestions));
}

// The lists are made present again after loading, because a stored record may lack them. Nothing
// stored under the key gives nullopt, not an empty record.
Result<std::optional<store::LinkedInSuggestions>> Store::LinkedInSuggestions() {
  store::LinkedInSuggestions suggestions;
  if (!TRY(GetJSON(suggestionsKey, suggestions))) return std::nullopt;
  return withLists(std::move(suggestions));
}

// The first mark wins: when the insert conflicts with a stored row, that row keeps its via and
// time, and the call still succeeds.
Result<void> Store::SetSuggestionApplied(std::string_view set, std::string_view key, std::string_view via,
                                         const Time& now) {
  // Checked before the session is opened, so a wrong via writes nothing.
  TRY(checkVia(via));
  Session session(*connection_);
  TRY(session.run(
      "INSERT INTO linkedin_applied (suggestion_set, key, via, applied_at) VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING",
      set, key, via, now));
  return {};
}

// Removing a mark that isn't there is no error; the number of deleted rows isn't looked at.
Result<void> Store::ClearSuggestionApplied(std::string_view set, std::string_view key) {
  Session session(*connection_);
  TRY(session.run("DELETE FROM linkedin_applied WHERE suggestion_set = ? AND key = ?", set, key));
  return {};
}

// Oldest mark first; the key decides between equal times, so the order stays the same from call to
// call.
Result<std::vector<AppliedSuggestion>> Store::AppliedSuggestions(std::string_view set) {
  Session session(*reading_);
  return session.list<AppliedSuggestion>(
      [](const Rows& row) {
        return AppliedSuggestion{row.string(0), row.string(1), row.time(2)};
      },
      "SELECT key, via, applied_at FROM linkedin_applied WHERE suggestion_set = ? ORDER BY applied_at, key", set);
}

// A later capture replaces all four values of the job's row, also with empty texts; nothing of the
// earlier poster is kept.
Result<void> Store::SaveJobPoster(std::string_view jobID, const store::JobPoster& poster) {
  Session session(*connection_);
  TRY(session.run(R"(
INSERT INTO job_posters (job_id, name, headline, profile_url, captured_at) VALUES (?, ?, ?, ?, ?)
ON CONFLICT (job_id) DO UPDATE SET name = excluded.name, headline = excluded.headline, profile_url = excluded.profile_url,
  captured_at = excluded.captured_at)",
                  jobID, poster.Name, poster.Headline, poster.ProfileURL, poster.CapturedAt));
  return {};
}

Result<std::optional<store::JobPoster>> Store::JobPoster(std::string_view jobID) {
  Session session(*reading_);
  Rows rows =
      TRY(session.query("SELECT name, headline, profile_url, captured_at FROM job_posters WHERE job_id = ?", jobID));
  if (!TRY(rows.next())) return std::nullopt;
  return store::JobPoster{rows.string(0), rows.string(1), rows.string(2), rows.time(3)};
}

Result<void> Store::AddStatsSnapshot(const StatsSnapshot& s) {
  Session session(*connection_);
  TRY(session.run(R"(
INSERT INTO linkedin_stats (taken_at, profile_views, search_appearances, post_impressions, connections, followers)
VALUES (?, ?, ?, ?, ?, ?))",
                  s.TakenAt, s.ProfileViews, s.SearchAppearances, s.PostImpressions, s.Connections, s.Followers));
  return {};
}

// A snapshot taken exactly at `since` is included, and the oldest comes first.
Result<std::vector<StatsSnapshot>> Store::StatsSnapshots(const Time& since) {
  Session session(*reading_);
  return session.list<StatsSnapshot>(
      [](const Rows& row) {
        // The columns are read by position, so this order, the SELECT below and the fields of
        // StatsSnapshot must change together.
        return StatsSnapshot{row.time(0),    figure(row, 1), figure(row, 2),
                             figure(row, 3), figure(row, 4), figure(row, 5)};
      },
      R"(
SELECT taken_at, profile_views, search_appearances, post_impressions, connections, followers FROM linkedin_stats
WHERE taken_at >= ? ORDER BY taken_at)",
      since);
}

Result<Time> Store::LastStatsAt() {
  Session session(*reading_);
  // MAX gives one row even for an empty table, with null in it. So without snapshots the answer
  // comes from reading that null as a time; Time() is for a query without a row.
  Rows rows = TRY(session.query("SELECT MAX(taken_at) FROM linkedin_stats"));
  return TRY(rows.next()) ? rows.time(0) : Time();
}

}  // namespace quillon::store
