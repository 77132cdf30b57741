// The click on the employer's submit button can't be undone, and the program may end between it and its outcome. So it
// is written down before it happens, and the next start repairs what was cut off.
#include "store/attempt_rows_internal.h"
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// Of a job that is still "applying" after its click: the site has confirmed the application, and only the job doesn't
// know it yet. An attempt that ended before this click says nothing of it.
#define CONFIRMED                                                                                            \
  "EXISTS (SELECT 1 FROM apply_runs r WHERE r.id = (SELECT MAX(id) FROM apply_runs WHERE job_id = jobs.id) " \
  "AND r.mode = 'submit' AND r.submitted = 1 AND r.finished_at >= jobs.submit_clicked_at)"

}  // namespace

// Records the click on submit together with the adapter that clicks and the one that was reviewed,
// and settles after a restart what became of each job left in "applying". A click is marked before
// it happens and cleared through ClearSubmitClicked. ClickedApplying lists the clicks without a
// confirmed outcome; it has to be asked before RecoverApplying, which leaves no job in "applying".
// The runs that RecoverApplying writes carry the time of the click, and LastSubmitClick and
// CompaniesAppliedSince count them from there.
Result<void> Store::MarkSubmitClickedAs(std::string_view jobID, const Time& at, const store::SubmitPin& pin) {
  return connection_->change([&](Session& session) -> Result<void> {
    TRY(setClicked(session, jobID, at));
    TRY(session.run(R"(
INSERT INTO submit_pins (job_id, dry_run_id, adapter_id, adapter_version, adapter_digest, adapter_variant, adapter_policy,
  pin_adapter_id, pin_adapter_version, pin_adapter_digest, pin_adapter_variant, pin_adapter_policy, clicked_at)
VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?))",
                    jobID, pin.DryRunID, pin.Clicking.AdapterID, pin.Clicking.AdapterVersion,
                    pin.Clicking.AdapterDigest, pin.Clicking.AdapterVariant, pin.Clicking.AdapterPolicy,
                    pin.Reviewed.AdapterID, pin.Reviewed.AdapterVersion, pin.Reviewed.AdapterDigest,
                    pin.Reviewed.AdapterVariant, pin.Reviewed.AdapterPolicy, at));
    return {};
  });
}

// Adds no pin. RecoverApplying still finds such a job, since it joins the pins with a LEFT JOIN.
Result<void> Store::MarkSubmitClicked(std::string_view jobID, const Time& at) {
  return connection_->change([&](Session& session) { return setClicked(session, jobID, at); });
}

// Passes no time in place of the click. A job without a click time goes back to the queue in
// RecoverApplying instead of being failed.
Result<void> Store::ClearSubmitClicked(std::string_view jobID) {
  return connection_->change([&](Session& session) { return setClicked(session, jobID, std::nullopt); });
}

// A job without a pin gives an empty optional, not an error. Columns are read by position: five
// for the clicking adapter from 1, five for the reviewed one from 6, then the time at 11, so a
// column added to the SELECT shifts the numbers.
Result<std::optional<store::SubmitPin>> Store::SubmitPin(std::string_view jobID) {
  Session session(*reading_);
  Rows rows = TRY(session.query(R"(
SELECT dry_run_id, adapter_id, adapter_version, adapter_digest, adapter_variant, adapter_policy,
  pin_adapter_id, pin_adapter_version, pin_adapter_digest, pin_adapter_variant, pin_adapter_policy, clicked_at
FROM submit_pins WHERE job_id = ?)",
                                jobID));
  if (!TRY(rows.next())) return std::nullopt;
  return store::SubmitPin{rows.integer(0), readIdentity(rows, 1), readIdentity(rows, 6), rows.time(11)};
}

// Only the newest run of a job can confirm its click. If that run ended at 10:01 and the click
// came at 10:05, the job is still listed here.
Result<std::vector<JobRecord>> Store::ClickedApplying() {
  Session session(*connection_);
  return loadJobs(session,
                  "SELECT id FROM jobs WHERE status = 'applying' AND submit_clicked_at IS NOT NULL AND NOT " CONFIRMED
                  " ORDER BY submit_clicked_at");
}

// Works in three steps, each on what the one before left in "applying": confirmed jobs become
// applied, other clicked ones failed, and those without a click are queued again. Of five jobs
// with one confirmed, one clicked and three without a click, it returns 3 requeued and 1 clicked;
// the confirmed one isn't counted.
Result<Recovered> Store::RecoverApplying(std::string_view reason, const Time& now) {
  return connection_->change([&](Session& session) -> Result<Recovered> {
    for (const JobRecord& job :
         TRY(loadJobs(session,
                      "SELECT id FROM jobs WHERE status = 'applying' AND submit_clicked_at IS NOT NULL "
                      "AND " CONFIRMED))) {
      const std::string& id = job.Job.ID;
      // An application that is already on record stays as it is. A new one is dated to the click,
      // not to this start; the query above guarantees that the click time is there.
      if (!TRY(session.number("SELECT COUNT(*) FROM applications WHERE job_id = ?", id)))
        TRY(saveApplication(session, {.JobID = id,
                                      .Company = job.Job.Company,
                                      .Title = job.Job.Title,
                                      .URL = job.Job.URL,
                                      .AppliedAt = *job.SubmitClickedAt,
                                      .Status = std::string(AppApplied),
                                      .UpdatedAt = now}));
      // Has to take the job out of "applying", or the next query would treat it as an unconfirmed
      // click.
      TRY(setApplied(session, id));
    }
    // A run for each click, so that the limits of sending count it.
    const auto clicked = TRY(session.list<store::ApplyRun>(
        [&](const Rows& row) {
          store::ApplyRun run;
          run.JobID = row.text(0);
          run.Mode = ApplySubmit;
          // The time of the click, not of the recovery, because the limits look at started_at.
          run.StartedAt = row.time(1);
          run.FinishedAt = now;
          run.Clicked = true;
          run.Error = fmt::format("{} (the app stopped during the submit)", reason);
          run.ErrorKind = adapters::Kind("unconfirmed");
          // Assigns only the Identity part of the run; the fields set above stay. Columns 2 to 6
          // are the clicking adapter, 7 to 11 the reviewed one.
          static_cast<adapters::Identity&>(run) = readIdentity(row, 2);
          run.ReviewedAdapter = readIdentity(row, 7);
          run.SideEffects = {std::string(EffectClick)};
          return run;
        },
        R"(
SELECT j.id, j.submit_clicked_at, p.adapter_id, p.adapter_version, p.adapter_digest, p.adapter_variant, p.adapter_policy,
  p.pin_adapter_id, p.pin_adapter_version, p.pin_adapter_digest, p.pin_adapter_variant, p.pin_adapter_policy
FROM jobs j LEFT JOIN submit_pins p ON p.job_id = j.id WHERE j.status = 'applying' AND j.submit_clicked_at IS NOT NULL)"));
    for (const store::ApplyRun& run : clicked) {
      // The application may have gone out, so the job must leave "applying" before the steps
      // below; they would queue it again, and it could be sent twice.
      TRY(session.run(R"(
UPDATE jobs SET status = 'failed', fail_reason = ?, filtered_reason = '', skip_reason = '', updated_at = ? WHERE id = ?)",
                      reason, now, run.JobID));
      TRY(addApplyRun(session, folder_, run));
    }
    // And one for each that never came to its click: the queue must not look as if nothing had been begun.
    for (const std::string& id :
         TRY(session.list<std::string>([](const Rows& row) { return row.string(0); },
                                       "SELECT id FROM jobs WHERE status = 'applying' ORDER BY id"))) {
      store::ApplyRun run;
      run.JobID = id;
      run.Mode = ApplySubmit;
      // There is no click to date this run by, so it begins and ends now.
      run.StartedAt = run.FinishedAt = now;
      run.Fail(adapters::ErrNotSent);
      TRY(addApplyRun(session, folder_, run));
    }
    // Comes last because the loop above finds its jobs by the same status.
    const int64_t requeued =
        TRY(session.run("UPDATE jobs SET status = 'queued', updated_at = ? WHERE status = 'applying'", now));
    return Recovered{requeued, int64_t(clicked.size())};
  });
}

// Pulls times that lie in the future back to now, as they can after the clock was set back. With
// now at 12:00, a click run from 15:00 to 15:01 becomes 12:00 to 12:00. Otherwise LastSubmitClick
// would go on returning 15:00. A run without an end keeps none, since MIN of two values gives NULL
// if one is NULL.
Result<void> Store::SettleSends(const Time& now) {
  return connection_->change([&](Session& session) -> Result<void> {
    TRY(
        session.run("UPDATE apply_runs SET started_at = ?1, finished_at = MIN(finished_at, ?1) "
                    "WHERE mode = 'submit' AND clicked = 1 AND started_at > ?1",
                    now));
    TRY(session.run("UPDATE applications SET applied_at = ?1 WHERE applied_at > ?1", now));
    return {};
  });
}

Result<Time> Store::LastSubmitClick() {
  Session session(*reading_);
  // MAX gives one row even when no run matches, and its value is then NULL.
  Rows rows = TRY(session.query("SELECT MAX(started_at) FROM apply_runs WHERE mode = 'submit' AND clicked = 1"));
  return TRY(rows.next()) ? rows.time(0) : Time();
}

// Counts applications only, so a click that was never confirmed isn't in it, unlike in
// CompaniesAppliedSince.
Result<int64_t> Store::AutoSentSince(const Time& since) {
  Session session(*reading_);
  return session.number("SELECT COUNT(*) FROM applications WHERE method = 'auto' AND applied_at >= ?", since);
}

// Keyed by job, so a job with both an application and a clicked run appears once, while two jobs
// at one company give two entries. Clicks with an unknown outcome count as well, provided the job
// is still in job_list.
Result<std::map<std::string, std::string>> Store::CompaniesAppliedSince(const Time& since) {
  std::map<std::string, std::string> companies;
  Session session(*reading_);
  Rows rows = TRY(session.query(R"(
SELECT job_id, company FROM applications WHERE applied_at >= ?1
UNION ALL
SELECT r.job_id, l.company FROM apply_runs r JOIN job_list l ON l.id = r.job_id WHERE r.mode = 'submit' AND r.clicked = 1 AND r.started_at >= ?1)",
                                since));
  while (TRY(rows.next())) {
    // Creates an empty entry for a new job. The first name that isn't empty stays, so a blank
    // company in one row is filled from another row of the same job.
    std::string& company = companies[rows.string(0)];
    if (company.empty()) company = rows.text(1);
  }
  return companies;
}

}  // namespace quillon::store
