/*
 * Keeps two records in the store, the user's consent and the pause state, and works out from them
 * and the profile how auto mode stands. GetAutoStatus() reads them anew for each call, and
 * changed() also emits the result, so it has to come after the write. The state is changed through
 * updateState(), under the mutex. Consent and pause are independent: agreeing doesn't lift a
 * pause, and resuming needs a consent that holds for the present account.
 */
#include <array>

#include "i18n/i18n.h"
#include "pipeline/auto_internal.h"
#include "pipeline/jobs_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

// An empty Version means that no consent is stored. PauseAuto() writes such an empty record when
// the user signs out.
struct AutoMode::Consent {
  std::string Version;
  Time At;
  std::string UserID;
  static void fields(auto& self, auto&& field) {
    field("version", self.Version);
    field("at", self.At);
    field("userId", self.UserID);
  }
};

// Reason, Detail and PausedAt belong to the current pause, and ResumeAuto() clears them along with
// Failures. It leaves ConfirmErrors and NotifiedDay as they are.
struct AutoMode::State {
  bool Paused = false;
  std::string Reason, Detail;
  std::optional<Time> PausedAt;
  int64_t Failures = 0;       // automatic sendings that failed in a row
  int64_t ConfirmErrors = 0;  // clicks whose confirmation read as an error, since the last confirmed one
  std::string NotifiedDay;
  static void fields(auto& self, auto&& field) {
    field("paused", self.Paused);
    field("reason", self.Reason);
    field("detail", self.Detail);
    field("pausedAt", self.PausedAt);
    field("failures", self.Failures);
    field("confirmErrors", self.ConfirmErrors);
    field("notifiedDay", self.NotifiedDay);
  }
};

namespace {

constexpr std::string_view consentKey = "auto.authorization", stateKey = "auto.state";
constexpr std::string_view consentVersion = "2026-10-26";  // of the wording below: a new one is asked for anew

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
  // A reason that isn't in the table, such as "user", gives just "Paused", with the detail after
  // it if there is one.
  const auto found = std::ranges::find(texts, reason, &Text::reason);
  std::string text = found == texts.end() ? i18n::T("Paused", "Pausado") : i18n::T(found->english, found->portuguese);
  if (!detail.empty()) text += fmt::format(" · {}", detail);
  return text;
}

}  // namespace

// Brings the settings into the range that auto mode works with. A threshold of 0 becomes 75 and
// one of 140 becomes 100, while 60 stays. A company limit of 0 becomes 1, and 5 becomes 2. A mode
// other than "auto" counts as "companion".
profile::Automation autoSettings(const profile::Profile& profile) {
  profile::Automation settings = automation(profile);
  if (settings.Mode != "auto") settings.Mode = "companion";
  settings.AutoThreshold = settings.AutoThreshold <= 0 ? 75 : std::min<int64_t>(settings.AutoThreshold, 100);
  settings.CompanyLimit = std::clamp<int64_t>(settings.CompanyLimit, 1, 2);
  return settings;
}

// Empty if there is no callback to ask. AcceptAutoAuthorization() takes an empty id to mean that
// nobody is signed in.
std::string AutoMode::account() const { return parts_.options.Account ? parts_.options.Account() : std::string(); }

bool AutoMode::holds(const Consent& consent) const {
  // The check for an empty UserID matters when nobody is signed in: account() is empty then too,
  // and the two would be equal.
  return consent.Version == consentVersion && !consent.At.isZero() && !consent.UserID.empty() &&
         consent.UserID == account();
}

// ---- how things stand ---------------------------------------------------------------------------------------------

Result<AutoStatus> AutoMode::GetAutoStatus(const Context& context) {
  AutoStatus status{.Mode = "companion", .Authorization = consentText()};
  // If the profile can't be read, the mode stays "companion", and so On is false.
  if (const auto profile = parts_.profile(context)) status.Mode = autoSettings(*profile).Mode;

  Consent consent;
  TRY(parts_.store.GetJSON(consentKey, consent));
  status.Authorized = holds(consent);
  // Reconfirm is for a consent to another wording, given by this account or without a recorded
  // one. Somebody else's consent isn't offered for renewal.
  if (status.Authorized)
    status.AuthorizedAt = consent.At;
  else
    status.Reconfirm = !consent.Version.empty() && consent.Version != consentVersion &&
                       (consent.UserID.empty() || consent.UserID == account());
  // Says nothing about a pause: a paused auto mode is still on, so Paused must be looked at as
  // well.
  status.On = status.Authorized && status.Mode == "auto";

  State state;
  TRY(parts_.store.GetJSON(stateKey, state));
  status.Paused = state.Paused;
  status.PauseReason = state.Reason;
  if (state.Paused) status.PauseText = pauseText(state.Reason, state.Detail);
  status.PausedAt = state.PausedAt;
  status.SentToday = TRY(parts_.store.AutoSentSince(parts_.now().startOfDay()));
  return status;
}

Result<AutoStatus> AutoMode::changed(const Context& context) {
  AutoStatus status = TRY(GetAutoStatus(context));
  parts_.emit("auto:status", status);
  return status;
}

// Reads, changes and writes under one lock, so that two changes at once don't lose one of them.
// `change` mustn't call updateState() itself: the outer write would replace what the inner one
// stored. If the state can't be read, nothing is written.
Result<void> AutoMode::updateState(const std::function<void(State&)>& change) {
  std::lock_guard lock(mutex_);
  State state;
  TRY(parts_.store.GetJSON(stateKey, state));
  change(state);
  return parts_.store.SetJSON(stateKey, state);
}

// ---- consent ------------------------------------------------------------------------------------------------------

Result<AutoStatus> AutoMode::AcceptAutoAuthorization(const Context& context, std::string_view version) {
  // The caller passes the version of the text that was shown, so an agreement to an older wording
  // isn't stored as one to the present wording.
  if (version != consentVersion) return fail("the authorization's wording changed: read it again and confirm");
  const std::string user = account();
  if (user.empty()) return fail("sign in first: auto mode applies in the name of the signed-in account");
  TRY(parts_.store.SetJSON(consentKey, Consent{std::string(version), parts_.now(), user}));
  return changed(context);
}

Result<AutoStatus> AutoMode::CheckAutoAccount(const Context& context) {
  Consent consent;
  TRY(parts_.store.GetJSON(consentKey, consent));
  // This also pauses when nobody is signed in, as the empty id differs from the stored one. The
  // consent is kept: if its account comes back, it holds again, but the pause remains until
  // ResumeAuto().
  if (!consent.Version.empty() && consent.UserID != account()) TRY(pause("other_account"));
  return GetAutoStatus(context);
}

// ---- pauses -------------------------------------------------------------------------------------------------------

Result<void> AutoMode::pause(std::string_view reason, std::string_view detail) {
  // The first pause wins: a later one changes neither the reason nor the time, so the status shows
  // what stopped auto mode originally.
  TRY(updateState([&](State& state) {
    if (state.Paused) return;
    state.Paused = true;
    state.Reason = reason;
    state.Detail = detail;
    state.PausedAt = parts_.now();
  }));
  (void)changed(Context());
  // He knows of a pause that he made himself, so only the others are notified.
  if (reason != "user") notifyOnce(i18n::T("Auto mode paused", "Modo automático pausado"), pauseText(reason, detail));
  return {};
}

// Of the caller's reasons only "signed_out" is kept. Anything else, even "wall", is stored as
// "user".
Result<AutoStatus> AutoMode::PauseAuto(const Context& context, std::string_view reason) {
  const bool signedOut = reason == "signed_out";
  TRY(pause(signedOut ? reason : "user"));
  if (!signedOut) return GetAutoStatus(context);
  // Removed after the pause is stored, so that a failure here still leaves auto mode paused. The
  // event sent by pause() still showed the consent, so changed() sends another.
  TRY(parts_.store.SetJSON(consentKey, Consent()));
  return changed(context);
}

Result<AutoStatus> AutoMode::ResumeAuto(const Context& context) {
  Consent consent;
  TRY(parts_.store.GetJSON(consentKey, consent));
  if (!holds(consent)) return fail(ErrAutoConsent);
  TRY(updateState([](State& state) {
    state.Paused = false;
    state.Reason.clear();
    state.Detail.clear();
    state.PausedAt.reset();
    state.Failures = 0;
  }));
  // Comes after the state is written, so that work started by it can find the pause gone.
  KickAuto();
  return changed(context);
}

// Pauses once for the whole list and names only its last job. If the profile can't be read, it
// pauses as well, since the mode might be "auto".
Result<void> AutoMode::recoveredClicks(const std::vector<store::JobRecord>& jobs) {
  if (jobs.empty()) return {};
  if (const auto profile = parts_.profile(Context()); profile && autoSettings(*profile).Mode != "auto") return {};
  const jobs::Job& last = jobs.back().Job;
  return pause("may_have_been_sent", i18n::Sprintf("{} at {}", "{} na {}", last.Title, last.Company));
}

// At most one notification a day, whatever the reasons. The day is kept in the stored state, so
// this also holds after a restart.
void AutoMode::notifyOnce(std::string_view title, std::string_view body) {
  if (!parts_.options.Notify) return;
  const std::string today = parts_.now().day();
  bool fresh = false;
  // exchange() returns the day noted before. The first call of a day finds another one and is
  // fresh; the second finds today and isn't. If the day can't be stored, nothing is shown. The
  // callback runs after the lock is released.
  const auto noted = updateState([&](State& state) { fresh = std::exchange(state.NotifiedDay, today) != today; });
  if (noted && fresh) parts_.options.Notify(std::string(title), std::string(body));
}

}  // namespace quillon::pipeline
