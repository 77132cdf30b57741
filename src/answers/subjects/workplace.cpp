#include <algorithm>
#include <bit>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/manner_internal.h"
#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/residence_internal.h"
#include "answers/sentences_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/weekdays_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/shared_internal.h"
#include "answers/words/workplace_internal.h"
#include "judge/countries.h"
#include "judge/places.h"

// How he would work: in an office, at home or both, and how far from where he lives.
namespace quillon::answers {
namespace {

// How many days of the week a text names: "Tuesdays and Thursdays" are two, "Monday to Thursday" four.
int weekdaysIn(std::string_view normal) {
  constexpr size_t workingDays = 5;
  uint32_t named = 0, last = 0;
  bool range = false;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    uint32_t day = 0;
    for (const Week& week : weeks())
      if (const auto found = dayIn(word, week, true); found && *found < workingDays) day = 1U << *found;
    if (day && range && last && day > last) named |= (day - 1) & ~(last - 1);
    named |= day;
    if (word != "feira") {
      range = last && isOneOf<words::dayToDay>(word);
      last = day ? day : range ? last : 0;
    }
  });
  return std::popcount(named);
}

// ---- the office ---------------------------------------------------------------------------------------------------

// How many days of the week a text speaks of in an office: 5 for "every day", 0 where it doesn't say.
int officeDaysIn(std::string_view text) {
  static const Pattern days(
      R"(\b()" + anyNumber() +
      R"() (?:or more |office |working )?(?:days?|times|dias?|vezes|vez|veces|idas?|visits?|visitas?|presen[cç]as?)\b|\b(\d)x\b)");
  const auto countOf = [](std::string_view number) {
    const auto range = rangeOf(fmt::format("{} days", number));
    return range ? std::min(int(range->low), 5) : 0;
  };
  static const Phrases once{{1, {"once a week", "uma vez por semana", "una vez a la semana"}}, {2, {"twice a week"}}};
  // "Three days at home and two in our office"
  static const Pattern atHome(R"(\b(?:)" + anyNumber() +
                              R"() (?:days?|dias?) (?:at|from|em|de|en|desde) (?:home|casa)\b)"),
      rest(R"(\b()" + anyNumber() + R"() (in|at|from|no|en|em) (\w+)\b)");
  std::string normal = Normalize(text);
  if (atHome.matches(normal))
    normal = rest.replaceAll(atHome.replaceAll(normal, ""), [](const Match& match) {
      return fmt::format("{} days {} {}", match[1], match[2], match[3]);
    });
  // "Two of five days"
  static const Pattern partOf(
      R"(\b()" + anyNumber() +
      R"() (?:days? |dias? )?(?:of|out of|dos|de los|em|in) (?:the |our |every )?(?:5|five|cinco)\b)");
  if (const auto few = partOf.find(normal)) return countOf((*few)[1]);
  if (const int weekdays = weekdaysIn(normal)) return weekdays;
  if (const uint32_t few = once.in(normal)) return int(few);
  if (mentions<words::seldom>(normal)) return 1;
  if (const auto count = days.find(normal)) return countOf((*count)[count->has(1) ? 1 : 2]);
  return mentions<words::everyDay>(normal) ? 5 : mentions<words::partOfTime>(normal) ? 1 : 0;
}

// "Yes, up to 2 days a week" is a yes to two days and a no to three.
Value withinLimit(Value value, int days) {
  const int most = officeDaysIn(value.Text);
  if (polarityOf(value) == Polarity::Yes && most > 0 && days > 0) value.Text = days <= most ? "Yes" : "No";
  return value;
}

// To how many days of the week his conditions limit an office: "Híbrido até 2 dias por semana". 0 when they don't.
int mostOfficeDays(const profile::Profile& profile) {
  for (const std::string_view condition : sentencesOf(profile.Preferences.Dealbreakers))
    if (const std::string normal = Normalize(condition);
        mentions<words::namedOffice>(normal) && mentions<words::limitsDays>(normal))
      if (const int days = officeDaysIn(condition); days > 0) return days;
  return 0;
}

// What he said of as many days in an office. Empty when it may be either of two answers.
Value officeDays(const Asked& asked) {
  const Value hybrid = asked.known.saved(IntentHybridOK);
  const Value onsite = asked.known.saved(IntentOnsiteOK);
  const bool everyDay = polarityOf(onsite) == Polarity::Yes;
  const int days = officeDaysIn(asked.all);
  if (const int most = mostOfficeDays(asked.profile()); most > 0 && most < 5) {
    if (days > most) return answer("No", fromProfile);
    if (days == 0 && !mentions<words::hybrid>(Normalize(asked.all))) return {};  // it may mean all of the week
  }
  if (days == 5) return onsite;
  if (days == 4)  // some call this hybrid, some don't
    return everyDay || polarityOf(hybrid) == Polarity::No ? onsite
           : withinLimit(hybrid, days).Text == "No"       ? answer("No", hybrid.Source)
                                                          : Value();
  if (days > 0 || mentions<words::hybrid>(Normalize(asked.all))) {
    // Who won't come every week may still come once a month.
    if (mentions<words::seldom>(Normalize(asked.all)) && polarityOf(hybrid) == Polarity::No && !everyDay) return {};
    return hybrid ? withinLimit(hybrid, days) : everyDay ? onsite : Value();
  }
  // "From our office" may mean some days of the week or all.
  const bool differ = hybrid && polarityOf(hybrid) != polarityOf(onsite);
  return differ && !mentions<words::alwaysThere>(Normalize(asked.all)) ? Value() : onsite;
}

// "Are you comfortable commuting to this job?", but not how often he would come to an office.
bool asksForWay(std::string_view normal) {
  return mentions<words::wayToOffice>(normal) && !mentions<words::timeInOffice>(normal);
}

// "Are you open to remote or hybrid work?" Who would work from home needs no office to say yes.
bool offersHome(std::string_view question) { return matches<words::orFromHome>(Normalize(question)); }

Value inOffice(const Asked& asked) {
  if (offersHome(asked.question)) {
    const Value home = asked.known.saved(IntentRemoteOK);
    return polarityOf(home) == Polarity::Yes ? home : Value();
  }
  Value value = officeDays(asked);
  if (polarityOf(value) == Polarity::No) return value;

  // A yes to the office holds for the places where he would work: where he lives, looks for work, or would move to.
  const std::vector<std::string>& places = asked.candidate().places;
  const std::string& location = asked.known.job.Location;
  // "Our US office" is where the job is, and not wherever he lives in that country.
  const std::string spelled = withoutCodes(asked.all);
  const bool town = judge::NamesTown(spelled) || judge::NamesPartOfCountry(spelled);
  const Where found = whereIs(asked.all, places), named = found == Where::Inside && !town ? Where::Unsaid : found,
              job = whereIsJob(location, places);
  if (named == Where::Inside || (named == Where::Unsaid && (job == Where::Inside || job == Where::Unsaid)))
    return value;
  const std::string_view there = named == Where::Unsaid ? std::string_view(location) : asked.all;
  const Value moving = moves(asked.known, there);
  if (polarityOf(moving) == Polarity::No && (named == Where::Outside || job == Where::Outside)) {
    constexpr int everyDay = 120;  // so far somebody may travel to work
    if (distanceBetween(asked.profile().Basics.Location, there).value_or(everyDay) < everyDay) return {};
    // Who won't move there doesn't refuse to work in an office.
    if (!asked.mentions<words::theirOffice>() && named != Where::Outside &&
        (asked.reading.reversed || (named == Where::Unsaid && negates(asked.question, asked.tongue))))
      return asked.mentions<words::anyOffice>() ? value : Value();
    // He may still come there once a month. And a question that names no place may ask for the kind of work alone.
    if (mentions<words::seldom>(Normalize(asked.all)) || named == Where::Unsaid) return {};
    return answer("No", moving.Source);
  }
  // Who would move to a job may still not like the way to it.
  const bool asksOfJob = named == Where::Unsaid || whereIs(asked.all, {location}) == Where::Inside;
  return polarityOf(moving) == Polarity::Yes && asksOfJob && !asksForWay(Normalize(asked.question)) ? value : Value();
}

// "Yes, I already live there; Yes, but I'd have to move; No"
Value office(const Asked& asked) {
  if (const std::string his = movingSituation(asked); !his.empty()) return answer(his, fromProfile);
  Value value = inOffice(asked);
  if (!value || asked.control.Options.size() < 3) return value;
  if (polarityOf(value) == Polarity::No) {  // "I would not move"
    const bool away = whereIsJob(asked.known.job.Location, {asked.profile().Basics.Location}) == Where::Outside;
    const std::string stays = away && wouldMoveToJob(asked) == false ? movingOption(asked) : "";
    return stays.empty() ? value : answer(stays, value.Source);
  }
  const std::string_view to =
      SpeaksOfPlace(asked.question) ? asked.question : std::string_view(asked.known.job.Location);
  const auto lives = judge::LivesIn(asked.profile().Basics.Location, withoutCodes(to));
  if (!lives) return value;
  const std::string one = onlyOption(asked.control, [&](const std::string& normal) {
    const uint32_t said = livingWords().in(normal);
    return PolarityOf(normal) != Polarity::No && said == (*lives ? livesAlready : wouldMove);
  });
  return one.empty() ? value : answer(one, value.Source);
}

// "That works for me; That doesn't work for me"
template <const std::string_view& intent>
int chooseByStance(std::string_view value, const OptionTexts& options, std::string_view question) {
  return chooseStance(intent, value, options, question);
}

Value remote(const Asked& asked) {
  // "I want to work remotely": what he would accept is no wish.
  static const Pattern wish(R"(\b(?:i|id)(?: would)? (?:want|wish|like|prefer)\b)");
  if (asked.control.LoneCheckbox() && wish.matches(Normalize(asked.question)))
    return answer(asked.profile().Preferences.WorkMode == "remote" ? "Yes" : "", fromProfile);
  return asked.known.saved(IntentRemoteOK);
}

// The way to one job is none to another.
std::optional<std::string_view> learnOffice(Given& given) {
  return asksForWay(Normalize(given.label)) ? given.forThisForm() : given.forAll();
}

// ---- how many days ------------------------------------------------------------------------------------------------

// "How many days a week would you come to the office?" What he said to either kind of work has a number, or is all
// days.
std::string officeDayCount(const Asked& asked) {
  const Value hybrid = asked.known.told(IntentHybridOK), onsite = asked.known.told(IntentOnsiteOK);
  const int limit = polarityOf(hybrid) == Polarity::Yes ? officeDaysIn(hybrid.Text) : 0;
  const int days = polarityOf(onsite) == Polarity::No                                         ? limit
                   : polarityOf(onsite) == Polarity::Yes && asked.mentions<words::mostDays>() ? 5
                                                                                              : 0;
  if (days == 0 || inOffice(asked).Text == "No") return "";
  return typedOrChosen(asked.control, std::to_string(days));
}

// ---- what he prefers ----------------------------------------------------------------------------------------------

constexpr uint32_t fromHome = 1, partly = 2, inOfficeOnly = 4, everyMode = 7;

// The kinds of work that an option stands for; 0 when it isn't understood.
uint32_t modesOf(std::string_view label) {
  constexpr uint32_t or_ = 8, some = 16, any = 32;
  static const Phrases modes{{fromHome, phrasesIn(words::fromHome)},       {partly, phrasesIn(words::hybridModes)},
                             {inOfficeOnly, phrasesIn(words::inAnOffice)}, {or_, phrasesIn(words::joiningModes)},
                             {some, phrasesIn(words::someDays)},           {any, phrasesIn(words::anyMode)}};
  const std::string normal = text::replaceAll(Normalize(label), "home office", "remote");
  const uint32_t found = modes.in(normal), kinds = found & everyMode;
  const int days = officeDaysIn(label);
  if (!kinds) return found & any ? everyMode : 0;
  if (found & some || (days > 0 && days < 5)) return partly;
  if (kinds == (fromHome | inOfficeOnly)) return (found & or_) && !(found & some) ? kinds : partly;
  // "Hybrid (in the office on Mondays)", but "hybrid or on site"
  return (kinds & partly) && !(found & or_) ? partly : kinds;
}

// Which of them he said yes to. Where one option stands for several, he must have told `All`.
enum class Told { Some, All };
std::optional<uint32_t> acceptedModes(const Known& known, std::string_view option, Told told) {
  uint32_t accepted = 0;
  for (const auto& [mode, intent] : {std::pair(fromHome, IntentRemoteOK), std::pair(partly, IntentHybridOK),
                                     std::pair(inOfficeOnly, IntentOnsiteOK)}) {
    const Polarity one = polarityOf(withinLimit(known.saved(intent), mode == partly ? officeDaysIn(option) : 0));
    if (told == Told::All && one != Polarity::Yes && one != Polarity::No) return std::nullopt;
    if (one == Polarity::Yes) accepted |= mode;
  }
  return accepted;
}

// Where several may be ticked: each kind that he said yes to, if all of them are understood.
std::string tickedModes(const Asked& asked) {
  std::vector<std::string> ticked;
  for (const Option& option : asked.control.Options) {
    const uint32_t modes = modesOf(option.Label);
    if (modes == everyMode) continue;
    if (!modes) return "";
    if ((modes & *acceptedModes(asked.known, option.Label, Told::Some)) == modes) ticked.push_back(option.Label);
  }
  return text::join(ticked, ", ");
}

std::string workMode(const Asked& asked) {
  if (asked.control.Multiple) return tickedModes(asked);
  const std::string& own = asked.profile().Preferences.WorkMode;
  const uint32_t wanted = own == "remote"   ? fromHome
                          : own == "hybrid" ? partly
                          : own == "onsite" ? inOfficeOnly
                          : own == "any"    ? everyMode
                                            : 0;
  // "Either" is any of those beside it, which may be full-time and part-time.
  const auto isMode = [](const Option& one) { return modesOf(one.Label) != 0 && modesOf(one.Label) != everyMode; };
  if (!wanted || !std::ranges::any_of(asked.control.Options, isMode)) return "";
  return onlyOption(asked.control,
                    [&](const std::string&, const std::string& label) { return modesOf(label) == wanted; });
}

// "Which of these would you accept?" One option may stand for several kinds: "Remote or hybrid".
std::string acceptedMode(const Asked& asked) {
  const bool all =
      std::ranges::all_of(asked.control.Options, [](const Option& one) { return modesOf(one.Label) != 0; });
  if (asked.control.Options.size() < 2 || !all || !mentions<words::accepting>(Normalize(asked.all))) return "";
  if (asked.control.Multiple) return tickedModes(asked);
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return acceptedModes(asked.known, label, Told::All) == modesOf(label);
  });
}

// "Preferred work location": the places where he looks for work. Of a list the one that is among them.
std::string wantedPlaces(const Asked& asked) {
  const std::vector<std::string>& all = asked.candidate().places;  // his home comes first
  const std::vector<std::string> places(all.begin() + 1, all.end());
  if (places.empty()) return "";
  // Which branch in his town is for him to say.
  if (asked.control.Options.empty()) return asked.mentions<words::branches>() ? "" : text::join(places, ", ");
  // "Fully remote; Our Hamburg office; A mix of both": how he wants to work, and not only where.
  const bool asksMode =
      std::ranges::any_of(asked.control.Options, [](const Option& one) { return (modesOf(one.Label) & partly) != 0; });
  if (!asked.control.Multiple && asksMode && asked.profile().Preferences.WorkMode != "onsite") return workMode(asked);
  if (!asked.control.Multiple) {
    const auto among = [&](const std::vector<std::string>& some) {
      return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
        return whereIs(label, some) == Where::Inside;
      });
    };
    // Of several where he would work he rather stays where he lives.
    const std::string only = among(places);
    return only.empty() ? among({all.front()}) : only;
  }
  return offered(asked.control, [&](std::string_view label) { return whereIs(label, places) == Where::Inside; });
}

// Whether a place of an employer lies in a town, by its name: "The Harbour View, Kinsale", but not "Kinsale Road,
// Cork".
bool liesIn(std::string_view place, std::string_view town) {
  static const Pattern parts(R"(\s*(?:[,;|/()–—]|\s-\s)\s*)");
  static const Phrases places = phrasesOf(together({words::employersPlaces, words::chosenPlaces}));
  return std::ranges::any_of(parts.split(place), [&](std::string_view part) {
    const std::string normal = fmt::format(" {} ", Normalize(part));
    const size_t at = normal.find(fmt::format(" {} ", town));
    if (at == normal.npos) return false;
    const std::string_view before = text::trim(std::string_view(normal).substr(0, at)),
                           behind = text::trim(std::string_view(normal).substr(at + 1 + town.size()));
    return !isOneOf<words::aroundTowns>(before.substr(before.rfind(' ') + 1)) &&
           (behind.empty() || marksOfAll(places, behind));
  });
}

}  // namespace

std::string placeOfJob(const Asked& asked) {
  constexpr uint32_t theirs = 1, anybodys = 2, applying = 4, around = 8;
  static const Phrases words{{theirs, phrasesIn(words::employersPlaces)},
                             {anybodys, phrasesIn(words::chosenPlaces)},
                             {applying, phrasesIn(words::applyingThere)},
                             {around, phrasesIn(words::aroundApplyingThere)}};
  const uint32_t said = marksOfAll(words, Normalize(asked.question));
  if (!(said & theirs) && !(said & anybodys && said & applying)) return "";
  static const Pattern several(R"([;|/&]|\s(?:or|and|ou|e|o|y|oder|und)\s)");
  const std::string& location = asked.known.job.Location;
  const std::string town = Normalize(CityOf(location));
  if (town.empty() || several.matches(location)) return "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) { return liesIn(label, town); });
}

std::vector<Subject> workplaceSubjects() {
  // Some days of the week there, or all of them.
  const auto officeRow = [](std::string_view intent, std::string_view key, const Vocabulary& own) {
    return Subject{.intent = intent,
                   .key = key,
                   .guesses = {{kind::anyButFile, own.more({.guessUnless = words::aboutSkills})}},
                   .also = shared::open | shared::plain | shared::job | shared::willing | shared::places |
                           shared::numbers | shared::problems | shared::office | shared::employer | shared::closed |
                           shared::some,
                   .words = own.more({.around = words::aroundOffice,
                                      .own = words::ofOffice,
                                      .needs = words::officeWords,
                                      .other = words::notOfOffice}),
                   .value = office,
                   .choose = chooseByStance<IntentOnsiteOK>,
                   .learn = learnOffice};
  };
  return {
      officeRow(IntentHybridOK, "ok_hybrid", words::hybridOk),
      officeRow(IntentOnsiteOK, "ok_onsite", words::onsiteOk),
      {.intent = IntentRemoteOK,
       .key = "ok_remote",
       .words = words::remoteOk.more({.guessUnless = words::aboutSkills}),
       .value = remote,
       .choose = chooseByStance<IntentRemoteOK>},
      {.intent = "fact:accepted modes", .words = words::acceptedModes, .tell = acceptedMode},
      {.intent = "fact:wanted places", .words = words::wantedPlaces, .tell = wantedPlaces},
      {.intent = "fact:work mode", .words = words::workMode, .tell = workMode},
      {.intent = "fact:office days", .words = words::officeDays, .tell = officeDayCount},
  };
}

}  // namespace quillon::answers
