/*
 * Turns one form control into a question with a subject, so that an answer can be looked up. The
 * constructor prepares the texts around the control. findSubject then settles the subject from a
 * statement to agree to, from the recognising rules or from the subject handed in. A settled
 * subject goes through readFor, which fills the asked record that valueOf passes on to the
 * subject's own function. The other functions work on a finished question: they list side facts,
 * describe the reading in lines of text, and test whether a given answer suits.
 */
#include <algorithm>

#include "answers/amounts.h"
#include "answers/facts_internal.h"
#include "answers/his_name_internal.h"
#include "answers/intents.h"
#include "answers/manner_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/pay_internal.h"
#include "answers/phrases_internal.h"
#include "answers/resolver_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/sentences_internal.h"

namespace quillon::answers {
namespace {

// What is written about a control, the most telling text first.
struct FieldTexts {
  // These strings are declared before all because all is built from views into them. Copying is
  // deleted since a copy's views would still point into the old object. The control must outlive
  // this too.
  const std::string name, readable, together;
  std::vector<std::string_view> all;
  FieldTexts(const FieldTexts&) = delete;
  FieldTexts(const Control& control, std::string_view label)
      : name(Humanize(control.Name)),
        readable(withoutEndings(text::contains(label, " ") ? std::string(label) : Humanize(label))),
        together(control.LoneCheckbox() ? fmt::format("{} {}", label, control.Options[0].Label) : ""),
        all{readable, control.Placeholder, name, AutocompleteLabel(control.Autocomplete)} {
    if (control.LoneCheckbox()) all.insert(all.end(), {control.Options[0].Label, together});
  }
};

// Falls back from label to placeholder, and to the control's name when no letter is found. For
// "(___) ___-____" the name "phone_number" is used, but "q_17" fails the pattern by its digits and
// the label stays.
std::string labelOf(const Control& control) {
  std::string label(CleanLabel(control.Label));
  if (label.empty()) label = CleanLabel(control.Placeholder);
  // "(___) ___-____" shows how, and not what.
  static const Pattern word(R"(^[A-Za-z]+([_-][A-Za-z]+)*$)");
  const bool named = std::ranges::none_of(text::runes(label), text::isLetter) && word.matches(control.Name);
  return named ? Humanize(control.Name) : label;
}

// How it asks for its subject. What the rules don't find in these words was told by the site's own description, or by
// the service.
Reading readingOf(const Question& question) {
  const std::string& company = question.asked.known.job.Company;
  Reading reading = read(question.intent, question.said, company, question.asked.tongue);
  if (reading.whole) return reading;
  const FieldTexts texts(question.control, withoutHelp(question.label, question.control));
  const auto guesses = Guesses(question.control.Kind, texts.all);
  if (std::ranges::find(guesses, question.intent) != guesses.end()) return reading;
  // Only these two are set; the rest of the first reading, such as its unknown words, is dropped.
  // A negated question is never whole here.
  return {.whole = !negates(question.said.asks, question.asked.tongue),
          .elsewhere = !meansEmployer(question.intent, question.said.all, company)};
}

}  // namespace

// The empty intent keeps the other constructor from reading anything, as the subject can be sought
// only once the members are set.
Question::Question(const Known& known, const Control& control, std::string_view mapped)
    : Question(known, control, "", labelOf(control)) {
  findSubject(mapped);
}

// Among the initialisers control means the parameter, so said, setting, statement and typed come
// from the control as given, and only this->control is the English one. asked keeps the address of
// said, so a memberwise copy would go on pointing at the old object.
Question::Question(const Known& known, const Control& control, std::string_view intent, std::string text)
    : shown(control),
      control(inEnglish(control)),
      setting(settingOf(known, control)),
      label(std::move(text)),
      intent(intent),
      said(saidOf(withoutHisName(label, known.profile()), control, known.job)),
      typedIn(said.other.value_or(tongueOf(said.asks, known.country))),
      statement(StatementIn(control)),
      typed(typesText(control)),
      asked{.question = said.asks,
            .beside = said.beside,
            .all = said.all,
            .control = this->control,
            .known = known,
            .tongue = tongueOf(said.asks, known.country),
            .texts = &said} {
  if (!intent.empty()) readFor(readingOf(*this));
}

// intent must be set before this call. The three fields are renewed together so that none of them
// belongs to an earlier subject.
void Question::readFor(Reading reading) {
  asked.intent = intent;
  asked.reading = std::move(reading);
  asked.held = heldFor(intent, said, setting);
}

void Question::findSubject(std::string_view mapped) {
  // The service never decides what the candidate agreed to.
  if (statement.Whole) {
    // Consent to the use of his data in recruiting is the one subject a whole statement can get
    // here. For any other, intent stays empty and mapped is not consulted.
    if (Classify("checkbox", {statement.Text}) == IntentRecruitmentDataConsent) intent = IntentRecruitmentDataConsent;
    if (!intent.empty()) readFor(readingOf(*this));
    return;
  }
  const Known& known = asked.known;
  Recognised subject = recognise(shown.Kind, FieldTexts(shown, shown.Label).all, said, known.job.Company, asked.tongue);
  // "Salary", and below it "What your employer pays you", or behind it "a month": his answer is kept for both together.
  const bool paid = subject.intent == IntentSalary || subject.intent == IntentCurrentSalary;
  const bool timed = paid && typed && !payPeriod(saidBy(label), known.currency).stated;
  // Only label grows. said was made in the constructor and is not made again.
  if (turnedByHelp(label, shown, said, known.job.Company, known.country) ||
      (timed && payPeriod(said, known.currency).stated))
    label = withHelp(label, shown);
  // "Title: Mr; Ms; Dr" is no job's.
  if ((subject.intent == IntentNoticePeriod && !offersStart(shown)) ||
      std::ranges::any_of(shown.Options,
                          [&](const Option& option) { return isNoJobTitle(subject.intent, option.Label); }))
    subject.intent = {};
  // "School" below "Education" tells enough. "Did you graduate?", there, asks for no degree.
  const std::string_view part = askedOfHistory(asked.by(shown)).value_or(OfHistory()).Part;
  if (part == FactStudyDone) subject.intent = {};
  const bool told = subject.guessed || !part.empty();
  if (!told && KnownIntent(mapped) && mapped != IntentRecruitmentDataConsent)
    subject.intent = subjectNamed(mapped)->intent;
  intent = subject.intent;
  if (!intent.empty()) readFor(subject.reading.whole ? std::move(subject.reading) : readingOf(*this));
}

std::string_view subjectOf(const Question& question, std::string_view text) {
  return soleSubject(text, question.asked.known.job.Company, question.asked.tongue).intent;
}

// Worked out on the first call and kept in facts_. A fact counts only if the question is wholly
// about it, wants no details and means this employer; one where a yes means no is kept.
const std::vector<Sole>& Question::facts() const {
  if (facts_) return *facts_;
  std::vector<std::string_view> named = factsNamed(Normalize(said.all));
  // "€75,000 a year" speaks of pay without the word.
  if (!CurrencyIn(said.all).empty() && std::ranges::find(named, FactPayFits) == named.end())
    named.push_back(FactPayFits);
  // Set before the loop, so that finding nothing is remembered as an empty list and not searched
  // for again.
  facts_.emplace();
  for (const std::string_view fact : named)
    if (Reading reading = read(fact, said, asked.known.job.Company, asked.tongue);
        reading.whole && !reading.details && !reading.elsewhere)
      facts_->push_back({fact, std::move(reading)});
  return *facts_;
}

// "work_authorization (words/permission.txt)"
static std::string withItsWords(std::string_view subject) {
  return fmt::format("{} (words/{}.txt)", text::withoutPrefix(subject, factPrefix), subjectNamed(subject)->file);
}

std::vector<std::string> howRead(const Question& question) {
  const Reading& reading = question.asked.reading;
  std::vector<std::string> lines{fmt::format("asks: {}", text::quoted(question.said.asks))};
  if (!question.said.beside.empty()) lines.push_back(fmt::format("beside it: {}", text::quoted(question.said.beside)));
  if (question.intent.empty())
    lines.emplace_back("  subject: none");
  else
    lines.push_back(fmt::format("  subject: {}{}{}{}", withItsWords(question.intent),
                                reading.whole             ? ", and nothing else"
                                : reading.unknown.empty() ? ", and more than that"
                                                          : ", and more: " + text::quoted(reading.unknown),
                                reading.reversed ? ", a yes means no" : "", reading.details ? ", wants details" : "") +
                    (reading.elsewhere ? ", but not of this employer" : ""));
  for (const Sole& fact : question.facts())
    lines.push_back(
        fmt::format("  fact: {}{}", withItsWords(fact.intent), fact.reading.reversed ? ", a yes means no" : ""));
  lines.push_back(fmt::format("  answered in: {}, {}", englishName(question.typedIn),
                              question.typed ? "as a text" : "by a choice"));
  // With an empty name the key begins with the character that would follow the name, and substr
  // drops it. The test for emptiness keeps that call in range.
  if (const std::string scope = scopedKey("", question.asked.held); !scope.empty())
    lines.push_back(fmt::format("  holds for: {}", scope.substr(1)));
  if (question.statement.Whole || !question.statement.Options.empty())
    lines.emplace_back("  makes him agree to something: only his own word counts");
  return lines;
}

// A question about another employer gets no value. Otherwise the subject's own function decides,
// and the general value serves subjects without one.
Value valueOf(std::string_view intent, const Asked& asked) {
  if (asked.reading.elsewhere) return {};
  const Subject* const subject = subjectNamed(intent);
  return subject && subject->value ? subject->value(asked) : asked.known.general(intent);
}

// "5 years" is a number with at most one word, so it falls short where a story is wanted; "5 years
// in sales" does not fit the pattern. Otherwise only a lone yes or no can want more, since a text
// with a space gets no polarity.
bool wantsMore(const Question& question, std::string_view text) {
  const std::string said = Normalize(text);
  static const Pattern number(R"(^\d+(?: \p{L}+)?$)");
  if (question.typed && number.matches(said) && matches<words::wantsAStory>(Normalize(question.said.asks))) return true;
  const Polarity polarity = text::contains(said, " ") ? Polarity::None : PolarityOf(said);
  if (!takesWords(question.shown) || (polarity != Polarity::Yes && polarity != Polarity::No) ||
      question.statement.Whole)
    return false;
  // "Moyen de locomotion" is put into English as "own transport", and asks which.
  return !typesYesOrNo(question.said.asks) ||
         (question.said.translated && Normalize(question.said.asks).starts_with("own "));
}

bool contradicts(const Question& question, std::string_view text) {
  if (wantsMore(question, text)) return true;
  return question.intent == IntentSalary &&
         contradictsWish(question.asked, text, question.typed && typesNumber(question.shown, question.said.all));
}

}  // namespace quillon::answers
