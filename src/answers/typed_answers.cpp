/*
 * Turns a known answer into the text that a form field can take: in the form's language, in the
 * unit it counts in, and with the parts of a place that it names. typedAnswer picks the path by
 * intent and hands notice periods to typedNotice and places to typedPlace; the other functions
 * judge from a control or a question what may be typed there, or trim a number. An empty result
 * means that the answer can't be put as asked, so a caller has to check for it.
 */
#include <bit>

#include "answers/dates.h"
#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/names_and_places.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phone_wishes.h"
#include "answers/phones_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/tongues_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/units.h"
#include "answers/words/labels_internal.h"
#include "answers/words/places_internal.h"
#include "answers/words/sentences_internal.h"
#include "judge/countries.h"

namespace quillon::answers {
namespace {

// In which unit a question counts by itself: "Notice period (months)", "in days", "Days of notice". Empty where it
// names none, or several, or only as an example: "e.g. 2 weeks".
std::string countedIn(const Asked& asked) {
  static const std::string units = "(?:days?|weeks?|months?|dias?|semanas?|mes(?:es)?)";
  static const Pattern first(
      fmt::format(R"(^(?:how many |number of |(?:cu|qu)ant[oa]s |numero de )?(?:calendar |full )?{}\b)", units)),
      alone(fmt::format(R"(^(?:in |em |en |number of |numero de |calendar |full )*{}$)", units)),
      within(fmt::format(R"(\b(?:in|em|en) {}\b)", units));
  // The label is put into English, but asked.all is only normalized, so the Portuguese and Spanish
  // units in the patterns are needed there.
  const std::string label = inEnglish(asked.control.Label), normal = Normalize(label), all = Normalize(asked.all);
  const std::string aside(text::cut(text::cut(label, "(").after, ")").before);
  std::vector<std::string> named;
  if (within.matches(all) && !hasDigit(all)) named.push_back(all);
  if (first.matches(normal) && !hasDigit(normal)) named.push_back(normal);
  for (const std::string& beside : {aside, inEnglishBeside(asked.control.Help, label), inEnglish(asked.control.Affix),
                                    inEnglish(asked.control.Placeholder)})
    if (std::string unit = Normalize(beside); alone.matches(unit)) named.push_back(std::move(unit));
  // The first find decides: "Notice period (months)" gives "months" from the brackets, which is
  // one bit in unitOf. If the first names two units the result is empty, even where a later one
  // names a single unit.
  return !named.empty() && std::has_single_bit(unitOf(named[0])) ? named[0] : "";
}

// "30 days" as the form counts: a number, a text in its language, or as it is where a date is wanted.
Value typedNotice(const Asked& asked, Value value) {
  if (typesDay(asked.control)) return value;  // see DayAfterNotice
  const auto days = noticeDays(value.Text);
  const std::string unit = countedIn(asked);
  // A number field ends in the next step whatever comes out, since words can't stand in it. If it
  // has no unit of its own, the whole question is searched for one. A text field goes on below
  // when the days give no count.
  const bool number = asked.control.Type == "number";
  // "How many weeks' notice?" for 14 days is 2, and for a month 4.
  if (std::string count = days ? DaysIn(unit.empty() && number ? asked.all : std::string_view(unit), *days) : "";
      number || !count.empty()) {
    value.Text = std::move(count);
    // A blank count drops the source too, as a Value without an answer has neither.
    return text::isBlank(value.Text) ? Value() : value;
  }
  // "4 weeks to the end of a month" says it where weeks are meant, and 4 months where those are.
  static const Pattern counted(R"(\d\s*(\p{L}+))");
  const std::string english = inEnglish(value.Text);
  // A count in the wrong unit would be misread, so the word behind the first number must mean the
  // field's unit. Text without such a number passes, and so does any text where the field names no
  // unit.
  if (const auto told = counted.find(english); told && !unit.empty() && unitOf(Normalize((*told)[1])) != unitOf(unit))
    return {};
  value.Text = inTongue(value.Text, asked.tongue);
  return value;
}

// What a location text says without its country: "Recife, PE".
std::string withoutCountry(std::string_view location) {
  const std::string last = CountryPartOf(location);
  // A last part that is no known country, such as a state, has to stay.
  if (last.empty() || judge::CountryNamed(last).empty()) return std::string(location);
  // The last occurrence is cut, so a city named like its country survives: "Luxembourg,
  // Luxembourg" becomes "Luxembourg".
  return std::string(text::trimRightOf(text::trim(location.substr(0, location.rfind(last))), ", -–—"));
}

// The parts of his home that the question names; `all` is how the answer says it.
std::string typedPlace(const Asked& asked, std::string_view intent, std::string all) {
  // Bits, so that one mask holds all the parts that a text names: 3 is city and state.
  constexpr uint32_t city = 1, state = 2, country = 4;
  static const Phrases parts{{city, phrasesIn(words::townNamed)},
                             {state, phrasesIn(words::stateNamed)},
                             {country, phrasesIn(words::nationNamed)}};
  const std::string &home = asked.profile().Basics.Location, &homeCountry = asked.candidate().homeCountry;
  // "Where do you live? [City]"
  const uint32_t said = parts.in(Normalize(asked.all)),
                 named = said ? said : parts.in(Normalize(inEnglish(asked.control.Placeholder)));
  // The whole mask is compared, not one bit: a question that names more than the city must go on.
  if (named == city) return CityOf(home);
  const auto other = asked.said().other;
  const std::string nation =
      other ? inTongue(countryIn(homeCountry, Tongue::English), *other) : countryIn(homeCountry, asked.tongue);
  if (named == country && !nation.empty()) return nation;
  static const Pattern code(R"(\s+\d{5}(?:-\d{4})?$)");  // "Toledo, OH 43604"
  const std::string plain = withoutCountry(home);
  const uint32_t label = parts.in(Normalize(inEnglish(asked.control.Label)));
  // Here the label alone decides. For "City, State, Country" a home in "Toledo, OH 43604" loses
  // the code and gets the country behind it; without the state, only the city stands before the
  // country.
  if ((label & city) && (label & country) && !nation.empty())
    return fmt::format("{}, {}", label & state ? code.replaceAll(plain, "") : CityOf(home), nation);
  // The postal code goes only where exactly city and state are named and no code is mentioned:
  // "Toledo, OH 43604" is then "Toledo, OH".
  const bool coded = named != (city | state) || mentions<words::codesOfPlaces>(Normalize(asked.all));
  const std::string local = coded ? plain : code.replaceAll(plain, "");
  // "City, State, ZIP", "Town / County": half of it is no answer. Who lives abroad names his country.
  if (named == (city | state)) {
    // The label wants a code that the home text doesn't end with, so the one told for FactPostcode
    // is added. Without that the answer is empty.
    if (mentions<words::codesOfPlaces>(Normalize(inEnglish(asked.control.Label))) && !code.matches(local)) {
      const std::string told = asked.known.told(FactPostcode).Text;
      return told.empty() ? "" : fmt::format("{} {}", local, told);
    }
    if (asked.known.country != homeCountry) return text::contains(local, ",") ? local : home;
    const Subject& part = *subjectNamed(FactState);
    const Value told = part.value(asked);
    const std::string region = told ? told.Text : part.tell(asked);
    // An unknown region empties the answer, even where local holds a comma. With a known one, a
    // local that has a comma goes out as it stands, and a bare "Recife" becomes "Recife, PE"
    // below.
    if (region.empty() || text::contains(local, ",")) return region.empty() ? region : local;
    return fmt::format("{}, {}", CityOf(home), region);
  }
  if (!(named & country) && mentions<words::asksWhere>(Normalize(asked.question)) &&
      asked.known.country == homeCountry && !local.empty())
    return local;
  // What is left to do is to translate the country: "Recife, PE, Brazil" ends in "Brasil" on a
  // Portuguese form. Where local equals home no country was cut off, so there is none to
  // translate.
  if (intent != IntentLocation || asked.tongue == Tongue::English || local == home) return all;
  return nation.empty() ? all : fmt::format("{}, {}", local, nation);
}

}  // namespace

bool typesDay(const Control& control) {
  return typesText(control) &&
         (control.Type == "date" || NamesDay(DateShapeIn(control.Placeholder, control.Label, control.Help)));
}

std::string numberAsked(std::string_view question, std::string text) {
  // A number is an unbroken run with at least four digits, and a comma breaks it: "1,200 dollars"
  // holds none and stays whole. Text without a word of three letters has nothing to strip, and two
  // numbers leave it open which one is meant.
  static const Pattern one(R"([^\s,;]*\d[^\s,;]*\d[^\s,;]*\d[^\s,;]*\d[^\s,;]*)"), word(R"(\p{L}{3})");
  static const Phrases more{"and", "e", "y", "und", "et"};
  const std::string normal = Normalize(question);
  const auto found = one.findAll(text);
  return mentions<words::asksForANumber>(normal) && !more.in(normal) && found.size() == 1 && word.matches(text)
             ? std::string(found[0][0])
             : text;
}

bool typesText(const Control& control) { return control.Kind == "text" || control.Kind == "textarea"; }

// A combobox counts as a text field only while it has no options to choose from.
bool takesWords(const Control& control) {
  return typesText(control) || (control.Kind == "combobox" && control.Options.empty());
}

bool typesYesOrNo(std::string_view question) {
  // "Willing to relocate", "Former employee": what he is or isn't.
  // "Bei welchem Hotel …?", "At which of them …?": later in a sentence they only join its parts.
  static const Phrases first = phrasesOf(together({words::questionWords, words::asksElsewhere}));
  // "Com que programa …?", "¿A qué ciudades …?", "Que turnos …?"
  static const Pattern que(
      "^(?:(?:a|ao|ate|com|con|de|desde|durante|em|en|entre|hasta|para|por|segun|sob|sobre) )?que ");
  const std::string normal = Normalize(question);
  // Ends at the third space, or at npos in a shorter text, so that a question word is looked for
  // in the first three words only.
  size_t third = 0;
  for (int words = 0; words < 3 && third != normal.npos; ++words) third = normal.find(' ', third + 1);
  // This comes first because a question for a thing to name takes no yes or no, even if a test
  // below would let it through.
  if ((que.matches(normal) && !normal.starts_with("que tal ")) || matches<words::asksWhichBehind>(question))
    return false;
  // The question mark is looked for in the question itself, as Normalize drops punctuation.
  return opensWithVerb(question) ||
         (isOneOf<words::hisState>(std::string_view(normal).substr(0, normal.find(' '))) &&
          !matches<words::thingsToName>(normal)) ||
         (text::contains(question, "?") && !mentions<words::wantsWords>(normal) &&
          !first.in(std::string_view(normal).substr(0, third)));
}

std::string withoutUnit(std::string text, std::string_view question) {
  // The unit needs two words or more: "18 lakhs per annum" splits into "18" and "lakhs per annum",
  // while "18 lakhs" doesn't match and stays whole.
  static const Pattern amount(R"(^\s*(\d[\d.,]*)\s+(\p{L}+\s+\p{L}.*)$)");
  const auto parts = amount.find(text);
  const bool named = parts && HasPhrase(Normalize(question), "in " + Normalize((*parts)[2]));
  return named ? std::string((*parts)[1]) : std::move(text);
}

std::string yearsTyped(const Asked& asked, std::string_view years) {
  const bool wordless = asked.said().translated && !asked.said().other;
  return wordless ? std::string(years) : fmt::format("{} {}", years, inTongue("years", asked.tongue));
}

Value typedAnswer(const Asked& asked, std::string_view intent, Value value) {
  const Known& known = asked.known;
  const Control& control = asked.control;
  const std::string_view question = asked.all;
  const Tongue tongue = asked.tongue;
  // Salaries leave as they came, not even translated.
  if (intent == IntentSalary) return value;
  if (intent == IntentNoticePeriod) return typedNotice(asked, std::move(value));
  if (intent == IntentPhone) {  // "+56 9 ________ (8 digits)": the page counts what is left to type
    const bool isCut = !BehindPrefix(profile::ReadPhone(value.Text), control.Affix).empty();
    return isCut ? std::move(value) : answer(phoneFor(question, value.Text), value.Source);
  }
  if (intent == IntentCountry) {
    // The dial code is asked for under the same intent, so it has to be settled before the
    // country's name is written.
    if (typesText(control) && asksDialCode(question))
      return answer(dialCodeOf(known.profile().Basics.Phone, known.candidate.homeCountry), value.Source);
    // Text that names no known country stays as it is.
    if (const std::string code = judge::CountryOf(value.Text); !code.empty()) value.Text = countryIn(code, tongue);
  } else if ((intent == IntentLocation || intent == IntentCity) && polarityOf(value) == Polarity::None) {
    // A yes or a no to a question about a place must not be replaced by the place; it skips this
    // branch and reaches the translation at the end.
    value.Text = typedPlace(asked, intent, std::move(value.Text));
  } else if (intent == IntentYearsExperience && unitOf(countedIn(asked)) == unitOf("months")) {
    return {};  // the profile tells whole years
  } else if (intent == IntentYearsExperience && control.Type != "number" && text::integer(value.Text) &&
             !(unitOf(Normalize(question)) & 8)) {
    // Only a bare whole number gets the word, "5" becoming "5 years" in English. Text that has
    // words already goes on to the last branch.
    value.Text = yearsTyped(asked, value.Text);
  } else if (!asked.candidate().hasName(value.Text)) {
    // One of the candidate's own names must not be translated, even if it is also a common word.
    value.Text = inTongue(value.Text, tongue);
  }
  return value;
}

}  // namespace quillon::answers
