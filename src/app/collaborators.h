#pragma once
#include "app/features.h"
#include "app/pipeline_documents.h"
#include "runtime/applier.h"

namespace quillon::app {

// What the page is told when a site's form isn't as the program knows it: the vendor's name, never the employer's.
struct BreakageEvent {
  std::string ATS, Adapter;
  int64_t Step = 0;
  std::string What, Fallback;
  static void fields(auto& self, auto&& field) {
    field("ats", self.ATS);
    field("adapter", self.Adapter);
    field("step", self.Step);
    field("what", self.What);
    field("fallback", self.Fallback);
  }
};

// Whose profile it is, and who must hear of a change.
sync::ProfileSync::Options SyncOptions(Features& features, store::Store& store);

// The pipeline with its real collaborators: the Quillon service, the job boards, the documents, and the rest of the
// program.
pipeline::Options PipelineOptions(Features& features, crash::AppReports& crashes,
                                  std::shared_ptr<DocumentRenderer> documents,
                                  std::shared_ptr<runtime::BrowserApplier> applier);

}  // namespace quillon::app
