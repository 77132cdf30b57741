#include <algorithm>
#include <set>

#include "answers/language_levels_internal.h"
#include "answers/named_languages_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/ranks_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/languages_internal.h"
#include "answers/words/levels_internal.h"
#include "profile/languages.h"

namespace quillon::answers {

bool saysNone(std::string_view text) {
  const std::string normal = Normalize(text);
  return normal != "no" && normal != "nao" && mentions<words::speaksNone>(normal) &&
         profile::LanguageRanks(text).empty();
}

namespace {

// The common European scale has names beside its codes: "Independent user", "Vantage".
std::string withLevelCodes(std::string_view text) {
  static const auto names = [] {
    std::vector<Rewording> all;
    for (const Row& row : rowsOf(words::namesOfLevels)) all.emplace_back("(?i)" + patternOf(row[1]), row[0]);
    return all;
  }();
  return reworded(text, names);
}

// "B2" says more than any word.
const Pattern& levelCode() {
  static const Pattern code(R"((?i)\b[abc][12]\b)");
  return code;
}

// The levels of a language that a text names, with the words of forms that know only high, medium and low, or that tell
// what one can do in it. Who only reads it is below all of them.
std::set<int> levelsIn(std::string_view text) {
  const std::string said = claimed(text), normal = Normalize(said);
  std::set<int> levels = profile::LanguageRanks(said);
  // "Native (C2)" isn't for who is fluent, "Fluent or native" is.
  if (levels == std::set{4, 5} && profile::LanguageRanks(levelCode().replaceAll(said, "")) == std::set{5}) levels = {5};
  static const Phrases others{{1 << 4, phrasesIn(words::speaksExcellently)},
                              {1 << 1, phrasesIn(words::speaksLittle)},
                              {1 << 2, phrasesIn(words::getsBy)},
                              {1 << 3, phrasesIn(words::speaksWell)},
                              {1, phrasesIn(words::onlyReads)}};
  // "Business fluent" is less than fluent, and more than everyday talk.
  if (levels == std::set{4} && mentions<words::atWork>(normal)) levels.insert(3);
  if (levels.empty() && mentions<words::everydayLanguage>(normal)) levels = {2};
  if (levels.empty() && mentions<words::atWork>(normal)) levels = {3};
  if (levels.empty())
    for (int rank = 0; rank <= 4; ++rank)
      if (others.in(normal) & (1u << rank)) levels.insert(rank);
  return withBounds(text, levels, {1, 2, 3, 4, 5});
}

// "Do you speak English fluently?" Advanced is enough, basic is not, between them nobody knows.
int chooseFluency(std::string_view value, const OptionTexts& options, std::string_view question) {
  const auto say = [&](bool yes) { return choosePolarity(yes ? Polarity::Yes : Polarity::No, options); };
  if (say(true) < 0 || say(false) < 0) return -1;
  const int has = *profile::LanguageRanks(value).rbegin();
  const std::set<int> asked = profile::LanguageRanks(question);
  const auto wants = levelCode().find(question), holds = levelCode().find(value);
  const Bound bound = boundOf(question);
  const std::string normal = Normalize(question);
  if (wants && holds) {
    const std::string own = text::lower((*holds)[0]), other = text::lower((*wants)[0]);
    if (bound == Bound::Less) return own == other ? -1 : say(own < other);
    return say(own >= other);
  }
  // "English level" asks for one, whatever is offered.
  if (asked.empty() && mentions<words::levelOfLanguage>(normal) && !mentions<words::whetherHeSpeaks>(normal)) return -1;
  if (bound == Bound::Less && !asked.empty()) return has == *asked.begin() ? -1 : say(has < *asked.begin());
  // "Do you speak Swedish or Danish?" Who gets by in it does.
  static const Pattern speaks(words::whetherHeSpeaksOne), knows(R"(^do you know (?:the )?\w+$|^conoces el \w+$)");
  if (knows.matches(normal)) return say(true);
  const bool named =
      asked.empty() && text::fields(normal).size() < 3 && languagesIn(question).size() == 1;  // "Russian"
  const auto spoken = speaks.find(normal);
  const auto words = spoken ? text::fields((*spoken)[1]) : std::vector<std::string_view>();
  const auto names =
      size_t(std::ranges::count_if(words, [](std::string_view word) { return !isOneOf<words::joinsLanguages>(word); }));
  if (named || names == 1 || (names > 1 && names == languagesIn((*spoken)[1]).size())) return has > 1 ? say(true) : -1;
  const int needed = asked.empty() ? 4 : *asked.begin();
  // "Is your English basic?" asks for no more and no less.
  if (needed < 4 && !asked.empty() && mentions<words::exactlyThisLevel>(normal) && bound != Bound::More)
    return has == needed ? say(true) : needed == 1 && has > 2 ? say(false) : -1;
  // "Bilingual in English and Spanish" wants no second mother tongue.
  if (needed == 5 && !mentions<words::bilingual>(Normalize(question)) && languagesIn(question).size() < 2)
    return say(has == 5);
  if (has >= needed || has > 2) return say(true);
  return has == 1 || !asked.empty() ? say(false) : -1;
}

// Such an option, or a plain no.
int chooseNone(const OptionTexts& options) {
  return onlyIndex(options, [](const std::string& normal, const std::string& option) {
    return saysNone(option) || normal == "no" || normal == "nao";
  });
}

// "Basic; Conversational; Good; Fluent": what no word tells follows from where it stands between two others. Its own
// words then give way to those of the levels that are left there. And what stands behind "Fluent" is no less.
void nameByPlace(OptionTexts& options) {
  int before = -1, reached = 0, first = 0, last = 0;
  for (const std::string& option : options)
    if (const std::set<int> levels = levelsIn(option); !levels.empty()) {
      last = *levels.begin();
      if (!first) first = last;
    }
  if (last < first) {
    std::ranges::reverse(options);
    nameByPlace(options);
    std::ranges::reverse(options);
  }
  if (last <= first) return;
  OptionTexts named = options;
  for (int i = 0; i < int(options.size()); ++i) {
    const std::set<int> levels = levelsIn(options[size_t(i)]);
    if (levels.empty()) continue;
    if (*levels.begin() > 0 && *levels.begin() < reached) {
      const bool highest = i + 1 == int(options.size()) && reached < 5;
      named[size_t(i)] = languageLevels[size_t(highest ? reached : reached - 1)];
      before = i;
      continue;
    }
    const int unknown = i - before - 1, left = std::max(*levels.begin() - reached - 1, 0);
    for (int place = 0; before >= 0 && place < unknown && (unknown == 1 || unknown == left); ++place)
      for (int level = place; level < (unknown == 1 ? left : place + 1); ++level)
        (named[size_t(before + 1 + place)] += " ") += languageLevels[size_t(reached + level)];
    before = i;
    reached = *levels.rbegin();
  }
  options = std::move(named);
}

}  // namespace

std::string levelCodeIn(std::string_view text) {
  const std::string coded = withLevelCodes(text);
  const auto codes = levelCode().findAll(coded);
  return codes.size() == 1 ? std::string(codes[0][0]) : std::string();
}

int chooseLanguageLevel(std::string_view said, const OptionTexts& offered, std::string_view question) {
  if (const int i = chooseLabel(said, offered); i >= 0) return i;
  // "Good (B1)", where a form offers the same word.
  if (const int i = chooseLabel(text::cut(said, "(").before, offered); i >= 0) return i;
  const std::string value = withLevelCodes(said);
  if (value == noLanguageLevel) return chooseNone(offered);
  OptionTexts options = offered;
  for (std::string& option : options) option = withLevelCodes(option);
  // "B1" and "B2" have one rank.
  if (const auto level = levelCode().find(value)) {
    const std::string own = text::lower((*level)[0]);
    int reached = -1;
    for (size_t i = 0; i < options.size(); ++i) {
      const Bound bound = boundOf(options[i]);
      const auto codes = levelCode().findAll(options[i]);
      for (const Match& other : codes)
        if (bound != Bound::Less && text::equalFold(other[0], own)) return int(i);
      if (codes.empty() || bound == Bound::None) continue;
      if ((own < text::lower(codes[0][0])) == (bound == Bound::Less))
        reached = int(i);
      else
        options[i].clear();
    }
    if (reached >= 0) return reached;
  }

  const std::set<int> ranks = profile::LanguageRanks(value);
  if (ranks.empty()) return ChooseOption(value, options);
  nameByPlace(options);
  // "Enough for everyday work; Fluently": who has a C1 is nearer to the second, and who works in it isn't.
  const bool between =
      *ranks.rbegin() == 3 && std::ranges::none_of(options, [](const auto& one) { return levelsIn(one).contains(3); });
  const int level = !between ? *ranks.rbegin() : mentions<words::atWork>(Normalize(value)) ? 2 : 4;
  if (const int i = chooseRank(level, levelsIn, options); i >= 0) return i;
  // "Beginner; Good; Fluent": nobody speaks it better than who was born to it.
  if (*ranks.rbegin() == 5)
    if (const int i = chooseRank(4, levelsIn, options); i >= 0 && claimed(options[size_t(i)]) == options[size_t(i)])
      return i;
  // "Professional; Native": who is fluent claims the one that he surely reaches.
  if (*ranks.rbegin() == 4)
    if (const int i = chooseRank(3, levelsIn, options); i >= 0) return i;
  return chooseFluency(value, options, question);
}

}  // namespace quillon::answers
