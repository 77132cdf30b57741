/*
 * Builds the session and the service client from the account file, then signs in, signs out, signs
 * up and manages the account through them. resolve decides which address and key count, and view
 * combines that result with the session into what the interface shows. mutex_ covers the account
 * file and session_, while signingIn_ covers only the handle that cancels a browser sign-in.
 * Methods that call the service first copy the session pointer and let go of mutex_, so a slow
 * request doesn't block the others. Management calls and identities use a client pinned to one
 * sign-in, unless a fixed key is in use.
 */
#include "auth/account.h"

#include <unistd.h>

#include "base/environment.h"
#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "tasks/refusal.h"

namespace quillon::auth {
namespace {

constexpr std::string_view tokenUser = "token";  // stands for the user while a fixed key is in use

std::string masked(std::string_view key) {
  // Counts characters, not bytes, so the cut never falls inside a multi-byte one. A key of 40
  // characters shows 12, one of 8 shows 4.
  const size_t shown = text::characters(key) > 12 ? 12 : 4;
  return std::string(text::firstCharacters(key, shown)) + "…";
}

// Accepts 1 to 40 lower-case ASCII letters, digits and hyphens, so "single-sign-on" passes and
// "Single" or an empty mode doesn't. The explicit ranges keep the locale out of it.
bool isMode(std::string_view mode) {
  return !mode.empty() && mode.size() <= 40 && std::all_of(mode.begin(), mode.end(), [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-';
  });
}

}  // namespace

std::string DeviceName() {
  char name[256] = "";
  // gethostname need not end a truncated name with a zero. The array starts zeroed and its last
  // byte is held back, so the name is terminated in either case.
  if (::gethostname(name, sizeof name - 1) != 0 || !*name) return "Quillon on Linux";
  return std::string(name) + " (Linux)";
}

// ---- start --------------------------------------------------------------------------------------------------------

AccountState::AccountState(Options options) : options_(std::move(options)) {
  // Without a settings folder there is no file to fall back on, and the keyring store gets a null
  // pointer for it.
  std::shared_ptr<FileStore> file;
  if (options_.Path) file = std::make_shared<FileStore>(options_.Path->parent_path() / "session.json");
  store_ = std::make_shared<KeyringStore>(
      options_.Keychain ? options_.Keychain : std::make_shared<SystemKeychain>(options_.Life), file);

  const auto stored = accountFile();
  const api::Resolved address = resolve(stored.value_or(api::AccountFile()));
  // The session is taken over even when a load error comes with it. The loop below only logs that
  // error, so the start goes on.
  auto opened = Session::Open({.Base = address.URL, .Store = store_, .HTTP = options_.HTTP, .Turns = turns()});
  session_ = std::move(opened.Session);
  client_ = std::make_shared<api::Client>(
      api::Client::Options{.BaseURL = address.URL, .Token = address.Key, .Session = session_, .HTTP = options_.HTTP});
  for (const auto& error : {stored ? std::nullopt : std::optional(stored.error()), opened.LoadError})
    if (error) log::warning("account settings: {} (using the defaults)", *error);
}

AccountState::~AccountState() {
  // Settling must come first: a renewal on its way may still have to save the sign-in, and
  // cancelling Life makes the keyring give up.
  Settle();
  options_.Life.cancel();
}

// Lies beside the account file, and is an empty path when there is no settings folder.
files::fs::path AccountState::turns() const {
  return options_.Path ? options_.Path->parent_path() / "session.lock" : files::fs::path();
}

// The environment goes before the account file, and the file counts only in a development build.
// Elsewhere its address and key are replaced by empty strings, so an edited file changes nothing.
api::Resolved AccountState::resolve(const api::AccountFile& file) const {
  api::Resolved resolved = api::Resolve(options_.DevBuild ? file.APIURL : "", "");
  // Returns before the file's key is looked at, so that key is never combined with what the
  // environment set.
  if (resolved.Source == api::SourceEnvironment) return resolved;
  resolved.Key = options_.DevBuild ? file.APIKey : "";
  resolved.Source = resolved.Key.empty() ? api::SourceNone : "dev_key";
  return resolved;
}

Result<api::AccountFile> AccountState::accountFile() const {
  // A missing settings folder reads as empty settings, not as an error. SaveAccount, which needs
  // the folder, checks for it itself.
  if (!options_.Path) return api::AccountFile();
  return api::LoadAccountFile(*options_.Path);
}

// ---- the account's view and the service's address -----------------------------------------------------------------

Account AccountState::view(const api::AccountFile& file) const {
  const api::Resolved resolved = resolve(file);
  Account account{.APIURL = api::ShownAddress(resolved.URL),
                  .URLFromEnv = !environmentValue("QUILLON_API_URL").value_or("").empty(),
                  .Source = resolved.Source,
                  .Storage = store_->Kind(),
                  .DevBuild = options_.DevBuild};
  // A fixed key goes before a saved sign-in. The email and the name then stay empty, even if the
  // session has them.
  if (!resolved.Key.empty()) {
    account.SignedIn = true;
    account.KeyPrefix = masked(resolved.Key);
  } else if (const auto info = session_->Info()) {
    account.SignedIn = true;
    account.Source = "session";
    account.Email = info->Email;
    account.Name = info->Name;
    account.DeviceName = info->DeviceName;
  }
  // Callers already hold mutex_ here, so the order is mutex_ first, then signingIn_. Code that
  // holds signingIn_ must not ask for mutex_, or the two could wait for each other.
  std::lock_guard lock(signingIn_);
  account.SigningIn = cancelSignIn_.has_value();
  return account;
}

Result<Account> AccountState::GetAccount() const {
  std::lock_guard lock(mutex_);
  const auto file = accountFile();
  // Unlike the start, which falls back to the defaults, this reports an account file that can't be
  // read.
  if (!file) return fail("read account settings: {}", file.error());
  return view(*file);
}

Result<Account> AccountState::SaveAccount(const AccountInput& input) {
  std::lock_guard lock(mutex_);
  if (!options_.Path) return fail("no settings folder to save the account in: {}", options_.Path.error());
  if (!options_.DevBuild) return fail("the backend can only be changed in a development build");
  api::AccountFile file;
  file.APIURL = TRY(api::NormalizeURL(input.APIURL));
  // An empty key in the input means "keep the stored one", since the interface is shown only a
  // masked prefix; removing it takes ClearKey. Only a newly entered key is validated.
  if (!input.ClearKey) {
    file.APIKey = input.APIKey;
    if (file.APIKey.empty())
      file.APIKey = accountFile().value_or(api::AccountFile()).APIKey;
    else
      TRY(api::ValidateKey(file.APIKey));
  }
  // Saving comes before apply, so after a failed write the client and the session still go by the
  // earlier settings.
  if (const auto saved = api::SaveAccountFile(*options_.Path, file); !saved)
    return fail("save account settings: {}", saved.error());
  apply(file);
  return view(file);
}

// Points client and session at the address. Needs mutex_.
void AccountState::apply(const api::AccountFile& file) {
  const api::Resolved resolved = resolve(file);
  // Compared without the trailing slash, so that a mere difference in writing doesn't reopen the
  // session. A new key at the same address keeps the session too.
  if (*session_->BaseURL() != text::trimRightOf(resolved.URL, "/")) {
    auto opened = Session::Open({.Base = resolved.URL, .Store = store_, .HTTP = options_.HTTP, .Turns = turns()});
    if (opened.LoadError) log::error("load the saved sign-in: {}", *opened.LoadError);
    session_ = std::move(opened.Session);
  }
  // The client is changed in place, not replaced, so whoever holds the pointer from Client() sees
  // the new account as well.
  client_->SetAccount(resolved.URL, resolved.Key, session_);
}

// Returns a shared pointer of its own, so a caller's session lives on even if apply replaces
// session_ in the meantime.
std::shared_ptr<Session> AccountState::session() const {
  std::lock_guard lock(mutex_);
  return session_;
}

// ---- signing in and out -------------------------------------------------------------------------------------------

Result<Account> AccountState::signedIn() {
  // The hook runs with neither mutex held, so it may call back into this object. GetAccount takes
  // mutex_ itself.
  if (options_.OnSignedIn) options_.OnSignedIn();
  return GetAccount();
}

Result<Account> AccountState::SignIn(const Context& context, std::string_view mode) {
  if (!isMode(mode)) return fail("unknown sign-in {}", text::quoted(mode));
  // Fetched once, so that the browser's grant is exchanged with the same session whose address
  // started the sign-in, even if SaveAccount switches in between.
  const auto session = this->session();
  // A child context lets CancelSignIn end this sign-in without cancelling the caller's run.
  const Context waiting = context.child();
  {
    std::lock_guard lock(signingIn_);
    // The test and the assignment below share one lock, so two calls can't both begin to wait.
    if (cancelSignIn_)
      return i18n::Errorf("a sign-in is already waiting for the browser", "já há um login esperando o navegador");
    cancelSignIn_ = waiting;
  }
  const Result<void> done = [&]() -> Result<void> {
    // Clears the handle when the inner function ends, on success or failure. That is before
    // signedIn builds its view, so the returned account no longer shows a sign-in as waiting.
    Finally over([&] {
      std::lock_guard lock(signingIn_);
      cancelSignIn_.reset();
    });
    const Loopback loopback{.Backend = *session->BaseURL(),
                            .Mode = std::string(mode),
                            .DeviceName = DeviceName(),
                            .Open = options_.OpenBrowser};
    const Grant grant = TRY(loopback.Run(waiting));
    return session->Exchange(waiting, grant);
  }();
  // Cancelled while the code is exchanged, it fails like a service that can't be reached.
  if (!done) return fail(done.error().is(ErrCancelled) ? ErrSignInCancelled : done.error());
  return signedIn();
}

void AccountState::CancelSignIn() {
  std::optional<Context> waiting;
  {
    std::lock_guard lock(signingIn_);
    // Copied out, so that cancel runs without the lock. The handle itself is cleared by SignIn
    // when it ends; with no sign-in waiting, nothing happens.
    waiting = cancelSignIn_;
  }
  if (waiting) waiting->cancel();
}

Result<Account> AccountState::SignInWithPassword(const Context& context, std::string_view email,
                                                 std::string_view password) {
  // Blanks around the email are dropped, but the password is passed on exactly as typed.
  TRY(session()->PasswordLogin(context, text::trim(email), password, DeviceName()));
  return signedIn();
}

Result<Account> AccountState::SignOut(const Context& context) {
  const auto session = this->session();
  // The hook comes first, while the sign-in still exists, so that automatic work can pause before
  // it is gone.
  if (options_.OnSigningOut) options_.OnSigningOut();
  if (const auto done = session->SignOut(context); !done)
    return i18n::Errorf("signed out, but the saved sign-in could not be removed: {}",
                        "você saiu, mas não foi possível remover o login salvo: {}", done.error());
  return GetAccount();
}

Result<api::Me> AccountState::TestAccount(const Context& context) {
  if (!client_->HasCredentials()) return fail(tasks::ErrNotSignedIn);
  return client_->Me(context);
}

Result<api::SignInOptions> AccountState::GetSignInOptions(const Context& context) {
  return client_->SignInOptions(context);
}

// ---- signing up ---------------------------------------------------------------------------------------------------

Result<SignUpStarted> AccountState::SignUpWithEmail(const Context& context, std::string_view name,
                                                    std::string_view email, std::string_view password) {
  return signups_.Start(context, *session(), name, email, password, DeviceName());
}

Result<SignUpResult> AccountState::FinishSignUp(const Context& context, std::string_view code) {
  SignUpResult result;
  result.SignedIn = TRY(signups_.Finish(context, *session(), code));
  // Finishing can succeed without signing in. The account then keeps its default values and the
  // sign-in hook doesn't run.
  if (result.SignedIn) result.Account = TRY(signedIn());
  return result;
}

Result<std::string> AccountState::SendPasswordReset(const Context& context, std::string_view email) {
  return session()->ForgotPassword(context, text::trim(email));
}

// ---- managing the account -----------------------------------------------------------------------------------------

template <class Value>
Result<Value> AccountState::manage(const std::function<Result<Value>(api::Client&, Session&)>& operation) {
  const auto session = this->session();
  if (!client_->HasCredentials()) return fail(tasks::ErrNotSignedIn);
  // The pin ties the operation to the sign-in current at this moment, so a change of user midway
  // can't redirect it to another account. Without a valid pin, as with a fixed key, the ordinary
  // client is used.
  const Pin pin = session->Pin();
  const auto client = pin.OK ? client_->WithSession(session->Pinned(pin)) : client_;
  return operation(*client, *session);
}

Result<api::AccountDetails> AccountState::GetAccountDetails(const Context& context) {
  // The value type is spelled out because the compiler can't deduce it from a lambda through
  // std::function.
  return manage<api::AccountDetails>([&](api::Client& client, Session&) { return client.AccountDetails(context); });
}

Result<api::AccountDetails> AccountState::SetAccountName(const Context& context, std::string_view name) {
  return manage<api::AccountDetails>([&](api::Client& client, Session& session) -> Result<api::AccountDetails> {
    auto details = TRY(client.SetAccountName(context, text::trim(name)));
    // Keeps the name that the service returned, which may differ from the one typed. A failure
    // here is only logged, since the service has already made the change.
    if (const auto kept = session.SetName(details.User.Name); !kept)
      log::warning("keep the new name with the sign-in: {}", kept.error());
    return details;
  });
}

Result<void> AccountState::ChangePassword(const Context& context, std::string_view current, std::string_view next) {
  return manage<void>([&](api::Client& client, Session&) { return client.ChangePassword(context, current, next); });
}

Result<std::string> AccountState::ChangeEmail(const Context& context, std::string_view email,
                                              std::string_view password) {
  return manage<std::string>(
      [&](api::Client& client, Session&) { return client.ChangeEmail(context, text::trim(email), password); });
}

Result<std::vector<api::AccountSession>> AccountState::ListAccountSessions(const Context& context) {
  return manage<std::vector<api::AccountSession>>(
      [&](api::Client& client, Session&) { return client.AccountSessions(context); });
}

Result<void> AccountState::RevokeAccountSession(const Context& context, std::string_view id) {
  return manage<void>([&](api::Client& client, Session&) { return client.RevokeAccountSession(context, id); });
}

Result<int64_t> AccountState::RevokeOtherSessions(const Context& context) {
  return manage<int64_t>([&](api::Client& client, Session&) { return client.RevokeOtherSessions(context); });
}

Result<Account> AccountState::DeleteAccount(const Context& context, std::string_view password) {
  TRY(manage<void>([&](api::Client& client, Session& session) -> Result<void> {
    // The service goes first: if it refuses, the hook doesn't run and the sign-in stays. Once the
    // account is deleted, failing to forget the sign-in is only logged, because reporting it would
    // look as if the deletion had failed.
    TRY(client.DeleteAccount(context, password));
    if (options_.OnSigningOut) options_.OnSigningOut();
    if (const auto done = session.SignOut(context); !done)
      log::warning("forget the sign-in of the deleted account: {}", done.error());
    return {};
  }));
  return GetAccount();
}

// ---- who is signed in ---------------------------------------------------------------------------------------------

std::optional<AccountState::Identity> AccountState::CurrentIdentity() const {
  if (!client_->HasCredentials()) return std::nullopt;
  const api::Credentials now = client_->Credentials();
  if (!now.Token.empty()) return Identity{now.BaseURL, std::string(tokenUser), client_};
  const auto session = this->session();
  const Pin pin = session->Pin();
  // A sign-in whose user isn't known yields no identity, so callers never receive an empty user.
  if (!pin.OK || pin.UserID.empty()) return std::nullopt;
  return Identity{now.BaseURL, pin.UserID, client_->WithSession(session->Pinned(pin))};
}

std::string AccountState::AccountUser() const {
  const auto identity = CurrentIdentity();
  return identity ? identity->UserID : "";
}

Result<AccountState::Confirmed> AccountState::ConfirmAccount(const Context& context) const {
  const auto identity = CurrentIdentity();
  // Not being signed in is an answer, not an error: the default Confirmed says so without a
  // request.
  if (!identity) return Confirmed();
  const auto me = identity->Client->Me(context);
  if (!me) {
    const auto* refusal = me.error().as<tasks::Error>();
    // Only a refusal of the credentials counts as signed out. Other failures, such as an
    // unreachable service, are returned as errors, so a lost connection isn't taken for a
    // sign-out.
    if (me.error().is(tasks::ErrNotSignedIn) || (refusal && refusal->Status == 401)) return Confirmed();
    return fail(me.error());
  }
  return Confirmed{true, identity->UserID == tokenUser ? identity->UserID : me->User.ID};
}

}  // namespace quillon::auth
