#include "integrations/manager.h"

#include "integrations/ledger_internal.h"
#include "integrations/test_outside.h"

namespace quillon::integrations {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::StartsWith;

// ---- this build's descriptions ------------------------------------------------------------------------------------

TEST_F(Outside, DescriptionsArriveOnceSomebodyIsSignedIn) {
  // Without a token no description can be fetched, and the reason has to reach the state, the
  // single integration and whoever resolves it.
  account->token = "";
  auto manager = start();
  EXPECT_TRUE(manager->Missing());
  EXPECT_TRUE(manager->FetchBaseline(run).error().is(ErrSignInToDownload));
  EXPECT_EQ(server->count("service.quillon/adapters/*"), 1);  // the second one would have failed the same way
  EXPECT_EQ(manager->State().Recipes, "sign_in");
  EXPECT_EQ(info(*manager, lever).ErrorCode, "sign_in");
  EXPECT_THAT(used(*manager, lever), HasSubstr("integration recipe not downloaded yet"));

  // The account now holds an old token and has a new one to give, so the fetch succeeds only when
  // it goes on with the renewed one.
  account->token = "outdated";
  account->renewed = "good";
  ASSERT_EQ(why(manager->FetchBaseline(run)), "fine");
  EXPECT_EQ(manager->State().Recipes, "");
  EXPECT_EQ(used(*manager, lever), shipped());
  EXPECT_EQ(info(*manager, lever).Status, "bundled");
  EXPECT_NE(recipes->Find(lever), nullptr);

  // A second start must find both descriptions on the disk: nothing is missing, and fetching again
  // succeeds without a single request.
  manager = start();  // from its folder
  server->forget();
  EXPECT_FALSE(manager->Missing());
  EXPECT_TRUE(manager->FetchBaseline(run));
  EXPECT_TRUE(server->requests().empty());
}

TEST_F(Outside, ADescriptionWithOtherBytesIsNone) {
  const auto manager = start();
  // The added space leaves the JSON valid but changes its digest, so only the comparison of
  // digests can refuse it. The reply is prescribed once; the second fetch below gets the right
  // bytes.
  prescribe(fmt::format("firstparty.lever/{}/recipe.json", shipped()), {.Body = newLever(shipped()) + " "}, 1);
  EXPECT_EQ(why(manager->FetchBaseline(run)), "firstparty.lever: integration package integrity mismatch");
  EXPECT_EQ(manager->State().Recipes, "unavailable");
  // One bad description doesn't keep the other one from arriving.
  EXPECT_EQ(used(*manager, "firstparty.ashby"), shipped("firstparty.ashby"));
  EXPECT_TRUE(manager->FetchBaseline(run));
  EXPECT_EQ(used(*manager, lever), shipped());
}

TEST_F(Outside, TheTokenGoesToTheServiceAlone) {
  const auto manager = start();
  const std::string path = fmt::format("/adapters/firstparty.lever/{}/recipe.json", shipped());
  // The service itself sends the download on to another host. Following that is allowed, but the
  // Authorization header has to stay behind.
  prescribe(fmt::format("firstparty.lever/{}/recipe.json", shipped()),
            standins::Reply::redirect(fmt::format("https://{}/elsewhere.json", standins::Publisher::Host)), 1);
  (void)manager->FetchBaseline(run);
  int elsewhere = 0;
  for (const auto& request : server->requests()) {
    const bool service = request.Host == ServiceHost;
    elsewhere += !service;
    EXPECT_EQ(request.header("Authorization"), service ? "Bearer good" : "") << request.Host << request.Path;
  }
  // Proves that the redirect was followed. Without such a request the loop above would pass while
  // having checked nothing about other hosts.
  EXPECT_EQ(elsewhere, 1);
}

TEST_F(Outside, DownloadsStayOnHttpsAndWithinTheirSize) {
  const std::string address = fmt::format("https://{}/adapters/a", ServiceHost);
  // The limit is ten bytes unless a case says otherwise: the ten digits just fit, and the same
  // with one letter more is refused.
  const auto fetch = [&](size_t limit = 10) { return why(Fetch(run, *http, address, limit, "t")); };
  const auto next = [&](standins::Reply reply, int times = 1) { prescribe("a", std::move(reply), times); };
  next({.Body = "0123456789"});
  EXPECT_EQ(fetch(), "fine");
  next({.Body = "0123456789a"});
  EXPECT_EQ(fetch(), "download exceeds size limit");
  // A redirect has to meet the same rules as the first address, so neither plain HTTP nor a user
  // name in the address gets through.
  next(standins::Reply::redirect("http://service.quillon/adapters/b"));
  EXPECT_EQ(fetch(), "adapter download requires an HTTPS URL without credentials or fragments");
  next(standins::Reply::redirect("https://me@service.quillon/adapters/b"));
  EXPECT_EQ(fetch(), "adapter download requires an HTTPS URL without credentials or fragments");
  // Four redirects to itself use up four requests and the fifth gets the body. With five
  // redirects, as in the next case, the fetch gives up.
  next(standins::Reply::redirect("a"), 4);
  next({.Body = "x"});
  EXPECT_EQ(fetch(), "fine");
  next(standins::Reply::redirect("a"), 5);
  EXPECT_EQ(fetch(), "too many redirects");
  next({.Status = 403});
  EXPECT_EQ(fetch(), "download returned HTTP 403");
}

// ---- updates ------------------------------------------------------------------------------------------------------

TEST_F(Outside, ANewerVersionInstallsByItself) {
  auto manager = start();
  ASSERT_EQ(why(manager->Check(run)), "fine");
  publish(newLever("1.1.0"));
  clock.advance(1h);
  // Whoever resolved earlier learns from the changed revision that the answer may be another one
  // now.
  const uint64_t before = manager->Revision();
  ASSERT_EQ(why(manager->Check(run)), "fine");
  EXPECT_EQ(used(*manager, lever), "1.1.0");
  EXPECT_EQ(info(*manager, lever).Status, "current");
  EXPECT_NE(manager->Revision(), before);
  EXPECT_EQ(used(*start(), lever), "1.1.0");

  // With automatic updates off, Check only offers 1.2.0 and 1.1.0 stays in use. Update installs it
  // on request, and a second Update finds nothing left to do.
  manager->SetAutoUpdate(false).value();
  publish(newLever("1.2.0"));
  ASSERT_EQ(why(manager->Check(run)), "fine");
  EXPECT_EQ(used(*manager, lever), "1.1.0");
  EXPECT_EQ(info(*manager, lever).Status, "available");
  ASSERT_EQ(why(manager->Update(run, lever)), "fine");
  EXPECT_EQ(used(*manager, lever), "1.2.0");
  EXPECT_TRUE(manager->Update(run, lever).error().is(ErrNoCompatibleUpdate));
}

TEST_F(Outside, ANewestCatalogIsntDownloadedAgain) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  server->forget();
  ASSERT_TRUE(manager->Check(run));
  // The small timestamp is asked for each time; as it still names the catalog already held, the
  // catalog itself isn't fetched.
  EXPECT_EQ(server->count("service.quillon/adapters/timestamp.json"), 1);
  EXPECT_EQ(server->count("service.quillon/adapters/catalog.json"), 0);
}

TEST_F(Outside, NewSiteAccessWaitsForTheUser) {
  const auto manager = start();
  // Unlike lever, this integration isn't part of the build, so nobody has approved its site access
  // yet and "unknown" is all that an application gets.
  publish(Recipe("1.0.0"));
  ASSERT_EQ(why(manager->Check(run)), "fine");
  IntegrationInfo shown = info(*manager, acme);
  EXPECT_TRUE(shown.Status == "available" && shown.RequiresApproval);
  EXPECT_THAT(shown.Hosts, ElementsAre("acme.com"));
  EXPECT_EQ(used(*manager, acme), "unknown");
  EXPECT_TRUE(manager->Update(run, acme).error().is(ErrNeedsReview));
  EXPECT_TRUE(manager->CheckOne(run, acme).error().is(ErrNeedsReview));
  // Neither Update nor CheckOne may download the package before the user has approved its hosts.
  EXPECT_EQ(server->count("recipes.quillon/*"), 0);

  // The digest is right but the policy isn't the one shown. An approval covers both, so a wrong
  // half counts as a changed release.
  EXPECT_TRUE(manager->UpdateApproved(run, acme, shown.AvailableDigest, "1:" + std::string(64, '0'))
                  .error()
                  .is(ErrReleaseChanged));
  ASSERT_EQ(why(manager->UpdateApproved(run, acme, shown.AvailableDigest, shown.AvailablePolicy)), "fine");
  EXPECT_EQ(used(*manager, acme), "1.0.0");

  // The next version may do the same; the one after it wants more.
  publish(Recipe("1.1.0"));
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, acme), "1.1.0");
  publish(Recipe("1.2.0", "acme.org"));
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, acme), "1.1.0");
  shown = info(*manager, acme);
  EXPECT_TRUE(shown.RequiresApproval);
  // Both lists are given, so that the user can compare what the installed version may touch with
  // what the new one asks for.
  EXPECT_THAT(shown.InstalledHosts, ElementsAre("acme.com"));
  EXPECT_NE(shown.Hosts, shown.InstalledHosts);
}

TEST_F(Outside, NothingIsInstalledWhileSomebodyApplies) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  publish(newLever("1.1.0"));
  // Holds the place of a running application until release() below.
  auto inside = applying.enter(run);
  // Packages are sorted by id, so the last one is lever, after ashby.
  const Package inUse = manager->Resolve()->Packages.back();
  // Having to wait isn't a failure: Check and ResumePending both succeed and leave the version in
  // use alone.
  ASSERT_EQ(why(manager->Check(run)), "fine");
  EXPECT_EQ(info(*manager, lever).Status, "waiting");
  EXPECT_EQ(used(*manager, lever), shipped());
  ASSERT_TRUE(manager->ResumePending(run));
  EXPECT_EQ(used(*manager, lever), shipped());

  inside->release();
  // The waiting release is installed without another Check, since it was already accepted and only
  // the running application stood in its way.
  ASSERT_TRUE(manager->ResumePending(run));
  EXPECT_EQ(used(*manager, lever), "1.1.0");
  EXPECT_EQ(sha256Hex(inUse.Data), inUse.Digest);  // who began with it keeps it
}

TEST_F(Outside, AStagedVersionCanBeTriedFirst) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  // Nothing newer than the shipped version is published yet, and CheckOne says so with an error of
  // its own.
  EXPECT_TRUE(manager->CheckOne(run, lever).error().is(ErrNoNewerRelease));
  manager->SetAutoUpdate(false).value();
  publish(newLever("1.1.0"));
  clock.advance(11min);
  const auto staged = manager->CheckOne(run, lever);
  ASSERT_TRUE(staged) << staged.error().text();
  // Staging downloads the release for a trial and changes nothing for applications.
  EXPECT_EQ(used(*manager, lever), shipped());
  EXPECT_EQ(manager->StagedPackage(lever, staged->Digest)->Version, "1.1.0");
  // Sixty-four letters make a well-formed digest, so this reaches the search among the approvals
  // and doesn't stop at "invalid integration digest".
  EXPECT_THAT(why(manager->StagedPackage(lever, std::string(64, 'a'))), HasSubstr("release is not staged"));

  // A submit uses what was reviewed, whatever came meanwhile.
  publish(newLever("1.2.0"));
  ASSERT_TRUE(manager->Check(run));
  ASSERT_TRUE(manager->Update(run, lever));
  EXPECT_EQ(used(*manager, lever), "1.2.0");
  // The reviewed digest overrides the active 1.2.0 for this one answer. An empty digest, as below,
  // must give an error and not quietly fall back to 1.2.0.
  const auto reviewed = manager->Resolve(lever, staged->Digest);
  EXPECT_EQ(reviewed->Packages.back().Version, "1.1.0");
  EXPECT_EQ(manager->Resolve(lever, "")->Errors.at(std::string(lever)).text(),
            "reviewed adapter identity is incomplete; run a new preview");
}

TEST_F(Outside, BetasAreForThoseWhoWantThem) {
  const auto manager = start();
  // The beta is in the catalog from the start, but Check passes over it until the user asks for
  // betas.
  publish(newLever("1.1.0-beta.1"), "beta");
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), shipped());
  manager->SetBetaEnabled(true).value();
  ASSERT_TRUE(manager->Update(run));
  EXPECT_EQ(used(*manager, lever), "1.1.0-beta.1");
  EXPECT_TRUE(manager->Resolve()->Packages.back().Beta);

  {
    // The beta can't be replaced while somebody applies, yet it may no longer be used either.
    // Until then the integration is blocked with a reason.
    const auto inside = applying.enter(run);
    manager->SetBetaEnabled(false).value();
    EXPECT_EQ(info(*manager, lever).ErrorCode, "beta_blocked");
    EXPECT_THAT(used(*manager, lever), HasSubstr("beta updates are disabled"));
  }
  // The same switch is turned off once more, now with nobody applying, and the shipped version
  // takes over at once.
  manager->SetBetaEnabled(true).value();
  manager->SetBetaEnabled(false).value();
  EXPECT_EQ(used(*manager, lever), shipped());
}

TEST_F(Outside, AHarmedFileIsFetchedAgainOrGivesWay) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  const auto release = publish(newLever("1.1.0"));
  ASSERT_TRUE(manager->Check(run));
  const auto file = dir / "packages" / (release.SHA256 + ".json");
  // The name of the file is the digest of its content, so the changed content is noticed the next
  // time the package is resolved. Nothing is used from it.
  files::writeAtomic(file, "{}").value();
  EXPECT_EQ(used(*manager, lever), "integration firstparty.lever cache integrity failure");
  // The release is still the right one, so ResumePending fetches its file again and doesn't go
  // back to an older version.
  ASSERT_TRUE(manager->ResumePending(run));
  EXPECT_EQ(used(*manager, lever), "1.1.0");

  files::remove(file).value();
  // Now the file is gone and can't be fetched either. ResumePending still succeeds, by giving way
  // to the shipped version.
  server->prescribe("recipes.quillon/*", {.Status = 500}, 1000);
  ASSERT_TRUE(manager->ResumePending(run));
  EXPECT_EQ(used(*manager, lever), shipped());
}

TEST_F(Outside, WhatWasTakenBackGivesWayToWhatLiesHere) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  publish(newLever("1.1.0"));
  ASSERT_TRUE(manager->Check(run));
  ASSERT_EQ(used(*manager, lever), "1.1.0");
  // Off, so that the changes below come from the revocations alone and not from an update.
  manager->SetAutoUpdate(false).value();
  // Adds a revocation to the signed catalog and lets the manager see it. The release itself stays
  // listed.
  const auto takeBack = [&](std::string_view version) {
    publisher.Change([&](adapters::Catalog& catalog) {
      catalog.Revocations.push_back(
          {std::string(lever), adapters::ParseVersion(version).value(), "it failed", catalog.IssuedAt});
    });
    ASSERT_TRUE(manager->Check(run));
  };
  {
    const auto inside = applying.enter(run);  // whoever applies has his own along
    takeBack("1.1.0");
    EXPECT_EQ(used(*manager, lever), shipped());
  }
  EXPECT_EQ(info(*manager, lever).Status, "current");
  EXPECT_EQ(used(*start(), lever), shipped());
  // With the shipped version revoked as well, nothing is left to give way to. The integration then
  // answers an error until 1.1.1 arrives.
  takeBack(shipped());
  EXPECT_EQ(info(*manager, lever).Status, "revoked");
  EXPECT_EQ(used(*manager, lever), "integration firstparty.lever is revoked or incompatible; run a new preview");
  publish(newLever("1.1.1"));
  manager->SetAutoUpdate(true).value();
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.1.1");
}

TEST_F(Outside, NothingOlderTakesThePlaceOfWhatMayBeUsed) {
  publish(newLever("1.1.0"));
  ASSERT_TRUE(start()->Check(run));
  ASSERT_EQ(used(*start(), lever), "1.1.0");
  // The next version of the program brings a newer one than the catalog knows.
  const std::string document = newLever("1.2.0");
  Config next = config();
  std::erase_if(next.Baseline, [&](const Package& package) { return package.ID == lever; });
  // load() refuses a bundled package whose digest isn't that of its data, so both are made from
  // the same document.
  next.Bundled = {{.ID = std::string(lever),
                   .Name = "Lever",
                   .Version = "1.2.0",
                   .Digest = sha256Hex(document),
                   .Data = document,
                   .Policy = adapters::RecipePolicy(*adapters::FirstPartyAuthority(lever))}};
  const auto manager = *Manager::New(std::move(next));
  // 1.1.0 was active in the saved state, but this build's own 1.2.0 is newer and wins.
  EXPECT_EQ(used(*manager, lever), "1.2.0");
  // The catalog still offers 1.1.0 at most. Neither Check nor Update may go back to it while 1.2.0
  // is allowed.
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.2.0");
  EXPECT_TRUE(manager->Update(run, lever).error().is(ErrNoCompatibleUpdate));

  publish(newLever("1.3.0"));
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.3.0");
  publisher.Change([&](adapters::Catalog& catalog) { catalog.Releases.back().Rollout = {.Percent = 0}; });
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.3.0") << "nobody else gets it, but it wasn't taken back";

  // This revokes both the active version and the bundled one. The 1.1.0 downloaded at the
  // beginning is older but still allowed, and so becomes the fallback.
  publisher.Change([&](adapters::Catalog& catalog) {
    for (const std::string_view version : {"1.2.0", "1.3.0"})
      catalog.Revocations.push_back(
          {std::string(lever), adapters::ParseVersion(version).value(), "it failed", catalog.IssuedAt});
  });
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.1.0");
}

TEST_F(Outside, OneAddressThatHangsHoldsUpNobodyElse) {
  const auto manager = start();
  const std::string ashby = fmt::format("firstparty.ashby/{}/recipe.json", shipped("firstparty.ashby"));
  // Only the first request for ashby hangs. The fetch runs in a thread with a context of its own,
  // so that it can be cancelled without touching `run`.
  prescribe(ashby, {.Hang = true}, 1);
  const Context fetching;
  std::thread fetch([&] { (void)manager->FetchBaseline(fetching); });
  const auto hangs = [&] { return server->count(fmt::format("{}/adapters/{}", ServiceHost, ashby)) == 1; };
  // Both have to hold at the same moment: ashby's request is out, and lever is usable already.
  // Either one alone could be true without any overlap.
  EXPECT_TRUE(becomes([&] { return hangs() && used(*manager, lever) == shipped(); }));
  fetching.cancel();
  fetch.join();

  ASSERT_TRUE(manager->Check(run));
  publish(Recipe("1.0.0"));
  publish(newLever("1.1.0"));
  ASSERT_TRUE(manager->Check(run));
  const IntegrationInfo shown = info(*manager, acme);
  ASSERT_TRUE(manager->UpdateApproved(run, acme, shown.AvailableDigest, shown.AvailablePolicy));
  // Acme 1.1.0 asks for no new access and would install by itself, but its download is cut off
  // each time.
  const auto lost = publish(Recipe("1.1.0"));
  publish(newLever("1.2.0"));
  server->prescribe(fmt::format("{}/adapters/packages/{}.json", standins::Publisher::Host, lost.SHA256), {.Drop = true},
                    1000);
  // Check reports the failure although lever was updated: an error here doesn't mean that nothing
  // was installed.
  EXPECT_FALSE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.2.0");
  EXPECT_EQ(used(*manager, acme), "1.0.0");
}

// ---- two copies of the program ------------------------------------------------------------------------------------

TEST_F(Outside, TwoCopiesKeepEachOthersDecisions) {
  publish(Recipe("1.0.0"));
  // Two managers on one folder behave like two running copies: they share the files but no memory.
  const auto first = start(), second = start();
  ASSERT_TRUE(first->Check(run));
  ASSERT_TRUE(second->Check(run));
  const IntegrationInfo shown = info(*first, acme);
  ASSERT_EQ(why(first->UpdateApproved(run, acme, shown.AvailableDigest, shown.AvailablePolicy)), "fine");
  // The second copy hasn't checked again. It takes the approval over from the state file when it
  // is asked to resolve.
  EXPECT_EQ(used(*second, acme), "1.0.0");
  // The other direction: a setting saved by the second copy reaches the first one and doesn't undo
  // the approval made there.
  second->SetAutoUpdate(false).value();
  ASSERT_TRUE(second->Check(run));
  EXPECT_FALSE(first->State().AutoUpdate);
  for (const auto* manager : {&first, &second}) EXPECT_EQ(used(**manager, acme), "1.0.0");
  EXPECT_EQ(used(*start(), acme), "1.0.0");

  // What one of them has reviewed stays, however often the other one installs.
  ASSERT_TRUE(first->Resolve(acme, shown.AvailableDigest)->Errors.empty());
  // Each round makes 1.0.0 less needed by the saved state. Its file survives because the first
  // copy pinned it when it resolved the reviewed digest.
  for (const char* version : {"1.1.0", "1.2.0", "1.3.0"}) {
    publish(Recipe(version));
    ASSERT_TRUE(second->Check(run));
    ASSERT_EQ(why(second->Update(run, acme)), "fine");
  }
  EXPECT_EQ(used(*first, acme), "1.3.0");
  const auto again = first->Resolve(acme, shown.AvailableDigest);
  EXPECT_TRUE(again->Errors.empty());
  EXPECT_TRUE(std::ranges::any_of(
      again->Packages, [&](const Package& package) { return package.ID == acme && package.Version == "1.0.0"; }));
}

TEST_F(Outside, TwoCopiesCheckAtOnce) {
  const auto first = start(), second = start();
  for (const char* version : {"1.1.0", "1.2.0", "1.3.0", "1.4.0"}) {
    publish(newLever(version));
    // Both checks race for the same files. Neither may fail because the other was quicker, and
    // both must end at the published version, in each of four rounds.
    std::thread other([&] { EXPECT_EQ(why(second->Check(run)), "fine"); });
    EXPECT_EQ(why(first->Check(run)), "fine");
    other.join();
    for (const auto* manager : {&first, &second}) {
      EXPECT_EQ(used(**manager, lever), version);
      EXPECT_EQ(info(**manager, lever).Status, "current");
    }
  }
}

// ---- what must never be accepted ----------------------------------------------------------------------------------

class Forged : public Outside {
 protected:
  std::unique_ptr<Manager> manager;
  // Genuine replies of the first catalog, kept so that a test can send them again later.
  std::vector<std::pair<std::string, standins::Reply>> old;

  void SetUp() override {
    manager = start();
    ASSERT_TRUE(manager->Check(run));
    // Recorded before 1.1.0 is published, so these replies are rightly signed but older than what
    // the manager will have seen.
    old = recorded();
    clock.advance(1h);
    publish(newLever("1.1.0"));
    ASSERT_TRUE(manager->Check(run));
    ASSERT_EQ(used(*manager, lever), "1.1.0");
    clock.advance(1h);
  }
  void TearDown() override {  // whatever came, the last good version stays, also at the next start
    EXPECT_EQ(used(*manager, lever), "1.1.0");
    // A new start reads only what was saved, so this also catches a forgery that was refused in
    // memory but written to the disk.
    EXPECT_EQ(used(*start(), lever), "1.1.0");
  }
};

TEST_F(Forged, OneChangedByte) {
  publish(newLever("1.2.0"));
  standins::Reply reply = current("catalog.json");
  // Flips the lowest bit of the byte in the middle; a digit 4 would become 5. The signature has to
  // notice it wherever it falls.
  reply.Body[reply.Body.size() / 2] ^= 1;
  prescribe("catalog.json", reply);
  EXPECT_TRUE(manager->Check(run).error().is(adapters::ErrBadSignature));
  EXPECT_EQ(manager->State().ErrorCode, "check_failed");
}

TEST_F(Forged, AnOlderCatalogSentAgain) {
  // The signatures are genuine, so only the remembered sequence number can tell that this catalog
  // is older.
  replay(old);
  EXPECT_TRUE(manager->Check(run).error().is(adapters::ErrCatalogSequenceStale));
}

TEST_F(Forged, AnOlderCatalogAfterAClockWasSetBack) {
  replay(old);
  // Thirty days back, the sequence rule has to hold all the same, as it doesn't depend on the
  // clock. What was downloaded counts as expired meanwhile.
  clock.advance(-24h * 30);
  EXPECT_TRUE(manager->Check(run).error().is(adapters::ErrCatalogSequenceStale));
  EXPECT_TRUE(manager->State().ClockBehind);
  EXPECT_EQ(info(*manager, lever).ErrorCode, "expired");
  // The server is honest again, yet Check still refuses, now because of the clock alone.
  server->forget();
  EXPECT_TRUE(manager->Check(run).error().is(ErrClockBehind));
  // Once the clock is right, checking works again. The fixture's last look needs this too, as
  // 1.1.0 can't be used while it counts as expired.
  clock.advance(24h * 30);
  EXPECT_TRUE(manager->Check(run));
}

TEST_F(Forged, APackageOfAnotherSize) {
  const auto release = publish(newLever("1.2.0"));
  const std::string path = fmt::format("{}/adapters/packages/{}.json", standins::Publisher::Host, release.SHA256);
  // One byte more than the signed size stops the download at its limit. One byte less, as below,
  // passes the limit and fails at the digest.
  server->prescribe(path, {.Body = newLever("1.2.0") + " "});
  EXPECT_EQ(why(manager->Check(run)), "firstparty.lever: download exceeds size limit");
  server->prescribe(path, {.Body = newLever("1.2.0").substr(1)});
  EXPECT_EQ(why(manager->Check(run)), "firstparty.lever: integration package integrity mismatch");
  EXPECT_EQ(info(*manager, lever).ErrorCode, "update_failed");
}

TEST_F(Forged, APackageFromAnUnsafePlace) {
  const auto release = publish(newLever("1.2.0"));
  // The address in the catalog is fine; it is the redirect that leads to plain HTTP.
  server->prescribe(fmt::format("{}/*", standins::Publisher::Host),
                    standins::Reply::redirect("http://recipes.quillon/a.json"));
  EXPECT_THAT(why(manager->Check(run)), HasSubstr("adapter download requires an HTTPS URL"));
}

TEST_F(Forged, AVersionWithOtherBytes) {
  // The publisher signs this catalog, so the signature holds. It is refused because 1.1.0 was seen
  // before with another digest.
  publisher.Change([](adapters::Catalog& catalog) { catalog.Releases.back().SHA256 = std::string(64, 'a'); });
  EXPECT_EQ(why(manager->Check(run)), "immutable integration version firstparty.lever@1.1.0 changed digest");
}

TEST_F(Forged, APackageThatIsntWhatWasSigned) {
  publish(Recipe("1.0.0"));
  // The signed release now names acme.org while the recipe in the package is for acme.com.
  publisher.Change([](adapters::Catalog& catalog) { catalog.Releases.back().Hosts = {"acme.org"}; });
  // Check passes, because the package isn't downloaded before the approval. The contradiction
  // comes out when UpdateApproved compares the package with what was signed.
  ASSERT_TRUE(manager->Check(run));
  const IntegrationInfo shown = info(*manager, acme);
  EXPECT_EQ(why(manager->UpdateApproved(run, acme, shown.AvailableDigest, shown.AvailablePolicy)),
            "firstparty.acme: signed site scope does not match recipe hosts");
  EXPECT_EQ(used(*manager, acme), "unknown");
}

TEST_F(Outside, WithoutConfirmationDownloadedVersionsPause) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  publish(newLever("1.1.0"));
  ASSERT_TRUE(manager->Check(run));
  prescribe("timestamp.json", {.Status = 503});
  // After one day without confirmation, Check still succeeds and the reason is only told by
  // TimestampError().
  clock.advance(24h);
  EXPECT_TRUE(manager->Check(run));  // it is still fresh
  EXPECT_TRUE(manager->TimestampError()->is(ErrTimestampUnavailable));
  const uint64_t before = manager->Revision();
  // Eight days in all are too long: Check fails, and the downloaded version pauses until the
  // catalog is confirmed.
  clock.advance(24h * 7);
  EXPECT_TRUE(manager->Check(run).error().is(ErrFreshnessTimestamp));
  EXPECT_NE(manager->Revision(), before);
  EXPECT_THAT(used(*manager, lever), HasSubstr("metadata expired"));
  EXPECT_EQ(used(*manager, "firstparty.ashby"), shipped("firstparty.ashby"));  // this build's own
  // This also drops the prescribed 503. The next check gets a real timestamp, and 1.1.0 is usable
  // again without being reinstalled by hand.
  server->forget();
  ASSERT_TRUE(manager->Check(run));
  EXPECT_EQ(used(*manager, lever), "1.1.0");
}

// ---- the state file -----------------------------------------------------------------------------------------------

TEST_F(Outside, TrustHistoryIsNeverLostSilently) {
  auto manager = start();
  publish(newLever("1.1.0"));
  ASSERT_TRUE(manager->Check(run));
  const auto path = dir / "state.json";
  const std::string good = *files::read(path);
  // Each case starts from the good file and changes one spot. The first line makes sure that the
  // text is there, as a replacement that hits nothing would test nothing.
  const auto begins = [&](std::string_view from, std::string_view to) {
    EXPECT_TRUE(text::contains(good, from)) << from;
    files::writeAtomic(path, text::replaceAll(good, from, to)).value();
    return why(Manager::New(config()));
  };
  EXPECT_EQ(begins("\"schema\":1", "\"schema\":2"), "invalid integration cache state; refusing to reset trust history");
  EXPECT_EQ(begins("\"active\"", "\"other\""), "invalid integration cache state; refusing to reset trust history");
  EXPECT_EQ(begins("\"catalogBytes\"", "\"other\""),
            "integration cache lost its authenticated catalog; refusing to reset trust history");
  // Puts a 1 in front of the number, so that a 2 becomes 12. The saved sequence then no longer
  // agrees with the signed catalog.
  EXPECT_THAT(begins("\"sequence\":", "\"sequence\":1"), StartsWith("verify cached integration catalog: "));
  EXPECT_EQ(begins("\"timestampSequence\":", "\"timestampsequence\":"), "fine");  // names of fields are read leniently
  EXPECT_EQ(begins("\"timestampSequence\":", "\"other\":"),
            "invalid integration freshness trust state; refusing to reset trust history");

  // A reset keeps whom it trusted, and nothing else.
  clock.advance(1s);
  // The file on the disk is still the one from the last case, without its timestamp sequence, so
  // Reset has to cope with harmed freshness data here.
  const auto fresh = Manager::Reset(config());
  ASSERT_TRUE(fresh) << fresh.error().text();
  // The choices are gone, so the shipped version is in use. The catalog was kept, which is why
  // 1.1.0 is on offer before any check.
  EXPECT_EQ(used(**fresh, lever), shipped());
  EXPECT_EQ(info(**fresh, lever).AvailableVersion, "1.1.0");
  ASSERT_TRUE((*fresh)->Check(run));
  EXPECT_EQ(used(**fresh, lever), "1.1.0");
}

TEST_F(Outside, AFullDiskStopsApplicationsOnlyAsLongAsItIsFull) {
  const auto manager = start();
  ASSERT_TRUE(manager->Check(run));
  publish(newLever("1.1.0"));
  manager->SetAutoUpdate(false).value();
  const auto aside = folder.path() / "aside";
  files::rename(dir, aside).value();
  files::writeAtomic(dir, "").value();  // nothing can be written below it
  EXPECT_FALSE(manager->Check(run));
  // While the new catalog can't be saved, applications get nothing at all, not even the shipped
  // version.
  EXPECT_THAT(used(*manager, lever), StartsWith("cannot persist integration security metadata: "));
  // Trying again fails quietly: the call succeeds, and the trouble stays visible in the state.
  EXPECT_TRUE(manager->ResumePending(run));
  EXPECT_EQ(manager->State().ErrorCode, "trust");

  files::remove(dir).value();
  files::rename(aside, dir).value();
  EXPECT_TRUE(manager->ResumePending(run));  // as every minute
  // 1.1.0 isn't installed, since automatic updates are off. Only the block is lifted.
  EXPECT_EQ(used(*manager, lever), shipped());
  EXPECT_EQ(manager->State().ErrorCode, "");
  EXPECT_EQ(info(*start(), lever).AvailableVersion, "1.1.0") << "the new catalog is saved";
}

TEST_F(Outside, ABuildWithoutKeysStillGetsItsDescriptions) {
  Config alone = config();
  // Without release keys load() leaves updates disabled, whatever the catalog's address is.
  alone.ReleaseKeys.clear();
  alone.TimestampKeys.clear();
  const auto manager = *Manager::New(std::move(alone));
  EXPECT_FALSE(manager->State().Enabled);
  EXPECT_TRUE(manager->Check(run).error().is(ErrUpdatesDisabled));
  // Nothing here calls FetchBaseline, so Check has fetched the descriptions even though it answers
  // that updates are disabled.
  EXPECT_EQ(used(*manager, lever), shipped());
}

}  // namespace
}  // namespace quillon::integrations
