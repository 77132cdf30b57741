/*
 * Estimates how far apart two places are, in kilometres as the crow flies, from texts that name
 * them. Each text is searched for one city of a fixed table, and a state code beside it can rule
 * that city out. The two positions then go into the haversine formula. There is a result only if
 * both texts lead to exactly one known city, so a caller must be ready for none.
 */
#include <cmath>
#include <numbers>

#include "answers/distances_internal.h"
#include "answers/residence_internal.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "judge/values.h"

namespace quillon::answers {
namespace {

// Where the cities lie that most jobs are in, in degrees north and east. They are called as `judge` calls them.
struct City {
  std::string_view name;
  double north, east;
};
// Most positions are rounded to a tenth of a degree, which can put a city off by some 6 km to the
// north or south. That is enough to tell near from far, but not to measure within a town. The
// order is free, but a name must be spelled as `judge::NamedPlaces` returns it, or it is never
// found.
constexpr City cities[]{
    {"new york", 40.7, -74.0},
    {"los angeles", 34.1, -118.2},
    {"chicago", 41.9, -87.6},
    {"houston", 29.8, -95.4},
    {"phoenix", 33.4, -112.1},
    {"philadelphia", 40.0, -75.2},
    {"san diego", 32.7, -117.2},
    {"dallas", 32.8, -96.8},
    {"austin", 30.3, -97.7},
    {"san francisco", 37.8, -122.4},
    {"bay area", 37.6, -122.2},
    {"san jose", 37.3, -121.9},
    {"seattle", 47.6, -122.3},
    {"denver", 39.7, -105.0},
    {"washington dc", 38.9, -77.0},
    {"boston", 42.4, -71.1},
    {"nashville", 36.2, -86.8},
    {"detroit", 42.3, -83.0},
    {"portland", 45.5, -122.7},
    {"las vegas", 36.2, -115.1},
    {"atlanta", 33.7, -84.4},
    {"miami", 25.8, -80.2},
    {"minneapolis", 45.0, -93.3},
    {"columbus", 40.0, -83.0},
    {"charlotte", 35.2, -80.8},
    {"indianapolis", 39.8, -86.2},
    {"kansas city", 39.1, -94.6},
    {"salt lake city", 40.8, -111.9},
    {"pittsburgh", 40.4, -80.0},
    {"cincinnati", 39.1, -84.5},
    {"cleveland", 41.5, -81.7},
    {"tampa", 28.0, -82.5},
    {"orlando", 28.5, -81.4},
    {"baltimore", 39.3, -76.6},
    {"raleigh", 35.8, -78.6},
    {"st louis", 38.6, -90.2},
    {"toronto", 43.7, -79.4},
    {"montreal", 45.5, -73.6},
    {"vancouver", 49.3, -123.1},
    {"calgary", 51.0, -114.1},
    {"ottawa", 45.4, -75.7},
    {"mexico city", 19.4, -99.1},
    {"guadalajara", 20.7, -103.3},
    {"monterrey", 25.7, -100.3},
    {"bogota", 4.7, -74.1},
    {"lima", -12.0, -77.0},
    {"santiago", -33.4, -70.7},
    {"buenos aires", -34.6, -58.4},
    {"montevideo", -34.9, -56.2},
    {"sao paulo", -23.6, -46.6},
    {"rio de janeiro", -22.9, -43.2},
    {"belo horizonte", -19.9, -43.9},
    {"brasilia", -15.8, -47.9},
    {"curitiba", -25.4, -49.3},
    {"porto alegre", -30.0, -51.2},
    {"florianopolis", -27.6, -48.5},
    {"salvador", -13.0, -38.5},
    {"recife", -8.1, -34.9},
    {"fortaleza", -3.7, -38.5},
    {"manaus", -3.1, -60.0},
    {"goiania", -16.7, -49.3},
    {"campinas", -22.9, -47.1},
    {"belem", -1.5, -48.5},
    {"vitoria es", -20.3, -40.3},
    {"natal rn", -5.8, -35.2},
    {"joinville", -26.3, -48.8},
    {"london", 51.5, -0.1},
    {"manchester", 53.5, -2.2},
    {"leeds", 53.8, -1.5},
    {"liverpool", 53.4, -3.0},
    {"bristol", 51.5, -2.6},
    {"sheffield", 53.4, -1.5},
    {"newcastle upon tyne", 55.0, -1.6},
    {"edinburgh", 55.95, -3.2},
    {"glasgow", 55.9, -4.3},
    {"cardiff", 51.5, -3.2},
    {"belfast", 54.6, -5.9},
    {"dublin", 53.3, -6.3},
    {"galway", 53.3, -9.0},
    {"limerick", 52.7, -8.6},
    {"lisbon", 38.7, -9.1},
    {"porto", 41.2, -8.6},
    {"braga", 41.5, -8.4},
    {"madrid", 40.4, -3.7},
    {"barcelona", 41.4, 2.2},
    {"seville", 37.4, -6.0},
    {"malaga", 36.7, -4.4},
    {"bilbao", 43.3, -2.9},
    {"paris", 48.9, 2.4},
    {"lyon", 45.8, 4.8},
    {"marseille", 43.3, 5.4},
    {"toulouse", 43.6, 1.4},
    {"berlin", 52.5, 13.4},
    {"hamburg", 53.6, 10.0},
    {"munich", 48.1, 11.6},
    {"cologne", 50.9, 7.0},
    {"frankfurt", 50.1, 8.7},
    {"stuttgart", 48.8, 9.2},
    {"leipzig", 51.3, 12.4},
    {"dresden", 51.1, 13.7},
    {"nuremberg", 49.5, 11.1},
    {"amsterdam", 52.4, 4.9},
    {"rotterdam", 51.9, 4.5},
    {"brussels", 50.9, 4.4},
    {"vienna", 48.2, 16.4},
    {"zurich", 47.4, 8.5},
    {"geneva", 46.2, 6.1},
    {"milan", 45.5, 9.2},
    {"rome", 41.9, 12.5},
    {"turin", 45.1, 7.7},
    {"copenhagen", 55.7, 12.6},
    {"stockholm", 59.3, 18.1},
    {"oslo", 59.9, 10.8},
    {"helsinki", 60.2, 24.9},
    {"warsaw", 52.2, 21.0},
    {"krakow", 50.1, 19.9},
    {"prague", 50.1, 14.4},
    {"budapest", 47.5, 19.0},
};

// "Vancouver, WA" isn't the one in Canada, nor "Portland, ME" the one in Oregon. "CO" is a country, too.
bool isElsewhere(const City& city, std::string_view text) {
  const std::string_view code = stateCodeIn(text);
  if (code.empty()) return false;
  const std::string country = judge::CountryOf(city.name);
  // A code leaves the city in place for one of three reasons: it is the city's own country, it is
  // a Brazilian state and the city is in Brazil, or it is the American state that the city lies
  // in. "Florianopolis, SC" needs the second, since SC is South Carolina as well. Anything but a
  // clear yes from `LivesIn` counts as elsewhere.
  return text::lower(code) != country && (country != "br" || judge::BrazilStateName(code).empty()) &&
         judge::LivesIn(city.name, judge::UnitedStatesStateName(code)) != true;
}

const City* cityIn(std::string_view text) {
  // Built once, in the order of `cities`, because the number that `find` returns is used below as
  // a position in that table.
  static const WordIndex names = [] {
    std::vector<std::string> all;
    for (const City& city : cities) all.emplace_back(city.name);
    return WordIndex(std::move(all));
  }();
  const City* found = nullptr;
  for (const std::string_view place : judge::NamedPlaces(text)) {
    const int city = names.find(place);
    if (city < 0) continue;
    // With two hits, nothing tells which one is meant, so "Boston or Chicago" gives no city
    // instead of the first.
    if (found) return nullptr;
    found = &cities[size_t(city)];
  }
  // The code is looked up in the whole text and not just beside the name, which works because only
  // one city is left by now.
  return found && !isElsewhere(*found, text) ? found : nullptr;
}

}  // namespace

std::optional<double> distanceBetween(std::string_view from, std::string_view to) {
  const City* const a = cityIn(from);
  // Without a first city the second isn't looked for, and the one check of `b` covers both.
  const City* const b = a ? cityIn(to) : nullptr;
  if (!b) return std::nullopt;
  const auto radians = [](double degrees) { return degrees * std::numbers::pi / 180; };
  // Degrees of longitude get narrower towards the poles, hence the cosines. The squared sine makes
  // the direction irrelevant and also holds across the 180th meridian.
  const double across =
      std::cos(radians(a->north)) * std::cos(radians(b->north)) * std::pow(std::sin(radians(b->east - a->east) / 2), 2);
  const double up = std::pow(std::sin(radians(b->north - a->north) / 2), 2);
  // 6371 is the mean radius of the Earth in kilometres. London and Paris are 2.6 degrees apart to
  // the north and 2.5 to the east, which makes about 339 km. Two texts with the same city give 0,
  // which isn't the same as no result.
  return 2 * 6371 * std::asin(std::sqrt(up + across));
}

}  // namespace quillon::answers
