// What a dry run does about a site's adapter that has a fault, and about a site that wants an account.
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;

// A Lever job whose dry run fails with an adapter fault as long as the installed adapter is used.
// The tests change the members below to decide what the repeat finds.
struct FaultTest : testing::Test, TestPipeline {
  FaultTest() {
    open();
    put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90);
    applier->OnDryRun = [this](const Context&, const jobs::Job&, const DryRunOrder& order) {
      Attempted attempted = applier->filled();
      // The run carries the identity of the adapter that was really used, so the digest comparison
      // and the version in the final note work as with a real applier.
      static_cast<adapters::Identity&>(attempted.Run) =
          order.AdapterOverride.IsZero() ? applier->Adapter : order.AdapterOverride;
      attempted.Run.SideEffects = effects;
      // With an override the form gets filled in, unless stillFails is set. That separates the two
      // outcomes of a repeat.
      if (order.AdapterOverride.IsZero() || stillFails) {
        attempted.Run.AdapterFault = "apply: application form not found";
        attempted.Err = Error("lever: no form");
      }
      return attempted;
    };
  }
  store::ApplyRun dryRun() { return (*service->ApplyJobs(Context(), {id}, "dry_run")).at(0); }
  std::string last() {
    const auto event = events.last("apply:progress");
    return fmt::format("{}: {}", event["stage"].string(), event["message"].string());
  }

  const std::string id = "lever:acme:1";
  adapters::Identity newer{"firstparty.lever", "1.1.0", "d2", "standard", "1:p"};
  // No value means that the side effects are unknown, which blocks a repeat just as a listed
  // effect does. Only an empty list allows it.
  std::optional<std::vector<std::string>> effects = std::vector<std::string>();
  bool stillFails = false;
};

// Goes through the outcomes of one failed dry run and checks the event, the last progress message
// and the number of attempts for each.
TEST_F(FaultTest, ANewerAdapterTriesOnceMore) {
  struct Case {
    std::string outcome;
    std::function<void()> prepare;
    std::string last;
    int dryRuns = 1;
  };
  const auto stage = [&](Result<adapters::Identity> staged) {
    applier->OnStage = [=](const Context&) { return staged; };
  };
  const std::string failed = "error: lever: no form";
  // The order matters, because each case starts from what the earlier ones have left. The third
  // empties the effects again so that the later ones get as far as staging, and the last one still
  // uses the version staged by the case before it.
  const Case cases[] = {
      {"skipped_side_effects", [&] { effects.reset(); }, failed},
      {"skipped_side_effects", [&] { effects = {"upload"}; }, failed},
      {"no_update", [&] { effects.emplace(); }, failed},
      {"no_update", [&] { stage(applier->Adapter); }, failed},
      {"error", [&] { stage(fail("no network")); }, failed},
      {"needs_approval", [&] { stage(fail(ErrUpdateNeedsApproval)); },
       failed + " — An update to the Lever filler needs your approval: Settings → App → Platform integrations."},
      {"updated_still_failing", [&] { stage(newer), stillFails = true; }, failed, 2},
      {"updated_and_filled", [&] { stillFails = false; }, "done: Filled with the updated Lever filler (v1.1.0)", 2},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.outcome);
    c.prepare();
    // The counter goes on over all cases, so only the difference tells how many attempts this one
    // took: 1 without a repeat, 2 with one.
    const int before = applier->DryRuns;
    const store::ApplyRun run = dryRun();
    const auto event = events.last("apply:adapter-update");
    EXPECT_EQ(event["adapter"].string(), "firstparty.lever");
    EXPECT_EQ(event["outcome"].string(), c.outcome);
    EXPECT_EQ(last(), c.last);
    EXPECT_EQ(applier->DryRuns - before, c.dryRuns);
    if (c.dryRuns == 2) {
      // The failed run is stored just before its repeat, so their IDs are neighbours: if the first
      // is 7, the second is 8 and points back to 7.
      EXPECT_EQ(run.RetryOf, run.ID - 1);
      EXPECT_EQ(run.RetryReason, "apply: application form not found");
      EXPECT_EQ(store->ApplyRun(run.RetryOf)->Error, "lever: no form");
      EXPECT_TRUE(parts().forms->updateNeedsReview(run)) << "it isn't installed yet";
      EXPECT_FALSE(parts().forms->updateNeedsReview(*store->ApplyRun(run.RetryOf)));
    }
  }
  // Once the tried version is the installed one, the same stored run no longer needs a review
  // because of the update.
  applier->Adapter = newer;
  EXPECT_FALSE(parts().forms->updateNeedsReview((*store->ApplyRuns(id))[0]));
}

// ---- accounts -----------------------------------------------------------------------------------------------------

struct AccountTest : testing::Test, TestPipeline {
  // Dry runs fail with needs_account until the account exists. Creating it succeeds without a
  // refusal; one that begins with "verify" reports an error although the account is there
  // afterwards.
  AccountTest() {
    open();
    put(posting("workday", "acme", "1", "Engineer"), store::StatusQueued, 90);
    applier->OnDryRun = [this](const Context&, const jobs::Job&, const DryRunOrder&) {
      Attempted attempted = applier->filled();
      if (!account)
        attempted.Err =
            adapters::EndsAs(adapters::Kind("needs_account"), "Acme needs a Workday account (created when applying)");
      return attempted;
    };
    applier->OnAccount = [this](const Context&, const jobs::Job&) {
      account = !refusal || refusal->text().starts_with("verify");
      return refusal ? fail(*refusal) : Result<void>();
    };
  }
  store::ApplyRun apply(std::string_view mode) { return (*service->ApplyJobs(Context(), {id}, mode)).at(0); }
  bool requiresDryRun() { return service->ListQueue(Context())->at(0).RequiresDryRun; }

  const std::string id = "workday:acme:1";
  bool account = false;
  std::optional<Error> refusal;
};

// A submit for a job that lacks only the account creates that first and then makes a dry run, so
// nothing is sent before the user has seen the filled form.
TEST_F(AccountTest, ASubmitMakesItFirst) {
  EXPECT_TRUE(requiresDryRun());
  EXPECT_THAT(apply("dry_run").Error, testing::HasSubstr("needs a Workday account"));
  // A missing account is a failure that a submit can deal with itself, so it is allowed without
  // another dry run.
  EXPECT_FALSE(requiresDryRun());

  refusal = adapters::EndsAs(adapters::Kind("account_exists"), "You already has a Workday account for Acme");
  const store::ApplyRun refused = apply("submit");
  // The refusal is returned and stored as a dry run, because no submit has taken place.
  EXPECT_EQ(std::tuple(refused.Mode, refused.Error), std::tuple(store::ApplyDryRun, refusal->text()));
  EXPECT_NE(refused.ID, 0);
  EXPECT_TRUE(requiresDryRun()) << "another failure now";

  (void)apply("dry_run");
  refusal = adapters::EndsAs(adapters::Kind("verify_email"), "verify your email for Acme, then go on");
  const store::ApplyRun reviewable = apply("submit");
  // The pending verification doesn't stop the dry run, since the account exists by now. Two
  // accounts were asked for, one for each submit, and still no submit has reached the applier.
  EXPECT_EQ(std::tuple(reviewable.Mode, reviewable.Error), std::tuple(store::ApplyDryRun, ""));
  EXPECT_EQ(std::tuple(applier->Accounts.load(), applier->Submits.load()), std::tuple(2, 0));
  // Only this submit, which follows a dry run without an error, is really sent.
  EXPECT_TRUE(apply("submit").Submitted);
}

}  // namespace
}  // namespace quillon::pipeline
