#pragma once
// The index of places: how they are written, and which of them contain which. It is built when it is first used, and
// never changes.
#include <array>
#include <bitset>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/phrases.h"
#include "judge/atlas_internal.h"

namespace quillon::judge {

// Places as numbers, in the alphabetical order of their names.
using PlaceSet = std::bitset<1216>;

template <class Function>
void eachPlace(const PlaceSet& set, Function&& place) {
  for (size_t i = set._Find_first(); i < set.size(); i = set._Find_next(i)) place(int(i));
}

class PlaceIndex {
 public:
  PlaceIndex();

  // The places that a location text names, by spelling and by code ("Austin, TX").
  PlaceSet direct(std::string_view text) const;
  // The places named by spellings of at least so many bytes. A longer spelling wins over those within it.
  PlaceSet named(std::string_view text, size_t shortest = 1) const;
  // The places that free text such as a title names, where short spellings count only as codes in capitals.
  PlaceSet inTitle(std::string_view text) const;
  // These places and all that contain them.
  PlaceSet closure(const PlaceSet& set) const;
  // The same places, but for cities and states the countries in which they lie.
  PlaceSet countries(const PlaceSet& set) const;

  int find(std::string_view name) const { return names_.find(name); }  // a canonical name, or -1
  const std::string& name(int place) const { return names_.words()[size_t(place)]; }
  int level(int place) const { return facts_[size_t(place)].level; }
  int metro(int place) const { return facts_[size_t(place)].metro; }  // its metropolitan area, or -1
  std::string_view brazilState(int place) const { return facts_[size_t(place)].brazilState; }  // two letters, or empty
  std::string_view code(int place) const { return facts_[size_t(place)].code; }  // a country's two letters, or empty
  const PlaceSet& members(int place) const { return facts_[size_t(place)].members; }  // a region's countries
  int byCode(std::string_view code) const { return placeOf(countries2_, code); }      // by two small letters, or -1
  int byCode3(std::string_view code) const { return placeOf(countries3_, code); }
  int state(std::string_view code) const { return placeOf(states_, code); }        // of the United States, or -1
  int province(std::string_view code) const { return placeOf(provinces_, code); }  // of Canada, or -1

  // All spellings, the longest first, with the place each names.
  const std::vector<std::string>& spellings() const { return spellings_.phrases(); }
  int spelled(size_t spelling) const { return spelled_[spelling]; }
  // Calls found(i) for every spelling that ends with the word from..to of a normalised text.
  template <class Found>
  void spellingsEndingAt(std::string_view normal, size_t from, size_t to, Found&& found) const {
    spellings_.endingAt(normal, from, to, [&](uint32_t i) { found(size_t(i)); });
  }

 private:
  struct Facts {
    int level = 0;
    int metro = -1;
    std::string_view code, brazilState;
    PlaceSet members;
    PlaceSet around;  // itself and all that contain it
  };
  using Codes = std::vector<std::pair<std::string_view, int>>;
  static int placeOf(const Codes& codes, std::string_view code);
  Codes readCodes(std::string_view table) const;
  void findCitiesLikeStates(const Atlas& atlas);
  // `american`: the text names the United States, whose states may then go by codes that are also words.
  void addCodes(std::string_view text, PlaceSet& set) const;
  void addCodesBehindCommas(std::string_view text, bool american, PlaceSet& set) const;
  void addCodesAtEnds(std::string_view text, bool american, PlaceSet& set) const;

  WordIndex names_;
  std::vector<Facts> facts_;
  Codes states_, provinces_, countries2_, countries3_;
  PhraseIndex spellings_;
  std::vector<int> spelled_;
  int unitedStates_ = -1, canada_ = -1, brazil_ = -1;
  // cities named like their state, with the other cities of that state
  std::vector<std::pair<int, PlaceSet>> namedLikeState_;
};

const PlaceIndex& places();

// "Campinas - SP", "Campinas/SP", "Campinas, SP": a town and the state of Brazil behind it.
struct BrazilianTown {
  std::string_view town, state;  // views into the text
  // it can only be a state of Brazil, because of its letters or because nobody else writes it like that
  bool sure = false;
};
std::optional<BrazilianTown> brazilianTown(std::string_view text);

// The maximal runs of letters.
std::vector<std::string_view> letterRuns(std::string_view text);

}  // namespace quillon::judge
