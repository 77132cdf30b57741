#include <algorithm>
#include <bit>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

// What the places of a question, or without any the job's, are to somebody who works in some places.
enum class Where { Unsaid, Inside, Outside, Unknown };
Where whereIs(std::string_view text, const std::vector<std::string>& places) {
  const std::string spelled = withoutCodes(text);
  const judge::Within found = judge::PlacesWithin(spelled, places);
  if (!found.Found) return Where::Unsaid;
  if (!found.Inside) return found.Near ? Where::Unknown : Where::Outside;
  // Of many towns only the country is known. The same name is the same town.
  const auto same = [&](const std::string& place) { return HasPhrase(Normalize(text), Normalize(CityOf(place))); };
  return judge::NamesPartOfCountry(spelled) && std::ranges::none_of(places, same) ? Where::Unknown : Where::Inside;
}
// A job in several places is inside when one of them is.
Where whereIsJob(std::string_view location, const std::vector<std::string>& places) {
  Where where = Where::Unsaid;
  for (const std::string_view part : text::splitWhere(
           location, [](char32_t c) { return c == U'/' || c == U';' || c == U'|' || c == U'(' || c == U')'; })) {
    const Where one = whereIs(part, places);
    if (one == Where::Inside) return one;
    if (one != Where::Unsaid) where = one;
  }
  return where;
}

// How many days of the week a text names: "Tuesdays and Thursdays" are two, "Monday to Thursday" four.
int weekdaysIn(std::string_view normal) {
  static const Phrases days{{1, {"monday", "mondays", "segunda", "segundas", "lunes"}},
                            {2, {"tuesday", "tuesdays", "terca", "tercas", "martes"}},
                            {4, {"wednesday", "wednesdays", "quarta", "quartas", "miercoles"}},
                            {8, {"thursday", "thursdays", "quinta", "quintas", "jueves"}},
                            {16, {"friday", "fridays", "sexta", "sextas", "viernes"}}};
  static const Phrases through{"to", "through", "thru", "a", "ate", "until"};
  uint32_t named = 0, last = 0;
  bool range = false;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    const uint32_t day = days.of(word);
    if (day && range && last && day > last) named |= (day - 1) & ~(last - 1);
    named |= day;
    if (word != "feira") {
      range = last && through.of(word);
      last = day ? day : range ? last : 0;
    }
  });
  return std::popcount(named);
}

// How much of the work is done in the office: for somebody who would come three days, five are another question.
enum class Presence { Some, Most, All, Unsaid };
Presence presenceIn(std::string_view question) {
  constexpr uint32_t some = 1, all = 2;
  static const Phrases phrases{
      {some, {"twice a week", "once a week", "of the time", "percent", "hybrid", "hibrido", "hibrida", "occasionally"}},
      {all,
       {"fully", "full time", "every day", "each day", "daily", "monday to friday", "monday through friday", "100",
        "entirely", "totalmente", "integralmente", "segunda a sexta", "todos os dias", "lunes a viernes",
        "completamente", "todos los dias"}},
  };
  static const Pattern days(
      R"(\b(\d+|one|two|three|four|five|um|uma|dois|duas|tres|quatro|cinco|uno|dos|cuatro) (?:or more )?(?:days?|times|dias?|vezes|vez|veces)\b|\b(\d)x\b)");
  const std::string normal = Normalize(question);
  if (const int weekdays = weekdaysIn(normal))
    return weekdays > 4 ? Presence::All : weekdays > 3 ? Presence::Most : Presence::Some;
  if (const auto count = days.find(normal)) {
    constexpr uint32_t most = 1, all = 2;
    static const Phrases many{{most, {"4", "four", "quatro", "cuatro"}}, {all, {"5", "6", "7", "five", "cinco"}}};
    const uint32_t found = many.of((*count)[count->has(1) ? 1 : 2]);
    return found & all ? Presence::All : found & most ? Presence::Most : Presence::Some;
  }
  const uint32_t found = phrases.in(normal);
  return found & all ? Presence::All : found & some ? Presence::Some : Presence::Unsaid;
}

// What he said of as many days in an office. Empty when it may be either of two answers.
Value officeDays(const Known& known, std::string_view question) {
  const Value hybrid = known.saved(ValueSpecOf(IntentHybridOK).Key);
  Value onsite = known.saved(ValueSpecOf(IntentOnsiteOK).Key);
  const bool everyDay = polarityOf(onsite) == Polarity::Yes;
  switch (presenceIn(question)) {
    case Presence::Some: return hybrid ? hybrid : everyDay ? onsite : Value();
    case Presence::Most:  // some call this hybrid, some don't
      return everyDay || polarityOf(hybrid) == Polarity::No ? onsite : Value();
    case Presence::All: return onsite;
    case Presence::Unsaid: break;
  }
  // "From our office" may mean some days of the week or all.
  static const Phrases always{"on site", "onsite", "in person", "presencial", "presencialmente", "presenciais"};
  const bool differ = hybrid && polarityOf(hybrid) != polarityOf(onsite);
  return differ && !always.in(Normalize(question)) ? Value() : onsite;
}

}  // namespace

Value workMode(const Known& known, std::string_view intent, std::string_view question) {
  if (intent == IntentRemoteOK) return known.saved(ValueSpecOf(intent).Key);
  Value value = officeDays(known, question);
  if (polarityOf(value) != Polarity::Yes) return value;

  // A yes to the office holds for the places where he would work: where he lives, looks for work, or would move to.
  const std::vector<std::string>& places = known.candidate.places;
  const Where named = whereIs(question, places), job = whereIsJob(known.job.Location, places);
  if (named == Where::Inside || (named == Where::Unsaid && (job == Where::Inside || job == Where::Unsaid)))
    return value;
  const Value moves = known.saved(ValueSpecOf(IntentRelocation).Key);
  if (polarityOf(moves) == Polarity::No && named == Where::Outside) return moves;
  const bool there = named == Where::Unsaid || whereIs(question, {known.job.Location}) == Where::Inside;
  return polarityOf(moves) == Polarity::Yes && there ? value : Value();
}

Value relocation(const Known& known, std::string_view question) {
  Value value = known.saved(ValueSpecOf(IntentRelocation).Key);
  const Where home = whereIs(question, {known.profile().Basics.Location}),
              named = whereIs(question, known.candidate.places);
  if (home == Where::Inside) {
    // "Do you live in Austin, or would you move there?"
    static const Phrases either{"or", "ou", "o"},
        lives{"live", "living", "reside", "based", "located", "mora", "vives"};
    const std::string normal = Normalize(question);
    return either.in(normal) && lives.in(normal) ? answer("Yes", fromProfile) : Value();  // he lives there
  }
  if (polarityOf(value) != Polarity::Yes || named == Where::Inside || named == Where::Unsaid) return value;
  return whereIs(question, {known.job.Location}) == Where::Inside ? value : Value();
}

Value livesThere(const Known& known, std::string_view question) {
  static const Phrases open{"where",      "which",    "what",  "onde", "qual",
                            "que cidade", "que pais", "donde", "cual", "que ciudad"};
  if (open.in(Normalize(question))) return {};
  // "Austin, MN" isn't the one in Texas.
  static const Pattern state(R"(,\s*([A-Z]{2})\b)");
  const auto asked = state.find(question), own = state.find(known.profile().Basics.Location);
  if (asked && own && (*asked)[1] != (*own)[1] && !judge::UnitedStatesStateName((*asked)[1]).empty()) return {};
  const auto there = judge::LivesIn(known.profile().Basics.Location, withoutCodes(question));
  // Who doesn't live in a town may still live near it; who lives in another country doesn't.
  static const Phrases near{"near",         "nearby",  "area",          "metro",      "metropolitan",
                            "greater",      "regiao",  "metropolitana", "grande",     "perto",
                            "proximidades", "proximo", "cerca",         "alrededores"};
  if (there && !*there && near.in(Normalize(question))) {
    const std::string country = judge::TextCountry(withoutCodes(question));
    if (country.empty() || country == known.candidate.homeCountry) return {};
  }
  return there ? answer(*there ? "Yes" : "No", fromProfile) : Value();
}

bool livesHere(const Control& control, std::string_view home, std::string_view job) {
  static const Phrases already{"already", "local", "i live", "ja moro", "ja resido", "ya vivo", "ya resido"};
  return judge::LivesIn(home, job).value_or(false) && std::ranges::any_of(control.Options, [](const Option& option) {
           return already.in(Normalize(option.Label)) != 0;
         });
}

Value travel(const Known& known, std::string_view question) {
  Value value = known.saved(ValueSpecOf(IntentTravel).Key);
  if (const auto fits = travelFits(value.Text, question)) value.Text = *fits;
  return value;
}

bool namesPlace(std::string_view question) { return whereIs(question, {}) != Where::Unsaid; }

}  // namespace quillon::answers
