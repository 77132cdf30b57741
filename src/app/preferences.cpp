#include "app/preferences.h"

#include "base/digest.h"

namespace quillon::app {
namespace {
const Error errNoFolder{"no settings folder to save the preference in"};
}

files::fs::path Preferences::DefaultPath() {
  const auto folder = files::DataDir();
  return folder ? *folder / "prefs.json" : files::fs::path();
}

Prefs Preferences::read() const {
  Prefs prefs;
  if (path_.empty()) return prefs;
  const auto text = files::read(path_, 1 << 20);
  if (!text) return prefs;
  (void)json::readOver(prefs, *text);  // a damaged file counts as far as it can be read
  const auto values = json::read<json::Value>(*text).value_or(json::Value());
  // What isn't a plain yes or no is no answer, and the default is yes.
  if (values["autoUpdateCheck"].kind() != json::Kind::boolean) prefs.AutoUpdateCheck.reset();
  if (values["profileSync"].kind() != json::Kind::boolean) prefs.ProfileSync.reset();
  return prefs;
}

Prefs Preferences::Load() const {
  std::lock_guard lock(mutex_);
  return read();
}

Result<void> Preferences::Update(const std::function<void(Prefs&)>& change) {
  std::lock_guard lock(mutex_);
  Prefs prefs = read();
  change(prefs);
  if (path_.empty()) return fail(errNoFolder);
  TRY(files::makeFolders(path_.parent_path()));
  return files::writeAtomic(path_, json::writeIndented(prefs));
}

std::string Preferences::InstallID() {
  std::string id = Load().InstallID;
  if (!id.empty()) return id;
  (void)Update([&](Prefs& prefs) {  // one that can't be saved serves this time
    if (prefs.InstallID.empty()) prefs.InstallID = randomUuid();
    id = prefs.InstallID;
  });
  return id;
}

}  // namespace quillon::app
