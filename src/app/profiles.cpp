#include "app/profiles.h"

#include "answers/scopes.h"
#include "sync/state_keys.h"

namespace quillon::app {
namespace {

constexpr std::string_view yes = "true";

}  // namespace

Result<profile::Seen> Profiles::LoadSeen() const {
  profile::Seen seen;
  TRY(TRY(core_.Store())->GetJSON(sync::SeenKey, seen));
  return seen;
}

Result<Profiles::Merged> Profiles::Read() const {
  Merged merged;
  merged.Layers = TRY(TRY(core_.Store())->Sources());
  merged.Profile = profile::Merge(merged.Layers, TRY(LoadSeen()));
  return merged;
}

Result<bool> Profiles::Change(const std::function<Result<bool>(profile::Profile&)>& change) {
  std::lock_guard editing(Editing);
  store::Store& store = *TRY(core_.Store());
  const profile::Seen seen = TRY(LoadSeen());
  const profile::Layers layers = TRY(store.Sources());
  profile::Profile profile = profile::Merge(layers, seen);
  const std::string currency = profile.Preferences.SalaryCurrency, country = answers::HomeCountry(profile);
  if (!TRY(change(profile))) return false;

  // Until he says what he wants to earn, the currency is the one where he lives.
  const std::string home = answers::HomeCountry(profile);
  const std::string_view own = answers::CountryCurrency(home);
  std::string& chosen = profile.Preferences.SalaryCurrency;
  const bool untouched = chosen == (currency.empty() ? profile::New().Preferences.SalaryCurrency : currency);
  if (profile.Preferences.SalaryMin == 0 && untouched && (currency.empty() || home != country) && !own.empty())
    chosen = own;

  if (profile.Version == 0) profile.Version = 1;
  std::map<std::string, std::string> state{
      {std::string(sync::SeenKey), json::write(profile::RecordSeen(seen, layers))}};
  if (!profile.Preferences.ExcludedCompanies.empty()) state.emplace(sync::ExclusionsPrefilledKey, yes);
  TRY(store.SaveLayers({{std::string(profile::SourceUser), std::move(profile)}}, state));
  core_.KickSync();
  return true;
}

Result<bool> Profiles::PrefillExclusions() {
  store::Store& store = *TRY(core_.Store());
  return Change([&](profile::Profile& merged) -> Result<bool> {
    if (TRY(store.Get(sync::ExclusionsPrefilledKey)) == yes) return false;
    auto& excluded = merged.Preferences.ExcludedCompanies;
    if (!excluded.empty()) {
      TRY(store.Set(sync::ExclusionsPrefilledKey, yes));
      return false;
    }
    excluded = merged.CurrentEmployers();
    return !excluded.empty();
  });
}

}  // namespace quillon::app
