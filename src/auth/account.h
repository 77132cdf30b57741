#pragma once
// The account side of the program: it builds the client of the Quillon service and the session at start, and does what
// the account screens ask for. It knows no window: what belongs to the rest of the program comes in as hooks.
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "api/address.h"
#include "api/client.h"
#include "auth/session.h"
#include "auth/signups.h"

namespace quillon::auth {

// The account as the interface shows it.
struct Account {
  std::string APIURL;
  bool URLFromEnv = false;
  bool SignedIn = false;
  std::string Source;  // of the credentials: "env", "dev_key", "session" or "none"
  std::string Email, Name, DeviceName;
  std::string Storage;  // of the sign-in: "keychain", "file" or empty
  bool DevBuild = false;
  std::string KeyPrefix;   // the fixed key, masked
  bool SigningIn = false;  // a browser sign-in is waiting
  static void fields(auto& self, auto&& field) {
    field("apiUrl", self.APIURL);
    field("urlFromEnv", self.URLFromEnv);
    field("signedIn", self.SignedIn);
    field("source", self.Source);
    field("email", self.Email);
    field("name", self.Name);
    field("deviceName", self.DeviceName);
    field("storage", self.Storage);
    field("devBuild", self.DevBuild);
    field("keyPrefix", self.KeyPrefix);
    field("signingIn", self.SigningIn);
  }
  bool operator==(const Account&) const = default;
};
struct AccountInput {
  std::string APIURL, APIKey;
  bool ClearKey = false;
  static void fields(auto& self, auto&& field) {
    field("apiUrl", self.APIURL);
    field("apiKey", self.APIKey);
    field("clearKey", self.ClearKey);
  }
};
struct SignUpResult {
  bool SignedIn = false;
  auth::Account Account;
  static void fields(auto& self, auto&& field) {
    field("signedIn", self.SignedIn);
    field("account", self.Account);
  }
};

class AccountState {
 public:
  struct Options {
    Result<files::fs::path> Path = api::AccountPath();  // of account.json; the sign-in's file stands beside it
    std::shared_ptr<auth::Keychain> Keychain;           // null: the desktop's
    // The desktop's keyring may wait for its password: cancelled, it is given up. The destructor does it too.
    Context Life;
    net::Client* HTTP = nullptr;  // null: the shared one
    bool DevBuild = false;        // only such a build lets the account file, and so the user, choose the service
    std::function<Result<void>(const std::string& url)> OpenBrowser;
    // After each sign-in: automatic mode looks at the account.
    std::function<void()> OnSignedIn;
    // Before a sign-out, after a deletion: automatic mode pauses.
    std::function<void()> OnSigningOut;
  };
  // Never fails: what can't be read is logged, and the program starts with the defaults and signed out.
  explicit AccountState(Options options);
  ~AccountState();
  // Waits for a renewal of the sign-in that is on its way, for at most 3 seconds.
  void Settle() const { session()->Settle(); }
  AccountState(const AccountState&) = delete;
  AccountState& operator=(const AccountState&) = delete;

  const std::shared_ptr<api::Client>& Client() const { return client_; }

  // ---- the account screens; the context is the program's run
  Result<Account> GetAccount() const;
  Result<Account> SaveAccount(const AccountInput& input);
  Result<Account> SignIn(const Context& context, std::string_view mode);  // waits for the browser
  void CancelSignIn();
  Result<Account> SignInWithPassword(const Context& context, std::string_view email, std::string_view password);
  Result<Account> SignOut(const Context& context);
  Result<api::Me> TestAccount(const Context& context);
  Result<api::SignInOptions> GetSignInOptions(const Context& context);

  Result<SignUpStarted> SignUpWithEmail(const Context& context, std::string_view name, std::string_view email,
                                        std::string_view password);
  Result<SignUpResult> FinishSignUp(const Context& context, std::string_view code);  // the code may be empty
  void CancelSignUp() { signups_.Cancel(); }
  Result<std::string> SendPasswordReset(const Context& context, std::string_view email);

  // ---- managing the account; each call is bound to the sign-in that was current when it began
  Result<api::AccountDetails> GetAccountDetails(const Context& context);
  Result<api::AccountDetails> SetAccountName(const Context& context, std::string_view name);
  Result<void> ChangePassword(const Context& context, std::string_view current, std::string_view next);
  Result<std::string> ChangeEmail(const Context& context, std::string_view email, std::string_view password);
  Result<std::vector<api::AccountSession>> ListAccountSessions(const Context& context);
  Result<void> RevokeAccountSession(const Context& context, std::string_view id);
  Result<int64_t> RevokeOtherSessions(const Context& context);
  Result<Account> DeleteAccount(const Context& context, std::string_view password);

  // ---- who is signed in
  struct Identity {
    std::string Base, UserID;             // "token" while a fixed key is in use
    std::shared_ptr<api::Client> Client;  // fails with ErrSignInChanged once the sign-in has changed
  };
  std::optional<Identity> CurrentIdentity() const;
  std::string AccountUser() const;  // the identity's user, or empty
  struct Confirmed {
    bool SignedIn = false;
    std::string UserID;
  };
  // Asks the service who is signed in.
  Result<Confirmed> ConfirmAccount(const Context& context) const;

 private:
  api::Resolved resolve(const api::AccountFile& file) const;
  files::fs::path turns() const;  // the file on which copies of the program take turns
  Result<api::AccountFile> accountFile() const;
  Account view(const api::AccountFile& file) const;
  void apply(const api::AccountFile& file);
  std::shared_ptr<Session> session() const;
  Result<Account> signedIn();
  template <class Value>
  Result<Value> manage(const std::function<Result<Value>(api::Client&, Session&)>& operation);

  const Options options_;
  std::shared_ptr<Store> store_;
  std::shared_ptr<api::Client> client_;
  mutable std::mutex mutex_;  // over the account file and session_
  std::shared_ptr<Session> session_;
  mutable std::mutex signingIn_;         // over cancelSignIn_
  std::optional<Context> cancelSignIn_;  // of the browser sign-in that waits
  SignUps signups_;
};

// How this computer calls itself when it signs in: "desk (Linux)".
std::string DeviceName();

}  // namespace quillon::auth
