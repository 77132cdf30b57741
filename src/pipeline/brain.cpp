/*
 * Adds fitting achievements of the user to requests for a resume or for answers, and hands them to
 * a task client. For this, `bank` builds a `resume::Bank` from `entries_`, and `pick` selects from
 * it by the text of the job or the question; scores are passed on without achievements. Quick
 * scores and answers in batches need a client with a further interface, which is looked for with
 * `dynamic_cast` at the call. Between calls the object keeps just the client and the function that
 * gives the entries.
 */
#include "pipeline/brain.h"

#include <algorithm>

#include "resume/select.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

constexpr int forResume = 8;  // achievements that go along at most
constexpr int forQuestion = 4;
constexpr size_t forForm = 12;
constexpr size_t mostQuestions = 25;  // that the service takes at once

// The title counts twice.
std::string aboutJob(const jobs::Job& job) {
  return fmt::format("{0}\n{0}\n{1}\n{2}", job.Title, job.Department, job.DescriptionText);
}

// The question alone comes first, so that its best matches go before those that merely suit the
// job.
std::vector<std::string> aboutQuestion(const std::string& question, const std::optional<jobs::Job>& job) {
  if (!job) return {question};
  return {question, question + "\n" + aboutJob(*job)};
}

// What suits the first text comes before what only suits the next.
std::vector<profile::Achievement> pick(const resume::Bank& bank, int most, const std::vector<std::string>& texts) {
  // With a limit of 4, if the first text selects A and B and the second B, C, D and E, the result
  // is A, B, C, D: B isn't repeated and E no longer fits.
  std::vector<profile::Achievement> picked;
  for (const std::string& text : texts)
    for (profile::Achievement& achievement : bank.Select(text, most))
      if (picked.size() < size_t(most) &&
          std::ranges::find(picked, achievement.ID, &profile::Achievement::ID) == picked.end())
        picked.push_back(std::move(achievement));
  return picked;
}

class BankBrain final : public Brain, public QuickScorer, public FormBrain {
 public:
  BankBrain(std::shared_ptr<TaskClient> client, BankFunc entries)
      : client_(std::move(client)), entries_(std::move(entries)) {}

  Result<tasks::ScoreJobResponse> Score(const Context& context, const profile::Profile& profile,
                                        const jobs::Job& job) override {
    return client_->ScoreJob(context, profile, job);
  }

  Result<tasks::ScoreJobResponse> ScoreQuick(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job) override {
    auto* quick = dynamic_cast<ScoreRequestClient*>(client_.get());
    // A client without this interface gives a full score instead, so the caller gets a result
    // either way, though perhaps more slowly.
    if (!quick) return client_->ScoreJob(context, profile, job);
    return quick->ScoreJobWith(context, {.Profile = profile, .Job = job, .SkipReasons = true});
  }

  Result<tasks::TailorResumeResponse> Tailor(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job) override {
    auto achievements = pick(bank(context), forResume, {aboutJob(job)});
    if (achievements.empty()) return client_->TailorResume(context, profile, job);
    return client_->TailorResumeWith(context,
                                     {.Profile = profile, .Job = job, .Achievements = std::move(achievements)});
  }

  Result<tasks::AnswerQuestionResponse> Answer(const Context& context,
                                               const tasks::AnswerQuestionRequest& request) override {
    // Achievements that the caller has chosen himself are left as they are.
    if (!request.Achievements.empty()) return client_->AnswerQuestion(context, request);
    tasks::AnswerQuestionRequest informed = request;
    informed.Achievements = pick(bank(context), forQuestion, aboutQuestion(request.Question, request.Job));
    return client_->AnswerQuestion(context, informed);
  }

  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context& context,
                                                         const tasks::AnswerQuestionsRequest& request) override {
    auto* client = dynamic_cast<BatchTaskClient*>(client_.get());
    if (!client) return fail(ErrNoBatchAnswers);
    tasks::AnswerQuestionsRequest informed = request;
    // Done before the form is split, so that the limit of `forForm` and the choice apply to the
    // form as a whole and each part can carry the same achievements.
    if (informed.Achievements.empty()) addAchievements(context, informed);
    return informed.Fields.size() <= mostQuestions ? client->AnswerQuestions(context, informed)
                                                   : inParts(context, *client, std::move(informed));
  }

 private:
  // Read anew at each call, so changed entries count at once. If there is no function or it fails,
  // the bank is empty and the request goes out without achievements instead of failing.
  resume::Bank bank(const Context& context) const {
    if (!entries_) return resume::Bank({});
    return resume::Bank(entries_(context).value_or(std::vector<profile::Achievement>()));
  }

  // The request carries each achievement once; the fields name those that suit them.
  void addAchievements(const Context& context, tasks::AnswerQuestionsRequest& request) const {
    const resume::Bank bank = this->bank(context);
    for (tasks::AnswerField& field : request.Fields)
      for (profile::Achievement& achievement : pick(bank, forQuestion, aboutQuestion(field.Question, request.Job))) {
        const bool there = std::ranges::find(request.Achievements, achievement.ID, &profile::Achievement::ID) !=
                           request.Achievements.end();
        // Goes on instead of stopping: when the request already holds twelve, a new achievement is
        // skipped, but a later one of this field may be among the twelve and can still be named.
        if (!there && request.Achievements.size() == forForm) continue;
        // The ID is copied before the next line moves the achievement away.
        field.Achievements.push_back(achievement.ID);
        if (!there) request.Achievements.push_back(std::move(achievement));
      }
  }

  // One part after the other. A part that fails costs only its own answers, which are then asked for one by one.
  static Result<tasks::AnswerQuestionsResponse> inParts(const Context& context, BatchTaskClient& client,
                                                        tasks::AnswerQuestionsRequest request) {
    // Takes the fields out, while the job and the achievements stay in `request` for each part. 60
    // fields then go out as 25, 25 and 10.
    const auto fields = std::exchange(request.Fields, {});
    request.Split = true;
    tasks::AnswerQuestionsResponse all;
    std::optional<Error> failure;
    bool answered = false;
    for (size_t from = 0; from < fields.size(); from += mostQuestions) {
      request.Fields.assign(fields.begin() + ptrdiff_t(from),
                            fields.begin() + ptrdiff_t(std::min(fields.size(), from + mostQuestions)));
      auto part = client.AnswerQuestions(context, request);
      if (part) {
        answered = true;
        std::ranges::move(part->Answers, std::back_inserter(all.Answers));
      } else if (context.ended() || tasks::Unsupported(part.error())) {
        // An ended context or a service that doesn't know this request would fail the other parts
        // as well, so the loop stops here. Answers of earlier parts are given up with it.
        return part;
      } else {
        failure = part.error();
      }
    }
    // One answered part is enough for success. If none was, the caller gets the failure of the
    // last part.
    if (!answered && failure) return fail(*failure);
    return all;
  }

  const std::shared_ptr<TaskClient> client_;
  const BankFunc entries_;
};

}  // namespace

std::shared_ptr<Brain> NewBankBrain(std::shared_ptr<TaskClient> client, BankFunc entries) {
  return std::make_shared<BankBrain>(std::move(client), std::move(entries));
}

}  // namespace quillon::pipeline
