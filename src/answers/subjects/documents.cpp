#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/documents_internal.h"
#include "answers/words/shared_internal.h"
#include "base/written.h"

// The papers by which he identifies himself.
namespace quillon::answers {
namespace {

// The kinds of papers that a text names, a bit for each. The first are passports.
constexpr uint32_t passport = 1;
uint32_t papersIn(std::string_view normal) {
  static const std::vector<Phrases> kinds = [] {
    std::vector<Phrases> each;
    for (const std::string_view names : text::fields(words::papers))
      each.push_back(phrasesOf(text::replaceAll(names, "=", " ")));
    return each;
  }();
  uint32_t found = 0;
  for (size_t i = 0; i < kinds.size(); ++i)
    if (kinds[i].in(normal)) found |= passport << i;
  return found;
}

// "DNI / NIE": Spain's own have a letter behind the number only, those of foreigners one before it, too.
uint32_t spanishKind(uint32_t kinds, std::string_view number) {
  static const uint32_t own = papersIn("dni"), foreign = papersIn("nie");
  if (kinds != (own | foreign)) return kinds;
  static const Pattern before(R"((?i)^\s*[xyz])");
  return before.matches(number) ? foreign : own;
}

struct Paper {
  uint32_t kinds;
  std::string_view number;
};
// Those whose numbers he has told.
std::vector<Paper> toldPapers(const profile::Profile& profile) {
  static const Phrases names =
      phrasesOf(fmt::format("{} {}", words::aroundPapers, text::replaceAll(words::papers, "=", " ")));
  std::vector<Paper> told;
  for (const profile::Answer& answer : profile.Answers)
    if (const std::string question = Normalize(answer.Question);
        marksOfAll(names, question) && text::digitsOf(answer.Text).size() > 4)
      told.push_back({spanishKind(papersIn(question), answer.Text), answer.Text});
  return told;
}

// Of "DNI; Pasaporte; Cédula extranjera" the one that he has, or the number of the one that is asked for. Where none is
// named it is that of his only one; a passport goes beside it.
Value identityPaper(const Asked& asked) {
  std::vector<Paper> told = toldPapers(asked.profile());
  if (told.size() > 1) std::erase_if(told, [](const Paper& paper) { return (paper.kinds & passport) != 0; });
  if (!asked.control.Options.empty())
    return answer(onlyOption(asked.control,
                             [&](const std::string& normal) {
                               const uint32_t named = papersIn(normal);
                               return !mentions<words::ofAnotherCountry>(normal) &&
                                      std::ranges::any_of(
                                          told, [&](const Paper& paper) { return (paper.kinds & named) != 0; });
                             }),
                  fromProfile);
  const std::string normal = Normalize(asked.question);
  if (!typesText(asked.control) || mentions<words::whichKind>(normal)) return {};
  // In these countries the tax office's number is no identity card's.
  const std::string_view home = asked.candidate().homeCountry;
  if (const uint32_t tax = papersIn(home == "pt" ? "nif" : home == "br" ? "cpf" : ""); tax && !(papersIn(normal) & tax))
    std::erase_if(told, [&](const Paper& paper) { return paper.kinds == tax; });
  if (const uint32_t named = papersIn(normal))
    std::erase_if(told, [&](const Paper& paper) { return !(paper.kinds & named); });
  return told.size() == 1 ? answer(told[0].number, fromBank) : Value();
}

}  // namespace

std::vector<Subject> documentSubjects() {
  return {
      {.intent = FactIdentityCard,
       .traits = trait::identifies | trait::reworded,
       .words = words::identityCard,
       .value = identityPaper},
  };
}

}  // namespace quillon::answers
