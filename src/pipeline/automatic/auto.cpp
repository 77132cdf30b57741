/*
 * Keeps the user's consent and the pause state of automatic mode as two JSON records in the store,
 * and decides from them whether applications may be sent. The loop asks maySend() before it sends
 * and beginClick() right before a click; pause() stops it by storing the pause and cancelling the
 * batch. Details of the running batch live in memory and share one mutex with changes to the
 * stored state. That mutex isn't recursive and GetAutoStatus() takes it, so the page is told only
 * after it has been released.
 */
#include <array>

#include "i18n/i18n.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/automatic/waker_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

// An empty Version stands for no consent: PauseAuto() withdraws by storing a default Consent over
// the old one.
struct AutoMode::Consent {
  std::string Version;
  Time At;
  std::string UserID;
  // a digest of the computer's name: if the data are copied to another computer, that must not apply too
  std::string Computer;
  static void fields(auto& self, auto&& field) {
    field("version", self.Version);
    field("at", self.At);
    field("userId", self.UserID);
    field("computer", self.Computer, json::omitEmpty);
  }
};

struct AutoMode::State {
  bool Paused = false;
  std::string Reason, Detail;
  std::optional<Time> PausedAt;
  // Set back to 0 by a confirmed application and also by ResumeAuto().
  int64_t Failures = 0;                 // how many automatic applications in a row have failed
  // ResumeAuto() leaves this count as it is; only confirmed() clears it.
  int64_t ConfirmErrors = 0;            // how many clicks since the last confirmed one were followed by an error
  std::string NotifiedDay, SummaryDay;  // the days on which he was last notified of a pause, and of sent applications
  static void fields(auto& self, auto&& field) {
    field("paused", self.Paused);
    field("reason", self.Reason);
    field("detail", self.Detail);
    field("pausedAt", self.PausedAt);
    field("failures", self.Failures);
    field("confirmErrors", self.ConfirmErrors);
    field("notifiedDay", self.NotifiedDay);
    field("summaryDay", self.SummaryDay);
  }
};

namespace {

constexpr std::string_view consentKey = "auto.authorization", stateKey = "auto.state";
// the version of the text below; when it changes, he is asked to agree again
constexpr std::string_view consentVersion = "2026-10-26";

AutoAuthorizationText consentText() {
  return {
      .Version = std::string(consentVersion),
      .Title = i18n::T("Let auto mode apply for you", "Deixe o modo automático se candidatar por você"),
      .Points = {i18n::T("Quillon may submit job applications in my name, using my saved profile, resume and answers.",
                         "O Quillon pode enviar candidaturas a vagas em meu nome, usando meu perfil, currículo e "
                         "respostas salvos."),
                 i18n::T("My profile and saved answers are accurate.",
                         "Meu perfil e minhas respostas salvas estão corretos."),
                 i18n::T("Sent applications can't be undone.", "Candidaturas enviadas não podem ser desfeitas.")},
      .Agree = i18n::T("I agree", "Concordo")};
}

// The detail goes behind the text: "signed_out" with the detail "X" gives "Paused: signed out ·
// X".
std::string pauseText(std::string_view reason, std::string_view detail) {
  struct Text {
    std::string_view reason, english, portuguese;
  };
  static constexpr std::array<Text, 6> texts{{
      {"failures", "Paused after 3 failed sends in a row", "Pausado depois de 3 envios com falha seguidos"},
      {"may_have_been_sent", "Paused: an application may have been sent without a confirmation",
       "Pausado: uma candidatura pode ter sido enviada sem confirmação"},
      {"signed_out", "Paused: signed out", "Pausado: você saiu da conta"},
      {"wall", "Paused: a site asked to sign in or solve a captcha", "Pausado: um site pediu login ou um captcha"},
      {"confirm_errors", "Paused: confirmation pages read as errors",
       "Pausado: páginas de confirmação lidas como erro"},
      {"other_account", "Paused: signed in with another account", "Pausado: login feito com outra conta"},
  }};
  // A reason without an entry, such as "user", gets the bare "Paused".
  const auto found = std::ranges::find(texts, reason, &Text::reason);
  std::string text = found == texts.end() ? i18n::T("Paused", "Pausado") : i18n::T(found->english, found->portuguese);
  if (!detail.empty()) text += fmt::format(" · {}", detail);
  return text;
}

}  // namespace

std::string AutoMode::account() const { return common_.program.Account(); }

// A profile that can't be read counts as used, so that pauses and their notifications aren't
// dropped because of a read error.
bool AutoMode::unused() const {
  const auto profile = common_.profile(Context());
  return profile && autoSettings(*profile).Mode != "auto";
}

// Every condition is checked again at each call, so a changed wording, another account or another
// computer ends the consent without anything being rewritten in the store.
bool AutoMode::holds(const Consent& consent) const {
  return consent.Version == consentVersion && !consent.At.isZero() && !consent.UserID.empty() &&
         consent.UserID == account() && !isElsewhere(consent);
}

// A consent without a computer counts as given here, until keepHere() fills the name in.
bool AutoMode::isElsewhere(const Consent& consent) const {
  return !consent.Computer.empty() && consent.Computer != computer_;
}

Result<void> AutoMode::keepHere() {
  Consent consent;
  TRY(common_.store.GetJSON(consentKey, consent));
  // A name that is already there must stay. Overwriting it would let data copied to another
  // computer carry the consent along.
  if (consent.Version.empty() || !consent.Computer.empty() || computer_.empty()) return {};
  consent.Computer = computer_;
  return common_.store.SetJSON(consentKey, consent);
}

// ---- how things stand ---------------------------------------------------------------------------------------------

Result<AutoStatus> AutoMode::GetAutoStatus(const Context& context) {
  // "companion" remains when the profile can't be read, so the status doesn't show automatic mode
  // as on by mistake.
  AutoStatus status{.Mode = "companion", .Authorization = consentText()};
  const auto profile = common_.profile(context);
  if (profile) status.Mode = autoSettings(*profile).Mode;

  Consent consent;
  TRY(common_.store.GetJSON(consentKey, consent));
  status.Authorized = holds(consent);
  // Reconfirm means that he agreed to another wording and only has to agree again. If a different
  // account gave that consent, it isn't a renewal, so the flag stays false.
  if (status.Authorized)
    status.AuthorizedAt = consent.At;
  else
    status.Reconfirm = !consent.Version.empty() && consent.Version != consentVersion &&
                       (consent.UserID.empty() || consent.UserID == account());
  status.Elsewhere = consent.Version == consentVersion && consent.UserID == account() && isElsewhere(consent);
  status.On = status.Authorized && status.Mode == "auto";

  State state;
  TRY(common_.store.GetJSON(stateKey, state));
  status.Paused = state.Paused;
  status.PauseReason = state.Reason;
  if (state.Paused) status.PauseText = pauseText(state.Reason, state.Detail);
  status.PausedAt = state.PausedAt;
  {
    // The lock covers only the fields of the batch. The queries below run without it, so they
    // don't hold up the loop or a pause.
    std::lock_guard lock(mutex_);
    status.Sending = batch_.has_value();
    if (status.Sending) {
      if (!next_.isZero()) status.NextSendAt = next_;
      status.Step = step_;
      status.Company = company_;
    } else if (status.On && !status.Paused && !look_.isZero()) {
      status.NextLookAt = waker_.due(look_);
    }
  }
  status.SentToday = TRY(common_.store.AutoSentSince(common_.now().startOfDay()));
  status.Sites = forms_.autoSources();
  if (profile) status.ApplyYourself = int64_t(TRY(autoJobs_.leftToUser(*profile)).size());
  return status;
}

Result<AutoStatus> AutoMode::changed(const Context& context) {
  AutoStatus status = TRY(GetAutoStatus(context));
  common_.emit("auto:status", status);
  return status;
}

// Takes the lock itself, so code that already holds mutex_ must call changeLocked() or it would
// deadlock.
Result<AutoMode::State> AutoMode::change(const std::function<void(State&)>& update) {
  std::lock_guard lock(mutex_);
  return changeLocked(update);
}

// Reads, changes and stores in one go under the caller's lock, so two changes can't overwrite each
// other. If reading fails, update isn't called and nothing is stored.
Result<AutoMode::State> AutoMode::changeLocked(const std::function<void(State&)>& update) {
  State state;
  TRY(common_.store.GetJSON(stateKey, state));
  update(state);
  TRY(common_.store.SetJSON(stateKey, state));
  return state;
}

// ---- consent ------------------------------------------------------------------------------------------------------

Result<AutoStatus> AutoMode::AcceptAutoAuthorization(const Context& context, std::string_view version) {
  // The page sends back the version it showed, so a page still open with an older text can't agree
  // to the new one.
  if (version != consentVersion) return fail("the authorization's wording changed: read it again and confirm");
  const std::string user = account();
  if (user.empty()) return fail("sign in first: auto mode applies in the name of the signed-in account");
  // Agreeing doesn't lift a pause; that takes ResumeAuto().
  TRY(common_.store.SetJSON(consentKey, Consent{std::string(version), common_.now(), user, computer_}));
  return changed(context);
}

Result<AutoStatus> AutoMode::CheckAutoAccount(const Context& context) {
  Consent consent;
  TRY(common_.store.GetJSON(consentKey, consent));
  // The consent stays stored. After signing in with the first account again it holds once more,
  // but the pause remains until he resumes.
  if (!consent.Version.empty() && consent.UserID != account()) TRY(pause("other_account"));
  return GetAutoStatus(context);
}

bool AutoMode::confirmAccount(const Context& context) {
  const auto confirmed = common_.program.ConfirmAccount(context);
  Consent consent;
  // Without an answer from the service it refuses but doesn't pause, so a short outage needs no
  // action from the user.
  if (!confirmed || !common_.store.GetJSON(consentKey, consent)) return false;
  if (confirmed->SignedIn && !confirmed->UserID.empty() && confirmed->UserID == consent.UserID) return true;
  (void)pause(confirmed->SignedIn ? "other_account" : "signed_out");
  return false;
}

Result<void> AutoMode::maySend(const profile::Profile& profile) {
  if (autoSettings(profile).Mode != "auto") return fail("auto mode is off");
  Consent consent;
  if (!common_.store.GetJSON(consentKey, consent) || !holds(consent))
    return fail("auto mode isn't authorized for this account on this computer");
  // Copied under the lock and released before pause(), which takes the same mutex.
  std::unique_lock lock(mutex_);
  const auto unstored = unstored_;
  lock.unlock();
  State state;
  // Tries again to store a pause that couldn't be stored before. If that fails, sending is refused
  // at once; if it works, the state read next is paused and refuses as well.
  if ((unstored && !pause(unstored->reason, unstored->detail)) || !common_.store.GetJSON(stateKey, state) ||
      state.Paused)
    return fail("auto mode is paused");
  return {};
}

// ---- pauses -------------------------------------------------------------------------------------------------------

Result<void> AutoMode::pause(std::string_view reason, std::string_view detail) {
  {
    std::lock_guard lock(mutex_);
    const auto stored = changeLocked([&](State& state) {
      // With "wall" stored, a later "signed_out" changes neither the reason nor the time of the
      // pause.
      if (state.Paused) return;
      state.Paused = true;
      state.Reason = reason;
      state.Detail = detail;
      state.PausedAt = common_.now();
    });
    // Comes before the check of the result, so the batch stops even if the pause couldn't be
    // stored. During a click it goes on, since cancelling could lose the outcome of an application
    // already sent.
    if (batch_ && !clicking_) batch_->cancel();
    if (!stored && !unstored_) unstored_ = {std::string(reason), std::string(detail)};
    TRY(stored);
    unstored_.reset();
  }
  tell();
  // Somebody who doesn't use automatic mode needn't be told about it.
  if (reason != "user" && !unused())
    notifyOnce(News::pause, i18n::T("Auto mode paused", "Modo automático pausado"), pauseText(reason, detail));
  return {};
}

Result<AutoStatus> AutoMode::PauseAuto(const Context& context, std::string_view reason) {
  if (reason != "signed_out") {
    TRY(pause("user"));
    return GetAutoStatus(context);
  }
  Consent consent;
  TRY(common_.store.GetJSON(consentKey, consent));
  if (consent.Version.empty() && unused()) return GetAutoStatus(context);  // automatic mode was never used
  // Pauses before withdrawing: if the second write fails, automatic mode is at least paused.
  TRY(pause(reason));
  TRY(common_.store.SetJSON(consentKey, Consent()));
  return changed(context);
}

Result<AutoStatus> AutoMode::ResumeAuto(const Context& context) {
  Consent consent;
  TRY(common_.store.GetJSON(consentKey, consent));
  if (!holds(consent)) return fail(ErrAutoConsent);
  // The callback runs with mutex_ held, which is why it may also clear unstored_. Left in place,
  // that pause would be stored again by the next maySend().
  TRY(change([&](State& state) {
    state.Paused = false;
    state.Reason.clear();
    state.Detail.clear();
    state.PausedAt.reset();
    state.Failures = 0;
    state.NotifiedDay.clear();  // he is told about the next pause, even on the same day
    unstored_.reset();
  }));
  // Must come before the kick, so that the woken loop no longer waits for dry runs that failed
  // before this moment.
  autoJobs_.retryNow();
  waker_.kick();
  return changed(context);
}

Result<void> AutoMode::recoveredClicks(const std::vector<store::JobRecord>& jobs) {
  if (jobs.empty() || unused()) return {};
  // With several jobs, the text names just the last one.
  return pause("may_have_been_sent", titleAtCompany(jobs.back().Job));
}

void AutoMode::notifyOnce(News news, std::string_view title, std::string_view body) {
  const std::string today = common_.now().day();
  bool fresh = false;
  const auto noted = change([&](State& state) {
    // Stores today and compares the day that stood there before. The first pause on Tuesday finds
    // Monday and is shown; the second finds Tuesday and isn't. Pauses and summaries have separate
    // days, so one doesn't silence the other.
    fresh = std::exchange(news == News::pause ? state.NotifiedDay : state.SummaryDay, today) != today;
  });
  // If the day couldn't be stored, nothing is shown, as the same notification could otherwise come
  // again and again.
  if (noted && fresh) common_.program.Notify(title, body);
}

// ---- while it sends -----------------------------------------------------------------------------------------------

Context AutoMode::beginBatch(const Context& life) {
  std::lock_guard lock(mutex_);
  batch_ = life.child();
  choosing();
  return *batch_;
}

void AutoMode::choosing() {
  step_ = "choosing";
  company_.clear();
}

void AutoMode::endBatch(const Time& nextLook) {
  {
    std::lock_guard lock(mutex_);
    batch_.reset();
    next_ = {};
    look_ = nextLook;
  }
  tell();
}

void AutoMode::nextSendAt(const Time& due) {
  {
    std::lock_guard lock(mutex_);
    next_ = due;
    choosing();
  }
  tell();
}

void AutoMode::fills(std::string_view step, const jobs::Job& job) {
  {
    std::lock_guard lock(mutex_);
    // While a form is being filled in there is no planned time, so the status leaves NextSendAt
    // out.
    next_ = {};
    step_ = step;
    company_ = job.Company;
  }
  tell();
}

// Checks the pause and sets clicking_ under the lock that pause() also takes. Either the pause
// comes first and the click is refused, or pause() sees clicking_ and lets the batch run on.
Result<void> AutoMode::beginClick(const Context& attempt) {
  std::lock_guard lock(mutex_);
  State state;
  if (!common_.store.GetJSON(stateKey, state) || state.Paused) return fail("auto mode is paused");
  // Catches an attempt that was cancelled although the stored state shows no pause.
  TRY(attempt.check());
  clicking_ = true;
  return {};
}

// Must follow each successful beginClick(), whatever the outcome; otherwise later pauses would no
// longer cancel the batch.
void AutoMode::endClick() {
  std::lock_guard lock(mutex_);
  clicking_ = false;
}

// Returns the count including this failure: a stored 2 becomes 3 and 3 is returned. The caller
// decides whether to pause.
Result<int64_t> AutoMode::addFailure() {
  return TRY(change([](State& state) { ++state.Failures; })).Failures;
}

Result<int64_t> AutoMode::addConfirmError() {
  return TRY(change([](State& state) { ++state.ConfirmErrors; })).ConfirmErrors;
}

void AutoMode::confirmed() {
  (void)change([](State& state) { state.Failures = state.ConfirmErrors = 0; });
}

}  // namespace quillon::pipeline
