#pragma once
#include "app/features.h"
#include "app/pipeline_documents.h"

namespace quillon::app {

// The pipeline with its real collaborators: the Quillon service, the job boards, the documents, and the rest of the
// program.
pipeline::Options PipelineOptions(Features& features, crash::AppReports& crashes,
                                  std::shared_ptr<DocumentRenderer> documents);

}  // namespace quillon::app
