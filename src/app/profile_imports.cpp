/*
 * Brings a résumé or a LinkedIn profile into the layered profile and takes such an import back. A
 * first résumé and a LinkedIn profile each end in saveImport, which replaces the layer of their
 * source and reports what that added. A later résumé goes through the reviews instead, in the
 * order preview, apply, undo. A LinkedIn profile in another name waits in doubtful_ until the user
 * has decided. Two locks matter here: doubting_ guards that waiting profile and is taken before
 * Editing, which covers reading and saving the layers.
 */
#include "app/profile_imports.h"

#include "assist/linked_in.h"
#include "base/digest.h"
#include "base/text.h"
#include "linkedin/people.h"
#include "render/extract.h"
#include "sync/state_keys.h"

namespace quillon::app {
namespace {

// Both go with the person (Store::RestoreSyncData).
constexpr std::string_view undoKey = "linkedin.importUndo", sameKey = "linkedin.alsoNamed";

// The last LinkedIn import: what was there before, and how to recognise that only it has changed the profile.
struct LinkedInUndo {
  // Absent when the import brought the first LinkedIn layer.
  std::optional<profile::Profile> Before;
  // The fingerprint of the layers with the import in place. An undo is allowed only while the
  // stored ones still give the same.
  std::string After;
  static void fields(auto& self, auto&& field) {
    field("before", self.Before);
    field("after", self.After);
  }
};

// Hashes what was seen, then each layer under the name of its source, in the order of the map. A
// change to any of them gives another value, so an edit by hand bars the undo just as another
// import does.
std::string fingerprint(const profile::Layers& layers, const profile::Seen& seen) {
  std::string all = json::write(seen);
  for (const auto& [source, layer] : layers) all += fmt::format("\n{}\n{}", source, json::write(layer));
  return sha256Hex(all);
}

// Whose LinkedIn profile this is: his name, or what the address of his page makes of it.
std::string memberOf(const profile::Profile& profile) {
  if (!text::isBlank(profile.Basics.Name)) return std::string(text::trim(profile.Basics.Name));
  for (const profile::Link& link : profile.Basics.Links)
    if (const std::string slug = linkedin::SlugFromURL(link.URL); !slug.empty()) return slug;
  return {};
}

}  // namespace

ProfileImports::ProfileImports(Core& core, Profiles& profiles, ServiceHooks& service, ProfilePage& page)
    : core_(core),
      profiles_(profiles),
      service_(service),
      page_(page),
      reviews_({.Editing = profiles.Editing,
                .Extract = [&service](const Context& context, std::string_view text) -> Result<profile::Profile> {
                  // The client is fetched anew at each call, not once at construction, and the
                  // inner TRY passes on the error when there is none.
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
  // Doesn't wait: a second import fails at once. The turn lasts as long as the returned hold, so
  // callers must keep it in a variable until they are done.
  Turn::Hold busy = core_.Busy.tryTake();
  if (!busy) return i18n::Errorf("another import is already running", "já há outra importação em andamento");
  return busy;
}

void ProfileImports::tellStatus(std::string_view status) { core_.Emit("resume:status", status); }

// ---- the first résumé ---------------------------------------------------------------------------------------------

Result<ImportResult> ProfileImports::ImportResume() {
  const files::fs::path file = TRY(chooseResume());
  return core_.Enter([&](store::Store& store) -> Result<ImportResult> {
    // Comes before the turn is taken and before any status is sent, so closing the file window
    // neither fails because of another import nor shows as an error.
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
  // Stays "error" until the last step has succeeded. Each early return, those hidden in TRY
  // included, thus ends with that status, and the page is never left at "extracting".
  std::string_view end = "error";
  const Finally ending([&] { status(end); });

  status("reading_file");
  const std::string text = TRY(render::ExtractFile(core_.Run(), file));
  status("extracting");
  const auto extracted = [&]() -> Result<tasks::ExtractProfileResponse> {
    return TRY(service_.Client())->ExtractProfile(core_.Run(), profile::SourceResume, text);
  }();
  if (!extracted) return i18n::Errorf("extract resume: {}", "ler o currículo: {}", extracted.error());
  // The file is kept only after its text has been extracted, so a résumé that the service couldn't
  // read leaves no copy in the store.
  if (const auto kept = store.ImportFile("resume", file); !kept) return fail("save resume file: {}", kept.error());
  // Worked out before the save, so that a failure here leaves the profile as it was.
  std::vector<std::string> leftOut = TRY(LeftOut(store, text, extracted->Profile));
  ImportResult result = TRY(saveImport(store, profile::SourceResume, extracted->Profile));
  result.LeftOut = std::move(leftOut);
  end = "done";
  return result;
}

Result<ImportResult> ProfileImports::saveImport(store::Store& store, std::string_view source,
                                                const profile::Profile& profile) {
  // Held from the read to the save, so that the layers compared and fingerprinted here are those
  // that the save builds on.
  std::lock_guard editing(profiles_.Editing);
  Profiles::Merged before = TRY(profiles_.Read());
  std::map<std::string, std::string> state;
  if (source == profile::SourceLinkedIn) {
    LinkedInUndo undo;
    const auto layer = before.Layers.find(std::string(source));
    // The old layer moves into the undo record and the new one takes its place in this copy only.
    // The merged profile in before.Profile is untouched, and the comparison below relies on that.
    if (layer != before.Layers.end()) undo.Before = std::move(layer->second);
    before.Layers[std::string(source)] = profile;
    // Computed from the layers as they will be, so that the undo record can go to the store in the
    // same call as the layer it belongs to.
    undo.After = fingerprint(before.Layers, TRY(profiles_.LoadSeen()));
    state.emplace(undoKey, json::write(undo));
  }
  TRY(store.SaveLayers({{std::string(source), profile}}, state));
  core_.ProfileChanged();
  ImportResult result{.Outcome = "imported"};
  result.State = TRY(page_.State());
  // Compares the merged profiles, not the layers: a résumé with Go, SQL and Kafka adds one skill
  // to a profile that already has the first two.
  result.Added = profile::Added(before.Profile, result.State.Profile);
  result.Changes = profile::DiffResume({}, before.Profile, {}, result.State.Profile);
  return result;
}

// ---- LinkedIn -----------------------------------------------------------------------------------------------------

Result<ImportResult> ProfileImports::ConnectLinkedIn() {
  return core_.Enter([&](store::Store& store) -> Result<ImportResult> {
    ImportResult result{.Outcome = "cancelled"};
    const auto keep = [&](const profile::Profile& profile) -> Result<void> {
      result = TRY(takeLinkedIn(store, profile));
      return {};
    };
    // True means that a profile was read and keep has filled the whole result. Otherwise the
    // prepared "cancelled" stands and lacks only its state.
    if (!TRY(core_.Now().LinkedIn->SignIns.ReadProfile(keep))) result.State = TRY(page_.State());
    return result;
  });
}

Result<ImportResult> ProfileImports::takeLinkedIn(store::Store& store, const profile::Profile& profile) {
  OtherMember member{memberOf(profile), TRY(profiles_.Read()).Profile.Basics.Name};
  std::lock_guard lock(doubting_);
  // A new reading replaces the one that was waiting, whatever comes of it.
  doubtful_.reset();
  // The stored answer holds both names, so it spares the question only for the same pair. If
  // either name changes, the user is asked again.
  if (!linkedin::AnotherPerson(member.Profile, member.Name) || TRY(store.Get(sameKey)) == json::write(member))
    return saveImport(store, profile::SourceLinkedIn, profile);
  TRY(core_.Now().LinkedIn->SignIns.Doubt());
  ImportResult result{.Outcome = "other", .Other = member};
  result.State = TRY(page_.State());
  // Comes last because it moves the member away, of which the result has already taken its copy.
  doubtful_ = {profile, std::move(member)};
  return result;
}

Result<ImportResult> ProfileImports::ResolveLinkedInMember(std::string choice) {
  return core_.Enter([&](store::Store& store) -> Result<ImportResult> {
    if (choice != "use" && choice != "leave") return fail("choice must be use or leave, got {}", text::quoted(choice));
    assist::SignIns& signIns = core_.Now().LinkedIn->SignIns;
    std::lock_guard lock(doubting_);
    if (choice == "leave") {
      // Forgotten before signing out, so that the profile is gone even if that fails.
      doubtful_.reset();
      TRY(signIns.SignOut());
      ImportResult result{.Outcome = "cancelled"};
      result.State = TRY(page_.State());
      return result;
    }
    // He answered for the profile that he saw.
    if (!doubtful_ || TRY(profiles_.Read()).Profile.Basics.Name != doubtful_->member.Profile)
      return i18n::Errorf("this LinkedIn profile is no longer here; read it again",
                          "este perfil do LinkedIn não está mais aqui; leia-o de novo");
    const Turn::Hold busy = TRY(alone());
    // Remembers the pair of names, so that the next reading of this account is taken over without
    // asking.
    TRY(store.Set(sameKey, json::write(doubtful_->member)));
    ImportResult result = TRY(saveImport(store, profile::SourceLinkedIn, doubtful_->profile));
    // Only after the save: if that failed, the profile is still waiting and the user can answer
    // again.
    doubtful_.reset();
    TRY(signIns.Worked());
    return result;
  });
}

Result<OnboardingState> ProfileImports::UndoLinkedInImport() {
  return core_.Enter([&](store::Store& store) -> Result<OnboardingState> {
    const Turn::Hold busy = TRY(alone());
    {
      // Covers both the comparison and the save, so that no edit made under the same lock can slip
      // in between and be lost.
      std::lock_guard editing(profiles_.Editing);
      LinkedInUndo undo;
      if (!TRY(store.GetJSON(undoKey, undo)))
        return i18n::Errorf("there is no LinkedIn import to undo", "não há importação do LinkedIn para desfazer");
      if (fingerprint(TRY(store.Sources()), TRY(profiles_.LoadSeen())) != undo.After)
        return i18n::Errorf("your profile changed after the LinkedIn import, so it can no longer be undone",
                            "seu perfil mudou depois da importação do LinkedIn, então ela não pode mais ser desfeita");
      // He had said that another name is his; that is open again.
      if (!TRY(store.Get(sameKey)).empty()) TRY(core_.Now().LinkedIn->SignIns.Doubt());
      // Puts the earlier layer back and clears both the undo record and the accepted name in one
      // call.
      TRY(store.SaveLayers({{std::string(profile::SourceLinkedIn), undo.Before}},
                           {{std::string(undoKey), ""}, {std::string(sameKey), ""}}));
    }
    core_.ProfileChanged();
    return page_.State();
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
    // From here on the moved-from applied.Review must not be asked: an optional still counts as
    // filled after a move. The next line therefore looks at the result.
    result.Review = std::move(applied.Review);
    if (!result.Review) core_.ProfileChanged();
    result.State = TRY(page_.State());
    return result;
  });
}

Result<OnboardingState> ProfileImports::UndoResumeImport() {
  return core_.Enter([&](store::Store& store) -> Result<OnboardingState> {
    const Turn::Hold busy = TRY(alone());
    // A failed undo returns here, so the change is announced only when there was one.
    TRY(reviews_.Undo(store));
    core_.ProfileChanged();
    return page_.State();
  });
}

}  // namespace quillon::app
