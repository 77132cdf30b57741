/*
 * Reads the user's numbers and his network pages behind his window and stores what they show. A
 * refresh goes through Reads, then keep adds a snapshot and answers with the stored history. The
 * daily refresh passes isDue first, which claims the attempt in the store. Both reads remember the
 * person beforehand and check him again before they store a result.
 */
#include "assist/numbers.h"

#include <set>

#include "assist/outreach.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "linkedin/people.h"

namespace quillon::assist {
namespace {

constexpr std::string_view attemptKey = "linkedin.stats.autoAttempt";
constexpr Duration day = 24h;

Time yearAgo(const Time& now) {
  const Time::Civil date = now.local().civil();
  return Time::fromLocal(date.year - 1, date.month, date.day, date.hour, date.minute, date.second);
}

}  // namespace

// The history covers one calendar year, but LastAt is asked for separately, so it is set even when
// the newest snapshot is older than that.
Result<LinkedInStats> Numbers::GetLinkedInStats() {
  LinkedInStats stats;
  stats.Snapshots = TRY(outside_.Store.StatsSnapshots(yearAgo(outside_.now())));
  if (const Time last = TRY(outside_.Store.LastStatsAt()); !last.isZero()) stats.LastAt = last;
  return stats;
}

// The snapshot is added before the history is loaded, so the answer already contains it.
Result<LinkedInStats> Numbers::keep(const linkedin::StatsReport& report, std::string note) {
  const linkedin::Stats& found = report.Stats;
  TRY(outside_.Store.AddStatsSnapshot({outside_.now(), found.ProfileViews, found.SearchAppearances,
                                       found.PostImpressions, found.Connections, found.Followers}));
  LinkedInStats stats = TRY(GetLinkedInStats());
  stats.Missing = report.Missing;
  stats.Note = std::move(note);
  return stats;
}

Result<LinkedInStats> Numbers::RefreshLinkedInStats() {
  const int64_t person = *outside_.Person;
  linkedin::StatsResult found;
  const auto read = reads_.Behind([&](const Context& context, linkedin::Assistant& assistant) -> Result<void> {
    found = assistant.Stats(context);
    if (!found.Err) return {};
    // After a warning nothing counts but the warning.
    if (found.Err->as<linkedin::BlockedError>()) found.Report = {};
    return fail(*found.Err);
  });
  // Saved before the person is checked and before an error returns, so a failed read leaves its
  // diagnostic too.
  if (found.Diagnostic) signIns_.SaveDiagnostic(*found.Diagnostic);
  TRY(outside_.CheckPerson(person));
  // Numbers found before a read stopped are kept, with its error as the note. After a BlockedError
  // the report was emptied above, so that error goes to the caller.
  if (found.Report.Stats != linkedin::Stats()) return keep(found.Report, read ? std::string() : read.error().text());
  if (read || read.error().is(linkedin::ErrNoNumbers))
    return i18n::Errorf(
        "couldn't find your numbers on LinkedIn's analytics page; LinkedIn may have changed it. A diagnostic was "
        "saved: use “Copy diagnostics” and send it to us",
        "não encontramos seus números na página de análises do LinkedIn; o LinkedIn pode ter mudado a página. Um "
        "diagnóstico foi salvo: use “Copiar diagnóstico” e envie para nós");
  return fail(read.error());
}

Result<bool> Numbers::isDue() {
  const Time now = outside_.now();
  const Time last = TRY(outside_.Store.LastStatsAt());
  if (steps_.Active() || !signIns_.Here() || TRY(signIns_.Needed()) || (!last.isZero() && now - last < day))
    return false;
  // Claimed before the read: one that fails isn't repeated all day long.
  std::lock_guard lock(claiming_);
  Time claimed;
  const auto known = outside_.Store.GetJSON(attemptKey, claimed);
  if (!known) return false;
  // An attempt 23 hours old blocks and one 25 hours old doesn't. A claim three days ahead, from a
  // clock since set back, doesn't block either.
  if (!claimed.isZero() && now - claimed < day && claimed - now < day) return false;
  return outside_.Store.SetJSON(attemptKey, now).has_value();
}

Result<LinkedInStats> Numbers::MaybeRefreshLinkedInStats() {
  if (!TRY(isDue())) return GetLinkedInStats();
  auto fresh = RefreshLinkedInStats();
  if (!fresh && TRY(signIns_.Needed())) return GetLinkedInStats();  // the page shows by itself that he must sign in
  return fresh;
}

Result<AcceptanceCheck> Numbers::CheckAcceptances() {
  const int64_t person = *outside_.Person;
  // On the page "sent" a match means still waiting; otherwise it means accepted. Slugs are
  // compared in lower case on both sides, and a draft without one is skipped.
  const linkedin::NetworkPage page = TRY(reads_.Behind(
      [](const Context& context, linkedin::Assistant& assistant) { return assistant.Connections(context); }));
  TRY(outside_.CheckPerson(person));
  AcceptanceCheck check{.Page = page.Kind, .Seen = int64_t(page.Profiles.size())};
  std::set<std::string> people;
  for (const std::string& name : page.Profiles) people.insert(text::lower(name));
  for (const store::OutreachDraft& draft : TRY(outside_.Store.OutreachDrafts())) {
    const std::string slug = text::lower(linkedin::SlugFromURL(draft.Recruiter.ProfileURL));
    if (draft.Status != "sent" || slug.empty() || !people.contains(slug)) continue;
    if (page.Kind == "sent") {
      ++check.Pending;
      continue;
    }
    TRY(outside_.Store.SetOutreachStatusVia(draft.ID, "accepted", "assist", outside_.now()));
    check.Accepted.push_back(draft.ID);
  }
  // Loaded again, because the list used in the loop still holds the statuses from before it.
  check.Messages = PendingMessages(TRY(outside_.Store.OutreachDrafts()));
  return check;
}

}  // namespace quillon::assist
