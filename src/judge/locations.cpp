#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/brazil.h"
#include "judge/locations_internal.h"
#include "judge/normalise.h"
#include "judge/reasons.h"
#include "judge/words/places_internal.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// Whether a part of a location only means "anywhere": "Remote - Anywhere".
bool isVague(std::string_view location) {
  enum : uint32_t { vague = 1, arrangement = 2 };
  static const Phrases words{{vague, phrasesIn(words::anywhere)},
                             {vague, phrasesIn(words::vague)},
                             {arrangement, phrasesIn(words::arrangements)}};
  if (!(words.in(NormText(location)) & vague)) return false;
  const auto separates = [](char32_t c) {
    return c == U'-' || c == U'–' || c == U'—' || c == U',' || c == U'/' || c == U'(' || c == U')';
  };
  for (const std::string_view piece : text::splitWhere(location, separates)) {
    const std::string normal = NormText(piece);
    bool any = false, all = true;
    eachWord(normal, [&](size_t from, size_t to) {
      const uint32_t word = words.endingAt(normal, from, to);
      if (word & arrangement) return;
      any = true;
      all &= (word & vague) != 0;
    });
    if (any && all) return true;
  }
  return false;
}

// Whether the location names an unknown town in a known state: "Waco, TX". It may be far away from the wanted town.
bool isUnknownTown(std::string_view location, const PlaceSet& named) {
  const auto [town, state, found] = text::cut(location, ",");
  bool inState = false;
  eachPlace(named, [&](int place) { inState |= places().level(place) == stateLevel; });
  return found && inState && places().direct(town).none() && !isVague(town) && NormalizeWorkMode(town) == UnknownMode;
}

// The state of Brazil that stands behind a town: "Olímpia - SP", "Olímpia, São Paulo". Two letters, or empty.
std::string_view brazilState(std::string_view location) {
  if (const auto town = brazilianTown(location)) return town->state;
  const auto parts = text::splitWhere(location, [](char32_t c) { return c == U',' || c == U'/' || c == U'-'; });
  for (size_t i = 1; i < parts.size(); ++i)
    if (const auto code = BrazilStateCode(parts[i]); !code.empty()) return code;
  return {};
}

// The places that the candidate means, without those that only tell where they are: "Austin, TX" means Austin.
PlaceSet ownPlaces(std::string_view entry) {
  const PlaceSet named = places().direct(entry);
  PlaceSet own = named;
  eachPlace(named, [&](int each) { own &= ~places().closure(PlaceSet().set(size_t(each))).reset(size_t(each)); });
  return own;
}

// The places where he would also go to an office: none in "Remote US", but Austin in "Austin, TX or remote".
PlaceSet officePlaces(std::string_view entry) {
  static const Phrases anywhere{"anywhere", "distributed"};
  const auto isRemote = [](std::string_view text) {
    return InferWorkMode("", {text}) == Remote && !anywhere.in(NormText(text));
  };
  if (!isRemote(entry)) return ownPlaces(entry);
  static const Pattern alternatives(R"((?i)\s+(?:or|ou)\s+|[/;|])");
  PlaceSet offices;
  bool remote = false;
  std::vector<std::string_view> parts;
  for (const std::string_view part : alternatives.split(entry)) {
    // "London, Remote UK" means an office in London, or remote work from anywhere in the country.
    const auto [before, behind, found] = text::cutLast(part, ",");
    const bool two = found && isRemote(behind) && !isRemote(before) && places().direct(behind).any();
    parts.push_back(two ? before : part);
    if (two) parts.push_back(behind);
  }
  for (const std::string_view part : parts) {
    const PlaceSet own = ownPlaces(part);
    bool town = false;
    eachPlace(own, [&](int place) { town |= places().level(place) < countryLevel; });
    // "remote" also holds for the next part: "Remote in the US or Canada"
    remote = isRemote(part) || (remote && !town);
    if (!remote) offices |= own;
  }
  return offices;
}

// A Brazilian town that isn't in the index of places, or only with its country: "salvador" for "Salvador - BA". Or
// empty. `direct` are the places that the location names.
std::string smallTown(std::string_view location, const PlaceSet& direct) {
  static const PlaceSet brazil = PlaceSet().set(size_t(places().find("brazil")));
  if (direct != brazil) return {};
  const auto separates = [](char32_t c) { return c == U',' || c == U'/' || c == U'(' || c == U'–' || c == U'—'; };
  const std::string parted = text::replaceAll(location, " - ", ", ");
  for (const std::string_view part : text::splitWhere(parted, separates)) {
    if (text::isBlank(part) || NormalizeWorkMode(part) != UnknownMode) continue;
    const PlaceSet named = places().named(part);
    const std::string normal = NormText(part);
    if (named.any()) {
      const bool wide = normal == "brazil" || normal == "brasil" || normal == "br" || IsBrazilState(part);
      return named == brazil && !wide ? normal : std::string();
    }
    const auto town = brazilianTown(location);
    return town ? NormText(town->town) : std::string();
  }
  return {};
}

}  // namespace

void LocationFilter::Wanted::complete() {
  eachPlace(PlaceSet(want), [&](int place) {
    if (const auto state = places().brazilState(place); !state.empty()) states.emplace(state);
    for (int area = places().metro(place); area >= 0; area = places().metro(area)) want.set(size_t(area));
  });
  up = places().closure(want);
  if (!towns.empty()) up |= places().closure(places().direct("Brazil"));
}

LocationFilter::LocationFilter(const std::vector<std::string>& preferred) {
  bool unknown = false, any = false;
  for (const std::string& place : preferred) {
    if (text::isBlank(place) || NormalizeWorkMode(place) == Remote) continue;
    any = true;
    if (std::string town = smallTown(place, places().direct(place)); !town.empty()) {
      const std::string_view state = brazilState(place);
      for (Wanted* wanted : {&wanted_, &offices_}) {
        wanted->towns.push_back(town);
        if (!state.empty()) wanted->states.emplace(state);
      }
      continue;
    }
    wanted_.want |= ownPlaces(place);
    offices_.want |= officePlaces(place);
    unknown |= places().named(place).none();
  }
  wanted_.complete();
  offices_.complete();
  off_ = unknown || !any;
}

bool LocationFilter::fits(const PlaceSet& named, const Wanted& wanted) {
  if ((places().closure(named) & wanted.want).any()) return true;
  // Otherwise the location must name a country or region that contains a wanted place, and mean all of it. "LATAM" in
  // "US, LATAM" does; "Germany" in "Berlin, Germany" only tells where Berlin is.
  bool contains = false;
  eachPlace(named & wanted.up, [&](int wider) {
    bool forItself = places().level(wider) > 0;
    eachPlace(named, [&](int place) {
      if (places().level(place) < places().level(wider) &&
          places().closure(PlaceSet().set(size_t(place))).test(size_t(wider)))
        forItself = false;
    });
    contains |= forItself;
  });
  return contains;
}

bool LocationFilter::fitsRegion(std::string_view location, const Wanted& wanted) {
  static const Pattern links(R"((?i)[/&]|\s(?:or|and|ou|e|o|y)\s)");
  const auto isRegion = [](const PlaceSet& named) {
    bool region = true;
    eachPlace(named, [&](int place) { region &= places().level(place) == regionLevel; });
    return region;
  };
  const auto parts = links.split(location);
  return parts.size() > 1 && std::any_of(parts.begin(), parts.end(), [&](std::string_view part) {
           const PlaceSet named = places().direct(part);
           return isRegion(named) && fits(named, wanted);
         });
}

LocationFilter::Verdict LocationFilter::judge(std::string_view location, bool remote, const Wanted& wanted) {
  bool outside = false, vague = false, unsure = false;
  for (size_t from = 0; from <= location.size();) {
    const size_t end = std::min(location.find_first_of(";|", from), location.size());
    const std::string_view piece = location.substr(from, end - from);
    from = end + 1;
    if (isVague(piece)) {
      vague = true;
    } else if (PlaceSet named = places().direct(piece); named.any()) {
      const std::string town = remote ? std::string() : smallTown(piece, named);
      if (!town.empty() && std::ranges::find(wanted.towns, town) != wanted.towns.end()) return {true, true};
      if (remote) named = places().countries(named);
      const bool elsewhere =
          !remote && (!town.empty() || isUnknownTown(piece, named)) && (places().closure(named) & wanted.want).none();
      // Another town of the same state may be nearby.
      if (elsewhere && (town.empty() ? (named & wanted.up).any() && isUnknownTown(piece, named & wanted.up)
                                     : wanted.states.contains(brazilState(piece))))
        unsure = true;
      if (!elsewhere && (fits(named, wanted) || (named.count() > 1 && fitsRegion(piece, wanted)))) return {true, true};
      outside = true;
    } else if (const auto state = remote ? std::string_view() : brazilState(piece);
               !state.empty() && !wanted.states.empty() && !wanted.states.contains(state)) {
      outside = true;  // "Barra do Garças, MT": Mato Grosso or Montana, it isn't his state
    }
  }
  if (unsure) return {true, true, true};
  return {!outside || vague, outside && !vague};
}

std::string LocationFilter::reason(const jobs::Job& job, std::string_view workMode) const {
  if (off_) return {};
  const bool remote = workMode == Remote;
  const Wanted& wanted = workMode == Onsite || workMode == Hybrid ? offices_ : wanted_;
  if (const Verdict verdict = judge(job.Location, remote, wanted); verdict.decided)
    return verdict.ok ? std::string() : LocationReason(job.Location);
  PlaceSet named = places().inTitle(job.Title);
  if (remote) named = places().countries(named);
  return named.any() && !fits(named, wanted) ? TitlePlaceReason(job.Title) : std::string();
}

}  // namespace quillon::judge
