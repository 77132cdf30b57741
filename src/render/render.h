#pragma once
// A résumé and a cover letter as documents. The same record gives the page that is printed as PDF and the Word
// document, so that both read alike. Pure functions: any number of threads may call them at once.
#include <string>
#include <string_view>

#include "resume/resume.h"

namespace quillon::render {

using Paper = std::string;
inline constexpr std::string_view Letter = "Letter";
inline constexpr std::string_view A4 = "A4";

struct Options {
  Paper PaperSize;       // anything but the two above: the paper usual where the candidate lives
  std::string Language;  // of a cover letter; a résumé says its own
  double Space = 1;      // between a résumé's entries, as a part of the usual one
};

// The page of a résumé.
Result<std::string> HTML(const resume::Resume& resume, const Options& options);
// The page of a letter, in the same look. Blank lines separate the body's paragraphs.
Result<std::string> CoverLetterHTML(std::string_view name, std::string_view body, const resume::Contact& contact,
                                    const Options& options);
// The résumé as a Word document: the bytes of a .docx file.
Result<std::string> DOCXWith(const resume::Resume& resume, const Options& options);

// Letter in the United States, A4 elsewhere, and for whoever reads Portuguese.
Paper PaperFor(const resume::Contact& contact, std::string_view language);
// "Nora-Vale-Resume-Acme.pdf". Only ASCII letters, digits and hyphens stand in it.
std::string FileName(std::string_view company, std::string_view extension, const resume::Resume& resume);

}  // namespace quillon::render
