#pragma once
// What helps to repair a read after LinkedIn changed a page: how the page is built, and nothing of what it says. The
// user copies these files and sends them himself.
#include <map>
#include <string>

#include "base/files.h"
#include "base/json.h"
#include "base/time.h"

namespace quillon::linkedin {

struct Diagnostic {
  std::string What;  // the read that failed: "stats", "people", …
  Time At;
  std::string Page;                            // the kind of page, not its address
  std::map<std::string, int64_t> Found;        // how often each mark that the read looks for was there
  std::map<std::string, int64_t> Roles, Tags;  // how many elements of each
  static void fields(auto& self, auto&& field) {
    field("what", self.What);
    field("at", self.At);
    field("page", self.Page);
    field("found", self.Found);
    field("roles", self.Roles);
    field("tags", self.Tags);
  }
};

// Writes it into the folder, which is made where it is missing, and keeps the newest 5. Answers the file.
Result<files::fs::path> SaveDiagnostic(const files::fs::path& folder, const Diagnostic& diagnostic);

struct Collected {
  std::string Text;  // one JSON object; empty when there is none
  int64_t Count = 0;
};
// All that are kept, the newest first. A folder that doesn't exist holds none.
Result<Collected> Diagnostics(const files::fs::path& folder);

}  // namespace quillon::linkedin
