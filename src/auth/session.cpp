/*
 * Holds one sign-in: the refresh token and the user are saved in the store, the access token stays
 * in memory. Signing in, refreshing and signing out change the state under mutex_ and then write
 * it with persist, so that neither the network nor the store is used while mutex_ is held. Callers
 * who need a new access token share one Flight. generation_ goes up at each sign-in and sign-out,
 * which is how a slow refresh or a pinned source notices that its sign-in is over. Where both
 * locks are needed, storing_ is taken before mutex_.
 */
#include "auth/session.h"

#include "api/address.h"
#include "base/log.h"
#include "base/shared_file.h"
#include "base/text.h"
#include "net/status.h"
#include "tasks/refusal.h"

namespace quillon::auth {
namespace {

constexpr size_t bodyLimit = 1 << 20;
// The logout has less time because a user who signs out waits for it.
constexpr Duration callLimit = 30s, logoutLimit = 10s;
constexpr Duration margin = 30s;  // an access token is renewed this long before its end

using Texts = std::map<std::string, std::string>;

// Stands for an answer that nobody reads: `call` returns it without parsing the body.
struct Nothing {
  static void fields(auto&, auto&&) {}
};
// StartSignup leaves Sandbox as it is, so it goes out as false.
struct SignupBody {
  std::string DeviceName, Email, Name, Password;
  bool Sandbox = false;
  static void fields(auto& self, auto&& field) {
    field("deviceName", self.DeviceName);
    field("email", self.Email);
    field("name", self.Name);
    field("password", self.Password);
    field("sandbox", self.Sandbox);
  }
};
struct SignupAnswer {
  std::string Token;
  int64_t ExpiresIn = 0;
  std::string DevLink, DevCode;
  static void fields(auto& self, auto&& field) {
    field("signupToken", self.Token);
    field("expiresIn", self.ExpiresIn);
    field("devLink", self.DevLink);
    field("devCode", self.DevCode);
  }
};
struct ForgotAnswer {
  std::string DevLink;
  static void fields(auto& self, auto&& field) { field("devLink", self.DevLink); }
};

}  // namespace

// What every call that signs in answers.
struct Session::Tokens {
  struct Device {
    std::string ID, DeviceName;
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("deviceName", self.DeviceName);
    }
  };
  struct Person {
    std::string ID, Email, Name;
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("email", self.Email);
      field("name", self.Name);
    }
  };
  // Both may be empty. FinishSignup takes an empty Access for a sign-up that isn't confirmed yet;
  // everywhere else `take` refuses it.
  std::string Access, Refresh;
  int64_t ExpiresIn = 0;
  Device Session;
  Person User;
  static void fields(auto& self, auto&& field) {
    field("accessToken", self.Access);
    field("refreshToken", self.Refresh);
    field("expiresIn", self.ExpiresIn);
    field("session", self.Session);
    field("user", self.User);
  }
};

namespace {

// Waits until no other program holds the file. Whatever goes wrong, the renewal goes on without.
Descriptor takeTurn(const Context& context, const files::fs::path& path) {
  // No path means no turns to take: the empty Descriptor holds nothing.
  if (path.empty()) return {};
  // Waits 35 seconds, 5 more than a single call may last, so that another program in the middle of
  // its refresh can finish and store the result.
  return files::hold(context.withTimeout(callLimit + 5s), path).value_or(Descriptor());
}

}  // namespace

// One refresh that any number of callers wait for. Guarded by the session's mutex.
struct Session::Flight {
  // Callers keep a shared pointer to the flight, so they can read its end even after flight_ was
  // cleared or replaced.
  bool done = false;
  std::string token;
  std::optional<Error> error;
};

// base_ has to be initialised before storeKey_, which is made from it. Its trailing slashes go
// because the paths of the calls begin with one.
Session::Session(Options options)
    : base_(text::trimRightOf(options.Base, "/")),
      storeKey_(api::ShownAddress(base_)),
      store_(std::move(options.Store)),
      http_(options.HTTP ? *options.HTTP : net::Client::shared()),
      clock_(options.Clock ? *options.Clock : Clock::system()),
      turns_(std::move(options.Turns)) {}

Session::Opened Session::Open(Options options) {
  // Owned by a shared_ptr from the start, which shared_from_this in Pinned relies on.
  Opened opened{std::shared_ptr<Session>(new Session(std::move(options))), std::nullopt};
  Session& session = *opened.Session;
  auto stored = session.store_->Load(session.storeKey_);
  if (stored)
    session.saved_ = std::move(*stored);
  else
    opened.LoadError = stored.error();
  // A store that can't be read gives a session that is signed out but usable, with the error next
  // to it.
  return opened;
}

void Session::Settle() { tasks_.waitFor(3s); }

Session::~Session() {
  // Gives a running refresh up to 3 seconds to store its new token. What is left is then cancelled
  // and waited for, because the tasks use this object.
  Settle();
  life_.cancel();
  tasks_.wait();
}

bool Session::SignedIn() const {
  std::lock_guard lock(mutex_);
  return saved_.has_value();
}

std::optional<Saved> Session::Info() const {
  std::lock_guard lock(mutex_);
  std::optional<Saved> info = saved_;
  // The refresh token doesn't leave the session by this way.
  if (info) info->RefreshToken.clear();
  return info;
}

// ---- tokens -------------------------------------------------------------------------------------------------------

Result<std::string> Session::Token(const Context& context) {
  std::unique_lock lock(mutex_);
  if (!saved_) return fail(tasks::ErrNotSignedIn);
  // With the margin, a token that ends at 12:00:00 is handed out until 11:59:30 and renewed after
  // that.
  if (!access_.empty() && clock_.now() < accessEnd_ - margin) return access_;
  return refresh(context, lock);
}

// `old` is the access token that the caller wants replaced. No margin counts here: any other token
// that hasn't ended yet will do.
Result<std::string> Session::Refresh(const Context& context, std::string_view old) {
  std::unique_lock lock(mutex_);
  if (!saved_) return fail(tasks::ErrSignedOut);
  // Somebody else has refreshed it already.
  if (!access_.empty() && access_ != old && clock_.now() < accessEnd_) return access_;
  return refresh(context, lock);
}

// The refresh runs on a thread of its own, so that it goes on when the caller who began it gives up.
Result<std::string> Session::refresh(const Context& context, std::unique_lock<std::mutex>& lock) {
  // Whoever finds a flight under way joins it, so the same refresh token isn't sent twice by this
  // session.
  if (!flight_) {
    const auto started = std::make_shared<Flight>();
    // The token and the generation are copied while the lock is held, so they belong together
    // whatever happens before the thread gets going.
    tasks_.run("token refresh", [this, flight = started, token = saved_->RefreshToken, generation = generation_] {
      Finally land([&] {  // whatever happens, nobody waits for ever
        std::lock_guard lock(mutex_);
        // A sign-in or sign-out may have cleared flight_ in the meantime, and another flight may
        // have begun: that one must stay.
        if (flight_ == flight) flight_.reset();
        if (!flight->done) flight->error = errorf("the token refresh failed");
        flight->done = true;
        landed_.notify();
      });
      fly(flight, token, generation);
    });
    // The lock is still held, so the new thread can't look at flight_ before it is set.
    flight_ = started;
  }
  // A copy of its own, because flight_ can change while the wait releases the lock.
  const std::shared_ptr<Flight> flight = flight_;
  TRY(context.wait(lock, landed_, [&] { return flight->done; }));
  if (flight->error) return fail(*flight->error);
  return flight->token;
}

// A stored refresh token that differs from ours shows that another copy of the program has
// refreshed. If the store fails or is empty, the caller goes on with the token it has.
std::optional<Saved> Session::renewedElsewhere(const std::string& refreshToken) const {
  auto stored = store_->Load(storeKey_);
  if (!stored || !*stored || (*stored)->RefreshToken == refreshToken) return std::nullopt;
  return std::move(*stored);
}

void Session::fly(const std::shared_ptr<Flight>& flight, std::string refreshToken, uint64_t generation) {
  // Held until the end of the function, and so past the store: the next program to get its turn
  // finds the new token there.
  const Descriptor turn = takeTurn(life_, turns_);
  // Looked up after the turn was taken, since the program before us may just have spent the token
  // we hold.
  if (auto renewed = renewedElsewhere(refreshToken)) {
    std::lock_guard lock(mutex_);
    // The other copy may have signed somebody else in: this one stays with its own user.
    if (generation == generation_ && saved_ && renewed->UserID == saved_->UserID) {
      refreshToken = renewed->RefreshToken;
      saved_ = std::move(*renewed);
    }
  }
  const auto answer =
      call<Tokens>(life_, "/v1/auth/token", Texts{{"grantType", "refresh_token"}, {"refreshToken", refreshToken}});
  bool store = false;
  std::string token, orphan;
  std::optional<Error> error;
  {
    std::lock_guard lock(mutex_);
    if (generation != generation_) {  // signed out, or in anew
      error = tasks::ErrNotSignedIn;
      // The service has issued a refresh token for a sign-in that is over here. It is kept aside
      // and revoked at the end.
      if (answer) orphan = answer->Refresh;
    } else if (answer) {
      const auto taken = take(*answer, true);
      if (!taken) error = taken.error();
      store = bool(taken);
      token = answer->Access;
    } else {
      const auto* refusal = answer.error().as<tasks::Error>();
      // With 400 or 401 the service refuses the refresh token itself, so the sign-in ends and its
      // stored copy goes too. After anything else, such as a 500 or a lost connection, it is kept
      // for another try.
      if (refusal && (refusal->Status == 400 || refusal->Status == 401)) {
        saved_.reset();
        access_.clear();
        error = tasks::ErrSignedOut;
        store = true;
      } else {
        error = answer.error();
      }
    }
  }
  if (store) {
    const auto stored = saved(persist());
    // A refusal keeps its own error even when the store fails. After a good refresh the failed
    // store is what the waiters hear, while the new tokens stay in memory for the next call.
    if (!error && !stored) error = stored.error();
  }
  {
    std::lock_guard lock(mutex_);
    // Set together under the lock, so a waiter who sees `done` also sees the token or the error.
    flight->token = std::move(token);
    flight->error = std::move(error);
    flight->done = true;
    if (flight_ == flight) flight_.reset();
  }
  landed_.notify();
  // Comes after the waiters were woken, so they don't wait for the logout.
  if (!orphan.empty()) revoke(life_, orphan);
}

// Call it with mutex_ held. It changes nothing when a token is missing.
Result<void> Session::take(const Tokens& tokens, bool keepUser) {
  if (tokens.Access.empty() || tokens.Refresh.empty()) return fail("sign-in: the backend sent no tokens");
  Saved saved{tokens.Refresh,   tokens.User.ID,    tokens.User.Email,
              tokens.User.Name, tokens.Session.ID, tokens.Session.DeviceName};
  if (keepUser && tokens.User.Email.empty() && saved_) {  // the answer to a refresh need not repeat the user
    saved.UserID = saved_->UserID;
    saved.Email = saved_->Email;
    saved.Name = saved_->Name;
  }
  saved_ = std::move(saved);
  access_ = tokens.Access;
  // The lifetime is kept between a minute and ten years: an answer of 0 counts as 60 seconds, and
  // a huge number can't overflow the time.
  accessEnd_ = clock_.now() + std::chrono::seconds(std::clamp<int64_t>(tokens.ExpiresIn, 60, 10LL * 365 * 86400));
  return {};
}

// Writes what is held now: whoever comes last writes the latest, so that a slow store can never bring back an older
// sign-in, or delete a newer one.
Result<void> Session::persist() {
  // Taken before the state is read, so the writes happen in the same order as the reads.
  std::lock_guard storing(storing_);
  std::optional<Saved> now;
  {
    std::lock_guard lock(mutex_);
    now = saved_;
  }
  return now ? store_->Save(storeKey_, *now) : store_->Delete(storeKey_);
}

Result<void> Session::saved(Result<void> stored) const {
  if (stored) return stored;
  return fail("signed in, but the sign-in could not be saved (you'll need to sign in again after a restart): {}",
              stored.error());
}

// ---- signing in and out -------------------------------------------------------------------------------------------

Result<Session::Finished> Session::signIn(const Tokens& tokens) {
  {
    std::lock_guard lock(mutex_);
    // A refresh still under way sees the new number and leaves this sign-in alone.
    ++generation_;
    flight_.reset();  // its callers still get its own end
    TRY(take(tokens, false));
  }
  Finished finished{.SignedIn = true, .SaveError = std::nullopt};
  // The user is signed in even if saving fails, so the failure goes next to the success instead of
  // replacing it.
  if (const auto stored = saved(persist()); !stored) finished.SaveError = stored.error();
  return finished;
}

// For callers that return nothing but an error. One from saving leaves the session signed in all
// the same.
Result<void> Session::signInOrFail(const Tokens& tokens) {
  const Finished finished = TRY(signIn(tokens));
  if (finished.SaveError) return fail(*finished.SaveError);
  return {};
}

// The service compares the verifier with the challenge that the browser carried, so the code alone
// is of no use to whoever else sees it.
Result<void> Session::Exchange(const Context& context, const Grant& grant) {
  const Texts body{{"grantType", "authorization_code"},
                   {"code", grant.Code},
                   {"codeVerifier", grant.Verifier},
                   {"redirectUri", grant.RedirectURI}};
  return signInOrFail(TRY(call<Tokens>(context, "/v1/auth/token", body)));
}

Result<void> Session::PasswordLogin(const Context& context, std::string_view email, std::string_view password,
                                    std::string_view deviceName) {
  const Texts body{
      {"email", std::string(email)}, {"password", std::string(password)}, {"deviceName", std::string(deviceName)}};
  return signInOrFail(TRY(call<Tokens>(context, "/v1/auth/login", body)));
}

Result<PendingSignup> Session::StartSignup(const Context& context, std::string_view email, std::string_view password,
                                           std::string_view name, std::string_view deviceName) {
  const SignupBody body{std::string(deviceName), std::string(email), std::string(name), std::string(password)};
  auto answer = TRY(call<SignupAnswer>(context, "/v1/auth/signup", body));
  if (answer.Token.empty()) return fail("sign-up: the backend is too old for signing up in the app");
  // A negative lifetime counts as 0, which makes the sign-up end at once.
  const auto lasts = std::chrono::seconds(std::clamp<int64_t>(answer.ExpiresIn, 0, 10LL * 365 * 86400));
  return PendingSignup{std::move(answer.Token), clock_.now() + lasts, std::move(answer.DevLink),
                       std::move(answer.DevCode)};
}

Result<Session::Finished> Session::FinishSignup(const Context& context, std::string_view signupToken,
                                                std::string_view code) {
  const Texts body{{"signupToken", std::string(signupToken)}, {"code", std::string(code)}};
  const auto tokens = TRY(call<Tokens>(context, "/v1/auth/signup/exchange", body));
  // No access token, which is also what a 204 gives, means that the address isn't confirmed yet:
  // not signed in, and no error.
  if (tokens.Access.empty()) return Finished();
  return signIn(tokens);
}

Result<std::string> Session::ForgotPassword(const Context& context, std::string_view email) {
  return TRY(call<ForgotAnswer>(context, "/v1/auth/password/forgot", Texts{{"email", std::string(email)}})).DevLink;
}

// Changes the copy held here and in the store and doesn't ask the service. Without a sign-in it
// does nothing and succeeds.
Result<void> Session::SetName(std::string_view name) {
  {
    std::lock_guard lock(mutex_);
    if (!saved_) return {};
    saved_->Name = name;
  }
  return persist();
}

// Forgets the sign-in here first and tells the service last, so it also works without a
// connection. The result speaks of the stored copy alone; a failed logout call is ignored.
Result<void> Session::SignOut(const Context& context) {
  std::string refreshToken;
  {
    std::lock_guard lock(mutex_);
    if (saved_) refreshToken = saved_->RefreshToken;
    saved_.reset();
    access_.clear();
    ++generation_;
    // Callers who wait for this flight keep their pointer to it and get ErrNotSignedIn when it
    // ends.
    flight_.reset();
  }
  Result<void> deleted = persist();
  if (!refreshToken.empty()) revoke(context, refreshToken);
  return deleted;
}

void Session::revoke(const Context& context, const std::string& refreshToken) {
  (void)call<Nothing>(context.withTimeout(logoutLimit), "/v1/auth/logout", Texts{{"refreshToken", refreshToken}});
}

// One sign-in call: without a bearer, with a time limit, and with no answer where the service has none.
template <class Answer, class Body>
Result<Answer> Session::call(const Context& context, std::string_view path, const Body& body) {
  const net::Request request{.Method = "POST",
                             .Url = base_ + std::string(path),
                             .Headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}},
                             .Body = json::write(body),
                             .BodyLimit = bodyLimit,
                             .Once = true};  // a refresh token that is used twice ends the session
  const auto response = http_.Send(context.withTimeout(callLimit), request);
  if (!response) return fail(api::Unreachable(base_, response.error()));
  if (response->BodyError) return fail(*response->BodyError);
  if (response->Status < 200 || response->Status > 299) {
    // A refusal keeps its status, which `fly` needs to tell a dead refresh token from a passing
    // failure. The message is the service's own or else the standard text of the status.
    tasks::Error refusal{.Status = response->Status, .Message = {}, .Code = {}, .Body = {}};
    if (auto answer = json::read<tasks::ErrorResponse>(response->Body)) refusal.Message = std::move(answer->Error);
    if (refusal.Message.empty()) refusal.Message = net::StatusText(response->Status);
    return fail(Error::of(std::move(refusal)));
  }
  if (response->Status == 204 || std::is_same_v<Answer, Nothing>) return Answer();
  return json::read<Answer>(response->Body);
}

// ---- pins ---------------------------------------------------------------------------------------------------------

auth::Pin Session::Pin() const {
  std::lock_guard lock(mutex_);
  return {generation_, saved_ ? saved_->UserID : "", saved_.has_value()};
}

bool Session::still(const auth::Pin& pin) const {
  std::lock_guard lock(mutex_);
  // The number alone isn't enough: a refused refresh ends the sign-in without raising it.
  return generation_ == pin.Generation && saved_;
}

// Hands out tokens for as long as the sign-in it was made for lasts, and shares the session, which
// therefore outlives it.
class Session::PinnedSource final : public api::TokenSource {
 public:
  PinnedSource(std::shared_ptr<Session> session, auth::Pin pin) : session_(std::move(session)), pin_(std::move(pin)) {}
  std::optional<std::string> BaseURL() const override { return session_->BaseURL(); }
  bool SignedIn() const override { return session_->still(pin_); }
  Result<std::string> Token(const Context& context) override {
    return whileCurrent([&] { return session_->Token(context); });
  }
  Result<std::string> Refresh(const Context& context, std::string_view old) override {
    return whileCurrent([&] { return session_->Refresh(context, old); });
  }

 private:
  Result<std::string> whileCurrent(const std::function<Result<std::string>()>& ask) const {
    if (!session_->still(pin_)) return fail(ErrSignInChanged);
    auto token = ask();
    // Asked again because a refresh can take long: the token may by now belong to whoever signed
    // in meanwhile.
    if (!session_->still(pin_)) return fail(ErrSignInChanged);
    return token;
  }
  const std::shared_ptr<Session> session_;
  const auth::Pin pin_;
};

std::shared_ptr<api::TokenSource> Session::Pinned(const auth::Pin& pin) {
  return std::make_shared<PinnedSource>(shared_from_this(), pin);
}

}  // namespace quillon::auth
