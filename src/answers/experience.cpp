#include <algorithm>

#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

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

}  // namespace

Value yearsOfExperience(const Known& known, std::string_view question) {
  // "Quantos anos você tem?" asks for the age.
  static const Phrases work{"experience", "experiencia", "professional", "profissional", "profesional",
                            "work",       "worked",      "working",      "trabalho",     "trabajo",
                            "trabalha",   "trabajando",  "laboral",      "career",       "yoe"};
  if (!work.in(Normalize(question))) return {};
  if (const uint32_t trade = tradesIn(Normalize(question)); trade && !alwaysWorkedAs(known.profile(), trade)) return {};
  static const Phrases trade{"relevant", "related", "role",      "field",  "similar", "area",     "cargo",
                             "vaga",     "funcao",  "relevante", "puesto", "job",     "position", "sector"};
  if (trade.in(Normalize(question)) && !sameTrade(known.profile(), known.job.Title)) return {};
  return known.general(IntentYearsExperience);
}

Value workedHere(const Known& known, std::string_view question) {
  const std::string_view company = text::trim(known.job.Company);
  if (company.empty() || !aboutCompany(question, company, false)) return {};
  if (Value value = known.underScope(ValueSpecOf(IntentPreviouslyWorkedHere).Key, companyCore(company))) return value;
  // A name in common may be a coincidence or a part of the group: the candidate knows what to say.
  for (const profile::Experience& role : known.profile().Experience)
    if (sameCompany(role.Company, company) || sharesName(role.Company, fmt::format("{} {}", question, company)))
      return {};
  return answer("No", fromProfile);
}

Value languageLevel(const Known& known, std::string_view question) {
  const std::string_view language = onlyLanguage(question);
  if (language.empty()) return {};
  const auto isLevel = [](const Value& value) { return !profile::LanguageRanks(value.Text).empty(); };
  if (Value value = known.underScope(ValueSpecOf(IntentLanguageLevel).Key, language); isLevel(value)) return value;
  const profile::Language* const spoken = known.profile().FindLanguage(language);
  if (!spoken && listsAllLanguages(known.profile(), known.candidate.homeCountry, language))
    return answer(noLanguageLevel, fromProfile);
  Value value = spoken ? answer(spoken->Level, fromProfile) : Value();
  return isLevel(value) ? value : Value();
}

}  // namespace quillon::answers
