#include <algorithm>
#include <functional>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/residence_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/moving_internal.h"
#include "judge/countries.h"
#include "judge/normalise.h"
#include "judge/places.h"

// Whether he would move to where a job is, and whether he would have to.
namespace quillon::answers {

// "Delaware, OH" isn't the state of that name, nor "Mexico, MO" the country: a town that nobody knows, in the state of
// the code behind it. Empty where there is none.
static std::string_view stateOfUnknownTown(std::string_view text) {
  static const Pattern town(R"(((?:\p{Lu}[\p{L}.'’-]+ ?)+),\s*([A-Z]{2})\b)");
  const auto found = town.find(text);
  if (!found) return {};
  const std::string_view name = text::trim((*found)[1]), code = (*found)[2];
  const auto state = judge::StateOf("us", name);
  const bool other = state ? state->Code != code && code != "DC" : !judge::CountryNamed(name).empty();
  return other ? judge::UnitedStatesStateName(code) : std::string_view();
}

Where whereIs(std::string_view text, const std::vector<std::string>& places) {
  if (const std::string_view state = stateOfUnknownTown(text); !state.empty())
    return judge::PlacesWithin(judge::TitleWords(state), places).Inside ? Where::Unknown : Where::Outside;
  const std::string spelled = withoutCodes(text);
  const judge::Within found = judge::PlacesWithin(spelled, places);
  // Of many towns only the country is known, or nothing. The same name is the same town.
  const bool same = std::ranges::any_of(places, [&](const std::string& place) {
    const std::string town = CityOf(place);
    return town.size() > 2 && text::contains(text, town) && HasPhrase(Normalize(text), Normalize(town));
  });
  if (!found.Found) return same ? Where::Inside : Where::Unsaid;
  if (!found.Inside) return found.Near ? Where::Unknown : Where::Outside;
  // Who lives in "Mallow, Ireland" doesn't live in all of it, nor who lives in Campinas in all of Brazil.
  const auto isWider = [](const std::string& place) {
    return !judge::NamesPartOfCountry(place) && (PlaceParts(place).size() < 2 || judge::NamesTown(place));
  };
  if (std::vector<std::string> told = places; !same && std::erase_if(told, std::not_fn(isWider)) > 0 &&
                                              judge::NamesTown(spelled) && !judge::PlacesWithin(spelled, told).Inside)
    return Where::Unknown;
  return judge::NamesPartOfCountry(spelled) && !same ? Where::Unknown : Where::Inside;
}

Where whereIsJob(std::string_view location, const std::vector<std::string>& places) {
  Where where = Where::Unsaid;
  for (const std::string_view part : text::splitWhere(
           location, [](char32_t c) { return c == U'/' || c == U';' || c == U'|' || c == U'(' || c == U')'; })) {
    const Where one = whereIs(part, places);
    if (one == Where::Inside) return one;
    if (one != Where::Unsaid) where = one;
  }
  // "Enniscorthy, Co. Wexford": a place that nobody knows may be anywhere.
  return where == Where::Unsaid && NamesSomewhere(location) ? Where::Unknown : where;
}

std::string homeAsBase(const Asked& asked) {
  const jobs::Job& job = asked.known.job;
  const std::string& home = asked.candidate().homeCountry;
  const std::vector<std::string> named = judge::CountryCodes(withoutCodes(job.Location));
  const bool remote = job.WorkMode == "remote" || HasPhrase(Normalize(job.Location), "remote");
  return (named.empty() && remote) || std::ranges::find(named, home) != named.end() ? home : "";
}

Value moves(const Known& known, std::string_view to) {
  Value value = known.saved(IntentRelocation);
  if (polarityOf(value) != Polarity::Yes || !SpeaksOfPlace(value.Text)) return value;
  std::string country = judge::TextCountry(withoutCodes(to));
  // "Charlotte, NC"
  if (country.empty() && HasPhrase(Normalize(to), Normalize(CityOf(known.job.Location)))) country = known.country;
  const std::string region = withoutCodes(value.Text);
  const std::vector<std::string> allowed = judge::CountryCodes(region);
  const auto in = [&](std::string_view one) { return std::ranges::find(allowed, one) != allowed.end(); };
  if (country.empty()) {
    // "Três Lagoas, MS" may be in either of two countries, and he would move to neither.
    return !stateCodeIn(to).empty() && !in("us") && !in("br") ? answer("No", value.Source) : Value();
  }
  value.Text = in(country) ? "Yes" : "No";
  // Within a country he may have meant only a part of it.
  return value.Text == "Yes" && judge::NamesPartOfCountry(region) ? Value() : value;
}

const Phrases& livingWords() {
  static const Phrases words{{livesAlready, phrasesIn(words::livesAlready)},
                             {wouldMove, phrasesIn(words::wouldMove)},
                             {saysMore, phrasesIn(words::saysMoreOfMoving)}};
  return words;
}

bool speaksOfMoving(std::string_view normal) { return (livingWords().in(normal)&wouldMove) != 0; }

std::string movingSituation(const Asked& asked) {
  const std::string& home = asked.profile().Basics.Location;
  const std::string_view to = SpeaksOfPlace(asked.all) ? std::string_view(asked.all) : asked.known.job.Location;
  std::vector<std::string> here, goes, stays;
  for (const Option& option : asked.control.Options) {
    // "I don't live there, but I'd move": the second half tells.
    const std::string normal = replaced<words::notThereBut>(Normalize(option.Label), "");
    const uint32_t said = livingWords().in(normal);
    const Polarity stance = stanceOf(normal);
    // "Not applicable, I live in the area"
    if (mentions<words::noMove>(normal)) return "";
    if (said == livesAlready && !mentions<words::livesElsewhere>(normal))
      here.push_back(option.Label);
    else if (stance == Polarity::No)
      stays.push_back(option.Label);
    else if (stance == Polarity::Yes && said == wouldMove)
      goes.push_back(option.Label);
  }
  if (asked.control.Multiple || here.size() != 1 || goes.size() != 1) return "";
  const auto lives = judge::LivesIn(home, withoutCodes(to));
  if (lives == true) return judge::NamesTown(to) ? here[0] : "";
  if (!lives && whereIsJob(to, {home}) != Where::Outside) return "";
  const Polarity moving = polarityOf(moves(asked.known, to));
  if (moving == Polarity::Yes) return mentions<words::atHisExpense>(Normalize(goes[0])) ? "" : goes[0];
  return moving == Polarity::No && stays.size() == 1 ? stays[0] : "";
}

std::optional<bool> wouldMoveToJob(const Asked& asked) {
  const Polarity said = polarityOf(moves(asked.known, asked.known.job.Location));
  return said == Polarity::Yes || said == Polarity::No ? std::optional(said == Polarity::Yes) : std::nullopt;
}

std::string movingOption(const Asked& asked) {
  const std::optional<bool> moving = wouldMoveToJob(asked);
  if (!moving) return "";
  return onlyOption(asked.control, [&](const std::string& normal) {
    return speaksOfMoving(normal) && !normal.starts_with("yes") && (!mentions<words::refusesToMove>(normal)) == *moving;
  });
}

namespace {

// The option of who lives there already, where the job is: "I live in the area", "I'm in Dublin now".
std::string livesHere(const Asked& asked) {
  const std::string& home = asked.profile().Basics.Location;
  // "The team sits in Cork. Would you relocate?" asks of there, wherever else the company is.
  const std::string_view to = SpeaksOfPlace(asked.all) ? std::string_view(asked.all) : asked.known.job.Location;
  // Of many towns only the country is known, and who lives there may live far from the job.
  const bool sameName = HasPhrase(Normalize(to), Normalize(CityOf(home))),
             sameTown = judge::NamesTown(to) && judge::LivesIn(home, withoutCodes(to)) == true;
  if (!sameTown && (!sameName || whereIsJob(to, {home}) != Where::Inside)) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    const uint32_t said = livingWords().in(normal);
    return said == livesAlready || said == (livesAlready | wouldMove) ||  // "I'm local and needn't move"
           (said == 0 && whereIs(label, {home}) == Where::Inside);
  });
}

// What is picked from a list that isn't open yet.
constexpr std::string_view alreadyThere = "Yes, I already live there";

// "Do you live in Austin, or would you move there?" What a job demands may stand beside "Do you meet this?"
bool asksForEither(const Asked& asked) {
  const std::string question = Normalize(asked.question), all = Normalize(asked.all);
  const std::string& said = speaksOfMoving(question) ? question : all;
  return mentions<words::livesThere>(said) && (saysOr(said, asked.tongue) || HasPhrase(said, "either"));
}

// "Would you need to relocate for this job?" Who lives in the job's town needn't.
std::string mustMove(const Asked& asked) {
  if (std::string his = movingSituation(asked); !his.empty()) return his;
  const std::string normal = Normalize(asked.question), &home = asked.profile().Basics.Location;
  if ((!mentions<words::settling>(normal) && !speaksOfMoving(normal)) || !mentions<words::asksHim>(normal) ||
      !(mentions<words::forTheJob>(normal) || mentions<words::paidRelocation>(normal) || SpeaksOfPlace(asked.question)))
    return "";
  const std::string to = SpeaksOfPlace(asked.question) ? std::string(asked.question)
                         : SpeaksOfPlace(asked.all)    ? std::string(asked.all)
                                                       : asked.known.job.Location;
  const auto lives = judge::LivesIn(home, withoutCodes(to));
  // Who lives in another town may say yes or no to "Do you live here, or would you have to move?"
  const bool says = std::ranges::any_of(
      asked.control.Options, [](const Option& one) { return text::fields(Normalize(one.Label)).size() > 1; });
  if (!lives || (asksForEither(asked) && !says)) return "";
  // Who lives near a town may go there every day.
  const std::string country = judge::TextCountry(withoutCodes(to));
  if (!*lives && (country.empty() || country == asked.candidate().homeCountry) &&
      distanceBetween(home, to).value_or(0) < 200)
    return "";
  // Who must move may do without help, who needn't wants none.
  if (mentions<words::helpingToMove>(normal) && (!*lives || !mentions<words::paidRelocation>(normal))) return "";
  const std::string_view must = *lives ? "No" : "Yes";
  if (asked.control.Options.empty()) return std::string(must);
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, chooseStance(FactMustMove, must, options, asked.question));
}

Value wouldMoveThere(const Asked& asked) {
  if (const std::string here = livesHere(asked); !here.empty()) return answer(here, fromProfile);
  if (const std::string his = movingSituation(asked); !his.empty()) return answer(his, fromProfile);
  const std::vector<std::string> home{asked.profile().Basics.Location};
  const Where named = whereIs(asked.question, asked.candidate().places);
  const std::string_view there = named != Where::Unsaid     ? asked.question
                                 : SpeaksOfPlace(asked.all) ? asked.all
                                                            : std::string_view(asked.known.job.Location);
  if (asksForEither(asked) && whereIs(there, home) == Where::Inside) {
    if (asked.control.Kind == "combobox" && asked.control.Options.empty()) return answer(alreadyThere, fromProfile);
    const bool plain = asked.control.Options.empty() || isYesOrNo(Labels(asked.control.Options));
    return plain ? answer("Yes", fromProfile) : Value();
  }
  if (whereIs(asked.question, home) == Where::Inside) return {};
  const std::string_view to = named == Where::Unsaid ? std::string_view(asked.known.job.Location) : asked.question;
  Value value = moves(asked.known, to);
  if (polarityOf(value) != Polarity::Yes || named == Where::Inside || named == Where::Unsaid) return value;
  return whereIs(asked.question, {asked.known.job.Location}) == Where::Inside ? value : Value();
}

Value relocation(const Asked& asked) {
  // "Relocation needed; No relocation needed" asks what must be.
  if (!asked.control.Options.empty() && std::ranges::all_of(asked.control.Options, [](const Option& one) {
        return mentions<words::mustBe>(Normalize(one.Label));
      }))
    return answer(mustMove(asked), fromProfile);
  Value value = wouldMoveThere(asked);
  // "No; No, but I'm open to a remote position"
  if (polarityOf(value) == Polarity::No && asked.control.Options.size() > 2 &&
      polarityOf(asked.known.saved(IntentRemoteOK)) == Polarity::Yes) {
    const std::string both = onlyOption(asked.control, [](const std::string& normal) {
      return PolarityOf(normal) == Polarity::No && mentions<words::workingRemotely>(normal);
    });
    if (!both.empty()) return answer(both, value.Source);
  }
  return polarityOf(value) == Polarity::Yes && mentions<words::atHisExpense>(Normalize(asked.all)) ? Value() : value;
}

// "I'm open to it; I'd rather stay where I am"
int chooseMoving(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (value == alreadyThere) {
    std::vector<size_t> there;
    for (size_t i = 0; i < options.size(); ++i)
      if ((livingWords().in(Normalize(options[i])) & (livesAlready | saysMore)) == livesAlready) there.push_back(i);
    if (!there.empty()) return there.size() == 1 ? int(there[0]) : -1;
    value = "Yes";
  }
  if (const int i = chooseExactly(IntentRelocation, value, options, question); i >= 0) return i;
  // "Not applicable, I already live in the area" is neither a yes nor a no.
  std::vector<int> places;
  OptionTexts others;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string normal = Normalize(options[i]);
    const uint32_t said = livingWords().in(normal) | (mentions<words::livesHere>(normal) ? livesAlready : 0);
    if ((said & (livesAlready | wouldMove)) == livesAlready) continue;
    places.push_back(int(i));
    others.push_back(options[i]);
  }
  const int chosen = chooseStance(IntentRelocation, value, others, question);
  return chosen < 0 ? -1 : places[size_t(chosen)];
}

// Where he could say that he lives there already, a yes or a no is also kept for this form: the next one may be for a
// job in his own town.
std::optional<std::string_view> learnMoving(Given& given) {
  const auto there = [](std::string_view option) { return livingWords().in(Normalize(option)) == livesAlready; };
  if (there(given.value)) return given.forThisForm();
  const auto learned = given.forAll();
  return learned && std::ranges::any_of(given.answer.Options, there) ? given.forThisForm() : learned;
}

// Every phrase of one list with every one of another: "a+x a+y b+x b+y ".
std::string_view eachOf(std::string_view some, std::string_view others) {
  std::string both;
  for (const std::string_view one : text::fields(some))
    for (const std::string_view other : text::fields(others)) both += fmt::format("{}+{} ", one, other);
  return keptForever(std::move(both));
}

}  // namespace

std::vector<Subject> movingSubjects() {
  return {
      {.intent = IntentRelocation,
       .key = "willing_to_relocate",
       .words = words::relocation.more({.guess = eachOf(words::ready, words::toLive), .around = words::aroundMoving}),
       .value = relocation,
       .choose = chooseMoving,
       .learn = learnMoving},
      {.intent = FactMustMove, .words = words::mustMove, .tell = mustMove},
  };
}

}  // namespace quillon::answers
