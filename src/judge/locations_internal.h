#pragma once
// The candidate's preferred locations, prepared once and held against the locations of jobs.
#include <set>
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
  // The program knows some of the preferred places at least.
  bool knowsSome() const { return wanted_.want.any() || !wanted_.towns.empty(); }
  // "Remote US" is preferred: there he works from home, and goes to no office.
  bool hasRemoteOnly() const { return wanted_.want != offices_.want; }

  // Why a job is outside the preferred locations, or empty. One of unknown mode may still be a remote job.
  std::string reason(const jobs::Job& job, std::string_view workMode) const;

  // The operations below don't look at off().
  struct Verdict {
    bool ok;              // no place outside is named, or a part of the text is vague
    bool decided;         // the text settles the question
    bool unsure = false;  // it names a town of the right state, and nobody knows how far away that is
  };
  // A remote job is bound to the country of its location only.
  Verdict judge(std::string_view location, bool remote = false) const { return judge(location, remote, wanted_); }
  Verdict judgeOffice(std::string_view location) const { return judge(location, false, offices_); }
  bool fits(const PlaceSet& named) const { return fits(named, wanted_); }  // the places of a job fit the wanted ones

 private:
  struct Wanted {
    void complete();
    PlaceSet want;                              // the preferred places and their metropolitan areas
    PlaceSet up;                                // these and all that contain them
    std::vector<std::string> towns;             // of Brazil, that are no places of their own
    std::set<std::string, std::less<>> states;  // of Brazil, in which the wanted places are, in two letters
  };
  static Verdict judge(std::string_view location, bool remote, const Wanted& wanted);
  static bool fits(const PlaceSet& named, const Wanted& wanted);
  // "UK or Europe" is open in all of Europe, "Lisbon, Europe" isn't.
  static bool fitsRegion(std::string_view location, const Wanted& wanted);

  bool off_;
  Wanted wanted_, offices_;  // all, and those where he also goes to an office
};

}  // namespace quillon::judge
