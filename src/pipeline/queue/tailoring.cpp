/*
 * Makes the résumé and cover letter for a job, and decides whether stored ones can be kept,
 * updated from the profile or must be written anew by the service. The work for a job runs inside
 * shareTailoring, so callers that come meanwhile wait and get the same result. New answers are
 * first kept as a draft, then rendered to files, and the record that points to the files is saved
 * last. Marks count separately who waits for or works on a job, for the page and the review queue.
 * One mutex guards the running work and the marks, and it is not held while documents are made.
 */
#include <algorithm>

#include "base/files.h"
#include "base/task.h"
#include "base/text.h"
#include "base/written.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "resume/from_profile.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Keeps the cause but gives the error the type RenderError, by which TailorJob recognises failures
// that count against the job.
std::unexpected<Error> renderFailure(const Error& cause) { return fail(Error::of(RenderError{cause.text()}, {cause})); }

// The file name of the résumé with "Cover-Letter" instead of "Resume". The candidate's own name may contain that word,
// too.
std::string coverLetterName(const Renderer& renderer, std::string_view company, const resume::Resume& resume) {
  // If this gives "Ana-Resume" and the full name is "Ana-Resume-Acme.pdf", `name` is "Ana-", the
  // rest is "-Acme.pdf" and the result is "Ana-Cover-Letter-Acme.pdf". Cutting the word off at the
  // end leaves a "Resume" within the candidate's name as it is.
  const std::string alone = renderer.FileName("", "", resume);
  const std::string_view name = text::withoutSuffix(alone, "Resume");
  const std::string document = renderer.FileName(company, "pdf", resume);
  return fmt::format("{}Cover-Letter{}", name, text::withoutPrefix(document, std::string(name) + "Resume"));
}

// A letter's file is looked for only if there is a letter and a path for it; otherwise the
// résumé's PDF decides.
bool filesExist(const store::Tailored& tailored) {
  if (!files::exists(tailored.PDFPath)) return false;
  return text::isBlank(tailored.CoverLetter) || tailored.CoverLetterPDFPath.empty() ||
         files::exists(tailored.CoverLetterPDFPath);
}

}  // namespace

// ---- contact details ----------------------------------------------------------------------------------------------

namespace {

// "Porto, Portugal" and "porto" both give "porto". Without a comma the whole place is compared.
std::string town(std::string_view place) { return text::lower(text::squash(place.substr(0, place.find(',')))); }
std::string bareAddress(std::string_view link) {
  std::string address = text::lower(text::trim(link));
  for (const std::string_view start : {"https://", "http://", "www."})
    address = std::string(text::withoutPrefix(address, start));
  while (address.ends_with('/')) address.pop_back();
  return address;
}

}  // namespace

// The service formats some of them differently, so only those with other contents are replaced.
bool updateContacts(resume::Resume& resume, const profile::Profile& profile) {
  const resume::Resume now = resume::FromProfile(profile);
  bool changed = false;
  const auto update = [&](std::string& old, const std::string& value, const auto& meaning) {
    // A blank field stays blank, since the résumé doesn't show that detail. Equal meanings keep
    // the old spelling: a phone number with other spaces has the same digits and isn't a change.
    if (text::isBlank(old) || meaning(old) == meaning(value)) return;
    old = value;
    changed = true;
  };
  // A profile without a name must not erase the one in the résumé. The other details have no such
  // guard: if the profile no longer has a phone number, the résumé loses it, too.
  if (!text::isBlank(now.Name)) update(resume.Name, now.Name, text::squash);
  update(resume.Contact.Email, now.Contact.Email, [](std::string_view text) { return text::lower(text::trim(text)); });
  update(resume.Contact.Phone, now.Contact.Phone, text::digitsOf);
  update(resume.Contact.Location, now.Contact.Location, town);
  const auto known = [&](const profile::Link& link) {
    return std::ranges::any_of(now.Contact.Links,
                               [&](const profile::Link& one) { return bareAddress(one.URL) == bareAddress(link.URL); });
  };
  // One link that the profile doesn't have replaces the whole list. Links that are merely left out
  // of the résumé are no reason, so an empty list stays empty.
  if (!std::ranges::all_of(resume.Contact.Links, known)) {
    resume.Contact.Links = now.Contact.Links;
    changed = true;
  }
  return changed;
}

namespace {

// The profile's own résumé. Its headings and months are in the language in which it is written.
resume::Resume ownResume(const profile::Profile& profile) {
  resume::Resume resume = resume::FromProfile(profile);
  resume.Language = resume::LanguageOf(resume);
  return resume;
}

// There is no letter and there are no achievements to pass, because this résumé is made from the
// profile alone.
resume::Facts factsOf(const resume::Resume& own, const profile::Profile& profile) {
  return resume::FactsIn(own, "", profile, {});
}

// Updates a résumé as far as that is possible without the service. Returns whether anything has changed.
bool update(store::Tailored& tailored, const profile::Profile& profile) {
  // A résumé that the service has written keeps its text and gets new contact details at most. The
  // user's default one is built again from the whole profile.
  if (!tailored.DefaultChosen) return updateContacts(tailored.Resume, profile);
  resume::Resume own = ownResume(profile);
  if (own == tailored.Resume) return false;
  tailored.Resume = std::move(own);
  return true;
}

}  // namespace

// Reads the achievements once for all later questions. If that fails, the facts are gathered
// without them, and bankRead_ makes rewrites() use the comparison that leaves achievements out, so
// that a failed read doesn't look like deleted achievements.
ToldNow::ToldNow(const Brain& brain, const profile::Profile& profile) : profile_(profile) {
  const auto achievements = brain.Achievements();
  bankRead_ = achievements.has_value();
  facts_ = resume::FactsOf(profile, achievements.value_or(std::vector<profile::Achievement>()));
}

bool ToldNow::rewrites(const std::optional<resume::Facts>& madeFrom) const {
  // Without recorded facts there is nothing to compare, so the answer is no. Callers that want
  // such documents made anew have to test for that themselves, as tailorOnce does with its draft.
  if (!madeFrom) return false;
  return !(bankRead_ ? resume::StillTold(*madeFrom, facts_) : resume::StillToldWithoutAchievements(*madeFrom, facts_));
}

bool ToldNow::outdates(const store::Tailored& tailored) const {
  if (rewrites(tailored.MadeFrom)) return true;
  // A résumé of his own that an earlier version has made must contain everything that the profile does.
  if (tailored.DefaultChosen && !tailored.MadeFrom) return ownResume(profile_) != tailored.Resume;
  // A copy, because updateContacts changes what it is given and only its answer matters here.
  resume::Resume resume = tailored.Resume;
  return updateContacts(resume, profile_);
}

// Turns an id into a single folder name: "lever:acme:1" becomes "lever_acme_1". It works on bytes,
// so a letter outside ASCII gives one underscore for each of its bytes.
std::string safeName(std::string_view id) {
  std::string name(id);
  for (char& c : name) {
    const bool plain =
        (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '.';
    if (!plain) c = '_';
  }
  return name;
}

// ---- making documents ---------------------------------------------------------------------------------------------

Result<store::Tailored> Tailoring::tailor(const Context& context, const profile::Profile& profile,
                                          const store::JobRecord& job, int64_t* aiCalls) {
  // If another caller's work for this job is already running, this lambda doesn't run and
  // `aiCalls` isn't touched.
  return shareTailoring(context, job.Job.ID, [&] { return tailorOnce(context, profile, job, aiCalls); });
}

Result<store::Tailored> Tailoring::ensureTailored(const Context& context, const profile::Profile& profile,
                                                  const store::JobRecord& job) {
  return shareTailoring(context, job.Job.ID, [&] { return ensureTailoredOnce(context, profile, job); });
}

Result<store::Tailored> Tailoring::ensureCurrent(const Context& context, const profile::Profile& profile,
                                                 const store::JobRecord& job) {
  // Documents without recorded facts pass rewrites() and would be kept by ensureTailored, so those
  // of unknown origin are sent to tailor() instead.
  const auto stored = TRY(common_.store.Tailored(job.Job.ID));
  return stored && originUnknown(*stored) ? tailor(context, profile, job) : ensureTailored(context, profile, job);
}

Result<store::Tailored> Tailoring::tailorOnce(const Context& context, const profile::Profile& profile,
                                              store::JobRecord job, int64_t* aiCalls) {
  // Lasts until this function returns, with an error or not, and makes the page show "tailoring"
  // even if the job is also marked as waiting.
  const Mark active = trackTailoring(job.Job.ID, true);
  // Noted before the slow steps and handed to checkPerson just before results are saved; an error
  // from it keeps them out of the store.
  const std::string person = common_.person();
  job = ensureDetails(common_, discoverer_, context, std::move(job));
  const std::string& id = job.Job.ID;
  TRY(checkRead(job.Job));

  // The service's answer is stored before the documents are made. If that fails, the next attempt needn't ask again.
  auto draft = TRY(common_.store.TailorDraft(id));
  // A draft is used again only if its facts are recorded and still hold. One left by a failed
  // rendering thus saves the call to the service, but not after the profile has dropped something
  // it says.
  if (!draft || !draft->MadeFrom || ToldNow(brain_, profile).rewrites(draft->MadeFrom)) {
    std::vector<profile::Achievement> achievements;
    auto answer = brain_.Tailor(context, profile, job.Job, &achievements);
    if (!answer) return fail("tailor {}: {}", id, answer.error());
    // Comes before checkPerson, so the call is counted even if its answer is then discarded.
    common_.recordUsage("tailor_resume", aiCalls);
    TRY(common_.checkPerson(person));
    draft = store::TailorDraft{std::move(answer->Resume), std::move(answer->CoverLetter), common_.now()};
    // Uses the achievements that the brain filled in during this call, not a second reading that
    // might differ.
    draft->MadeFrom = resume::FactsIn(draft->Resume, draft->CoverLetter, profile, achievements);
    if (const auto saved = common_.store.SaveTailorDraft(id, *draft); !saved)
      return fail("save tailoring {}: {}", id, saved.error());
  }
  (void)updateContacts(draft->Resume, profile);  // the answer may have been stored when the profile was different
  store::Tailored tailored = TRY(renderTailored(context, job, draft->Resume, draft->CoverLetter, common_.now()));
  tailored.MadeFrom = draft->MadeFrom;
  TRY(common_.checkPerson(person));
  TRY(common_.store.SaveTailored(id, tailored));
  // Deleted last: if rendering or saving fails, the draft is still there for the next attempt.
  TRY(common_.store.DeleteTailorDraft(id));
  return tailored;
}

Result<store::Tailored> Tailoring::ensureTailoredOnce(const Context& context, const profile::Profile& profile,
                                                      const store::JobRecord& job) {
  const std::string person = common_.person();
  auto stored = TRY(common_.store.Tailored(job.Job.ID));
  // The service is asked if nothing usable is stored, if the résumé is untailored without the user
  // having chosen that, or if the profile no longer supports what a tailored one says. A default
  // résumé that he chose is exempt from the last two.
  if (!stored || stored->Resume == resume::Resume() || (stored->Untailored && !stored->DefaultChosen) ||
      (!stored->DefaultChosen && ToldNow(brain_, profile).rewrites(stored->MadeFrom)))
    return tailorOnce(context, profile, job, nullptr);
  const bool changed = update(*stored, profile);  // changed documents are new ones and must be reviewed
  if (!changed && filesExist(*stored)) return *stored;
  // Lost files of unchanged documents keep their old time, by which folderFor puts them back into
  // their own folder. Changed ones get a new time and with it the other folder.
  store::Tailored again = TRY(
      renderTailored(context, job, stored->Resume, stored->CoverLetter, changed ? common_.now() : stored->CreatedAt));
  again.Untailored = stored->Untailored;
  again.DefaultChosen = stored->DefaultChosen;
  // New contact details don't alter what a tailored résumé was made from, so its facts are kept. A
  // default one has been built anew and needs new facts.
  again.MadeFrom = stored->DefaultChosen && changed ? factsOf(again.Resume, profile) : stored->MadeFrom;
  TRY(common_.checkPerson(person));
  TRY(common_.store.SaveTailored(job.Job.ID, again));
  return again;
}

Result<store::Tailored> Tailoring::useDefaultResume(const Context& context, const profile::Profile& profile,
                                                    const store::JobRecord& job) {
  // Shares the flights of tailor(), so the two never write documents for the same job at once. If
  // tailoring is already running, its result is returned here.
  return shareTailoring(context, job.Job.ID, [&]() -> Result<store::Tailored> {
    const std::string person = common_.person();
    store::Tailored tailored = TRY(renderTailored(context, job, ownResume(profile), "", common_.now()));
    // DefaultChosen protects the résumé from ensureTailoredOnce, which would otherwise have an
    // untailored one written by the service.
    tailored.Untailored = tailored.DefaultChosen = true;
    tailored.MadeFrom = factsOf(tailored.Resume, profile);
    TRY(common_.checkPerson(person));
    TRY(common_.store.SaveTailored(job.Job.ID, tailored));
    return tailored;
  });
}

// New documents are written into the other one of two folders, beside the present ones. Until they are stored, the
// reviewed ones may still be sent. Lost files are made again in their own folder.
Result<std::filesystem::path> Tailoring::folderFor(std::string_view id, const Time& created) const {
  const std::filesystem::path first = common_.filesDir / "tailored" / safeName(id);
  const auto stored = TRY(common_.store.Tailored(id));
  if (!stored) return first;
  const bool inFirst = std::filesystem::path(stored->PDFPath).parent_path() == first;
  // Stored in the first folder, a new time gives "2" and the same time gives the first. Stored in
  // "2", a new time gives the first and the same time gives "2".
  return inFirst == (stored->CreatedAt == created) ? first : first / "2";
}

Result<store::Tailored> Tailoring::renderTailored(const Context& context, const store::JobRecord& job,
                                                  const resume::Resume& resume, std::string_view coverLetter,
                                                  const Time& created) {
  const std::string& id = job.Job.ID;
  // Everything is rendered before a folder is made or a file written, so a failure up to there
  // leaves the disk as it was.
  const auto documents = renderer_.Resume(context, resume);
  if (!documents) return renderFailure(errorf("render resume {}: {}", id, documents.error()));
  std::optional<std::string> letter;
  if (!text::isBlank(coverLetter)) {
    auto page = renderer_.CoverLetter(context, resume.Name, resume.Contact, coverLetter, resume.Language);
    if (!page) return renderFailure(errorf("render cover letter {}: {}", id, page.error()));
    letter = *std::move(page);
  }

  const std::filesystem::path folder = TRY(folderFor(id, created));
  TRY(files::makeFolders(folder));
  store::Tailored tailored{.Resume = resume, .CoverLetter = std::string(coverLetter), .CreatedAt = created};
  const auto write = [&](std::string& path, const std::string& name, std::string_view content) -> Result<void> {
    path = folder / name;
    if (const auto written = files::writeAtomic(path, content); !written) return renderFailure(written.error());
    return {};
  };
  TRY(write(tailored.PDFPath, renderer_.FileName(job.Job.Company, "pdf", resume), documents->PDF));
  TRY(write(tailored.DOCXPath, renderer_.FileName(job.Job.Company, "docx", resume), documents->DOCX));
  // Without a letter its path stays empty, which filesExist accepts.
  if (letter) TRY(write(tailored.CoverLetterPDFPath, coverLetterName(renderer_, job.Job.Company, resume), *letter));
  return tailored;
}

// ---- one tailoring at a time --------------------------------------------------------------------------------------

struct Tailoring::Flight {
  // Notified after `result` is set. Waiting callers share ownership of the flight, so it outlives
  // its removal from flights_.
  Signal landed;
  std::optional<Result<store::Tailored>> result;  // nothing until the work has ended
  bool abandoned = false;                         // its caller has cancelled it, which is no result for the others
};

Result<store::Tailored> Tailoring::shareTailoring(const Context& context, std::string_view id, const Work& work) {
  std::unique_lock lock(mutex_);
  // Searched again after each abandoned flight, because another waiting caller may have started a
  // new one. If A cancels while B and C wait, the first of them to get the lock does the work and
  // the other waits for it.
  for (auto running = flights_.find(id); running != flights_.end(); running = flights_.find(id)) {
    const std::shared_ptr<Flight> flight = running->second;
    TRY(context.wait(lock, flight->landed, [&] { return flight->result.has_value(); }));
    if (!flight->abandoned) return *flight->result;
    // A caller that has itself been cancelled must not take over the work.
    TRY(context.check());
  }
  const auto flight = std::make_shared<Flight>();
  flights_.emplace(id, flight);
  // The work takes this mutex itself when it sets its marks, so holding it here would deadlock.
  lock.unlock();

  // the result for the others after an exception
  Result<store::Tailored> result = fail("pipeline: tailoring interrupted");
  {
    // Runs when the inner block is left, also by an exception, so nobody waits forever. The block
    // ends before `return result`, so the others' copy is taken while the result is still whole.
    const Finally landed([&] {
      lock.lock();
      flight->result = result;
      flight->abandoned = !result && givenUp(context, result.error());
      // Removed under the same lock that publishes the result: whoever comes later finds no flight
      // and starts anew.
      flights_.erase(flights_.find(id));
      lock.unlock();
      flight->landed.notify();
    });
    result = work();
  }
  return result;
}

// ---- what the page shows ------------------------------------------------------------------------------------------

Tailoring::Mark Tailoring::markQuietly(std::string_view id, bool active) {
  // Tells the page nothing, so it can be called under the review queue's lock; the caller has to
  // announce the change.
  Mark mark;
  mark.tailoring_ = this;
  mark.id_ = id;
  mark.active_ = active;
  std::lock_guard lock(mutex_);
  // Counted, because marks for one job overlap: renewDocuments sets an active one and tailorOnce
  // another. The count goes from 2 to 1 when the inner one ends, and the job still shows as being
  // tailored.
  ++(active ? active_ : waiting_)[mark.id_];
  return mark;
}

Tailoring::Mark Tailoring::trackTailoring(std::string_view id, bool active) {
  Mark mark = markQuietly(id, active);
  common_.changed();
  return mark;
}

std::vector<Tailoring::Mark> Tailoring::trackWaiting(const std::vector<std::string>& ids) {
  std::vector<Mark> marks;
  for (const std::string& id : ids) marks.push_back(markQuietly(id, false));
  // One notice for the whole list instead of one for each job.
  if (!marks.empty()) common_.changed();
  return marks;
}

void Tailoring::Mark::release() {
  // Emptying the pointer first makes a second release do nothing, so the count is taken back once.
  // A mark that was moved from is empty in the same way.
  Tailoring* tailoring = std::exchange(tailoring_, nullptr);
  if (!tailoring) return;
  {
    std::lock_guard lock(tailoring->mutex_);
    auto& marked = active_ ? tailoring->active_ : tailoring->waiting_;
    // The entry has to go at zero, since tailorActivity asks whether it exists and not how high it
    // is.
    if (const auto count = marked.find(id_); --count->second == 0) marked.erase(count);
  }
  tailoring->common_.changed();
}

Tailoring::Mark& Tailoring::Mark::operator=(Mark&& other) noexcept {
  // The mark held so far is given back first, or its count would never go down.
  release();
  tailoring_ = std::exchange(other.tailoring_, nullptr);
  id_ = std::move(other.id_);
  active_ = other.active_;
  return *this;
}

std::string Tailoring::tailorActivity(std::string_view id) const {
  std::lock_guard lock(mutex_);
  // Active wins over waiting, because a job in preparation keeps its waiting mark while tailorOnce
  // adds an active one.
  if (active_.contains(id)) return "tailoring";
  return waiting_.contains(id) ? "queued" : "";
}

}  // namespace quillon::pipeline
