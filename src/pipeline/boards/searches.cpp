// Makes Google Jobs searches from the profile: one for each target role in each preferred place, and one for remote
// work. They are made again when the profile changes. A search that the user has changed belongs to him and stays.
#include "sites/searches.h"

#include <set>

#include "base/digest.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/work_mode.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/settings_internal.h"
#include "pipeline/stored_settings.h"

namespace quillon::pipeline {
namespace {

// The limits work together: six roles in two places and for remote work would give 18 queries, of
// which `makeAutoSearches` keeps the first six that are new.
constexpr size_t mostRoles = 6, mostPlaces = 2, mostSearches = 6;
constexpr int64_t pages = 2;  // pages of results that each search reads

struct AutoQuery {
  std::string Role, Location, Country;
  bool Remote = false;
};
struct Place {
  std::string Location, Country;  // Country: set if the location lies in exactly one
};

std::string onlyOne(const std::vector<std::string>& countries) {
  return countries.size() == 1 ? countries[0] : std::string();
}

// Keeps the order of the profile, so the roles named first win when the limit is reached. Titles
// that differ in case alone count as one. The title of the first experience entry stands in when
// there is no usable target role.
std::vector<std::string> rolesOf(const profile::Profile& profile) {
  std::vector<std::string> roles;
  const auto add = [&](std::string_view title) {
    std::string role = text::squash(title);
    if (!role.empty() && roles.size() < mostRoles &&
        std::ranges::none_of(roles, [&](const auto& known) { return text::equalFold(known, role); }))
      roles.push_back(std::move(role));
  };
  for (const std::string& role : profile.Preferences.TargetRoles) add(role);
  if (roles.empty() && !profile.Experience.empty()) add(profile.Experience[0].Title);
  return roles;
}

// A location that matches several countries is left out, as a search takes one country. One that
// matches none stays, with an empty Country. "Remote" given as a location isn't a place; remote
// work gets its own queries in `autoQueries`.
std::vector<Place> placesOf(const profile::Profile& profile) {
  std::vector<Place> places;
  const auto add = [&](std::string_view text) {
    std::string location = text::squash(text);
    if (location.empty() || places.size() == mostPlaces || judge::NormalizeWorkMode(location) == judge::Remote) return;
    const std::vector<std::string> countries = judge::CountryCodes(location);
    if (countries.size() > 1 ||
        std::ranges::any_of(places, [&](const Place& known) { return text::equalFold(known.Location, location); }))
      return;
    places.push_back({std::move(location), onlyOne(countries)});
  };
  for (const std::string& location : profile.Preferences.Locations) add(location);
  // The home address steps in when no preferred place was usable, but not for someone who wants
  // remote work, who would otherwise get local searches.
  if (places.empty() && judge::NormalizeWorkMode(profile.Preferences.WorkMode) != judge::Remote)
    add(profile.Basics.Location);
  return places;
}

// The order decides what survives the limit: first place, second place, remote. With three roles
// and two places, the places alone fill the six searches and the remote queries drop out.
std::vector<AutoQuery> autoQueries(const profile::Profile& profile) {
  const std::vector<std::string> roles = rolesOf(profile);
  std::vector<AutoQuery> queries;
  for (const Place& place : placesOf(profile))
    for (const std::string& role : roles) queries.push_back({role, place.Location, place.Country});
  if (judge::ProfileRemote(profile))
    for (const std::string& role : roles)
      queries.push_back({role, "", onlyOne(judge::ProfileCountries(profile)), true});
  return queries;
}

// The searches for this profile, without those that `boards` already contains.
std::vector<store::BoardSetting> makeAutoSearches(const std::vector<AutoQuery>& queries,
                                                  const std::vector<store::BoardSetting>& boards) {
  std::set<std::string> taken;
  for (const store::BoardSetting& board : boards)
    if (board.Source == googleJobs) taken.insert(searchKey(board.Slug));
  std::vector<store::BoardSetting> searches;
  for (const AutoQuery& query : queries) {
    // Counts the searches made, not the queries tried, so a query that the user's own search
    // already covers doesn't use up a place.
    if (searches.size() == mostSearches) break;
    sites::GoogleJobsSearch search{.Q = query.Role + (query.Remote ? " remote" : ""),
                                   .Location = query.Location,
                                   .GL = query.Country,
                                   .Pages = pages};
    // `Normalize` has to run before the slug is read. The insertion also catches two queries of
    // this profile that end in the same search.
    if (!search.Normalize() || !taken.insert(searchKey(search.Slug())).second) continue;
    searches.push_back({.Source = std::string(googleJobs),
                        .Slug = search.Slug(),
                        .Company = "Search: " + search.Q,
                        .Enabled = true,
                        .Auto = true});
  }
  return searches;
}

}  // namespace

std::string autoSearchKey(const profile::Profile& profile) {
  // The limits are part of the key, so that another value for them also leads to new searches,
  // even for an unchanged profile.
  std::string all = fmt::format("{} {}", mostSearches, pages);
  for (const AutoQuery& query : autoQueries(profile))
    all += fmt::format("\n{}\t{}\t{}\t{}", text::lower(query.Role), text::lower(query.Location), query.Country,
                       query.Remote);
  return sha256Hex(all).substr(0, 16);
}

std::string searchKey(std::string_view slug) {
  auto search = sites::ParseGoogleJobsSearch(slug);
  // The slug stays in the key, so that two different unreadable searches aren't taken for the same
  // one.
  if (!search) return fmt::format("invalid:{}", slug);
  search->Q = text::lower(search->Q);
  search->Location = text::lower(search->Location);
  // Searches that differ in the number of pages alone are the same. If the user has set his to
  // five pages, no automatic one with two is added beside it.
  search->Pages = 0;
  return search->Slug();
}

Result<void> SettingsBook::syncAutoSearches(const Context& context) {
  const auto profile = common_.profile(context);
  if (!profile) return {};
  const std::string key = autoSearchKey(*profile);

  // Held from reading the settings until they are saved, so that another change made under this
  // lock can't be overwritten with the older copy.
  std::lock_guard lock(changing_);
  store::Settings settings = TRY(StoredSettings(common_.store));
  if (settings.AutoSearchKey == key) return {};
  settings.AutoSearchKey = key;
  // The old automatic searches have to go first. If they were still there, `makeAutoSearches`
  // would find their keys taken and skip the same searches for the new profile.
  std::erase_if(settings.Boards,
                [](const store::BoardSetting& board) { return board.Auto && board.Source == googleJobs; });
  std::ranges::move(makeAutoSearches(autoQueries(*profile), settings.Boards), std::back_inserter(settings.Boards));
  // Taken from the changed settings, and before they are moved away in the next line.
  const PickSet picks = picks_.pickOf(*profile, settings);
  return saveStored(std::move(settings), picks);
}

}  // namespace quillon::pipeline
