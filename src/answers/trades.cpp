#include <algorithm>
#include <array>
#include <bit>
#include <utility>

#include "answers/trades_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/trades_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

constexpr std::array trades{words::programming,
                            words::analysing,
                            words::dataEngineering,
                            words::testing,
                            words::operating,
                            words::administeringSystems,
                            words::supportingUsers,
                            words::computing,
                            words::accounting,
                            words::controlling,
                            words::analysingFinances,
                            words::finance,
                            words::nursing,
                            words::caring,
                            words::tendingOldPeople,
                            words::marketing,
                            words::selling,
                            words::retail,
                            words::teaching,
                            words::cooking,
                            words::designingProducts,
                            words::design,
                            words::law,
                            words::driving,
                            words::trucking,
                            words::telephoning,
                            words::purchasing,
                            words::maintaining,
                            words::receiving,
                            words::hospitality,
                            words::tourism,
                            words::serving,
                            words::logistics,
                            words::storing,
                            words::drivingForklifts,
                            words::managingProjects,
                            words::managingProducts,
                            words::recruiting,
                            words::electrics,
                            words::managingAccounts,
                            words::constructing,
                            words::plumbing,
                            words::cleaning,
                            words::machining,
                            words::mendingVehicles,
                            words::dispensing,
                            words::mindingChildren,
                            words::guarding,
                            words::dressingHair,
                            words::welding,
                            words::payingStaff,
                            words::hospitals,
                            words::treating,
                            words::producing,
                            words::vehicles,
                            words::banking};
static_assert(trades.size() <= 64);

// The marks of these.
constexpr Trades bitsOf(std::initializer_list<std::string_view> named) {
  Trades all = 0;
  for (size_t i = 0; i < trades.size(); ++i)
    if (std::ranges::find(named, trades[i]) != named.end()) all |= Trades(1) << i;
  return all;
}

// Those that have much in common, and what holds them all: who tests software may program as well.
struct Kindred {
  Trades all, whole;
};
constexpr std::array kindred{
    Kindred{bitsOf({words::programming, words::analysing, words::dataEngineering, words::testing, words::operating,
                    words::administeringSystems, words::supportingUsers, words::computing}),
            bitsOf({words::computing})},
    Kindred{bitsOf({words::driving, words::trucking}), bitsOf({words::driving})},
    Kindred{
        bitsOf({words::accounting, words::controlling, words::analysingFinances, words::payingStaff, words::finance}),
        bitsOf({words::finance})},
    Kindred{bitsOf({words::designingProducts, words::design}), bitsOf({words::design})},
    Kindred{bitsOf({words::nursing, words::caring, words::tendingOldPeople}), bitsOf({words::caring})},
    Kindred{bitsOf({words::nursing, words::caring, words::tendingOldPeople, words::dispensing, words::hospitals,
                    words::treating}),
            bitsOf({words::treating})},
    Kindred{bitsOf({words::mendingVehicles, words::vehicles}), bitsOf({words::vehicles})},
    Kindred{bitsOf({words::teaching, words::mindingChildren}), 0},
    Kindred{bitsOf({words::maintaining, words::plumbing, words::electrics, words::machining, words::mendingVehicles,
                    words::welding, words::constructing, words::producing}),
            0},
    Kindred{bitsOf({words::storing, words::drivingForklifts}), bitsOf({words::storing})},
    Kindred{bitsOf({words::storing, words::drivingForklifts, words::logistics}), 0},
    Kindred{bitsOf({words::selling, words::retail, words::serving, words::managingAccounts, words::receiving,
                    words::telephoning}),
            0}};

}  // namespace

bool holdsAssistants(Trades named) {
  constexpr Trades ofOffices =
      bitsOf({words::accounting, words::controlling, words::analysingFinances, words::finance, words::marketing,
              words::selling, words::retail, words::caring, words::tendingOldPeople, words::purchasing, words::serving,
              words::logistics, words::storing, words::recruiting, words::hospitals, words::treating, words::producing,
              words::banking});
  return named && !(named & ~ofOffices);
}

Trades tradesOfPlace(std::string_view normal) {
  constexpr uint32_t hotel = 1, hospital = 2, practice = 4, plant = 8, bank = 16, vehicle = 32, home = 64, travel = 128;
  static const Phrases places{{hotel, phrasesIn(words::hospitality)},      {hospital, phrasesIn(words::hospitalNames)},
                              {practice, phrasesIn(words::practiceNames)}, {plant, phrasesIn(words::plantNames)},
                              {bank, phrasesIn(words::bankNames)},         {vehicle, phrasesIn(words::vehicleNames)},
                              {home, phrasesIn(words::oldPeoplesHomes)},   {travel, phrasesIn(words::travelNames)}};
  // "Prairie Trust Bank", but no food bank; "Turia Motor"
  static const Pattern last(R"((?: (motor)|(?:^|[^ ]* )(bank))(?: (?:ag|asa|inc|ltd|nv|plc|sa|sl))?$)"),
      other(R"(\b(?:blood|data|food|milk|power|seed|time) bank\b)");
  uint32_t named = places.in(normal);
  if (const auto kind = last.find(normal)) {
    if (kind->has(1))
      named |= vehicle;
    else if (!other.matches(normal))
      named |= bank;
  }
  constexpr std::array doneThere{std::pair(hotel, bitsOf({words::hospitality, words::tourism})),
                                 std::pair(hospital, bitsOf({words::hospitals, words::treating})),
                                 std::pair(practice, bitsOf({words::treating})),
                                 std::pair(plant, bitsOf({words::producing})),
                                 std::pair(bank, bitsOf({words::banking})),
                                 std::pair(vehicle, bitsOf({words::vehicles})),
                                 std::pair(home, bitsOf({words::tendingOldPeople})),
                                 std::pair(travel, bitsOf({words::tourism}))};
  Trades all = 0;
  for (const auto& [place, done] : doneThere)
    if (named & place) all |= done;
  return all;
}

Trades tradesIn(std::string_view normal) {
  static const auto [names, marks] = [] {
    std::vector<std::string> all;
    std::vector<Trades> marks;
    for (size_t i = 0; i < trades.size(); ++i)
      for (std::string& name : phrasesIn(trades[i])) {
        all.push_back(std::move(name));
        marks.push_back(Trades(1) << i);
      }
    return std::pair(PhraseIndex(std::move(all)), std::move(marks));
  }();
  struct Found {
    size_t from, to;
    Trades mark;
    bool within(const Found& other) const {
      return other.from <= from && to <= other.to && other.to - other.from > to - from;
    }
  };
  std::vector<Found> found;
  eachWord(normal, [&](size_t from, size_t to) {
    names.endingAt(normal, from, to, [&](Trades i) {
      found.push_back({to - names.phrases()[i].size(), to, marks[i]});
    });
  });
  Trades named = 0;
  // "Software" says nothing in "software tester".
  for (const Found& one : found)
    if (std::ranges::none_of(found, [&](const Found& other) { return one.within(other); })) named |= one.mark;
  return named;
}

Trades withBroader(Trades named) {
  for (const Kindred& group : kindred)
    if (named & group.all) named |= group.whole;
  return named;
}

bool areApart(Trades own, Trades other) {
  // Who sells or advises may do so for a car dealer, whatever that is called.
  constexpr Trades cars = bitsOf({words::vehicles});
  if ((other & cars) && !(own & cars)) return false;
  return own && other && !(own & other) &&
         std::ranges::none_of(kindred, [&](const Kindred& group) { return (own & group.all) && (other & group.all); });
}

bool namesOneTrade(Trades named) {
  constexpr std::array ofManyThings{words::teaching, words::design, words::driving, words::maintaining,
                                    words::managingProjects};
  const auto tells = [&](std::string_view trade) {
    return std::ranges::find(ofManyThings, trade) == ofManyThings.end();
  };
  return std::has_single_bit(named) && tells(trades[size_t(std::countr_zero(named))]);
}

std::string_view tradeWords() {
  static const std::string all = text::join(trades, " ");
  return all;
}

}  // namespace quillon::answers
