#include "app/bindings.h"

#include "base/text.h"
#include "store/application_records.h"

namespace quillon::app {
namespace {

// Binds operations of the parts below through the way in that they need.
class Table {
 public:
  Table(window::Bindings& page, Core& core) : page_(page), core_(core) {}

  template <class Answer, class... Arguments>
  void Pipeline(std::string name, Result<Answer> (pipeline::Service::*operation)(const Context&, Arguments...)) {
    page_.Bind(std::move(name), std::function<Result<Answer>(window::Held<Arguments>...)>(
                                    [&core = core_, operation](window::Held<Arguments>... values) {
                                      return core.Call([&](const Context& context, pipeline::Service& pipeline) {
                                        return (pipeline.*operation)(context, std::move(values)...);
                                      });
                                    }));
  }
  template <class Answer, class... Arguments>
  void Account(std::string name, Result<Answer> (auth::AccountState::*operation)(const Context&, Arguments...)) {
    page_.Bind(std::move(name), std::function<Result<Answer>(window::Held<Arguments>...)>(
                                    [&core = core_, operation](window::Held<Arguments>... values) {
                                      return core.Account([&](const Context& context, auth::AccountState& account) {
                                        return (account.*operation)(context, std::move(values)...);
                                      });
                                    }));
  }

 private:
  window::Bindings& page_;
  Core& core_;
};

}  // namespace

void BindMethods(window::Bindings& page, Features& features, crash::AppReports& crashes) {
  using auth::AccountState;
  using pipeline::Service;
  Core& core = features.Core;
  Table table(page, core);

  // ---- language, files, feedback, crash reports
  page.Bind("GetLanguage", features.Language, &Language::GetLanguage);
  page.Bind("SetLanguage", features.Language, &Language::SetLanguage);
  page.Bind("UseLanguage", features.Language, &Language::UseLanguage);
  page.Bind("OpenPath", features.Documents, &Documents::OpenPath);
  page.Bind("DismissCatchUp", features.CatchUp, &CatchUpOffer::DismissCatchUp);
  page.Bind("SendFeedback", features.Feedback, &Feedback::SendFeedback);
  page.Bind("GetCrashState", crashes, &crash::AppReports::GetCrashState);
  page.Bind("SetCrashUpload", crashes, &crash::AppReports::SetCrashUpload);
  page.Bind("DeleteCrashReports", crashes, &crash::AppReports::DeleteCrashReports);
  page.Bind("ReportFrontendError", crashes, &crash::AppReports::ReportFrontendError);
  page.Bind("GetSandbox", features.Sandbox, &Sandbox::GetSandbox);
  page.Bind("SetSandboxScenario", features.Sandbox, &Sandbox::SetSandboxScenario);
  page.Bind("ImportSandboxLinkedIn", features.Sandbox, &Sandbox::ImportSandboxLinkedIn);
  page.Bind("FinishSandbox", features.Sandbox, &Sandbox::FinishSandbox);

  // ---- first run and profile
  page.Bind("GetState", features.Onboarding, &Onboarding::GetState);
  page.Bind("SetStep", features.Onboarding, &Onboarding::SetStep);
  page.Bind("SkipSource", features.Onboarding, &Onboarding::SkipSource);
  page.Bind("CompleteOnboarding", features.Onboarding, &Onboarding::CompleteOnboarding);
  page.Bind("ReopenOnboarding", features.Onboarding, &Onboarding::ReopenOnboarding);
  page.Bind("SaveProfile", features.Onboarding, &Onboarding::SaveProfile);
  page.Bind("PrefillExclusions", features.Onboarding, &Onboarding::PrefillExclusions);
  page.Bind("ImportResume", features.ProfileImports, &ProfileImports::ImportResume);
  page.Bind("ReviewProfile", features.ProfileAdvice, &ProfileAdvice::ReviewProfile);
  page.Bind("DismissGap", features.ProfileAdvice, &ProfileAdvice::DismissGap);
  page.Bind("DefaultAnswers", features.ProfileAdvice, &ProfileAdvice::DefaultAnswers);
  page.Bind("SuggestRoles", features.ProfileAdvice, &ProfileAdvice::SuggestRoles);
  page.Bind("SearchBoards", features.ProfileAdvice, &ProfileAdvice::SearchBoards);

  // ---- the experience bank
  page.Bind("ListAchievements", features.ExperienceBank, &ExperienceBank::ListAchievements);
  page.Bind("SaveAchievement", features.ExperienceBank, &ExperienceBank::SaveAchievement);
  page.Bind("ConfirmAchievement", features.ExperienceBank, &ExperienceBank::ConfirmAchievement);
  page.Bind("DeleteAchievement", features.ExperienceBank, &ExperienceBank::DeleteAchievement);
  page.Bind("GetBankStatus", features.ExperienceBank, &ExperienceBank::GetBankStatus);
  page.Bind("InterviewStep", features.ExperienceInterview, &ExperienceInterview::InterviewStep);

  // ---- searching, jobs, documents
  table.Pipeline("GetDashboard", &Service::GetDashboard);
  table.Pipeline("RunPipeline", &Service::RunPipeline);
  table.Pipeline("CancelPipeline", &Service::CancelPipeline);
  table.Pipeline("ListJobs", &Service::ListJobs);
  table.Pipeline("GetJob", &Service::GetJob);
  table.Pipeline("ScoreJobNow", &Service::ScoreJobNow);
  table.Pipeline("TailorJob", &Service::TailorJob);
  table.Pipeline("PrepareResume", &Service::PrepareResume);
  table.Pipeline("SkipJob", &Service::SkipJob);
  table.Pipeline("GetSettings", &Service::GetSettings);
  table.Pipeline("SaveSettings", &Service::SaveSettings);

  // ---- the review queue
  table.Pipeline("ListQueue", &Service::ListQueue);
  table.Pipeline("QueueJob", &Service::QueueForReview);
  table.Pipeline("ForceRequeue", &Service::ForceRequeueForReview);
  table.Pipeline("CheckQueueExpiry", &Service::CheckQueueExpiry);
  table.Pipeline("CancelExpiryCheck", &Service::CancelExpiryCheck);
  table.Pipeline("RestoreExpired", &Service::RestoreExpired);

  // ---- applying by hand, and what follows
  page.Bind("OpenJobPosting", features.Postings, &Postings::OpenJobPosting);
  table.Pipeline("AddManualJob", &Service::AddManualJob);
  table.Pipeline("GetAnswerSheet", &Service::AnswerSheet);
  table.Pipeline("GetManualAnswers", &Service::ManualAnswers);
  table.Pipeline("AddManualQuestions", &Service::AddManualQuestions);
  table.Pipeline("UpdateManualQuestion", &Service::UpdateManualQuestion);
  table.Pipeline("SaveManualAnswer", &Service::SaveManualAnswer);
  table.Pipeline("DeleteManualQuestion", &Service::DeleteManualQuestion);
  table.Pipeline("WriteManualAnswers", &Service::WriteManualAnswers);
  table.Pipeline("DraftCommonAnswers", &Service::DraftCommonAnswers);
  table.Pipeline("MarkApplied", &Service::MarkApplied);
  table.Pipeline("ListApplications", &Service::ListApplications);
  table.Pipeline("SetApplicationStatus", &Service::SetApplicationStatus);

  page.Bind("ListInterviews", features.Interviews, &Interviews::ListInterviews);
  page.Bind("UpcomingInterviews", features.Interviews, &Interviews::UpcomingInterviews);
  page.Bind("SaveInterview", features.Interviews, &Interviews::SaveInterview);
  page.Bind("DeleteInterview", features.Interviews, &Interviews::DeleteInterview);

  // ---- automatic mode
  table.Pipeline("GetAutoStatus", &Service::GetAutoStatus);
  table.Pipeline("AcceptAutoAuthorization", &Service::AcceptAutoAuthorization);
  table.Pipeline("ResumeAuto", &Service::ResumeAuto);
  page.Bind(
      "PauseAuto", std::function<Result<pipeline::AutoStatus>()>([&core] {
        return core.Call([](const Context& context, Service& pipeline) { return pipeline.PauseAuto(context, "user"); });
      }));

  // ---- the account
  const auto account = [&core]() -> Result<AccountState*> {  // for what answers at any time
    AccountState* present = core.Now().Account;
    if (!present) return fail(ErrStarting);
    return present;
  };
  page.Bind("GetAccount", std::function<Result<auth::Account>()>(
                              [=]() -> Result<auth::Account> { return TRY(account())->GetAccount(); }));
  page.Bind("SaveAccount", std::function<Result<auth::Account>(auth::AccountInput)>(
                               [=](const auth::AccountInput& input) -> Result<auth::Account> {
                                 return TRY(account())->SaveAccount(input);
                               }));
  page.Bind("CancelSignIn", std::function<void()>([=] {
              if (const auto present = account()) (*present)->CancelSignIn();
            }));
  page.Bind("CancelSignUp", std::function<void()>([=] {
              if (const auto present = account()) (*present)->CancelSignUp();
            }));
  table.Account("GetSignInOptions", &AccountState::GetSignInOptions);
  table.Account("SignIn", &AccountState::SignIn);
  table.Account("SignInWithPassword", &AccountState::SignInWithPassword);
  table.Account("SignOut", &AccountState::SignOut);
  table.Account("TestAccount", &AccountState::TestAccount);
  table.Account("SignUpWithEmail", &AccountState::SignUpWithEmail);
  table.Account("FinishSignUp", &AccountState::FinishSignUp);
  table.Account("SendPasswordReset", &AccountState::SendPasswordReset);
  table.Account("GetAccountDetails", &AccountState::GetAccountDetails);
  table.Account("SetAccountName", &AccountState::SetAccountName);
  table.Account("ChangeEmail", &AccountState::ChangeEmail);
  table.Account("ChangePassword", &AccountState::ChangePassword);
  table.Account("ListAccountSessions", &AccountState::ListAccountSessions);
  table.Account("RevokeAccountSession", &AccountState::RevokeAccountSession);
  table.Account("RevokeOtherSessions", &AccountState::RevokeOtherSessions);
  table.Account("DeleteAccount", &AccountState::DeleteAccount);

  page.Enumerate(
      {"ApplyMode", {{"DRY_RUN", std::string(store::ApplyDryRun)}, {"SUBMIT", std::string(store::ApplySubmit)}}});
  window::Bindings::Enumeration statuses{"AppStatus", {}};
  for (const auto status : store::AppStatuses) statuses.Values.emplace_back(text::upper(status), status);
  page.Enumerate(std::move(statuses));
}

}  // namespace quillon::app
