#pragma once
// What the program knows of a candidate's answers: those he saved, his profile, and the defaults. Nobody is asked.
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "answers/career.h"
#include "answers/form.h"
#include "answers/scopes.h"
#include "answers/value.h"
#include "store/application_records.h"

namespace quillon::answers {

struct Asked;
struct Known;
struct Reading;
struct Said;
struct Setting;
struct Statement;

// A profile prepared for looking up answers. Costs some work once; the resolvers of many jobs share it.
class Candidate;
std::shared_ptr<const Candidate> Prepare(const profile::Profile& profile, const Time& now = Time::now());

// Answers the questions of one job's form. Never changes; any thread may ask.
class Resolver {
 public:
  explicit Resolver(const Applicant& applicant);
  Resolver(std::shared_ptr<const Candidate> candidate, jobs::Job job, std::string coverLetterText = "");

  const profile::Profile& Profile() const;
  const jobs::Job& Job() const { return job_; }

  // The answer to a question of this intent, by the intent's own rule.
  Value ValueOf(std::string_view intent, std::string_view label) const;

  // What goes into a control without asking anybody: the answer saved for this very question, else that of its intent
  // if the question asks for nothing else, else one saved for a question worded alike. Texts are in the form's
  // language. A salary in another currency than the question's is left out where only a number fits. The label is the
  // one that Describe gives.
  Value Want(std::string_view intent, std::string_view label, const Control& control) const;

  // What a question asks of one job or school, where the heading over it names such.
  std::optional<OfHistory> AskedOfHistory(const Control& control) const;

  // Whether one that takes several choices offers something that he has: left blank it would deny that.
  bool ListsHis(const Control& control) const;

  // Which of his educations a form is told by this control, where it asks for his degree.
  std::optional<size_t> DegreeTold(const Control& control) const;

  // Whether an answer of the service says something else than the candidate did, or no more than a yes where that
  // answers nothing. It isn't used then.
  bool Contradicts(std::string_view intent, std::string_view label, const Control& control,
                   std::string_view said) const;

  // The record of a control that is still to be filled: label, type, intent, answer key and scope, options. `mapped` is
  // the intent that the service named for it: it counts where the texts tell none.
  store::FieldResult Describe(const Control& control, std::string_view mapped = {}) const;

  // Whether a question asks for its intent's subject and nothing else, or for the opposite and nothing else: one answer
  // then goes to all such questions. A place, a number of days or a percentage makes it another one.
  enum class Asks { More, Subject, Opposite };
  Asks AsksFor(std::string_view intent, std::string_view label) const;

  // What of the job the answers to this intent depend on, for example its currency. Empty where it doesn't matter.
  std::string_view JobPart(std::string_view intent) const;
  // Under which key the answer to a question of this job is kept.
  Scope ScopeOf(std::string_view intent, std::string_view label) const;

 private:
  Known known() const;
  Setting setting(const Control& control) const;
  Said saidIn(std::string_view label, const Control& control) const;
  Asked asked(std::string_view intent, const Said& said, const Control& control) const;
  Value valueOf(std::string_view intent, const Asked& asked) const;
  Value wanted(std::string_view intent, std::string_view label, const Control& control) const;
  Value ordinary(std::string_view intent, std::string_view label, const Control& control) const;
  // Whether a yes or a no alone is no answer there: "Which programs have you used?"
  bool asksForMore(std::string_view label, const Control& control, std::string_view text) const;
  // What he said to a question that is worded alike.
  Value inOtherWords(std::string_view intent, std::string_view label, const Control& control, const Said& said) const;
  // "University and degree" wants both of them or nothing, whichever of them `one` is.
  Value allOf(std::string_view label, const Control& control, Value one) const;
  std::optional<OfHistory> severalOfEntry(const Control& control) const;
  // "Employer / Position" isn't one thing with two names: "Employer and Position".
  std::string withBothOfJob(std::string_view label, const Control& control) const;
  // "School and course" below no heading: what the entry says that would stand below one. Nothing where it isn't asked.
  std::optional<Value> ofEntry(const std::vector<std::string_view>& things, const Control& control,
                               std::string_view only = {}) const;
  // "Employer's town", "Course title": what the name of the entry stands before.
  Value underItsName(std::string_view label, const Control& control) const;
  // "Town of your present employer": what it asks of the job that it names. Nothing where it asks for no part of one.
  std::optional<OfHistory> ofNamedJob(std::string_view label, const Control& control) const;
  // What it asks of the job that he had at a time which it names; empty where it asks for anything else.
  Value ofThatTime(std::string_view label, const Control& control) const;
  // What a form in two languages asks: "Plazo de incorporación / Notice period", with "15 días / 15 days".
  Value askedTwice(std::string_view label, const Control& control) const;
  // What he has said to this very text, to this employer. Only a consent to the handling of an application's data may
  // be one that he gives to all.
  Value saidTo(const Statement& statement) const;
  // Whom every employer may ask about him, or may not.
  Value letsAsk(std::string_view question) const;
  // The answer that he saved for this very question.
  Value savedFor(std::string_view intent, std::string_view label, const Said& said, const Control& control) const;
  // What he answered to one of the names by which a question asks for one thing: "Suburb / Town".
  Value saidUnderOneName(std::string_view intent, std::string_view label) const;
  // The answer to a question that asks for the intent and nothing else; empty when it can't be given like that. Nothing
  // when there is none.
  std::optional<Value> understood(const Reading& reading, std::string_view intent, const Said& said,
                                  const Control& control) const;
  // "GitHub or portfolio": of several things that are his one will do.
  Value eitherOf(std::string_view label, const Control& control) const;
  // "Do you have a licence and a car?": a yes when he has both.
  Value bothOf(std::string_view label, const Control& control) const;
  // Of "Yes, and a car; Yes, but no car; No" the one that is true of him who said yes.
  Value whichYes(std::string_view label, const Control& control) const;
  // "Yes, up to 2 years; Yes, longer; No" to "Have you worked in a hotel?": the one for as long as he did.
  Value yesForYears(std::string_view question, const Control& control) const;
  // The answer to a question of its own, where it is sure.
  std::optional<bool> knows(std::string_view question) const;
  Reading readingOf(std::string_view intent, std::string_view label, const Said& said, const Control& control) const;

  std::shared_ptr<const Candidate> candidate_;
  jobs::Job job_;
  std::string coverLetterText_, country_, currency_;  // the job's country and currency
};

}  // namespace quillon::answers
