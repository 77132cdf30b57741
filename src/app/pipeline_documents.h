#pragma once
// The pipeline's documents, made by the program's printer.
#include "pipeline/options.h"
#include "render/printer.h"

namespace quillon::app {

class DocumentRenderer final : public pipeline::Renderer {
 public:
  // The printer's browser starts with the first document and lives under this context.
  explicit DocumentRenderer(const Context& life) : printer_(life) {}
  void Close() { printer_.Close(); }  // for good

  Result<Documents> Resume(const Context& context, const resume::Resume& resume) override {
    auto made = TRY(printer_.Resume(context, resume));
    return Documents{std::move(made.PDF), std::move(made.DOCX)};
  }
  Result<std::string> CoverLetter(const Context& context, std::string_view name, const resume::Contact& contact,
                                  std::string_view letter, std::string_view language) override {
    return printer_.CoverLetter(context, name, contact, letter,
                                {.PaperSize = render::PaperFor(contact, language), .Language = std::string(language)});
  }
  std::string FileName(std::string_view company, std::string_view extension,
                       const resume::Resume& resume) const override {
    return render::FileName(company, extension, resume);
  }

 private:
  render::PDFRenderer printer_;
};

}  // namespace quillon::app
