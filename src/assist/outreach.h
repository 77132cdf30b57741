#pragma once
// People that the user writes to about work: their drafts, the invitation, and the message once they have accepted. The
// program opens the page and fills in the text; he sends it.
#include <mutex>

#include "assist/steps.h"
#include "store/linkedin_records.h"

namespace quillon::assist {

// One job with everybody the user writes to about it.
struct JobFollowUp {
  std::string JobID, Title, Company;
  bool Applied = false;
  std::optional<Time> AppliedAt;
  std::optional<store::JobPoster> Poster;
  std::vector<store::OutreachDraft> Drafts;
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("title", self.Title);
    field("company", self.Company);
    field("applied", self.Applied);
    field("appliedAt", self.AppliedAt);
    field("poster", self.Poster);
    field("drafts", self.Drafts);
  }
};

class Outreach {
 public:
  Outreach(const Outside& outside, Warnings& warnings, Pacing& pacing, Steps& steps)
      : outside_(outside), warnings_(warnings), pacing_(pacing), steps_(steps) {}

  Result<store::OutreachDraft> DraftOutreach(tasks::Recruiter recruiter);
  Result<std::vector<store::OutreachDraft>> ListOutreachDrafts();
  Result<void> SetOutreachStatus(int64_t id, std::string status);
  Result<void> UpdateOutreachNote(int64_t id, std::string note);
  Result<void> DeleteOutreachDraft(int64_t id);
  Result<store::OutreachStats> GetOutreachStats() { return outside_.Store.OutreachStats(); }

  Result<JobFollowUp> GetJobFollowUp(std::string jobID);
  Result<store::OutreachDraft> DraftJobOutreach(tasks::Recruiter recruiter, std::string jobID);
  Result<void> UpdateOutreachMessage(int64_t id, std::string message);
  Result<void> SetOutreachMessaged(int64_t id, bool sent);  // by his own hand

  Result<LinkedInAssist> OpenOutreachAssist(int64_t id);      // the invitation with its note
  Result<LinkedInAssist> OpenOutreachInviteBare(int64_t id);  // without it
  Result<LinkedInAssist> OpenOutreachMessage(int64_t id);

 private:
  struct JobLink {
    store::OutreachJob Job;
    tasks::OutreachJob Facts;
  };
  Result<JobLink> jobLink(const std::string& id) const;
  Result<store::OutreachDraft> draft(const tasks::Recruiter& recruiter, const std::optional<JobLink>& job);
  Result<store::OutreachDraft> reachable(int64_t id) const;  // the draft, with an address that may be opened
  Result<void> noteOpened(int64_t id) const;
  Result<LinkedInAssist> invite(const store::OutreachDraft& draft, bool bare);

  // Drafts that LinkedIn perhaps has: he clicked Send, and nothing showed what became of it.
  std::vector<int64_t> unconfirmed() const;
  void setUnconfirmed(int64_t id, bool unconfirmed);
  std::vector<store::OutreachDraft> marked(std::vector<store::OutreachDraft> drafts) const;

  const Outside& outside_;
  Warnings& warnings_;
  Pacing& pacing_;
  Steps& steps_;
  std::mutex confirming_;  // from reading that list to writing it
};

// How much of a name (a person, a title, a company) and of a headline is kept.
inline constexpr size_t mostName = 200, mostHeadline = 500;
// The first so many characters, without white space at the end.
std::string Clipped(std::string_view text, size_t characters);
// Names on one line and of a sensible length; an error when something is missing or the address isn't LinkedIn's.
Result<tasks::Recruiter> CleanRecruiter(const tasks::Recruiter& recruiter);
Result<void> CheckLinkedInURL(std::string_view address);  // none is fine
// Those who accepted and whose message wasn't sent yet.
std::vector<int64_t> PendingMessages(const std::vector<store::OutreachDraft>& drafts);

}  // namespace quillon::assist
