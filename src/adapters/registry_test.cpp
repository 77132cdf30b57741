/*
 * Checks the real recipe documents and the authority of the known sites, and that both stay as
 * they were published. document() reads a real file, while recipe() writes a made-up one for rules
 * that a real document would not break. refusalToBind() runs loading and binding alone, without a
 * registry. Two tables of digests pin the policies and the documents, so a change in that data
 * shows up as a failure here.
 */
#include "adapters/registry.h"

#include <gmock/gmock.h>

#include "adapters/application_sites.h"
#include "base/digest.h"
#include "base/files.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

using ::testing::StartsWith;

// "firstparty.lever" is read from lever.json. A file that cannot be read gives an empty text,
// which LoadRecipe refuses, so the failure shows in the test that uses it.
std::string document(std::string_view id) {
  const auto site = text::withoutPrefix(id, "firstparty.");
  return files::read(files::fs::path(QUILLON_RECIPES) / (std::string(site) + ".json")).value_or("");
}

// match is the inside of the match object. more follows right after that object, so it must begin
// with a comma.
std::string recipe(std::string_view id, std::string_view source, std::string_view match, std::string_view more = "") {
  return fmt::format(R"({{"schema":1,"id":"{}","version":"1.0.0","variant":"default","source":"{}","match":{{{}}}{},)"
                     R"("form":{{"roots":["#form"]}},"submit":{{"buttons":["#send"],"successText":"thank you"}}}})",
                     id, source, match, more);
}
std::string refusalToBind(std::string_view document) {
  // The document has to load, since only the binding is judged. It is bound as a verified recipe,
  // not as a bundled one.
  const auto bound = BindRecipe(LoadRecipe(document).value(), Origin::Verified);
  if (bound) return "accepted";
  EXPECT_TRUE(bound.error().is(ErrRecipeNotAuthorized));
  return std::string(text::withoutPrefix(bound.error().text(), "apply: recipe not authorized: "));
}

TEST(Registry, ThisBuildsRecipesAreInstalledAndNoOthers) {
  BundledRecipes bundled;
  for (const auto& known : BaselineRecipes()) {
    const auto installed = bundled.Install(document(known.ID));
    ASSERT_TRUE(installed) << known.ID << ": " << installed.error().text();
    EXPECT_EQ((*installed)->ID(), known.ID);
    // Compares the pointers: the second install gives back the object of the first.
    EXPECT_EQ(*bundled.Install(document(known.ID)), *installed);  // the same one twice
  }
  const auto files = std::ranges::count_if(files::fs::directory_iterator(QUILLON_RECIPES),
                                           [](const auto& file) { return file.path().extension() == ".json"; });
  // Install was called only for documents of known sites, so a file without a site makes the two
  // counts differ.
  ASSERT_EQ(bundled.All().size(), size_t(files)) << "a document belongs to no site of application_sites.cpp";
  // The other way round: each site must have an installed document.
  for (const auto& site : ApplicationSites()) EXPECT_NE(bundled.Find(site.ID), nullptr) << site.ID;
  EXPECT_EQ(bundled.All().front()->ID(), "firstparty.ashby");
  EXPECT_EQ(bundled.All().back()->ID(), "firstparty.workday");

  // One space more leaves id and version as they are but changes the digest, and that alone is
  // enough for a refusal.
  const auto changed = bundled.Install(document("firstparty.lever") + " ");
  EXPECT_EQ(changed.error().text(),
            fmt::format("apply: recipe not authorized: firstparty.lever@{} is not this build's baseline recipe",
                        bundled.Find("firstparty.lever")->Version()));
  EXPECT_EQ(bundled.Find("firstparty.lever", "other"), nullptr);
  EXPECT_EQ(bundled.Find("firstparty.other"), nullptr);
}

TEST(Registry, AVersionStandsForTheSameBytesForEver) {
  BundledRecipes bundled;
  ASSERT_TRUE(bundled.Install(document("firstparty.lever")));
  Registry registry(bundled);
  // The registry already holds these bytes from the bundled recipes, so this succeeds without
  // adding an entry.
  const auto same = registry.InstallVerified(document("firstparty.lever"));
  ASSERT_TRUE(same);
  EXPECT_EQ(registry.BindDigest((*same)->Digest())->Origin, Origin::Bundled);  // the earlier one stays

  // Loading and binding still succeed here. It is the store that refuses, as the key is taken by
  // another digest.
  const auto other = registry.InstallVerified(document("firstparty.lever") + " ");
  EXPECT_TRUE(other.error().is(ErrRecipeVersionExists)) << other.error().text();

  // This source has no installed site. The recipe is accepted all the same, but its binding is
  // confined.
  const auto fresh = registry.InstallVerified(recipe("firstparty.acme", "acme", R"("hosts":["acme.com"])"));
  ASSERT_TRUE(fresh) << fresh.error().text();
  EXPECT_TRUE(registry.BindDigest((*fresh)->Digest())->Confined());
  EXPECT_TRUE(registry.BindDigest("00").error().is(ErrRecipeNotFound));
}

TEST(Authority, KeepsEachRecipeToItsSite) {
  const std::string_view ready = R"(,"autoReady":true)";
  EXPECT_EQ(refusalToBind(recipe("firstparty.lever", "lever", R"("hosts":["lever.co"])", ready)), "accepted");
  // The hosts must be those of the installed authority: even "jobs.lever.co", which lies below
  // "lever.co", is refused.
  EXPECT_EQ(refusalToBind(recipe("firstparty.lever", "lever", R"("hosts":["jobs.lever.co"])")),
            R"(match.hosts entry "jobs.lever.co" is outside the installed host authority)");
  EXPECT_EQ(refusalToBind(recipe("firstparty.lever", "ashby", R"("hosts":["lever.co"])")),
            R"(adapter "firstparty.lever" source "ashby" is not "lever")");
  EXPECT_EQ(refusalToBind(recipe("firstparty.lever", "lever", R"("hosts":["lever.co"],"queryParams":["gh_jid"])")),
            R"(match.queryParams entry "gh_jid" is outside the installed host authority)");

  EXPECT_EQ(refusalToBind(recipe("firstparty.acme", "acme", R"("hosts":["acme.com"])", ready)), "accepted");
  EXPECT_EQ(refusalToBind(recipe("other.acme", "acme", R"("hosts":["acme.com"])")),
            "new integrations must use firstparty.<source>");
  // The source alone ties a recipe to the installed site, so another id with an unrelated host
  // does not get past it.
  EXPECT_EQ(refusalToBind(recipe("other.lever", "lever", R"("hosts":["acme.com"])")),
            "this source still requires its installed native adapter");
  EXPECT_EQ(refusalToBind(recipe("firstparty.acme", "acme", R"("hosts":["acme.com"],"queryParams":["id"])")),
            "generic recipes cannot authorize query markers or embedded origins");
  // A host stands for its subdomains too, so a public suffix such as "co.uk" would cover countless
  // unrelated sites.
  for (const auto host : {"co.uk", "br.indeed.com", "linkedin.com"})
    EXPECT_EQ(refusalToBind(recipe("firstparty.acme", "acme", fmt::format(R"("hosts":["{}"])", host))),
              "restricted recipe host");

  // Called directly, because refusalToBind() needs a document and expects another kind of error.
  EXPECT_EQ(BindRecipe(nullptr, Origin::Verified).error().text(), "apply: bundled recipe unavailable: nil recipe");
}

// The digest stands in signed releases and in what users approved: when this test fails, put the old bytes back.
TEST(Authority, PoliciesNeverChange) {
  const HostAuthority* lever = FirstPartyAuthority("firstparty.lever");
  // The text is compared as it is written, so the order of the fields counts, and so does the null
  // that stands for a list.
  EXPECT_EQ(
      json::write(*lever),
      R"x({"Source":"lever","Hosts":["lever.co"],"QueryParams":null,"FillEndpoints":null,)x"
      R"x("UploadEndpoints":["^https://(jobs|api)(\\.eu)?\\.lever\\.co/parseResume([/?]|$)"],"AutoSubmit":true})x");
  std::map<std::string_view, std::string_view> policies{
      {"firstparty.ashby", "1:3d078cef321b0675ac4aa6d8047838790a0cb5a048d38efcd8522e8235d64e7c"},
      {"firstparty.greenhouse", "1:d4edbf8373875f790465ee72c0bd8d58ed2751379b3f35d41c42680848846f47"},
      {"firstparty.gupy", "1:a7e59a71536d216c3d9fc3dcd04d17c414fd444af5f5a058088ac216556c94a4"},
      {"firstparty.lever", "1:f0bae3bbbca6e2a07c7ccb565c7a92c77c8e25318b95d48eb525be70b709f7de"},
      {"firstparty.smartrecruiters", "1:621efc1dfc2aa98c37f09c02b2767b5b6b648b3c381af638d9a029eea275e806"},
      {"firstparty.solides", "1:35ad98708286ba88186d72722d040382b4f03ff3200f38999f87e4b116beae9e"},
      {"firstparty.workday", "1:1e414fad959792d65caf0c85bb212cedd49d11d451fa1d2cd4cd0250fe3e91ce"},
  };
  // For a site missing from the table, [] adds an empty text that does not equal its policy, so
  // the check fails.
  for (const auto& site : ApplicationSites()) EXPECT_EQ(RecipePolicy(site.Authority), policies[site.ID]) << site.ID;
  // A site that was removed leaves the table larger than the list. A new one does not, as the loop
  // above has added it.
  EXPECT_EQ(policies.size(), ApplicationSites().size()) << "a site is gone";
}

// Programs that know a version refuse other bytes under its name, and with them every later update: when this test
// fails, raise the document's version and add its line. Lines never change.
TEST(Documents, HaveAVersionForEachChange) {
  const std::map<std::string, std::string_view> published{
      {"firstparty.ashby 1.0.0", "470d424a972b783f491bad298713ce3bb254dca685515a4b96aac32c4874851c"},
      {"firstparty.ashby 1.0.1", "d43ee27b8731d4b77f603e1c1982b26e9b9536766889b1792344194582bee00b"},
      {"firstparty.greenhouse 1.0.0", "9d070f0c8ea61e020cf3484ea84450d0b42c58ecccf0262bfe9e275cbfe8e4cb"},
      {"firstparty.greenhouse 1.0.1", "c92907e6f58e0afd7c9704b4872d257f75b678f1b7de24ada31291e42ee66683"},
      {"firstparty.gupy 1.0.0", "3b5c22230e768ef1911ded71490f34a25f5e4679f3271f2225de4624239aa675"},
      {"firstparty.lever 1.0.0", "fd74807784489db87bb8b2826eb77c617b589576d12f5b1b61052a42a841cf25"},
      {"firstparty.lever 1.0.1", "89aa3d0d3cf942293018f691d0eb2206aa04b9be7d42419c9030a857cf3b719d"},
      {"firstparty.smartrecruiters 1.0.0", "b1a3af483cfc26ba1573445517e95384dcc16931c152cd5694a533cce7cdc45e"},
      {"firstparty.smartrecruiters 1.0.1", "8e200e2e5d70758c37a37f8941b886f713b7937e93e88e90a27ae3c3e5897f0e"},
      {"firstparty.solides 1.0.0", "b4be6c19d822afa02cde8cf7422334c031d6a58fc21046861c0f1c104574f92a"},
      {"firstparty.workday 1.0.0", "8ce58f3fc661ae6d4a039f43d1cb8c77512c0b00b2ae26e1aa7b79ac2c7a2d9d"},
      {"firstparty.workday 1.1.0", "b61ed57685bac322d4bf938d64f008e6cbb3244d2102b457e3440f11211e9cfb"},
  };
  for (const auto& site : ApplicationSites()) {
    const std::string text = document(site.ID), name = std::string(site.ID) + " " + LoadRecipe(text).value()->Version();
    const auto known = published.find(name);
    // A document changed under its old version meets the old digest, and a raised version without
    // a line meets the empty text; both fail.
    EXPECT_EQ(known == published.end() ? "" : known->second, sha256Hex(text)) << name;
  }
}

TEST(Authority, EndpointPatternsCoverWhatFormsSend) {
  const auto known = [](std::string_view id) { return *FirstPartyAuthority(id); };
  const std::string formCalls = known("firstparty.ashby").FillEndpoints[0];
  // The patterns for steps are matched against the method, a space and the address, the others
  // against the address alone.
  const std::pair<std::string, std::string_view> covered[] = {
      {known("firstparty.greenhouse").FillEndpoints[0],
       "https://grnhse-prod-jben-us-east-1.s3.us-east-1.amazonaws.com/x"},
      {known("firstparty.lever").UploadEndpoints[0], "https://jobs.eu.lever.co/parseResume"},
      {formCalls, "https://jobs.ashbyhq.com/api/non-user-graphql?op=ApiCreateFileUploadHandle"},
      {known("firstparty.gupy").StepEndpoints[1],
       "PUT https://private-api.gupy.io/curriculum-management/candidate/curriculum/7/social-media/3?a=1"},
      {known("firstparty.solides").StepEndpoints[0],
       "POST https://apigw.solides.com.br/applicants-v2/jobs/v4/applicants"}};
  for (const auto& [pattern, request] : covered) EXPECT_TRUE(Pattern(pattern).matches(request)) << request;
  // Filling a form may ask for a file upload but must not send the application, so the call that
  // submits stays outside the pattern.
  EXPECT_FALSE(Pattern(formCalls).matches(
      "https://jobs.ashbyhq.com/api/non-user-graphql?op=ApiSubmitSingleApplicationFormAction"));
}

}  // namespace
}  // namespace quillon::adapters
