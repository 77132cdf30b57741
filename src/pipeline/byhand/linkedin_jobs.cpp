/*
 * Takes jobs from LinkedIn search results into the store and later completes them from their
 * postings. An import turns cards into placeholders whose details are pending, leaves out known
 * ones and those a job board already supplied, then filters and ranks the rest. An upgrade either
 * replaces a placeholder with the job of the board it links to or completes it under the same ID.
 * Records under one store key tie LinkedIn numbers to job IDs and are read and changed under
 * mutex_. Both paths prepare the classes of titles before the rules use them.
 */
#include <algorithm>
#include <set>

#include "base/text.h"
#include "judge/described_mode.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/byhand/linkedin_jobs_internal.h"
#include "pipeline/byhand/manual_jobs_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/queue/views_internal.h"
#include "sites/postings.h"
#include "sites/slugs.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view recordsKey = "linkedin.jobs";
constexpr Duration keepRecords = 365 * 24h;
constexpr int64_t chosenRelevance = 100;

// Three to 20 digits: "123" passes, "12" and "123a" don't. The number becomes part of a job ID and
// an address, so callers check it first.
bool isNumber(std::string_view id) {
  return id.size() >= 3 && id.size() <= 20 && id.find_first_not_of("0123456789") == id.npos;
}

// The trim comes last because the cut can leave a space at the end.
std::string clipped(std::string_view text) {
  return std::string(text::trim(text::firstCharacters(text::squash(text), mostNameCharacters)));
}

// Depends on the number alone, so a later search and the upgrade find the same job.
std::string placeholderID(std::string_view linkedInID) { return sites::JobID("linkedin", "jobs", linkedInID); }
std::string viewAddress(std::string_view linkedInID) {
  return fmt::format("https://www.linkedin.com/jobs/view/{}/", linkedInID);
}

std::optional<jobs::Job> placeholder(const Time& now, const LinkedInCard& card) {
  jobs::Job job{.Source = "linkedin", .Company = clipped(card.Company), .BoardSlug = "jobs", .ExternalID = card.JobID};
  job.Title = clipped(card.Title);
  job.Location = clipped(card.Location);
  if (!isNumber(card.JobID) || job.Title.empty() || job.Company.empty()) return std::nullopt;
  job.ID = placeholderID(card.JobID);
  job.WorkMode = judge::InferWorkMode(card.WorkMode, {job.Location, job.Title});
  job.URL = job.ApplyURL = viewAddress(card.JobID);
  job.FetchedAt = now.utc();
  // A missing date or one in the future becomes the time of fetching, so no placeholder is newer
  // than now.
  job.PostedAt = card.PostedAt.isZero() || card.PostedAt > now ? job.FetchedAt : card.PostedAt.utc();
  job.DetailsPending = true;
  return job;
}

// ErrNotFound alone becomes an empty answer. Other errors are passed on, so a failing store isn't
// taken for a missing job.
Result<std::optional<store::JobRecord>> find(store::Store& store, std::string_view id) {
  auto job = store.Job(id);
  if (job) return *std::move(job);
  if (job.error().is(store::ErrNotFound)) return std::nullopt;
  return fail(job.error());
}

bool isUnknown(std::string_view workMode) { return workMode.empty() || workMode == judge::UnknownMode; }

}  // namespace

// A caller that changes the records holds mutex_ from here until save() returns, or two changes at
// once could overwrite each other.
Result<LinkedInJobs::Records> LinkedInJobs::records() const {
  Records records;
  TRY(common_.store.GetJSON(recordsKey, records));
  return records;
}

// Drops old records at each save: one written exactly 365 days ago stays, an older one goes.
Result<void> LinkedInJobs::save(Records records) const {
  const Time oldest = common_.now() - keepRecords;
  std::erase_if(records, [&](const auto& record) { return record.second.At < oldest; });
  return common_.store.SetJSON(recordsKey, records);
}

// Points a LinkedIn number to the job that stands for it, replacing the whole earlier record. An
// invalid number or an empty job ID is passed over without an error.
Result<void> LinkedInJobs::NoteLinkedInJob(std::string_view linkedInID, std::string_view jobID) {
  if (!isNumber(linkedInID) || jobID.empty()) return {};
  std::lock_guard lock(mutex_);
  Records known = TRY(records());
  known[std::string(linkedInID)] = {.Job = std::string(jobID), .At = common_.now()};
  return save(std::move(known));
}

// ---- a search -----------------------------------------------------------------------------------------------------

Result<bool> LinkedInJobs::isKnown(const Records& records, const jobs::Job& job) const {
  // A record may name a job under another ID, such as one from a board, but it counts only while
  // that job is stored. Otherwise the placeholder's own ID decides.
  if (const auto record = records.find(job.ExternalID); record != records.end() && !record->second.Job.empty())
    if (record->second.Job != job.ID && TRY(find(common_.store, record->second.Job))) return true;
  return TRY(find(common_.store, job.ID)).has_value();
}

Result<int64_t> LinkedInJobs::add(const Context& context, const profile::Profile& profile,
                                  const std::vector<jobs::Job>& jobs, const Time& now) const {
  titles_.ensureProfileClasses(context, profile);
  const profile::Preferences rules = rules_.filterPrefs(profile);
  std::vector<std::string> titles(rules.TargetRoles.begin(), rules.TargetRoles.end());
  for (const jobs::Job& job : jobs) titles.push_back(job.Title);
  // Has to come before PrefilterAt, which consults titles_ for the wanted roles and the new titles
  // alike.
  titles_.ensureClasses(context, titles);

  std::vector<store::PrefilterReason> reasons;
  for (const auto& [id, reason] : judge::PrefilterAt(jobs, now, &titles_, rules)) reasons.push_back({id, reason});
  const auto aside = TRY(common_.store.SetPrefiltered(reasons));
  TRY(rules_.storeRelevance(jobs, rules_.newRelevance(profile)));
  return int64_t(aside.size());
}

// Read counts all cards, also unusable and repeated ones. Of ten cards with one untitled, one
// repeated and three known, five are added.
Result<LinkedInImport> LinkedInJobs::ImportLinkedInJobs(const Context& context,
                                                        const std::vector<LinkedInCard>& cards) {
  LinkedInImport result{.Read = int64_t(cards.size())};
  const profile::Profile profile = TRY(common_.profile(context));
  const Time now = common_.now();
  std::vector<jobs::Job> fresh;
  {
    std::lock_guard lock(mutex_);
    Records known = TRY(records());
    std::set<std::string, std::less<>> easyApply, seen;
    for (const LinkedInCard& card : cards) {
      auto job = placeholder(now, card);
      // An unusable card doesn't enter seen, so a later, complete card with the same number still
      // counts.
      if (!job || !seen.insert(card.JobID).second) continue;
      if (TRY(isKnown(known, *job))) {
        ++result.Known;
        continue;
      }
      if (card.EasyApply) easyApply.insert(card.JobID);
      fresh.push_back(*std::move(job));
    }

    // The same opening may already be stored from a job board.
    std::vector<std::string> keys;
    for (const jobs::Job& job : fresh) keys.push_back(judge::DedupeKey(job));
    const auto same = TRY(common_.store.JobIDsByDedupeKey(keys));
    // Besides choosing, the predicate counts the job as known and records the board's ID, by which
    // isKnown() recognises it in the next search. erase_if calls it once for each job.
    std::erase_if(fresh, [&](const jobs::Job& job) {
      const auto ids = same.find(judge::DedupeKey(job));
      if (ids == same.end()) return false;
      // Another LinkedIn job with the same key is no reason to drop this one; it takes an ID from
      // elsewhere.
      const auto board =
          std::ranges::find_if(ids->second, [](const std::string& id) { return !id.starts_with("linkedin:"); });
      if (board == ids->second.end()) return false;
      ++result.Known;
      known[job.ExternalID] = {.Job = *board, .At = now};
      return true;
    });

    if (!fresh.empty()) {
      TRY(common_.store.UpsertJobs(fresh, now));
      result.Added = int64_t(fresh.size());
      for (const jobs::Job& job : fresh)
        known[job.ExternalID] = {.Job = job.ID, .EasyApply = easyApply.contains(job.ExternalID), .At = now};
    }
    // Saved before the rest, which may fail: the jobs are stored already, and these records belong to them.
    TRY(save(std::move(known)));
  }
  // Runs after mutex_ is released. An error here is returned, yet the jobs stay stored and count
  // as known next time.
  if (!fresh.empty()) result.Filtered = TRY(add(context, profile, fresh, now));
  result.Waiting = TRY(LinkedInWaiting());
  if (result.Added > 0) common_.changed();
  return result;
}

Result<int64_t> LinkedInJobs::LinkedInWaiting() { return common_.store.CountAwaitingLinkedIn(); }

Result<std::optional<LinkedInNext>> LinkedInJobs::NextLinkedInJob(const std::vector<std::string>& tried) {
  const std::vector<store::JobRecord> waiting = TRY(common_.store.AwaitingLinkedIn(-1, tried));
  if (waiting.empty()) return std::nullopt;
  Records known;
  {
    std::lock_guard lock(mutex_);
    known = TRY(records());
  }
  const auto easyApply = [&](const store::JobRecord& job) {
    const auto record = known.find(job.Job.ExternalID);
    return record != known.end() && record->second.EasyApply;
  };
  // Jobs that aren't Easy Apply go first, and one without a record counts as such. If A and C are
  // Easy Apply and B isn't, B is next; with B gone, it is A.
  auto next = std::ranges::find_if_not(waiting, easyApply);
  if (next == waiting.end()) next = waiting.begin();
  return LinkedInNext{next->Job.ID, next->Job.ExternalID, easyApply(*next)};
}

// ---- one posting --------------------------------------------------------------------------------------------------

Result<bool> LinkedInJobs::judge(const jobs::Job& job, const profile::Profile& profile) const {
  // An empty reason means that the job passes and isn't set aside. Its relevance is stored in
  // either case.
  const std::string reason = rules_.newScreening(profile).Reason(job, common_.now());
  const bool aside = !reason.empty() && TRY(common_.store.SetPrefiltered(job.ID, reason));
  TRY(rules_.storeRelevance({job}, rules_.newRelevance(profile)));
  return aside;
}

Result<std::optional<LinkedInUpgrade>> LinkedInJobs::UpgradeLinkedInJob(const Context& context,
                                                                        const LinkedInPosting& posting, bool chosen) {
  if (!isNumber(posting.JobID)) return std::nullopt;
  const auto stored = TRY(find(common_.store, placeholderID(posting.JobID)));
  if (!stored) return std::nullopt;
  // He may have skipped or finished the job while its posting was being read. With a new id it would come back.
  if (!chosen && (stored->Status == store::StatusSkipped || stored->Status == store::StatusApplied))
    return std::nullopt;
  LinkedInUpgrade upgrade;
  // The details are there already, so the stored job is returned as it is and no change is
  // announced.
  if (!stored->Job.DetailsPending) {
    upgrade.Result = {.Job = views_.view(*stored), .Existing = true};
    return upgrade;
  }

  const profile::Profile profile = TRY(common_.profile(context));
  // A blank field in the posting must not erase what the search card gave.
  const auto orStored = [](std::string_view text, const std::string& stored) {
    std::string clip = clipped(text);
    return clip.empty() ? stored : clip;
  };
  ManualJobInput input{.Title = orStored(posting.Title, stored->Job.Title),
                       .Company = orStored(posting.Company, stored->Job.Company),
                       .URL = posting.ApplyURL,
                       .Location = orStored(posting.Location, stored->Job.Location),
                       .Description = std::string(text::trim(posting.Description))};
  if (posting.EasyApply) input.Description.insert(0, EasyApplyNote);
  titles_.ensureProfileClasses(context, profile);
  std::vector<std::string> titles{input.Title, stored->Job.Title};
  const profile::Preferences rules = rules_.filterPrefs(profile);
  titles.insert(titles.end(), rules.TargetRoles.begin(), rules.TargetRoles.end());
  titles_.ensureClasses(context, titles);

  // An address leads to a board's job only if a posting's ID can be read from it. Easy Apply
  // postings stay with LinkedIn whatever their address.
  const auto board = sites::ResolveURL(posting.ApplyURL);
  if (board && !board->ID.empty() && !posting.EasyApply) {
    upgrade.ATS = board->Source;
    TRY(becomeBoardJob(context, posting, input, stored->Job.ID, profile, chosen, upgrade));
  } else {
    TRY(complete(*stored, posting, input, profile, chosen, upgrade));
  }
  common_.changed();
  return upgrade;
}

Result<void> LinkedInJobs::becomeBoardJob(const Context& context, const LinkedInPosting& posting,
                                          const ManualJobInput& input, const std::string& placeholder,
                                          const profile::Profile& profile, bool chosen, LinkedInUpgrade& upgrade) {
  // The placeholder is deleted only after the board's job is stored and judged, so an error before
  // that leaves it waiting for another try. The note at the end makes later searches take the
  // LinkedIn number for known.
  upgrade.Result = TRY(manualJobs_.AddManualJob(context, input));
  const std::string id = upgrade.Result.Job.ID;
  // A job he chose himself, or one that was stored before, isn't judged here.
  if (!chosen && !upgrade.Result.Existing) {
    if (const auto added = TRY(find(common_.store, id))) upgrade.Filtered = TRY(judge(added->Job, profile));
    upgrade.Result.Job = views_.view(TRY(common_.store.Job(id)));
  }
  TRY(common_.store.DeleteAwaitingLinkedIn(placeholder));
  return NoteLinkedInJob(posting.JobID, id);
}

Result<void> LinkedInJobs::complete(const store::JobRecord& stored, const LinkedInPosting& posting,
                                    const ManualJobInput& input, const profile::Profile& profile, bool chosen,
                                    LinkedInUpgrade& upgrade) {
  const Time now = common_.now();
  jobs::Job job = stored.Job;
  job.Title = input.Title;
  job.Company = input.Company;
  job.Location = input.Location;
  job.DescriptionText = input.Description;
  // LinkedIn's page is the fallback. The posting's own address takes its place if it isn't Easy
  // Apply and CheckPostingURL returns one.
  job.ApplyURL = viewAddress(posting.JobID);
  if (!posting.EasyApply)
    if (const auto outside = CheckPostingURL(posting.ApplyURL); outside && !outside->empty()) job.ApplyURL = *outside;
  // A known work mode stays. Otherwise location and title are tried first, and the description
  // below only if they tell nothing.
  if (isUnknown(job.WorkMode)) job.WorkMode = judge::InferWorkMode("", {job.Location, job.Title});
  job.DetailsPending = false;
  job.FetchedAt = now.utc();
  if (isUnknown(job.WorkMode)) job = judge::WithDescribedWorkMode(std::move(job));
  // Saved before judging, which writes a reason and relevance for this ID to the store.
  TRY(common_.store.SaveJobDetails(job, now));

  if (chosen) {
    // His choice outweighs an earlier filter, so the job is brought back instead of being judged.
    if (stored.Status == store::StatusFiltered) TRY(common_.store.Unfilter(job.ID));
    // if this fails, only its place in the queue is wrong
    (void)common_.store.SetRelevance({{job.ID, chosenRelevance}});
  } else {
    upgrade.Filtered = TRY(judge(job, profile));
  }
  // Read again, because the steps above may have changed the record.
  upgrade.Result.Job = views_.view(TRY(common_.store.Job(job.ID)));
  return {};
}

}  // namespace quillon::pipeline
