#pragma once
// What the pipeline and whoever reads LinkedIn in the user's window exchange about jobs found there.
#include "pipeline/records.h"

namespace quillon::pipeline {

// A posting as a search lists it.
struct LinkedInCard {
  std::string JobID;  // LinkedIn's number
  std::string Title, Company, Location;
  std::string WorkMode;
  bool EasyApply = false;  // applied for on LinkedIn itself
  Time PostedAt;
};

// What became of a list of cards.
struct LinkedInImport {
  int64_t Read = 0, Added = 0, Known = 0, Filtered = 0;
  int64_t Waiting = 0;  // jobs whose description is still to be read, those of earlier imports too
  static void fields(auto& self, auto&& field) {
    field("read", self.Read);
    field("added", self.Added);
    field("known", self.Known);
    field("filtered", self.Filtered);
    field("waiting", self.Waiting);
  }
  bool operator==(const LinkedInImport&) const = default;
};

struct LinkedInNext {
  std::string ID;     // of the job here
  std::string JobID;  // LinkedIn's number
  bool EasyApply = false;
};

// Begins the description of a posting that is applied for on LinkedIn itself.
inline constexpr std::string_view EasyApplyNote = "Found on LinkedIn (Easy Apply: apply there yourself).\n\n";

// One posting, read as a whole.
struct LinkedInPosting {
  std::string JobID, Title, Company, Location, Description;
  std::string ApplyURL;  // outside LinkedIn; empty when there is none
  bool EasyApply = false;
};

struct LinkedInUpgrade {
  ManualJobResult Result;
  std::string ATS;        // the job board that the apply link led to
  bool Filtered = false;  // the whole posting showed that the job doesn't suit
};

}  // namespace quillon::pipeline
