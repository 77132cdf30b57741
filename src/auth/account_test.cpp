/*
 * Plays the browser's part in signing in, first against a bare Loopback and then against a whole
 * AccountState. The Loopback tests answer from inside the Open callback, which runs while the port
 * already listens and before Run starts to wait. The AccountTest fixture starts a service, points
 * the program at it through the environment, and keeps the secrets in memory. AccountStates made
 * from one fixture share its folder and keychain, so a second one stands for the program after a
 * restart.
 */
#include "auth/account.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "auth/store_for_tests.h"
#include "base/log.h"
#include "base/pattern.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "net/listener.h"
#include "net/other_user_for_tests.h"
#include "service/service.h"
#include "tasks/refusal.h"

namespace quillon::auth {
namespace {

using standins::Reply;
using standins::Service;
using testing::HasSubstr;

TEST(Challenge, IsTheOneOfTheStandardsExample) {
  EXPECT_EQ(Challenge("dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk"), "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM");
}

// A request that fails comes back as status -1 with the error's text as body, so that a test can
// compare a plain number whether or not anybody answered.
net::Response fetch(const std::string& url, const std::string& method = "GET", std::vector<net::Header> headers = {}) {
  const auto response = net::Client::shared().Send(Context().withTimeout(5s),
                                                   {.Method = method, .Url = url, .Headers = std::move(headers)});
  return response ? *response : net::Response{.Status = -1, .Body = response.error().text()};
}

// Seven redirects reach the port while Run is still inside Open. They go out one after the other,
// so their answers can be compared in order, and Run finds its outcome already there when it
// begins to wait.
TEST(Loopback, TakesOnlyTheRedirectItAskedFor) {
  std::vector<std::string> seen;
  std::string page;
  const Loopback loopback{
      .Backend = "https://me@service.example/base/",
      .Mode = "google",
      .DeviceName = "desk (Linux)",
      .Open = [&](const std::string& url) -> Result<void> {
        const Query query = Url::parse(url)->query();
        const std::string redirect(query.get("redirect_uri")), state(query.get("state"));
        // The slash at the end of Backend must not be doubled, and the user name in the address
        // must stay. Run sets redirect_uri first, yet code_challenge leads here: the text of a
        // query doesn't keep the order of setting.
        EXPECT_TRUE(url.starts_with("https://me@service.example/base/auth/desktop?code_challenge=")) << url;
        EXPECT_EQ(query.get("provider"), "google");
        // "google" is neither "login" nor "signup", so Run sends it as the provider and sets no
        // mode.
        EXPECT_FALSE(query.has("mode"));
        EXPECT_EQ(query.get("device_name"), "desk (Linux)");
        // 32 random bytes are 256 bits; at 6 bits a character, without padding, that makes 43
        // characters.
        EXPECT_EQ(state.size(), 43u);
        const auto show = [&](const net::Response& response) { seen.push_back(fmt::format("{}", response.Status)); };
        // Differs from the right state in the last character alone and has the same length, so a
        // check of the length or of the beginning would not be enough.
        std::string other = state;
        other.back() = other.back() == 'A' ? 'B' : 'A';
        show(fetch(redirect + "?code=evil&state=" + other));
        show(fetch(redirect + "?code=evil"));
        show(fetch(redirect + "?code=evil&state=" + state, "POST"));
        show(fetch(text::replaceAll(redirect, "callback", "other") + "?code=evil&state=" + state));
        // A page of the web that gave a name of its own to this computer.
        show(fetch(redirect + "?code=evil&state=" + state, "GET", {{"Host", "evil.example"}}));
        const auto good = fetch(redirect + "?code=good&state=" + state);
        page = good.Body;
        EXPECT_EQ(good.header("Content-Security-Policy"), "default-src 'none'; style-src 'unsafe-inline'");
        show(good);
        // The state is right, so this one gets a page too, but the outcome is already taken: the
        // grant must still hold "good".
        show(fetch(redirect + "?error=late&state=" + state));
        return {};
      }};
  // The page is written in the language that is current when the redirect arrives. English is set
  // again before the first ASSERT, which could leave the test early and hand Portuguese on to the
  // next one.
  i18n::Set("pt-BR");
  const auto grant = loopback.Run(Context());
  i18n::Set("en");
  ASSERT_TRUE(grant) << grant.error().text();
  EXPECT_EQ(grant->Code, "good");
  // In order: a wrong state and none at all give 400, POST 405, another path and a foreign Host
  // 404. The good redirect gives 200, and so does the late error, because a refusal by the service
  // is a normal end for the browser.
  EXPECT_THAT(seen, testing::ElementsAre("400", "400", "405", "404", "404", "200", "200"));
  EXPECT_THAT(page, HasSubstr("<html lang=\"pt-BR\">"));
  EXPECT_THAT(page, HasSubstr("<title>Você entrou · Quillon</title>"));
  EXPECT_EQ(fetch(grant->RedirectURI).Status, -1);  // nothing listens any more
}

// The port is open to every user of the computer.
TEST(Loopback, AnswersProgramsOfItsOwnUserAlone) {
  if (::geteuid() != 0) GTEST_SKIP() << "only root can play another user";
  const auto listener = *net::Listener::open("/callback", [](const Query&) { return net::Page{.Body = "secret"}; });
  const auto url = *Url::parse(listener->address());
  // Both users send the same complete request to the same port, so a difference in the answer can
  // come only from who is asking.
  const auto asks = [&](uid_t user) {
    return net::IsAnswered(user, int(*text::integer(url.port())),
                           "GET /callback HTTP/1.1\r\nHost: " + url.Host + "\r\n\r\n");
  };
  EXPECT_TRUE(asks(::geteuid()));
  EXPECT_FALSE(asks(net::anotherUser));
}

// Browsers believe whoever answers first.
TEST(Loopback, OpensNobodyElsesSignInPage) {
  if (::geteuid() != 0) GTEST_SKIP() << "only root can play another user";
  const net::Stranger stranger(0, true);
  // Open fails with a text of its own: if Run got as far as the browser, the error would be about
  // opening it and not ErrAnotherUser.
  const auto grant = Loopback{
      .Backend = fmt::format("http://localhost:{}", stranger.port()), .Open = [](const std::string&) -> Result<void> {
        return fail("opened");
      }}.Run(Context());
  EXPECT_TRUE(grant.error().is(net::ErrAnotherUser)) << grant.error().text();
}

TEST(Loopback, EndsWithAReason) {
  // The answer decides what the browser does: "fail" makes Open fail, an empty one sends no
  // redirect so that Run waits until a limit ends it, and anything else is put in front of the
  // right state.
  const auto run = [](std::string answer, const Context& context = Context(), Duration timeout = {}) {
    Loopback loopback{.Backend = "http://x", .Timeout = timeout};
    loopback.Open = [&](const std::string& url) -> Result<void> {
      const Query query = Url::parse(url)->query();
      if (answer == "fail") return fail("no browser");
      if (!answer.empty()) fetch(fmt::format("{}?{}&state={}", query.get("redirect_uri"), answer, query.get("state")));
      return {};
    };
    return loopback.Run(context).error().text();
  };
  // A redirect that has both an error and a code counts as refused.
  EXPECT_EQ(run("error=access_denied&code=x"), "sign-in refused: access_denied");
  EXPECT_EQ(run("code="), "sign-in: the backend sent no code");
  EXPECT_EQ(run("fail"), "sign-in: open the browser: no browser");
  // The message names 10 minutes whatever Timeout was; here it was 10 ms.
  EXPECT_EQ(run("", Context(), 10ms), "sign-in timed out: finish signing in within 10 minutes of opening the browser");
  // Timeout is zero here and so means 10 minutes, which leaves the context to end first. Its end
  // is reported as a cancelled sign-in, not as one that timed out.
  EXPECT_EQ(run("", Context().withTimeout(10ms)), ErrSignInCancelled.text());
}

// Members are built in the order of their declaration and before the constructor's body, so the
// service already has an address when the body puts it into the environment.
class AccountTest : public testing::Test {
 protected:
  AccountTest() {
    // Tokens set in the shell that runs the tests would otherwise count as a sign-in of their own.
    for (const char* name : {"QUILLON_API_TOKEN", "QUILLON_DEV_TOKEN"}) environment.set(name, std::nullopt);
    environment.set("QUILLON_API_URL", service->Address());
    // Lines can come from threads that work in the background, hence the lock around the text.
    log::setSink([this](log::Level, std::string_view line) {
      std::lock_guard lock(mutex);
      logged += std::string(line) + "\n";
    });
  }
  // The sink holds a pointer to the fixture, so it has to go before the members it writes to.
  ~AccountTest() override { log::setSink({}); }
  // With no `browser` set, opening it succeeds and nothing follows, which leaves a sign-in waiting
  // for as long as a test needs.
  AccountState::Options options(bool devBuild = false) {
    return {.Path = folder.path() / "account.json",
            .Keychain = keychain,
            .DevBuild = devBuild,
            .OpenBrowser = [this](const std::string& url) -> Result<void> {
              if (browser) browser(url);
              return {};
            },
            .OnSignedIn = [this] { events.push_back("in"); },
            .OnSigningOut = [this] { events.push_back("out"); }};
  }
  std::unique_ptr<Service> service = *Service::Start({});
  standins::Environment environment;
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::shared_ptr<MemoryKeychain> keychain = std::make_shared<MemoryKeychain>();
  std::function<void(const std::string&)> browser;
  std::vector<std::string> events;
  std::mutex mutex;
  std::string logged;
  const Context context;
};

TEST_F(AccountTest, SignsInThroughTheBrowserAndStaysSignedIn) {
  std::thread user;
  browser = [&](const std::string& url) {
    // The callback returns at once and the visit goes on in this thread. It takes copies of the
    // address and the URL, because the reference to the URL ends with the callback.
    user = std::thread([url, address = service->Address()] {
      const std::string page = fetch(url).Body;
      const auto press = [&](const Query& form) {
        return *net::Client::shared().Send(Context(),
                                           {.Method = "POST",
                                            .Url = address + "/auth/desktop",
                                            .Headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                            .Body = form.text()});
      };
      Query form;
      // Finds the name and value of the page's fields, hidden or not, so that the form goes back
      // just as the page gave it.
      static const Pattern field(R"~((?:type="hidden" )?name="([^"]+)" value="([^"]*)")~");
      for (const auto& each : field.findAll(page)) form.set(each[1], each[2]);
      // Only the field "page" is emptied and the rest stays as the page had it, so the 400 is due
      // to that field.
      Query guess = form;
      guess.set("page", "");
      EXPECT_EQ(press(guess).Status, 400) << "only the page itself signs in";
      Query link = Url::parse(url)->query();
      link.set("as", Service::Email);
      EXPECT_EQ(fetch(address + "/auth/desktop?" + link.text()).Status, 200) << "a link alone leads to the page";
      // The client doesn't follow redirects. Fetching the Location by hand is the step that
      // reaches the loopback port and ends the wait in SignIn.
      const auto response = net::Client::shared().Send(Context(), {.Url = std::string(press(form).header("Location"))});
      // The page escapes its heading, so the apostrophe arrives as an entity.
      EXPECT_THAT(response->Body, HasSubstr("You&#39;re signed in"));
    });
  };
  {
    // Lives in a block of its own: the next state must find the account through what was saved,
    // with nothing left over in memory.
    AccountState state(options());
    EXPECT_FALSE(state.GetAccount()->SignedIn);
    EXPECT_TRUE(state.TestAccount(context).error().is(tasks::ErrNotSignedIn));
    const auto account = state.SignIn(context, "login");
    // Joined before the ASSERT, since leaving the test with a thread that can still be joined
    // would end the whole program.
    user.join();
    ASSERT_TRUE(account) << account.error().text();
    EXPECT_EQ(account->Email, Service::Email);
    EXPECT_EQ(account->Source, "session");
    EXPECT_EQ(account->Storage, "keychain");
    EXPECT_EQ(account->DeviceName, DeviceName());
    EXPECT_FALSE(account->SigningIn);
  }
  AccountState again(options());
  EXPECT_EQ(again.TestAccount(context)->User.Email, Service::Email);
  EXPECT_EQ(again.ConfirmAccount(context)->UserID, again.AccountUser());
  EXPECT_EQ(again.ListAccountSessions(context)->size(), 1u);
  // Taken before the sign-out and used after it: a client belongs to the sign-in it was made for
  // and must not go on without it.
  const auto identity = again.CurrentIdentity();
  ASSERT_TRUE(again.SignOut(context));
  EXPECT_TRUE(identity->Client->Me(context).error().is(ErrSignInChanged));
  EXPECT_EQ(again.GetAccount()->Source, "none");
  EXPECT_FALSE(again.ConfirmAccount(context)->SignedIn);
  EXPECT_TRUE(keychain->secrets.empty());
  // One "in" for two states: picking up a saved sign-in doesn't count as signing in.
  EXPECT_EQ(events, (std::vector<std::string>{"in", "out"}));
}

TEST_F(AccountTest, OneBrowserSignInWaitsAtATime) {
  AccountState state(options());
  EXPECT_EQ(state.SignIn(context, "Google").error().text(), "unknown sign-in \"Google\"");
  // A name of 41 letters is refused too, although it is all in lower case.
  EXPECT_FALSE(state.SignIn(context, std::string(41, 'a')));
  // Written by the task and read after tasks.wait(), so it needs no lock.
  std::string first;
  TaskGroup tasks;
  tasks.run("sign in", [&] { first = state.SignIn(context, "login").error().text(); });
  while (!state.GetAccount()->SigningIn) std::this_thread::sleep_for(1ms);
  i18n::Set("pt-BR");
  EXPECT_EQ(state.SignIn(context, "login").error().text(), "já há um login esperando o navegador");
  i18n::Set("en");
  // Ends the first sign-in, the one that waits; the second was turned away and never took its
  // place.
  state.CancelSignIn();
  tasks.wait();
  EXPECT_EQ(first, "sign-in cancelled");
  // With nothing waiting this must have no effect, not even on the sign-in that comes next, which
  // has to get as far as the token call.
  state.CancelSignIn();

  // The same when the browser is done, but the service doesn't answer.
  service->HTTP().prescribe("/v1/auth/token", {.Hang = true});
  // Answers at once with the right state, so SignIn leaves the wait for the browser and hangs in
  // the exchange of the code.
  browser = [&](const std::string& url) {
    const Query query = Url::parse(url)->query();
    fetch(fmt::format("{}?code=x&state={}", query.get("redirect_uri"), query.get("state")));
  };
  tasks.run("sign in", [&] { first = state.SignIn(context, "login").error().text(); });
  while (service->HTTP().count("/v1/auth/token") == 0) std::this_thread::sleep_for(1ms);
  // Called once the service has counted the request, which makes sure that the exchange is what
  // gets cancelled.
  state.CancelSignIn();
  tasks.wait();
  EXPECT_EQ(first, "sign-in cancelled");
}

TEST_F(AccountTest, SignsUpWithACodeOrALink) {
  AccountState state(options());
  // Blanks around the name and the address are dropped, while the case of the letters stays.
  const auto old = state.SignUpWithEmail(context, " Rui ", " Rui@Example.com ", "0123456789");
  ASSERT_TRUE(old) << old.error().text();
  EXPECT_EQ(old->Email, "Rui@Example.com");
  ASSERT_TRUE(state.SignUpWithEmail(context, "Rui", "rui@example.com", "0123456789"));
  // An empty code asks whether the link in the e-mail was opened. "Not yet" is an answer that
  // isn't signed in, not an error.
  EXPECT_FALSE(state.FinishSignUp(context, "")->SignedIn);  // nobody looked at the e-mail yet
  // A wrong code doesn't end the sign-up: the right one still works on the next line.
  EXPECT_EQ(state.FinishSignUp(context, "wrong").error().text(), "backend error (400): wrong code");
  const auto done = state.FinishSignUp(context, old->DevCode);  // the first e-mail's code still works
  ASSERT_TRUE(done) << done.error().text();
  EXPECT_EQ(done->Account.Name, "Rui");
  EXPECT_THAT(state.FinishSignUp(context, "").error().text(), HasSubstr("this sign-up has expired"));

  const auto link = state.SignUpWithEmail(context, "Eva", "eva@example.com", "0123456789");
  // Opening the link confirms the address, after which the empty code is enough to finish.
  EXPECT_EQ(fetch(link->DevLink).Status, 200);
  EXPECT_EQ(state.FinishSignUp(context, "")->Account.Email, "eva@example.com");

  // Who asks too often, or whose sign-up is over.
  ASSERT_TRUE(state.SignUpWithEmail(context, "Lia", "lia@example.com", "0123456789"));
  // Four wrong codes leave the sign-up alive; the fifth ends it with a reason of its own, and from
  // the sixth on it is gone.
  for (int i = 0; i < 4; ++i) EXPECT_FALSE(state.FinishSignUp(context, "wrong"));
  EXPECT_THAT(state.FinishSignUp(context, "wrong").error().text(), HasSubstr("too many wrong codes"));
  EXPECT_THAT(state.FinishSignUp(context, "wrong").error().text(), HasSubstr("this sign-up has expired"));
}

TEST_F(AccountTest, ManagesTheAccount) {
  AccountState state(options());
  ASSERT_TRUE(state.SignInWithPassword(context, fmt::format(" {} ", Service::Email), Service::Password));
  EXPECT_EQ(state.SetAccountName(context, " Ana Lima ")->User.Name, "Ana Lima");
  EXPECT_EQ(state.GetAccount()->Name, "Ana Lima");
  EXPECT_EQ(state.DeleteAccount(context, "wrong").error().text(), "backend error (400): wrong password");
  // A refused deletion must leave the user signed in.
  EXPECT_TRUE(state.GetAccount()->SignedIn);
  const auto deleted = state.DeleteAccount(context, Service::Password);
  ASSERT_TRUE(deleted) << deleted.error().text();
  EXPECT_FALSE(deleted->SignedIn);
  EXPECT_TRUE(state.GetAccountDetails(context).error().is(tasks::ErrNotSignedIn));
}

TEST_F(AccountTest, OnlyADevelopmentBuildChoosesTheService) {
  const AccountInput input{service->Address(), std::string(Service::Key)};
  {
    AccountState release(options());
    EXPECT_EQ(release.SaveAccount(input).error().text(), "the backend can only be changed in a development build");
    // The refusal has to come before anything is written.
    EXPECT_FALSE(files::exists(folder.path() / "account.json"));
  }
  // From here on the address comes from the saved settings, not from the environment.
  environment.set("QUILLON_API_URL", std::nullopt);
  AccountState state(options(true));
  const auto account = state.SaveAccount(input);
  ASSERT_TRUE(account) << account.error().text();
  EXPECT_EQ(account->Source, "dev_key");
  // Twelve characters of the key are shown. A token as short as "short" further down shows only
  // four of its five.
  EXPECT_EQ(account->KeyPrefix, "ql_live_Loca…");
  EXPECT_EQ(state.AccountUser(), "token");
  EXPECT_TRUE(state.TestAccount(context));
  EXPECT_EQ(state.SaveAccount({service->Address(), "", true})->Source, "none");
  // The saved settings hold no key by now, so this prefix can come only from the environment.
  environment.set("QUILLON_API_TOKEN", "short");
  EXPECT_EQ(state.GetAccount()->KeyPrefix, "shor…");
  // Well-formed JSON, but a list where the settings are an object.
  ASSERT_TRUE(files::writeAtomic(folder.path() / "account.json", "[]"));
  EXPECT_THAT(state.GetAccount().error().text(), HasSubstr("read account settings: read "));
  EXPECT_FALSE(AccountState(options(true)).Client()->Credentials().Token.empty());  // starts all the same
}

// Whatever goes wrong, no token, key or password reaches an error, the log or a readable file.
TEST_F(AccountTest, KeepsSecretsToItself) {
  std::string shown;
  const auto note = [&](const auto& result) {
    if (!result) shown += result.error().text() + "\n";
  };
  const std::string password = "correct horse battery";
  AccountState state(options());
  // Queues three bad replies for each path: an answer that isn't the expected JSON, a dropped
  // connection and a 500.
  for (const char* path :
       {"/v1/auth/login", "/v1/auth/signup", "/v1/auth/token", "/v1/account/password", "/v1/auth/password/forgot"})
    for (const Reply& reply : {Reply::json("nonsense"), Reply{.Drop = true}, Reply::json("{\"error\":\"no\"}", 500)})
      service->HTTP().prescribe(path, reply);
  // One round more than there are bad replies, so that they are used up and the sign-in after the
  // loop meets the service's own answers.
  for (int i = 0; i < 4; ++i) {
    note(state.SignInWithPassword(context, "a@example.com", password));
    note(state.SignUpWithEmail(context, "A", "a@example.com", password));
    note(state.SendPasswordReset(context, "a@example.com"));
  }
  ASSERT_TRUE(state.SignInWithPassword(context, Service::Email, Service::Password));
  const Saved saved = *json::read<Saved>(keychain->secrets.begin()->second);
  // Forces a refresh within the next calls, so that the bad replies queued for the token path are
  // met as well.
  service->ExpireAccessTokens();
  for (int i = 0; i < 4; ++i) note(state.ChangePassword(context, password, password));
  // Makes the sign-out fail at the keychain, whose error could carry what was stored there.
  keychain->broken = true;
  note(state.SignOut(context));
  // Without enough error text the search below would find nothing and prove nothing.
  EXPECT_GT(shown.size(), 300u);
  for (const std::string& secret :
       {password, saved.RefreshToken, std::string("ql_at_"), std::string("ql_rt_"), std::string(Service::Password)})
    EXPECT_EQ((shown + logged).find(secret), std::string::npos) << secret << "\n" << shown << logged;
}

}  // namespace
}  // namespace quillon::auth
