#include <algorithm>
#include <set>

#include "answers/companies_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/peoples_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/ranks_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/trades_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/permission_internal.h"
#include "answers/words/shared_internal.h"
#include "judge/countries.h"
#include "judge/places.h"

// Whether he may work somewhere, and whether he needs somebody's help for it.
namespace quillon::answers {
namespace {

// By which right he works in a country. Who names his citizenship and no other right most likely needs a visa
// elsewhere: that is assumed, and he decides whether it stands.
struct Standing {
  Right right;
  bool assumed = false;
  std::string_view source() const { return assumed ? fromDefaults : fromProfile; }
};
std::optional<Standing> rightIn(const Asked& asked, std::string_view country) {
  const Citizenship citizen = citizenshipOf(asked.candidate());
  if (country.empty()) return std::nullopt;
  if (const auto may = mayWork(citizen, country))
    return Standing{{*may, std::string(country), citizenshipsFor(citizen, country)}};
  const bool named = !citizen.unknown() && !citizen.more && country != asked.candidate().homeCountry;
  return named && asked.control.Required ? std::optional(Standing{{.country = std::string(country)}, true})
                                         : std::nullopt;
}

// Options may tell by which right one works there; a field for text, a lone box and a plain "Yes; No" don't.
bool tellsRights(const Control& control) {
  if (typesText(control) || control.LoneCheckbox() || control.Kind.empty()) return false;
  return control.Options.empty() || std::ranges::any_of(control.Options, [](const Option& option) {
           return text::contains(Normalize(option.Label), " ");
         });
}

// "H1B" of "Citizen; H1B; TN", for who says in his profile that he has an "H-1B visa".
std::string permitOption(const Asked& asked) {
  static const Pattern permit(R"((?:[A-Z]-?\d[A-Z]?\d?|OPT|CPT|TN|EAD|DACA)\b)");
  const auto codesIn = [](std::string_view text) {
    std::set<std::string> codes;
    for (const Match& match : permit.findAll(text)) codes.insert(text::replaceAll(match[0], "-", ""));
    return codes;
  };
  const std::set<std::string> own = codesIn(asked.profile().Preferences.WorkAuthorization);
  if (own.size() != 1 || asked.control.Options.size() < 3) return "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) { return codesIn(label) == own; });
}

// An answer in words that tell options apart, where his citizenship says the same.
Value withRight(const Asked& asked, Value value, const std::optional<Standing>& standing, bool whenFree) {
  const Polarity said = polarityOf(value);
  if (!standing || !tellsRights(asked.control) || (said != Polarity::Yes && said != Polarity::No)) return value;
  const bool yes = said == Polarity::Yes;
  // The very option that he picked before.
  if (text::contains(value.Text, " ") && chooseLabel(value.Text, Labels(asked.control.Options)) >= 0) return value;
  if (standing->right.may == (yes == whenFree)) value.Text = inWords(standing->right, yes);
  return value;
}

}  // namespace

std::string mayWorkIn(const Asked& asked) {
  const Citizenship citizen = citizenshipOf(asked.candidate());
  if (!asked.control.Multiple) {
    // "In which country do you live and may work? Canada; United States; Neither"
    const std::string& home = asked.candidate().homeCountry;
    const auto countryOf = [](std::string_view label) { return judge::CountryNamed(text::trim(withoutCodes(label))); };
    const auto isHome = [&](const Option& one) { return countryOf(one.Label) == home; };
    if (asked.control.Options.size() < 2 || home.empty()) return "";
    if (std::ranges::any_of(asked.control.Options, isHome))
      return onlyOption(asked.control,
                        [&](const std::string&, const std::string& label) { return countryOf(label) == home; });
    const auto countries =
        std::ranges::count_if(asked.control.Options, [&](const Option& one) { return !countryOf(one.Label).empty(); });
    if (size_t(countries) + 1 != asked.control.Options.size() || !asked.mentions<words::livingIn>()) return "";
    return onlyOption(asked.control, mentions<words::noSuchCountry>);
  }
  return offered(asked.control, [&](std::string_view label) {
    const std::string country = judge::TextCountry(withoutCodes(label));
    return mayWork(citizen, country.empty() && namesUnion(label) ? europeanUnion : country) == true;
  });
}

namespace {

// "Is your permit tied to one employer?" That of a citizen isn't, and who has none can't say.
bool asksForBonds(std::string_view question) {
  return matches<words::boundToSomething>(Normalize(question)) && !mentions<words::anyEmployer>(Normalize(question));
}

// "Se estrangeiro(a), possui autorização?", "Se respondeu não, tem título de residência?": whoever may work in a
// country as its citizen isn't asked, and nor is in the second who may do so as a neighbour's. "Brasileiro ou
// estrangeiro com visto" asks everybody.
bool asksOnlyOthers(std::string_view question, bool ofThere) {
  static const Pattern foreigners(R"(^(.*?)\b(?:estrangeir[oa]s?|extranjer[oa]s?|foreigners?|foreign nationals?)\b)");
  const std::string normal = Normalize(question);
  if (mentions<words::answeredNo>(normal)) return true;
  const auto found = foreigners.find(normal);
  return ofThere && found && !saysOr((*found)[1], tongueOf(question, ""));
}

// The right to work is about a job, and not "Are you legally responsible for a company?"
bool speaksOfWork(std::string_view normal) {
  static const Pattern work(patternOf(words::ofWorking));
  return work.matches(normal);
}

// "Is that you?", "Can you work there without it?": a question that tells by what stands beside it what it is about.
bool asksOnlyOfRight(std::string_view question) {
  bool all = true, able = false, work = false;
  const std::string normal = Normalize(withoutCodes(question));
  const auto places = judge::PlaceNames(normal);
  eachWord(normal, [&](size_t from, size_t to) {
    if (std::ranges::any_of(places, [&](const auto& place) { return place.first <= from && to <= place.second; }))
      return;
    const std::string_view word = std::string_view(normal).substr(from, to - from);
    able |= isOneOf<words::beingAble>(word);
    work |= isOneOf<words::workingAtAll>(word);
    all &= isOneOf<words::beingAble>(word) || isOneOf<words::workingAtAll>(word) || isOneOf<words::pointingBack>(word);
  });
  return all && (able || !work);  // "Do you work here?" asks something else
}

// Whether a question is about the right to work: "Can you work in Austin?" may ask for his time or his way there, and
// "Can you work on your own?" is about neither.
bool saysRight(const Asked& asked) {
  const std::string normal = Normalize(asked.question), all = Normalize(asked.all);
  if (!speaksOfWork(all) && !mentions<words::speaksOfVisas>(all)) return false;
  // "Are EU citizens allowed to work in Ireland?" is no question about him.
  if (asked.tongue == Tongue::English && mentions<words::otherWorkers>(normal) && !mentions<words::speaksToHim>(normal))
    return false;
  if (mentions<words::speaksOfRight>(normal)) return true;
  const std::string spelled = withoutCodes(asked.question);
  const bool country =
      SpeaksOfPlace(asked.question) && !judge::NamesTown(spelled) && !judge::NamesPartOfCountry(spelled);
  return (country || mentions<words::speaksOfRight>(all)) && asksOnlyOfRight(asked.question);
}

// The countries that a text names, and not those of its towns: there is more than one London.
std::vector<std::string> countriesIn(std::string_view text) {
  static const Pattern we(R"(\bus\b)");  // the country is in capitals
  const std::string spelled = we.replaceAll(withoutCodes(text), " ");
  return judge::NamesTown(spelled) ? std::vector<std::string>() : judge::CountryCodes(spelled);
}

// The country that a question is about; empty when it speaks of a place that is none, or of several that differ for
// him.
std::string countryAsked(const Asked& asked, bool authorised) {
  if (asked.control.CountryBefore) return *asked.control.CountryBefore;
  const std::string& held = asked.held.country;
  if (held.empty() && matches<words::whereHeWillWork>(Normalize(asked.question)))
    if (std::string home = homeAsBase(asked); !home.empty()) return home;
  const bool away = !SpeaksOfPlace(asked.question) && pointsAway(asked.question);
  if (away && !SpeaksOfPlace(asked.all) && labelCountry(asked.all, asked.candidate().homeCountry).empty()) return "";
  const bool back = away || (!SpeaksOfPlace(asked.question) && asksOnlyOfRight(asked.question));
  const std::string_view text = back ? asked.all : asked.question;
  // "Employment at Redstone": Redstone Aeroworks is no town.
  const std::string employer = companyIn(text, asked.known.job.Company);
  if (!held.empty() && !employer.empty() &&
      !SpeaksOfPlace(text::replaceAll(fmt::format(" {} ", Normalize(text)), fmt::format(" {} ", employer), " ")))
    return held;
  const std::vector<std::string> countries = countriesIn(text);
  if (countries.size() > 1) {
    const Citizenship citizen = citizenshipOf(asked.candidate());
    const auto may = [&](const std::string& one) { return mayWork(citizen, one) == true; };
    const auto allowed = std::ranges::find_if(countries, may), barred = std::ranges::find_if_not(countries, may);
    if (allowed == countries.end() || barred == countries.end())
      return std::string(namesUnion(text) ? europeanUnion : countries.front());
    // In "the U.S. or Canada" one of them is enough, unless he is asked for a visa; in "the U.S. and Canada" it isn't.
    const std::string normal = Normalize(text);
    if (saysOr(normal, asked.tongue)) return authorised ? *allowed : "";
    return mentions<words::both>(normal) ? *barred : "";
  }
  // "The German labour market" is Germany's.
  const bool named =
      !labelCountry(text, asked.candidate().homeCountry).empty() || (!held.empty() && countryOfPeople(text) == held);
  return named || !SpeaksOfPlace(text) ? held : "";
}

}  // namespace

bool pointsAway(std::string_view question) {
  return mentions<words::awayThere>(replaced<words::thereIs>(Normalize(question), " "));
}

bool isSettled(std::string_view normal) { return mentions<words::settled>(normal); }

// "Stamp 4", "Settled status / indefinite leave": the only option that says what he writes about his permission.
static std::string permissionWritten(const Asked& asked) {
  const std::vector<std::string> settled = citizenshipOf(asked.candidate()).settled;
  const bool there = std::ranges::find(settled, asked.held.country) != settled.end();
  if ((!there && asked.held.country != asked.candidate().homeCountry) || asked.control.Options.size() < 3) return "";
  const std::string own = Normalize(claimed(asked.profile().Preferences.WorkAuthorization));
  if (std::string stays = isSettled(own) ? onlyOption(asked.control, isSettled) : ""; !stays.empty()) return stays;
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    static const Pattern aside(R"(\([^()]*\))");
    const std::string plain = aside.replaceAll(option, " ");
    return std::ranges::any_of(text::split(plain, "/"), [&](std::string_view part) {
      const std::string normal = Normalize(part);
      return text::contains(normal, " ") && HasPhrase(own, normal);
    });
  });
}

// "Citizen", "Permanent resident", "On a visa", "Not yet"
Value workStatus(const Asked& asked) {
  if (Value written = answer(permissionWritten(asked), fromProfile)) return written;
  const auto standing = rightIn(asked, asked.held.country);
  // "Se não é, tem título de residência?"
  if (standing && standing->right.may && asksOnlyOthers(asked.question, standing->right.ofThere()))
    if (Value unasked = answer(notApplicable(asked.control), fromProfile)) return unasked;
  if (typesText(asked.control) && standing && standing->right.may && saysRight(asked))
    return answer(citizenOf(standing->right.citizenOf, asked.tongue), fromProfile);
  if (!standing || !tellsRights(asked.control)) return {};
  // Nobody assumes what he has said otherwise.
  if (standing->assumed &&
      polarityOf(asked.known.told(IntentWorkAuthorization, {.country = asked.held.country})) == Polarity::Yes)
    return {};
  const std::string words = inWords(standing->right, standing->right.may);
  if (!asked.control.Options.empty()) {
    const OptionTexts labels = Labels(asked.control.Options);
    if (!speaksOfRights(labels)) return {};
    const int chosen = chooseRight(IntentWorkAuthorization, words, labels, asked.question);
    return chosen < 0 ? Value() : answer(labels[size_t(chosen)], standing->source());
  }
  // What a list holds that isn't open yet is chosen for the intent by which the field is known.
  const std::string_view intent = asked.intent;
  const bool known =
      intent == IntentWorkAuthorization || intent == IntentSponsorship || intent == IntentAuthorizedWithoutSponsorship;
  // A citizen may work there, and needs no sponsor.
  const bool yes = standing->right.may != (intent == IntentSponsorship);
  return known ? answer(inWords(standing->right, yes), standing->source()) : Value();
}

// Whether a question that speaks of his permission can't be answered by whether he may work there.
bool wantsOther(const Asked& asked, const std::optional<Standing>& standing, std::string_view country,
                bool authorised) {
  const std::string normal = Normalize(asked.question);
  const bool citizen = standing && standing->right.may;
  // "Are you licensed to practise as a nurse?" That is for the guild to allow.
  if (mentions<words::practising>(normal) && tradesIn(normal)) return true;
  // A field that is called "Sponsor" wants a name.
  if (matches<words::nameOfASponsor>(normal)) return true;
  if (authorised) return false;
  // "Do you have to apply for permission?" Who has a permit may have to renew it. And Switzerland gives its neighbours
  // a permit without a sponsor, but they need one.
  return (!standing && mentions<words::applyingForPermit>(normal)) ||
         (country == "ch" && citizen && !standing->right.ofThere() && HasPhrase(normal, "permit"));
}

Value permission(const Asked& asked, std::string_view intent) {
  const Known& known = asked.known;
  const bool authorised = intent == IntentWorkAuthorization;
  const std::string country = countryAsked(asked, authorised);
  // What he said for this very job comes first.
  if (asked.held.country.empty() || asked.control.CountryBefore)
    if (Value said = known.told(intent, {.job = std::string(text::trim(known.job.ID))})) return said;
  if (country == known.candidate.homeCountry)
    if (Value his = answer(permitOption(asked), fromProfile)) return his;
  if (country.empty()) return {};
  if (!saysRight(asked)) return {};
  const auto standing = rightIn(asked, country);
  const bool citizen = standing && standing->right.may;
  if (wantsOther(asked, standing, country, authorised)) return {};
  if (citizen && asksOnlyOthers(asked.question, standing->right.ofThere()))
    return answer(notApplicable(asked.control), fromProfile);
  // "Visa status" wants more than a yes.
  if (authorised && typesText(asked.control) && asked.mentions<words::whichPermit>() &&
      !asked.mentions<words::whetherHeMay>())
    return workStatus(asked);
  // "May you work there, or will you need a sponsor?" Only of who may and needs none a yes says what is meant.
  if (authorised && !citizen && (asked.mentions<words::orNeedsSponsor>() || asksForBonds(asked.question))) return {};
  Value value = known.told(intent, {.country = country});
  // Who lives in his own country may have told that he needs a sponsor for all others.
  if (!value && !authorised && citizen && standing->right.ofThere()) value = answer("No", standing->source());
  if (!value && country == known.candidate.homeCountry) {
    value = answer(known.candidate.byDefault(subjectNamed(intent)->key), fromProfile);
    // "Brasileira" says it, but fits no option.
    if (value && authorised && citizen && polarityOf(value) != Polarity::Yes) value.Text = "Yes";
  }
  if (!value && standing) value = answer(standing->right.may == authorised ? "Yes" : "No", standing->source());
  const bool onOne = mentions<words::boundPermits>(Normalize(known.profile().Preferences.WorkAuthorization));
  if (!authorised || citizen || !asked.mentions<words::anyEmployer>() || polarityOf(value) == Polarity::No) {
    // Who may work there thanks to a sponsor isn't free to work for any employer.
    if (authorised && !citizen && polarityOf(value) == Polarity::Yes && tellsRights(asked.control) &&
        chooseLabel(value.Text, Labels(asked.control.Options)) < 0 &&
        polarityOf(permission(asked, IntentSponsorship)) == Polarity::Yes)
      return answer(onOne && country == known.candidate.homeCountry ? onVisa : withSponsor, value.Source);
    return withRight(asked, std::move(value), standing, authorised);
  }
  const Value sponsored = permission(asked, IntentSponsorship);
  if (polarityOf(sponsored) == Polarity::Yes || onOne) return answer("No", fromProfile);
  return polarityOf(value) == Polarity::Yes && polarityOf(sponsored) == Polarity::No ? value : Value();
}

Value withoutSponsorship(const Asked& asked) {
  if (asked.held.country.empty())
    if (Value value = asked.known.told(IntentAuthorizedWithoutSponsorship, asked.held)) return value;
  // Who needs a permit and has one doesn't work without it.
  const auto standing = rightIn(asked, countryAsked(asked, true));
  const auto said = [&](std::string_view text, std::string_view source) {
    return withRight(asked, answer(text, source), standing, true);
  };
  if (!asked.mentions<words::helped>() && (!standing || !standing->right.may))
    return standing ? said("No", standing->source()) : Value();
  const Value authorised = permission(asked, IntentWorkAuthorization), sponsored = permission(asked, IntentSponsorship);
  if (polarityOf(sponsored) == Polarity::Yes || polarityOf(authorised) == Polarity::No)
    return said("No", sponsored ? sponsored.Source : authorised.Source);
  if (polarityOf(authorised) == Polarity::Yes && polarityOf(sponsored) == Polarity::No)
    return said("Yes", authorised.Source);
  return {};
}

}  // namespace quillon::answers
