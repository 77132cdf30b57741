#pragma once
// His jobs and schools, as forms ask about them one by one.
#include <optional>
#include <string_view>
#include <vector>

#include "answers/form.h"
#include "answers/value.h"
#include "profile/profile.h"

namespace quillon::answers {

// Those that he has before all others, whatever their order in the profile.
std::vector<const profile::Experience*> JobsLatestFirst(const profile::Profile& profile);
// The position that he has, else the latest; null when there is none.
const profile::Experience* LatestJob(const profile::Profile& profile);

// Whether words name the job that he has now: "Present employer", "aktuelle Position", "Town of your current employer".
bool NamesPresentJob(std::string_view words);

// Whether words name his jobs or his schools and nothing else, as headings and buttons do.
std::optional<EntryKind> HistoryNamed(std::string_view words);

inline constexpr EntryKind ofHistory[]{EntryKind::Job, EntryKind::School};
// The same of his licences and certificates.
bool NamesCertificates(std::string_view words);

// A question below a heading over his jobs, schools or certificates, or in an entry of one of his languages.
struct OfHistory {
  EntryKind Kind = EntryKind::Job;
  std::string_view Part;    // what it asks for; empty when that isn't understood
  Value Told;               // by the entry that it is about, or else the latest
  bool IsPlace = false;     // where the job was
  bool OfEach = false;      // what is said of one job is true of no other
  bool Identifies = false;  // for whom, as what, or at which school
  bool Ends = false;        // until when
  bool StaysBlank = false;  // that, of the job that he still has, where no word says so
  bool IsDate = false;      // that, or since when
};

}  // namespace quillon::answers
