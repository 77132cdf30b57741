/*
 * Lets a test run a real Manager against a server that the fixture starts itself. Requests from
 * the manager's client reach answer(), which checks host and token and then asks the publisher; a
 * reply set with prescribe() is given to the server instead. Publisher and manager share one
 * manual clock, so a test moves time for both at once. A test usually publishes, calls start(),
 * and then reads the outcome through info(), used() and why().
 */
#pragma once
// For tests: everything that the manager meets outside. A real publisher signs real documents, which arrive over TLS
// from the service's own host; every answer can be replaced by another one.
#include <gmock/gmock.h>

#include "adapters/registry.h"
#include "base/digest.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "integrations/keys.h"
#include "integrations/manager.h"
#include "server/server.h"
#include "service/publisher.h"

namespace quillon::integrations {

inline constexpr std::string_view ServiceHost = "service.quillon";

// A description of a site that the program doesn't know.
inline std::string Recipe(std::string_view version, std::string_view host = "acme.com", std::string_view id = "acme") {
  // Doubled braces are fmt's way to write a single one. The id goes in twice: "acme" gives the id
  // "firstparty.acme" and the source "acme", so both always agree.
  return fmt::format(
      R"({{"schema":1,"id":"firstparty.{2}","version":"{0}","variant":"default","source":"{2}","match":{{"hosts":["{1}"]}},)"
      R"("form":{{"roots":["#form"]}},"submit":{{"buttons":["#send"],"successText":"thank you"}}}})",
      version, host, id);
}

class Outside : public testing::Test {
 protected:
  static constexpr std::string_view acme = "firstparty.acme", lever = "firstparty.lever";
  const Context run;
  const files::TemporaryFolder folder = *files::TemporaryFolder::create();
  const files::fs::path dir = folder.path() / "integrations";
  ManualClock clock{Time::now().utc()};
  standins::Publisher publisher{{}, QUILLON_RECIPES, clock};
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(folder.path() / "authority");
  std::string goodToken = "good";  // that the service takes
  // The handler captures this and reads goodToken and publisher. Members are destroyed in reverse
  // order, so the server has to stay declared after them, or a late request could meet members
  // that are already gone.
  std::unique_ptr<standins::Server> server = *standins::Server::start(
      {.Certificates = authority}, [this](const standins::Request& request) { return answer(request); });
  standins::Environment environment;
  std::unique_ptr<net::Client> http;
  Gate applying;

  struct Account final : Credentials {
    std::string token;    // empty: signed out
    std::string renewed;  // what a refused token becomes
    Result<std::string> Token(const Context&, const Url& address) override {
      // Other hosts get an empty token and no error, so a download from elsewhere never carries
      // the service's token.
      if (address.Host != ServiceHost) return std::string();
      if (token.empty()) return fail(ErrSignInToDownload);
      return token;
    }
    Result<std::string> Refresh(const Context&, const Url&, std::string_view) override {
      if (renewed.empty()) return fail(ErrSignInToDownload);
      // The renewed token is stored too, so the next call of Token() returns it. To play a token
      // that expires, set goodToken and renewed to the same new value.
      return token = renewed;
    }
  };
  std::shared_ptr<Account> account = std::make_shared<Account>();
  std::shared_ptr<adapters::BundledRecipes> recipes = std::make_shared<adapters::BundledRecipes>();

  Outside() {
    // The environment has to lead to the server before the client is made, so that the client is
    // created in the prepared surroundings.
    environment.leadTo(*server, *authority);
    http = std::make_unique<net::Client>();
    account->token = "good";
  }

  standins::Reply answer(const standins::Request& request) {
    // The host is checked first: an unknown one gets 404 even where the path would need a sign-in.
    // Of the known hosts, a wrong token gets 401, and a path that the publisher doesn't know gets
    // 404.
    if (request.Host != ServiceHost && request.Host != standins::Publisher::Host) return {.Status = 404};
    if (standins::Publisher::WantsSignIn(request) && request.header("Authorization") != "Bearer " + goodToken)
      return {.Status = 401};
    return publisher.Answer(request).value_or(standins::Reply{.Status = 404});
  }

  // As the program has it, with two of its sites.
  Config config() {
    const Keys keys = *ReadKeys(publisher.ReleaseKeys(), publisher.TimestampKeys(), {});
    const auto one = *adapters::ParseVersion("1.0.0");
    Config config{.Dir = dir,
                  .CatalogURL = fmt::format("https://{}/adapters/catalog.json", ServiceHost),
                  .HTTP = http.get(),
                  .Credentials = account,
                  .ReleaseKeys = keys.Release,
                  .TimestampKeys = keys.Timestamp,
                  .Runtime = {.API = one},
                  .Cohort = "test",
                  .Applying = &applying,
                  .Clock = &clock};
    // The lambda holds its own shared pointer to the recipes, so an installed package shows up in
    // the fixture's recipes and the callback doesn't depend on the fixture's member.
    config.Install = [recipes = recipes](const Package& package) -> Result<void> {
      TRY(recipes->Install(package.Data));
      return {};
    };
    // These entries name version, digest and policy but carry no Data. Only two sites are taken,
    // which keeps the expected list of integrations short.
    for (const auto& known : adapters::BaselineRecipes())
      if (known.ID == lever || known.ID == "firstparty.ashby")
        config.Baseline.push_back({.ID = std::string(known.ID),
                                   .Name = std::string(known.Name),
                                   .Version = std::string(known.Version),
                                   .Digest = std::string(known.Digest),
                                   .Policy = adapters::RecipePolicy(*adapters::FirstPartyAuthority(known.ID))});
    return config;
  }
  // Returns null after a recorded failure, as EXPECT doesn't end the test; a test that goes on has
  // to check the pointer.
  std::unique_ptr<Manager> start() {
    auto manager = Manager::New(config());
    EXPECT_TRUE(manager) << manager.error().text();
    return manager ? *std::move(manager) : nullptr;
  }

  adapters::Release publish(const std::string& document, std::string channel = "stable") {
    const auto release = publisher.Publish({document, std::move(channel)});
    EXPECT_TRUE(release) << release.error().text();
    return release.value_or(adapters::Release());
  }
  // The version that this build comes with.
  static std::string shipped(std::string_view id = lever) {
    for (const auto& known : adapters::BaselineRecipes())
      if (known.ID == id) return std::string(known.Version);
    return "none";
  }
  // The description of Lever with another version and, perhaps, something else changed.
  std::string newLever(std::string_view version) {
    // The replacement needs the exact spelling in lever.json, with one space after the colon, and
    // the version that shipped() returns. If either differs, the document stays as it is and no
    // new version comes out.
    return text::replaceAll(*files::read(files::fs::path(QUILLON_RECIPES) / "lever.json"),
                            fmt::format(R"("version": "{}")", shipped()), fmt::format(R"("version": "{}")", version));
  }
  void prescribe(std::string_view path, standins::Reply reply, int times = 1000) {
    server->prescribe(fmt::format("{}/adapters/{}", ServiceHost, path), std::move(reply), times);
  }
  // What the service answers now, to be sent again later.
  standins::Reply current(std::string_view path) {
    // Asks the publisher directly. Neither a prescribed reply nor the token check of answer() has
    // a say, so this is what was really published last.
    standins::Request request{.Method = "GET", .Path = fmt::format("/adapters/{}", path)};
    return *publisher.Answer(request);
  }
  void replay(const std::vector<std::pair<std::string, standins::Reply>>& answers) {
    for (const auto& [path, reply] : answers) prescribe(path, reply);
  }
  // Takes the catalog, the timestamp and both signatures as one matching set. Call it before
  // publishing something newer and hand the result to replay() afterwards, to play a service that
  // goes back to older documents.
  std::vector<std::pair<std::string, standins::Reply>> recorded() {
    std::vector<std::pair<std::string, standins::Reply>> answers;
    for (const std::string path : {"catalog.json", "catalog.json.sig", "timestamp.json", "timestamp.json.sig"})
      answers.emplace_back(path, current(path));
    return answers;
  }

  static std::string why(const auto& result) { return result ? "fine" : result.error().text(); }
  static IntegrationInfo info(const Manager& manager, std::string_view id) {
    for (const IntegrationInfo& info : manager.State().Integrations)
      if (info.ID == id) return info;
    return {};
  }
  // The version that an application would use, or why there is none.
  static std::string used(const Manager& manager, std::string_view id) {
    // Three outcomes share one string: the error of the whole resolution, the version in use, or
    // the error of this integration. "unknown" means that the resolution mentions the id nowhere.
    const auto resolution = manager.Resolve();
    if (!resolution) return resolution.error().text();
    for (const Package& package : resolution->Packages)
      if (package.ID == id) return package.Version;
    const auto failure = resolution->Errors.find(std::string(id));
    return failure == resolution->Errors.end() ? "unknown" : failure->second.text();
  }
};

}  // namespace quillon::integrations
