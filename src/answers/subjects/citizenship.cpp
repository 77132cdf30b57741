#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/peoples_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/citizenship_internal.h"
#include "answers/words/shared_internal.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "profile/answer_keys.h"

// Of which countries he is a citizen, and where that lets him work.
namespace quillon::answers {
namespace {

bool inUnion(std::string_view country) {
  return country == europeanUnion || judge::RegionHas("eu", judge::CountryName(country));
}

// Citizens of these may work in all of them.
bool movesFreely(std::string_view country) {
  return inUnion(country) || country == "no" || country == "is" || country == "li" || country == "ch";
}

// ---- questions ----------------------------------------------------------------------------------------------------

// The one of several citizenships that counts for this job: that of its country, or the only one that lets him work
// there.
std::vector<std::string> countingHere(const Asked& asked) {
  const Citizenship citizen = citizenshipOf(asked.candidate());
  if (citizen.countries.size() < 2) return citizen.countries;
  std::vector<std::string> here = citizenshipsFor(citizen, asked.known.country);
  // Where none of them counts, each is as true as the other.
  return here.empty() && !asked.known.country.empty() ? std::vector{citizen.countries.back()} : here;
}

// The option for a citizen of a country: by its name, by its region, or "Other" where it isn't among the others.
std::string optionOf(std::string_view country, const Control& control) {
  constexpr int rest = 1, region = 2, exact = 3;
  std::string found;
  int best = 0;
  bool tied = false, allNamed = true;
  for (const Option& option : control.Options) {
    const Nations nations = nationsIn(option.Label);
    if (nations.countries.empty() && mentions<words::naturalised>(Normalize(option.Label))) continue;
    const bool alone = nations.countries.size() == 1 && !nations.others && !nations.another;
    const int fits = nations.countries.empty() ? (nations.another ? rest : 0)
                     : !nations.has(country)   ? 0
                     : alone                   ? exact
                                               : region;
    allNamed &= fits != 0 || !nations.countries.empty();
    if (fits == 0 || fits < best || option.Label == found) continue;
    tied = fits == best;
    best = fits;
    found = option.Label;
  }
  return tied || (best == rest && !allNamed) ? "" : found;
}

// "Brasileira nata; Brasileira por naturalização": only he knows how he became one.
bool asksHowHeBecameOne(const Control& control) {
  static const Pattern became(R"((?i)\b(?:by|por|durch|par) naturali)");
  return std::ranges::any_of(control.Options, [](const Option& option) { return became.matches(option.Label); });
}

Value nationality(const Asked& asked) {
  if (asksHowHeBecameOne(asked.control)) return {};
  const bool country = asked.mentions<words::wantsCountry>();
  const Value told = asked.known.told(FactNationality);
  const std::string english = inEnglish(told.Text);
  const bool plain = isNationality(Normalize(english)) || !judge::CountryNamed(english).empty();
  if (told && (!plain || (typesText(asked.control) && inWordsOf(asked.tongue, told.Text)))) return told;
  std::vector<std::string> all = citizenshipOf(asked.candidate()).countries;
  // "Singapore Permanent Resident (Malaysian citizen)"
  static const Pattern aside(R"(\(([^()]+)\))");
  if (const auto status = all.empty() ? aside.find(asked.profile().Preferences.WorkAuthorization) : std::nullopt)
    all = citizenshipOf((*status)[1]).countries;
  if (all.empty()) return {};
  if (typesText(asked.control)) {
    const std::string names = peopleNames(all, country, asked.tongue);
    const auto other = country ? std::nullopt : asked.said().other;
    return answer(other ? ofNationality(names, *other) : names, fromProfile);
  }
  if (asked.control.Multiple) {
    std::vector<std::string> labels;
    for (const std::string& one : all) labels.push_back(optionOf(one, asked.control));
    const bool found = std::ranges::none_of(labels, [](const std::string& label) { return label.empty(); });
    return answer(found ? text::join(labels, ", ") : "", fromProfile);
  }
  const std::vector<std::string> counts = all.size() == 1 ? all : countingHere(asked);
  if (counts.size() != 1) return {};
  if (!asked.control.Options.empty()) {
    // "Foreign, with a work permit; Foreign, without one"
    if (Value plainly = answer(optionOf(counts[0], asked.control), fromProfile)) return plainly;
    Asked there = asked;
    there.held.country = asked.known.country;
    return workStatus(there);
  }
  // A list that isn't open yet may name the people or the country.
  return answer(fmt::format("{} ({})", peopleNames(counts, false, asked.tongue), countryIn(counts[0], asked.tongue)),
                fromProfile);
}

// The option that says whether he is a citizen of a country: "Brasileiro(a)", "I am a citizen of another country".
std::string citizenOption(const Asked& asked, std::string_view country, bool yes) {
  if (std::string plain = yesOrNo(asked, FactCitizen, yes); !plain.empty()) return plain;
  const std::string question = Normalize(asked.question);
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    if (mentions<words::otherRights>(normal) && !mentions<words::otherRights>(question)) return false;
    const Nations nations = nationsIn(label);
    Polarity says = nations.countries.empty() && nations.another ? Polarity::No : PolarityOf(normal);
    if (says == Polarity::None && !nations.countries.empty())
      says = nations.has(country) ? Polarity::Yes : Polarity::No;
    return says == (yes ? Polarity::Yes : Polarity::No);
  });
}

Value isCitizen(const Asked& asked, std::string_view country, bool yes, std::string_view source = fromProfile) {
  if (typesText(asked.control)) return answer(yes ? "Yes" : "No", source);
  if (asksHowHeBecameOne(asked.control)) return {};
  if (!asked.control.Options.empty()) {
    if (Value plainly = answer(citizenOption(asked, country, yes), source); plainly || yes) return plainly;
    return workStatus(asked);  // "No, but I have a permit; No, I need a visa"
  }
  // A list that isn't open yet may say yes and no, or what one is.
  const bool english = asked.tongue == Tongue::English;
  if (!yes)
    return answer(english ? "No" : asked.tongue == Tongue::Spanish ? "No, extranjero" : "Não, estrangeiro", source);
  const std::string citizen = english ? citizenOf({std::string(country)}, asked.tongue) : manOf(country, asked.tongue);
  if (citizen.empty()) return answer("Yes", source);
  return answer(fmt::format("{}, {}", inTongue("Yes", asked.tongue), citizen), source);
}

// "Are you a foreigner?" A citizen of the country isn't one. Who names another citizenship most likely is; he decides
// whether that stands.
Value isForeigner(const Asked& asked, const Citizenship& own, bool citizenThere) {
  if (citizenThere) return answer(yesOrNo(asked, FactCitizen, false), fromProfile);
  if (!own.onlyThere && (own.more || !asked.control.Required)) return {};
  return answer(yesOrNo(asked, FactCitizen, true), own.onlyThere ? fromProfile : fromDefaults);
}

// Whose citizenship a question asks for, and the text that says so.
struct Nation {
  std::string country;
  bool ofUnion = false;
  std::string_view question;
};
Nation nationAsked(const Asked& asked) {
  // "The job needs U.S. citizenship. Do you have it?"
  const bool itself = !countryOfPeople(asked.question).empty() || namesUnion(asked.question);
  const std::string_view question = itself ? asked.question : asked.all;
  std::string named = countryOfPeople(question);
  // "For a federal clearance you must be a citizen": of the job's country.
  if (named.empty() && !namesUnion(question) && !SpeaksOfPlace(question) &&
      mentions<words::ofThisCountry>(Normalize(question)))
    named = asked.held.country;
  // "An Irish or other EU passport", "of an EU country or Switzerland"
  const std::string normal = Normalize(asked.question);
  const bool ofUnion =
      namesUnion(question) && (named.empty() || mentions<words::orOfAnother>(normal) || saysOr(normal, asked.tongue));
  return {std::move(named), ofUnion, question};
}

// Whether he has said that he works there thanks to a sponsor, or not at all: then he is neither its citizen nor
// settled.
bool isGuestIn(const Asked& asked, std::string_view country) {
  const profile::Preferences& wishes = asked.profile().Preferences;
  if (country.empty()) return false;
  if (country == asked.candidate().homeCountry && wishes.NeedsSponsorship && !text::isBlank(wishes.WorkAuthorization))
    return true;
  return std::ranges::any_of(asked.profile().Answers, [&](const profile::Answer& answer) {
    const auto [key, there] = profile::SplitScopedKey(answer.Key);
    const Polarity said = AnswerPolarity(answer.Text);
    return (there == country || (country == europeanUnion && inUnion(there))) &&
           ((key == subjectNamed(IntentWorkAuthorization)->key && said == Polarity::No) ||
            (key == subjectNamed(IntentSponsorship)->key && said == Polarity::Yes));
  });
}

// "Are you a U.S. citizen or permanent resident?" Who needs no permission to work somewhere may be one without saying.
Value citizen(const Asked& asked) {
  const Citizenship own = citizenshipOf(asked.candidate());
  const std::string normal = Normalize(asked.question);
  if (own.unknown()) {
    // Who may stay in his country for good is no citizen of it, but "a citizen or permanent resident".
    const bool settled = isSettled(Normalize(asked.profile().Preferences.WorkAuthorization));
    const bool either = isSettled(normal);
    if (const Nation nation = nationAsked(asked); !settled && !nation.ofUnion && isGuestIn(asked, nation.country))
      return isCitizen(asked, nation.country, false);
    if (!settled || countryOfPeople(asked.question) != asked.candidate().homeCountry) return {};
    return either && !saysOr(normal, asked.tongue) ? Value() : answer(yesOrNo(asked, FactCitizen, either), fromProfile);
  }
  const auto has = [&](std::string_view country) {
    return std::ranges::find(own.countries, country) != own.countries.end();
  };
  if (mentions<words::foreigners>(normal))
    return asked.held.country.empty() ? Value() : isForeigner(asked, own, has(asked.held.country));
  // "Do you have dual citizenship?" Who names one may have said nothing of a second.
  if (mentions<words::severalCitizenships>(normal)) {
    const bool wantsName = typesText(asked.control) && !asked.question.ends_with('?');
    return own.countries.size() > 1 && !wantsName ? answer(yesOrNo(asked, FactCitizen, true), fromProfile) : Value();
  }
  const bool wantsMore = mentions<words::withClearance>(normal);
  if (wantsMore && saysOr(normal, asked.tongue)) return {};
  auto [named, ofUnion, question] = nationAsked(asked);
  const bool european = own.european || std::ranges::any_of(own.countries, inUnion);
  if (ofUnion && mentions<words::outsideTheUnion>(Normalize(withoutCodes(question))))
    return isForeigner(asked, own, european);
  // "Are you a British or Irish citizen?"
  if (named.empty() && !ofUnion && saysOr(normal, asked.tongue)) {
    const std::vector<std::string> several = nationsIn(asked.question).countries;
    const auto his = std::ranges::find_if(several, has);
    if (!several.empty()) named = his == several.end() ? several[0] : *his;
  }
  if (named.empty() && !ofUnion) return {};
  // "Of any country other than the United States": who names one citizenship may have said nothing of a second.
  if (mentions<words::otherThan>(normal)) {
    const bool second = std::ranges::any_of(own.countries, [&](const std::string& one) { return one != named; });
    return second && !named.empty() ? answer(yesOrNo(asked, FactCitizen, true), fromProfile) : Value();
  }
  const std::string country(named.empty() ? europeanUnion : std::string_view(named));
  if (ofUnion ? european || has(named) : has(named)) return wantsMore ? Value() : isCitizen(asked, country, true);
  // Who may not work in one of its countries, or needs a sponsor there, is no citizen of it, and who needs a visa
  // everywhere else has no other passport.
  if ((own.onlyThere && mayWork(own, country) == false) || isGuestIn(asked, country))
    return isCitizen(asked, country, false);
  // Who names his citizenship has most likely no other; he decides whether that stands.
  return asked.control.Required && !own.more ? isCitizen(asked, country, false, fromDefaults) : Value();
}

// "Have you lived in the UK for the last five years?" Who lives elsewhere has not. He has been abroad since he began
// the job that he has there.
std::string livedThere(const Asked& asked) {
  const std::string& home = asked.candidate().homeCountry;
  const std::string named = judge::TextCountry(withoutCodes(asked.question));
  if (home.empty() || named.empty() || named == home) return "";
  const std::string normal = Normalize(asked.question);
  if (!mentions<words::livedAbroad>(normal))
    return mentions<words::allThoseYears>(normal) ? yesOrNo(asked, FactLived, false) : "";
  if (!mentions<words::inRecentYears>(normal)) return "";
  const std::string lastYear = (asked.candidate().now - std::chrono::years(1)).utc().rfc3339().substr(0, 7);
  const bool since = std::ranges::any_of(asked.profile().Experience, [&](const profile::Experience& job) {
    const std::string country = judge::TextCountry(withoutCodes(job.Location));
    return job.Current && !job.Start.empty() && job.Start < lastYear && country == home;
  });
  return since ? yesOrNo(asked, FactLived, true) : "";
}

}  // namespace

bool namesUnion(std::string_view text) { return mentions<words::europeanUnion>(Normalize(withoutCodes(text))); }

std::vector<std::string> citizenshipsFor(const Citizenship& citizen, std::string_view country) {
  if (std::ranges::find(citizen.countries, country) != citizen.countries.end()) return {std::string(country)};
  std::vector<std::string> found;
  for (const std::string& own : citizen.countries)
    if ((movesFreely(own) && movesFreely(country)) || (own == "ie" && country == "gb") ||
        (own == "gb" && country == "ie"))
      found.push_back(own);
  if (found.empty() && citizen.european && movesFreely(country)) found.emplace_back(europeanUnion);
  return found;
}

std::optional<bool> mayWork(const Citizenship& citizen, std::string_view country) {
  const bool settled = std::ranges::find(citizen.settled, country) != citizen.settled.end();
  if (settled || !citizenshipsFor(citizen, country).empty()) return true;
  return citizen.onlyThere && !citizen.unknown() ? std::optional(false) : std::nullopt;
}

bool Nations::has(std::string_view country) const {
  const auto listed = [&](std::string_view one) { return std::ranges::find(countries, one) != countries.end(); };
  const bool found = country == europeanUnion ? listed("de") && listed("fr") && listed("pt") : listed(country);
  return found != others;
}

Nations nationsIn(std::string_view option) {
  static const Pattern codes(R"(\b(?:EU|EEA|UE|EEE)\b)");
  const std::string spelled = withoutCodes(codes.replaceAll(option, "European Union")), normal = Normalize(spelled);
  // "Of Sweden or another EU country" names both.
  static const Pattern either(R"((?i)\b(?:or|ou|o|u) (?:an)?(?:other|outr[ao]|otr[ao])\b)");
  const bool both = either.matches(spelled) && !countryOfPeople(spelled).empty();
  Nations nations{.countries = judge::CountryCodes(spelled),
                  .others = mentions<words::notFromThere>(normal),
                  .another = (isOther(normal) && !both) || mentions<words::ofAnotherCountry>(normal)};
  const auto add = [&](std::string country) {
    if (std::ranges::find(nations.countries, country) == nations.countries.end())
      nations.countries.push_back(std::move(country));
  };
  std::ranges::for_each(peoplesIn(normal), add);
  if (HasPhrase(normal, "palop"))  // the African countries where one speaks Portuguese
    for (const char* const country : {"ao", "mz", "cv", "gw", "st"}) add(country);
  if (namesUnion(spelled) || (nations.others && nations.countries.empty()))
    std::ranges::for_each(judge::CountryCodes("European Union"), add);
  return nations;
}

std::string countryOfPeople(std::string_view text) {
  const std::string spelled = text::replaceAll(withoutCodes(text), "European Union", " ");
  std::string found = judge::TextCountry(spelled);
  for (const std::string& country : peoplesIn(Normalize(spelled))) {
    if (!found.empty() && found != country) return "";
    found = country;
  }
  return found;
}

// "Irish citizen and Australian permanent resident": takes the second out of it and tells its country.
static std::string withoutSettled(std::string_view said, std::vector<std::string>& countries) {
  static const Pattern between(R"((?i)\s*(?:[,;]|\b(?:and|e|y|und)\b)\s*)");
  const auto parts = between.split(said);
  std::vector<std::string_view> others;
  for (const std::string_view part : parts) {
    const std::string country = isSettled(Normalize(part)) ? countryOfPeople(part) : "";
    if (country.empty())
      others.push_back(part);
    else
      countries.push_back(country);
  }
  // Who is settled and names no citizenship has told nothing of that.
  const bool citizen = std::ranges::any_of(others, [](std::string_view part) { return !text::isBlank(part); });
  if (!citizen) countries.clear();
  return countries.empty() ? std::string(said) : text::join(others, " and ");
}

Citizenship citizenshipOf(std::string_view whole) {
  Citizenship found;
  const std::string said = withoutSettled(whole, found.settled);
  std::vector<std::string> mentioned;
  const std::string spelled = withoutCodes(said);  // the points of "U.S. citizen" end nothing
  for (const std::string_view clause : text::splitWhere(
           spelled, [](char32_t c) { return std::u32string_view(U",;:.()\n").find(c) != std::u32string_view::npos; })) {
    const std::string normal = Normalize(clause);
    // "British citizen, no visa needed"
    if (matches<words::needsNoVisa>(normal)) continue;
    if (mentions<words::saysOtherRight>(normal)) {
      // "German citizen, in Switzerland with a cross-border permit"
      if (std::string there = judge::TextCountry(clause);
          !there.empty() && !found.countries.empty() &&
          std::ranges::find(found.countries, there) == found.countries.end()) {
        mentioned.push_back(std::move(there));
        continue;
      }
      if (!mentions<words::needsIt>(normal)) return {};
      found.onlyThere |= mentions<words::everywhereElse>(normal) && !mentions<words::leavesOpen>(normal);
      continue;
    }
    const bool stated = mentions<words::saysCitizenship>(normal);
    std::ranges::move(peoplesIn(normal), std::back_inserter(mentioned));
    if (std::string country = judge::TextCountry(clause); !country.empty()) mentioned.push_back(std::move(country));
    if ((!stated && !isNationality(normal)) || mentions<words::leavesOpen>(normal)) continue;
    found.european |= namesUnion(clause);
    std::vector<std::string> countries = peoplesIn(normal);
    if (stated && countries.empty())
      if (std::string named = countryOfPeople(clause); !named.empty()) countries.push_back(std::move(named));
    for (std::string& country : countries)
      if (std::ranges::find(found.countries, country) == found.countries.end())
        found.countries.push_back(std::move(country));
  }
  found.more = std::ranges::any_of(mentioned, [&](const std::string& country) {
    return std::ranges::find(found.countries, country) == found.countries.end();
  });
  return found;
}

// "Permanent resident", "Permanent resident of Canada": where he may stay for good, whatever his citizenship. Without a
// name it is where he lives.
static std::vector<std::string> settledIn(const Candidate& candidate) {
  const std::string& said = candidate.profile.Preferences.WorkAuthorization;
  const std::string normal = Normalize(said);
  if (!isSettled(normal) || mentions<words::notSettledYet>(normal)) return {};
  const std::vector<std::string> named = nationsIn(said).countries;
  if (named.size() > 1) return {};
  return {named.empty() ? candidate.homeCountry : named.front()};
}

Citizenship citizenshipOf(const Candidate& candidate) {
  Citizenship stated = citizenshipOf(candidate.profile.Preferences.WorkAuthorization);
  if (stated.unknown() && stated.settled.empty()) stated.settled = settledIn(candidate);
  if (const std::string* const told = candidate.saved.told(FactNationality, {}))
    if (stated.unknown()) {
      const std::string nationality = inEnglish(*told), country = judge::CountryNamed(nationality);
      stated.countries = country.empty() ? citizenshipOf(nationality).countries : std::vector{country};
    }
  return stated;
}

std::vector<Subject> citizenshipSubjects() {
  return {
      {.intent = FactNationality, .traits = trait::reworded, .words = words::nationality, .value = nationality},
      {.intent = FactCitizen,
       .holds = Holds::Country,
       .words = words::citizen.more({.around = words::aroundCitizens, .own = allPeoples()}),
       .value = citizen},
      {.intent = FactLived, .words = words::lived, .tell = livedThere},
  };
}

}  // namespace quillon::answers
