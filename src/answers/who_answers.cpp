// Who may know the answer to a question, in the order in which they are asked. The first one whose answer fits counts.
// Which of them answered a question, and what the others said, tells `answers-trial --why "LABEL" CANDIDATE`.

#include "answers/facts_internal.h"
#include "answers/intent_names.h"
#include "answers/listed_choices_internal.h"
#include "answers/manner_internal.h"
#include "answers/moving_internal.h"
#include "answers/numbers_internal.h"
#include "answers/pay_internal.h"
#include "answers/permission_internal.h"
#include "answers/resolver_internal.h"
#include "answers/studies_internal.h"
#include "answers/subjects_internal.h"
#include "answers/told_by_profile_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/labels_internal.h"
#include "base/pattern.h"

namespace quillon::answers {
namespace {

std::optional<Value> form(const Question& question) {
  const Control& control = question.shown;
  if (!control.Unit.empty()) return answer(control.Unit, fromProfile);
  if (!control.Lacked.empty()) return answer(control.LoneCheckbox() ? "Yes" : notApplicable(control), control.Lacked);
  return std::nullopt;
}

std::optional<Value> dateOfSignature(const Question& question) {
  if (!question.shown.DatesSignature) return std::nullopt;
  return answer(subjectNamed(FactToday)->tell(question.asked), fromProfile);
}

std::optional<Value> languageEntry(const Question& question) {
  const auto& about = question.shown.About;
  return about && about->Kind == EntryKind::Language ? ifKnown(toldOfLanguage(question.asked)) : std::nullopt;
}

std::optional<Value> subject(const Question& question) {
  const Control& control = question.control;
  const Reading& reading = question.asked.reading;
  const bool text = question.typed;
  const Subject* const subject = subjectNamed(question.intent);
  // A yes or a no is none of several boxes: "Where may you work? Tick all that apply."
  if (!reading.whole || (control.Multiple && !control.LoneCheckbox() && subject && (subject->also & shared::closed)))
    return std::nullopt;
  if (question.intent == IntentSalary) {
    WishedPay pay = wishedPay(question.asked);
    if (!pay.value) return std::nullopt;
    const bool number = !text || typesNumber(control, question.said.all);
    return pay.fits || !number ? std::move(pay.value) : Value();
  }
  // Beside a choice may stand what it means: "Schwerbehinderung (GdB ab 50)".
  Asked asked = question.asked;
  Said core = question.said;
  if (text && !reading.core.empty()) {
    asked.question = asked.all = core.asks = core.all = reading.core;
    asked.texts = &core;
    asked.held = heldFor(question.intent, core, question.setting);
  }
  Value value = valueOf(question.intent, asked);
  if (!value) return std::nullopt;
  // Blank says as well that he'd rather not tell.
  if (text && control.Free && value.Source == fromDefaults && polarityOf(value) == Polarity::Declines) return Value();
  // "I do not need a visa": what is known about the visa is turned round.
  if (reading.reversed) value = turned(std::move(value));
  const Polarity polarity = polarityOf(value);
  // "If yes, give your ID; if no, mention NA"
  static const Pattern instead(words::otherwiseWrite);
  const std::string told = control.Label + " " + control.Help;
  if (const auto said = instead.find(told); text && said && polarity == Polarity::No) {
    value.Text = (*said)[1];
    return value;
  }
  if (reading.details && text && polarity != Polarity::No) return Value();
  const bool number = hasDigit(value.Text);  // "Yes, up to 25%"
  if (text && (polarity == Polarity::Yes || polarity == Polarity::No) && !number && !typesYesOrNo(question.said.asks))
    return Value();
  if (!text && (control.Kind != "combobox" || !control.Options.empty())) return value;
  return typedAnswer(question.asked, question.intent, std::move(value));
}

// ---- what his profile lists ---------------------------------------------------------------------------------------

using Tells = std::string (*)(const Asked&);

template <Tells tells>
std::optional<Value> told(const Question& question) {
  return ifKnown(answer(tells(question.asked), fromProfile));
}
// What he has written down for such questions.
template <Tells tells>
std::optional<Value> noted(const Question& question) {
  return ifKnown(answer(tells(question.asked), fromBank));
}
// Where one thing is wanted: a text, or one of several choices.
template <Tells tells>
std::optional<Value> one(const Question& question) {
  const Control& control = question.control;
  const bool wanted = control.Options.empty() ? control.Kind == "text" : !control.Multiple || control.Kind == "text";
  return wanted ? told<tells>(question) : std::nullopt;
}
// Where the choices themselves say what is asked.
template <Tells tells>
std::optional<Value> choice(const Question& question) {
  return question.control.Options.empty() ? std::nullopt : told<tells>(question);
}
template <Tells tells>
std::optional<Value> choices(const Question& question) {
  return question.control.Multiple ? told<tells>(question) : std::nullopt;
}
// However the question is worded, as long as it denies nothing and speaks of nobody else.
template <Tells tells>
std::optional<Value> situation(const Question& question) {
  const Asked& asked = question.asked;
  const bool plain = !asked.control.Multiple && !negates(asked.question, asked.tongue) && !speaksOfOthers(asked.all);
  return plain ? told<tells>(question) : std::nullopt;
}

std::optional<Value> runOut(const Question& question) {
  return mayHaveRunOut(question.asked) ? std::optional(Value()) : std::nullopt;
}

}  // namespace

const std::vector<Knower>& whoAnswers() {
  constexpr auto his = Knower::Word::His, toTheLetter = Knower::Word::ToTheLetter;
  static const std::vector<Knower> all{
      {"form", "what the form itself tells of a field: its unit, or a thing that he has said he lacks", form,
       toTheLetter},
      {"agreement", "what he has agreed to or declared for this very employer, in these very words", agreement,
       toTheLetter},
      {"this form", "what he has typed into this very form before", typedHere, toTheLetter},
      {"language", "what his profile says of the language that this entry of the form is about", languageEntry},
      {"his word", "his answer to this very question, as far as it holds", hisWord, his},
      {"date of signature", "today, behind where he signs", dateOfSignature},
      {"several things", "each of the things that one field wants: \"City and phone\"", severalThings, toTheLetter},
      {"that time", "what was true of the job that he had at a time, or at an employer, which it names", thatTime},
      {"that job", "a part of his present or last job, which the question names", thatJob},
      {"subject", "the subject that the question asks for: his answer to it, his profile, what that implies, a default",
       subject},
      {"which yes", "of \"Yes, and a car; Yes, but no car\" the one that is true of him who says yes", whichYes},
      {"his choices", "of several choices those that he has named to a like question", hisChoices, his},
      {"for so long", "the yes with as many years as he has: \"Yes, up to 2 years\"", yesForYears},
      {"referee", "a part of one of his referees", noted<toldOfReferee>},
      {"emergency contact", "a part of whom to call for him", noted<toldOfEmergencyContact>},
      {"another entry", "whether he has one more to tell", told<hasAnother>},
      {"may have run out", "nothing: whether an old certificate still counts only he knows", runOut},
      {"refused", "a no to work that he has ruled out", one<refusedByWishes>},
      {"permit", "the choice that stands in his own words about his permission to work", one<toldByPermit>},
      {"years of a tool", "for how long he has used one that his profile lists", one<yearsOfListed>},
      {"degree", "whether he has one in the subject that the question names", one<degreeIn>},
      {"course", "when and where he took the one that the question names", one<toldOfCourse>},
      {"employer", "when he came to or left the one that the question names", one<toldOfEmployer>},
      {"skill", "a yes to one that he lists", one<skillListed>},
      {"certificate", "a yes to one that he lists", one<certificateListed>},
      {"paper", "the date or the number of the one that the question names", one<toldOfPapers>},
      {"page", "his page on the site that the question names", one<pageListed>},
      {"entry", "the choice that one of his certificates, skills, jobs or courses bears out", one<toldByEntry>},
      {"wishes", "what he wants, in his own words about himself", one<toldByWishes>},
      {"day of a paper", "since when or until when a certificate of his counts", one<dateOfPaper>},
      {"Dutch level", "his degree as Dutch forms count it", one<dutchLevelHeld>},
      {"highest degree", "his highest degree with what it was in", one<highestDegreeIn>},
      {"fact", "what his profile tells beyond the subjects: see factPrefix", fact},
      {"called alike", "the choice that is called like something he has", choice<calledAlike>},
      {"the listed one", "the only choice that his profile lists", choice<theListedOne>},
      {"entries", "all choices that his certificates, skills and jobs bear out", choices<toldByEntries>},
      {"employment", "whether he is employed, as the choices say it", situation<employmentSituation>},
      {"place of the job", "the employer's place that lies in the posting's town", situation<placeOfJob>},
      {"moving", "whether he lives nearby or would move, as the choices say it", situation<movingSituation>},
      {"his word elsewhere", "his answer to this question where it was put to him by or for another one, marked",
       hisWordElsewhere},
      {"its own part", "\"Employer's town\": what the name of a job or a course stands before", underItsName},
      {"one of several", "whichever of the things it would take is known: \"GitHub or portfolio\"", oneOfSeveral,
       toTheLetter},
      {"both halves", "a yes where both are true: \"Do you have a licence and a car?\"", bothHalves},
      {"two languages", "a form that asks the same in two of them", twoLanguages, toTheLetter},
      {"alike", "his answer to a question that is worded alike, marked", alike}};
  return all;
}

}  // namespace quillon::answers
