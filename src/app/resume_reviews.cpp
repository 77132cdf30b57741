/*
 * Takes a résumé from a chosen file into the profile in two steps, with a way back. Preview reads
 * the file, keeps a copy and publishes a Pending under a token. Apply takes it up by that token,
 * checks that the profile is still the one compared with, and writes the decided result along with
 * an undo record. Undo uses that record only while the profile has the fingerprint that the import
 * left. mutex_ guards just the pointer to the Pending, options_.Editing the profile in Apply and
 * Undo, and the two are never held together.
 */
#include "app/resume_reviews.h"

#include <algorithm>

#include "app/profiles.h"
#include "base/digest.h"
#include "base/task.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "profile/merge.h"
#include "render/extract.h"
#include "sync/state_keys.h"

namespace quillon::app {
namespace {

constexpr std::string_view undoKey = "profile.resumeUndo";

using Layer = std::optional<profile::Profile>;

// Gives nullopt for a layer that isn't stored, which an undo has to tell from one that is stored
// but empty.
Layer layerOf(const profile::Layers& layers, std::string_view source) {
  const auto layer = layers.find(std::string(source));
  return layer == layers.end() ? std::nullopt : Layer(layer->second);
}

// What a review is made from.
struct Base {
  profile::Layers Sources;
  profile::Seen Seen;
  List<std::string> Rejected;
  static void fields(auto& self, auto&& field) {
    field("Sources", self.Sources);
    field("Seen", self.Seen);
    field("Rejected", self.Rejected);
  }
  static Result<Base> read(store::Store& store) {
    Base base;
    base.Sources = TRY(store.Sources());
    // A key that isn't stored is no error: Seen and Rejected then keep their empty defaults.
    TRY(store.GetJSON(sync::SeenKey, base.Seen));
    TRY(store.GetJSON(sync::RejectedChangesKey, base.Rejected));
    return base;
  }
  profile::Profile merged() const { return MergedProfile(Sources, Seen); }
};

// What an undo puts back, and how it recognises that only the import has changed anything.
struct UndoBase {
  Layer User, Resume;
  // The text as it is stored, not parsed: Apply fingerprints what it is about to write, Undo what
  // it reads back, so both must agree to the byte.
  std::string Seen, Rejected;
  // These names go into the fingerprint kept in UndoRecord::After. Renaming or adding a field
  // makes undo records that are already stored unusable.
  static void fields(auto& self, auto&& field) {
    field("User", self.User);
    field("Resume", self.Resume);
    field("Seen", self.Seen);
    field("Rejected", self.Rejected);
  }
};
struct UndoRecord {
  Layer User, Resume;
  // Prefilled is put back too but has no place in UndoBase, so a change to it alone doesn't stand
  // in the way of an undo.
  std::string Seen, Rejected, Prefilled;
  std::string After;  // fingerprint of what the import left
  static void fields(auto& self, auto&& field) {
    field("user", self.User);
    field("resume", self.Resume);
    field("seen", self.Seen);
    field("rejected", self.Rejected);
    field("prefilled", self.Prefilled);
    field("after", self.After);
  }
};

template <class T>
std::string fingerprint(const T& value) {
  // Compares by the JSON text, so whatever is to count as a change must be listed in the type's
  // fields().
  return sha256Hex(json::write(value));
}

// The random part keeps two reviews' copies apart while the new one takes over from the old. The
// modes 0700 and 0600 leave access to the owner alone.
Result<files::fs::path> keepCopy(const files::fs::path& folder, const files::fs::path& file) {
  TRY(files::makeFolders(folder, 0700));
  const std::string content = TRY(files::read(file));
  files::fs::path copy = folder / fmt::format(".pending-resume-{}{}", randomHex(8), file.extension().string());
  TRY(files::writeAtomic(copy, content, 0600));
  return copy;
}

}  // namespace

Result<std::vector<std::string>> LeftOut(store::Store& store, std::string_view resume, const profile::Profile& read) {
  // The two JSON texts are simply joined to be searched as one; the result isn't a valid JSON
  // document.
  return profile::LeftOut(resume, json::write(read) + json::write(TRY(store.Achievements())));
}

// Runs when the last shared_ptr goes, so an Apply under way keeps its copy even if Cancel comes.
// The error_code form is used because a destructor must not throw.
ResumeReviews::Pending::~Pending() {
  std::error_code gone;
  if (!copy.empty()) files::fs::remove(copy, gone);
}

ResumeReview ResumeReviews::Pending::review() const {
  return {.Outcome = "review", .Token = token, .File = name, .Changes = changes, .Hidden = hidden, .LeftOut = leftOut};
}

Result<void> ResumeReviews::compare(store::Store& store, Pending& pending) {
  const Base base = TRY(Base::read(store));
  // Fingerprint and changes must come from the same Base, or Apply would take changes made from
  // another profile for current ones.
  pending.base = fingerprint(base);
  pending.changes =
      profile::DiffResume(base.Seen, base.merged(),
                          layerOf(base.Sources, profile::SourceResume).value_or(profile::Profile()), pending.next);
  // Assigned, not added, because Apply may compare the same Pending again. With three changes of
  // which one ID was rejected before, two stay and hidden is 1.
  pending.hidden = int64_t(std::erase_if(pending.changes, [&](const profile::Change& change) {
    return std::ranges::find(base.Rejected, change.ID) != base.Rejected.end();
  }));
  return {};
}

Result<ResumeReview> ResumeReviews::Preview(const Context& context, store::Store& store, const files::fs::path& file,
                                            const std::function<void(std::string_view)>& status) {
  std::string_view end = "error";
  // Declared early, so it runs after the later locals are gone: "done" or "error" is heard once
  // the copy of a replaced or failed review has been dropped. Each early return leaves `end` at
  // "error".
  const Finally ending([&] { status(end); });
  status("reading_file");
  const std::string text = TRY(render::ExtractFile(context, file));
  status("extracting");
  auto next = options_.Extract(context, text);
  if (!next) return i18n::Errorf("extract resume: {}", "ler o currículo: {}", next.error());
  TRY(context.check());

  const auto fresh = std::make_shared<Pending>();
  auto copy = keepCopy(store.Dir() / "files", file);
  if (!copy) return i18n::Errorf("keep the resume file: {}", "guardar o arquivo do currículo: {}", copy.error());
  // From here on the Pending owns the copy, and a failure further down removes it.
  fresh->copy = std::move(*copy);
  fresh->token = randomHex(16);
  fresh->name = file.filename().string();
  // Has to come before the move out of *next.
  fresh->leftOut = TRY(LeftOut(store, text, *next));
  fresh->next = std::move(*next);
  TRY(compare(store, *fresh));
  ResumeReview review = fresh->review();
  std::shared_ptr<Pending> before = fresh;
  {
    std::lock_guard lock(mutex_);
    // `before` now holds the review that was open, if there was one. It outlives the lock, so its
    // file is removed without holding mutex_.
    std::swap(pending_, before);
  }
  end = "done";
  return review;
}

void ResumeReviews::Cancel(std::string_view token) {
  // Declared ahead of the lock and therefore destroyed after it: the file is removed once mutex_
  // is free again.
  std::shared_ptr<Pending> dropped;
  std::lock_guard lock(mutex_);
  if (pending_ && (token.empty() || token == pending_->token)) std::swap(dropped, pending_);
}

Result<ResumeReviews::Applied> ResumeReviews::Apply(store::Store& store, std::string_view token,
                                                    const std::vector<profile::Decision>& decisions) {
  std::shared_ptr<Pending> pending;
  {
    std::lock_guard lock(mutex_);
    // An empty token matches nothing here, unlike in Cancel. The shared_ptr taken keeps the review
    // alive until Apply returns.
    if (pending_ && !token.empty() && token == pending_->token) pending = pending_;
  }
  if (!pending)
    return i18n::Errorf("this resume comparison is no longer open; upload the resume again",
                        "esta comparação do currículo não está mais aberta; envie o currículo de novo");
  for (const profile::Decision& decision : decisions)
    if (decision.Action != profile::ActionAccept && decision.Action != profile::ActionReject &&
        decision.Action != profile::ActionEdit)
      return i18n::Errorf("unknown decision {}", "decisão desconhecida {}", text::quoted(decision.Action));

  std::unique_lock editing(options_.Editing);
  const Base base = TRY(Base::read(store));
  // Preview compared without holding Editing, so the profile may have moved on. The same Pending
  // is then compared afresh and keeps its token, with which the user can decide again.
  if (fingerprint(base) != pending->base) {
    TRY(compare(store, *pending));
    return Applied{.Review = pending->review()};
  }

  // The changes go onto the merged profile, and the whole result becomes the user layer, not just
  // what was accepted.
  profile::AppliedChanges changed = profile::ApplyChanges(base.merged(), pending->changes, decisions);
  const profile::Profile user =
      profile::Merge({{std::string(profile::SourceUser), std::move(changed.Profile)}}, profile::Seen());
  profile::Layers imported = base.Sources;
  imported[std::string(profile::SourceResume)] = pending->next;
  List<std::string> rejected = base.Rejected;
  for (const profile::Change& change : pending->changes) {
    // Searched from the back, so the last decision on a change counts: "reject" followed by
    // "accept" for one ID adds nothing to the rejected list. A change without a decision isn't
    // added either.
    const auto decision = std::ranges::find(decisions.rbegin(), decisions.rend(), change.ID, &profile::Decision::ID);
    if (decision != decisions.rend() && decision->Action == profile::ActionReject &&
        std::ranges::find(rejected, change.ID) == rejected.end())
      rejected.push_back(change.ID);
  }

  UndoRecord undo{.User = layerOf(base.Sources, profile::SourceUser),
                  .Resume = layerOf(base.Sources, profile::SourceResume)};
  undo.Seen = TRY(store.Get(sync::SeenKey));
  undo.Rejected = TRY(store.Get(sync::RejectedChangesKey));
  undo.Prefilled = TRY(store.Get(sync::ExclusionsPrefilledKey));
  // Must equal what Undo will read back after the save. That is why an empty rejected list is ""
  // here and in `state`, not "[]".
  const UndoBase after{.User = user,
                       .Resume = pending->next,
                       .Seen = json::write(profile::RecordSeen(base.Seen, imported)),
                       .Rejected = rejected.empty() ? "" : json::write(rejected)};
  undo.After = fingerprint(after);
  std::map<std::string, std::string> state{{std::string(sync::SeenKey), after.Seen},
                                           {std::string(sync::RejectedChangesKey), after.Rejected},
                                           {std::string(undoKey), json::write(undo)}};
  if (!user.Preferences.ExcludedCompanies.empty()) state.emplace(sync::ExclusionsPrefilledKey, sync::KeptYes);

  // Comes before the profile is written, so that a file that can't be kept leaves the profile as
  // it was. It takes the copy, as the chosen file may be gone.
  if (const auto kept = store.ImportFile("resume", pending->copy); !kept)
    return i18n::Errorf("save resume file: {}", "salvar o arquivo do currículo: {}", kept.error());
  TRY(store.SaveLayers({{std::string(profile::SourceResume), pending->next}, {std::string(profile::SourceUser), user}},
                       state));
  editing.unlock();
  // Reached only on success: after a failed save the review stays open under its token.
  Cancel(token);
  return Applied{.Count = changed.Count};
}

Result<void> ResumeReviews::Undo(store::Store& store) {
  std::lock_guard editing(options_.Editing);
  UndoRecord undo;
  if (!TRY(store.GetJSON(undoKey, undo)))
    return i18n::Errorf("there is no resume import to undo", "não há importação de currículo para desfazer");
  const profile::Layers layers = TRY(store.Sources());
  // Only these two layers count; a change to another source doesn't prevent the undo.
  UndoBase now{.User = layerOf(layers, profile::SourceUser), .Resume = layerOf(layers, profile::SourceResume)};
  now.Seen = TRY(store.Get(sync::SeenKey));
  now.Rejected = TRY(store.Get(sync::RejectedChangesKey));
  if (fingerprint(now) != undo.After)
    return i18n::Errorf("your profile changed after the resume import, so it can no longer be undone",
                        "seu perfil mudou depois da importação do currículo, então ela não pode mais ser desfeita");
  // A layer that was absent before the import goes back as nullopt. Clearing undoKey in the same
  // call uses the record up, so a second Undo is refused.
  return store.SaveLayers(
      {{std::string(profile::SourceUser), undo.User}, {std::string(profile::SourceResume), undo.Resume}},
      {{std::string(undoKey), ""},
       {std::string(sync::SeenKey), undo.Seen},
       {std::string(sync::RejectedChangesKey), undo.Rejected},
       {std::string(sync::ExclusionsPrefilledKey), undo.Prefilled}});
}

}  // namespace quillon::app
