/*
 * Answers the questions of a job's form and asks the service only for what can't be settled here.
 * answer and answerAll first settle skipped optional questions, then look for an earlier answer
 * through Reuse, and send the rest to brain_. Usable new answers go to keep, which stores them for
 * the job. A Basis ties stored answers to the profile, job and documents they came from, so that a
 * change there stops their reuse. mutex_ guards noBatchUntil_, which pauses whole-form requests
 * after the service has turned out not to support them.
 */
#include <algorithm>
#include <set>

#include "base/digest.h"
#include "base/text.h"
#include "pipeline/applying/form_answers_internal.h"
#include "pipeline/applying/skipped_questions.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

// Among the keys of stored answers are also marks of the facts that the service's answers contain. Those have a colon.
bool isFact(std::string_view key) { return text::contains(key, ":"); }
// Keeps the stored order, because the set_union in keep needs sorted input.
resume::Facts factsIn(const store::FormAnswers& kept) {
  resume::Facts facts;
  std::ranges::copy_if(kept.AnswerKeys, std::back_inserter(facts), isFact);
  return facts;
}

// What the service's answers depend on.
struct Basis {
  std::string inputs;             // a digest of the profile without its stored answers, the job, and its documents
  std::vector<std::string> keys;  // the keys of the stored answers, in order

  // The profile is taken by value because its answers are removed below.
  Basis(std::string_view job, profile::Profile profile, const store::Tailored& tailored) {
    // The set drops duplicates and sorts the keys, which the binary search in carries needs.
    std::set<std::string> distinct;
    // The 32 hex digits kept from the digest contain no colon, so isFact can't mistake such a key
    // for a fact.
    for (const profile::Answer& answer : profile.Answers) distinct.insert(sha256Hex(json::write(answer)).substr(0, 32));
    keys.assign(distinct.begin(), distinct.end());
    // This must come before the digest, or each newly stored answer would change inputs and void
    // the kept ones.
    profile.Answers.makeAbsent();
    inputs = sha256Hex(fmt::format("{}|{}|{}", json::write(profile), job, tailored.CreatedAt.utc().rfc3339()));
  }
  // New stored answers don't matter, but none may have changed or disappeared.
  bool carries(const store::FormAnswers& kept) const {
    // If a and b were kept, the present keys a, b, c pass, but a, c fail because b is gone. An
    // edited answer gets a new key, so its old one is missing as well.
    return kept.Inputs == inputs && std::ranges::all_of(kept.AnswerKeys, [&](const std::string& key) {
             return isFact(key) || std::ranges::binary_search(keys, key);
           });
  }
  std::vector<std::string> with(const resume::Facts& facts) const {
    std::vector<std::string> all = keys;
    all.insert(all.end(), facts.begin(), facts.end());
    return all;
  }
};

// The service's answers for the job's form, if it would still give the same ones.
std::optional<store::FormAnswers> keptAnswers(const Common& common, const Brain& brain, std::string_view job,
                                              const profile::Profile& profile, const Basis& basis) {
  auto kept = common.store.FormAnswers(job);
  // A failed read, no record, a changed basis and facts that would now be told differently all end
  // alike: nothing is reused.
  if (!kept || !*kept || !basis.carries(**kept) || ToldNow(brain, profile).rewrites(factsIn(**kept)))
    return std::nullopt;
  return std::move(*kept);
}

store::CachedAnswer questionOf(const tasks::AnswerQuestionRequest& request) {
  return {.Label = request.Question,
          .FieldType = request.FieldType,
          .Options = request.Options,
          .MaxLength = request.MaxLength};
}
store::CachedAnswer questionOf(const tasks::AnswerField& field) {
  return {
      .Label = field.Question, .FieldType = field.FieldType, .Options = field.Options, .MaxLength = field.MaxLength};
}
// The answer itself isn't compared, which lets keep find and replace an older answer to the same
// question.
bool sameQuestion(const store::CachedAnswer& a, const store::CachedAnswer& b) {
  return a.Label == b.Label && a.FieldType == b.FieldType && a.MaxLength == b.MaxLength && a.Options == b.Options;
}

}  // namespace

// The kept answers that were used in the job's newest dry run without problems.
class FormAnswers::Reuse {
 public:
  // Each early return leaves reviewed_ empty, so find then gives nothing and the service is asked.
  Reuse(const Common& common, const Brain& brain, std::string_view job, const profile::Profile& profile,
        const store::Tailored& tailored) {
    const Basis basis(job, profile, tailored);
    auto kept = keptAnswers(common, brain, job, profile, basis);
    if (!kept) return;
    // Answers added to the profile since then join the record, so that a later change to them is
    // noticed too. With a kept and a, b present, the record becomes a, b, and losing b later voids
    // it.
    if (const auto keys = basis.with(factsIn(*kept)); kept->AnswerKeys != keys)
      // If this fails, the answers can't be used again.
      (void)common.store.SaveFormAnswers(job, basis.inputs, keys, kept->Answers, kept->UpdatedAt);

    const std::string id(job);
    const auto runs = common.store.LatestDryRuns({id});
    if (!runs || !runs->contains(id)) return;
    const store::ApplyRun& run = runs->at(id);
    // A run that ended before the present documents were made didn't use them, so it vouches for
    // nothing.
    if (run.FinishedAt < tailored.CreatedAt) return;
    for (const store::FieldResult& field : run.Fields)
      if (field.Source == "llm" && !field.NeedsReview && field.Err.empty() && !text::isBlank(field.Value))
        reviewed_.push_back(field);
    if (!reviewed_.empty()) kept_ = std::move(kept->Answers);
  }

  // Two things must match: the run filled in this question without trouble, and the store holds
  // its answer. The text comes from the store, not from the run's field.
  std::optional<std::string> find(const store::CachedAnswer& question) const {
    const bool used = std::ranges::any_of(reviewed_, [&](const store::FieldResult& field) {
      return field.Label == question.Label && field.FieldType == question.FieldType &&
             (field.Options.empty() || std::ranges::equal(field.Options, question.Options));
    });
    if (!used) return std::nullopt;
    // This match is stricter than the one above: it also compares the length limit, and the
    // options even if the run recorded none.
    const auto found = std::ranges::find_if(kept_, [&](const store::CachedAnswer& one) {
      return sameQuestion(one, question) && !text::isBlank(one.Answer);
    });
    return found == kept_.end() ? std::nullopt : std::optional(found->Answer);
  }

 private:
  std::vector<store::FieldResult> reviewed_;
  std::vector<store::CachedAnswer> kept_;
};

bool FormAnswers::current(std::string_view job, const profile::Profile& profile,
                          const store::Tailored& tailored) const {
  return keptAnswers(common_, brain_, job, profile, Basis(job, profile, tailored)).has_value();
}

// Looks at the facts alone, not at the basis, so it isn't the opposite of current: after a profile
// change both may be false.
bool FormAnswers::outdated(std::string_view job, const ToldNow& now) const {
  const auto kept = common_.store.FormAnswers(job);
  return kept && *kept && now.rewrites(factsIn(**kept));
}

// If this fails, the service must be asked again later.
void FormAnswers::keep(std::string_view job, const profile::Profile& profile, const store::Tailored& tailored,
                       const Answered& answers, const std::vector<profile::Achievement>& achievements) const {
  if (answers.empty()) return;
  const Basis basis(job, profile, tailored);
  std::vector<store::CachedAnswer> all;
  std::string told;
  for (const store::CachedAnswer& answer : answers) told += answer.Answer + "\n";
  // Facts are searched for in all new answers together, joined one per line.
  resume::Facts facts = resume::FactsIn({}, told, profile, achievements);
  // Older answers are carried over only while they are still valid. Otherwise the new ones replace
  // the whole record.
  if (auto kept = keptAnswers(common_, brain_, job, profile, basis)) {
    all = std::move(kept->Answers);
    resume::Facts both;
    std::ranges::set_union(factsIn(*kept), facts, std::back_inserter(both));
    facts = std::move(both);
  }
  for (const store::CachedAnswer& answer : answers) {
    // Removing the old entry first leaves one answer per question, and the last one wins if a
    // question is repeated.
    std::erase_if(all, [&](const store::CachedAnswer& one) { return sameQuestion(one, answer); });
    all.push_back(answer);
  }
  (void)common_.store.SaveFormAnswers(job, basis.inputs, basis.with(facts), all, common_.now());
}

// ---- one question -------------------------------------------------------------------------------------------------

Result<tasks::AnswerQuestionResponse> FormAnswers::answer(const Context& context, const jobs::Job& job,
                                                          const store::Tailored& tailored,
                                                          tasks::AnswerQuestionRequest request) {
  // A job or resume that the caller has already set is left alone.
  if (!request.Job) request.Job = job;
  if (!request.Resume) request.Resume = tailored.Resume;
  if (request.Optional && SkippedQuestions(common_.store).Has(request.Question))
    return tasks::AnswerQuestionResponse{.Confidence = 1};  // the application is sent without this answer
  store::CachedAnswer question = questionOf(request);
  if (auto known = Reuse(common_, brain_, job.ID, request.Profile, tailored).find(question))
    return tasks::AnswerQuestionResponse{.Answer = *std::move(known), .Confidence = 1};

  // This must come before the request and before keep, which looks for facts from these
  // achievements in the answer.
  brain_.AddAchievements(request);
  auto answer = TRY(brain_.AnswerNoted(common_, context, request));
  // A doubtful or blank answer is returned but not stored, so the service is asked again next
  // time.
  if (!answer.NeedsReview && !text::isBlank(answer.Answer)) {
    question.Answer = answer.Answer;
    keep(job.ID, request.Profile, tailored, {question}, request.Achievements);
  }
  return answer;
}

// ---- a whole form -------------------------------------------------------------------------------------------------

Result<tasks::AnswerQuestionsResponse> FormAnswers::answerAll(const Context& context, const jobs::Job& job,
                                                              const store::Tailored& tailored,
                                                              tasks::AnswerQuestionsRequest request) {
  if (!request.Job) request.Job = job;
  if (!request.Resume) request.Resume = tailored.Resume;
  const Reuse reuse(common_, brain_, job.ID, request.Profile, tailored);
  // Empties request.Fields, which the loop refills with the questions still open, while fields
  // remembers the form's order.
  const List<tasks::AnswerField> fields = std::exchange(request.Fields, {});
  std::map<std::string, tasks::FieldAnswer> known;
  const SkippedQuestions skipped(common_.store);
  for (const tasks::AnswerField& field : fields) {
    if (field.Optional && skipped.Has(field.Question))
      // the application is sent without this answer
      known[field.ID] = {.ID = field.ID, .Confidence = 1, .Answered = true};
    else if (auto answer = reuse.find(questionOf(field)))
      known[field.ID] = {.ID = field.ID, .Answer = *std::move(answer), .Confidence = 1, .Answered = true};
    else
      request.Fields.push_back(field);
  }
  tasks::AnswerQuestionsResponse response;
  if (!request.Fields.empty()) {
    brain_.AddAchievements(request);
    // An error ends the call here, so the answers already known aren't returned either.
    response = TRY(ask(context, request));
    Answered fresh;
    for (const tasks::FieldAnswer& answer : response.Answers) {
      // Answers to an ID that wasn't asked for are not stored.
      const auto field = std::ranges::find(request.Fields, answer.ID, &tasks::AnswerField::ID);
      if (field == request.Fields.end() || !answer.Answered || answer.NeedsReview || text::isBlank(answer.Answer))
        continue;
      fresh.push_back(questionOf(*field));
      fresh.back().Answer = answer.Answer;
    }
    keep(job.ID, request.Profile, tailored, fresh, request.Achievements);
  }
  if (known.empty()) return response;

  // try_emplace doesn't overwrite, so an answer known here wins over one from the service for the
  // same ID.
  for (tasks::FieldAnswer& answer : response.Answers) known.try_emplace(answer.ID, std::move(answer));
  response.Answers = {};
  // Restores the form's order: for fields A, B, C with B known and the service answering C, then
  // A, the result is A, B, C. Fields without an answer are left out.
  for (const tasks::AnswerField& field : fields)
    if (const auto answer = known.find(field.ID); answer != known.end()) response.Answers.push_back(answer->second);
  return response;
}

Result<tasks::AnswerQuestionsResponse> FormAnswers::ask(const Context& context,
                                                        const tasks::AnswerQuestionsRequest& request) {
  {
    // The lock is released before the request, so a slow call doesn't block others, and several
    // may be under way at once.
    std::lock_guard lock(mutex_);
    if (common_.now() < noBatchUntil_) return fail(ErrNoBatchAnswers);
  }
  auto answers = brain_.AnswerQuestions(context, request);
  if (answers) {
    common_.recordUsage("answer_questions");
    return answers;
  }
  // Other errors are passed on and start no pause.
  if (!tasks::Unsupported(answers.error())) return answers;
  std::lock_guard lock(mutex_);
  // After a refusal at 10:00, calls fail at once until 11:00, when the service is tried again.
  noBatchUntil_ = common_.now() + 1h;
  return fail(ErrNoBatchAnswers);
}

}  // namespace quillon::pipeline
