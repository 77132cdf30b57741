/*
 * Holds the records that travel to the service and back: a profile is read and reviewed, postings
 * are triaged in batches, and one posting is scored or gets a tailored resume. Each record names
 * its JSON keys in a static fields function, which takes self by auto& and so accepts const and
 * mutable records. A new member must be added there by hand or it stays on this side, while a
 * defaulted operator== picks it up by itself. json::omitEmpty drops a key whose value is empty.
 */
#pragma once
// What the service does with a profile and with postings: read, review, triage, score, tailor, search. Each request
// and answer is one record; the JSON is the wire's.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "profile/achievement.h"
#include "profile/profile.h"
#include "resume/resume.h"

namespace quillon::tasks {

// ---- the profile --------------------------------------------------------------------------------------------------

struct ExtractProfileRequest {
  profile::Source Source;  // "resume" or "linkedin"
  std::string Text;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("text", self.Text);
  }
};
struct ExtractProfileResponse {
  profile::Profile Profile;
  static void fields(auto& self, auto&& field) { field("profile", self.Profile); }
};

struct ReviewProfileRequest {
  profile::Profile Profile;
  // NormalizeLanguage, for example, makes "pt-BR" of "pt-PT" and an empty string of "en"; when
  // empty, the key is left out.
  std::string Language;  // of the answer: "pt-BR", or empty for English
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("language", self.Language, json::omitEmpty);
  }
};
struct ReviewProfileResponse {
  // List, unlike std::vector, tells an absent list from one that is present and empty; the latter
  // is written as [].
  List<profile::Gap> Gaps;
  static void fields(auto& self, auto&& field) { field("gaps", self.Gaps); }
};

// ---- triage: a quick look at many postings ------------------------------------------------------------------------

// The preferences that triage needs.
struct TriagePreferences {
  List<std::string> TargetRoles;
  profile::Levels Seniority;
  List<std::string> Locations;
  std::string WorkMode;
  int64_t SalaryMin = 0;
  std::string SalaryCurrency;
  bool NeedsSponsorship = false;
  std::string Dealbreakers;
  List<std::string> ExcludedCompanies;
  // No key here has omitEmpty, unlike those of the candidate below, where 0 years and unknown
  // years look the same on the wire.
  static void fields(auto& self, auto&& field) {
    field("targetRoles", self.TargetRoles);
    field("seniority", self.Seniority);
    field("locations", self.Locations);
    field("workMode", self.WorkMode);
    field("salaryMin", self.SalaryMin);
    field("salaryCurrency", self.SalaryCurrency);
    field("needsSponsorship", self.NeedsSponsorship);
    field("dealbreakers", self.Dealbreakers);
    field("excludedCompanies", self.ExcludedCompanies);
  }
  bool operator==(const TriagePreferences&) const = default;
};

// The candidate in a few words; NewTriageCandidate (tasks/candidate.h) fills it.
struct TriageCandidate {
  std::string Title, Headline;
  double YearsExperience = 0;
  // A role counts for each family of its title, so the sum can exceed the career: in the tests, 74
  // months of work give 6.1 years of data and 4.8 of engineering.
  std::map<std::string, double> FamilyYears;  // by title family
  std::vector<std::string> Languages;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title, json::omitEmpty);
    field("headline", self.Headline, json::omitEmpty);
    field("yearsExperience", self.YearsExperience, json::omitEmpty);
    field("familyYears", self.FamilyYears, json::omitEmpty);
    field("languages", self.Languages, json::omitEmpty);
  }
  // json::omitEmpty asks this for a whole record, so a candidate with nothing filled in leaves no
  // key. Comparing with a fresh value covers new members too, provided that their default means
  // empty.
  bool isEmptyJson() const { return *this == TriageCandidate(); }
  bool operator==(const TriageCandidate&) const = default;
};

struct TriageJob {
  // The ID is a result's only link back to its posting, so it must be distinct within a request.
  std::string ID, Title, Company, Location, WorkMode;
  std::optional<jobs::Compensation> Compensation;
  std::string Excerpt;  // of the description
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("company", self.Company);
    field("location", self.Location);
    field("workMode", self.WorkMode);
    field("compensation", self.Compensation, json::omitEmpty);
    field("excerpt", self.Excerpt);
  }
  bool operator==(const TriageJob&) const = default;
};

struct TriageJobsRequest {
  TriagePreferences Preferences;
  TriageCandidate Candidate;
  // The record doesn't enforce the limit; 45 postings have to be split into requests of 20, 20 and
  // 5.
  List<TriageJob> Jobs;  // at most 20
  bool ExcludeAgencies = false;
  static void fields(auto& self, auto&& field) {
    field("preferences", self.Preferences);
    field("candidate", self.Candidate, json::omitEmpty);
    field("jobs", self.Jobs);
    field("excludeAgencies", self.ExcludeAgencies, json::omitEmpty);
  }
};

struct TriageAnswer {
  std::string Question, Answer;
  double Probability = 0;
  static void fields(auto& self, auto&& field) {
    field("question", self.Question);
    field("answer", self.Answer);
    field("probability", self.Probability);
  }
  bool operator==(const TriageAnswer&) const = default;
};

// Compare with this one and not with a list of good verdicts: an empty or unfamiliar verdict
// counts as a pass.
inline constexpr std::string_view VerdictFail = "fail";  // sets the job aside; every other verdict lets it pass

struct TriageResult {
  std::string ID, Verdict, Reason, DecidedBy;
  std::vector<TriageAnswer> Answers;  // never travels
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("verdict", self.Verdict);
    field("reason", self.Reason, json::omitEmpty);
    field("decidedBy", self.DecidedBy);
  }
  // Answers is compared although it has no key, so a result with answers differs from its own copy
  // read back from JSON.
  bool operator==(const TriageResult&) const = default;
};
struct TriageJobsResponse {
  List<TriageResult> Results;
  static void fields(auto& self, auto&& field) { field("results", self.Results); }
};

// ---- one posting --------------------------------------------------------------------------------------------------

struct ScoreJobRequest {
  profile::Profile Profile;
  jobs::Job Job;
  // Left out when false, so a request without the key asks for the reasons too.
  bool SkipReasons = false;  // only the score is needed
  std::string Language;      // of the reasons
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("job", self.Job);
    field("skipReasons", self.SkipReasons, json::omitEmpty);
    field("language", self.Language, json::omitEmpty);
  }
};
struct ScoreJobResponse {
  int64_t Score = 0;  // 0 to 100
  List<std::string> Reasons, Concerns;
  bool Dealbreaker = false;
  static void fields(auto& self, auto&& field) {
    field("score", self.Score);
    field("reasons", self.Reasons);
    field("concerns", self.Concerns);
    field("dealbreaker", self.Dealbreaker);
  }
  bool operator==(const ScoreJobResponse&) const = default;
};

struct TailorResumeRequest {
  profile::Profile Profile;
  jobs::Job Job;
  std::vector<profile::Achievement> Achievements;  // those chosen for this job
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("job", self.Job);
    field("achievements", self.Achievements, json::omitEmpty);
  }
};
struct TailorResumeResponse {
  resume::Resume Resume;
  std::string CoverLetter;  // the letter's body
  static void fields(auto& self, auto&& field) {
    field("resume", self.Resume);
    field("coverLetter", self.CoverLetter);
  }
};

// ---- searching for postings ---------------------------------------------------------------------------------------

struct SearchJobsResponse {
  List<jobs::Job> Jobs;
  int64_t Pages = 0, Searches = 0;
  // With no key in fields, this member and the next can't be filled from JSON; they hold their
  // defaults until code on this side sets them.
  int64_t CachedPages = 0;  // never travels
  bool Limited = false;     // never travels
  // Left out when false, so an answer without the key is a finished one.
  bool Pending = false;     // not ready yet: ask again later
  int64_t RetryAfterSeconds = 0;
  static void fields(auto& self, auto&& field) {
    field("jobs", self.Jobs);
    field("pages", self.Pages);
    field("searches", self.Searches);
    field("pending", self.Pending, json::omitEmpty);
    field("retryAfterSeconds", self.RetryAfterSeconds, json::omitEmpty);
  }
};

}  // namespace quillon::tasks
