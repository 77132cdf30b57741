#include "app/profile_imports.h"

#include "assist/linked_in.h"
#include "render/extract.h"

namespace quillon::app {

ProfileImports::ProfileImports(Core& core, Profiles& profiles, ServiceHooks& service, ProfilePage& page)
    : core_(core),
      profiles_(profiles),
      service_(service),
      page_(page),
      reviews_({.Editing = profiles.Editing,
                .Extract = [&service](const Context& context, std::string_view text) -> Result<profile::Profile> {
                  return TRY(TRY(service.Client())->ExtractProfile(context, profile::SourceResume, text)).Profile;
                }}) {}

Result<files::fs::path> ProfileImports::chooseResume() {
  // Before the call is let in: an open file window must not hold up the end of the program.
  TRY(core_.Store());
  window::Shell* shell = core_.Now().Shell;
  if (!shell) return fail(ErrStarting);
  return TRY(
      shell->OpenFile(i18n::T("Choose your resume", "Escolha seu currículo"),
                      {i18n::T("Resumes (*.pdf, *.docx, *.txt, *.md)", "Currículos (*.pdf, *.docx, *.txt, *.md)"),
                       {"*.pdf", "*.docx", "*.txt", "*.md"}}));
}

Result<Turn::Hold> ProfileImports::alone() {
  Turn::Hold busy = core_.Busy.tryTake();
  if (!busy) return i18n::Errorf("another import is already running", "já há outra importação em andamento");
  return busy;
}

void ProfileImports::tellStatus(std::string_view status) { core_.Emit("resume:status", status); }

// ---- the first résumé ---------------------------------------------------------------------------------------------

Result<ImportResult> ProfileImports::ImportResume() {
  const files::fs::path file = TRY(chooseResume());
  return core_.Enter([&](store::Store& store) -> Result<ImportResult> {
    if (file.empty()) {
      ImportResult result{.Outcome = "cancelled"};
      result.State = TRY(page_.State());
      return result;
    }
    const Turn::Hold busy = TRY(alone());
    return importResume(store, file);
  });
}

Result<ImportResult> ProfileImports::importResume(store::Store& store, const files::fs::path& file) {
  const auto status = [&](std::string_view text) { tellStatus(text); };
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
  core_.KickSync();
  ImportResult result{.Outcome = "imported"};
  result.State = TRY(page_.State());
  result.Added = profile::Added(before, result.State.Profile);
  return result;
}

// ---- LinkedIn -----------------------------------------------------------------------------------------------------

Result<ImportResult> ProfileImports::ConnectLinkedIn() {
  return core_.Enter([&](store::Store& store) -> Result<ImportResult> {
    ImportResult result{.Outcome = "cancelled"};
    const auto keep = [&](const profile::Profile& profile) -> Result<void> {
      result = TRY(saveImport(store, profile::SourceLinkedIn, profile));
      return {};
    };
    if (!TRY(core_.Now().LinkedIn->SignIns.ReadProfile(keep))) result.State = TRY(page_.State());
    return result;
  });
}

// ---- a later one --------------------------------------------------------------------------------------------------

Result<ResumeReview> ProfileImports::PreviewResumeImport() {
  const files::fs::path file = TRY(chooseResume());
  return core_.Enter([&](store::Store& store) -> Result<ResumeReview> {
    if (file.empty()) return ResumeReview{.Outcome = "cancelled"};
    const Turn::Hold busy = TRY(alone());
    return reviews_.Preview(core_.Run(), store, file, [&](std::string_view status) { tellStatus(status); });
  });
}

Result<ResumeApplyResult> ProfileImports::ApplyResumeImport(std::string token,
                                                            std::vector<profile::Decision> decisions) {
  return core_.Enter([&](store::Store& store) -> Result<ResumeApplyResult> {
    const Turn::Hold busy = TRY(alone());
    auto applied = TRY(reviews_.Apply(store, token, decisions));
    ResumeApplyResult result{.Outcome = applied.Review ? "changed" : "applied", .Applied = applied.Count};
    result.Review = std::move(applied.Review);
    if (!result.Review) {
      core_.KickSync();
      core_.RefilterJobs();
    }
    result.State = TRY(page_.State());
    return result;
  });
}

Result<OnboardingState> ProfileImports::UndoResumeImport() {
  return core_.Enter([&](store::Store& store) -> Result<OnboardingState> {
    const Turn::Hold busy = TRY(alone());
    TRY(reviews_.Undo(store));
    core_.KickSync();
    core_.RefilterJobs();
    return page_.State();
  });
}

}  // namespace quillon::app
