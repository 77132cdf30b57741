#include <algorithm>
#include <functional>

#include "answers/fact_names_internal.h"
#include "answers/intents.h"
#include "answers/lexicon_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"

// Which subject a question asks for.
namespace quillon::answers {
namespace {

// The first of these subjects that a question asks for and nothing else.
Sole firstAsked(const std::vector<std::string_view>& subjects, const Said& said, std::string_view company,
                Tongue tongue) {
  for (const std::string_view intent : subjects)
    if (Reading reading = read(intent, said, company, tongue); reading.whole) return {intent, std::move(reading)};
  return {};
}

// Those that it names.
std::vector<std::string_view> subjectsNamed(const Said& said) {
  const Lexicon::Subjects named = namedBy(said.all);
  const auto& rows = subjects();
  std::vector<std::string_view> found;
  for (size_t row = 0; named.any() && row < rows.size(); ++row)
    if (named.test(row)) found.push_back(rows[row].intent);
  return found;
}

// The subject that a question's own words belong to, where the guesses know too few of its wordings: "Is a visa from us
// a condition?" It takes as much as two words that no other subject has, and clearly more than any other one gets.
Sole mostlyAbout(const Said& said, std::string_view company, Tongue tongue) {
  const auto& rows = subjects();
  const std::vector<double> weights = ownWordsIn(said);
  Sole found;
  double most = 0, next = 0;
  for (size_t row = 0; row < rows.size(); ++row) {
    const std::string_view intent = rows[row].intent;
    // What he agrees to is recognised by its guesses or not at all.
    if (weights[row] < 0.4 || intent.starts_with(factPrefix) || intent == IntentRecruitmentDataConsent) continue;
    Reading reading = read(intent, said, company, tongue);
    if (!reading.whole) continue;
    next = std::max(next, std::min(weights[row], most));
    if (weights[row] > most) {
      most = weights[row];
      found = {intent, std::move(reading)};
    }
  }
  return most >= 2 && most > 1.3 * next ? found : Sole();
}

// The one subject of a question: one of those that it is guessed to ask for, else one that it names, then one of the
// `others`, and at last the one that most of its words belong to.
Sole soleOf(const Said& said, const std::vector<std::string_view>& guesses, const std::vector<std::string_view>& others,
            std::string_view company, Tongue tongue) {
  if (Sole sole = firstAsked(guesses, said, company, tongue); !sole.intent.empty()) return sole;
  if (Sole sole = firstAsked(subjectsNamed(said), said, company, tongue); !sole.intent.empty()) return sole;
  if (Sole sole = firstAsked(others, said, company, tongue); !sole.intent.empty()) return sole;
  return mostlyAbout(said, company, tongue);
}

// The subjects one of whose needed words a normalised text holds.
Lexicon::Subjects neededBy(std::string_view normal) {
  Lexicon::Subjects needed;
  eachWord(normal, [&](size_t from, size_t to) {
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
      needed |= uses.needed;
      if (start == 0 && to == normal.size()) needed |= uses.wanted;
    });
  });
  return needed;
}

}  // namespace

Recognised recognise(std::string_view kind, const std::vector<std::string_view>& texts, const Said& said,
                     std::string_view company, Tongue tongue) {
  const std::vector<std::string_view> guesses = Guesses(kind, texts);
  if (kind == "file") return guesses.empty() ? Recognised() : Recognised{{guesses[0]}, true};
  // "This is an on-site role. Do you live nearby?" The question decides, where it says all by itself.
  if (!said.beside.empty() && !said.points) {
    const Said alone{.asks = said.asks, .beside = "", .all = said.asks, .here = said.here};
    for (const std::string_view intent : Guesses(kind, {said.asks}))
      if (read(intent, alone, company, tongue).whole)
        if (Reading reading = read(intent, said, company, tongue); reading.whole)
          return {{intent, std::move(reading)}, true};
  }
  if (Sole sole = soleOf(said, guesses, {}, company, tongue); !sole.intent.empty()) return {std::move(sole), true};
  if (guesses.empty()) return {};
  const Subject* const first = subjectNamed(guesses[0]);
  // "¿Puedes trabajar fines de semana?" speaks of no permission.
  const int row = rowOf(guesses[0]);
  const bool speaks =
      !first || first->words.needs.empty() || row < 0 || neededBy(Normalize(said.all)).test(size_t(row));
  const bool his = first && first->is(trait::onlyHis) && speaks && meansEmployer(guesses[0], said.all, company);
  return {{his ? guesses[0] : std::string_view()}, true};
}

Sole soleSubject(std::string_view label, std::string_view company, Tongue tongue) {
  constexpr size_t longest = 2000;  // nobody asks a single thing in more: these are terms
  if (label.size() > longest) return {};
  const Said said = saidBy(label);
  std::vector<std::string_view> guesses = Guesses("", {label}), facts;
  for (const std::string_view fact : factsNamed(Normalize(said.asks)))
    if (subjectNamed(fact)->is(trait::narrow))
      guesses.insert(guesses.begin(), fact);
    else
      facts.push_back(fact);
  return soleOf(said, guesses, facts, company, tongue);
}

std::vector<double> ownWordsIn(const Said& said) {
  std::vector<double> weights(subjects().size()), ofWord(weights.size());
  const std::string normal = Normalize(withoutCodes(said.all));
  eachWord(normal, [&](size_t from, size_t to) {
    std::ranges::fill(ofWord, 0);
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t) {
      const size_t owners = uses.own.count();
      for (size_t row = 0; owners > 0 && owners <= 5 && row < weights.size(); ++row)
        if (uses.own.test(row)) ofWord[row] = std::max(ofWord[row], 1 / double(owners));
    });
    std::ranges::transform(weights, ofWord, weights.begin(), std::plus());
  });
  return weights;
}

bool isUnderstood(const Said& said) {
  return std::ranges::any_of(Guesses("", {said.asks}), [&](std::string_view intent) {
    const Reading reading = read(intent, said, "", tongueOf(said.asks, ""));
    return reading.whole && reading.sure;
  });
}

bool Sole::isTrueAnywhere() const {
  const Subject* const subject = subjectNamed(intent);
  return subject && subject->holds != Holds::Company && subject->holds != Holds::Pay &&
         !(subject->also & shared::places);
}

std::vector<std::string_view> factsNamed(std::string_view normal) {
  const Lexicon::Subjects named = neededBy(normal);
  std::vector<std::string_view> facts;
  const auto& rows = subjects();
  for (size_t row = 0; row < rows.size(); ++row)
    if (named.test(row) && rows[row].intent.starts_with(factPrefix)) facts.push_back(rows[row].intent);
  return facts;
}

bool isUnderstoodAsItStands(std::string_view text) {
  const Said said{.asks = std::string(text), .all = std::string(text)};
  if (isUnderstood(said)) return true;
  // "Num." asks for the number of his house in Brazil, and for none in Germany: a word cut short tells no language.
  return text.ends_with('.') && std::ranges::any_of(factsNamed(Normalize(text)), [&](std::string_view fact) {
           const Reading reading = read(fact, said, "", tongueOf(text, ""));
           return reading.whole && reading.sure;
         });
}

}  // namespace quillon::answers
