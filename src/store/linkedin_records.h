#pragma once
// What the LinkedIn features keep: suggestions for the user's profile, who posted a job, statistics, and the people to
// write to.
#include <optional>
#include <string>
#include <vector>

#include "tasks/linkedin.h"

namespace quillon::store {

// A position on LinkedIn that the suggestions couldn't tie to one role of the profile.
struct AmbiguousRole {
  std::string Source, Company, Title;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("company", self.Company);
    field("title", self.Title);
  }
  bool operator==(const AmbiguousRole&) const = default;
};

// The LinkedIn profile that suggestions were made from.
struct BaselineSummary {
  std::string Headline, About;
  std::vector<std::string> Positions;
  static void fields(auto& self, auto&& field) {
    field("headline", self.Headline);
    field("about", self.About);
    field("positions", self.Positions);
  }
  bool operator==(const BaselineSummary&) const = default;
};

// The service's answer, and what it was made from.
struct LinkedInSuggestions : tasks::OptimizeLinkedInResponse {
  Time CreatedAt;
  std::string BaselineHash;  // of the profile the suggestions were made from
  std::vector<AmbiguousRole> Ambiguous;
  std::optional<BaselineSummary> Baseline;
  static void fields(auto& self, auto&& field) {
    tasks::OptimizeLinkedInResponse::fields(self, field);
    field("createdAt", self.CreatedAt);
    field("baselineHash", self.BaselineHash);
    field("ambiguous", self.Ambiguous);
    field("baseline", self.Baseline, json::omitEmpty);
  }
  bool operator==(const LinkedInSuggestions&) const = default;
};

// The mark on a suggestion that the user has taken over.
struct AppliedSuggestion {
  std::string Key;
  std::string Via;  // "assist" or "manual"
  Time AppliedAt;
  static void fields(auto& self, auto&& field) {
    field("key", self.Key);
    field("via", self.Via);
    field("appliedAt", self.AppliedAt);
  }
  bool operator==(const AppliedSuggestion&) const = default;
};

// The person who posted a job, as its LinkedIn page names them.
struct JobPoster {
  std::string Name, Headline, ProfileURL;
  Time CapturedAt;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("headline", self.Headline);
    field("profileUrl", self.ProfileURL);
    field("capturedAt", self.CapturedAt);
  }
  bool operator==(const JobPoster&) const = default;
};

// The user's LinkedIn numbers at one moment; absent where a number could not be read.
struct StatsSnapshot {
  Time TakenAt;
  std::optional<int64_t> ProfileViews, SearchAppearances, PostImpressions, Connections, Followers;
  static void fields(auto& self, auto&& field) {
    field("takenAt", self.TakenAt);
    field("profileViews", self.ProfileViews);
    field("searchAppearances", self.SearchAppearances);
    field("postImpressions", self.PostImpressions);
    field("connections", self.Connections);
    field("followers", self.Followers);
  }
  bool operator==(const StatsSnapshot&) const = default;
};

struct OutreachJob {
  std::string JobID, Title, Company;
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("title", self.Title);
    field("company", self.Company);
  }
  bool operator==(const OutreachJob&) const = default;
};

// What ties a new draft to a job. With five empty texts it ties nothing.
struct OutreachExtra {
  OutreachJob Job;
  std::string Kind, Message;
  bool operator==(const OutreachExtra&) const = default;
};

// A note to somebody on LinkedIn, and how far it got.
struct OutreachDraft {
  int64_t ID = 0;
  tasks::Recruiter Recruiter;
  std::string Note;    // of the invitation
  std::string Status;  // "drafted", "sent", "accepted", "replied", "interviewing", "closed" or "skipped"
  Time CreatedAt, UpdatedAt;
  OutreachJob Job;
  std::string Kind;          // "applied" when it follows an application
  std::string Message;       // for after the invitation
  bool WithoutNote = false;  // the invitation went out without its note
  std::optional<Time> MessagedAt;
  bool Unconfirmed =
      false;  // he clicked Send, and LinkedIn didn't show what became of it; kept by the LinkedIn features
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("recruiter", self.Recruiter);
    field("note", self.Note);
    field("status", self.Status);
    field("createdAt", self.CreatedAt);
    field("updatedAt", self.UpdatedAt);
    field("job", self.Job);
    field("kind", self.Kind);
    field("message", self.Message);
    field("withoutNote", self.WithoutNote);
    field("messagedAt", self.MessagedAt);
    field("unconfirmed", self.Unconfirmed);
  }
  bool operator==(const OutreachDraft&) const = default;
};

struct OutreachStats {
  int64_t Contacted = 0, Accepted = 0, Replied = 0;
  double AcceptRate = 0;
  static void fields(auto& self, auto&& field) {
    field("contacted", self.Contacted);
    field("accepted", self.Accepted);
    field("replied", self.Replied);
    field("acceptRate", self.AcceptRate);
  }
  bool operator==(const OutreachStats&) const = default;
};

}  // namespace quillon::store
