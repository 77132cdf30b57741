#pragma once
// What the program knows of a candidate's answers: those he saved, his profile, and the defaults. Nobody is asked.
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/career.h"
#include "answers/form.h"
#include "answers/scopes.h"
#include "answers/value.h"
#include "store/application_records.h"

namespace quillon::answers {

struct Known;
struct Knower;
class Question;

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

  // What goes into a control without asking anybody. Who is asked for it, and in which order, stands in
  // who_answers.cpp. Texts are in the form's language. A salary in another currency than the question's is left out
  // where only a number fits. The label is the one that Describe gives.
  Value Want(std::string_view intent, std::string_view label, const Control& control) const;

  // The same for a control that wasn't described before.
  Value Ask(const Control& control) const;

  // Why that is the answer, for whoever changes words.
  struct Heard;
  struct Reasons {
    std::vector<std::string> HowRead;  // a line for each part of the record
    std::vector<Heard> Asked;          // in that order
    Value Answer;
  };
  struct Heard {
    std::string_view who, mayTell;
    std::optional<Value> said;        // nothing where he doesn't know
    std::string_view against = {};    // why it isn't the answer
    std::vector<Reasons> parts = {};  // the questions whose answers he has put together
  };
  Reasons Why(const Control& control) const;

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
  Value answerTo(const Question& question, Reasons* why = nullptr) const;
  std::optional<Value> said(const Knower& knower, const Question& question, const Value& unfit,
                            std::vector<Reasons>* why) const;

  std::shared_ptr<const Candidate> candidate_;
  jobs::Job job_;
  std::string coverLetterText_, country_, currency_;  // the job's country and currency
};

}  // namespace quillon::answers
