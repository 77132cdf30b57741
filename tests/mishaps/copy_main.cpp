// A copy of the program without its window: it keeps itself and its site descriptions current as the real one does, and
// tells what it has got. Its version stands behind its last byte, so that an update is another program that really
// runs.
//
//   COPY look     tells what it would use, without any network
//   COPY renew    looks for updates until it has the newest of everything
//   COPY run      looks for updates until it is killed, and applies to jobs now and then
#include <iostream>
#include <random>

#include "base/text.h"
#include "integrations/platforms.h"
#include "update/updater.h"

using namespace quillon;

namespace {

std::string setting(std::string_view name) {
  const char* value = std::getenv(std::string(name).c_str());
  return value ? value : "";
}

struct Copy {
  Copy()
      : version(text::trim(files::read("/proc/self/exe").value().substr(files::fs::file_size("/proc/self/exe") - 16))),
        platforms({.Dir = files::fs::path(setting("COPY_DATA")) / "integrations",
                   .Client = std::make_shared<api::Client>(
                       api::Client::Options{.BaseURL = setting("COPY_SERVICE"), .Token = "good"}),
                   .Recipes = std::make_shared<adapters::BundledRecipes>(),
                   .ReleaseKeys = setting("COPY_RELEASE_KEYS"),
                   .TimestampKeys = setting("COPY_TIMESTAMP_KEYS"),
                   .Version = "0.1.0",
                   .InstallID = "copy",
                   .Applying = &applying}),
        updater({.CurrentVersion = version,
                 .PublicKey = update::ParsePublicKey(setting("COPY_UPDATE_KEY")).value_or(""),
                 .ManifestURL = setting("COPY_SERVICE") + "/downloads/latest.json",
                 .Install = update::Detect("/proc/self/exe", setting),
                 .Applying = &applying,
                 .BusyPoll = 10ms}) {}

  // The user agrees to whatever asks him.
  void approve() {
    for (const auto& site : platforms.Current()->State().Integrations)
      if (site.Status == "available" && site.RequiresApproval)
        (void)platforms.UpdatePlatformIntegration(life, site.ID, site.AvailableDigest, site.AvailablePolicy);
  }

  void tell() {
    std::string told = fmt::format("program {}\n", updater.Ready() ? updater.State().LatestVersion : version);
    const auto sites = platforms.Installed();
    if (!sites) told += fmt::format("error {}\n", sites.error());
    if (sites) {
      for (const auto& bound : sites->Recipes)
        told += fmt::format("{} {}\n", bound.Recipe->ID(), bound.Recipe->Version());
      for (const auto& [id, error] : sites->Errors) told += fmt::format("error {}\n", error);
    }
    std::cout << told << std::flush;
  }

  const std::string version;
  const Context life;
  Gate applying;
  integrations::Platforms platforms;
  update::Updater updater;
};

}  // namespace

int main(int count, char** arguments) {
  const std::string_view task = count > 1 ? arguments[1] : "";
  Copy copy;
  if (task == "look") return copy.tell(), 0;
  std::minstd_rand random(unsigned(::getpid()));
  const Context patience = copy.life.withTimeout(100s);
  for (;;) {
    copy.updater.Check(copy.life);  // its download goes on beside the rest
    const auto checked = copy.platforms.CheckPlatformIntegrationUpdates(copy.life);
    copy.approve();
    if (task == "renew") copy.updater.Wait();
    copy.tell();
    const std::string status = copy.updater.State().Status;
    if (task == "renew" && checked && (status == "ready" || status == "up_to_date")) return 0;
    if (task == "renew" && patience.ended()) {
      std::cerr << (checked ? status + ": " + copy.updater.State().Error : checked.error().text()) << "\n";
      return 1;
    }
    const auto inside = random() % 3 == 0 ? copy.applying.enter(copy.life) : fail("not now");
    (void)copy.life.sleep(std::chrono::milliseconds(random() % 40));
  }
}
