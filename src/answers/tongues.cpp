#include <algorithm>
#include <array>

#include "answers/dates.h"
#include "answers/phrases_internal.h"
#include "answers/tongues_internal.h"
#include "answers/words/tongues_internal.h"
#include "judge/countries.h"
#include "judge/languages.h"
#include "judge/normalise.h"

namespace quillon::answers {

namespace {

// How many words of a text tell each language, in the order of Tongue.
std::array<size_t, 3> tellingWords(std::string_view text) {
  constexpr uint32_t en = 1, pt = 2, es = 4;
  static const Phrases words{
      {en, phrasesIn(words::english)}, {pt, phrasesIn(words::portuguese)}, {es, phrasesIn(words::spanish)}};
  const std::string normal = Normalize(text);
  std::array<size_t, 3> counts{};
  eachWord(normal, [&](size_t from, size_t to) {
    const uint32_t marks = words.of(std::string_view(normal).substr(from, to - from));
    for (size_t i = 0; i < counts.size(); ++i) counts[i] += bool(marks & (1u << i));
  });
  return counts;
}

}  // namespace

std::string_view englishName(Tongue tongue) {
  static constexpr std::string_view names[]{"English", "Portuguese", "Spanish", "German",    "French", "Italian",
                                            "Dutch",   "Polish",     "Swedish", "Norwegian", "Danish"};
  return names[size_t(tongue)];
}

size_t wordsOfTongues(std::string_view text) { return std::ranges::max(tellingWords(text)); }

Tongue tongueOf(std::string_view question, std::string_view country) {
  const auto counts = tellingWords(question);
  const auto most = std::ranges::max_element(counts);
  if (*most > 0 && std::ranges::count(counts, *most) == 1) return Tongue(most - counts.begin());
  if (isOneOf<words::speaksPortuguese>(country)) return Tongue::Portuguese;
  return isOneOf<words::speaksSpanish>(country) ? Tongue::Spanish : Tongue::English;
}

bool AsksInEnglishAbroad(std::string_view question, std::string_view country) {
  return !country.empty() && !judge::IsSpokenIn("English", country) && tongueOf(question, "pt") == Tongue::English;
}

// ---- answers ------------------------------------------------------------------------------------------------------

namespace {

// The row in which a word stands, in whatever language. Null without one.
const Row* rowWith(const std::vector<Row>& table, std::string_view word) {
  const auto row = std::ranges::find_if(table, [&](const Row& said) {
    return std::ranges::any_of(said, [&](std::string_view one) { return text::equalFold(one, word); });
  });
  return row == table.end() ? nullptr : &*row;
}

std::string likeFirst(std::string_view written, std::string_view word) {
  return text::isLower(text::decode(written).rune) ? std::string(word) : judge::TitleWords(word);
}

}  // namespace

std::string inTongue(std::string_view answer, Tongue tongue) {
  static const std::vector<Row> answers = rowsOf(words::typedAnswers), parts = rowsOf(words::typedWords);
  static const Pattern words(R"([\p{L}\p{Nd}]+)"), digit(R"(\d)");
  answer = text::trim(answer);
  if (const Row* const whole = rowWith(answers, answer)) return std::string(whole->at(size_t(tongue)));
  bool known = true;
  std::string typed = words.replaceAll(answer, [&](const Match& match) {
    const Row* const row = rowWith(parts, match[0]);
    const std::string_view there = row ? row->at(size_t(tongue)) : std::string_view();
    known = known && (row || digit.matches(match[0]));
    // A Swede is "svensk", and speaks "svenska".
    const bool people = tongue == Tongue::Swedish && text::equalFold(there, fmt::format("{}a", match[0]));
    return there.empty() || people ? std::string(match[0]) : likeFirst(match[0], there);
  });
  return known ? typed : std::string(answer);
}

std::string countryIn(std::string_view country, Tongue tongue) {
  static const std::vector<Row> names = rowsOf(words::countriesElsewhere);
  if (const Row* const known = tongue == Tongue::English ? nullptr : rowWith(names, country))
    return std::string(known->at(tongue == Tongue::Portuguese ? 1 : 2));
  return judge::CountryDisplayName(country);
}

bool saysOr(std::string_view normal, Tongue tongue) {
  // Portuguese has "o" as well, and none of the others.
  return mentions<words::saysOr>(normal) ||
         ((tongue == Tongue::Spanish || mentions<words::surelySpanish>(normal)) && HasPhrase(normal, "o"));
}

}  // namespace quillon::answers
