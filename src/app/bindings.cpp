/*
 * Registers under fixed names what the page may call, the enumerations it reads and the events it
 * may hear. BindMethods runs one function for each area. Where an operation needs the Core's
 * permission to run, a Table wraps the member function in a handler that enters the Core first and
 * finds the part only when it is called; operations of other features are bound straight to their
 * objects. Handlers with an extra step or a fixed argument are written out as lambdas. The
 * handlers outlive the functions that bind them, so they may refer to the Core and the features
 * but not to a local Table.
 */
#include "app/bindings.h"

#include "app/collaborators.h"
#include "app/failure.h"
#include "app/linked_in.h"
#include "base/text.h"
#include "store/application_records.h"

namespace quillon::app {
namespace {

using auth::AccountState;
using pipeline::Service;

// Binds operations of the parts below through the way in that they need.
class Table {
 public:
  Table(window::Bindings& page, Core& core) : page_(page), core_(core) {}

  // Answer and Arguments are deduced from the member pointer, so a new method needs no more than a
  // name and a pointer. The operation has to take a Context first and return a Result, or the call
  // doesn't compile.
  template <class Answer, class... Arguments>
  void Pipeline(std::string name, Result<Answer> (pipeline::Service::*operation)(const Context&, Arguments...)) {
    // The small lambda is the way in: it gets the work and decides how to run it. Core::Call
    // supplies the context and the Service, and what it returns, a refusal included, becomes the
    // page's answer.
    bind(std::move(name), operation, [](Core& core, const auto& work) { return core.Call(work); });
  }
  template <class Answer, class... Arguments>
  void Account(std::string name, Result<Answer> (auth::AccountState::*operation)(const Context&, Arguments...)) {
    // As for the pipeline, but Core::Account supplies the AccountState, so these operations don't
    // depend on a pipeline being handed to them.
    bind(std::move(name), operation, [](Core& core, const auto& work) { return core.Account(work); });
  }
  template <class Answer, class... Arguments>
  void Sync(std::string name, Result<Answer> (sync::ProfileSync::*operation)(const Context&, Arguments...)) {
    // Core::Enter hands over only the store, which isn't needed here, so the context and the
    // ProfileSync are fetched from the Core by hand. Sync is dereferenced without a check: Enter
    // must not run the work before that part exists.
    bind(std::move(name), operation, [](Core& core, const auto& work) {
      return core.Enter([&](store::Store&) { return work(core.Run(), *core.Now().Sync); });
    });
  }
  template <class Answer, class... Arguments>
  void Platforms(std::string name, Result<Answer> (integrations::Platforms::*operation)(const Context&, Arguments...)) {
    // Platforms go in by the account's door: the AccountState is ignored and only its context is
    // passed on. A change to the conditions of Core::Account therefore changes when these
    // operations may run, too. As with Sync, the part itself is taken from Now() inside the work,
    // at the time of the call.
    bind(std::move(name), operation, [](Core& core, const auto& work) {
      return core.Account(
          [&](const Context& context, auth::AccountState&) { return work(context, *core.Now().Platforms); });
    });
  }

 private:
  // Shared by the four functions above, which differ only in the way in. Part comes from the
  // member pointer and has to match what the way in passes to the work: a Service operation with
  // the account's way in wouldn't compile.
  template <class Part, class Answer, class... Arguments, class WayIn>
  void bind(std::string name, Result<Answer> (Part::*operation)(const Context&, Arguments...), WayIn enter) {
    // The std::function spells out the exact argument and answer types, with window::Held for what
    // is kept of each argument between the page's call and the operation. A bare generic lambda
    // would leave Bindings nothing to read them from.
    page_.Bind(std::move(name),
               std::function<Result<Answer>(window::Held<Arguments>...)>(
                   [&core = core_, operation, enter](window::Held<Arguments>... values) -> Result<Answer> {
                     // The handler captured the Core itself, not this Table, which is a local of
                     // the binding function and gone by the time the page calls. The inner lambda
                     // may capture by reference, because enter runs it before the handler returns
                     // its result.
                     return enter(core, [&](const Context& context, Part& part) {
                       // The values are moved out, so a way in may run the work once at most: a
                       // second run would pass on emptied strings and lists.
                       return (part.*operation)(context, std::move(values)...);
                     });
                   }));
  }

  window::Bindings& page_;
  Core& core_;
};

// Language, files, feedback, crash reports.
void bindProgram(window::Bindings& page, Features& features, crash::AppReports& crashes) {
  // Bound straight to the objects, without a Table: an operation that needs the store has to enter
  // the Core itself, as CatchUpOffer::DismissCatchUp does. The names are what the page calls by,
  // and the contract test compares them with frontend/contract.json, so renaming one means
  // changing the page as well.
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
}

void bindProfile(window::Bindings& page, Features& features) {
  page.Bind("GetState", features.ProfilePage, &ProfilePage::GetState);
  page.Bind("SetStep", features.Onboarding, &Onboarding::SetStep);
  page.Bind("SkipSource", features.Onboarding, &Onboarding::SkipSource);
  page.Bind("CompleteOnboarding", features.Onboarding, &Onboarding::CompleteOnboarding);
  page.Bind("ReopenOnboarding", features.Onboarding, &Onboarding::ReopenOnboarding);
  page.Bind("SaveProfile", features.ProfilePage, &ProfilePage::SaveProfile);
  page.Bind("PrefillExclusions", features.ProfilePage, &ProfilePage::PrefillExclusions);
  page.Bind("ImportResume", features.ProfileImports, &ProfileImports::ImportResume);
  page.Bind("PreviewResumeImport", features.ProfileImports, &ProfileImports::PreviewResumeImport);
  page.Bind("ApplyResumeImport", features.ProfileImports, &ProfileImports::ApplyResumeImport);
  page.Bind("CancelResumeImport", features.ProfileImports, &ProfileImports::CancelResumeImport);
  page.Bind("UndoResumeImport", features.ProfileImports, &ProfileImports::UndoResumeImport);
  page.Bind("ReviewProfile", features.ProfileAdvice, &ProfileAdvice::ReviewProfile);
  page.Bind("DismissGap", features.ProfileAdvice, &ProfileAdvice::DismissGap);
  page.Bind("DefaultAnswers", features.ProfileAdvice, &ProfileAdvice::DefaultAnswers);
  page.Bind("SuggestRoles", features.ProfileAdvice, &ProfileAdvice::SuggestRoles);
  page.Bind("SearchBoards", features.ProfileAdvice, &ProfileAdvice::SearchBoards);
}

void bindQuestions(window::Bindings& page, Features& features) {
  // Questions are answered by two parts: FormQuestions is called directly, while what needs the
  // pipeline goes through the table. Which of the two binds a name makes no difference to the
  // page.
  Table table(page, features.Core);
  page.Bind("CommonQuestions", features.FormQuestions, &FormQuestions::CommonQuestions);
  page.Bind("SaveFieldAnswers", features.FormQuestions, &FormQuestions::SaveFieldAnswers);
  // The page's name and the operation's may differ, here GetQuestionInbox and QuestionInbox. Only
  // the string is part of the contract, so the C++ method can be renamed without touching the
  // page.
  table.Pipeline("GetQuestionInbox", &Service::QuestionInbox);
  page.Bind("SkipInboxQuestion", features.FormQuestions, &FormQuestions::SkipInboxQuestion);
  page.Bind("SkippedQuestions", features.FormQuestions, &FormQuestions::SkippedQuestions);
  table.Pipeline("FieldAnswersNow", &Service::AnswersNow);
  table.Pipeline("DraftAnswer", &Service::DraftAnswer);
}

void bindBank(window::Bindings& page, Features& features) {
  page.Bind("ListAchievements", features.ExperienceBank, &ExperienceBank::ListAchievements);
  page.Bind("SaveAchievement", features.ExperienceBank, &ExperienceBank::SaveAchievement);
  page.Bind("ConfirmAchievement", features.ExperienceBank, &ExperienceBank::ConfirmAchievement);
  page.Bind("DeleteAchievement", features.ExperienceBank, &ExperienceBank::DeleteAchievement);
  page.Bind("GetBankStatus", features.ExperienceBank, &ExperienceBank::GetBankStatus);
  page.Bind("InterviewStep", features.ExperienceInterview, &ExperienceInterview::InterviewStep);
}

// Searching, jobs, documents.
void bindJobs(window::Bindings& page, Features& features) {
  // A reference to the Core that lives in the features. Handlers below capture it by reference and
  // stay good after this function has returned, because that reaches the Core and not this local
  // name.
  Core& core = features.Core;
  Table table(page, core);
  table.Pipeline("GetDashboard", &Service::GetDashboard);
  table.Pipeline("RunPipeline", &Service::RunPipeline);
  table.Pipeline("CancelPipeline", &Service::CancelPipeline);
  table.Pipeline("ListJobs", &Service::ListJobs);
  table.Pipeline("GetJob", &Service::GetJob);
  table.Pipeline("ScoreJobNow", &Service::ScoreJobNow);
  table.Pipeline("TailorJob", &Service::TailorJob);
  table.Pipeline("PrepareResume", &Service::PrepareResume);
  table.Pipeline("SkipJob", &Service::SkipJob);
  table.Pipeline("UndoSkip", &Service::UndoSkip);
  table.Pipeline("GetSettings", &Service::GetSettings);
  // Written out because saving has a consequence outside the pipeline. TRY leaves at the first
  // failure, so a sync is kicked off only once the settings have been saved; the other way round
  // it could run with the old ones.
  page.Bind("SaveSettings", std::function<Result<void>(store::Settings)>([&core](store::Settings settings) {
              return core.Call([&](const Context& context, Service& pipeline) -> Result<void> {
                TRY(pipeline.SaveSettings(context, std::move(settings)));
                core.KickSync();
                return {};
              });
            }));
}

void bindQueue(window::Bindings& page, Features& features) {
  Table table(page, features.Core);
  table.Pipeline("ListQueue", &Service::ListQueue);
  // Again two names for one thing: the page queues a job, the Service queues it for review. The
  // same goes for ForceRequeue in the next line.
  table.Pipeline("QueueJob", &Service::QueueForReview);
  table.Pipeline("ForceRequeue", &Service::ForceRequeueForReview);
  table.Pipeline("CheckQueueExpiry", &Service::CheckQueueExpiry);
  table.Pipeline("CancelExpiryCheck", &Service::CancelExpiryCheck);
  table.Pipeline("RestoreExpired", &Service::RestoreExpired);
}

void bindApplying(window::Bindings& page, Features& features) {
  Core& core = features.Core;
  Table table(page, core);
  table.Pipeline("ApplyJobs", &Service::ApplyJobs);
  table.Pipeline("CancelApply", &Service::CancelApply);
  // Makes the handler for one site, so that the sites share the same steps. The site is kept as a
  // string_view, which copies no characters: pass only literals, as below, or text that lives as
  // long as the page's methods.
  const auto signIn = [&core](std::string_view site) {
    return std::function<Result<void>()>([&core, site] {
      return core.Call([&](const Context& context, Service& pipeline) -> Result<void> {
        // The order matters: the pipeline hears that the user is signed in only if OpenSignIn
        // succeeded. When it fails, TRY returns its error to the page and SignedIn isn't called.
        TRY(core.Now().Applier->OpenSignIn(context, site));
        pipeline.SignedIn(site);
        return {};
      });
    });
  };
  page.Bind("SignInGupy", signIn("gupy"));
  page.Bind("SignInSolides", signIn("solides"));
}

// Applying by hand, and what follows.
void bindByHand(window::Bindings& page, Features& features) {
  Table table(page, features.Core);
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

  // Interviews don't need the pipeline to be handed to them, so they are bound directly, though
  // they belong to the same area of the page.
  page.Bind("ListInterviews", features.Interviews, &Interviews::ListInterviews);
  page.Bind("UpcomingInterviews", features.Interviews, &Interviews::UpcomingInterviews);
  page.Bind("SaveInterview", features.Interviews, &Interviews::SaveInterview);
  page.Bind("DeleteInterview", features.Interviews, &Interviews::DeleteInterview);
}

void bindAutoMode(window::Bindings& page, Features& features) {
  Core& core = features.Core;
  Table table(page, core);
  table.Pipeline("GetAutoStatus", &Service::GetAutoStatus);
  table.Pipeline("AcceptAutoAuthorization", &Service::AcceptAutoAuthorization);
  table.Pipeline("ResumeAuto", &Service::ResumeAuto);
  table.Pipeline("ApplyYourselfJobs", &Service::ApplyYourselfJobs);
  table.Pipeline("WaitingJobs", &Service::WaitingJobs);
  // The page gives no reason, so the handler fills it in: "user" tells a pause by hand from the
  // "signed_out" that AutoMode::PauseSignedOut passes to the same operation. Bound through the
  // table, PauseAuto would expect the reason from the page.
  page.Bind(
      "PauseAuto", std::function<Result<pipeline::AutoStatus>()>([&core] {
        return core.Call([](const Context& context, Service& pipeline) { return pipeline.PauseAuto(context, "user"); });
      }));
}

void bindAccount(window::Bindings& page, Features& features) {
  Core& core = features.Core;
  Table table(page, core);
  // Goes around Core::Account and asks for the present AccountState itself. Before there is one,
  // the caller gets ErrStarting instead of a null pointer, so what follows may dereference a
  // successful result.
  const auto account = [&core]() -> Result<AccountState*> {  // for what answers at any time
    AccountState* present = core.Now().Account;
    if (!present) return fail(ErrStarting);
    return present;
  };
  // Captured by value on purpose: account is a local lambda and would dangle as a reference. The
  // copy still refers to the same Core, and so sees an AccountState that appears after binding.
  page.Bind("GetAccount", std::function<Result<auth::Account>()>(
                              [=]() -> Result<auth::Account> { return TRY(account())->GetAccount(); }));
  page.Bind("SaveAccount", std::function<Result<auth::Account>(auth::AccountInput)>(
                               [=](const auth::AccountInput& input) -> Result<auth::Account> {
                                 return TRY(account())->SaveAccount(input);
                               }));
  // Gives the page no answer. Without an AccountState there is no sign-in to cancel, so the error
  // is dropped rather than reported; the same holds for CancelSignUp.
  page.Bind("CancelSignIn", std::function<void()>([=] {
              if (const auto present = account()) (*present)->CancelSignIn();
            }));
  page.Bind("CancelSignUp", std::function<void()>([=] {
              if (const auto present = account()) (*present)->CancelSignUp();
            }));
  // From here on the operations take a Context and go through Core::Account, unlike the four
  // above, which only need the AccountState to exist.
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
}

void bindUpdates(window::Bindings& page, Features& features) {
  page.Bind("GetUpdateState", features.Updates, &Updates::GetUpdateState);
  page.Bind("CheckForUpdates", features.Updates, &Updates::CheckForUpdates);
  page.Bind("SetAutoUpdateCheck", features.Updates, &Updates::SetAutoUpdateCheck);
  page.Bind("RestartToUpdate", features.Updates, &Updates::RestartToUpdate);
  page.Bind("OpenReleasePage", features.Updates, &Updates::OpenReleasePage);
}

void bindSync(window::Bindings& page, Features& features) {
  Table table(page, features.Core);
  using sync::ProfileSync;
  // The sync operations get the context of core.Run(), which the Table fetches, not one that the
  // way in hands over.
  table.Sync("GetSyncStatus", &ProfileSync::GetSyncStatus);
  table.Sync("ReconcileProfile", &ProfileSync::ReconcileProfile);
  table.Sync("SyncProfileNow", &ProfileSync::SyncProfileNow);
  table.Sync("ResolveProfileConflict", &ProfileSync::ResolveProfileConflict);
  table.Sync("ResolveOtherProfile", &ProfileSync::ResolveOtherProfile);
  table.Sync("SetProfileSync", &ProfileSync::SetProfileSync);
  table.Sync("DeleteSyncedProfile", &ProfileSync::DeleteSyncedProfile);
}

void bindPlatforms(window::Bindings& page, Features& features) {
  Table table(page, features.Core);
  using integrations::Platforms;
  table.Platforms("GetPlatformIntegrations", &Platforms::GetPlatformIntegrations);
  table.Platforms("CheckPlatformIntegrationUpdates", &Platforms::CheckPlatformIntegrationUpdates);
  table.Platforms("UpdatePlatformIntegration", &Platforms::UpdatePlatformIntegration);
  table.Platforms("RetryPlatformIntegration", &Platforms::RetryPlatformIntegration);
  table.Platforms("UpdateAllPlatformIntegrations", &Platforms::UpdateAllPlatformIntegrations);
  table.Platforms("SetPlatformIntegrationAutoUpdate", &Platforms::SetPlatformIntegrationAutoUpdate);
  table.Platforms("SetPlatformIntegrationBeta", &Platforms::SetPlatformIntegrationBeta);
  table.Platforms("ResetPlatformIntegrationCache", &Platforms::ResetPlatformIntegrationCache);
}

void enumerate(window::Bindings& page) {
  // Spelled out because the page's names aren't derived from the values: DRY_RUN and SUBMIT stay
  // the same even if the stored text changes.
  page.Enumerate(
      {"ApplyMode", {{"DRY_RUN", std::string(store::ApplyDryRun)}, {"SUBMIT", std::string(store::ApplySubmit)}}});
  // Turns a list of values into an enumeration in the list's order, with the upper-case form of
  // each value as its name: a value "some_state" would be read by the page as SOME_STATE. Two
  // values that differ only in case would end up with the same name.
  const auto all = [&](std::string name, const auto& values) {
    window::Bindings::Enumeration enumeration{std::move(name), {}};
    for (const std::string_view value : values) enumeration.Values.emplace_back(text::upper(value), value);
    page.Enumerate(std::move(enumeration));
  };
  // The lists belong to other parts, so a value added there reaches the page without a change
  // here. The contract test then notices that frontend/contract.json is out of date.
  all("AppStatus", store::AppStatuses);
  all("RunTrouble", store::RunTroubles);
  all("FailureKind", FailureKinds);
}

void announceEvents(window::Bindings& page) {
  // Declares names and payload types only; sending happens elsewhere, through Core::Send or
  // Core::Emit. Name and type have to agree with the sender: SyncOptions, for one, emits
  // "profile:sync" with a SyncResult. An event declared void has no payload for the page to read,
  // even if the sender passes "{}".
  page.Announce<void>("jobs:changed");
  page.Announce<void>("answers:changed");
  page.Announce<pipeline::PipelineProgress>("pipeline:progress");
  page.Announce<pipeline::ExpiryCheck>("queue:expiry");
  page.Announce<pipeline::ApplyProgress>("apply:progress");
  page.Announce<BreakageEvent>("apply:breakage");
  page.Announce<pipeline::AdapterUpdateEvent>("apply:adapter-update");
  page.Announce<pipeline::AutoStatus>("auto:status");
  page.Announce<std::string>("resume:status");
  page.Announce<sync::SyncResult>("profile:sync");
  page.Announce<crash::CrashState>("crash:state");
  page.Announce<update::State>("update:state");
}

}  // namespace

// The functions above look up no pipeline and no account while they bind, only when a handler
// runs, so the page can have its methods before those parts exist. A new area needs its call here,
// or the page won't find its methods.
void BindMethods(window::Bindings& page, Features& features, crash::AppReports& crashes) {
  bindProgram(page, features, crashes);
  bindProfile(page, features);
  bindQuestions(page, features);
  bindBank(page, features);
  bindJobs(page, features);
  bindQueue(page, features);
  bindApplying(page, features);
  bindByHand(page, features);
  bindAutoMode(page, features);
  BindLinkedIn(page, features);
  bindAccount(page, features);
  bindUpdates(page, features);
  bindSync(page, features);
  bindPlatforms(page, features);
  enumerate(page);
  announceEvents(page);
}

}  // namespace quillon::app
