// The achievements bank. How entries are merged is the profile's business; here they are kept, and the deleted ones
// remembered.
#include <unordered_map>

#include "store/profile_rows_internal.h"
#include "store/state_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// Holds a JSON list of strings, "id:" or "key:" followed by the value, as DeleteAchievement writes
// them.
constexpr std::string_view deletedKey = "bank.deleted";
constexpr std::string_view lastInterviewKey = "bank.lastInterviewAt";

// The marks of entries that the user deleted.
Result<std::vector<std::string>> loadMarks(Session& session) {
  // No text means that nothing was deleted yet. Unreadable text is an error and not an empty list:
  // the next deletion would otherwise overwrite the marks, and merging would go on without them.
  const std::string text = TRY(getState(session, deletedKey));
  if (text.empty()) return std::vector<std::string>();
  auto marks = json::read<std::vector<std::string>>(text);
  if (!marks) return fail("app_state {}: {}", deletedKey, marks.error());
  return marks;
}

// What an entry says, whenever it was said.
std::string content(profile::Achievement entry) {
  // Both times are cleared, so that two entries that differ only in them give the same JSON.
  entry.CreatedAt = entry.UpdatedAt = Time();
  return json::write(entry);
}

}  // namespace

Result<std::vector<profile::Achievement>> Store::Achievements() {
  Session session(*reading_);
  return loadAchievements(session);
}

Result<profile::Achievement> Store::Achievement(std::string_view id) {
  Session session(*reading_);
  Rows rows = TRY(session.query("SELECT json FROM achievements WHERE id = ?", id));
  if (!TRY(rows.next())) return fail(ErrNoBankEntry);
  return readEntry(id, rows.text(0));
}

Result<std::vector<profile::Achievement>> Store::MergeAchievements(const std::vector<profile::Achievement>& entries,
                                                                   const Time& at) {
  const Time now = at.utc();
  return connection_->change([&](Session& session) -> Result<std::vector<profile::Achievement>> {
    const auto bank = TRY(loadAchievements(session));
    const auto marks = TRY(loadMarks(session));
    std::unordered_map<std::string, std::string> stored;
    // What the bank said before the merge, by id. The loop below needs it to tell new and changed
    // entries from untouched ones.
    for (const auto& entry : bank) stored.emplace(entry.ID, content(entry));

    auto merged = profile::MergeAchievements(bank, entries, marks);
    for (auto& entry : merged) {
      const auto before = stored.find(entry.ID);
      // An unchanged entry isn't written, so merging the same entries again leaves its UpdatedAt
      // alone.
      if (before != stored.end() && before->second == content(entry)) continue;
      // A new entry gets the time of this merge even if it brought a CreatedAt of its own; a
      // stored one keeps its time unless that is zero.
      if (before == stored.end() || entry.CreatedAt.isZero()) entry.CreatedAt = now;
      entry.UpdatedAt = now;
      TRY(saveAchievement(session, entry, entry.CreatedAt, now));
    }

    std::vector<profile::Achievement> answers;
    // One answer for each given entry, in the same order, with an empty one where the merged bank
    // has no match. The copy is normalized before the search, and the answers carry the times set
    // above.
    for (profile::Achievement entry : entries) {
      profile::NormalizeAchievement(entry);
      const int found = profile::FindAchievement(merged, entry);
      answers.push_back(found < 0 ? profile::Achievement() : merged[size_t(found)]);
    }
    return answers;
  });
}

Result<void> Store::DeleteAchievement(std::string_view given) {
  const std::string_view id = text::trim(given);
  return connection_->change([&](Session& session) -> Result<void> {
    profile::Achievement entry;
    {
      // The block ends this query before the same session deletes from the table. The entry is
      // read first because its key is computed from what it says.
      Rows rows = TRY(session.query("SELECT json FROM achievements WHERE id = ?", id));
      if (!TRY(rows.next())) return fail(ErrNoBankEntry);
      entry = TRY(readEntry(id, rows.text(0)));
    }
    auto marks = TRY(loadMarks(session));
    // Two marks, because the id alone wouldn't recognize the same entry if it came back under
    // another one. Marks already in the list aren't repeated.
    for (std::string mark : {"id:" + entry.ID, "key:" + profile::AchievementKey(entry)})
      if (std::ranges::find(marks, mark) == marks.end()) marks.push_back(std::move(mark));
    TRY(session.run("DELETE FROM achievements WHERE id = ?", id));
    return setState(session, deletedKey, json::write(marks));
  });
}

Result<void> Store::SetLastInterview(const Time& time) {
  // Fractions of a second are dropped, so LastInterview may return a slightly different time than
  // was given here.
  return Set(lastInterviewKey, Time::fromUnix(time.unixSeconds()).rfc3339());
}

Result<Time> Store::LastInterview() {
  const std::string text = TRY(Get(lastInterviewKey));
  // A zero time means that no interview was recorded; text that can't be parsed is an error.
  if (text.empty()) return Time();
  const auto time = Time::parse(text);
  if (!time) return fail("app_state {}: {} is no time", lastInterviewKey, text::quoted(text));
  return *time;
}

}  // namespace quillon::store
