#include <algorithm>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

// "Carla Jimenez" of "Carla Jimenez, CPA": what somebody has passed is no part of the name.
std::string_view withoutTitles(std::string_view name) {
  const auto [before, after, found] = text::cut(name, ",");
  const auto isTitle = [](std::string_view word) {
    return word.size() < 8 && std::ranges::count_if(word, [](char c) { return c >= 'A' && c <= 'Z'; }) > 1;
  };
  return found && std::ranges::all_of(text::fields(after), isTitle) ? text::trim(before) : name;
}

// "Marcos Vinícius Prado" has two given names when he writes himself marcos.prado.
NameParts namesOf(const profile::Basics& basics) {
  NameParts names = SplitName(withoutTitles(basics.Name));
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

std::string ofProfile(const Known& known, std::string_view intent) {
  const profile::Basics& basics = known.profile().Basics;
  if (intent == IntentFirstName) return namesOf(basics).First;
  if (intent == IntentLastName) return namesOf(basics).Rest;
  if (intent == IntentFullName) return std::string(withoutTitles(basics.Name));
  if (intent == IntentEmail) return basics.Email;
  if (intent == IntentPhone) return basics.Phone;
  if (intent == IntentLocation) return basics.Location;
  if (intent == IntentCity) return CityOf(basics.Location);
  if (intent == IntentCountry) {
    const std::string name = countryTitle(known.candidate.homeCountry);
    return name.empty() ? CountryPartOf(basics.Location) : name;
  }
  if (intent == IntentCoverLetterText) return std::string(known.coverLetterText);
  if (intent == IntentCurrentCompany || intent == IntentCurrentTitle) {
    const auto& roles = known.profile().Experience;
    if (roles.empty()) return "";
    const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
    const profile::Experience& role = current == roles.end() ? roles.front() : *current;
    return intent == IntentCurrentCompany ? role.Company : role.Title;
  }
  return "";
}

}  // namespace

Value answer(std::string_view text, std::string_view source) {
  text = text::trim(text);
  return text.empty() ? Value() : Value{std::string(text), std::string(source)};
}
Value answer(const std::string* saved) { return saved ? answer(*saved, fromBank) : Value(); }

Polarity polarityOf(const Value& value) { return PolarityOf(Normalize(value.Text)); }

Value Known::saved(std::string_view key) const {
  if (Value value = answer(candidate.under(key))) return value;
  return answer(candidate.suggested(key), fromProfile);
}

Value Known::underScope(std::string_view key, std::string_view scope) const {
  return answer(candidate.under(profile::ScopedKey(key, scope)));
}

Value Known::general(std::string_view intent) const {
  const auto& [key, fixed, noLLM] = ValueSpecOf(intent);
  if (Value value = answer(candidate.under(key))) return value;
  if (Value value = answer(ofProfile(*this, intent), fromProfile)) return value;
  if (Value value = answer(candidate.suggested(key), fromProfile)) return value;
  return answer(candidate.byDefault(key), fixed ? fromDefaults : fromProfile);
}

std::string Known::countryFor(std::string_view question) const {
  std::string named = labelCountry(question, candidate.homeCountry);
  return named.empty() ? std::string(country) : named;
}

std::string Known::currencyFor(std::string_view question) const {
  const std::string_view named = CurrencyIn(question);
  return std::string(named.empty() ? currency : named);
}

}  // namespace quillon::answers
