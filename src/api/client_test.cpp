#include "api/client.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/task.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "service/service.h"
#include "tasks/refusal.h"

namespace quillon::api {
namespace {

using standins::Reply;
using standins::Service;
using testing::HasSubstr;

// Tokens that the test hands out itself.
class Tokens : public TokenSource {
 public:
  Result<std::string> Refresh(const Context&, std::string_view old) override {
    refused.emplace_back(old);
    return fresh;
  }
  bool SignedIn() const override { return true; }
  Result<std::string> Token(const Context&) override { return "stale"; }
  std::optional<std::string> BaseURL() const override { return base; }
  Result<std::string> fresh = std::string(Service::Key);
  std::vector<std::string> refused;
  std::optional<std::string> base;
};

class ClientTest : public testing::Test {
 protected:
  ClientTest() { client.SetCredentials(service->Address(), std::string(Service::Key)); }
  ~ClientTest() override { i18n::Set("en"); }
  std::unique_ptr<Service> service = *Service::Start({});
  Client client{{}};
  const Context context;
  std::string asked(std::string_view header) { return std::string(service->HTTP().requests().back().header(header)); }
};

TEST_F(ClientTest, SendsTheFrameOfEveryCall) {
  ASSERT_TRUE(client.Me(context));
  EXPECT_EQ(asked("Accept"), "application/json");
  EXPECT_EQ(asked("Accept-Language"), "en");
  EXPECT_EQ(asked("Authorization"), "Bearer " + std::string(Service::Key));
  EXPECT_EQ(asked("Content-Type"), "");
  ASSERT_TRUE(client.RevokeOtherSessions(context));  // a POST without a body
  EXPECT_EQ(asked("Content-Type"), "");
  i18n::Set("pt-BR");
  ASSERT_TRUE(client.ScoreJob(context, {}, {}));
  EXPECT_EQ(asked("Accept-Language"), "pt-BR");
  EXPECT_EQ(asked("Content-Type"), "application/json");
  EXPECT_THAT(service->HTTP().requests().back().Body, HasSubstr(R"("language":"pt-BR")"));
  ASSERT_TRUE(client.ScoreJobWith(context, {.Language = "en"}));
  EXPECT_THAT(service->HTTP().requests().back().Body, HasSubstr(R"("language":"en")"));
  i18n::Set("en");
  ASSERT_TRUE(client.ReviewProfile(context, {}));
  EXPECT_THAT(service->HTTP().requests().back().Body, testing::Not(HasSubstr(R"("language":"")")));
  ASSERT_TRUE(client.SearchBoards(context, "a b&c"));
  EXPECT_EQ(service->HTTP().requests().back().Target, "/v1/boards/search?q=a+b%26c");
}

TEST_F(ClientTest, RefreshesOnceAndRepeatsOnce) {
  const auto tokens = std::make_shared<Tokens>();
  tokens->base = service->Address() + "/";
  client.SetAccount(service->Address(), "", tokens);
  const auto me = client.Me(context);
  ASSERT_TRUE(me) << me.error().text();
  EXPECT_EQ(tokens->refused, std::vector<std::string>{"stale"});
  EXPECT_EQ(service->HTTP().count("/v1/me"), 2);

  tokens->fresh = "also stale";
  const auto refused = client.Me(context);
  ASSERT_FALSE(refused);
  EXPECT_EQ(refused.error().as<tasks::Error>()->Status, 401);
  EXPECT_EQ(service->HTTP().count("/v1/me"), 4);

  tokens->fresh = fail(tasks::ErrSignedOut);
  EXPECT_TRUE(client.Me(context).error().is(tasks::ErrSignedOut));

  // A fixed key is sent alone, and its refusal is final.
  client.SetAccount(service->Address(), "bad", tokens);
  EXPECT_EQ(client.Me(context).error().as<tasks::Error>()->Status, 401);
  EXPECT_EQ(tokens->refused.size(), 3u);
}

TEST_F(ClientTest, NeverSendsASignInElsewhere) {
  const auto tokens = std::make_shared<Tokens>();
  tokens->base = "https://me:s3cret@other.example";
  client.SetAccount(service->Address(), "", tokens);
  EXPECT_EQ(client.Me(context).error().text(),
            "the sign-in is for https://me:***@other.example, not " + service->Address() + ": sign in again");
  EXPECT_TRUE(service->HTTP().requests().empty());
  client.SetCredentials(service->Address(), std::string(Service::Key));
  service->HTTP().prescribe("/v1/me", Reply::redirect("/elsewhere", 307));
  EXPECT_EQ(client.Me(context).error().as<tasks::Error>()->Status, 307);
  EXPECT_EQ(service->HTTP().count("/elsewhere"), 0);
}

TEST_F(ClientTest, ReadsEveryRefusal) {
  const struct {
    Reply reply;
    std::string text, code;
  } cases[] = {
      {Reply::json(R"({"error":"slow down","code":"busy"})", 429), "backend error (429): slow down", "busy"},
      {Reply::json("  plain words \n", 500), "backend error (500): plain words", ""},
      {Reply::json("", 503), "backend error (503): Service Unavailable", ""},
      {Reply::json(R"({"error":""})", 400), R"(backend error (400): {"error":""})", ""},
  };
  for (const auto& test : cases) {
    service->HTTP().prescribe("/v1/tasks/score_job", test.reply);
    const auto refused = client.ScoreJob(context, {}, {});
    ASSERT_FALSE(refused);
    EXPECT_EQ(refused.error().text(), test.text);
    EXPECT_EQ(refused.error().as<tasks::Error>()->Code, test.code);
  }
}

TEST_F(ClientTest, LivesWithNonsenseSilenceAndCuts) {
  const auto failure = [&](Reply reply, const Context& context) {
    service->HTTP().prescribe("/v1/me", std::move(reply));
    const auto me = client.Me(context);
    return me ? "no failure" : me.error().text();
  };
  EXPECT_THAT(failure({.Status = 204}, context), HasSubstr("decode /v1/me response: "));
  EXPECT_THAT(failure(Reply::html("<p>Welcome to the hotel's network"), context),
              HasSubstr("decode /v1/me response: "));
  EXPECT_THAT(failure(Reply::json("\"" + std::string(17 << 20, 'x') + "\""), context),
              HasSubstr("decode /v1/me response: "));
  EXPECT_THAT(failure({.Body = std::string(100, ' '), .CutAfter = 10}, context), testing::Not(HasSubstr("decode")));
  EXPECT_THAT(failure({.Drop = true}, context), HasSubstr("backend unreachable at " + service->Address() + ": "));
  EXPECT_EQ(failure({.Hang = true}, context.withTimeout(50ms)),
            "backend unreachable at " + service->Address() + ": context deadline exceeded");
  // An empty one would be rendered and sent to an employer.
  service->HTTP().prescribe("/v1/tasks/tailor_resume", Reply::json("{}"));
  EXPECT_EQ(client.TailorResume(context, {}, {}).error().text(), "the service sent no résumé");

  client.SetCredentials("http://me:s3cret@127.0.0.1:1", "key");
  EXPECT_EQ(client.Me(context).error().text(),
            "backend unreachable at http://me:***@127.0.0.1:1: connect 127.0.0.1:1: connection refused");
}

TEST_F(ClientTest, KeepsTheProfileCopy) {
  const auto put = [&](int64_t base, std::string text, bool replace = false) {
    return client.PutProfile(context, base, {std::move(text)}, "desk", replace);
  };
  EXPECT_TRUE(client.GetProfile(context).error().is(ErrNoSyncedProfile));
  const auto early = put(3, "{}");
  ASSERT_FALSE(early);
  ASSERT_TRUE(early.error().as<ProfileConflictError>());
  EXPECT_EQ(early.error().as<ProfileConflictError>()->Current.Version, 0);
  const std::string document = R"({"format":1,  "name":"Zoë \u003c"})";  // kept byte for byte
  ASSERT_EQ(put(0, document)->Version, 1);
  EXPECT_EQ(asked("If-Match"), "\"0\"");
  EXPECT_EQ(client.GetProfile(context)->Snapshot.text, document);
  const auto conflict = put(0, "{}");
  ASSERT_TRUE(conflict.error().as<ProfileConflictError>());
  EXPECT_EQ(conflict.error().as<ProfileConflictError>()->Current.Snapshot.text, document);

  ASSERT_TRUE(client.DeleteProfile(context, "laptop"));
  for (const auto& gone : {client.GetProfile(context), put(1, "{}")}) {
    const auto* deleted = gone.error().as<ProfileDeletedError>();
    ASSERT_TRUE(deleted);
    EXPECT_EQ(deleted->Version, 2);
    EXPECT_EQ(deleted->Device, "laptop");
  }
  EXPECT_EQ(put(2, "{}", true)->Version, 3);
  service->HTTP().prescribe("/v1/profile", Reply::json("sorry", 409));
  EXPECT_EQ(put(3, "{}").error().as<tasks::Error>()->Status, 409);
  service->HTTP().prescribe("/v1/profile", Reply::json(R"({"error":"gone","code":"profile_deleted"})", 409));
  EXPECT_EQ(put(3, "{}").error().as<ProfileDeletedError>()->Version, 0);
}

TEST_F(ClientTest, ManagesTheAccount) {
  EXPECT_EQ(client.AccountDetails(context)->User.Email, Service::Email);
  EXPECT_EQ(client.SetAccountName(context, "Ana")->User.Name, "Ana");
  EXPECT_TRUE(client.SignInOptions(context)->Email);
  EXPECT_EQ(asked("Authorization"), "");
  EXPECT_FALSE(client.ChangePassword(context, "wrong", "something new"));
  EXPECT_TRUE(client.ChangePassword(context, Service::Password, "something new"));
  EXPECT_THAT(*client.ChangeEmail(context, "new@example.com", "something new"), HasSubstr("/auth/confirm?token="));
  for (const char* id : {"", "a/b", "a?b", "a#b", "a%62"})
    EXPECT_EQ(client.RevokeAccountSession(context, id).error().text(), "unknown session");
  service->HTTP().prescribe("/v1/auth/providers", {.Status = 204});
  EXPECT_EQ(client.SignInOptions(context).error().text(), "backend error (204): No Content");
  service->HTTP().prescribe("/v1/account", Reply::json(R"({"methods":null})"));
  EXPECT_TRUE(client.AccountDetails(context)->Methods.present());
}

TEST_F(ClientTest, ServesManyAtOnceWhileTheAccountChanges) {
  std::atomic<int> good = 0;
  {
    TaskGroup tasks;
    for (int i = 0; i < 24; ++i) tasks.run("ask", [&] { good += client.Me(context).has_value(); });
    for (int i = 0; i < 50; ++i)
      client.SetAccount(service->Address(), std::string(Service::Key), std::make_shared<Tokens>());
  }
  EXPECT_EQ(good, 24);
}

}  // namespace
}  // namespace quillon::api
