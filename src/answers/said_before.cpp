// What he has said before, and which questions it answers once more.
#include "answers/companies_internal.h"
#include "answers/entry_kinds.h"
#include "answers/fact_names_internal.h"
#include "answers/intents.h"
#include "answers/joined_internal.h"
#include "answers/known_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/pay_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/resolver_internal.h"
#include "answers/scopes_internal.h"
#include "answers/sentences_internal.h"
#include "answers/statements.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/employer_internal.h"
#include "answers/words/labels_internal.h"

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
  static const Pattern named(R"(\b(?:\p{Lu}{3,}|\p{Lu}{2,}\d+)\b)");
  if (alone.empty() && named.matches(label) && matches<words::whereItStands>(text::trim(control.Help))) return false;
  if (alone == IntentCoverLetterText || alone == FactOwnStatement) return false;  // it tells what to write there
  return alone.empty() || !read(alone, said, company, tongueOf(said.asks, country)).whole;
}

namespace {

const std::string& companyOf(const Question& question) { return question.asked.known.job.Company; }
const SavedAnswers& savedBy(const Question& question) { return question.asked.candidate().saved; }

// What he answered to one of the names by which a question asks for one thing: "Suburb / Town".
Value saidUnderOneName(const Question& question) {
  const std::vector<std::string_view> names = namesOf(question.label);
  Value found;
  for (const std::string_view name : names) {
    const std::string_view subject = subjectOf(question, name);
    if (names.size() < 2 || question.intent.empty() || (!subject.empty() && subject != question.intent)) return {};
    Value said = subject.empty() ? Value() : answer(savedBy(question).forQuestion(Normalize(name)));
    if (found && said && found.Text != said.Text) return {};
    if (said) found = std::move(said);
  }
  return found;
}

// Whether employers may ask his referees or his employers about him, as he has said before.
Value letsAsk(const Question& asked) {
  const std::string& question = asked.statement.Text;
  for (const std::string_view whom : {FactContactPresent, FactContactFormer})
    if (read(whom, saidBy(question), companyOf(asked), tongueOf(question, asked.asked.known.country)).whole)
      return asked.asked.known.told(whom);
  constexpr size_t mostWords = 12;
  if (!NamesReferees(question) || !mentions<words::contacting>(Normalize(question)) ||
      text::fields(question).size() > mostWords)
    return {};
  Value value = answer(savedBy(asked).inOtherWords(question, false));
  value.Loose = bool(value);
  return value;
}

// What he has said to this very text, to this employer. Only a consent to the handling of an application's data may be
// one that he gives to all.
Value saidTo(const Question& question) {
  const Statement& statement = question.statement;
  const jobs::Job& job = question.asked.known.job;
  const std::string ownKey = OwnKey(statement.Text);
  if (savedBy(question).hasScoped(ownKey))
    for (const Held& here : {Held{.job = std::string(text::trim(job.ID))}, toThisEmployer(job.ID, job.Company)})
      if (Value value = here == Held() ? Value() : answer(savedBy(question).forWords(ownKey, here))) return value;
  if (Value value = letsAsk(question)) return value;
  const Reading consent = consentIn(statement.Text, job.Company);
  Value value = consent.whole ? question.asked.known.told(IntentRecruitmentDataConsent) : Value();
  return consent.reversed ? turned(std::move(value)) : value;
}

// See Question::before.
Value saidBefore(const Question& question) {
  const Control& control = question.shown;
  const std::string_view label = question.label, intent = question.intent;
  const jobs::Job& job = question.asked.known.job;
  const SavedAnswers& saved = savedBy(question);
  const std::string ownKey = OwnKey(label);
  const auto kept = [&](const Held& held) { return answer(saved.forWords(ownKey, held)); };
  const bool scoped = saved.hasScoped(ownKey);
  if (scoped && !text::isBlank(job.ID))
    if (Value value = kept({.job = std::string(text::trim(job.ID))})) return value;
  // After the user's own letter for this job the tailored one. What he once wrote for want of a letter comes last.
  if (intent == IntentCoverLetterText)
    if (Value value = question.asked.known.general(intent)) return value;
  const std::string normal = Normalize(label);
  if (normal.empty()) return {};
  if (scoped) {
    if (!control.Options.empty())
      if (Value value = kept({.about = optionsScope(Labels(control.Options))})) return value;
    // It was learned by what its words ask for, whatever the form made of them: "Acme: Current salary".
    Held held = heldFor(intentOf(intent, control.Kind, label), question.said, question.setting);
    held.unit.clear();
    held.about.clear();
    if (Value value = kept(held)) return value;
    if (!text::isBlank(job.Company))
      for (const Held& here : {Held{.company = job.Company}, Held{.to = job.Company}})
        if (Value value = kept(here)) return value;
  }
  const std::string_view country = question.asked.known.country;
  if (withoutHelp(label, control) == label && turnedByHelp(label, control, question.said, job.Company, country))
    return {};
  // Where another country or company may hide behind the same words, only an answer that was given for this one.
  const Subject* const subject = subjectNamed(intent);
  if (subject && (subject->holds == Holds::Country || subject->holds == Holds::Company)) return {};
  Value value = kept({});
  if (!value) value = answer(saved.forQuestion(normal));
  static const Pattern acronym(R"((\s\S+)\s*\(\p{Lu}{2,}\)\s*$)");  // "Número de Seguridad Social (IMSS)"
  if (!value && acronym.matches(label))
    value = answer(saved.forQuestion(
        Normalize(acronym.replaceAll(label, [](const Match& found) { return std::string(found[1]); }))));
  if (!value) value = saidUnderOneName(question);
  // He may have been shown it with what stands below it.
  if (!value && !SaidBeside(control).empty()) value = answer(saved.forQuestion(Normalize(withHelp(label, control))));
  if (isForAnother(value.Text, job.Company, question.asked.profile())) return {};
  // A question about this employer or job gets an answer that was given for another one only with a mark.
  value.Loose = value && whomMeans(label, job.Company) != Means::Anybody &&
                !soleSubject(label, job.Company, tongueOf(label, country)).isTrueAnywhere();
  // "36,000" was no answer for a month.
  value.Loose |= value && contradicts(question, value.Text);
  return value;
}

}  // namespace

const Value& Question::before() const {
  if (!before_) before_ = saidBefore(*this);
  return *before_;
}

std::optional<Value> agreement(const Question& question) {
  const Statement& statement = question.statement;
  if (!statement.Whole) return statement.Options.empty() ? std::nullopt : ifKnown(saidTo(question));
  // Where he has agreed and is to sign, his name is typed.
  const std::string asked = Normalize(question.label);
  Value said = saidTo(question);
  if (question.typed && polarityOf(said) == Polarity::Yes && mentions<words::signsWithName>(asked) &&
      !mentions<words::signsWithWords>(asked))
    said.Text = question.asked.profile().Basics.Name;
  return said;
}

// His own words as this field takes them.
static Value inFieldsTime(const Question& question, Value said) {
  if (question.intent == IntentSalary && typesNumber(question.shown, question.said.all))
    said.Text = payForTimeAsked(question.asked, std::move(said.Text));
  return said;
}

std::optional<Value> typedHere(const Question& question) {
  const std::string form(text::trim(question.asked.known.job.ID));
  if (!question.typed || form.empty()) return std::nullopt;
  return ifKnown(inFieldsTime(question, answer(savedBy(question).forWords(OwnKey(question.label), {.job = form}))));
}

std::optional<Value> hisWord(const Question& question) {
  return question.before().Loose ? std::nullopt : ifKnown(inFieldsTime(question, question.before()));
}

std::optional<Value> hisWordElsewhere(const Question& question) { return ifKnown(question.before()); }

std::optional<Value> hisChoices(const Question& question) {
  if (!question.control.Multiple || question.control.LoneCheckbox()) return std::nullopt;
  Value own = answer(savedBy(question).naming(question.label, Labels(question.control.Options)));
  own.Loose = bool(own);
  return ifKnown(std::move(own));
}

std::optional<Value> alike(const Question& question) {
  const std::string_view intent = question.intent, label = question.label;
  const Control& control = question.control;
  const Said& said = question.said;
  const std::string& company = companyOf(question);
  const SavedAnswers& saved = savedBy(question);
  const Subject* const subject = subjectNamed(intent);
  const bool elsewhere = subject && (subject->holds == Holds::Country || subject->holds == Holds::Company);
  static const Pattern another(R"(\p{L}\W*\s[2-9]\W*$)");  // "Address 2", "Phone 2": what the first one doesn't tell
  if (elsewhere || control.LoneCheckbox() || (typesText(control) && another.matches(label)) ||
      turnedByHelp(withoutHelp(label, control), control, said, company, question.asked.known.country))
    return std::nullopt;
  Value found = answer(saved.inOtherWords(label, OnlyHis(intent)));
  // "Construction induction card (White Card)"
  static const Pattern called(R"(\((\p{Lu}\p{L}*(?: \p{Lu}\p{L}*)+)\)\W*$)");
  if (const auto name = called.find(label); !found && name && isYesOrNo(Labels(control.Options)))
    found = answer(saved.inOtherWords((*name)[1], true));
  // "How many penalty points do you have?", of who has none.
  static const Pattern count(
      R"((?i)^\W*(?:how many|number of|quantos|quantas|cu[áa]nt[oa]s)\s+(.+?)(?:\s+(?:do|did) you (?:currently )?have\b.*|\s+(?:voc[êe] )?(?:tem|tienes)\b.*)?\W*$)");
  if (const auto what = count.find(said.asks); !found && what) {
    const Value any = answer(saved.inOtherWords(fmt::format("Do you have any {}?", (*what)[1]), false));
    if (polarityOf(any) == Polarity::No) found = {.Text = "0", .Source = any.Source};
  }
  if (!found) found = answer(saved.amongThese(Labels(control.Options)));
  // "How often?" wants no yes, nor do "Certificate number" and "Driver's license state".
  static const Pattern number(R"((?i)\bn\.?\s?[º°])");  // "Nº do registro"
  if (takesWords(control) && polarityOf(found) != Polarity::None && !typesYesOrNo(said.asks) &&
      (asks(said.asks) || mentions<words::datumAsked>(Normalize(said.asks)) || number.matches(control.Label)))
    return std::nullopt;
  // "Emergency contact name and number" wants a digit.
  const bool digits = hasDigit(found.Text);
  if (typesText(control) && !digits && polarityOf(found) == Polarity::None &&
      mentions<words::wantsANumber>(Normalize(said.asks)))
    return std::nullopt;
  if (isForAnother(found.Text, company, question.asked.profile()) || isNoJobTitle(intent, found.Text))
    return std::nullopt;
  if (typesText(control)) found.Text = numberAsked(said.asks, std::move(found.Text));
  found.Loose = bool(found);
  return ifKnown(std::move(found));
}

}  // namespace quillon::answers
