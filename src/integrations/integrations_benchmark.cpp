// What signed site descriptions cost: believing the largest catalog, and asking before an application.
#include <benchmark/benchmark.h>

#include "adapters/authority.h"
#include "base/digest.h"
#include "integrations/ledger_internal.h"
#include "integrations/manager.h"
#include "server/signing.h"

namespace quillon::integrations {
namespace {

// One moment for the whole run: the catalog is issued at it and expires seven days later, so no
// measurement meets an expired one.
const Time now = Time::now().utc();
// The same key signs the catalogs here and is the one release key in config(), without which no
// signature would verify.
const standins::SigningKey key = standins::SigningKey::make();

// Doubled braces come out as single ones and {0} is the site's number: recipe(3) has the id
// firstparty.site3 and the host site3.com.
std::string recipe(int site) {
  return fmt::format(
      R"({{"schema":1,"id":"firstparty.site{0}","version":"1.0.0","variant":"default","source":"site{0}",)"
      R"("match":{{"hosts":["site{0}.com"]}},"form":{{"roots":["#form"]}},)"
      R"("submit":{{"buttons":["#send"],"successText":"thank you"}}}})",
      site);
}

// The policy text comes from the recipe itself, bound as a verified one, so that the catalog's
// permissions and the saved approvals agree with the package.
std::string permissionsOf(std::string_view document) {
  const auto recipe = *adapters::LoadRecipe(document);
  return adapters::RecipePolicy(adapters::BindRecipe(recipe, adapters::Origin::Verified)->Authority);
}

// As large as it may be: 512 sites with eight versions each.
adapters::Catalog largest() {
  adapters::Catalog catalog{.Schema = 1, .Sequence = 7, .IssuedAt = now, .ExpiresAt = now + 24h * 7};
  for (int site = 0; site < 512; ++site) {
    // Recipe and policy are computed once per site, since its eight releases share them. Only
    // version 1.0.0 carries the digest of the real document; the other seven get made-up digests
    // and can't be loaded. substr(11) cuts off "firstparty.", which leaves "site3" for site 3.
    const std::string document = recipe(site), id = fmt::format("firstparty.site{}", site);
    const std::string policy = permissionsOf(document);
    for (int version = 0; version < 8; ++version)
      catalog.Releases.push_back(
          {.ID = id,
           .Source = id.substr(11),
           .Variants = {"default"},
           .Version = *adapters::ParseVersion(fmt::format("1.{}.0", version)),
           .URL = fmt::format("https://recipes.quillon/adapters/{}/{}.json", id, version),
           .SHA256 = version == 0 ? sha256Hex(document) : sha256Hex(id + std::to_string(version)),
           .Size = int64_t(document.size()),
           .Channel = "stable",
           .Notes = "Fills in the new question about the notice period.",
           .PackageSchema = 1,
           .RuntimeAPI = {*adapters::ParseVersion("1.0.0"), *adapters::ParseVersion("2.0.0")},
           .Permissions = {1, policy.substr(2)},
           .Hosts = {id.substr(11) + ".com"}});
  }
  return catalog;
}

// No timestamp keys, so only the catalog's own expiry counts, and no folder: a ledger with this
// configuration reads and writes no files until Dir is set.
Config config() {
  return {.ReleaseKeys = {{"key", {key.publicKey()}}}, .Runtime = {.API = *adapters::ParseVersion("1.0.0")}};
}

// Writing and signing the catalog come before the loop, so only the signature check and the
// reading are timed.
void VerifyAndLoadCatalog(benchmark::State& state) {
  const std::string document = json::write(largest()), signature = key.sign(document);
  const Config with = config();
  for (auto _ : state) {
    const auto verified = VerifierOf(with).VerifyCatalog({.Catalog = document, .Signature = signature});
    benchmark::DoNotOptimize(*ReadCatalog(verified->Catalog, with));
  }
  state.counters["KiB"] = double(document.size()) / 1024;
}
BENCHMARK(VerifyAndLoadCatalog)->Unit(benchmark::kMillisecond);

// Twenty downloaded integrations in use, each verified anew, beside the largest catalog.
void Resolve(benchmark::State& state) {
  // The folder is filled as an earlier run would have left it. Hash and sequence must belong to
  // the saved catalog, or loading it fails on the trust state.
  const auto folder = *files::TemporaryFolder::create();
  SavedState saved;
  saved.CatalogBytes.value = json::write(largest());
  saved.Signature.value = key.sign(saved.CatalogBytes.value);
  saved.Sequence = 7;
  saved.CatalogHash = sha256Hex(saved.CatalogBytes.value);
  saved.IssuedAt = now;
  for (int site = 0; site < 20; ++site) {
    const std::string document = recipe(site), digest = sha256Hex(document),
                      id = fmt::format("firstparty.site{}", site);
    WriteDurably(folder.path() / "packages" / (digest + ".json"), document).value();
    // Approved is enough beside Active: the ledger derives the missing grants when it loads.
    saved.Choices.Active[id] = digest;
    saved.Choices.Approved[id] = permissionsOf(document);
  }
  WriteDurably(folder.path() / "state.json", json::write(saved)).value();
  Config with = config();
  with.Dir = folder.path();
  const auto manager = Manager::New(std::move(with)).value();
  // The count is compared so that a Resolve which drops packages doesn't pass for a fast one.
  for (auto _ : state)
    if (manager->Resolve()->Packages.size() != 20) state.SkipWithError("not resolved");
}
BENCHMARK(Resolve)->Unit(benchmark::kMillisecond);

void ShowState(benchmark::State& state) {
  const Config with = config();
  Ledger ledger(with);
  // The catalog is put in directly, without Load, so that the loop times Refresh alone.
  ledger.Catalog = *ReadCatalog(largest(), with);
  for (auto _ : state) ledger.Refresh();
}
BENCHMARK(ShowState)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace quillon::integrations
