#include <algorithm>
#include <bit>
#include <utility>

#include "answers/phrases_internal.h"
#include "answers/trades_internal.h"
#include "answers/words/companies_internal.h"
#include "answers/words/trade_places_internal.h"
#include "answers/words/trades_internal.h"

namespace quillon::answers {
namespace {

constexpr auto& trades = words::listsOfTrades;
static_assert(std::size(trades) <= 64);

// Trades are named by any of their words that no other one has: "programmer".
Trades tradesNamed(std::string_view list) {
  Trades all = 0;
  for (const std::string& name : phrasesIn(list)) all |= tradesIn(name);
  return all;
}

// Those that have much in common, and what holds them all: who tests software may program as well.
struct Kindred {
  Trades whole, all;
};
const std::vector<Kindred>& kindred() {
  static const std::vector<Kindred> groups = [] {
    std::vector<Kindred> groups;
    for (const Row& row : rowsOf(words::kindredTrades)) groups.push_back({tradesNamed(row[0]), tradesNamed(row[1])});
    return groups;
  }();
  return groups;
}

}  // namespace

bool holdsAssistants(Trades named) {
  static const Trades ofOffices = tradesNamed(words::withAssistants);
  return named && !(named & ~ofOffices);
}

Trades tradesOfPlace(std::string_view normal) {
  static const std::vector<Row> places = rowsOf(words::tradesOfPlaces);
  static const PhraseLists names = [] {
    std::vector<PhraseList> lists;
    for (const Row& place : places) lists.push_back(phraseList(place[1]));
    return PhraseLists(lists);
  }();
  const PhraseLists::Found named = names.in(normal);
  Trades all = 0;
  for (size_t i = 0; i < places.size(); ++i)
    if (named.test(i)) all |= tradesNamed(places[i][0]);
  // "Prairie Trust Bank", but no food bank; "Turia Motor"
  static const Pattern last(R"((?: (motor)|(?:^|[^ ]* )(bank))(?: (?:ag|asa|inc|ltd|nv|plc|sa|sl))?$)");
  if (const auto kind = last.find(normal); kind && (kind->has(1) || !mentions<words::banksWithoutMoney>(normal)))
    all |= tradesIn(kind->has(1) ? "automotive" : "banking");
  return all;
}

Trades tradesIn(std::string_view normal) {
  static const auto [names, marks] = [] {
    std::vector<std::string> all;
    std::vector<Trades> marks;
    for (size_t i = 0; i < std::size(trades); ++i)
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
  for (const Kindred& group : kindred())
    if (named & group.all) named |= group.whole;
  return named;
}

bool areApart(Trades own, Trades other) {
  // Who sells or advises may do so for a car dealer, whatever that is called.
  static const Trades cars = tradesIn("automotive");
  if ((other & cars) && !(own & cars)) return false;
  return own && other && !(own & other) && std::ranges::none_of(kindred(), [&](const Kindred& group) {
           return (own & group.all) && (other & group.all);
         });
}

bool namesOneTrade(Trades named) {
  static const Trades ofManyThings = tradesNamed(words::ofManyThings);
  return std::has_single_bit(named) && !(named & ofManyThings);
}

std::string_view tradeWords() {
  static const std::string all = text::join(trades, " ");
  return all;
}

}  // namespace quillon::answers
