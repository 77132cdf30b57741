#include "answers/intents.h"

#include <algorithm>

#include "answers/intent_rules_internal.h"
#include "answers/wording.h"
#include "base/text.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

Kinds kindOf(std::string_view kind) {
  if (kind == "text") return kind::text;
  if (kind == "textarea") return kind::textarea;
  if (kind == "select") return kind::select;
  if (kind == "combobox") return kind::combobox;
  if (kind == "radio") return kind::radio;
  if (kind == "buttons") return kind::buttons;
  if (kind == "checkbox") return kind::checkbox;
  if (kind == "file") return kind::file;
  return kind::other;
}

// The phrases of all rules, looked up together: three lists for each rule.
const PhraseLists& rulePhrases() {
  static const PhraseLists phrases = [] {
    std::vector<PhraseList> lists;
    for (const IntentRule& rule : intentRules()) lists.insert(lists.end(), {rule.any, rule.also, rule.unless});
    return PhraseLists(lists);
  }();
  return phrases;
}

struct Row {
  std::string_view intent;
  ValueSpec spec;
};
constexpr bool fixed = true, noLLM = true;
constexpr Row specs[]{
    {IntentLinkedIn, {"linkedin_url"}},
    {IntentGitHub, {"github_url"}},
    {IntentPortfolio, {"portfolio_url"}},
    {IntentWorkAuthorization, {"work_authorization", !fixed, noLLM}},
    {IntentSponsorship, {"needs_sponsorship", !fixed, noLLM}},
    {IntentAuthorizedWithoutSponsorship, {"", !fixed, noLLM}},
    {IntentSalary, {"desired_salary"}},
    {IntentNoticePeriod, {"notice_period"}},
    {IntentRelocation, {"willing_to_relocate"}},
    {IntentReferralSource, {"referral_source", fixed}},
    {IntentYearsExperience, {"years_of_experience"}},
    {IntentGender, {"eeo_gender", fixed, noLLM}},
    {IntentRace, {"eeo_race_ethnicity", fixed, noLLM}},
    {IntentVeteran, {"eeo_veteran_status", fixed, noLLM}},
    {IntentDisability, {"eeo_disability", fixed, noLLM}},
    {IntentRecruitmentDataConsent, {"recruitment_data_consent", !fixed, noLLM}},
    {IntentCurrentSalary, {"current_salary", fixed, noLLM}},
    {IntentTravel, {"willing_to_travel"}},
    {IntentRemoteOK, {"ok_remote"}},
    {IntentHybridOK, {"ok_hybrid"}},
    {IntentOnsiteOK, {"ok_onsite"}},
    {IntentLanguageLevel, {"language_level"}},
    {IntentEducationLevel, {"education_level"}},
    {IntentDriversLicense, {"drivers_license", !fixed, noLLM}},
    {IntentOver18, {"over_18", !fixed, noLLM}},
    {IntentPreviouslyWorkedHere, {"previously_worked_here", !fixed, noLLM}},
    {IntentRelatedToEmployee, {"related_to_employee", fixed, noLLM}},
    {IntentCPF, {"cpf", !fixed, noLLM}},
    {IntentDateOfBirth, {"date_of_birth", !fixed, noLLM}},
    {IntentPronouns, {"pronouns", !fixed, noLLM}},
    {IntentPersonalData, {"", !fixed, noLLM}},
    // The profile holds these itself.
    {IntentFirstName, {}},
    {IntentLastName, {}},
    {IntentFullName, {}},
    {IntentEmail, {"email"}},
    {IntentPhone, {"phone"}},
    {IntentLocation, {"current_location"}},
    {IntentCity, {}},
    {IntentCountry, {}},
    {IntentCurrentCompany, {}},
    {IntentCurrentTitle, {}},
    {IntentCoverLetterText, {"", !fixed, noLLM}},
};

const Row* rowOf(std::string_view intent) {
  const Row* const row = std::ranges::find(specs, intent, &Row::intent);
  return row == std::end(specs) ? nullptr : row;
}

// Calls guess(intent) for every rule that fits one of the texts, until it answers false.
template <class Guess>
void eachGuess(std::string_view kind, const std::vector<std::string_view>& texts, Guess&& guess) {
  const Kinds own = kindOf(kind);
  const auto& rules = intentRules();
  for (const std::string_view text : texts) {
    const std::string normal = Normalize(text);
    if (normal.empty()) continue;
    const PhraseLists::Found found = rulePhrases().in(normal);
    if (found.none()) continue;
    for (size_t i = 0; i < rules.size(); ++i)
      if (found[3 * i] && (rules[i].kinds & own) && (found[3 * i + 1] || rules[i].also.empty()) && !found[3 * i + 2] &&
          !guess(rules[i].intent))
        return;
  }
}

}  // namespace

std::string_view Classify(std::string_view kind, const std::vector<std::string_view>& texts) {
  std::string_view first;
  eachGuess(kind, texts, [&](std::string_view intent) {
    first = intent;
    return false;
  });
  return first;
}

std::vector<std::string_view> Guesses(std::string_view kind, const std::vector<std::string_view>& texts) {
  std::vector<std::string_view> guesses;
  eachGuess(kind, texts, [&](std::string_view intent) {
    if (std::ranges::find(guesses, intent) == guesses.end()) guesses.push_back(intent);
    return true;
  });
  return guesses;
}

bool KnownIntent(std::string_view text) {
  return rowOf(text) || text == IntentIgnore || text == IntentResume || text == IntentCoverLetterFile;
}

const ValueSpec& ValueSpecOf(std::string_view intent) {
  static constexpr ValueSpec none;
  const Row* const row = rowOf(intent);
  return row ? row->spec : none;
}

std::string KeyOf(std::string_view intent, std::string_view label) {
  if (!intent.empty() && intent != IntentPersonalData) return std::string(ValueSpecOf(intent).Key);
  return text::isBlank(label) ? std::string() : profile::QuestionKey(label);
}

std::string_view AutocompleteLabel(std::string_view autocomplete) {
  const auto tokens = text::fields(autocomplete);  // "section-a home tel": the last one names the value
  if (tokens.empty()) return {};
  static constexpr std::pair<std::string_view, std::string_view> labels[]{
      {"given-name", "first name"},
      {"family-name", "last name"},
      {"name", "full name"},
      {"email", "email"},
      {"tel", "phone"},
      {"organization", "current company"},
      {"address-level2", "city"},
      {"organization-title", "current title"},
      {"country-name", "country"},
      {"url", "website"},
  };
  for (const auto& [token, label] : labels)
    if (token == tokens.back()) return label;
  return {};
}

bool IsAttestation(std::string_view fieldType, std::string_view text) {
  if (!(kindOf(fieldType) & kind::choices)) return false;
  static const PhraseLists phrases({attestationPhrases, consentWords});
  return phrases.in(Normalize(text)).any();
}

bool OpenQuestion(std::string_view label, std::string_view fieldType) {
  const bool area = fieldType == "textarea";
  if (!area && fieldType != "text") return false;
  static const PhraseLists phrases({
      // asks for a fact
      "salary, salario, compensation, remuneracao, remuneracion, years of, how many, quantos, anos de, cuantos, "
      "date, data de, fecha, when can, when could, when would, quando pode, cuando puede, cuando puedes, visa, "
      "visto, sponsor, sponsorship, patrocinio, clearance, criminal, convicted, condenado, license, licence, "
      "licenca, licencia, citizen, citizenship, cidadao, ciudadano, nationality, nacionalidade, nacionalidad, cpf, "
      "rg, dni, passport, passaporte, pasaporte, url, link, website, phone, telefone, telefono, address, endereco, "
      "direccion, zip, cep, postal, gpa, grade, name, nome, nombre, pronoun, pronouns, reference, references, "
      "referencia, referencias, referrer, referred, email, e mail, age, idade, edad, birth, nascimento, nacimiento, "
      "notice, aviso, authorized, authorised, autorizado, autorizada, relocate, number, numero, id, rate, hourly, "
      "availability, disponibilidade, disponibilidad, gender, race, disability, veteran, deficiencia, genero",
      // asks for sentences
      "why, tell us, tell me, describe, explain, share, what interests, what excites, what motivates, motivation, "
      "motivates, motivated, project, about yourself, about you, anything else, additional information, "
      "what would you, how would you, what makes you, what do you, what are you, how do you, proud, example, "
      "challenge, por que, porque, conte, descreva, explique, compartilhe, fale sobre, motivacao, projeto, o que te, "
      "como voce, cuentanos, cuentame, explica, comparte, motivacion, proyecto, que te, como te",
  });
  const PhraseLists::Found found = phrases.in(Normalize(label));
  return !found[0] && (area || found[1]);
}

}  // namespace quillon::answers
