#pragma once
// The user's LinkedIn numbers over time, and who accepted his invitations: read behind his window.
#include "assist/reads.h"
#include "store/linkedin_records.h"

namespace quillon::assist {

struct LinkedInStats {
  std::vector<store::StatsSnapshot> Snapshots;  // of the last year, oldest first
  std::optional<Time> LastAt;                   // of the newest one ever
  std::vector<std::string> Missing;             // after a read: what it didn't find
  std::string Note;                             // after a read that stopped halfway: why
  static void fields(auto& self, auto&& field) {
    field("snapshots", self.Snapshots);
    field("lastAt", self.LastAt);
    field("missing", self.Missing);
    field("note", self.Note);
  }
};

struct AcceptanceCheck {
  std::string Page;  // "connections" or "sent"
  int64_t Seen = 0;  // people on it
  std::vector<int64_t> Accepted;
  int64_t Pending = 0;            // on the page "sent": invitations that still wait
  std::vector<int64_t> Messages;  // drafts whose message can be sent now
  static void fields(auto& self, auto&& field) {
    field("page", self.Page);
    field("seen", self.Seen);
    field("accepted", self.Accepted);
    field("pending", self.Pending);
    field("messages", self.Messages);
  }
};

class Numbers {
 public:
  Numbers(const Outside& outside, Reads& reads, Steps& steps, SignIns& signIns)
      : outside_(outside), reads_(reads), steps_(steps), signIns_(signIns) {}

  Result<LinkedInStats> GetLinkedInStats();
  Result<LinkedInStats> RefreshLinkedInStats();
  Result<LinkedInStats> MaybeRefreshLinkedInStats();  // reads at most once a day, and only where that bothers nobody
  Result<AcceptanceCheck> CheckAcceptances();

 private:
  Result<LinkedInStats> keep(const linkedin::StatsReport& report, std::string note);
  Result<bool> isDue();

  const Outside& outside_;
  Reads& reads_;
  Steps& steps_;
  SignIns& signIns_;
  std::mutex claiming_;
};

}  // namespace quillon::assist
