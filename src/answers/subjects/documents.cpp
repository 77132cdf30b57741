#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/options_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/words/documents_internal.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"

// The papers by which he identifies himself.
namespace quillon::answers {
namespace {

// What papers are called, each with a mark of its own.
constexpr uint32_t around = 1, passport = 2;
const Phrases& papers() {
  static const Phrases names{{around,
                              {"card",
                               "cidadao",
                               "ciudadania",
                               "de",
                               "del",
                               "do",
                               "doc",
                               "document",
                               "documento",
                               "geral",
                               "id",
                               "identidad",
                               "identidade",
                               "identification",
                               "identificacion",
                               "identificacao",
                               "identity",
                               "my",
                               "n",
                               "nacional",
                               "national",
                               "no",
                               "nro",
                               "number",
                               "numero",
                               "registro",
                               "nº",
                               "tu",
                               "your",
                               "seu",
                               "su"}},
                             {passport, {"passport", "pasaporte", "passaporte"}},
                             {4, {"cpf"}},
                             {8, {"rg", "carteira"}},
                             {16, {"dni"}},
                             {32, {"nie"}},
                             {64, {"rut", "run"}},
                             {128, {"curp"}},
                             {256, {"cedula"}},
                             {512, {"cartao", "bilhete"}},
                             {1024, {"nric"}}};
  return names;
}

struct Paper {
  uint32_t marks;
  std::string_view number;
};
// Those whose numbers he has told.
std::vector<Paper> toldPapers(const profile::Profile& profile) {
  std::vector<Paper> told;
  for (const profile::Answer& answer : profile.Answers)
    if (const uint32_t marks = marksOfAll(papers(), Normalize(answer.Question));
        marks && text::digitsOf(answer.Text).size() > 4)
      told.push_back({marks, answer.Text});
  return told;
}

// Of "DNI; Pasaporte; Cédula extranjera" the one that he has, or the number of the one that is asked for. Where none is
// named it is that of his only one; a passport goes beside it.
Value identityPaper(const Asked& asked) {
  std::vector<Paper> told = toldPapers(asked.profile());
  if (told.size() > 1) std::erase_if(told, [](const Paper& paper) { return (paper.marks & passport) != 0; });
  if (!asked.control.Options.empty())
    return answer(
        onlyOption(asked.control,
                   [&](const std::string& normal, const std::string&) {
                     static const Phrases foreign{"extranjera", "extranjero", "foreign", "estrangeiro", "estrangeira"};
                     const uint32_t named = papers().in(normal) & ~around;
                     return !foreign.in(normal) &&
                            std::ranges::any_of(told, [&](const Paper& paper) { return (paper.marks & named) != 0; });
                   }),
        fromProfile);
  const std::string normal = Normalize(asked.question);
  static const Phrases kind{"tipo", "type", "kind"};
  if (!typesText(asked.control) || kind.in(normal)) return {};
  if (const uint32_t named = papers().in(normal) & ~around)
    std::erase_if(told, [&](const Paper& paper) { return !(paper.marks & named); });
  return told.size() == 1 ? answer(told[0].number, fromBank) : Value();
}

}  // namespace

std::vector<Subject> documentSubjects() {
  return {
      {.intent = FactIdentityCard,
       .traits = trait::identifies | trait::reworded,
       .also = shared::papers | shared::self | shared::now,
       .words = words::identityCard,
       .value = identityPaper},
  };
}

}  // namespace quillon::answers
