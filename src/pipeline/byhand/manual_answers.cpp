/*
 * Keeps the questions that a user has collected for a job and has the open ones answered. Drafting
 * starts from chosen ids, from all blank questions or from a few common ones, and each way ends in
 * writeAnswers, which admits one round per job at a time. The round handles several questions at
 * once: the user's own answer comes first, then the service's draft. Each answer is saved as soon
 * as it is there, so one failure costs one question, while a failure that would repeat itself ends
 * the round. The answers returned are read from the store afterwards and include what the user
 * wrote meanwhile.
 */
#include <algorithm>
#include <array>
#include <atomic>

#include "answers/intents.h"
#include "answers/resolver.h"
#include "answers/statements.h"
#include "base/pattern.h"
#include "base/task.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "net/http.h"
#include "pipeline/byhand/manual_answers_internal.h"
#include "pipeline/judging/brain_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

constexpr size_t mostQuestions = 50;  // for one job
// Bounds both the limit that a question may carry and an answer that the user saves. It counts
// characters, not bytes.
constexpr int64_t mostCharacters = 20000;
constexpr size_t atOnce = 3;  // questions that are drafted at the same time

// A question that nearly every form asks, and the ways in which forms word it.
struct CommonQuestion {
  // This wording must match the pattern beside it. Otherwise the question would be added but then
  // not be recognized as one to draft.
  std::string Question;
  // Points to a static pattern in commonQuestions, so it stays valid after that function has
  // returned.
  const Pattern* Asked;
};
// One question can satisfy two patterns: "Why are you the best candidate to join us?" matches both
// the first and the second, and then neither of these is added.
std::array<CommonQuestion, 3> commonQuestions(std::string_view company) {
  static const Pattern why(
      R"((?i)\bwhy\b.*\b(?:work (?:here|at|for|with)|join|interested in (?:this|the|our|working)|apply(?:ing)? (?:to|for|here)|want (?:this|the) (?:job|role|position))\b)"
      R"(|\bwhat (?:attracts|attracted|draws|drew|excites|interests) you\b)");
  static const Pattern fit(
      R"((?i)\b(?:good|great|strong|right|best) (?:fit|match|candidate)\b|\bwhy should we\b|\bwhy are you the\b|\bwhat makes you (?:a|the|qualified)\b)");
  static const Pattern more(R"((?i)\banything else\b|\badditional (?:information|comments|details)\b)");
  // A company that consists of blanks counts as missing, so the question ends in "here" instead of
  // an empty name.
  company = text::trim(company);
  return {{{company.empty() ? "Why do you want to work here?" : fmt::format("Why do you want to work at {}?", company),
            &why},
           {"Why are you a good fit for this role?", &fit},
           {"Is there anything else you would like us to know?", &more}}};
}

// Whether nothing was written yet. A draft that came back empty counts as written, because asking again would give the
// same.
bool isOpen(const store::ManualAnswer& question) { return question.Answer.empty() && question.Source.empty(); }

// Whether the next question would fail in the same way.
bool stopsRound(const Error& error) {
  if (signedOut(error)) return true;
  // A refusal because of the account, the rate or an unavailable service would meet the next
  // question too. Another status, such as 422, concerns the one question that was sent.
  if (const auto* refusal = error.as<tasks::Error>())
    return (refusal->Status >= 401 && refusal->Status <= 403) || refusal->Status == 429 || refusal->Status == 503;
  // A request that took too long says little about the next one, so a timeout or a passed deadline
  // fails its question only. Without any connection the round ends.
  return error.is(tasks::ErrUnreachable) && !error.is(net::ErrTimeout) && !error.is(ErrDeadline);
}

// The error as the user should read it, without technical details of the connection.
std::string said(const Error& error) {
  if (!error.is(tasks::ErrUnreachable)) return error.text();
  return i18n::T("the Quillon service can't be reached", "não foi possível falar com o serviço do Quillon");
}

// Drafts the answers to several questions of a job at the same time.
class Round {
 public:
  // `request` contains everything but the question.
  Round(const Common& common, const Brain& brain, const Context& context, tasks::AnswerQuestionRequest request,
        bool overwrite)
      : common_(common),
        brain_(brain),
        context_(context.child()),
        request_(std::move(request)),
        overwrite_(overwrite) {}

  // Can be called once for each object, because the result is moved out at the end and the context
  // may have been cancelled by then.
  WriteAnswersResult write(const std::vector<store::ManualAnswer>& questions) {
    std::atomic<size_t> begun = 0;
    inParallel(context_, "pipeline.answer", questions.size(), atOnce, [&](size_t i) {
      // Counted before the draft, so that a question that fails still counts as begun.
      ++begun;
      // An exception in a draft fails that question and leaves the others running.
      if (!guarded("pipeline.answer", [&] { draft(questions[i]); }))
        failed(questions[i],
               i18n::T("internal error (a crash report was saved)", "erro interno (um relatório de erro foi salvo)"));
    });
    // Questions that were never begun mean that the round was cut short. If a draft has already
    // given a reason, such as a refusal with 429, stop() keeps that one and "cancelled" is
    // dropped.
    if (begun < questions.size()) stop(cancelled());
    return std::move(result_);
  }

 private:
  static std::string cancelled() { return i18n::T("cancelled", "cancelado"); }
  void draft(const store::ManualAnswer& question) {
    // Drafts run side by side, so each fills in its own copy of the shared request.
    tasks::AnswerQuestionRequest request = request_;
    request.Question = question.Question;
    request.FieldType = question.Kind == "long" ? "textarea" : "text";
    request.MaxLength = question.MaxLength;
    // An empty answer of his own is saved as a blank draft to be reviewed. Its source "llm" keeps
    // isOpen() from choosing the question again in the next round.
    if (const auto own = his(request))
      return keep(question, {.Answer = *own, .Source = own->empty() ? "llm" : "user", .NeedsReview = own->empty()});
    const auto answer = brain_.AnswerNoted(common_, context_, request);
    if (!answer) {
      const Error& error = answer.error();
      // Once one draft has stopped the round, the others end with errors that are mere
      // consequences and mustn't be listed as failures. A refusal that the service did send is
      // still judged by its status below.
      if ((context_.ended() || wasCancelled(error)) && !error.as<tasks::Error>())
        stop(cancelled());
      else if (stopsRound(error))
        stop(said(error));
      else
        failed(question, said(error));
      return;
    }
    // The account may have changed while the service was writing. The draft then rests on the
    // profile of somebody else, so it is thrown away and the round ends.
    if (const auto same = common_.checkPerson(person_); !same) return stop(same.error().text());
    std::string text(text::trim(answer->Answer));
    // What the candidate has stated wins over the draft. If the service gives a yearly salary
    // where a monthly one was asked for, the amount from his profile takes its place.
    if (const auto own = instead(request, text)) text = *own;
    keep(question, {.Answer = text,
                    .Source = "llm",
                    .NeedsReview = answer->NeedsReview || text.empty(),
                    .Confidence = answer->Confidence});
  }
  void keep(const store::ManualAnswer& question, const store::ManualAnswer& written) {
    // Unless the round may overwrite, the store is told to write only while the question has no
    // answer yet. The check belongs to the saving itself, because the user can type during the
    // seconds that a draft takes.
    const auto saved = common_.store.SaveManualAnswer(question.JobID, question.ID, !overwrite_, common_.now(), written);
    if (!saved) return failed(question, saved.error().text());
    if (!*saved) return;  // the user has written an answer meanwhile
    // Taken only after saving, so that drafts don't wait for each other's access to the store.
    std::lock_guard lock(mutex_);
    ++result_.Written;
    // Blank answers are part of those written: "Yes" and an empty draft give two written, one of
    // them blank.
    result_.Blank += written.Answer.empty();
  }
  // His own answer, or a blank one if the question is about an agreement that only he can give. Nothing if the service
  // may write the answer. It never gets questions that only he can answer.
  static std::optional<std::string> his(const tasks::AnswerQuestionRequest& request) {
    const jobs::Job job = request.Job.value_or(jobs::Job());
    const answers::Resolver known(answers::Prepare(request.Profile), job);
    // The same label is tried as a text field and as a choice between yes and no, because a
    // statement to agree to is looked for in the form of a choice.
    const answers::Control typed{.Kind = "text", .Label = request.Question},
        picked{.Kind = "radio", .Label = request.Question, .Options = {{.Label = "Yes"}, {.Label = "No"}}};
    // Returned even when it is empty: an empty text means a blank answer, whereas no value at all
    // would pass the question on to the service.
    if (answers::StatementIn(picked).Whole) return known.Want("", request.Question, picked).Text;
    const std::string intent = known.Describe(typed).Intent;
    const answers::Value value = answers::OnlyHis(intent) ? known.ValueOf(intent, request.Question)
                                                          : known.Want(intent, request.Question, typed);
    // Only an exact match from the saved answers counts as his words. A loose match or a value
    // from another source leaves the question to the service, unless it is one that only he can
    // answer.
    const bool said = value.Source == "answer_bank" && !value.Loose;
    if (!value || !(said || answers::OnlyHis(intent))) return std::nullopt;
    return answers::InLanguageOf(job, value.Text);
  }
  // His own statement, if the service's answer contradicts it; otherwise nothing.
  std::optional<std::string> instead(const tasks::AnswerQuestionRequest& request, std::string_view said) const {
    const answers::Resolver known(answers::Prepare(request.Profile), request.Job.value_or(jobs::Job()));
    const answers::Control control{.Kind = "text", .Label = request.Question};
    const std::string intent = known.Describe(control).Intent;
    if (!known.Contradicts(intent, request.Question, control, said)) return std::nullopt;
    return known.Want(intent, request.Question, control).Text;
  }
  void failed(const store::ManualAnswer& question, std::string error) {
    std::lock_guard lock(mutex_);
    result_.Failed.push_back({question.ID, question.Question, std::move(error)});
  }
  // The first reason wins. Cancelling makes the other drafts fail, and their "cancelled" would
  // otherwise hide what really ended the round.
  void stop(std::string reason) {
    std::lock_guard lock(mutex_);
    if (result_.Stopped.empty()) result_.Stopped = std::move(reason);
    context_.cancel();
  }

  const Common& common_;
  const Brain& brain_;
  // A child of the caller's context: it ends together with the caller's, and stop() cancels it to
  // end this round.
  const Context context_;
  const tasks::AnswerQuestionRequest request_;
  const bool overwrite_;
  // Noted when the round is created, before any request, and compared after each answer. It is
  // initialized from common_, which must therefore stay declared above it.
  const std::string person_ = common_.person();
  // Guards result_, which the parallel drafts share.
  std::mutex mutex_;
  WriteAnswersResult result_;
};

}  // namespace

Result<std::vector<store::ManualAnswer>> ManualAnswers::List(std::string_view job) {
  // Makes an unknown job an error. Its list of questions alone wouldn't tell it from a job without
  // any.
  TRY(common_.store.Job(job));
  return common_.store.ManualAnswers(job);
}

// ---- the list -----------------------------------------------------------------------------------------------------

Result<std::vector<store::ManualAnswer>> ManualAnswers::AddManualQuestions(std::string_view job,
                                                                           std::string_view text) {
  const auto questions = SplitQuestions(text);
  if (questions.empty())
    return i18n::Errorf("no questions found: paste one question per line",
                        "nenhuma pergunta encontrada: cole uma pergunta por linha");
  return addQuestions(job, questions);
}

// Adds those questions that the job doesn't have yet, as far as there is room, and returns the
// whole list.
Result<std::vector<store::ManualAnswer>> ManualAnswers::addQuestions(std::string_view job,
                                                                     std::vector<store::ManualQuestion> questions) {
  const auto current = TRY(List(job));
  std::set<std::string> known;
  // Compared by key instead of by text, so that "do you  know TOOL3?" is recognized as "Do you
  // know tool3?".
  for (const store::ManualAnswer& question : current) known.insert(store::QuestionKey(question.Question));
  std::erase_if(questions, [&](const store::ManualQuestion& question) {
    return known.contains(store::QuestionKey(question.Question));
  });
  // The minimum keeps the unsigned subtraction from wrapping around if more than the maximum
  // should be stored.
  const size_t room = mostQuestions - std::min(mostQuestions, current.size());
  // Checked after the known questions were removed, so pasting them again into a full job isn't an
  // error.
  if (!questions.empty() && !room)
    return i18n::Errorf("this job already has {} questions, the most it keeps: remove some first",
                        "esta vaga já tem {} perguntas, o máximo: remova algumas primeiro", mostQuestions);
  // What exceeds the room is dropped without an error: with 48 stored, the first two of twelve new
  // questions are kept.
  if (questions.size() > room) questions.resize(room);
  TRY(common_.store.AddManualQuestions(job, questions, common_.now()));
  return common_.store.ManualAnswers(job);
}

Result<store::ManualAnswer> ManualAnswers::UpdateManualQuestion(std::string_view job, int64_t id, std::string_view kind,
                                                                int64_t maxLength) {
  if (kind != "short" && kind != "long") return fail("the kind must be \"short\" or \"long\"");
  if (maxLength < 0 || maxLength > mostCharacters)
    return i18n::Errorf("the character limit must be between 0 (none) and {}",
                        "o limite de caracteres precisa estar entre 0 (sem limite) e {}", mostCharacters);
  TRY(common_.store.UpdateManualQuestion(job, id, kind, maxLength, common_.now()));
  return common_.store.ManualAnswer(job, id);
}

Result<store::ManualAnswer> ManualAnswers::SaveManualAnswer(std::string_view job, int64_t id, std::string_view text) {
  // Done before counting, so that a line break counts as one character against the limit. The
  // trimmed view below points into this string.
  const std::string lines = text::replaceAll(text, "\r\n", "\n");
  const std::string_view answer = text::trim(lines);
  if (text::characters(answer) > size_t(mostCharacters))
    return i18n::Errorf("the answer is too long (at most {} characters)",
                        "a resposta é longa demais (no máximo {} caracteres)", mostCharacters);
  // An answer that he has deleted counts as never written.
  const store::ManualAnswer written{.Answer = std::string(answer), .Source = answer.empty() ? "" : "user"};
  // The user's own text replaces whatever is there, so the store can answer no only because the
  // question doesn't exist.
  if (!TRY(common_.store.SaveManualAnswer(job, id, false, common_.now(), written))) return fail(store::ErrNotFound);
  return common_.store.ManualAnswer(job, id);
}

Result<void> ManualAnswers::DeleteManualQuestion(std::string_view job, int64_t id) {
  return common_.store.DeleteManualQuestion(job, id);
}

// ---- drafts -------------------------------------------------------------------------------------------------------

Result<WriteAnswersResult> ManualAnswers::WriteManualAnswers(const Context& context, std::string_view job,
                                                             const std::vector<int64_t>& ids) {
  const auto known = TRY(List(job));
  std::vector<store::ManualAnswer> questions;
  for (const int64_t id : ids) {
    const auto question = std::ranges::find(known, id, &store::ManualAnswer::ID);
    // One unknown id fails the call before anything is drafted.
    if (question == known.end()) return fail("question {}: {}", id, store::ErrNotFound);
    // An id given twice is drafted once. Two drafts of one question would run at the same time and
    // overwrite each other.
    if (std::ranges::find(questions, id, &store::ManualAnswer::ID) == questions.end()) questions.push_back(*question);
  }
  if (ids.empty()) std::ranges::copy_if(known, std::back_inserter(questions), isOpen);
  // Naming ids permits overwriting, even of an answer that the user wrote himself. Without ids,
  // existing answers stay.
  return writeAnswers(context, job, questions, !ids.empty());
}

Result<WriteAnswersResult> ManualAnswers::DraftCommonAnswers(const Context& context, std::string_view job) {
  const store::JobRecord record = TRY(common_.store.Job(job));
  auto known = TRY(common_.store.ManualAnswers(job));
  const auto common = commonQuestions(record.Job.Company);
  std::vector<store::ManualQuestion> missing;
  for (const auto& [question, asked] : common)
    if (std::ranges::none_of(known, [&](const auto& has) { return asked->matches(has.Question); }))
      missing.push_back({question, "long"});
  if (!missing.empty()) known = TRY(addQuestions(job, std::move(missing)));
  // Leaves the open questions that match one of the patterns, including those that the user pasted
  // in his own wording.
  std::erase_if(known, [&](const store::ManualAnswer& question) {
    return !isOpen(question) || std::ranges::none_of(common, [&](const CommonQuestion& one) {
      return one.Asked->matches(question.Question);
    });
  });
  return writeAnswers(context, job, known, false);
}

Result<WriteAnswersResult> ManualAnswers::writeAnswers(const Context& context, std::string_view job,
                                                       const std::vector<store::ManualAnswer>& questions,
                                                       bool overwrite) {
  WriteAnswersResult result;
  // Without questions nothing is reserved or loaded, and the call merely returns the current
  // answers.
  if (!questions.empty()) {
    {
      std::lock_guard lock(mutex_);
      // Reserves the job. The lock is held just for this, so rounds for other jobs can run
      // meanwhile. A refused call returns before the cleanup below exists and leaves the running
      // round's entry alone.
      if (!writing_.emplace(job).second)
        return i18n::Errorf("answers for this job are already being written",
                            "as respostas desta vaga já estão sendo escritas");
    }
    // Frees the job on each way out, including the early returns of TRY. Otherwise a failed round
    // would block the job from then on.
    const Finally written([&] {
      std::lock_guard lock(mutex_);
      writing_.erase(writing_.find(job));
    });
    tasks::AnswerQuestionRequest request;
    // Loaded once, so that all drafts of a round rest on the same job, profile and resume. A job
    // that wasn't tailored is sent without a resume.
    request.Job = TRY(common_.store.Job(job)).Job;
    request.Profile = TRY(common_.profile(context));
    if (auto tailored = TRY(common_.store.Tailored(job))) request.Resume = std::move(tailored->Resume);
    result = Round(common_, brain_, context, std::move(request), overwrite).write(questions);
  }
  result.Answers = TRY(common_.store.ManualAnswers(job));
  return result;
}

}  // namespace quillon::pipeline
