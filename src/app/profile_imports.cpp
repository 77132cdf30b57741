#include "app/profile_imports.h"

#include "render/extract.h"

namespace quillon::app {

Result<ImportResult> ProfileImports::ImportResume() {
  // Before the call is let in: an open file window must not hold up the end of the program.
  TRY(core_.Store());
  window::Shell* shell = core_.Now().Shell;
  if (!shell) return fail(ErrStarting);
  const std::string file =
      TRY(shell->OpenFile(i18n::T("Choose your resume", "Escolha seu currículo"),
                          {i18n::T("Resumes (*.pdf, *.docx, *.txt, *.md)", "Currículos (*.pdf, *.docx, *.txt, *.md)"),
                           {"*.pdf", "*.docx", "*.txt", "*.md"}}));
  return core_.Enter([&](store::Store& store) -> Result<ImportResult> {
    if (file.empty()) {
      ImportResult result{.Outcome = "cancelled"};
      result.State = TRY(onboarding_.State());
      return result;
    }
    const Turn::Hold busy = core_.Busy.tryTake();
    if (!busy) return i18n::Errorf("another import is already running", "já há outra importação em andamento");
    return importResume(store, file);
  });
}

Result<ImportResult> ProfileImports::importResume(store::Store& store, const files::fs::path& file) {
  const auto status = [&](std::string_view text) { core_.Emit("resume:status", text); };
  std::string_view end = "error";
  const Finally ending([&] { status(end); });

  status("reading_file");
  const std::string text = TRY(render::ExtractFile(core_.Run(), file));
  status("extracting");
  const auto extracted = [&]() -> Result<tasks::ExtractProfileResponse> {
    return TRY(service_.Client())->ExtractProfile(core_.Run(), profile::SourceResume, text);
  }();
  if (!extracted) return i18n::Errorf("extract resume: {}", "ler o currículo: {}", extracted.error());
  if (const auto kept = store.ImportFile("resume", file); !kept) return fail("save resume file: {}", kept.error());
  ImportResult result = TRY(saveImport(store, profile::SourceResume, extracted->Profile));
  end = "done";
  return result;
}

Result<ImportResult> ProfileImports::saveImport(store::Store& store, std::string_view source,
                                                const profile::Profile& profile) {
  std::lock_guard editing(profiles_.Editing);
  const profile::Profile before = TRY(profiles_.Read()).Profile;
  TRY(store.SaveSource(source, profile));
  ImportResult result{.Outcome = "imported"};
  result.State = TRY(onboarding_.State());
  result.Added = profile::Added(before, result.State.Profile);
  return result;
}

}  // namespace quillon::app
