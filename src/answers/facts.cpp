#include <algorithm>
#include <cmath>

#include "answers/amounts.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "judge/values.h"
#include "profile/answer_keys.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

// The label of the only option that fits, or empty.
template <class Fits>
std::string onlyOption(const Control& control, Fits&& fits) {
  std::string found;
  for (const Option& option : control.Options) {
    if (!fits(Normalize(option.Label), option.Label) || option.Label == found) continue;
    if (!found.empty()) return "";
    found = option.Label;
  }
  return found;
}

// A yes or a no that says nothing else.
std::string yesOrNo(const Asked& asked, std::string_view subject, bool yes) {
  if (asked.control.Options.empty()) return yes ? "Yes" : "No";
  const std::string question = Normalize(asked.question);
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return PolarityOf(normal) == (yes ? Polarity::Yes : Polarity::No) && saysNoMore(subject, normal, question);
  });
}

std::string inCapitals(std::string_view normal) {
  std::string out;
  for (const std::string_view word : text::fields(normal)) {
    if (!out.empty()) out += ' ';
    text::append(out, text::upper(text::decode(word).rune));
    out += word.substr(size_t(text::decode(word).size));
  }
  return out;
}

// ---- places and phones --------------------------------------------------------------------------------------------

// "Recife, PE, Brazil" is in "PE", Pernambuco.
struct State {
  std::string code, name;
};
State stateOf(const Candidate& candidate) {
  const std::string home = text::replaceAll(candidate.profile.Basics.Location, " - ", ", ");
  const auto parts = text::split(home, ",");
  for (size_t i = 1; i < parts.size(); ++i) {
    const std::string_view part = text::trim(parts[i]);
    const std::string name = candidate.homeCountry == "br"   ? std::string(judge::BrazilStateName(part))
                             : candidate.homeCountry == "us" ? inCapitals(judge::UnitedStatesStateName(part))
                                                             : "";
    if (!name.empty()) return {text::upper(part), name};
    if (i + 1 < parts.size() && part.size() > 2) return {"", std::string(part)};
  }
  return {};
}

std::string state(const Asked& asked) {
  const State home = stateOf(asked.candidate);
  if (typesText(asked.control)) {
    static const Phrases codes{"uf", "code", "abbreviation", "sigla"};
    return codes.in(Normalize(asked.question)) ? home.code : home.name;
  }
  if (asked.control.Options.empty()) return home.name;
  const std::string name = Normalize(home.name), code = Normalize(home.code);
  std::string found = onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return !name.empty() && (normal == name || normal == code || normal == fmt::format("{} {}", code, name) ||
                             normal == fmt::format("{} {}", name, code));
  });
  if (!found.empty()) return found;
  // A province of Spain and a district of Portugal are called like their capital.
  const std::string city = Normalize(CityOf(asked.candidate.profile.Basics.Location));
  if (asked.candidate.homeCountry == "es" || asked.candidate.homeCountry == "pt")
    found = onlyOption(asked.control, [&](const std::string& normal, const std::string&) { return normal == city; });
  if (!found.empty()) return found;
  // "I live outside the United States"
  static const Phrases outside{"outside",   "not live", "dont live", "not in",   "fuera",
                               "no resido", "no vivo",  "fora",      "nao moro", "nao resido"};
  return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    const std::string country = judge::TextCountry(withoutCodes(label));
    return outside.in(normal) && !country.empty() && !asked.candidate.homeCountry.empty() &&
           country != asked.candidate.homeCountry;
  });
}

std::string phoneType(const Asked& asked) {
  const PhoneNumber phone = ReadPhone(asked.candidate.profile.Basics.Phone);
  if (phone.Digits.empty()) return "";
  const std::string& home = asked.candidate.homeCountry;
  // Where a number tells that it is fixed.
  if ((home == "br" && phone.National.size() == 10) ||
      ((home == "es" || home == "pt") && phone.National.find_first_of("679") != 0))
    return "";
  static const Phrases mobile{"mobile", "cell", "cellular", "cellphone", "celular", "movil", "telemovel"};
  if (asked.control.Options.empty()) return "Mobile";
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return mobile.in(normal) != 0; });
}

// ---- citizenship --------------------------------------------------------------------------------------------------

struct People {
  std::string_view country;
  std::string_view names[3];  // in the order of Tongue, as "nationality" wants them
  std::string_view others;    // normalised
};
constexpr People peoples[]{
    {"br", {"Brazilian", "Brasileira", "Brasileña"}, "brasileiro brasileno"},
    {"us", {"American", "Americana", "Estadounidense"}, "americano estadunidense"},
    {"es", {"Spanish", "Espanhola", "Española"}, "espanhol espanol"},
    {"pt", {"Portuguese", "Portuguesa", "Portuguesa"}, "portugues"},
    {"de", {"German", "Alemã", "Alemana"}, "alemao aleman"},
    {"fr", {"French", "Francesa", "Francesa"}, "frances"},
    {"it", {"Italian", "Italiana", "Italiana"}, "italiano"},
    {"gb", {"British", "Britânica", "Británica"}, "britanico"},
    {"ie", {"Irish", "Irlandesa", "Irlandesa"}, "irlandes"},
    {"nl", {"Dutch", "Holandesa", "Neerlandesa"}, "holandes neerlandes"},
    {"pl", {"Polish", "Polonesa", "Polaca"}, "polones polaco"},
    {"ro", {"Romanian", "Romena", "Rumana"}, "romeno rumano"},
    {"ca", {"Canadian", "Canadense", "Canadiense"}, ""},
    {"mx", {"Mexican", "Mexicana", "Mexicana"}, "mexicano"},
    {"ar", {"Argentinian", "Argentina", "Argentina"}, "argentine argentino"},
    {"co", {"Colombian", "Colombiana", "Colombiana"}, "colombiano"},
    {"cl", {"Chilean", "Chilena", "Chilena"}, "chileno"},
    {"pe", {"Peruvian", "Peruana", "Peruana"}, "peruano"},
    {"uy", {"Uruguayan", "Uruguaia", "Uruguaya"}, "uruguaio uruguayo"},
    {"ve", {"Venezuelan", "Venezuelana", "Venezolana"}, "venezuelano venezolano"},
    {"in", {"Indian", "Indiana", "India"}, "indiano indio"},
    {"au", {"Australian", "Australiana", "Australiana"}, "australiano"},
};

// The one country whose people a text names: "Brazilian citizen", "citizen of Brazil", "EU citizen (Spain)".
std::string countryOfPeople(std::string_view text) {
  const std::string spelled = text::replaceAll(withoutCodes(text), "European Union", " "), normal = Normalize(spelled);
  std::string found = judge::TextCountry(spelled);
  for (const People& people : peoples) {
    const auto named = [&](std::string_view name) { return !name.empty() && HasPhrase(normal, Normalize(name)); };
    if (!std::ranges::any_of(people.names, named) && !std::ranges::any_of(text::fields(people.others), named)) continue;
    if (!found.empty() && found != people.country) return "";
    found = people.country;
  }
  return found;
}

// "Brasileira", "Sou brasileira nata": a text that names a people and says nothing else.
bool isNationality(std::string_view normal) {
  static const Phrases around{"sou", "soy", "i am", "im", "a", "nato", "nata", "nativo", "nativa"};
  std::string rest = fmt::format(" {} ", normal);
  bool found = false;
  const auto drop = [&](std::string_view name) {
    const std::string word = fmt::format(" {} ", Normalize(name));
    if (word.size() < 5 || !text::contains(rest, word)) return;
    rest = text::replaceAll(rest, word, " ");
    found = true;
  };
  for (const People& people : peoples) {
    for (const std::string_view name : people.names)
      if (Normalize(name) != Normalize(judge::CountryName(people.country))) drop(name);  // "Argentina" is a country
    for (const std::string_view name : text::fields(people.others)) drop(name);
  }
  return found && std::ranges::all_of(text::fields(rest), [](std::string_view word) { return around.of(word) != 0; });
}

}  // namespace

std::string citizenOf(const profile::Profile& profile) {
  const std::string& said = profile.Preferences.WorkAuthorization;
  static const Phrases citizen{"citizen",   "citizenship", "national",  "nationality", "cidadao",       "cidada",
                               "cidadania", "ciudadano",   "ciudadana", "ciudadania",  "nacionalidade", "nacionalidad"},
      more{"not",      "no",        "nao",     "dual",   "and",   "e",      "y",       "or",
           "resident", "residente", "visa",    "card",   "visto", "permit", "permiso", "naturalization",
           "husband",  "wife",      "applied", "pending"};
  const std::string normal = Normalize(said);
  return (citizen.in(normal) || isNationality(normal)) && !more.in(normal) ? countryOfPeople(said) : "";
}

namespace {

std::string nationality(const Asked& asked) {
  const std::string country = citizenOf(asked.candidate.profile);
  if (country.empty()) return "";
  if (!asked.control.Options.empty())
    return onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
      return text::fields(normal).size() < 5 && countryOfPeople(label) == country;
    });
  static const Phrases countryWords{"country", "pais"};
  if (countryWords.in(Normalize(asked.question))) return countryIn(country, asked.tongue);
  const auto people = std::ranges::find(peoples, country, &People::country);
  return people == std::end(peoples) ? "" : std::string(people->names[size_t(asked.tongue)]);
}

// "Are you a U.S. citizen or permanent resident?" Who needs no permission to work somewhere may be one without saying.
std::string citizen(const Asked& asked) {
  const std::string own = citizenOf(asked.candidate.profile), named = countryOfPeople(asked.question);
  if (own.empty()) return "";
  static const Phrases union_{"european union", "union europea", "uniao europeia"};
  if (named.empty() && union_.in(Normalize(withoutCodes(asked.question)))) {
    if (judge::RegionHas("eu", judge::CountryName(own))) return yesOrNo(asked, FactCitizen, true);
    // Who may not work in one of its countries is no citizen of it.
    const bool refused = std::ranges::any_of(asked.candidate.profile.Answers, [](const profile::Answer& answer) {
      const auto [key, country] = profile::SplitScopedKey(answer.Key);
      return key == "work_authorization" && judge::RegionHas("eu", judge::CountryName(country)) &&
             PolarityOf(Normalize(answer.Text)) == Polarity::No;
    });
    return refused ? yesOrNo(asked, FactCitizen, false) : "";
  }
  if (named.empty()) return "";
  if (own == named) return yesOrNo(asked, FactCitizen, true);
  const std::string* const allowed = asked.candidate.under(profile::ScopedKey("work_authorization", named));
  return allowed && PolarityOf(Normalize(*allowed)) == Polarity::No ? yesOrNo(asked, FactCitizen, false) : "";
}

// ---- work ---------------------------------------------------------------------------------------------------------

const profile::Experience* onlyCurrentRole(const profile::Profile& profile) {
  const auto& roles = profile.Experience;
  const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
  if (current == roles.end() || std::ranges::count(roles, true, &profile::Experience::Current) > 1) return nullptr;
  return &*current;
}

std::string employed(const Asked& asked) {
  const auto& roles = asked.candidate.profile.Experience;
  const bool works = std::ranges::any_of(roles, &profile::Experience::Current);
  static const Phrases without{"unemployed", "desempregado", "desempregada", "desempleado", "desempleada"};
  return works ? yesOrNo(asked, FactEmployed, !without.in(Normalize(asked.question))) : "";
}

std::string employmentStatus(const Asked& asked) {
  const auto& roles = asked.candidate.profile.Experience;
  if (std::ranges::none_of(roles, &profile::Experience::Current)) return "";
  static const Phrases works{"employed", "empregado", "empregada", "trabalhando", "empleado", "empleada", "trabajando"},
      himself{"self", "own", "not", "autonomo", "propria", "propio", "cuenta"};
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return works.in(normal) && !himself.in(normal);
  });
}

// How long he has been in his company, when he has had one position there.
std::string tenure(const Asked& asked) {
  const profile::Experience* const role = onlyCurrentRole(asked.candidate.profile);
  if (!role || role->Start.size() < 7) return "";
  for (const profile::Experience& other : asked.candidate.profile.Experience)
    if (&other != role && sameCompany(other.Company, role->Company)) return "";
  const auto year = text::integer(std::string_view(role->Start).substr(0, 4)),
             month = text::integer(std::string_view(role->Start).substr(5, 2));
  const std::string today = asked.candidate.now.utc().rfc3339();
  if (!year || !month) return "";
  const int64_t months =
      (*text::integer(today.substr(0, 4)) - *year) * 12 + *text::integer(today.substr(5, 2)) - *month;
  if (months < 0) return "";
  if (!asked.control.Options.empty()) {
    const OptionTexts options = Labels(asked.control.Options);
    const int chosen = ChooseOption(fmt::format("{}.5 years", months / 12), options);
    return chosen < 0 ? "" : options[size_t(chosen)];
  }
  const uint32_t unit = unitOf(Normalize(asked.question));
  if (unit == 4) return std::to_string(months);
  return unit == 8 && months >= 12 ? std::to_string(months / 12) : "";
}

// "The range is $85,000 to $105,000 a year. Does that suit you?"
std::string payFits(const Asked& asked) {
  const auto offered = rangeOf(asked.question);
  const std::string_view named = CurrencyIn(asked.question);
  const std::string currency(named.empty() ? asked.currency : named);
  const PayPeriod period = payPeriod(asked.question, currency);
  const auto least = leastPay(asked.candidate, currency, period.unit);
  if (!offered || !std::isfinite(offered->low) || !std::isfinite(offered->high) || !least) return "";
  if (!period.stated && (paidMonthly(currency) || offered->low < 15000)) return "";
  return yesOrNo(asked, FactPayFits, offered->high >= double(least->amount));
}

std::string workMode(const Asked& asked) {
  constexpr uint32_t remote = 1, hybrid = 2, onsite = 4, other = 8;
  static const Phrases modes{
      {remote,
       {"remote", "remoto", "remota", "home office", "from home", "teletrabajo", "teletrabalho", "a distancia"}},
      {hybrid, {"hybrid", "hibrido", "hibrida", "flexible", "mixto", "misto"}},
      {onsite, {"on site", "onsite", "in office", "in person", "office", "presencial", "oficina", "escritorio"}},
      {other, {"or", "ou", "o", "and", "e", "y", "no", "not", "any"}}};
  const std::string& own = asked.candidate.profile.Preferences.WorkMode;
  const uint32_t wanted = own == "remote" ? remote : own == "hybrid" ? hybrid : own == "onsite" ? onsite : 0;
  if (!wanted || asked.control.Options.empty()) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    const std::string plain = text::replaceAll(normal, "home office", "remote");
    const uint32_t found = modes.in(plain);
    return found == wanted || (wanted == hybrid && found == (hybrid | onsite));  // "Hybrid (2 days in the office)"
  });
}

// ---- knowledge ----------------------------------------------------------------------------------------------------

std::string education(const Asked& asked, std::string profile::Education::*part) {
  const profile::Education* const entry = asked.candidate.highestEducation;
  return entry && typesText(asked.control) ? entry->*part : "";
}

// In the profile's own words, which the degree beside it shares: "Accounting" isn't typed into a Portuguese form.
std::string fieldOfStudy(const Asked& asked) {
  const profile::Education* const entry = asked.candidate.highestEducation;
  const bool same = entry && tongueOf(entry->Degree, asked.candidate.homeCountry) == asked.tongue;
  return same ? education(asked, &profile::Education::Field) : "";
}

std::string graduationYear(const Asked& asked) {
  static const Phrases year{"year", "ano", "when", "quando", "cuando"};
  if (!year.in(Normalize(asked.question))) return "";
  const std::string end = education(asked, &profile::Education::End);
  return asked.control.Type == "date" ? "" : end.substr(0, 4);
}

// Every language that he speaks well enough, of those that are offered.
std::string languages(const Asked& asked) {
  static const Phrases fluency{"fluent", "fluently", "fluency", "fluente", "fluencia", "fluidez", "con fluidez"};
  const int least = fluency.in(Normalize(asked.question)) ? 3 : 2;
  std::vector<std::string> spoken;
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options) {
    const std::string_view name = profile::LanguageOf(option.Label);
    const profile::Language* const known = asked.candidate.profile.FindLanguage(name);
    if (!known) continue;
    const std::set<int> ranks = profile::LanguageRanks(known->Level);
    if (ranks.empty() || *ranks.rbegin() == least - 1) return "";  // nobody knows whether he would say so
    if (*ranks.rbegin() >= least) spoken.push_back(option.Label);
  }
  return text::join(spoken, ", ");
}

// "Do you have experience with Kafka?" The question without what the profile lists must ask for nothing else.
std::string listed(const Asked& asked, std::string_view subject, const std::vector<std::string>& names) {
  const std::string normal = Normalize(asked.question);
  std::string rest = fmt::format(" {} ", normal);
  bool found = false;
  for (const std::string& known : names) {
    if (known.size() < 4 || !text::contains(rest, known)) continue;
    rest = text::replaceAll(rest, known, "  ");
    found = true;
  }
  if (!found) return "";
  const Reading reading = read(subject, rest, "", asked.tongue);
  return reading.whole && !reading.reversed && !reading.details ? yesOrNo(asked, subject, true) : "";
}

// Of the tools that are offered, those that the profile lists.
std::string tools(const Asked& asked) {
  std::vector<std::string> known;
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options)
    if (std::ranges::any_of(asked.candidate.profile.Skills,
                            [&](const std::string& skill) { return Normalize(skill) == Normalize(option.Label); }))
      known.push_back(option.Label);
  return text::join(known, ", ");
}

// The last position that he left.
std::string previous(const Asked& asked, std::string profile::Experience::*part) {
  const profile::Experience* last = nullptr;
  for (const profile::Experience& role : asked.candidate.profile.Experience)
    if (!role.Current && !role.End.empty() && (!last || role.End > last->End)) last = &role;
  const profile::Experience* const current = onlyCurrentRole(asked.candidate.profile);
  return last && current && typesText(asked.control) && !sameCompany(last->Company, current->Company) ? last->*part
                                                                                                      : "";
}

// "Do you have a bachelor's degree in Accounting?" The same for the field of an education that is finished.
std::string degreeIn(const Asked& asked) {
  const profile::Education* const entry = asked.candidate.highestEducation;
  const std::string normal = Normalize(asked.question), field = entry ? Normalize(entry->Field) : "";
  if (field.empty() || !HasPhrase(normal, field)) return "";
  std::set<int> wanted = profile::EducationRanks(asked.question);
  static const Phrases graduate{"formado", "formada", "graduado", "graduada", "graduated", "degree"};
  if (wanted.empty() && graduate.in(normal)) wanted = {30};
  if (wanted.empty()) return "";
  const std::set<int> has = profile::EducationRanks(entry->Degree);
  const std::string rest = text::replaceAll(fmt::format(" {} ", normal), fmt::format(" {} ", field), "  ");
  const Reading reading = read(IntentEducationLevel, rest, "", asked.tongue);
  static const Phrases still{"currently", "atualmente", "actualmente", "are you", "will you"};
  if (has.empty() || *has.rbegin() < *wanted.begin() || !reading.whole || reading.reversed || still.in(normal))
    return "";
  return asked.control.Options.empty() ? "" : yesOrNo(asked, IntentEducationLevel, true);
}

std::string tell(std::string_view fact, const Asked& asked) {
  if (fact == FactState) return state(asked);
  if (fact == FactPhoneType) return phoneType(asked);
  if (fact == FactEmployed) return employed(asked);
  if (fact == FactNationality) return nationality(asked);
  if (fact == FactCitizen) return citizen(asked);
  if (fact == FactSchool) return education(asked, &profile::Education::School);
  if (fact == FactFieldOfStudy) return fieldOfStudy(asked);
  if (fact == FactGraduationYear) return graduationYear(asked);
  if (fact == FactPayFits) return payFits(asked);
  if (fact == FactWorkMode) return workMode(asked);
  if (fact == FactTenure) return tenure(asked);
  if (fact == FactLanguages) return languages(asked);
  if (fact == FactEmploymentStatus) return employmentStatus(asked);
  if (fact == FactTools) return tools(asked);
  if (fact == FactPreviousCompany) return previous(asked, &profile::Experience::Company);
  if (fact == FactPreviousTitle) return previous(asked, &profile::Experience::Title);
  return "";
}

}  // namespace

std::string factFor(const Asked& asked) {
  if (!asked.control.Options.empty() && !asked.control.Multiple) {
    if (std::string known = degreeIn(asked); !known.empty()) return known;
    for (const auto& [subject, names] :
         {std::pair(FactSkill, &asked.candidate.skills), std::pair(FactCertificate, &asked.candidate.certificates)})
      if (std::string known = listed(asked, subject, *names); !known.empty()) return known;
  }
  for (const std::string_view fact : factsNamed(Normalize(asked.question))) {
    if (fact == FactSkill) continue;
    const Reading reading = read(fact, asked.question, asked.company, asked.tongue);
    if (!reading.whole || reading.reversed || reading.details) continue;
    if (std::string known = tell(fact, asked); !known.empty()) return known;
  }
  return "";
}

}  // namespace quillon::answers
