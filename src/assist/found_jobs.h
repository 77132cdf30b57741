#pragma once
// Jobs that the user finds on LinkedIn: a search is taken over as it stands in his window, and each posting is read
// when he opens it there, or has the next one opened.
#include "assist/reads.h"
#include "pipeline/service.h"
#include "store/linkedin_records.h"

namespace quillon::assist {

struct LinkedInJobsImport : pipeline::LinkedInImport {
  int64_t NotLoaded = 0;  // results that LinkedIn hadn't filled in yet
  static void fields(auto& self, auto&& field) {
    pipeline::LinkedInImport::fields(self, field);
    field("notLoaded", self.NotLoaded);
  }
};

struct LinkedInJobResult {
  pipeline::ManualJobResult Result;
  bool EasyApply = false;
  std::string ApplyURL, ATS;
  std::optional<store::JobPoster> Poster;
  static void fields(auto& self, auto&& field) {
    field("result", self.Result);
    field("easyApply", self.EasyApply);
    field("applyUrl", self.ApplyURL);
    field("ats", self.ATS);
    field("poster", self.Poster);
  }
};

struct LinkedInOpenNext {
  std::optional<LinkedInJobResult> Job;  // nothing: no job waits. Without an id in it: it stopped waiting meanwhile
  bool Filtered = false;                 // it turned out not to suit
  int64_t Waiting = 0;
  static void fields(auto& self, auto&& field) {
    field("job", self.Job);
    field("filtered", self.Filtered);
    field("waiting", self.Waiting);
  }
};

class FoundJobs {
 public:
  FoundJobs(const Outside& outside, linkedin::Assistant& assistant, Warnings& warnings, Reads& reads)
      : outside_(outside), assistant_(assistant), warnings_(warnings), reads_(reads) {}

  std::string LinkedInWindowPage() const { return assistant_.WindowPage(); }
  Result<LinkedInJobsImport> ImportLinkedInJobs();
  Result<int64_t> LinkedInJobsWaiting();
  Result<LinkedInOpenNext> LinkedInOpenNextJob();
  Result<LinkedInJobResult> AddLinkedInJob();  // the posting that the window shows

 private:
  std::optional<store::JobPoster> savePoster(const std::string& jobID, const linkedin::JobPoster& poster) const;
  void passOver(const std::string& id);

  const Outside& outside_;
  linkedin::Assistant& assistant_;
  Warnings& warnings_;
  Reads& reads_;
  std::mutex mutex_;
  std::optional<Time> last_;
  std::vector<std::string> tried_;  // without success, since the last import
};

}  // namespace quillon::assist
