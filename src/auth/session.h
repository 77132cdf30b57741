#pragma once
// The user's sign-in with the Quillon service. It keeps the long-lived refresh token, hands out short-lived access
// tokens to any number of callers, and renews them once for all.
//
// All operations are safe from any thread. Network and keyring are never waited for under the lock that SignedIn() and
// Info() take, so the interface can always ask.
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "api/client.h"
#include "auth/loopback.h"
#include "auth/store.h"
#include "base/task.h"

namespace quillon::auth {

inline const Error ErrSignInChanged{"the sign-in changed while the call was running"};

// The sign-in that was current when a piece of work began.
struct Pin {
  uint64_t Generation = 0;
  std::string UserID;
  bool OK = false;  // somebody was signed in
};

// A sign-up that waits for its e-mail to be confirmed.
struct PendingSignup {
  std::string Token;
  Time ExpiresAt;
  std::string DevLink, DevCode;  // from a development service only
};

class Session final : public api::TokenSource, public std::enable_shared_from_this<Session> {
 public:
  struct Options {
    std::string Base;  // the service's address
    std::shared_ptr<auth::Store> Store;
    net::Client* HTTP = nullptr;            // null: the shared one
    const quillon::Clock* Clock = nullptr;  // null: the system's
    // Renewing takes turns on this file: each renewal uses up the token before it, and a second copy of the program
    // works with the same stored sign-in. Empty: there is none.
    files::fs::path Turns = {};
  };
  struct Opened {
    std::shared_ptr<auth::Session> Session;  // always there; signed out when nothing could be loaded
    std::optional<Error> LoadError;
  };
  static Opened Open(Options options);
  ~Session() override;  // settles, then ends what is still under way
  // Waits for a refresh that is on its way, for at most 3 seconds: its new refresh token would be lost otherwise.
  void Settle();

  std::optional<std::string> BaseURL() const override { return base_; }
  bool SignedIn() const override;
  std::optional<Saved> Info() const;  // without the refresh token

  // A valid access token. ErrNotSignedIn when nobody is signed in.
  Result<std::string> Token(const Context& context) override;
  // Another one than `old`, which the service refused. ErrSignedOut when the session is over.
  Result<std::string> Refresh(const Context& context, std::string_view old) override;

  // Signing in. An error that comes from storing the sign-in leaves the user signed in until the program ends.
  Result<void> Exchange(const Context& context, const Grant& grant);
  Result<void> PasswordLogin(const Context& context, std::string_view email, std::string_view password,
                             std::string_view deviceName);

  Result<PendingSignup> StartSignup(const Context& context, std::string_view email, std::string_view password,
                                    std::string_view name, std::string_view deviceName);
  struct Finished {
    bool SignedIn = false;           // false without an error: the address isn't confirmed yet
    std::optional<Error> SaveError;  // signed in, but not stored
  };
  Result<Finished> FinishSignup(const Context& context, std::string_view signupToken, std::string_view code);
  Result<std::string> ForgotPassword(const Context& context, std::string_view email);  // a development link, or empty

  Result<void> SetName(std::string_view name);  // of the signed-in user, as it is shown and stored
  // Signed out at once, in memory and in the store; then the service is told. The error is the store's.
  Result<void> SignOut(const Context& context);

  auth::Pin Pin() const;
  // Tokens for as long as the pinned sign-in lasts, ErrSignInChanged afterwards.
  std::shared_ptr<api::TokenSource> Pinned(const auth::Pin& pin);

 private:
  struct Flight;
  struct Tokens;
  class PinnedSource;

  explicit Session(Options options);
  bool still(const auth::Pin& pin) const;
  Result<std::string> refresh(const Context& context, std::unique_lock<std::mutex>& lock);
  void fly(const std::shared_ptr<Flight>& flight, std::string refreshToken, uint64_t generation);
  // The stored sign-in, when another copy of the program has renewed it since.
  std::optional<Saved> renewedElsewhere(const std::string& refreshToken) const;
  Result<Finished> signIn(const Tokens& tokens);
  Result<void> signInOrFail(const Tokens& tokens);         // a sign-in that can't be stored is an error too
  Result<void> take(const Tokens& tokens, bool keepUser);  // needs mutex_
  Result<void> persist();
  Result<void> saved(Result<void> stored) const;
  void revoke(const Context& context, const std::string& refreshToken);
  template <class Answer, class Body>
  Result<Answer> call(const Context& context, std::string_view path, const Body& body);

  const std::string base_, storeKey_;
  const std::shared_ptr<Store> store_;
  net::Client& http_;
  const Clock& clock_;
  const files::fs::path turns_;

  std::mutex storing_;  // held while the store is written; taken before mutex_
  mutable std::mutex mutex_;
  Signal landed_;  // a flight has ended
  std::optional<Saved> saved_;
  std::string access_;
  Time accessEnd_;
  std::shared_ptr<Flight> flight_;
  uint64_t generation_ = 0;  // raised by every sign-in and sign-out, not by a refresh

  Context life_;
  TaskGroup tasks_;
};

}  // namespace quillon::auth
