/*
 * Turns a recruiter, with or without a job, into a stored draft, and leads that draft through
 * invitation, acceptance and message. Drafting cleans the input, asks the backend for the text and
 * stores the result. Opening an invitation or message checks the draft and the pacing, then hands
 * Steps a task with two callbacks: one admits it again and notes the opening, the other records
 * the outcome. A separate list in the store holds the ids whose sending LinkedIn didn't confirm.
 * Changes made by hand stop a step for the same draft and, where they settle what was sent, clear
 * that mark.
 */
#include "assist/outreach.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "base/url.h"
#include "i18n/i18n.h"

namespace quillon::assist {
namespace {

constexpr size_t mostCompany = 200, mostAddress = 500;  // the address in bytes
constexpr size_t mostNote = 300, mostMessage = 2000, mostReason = 400, mostReasons = 8;

constexpr std::string_view unconfirmedKey = "linkedin.outreach.unconfirmed";

// The later statuses count as well, since a reply or an interview comes after the acceptance.
bool accepted(const store::OutreachDraft& draft) {
  return draft.Status == "accepted" || draft.Status == "replied" || draft.Status == "interviewing";
}
bool hasMessage(const store::OutreachDraft& draft) { return !text::isBlank(draft.Message); }

std::string notRecorded(const Error& error) {
  return i18n::Sprintf("Sent on LinkedIn, but couldn't record it here: {}",
                       "Enviado no LinkedIn, mas não foi possível registrar aqui: {}", error);
}

std::string perhapsSent() {
  return i18n::T(
      "You clicked Send, but LinkedIn didn't show that it went out. Quillon counts it as sent; if it isn't there, take "
      "that back in your list.",
      "Você clicou em Enviar, mas o LinkedIn não mostrou que foi enviado. O Quillon conta como enviado; se não estiver "
      "lá, desfaça isso na sua lista.");
}

// Puts the id into the error for a missing draft; success and other errors pass through unchanged.
Result<void> named(Result<void> changed, int64_t id) {
  if (!changed && changed.error().is(store::ErrNotFound)) return fail("outreach draft {} not found", id);
  return changed;
}

}  // namespace

// Cuts first and trims afterwards, so the result can be shorter than the limit: "Ana Lima" cut at
// 4 gives "Ana " and then "Ana".
std::string Clipped(std::string_view text, size_t characters) {
  return std::string(text::trim(text::firstCharacters(text, characters)));
}

Result<void> CheckLinkedInURL(std::string_view address) {
  if (address.empty()) return {};
  if (address.size() > mostAddress)
    return i18n::Errorf("recruiter profile URL is longer than {} characters",
                        "o endereço do perfil do recrutador tem mais de {} caracteres", mostAddress);
  const auto url = Url::parse(address);
  const std::string host = url ? text::lower(url->Host) : std::string();
  // White space and backslashes are looked for in the raw text, not in the parsed parts. A user
  // part is refused because what stands before an @ can look like the host without being it.
  if (address.find_first_of(" \t\r\n\\") != address.npos || !url || url->Scheme != "https" || url->HasUser ||
      !url->Opaque.empty() || (host != "linkedin.com" && host != "www.linkedin.com"))
    return i18n::Errorf("the recruiter profile URL must be an https link to linkedin.com or www.linkedin.com",
                        "o endereço do perfil do recrutador precisa ser um link https para linkedin.com ou "
                        "www.linkedin.com");
  return {};
}

// Names and headlines that are too long are cut, but the address is just trimmed and then checked:
// a shortened link would lead somewhere else, so a long one is an error.
Result<tasks::Recruiter> CleanRecruiter(const tasks::Recruiter& recruiter) {
  tasks::Recruiter clean{
      Clipped(text::squash(recruiter.Name), mostName), Clipped(text::squash(recruiter.Headline), mostHeadline),
      Clipped(text::squash(recruiter.Company), mostCompany), std::string(text::trim(recruiter.ProfileURL))};
  if (clean.Name.empty()) return i18n::Errorf("recruiter name is required", "informe o nome do recrutador");
  if (clean.Headline.empty()) return i18n::Errorf("recruiter headline is required", "informe o título do recrutador");
  TRY(CheckLinkedInURL(clean.ProfileURL));
  return clean;
}

// A draft without a job is left out here even if it has a message, although OpenOutreachMessage
// would accept it.
std::vector<int64_t> PendingMessages(const std::vector<store::OutreachDraft>& drafts) {
  std::vector<int64_t> pending;
  for (const store::OutreachDraft& draft : drafts)
    if (accepted(draft) && !draft.Job.JobID.empty() && hasMessage(draft) && !draft.MessagedAt)
      pending.push_back(draft.ID);
  return pending;
}

// ---- drafts -------------------------------------------------------------------------------------------------------

Result<store::OutreachDraft> Outreach::draft(const tasks::Recruiter& recruiter, const std::optional<JobLink>& job) {
  // Remembered before the backend is asked, which can take a while. If another person has taken
  // over by the time the answer is there, CheckPerson drops it before it is stored.
  const int64_t person = *outside_.Person;
  tasks::DraftOutreachRequest request;
  request.Profile = TRY(outside_.candidate()).Profile;
  request.Recruiter = recruiter;
  store::OutreachExtra extra;
  if (job) {
    request.Kind = extra.Kind = "applied";
    request.Job = job->Facts;
    extra.Job = job->Job;
  }
  const auto answer = outside_.Draft(outside_.Run, std::move(request));
  if (!answer) return i18n::Errorf("draft outreach note: {}", "escrever a nota para o recrutador: {}", answer.error());
  // Recorded before the checks that follow, so a request whose answer is then dropped or turns out
  // empty still counts as usage.
  outside_.recordUsage("draft_outreach");
  TRY(outside_.CheckPerson(person));
  const std::string note = Clipped(text::trim(answer->Note), mostNote);
  if (note.empty()) return fail("draft outreach note: the backend returned an empty note");
  // Unlike the note, the message may be empty: the draft is stored all the same, and
  // OpenOutreachMessage refuses it until a message is written.
  if (job) extra.Message = Clipped(text::trim(answer->Message), mostMessage);
  auto stored = outside_.Store.AddOutreachDraftFor(recruiter, note, extra, outside_.now());
  if (!stored) return fail("save outreach draft: {}", stored.error());
  return stored;
}

Result<store::OutreachDraft> Outreach::DraftOutreach(tasks::Recruiter recruiter) {
  return draft(TRY(CleanRecruiter(recruiter)), std::nullopt);
}

Result<store::OutreachDraft> Outreach::DraftJobOutreach(tasks::Recruiter recruiter, std::string jobID) {
  // CleanRecruiter refuses an empty headline, so a blank one has to be filled in before it runs.
  if (text::isBlank(recruiter.Headline)) recruiter.Headline = "Recruiter";
  recruiter = TRY(CleanRecruiter(recruiter));
  // Looked up before the backend is asked, so a missing job or one without a title or company
  // costs no request.
  JobLink job = TRY(jobLink(jobID));
  if (recruiter.Company.empty()) recruiter.Company = job.Job.Company;
  return draft(recruiter, std::move(job));
}

// A list that can't be read counts as empty, so the drafts can still be shown, without their
// marks.
std::vector<int64_t> Outreach::unconfirmed() const {
  std::vector<int64_t> ids;
  if (!outside_.Store.GetJSON(unconfirmedKey, ids)) ids.clear();
  return ids;
}

// The lock covers reading, changing and writing, since two changes at once would otherwise lose
// one of them. A failed write is just logged, because the status or sending that led here is
// already stored.
void Outreach::setUnconfirmed(int64_t id, bool unconfirmed) {
  std::lock_guard lock(confirming_);
  std::vector<int64_t> ids = this->unconfirmed();
  // Erasing before adding keeps an id from standing there twice: marking 4 in {4, 7} gives {7, 4}.
  // Clearing an id that isn't in the list returns without a write.
  if (std::erase(ids, id) == 0 && !unconfirmed) return;
  if (unconfirmed) ids.push_back(id);
  if (const auto saved = outside_.Store.SetJSON(unconfirmedKey, ids); !saved)
    log::error("note what LinkedIn didn't confirm: {}", saved.error());
}

std::vector<store::OutreachDraft> Outreach::marked(std::vector<store::OutreachDraft> drafts) const {
  const std::vector<int64_t> ids = unconfirmed();
  for (store::OutreachDraft& draft : drafts) draft.Unconfirmed = std::ranges::find(ids, draft.ID) != ids.end();
  return drafts;
}

Result<std::vector<store::OutreachDraft>> Outreach::ListOutreachDrafts() {
  return marked(TRY(outside_.Store.OutreachDrafts()));
}

Result<void> Outreach::SetOutreachStatus(int64_t id, std::string status) {
  // Stored first: if that fails, the step and the mark stay as they were.
  TRY(named(outside_.Store.SetOutreachStatus(id, status, outside_.now()), id));
  steps_.StopFor(id);
  setUnconfirmed(id, false);  // he knows
  (void)steps_.Emit();        // what was sent counts
  return {};
}

Result<void> Outreach::UpdateOutreachNote(int64_t id, std::string note) {
  const std::string_view text = text::trim(note);
  // Counted in characters after trimming, so accented letters and outer spaces don't use up the
  // limit: 300 characters pass and 301 are refused.
  const size_t characters = text::characters(text);
  if (characters == 0) return i18n::Errorf("the note is empty", "a nota está vazia");
  if (characters > mostNote)
    return i18n::Errorf("the note is {} characters; LinkedIn allows at most {}",
                        "a nota tem {} caracteres; o LinkedIn permite no máximo {}", characters, mostNote);
  // Read before the update, since afterwards the old text is gone and a change couldn't be told
  // from saving the same words again.
  const auto before = outside_.Store.OutreachDraft(id);
  TRY(named(outside_.Store.UpdateOutreachNote(id, text, outside_.now()), id));
  // A step gets the text when it starts, so after a change it would still carry the old note.
  // Saving the same note again leaves it running.
  if (before && before->Note != text) steps_.StopFor(id);
  return {};
}

Result<void> Outreach::UpdateOutreachMessage(int64_t id, std::string message) {
  const std::string_view text = text::trim(message);
  const size_t characters = text::characters(text);
  if (characters == 0) return i18n::Errorf("the message is empty", "a mensagem está vazia");
  if (characters > mostMessage)
    return i18n::Errorf("the message is {} characters; keep it under {}",
                        "a mensagem tem {} caracteres; mantenha abaixo de {}", characters, mostMessage);
  const auto before = outside_.Store.OutreachDraft(id);
  TRY(named(outside_.Store.UpdateOutreachMessage(id, text, outside_.now()), id));
  // As with the note, a step begun with the old message mustn't go on once the text differs.
  if (before && before->Message != text) steps_.StopFor(id);
  return {};
}

// Serves both ways: marking the message as sent and taking that back. Either settles the question
// of whether it went out, so the unconfirmed mark goes in both cases.
Result<void> Outreach::SetOutreachMessaged(int64_t id, bool sent) {
  store::Store& store = outside_.Store;
  const Time now = outside_.now();
  TRY(named(sent ? store.SetOutreachMessaged(id, now) : store.ClearOutreachMessaged(id, now), id));
  steps_.StopFor(id);
  setUnconfirmed(id, false);
  return {};
}

Result<void> Outreach::DeleteOutreachDraft(int64_t id) {
  TRY(outside_.Store.DeleteOutreachDraft(id));
  steps_.StopFor(id);
  return {};
}

// ---- jobs ---------------------------------------------------------------------------------------------------------

Result<JobFollowUp> Outreach::GetJobFollowUp(std::string jobID) {
  const store::JobRecord job = TRY(outside_.Store.Job(jobID));
  JobFollowUp view{.JobID = job.Job.ID, .Title = job.Job.Title, .Company = job.Job.Company};
  // A job without an application is normal and leaves Applied false; other store errors are passed
  // on, so they don't look like "not applied".
  if (const auto application = outside_.Store.Application(jobID)) {
    view.Applied = true;
    view.AppliedAt = application->AppliedAt;
  } else if (!application.error().is(store::ErrNotFound)) {
    return fail(application.error());
  }
  view.Poster = TRY(outside_.Store.JobPoster(jobID));
  view.Drafts = marked(TRY(outside_.Store.OutreachDraftsForJob(jobID)));
  return view;
}

// Fills two views of the same job: Job is stored with the draft, and Facts goes to the backend
// that writes the text. Title and company are cleaned before they are tested, so one made of
// spaces counts as missing.
Result<Outreach::JobLink> Outreach::jobLink(const std::string& id) const {
  const auto job = outside_.Store.Job(id);
  if (!job && job.error().is(store::ErrNotFound)) return i18n::Errorf("that job is gone", "essa vaga não existe mais");
  if (!job) return fail(job.error());
  JobLink link;
  link.Job = {job->Job.ID, Clipped(text::squash(job->Job.Title), mostName),
              Clipped(text::squash(job->Job.Company), mostCompany)};
  if (link.Job.Title.empty() || link.Job.Company.empty())
    return i18n::Errorf("the job needs a title and a company first",
                        "a vaga precisa de um cargo e uma empresa primeiro");
  link.Facts.Title = link.Job.Title;
  link.Facts.Company = link.Job.Company;
  for (const std::string& reason : job->Reasons) {
    std::string text = Clipped(text::squash(reason), mostReason);
    // Blank reasons take up no place. Of ten reasons with the second one blank, the first and the
    // third to ninth are kept, which makes eight.
    if (!text.empty() && link.Facts.FitReasons.size() < mostReasons) link.Facts.FitReasons.push_back(std::move(text));
  }
  if (const auto application = outside_.Store.Application(id)) {
    link.Facts.Applied = true;
    // An application without a time still counts as applied, but gives no date.
    if (!application->AppliedAt.isZero()) link.Facts.AppliedOn = application->AppliedAt.day();
  } else if (!application.error().is(store::ErrNotFound)) {
    return fail(application.error());
  }
  return link;
}

// ---- sending ------------------------------------------------------------------------------------------------------

Result<store::OutreachDraft> Outreach::reachable(int64_t id) const {
  store::OutreachDraft draft = TRY(LoadDraft(outside_.Store, id));
  // Tested here because CheckLinkedInURL accepts an empty address. The stored address is checked
  // again as well, since a task is about to open it.
  if (draft.Recruiter.ProfileURL.empty())
    return i18n::Errorf("add the recruiter's LinkedIn profile address first",
                        "adicione primeiro o endereço do perfil do recrutador no LinkedIn");
  TRY(CheckLinkedInURL(draft.Recruiter.ProfileURL));
  return draft;
}

Result<void> Outreach::noteOpened(int64_t id) const {
  return outside_.Store.AddOutreachEvent(id, "opened", "assist", outside_.now());
}

Result<LinkedInAssist> Outreach::OpenOutreachAssist(int64_t id) {
  // Concerns invitations with a note: OpenOutreachInviteBare doesn't make this test. A warning
  // that doesn't pause notes lets this one through.
  if (const auto block = TRY(warnings_.InForce()); block && block->pausesNotes(outside_.now()))
    return i18n::Errorf("recruiter notes are paused: {}", "as notas para recrutadores estão pausadas: {}",
                        block->Message);
  // Comes before reachable, so a draft that fails here gets this error even if its address is
  // missing too.
  TRY(CheckDrafted(TRY(LoadDraft(outside_.Store, id))));
  return invite(TRY(reachable(id)), false);
}

Result<LinkedInAssist> Outreach::OpenOutreachInviteBare(int64_t id) {
  const store::OutreachDraft draft = TRY(reachable(id));
  TRY(CheckDrafted(draft));
  return invite(draft, true);
}

// Shared by both kinds of invitation. The callbacks copy the id, the name and the earlier flag,
// because draft is a reference that needn't live until they run.
Result<LinkedInAssist> Outreach::invite(const store::OutreachDraft& draft, bool bare) {
  const int64_t id = draft.ID;
  // Runs twice, here and again in the callback given to Start, since what the pacing allows can
  // change in between. The monthly note budget is asked for just when a note goes along;
  // AdmitInvite applies to both kinds.
  const auto admit = [this, id, bare]() -> Result<void> {
    if (!bare)
      if (const Pacing::Month month = TRY(pacing_.Notes()); month.UsedUp)
        return i18n::Errorf(
            "you've used this month's {} of {} invitation notes: connect without a note instead, and send your message "
            "once they accept",
            "você já usou {} de {} notas de convite deste mês: conecte sem nota e envie sua mensagem quando a pessoa "
            "aceitar",
            month.Used, month.Budget);
    return pacing_.AdmitInvite(id, bare);
  };
  TRY(admit());
  linkedin::Task task{.Kind = std::string(bare ? linkedin::TaskInviteBare : linkedin::TaskInvite),
                      .Text = bare ? "" : draft.Note,
                      .ProfileURL = draft.Recruiter.ProfileURL,
                      .Name = draft.Recruiter.Name};
  const auto ended = [this, id, bare, name = draft.Recruiter.Name,
                      wasBare = draft.WithoutNote](const linkedin::Outcome& outcome) -> std::optional<Steps::End> {
    // LinkedIn already has an invitation, so the step ends with that message, and the draft's
    // status isn't changed.
    if (outcome.Kind == linkedin::OutcomeAlready)
      return Steps::End{outcome.Kind, i18n::Sprintf("LinkedIn already shows an invitation to {} as pending.",
                                                    "O LinkedIn já mostra um convite para {} como pendente.", name)};
    // Nothing was submitted, so nothing is recorded and Steps decides how to go on.
    if (outcome.Kind != linkedin::OutcomeSubmitted) return std::nullopt;
    // An invitation begun with a note can still go out without it, so the outcome counts as well
    // as the kind that was asked for.
    const bool withoutNote = bare || outcome.WithoutNote;
    const auto recorded = [&]() -> Result<void> {
      // Of an earlier try that went out without its note, or will have from now on.
      if (withoutNote != wasBare) TRY(outside_.Store.SetOutreachWithoutNote(id, withoutNote));
      return outside_.Store.SetOutreachStatusVia(id, "sent", "assist", outside_.now());
    }();
    // The invitation is out by now, so the text says that it was sent and that just the record
    // failed.
    if (!recorded) return Steps::End{"error", notRecorded(recorded.error())};
    // Called for both values: a confirmed sending also clears the mark that an earlier try left.
    setUnconfirmed(id, outcome.Unconfirmed);
    if (outcome.Unconfirmed) return Steps::End{"sent", perhapsSent()};
    if (!withoutNote) return Steps::End{"sent", ""};
    return Steps::End{"sent",
                      bare ? i18n::T("You sent the invitation without a note.", "Você enviou o convite sem nota.")
                           : i18n::T("You sent the invitation without the note.", "Você enviou o convite sem a nota.")};
  };
  return steps_.Start(
      {.Kind = "outreach", .Key = bare ? "invite_bare" : "", .DraftID = id}, std::move(task),
      [this, id, admit]() -> Result<void> {
        // The opening is noted after the second admission, so a refused step leaves no "opened"
        // event.
        TRY(admit());
        return noteOpened(id);
      },
      ended);
}

// Needs an acceptance, a written message and no earlier sending, tested in that order, so the user
// hears first about the step that comes first. Like an invitation, it must be admitted again in
// the callback before the opening is noted.
Result<LinkedInAssist> Outreach::OpenOutreachMessage(int64_t id) {
  const store::OutreachDraft draft = TRY(reachable(id));
  const std::string& name = draft.Recruiter.Name;
  if (!accepted(draft))
    return i18n::Errorf("send the message once {} has accepted your invitation",
                        "envie a mensagem depois que {} aceitar seu convite", name);
  if (!hasMessage(draft))
    return i18n::Errorf("there is no message drafted for {}", "não há mensagem escrita para {}", name);
  if (draft.MessagedAt)
    return i18n::Errorf("you already sent {} this message", "você já enviou essa mensagem para {}", name);
  TRY(pacing_.AdmitMessage());
  return steps_.Start(
      {.Kind = "outreach", .Key = "message", .DraftID = id},
      {.Kind = std::string(linkedin::TaskMessage),
       .Text = draft.Message,
       .ProfileURL = draft.Recruiter.ProfileURL,
       .Name = name},
      [this, id]() -> Result<void> {
        TRY(pacing_.AdmitMessage());
        return noteOpened(id);
      },
      [this, id](const linkedin::Outcome& outcome) -> std::optional<Steps::End> {
        if (outcome.Kind != linkedin::OutcomeSubmitted) return std::nullopt;
        // Setting the time takes the draft out of PendingMessages and makes a second opening fail
        // above. This also holds for an unconfirmed sending, until the user takes it back with
        // SetOutreachMessaged.
        if (const auto recorded = outside_.Store.SetOutreachMessaged(id, outside_.now()); !recorded)
          return Steps::End{"error", notRecorded(recorded.error())};
        setUnconfirmed(id, outcome.Unconfirmed);
        if (outcome.Unconfirmed) return Steps::End{"sent", perhapsSent()};
        return Steps::End{"sent",
                          i18n::T("You sent your message on LinkedIn.", "Você enviou sua mensagem no LinkedIn.")};
      });
}

}  // namespace quillon::assist
