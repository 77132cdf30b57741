#pragma once
// The local rules that set jobs aside before the service is asked about them. The reasons are short English texts,
// which are stored with the job and read back by ExplainReason. An empty reason means that the job stays.
//
// Preparing the rules takes far longer than judging a job, so make one Screening for many jobs.
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"

namespace quillon::judge {

// The rules of one profile. It may be used from any thread, and must not outlive the classifier.
class Screening {
 public:
  // `rules` are the preferences for roles, locations, work mode and excluded companies. The profile's languages,
  // residence and preferred locations are compared with the requirements in a posting's description.
  Screening(const profile::Profile& profile, const profile::Preferences& rules, const Classifier* classifier);
  ~Screening();
  Screening(Screening&&) noexcept;

  // Judges only the fields of the listing: company, title, date, work mode and location. If `now` is the zero time, no
  // posting is too old.
  std::string ListReason(const jobs::Job& job, const Time& now) const;
  // Judges everything, in this order: the fields of the listing (with the description's work mode if the listing has
  // none), excluded companies for which an agency recruits, and the requirements in the description. A job whose
  // details aren't loaded yet is judged by its listing.
  std::string Reason(const jobs::Job& job, const Time& now) const;

 private:
  struct Rules;
  std::unique_ptr<const Rules> rules_;
};

// ListReason of each job that has one, by job id.
std::map<std::string, std::string, std::less<>> PrefilterAt(const std::vector<jobs::Job>& jobs, const Time& now,
                                                            const Classifier* classifier,
                                                            const profile::Preferences& preferences);

// The first requirement that excludes the candidate, in the posting's own words: a language, a disability or a
// residence.
std::string RequirementsReason(const jobs::Job& job, const profile::Profile& profile);

}  // namespace quillon::judge
