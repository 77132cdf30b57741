/*
 * Turns a posting that the user enters by hand into a stored job, records an application sent
 * outside the program, and collects the answers a form may ask for. Input is checked and given an
 * id before the store is searched for the same job, so a repeated posting leads back to the stored
 * record. The methods share the store and the clock behind common_, and those that write call
 * changed() only after the write has succeeded. Errors leave through TRY at the step where they
 * arise.
 */
#include <algorithm>
#include <set>

#include "answers/for_service.h"
#include "answers/scopes.h"
#include "base/digest.h"
#include "base/text.h"
#include "base/url.h"
#include "i18n/i18n.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/byhand/manual_jobs_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/settings_internal.h"
#include "profile/answer_sheet.h"
#include "sites/postings.h"
#include "sites/slugs.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// The lower limit counts characters and the upper one bytes, in units of 1000: a text of 100000
// bytes still passes, one of 100001 does not.
constexpr size_t leastDescriptionCharacters = 40;
constexpr size_t mostDescriptionKB = 100;

// Checks the input and fills in the job without touching the store. The first check that fails
// decides the message the user sees. Title, company and description are required, while location
// and link may be empty.
Result<jobs::Job> manualJob(const Time& now, const ManualJobInput& input) {
  jobs::Job job;
  job.Title = text::squash(input.Title);
  job.Company = text::squash(input.Company);
  job.Location = text::squash(input.Location);
  // The pair "\r\n" has to go first: if each "\r" were replaced before it, every such line end
  // would become two.
  job.DescriptionText = text::trim(text::replaceAll(text::replaceAll(input.Description, "\r\n", "\n"), "\r", "\n"));

  if (job.Title.empty()) return i18n::Errorf("add a job title", "informe o cargo da vaga");
  if (job.Company.empty()) return i18n::Errorf("add the company", "informe a empresa");
  for (const std::string* name : {&job.Title, &job.Company, &job.Location})
    if (text::characters(*name) > mostNameCharacters)
      return i18n::Errorf("title, company and location take at most {} characters",
                          "cargo, empresa e local aceitam no máximo {} caracteres", mostNameCharacters);
  if (text::characters(job.DescriptionText) < leastDescriptionCharacters)
    return i18n::Errorf("paste the job description: it is what the job is scored and tailored against",
                        "cole a descrição da vaga: é com base nela que a vaga recebe nota e o currículo é adaptado");
  if (job.DescriptionText.size() > mostDescriptionKB * 1000)
    return i18n::Errorf("the description is too long (at most {} KB)", "a descrição é longa demais (no máximo {} KB)",
                        mostDescriptionKB);
  // An empty link passes the check and leaves both fields empty. The checked form is what is
  // stored and what the id is made from below.
  job.URL = job.ApplyURL = TRY(CheckPostingURL(input.URL));

  // A link that leads to a board but names no posting has an empty ID here and is treated like any
  // other pasted job.
  if (const auto posting = sites::ResolveURL(job.URL); posting && !posting->ID.empty()) {
    job.Source = posting->Source;
    job.BoardSlug = posting->Slug;
    job.ExternalID = posting->ID;
    job.FromLink = true;
  } else {
    // If the same posting is pasted again, it is the same job.
    const std::string about = job.URL.empty() ? text::squash(job.DescriptionText) : job.URL;
    job.Source = "manual";
    job.BoardSlug = "pasted";
    // Case does not count, and neither does the location: "Backend Engineer" at "Acme" and
    // "BACKEND engineer" at "acme" with the same description share one id. With a link, the link
    // replaces the description in the hash, so an edited text is still the same job.
    job.ExternalID =
        sha256Hex(fmt::format("{}\n{}\n{}", text::lower(job.Company), text::lower(job.Title), about)).substr(0, 16);
  }
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  job.WorkMode = judge::InferWorkMode("", {job.Location, job.Title});
  // The input has no posting date, so the time of adding stands in for it.
  job.PostedAt = job.FetchedAt = now.utc();
  return job;
}

// The time at which the user has applied: now, or noon of an earlier day.
Result<Time> appliedAt(std::string_view date, const Time& now) {
  date = text::trim(date);
  if (date.empty()) return now;
  // The date is completed to a full timestamp, so the parser also refuses days that do not exist,
  // such as 2026-02-30, and input that already has a time.
  const auto noon = Time::parse(fmt::format("{}T12:00:00Z", date));
  if (!noon) return fail("pipeline: applied date {} is not YYYY-MM-DD", text::quoted(date));
  // Days are compared and not midnights, because a day on which the clocks change has two offsets.
  const Time::Civil day = noon->civil(), today = now.civil();
  const auto order = std::tuple(day.year, day.month, day.day) <=> std::tuple(today.year, today.month, today.day);
  if (order > 0)
    return i18n::Errorf("pipeline: the applied date is in the future", "a data da candidatura está no futuro");
  // Noon takes the offset of now: with a clock at -03:00, 2026-11-30 becomes
  // 2026-11-30T12:00:00-03:00. Today gives now itself, because in the morning noon would still lie
  // ahead.
  return order < 0 ? Time::fromCivil(day.year, day.month, day.day, 12, 0, 0, 0, now.offset()) : now;
}

}  // namespace

Result<std::string> CheckPostingURL(std::string_view link) {
  link = text::trim(link);
  if (link.empty()) return std::string();
  const auto url = Url::parse(link);
  // The parsed parts may be read only after url has been tested, so that test stands before them
  // in the chain. The length is in bytes.
  const bool fits = link.size() <= 2048 && link.find_first_of(" \t\n\\") == link.npos && url &&
                    url->Scheme == "https" && !url->hostName().empty() && !url->HasUser && url->Opaque.empty();
  if (!fits)
    return i18n::Errorf("the link must be a full https:// address", "o link precisa ser um endereço https:// completo");
  return url->text();
}

// The apply link goes first, and the first link that is not blank decides: if it fails the check,
// the other is not tried.
Result<std::string> PostingURL(const jobs::Job& job) {
  for (const std::string* link : {&job.ApplyURL, &job.URL})
    if (!text::isBlank(*link)) return CheckPostingURL(*link);
  return i18n::Errorf("this job has no link to open", "esta vaga não tem link para abrir");
}

Result<std::string> ManualJobs::JobURL(std::string_view id) { return PostingURL(TRY(common_.store.Job(id)).Job); }

// ---- adding -------------------------------------------------------------------------------------------------------

Result<std::optional<store::JobRecord>> ManualJobs::find(const jobs::Job& job) const {
  auto same = common_.store.Job(job.ID);
  if (same) return *std::move(same);
  // Only "not found" lets the search go on. With another store error, the job could be taken for
  // new although it exists.
  if (!same.error().is(store::ErrNotFound)) return fail(same.error());
  // The same opening on another board. On one board, equal names mean different openings.
  const std::string key = judge::DedupeKey(job);
  for (const auto& [_, ids] : TRY(common_.store.JobIDsByDedupeKey({key})))
    for (const std::string& id : ids) {
      if (!onOtherBoard(id, job)) continue;
      // An id whose record cannot be read is passed over, and the next candidate gets its turn.
      if (auto other = common_.store.Job(id)) return *std::move(other);
    }
  return std::nullopt;
}

// A job that is already known is returned as stored: the new input is dropped, nothing is written
// and no change is announced.
Result<ManualJobResult> ManualJobs::AddManualJob(const Context& context, const ManualJobInput& input) {
  const Time now = common_.now();
  jobs::Job job = TRY(manualJob(now, input));
  if (job.Source != "manual") {
    const store::Settings settings = TRY(settings_.GetSettings(context));
    std::vector<jobs::Board> boards;
    for (const store::BoardSetting& board : settings.Boards)
      boards.push_back({board.Source, board.Slug, board.Company});
    // The id takes the spelling of the board in the settings: with a board "Acme", a link to
    // "acme" gives "lever:Acme:...". This has to happen before find(), which looks for the exact
    // id first.
    job = sites::CanonicalJob(boards, std::move(job));
  }
  if (const auto known = TRY(find(job))) return ManualJobResult{.Job = views_.view(*known), .Existing = true};

  TRY(common_.store.UpsertJobs({job}, now));
  // If the following fails, only the next run has more work with the job.
  (void)rules_.storeRelevance({job}, judge::Relevance(nullptr, {}, {}));
  titles_.ensureClasses(context, {job.Title});
  (void)learned_.learnFrom({job});
  const store::JobRecord stored = TRY(common_.store.Job(job.ID));
  common_.changed();
  return ManualJobResult{.Job = views_.view(stored)};
}

// ---- applied by hand ----------------------------------------------------------------------------------------------

Result<store::Application> ManualJobs::MarkApplied(std::string_view id, std::string_view date) {
  const store::JobRecord job = TRY(common_.store.Job(id));
  // A failed job may be marked, but one whose application is under way may not.
  if (job.Status == store::StatusApplied || job.Status == store::StatusApplying)
    return fail("pipeline: job {} is already {}", id, job.Status);
  const Time now = common_.now();
  const Time applied = TRY(appliedAt(date, now));
  store::Application application{.JobID = job.Job.ID,
                                 .Company = job.Job.Company,
                                 .Title = job.Job.Title,
                                 .URL = job.Job.URL.empty() ? job.Job.ApplyURL : job.Job.URL,
                                 .AppliedAt = applied,
                                 .Status = std::string(store::AppApplied),
                                 .UpdatedAt = now,
                                 .Method = std::string(store::MethodManual)};
  // The status read above goes along, and a false result means that the job no longer has it. The
  // job is then read again only to name its new status.
  if (!TRY(common_.store.RecordSentByHand(application, job.Status)))
    return fail("pipeline: job {} changed to {} meanwhile; not marking it applied", id,
                TRY(common_.store.Job(id)).Status);
  common_.changed();
  return application;
}

// ---- the answer sheet ---------------------------------------------------------------------------------------------

Result<std::vector<AnswerItem>> ManualJobs::AnswerSheet(const Context& context, std::string_view id) {
  const store::JobRecord job = TRY(common_.store.Job(id));
  const profile::Profile profile = TRY(common_.profile(context));

  std::vector<AnswerItem> sheet;
  std::set<std::string> asked;
  const auto add = [&](std::string_view question, std::string_view answer, std::string_view source,
                       bool needsReview = false) {
    question = text::trim(question);
    answer = text::trim(answer);
    // The set is asked last, so a question with an empty answer is not entered and a later source
    // can still answer it. Otherwise the first answer wins, which makes the order of the calls
    // below the order of precedence.
    if (question.empty() || answer.empty() || !asked.insert(text::lower(question)).second) return;
    sheet.push_back({std::string(question), std::string(answer), std::string(source), needsReview});
  };

  add("Full name", profile.Basics.Name, "profile");
  if (!profile.Experience.empty()) {
    // The first current position counts, wherever it stands in the list. If none is current, the
    // first entry is used.
    auto position = std::ranges::find_if(profile.Experience, &profile::Experience::Current);
    if (position == profile.Experience.end()) position = profile.Experience.begin();
    add("Current company", position->Company, "profile");
    add("Current title", position->Title, "profile");
  }
  for (const profile::Answer& answer : profile::DefaultAnswers(profile, common_.now()))
    if (!answers::IsForOthers(answer, profile, job.Job))
      add(answer.Question, answers::InLanguageOf(job.Job, answer.Text), answer.Derived ? "profile" : "answer_bank");
  for (const profile::Link& link : profile.Basics.Links) {
    const std::string_view label = text::trim(link.Label), url = text::trim(link.URL);
    // An address that is already on the sheet as an answer is not repeated under the label of the
    // link.
    if (std::ranges::find(sheet, url, &AnswerItem::Answer) == sheet.end())
      add(label.empty() ? "Link" : label, url, "profile");
  }
  for (const store::ManualAnswer& answer : TRY(common_.store.ManualAnswers(id)))
    add(answer.Question, answer.Answer, answer.Source.empty() ? "user" : std::string_view(answer.Source),
        answer.NeedsReview);

  // The first attempt that contains answers of the service.
  auto runs = TRY(common_.store.ApplyRuns(id));
  const auto written = [](const store::FieldResult& field) {
    return field.Source == "llm" && !text::isBlank(field.Value);
  };
  // The attempts come with the latest first, so they are turned round to find the earliest.
  std::ranges::reverse(runs);
  // All these answers come from one attempt, so texts of different attempts are not mixed.
  if (const auto run = std::ranges::find_if(
          runs, [&](const store::ApplyRun& one) { return std::ranges::any_of(one.Fields, written); });
      run != runs.end())
    for (const store::FieldResult& field : run->Fields)
      if (written(field)) add(field.Label, field.Value, "llm", field.NeedsReview);
  return sheet;
}

}  // namespace quillon::pipeline
