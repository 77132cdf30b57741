#pragma once
// Records of jobs found on LinkedIn, exchanged between the pipeline and the code that reads LinkedIn in the user's
// window.
#include "pipeline/records.h"

namespace quillon::pipeline {

// A posting as it stands in a list of results.
struct LinkedInCard {
  std::string JobID;  // LinkedIn's number
  std::string Title, Company, Location;
  std::string WorkMode;
  bool EasyApply = false;  // candidates apply on LinkedIn itself
  Time PostedAt;
};

// The result of importing a list of cards.
struct LinkedInImport {
  int64_t Read = 0, Added = 0, Known = 0, Filtered = 0;
  int64_t Waiting = 0;  // jobs whose description must still be read, including those of earlier imports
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
  std::string ID;     // the stored job's id
  std::string JobID;  // LinkedIn's number
  bool EasyApply = false;
};

// The description of a posting for which candidates apply on LinkedIn itself begins with this.
inline constexpr std::string_view EasyApplyNote = "Found on LinkedIn (Easy Apply: apply there yourself).\n\n";

// A posting that was read as a whole.
struct LinkedInPosting {
  std::string JobID, Title, Company, Location, Description;
  std::string ApplyURL;  // the employer's address for applying, outside of LinkedIn; empty when there is none
  bool EasyApply = false;
};

struct LinkedInUpgrade {
  ManualJobResult Result;
  std::string ATS;        // the kind of job board to which that address has led
  bool Filtered = false;  // the whole posting has shown that the job doesn't suit
};

}  // namespace quillon::pipeline
