// The résumé of this job, in a box that may hold an older one: Workday keeps drafts, and a résumé that was tailored
// anew has the name of the one before.
#include <filesystem>

#include "answers/intents.h"
#include "base/text.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"

namespace quillon::flows::workday {

using forms::Filler;

namespace {

constexpr Duration uploadLimit = 30s;

struct UploadedFile {
  std::string id, text;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("text", self.text);
  }
  // The file's name and no other: what else is written about the file stands apart.
  bool is(std::string_view name) const {
    // A match counts only with the text's edge or a space on both sides. For "cv.pdf", the text
    // "cv.pdf 20 KB" matches at 0, while "my-cv.pdf" fails on the "-" before it and "cv.pdf.bak"
    // on the "." after it. The search then goes on from the next position.
    const auto apart = [&](size_t at) { return at >= text.size() || text[at] == ' '; };
    const std::string wanted = text::squash(name);
    for (size_t at = text.find(wanted); at != text.npos; at = text.find(wanted, at + 1))
      if ((at == 0 || apart(at - 1)) && apart(at + wanted.size())) return true;
    return false;
  }
};

struct ResumeBox {
  std::string input;
  std::vector<UploadedFile> items;
  // This count and the messages in failed mean something only against an earlier look at the same
  // box: upload() compares the two, so what stood there before isn't taken for its own result.
  int successful = 0;
  std::vector<std::string> failed;
  bool required = false;
  static void fields(auto& self, auto&& field) {
    field("input", self.input);
    field("items", self.items);
    field("successful", self.successful);
    field("failed", self.failed);
    field("required", self.required);
  }
  // The pointer leads into items and ends with them, so it must not be kept once the box is read
  // anew.
  const UploadedFile* find(std::string_view name) const {
    const auto found = std::ranges::find_if(items, [&](const auto& item) { return item.is(name); });
    return found == items.end() ? nullptr : &*found;
  }
};

// Nothing comes back both when the page shows no box and when the look itself fails; callers can't
// tell these apart.
std::optional<ResumeBox> resumeBox(const forms::Run& run) {
  static const std::string script = wdScript(scripts::workdayResume);
  return LookAt<std::optional<ResumeBox>>(run, script, words::ResumeBox).value_or(std::nullopt);
}

std::string nameOf(const WdRun& work) {
  return std::filesystem::path(work.Run.Applicant.ResumePath).filename().string();
}

// What is no file of this run. One name may stand there twice.
std::vector<UploadedFile> older(const WdRun& work, const ResumeBox& box) {
  std::vector<UploadedFile> files = box.items;
  const std::string name = nameOf(work);
  const auto own = std::ranges::find_if(files, [&](const auto& file) { return file.is(name); });
  // Until this run has uploaded, a file of the same name is a draft's and counts as older too.
  // Afterwards one match is spared: of two "cv.pdf" the first stays and the second is returned.
  if (work.Uploaded && own != files.end()) files.erase(own);
  return files;
}

Result<void> removeOlder(WdRun& work, ResumeBox& box) {
  // Each round deletes one file and reads the box again, so the next id comes from the page as it
  // is now. The caller's box is replaced as well, which gives upload() current counts to start
  // from.
  for (auto files = older(work, box); !files.empty(); files = older(work, box)) {
    if (!deletePart(work, files[0].id))
      return fail(forms::NoUpload("an older file could not be deleted: " + files[0].text));
    auto now = resumeBox(work.Run);
    if (!now) return fail(forms::NoUpload("the box for files has gone"));
    box = std::move(*now);
  }
  return {};
}

Result<void> upload(WdRun& work, const std::string& name, const ResumeBox& before) {
  forms::Run& run = work.Run;
  run.Progress("uploading", "Resume/CV");
  TRY(TRY(work.Filler.Element(before.input)).SetFiles(run.Life, {run.Applicant.ResumePath}));
  // Set once the file is handed over, before the outcome is known: from here on older() spares one
  // file of this name, even if the wait below fails.
  work.Uploaded = true;
  std::string failure;
  const bool done = forms::ComesTrue(run, uploadLimit, [&] {
    const auto now = resumeBox(run);
    if (!now) return false;
    if (now->failed.size() > before.failed.size()) failure = "upload failed: " + text::join(now->failed, " ");
    // A higher count alone isn't enough, the name must be listed too. A new failure ends the wait
    // at once instead of using up the limit.
    return !failure.empty() || (now->successful > before.successful && now->find(name));
  });
  // Comes before the other outcomes, so a run that ended during the wait reports that and not an
  // unfinished upload.
  TRY(run.Life.check());
  if (!failure.empty()) return fail(forms::NoUpload(failure));
  if (!done) return fail(forms::NoUpload("upload did not finish"));
  awaitStill(run);  // it reads the résumé, and fills in jobs and schools of its own accord
  return {};
}

}  // namespace

bool showsResume(const WdRun& work) { return resumeBox(work.Run).has_value(); }
// False also when there is no box at all.
bool needsResume(const WdRun& work) {
  const auto box = resumeBox(work.Run);
  return box && box->required;
}

// Answers whether the box was there, not whether the upload worked: a failure goes into the
// record, and Experience::Fill still counts the part as done.
bool uploadResume(WdRun& work) {
  auto box = resumeBox(work.Run);
  if (!box) return false;
  FieldResult field{.Label = std::string(resumeLabel),
                    .FieldType = "file",
                    .Required = box->required,
                    .Intent = std::string(answers::IntentResume)};
  const std::string name = nameOf(work);
  // It moves field out, so it may run only once; the two branches below each call it a single
  // time.
  const auto record = [&]() -> FieldResult {
    if (name.empty()) return Filler::Skipped(std::move(field));
    const auto done = [&]() -> Result<void> {
      TRY(removeOlder(work, *box));
      if (work.Uploaded && box->find(name)) return {};  // on an earlier step
      return upload(work, name, *box);
    }();
    if (!done) return Filler::Skipped(std::move(field), done.error());
    return Filler::Filled(std::move(field), name, "profile");
  };
  auto& fields = work.Filler.Fields;
  // An earlier record of the résumé is overwritten, which keeps it to one. The position is found
  // before record() does its work, so nothing called from there may add to fields.
  if (const auto known = std::ranges::find(fields, resumeLabel, &FieldResult::Label); known != fields.end())
    *known = record();
  else
    fields.push_back(record());
  return true;
}

void checkResume(WdRun& work) {
  if (!work.Uploaded) return;
  const auto field = std::ranges::find(work.Filler.Fields, resumeLabel, &FieldResult::Label);
  if (field == work.Filler.Fields.end() || !field->Err.empty()) return;
  auto box = resumeBox(work.Run);
  // Without a box this holds an error, so the last branch reads box only when there is one.
  const auto alone = box ? removeOlder(work, *box) : Result<void>(fail(forms::NoUpload("the box for files has gone")));
  if (!alone)
    *field = Filler::Skipped(std::move(*field), alone.error());
  else if (!box->find(nameOf(work)))
    *field = Filler::Skipped(std::move(*field), forms::NoUpload("the file that was uploaded has gone"));
}

}  // namespace quillon::flows::workday
