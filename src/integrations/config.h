#pragma once
// What the manager is built from.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "adapters/trust.h"
#include "base/files.h"
#include "base/task.h"
#include "integrations/downloads.h"
#include "integrations/package.h"

namespace quillon::integrations {

struct Config {
  files::fs::path Dir;          // empty: nothing is kept, and there are no updates
  std::string CatalogURL;       // the timestamp stands beside it, and each signature beside its document
  net::Client* HTTP = nullptr;  // null: the shared one
  std::shared_ptr<integrations::Credentials> Credentials;

  // Who may sign. Without a release key there are no updates; without a timestamp key a catalog counts for its own
  // days.
  adapters::Keyring ReleaseKeys, TimestampKeys;
  adapters::Runtime Runtime;  // what this program offers
  std::string Cohort;         // names this installation in staged rollouts

  std::vector<Package> Bundled;   // at hand already
  std::vector<Package> Baseline;  // of this build, but without their data
  // Makes the program accept a package of its build; called without any lock.
  std::function<Result<void>(const Package&)> Install;

  Gate* Applying = nullptr;  // applications are inside; installing closes it. Null: none ever runs
  const quillon::Clock* Clock = &quillon::Clock::system();
};

}  // namespace quillon::integrations
