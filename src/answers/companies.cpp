#include "jobs/companies.h"

#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// Words that many companies are called by.
const WordIndex& commonNames() {
  static const WordIndex common({"hospital",     "hospitals",   "clinica",  "clinic",        "banco",      "bank",
                                 "grupo",        "empresa",     "escola",   "colegio",       "school",     "university",
                                 "universidade", "universidad", "servicos", "services",      "tecnologia", "solutions",
                                 "technologies", "technology",  "retail",   "health",        "medical",    "software",
                                 "consulting",   "logistics",   "digital",  "systems",       "labs",       "studio",
                                 "capital",      "partners",    "global",   "international", "brasil",     "brazil",
                                 "foods",        "center",      "centro",   "rede",          "casa",       "north",
                                 "south",        "saude",       "media",    "marketing",     "industries", "holdings"});
  return common;
}

}  // namespace

std::string companyCore(std::string_view name) {
  std::string core = Normalize(name);
  if (core.ends_with(" s a")) core.resize(core.size() - 4);  // S.A., S/A
  return jobs::WithoutLegalForms(std::move(core), jobs::LegalForms::ofAnswerKeys);
}

std::string companyIn(std::string_view text, std::string_view company) {
  const std::string normal = Normalize(text), core = companyCore(company);
  if (core.empty()) return {};
  if (HasPhrase(normal, core)) return core;
  if (std::string bare = jobs::WithoutLegalForms(core); HasPhrase(normal, bare)) return bare;
  // Its first word is often a common one: in the middle of a text a capital tells the name apart.
  const std::string_view first = text::fields(company).empty() ? std::string_view() : text::fields(company)[0];
  if (text::characters(first) < 4 || text::isLower(text::decode(first).rune)) return {};
  if (commonNames().find(Normalize(first)) >= 0) return {};  // "a Hospital"
  for (size_t at = text.find(first); at != text.npos; at = text.find(first, at + 1)) {
    const std::string_view before = text::trimRight(text.substr(0, at)), after = text.substr(at + first.size());
    const bool whole = after.empty() || !text::isLetter(text::decode(after).rune);
    if (whole && !before.empty() && text::isLetter(text::decodeLast(before).rune) && before.size() < at)
      return Normalize(first);
  }
  return {};
}

bool sameCompany(std::string_view a, std::string_view b) {
  const std::string x = companyCore(a), y = companyCore(b);
  return !x.empty() && !y.empty() && (HasPhrase(x, y) || HasPhrase(y, x));
}

bool sharesName(std::string_view company, std::string_view text) {
  const Words words = wordsOf(companyCore(company));
  const std::string normal = Normalize(text);
  return std::ranges::any_of(words, [&](const std::string& word) {
    return word.size() >= 4 && commonNames().find(word) < 0 && HasPhrase(normal, word);
  });
}

bool aboutCompany(std::string_view label, std::string_view company, bool staff) {
  const std::string normal = Normalize(label);
  if (!companyIn(label, company).empty()) return true;
  constexpr uint32_t employer = 1, employees = 2;
  static const Phrases phrases{
      {employer,
       {"here",          "our team",        "nosso time",     "nossa equipe",    "nuestro equipo", "this company",
        "our company",   "the company",     "conosco",        "connosco",        "aqui",           "nossa empresa",
        "nesta empresa", "na empresa",      "da empresa",     "a empresa",       "esta empresa",   "nessa empresa",
        "essa empresa",  "el grupo",        "o grupo",        "nuestra empresa", "la empresa",     "la compania",
        "con nosotros",  "former employee", "ex funcionario", "ex colaborador",  "ex empleado"}},
      {employees,
       {"employee", "employees", "staff", "funcionario", "funcionarios", "colaborador", "colaboradores", "empleado",
        "empleados"}},
  };
  const uint32_t found = phrases.in(normal);
  static const Pattern us(R"(\bus\b)");  // "US" is a country
  return (found & employer) || us.matches(label) || (staff && (found & employees));
}

}  // namespace quillon::answers
