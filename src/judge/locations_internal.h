#pragma once
// The candidate's preferred locations, prepared once and compared with the locations of many jobs.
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

  // True when nothing can be compared: no place is preferred, or one of them is unknown to the program.
  bool off() const { return off_; }
  // The program knows some of the preferred places at least.
  bool knowsSome() const { return wanted_.want.any() || !wanted_.towns.empty(); }
  // "Remote US" is preferred: there he works from home, and goes to no office.
  bool hasRemoteOnly() const { return wanted_.want != offices_.want; }

  // Why a job is outside the preferred locations, or empty. A job whose work mode is unknown may be a remote one.
  std::string reason(const jobs::Job& job, std::string_view workMode) const;

  // The functions below may only be called when off() is false.
  struct Verdict {
    bool ok;              // no place outside of the preferred ones is named, or a part of the text is unclear
    bool decided;         // the text is clear enough to decide
    bool unsure = false;  // it names a town of the right state, whose distance is unknown
  };
  // For a remote job only the country of its location counts.
  Verdict judge(std::string_view location, bool remote = false) const { return judge(location, remote, wanted_); }
  Verdict judgeOffice(std::string_view location) const { return judge(location, false, offices_); }
  bool fits(const PlaceSet& named) const { return fits(named, wanted_); }  // the places of a job fit the wanted ones

 private:
  struct Wanted {
    void complete();
    PlaceSet want;                              // the preferred places and their metropolitan areas
    PlaceSet up;                                // these, and all places that contain them
    std::vector<std::string> towns;             // towns of Brazil that the index of places doesn't contain
    std::set<std::string, std::less<>> states;  // the states of Brazil (two letters) that contain the preferred places
  };
  static Verdict judge(std::string_view location, bool remote, const Wanted& wanted);
  static bool fits(const PlaceSet& named, const Wanted& wanted);
  // A job in "UK or Europe" is open to all of Europe, one in "Lisbon, Europe" isn't.
  static bool fitsRegion(std::string_view location, const Wanted& wanted);

  bool off_;
  Wanted wanted_, offices_;  // all preferred places, and those where he would also go to an office
};

}  // namespace quillon::judge
