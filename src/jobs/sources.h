#pragma once
// What the program knows of each job source, in one table. Its addresses and page sizes stand in sites/services.h, the
// code that reads it in ats.
#include <algorithm>
#include <string_view>

namespace quillon::jobs {

// How saved postings of a source are checked: one listing answers for all, or for those in the pages that were read, or
// each posting is asked for alone. Boards of many employers' remote jobs have no way.
enum class Checked { no, byListing, byPages, oneByOne };

struct Source {
  std::string_view Name;
  Checked How = Checked::no;
  bool OfOneCompany = false;  // each of its boards belongs to one company, and can be learned
  bool OpenOnly = true;       // what it lists is open, however old its date
};
inline constexpr Source Sources[] = {{"greenhouse", Checked::byListing, true},
                                     {"lever", Checked::byListing, true},
                                     {"ashby", Checked::byListing, true},
                                     {"workable", Checked::byListing, true},
                                     {"workday", Checked::oneByOne, true},
                                     {"smartrecruiters", Checked::oneByOne, true},
                                     {"recruitee", Checked::byListing, true},
                                     {"gupy", Checked::byPages, true},
                                     {"solides", Checked::byPages, true},
                                     {"google_jobs", Checked::no, false, false},
                                     {"himalayas"},
                                     {"jobicy"},
                                     {"remoteok"},
                                     {"weworkremotely"},
                                     {"inhire", Checked::byListing, true},
                                     {"quickin", Checked::byPages, true},
                                     {"recrutei", Checked::byListing, true},
                                     {"teamtailor", Checked::byListing, true}};

constexpr const Source* FindSource(std::string_view name) {  // or null
  const auto found = std::ranges::find(Sources, name, &Source::Name);
  return found == std::end(Sources) ? nullptr : found;
}

}  // namespace quillon::jobs
