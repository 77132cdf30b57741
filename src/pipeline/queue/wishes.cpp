/*
 * Works out which of the user's wishes a job contradicts, and stores which of these contradictions
 * he has accepted. Both public paths go through judged(), which adds open dealbreaker concerns to
 * the results of judgedByRules(). The rule results are cached per job until the job or the wishes
 * change. against() leaves out the accepted kinds, and wantAllTheSame() replaces them. One mutex
 * guards the cache and the rewriting of the accepted kinds.
 */
#include "judge/wishes.h"

#include "i18n/i18n.h"
#include "judge/agencies.h"
#include "judge/levels.h"
#include "judge/reasons.h"
#include "judge/said_wishes.h"
#include "judge/screening.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// for each job, the kinds of wishes that the user has passed over
constexpr std::string_view wantedKey = "queue.wanted";
using Wanted = std::map<std::string, std::vector<std::string>, std::less<>>;

// The kinds of wishes are separate: if he queues a job against one of them, that says nothing about the others.
struct Kind {
  std::string_view name;
  // Returns preferences with just this kind's field set, so that a reason from the prefilter can
  // be put down to this kind.
  profile::Preferences (*only)(const profile::Preferences&);
};
constexpr Kind kinds[] = {
    {"company", [](const auto& all) { return profile::Preferences{.ExcludedCompanies = all.ExcludedCompanies}; }},
    {"work_mode", [](const auto& all) { return profile::Preferences{.WorkMode = all.WorkMode}; }},
    {"location", [](const auto& all) { return profile::Preferences{.Locations = all.Locations}; }},
    {"role", [](const auto& all) { return profile::Preferences{.TargetRoles = all.TargetRoles}; }}};
constexpr std::string_view concern = "concern";

// Level and pay come with an empty reason, so their text depends on the kind alone.
std::string textOf(std::string_view kind, const std::string& reason) {
  if (kind == Wishes::Level) return i18n::T("Not a level you chose", "Fora dos níveis que você escolheu");
  if (kind == Wishes::Pay) return i18n::T("Pays less than you want", "Paga menos do que você quer");
  if (kind == concern) return reason;  // the service's own words
  return store::SetAside(store::StatusFiltered, reason, "").Text;
}

}  // namespace

Wishes::Judged Wishes::judged(const std::vector<const store::JobRecord*>& jobs, const profile::Preferences& wishes) {
  // The cache is written in here, so the concerns added below reach the returned copy and not the
  // cache.
  Judged found = judgedByRules(jobs, wishes);
  // His own conditions that the score leaves open must be clarified first.
  for (const store::JobRecord* job : jobs)
    if (const std::string_view open = judge::ConcernAboutWish(job->Job, job->Concerns, wishes.Dealbreakers);
        !open.empty())
      found[job->Job.ID].reasons.emplace(concern, open);
  return found;
}

Wishes::Judged Wishes::judgedByRules(const std::vector<const store::JobRecord*>& jobs,
                                     const profile::Preferences& wishes) {
  std::vector<jobs::Job> unknown;
  Judged found;
  {
    // Held for the lookup and released before the judging, so that other callers don't wait for
    // it.
    std::lock_guard lock(mutex_);
    // A cached reason may come from any of the preferences, so one changed field makes all entries
    // useless.
    if (wishes_ != wishes) {
      known_.clear();
      wishes_ = wishes;
    }
    for (const store::JobRecord* job : jobs) {
      const auto known = known_.find(job->Job.ID);
      if (known != known_.end() && known->second.updated == job->UpdatedAt) {
        found[job->Job.ID] = known->second;
      } else {
        unknown.push_back(job->Job);
        // The entry is made even if no reason follows. So a job that contradicts nothing is cached
        // too.
        found[job->Job.ID].updated = job->UpdatedAt;
      }
    }
  }
  if (unknown.empty()) return found;
  const auto judge = [&](const profile::Preferences& some) {
    return judge::PrefilterAt(unknown, Time(), &titles_, some);  // the age of postings doesn't matter here
  };
  const auto anyway = judge({});  // talent pools have nothing to do with his wishes
  // A reason counts for a kind if the empty preferences don't give the same one. If a job gets X
  // without wishes, X under "role" is left out, but Y under "role" is kept.
  for (const Kind& kind : kinds)
    for (auto& [id, reason] : judge(kind.only(wishes)))
      if (const auto same = anyway.find(id); same == anyway.end() || same->second != reason)
        found[id].reasons.emplace(kind.name, std::move(reason));
  const jobs::ExcludedCompanies excluded(wishes.ExcludedCompanies);
  const judge::PayWishes wishedPay(wishes);
  for (const jobs::Job& job : unknown) {
    if (const std::string_view name = judge::ExcludedEmployer(job, excluded); !name.empty())
      found[job.ID].reasons.emplace("company", judge::CompanyReason(name));
    if (!judge::OtherLevels(job, wishes).empty()) found[job.ID].reasons.emplace(Level, "");
    if (wishedPay.PaysTooLittle(job)) found[job.ID].reasons.emplace(Pay, "");
  }
  std::lock_guard lock(mutex_);
  // Another caller may have set other wishes while the lock was free. Results for the old ones are
  // still returned, but mustn't enter the cache.
  if (wishes_ == wishes)
    for (const jobs::Job& job : unknown) known_[job.ID] = found[job.ID];
  return found;
}

// If a job contradicts "company" and "role" and he has accepted "role", its only note is the one
// for "company".
Wishes::Notes Wishes::against(const std::vector<store::JobRecord>& jobs, const profile::Profile& profile) {
  std::vector<const store::JobRecord*> queued;
  for (const store::JobRecord& job : jobs)
    if (job.Status == store::StatusQueued) queued.push_back(&job);
  Notes notes;
  if (queued.empty()) return notes;
  Wanted wanted;
  (void)common_.store.GetJSON(wantedKey, wanted);  // if this can't be read, he is asked again
  for (const auto& [id, known] : judged(queued, screenPrefs(profile)))
    for (const auto& [kind, reason] : known.reasons)
      if (const auto passed = wanted.find(id);
          passed == wanted.end() || std::ranges::find(passed->second, kind) == passed->second.end())
        notes[id].push_back({kind, textOf(kind, reason)});
  return notes;
}

// Ends at the first job that can't be read. What was stored for the ids before it stays.
Result<void> Wishes::wantAllTheSame(const Context& context, const std::vector<std::string>& ids) {
  const profile::Profile profile = TRY(common_.profile(context));
  for (const std::string& id : ids) wantAllTheSame(TRY(common_.store.Job(id)), profile);
  return {};
}

void Wishes::wantAllTheSame(const store::JobRecord& job, const profile::Profile& profile) {
  // Must come before the lock, because judged() takes the same mutex, which isn't recursive.
  const Judged found = judged({&job}, screenPrefs(profile));
  std::lock_guard lock(mutex_);
  Wanted wanted;
  // Going on with an empty map would overwrite what is stored for the other jobs.
  if (!common_.store.GetJSON(wantedKey, wanted)) return;
  const Wanted before = wanted;
  for (const auto& [id, known] : found) {
    // The kinds are replaced, not added to. If "role" and "pay" were stored and just "pay"
    // contradicts the job now, "role" is forgotten and counts again later.
    wanted.erase(id);
    for (const auto& [kind, reason] : known.reasons) wanted[id].emplace_back(kind);
  }
  if (wanted != before) (void)common_.store.SetJSON(wantedKey, wanted);  // if this fails, he is asked again
}

}  // namespace quillon::pipeline
