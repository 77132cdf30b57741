// Has the service look briefly at many new jobs, so that only the promising ones are scored.
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/agencies.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/runs/run_internal.h"
#include "store/store.h"
#include "tasks/candidate.h"

namespace quillon::pipeline {
namespace {

tasks::TriageJob triageJob(const jobs::Job& job) {
  // The text is squashed before it is cut, so the 900 characters are counted in the squashed text.
  return {.ID = job.ID,
          .Title = job.Title,
          .Company = job.Company,
          .Location = job.Location,
          .WorkMode = job.WorkMode,
          .Compensation = job.Pay,
          .Excerpt = std::string(text::firstCharacters(text::squash(job.DescriptionText), 900))};
}

// Any decider other than "rules" is put down to the AI. A reason that is empty after trimming gets
// a general text.
std::string triageReason(const tasks::TriageResult& result) {
  const std::string_view reason = text::trim(result.Reason);
  return fmt::format("{}{}", result.DecidedBy == "rules" ? store::FilteredByRule : store::FilteredByAI,
                     reason.empty() ? "doesn't match your preferences" : reason);
}

// The service only gets the beginning of a posting, and many agencies say who they are at its end.
tasks::TriageResult withoutAgency(const tasks::TriageResult& result, const jobs::Job& job) {
  // A job that has failed already keeps its own reason. The replacement names "rules" as the
  // decider, so that `triageReason` doesn't blame the AI.
  if (result.Verdict == tasks::VerdictFail || !judge::IsAgency(job)) return result;
  return {.ID = job.ID,
          .Verdict = std::string(tasks::VerdictFail),
          .Reason = i18n::T("posted by a staffing agency", "publicada por uma agência"),
          .DecidedBy = "rules"};
}

tasks::TriagePreferences triagePreferences(const profile::Preferences& all) {
  return {.TargetRoles = all.TargetRoles,
          .Seniority = all.Seniority,
          .Locations = all.Locations,
          .WorkMode = all.WorkMode,
          .SalaryMin = all.SalaryMin,
          .SalaryCurrency = all.SalaryCurrency,
          .NeedsSponsorship = all.NeedsSponsorship,
          .Dealbreakers = all.Dealbreakers,
          .ExcludedCompanies = all.ExcludedCompanies};
}

}  // namespace

// Returns how many jobs passed. An error makes `triageNext` end triage for this run, while the
// jobs stay available for scoring.
Result<int64_t> Run::triageBatch(const std::vector<store::JobRecord>& jobs) {
  const int64_t size = int64_t(jobs.size());
  report("triage", 0, size, fmt::format("Screening {} jobs", size));
  // This copy is kept to be compared with the profile after the answer has come, which may take a
  // while.
  const profile::Profile profile = candidate();
  tasks::TriageJobsRequest request{.Preferences = triagePreferences(profile.Preferences),
                                   .Candidate = tasks::NewTriageCandidate(common_.now(), &uses_.titles, profile),
                                   .ExcludeAgencies = settings_.TriageExcludeAgencies};
  for (const store::JobRecord& job : jobs) request.Jobs.push_back(triageJob(job.Job));
  const auto answer = uses_.tasks.TriageJobs(context_, request);
  if (!answer) {
    problem("AI triage: {} (the jobs are scored without it)", answer.error());
    return fail(answer.error());
  }
  // Recorded before the checks below, because the call was made even if its results are dropped.
  common_.recordUsage("triage_jobs", &record_.AICalls);
  // Comes before anything is stored, so an error here leaves the jobs as they were.
  TRY(common_.checkPerson(person_));
  // If his wishes have changed meanwhile, the results are about the old ones, and the jobs are sent to triage again.
  if (candidate().Preferences != profile.Preferences) return 0;
  // `triageNext` excludes these IDs, so a job without a result isn't sent again in this run. After
  // the early return above they are missing here on purpose.
  for (const store::JobRecord& job : jobs) sent_.push_back(job.Job.ID);

  // Keys and pointers refer into `answer`, which must stay unchanged while the map is used. If an
  // ID comes twice, the last result counts; IDs outside the batch are ignored.
  std::map<std::string_view, const tasks::TriageResult*> results;
  for (const tasks::TriageResult& result : answer->Results) results[result.ID] = &result;
  int64_t aside = 0, kept = 0;
  for (const store::JobRecord& job : jobs) {
    const std::string& id = job.Job.ID;
    const auto found = results.find(id);
    if (found == results.end()) continue;  // it may be sent to triage another time
    const tasks::TriageResult result =
        settings_.TriageExcludeAgencies ? withoutAgency(*found->second, job.Job) : *found->second;
    if (const auto saved =
            common_.store.SaveTriage({id, result.Verdict, result.Reason, result.DecidedBy, common_.now()});
        !saved) {
      problem("AI triage {}: {}", id, saved.error());
    } else if (result.Verdict != tasks::VerdictFail) {
      ++kept;
    } else {
      // Moves the job only if it is still new. If its status has changed meanwhile, `moved` is
      // false and the job isn't counted as set aside.
      const auto moved =
          common_.store.SetJobStatusIf(id, {store::StatusNew}, store::StatusFiltered, triageReason(result));
      if (!moved) problem("AI triage {}: {}", id, moved.error());
      aside += moved.value_or(false);
    }
  }
  // `aside` and `kept` needn't add up to the batch: of 20 jobs, 12 may pass, 6 be set aside, 1
  // have no result and 1 have changed its status.
  record_.AIFiltered += aside;
  report("triage", size, size, fmt::format("{} of {} jobs set aside by AI triage", aside, size));
  common_.changed();
  return kept;
}

}  // namespace quillon::pipeline
