/*
 * Checks how errors become kinds, first on errors built by hand and given to FailureOf, then on
 * errors that methods of a running TestApp return. The first test also counts the kinds it has met
 * against FailureKinds, so a kind added there without a case here makes it fail.
 */
#include "app/failure.h"

#include <set>

#include "api/address.h"
#include "app/test_app.h"
#include "app/updates.h"
#include "auth/loopback.h"
#include "net/http.h"
#include "pipeline/refusals.h"
#include "store/errors.h"
#include "tasks/refusal.h"

namespace quillon::app {
namespace {

TEST(Failure, TellsThePageByItsKindWhatItIsAndWhatItIsAbout) {
  // Wraps the refusal in another text, so that a case passes only if FailureOf finds the typed
  // error inside.
  const auto refused = [](int status, std::string message) {
    return errorf("score the job: {}", Error::of(tasks::Error{.Status = status, .Message = std::move(message)}));
  };
  const struct {
    Error error;
    std::string_view kind, about;
  } cases[] = {
      {api::Unreachable("https://api.example", Error("timeout")), "unreachable", "https://api.example"},
      {api::Unreachable("http://localhost:1", net::ErrAnotherUser), "another_user", "http://localhost:1"},
      {errorf("score the job: {}", tasks::ErrNotSignedIn), "signed_out", ""},
      {tasks::ErrSignedOut, "signed_out", ""},
      {refused(401, "invalid_grant: wrong email or password"), "wrong_password", "wrong email or password"},
      {refused(401, "no such key"), "invalid_key", "no such key"},
      {refused(403, "no"), "suspended", "no"},
      {refused(429, "slow down"), "too_many", "slow down"},
      {refused(500, "busy"), "service_fault", "busy"},
      {refused(400, "invalid_grant: sign in again"), "refused", "sign in again"},
      {auth::ErrSignInCancelled, "sign_in_stopped", ""},
      {pipeline::ErrApplyBusy, "applying", ""},
      {Error::of(pipeline::AppliesElsewhere{812}, {pipeline::ErrApplyBusy}), "applying_elsewhere", "812"},
      {pipeline::ErrRunning, "searching", ""},
      {errorf("{} \"sometimes\"", pipeline::ErrUnknownMode), "unknown_mode", ""},
      {errorf("job a: {}", store::ErrNotFound), "not_found", ""},
      {store::ErrDiskFull, "disk_full", ""},
      {files::systemError("write", "a", ENOSPC), "disk_full", ""},
      {ErrRestarting, "restarting", ""},
      {ErrShuttingDown, "shutting_down", ""},
      {Error("disk I/O error"), "", ""},
  };
  // Starts with the empty kind, which the last case expects too; it is the one that "+ 1" counts
  // below.
  std::set<std::string_view> told{""};
  for (const auto& [error, kind, about] : cases) {
    const Failure failure = FailureOf(error);
    EXPECT_EQ(failure.Message, error.text());
    EXPECT_EQ(failure.Kind, kind) << error.text();
    EXPECT_EQ(failure.About, about) << error.text();
    told.insert(kind);
  }
  // A set counts repeated kinds once, as with the two cases of "disk_full", so 18 kinds and the
  // empty one make 19.
  EXPECT_EQ(told.size(), std::size(FailureKinds) + 1) << "each kind is told by somebody";
  // Stands outside the table because the loop wants Message to equal error.text(), and a
  // cancellation replaces that text.
  EXPECT_EQ(FailureOf(errorf("read: {}", ErrCancelled)).Message, "it was stopped");
}

// The kinds reach from the parts of the real program.
TEST(Failure, KeepsItsKindOnTheWayToThePage) {
  TestApp app;
  const auto kind = [&](std::string_view method, std::string_view arguments) {
    const auto answer = app.program->Methods().Find(method)->Call(arguments);
    // "none" is no kind, so a call that succeeds against expectation shows up in the comparison.
    return answer ? "none" : FailureOf(answer.error()).Kind;
  };
  EXPECT_EQ(kind("GetJob", R"(["nothing"])"), "not_found");
  EXPECT_EQ(kind("SignInWithPassword", R"(["a@b.example","guess"])"), "wrong_password");
  EXPECT_EQ(kind("ApplyJobs", R"([["a"],"sometimes"])"), "unknown_mode");
  app.service->HTTP().prescribe("/v1/me", {.Drop = true}, 100);
  EXPECT_EQ(kind("TestAccount", "[]"), "unreachable");
  // Lifts the dropped answers before the sign-out, so that they can't be the cause of the next
  // result.
  app.service->HTTP().forget();
  app.call("SignOut");
  EXPECT_EQ(kind("TestAccount", "[]"), "signed_out");
  // Has to come last, since the calls above need a program that still accepts them.
  app.program->Shutdown();
  EXPECT_EQ(kind("GetDashboard", "[]"), "shutting_down");
}

}  // namespace
}  // namespace quillon::app
