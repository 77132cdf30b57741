#include "app/form_questions.h"

#include <algorithm>
#include <unordered_set>

#include "base/text.h"

namespace quillon::app {
namespace {

constexpr std::string_view skippedKey = "inbox.skippedQuestions";

using Texts = std::unordered_set<std::string, text::Hash, std::equal_to<>>;

bool isSkipped(const answers::InboxQuestion& question, const Texts& skipped) {
  if (question.Required) return false;
  return skipped.contains(question.ID) || std::ranges::any_of(question.Forms, [&](const answers::InboxForm& form) {
           return skipped.contains("q:" + text::lower(text::trim(form.Label)));
         });
}

}  // namespace

Result<OnboardingState> FormQuestions::SaveFieldAnswers(std::vector<answers::LearnedAnswer> given) {
  return core_.Enter([&](store::Store& store) -> Result<OnboardingState> {
    if (given.empty()) return i18n::Errorf("no answers to save", "não há respostas para salvar");
    for (answers::LearnedAnswer& answer : given)
      if (auto job = answer.JobID.empty() ? fail("no job") : store.Job(answer.JobID)) {
        answer.Job = std::move(job->Job);
        if (answer.Company.empty()) answer.Company = answer.Job.Company;
      }
    TRY(profiles_.Change([&](profile::Profile& profile) -> Result<bool> {
      profile = answers::Learn(std::move(profile), given).Profile;
      return true;
    }));
    core_.Send("answers:changed", "{}");
    return page_.State();
  });
}

Result<answers::CommonQuestions> FormQuestions::CommonQuestions() {
  return core_.Enter([&](store::Store&) -> Result<answers::CommonQuestions> {
    return answers::Common(TRY(profiles_.Read()).Profile);
  });
}

Result<pipeline::QuestionInbox> FormQuestions::GetQuestionInbox() {
  pipeline::QuestionInbox inbox = TRY(
      core_.Call([](const Context& context, pipeline::Service& pipeline) { return pipeline.QuestionInbox(context); }));
  const std::vector<std::string> list = TRY(SkippedQuestions());
  if (list.empty()) return inbox;
  const Texts skipped(list.begin(), list.end());
  std::erase_if(inbox.Questions, [&](const auto& question) { return isSkipped(question, skipped); });
  Texts asking;
  for (const auto& question : inbox.Questions) asking.insert(question.JobIDs.begin(), question.JobIDs.end());
  std::erase_if(inbox.Jobs, [&](const store::JobView& job) { return !asking.contains(job.ID); });
  return inbox;
}

Result<void> FormQuestions::SkipInboxQuestion(std::string question) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    const std::string_view key = text::trim(question);
    if (key.empty()) return fail("question id is empty");
    return store.AddToList(skippedKey, key);
  });
}

Result<std::vector<std::string>> FormQuestions::SkippedQuestions() {
  return core_.Enter([](store::Store& store) { return store.List(skippedKey); });
}

}  // namespace quillon::app
