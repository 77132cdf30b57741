#include <algorithm>
#include <bitset>

#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/peoples_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/sentences_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/permission_internal.h"
#include "judge/countries.h"

// By which right somebody works in a country: what options say of it, and which of them is true of him.
namespace quillon::answers {
namespace {

// What an option says of whoever picks it.
struct Offer {
  Polarity answers = Polarity::None;  // a yes or a no to the question, whatever that is
  int free = 0;                       // 1: he needs nobody's permission; -1: he does
  bool needs = false;                 // and it says that he needs it, not only that he has none
  bool citizen = false;
  bool bound = false;      // he has a permit, or may stay
  bool limited = false;    // and it says that it is bound to something
  bool passing = false;    // or that it ends some day, and nothing else of it
  bool settled = false;    // for good
  bool unlimited = false;  // for any employer, for any time
  bool none = false;       // no such permit
  bool denies = false;     // it denies something that it doesn't name: "Not yet", "Never"
  bool now = false, once = false;
  Nations nations = {};  // whose citizen

  bool isLater() const { return once && !now; }
};

// What the words of an option speak of.
enum Mark { Need, Denial, Allowed, Citizen, Tied, Unlimited, Limited, Passing, Now, Later, Waived, Sponsor, Marks };

std::bitset<Marks> marksIn(std::string_view normal, Tongue tongue) {
  static const Phrases phrases{
      {1U << Need, phrasesIn(words::needing)},         {1U << Denial, phrasesIn(words::deniesRight)},
      {1U << Allowed, phrasesIn(words::beingAllowed)}, {1U << Citizen, phrasesIn(words::beingCitizen)},
      {1U << Tied, phrasesIn(words::withPermit)},      {1U << Unlimited, phrasesIn(words::forAnybody)},
      {1U << Limited, phrasesIn(words::withLimits)},   {1U << Passing, phrasesIn(words::forATime)},
      {1U << Now, phrasesIn(words::fromTheStart)},     {1U << Later, phrasesIn(words::laterOn)},
      {1U << Waived, phrasesIn(words::exempt)}};
  std::bitset<Marks> marks(phrases.in(normal));
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    for (const std::string_view stem : {"precis", "necessit", "necesit", "necessari", "necesari"})
      if (word.starts_with(stem)) marks.set(Need);
    if (word.starts_with("sponsor") || word.starts_with("patroc")) marks.set(Sponsor);
    if (word == "no" && tongue != Tongue::Portuguese) marks.set(Denial);  // "no Brasil"
  });
  return marks;
}

// The yes or no with which an option begins, taken from its text: "No, …", "Yes I am".
Polarity takeAnswer(std::string& normal) {
  static const Pattern opening(words::answeredFirst);
  const auto said = opening.find(normal);
  if (!said) return Polarity::None;
  const size_t group = said->has(1) ? 1 : said->has(2) ? 2 : 3;
  normal = text::trim(std::string_view(normal).substr((*said)[group].size()));
  return group == 2 ? Polarity::No : Polarity::Yes;
}

// Adds what a clause of an option says.
void hear(std::string_view normal, const std::bitset<Marks>& says, Offer& offer) {
  if (mentions<words::nonCitizen>(normal)) {
    offer.none = true;
    return;
  }
  const bool denied = says[Denial];
  offer.now |= says[Now] && !denied;
  offer.once |= says[Later] && !denied;
  offer.citizen |= (says[Citizen] && !denied) || isNationality(normal);
  if (says[Waived]) {
    offer.free = offer.free < 0 ? -1 : 1;
  } else if (says[Need] || (says[Sponsor] && !says[Tied])) {  // a sponsored visa is what one has
    offer.free = denied && offer.free >= 0 ? 1 : -1;
    offer.needs |= !denied;
  } else if (!denied) {
    if (says[Allowed] && offer.free == 0) offer.free = 1;
    offer.bound |= says[Tied] || says[Limited] || says[Passing];
    offer.limited |= says[Limited];
    offer.passing |= says[Passing] && !says[Tied];
    offer.settled |= isSettled(normal);
    offer.unlimited |= says[Unlimited];
  } else if (says[Unlimited] || says[Limited] || says[Passing]) {  // "Without restrictions"
    offer.unlimited = true;
  } else if (says[Allowed]) {
    offer.free = -1;
  } else if (says[Tied] || says[Citizen]) {
    offer.none = true;  // "No visa" may mean that he has none or needs none
  } else {
    offer.denies = true;
  }
}

Offer offerOf(std::string_view label) {
  static const Pattern breaks(R"([,;:()\n–—]|\s-\s|\.\s|\bbut\b|\bmas\b|\bpero\b)");
  static const Pattern atOnce(R"((?i)\bright (?:away|now|from)\b)");  // no right to anything
  const std::string text = withoutCodes(atOnce.replaceAll(replaced<words::calledRequired>(label, "needed"), "now"));
  const Tongue tongue = tongueOf(text, "");
  Offer offer{.nations = nationsIn(text)};
  bool first = true;
  for (const std::string_view clause : breaks.split(text)) {
    std::string normal = Normalize(clause);
    if (normal.empty()) continue;
    if (first) offer.answers = takeAnswer(normal);
    first = false;
    if (!normal.empty()) hear(normal, marksIn(normal, tongue), offer);
  }
  // "None yet – EU citizen" needs none.
  if (offer.denies && offer.answers == Polarity::None && !offer.citizen) offer.answers = Polarity::No;
  return offer;
}

std::string nameOf(std::string_view country) {
  return country == europeanUnion ? "the European Union" : judge::CountryDisplayName(country);
}
std::string countryCalled(std::string_view name) {
  return name == "the European Union" ? std::string(europeanUnion) : judge::CountryNamed(name);
}

constexpr int unclear = -1;

// What an answer says of him.
struct Stated {
  Right right;
  bool known = false;  // by which right
};
Stated statedIn(std::string_view value, bool may) {
  static const Pattern citizen(R"(^(?:Yes|No), as a citizen of (.+) \(in (.+)\)$)");
  if (value.ends_with(", not without a permit")) return {{.may = false}, true};
  if (value == withSponsor || value == onVisa)
    return {{.may = true, .sponsored = true, .onVisa = value == onVisa}, true};
  const auto said = citizen.find(value);
  if (!said) return {{.may = may}, false};
  Stated stated{{.may = true, .country = countryCalled((*said)[2])}, true};
  for (const std::string_view name : text::split((*said)[1], " or "))
    stated.right.citizenOf.push_back(countryCalled(name));
  return stated;
}

// How well an option says how it is with him; 0 when it isn't so, or when nobody knows.
int truthOf(const Offer& offer, const Stated& he, Polarity answer) {
  const bool agrees = offer.answers == answer;
  if (he.right.sponsored) {
    // Who needs a sponsor may mean that he would be allowed to work once he has one.
    if (offer.limited || (offer.passing && !he.right.onVisa)) return unclear;
    if (offer.citizen || offer.settled || offer.none || offer.unlimited || (offer.answers != Polarity::None && !agrees))
      return 0;
    return offer.bound ? 3 : offer.needs ? 2 : offer.free > 0 || agrees ? 1 : 0;
  }
  if ((offer.answers != Polarity::None && !agrees) || offer.free == (he.right.may ? -1 : 1)) return 0;
  if (!he.known) {
    // Of somebody who said no more than yes each kind of yes may be true.
    if (offer.citizen || offer.bound || offer.none || offer.isLater() || offer.unlimited) return unclear;
    return agrees || offer.free != 0 ? 1 : 0;
  }
  if (offer.isLater()) return 0;  // a citizen never needs it, and who has no right there needs it at once
  if (!he.right.may) {
    if (offer.free < 0) return offer.needs ? 2 : 1;
    return (agrees || offer.none) && !offer.bound && !offer.citizen && !offer.unlimited ? 1 : 0;
  }
  const Right& right = he.right;
  if (right.ofThere() && offer.nations.another && !offer.citizen) return 0;  // "Estrangeiro com autorização"
  const auto names = [&](const std::string& country) { return offer.nations.has(country); };
  if (offer.free > 0 && std::ranges::any_of(right.citizenOf, names)) return 4;  // "Not required (EU/EEA)"
  if (offer.citizen) {
    if (offer.nations.countries.empty()) return !offer.nations.another && right.ofThere() ? 4 : 0;
    const bool his = std::ranges::any_of(right.citizenOf, [&](const std::string& country) {
      return offer.nations.has(country) && !(offer.nations.another && country == right.country);
    });
    return !his ? 0 : offer.nations.countries.size() == 1 ? 5 : 4;
  }
  if (offer.bound || offer.none || (offer.free == 0 && !agrees && !offer.unlimited)) return 0;
  return offer.unlimited ? 3 : 2;
}

}  // namespace

std::string notApplicable(const Control& control) { return onlyOption(control, isOneOf<words::notApplicable>); }

bool speaksOfRights(const OptionTexts& options) {
  return std::ranges::any_of(options, [](const std::string& label) {
    const Offer offer = offerOf(label);
    return offer.citizen || offer.bound || offer.none || offer.free != 0;
  });
}

std::string inWords(const Right& right, bool yes) {
  const std::string_view said = yes ? "Yes" : "No";
  if (!right.may) return fmt::format("{}, not without a permit", said);
  std::vector<std::string> names;
  for (const std::string& country : right.citizenOf) names.push_back(nameOf(country));
  if (names.empty()) return std::string(said);
  return fmt::format("{}, as a citizen of {} (in {})", said, text::join(names, " or "), nameOf(right.country));
}

std::string inWordsTurned(std::string_view value) {
  const bool yes = value.starts_with("Yes");
  return statedIn(value, yes).known ? fmt::format("{}{}", yes ? "No" : "Yes", value.substr(value.find(','))) : "";
}

// "Which visa do you hold? H-1B; F-1; None": a citizen holds none.
static int noneOfThePermits(const OptionTexts& options) {
  int none = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string normal = Normalize(options[i]);
    const Offer offer = offerOf(options[i]);
    if (isOneOf<words::noneOfTheAbove>(normal) || isOneOf<words::notApplicable>(normal))
      none = int(i);
    else if (!offer.bound && offer.free >= 0)
      return -1;
  }
  return options.size() > 1 ? none : -1;
}

int chooseRight(std::string_view intent, std::string_view value, const OptionTexts& options,
                std::string_view question) {
  const Polarity answer = AnswerPolarity(value);
  // The very words of an option, unless they are a bare yes or no, which another question turns round.
  if (const int same = chooseLabel(value, options);
      same >= 0 && (answer == Polarity::None || text::contains(Normalize(value), " ")))
    return same;
  // What an option states holds whichever way one asks, a plain yes doesn't.
  const bool turned = read(intent, saidBy(question), "", tongueOf(question, "")).reversed;
  const Polarity whenFree = intent == IntentSponsorship ? Polarity::No : Polarity::Yes;
  const Stated he = statedIn(value, (answer == whenFree) != turned);
  if (!he.known) {
    const int exact = chooseExactly(intent, value, options, question);
    if (exact >= 0) {
      const Offer offer = offerOf(options[size_t(exact)]);
      if (offer.limited || offer.passing) return -1;  // "Yes, with restrictions" says more than he has
      const int free = offer.free;
      const bool bare = text::fields(Normalize(options[size_t(exact)])).size() < 2;
      if (turned ? bare || free == (he.right.may ? 1 : -1) : free != (he.right.may ? -1 : 1)) return exact;
    }
    if (turned && std::ranges::any_of(options, [](const std::string& label) { return offerOf(label).free == 0; }))
      return -1;
  }
  if (answer != Polarity::Yes && answer != Polarity::No) return -1;
  int found = -1, best = 0;
  bool tied = false;
  for (size_t i = 0; i < options.size(); ++i) {
    if (const std::string normal = Normalize(options[i]);
        isOneOf<words::notApplicable>(normal) || isOneOf<words::notSure>(normal))
      continue;
    const int truth = truthOf(offerOf(options[i]), he, answer);
    if (truth == unclear) return -1;
    if (truth == 0 || truth < best) continue;
    tied = truth == best && options[i] != options[size_t(found)];
    best = truth;
    found = int(i);
  }
  if (found < 0 && he.known && he.right.may) return noneOfThePermits(options);
  return tied ? -1 : found;
}

}  // namespace quillon::answers
