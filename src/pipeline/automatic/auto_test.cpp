/*
 * Tests when automatic mode may run and what its pauses tell the user. Each test works on a fresh
 * pipeline whose user, clock, computer and stored values it can change. Opening the pipeline again
 * on the same store stands for a restart of the program. The tests then read the status, the last
 * event and the notices, which must agree with each other.
 */
#include "i18n/i18n.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

// The version of the consent text that is accepted at present.
constexpr std::string_view wording = "2026-10-26";

struct AutoTest : testing::Test {
  AutoTest() {
    pipeline.profile.Automation.Mode = "auto";
    pipeline.open();
  }
  AutoStatus status() { return *pipeline->GetAutoStatus(Context()); }

  TestPipeline pipeline;
  // Changing this signs another account in, without a restart.
  std::string& user = pipeline.program->User;
  std::vector<std::string>& notices = pipeline.program->Notices;
};

TEST(AutoSettings, ComeWithinTheirLimits) {
  struct Case {
    profile::Automation given;
    std::tuple<int64_t, std::string, int64_t, int64_t> wanted;  // daily cap, mode, threshold, for one company
  };
  // In the last case the cap of 3 stays, 150 is cut to 100, "AUTO" isn't exactly "auto" and so
  // gives "companion", and 5 is cut to 2.
  for (const Case& each : {Case{{}, {10, "companion", 75, 1}}, Case{{.Mode = "auto"}, {10, "auto", 75, 1}},
                           Case{{.DailyApplyCap = 3, .AutoThreshold = 150, .Mode = "AUTO", .CompanyLimit = 5},
                                {3, "companion", 100, 2}}}) {
    profile::Profile profile;
    profile.Automation = each.given;
    const profile::Automation settings = autoSettings(profile);
    EXPECT_EQ(std::tuple(settings.DailyApplyCap, settings.Mode, settings.AutoThreshold, settings.CompanyLimit),
              each.wanted);
  }
}

TEST_F(AutoTest, GoesOnOnlyWithTheConsentOfThisAccount) {
  EXPECT_FALSE(status().On);
  EXPECT_FALSE(pipeline->AcceptAutoAuthorization(Context(), "2020-01-01"));
  // Without an account there is nobody to whom the consent could belong.
  user.clear();
  EXPECT_FALSE(pipeline->AcceptAutoAuthorization(Context(), wording));
  user = "u1";
  ASSERT_OK(pipeline->AcceptAutoAuthorization(Context(), wording));
  EXPECT_TRUE(status().On);
  EXPECT_EQ(status().AuthorizedAt, testStart);
  EXPECT_TRUE(pipeline.events.last("auto:status")["on"].boolean());

  // The consent of u1 neither counts for u2 nor is u2 asked to renew it.
  user = "u2";
  EXPECT_FALSE(status().On || status().Reconfirm);
  EXPECT_EQ(pipeline->CheckAutoAccount(Context())->PauseReason, "other_account");
  const auto resumed = pipeline->ResumeAuto(Context());
  ASSERT_FALSE(resumed);
  EXPECT_TRUE(resumed.error().is(ErrAutoConsent));

  // The consent of u1 outlasted the other account, so resuming is enough.
  user = "u1";
  ASSERT_OK(pipeline->ResumeAuto(Context()));
  EXPECT_FALSE(status().Paused);

  // Signing out takes the consent back.
  ASSERT_OK(pipeline->PauseAuto(Context(), "signed_out"));
  EXPECT_FALSE(status().Authorized);
  EXPECT_FALSE(pipeline->ResumeAuto(Context()));

  // A consent to an older wording is asked for anew.
  ASSERT_OK(pipeline.store->Set("auto.authorization",
                                R"({"version":"2025-01-01","at":"2025-01-02T00:00:00Z","userId":"u1"})"));
  EXPECT_TRUE(status().Reconfirm && !status().On);
}

// The data folder is copied to another computer, where all that it holds is the same.
TEST_F(AutoTest, BelongsToTheComputerOnWhichItWasSwitchedOn) {
  // Restarts on the same store under another computer name.
  const auto openOn = [&](const char* computer) {
    pipeline.options.Computer = computer;
    pipeline.open();
    pipeline->StartAuto();
    return std::tuple(status().On, status().Elsewhere);
  };
  // Who switched it on before that counted keeps it.
  ASSERT_OK(pipeline.store->Set("auto.authorization",
                                R"({"version":"2026-10-26","at":"2026-11-02T00:00:00Z","userId":"u1"})"));
  // The stored consent names no computer, so the first one that starts, "desk", takes it over.
  // "laptop" then finds it taken.
  EXPECT_EQ(openOn("desk"), std::tuple(true, false));
  EXPECT_EQ(openOn("laptop"), std::tuple(false, true));
  EXPECT_FALSE(pipeline->ResumeAuto(Context()));
  EXPECT_EQ(openOn("desk"), std::tuple(true, false));

  openOn("laptop");
  // A new consent moves automatic mode to "laptop", and "desk" loses it.
  ASSERT_OK(pipeline->AcceptAutoAuthorization(Context(), wording));
  EXPECT_EQ(openOn("laptop"), std::tuple(true, false));
  EXPECT_EQ(openOn("desk"), std::tuple(false, true));
  // The computer's name mustn't stand in the store in plain text.
  EXPECT_THAT(*pipeline.store->Get("auto.authorization"), testing::Not(testing::HasSubstr("laptop")));
}

TEST_F(AutoTest, TheFirstPauseStays) {
  ASSERT_OK(pipeline->AcceptAutoAuthorization(Context(), wording));
  ASSERT_OK(pipeline->PauseAuto(Context(), "anything"));
  pipeline.clock.advance(1h);
  // The second pause changes neither reason, text nor time, but it still gives its notice. The
  // first one gave none, and its unknown reason is shown as "user".
  ASSERT_OK(pipeline->PauseAuto(Context(), "signed_out"));
  EXPECT_EQ(std::tuple(status().PauseReason, status().PauseText, status().PausedAt),
            std::tuple("user", "Paused", testStart));
  EXPECT_EQ(pipeline.events.last("auto:status")["pauseReason"].string(), "user");
  EXPECT_EQ(notices, (std::vector<std::string>{"Paused: signed out"}));
}

TEST_F(AutoTest, WhoNeverUsedItHearsNothingOfIt) {
  pipeline.profile.Automation.Mode = "companion";
  ASSERT_OK(pipeline->PauseAuto(Context(), "signed_out"));
  EXPECT_FALSE(status().Paused);
  EXPECT_THAT(notices, testing::IsEmpty());
}

TEST_F(AutoTest, AnUncertainClickPausesAtTheNextStart) {
  jobs::Job job = posting("lever", "acme", "1", "Engineer");
  // Imitates a program that died after the final click: the service is gone, and the store holds a
  // job in progress with its click marked. The next start must turn it into a failed job.
  const auto crash = [&] {
    pipeline.service.reset();
    pipeline.put(job, store::StatusApplying);
    ASSERT_OK(pipeline.store->MarkSubmitClicked(job.ID, testStart));
    pipeline.open();
    EXPECT_EQ(pipeline.job(job.ID).Status, store::StatusFailed);
  };
  // In companion mode the same crash pauses nothing.
  pipeline.profile.Automation.Mode = "companion";
  crash();
  EXPECT_FALSE(status().Paused);
  pipeline.profile.Automation.Mode = "auto";
  crash();
  EXPECT_EQ(status().PauseText, "Paused: an application may have been sent without a confirmation · Engineer at acme");
  // The text is made when the status is read, so a pause from before follows the new language.
  i18n::Set("pt-BR");
  EXPECT_THAT(status().PauseText, testing::StartsWith("Pausado: uma candidatura"));
  EXPECT_EQ(status().Authorization.Agree, "Concordo");
  // The language is shared by the whole process, so it is set back for the other tests.
  i18n::Set("en");

  // One notice a day.
  EXPECT_EQ(notices.size(), 1);
  crash();
  EXPECT_EQ(notices.size(), 1);
  // A day later the same event is told again.
  pipeline.clock.advance(24h);
  crash();
  EXPECT_EQ(notices.size(), 2);
}

}  // namespace
}  // namespace quillon::pipeline
