/*
 * Learns answers to form questions into the profile and keeps the list of questions that the user
 * skipped. The methods run inside Core::Enter; answers go through Profiles, skipped questions
 * straight to the store.
 */
#include "app/form_questions.h"

#include "base/text.h"
#include "pipeline/applying/skipped_questions.h"

namespace quillon::app {

Result<OnboardingState> FormQuestions::SaveFieldAnswers(std::vector<answers::LearnedAnswer> given) {
  return core_.Enter([&](store::Store& store) -> Result<OnboardingState> {
    if (given.empty()) return i18n::Errorf("no answers to save", "não há respostas para salvar");
    // An answer whose job isn't given or isn't found is still learned, only without the job. A
    // company that the page named wins over the job's.
    for (answers::LearnedAnswer& answer : given)
      if (auto job = answer.JobID.empty() ? fail("no job") : store.Job(answer.JobID)) {
        answer.Job = std::move(job->Job);
        if (answer.Company.empty()) answer.Company = answer.Job.Company;
      }
    // Learns from the profile that Change hands in, not from one read earlier, so that answers
    // saved at the same moment all stay.
    TRY(profiles_.Change([&](profile::Profile& profile) -> Result<bool> {
      profile = answers::Learn(std::move(profile), given).Profile;
      return true;
    }));
    // Reached only when the change succeeded, as TRY returns before it otherwise.
    core_.Send("answers:changed", "{}");
    return page_.State();
  });
}

Result<answers::CommonQuestions> FormQuestions::CommonQuestions() {
  return core_.Enter([&](store::Store&) -> Result<answers::CommonQuestions> {
    return answers::Common(TRY(profiles_.Read()).Profile);
  });
}

Result<void> FormQuestions::SkipInboxQuestion(std::string question) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    const std::string_view key = text::trim(question);
    if (key.empty()) return fail("question id is empty");
    return store.AddToList(pipeline::SkippedQuestionsKey, key);
  });
}

Result<std::vector<std::string>> FormQuestions::SkippedQuestions() {
  return core_.Enter([](store::Store& store) { return store.List(pipeline::SkippedQuestionsKey); });
}

}  // namespace quillon::app
