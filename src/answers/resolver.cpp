#include "answers/resolver.h"

#include <algorithm>
#include <bit>

#include "answers/amounts.h"
#include "answers/candidate_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "profile/answer_keys.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

constexpr std::string_view fromBank = "answer_bank", fromProfile = "profile", fromDefaults = "default";

Value answer(std::string_view text, std::string_view source) {
  text = text::trim(text);
  return text.empty() ? Value() : Value{std::string(text), std::string(source)};
}
Value answer(const std::string* saved) { return saved ? answer(*saved, fromBank) : Value(); }

Polarity polarityOf(const Value& value) { return PolarityOf(Normalize(value.Text)); }

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value) {
  const Polarity polarity = polarityOf(value);
  if (polarity == Polarity::No)
    value.Text = "Yes";
  else if (polarity == Polarity::Yes || text::contains(value.Text, "%"))
    value.Text = "No";
  else if (polarity == Polarity::None)
    return {};
  return value;
}

bool typesText(const Control& control) { return control.Kind == "text" || control.Kind == "textarea"; }

// All that the form says of a control: its label, the statement of a lone box, the help text, and a heading that names
// other people: "Emergency contact".
std::string wholeQuestion(std::string_view label, const Control& control) {
  std::string question(label);
  if (control.LoneCheckbox() && Normalize(control.Options[0].Label) != Normalize(label))
    question += ". " + control.Options[0].Label;
  if (const std::string beside = SaidBeside(control); !beside.empty()) question += ". " + beside;
  return question;
}

// What is written about a control, the most telling text first.
struct Written {
  const std::string name, together;
  std::vector<std::string_view> texts;
  Written(const Control& control, std::string_view label)
      : name(Humanize(control.Name)),
        together(control.LoneCheckbox() ? fmt::format("{} {}", label, control.Options[0].Label) : ""),
        texts{label, control.Placeholder, name, AutocompleteLabel(control.Autocomplete)} {
    if (control.LoneCheckbox()) texts.insert(texts.end(), {control.Options[0].Label, together});
  }
  Written(const Written&) = delete;
};

// Whether every position of the candidate is one in this trade.
bool alwaysWorkedAs(const profile::Profile& profile, uint32_t trade) {
  return trade && !profile.Experience.empty() && std::ranges::all_of(profile.Experience, [&](const auto& role) {
           return (tradesIn(Normalize(role.Title)) & trade) == trade;
         });
}

// "In this field": the years of all positions are an answer only for somebody who always did the same.
bool sameTrade(const profile::Profile& profile, std::string_view title) {
  static const WordIndex ranks({"senior",       "junior",  "staff",    "lead",       "head",         "chief",
                                "principal",    "manager", "director", "specialist", "assistant",    "analyst",
                                "engineer",     "gerente", "analista", "assistente", "especialista", "coordenador",
                                "coordenadora", "jefe",    "jefa",     "tecnico",    "tecnica"});
  const Words wanted = questionWords(Normalize(title));
  const auto shares = [&](const profile::Experience& role) {
    const Words words = questionWords(Normalize(role.Title));
    return std::ranges::any_of(words, [&](const std::string& word) {
      return word.size() > 4 && ranks.find(word) < 0 && std::ranges::any_of(wanted, [&](const std::string& other) {
               return std::string_view(other).substr(0, 6) == std::string_view(word).substr(0, 6);  // "enfermeiro"
             });
    });
  };
  return wanted.empty() || std::ranges::all_of(profile.Experience, shares) ||
         alwaysWorkedAs(profile, tradesIn(Normalize(title)));
}

// "Marcos Vinícius Prado" has two given names when he writes himself marcos.prado.
NameParts namesOf(const profile::Basics& basics) {
  NameParts names = SplitName(basics.Name);
  const NameParts more = SplitName(names.Rest);
  static const WordIndex second(
      {"maria",    "jose",     "joao",      "ana",      "luiz",      "luis",      "carlos",   "eduardo", "paulo",
       "pedro",    "antonio",  "vinicius",  "henrique", "augusto",   "felipe",    "fernanda", "clara",   "beatriz",
       "cristina", "carolina", "paula",     "helena",   "isabel",    "gabriel",   "rafael",   "lucas",   "guilherme",
       "gustavo",  "alberto",  "roberto",   "fernando", "francisco", "javier",    "miguel",   "angel",   "manuel",
       "pablo",    "andres",   "alejandro", "ignacio",  "juan",      "enrique",   "teresa",   "carmen",  "luisa",
       "luiza",    "eugenia",  "victoria",  "vitoria",  "sofia",     "aparecida", "lucia",    "alice",   "cesar",
       "marcelo",  "ricardo",  "rodrigo",   "leonardo", "tiago",     "thiago",    "marie",    "anne",    "ann"});
  if (more.Rest.empty() || second.find(Normalize(more.First)) < 0) return names;
  std::vector<std::string> written{std::string(text::cut(basics.Email, "@").before)};
  for (const profile::Link& link : basics.Links) written.push_back(link.URL);
  const std::string surname = Normalize(SplitName(more.Rest).First);
  const bool shown = std::ranges::any_of(written, [&](std::string_view text) {
    const std::string handle = text::replaceAll(Normalize(text), " ", "");
    return surname.size() > 2 && text::contains(handle, Normalize(names.First) + surname);
  });
  return shown ? NameParts{fmt::format("{} {}", names.First, more.First), more.Rest} : names;
}

// "Yes; No; I already live in the area": then neither a yes nor a no is the answer of who lives there.
bool livesHere(const Control& control, std::string_view home, std::string_view job) {
  static const Phrases already{"already", "local", "i live", "ja moro", "ja resido", "ya vivo", "ya resido"};
  return judge::LivesIn(home, job).value_or(false) && std::ranges::any_of(control.Options, [](const Option& option) {
           return already.in(Normalize(option.Label)) != 0;
         });
}

// Who names his mother tongue has listed the others too. That of his country he may take for granted.
bool listsAllLanguages(const profile::Profile& profile, std::string_view home, std::string_view language) {
  static const std::pair<std::string_view, std::string_view> spoken[]{
      {"english", "us gb ie ca au nz in za sg"},
      {"portuguese", "br pt ao mz"},
      {"french", "fr be ch ca lu"},
      {"german", "de at ch lu"},
      {"italian", "it ch"},
      {"dutch", "nl be"},
      {"spanish", "es mx ar cl co pe uy py bo ec ve cr pa gt hn sv ni do us"}};
  for (const auto& [name, countries] : spoken)
    if (name == language && (home.empty() || text::contains(countries, home))) return false;
  return std::ranges::any_of(
      profile.Languages, [](const profile::Language& one) { return profile::LanguageRanks(one.Level).contains(5); });
}

// A phone from another country isn't dialled like one from home. Who has one there picks its code himself.
bool dialsLikeHome(std::string_view phone, std::string_view home) {
  static constexpr std::pair<std::string_view, std::string_view> codes[]{
      {"us", "1"},  {"ca", "1"},  {"br", "55"}, {"es", "34"}, {"pt", "351"}, {"gb", "44"},  {"ie", "353"},
      {"fr", "33"}, {"de", "49"}, {"it", "39"}, {"nl", "31"}, {"be", "32"},  {"ch", "41"},  {"at", "43"},
      {"mx", "52"}, {"ar", "54"}, {"cl", "56"}, {"co", "57"}, {"pe", "51"},  {"uy", "598"}, {"in", "91"},
      {"au", "61"}, {"pl", "48"}, {"se", "46"}, {"no", "47"}, {"dk", "45"},  {"fi", "358"}, {"ro", "40"}};
  const PhoneNumber number = ReadPhone(phone);
  const auto code = std::ranges::find(codes, home, &std::pair<std::string_view, std::string_view>::first);
  return number.International && code != std::end(codes) && number.Digits.starts_with(code->second);
}

// What a location text says without its country: "Recife, PE".
std::string withoutCountry(std::string_view location) {
  const std::string last = CountryPartOf(location);
  if (last.empty() || judge::CountryNamed(last).empty()) return std::string(location);
  return std::string(text::trimRightOf(text::trim(location.substr(0, location.rfind(last))), ", -–—"));
}

// What the places of a question, or without any the job's, are to somebody who works in some places.
enum class Where { Unsaid, Inside, Outside, Unknown };
Where whereIs(std::string_view text, const std::vector<std::string>& places) {
  const std::string spelled = withoutCodes(text);
  const judge::Within found = judge::PlacesWithin(spelled, places);
  if (!found.Found) return Where::Unsaid;
  if (!found.Inside) return Where::Outside;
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

}  // namespace

struct Resolver::Salary {
  Value value;
  bool fits = false;  // the amount is in the currency that the question is about, and for its period
};

Resolver::Resolver(const Applicant& applicant)
    : Resolver(Prepare(applicant.Profile), applicant.Job, applicant.CoverLetterText) {}

Resolver::Resolver(std::shared_ptr<const Candidate> candidate, jobs::Job job, std::string coverLetterText)
    : candidate_(std::move(candidate)),
      job_(std::move(job)),
      coverLetterText_(std::move(coverLetterText)),
      country_(JobCountry(job_)),
      currency_(JobCurrency(job_)) {}

const profile::Profile& Resolver::Profile() const { return candidate_->profile; }

// ---- by intent ----------------------------------------------------------------------------------------------------

Value Resolver::ValueOf(std::string_view intent, std::string_view label) const {
  if (intent == IntentSalary) return salary(label).value;
  if (intent == IntentHybridOK || intent == IntentOnsiteOK || intent == IntentRemoteOK) return workMode(intent, label);
  if (intent == IntentSponsorship || intent == IntentWorkAuthorization) return byCountry(intent, label);
  if (intent == IntentAuthorizedWithoutSponsorship) return withoutSponsorship(label);
  if (intent == IntentLanguageLevel) return language(label);
  if (intent == IntentPreviouslyWorkedHere) return workedHere(label);
  if (intent == IntentRelatedToEmployee && !aboutCompany(label, job_.Company, true)) return {};
  if (intent == IntentYearsExperience) return years(label);
  if (intent == IntentTravel) return travel(label);
  if (intent == IntentRelocation) return relocation(label);
  if ((intent == IntentLocation || intent == IntentCity || intent == IntentCountry) &&
      whereIs(label, {}) != Where::Unsaid)
    return livesThere(label);
  static const Phrases codes{"code", "codigo"};
  if (intent == IntentCountry && codes.in(Normalize(label)) &&
      !dialsLikeHome(Profile().Basics.Phone, candidate_->homeCountry))
    return {};
  // What is the surname in Portugal is a nickname in Brazil.
  if (intent == IntentLastName && country_ == "br" && Normalize(label) == "apelido") return {};
  return general(intent);
}

Value Resolver::general(std::string_view intent) const {
  const auto& [key, fixed, noLLM] = ValueSpecOf(intent);
  if (Value value = answer(candidate_->under(key))) return value;
  if (Value value = answer(ofProfile(intent), fromProfile)) return value;
  if (Value value = answer(candidate_->suggested(key), fromProfile)) return value;
  return answer(candidate_->byDefault(key), fixed ? fromDefaults : fromProfile);
}

std::string Resolver::ofProfile(std::string_view intent) const {
  const profile::Basics& basics = Profile().Basics;
  if (intent == IntentFirstName) return namesOf(basics).First;
  if (intent == IntentLastName) return namesOf(basics).Rest;
  if (intent == IntentFullName) return basics.Name;
  if (intent == IntentEmail) return basics.Email;
  if (intent == IntentPhone) return basics.Phone;
  if (intent == IntentLocation) return basics.Location;
  if (intent == IntentCity) return CityOf(basics.Location);
  if (intent == IntentCountry) {
    const std::string name = countryTitle(candidate_->homeCountry);
    return name.empty() ? CountryPartOf(basics.Location) : name;
  }
  if (intent == IntentCoverLetterText) return coverLetterText_;
  if (intent == IntentCurrentCompany || intent == IntentCurrentTitle) {
    const auto& roles = Profile().Experience;
    if (roles.empty()) return "";
    const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
    const profile::Experience& role = current == roles.end() ? roles.front() : *current;
    return intent == IntentCurrentCompany ? role.Company : role.Title;
  }
  return "";
}

Value Resolver::saved(std::string_view key) const {
  if (Value value = answer(candidate_->under(key))) return value;
  return answer(candidate_->suggested(key), fromProfile);
}

Value Resolver::underScope(std::string_view key, std::string_view scope) const {
  return answer(candidate_->under(profile::ScopedKey(key, scope)));
}

namespace {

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
Presence presenceIn(std::string_view label) {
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
  const std::string normal = Normalize(label);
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

}  // namespace

Value Resolver::workMode(std::string_view intent, std::string_view label) const {
  if (intent == IntentRemoteOK) return saved(ValueSpecOf(intent).Key);
  const Presence presence = presenceIn(label);
  const Value hybrid = saved(ValueSpecOf(IntentHybridOK).Key), onsite = saved(ValueSpecOf(IntentOnsiteOK).Key);
  Value value = onsite;
  if (presence == Presence::Some) {
    value = hybrid ? hybrid : polarityOf(onsite) == Polarity::Yes ? onsite : Value();
  } else if (presence == Presence::Most && polarityOf(onsite) != Polarity::Yes) {
    if (polarityOf(hybrid) != Polarity::No) return {};  // some call this hybrid, some don't
  } else if (presence == Presence::Unsaid) {
    // "From our office" may mean some days of the week or all.
    static const Phrases always{"on site", "onsite", "in person", "presencial", "presencialmente", "presenciais"};
    if (!always.in(Normalize(label)) && hybrid && polarityOf(hybrid) != polarityOf(onsite)) return {};
  }
  if (polarityOf(value) != Polarity::Yes) return value;

  // A yes to the office holds for the places where he would work: where he lives, looks for work, or would move to.
  const Where named = whereIs(label, candidate_->places), job = whereIsJob(job_.Location, candidate_->places);
  if (named == Where::Inside || (named == Where::Unsaid && (job == Where::Inside || job == Where::Unsaid)))
    return value;
  const Value moves = saved(ValueSpecOf(IntentRelocation).Key);
  if (polarityOf(moves) == Polarity::No && named == Where::Outside) return moves;
  const bool there = named == Where::Unsaid || whereIs(label, {job_.Location}) == Where::Inside;
  return polarityOf(moves) == Polarity::Yes && there ? value : Value();
}

Value Resolver::relocation(std::string_view label) const {
  Value value = saved(ValueSpecOf(IntentRelocation).Key);
  const Where home = whereIs(label, {Profile().Basics.Location}), named = whereIs(label, candidate_->places);
  if (home == Where::Inside) {
    // "Do you live in Austin, or would you move there?"
    static const Phrases either{"or", "ou", "o"},
        lives{"live", "living", "reside", "based", "located", "mora", "vives"};
    const std::string normal = Normalize(label);
    return either.in(normal) && lives.in(normal) ? answer("Yes", fromProfile) : Value();  // he lives there
  }
  if (polarityOf(value) != Polarity::Yes || named == Where::Inside || named == Where::Unsaid) return value;
  return whereIs(label, {job_.Location}) == Where::Inside ? value : Value();
}

// "Are you based in the EU?"
Value Resolver::livesThere(std::string_view question) const {
  static const Phrases open{"where",      "which",    "what",  "onde", "qual",
                            "que cidade", "que pais", "donde", "cual", "que ciudad"};
  if (open.in(Normalize(question))) return {};
  // "Austin, MN" isn't the one in Texas.
  static const Pattern state(R"(,\s*([A-Z]{2})\b)");
  const auto asked = state.find(question), own = state.find(Profile().Basics.Location);
  if (asked && own && (*asked)[1] != (*own)[1] && !judge::UnitedStatesStateName((*asked)[1]).empty()) return {};
  const auto there = judge::LivesIn(Profile().Basics.Location, withoutCodes(question));
  // Who doesn't live in a town may still live near it; who lives in another country doesn't.
  static const Phrases near{"near",         "nearby",  "area",          "metro",      "metropolitan",
                            "greater",      "regiao",  "metropolitana", "grande",     "perto",
                            "proximidades", "proximo", "cerca",         "alrededores"};
  if (there && !*there && near.in(Normalize(question))) {
    const std::string country = judge::TextCountry(withoutCodes(question));
    if (country.empty() || country == candidate_->homeCountry) return {};
  }
  return there ? answer(*there ? "Yes" : "No", fromProfile) : Value();
}

Value Resolver::travel(std::string_view label) const {
  Value value = saved(ValueSpecOf(IntentTravel).Key);
  if (const auto fits = travelFits(value.Text, label)) value.Text = *fits;
  return value;
}

Value Resolver::years(std::string_view label) const {
  // "Quantos anos você tem?" asks for the age.
  static const Phrases work{"experience", "experiencia", "professional", "profissional", "profesional",
                            "work",       "worked",      "working",      "trabalho",     "trabajo",
                            "trabalha",   "trabajando",  "laboral",      "career",       "yoe"};
  if (!work.in(Normalize(label))) return {};
  if (const uint32_t trade = tradesIn(Normalize(label)); trade && !alwaysWorkedAs(Profile(), trade)) return {};
  static const Phrases trade{"relevant", "related", "role",      "field",  "similar", "area",     "cargo",
                             "vaga",     "funcao",  "relevante", "puesto", "job",     "position", "sector"};
  if (trade.in(Normalize(label)) && !sameTrade(Profile(), job_.Title)) return {};
  return general(IntentYearsExperience);
}

std::string Resolver::countryFor(std::string_view label) const {
  std::string named = labelCountry(label, candidate_->homeCountry);
  return named.empty() ? country_ : named;
}

Value Resolver::byCountry(std::string_view intent, std::string_view label) const {
  const std::string country = countryFor(label);
  if (country.empty()) return forJob(intent);
  if (labelCountry(label, candidate_->homeCountry).empty() && whereIs(label, {}) != Where::Unsaid)
    return {};  // "the EU"
  const std::string_view key = ValueSpecOf(intent).Key;
  if (Value value = underScope(key, country)) return value;
  // What the profile says of this holds where the candidate lives, and for a citizen of the European Union in all of
  // it.
  if (country == candidate_->homeCountry) return answer(candidate_->byDefault(key), fromProfile);
  static const Phrases european{"eu citizen",        "eu citizenship",    "eu passport",       "european union citizen",
                                "european citizen",  "cidadao europeu",   "cidada europeia",   "cidadao da ue",
                                "cidada da ue",      "ciudadano europeo", "ciudadana europea", "ciudadano de la ue",
                                "ciudadana de la ue"};
  if (!european.in(Normalize(Profile().Preferences.WorkAuthorization)) ||
      !judge::RegionHas("eu", judge::CountryName(country)))
    return {};
  return answer(intent == IntentWorkAuthorization ? "Yes" : "No", fromProfile);
}

Value Resolver::forJob(std::string_view intent) const {
  const std::string_view id = text::trim(job_.ID);
  return id.empty() ? Value() : answer(candidate_->under(jobScopedKey(intent, id)));
}

Value Resolver::withoutSponsorship(std::string_view label) const {
  if (countryFor(label).empty())
    if (Value value = forJob(IntentAuthorizedWithoutSponsorship)) return value;
  const Value authorized = byCountry(IntentWorkAuthorization, label), sponsored = byCountry(IntentSponsorship, label);
  if (polarityOf(sponsored) == Polarity::Yes) return answer("No", sponsored.Source);
  if (polarityOf(authorized) == Polarity::Yes && polarityOf(sponsored) == Polarity::No)
    return answer("Yes", authorized.Source);
  return {};
}

std::string Resolver::currencyFor(std::string_view label) const {
  const std::string_view named = CurrencyIn(label);
  return named.empty() ? currency_ : std::string(named);
}

Resolver::Salary Resolver::salary(std::string_view question) const {
  // "Salary" alone may be the one he has.
  static const Phrases wish{"expectation",  "expectations", "expected",   "expect",       "desired",     "requirement",
                            "requirements", "target",       "would like", "looking for",  "minimum",     "range",
                            "to earn",      "ideal",        "accept",     "ganhar",       "receber",     "ganar",
                            "cobrar",       "esperas",      "aspiras",    "buscas",       "aceitaria",   "expecting",
                            "consider",     "targeting",    "you need",   "gustaria",     "pretensao",   "pretensoes",
                            "pretendido",   "pretendida",   "desejado",   "desejada",     "expectativa", "expectativas",
                            "esperada",     "faixa",        "pretension", "pretensiones", "deseado",     "deseada",
                            "esperado",     "aspiracion"};
  if (!wish.in(Normalize(question))) return {};
  const std::string currency = currencyFor(question);
  const std::string_view key = ValueSpecOf(IntentSalary).Key;
  const std::string own = text::upper(text::trim(Profile().Preferences.SalaryCurrency));
  const PayPeriod period = payPeriod(question, currency);
  const auto inCurrency = [&](const Value& value) {
    return Salary{answer(withCurrency(value.Text, currency), fromBank), true};
  };
  if (!period.unit.empty()) {
    if (const Value value = answer(candidate_->under(payKey(currency, period.unit)))) return inCurrency(value);
    if (period.stated) return {};
    if (const Value value = underScope(key, currency)) return inCurrency(value);  // saved for such a question
    // The wish for a year is no answer to another period, but says what it is where it can.
    Value value = answer(candidate_->byDefault(key), fromProfile);
    if (value) value.Text = yearlyPay(Profile().Preferences.SalaryMin, own, answers::tongueOf(question, country_));
    return {std::move(value), false};
  }
  if (!currency.empty()) {
    if (const Value value = answer(candidate_->under(payKey(currency, "year")))) return inCurrency(value);
    // Where one is paid by the month, an answer that names no period is none for a year.
    if (const Value value = underScope(key, currency); value && !(period.stated && paidMonthly(currency)))
      return inCurrency(value);
  }
  const bool forYear = period.stated || !paidMonthly(currency);  // a bare number would be taken for a month's
  return {answer(candidate_->byDefault(key), fromProfile), forYear && (currency.empty() || currency == own)};
}

Value Resolver::language(std::string_view label) const {
  const std::string_view language = onlyLanguage(label);
  if (language.empty()) return {};
  const auto isLevel = [](const Value& value) { return !profile::LanguageRanks(value.Text).empty(); };
  if (Value value = underScope(ValueSpecOf(IntentLanguageLevel).Key, language); isLevel(value)) return value;
  const profile::Language* const known = Profile().FindLanguage(language);
  if (!known && listsAllLanguages(Profile(), candidate_->homeCountry, language))
    return answer(noLanguageLevel, fromProfile);
  Value value = known ? answer(known->Level, fromProfile) : Value();
  return isLevel(value) ? value : Value();
}

Value Resolver::workedHere(std::string_view label) const {
  const std::string_view company = text::trim(job_.Company);
  if (company.empty() || !aboutCompany(label, company, false)) return {};
  if (Value value = underScope(ValueSpecOf(IntentPreviouslyWorkedHere).Key, companyCore(company))) return value;
  // A name in common may be a coincidence or a part of the group: the candidate knows what to say.
  for (const profile::Experience& role : Profile().Experience)
    if (sameCompany(role.Company, company) || sharesName(role.Company, fmt::format("{} {}", label, company))) return {};
  return answer("No", fromProfile);
}

// ---- for a control ------------------------------------------------------------------------------------------------

Reading Resolver::readingOf(std::string_view intent, std::string_view label, const Control& control) const {
  const std::string question = wholeQuestion(label, control);
  const Reading reading = read(intent, question, job_.Company, answers::tongueOf(question, country_));
  if (reading.whole) return reading;
  // What the rules don't find in these words was told by the site's own description, or by the service.
  const auto guesses = Guesses(control.Kind, Written(control, label).texts);
  if (std::ranges::find(guesses, intent) != guesses.end()) return reading;
  return {.whole = !intent.empty(), .reversed = denies(Normalize(question))};
}

namespace {

// "How many weeks' notice?" for 14 days is 2.
Value inUnitOf(std::string_view question, const std::optional<int>& days, Value value) {
  static const Phrases units{{1, {"day", "days", "dia", "dias"}},
                             {7, {"week", "weeks", "semana", "semanas"}},
                             {30, {"month", "months", "mes", "meses"}}};
  const uint32_t unit = units.in(Normalize(question));
  if (!days || (unit != 1 && unit != 7 && unit != 30) || *days % int(unit)) return {};
  value.Text = std::to_string(*days / int(unit));
  return value;
}

}  // namespace

// As one writes it in this form.
Value Resolver::written(std::string_view intent, std::string_view question, Value value, const Control& control) const {
  const Tongue tongue = answers::tongueOf(question, country_);
  if (intent == IntentNoticePeriod) {
    static const Pattern shape(R"((?i)^\W*(?:dd|mm|tt|jj)\s*[/.-]\s*(?:dd|mm)\s*[/.-]\s*(?:yy|aa))");
    const auto days = noticeDays(value.Text);
    if (control.Type == "date" || shape.matches(control.Placeholder)) return value;  // see DayAfterNotice
    static const Phrases counted{"in days",  "in weeks", "in months",  "em dias", "em semanas",
                                 "em meses", "en dias",  "en semanas", "en meses"};
    if (control.Type == "number" || (days && counted.in(Normalize(question))))
      return inUnitOf(question, days, std::move(value));
  }
  constexpr uint32_t city = 1, state = 2, country = 4;
  if (intent == IntentPhone) {
    static const Phrases national{"without country code",
                                  "without the country code",
                                  "excluding country code",
                                  "excluding the country code",
                                  "sem codigo do pais",
                                  "sem o codigo do pais",
                                  "sem ddi",
                                  "sem o ddi",
                                  "sin prefijo",
                                  "sin el prefijo",
                                  "sin codigo de pais"};
    if (!national.in(Normalize(question))) return value;
    const PhoneNumber phone = ReadPhone(value.Text);
    if (phone.International && phone.National == phone.Digits) return {};  // nobody knows where its code ends
    if (phone.International) value.Text = text::trim(text::cut(text::trim(value.Text), " ").after);
    return value;
  }
  if (intent == IntentCountry) {
    static const Phrases codes{"code", "codigo"};
    if (codes.in(Normalize(question)) && typesText(control)) {
      const PhoneNumber phone = ReadPhone(Profile().Basics.Phone);
      if (!phone.International || phone.National == phone.Digits) return {};
      value.Text = "+" + phone.Digits.substr(0, phone.Digits.size() - phone.National.size());
      return value;
    }
    if (const std::string code = judge::CountryOf(value.Text); !code.empty()) value.Text = countryIn(code, tongue);
  } else if (intent == IntentLocation || intent == IntentCity) {
    static const Phrases parts{{city, {"city", "town", "cidade", "municipio", "ciudad", "localidad"}},
                               {state, {"state", "province", "uf", "estado", "provincia"}},
                               {country, {"country", "pais"}}};
    const std::string& home = Profile().Basics.Location;
    const uint32_t asked = parts.in(Normalize(question));
    if (asked == city)
      value.Text = CityOf(home);
    else if (asked == (city | state))
      value.Text = withoutCountry(home);
    else if (const std::string name = countryIn(candidate_->homeCountry, tongue);
             intent == IntentLocation && tongue != Tongue::English && withoutCountry(home) != home && !name.empty())
      value.Text = fmt::format("{}, {}", withoutCountry(home), name);
  } else if (intent == IntentYearsExperience && control.Type != "number" && text::integer(value.Text) &&
             !(unitOf(Normalize(question)) & 8)) {
    value.Text += tongue == Tongue::Portuguese ? " anos" : tongue == Tongue::Spanish ? " años" : " years";
  } else if (intent != IntentSalary) {
    value.Text = inTongue(value.Text, tongue);
  }
  return value;
}

Value Resolver::Want(std::string_view intent, std::string_view label, const Control& control) const {
  if (intent == IntentIgnore) return {};
  const std::string normal = Normalize(label);

  // The answer to this very question. Where another country or company may hide behind the same words, only one that
  // was given for this one.
  const bool permission = aboutPermission(intent);
  const bool elsewhere = permission || (intent == IntentPreviouslyWorkedHere && !text::isBlank(job_.Company));
  const std::string question = wholeQuestion(label, control), scope = wordingScope(intent, question);
  if (!normal.empty() && candidate_->hasScoped() && !text::isBlank(job_.ID))
    if (Value value = answer(candidate_->forLabel(label, text::trim(job_.ID)))) return value;
  // After the user's own letter for this job the tailored one. What he once wrote for want of a letter comes last.
  if (intent == IntentCoverLetterText)
    if (Value value = general(intent)) return value;
  if (!normal.empty() && scope.empty() && candidate_->hasScoped())
    if (Value value = answer(candidate_->forLabel(label, companyCore(job_.Company)))) return value;
  if (!normal.empty() && (!permission || !scope.empty()))
    if (Value value = answer(candidate_->forLabel(label, scope))) return value;
  if (!elsewhere)
    if (Value value = answer(candidate_->forQuestion(normal))) return value;

  const bool text = typesText(control);
  if (const Reading reading = readingOf(intent, label, control); reading.whole) {
    if (intent == IntentSalary) {
      Salary known = salary(question);
      const bool number = !text || control.Type == "number" || NumericOnly(question);
      if (known.value && !known.fits && number) return {};
      if (known.value) return std::move(known.value);
    } else if (Value value = ValueOf(intent, question)) {
      // "I do not need a visa": what is known about the visa is turned round.
      if (reading.reversed) value = turned(std::move(value));
      if (intent == IntentRelocation && livesHere(control, Profile().Basics.Location, job_.Location)) return {};
      if (reading.details && text && polarityOf(value) != Polarity::No) return {};
      return text || control.Kind == "combobox" ? written(intent, question, std::move(value), control) : value;
    }
  }

  const Tongue tongue = answers::tongueOf(question, country_);
  if (Value fact = answer(factFor({question, control, *candidate_, job_.Company, currency_, tongue}), fromProfile)) {
    if (text) fact.Text = inTongue(fact.Text, tongue);
    return fact;
  }

  if (elsewhere || ValueSpecOf(intent).NoLLM || control.LoneCheckbox()) return {};
  Value alike = answer(candidate_->forWording(wordingKey(normal)));
  alike.Loose = bool(alike);
  return alike;
}

std::string Resolver::wordingScope(std::string_view intent, std::string_view label) const {
  if (intent == IntentSalary) return currencyFor(label);
  if (intent == IntentPreviouslyWorkedHere || intent == IntentRelatedToEmployee) return companyCore(job_.Company);
  if (!aboutPermission(intent)) return {};
  const std::string country = countryFor(label);
  return country.empty() ? std::string(text::trim(job_.ID)) : country;
}

bool Resolver::AsksOnlyFor(std::string_view intent, std::string_view label) const {
  return !intent.empty() && read(intent, label, job_.Company, answers::tongueOf(label, country_)).general;
}

std::string_view Resolver::JobPart(std::string_view intent) const {
  if (intent == IntentOnsiteOK || intent == IntentHybridOK || intent == IntentRelocation) return job_.Location;
  if (aboutPermission(intent)) return country_.empty() ? job_.ID : country_;
  if (intent == IntentSalary) return currency_;
  if (intent == IntentPreviouslyWorkedHere || intent == IntentRelatedToEmployee) return job_.Company;
  return candidate_->hasScoped() ? std::string_view(job_.Company) : std::string_view();
}

Scope Resolver::ScopeOf(std::string_view intent, std::string_view label) const {
  return scopeOf(intent, label,
                 {.homeCountry = candidate_->homeCountry,
                  .salaryCurrency = Profile().Preferences.SalaryCurrency,
                  .jobID = job_.ID,
                  .company = job_.Company,
                  .jobCountry = country_,
                  .jobCurrency = currency_});
}

store::FieldResult Resolver::Describe(const Control& control, std::string_view mapped) const {
  store::FieldResult field;
  field.Label = CleanLabel(control.Label);
  if (field.Label.empty()) field.Label = CleanLabel(control.Placeholder);
  field.FieldType = FieldTypeOf(control.Kind);
  field.Required = control.Required;

  const std::string question = wholeQuestion(field.Label, control);
  const Subject subject = subjectOf(control.Kind, Written(control, control.Label).texts, question, job_.Company,
                                    answers::tongueOf(question, country_));
  field.Intent = subject.intent;
  // The service may tell what the words don't. A consent is recognised by its own words or not at all: the service
  // doesn't decide what the candidate agreed to.
  if (!subject.guessed && KnownIntent(mapped) && mapped != IntentRecruitmentDataConsent) field.Intent = mapped;

  Scope scope = ScopeOf(field.Intent, ValueSpecOf(field.Intent).Key.empty() ? field.Label : question);
  field.Key = std::move(scope.Key);
  field.Country = std::move(scope.Country);
  field.Currency = std::move(scope.Currency);
  field.Company = std::move(scope.Company);
  if (control.Kind != "combobox") field.Options = OptionLabels(control.Options);
  return field;
}

}  // namespace quillon::answers
