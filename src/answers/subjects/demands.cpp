#include <algorithm>
#include <cmath>

#include "answers/facts_internal.h"
#include "answers/hours_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/names_and_places.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/demands_internal.h"
#include "answers/words/shared_internal.h"

// What a job may ask of him beside his work: to travel, and to work at unusual hours.
namespace quillon::answers {
namespace {

// "Up to 4 days a month" as "Up to 19%". Empty where a text names no such time.
std::string withDaysAsShare(std::string_view text) {
  static const Pattern time(
      R"((?i)\b()" + anyNumber() +
      R"()(?:\s*(?:-|–|to|or|a|ou)\s*(\d{1,2}))?\s+(?:(days?|nights?|dias?|noites?)|weeks?|semanas?)(?:\s+de viagem)?\s+(?:(?:out )?of )?(?:an?|per|each|every|por|ao|cada|al|todo)\s+(?:(week|semana)|(month|m[eê]s)|(quarter|trimestre)|year|ano)\b)");
  const auto found = time.find(text);
  if (!found) return "";
  const Match& match = *found;
  const double whole = (match.has(4) ? 5 : match.has(5) ? 21 : match.has(6) ? 63 : 230) / (match.has(3) ? 1.0 : 5.0);
  const auto share = [&](std::string_view count) {
    const auto number = rangeOf(fmt::format("{} days", count));
    return std::min(std::lround((number ? number->low : 0) * 100 / whole), 100L);
  };
  return time.replaceAll(text, [&](const Match&) {
    return match.has(2) ? fmt::format("{}-{}%", share(match[1]), share(match[2])) : fmt::format("{}%", share(match[1]));
  });
}

// How much of his time a text speaks of, in percent: "Up to a quarter" is 0 to 25.
std::optional<Range> shareIn(std::string_view text) {
  static const std::pair<Pattern, std::string_view> words[]{
      {Pattern(R"((?i)\b(?:a |one |um |uma |un )?(?:quarter|quarto|cuarto|cuarta parte)\b)"), "25%"},
      {Pattern(R"((?i)\b(?:half|metade|mitad)\b)"), "50%"},
      {Pattern(R"((?i)\b(?:a|one|um|un) (?:third|ter[cç]o|tercio)\b)"), "33%"},
      {Pattern(R"((?i)\b(?:a|one|um|un) (?:fifth|quinto)\b)"), "20%"},
      {Pattern(R"((?i)\b(?:a|one|um|un) (?:tenth|d[eé]cimo)\b)"), "10%"}};
  std::string plain = text::replaceAll(text, " dos ", " of ");  // no "two" in Portuguese
  for (const auto& [word, number] : words) plain = word.replaceAll(plain, number);
  // "Two weeks a month (about 50%)": only what leads to the share belongs to it.
  static const Pattern share(R"((?:\S+\s+){0,3}(?:\d{1,3}\s*%?\s*(?:\p{L}{1,3}|[–-])\s*)?\d{1,3}\s*%)");
  if (const auto named = share.find(plain)) {
    plain = std::string((*named)[0]);
  } else {
    plain = withDaysAsShare(text);
    if (plain.empty()) return std::nullopt;
  }
  auto range = rangeOf(plain);
  if (!range) return std::nullopt;
  const std::string normal = Normalize(text);
  if (mentions<words::moreThanHalf>(normal)) return Range{50.000001, 100};
  if (mentions<words::noMoreThan>(normal))
    return Range{0, std::floor(std::min(range->low > 0 ? range->low : range->high, 100.0))};
  if (range->low == range->high && mentions<words::atMost>(normal)) range->low = 0;
  return Range{std::max(range->low, 0.0), std::min(range->high, 100.0)};
}

// Who said that he would travel may have told elsewhere how much: "Travelling for work: up to 25 %".
Value travelTold(const Asked& asked) {
  Value value = asked.known.saved(IntentTravel);
  if (polarityOf(value) == Polarity::No || shareIn(value.Text)) return value;
  for (const profile::Answer& said : asked.profile().Answers)
    if (const std::string much = inEnglish(said.Text);
        shareIn(much) && mentions<words::travelling>(Normalize(inEnglish(said.Question))))
      return answer(much, fromBank);
  // "No more than 40 % travel" stands among his conditions.
  for (const std::string_view wish : sentencesOf(asked.profile().Preferences.Dealbreakers))
    if (const auto most = shareIn(wish); most && most->low == 0 && mentions<words::travelling>(Normalize(wish)))
      return answer(fmt::format("{} {:.0f}%",
                                asked.tongue == Tongue::Portuguese ? "Até"
                                : asked.tongue == Tongue::Spanish  ? "Hasta"
                                                                   : "Up to",
                                most->high),
                    fromProfile);
  return value;
}

Value travel(const Asked& asked) {
  // "Would you travel to our Dublin office every day?" asks for the way to work.
  if (SpeaksOfPlace(asked.question) && asked.mentions<words::wayToWork>()) return {};
  Value value = travelTold(asked);
  const auto can = shareIn(value.Text), must = shareIn(asked.all);
  if (!can || !must || polarityOf(value) == Polarity::No || asked.control.Options.size() > 2) return value;
  // "25–50%" may come to half of his time. "At least 30%" names no most.
  const bool open = must->high == 100 && !text::contains(asked.all, "100");
  value.Text = can->high >= (open ? must->low : must->high) ? "Yes" : "No";
  return value;
}

int chooseTravel(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const auto can = shareIn(value);
  const bool never = (AnswerPolarity(value) == Polarity::No && !can) || (can && can->high == 0);
  int most = -1;
  double highest = -1;  // of the options that ask no more than he gives
  for (size_t i = 0; i < options.size(); ++i) {
    const auto share = shareIn(options[i]);
    if (!share || (!never && !can) || share->high > (never ? 0 : can->high) || share->high <= highest) continue;
    highest = share->high;
    most = int(i);
  }
  if (most >= 0) return most;
  if (!can || never) return chooseStance(IntentTravel, never ? "No" : value, options, question);
  // Who would travel now and then says so where he can.
  for (size_t i = 0; i < options.size(); ++i)
    if (mentions<words::nowAndThen>(Normalize(options[i]))) return int(i);
  return options.size() == 2 ? chooseStance(IntentTravel, "Yes", options, question) : -1;
}

std::string worksThen(const Asked& asked) {
  // "We sometimes need people on Saturday. Could you come in?"
  const bool beside = !hoursNamed(asked.question);
  const auto works = asked.candidate().saved.hours.works(beside ? asked.all : asked.question, asked.tongue);
  return works && (*works || !beside || asked.candidate().saved.hours.refusesAll(asked.all))
             ? yesOrNo(asked, FactHours, *works)
             : "";
}

std::string_view unusualHours() {
  static const std::string_view all =
      together({words::saturdays, words::sundays, words::holidays, words::nights, words::evenings, words::earlyHours,
                words::overtime, words::shifts, words::onCall, words::splitShifts});
  return all;
}

}  // namespace

std::vector<Subject> demandSubjects() {
  return {
      {.intent = IntentTravel,
       .key = "willing_to_travel",
       .words = words::travel.more({.guessUnless = words::aboutSkills}),
       .value = travel,
       .choose = chooseTravel},
      {.intent = FactHours,
       .holds = Holds::Hours,
       .words = words::hours.more({.own = unusualHours(), .needs = unusualHours()}),
       .tell = worksThen},
  };
}

}  // namespace quillon::answers
