// What he has said before, and which questions it answers once more.
#include "answers/companies_internal.h"
#include "answers/fact_names_internal.h"
#include "answers/intents.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/permission_internal.h"
#include "answers/reading_internal.h"
#include "answers/referee_entries.h"
#include "answers/resolver.h"
#include "answers/resolver_internal.h"
#include "answers/scopes_internal.h"
#include "answers/sentences_internal.h"
#include "answers/statements.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/employer_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {

// How a statement asks for the handling of an application's data, if for nothing else.
static Reading consentIn(const std::string& statement, std::string_view company) {
  if (Classify("checkbox", {statement}) != IntentRecruitmentDataConsent) return {};
  const std::string english = inEnglish(statement);
  return read(IntentRecruitmentDataConsent, {.asks = english, .all = english}, company, tongueOf(english, ""));
}

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value) {
  std::string text = inWordsTurned(value.Text);
  if (text.empty()) text = opposite(value.Text);
  if (text.empty() && text::contains(value.Text, "%")) text = "No";
  if (text.empty()) return {};
  value.Text = std::move(text);
  return value;
}

// "Salary", and beside it "What your employer pays you": what he said to the label alone answers something else.
bool turnedByHelp(std::string_view label, const Control& control, const Said& said, std::string_view company,
                  std::string_view country) {
  if (!said.defined) return false;
  const std::string_view alone = soleSubject(label, company, tongueOf(label, country)).intent;
  // "VCI number", beside "You'll find it in the register": what has a name stays the same wherever it stands.
  static const Pattern named(R"(\b(?:\p{Lu}{3,}|\p{Lu}{2,}\d+)\b)"),
      stands(
          R"((?i)^[^.?!]*\b(?:find|found|printed|vind(?:t|en)?|find(?:en|est|et)|finner|finder|hittar|trouverez|trouve|figure|)"
          R"(trov[ai]|encontra|encontrar[áa]|encuentras?|encontrar[áa]s|figura|consta|znajdziesz|znajduje|staat|steht|står)\b[^.?!]*[.!]?$)");
  if (alone.empty() && named.matches(label) && stands.matches(text::trim(control.Help))) return false;
  if (alone == IntentCoverLetterText || alone == FactOwnStatement) return false;  // it tells what to write there
  return alone.empty() || !read(alone, said, company, tongueOf(said.asks, country)).whole;
}

Value Resolver::saidUnderOneName(std::string_view intent, std::string_view label) const {
  const std::vector<std::string_view> names = namesOf(label);
  Value found;
  for (const std::string_view name : names) {
    const std::string_view subject = soleSubject(name, job_.Company, tongueOf(label, country_)).intent;
    if (names.size() < 2 || intent.empty() || (!subject.empty() && subject != intent)) return {};
    Value said = subject.empty() ? Value() : answer(candidate_->saved.forQuestion(Normalize(name)));
    if (found && said && found.Text != said.Text) return {};
    if (said) found = std::move(said);
  }
  return found;
}

Value Resolver::savedFor(std::string_view intent, std::string_view label, const Said& said,
                         const Control& control) const {
  const std::string ownKey = OwnKey(label);
  const auto kept = [&](const Held& held) { return answer(candidate_->saved.forWords(ownKey, held)); };
  const bool scoped = candidate_->saved.hasScoped(ownKey);
  if (scoped && !text::isBlank(job_.ID))
    if (Value value = kept({.job = std::string(text::trim(job_.ID))})) return value;
  // After the user's own letter for this job the tailored one. What he once wrote for want of a letter comes last.
  if (intent == IntentCoverLetterText)
    if (Value value = known().general(intent)) return value;
  const std::string normal = Normalize(label);
  if (normal.empty()) return {};
  if (scoped) {
    if (!control.Options.empty())
      if (Value value = kept({.about = optionsScope(Labels(control.Options))})) return value;
    // It was learned by what its words ask for, whatever the form made of them: "Acme: Current salary".
    Held held = heldFor(intentOf(intent, control.Kind, label), said, setting(control));
    held.unit.clear();
    held.about.clear();
    if (Value value = kept(held)) return value;
    if (!text::isBlank(job_.Company))
      for (const Held& here : {Held{.company = job_.Company}, Held{.to = job_.Company}})
        if (Value value = kept(here)) return value;
  }
  if (withoutHelp(label, control) == label && turnedByHelp(label, control, said, job_.Company, country_)) return {};
  // Where another country or company may hide behind the same words, only an answer that was given for this one.
  const Subject* const subject = subjectNamed(intent);
  if (subject && (subject->holds == Holds::Country || subject->holds == Holds::Company)) return {};
  Value value = kept({});
  if (!value) value = answer(candidate_->saved.forQuestion(normal));
  static const Pattern acronym(R"((\s\S+)\s*\(\p{Lu}{2,}\)\s*$)");  // "Número de Seguridad Social (IMSS)"
  if (!value && acronym.matches(label))
    value = answer(candidate_->saved.forQuestion(
        Normalize(acronym.replaceAll(label, [](const Match& found) { return std::string(found[1]); }))));
  if (!value) value = saidUnderOneName(intent, label);
  // He may have been shown it with what stands below it.
  if (!value && !SaidBeside(control).empty())
    value = answer(candidate_->saved.forQuestion(Normalize(withHelp(label, control))));
  if (isForAnother(value.Text, job_.Company, Profile())) return {};
  // Whoever it was said to, another employer or job is meant here.
  value.Loose = value && whomMeans(label, job_.Company) != Means::Anybody &&
                !soleSubject(label, job_.Company, tongueOf(label, country_)).isTrueAnywhere();
  // "36,000" was no answer for a month.
  value.Loose |= value && Contradicts(intent, label, control, value.Text);
  return value;
}

Value Resolver::letsAsk(std::string_view question) const {
  for (const std::string_view whom : {FactContactPresent, FactContactFormer})
    if (read(whom, saidBy(question), job_.Company, tongueOf(question, country_)).whole) return known().told(whom);
  static const Phrases asking = phrasesOf(words::contacting);
  constexpr size_t mostWords = 12;
  if (!NamesReferees(question) || !asking.in(Normalize(question)) || text::fields(question).size() > mostWords)
    return {};
  Value value = answer(candidate_->saved.inOtherWords(question, false));
  value.Loose = bool(value);
  return value;
}

Value Resolver::saidTo(const Statement& statement) const {
  const std::string ownKey = OwnKey(statement.Text);
  if (candidate_->saved.hasScoped(ownKey))
    for (const Held& here : {Held{.job = std::string(text::trim(job_.ID))}, toThisEmployer(job_.ID, job_.Company)})
      if (Value value = here == Held() ? Value() : answer(candidate_->saved.forWords(ownKey, here))) return value;
  if (Value value = letsAsk(statement.Text)) return value;
  const Reading consent = consentIn(statement.Text, job_.Company);
  Value value = consent.whole ? known().told(IntentRecruitmentDataConsent) : Value();
  return consent.reversed ? turned(std::move(value)) : value;
}

Value Resolver::inOtherWords(std::string_view intent, std::string_view label, const Control& control,
                             const Said& said) const {
  const Subject* const subject = subjectNamed(intent);
  const bool elsewhere = subject && (subject->holds == Holds::Country || subject->holds == Holds::Company);
  static const Pattern another(R"(\p{L}\W*\s[2-9]\W*$)");  // "Address 2", "Phone 2": what the first one doesn't tell
  if (elsewhere || control.LoneCheckbox() || (typesText(control) && another.matches(label)) ||
      turnedByHelp(withoutHelp(label, control), control, said, job_.Company, country_))
    return {};
  Value alike = answer(candidate_->saved.inOtherWords(label, OnlyHis(intent)));
  // "Construction induction card (White Card)"
  static const Pattern called(R"(\((\p{Lu}\p{L}*(?: \p{Lu}\p{L}*)+)\)\W*$)");
  if (const auto name = called.find(label); !alike && name && isYesOrNo(Labels(control.Options)))
    alike = answer(candidate_->saved.inOtherWords((*name)[1], true));
  // "How many penalty points do you have?", of who has none.
  static const Pattern count(
      R"((?i)^\W*(?:how many|number of|quantos|quantas|cu[áa]nt[oa]s)\s+(.+?)(?:\s+(?:do|did) you (?:currently )?have\b.*|\s+(?:voc[êe] )?(?:tem|tienes)\b.*)?\W*$)");
  if (const auto what = count.find(said.asks); !alike && what) {
    const Value any = answer(candidate_->saved.inOtherWords(fmt::format("Do you have any {}?", (*what)[1]), false));
    if (polarityOf(any) == Polarity::No) alike = {.Text = "0", .Source = any.Source};
  }
  if (!alike) alike = answer(candidate_->saved.amongThese(Labels(control.Options)));
  // "How often?" wants no yes, nor do "Certificate number" and "Driver's license state".
  static const Phrases datum{"number",   "surname", "phone",    "telephone", "date",     "numero", "sobrenome",
                             "apellido", "apelido", "telefone", "telefono",  "data",     "fecha",  "state",
                             "province", "county",  "country",  "estado",    "provincia"};
  static const Pattern number(R"((?i)\bn\.?\s?[º°])");  // "Nº do registro"
  if (takesWords(control) && polarityOf(alike) != Polarity::None && !typesYesOrNo(said.asks) &&
      (asks(said.asks) || datum.in(Normalize(said.asks)) || number.matches(control.Label)))
    return {};
  // "Emergency contact name and number" wants a digit.
  static const Phrases numbers{"number", "phone", "telephone", "numero", "telefone", "telefono"};
  const bool digits = hasDigit(alike.Text);
  if (typesText(control) && !digits && polarityOf(alike) == Polarity::None && numbers.in(Normalize(said.asks)))
    return {};
  // Who has told his number there is registered.
  static const Pattern registered(
      R"((?i)^\W*(?:are you (?:currently )?registered|do you (?:have|hold)|(?:você )?(?:tem|possui)|tienes|cuentas? con)\b)");
  if (digits && polarityOf(alike) == Polarity::None && registered.matches(said.asks) &&
      isYesOrNo(Labels(control.Options)) && !rangeOf(alike.Text))
    alike.Text = "Yes";
  if (isForAnother(alike.Text, job_.Company, Profile()) || isNoJobTitle(intent, alike.Text)) return {};
  if (typesText(control)) alike.Text = numberAsked(said.asks, std::move(alike.Text));
  alike.Loose = bool(alike);
  return alike;
}

}  // namespace quillon::answers
