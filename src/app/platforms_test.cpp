/*
 * Checks how the site descriptions reach the program from a service that signs them. PlatformHome
 * starts such a service and sets the environment, which has to happen before the App starts. One
 * test signs in and waits for the descriptions; the other gives one key two uses and expects to be
 * told.
 */
#include "adapters/application_sites.h"
#include "app/test_app.h"
#include "base/manual_clock.h"
#include "base/text.h"

namespace quillon::app {
namespace {

// The service as tools/start gives it: over TLS, with site descriptions and keys of its own.
struct PlatformHome : TestHome {
  PlatformHome() : TestHome(false) {
    // Made first, because the service takes its certificates from it.
    const auto authority = *standins::Authority::open(folder.path() / "authority");
    service = *standins::Service::Start({.Certificates = authority, .Recipes = QUILLON_RECIPES});
    // The authority is known to no system, so the program has to be pointed to its certificate for
    // TLS to work.
    environment.set("SSL_CERT_FILE", authority->certificateFile().string());
    environment.set("QUILLON_API_URL", service->ProgramAddress());
    // Both sets of keys come from the service just started, so they fit what it signs.
    environment.set("QUILLON_ADAPTER_KEYS", service->Publisher().ReleaseKeys());
    environment.set("QUILLON_ADAPTER_TIMESTAMP_KEYS", service->Publisher().TimestampKeys());
  }
};

TEST(Platforms, ArriveAfterTheSignInWithoutAWord) {
  PlatformHome home;
  Preferences preferences(home.data() / "preferences.json");
  TestWindow window;
  App program(App::Options{.Preferences = preferences, .Crashes = nullptr, .Keychain = auth::NoKeychain()});
  program.Startup(window);
  // Arguments go in as a JSON array in text form. A failed call is read as null, so waiting with
  // becomes can go on asking.
  const auto call = [&](std::string_view method, const std::string& arguments = "[]") {
    return *json::read<json::Value>(program.Methods().Find(method)->Call(arguments).value_or("null"));
  };
  // Nobody is signed in yet, and the view says so with "sign_in". After the sign-in the word goes
  // away by itself, without the page asking for an update.
  EXPECT_TRUE(becomes([&] { return call("GetPlatformIntegrations")["recipes"].string() == "sign_in"; }));
  call("SignInWithPassword",
       fmt::format("[{},{}]", json::quoted(standins::Service::Email), json::quoted(standins::Service::Password)));
  EXPECT_TRUE(becomes([&] { return call("GetPlatformIntegrations")["recipes"].string().empty(); }));
  const json::Value view = call("CheckPlatformIntegrationUpdates");
  EXPECT_TRUE(view["enabled"].boolean() && view["notice"].string().empty() && view["freshness"].string().empty());
  // One entry for each site that the program knows, whatever the service sent.
  EXPECT_EQ(view["integrations"].items().size(), adapters::ApplicationSites().size());
  EXPECT_EQ(view["integrations"][size_t(0)]["status"].string(), "current");
  program.Shutdown();
  EXPECT_TRUE(program.Ended());
}

// A key that signs the program itself could otherwise also say how forms are filled in.
TEST(Platforms, TrustNoKeyInTwoRoles) {
  PlatformHome home;
  // The keys come as a JSON object in base64. The first of them is also given as the update key,
  // which makes the clash.
  const json::Value keys = *json::read<json::Value>(*text::fromBase64(home.service->Publisher().ReleaseKeys()));
  home.environment.set("QUILLON_UPDATE_URL", "https://localhost/latest.json");
  home.environment.set("QUILLON_UPDATE_KEY", std::string(keys[keys.keys().at(0)].string()));
  Preferences preferences(home.data() / "preferences.json");
  TestWindow window;
  App program(App::Options{.Preferences = preferences, .Crashes = nullptr, .Keychain = auth::NoKeychain()});
  program.Startup(window);
  const auto view = program.Methods().Find("GetPlatformIntegrations")->Call("[]");
  // The clash shows in the view right after the start, without a sign-in.
  EXPECT_EQ((*json::read<json::Value>(*view))["notice"].string(), "reset_needed") << *view;
  program.Shutdown();
}

}  // namespace
}  // namespace quillon::app
