/*
 * Turns the tables of places into maps that are linked by canonical names. Each reader passes its
 * names through named(), then records what contains a place, how wide it is, and its metropolitan
 * area or Brazilian state. Spellings are settled by whoever enters them first, so the aliases must
 * be read before the rest. Once all is built, around() climbs from a place through its parents.
 */
#include "judge/atlas_internal.h"
#include "judge/brazil.h"
#include "judge/normalise.h"
#include "judge/place_tables_internal.h"

namespace quillon::judge {

Atlas::Atlas() {
  eachEntry(placeAliases, [&](std::string_view name, const auto& others) {
    canonical.emplace(name, name);
    for (const std::string_view other : others) canonical.emplace(other, name);
  });
  // These towns get no place of their own: their names become spellings of the country, unless an
  // alias has already claimed them.
  eachEntry(brazilTowns, [&](std::string_view, const auto& towns) {
    for (const std::string_view town : towns) canonical.emplace(town, "brazil");
  });
  readRegions();
  readMetroAreas();
  readSuburbs();
  readCities();
  readStates();
  // emplace keeps a level that is already set, so a name that readStates made a state stays one
  // even if a country shares it.
  eachCode(countryCodes3,
           [&](std::string_view, std::string_view country) { levels.emplace(named(country), countryLevel); });
  // The area around a city lies in the same state and country as the city.
  for (const auto& [city, area] : areas_) {
    // Copied before the area is added to the city's parents; the other way round the area would
    // contain itself.
    parents[area] = parents[city];
    parents[city].push_back(area);
  }
  // The same holds for the towns in it.
  for (const auto& [town, area] : metros)
    for (const auto& [city, own] : areas_)
      if (own == area)
        if (const auto state = brazilian.find(city); state != brazilian.end()) brazilian.emplace(town, state->second);
}

// An unknown spelling is also entered as its own canonical name, and a later emplace can't change
// that.
std::string Atlas::named(std::string_view spelling) {
  return canonical.try_emplace(std::string(spelling), spelling).first->second;
}

void Atlas::readRegions() {
  eachEntry(regionCountries, [&](std::string_view region, const auto& countries) {
    levels[named(region)] = regionLevel;
    for (const std::string_view country : countries) {
      parents[named(country)].push_back(named(region));
      levels[named(country)] = countryLevel;
      members[named(region)].push_back(named(country));
    }
  });
  // Only the first wider region of an entry is used, so no entry may be empty.
  eachEntry(regionParents,
            [&](std::string_view region, const auto& wider) { parents[named(region)].push_back(named(wider[0])); });
}

void Atlas::readMetroAreas() {
  eachEntry(metroAreas, [&](std::string_view area, const auto& inside) {
    for (const std::string_view place : inside) {
      parents[named(place)].push_back(named(area));
      // A place listed under two areas keeps both as parents, but only the last one here.
      metros[named(place)] = named(area);
    }
  });
}

void Atlas::readSuburbs() {
  eachEntry(suburbs, [&](std::string_view city, const auto& towns) {
    const std::string area = named(fmt::format("{} metro", city));
    areas_[named(city)] = metros[named(city)] = area;
    for (const std::string_view town : towns) {
      metros[named(town)] = area;
      parents[named(town)].push_back(area);
      // "Frisco, TX" is also written "Frisco, Texas".
      const auto [name, state, found] = text::cutLast(town, " ");
      // Both countries are asked, since a code such as "sc" can mean a state in either. A town
      // without a space has no code and adds nothing.
      for (const std::string_view whole : {nameIn(usStates, found ? state : ""), BrazilStateName(found ? state : "")})
        if (!whole.empty()) canonical.emplace(fmt::format("{} {}", name, NormText(whole)), town);
    }
  });
}

void Atlas::readCities() {
  eachEntry(brazilCities, [&](std::string_view code, const auto& cities) {
    // Going to the name and back also settles the case: "sp" becomes "São Paulo", then "SP".
    const std::string_view state = BrazilStateCode(BrazilStateName(code));  // a view into a text that stays
    for (const std::string_view city : cities) {
      parents[named(city)].push_back("brazil");
      brazilian[named(city)] = state;
    }
  });
  eachEntry(countryCities, [&](std::string_view country, const auto& cities) {
    for (const std::string_view city : cities) parents[named(city)].push_back(named(country));
    levels.emplace(named(country), countryLevel);
  });
  eachEntry(stateCities, [&](std::string_view state, const auto& cities) {
    for (const std::string_view city : cities) parents[named(city)].push_back(named(state));
  });
}

void Atlas::readStates() {
  eachCode(usStates, [&](std::string_view, std::string_view state) {
    const std::string name = named(state);
    // Leaves only this entry, before it gets a state's level and parent.
    if (state == "washington dc" || state == "new york") return;  // these stay cities
    parents[name].push_back("united states");
    levels[name] = stateLevel;
  });
  eachCode(caProvinces, [&](std::string_view, std::string_view province) {
    parents[named(province)].push_back("canada");
    levels[named(province)] = stateLevel;
  });
}

// Expects a canonical name and doesn't resolve spellings. A name without parents gives a set of
// itself alone.
std::set<std::string> Atlas::around(const std::string& name) const {
  std::set<std::string> all;
  std::vector<std::string> open{name};
  while (!open.empty()) {
    const std::string place = std::move(open.back());
    open.pop_back();
    // A city and its area share parents, so places are reached more than once; this skips repeats
    // and would also end a circle.
    if (!all.insert(place).second) continue;
    const auto wider = parents.find(place);
    if (wider != parents.end()) open.insert(open.end(), wider->second.begin(), wider->second.end());
  }
  return all;
}

}  // namespace quillon::judge
