/*
 * Keeps in the store whether LinkedIn can be read on this computer, and runs the windows in which
 * the user signs in. When LinkedIn asks for a sign-in, Explained stores a Need; the next read that
 * succeeds clears it through Worked, and both tell the page through Emit. Signing in, signing out
 * and reading a profile start with a Visit, which takes the shared turn, closes the assisted
 * window and gives CancelLinkedIn something to cancel. Emit takes mutex_ itself, and that lock
 * isn't recursive, so it has to be released before Emit is called.
 */
#include "assist/sign_ins.h"

#include "base/log.h"
#include "browser/launch.h"
#include "i18n/i18n.h"

namespace quillon::assist {
namespace {

constexpr std::string_view needKey = "linkedin.background.signIn", showKey = "linkedin.background.showWindow",
                           readKey = "linkedin.background.okAt", hereKey = "linkedin.signedInHere";
// The message for a timeout in LinkedInSignInAgain spells out 5 minutes, so the two have to change
// together.
constexpr Duration loginTimeout = 5min;
constexpr std::string_view statusEvent = "linkedin:status";

std::string signInMessage(std::string_view kind) {
  if (kind == linkedin::WarningCaptcha)
    return i18n::T("LinkedIn showed a captcha. Sign in to LinkedIn again to keep reading it.",
                   "O LinkedIn mostrou um captcha. Entre no LinkedIn de novo para continuar a leitura.");
  if (kind == linkedin::WarningCheckpoint)
    return i18n::T("LinkedIn wants to confirm it's you. Sign in to LinkedIn again to keep reading it.",
                   "O LinkedIn quer confirmar que é você. Entre no LinkedIn de novo para continuar a leitura.");
  return i18n::T("You're signed out of LinkedIn. Sign in to LinkedIn again to keep reading it.",
                 "Você saiu do LinkedIn. Entre no LinkedIn de novo para continuar a leitura.");
}

// Whether a browser has ever kept anything in this profile folder.
bool hasCookies(const files::fs::path& profile) {
  for (const char* file : {"Default/Network/Cookies", "Default/Cookies"}) {
    std::error_code error;
    const files::fs::path path = profile / file;
    // The first path that is a regular file decides: if it is empty, the other one isn't tried. A
    // symbolic link doesn't count, as symlink_status doesn't follow it. When file_size fails it
    // returns a huge number, which is why the error is checked as well as the size.
    if (files::fs::symlink_status(path, error).type() == files::fs::file_type::regular)
      return files::fs::file_size(path, error) > 0 && !error;
  }
  return false;
}

}  // namespace

// ---- state --------------------------------------------------------------------------------------------------------

Result<std::optional<SignIns::Need>> SignIns::Needed() const {
  Need need;
  // An entry with an empty Reason counts as none, because Worked clears a need by storing an empty
  // one.
  if (!TRY(outside_.Store.GetJSON(needKey, need)) || need.Reason.empty()) return std::nullopt;
  return need;
}

bool SignIns::usedLinkedIn() const {
  // Any one trace of an earlier read is enough. A lookup that fails counts as no trace, and the
  // next one is tried.
  const auto numbers = outside_.Store.LastStatsAt();
  if (numbers && !numbers->isZero()) return true;
  if (!outside_.Store.Get(readKey).value_or("").empty()) return true;
  const auto layers = outside_.Store.Sources();
  return layers && layers->contains(std::string(profile::SourceLinkedIn));
}

void SignIns::NoteRead() const { (void)outside_.Store.SetJSON(readKey, outside_.now()); }

bool SignIns::Here() const {
  // The cookies come first: once SignOut has removed the profile folder, the answer is false
  // whatever the store says.
  if (!hasCookies(outside_.Browser())) return false;
  const auto known = outside_.Store.Get(hereKey);
  if (!known) return false;
  if (!known->empty()) return true;
  // An empty mark is accepted only with signs of earlier use, and is then replaced by the present
  // time so that the next call can stop at the check above.
  if (!usedLinkedIn()) return false;
  (void)outside_.Store.SetJSON(hereKey, outside_.now());  // found out again the next time
  return true;
}

bool SignIns::showWindow() const {
  bool show = false;
  const auto read = outside_.Store.GetJSON(showKey, show);
  // A setting that is missing or can't be read means that the window stays hidden.
  return read && *read && show;
}
void SignIns::ApplyShowWindow() const { assistant_.SetShowWindow(showWindow()); }

Result<LinkedInBackground> SignIns::GetLinkedInBackground() const {
  LinkedInBackground state;
  if (const auto need = TRY(Needed())) {
    state.NeedsSignIn = true;
    state.Reason = need->Reason;
    state.Since = need->At;
  } else if (!Here()) {
    // Looked up only when no need is stored and nobody has signed in here: a LinkedIn source in
    // the store then means that the profile came from elsewhere.
    state.SignInHere = TRY(outside_.Store.Sources()).contains(std::string(profile::SourceLinkedIn));
  }
  state.ShowWindow = showWindow();
  if (const auto kept = linkedin::Diagnostics(diagnostics())) state.Diagnostics = kept->Count;
  // Taken only after the store and the diagnostics have been read, so CancelLinkedIn never waits
  // for them.
  std::lock_guard lock(mutex_);
  state.SigningIn = signingIn_;
  return state;
}

void SignIns::Emit() const {
  // Held from reading the state until it is sent, so two calls at once can't deliver the older
  // state last. A state that can't be read isn't sent.
  std::lock_guard lock(emitting_);
  if (const auto state = GetLinkedInBackground()) outside_.emit("linkedin:background", *state);
}

Result<LinkedInBackground> SignIns::SetLinkedInShowWindow(bool show) {
  // Stored first, because ApplyShowWindow reads the setting back from the store.
  TRY(outside_.Store.SetJSON(showKey, show));
  ApplyShowWindow();
  Emit();
  return GetLinkedInBackground();
}

void SignIns::SaveDiagnostic(const linkedin::Diagnostic& diagnostic) const {
  if (const auto saved = linkedin::SaveDiagnostic(diagnostics(), diagnostic); !saved)
    log::error("save LinkedIn diagnostic: {}", saved.error());
  Emit();
}

Result<int64_t> SignIns::CopyLinkedInDiagnostics() {
  const linkedin::Collected kept = TRY(linkedin::Diagnostics(diagnostics()));
  // No diagnostics is an error, so the clipboard keeps what it had.
  if (kept.Count == 0) return i18n::Errorf("there are no diagnostics yet", "ainda não há diagnósticos");
  TRY(outside_.Copy(kept.Text));
  return kept.Count;
}

// ---- what a read tells about the sign-in --------------------------------------------------------------------------

Result<void> SignIns::Worked() {
  TRY(outside_.Store.SetJSON(hereKey, outside_.now()));
  // With no need stored there is nothing to clear, and the page isn't told.
  if (!TRY(Needed())) return {};
  TRY(outside_.Store.SetJSON(needKey, Need()));
  Emit();
  return {};
}

Result<void> SignIns::Doubt() { return outside_.Store.Set(hereKey, ""); }

Error SignIns::Explained(const Error& error) {
  if (const auto* stop = error.as<linkedin::NeedsYouError>()) {
    // A newer stop replaces the stored one. If it can't be saved, that is only logged, and the
    // user still gets the message that says what to do.
    if (const auto saved = outside_.Store.SetJSON(needKey, Need{stop->Kind, outside_.now()}); !saved)
      log::error("save LinkedIn sign-in stop: {}", saved.error());
    Emit();
    return Error(signInMessage(stop->Kind));
  }
  if (const auto* warning = error.as<linkedin::BlockedError>()) {
    const Warnings::Met met = warnings_.Record(warning->Kind, warning->Weekly);
    // The page shows warnings as part of the assisted steps' state, so it is Steps that has to
    // send the news.
    if (met.Recorded) (void)steps_.Emit();
    return Error(met.Message);
  }
  return error;
}

// ---- windows in which the user signs in ---------------------------------------------------------------------------

struct SignIns::Visit {
  static Result<std::unique_ptr<Visit>> begin(SignIns& owner) {
    // The turn is taken before the assisted window is closed. Steps::Start needs the same turn, so
    // no step can open that window again in between. If CloseWindow refuses because a step is
    // running, leaving this function gives the turn back.
    Turn::Hold busy = owner.outside_.Busy.tryTake();
    if (!busy) return i18n::Errorf("another import is already running", "já há outra importação em andamento");
    owner.ApplyShowWindow();
    TRY(owner.steps_.CloseWindow());
    return std::make_unique<Visit>(owner, std::move(busy));
  }
  Visit(SignIns& owner, Turn::Hold busy) : owner(owner), busy(std::move(busy)), context(owner.outside_.Run.child()) {
    std::lock_guard lock(owner.mutex_);
    owner.cancel_ = context;
  }
  ~Visit() {
    // This body runs before the members are destroyed, so cancel_ is emptied while the turn is
    // still held. The other way round, a new Visit could register its context and have it erased
    // here.
    std::lock_guard lock(owner.mutex_);
    owner.cancel_.reset();
  }

  SignIns& owner;
  Turn::Hold busy;
  const Context context;
};

Result<void> SignIns::SignOut() {
  {
    const auto visit = TRY(Visit::begin(*this));
    // The mark goes before the folder: if removing the profile fails, the store has already
    // stopped vouching for the account.
    TRY(Doubt());
    TRY(browser::RemoveProfile(outside_.Browser()));
  }
  Emit();
  return {};
}

void SignIns::CancelLinkedIn() {
  std::lock_guard lock(mutex_);
  // This only signals. The call that owns the Visit notices it and finishes by itself; without a
  // Visit nothing happens.
  if (cancel_) cancel_->cancel();
}

Result<LinkedInBackground> SignIns::LinkedInSignInAgain() {
  const auto signing = [this](bool now) {
    {
      std::lock_guard lock(mutex_);
      signingIn_ = now;
    }
    Emit();
  };
  {
    const auto visit = TRY(Visit::begin(*this));
    // Declared after the visit, so it runs first on every way out: SigningIn turns false while the
    // turn is still held.
    const Finally closed([&] { signing(false); });
    signing(true);
    const auto in = assistant_.SignIn(visit->context, loginTimeout, [&](std::string_view status) {
      outside_.emit(std::string(statusEvent), status);
    });
    // A sign-in that succeeded counts even if it was cancelled at the last moment. One that was
    // cancelled without success is no error: the caller just gets the present state.
    const bool cancelled = visit->context.ended();
    if (in) {
      TRY(Worked());
      NoteRead();
    } else if (!cancelled) {
      if (in.error().is(linkedin::ErrLoginTimeout))
        return i18n::Errorf("the LinkedIn window waited 5 minutes for you to sign in; try again when you're ready",
                            "a janela do LinkedIn esperou 5 minutos você entrar; tente de novo quando puder");
      if (in.error().is(linkedin::ErrWindowClosed))
        return i18n::Errorf("the LinkedIn window was closed before you signed in",
                            "a janela do LinkedIn foi fechada antes de você entrar");
      return fail(Explained(in.error()));
    }
  }
  // Read after the block has ended, so SigningIn is already false in the answer.
  return GetLinkedInBackground();
}

Result<bool> SignIns::ReadProfile(const std::function<Result<void>(const profile::Profile&)>& keep) {
  TRY(warnings_.CheckCleared());
  // Signed out is what this window is good for. Anything else the user settles with LinkedIn first.
  if (const auto need = TRY(Needed()); need && need->Reason != linkedin::WarningSignedOut) return fail(ErrSignInFirst);
  const auto visit = TRY(Visit::begin(*this));
  // Remembered before the long wait and compared before the profile is handed on, so one person's
  // profile can't be kept for another.
  const int64_t person = *outside_.Person;
  const Context& context = visit->context;
  const auto status = [&](std::string_view text) { outside_.emit(std::string(statusEvent), text); };

  const auto read = [&]() -> Result<profile::Profile> {
    const auto text = assistant_.Scrape(context, loginTimeout, status);
    // After a cancel the error is passed on raw: Explained could store a need or a warning for it.
    if (!text) return fail(context.ended() ? text.error() : Explained(text.error()));
    // The text is already in hand, so failing to note the sign-in doesn't throw it away.
    if (const auto noted = Worked(); !noted) log::error("note the LinkedIn sign-in: {}", noted.error());
    status("extracting");
    auto profile = outside_.ReadProfileText(context, text->Text);
    if (!profile) return i18n::Errorf("extract LinkedIn profile: {}", "ler o perfil do LinkedIn: {}", profile.error());
    // Extraction can take a while, and a cancel during it must still stop the profile from
    // reaching `keep`.
    TRY(context.check());
    TRY(outside_.CheckPerson(person));
    auto& links = profile->Basics.Links;
    // The address is added only if no link has exactly the same one, so reading again doesn't pile
    // up copies.
    if (!text->ProfileURL.empty() && std::ranges::find(links, text->ProfileURL, &profile::Link::URL) == links.end())
      links.push_back({.Label = "LinkedIn", .URL = text->ProfileURL});
    return profile;
  }();
  // A cancel outranks the error it caused. A profile that was read completely is kept even if the
  // cancel comes right after.
  if (!read && context.ended()) {
    status("cancelled");
    return false;
  }
  const auto kept = read ? keep(*read) : Result<void>(fail(read.error()));
  if (!kept) {
    status(kept.error().is(linkedin::ErrLoginTimeout) ? "login_timeout" : "error");
    return fail(kept.error());
  }
  status("done");
  return true;
}

}  // namespace quillon::assist
