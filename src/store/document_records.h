#pragma once
// The documents made for a job, and copies of the documents that the user imported.
#include <optional>
#include <string>

#include "resume/facts.h"
#include "resume/resume.h"

namespace quillon::store {

// The résumé and cover letter that go out with an application.
struct Tailored {
  resume::Resume Resume;
  std::string CoverLetter;
  std::string PDFPath, DOCXPath, CoverLetterPDFPath;
  Time CreatedAt;
  bool Untailored = false;     // the candidate's default résumé, not written for this job
  bool DefaultChosen = false;  // the user wanted the default résumé; only together with Untailored
  // What it was made from; absent for documents of earlier versions, which didn't note it. The page isn't told.
  std::optional<resume::Facts> MadeFrom = {};
  static void fields(auto& self, auto&& field) {
    field("resume", self.Resume);
    field("coverLetter", self.CoverLetter);
    field("pdfPath", self.PDFPath);
    field("docxPath", self.DOCXPath);
    field("coverLetterPdfPath", self.CoverLetterPDFPath);
    field("createdAt", self.CreatedAt);
    field("untailored", self.Untailored);
    field("defaultChosen", self.DefaultChosen, json::omitEmpty);
  }
  bool operator==(const Tailored&) const = default;
};

// The service's answer, kept until its documents are rendered, so that a failed rendering needn't ask again.
struct TailorDraft {
  resume::Resume Resume;
  std::string CoverLetter;
  Time CreatedAt;
  std::optional<resume::Facts> MadeFrom = {};  // as above
  bool operator==(const TailorDraft&) const = default;
};

// A document that the user imported.
struct File {
  int64_t ID = 0;
  std::string Kind;    // "resume"
  std::string Path;    // of the copy in the data folder
  std::string SHA256;  // 64 lower-case digits
  Time CreatedAt;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("kind", self.Kind);
    field("path", self.Path);
    field("sha256", self.SHA256);
    field("createdAt", self.CreatedAt);
  }
  bool operator==(const File&) const = default;
};

}  // namespace quillon::store
