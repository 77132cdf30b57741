/*
 * Finds which peoples a text names and writes a people's name in the form an answer needs.
 * Recognition has two sources: a table of names for each country, and a guess that strips a word's
 * ending and looks up the rest among the stems of countries' names. peoplesIn joins both and gives
 * country codes; isNationality and inWordsOf build on its result. The functions that write names
 * mostly go from a code back to the table. The tables are built on first use and don't change
 * afterwards.
 */
#include <algorithm>
#include <unordered_map>

#include "answers/peoples_internal.h"
#include "answers/phrases_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/citizenship_internal.h"
#include "judge/countries.h"

// What the people of each country are called.
namespace quillon::answers {
namespace {

// The columns of a row of words::peoples, matched by position alone, so the order here and there
// must stay the same.
struct People {
  std::string_view country;
  std::string_view names[3];      // in the order of Tongue, as "nationality" wants them
  std::string_view men[2];        // as they call themselves in Portuguese and Spanish
  std::string_view another = {};  // what else they are called
};
const std::vector<People>& peoples() {
  static const std::vector<People> all = [] {
    std::vector<People> peoples;
    for (const Row& row : rowsOf(words::peoples))
      peoples.push_back({row[0], {row[1], row[2], row[3]}, {row[4], row[5]}, row[6]});
    return peoples;
  }();
  return all;
}

// All of a people's names, as Normalize leaves them.
std::vector<std::string> namesOf(const People& people) {
  std::vector<std::string> names;
  for (const std::string_view name : people.names) names.push_back(Normalize(name));
  for (const std::string_view name : people.men) names.push_back(Normalize(name));
  // Taken as it stands, unlike the others, so the table must hold it normalised already. inWordsOf
  // relies on that too.
  if (!people.another.empty()) names.emplace_back(people.another);
  return names;
}

// Null for a country without a row, which callers must expect: stems come from a list of countries
// of its own. The pointer stays valid, as the table is never changed.
const People* peopleOf(std::string_view country) {
  const auto people = std::ranges::find(peoples(), country, &People::country);
  return people == peoples().end() ? nullptr : &*people;
}

// "Singapor" of "Singapore": what a country's name has in common with its people's. Nothing where two countries share
// it.
constexpr size_t shortestStem = 4;
const std::unordered_map<std::string, std::string, text::Hash, std::equal_to<>>& stems() {
  static const auto all = [] {
    std::unordered_map<std::string, std::string, text::Hash, std::equal_to<>> countries;
    for (const auto& [name, code] : judge::CountryNames())
      for (const std::string_view ending : {"", "a", "as", "e", "i", "ia", "o", "os", "u", "y"}) {
        // Sizes are in bytes. "chile" also gives "chil", but "cuba" stays whole, because only
        // three would be left without its "a".
        if (!name.ends_with(ending) || name.size() < shortestStem + ending.size()) continue;
        const auto [known, fresh] = countries.try_emplace(name.substr(0, name.size() - ending.size()), code);
        // An empty code marks a stem that countries share. The entry stays in the map, so that a
        // third country can't claim the stem; another name of the same country changes nothing.
        if (!fresh && known->second != code) known->second.clear();
      }
    return countries;
  }();
  return all;
}

// The country whose people a word names, because it begins like the country and ends as such words do: "Singaporean",
// "haitiana", "österreichisch", "marocaine".
std::string likeCountry(std::string_view word) {
  // The shortest first, so that "Nigerian" isn't from Niger.
  static const auto endings = [] {
    std::vector<std::string_view> all = text::fields(words::endingsOfPeoples);
    std::ranges::sort(all, {}, &std::string_view::size);
    return all;
  }();
  for (const std::string_view ending : endings) {
    // "Indies", "islander"
    if (!word.ends_with(ending) || word.size() < shortestStem + ending.size() + (ending == "es" || ending == "se"))
      continue;
    // The first ending that leaves a known stem decides. Where countries share that stem the
    // answer is empty, and no longer ending is tried.
    if (const auto found = stems().find(word.substr(0, word.size() - ending.size())); found != stems().end())
      return found->second;
  }
  return "";
}

}  // namespace

std::vector<std::string> peoplesIn(std::string_view normal) {
  // What isn't a country's name itself: "Argentina".
  static const PhraseLists names = [] {
    std::vector<PhraseList> lists;
    for (const People& people : peoples()) {
      std::vector<std::string> own = namesOf(people);
      std::erase_if(own, [](const std::string& name) { return !judge::CountryNamed(name).empty(); });
      // Each row gets a list, even if no name is left in it: the index of a list is used below as
      // the index of a row.
      lists.push_back(text::join(own, ", "));
    }
    return PhraseLists(lists);
  }();
  std::vector<std::string> found;
  const PhraseLists::Found named = names.in(normal);
  for (size_t i = 0; i < peoples().size(); ++i)
    if (named.test(i)) found.emplace_back(peoples()[i].country);
  eachWord(normal, [&](size_t from, size_t to) {
    // "South Korean"
    const size_t blank = from < 2 ? normal.npos : normal.rfind(' ', from - 2);
    // The search for a blank starts two before the word, to skip the one right in front of it. In
    // "a south korean" the last word begins at 8, the blank found is at 1, and the pair begins at
    // 2.
    const size_t before = from == 0 ? 0 : blank == normal.npos ? 0 : blank + 1;
    // The pair goes first, as the word alone may fit another country or a stem that several share.
    std::string country = likeCountry(normal.substr(before, to - before));
    if (country.empty()) country = likeCountry(normal.substr(from, to - from));
    // The table may have found the same country already. Its finds come first in the result, then
    // these in the order of the text.
    if (!country.empty() && std::ranges::find(found, country) == found.end()) found.push_back(std::move(country));
  });
  return found;
}

bool isNationality(std::string_view normal) {
  // Needed first: a text that is empty, or has only words that stand around peoples, would pass
  // the test at the end.
  if (peoplesIn(normal).empty()) return false;
  static const std::vector<std::string> names = [] {
    std::vector<std::string> all;
    for (const People& people : peoples())
      for (const std::string& name : namesOf(people)) all.push_back(fmt::format(" {} ", name));
    return all;
  }();
  std::string rest = fmt::format(" {} ", normal);
  // Blanks around both text and name let only whole words match, at either end too. Two blanks are
  // left behind, so that the words on both sides don't meet and form a longer name that wasn't
  // there.
  for (const std::string& name : names) rest = text::replaceAll(rest, name, "  ");
  // The whole text is tried as well, for a country of two words: of "south korean" the word
  // "south" alone would fail.
  return !likeCountry(normal).empty() || std::ranges::all_of(text::fields(rest), [](std::string_view word) {
    return isOneOf<words::aroundPeoples>(word) || !likeCountry(word).empty();
  });
}

std::string peopleNames(const std::vector<std::string>& countries, bool asCountry, Tongue tongue) {
  std::vector<std::string> names;
  for (const std::string& one : countries) {
    // Null both when countries are wanted and when the people has no row; the country's name is
    // written in either case. For a people found, the tongue is an unchecked index, so it must be
    // one of the three in the table.
    const People* const people = asCountry ? nullptr : peopleOf(one);
    std::string name = people ? std::string(people->names[size_t(tongue)]) : countryIn(one, tongue);
    const bool small = !names.empty() && tongue != Tongue::English && !asCountry;
    names.push_back(small ? text::lower(name) : std::move(name));
  }
  return text::join(names, tongue == Tongue::English ? " and " : tongue == Tongue::Spanish ? " y " : " e ");
}

std::string ofNationality(std::string_view people, Tongue tongue) {
  std::string name = inTongue(people, tongue);
  // Where there is no translation, or one of several words, no ending is changed.
  if (name == people || text::contains(name, " ")) return name;
  static const std::pair<std::string_view, std::string_view> french[]{
      {"e", "e"}, {"ien", "ienne"}, {"turc", "turque"}, {"grec", "grecque"}, {"", "e"}};
  // The first ending that fits wins, so the order counts: "belge" stays, "italien" becomes
  // "italienne", and "espagnol" gets its "e" from the empty ending, which fits whatever is left
  // and must be last.
  if (tongue == Tongue::French)
    for (const auto& [man, woman] : french)
      if (text::lower(name).ends_with(man)) return name.substr(0, name.size() - man.size()) + std::string(woman);
  // "spagnolo" becomes "spagnola"; "francese" serves for both.
  if (tongue == Tongue::Italian && name.ends_with("o")) name.back() = 'a';
  if (tongue == Tongue::Polish) name += "e";
  if (tongue == Tongue::Swedish && name.ends_with("ska")) name.pop_back();  // "svenska" is the language
  return name;
}

std::string manOf(std::string_view country, Tongue tongue) {
  const People* const people = peopleOf(country);
  return people ? text::lower(people->men[tongue == Tongue::Spanish ? 1 : 0]) : "";
}

bool inWordsOf(Tongue tongue, std::string_view said) {
  const std::string normal = Normalize(said);
  // True also for a text that names no people, and a country without a row doesn't count against
  // him. In English only the table's English name will do; elsewhere the man's form or the other
  // name is enough.
  return std::ranges::all_of(peoplesIn(normal), [&](const std::string& country) {
    const People* const people = peopleOf(country);
    return !people || HasPhrase(normal, Normalize(people->names[size_t(tongue)])) ||
           (tongue != Tongue::English && (HasPhrase(normal, Normalize(manOf(country, tongue))) ||
                                          (!people->another.empty() && HasPhrase(normal, people->another))));
  });
}

std::string citizenOf(const std::vector<std::string>& countries, Tongue tongue) {
  // Only one citizenship is named: the first in the order of the table, not in that of the
  // countries given.
  const auto one = std::ranges::find_if(
      peoples(), [&](const People& people) { return std::ranges::find(countries, people.country) != countries.end(); });
  if (one == peoples().end()) return "";
  const std::string_view name = one->names[size_t(tongue)];
  if (tongue == Tongue::English)
    return fmt::format("{} citizen", one->country == "us" ? "U.S." : one->country == "nz" ? "New Zealand" : name);
  return fmt::format("{} {}", tongue == Tongue::Spanish ? "Ciudadanía" : "Cidadania", text::lower(name));
}

std::string_view allPeoples() {
  static const std::string_view all = [] {
    std::string words;
    for (const People& people : peoples())
      for (const std::string& name : namesOf(people)) words += text::replaceAll(name, " ", "_") + " ";
    // The view that is returned needs text that outlives this function.
    return keptForever(std::move(words));
  }();
  return all;
}

}  // namespace quillon::answers
