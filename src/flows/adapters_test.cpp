// Which pages an adapter serves and how far it may go from there, without a browser.
#include "flows/adapters.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "flows/recipe_plan.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using adapters::Origin;

// The origin is the only thing that differs between the adapters made here, so a difference in
// their reach comes from it and not from the recipe. With "autoReady" set, the verified one isn't
// beta.
std::shared_ptr<const apply::Adapter> acme(Origin origin) {
  const auto recipe = adapters::LoadRecipe(
      R"({"schema":1,"id":"firstparty.acme","version":"1.0.0","variant":"default","source":"acme",)"
      R"("match":{"hosts":["acme.com"]},"form":{"roots":["form"]},)"
      R"("submit":{"buttons":["button"],"successText":"thank you for applying"},"autoReady":true})");
  EXPECT_TRUE(recipe) << recipe.error().text();
  return RecipeAdapter(adapters::BindRecipe(*recipe, origin).value());
}

Url at(std::string_view address) { return Url::parse(address).value(); }

// Order matters here: the search stops at the first match, and the generic adapter, known by its
// empty source, takes what no recipe wants. The near misses show why: a "gh_jid" without a value,
// a host that merely ends in the letters of "lever.co", and a company page beside the job pages of
// the same host all fall through to it.
TEST(Adapters, TheFirstThatAcceptsAnAddressServesIt) {
  const auto all = shippedAdapters(*shippedRecipes());
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"https://boards.greenhouse.io/acme/jobs/1", "greenhouse"},
      {"https://acme.com/jobs?gh_jid=1", "greenhouse"},
      {"https://acme.com/jobs?gh_jid=", ""},
      {"https://JOBS.lever.co:443/acme/1", "lever"},
      {"https://notlever.co/acme/1", ""},
      {"https://acme.com/jobs?ashby_jid=1", "ashby"},
      {"https://careers.smartrecruiters.com/acme", "smartrecruiters"},
      {"https://acme.gupy.io/jobs/1", "gupy"},
      {"https://vagas.solides.com.br/vaga/123", "solides"},
      {"https://vagas.solides.com.br/empresas", ""},
      {"https://acme.wd5.myworkdayjobs.com/x", "workday"}};
  // The empty entry is the generic adapter. Every source not listed must report itself as beta.
  const std::set<std::string_view> automatic{"greenhouse", "lever", "ashby", ""};  // fit to send without the user
  for (const auto& [address, source] : cases) {
    const auto found = std::ranges::find_if(all, [&](const auto& adapter) { return adapter->Match(at(address)); });
    ASSERT_NE(found, all.end());
    EXPECT_EQ((*found)->Source(), source) << address;
    EXPECT_EQ((*found)->Beta(), !automatic.contains(source)) << address;
    EXPECT_EQ((*found)->MinTimeout(), source == "workday" ? 15min : 0s) << address;
  }
}

TEST(Adapters, ARecipeReachesItsHostsOnly) {
  const auto confined = acme(Origin::Verified);
  EXPECT_FALSE(confined->Beta());
  EXPECT_EQ(confined->Info().Origin, "verified");
  // The run isn't alone, yet there is a limit, because a verified recipe is confined in any case.
  const auto reach = confined->Reach(at("https://acme.com/jobs/1"), false).value();
  // Subdomains are covered. Plain http, a user name in the address and a host that only ends in
  // the same letters are not.
  for (const auto& [address, covered] : std::vector<std::pair<std::string, bool>>{{"https://jobs.acme.com/1", true},
                                                                                  {"http://acme.com/1", false},
                                                                                  {"https://me@acme.com/1", false},
                                                                                  {"https://evilacme.com/1", false}}) {
    const Url url = at(address);
    EXPECT_EQ(reach.Navigate(&url), covered) << address;
    EXPECT_EQ(reach.Fill(&url), covered) << address;
    EXPECT_EQ(confined->AuthorizesDestination(url), covered) << address;
  }
  // The checks take a pointer, and null stands for an address that isn't known: it is refused.
  EXPECT_FALSE(reach.Fill(nullptr));
  const auto trusted = acme(Origin::Bundled);
  // A bundled recipe with somebody watching has no limit at all, so there is no Reach to ask.
  EXPECT_FALSE(trusted->Reach(at("https://acme.com/"), false));
  const Url elsewhere = at("https://anywhere.test/?acme=1");
  EXPECT_FALSE(trusted->Reach(elsewhere, true).value().Fill(&elsewhere)) << "while nobody watches";
  // Without confinement even plain http to an unknown host is authorized, since the question ends
  // before the recipe's hosts are looked at.
  EXPECT_TRUE(trusted->AuthorizesDestination(at("http://anywhere.test/")));
}

TEST(Adapters, ApplicationsOpenAtTheAddressOfTheirForm) {
  constexpr std::string_view lever = "https://jobs.lever.co/acme/1",
                             greenhouse = "https://boards.greenhouse.io/acme/jobs/1";
  const auto entries = [](std::string_view posting) {
    std::string text;
    const auto recipes = shippedRecipes();
    // The entries of all matching recipes are strung together, so a second recipe that took the
    // same posting would show up as a longer text.
    for (const auto& adapter : shippedAdapters(*recipes))
      if (adapter->Match(at(posting)) && !adapter->Source().empty()) text += adapter->Entry(at(posting)).text();
    return text;
  };
  EXPECT_EQ(entries(lever), fmt::format("{}/apply", lever));
  // A posting that is already the form's address keeps its query and doesn't get "/apply" twice.
  EXPECT_EQ(entries(fmt::format("{}/apply?x=1", lever)), fmt::format("{}/apply?x=1", lever));
  EXPECT_EQ(entries(greenhouse), greenhouse);
}

TEST(Adapters, AnEmbeddingPageMayLoadButNotBeFilled) {
  const auto recipe = adapters::LoadRecipe(
      R"({"schema":1,"id":"firstparty.greenhouse","version":"9.0.0","variant":"default","source":"greenhouse",)"
      R"("match":{"hosts":["greenhouse.io"],"queryParams":["gh_jid"]},"navigation":{"iframe":"iframe#grnhse_iframe"},)"
      R"("form":{"roots":["form"]},"submit":{"buttons":["button"],"successText":"thank you for applying"}})");
  ASSERT_TRUE(recipe) << recipe.error().text();
  const auto adapter = RecipeAdapter(adapters::BindRecipe(*recipe, Origin::Verified).value());
  // Only the first address carries the mark. The second has the same path with another query, the
  // third another path, and the fourth lies on the recipe's own host.
  const Url page = at("https://acme.com/careers?gh_jid=1"), reloaded = at("https://acme.com/careers?x=2"),
            elsewhere = at("https://acme.com/other"), form = at("https://boards.greenhouse.io/embed/job_app");
  EXPECT_TRUE(adapter->Match(page) && adapter->AuthorizesDestination(page));
  EXPECT_FALSE(adapter->AuthorizesDestination(at("http://acme.com/careers?gh_jid=1")));
  // A job board can carry the same parameter in its links, so the mark proves nothing there.
  EXPECT_FALSE(adapter->AuthorizesDestination(at("https://www.indeed.com/job?gh_jid=1")));
  const auto reach = adapter->Reach(page, false).value();
  EXPECT_TRUE(reach.Navigate(&page) && reach.Navigate(&reloaded) && reach.Navigate(&form));
  // The page around the frame may be shown but gets no answers: those belong to the form on the
  // site's host.
  EXPECT_FALSE(reach.Navigate(&elsewhere) || reach.Fill(&page));
  EXPECT_TRUE(reach.Fill(&form));
}

TEST(Plans, AFlowsOwnSpecificationIsWidened) {
  const RecipePlan plan{.Submit = {.Buttons = {"#a", "#b"},
                                   .ButtonText = "Send",
                                   .SuccessText = "(?i)got it",
                                   .Errors = ".e",
                                   .TimeoutMs = 5000},
                        .Strict = true};
  // The flow's own values come first and the plan adds to them. A button that both name appears
  // once, and errors of a single space count as none, so the plan's ".e" takes their place.
  const auto both = ExtendSubmitSpec(
      {.Buttons = {"#a"}, .ButtonText = "Submit", .SuccessText = "(?i)sent", .Errors = " ", .Timeout = 9s}, plan);
  EXPECT_THAT(both.Buttons, testing::ElementsAre("#a", "#b"));
  EXPECT_EQ(both.ButtonText, "(?:Submit)|(?:Send)");
  // Each side gets a group of its own, so an alternative or a flag inside one can't spill into the
  // other.
  EXPECT_EQ(both.SuccessText, "(?:(?i)sent)|(?:(?i)got it)");
  EXPECT_EQ(both.Errors, ".e");
  EXPECT_EQ(both.Timeout, 9s);
  // An empty plan must add no alternative: "(?:Submit)|(?:)" would match any text.
  EXPECT_EQ(ExtendSubmitSpec({.ButtonText = "Submit"}, {}).ButtonText, "Submit");
}

// Conditions within a variant all have to hold, and the default is taken only when no other
// variant fits. Two that fit are an error that names both, since filling in the wrong form would
// be worse than stopping.
TEST(Plans, VariantsAreToldApart) {
  List<adapters::RecipeVariant> variants;
  variants.push_back({.Name = "usual", .Default = true});
  variants.push_back({.Name = "path", .When = {.PathPrefix = "/jobs", .PathSuffix = "/apply"}});
  variants.push_back({.Name = "shown", .When = {.Selectors = {"#a", "#b"}}});
  const auto route = [&](std::string_view path, const std::set<std::string>& present) -> std::string {
    const auto index =
        RouteVariant(variants, path, [&](const std::string& selector) { return present.contains(selector); });
    return index ? variants[*index].Name : index.error().text();
  };
  // The slash at the end of the path doesn't keep "/apply" from matching as its suffix.
  EXPECT_EQ(route("/jobs/1/apply/", {"#a"}), "path");
  EXPECT_EQ(route("/jobs/1", {"#a", "#b"}), "shown");
  // "shown" wants both selectors; with "#a" alone it is out and the default remains.
  EXPECT_EQ(route("/jobs/1", {"#a"}), "usual");
  EXPECT_EQ(route("/jobs/1/apply", {"#a", "#b"}),
            "apply: more than one recipe form variant matches this page: path, shown");
}

}  // namespace
}  // namespace quillon::flows
