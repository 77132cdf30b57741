#pragma once
// The candidate's preferred locations, prepared once and held against the locations of jobs.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "judge/places_internal.h"

namespace quillon::judge {

class LocationFilter {
 public:
  explicit LocationFilter(const std::vector<std::string>& preferred);

  // True when there is nothing to hold against: no place is preferred, or one that the program doesn't know.
  bool off() const { return off_; }

  // Why a job is outside the preferred locations, or empty.
  std::string reason(const jobs::Job& job, std::string_view workMode) const;

  // The operations below don't look at off().
  struct Verdict {
    bool ok;       // no place outside is named, or a part of the text is vague
    bool decided;  // the text settles the question
  };
  // A remote job is bound to the country of its location only.
  Verdict judge(std::string_view location, bool remote = false) const;
  bool fits(const PlaceSet& named) const;  // the places of a job fit the wanted ones

 private:
  bool fitsRegion(std::string_view location) const;  // "UK or Europe" is open in all of Europe, "Lisbon, Europe" isn't

  bool off_;
  PlaceSet want_;                   // the preferred places and their metropolitan areas
  PlaceSet up_;                     // these and all that contain them
  std::vector<std::string> towns_;  // preferred towns of Brazil that are no places of their own
};

}  // namespace quillon::judge
