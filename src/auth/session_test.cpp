/*
 * Runs Session against a service started for each test, with a clock moved by hand and a keychain
 * held in memory. The fixture signs in before each test body, so a test begins with an access
 * token and a stored refresh token. Moving the clock on makes the next Token() renew through
 * /v1/auth/token; prescribed answers decide how that goes, and request counts and stored() show
 * what came of it. Delayed answers leave time for a sign-out, a new sign-in or an impatient caller
 * in the middle of a request.
 */
#include "auth/session.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "auth/store_for_tests.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "service/service.h"
#include "tasks/refusal.h"

namespace quillon::auth {
namespace {

using standins::Reply;
using standins::Service;

class SessionTest : public testing::Test {
 protected:
  SessionTest() { EXPECT_TRUE(session->PasswordLogin(context, Service::Email, Service::Password, "desk")); }
  std::shared_ptr<Session> open() {
    // The added slash must not end up in the store's key: stored() looks the sign-in up without
    // it.
    return Session::Open({.Base = service->Address() + "/", .Store = store, .Clock = &clock}).Session;
  }
  int refreshes() { return service->HTTP().count("/v1/auth/token"); }
  std::string stored() {
    // A failed load and a missing entry both give the empty string.
    const auto saved = store->Load(service->Address());
    return saved && *saved ? (*saved)->RefreshToken : "";
  }
  std::string outcome(const Result<std::string>& token) { return token ? "token" : token.error().text(); }

  // The order matters: open() uses the service, the clock and the store, so they come before
  // session. They are also destroyed after it, while its destructor may still wait for requests.
  std::unique_ptr<Service> service = *Service::Start({});
  ManualClock clock{Time::now()};
  std::shared_ptr<MemoryKeychain> keychain = std::make_shared<MemoryKeychain>();
  std::shared_ptr<KeyringStore> store = std::make_shared<KeyringStore>(keychain, nullptr);
  const Context context;
  std::shared_ptr<Session> session = open();
};

TEST_F(SessionTest, RefreshesOnceForAnyNumberOfCallers) {
  const std::string first = *session->Token(context);
  EXPECT_EQ(refreshes(), 0);
  // The token lasts 900 seconds. After 869 of them 31 are left and it is still handed out; one
  // second later it is renewed.
  clock.advance(900s - 31s);
  EXPECT_EQ(*session->Token(context), first);
  clock.advance(1s);  // 30 seconds are left
  std::set<std::string> tokens;
  std::mutex mutex;
  {
    TaskGroup callers;
    for (int i = 0; i < 32; ++i)
      callers.run("caller", [&] {
        const auto token = session->Token(context);
        std::lock_guard lock(mutex);
        // An error's text goes into the same set, so a single entry means that all 32 callers got
        // the same result.
        tokens.insert(token ? *token : token.error().text());
      });
  }
  EXPECT_EQ(refreshes(), 1);
  ASSERT_EQ(tokens.size(), 1u);
  EXPECT_NE(*tokens.begin(), first);
  // Who was refused with an older token gets the new one; who was refused with this one makes a refresh.
  EXPECT_EQ(*session->Refresh(context, first), *tokens.begin());
  EXPECT_EQ(refreshes(), 1);
  EXPECT_NE(*session->Refresh(context, *tokens.begin()), *tokens.begin());
  EXPECT_EQ(refreshes(), 2);
  // The rotated token is the stored one: the next run of the program goes on with it.
  EXPECT_TRUE(open()->Token(context));
}

TEST_F(SessionTest, OutlivesEverythingButARefusal) {
  clock.advance(1h);
  const auto next = [&](Reply reply) {
    service->HTTP().prescribe("/v1/auth/token", std::move(reply));
    return outcome(session->Token(context));
  };
  // Each failed renewal leaves the access token expired, so the next call asks the service again.
  // A 500, a dropped connection, an answer without tokens and a web page all keep the sign-in; the
  // 401 below ends it and empties the store.
  EXPECT_EQ(next(Reply::json(R"({"error":"later"})", 500)), "backend error (500): later");
  EXPECT_THAT(next({.Drop = true}), testing::HasSubstr("backend unreachable at " + service->Address()));
  EXPECT_EQ(next(Reply::json("{}")), "sign-in: the backend sent no tokens");
  EXPECT_THAT(next(Reply::html("<p>hotel</p>")), testing::Not("token"));
  EXPECT_TRUE(session->SignedIn());
  EXPECT_EQ(next(Reply::json("{}", 401)), tasks::ErrSignedOut.text());
  EXPECT_FALSE(session->SignedIn());
  EXPECT_EQ(stored(), "");
  EXPECT_TRUE(session->Token(context).error().is(tasks::ErrNotSignedIn));
  EXPECT_TRUE(session->Refresh(context, "x").error().is(tasks::ErrSignedOut));
}

TEST_F(SessionTest, ARefreshGoesOnWithoutTheOneWhoBeganIt) {
  clock.advance(1h);
  service->HTTP().prescribe(
      "/v1/auth/token",
      {.Status = 200,
       .Body = R"({"accessToken":"ql_at_later","refreshToken":"ql_rt_later","expiresIn":0,"session":{"id":"s2"}})",
       .Delay = 1s});
  // This caller gives up after 20 ms of a one-second answer. The next call joins the request that
  // is already running, which is why the count stays at 1.
  EXPECT_TRUE(session->Token(context.withTimeout(20ms)).error().is(ErrDeadline));
  EXPECT_EQ(*session->Token(context), "ql_at_later");
  EXPECT_EQ(refreshes(), 1);
  // The answer needn't repeat the user, but tells the device.
  const Saved info = *session->Info();
  EXPECT_EQ(info.Email, Service::Email);
  EXPECT_EQ(info.SessionID, "s2");
  EXPECT_EQ(info.DeviceName, "");
  EXPECT_EQ(info.RefreshToken, "");
  EXPECT_EQ(stored(), "ql_rt_later");
  // 60 - 29 leaves 31 seconds, just above the 30 at which a token is renewed.
  clock.advance(29s);  // "0 seconds" count as 60
  EXPECT_TRUE(session->Token(context));
  EXPECT_EQ(refreshes(), 1);
}

// Two copies of the program share one stored sign-in, and each renewal uses up the token before it.
TEST_F(SessionTest, GoesOnWithWhatAnotherCopyRenewed) {
  // Both sessions now hold the same refresh token. The first renewal uses it up, so the other one
  // has to pick up its successor from the store.
  const auto other = open();
  clock.advance(1h);
  ASSERT_TRUE(session->Token(context));
  EXPECT_EQ(outcome(other->Token(context)), "token");
  EXPECT_TRUE(other->SignedIn());
  clock.advance(1h);
  EXPECT_EQ(outcome(session->Token(context)), "token");
  EXPECT_NE(stored(), "");
}

TEST_F(SessionTest, DoesNotGoOnAsSomebodyElseWhoSignedInElsewhere) {
  ASSERT_TRUE(
      store->Save(service->Address(), {.RefreshToken = "ql_rt_bia", .UserID = "bia", .Email = "bia@example.com"}));
  // The session's own refresh token is still unused, so it renews with that and leaves the other
  // user's entry alone.
  clock.advance(1h);
  EXPECT_EQ(outcome(session->Token(context)), "token");
  EXPECT_EQ(session->Info()->Email, Service::Email);
}

TEST_F(SessionTest, ASignOutBeatsARefreshOnItsWay) {
  clock.advance(1h);
  service->HTTP().prescribe(
      "/v1/auth/token",
      {.Status = 200, .Body = R"({"accessToken":"ql_at_orphan","refreshToken":"ql_rt_orphan"})", .Delay = 1s});
  std::string waited;
  {
    TaskGroup callers;
    // The loop below waits until the renewal has reached the service, so the sign-out falls within
    // its one-second delay.
    callers.run("caller", [&] { waited = outcome(session->Token(context)); });
    while (refreshes() == 0) std::this_thread::sleep_for(1ms);
    EXPECT_TRUE(session->SignOut(context));
  }
  EXPECT_EQ(waited, tasks::ErrNotSignedIn.text());
  EXPECT_EQ(stored(), "");
  session.reset();  // waits for what is still on its way
  const auto requests = service->HTTP().requests();
  // The tokens that arrive after the sign-out are not kept, but their refresh token is still valid
  // at the service and has to be revoked there. The sign-out's own request carries the earlier
  // token and isn't counted here.
  EXPECT_EQ(std::count_if(requests.begin(), requests.end(),
                          [](const auto& request) {
                            return request.Path == "/v1/auth/logout" &&
                                   request.Body == R"({"refreshToken":"ql_rt_orphan"})";
                          }),
            1);
}

TEST_F(SessionTest, ASignOutCantDeleteTheNextSignIn) {
  service->HTTP().prescribe("/v1/auth/logout", {.Status = 204, .Delay = 200ms});
  const std::string before = stored();
  TaskGroup callers;
  callers.run("sign out", [&] { EXPECT_TRUE(session->SignOut(context)); });
  while (service->HTTP().count("/v1/auth/logout") == 0) std::this_thread::sleep_for(1ms);
  EXPECT_EQ(stored(), "");  // before the service has answered
  // Signs in while the logout request is still waiting for its answer. If the store were cleared
  // only after that answer, this new entry would be lost.
  ASSERT_TRUE(session->PasswordLogin(context, Service::Email, Service::Password, "desk"));
  callers.wait();
  EXPECT_TRUE(session->SignedIn());
  EXPECT_NE(stored(), "");
  EXPECT_NE(stored(), before);
}

TEST_F(SessionTest, ANewSignInTakesItsOwnUser) {
  service->HTTP().prescribe("/v1/auth/login",
                            Reply::json(R"({"accessToken":"a","refreshToken":"r","user":{"id":"someone"}})"));
  ASSERT_TRUE(session->PasswordLogin(context, "x@example.com", "pw", "desk"));
  EXPECT_EQ(session->Info()->UserID, "someone");
  // Unlike a renewal, a sign-in doesn't fill gaps in the answer from the user before: the
  // fixture's e-mail must not show up under the new id.
  EXPECT_EQ(session->Info()->Email, "");
}

TEST_F(SessionTest, APinnedCallNeverRunsUnderAnotherSignIn) {
  const auto pinned = session->Pinned(session->Pin());
  api::Client client({.BaseURL = service->Address(), .Session = pinned});
  EXPECT_TRUE(client.Me(context));
  ASSERT_TRUE(session->SignOut(context));
  EXPECT_FALSE(pinned->SignedIn());
  ASSERT_TRUE(session->PasswordLogin(context, Service::Email, Service::Password, "desk"));
  // The same user is signed in again, yet the pin stays invalid: it holds for one sign-in, not for
  // one user.
  EXPECT_TRUE(client.Me(context).error().is(ErrSignInChanged));
  EXPECT_TRUE(api::Client({.BaseURL = service->Address(), .Session = session}).Me(context));
}

TEST_F(SessionTest, WorksWithoutAPlaceToStoreTheSignIn) {
  keychain->broken = true;
  const auto saved = session->PasswordLogin(context, Service::Email, Service::Password, "desk");
  EXPECT_EQ(
      saved.error().text(),
      "signed in, but the sign-in could not be saved (you'll need to sign in again after a restart): no keyring here");
  // The sign-in lives on in memory although storing it failed. A session opened afresh has only
  // the store to go by, so it starts signed out and reports the load error.
  EXPECT_TRUE(session->Token(context));
  const auto opened = Session::Open({.Base = service->Address(), .Store = store});
  ASSERT_TRUE(opened.LoadError);
  EXPECT_FALSE(opened.Session->SignedIn());
}

TEST_F(SessionTest, KeepsAPasswordInTheAddressToItself) {
  // Puts a user name and password into the address, from which the store's key is made.
  const std::string address = text::replaceAll(service->Address(), "127.0.0.1", "me:s3cret@127.0.0.1");
  const auto other = Session::Open({.Base = address, .Store = store}).Session;
  ASSERT_TRUE(other->PasswordLogin(context, Service::Email, Service::Password, "desk"));
  for (const auto& [name, secret] : keychain->secrets) EXPECT_EQ(name.find("s3cret"), std::string::npos) << name;
}

}  // namespace
}  // namespace quillon::auth
