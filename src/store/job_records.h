#pragma once
// Jobs as the database hands them on: the row that the pipeline works with, and the view that the interface shows.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "store/application_records.h"
#include "store/job_statuses.h"

namespace quillon::store {

// The job screens group the statuses into views.
inline constexpr std::string_view ViewMatches = "matches";
inline constexpr std::string_view ViewApplied = "applied";
inline constexpr std::string_view ViewSetAside = "set_aside";
// The statuses of a view; none for any other name, which lists every job.
std::vector<std::string_view> ViewStatuses(std::string_view view);

// The interface's view of a job.
struct JobView {
  std::string ID, Source, Company, Title, Location, WorkMode, URL, ApplyURL;
  Time PostedAt, FirstSeenAt;
  std::optional<jobs::Compensation> Compensation;
  JobStatus Status;
  std::optional<int64_t> Score;
  bool Dealbreaker = false;
  std::vector<std::string> Reasons, Concerns;
  std::string FilteredReason, SkipReason, FailReason;
  std::string FailKind;                // of the error that FailReason tells, when an application failed
  std::string TailorActivity;          // the pipeline fills it
  std::string SetAsideKind, SetAside;  // see set_aside.h; the text is in the interface's language
  bool HasTailored = false;
  ApplyMode LastApplyMode;
  bool LastApplyOK = false;
  std::string LastApplyKind;     // of the error that it ended with; empty when there was none
  bool MayHaveBeenSent = false;  // the submit button was clicked, and nobody knows the outcome
  std::optional<Time> LastDryRunAt;
  // The pipeline fills the rest.
  bool RequiresDryRun = true;
  // "outdated": the profile doesn't tell any more what they say; "unknown": an earlier version made them, and nobody
  // can tell; else empty.
  std::string Documents;
  std::vector<std::string> ToConfirm;  // questions whose answers the user must see before it can be sent
  std::string AppliedThrough;          // the source through which the same opening was applied to already
  // What speaks against sending it, in his language: what he has wished for since it came into the queue, and a form
  // without a place for his résumé.
  std::vector<std::string> Against;
  bool AutoApply = false;  // the program can fill in its form
  bool AutoSend = false;   // automatic mode sends on this site, without the user
  bool Ready = false;      // a strong match in the queue, when he wants those marked
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("source", self.Source);
    field("company", self.Company);
    field("title", self.Title);
    field("location", self.Location);
    field("workMode", self.WorkMode);
    field("url", self.URL);
    field("applyUrl", self.ApplyURL);
    field("postedAt", self.PostedAt);
    field("firstSeenAt", self.FirstSeenAt);
    field("compensation", self.Compensation);
    field("status", self.Status);
    field("score", self.Score);
    field("dealbreaker", self.Dealbreaker);
    field("reasons", self.Reasons);
    field("concerns", self.Concerns);
    field("filteredReason", self.FilteredReason);
    field("skipReason", self.SkipReason);
    field("failReason", self.FailReason);
    field("failKind", self.FailKind);
    field("tailorActivity", self.TailorActivity, json::omitEmpty);
    field("setAsideKind", self.SetAsideKind);
    field("setAside", self.SetAside);
    field("hasTailored", self.HasTailored);
    field("lastApplyMode", self.LastApplyMode);
    field("lastApplyOk", self.LastApplyOK);
    field("lastApplyKind", self.LastApplyKind);
    field("mayHaveBeenSent", self.MayHaveBeenSent);
    field("lastDryRunAt", self.LastDryRunAt);
    field("requiresDryRun", self.RequiresDryRun);
    field("documents", self.Documents);
    field("toConfirm", self.ToConfirm);
    field("appliedThrough", self.AppliedThrough);
    field("against", self.Against);
    field("autoApply", self.AutoApply);
    field("autoSend", self.AutoSend);
    field("ready", self.Ready);
  }
  bool operator==(const JobView&) const = default;
};

// A dry run counts for seven days, and only when it is not older than the documents it was made with.
bool DryRunValid(const Time& dryRun, const Time& tailored, const Time& now);

// A job with everything the database knows of it.
struct JobRecord {
  jobs::Job Job;
  JobStatus Status;
  std::optional<int64_t> Score;  // 0 to 100, absent until scored
  bool Dealbreaker = false;
  std::vector<std::string> Reasons, Concerns;
  std::string FilteredReason, SkipReason, FailReason;
  std::string FailKind;  // as in the view
  Time FirstSeenAt, UpdatedAt;
  bool HasTailored = false;
  ApplyMode LastApplyMode;   // of the newest attempt that was not cancelled
  bool LastApplyOK = false;  // that attempt met no error and left nothing unfilled
  std::string LastApplyKind;
  std::optional<Time> SubmitClickedAt;
  Time DryRunOKAt;            // end of the newest clean dry run that still counts; zero when there is none
  Time TailoredAt;            // zero when there are no documents
  bool DryRunPinned = false;  // that dry run recorded a complete adapter identity

  JobView View() const;
  bool DryRunValid(const Time& now) const { return store::DryRunValid(DryRunOKAt, TailoredAt, now); }
  // The last clean dry run still counts and, where a pinned adapter is demanded, recorded a complete one.
  bool ReviewValid(const Time& now, bool pinDemanded) const {
    return DryRunValid(now) && (!pinDemanded || DryRunPinned);
  }
  bool operator==(const JobRecord&) const = default;
};

// What the interface asks for. A filter that is empty or zero restricts nothing.
struct JobFilter {
  std::string View;
  std::vector<JobStatus> Statuses;  // further restricts the view
  std::string Kind;                 // a set-aside kind
  int64_t MinScore = 0;
  std::string Search;  // each word in title, company or place; letter case and accents don't matter
  int64_t Limit = 0;   // below 1: all
  int64_t Offset = 0;
  std::string Sort;  // "score": best first; anything else: newest posting first
  static void fields(auto& self, auto&& field) {
    field("view", self.View);
    field("statuses", self.Statuses);
    field("kind", self.Kind);
    field("minScore", self.MinScore);
    field("search", self.Search);
    field("limit", self.Limit);
    field("offset", self.Offset);
    field("sort", self.Sort);
  }
  bool operator==(const JobFilter&) const = default;
};

struct KindCount {
  std::string Kind;
  int64_t Count = 0;
  static void fields(auto& self, auto&& field) {
    field("kind", self.Kind);
    field("count", self.Count);
  }
  bool operator==(const KindCount&) const = default;
};

struct JobList {
  std::vector<JobRecord> Jobs;
  int64_t Total = 0;             // of all pages
  std::vector<KindCount> Kinds;  // only in the view "set_aside"
};

// The same as the interface receives it.
struct JobPage {
  std::vector<JobView> Items;
  int64_t Total = 0;
  std::vector<KindCount> Kinds;
  static void fields(auto& self, auto&& field) {
    field("items", self.Items);
    field("total", self.Total);
    field("kinds", self.Kinds);
  }
  bool operator==(const JobPage&) const = default;
};

// The result of scoring one job.
struct Scored {
  int64_t Score = 0;
  bool Dealbreaker = false;
  std::vector<std::string> Reasons, Concerns;
  std::string Wishes;  // names those by which it was judged; empty: nobody knows
  bool operator==(const Scored&) const = default;
};

// Why a rule of the local prefilter sets a job aside.
struct PrefilterReason {
  std::string JobID, Reason;
  bool operator==(const PrefilterReason&) const = default;
};

// A job without a score, as the local rules judge it anew.
struct Unjudged {
  int64_t Place = 0;  // in the order of Store::Unjudged
  std::string ID;
  std::string Reason;   // of the rule that set it aside; empty while it is new
  std::string Posting;  // the posting's JSON: whoever reads it holds no database
  int64_t Relevance = -1;
};

// What came of judging such jobs.
struct Judged {
  std::vector<PrefilterReason> Aside;
  std::vector<std::string> Back;
  std::map<std::string, int64_t> Relevance;
};

// The verdict of the AI triage on a job.
struct Triage {
  std::string JobID, Verdict, Reason, DecidedBy;
  Time At;
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("verdict", self.Verdict);
    field("reason", self.Reason);
    field("decidedBy", self.DecidedBy);
    field("at", self.At);
  }
  bool operator==(const Triage&) const = default;
};

}  // namespace quillon::store
