#include "app/profiles.h"

#include <algorithm>

#include "answers/scopes.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/currencies.h"
#include "sync/state_keys.h"

namespace quillon::app {
namespace {

// The excluded companies that were filled in for the user. The others are his own words.
constexpr std::string_view filledInKey = "exclusions.filledIn";

bool sameText(std::string_view one, std::string_view other) {
  return text::equalFold(text::trim(one), text::trim(other));
}
auto findText(auto& list, std::string_view wanted) {
  return std::ranges::find_if(list, [&](const std::string& each) { return sameText(each, wanted); });
}

// The same role before a change, or null.
const profile::Experience* formerly(const std::vector<profile::Experience>& before,
                                    const std::vector<profile::Experience>& now, size_t at) {
  for (const profile::Experience& role : before)
    if (sameText(role.Title, now[at].Title) && role.Start == now[at].Start && role.End == now[at].End) return &role;
  return before.size() == now.size() ? &before[at] : nullptr;
}

bool employs(const std::vector<profile::Experience>& roles, std::string_view company) {
  return std::ranges::any_of(roles, [&](const auto& role) { return sameText(role.Company, company); });
}

// Gives the entries that were filled in the names that their employers have now.
void followEmployers(const std::vector<profile::Experience>& before, profile::Profile& profile,
                     std::vector<std::string>& filledIn) {
  auto& excluded = profile.Preferences.ExcludedCompanies;
  // What he took off the list and writes there again is his own.
  std::erase_if(filledIn, [&](const std::string& name) { return findText(excluded, name) == excluded.end(); });
  for (size_t i = 0; i < profile.Experience.size() && !filledIn.empty(); ++i) {
    const profile::Experience* former = formerly(before, profile.Experience, i);
    const std::string name(text::trim(profile.Experience[i].Company));
    if (!former || name.empty() || employs(before, name)) continue;
    // A name that was emptied first and is written anew now: it's the entry that no employer has any more.
    const auto entry = std::ranges::find_if(filledIn, [&](const std::string& each) {
      return text::isBlank(former->Company) ? !employs(before, each)
                                            : sameText(each, former->Company) && !employs(profile.Experience, each);
    });
    if (entry == filledIn.end()) continue;
    const auto place = findText(excluded, *entry);
    if (findText(excluded, name) == excluded.end()) {
      *place = name;
      *entry = name;
    } else {
      excluded.erase(place);
      filledIn.erase(entry);
    }
  }
}

}  // namespace

profile::Profile MergedProfile(const profile::Layers& layers, const profile::Seen& seen) {
  profile::Profile profile = profile::Merge(layers, seen);
  if (layers.contains(std::string(profile::SourceUser))) return profile;
  const std::string home = answers::HomeCountry(profile);
  if (const auto own = judge::CountryCurrency(home.empty() && i18n::IsPT() ? "br" : home); !own.empty())
    profile.Preferences.SalaryCurrency = own;
  return profile;
}

Result<profile::Seen> Profiles::LoadSeen() const {
  profile::Seen seen;
  TRY(TRY(core_.Store())->GetJSON(sync::SeenKey, seen));
  return seen;
}

Result<Profiles::Merged> Profiles::Read() const {
  Merged merged;
  merged.Layers = TRY(TRY(core_.Store())->Sources());
  merged.Profile = MergedProfile(merged.Layers, TRY(LoadSeen()));
  return merged;
}

Result<bool> Profiles::Change(const std::function<Result<bool>(profile::Profile&)>& change) {
  std::lock_guard editing(Editing);
  store::Store& store = *TRY(core_.Store());
  const profile::Seen seen = TRY(LoadSeen());
  const profile::Layers layers = TRY(store.Sources());
  profile::Profile profile = MergedProfile(layers, seen);
  const std::vector<profile::Experience> roles = profile.Experience;
  const bool noneExcluded = profile.Preferences.ExcludedCompanies.empty();
  const std::string currency = profile.Preferences.SalaryCurrency, country = answers::HomeCountry(profile);
  if (!TRY(change(profile))) return false;

  // Until he says what he wants to earn, the currency is the one where he lives.
  const std::string home = answers::HomeCountry(profile);
  const std::string_view own = judge::CountryCurrency(home);
  std::string& chosen = profile.Preferences.SalaryCurrency;
  const bool untouched = chosen == (currency.empty() ? profile::New().Preferences.SalaryCurrency : currency);
  if (profile.Preferences.SalaryMin == 0 && untouched && (currency.empty() || home != country) && !own.empty())
    chosen = own;

  std::vector<std::string> filledIn = TRY(store.List(filledInKey));
  // The first list is filled in, here or by the page, with the names of his employers.
  if (noneExcluded && TRY(store.Get(sync::ExclusionsPrefilledKey)) != sync::KeptYes)
    filledIn = profile.CurrentEmployers();
  followEmployers(roles, profile, filledIn);

  if (profile.Version == 0) profile.Version = 1;
  std::map<std::string, std::string> state{{std::string(sync::SeenKey), json::write(profile::RecordSeen(seen, layers))},
                                           {std::string(filledInKey), filledIn.empty() ? "" : json::write(filledIn)}};
  if (!profile.Preferences.ExcludedCompanies.empty()) state.emplace(sync::ExclusionsPrefilledKey, sync::KeptYes);
  TRY(store.SaveLayers({{std::string(profile::SourceUser), std::move(profile)}}, state));
  core_.ProfileChanged();
  return true;
}

Result<bool> Profiles::PrefillExclusions() {
  store::Store& store = *TRY(core_.Store());
  return Change([&](profile::Profile& merged) -> Result<bool> {
    if (TRY(store.Get(sync::ExclusionsPrefilledKey)) == sync::KeptYes) return false;
    auto& excluded = merged.Preferences.ExcludedCompanies;
    if (!excluded.empty()) {
      TRY(store.Set(sync::ExclusionsPrefilledKey, sync::KeptYes));
      return false;
    }
    excluded = merged.CurrentEmployers();
    return !excluded.empty();
  });
}

}  // namespace quillon::app
