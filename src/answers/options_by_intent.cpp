#include <algorithm>
#include <set>

#include "answers/accounts_internal.h"
#include "answers/dates.h"
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/residence_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/options_internal.h"
#include "answers/words/survey_internal.h"
#include "base/written.h"
#include "judge/countries.h"
#include "judge/places.h"

// The option for an answer whose intent is known.
namespace quillon::answers {
namespace {

// "I don't wish to answer", but not "I am a veteran and don't wish to say of which kind".
bool onlyDeclines(std::string_view normal) {
  bool all = true;
  eachWord(normal, [&](size_t from, size_t to) { all &= isOneOf<words::declining>(normal.substr(from, to - from)); });
  return all;
}

// "Yes, and I agree to pay a fee": who said yes has not agreed to anything that the question doesn't speak of.
bool takesOn(std::string_view option, std::string_view question) {
  static const Pattern clause(words::takesOn);
  const auto found = clause.find(option);
  return found && !HasPhrase(Normalize(question), Normalize((*found)[1]));
}

// "Yes, that suits me; No, I would need more": with two options the yes and the no tell all, whatever stands behind
// them. A number that the question doesn't name says more.
bool isPartition(const OptionTexts& options, std::string_view question) {
  return isYesOrNo(options) && std::ranges::none_of(options, [&](const std::string& option) {
           return addsNumber(option, question) || takesOn(option, question);
         });
}

}  // namespace

int chooseExactly(std::string_view intent, std::string_view value, const OptionTexts& options,
                  std::string_view question) {
  const int chosen = ChooseOption(value, options);
  if (chosen < 0 || chooseLabel(value, options) == chosen) return chosen;
  const std::string option = Normalize(options[size_t(chosen)]), normal = Normalize(value);
  const Polarity polarity = AnswerPolarity(value);
  if (option == normal || chooseSynonym(normal, {option}) == 0 || (rangeOf(value) && rangeOf(options[size_t(chosen)])))
    return chosen;
  if (polarity == Polarity::Declines) return onlyDeclines(option) ? chosen : -1;
  const std::string said = fmt::format("{} {}", normal, Normalize(question));
  // "Yes, on a visa" is one kind of yes, and so is "No, I have a green card".
  if ((polarity == Polarity::Yes && mentions<words::permitsToStay>(option) && !mentions<words::permitsToStay>(said)) ||
      (mentions<words::rightsToStay>(option) && !mentions<words::rightsToStay>(said)))
    return -1;
  return saysNoMore(intent, option, said) || isPartition(options, question) ? chosen : -1;
}

bool isYesOrNo(const OptionTexts& options) {
  return options.size() == 2 && choosePolarity(Polarity::Yes, options) >= 0 &&
         choosePolarity(Polarity::No, options) >= 0;
}

std::string yesOrNo(const Asked& asked, std::string_view subject, bool yes) {
  if (asked.control.Options.empty()) {
    // "Employed from (MM/YYYY)" wants a date.
    const bool date = asked.control.Type == "date" || !DateShapeIn(asked.control.Placeholder, asked.all).empty();
    // "Do you know a records system? Which?"
    return date || matches<words::wantsWhich>(asked.all) || (typesText(asked.control) && !typesYesOrNo(asked.question))
               ? ""
           : yes ? "Yes"
                 : "No";
  }
  const std::string question = Normalize(asked.question);
  const OptionTexts options = Labels(asked.control.Options);
  const bool two = isPartition(options, asked.question);
  std::string only = onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return PolarityOf(normal) == (yes ? Polarity::Yes : Polarity::No) && (two || saysNoMore(subject, normal, question));
  });
  // "Yes, a full one; No, an apprentice; No": who says yes has no other choice.
  const bool soleYes =
      yes && options.size() > 2 &&
      std::ranges::count_if(options,
                            [](const std::string& option) { return PolarityOf(Normalize(option)) == Polarity::No; }) +
              1 ==
          std::ssize(options);
  if (only.empty() && soleYes)
    only = onlyOption(asked.control, [&](const std::string& normal, const std::string& option) {
      return PolarityOf(normal) == Polarity::Yes && !takesOn(option, asked.question);
    });
  if (!only.empty() || options.size() != 2) return only;
  const int stance = chooseStance(subject, yes ? "Yes" : "No", options, asked.question);
  return stance < 0 ? "" : options[size_t(stance)];
}

static int chosenFor(std::string_view intent, std::string_view value, const OptionTexts& options,
                     std::string_view question) {
  const Subject* const subject = subjectNamed(intent);
  if (!subject) return ChooseOption(value, options);
  const Polarity polarity = AnswerPolarity(value);
  const bool sides = options.size() == 2 && (polarity == Polarity::Yes || polarity == Polarity::No);
  if (const int free = sides ? chooseByProblem(polarity == Polarity::Yes, options, question) : -1; free >= 0)
    return free;
  const int chosen =
      subject->choose ? subject->choose(value, options, question) : chooseExactly(intent, value, options, question);
  if (chosen >= 0 || !sides) return chosen;
  // "I am authorised; I am not authorised". What "Yes, on a visa" adds to a yes is another matter.
  static const Pattern outright(R"((?i)^\s*(?:yes|sim|s[ií]|no|n[aã]o)\s*(?:[,.;:–—-]|$))");
  const bool said = std::ranges::any_of(options, [](const std::string& option) { return outright.matches(option); });
  return said ? -1 : chooseStance(intent, value, options, question);
}

// "B.E/B.Tech" for "B.Tech": the only option that names what was said among others.
static int chooseListed(std::string_view said, const OptionTexts& options) {
  if (AnswerPolarity(said) != Polarity::None) return -1;
  const auto isSaid = [&](std::string_view part) { return text::equalFold(text::trim(part), text::trim(said)); };
  return onlyIndex(options, [&](const auto&, const std::string& option) {
    const auto parts = text::split(option, "/");
    return parts.size() > 1 && std::ranges::any_of(parts, isSaid);
  });
}

// "Mar" for "2022-03", in a list of months.
static int chooseMonth(std::string_view said, const OptionTexts& options) {
  static const Pattern day(R"(^\d{4}-(\d\d)(?:-\d\d)?$)");
  const auto date = day.find(said);
  if (!date || options.size() < 12) return -1;
  const int month = int(*text::integer((*date)[1]));
  int found = -1, months = 0;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string_view option = text::trim(options[i]);
    const int named = text::integer(option) ? int(*text::integer(option)) : text::monthNamed(option);
    months += named > 0 && named <= 12;
    if (named == month) found = int(i);
  }
  return months == 12 && options.size() < 14 ? found : -1;
}

int Choose(std::string_view intent, std::string_view said, const OptionTexts& offered, std::string_view asked) {
  if (const int same = chooseLabel(said, offered); same >= 0) return same;
  if (const int listed = chooseListed(said, offered); listed >= 0) return listed;
  if (const int month = chooseMonth(said, offered); month >= 0) return month;
  const auto [value, options] = inEnglish(said, offered, asked);
  const std::string question = inEnglish(asked);
  const int chosen = chosenFor(intent, value, options, question);
  return chosen >= 0 && takesOn(options[size_t(chosen)], question) && chooseLabel(value, options) != chosen ? -1
                                                                                                            : chosen;
}

std::string DayAfterNotice(std::string_view notice, const Time& now) {
  // "3 months to the end of a quarter", "løbende måned + 1 måned": who is asked sooner is still employed.
  static const Pattern end(words::endOfAPeriod);
  const std::string free = afterNotice(end.replaceAll(notice, " "), now);
  const auto found = end.find(notice);
  if (!found || free.empty()) return free;
  const int months = found->has(1) ? 1 : found->has(2) ? 3 : 12;
  const int64_t year = *text::integer(free.substr(0, 4)), month = *text::integer(free.substr(5, 2)),
                next = (month - 1) / months * months + months + 1;
  return fmt::format("{:04}-{:02}-01", year + (next - 1) / 12, (next - 1) % 12 + 1);
}

namespace {

// "texas" for "Austin, TX, USA". Empty outside of the two countries whose towns often share their names.
std::string stateOf(std::string_view place, std::string_view country) {
  const auto parts = PlaceParts(place);
  if (parts.size() < 2 || (country != "us" && country != "br") || !judge::CountryNamed(parts[1]).empty()) return {};
  // A county may stand before it, and be called like another one: "Beaverton, Washington, OR".
  for (size_t i = parts.size() - 1; i > 0; --i)
    if (const auto state = judge::StateOf(country, parts[i])) return Normalize(state->Name);
  return Normalize(parts[1]);
}

}  // namespace

int ChoosePlace(std::string_view place, std::string_view home, const OptionTexts& options) {
  // "Yes, elsewhere in Texas", where the question names a place.
  if (const Polarity said = PolarityOf(Normalize(place)); said == Polarity::Yes || said == Polarity::No) {
    const int his = chooseHome(Home(home), options, {.yes = said == Polarity::Yes});
    return his < 0 ? chooseStance(IntentLocation, place, options, "") : his;
  }
  const std::string city = Normalize(CityOf(place));
  if (city == Normalize(CityOf(home))) place = home;  // which of the towns with this name
  // London in Canada is worded more like "London, United Kingdom" than a suggestion that ends in "UK".
  const auto countryOf = [](std::string_view text) {
    const std::string country = judge::CountryOf(CountryPartOf(text));
    return country.empty() ? judge::CountryOf(text) : country;
  };
  const std::string country = countryOf(place);
  std::vector<int> places;
  OptionTexts labels;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string other = countryOf(options[i]);
    if (!country.empty() && !other.empty() && other != country) continue;
    const std::string state = stateOf(place, country), offered = stateOf(options[i], other);
    if (!state.empty() && !offered.empty() && !HasPhrase(offered, state) && !HasPhrase(state, offered)) continue;
    places.push_back(int(i));
    labels.push_back(options[i]);
  }
  if (PlaceParts(place).size() == 1) {  // "Portland" may be in Maine or in Oregon
    std::set<std::string> towns;
    for (const std::string_view label : labels)
      if (Normalize(CityOf(label)) == city) towns.insert(countryOf(label) + stateOf(label, countryOf(label)));
    if (towns.size() > 1) return -1;
  }
  if (const int fits = ChooseOption(place, labels); fits >= 0) return places[size_t(fits)];
  for (size_t i = 0; i < labels.size() && !city.empty(); ++i) {
    if (Normalize(CityOf(labels[i])) != city) continue;
    const bool sameState = !stateOf(place, country).empty() && !stateOf(labels[i], countryOf(labels[i])).empty();
    const judge::Within within = judge::PlacesWithin(labels[i], {std::string(place)});
    if (sameState || !within.Found || within.Inside || place == CityOf(place)) return places[i];
  }
  if (place == home) return chooseHome(Home(home), options, {});  // "Outside the country"
  return -1;
}

}  // namespace quillon::answers
