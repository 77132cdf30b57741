#pragma once
// The local rules that set a job aside before anything is spent on it. Reasons are short English texts, stored with the
// job and read back by ExplainReason; an empty one means that the job stays.
//
// Preparing the rules costs far more than judging a job: who judges many jobs makes one Screening and asks it for each.
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"

namespace quillon::judge {

// The rules of one profile. Safe from any thread; the classifier must outlive it.
class Screening {
 public:
  // `rules` are the preferences that listings are judged by (roles, locations, work mode, excluded companies). The
  // profile gives languages, residence and its own preferred locations to the judgement of a posting's requirements.
  Screening(const profile::Profile& profile, const profile::Preferences& rules, const Classifier* classifier);
  ~Screening();
  Screening(Screening&&) noexcept;

  // From the listing's fields alone: company, title, date, work mode, location. Nothing is stale at the zero time.
  std::string ListReason(const jobs::Job& job, const Time& now) const;
  // From everything: the work mode is taken from the description when the listing gave none, then the listing's rules,
  // then the excluded companies for which an agency says that it recruits, then the posting's requirements. A job whose
  // details are pending is judged by its listing.
  std::string Reason(const jobs::Job& job, const Time& now) const;

 private:
  struct Rules;
  std::unique_ptr<const Rules> rules_;
};

// ListReason of each job that has one, by job id.
std::map<std::string, std::string, std::less<>> PrefilterAt(const std::vector<jobs::Job>& jobs, const Time& now,
                                                            const Classifier* classifier,
                                                            const profile::Preferences& preferences);

// The first requirement in the posting's own words that excludes the candidate: a language, a disability, a residence.
std::string RequirementsReason(const jobs::Job& job, const profile::Profile& profile);

}  // namespace quillon::judge
