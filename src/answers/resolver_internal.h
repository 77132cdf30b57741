#pragma once
// One question of a form, read once. Whoever may know its answer (see who_answers.cpp) goes by this record and looks at
// no text of the form again; who needs to know more about a question adds a member here.
#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "answers/career.h"
#include "answers/known_internal.h"
#include "answers/reading_internal.h"
#include "answers/resolver.h"
#include "answers/statements.h"

namespace quillon::answers {

class Question {
 public:
  // As it stands in a form. `mapped` is the intent that the service named for it: it counts where the texts tell none.
  Question(const Known& known, const Control& control, std::string_view mapped = {});
  // One whose subject and label were read before.
  Question(const Known& known, const Control& control, std::string_view intent, std::string label);
  Question(const Question&) = delete;

  const Control& shown;       // as it stands in the form
  const Control control;      // its texts in English, where they are in none of the languages that are read as such
  const Setting setting;      // what of the job and of him decides how far an answer holds
  std::string label;          // with which his answer to it is kept
  std::string_view intent;    // the subject that it asks for; may be empty
  const Said said;            // what asks, and what only stands around that
  const Tongue typedIn;       // the form's language, in which answers are typed
  const Statement statement;  // what an answer to it would make him agree to, declare or promise
  const bool typed;           // it takes a text, and no choice
  Asked asked;  // the part of this record that the subjects go by: how it asks, and how far an answer holds

  // The facts (see facts_internal.h) that it asks for and nothing else.
  const std::vector<Sole>& facts() const;
  bool asksFor(std::string_view fact) const { return std::ranges::find(facts(), fact, &Sole::intent) != facts().end(); }
  // His answer to this very question; loose where it was another employer or another job that asked.
  const Value& before() const;

 private:
  void findSubject(std::string_view mapped);
  void readFor(Reading reading);

  mutable std::optional<std::vector<Sole>> facts_;
  mutable std::optional<Value> before_;
};

Setting settingOf(const Known& known, const Control& control);

// The one subject, or fact, of a text in the same form; or empty.
std::string_view subjectOf(const Question& question, std::string_view text);

// The record in a few lines, to be read by people.
std::vector<std::string> howRead(const Question& question);

// Whether a yes or a no alone is no answer there: "Which programs have you used?"
bool wantsMore(const Question& question, std::string_view text);
// The same, or a text names other pay than he has.
bool contradicts(const Question& question, std::string_view text);
// By the subject alone, whatever else the question says.
Value valueOf(std::string_view intent, const Asked& asked);

// The questions whose answers make the answer to another one: "City and phone". The resolver asks them.
struct Parts {
  struct Told {
    Value value;
    std::vector<int> picks;  // the options that it picks
  };
  std::vector<Control> questions;
  std::function<std::optional<Value>(const std::vector<Told>&)> together;
  std::shared_ptr<const Candidate> who = nullptr;  // him as he was at another time
};

// Who may know an answer. Nothing: he doesn't, and the next one is asked. An empty value: the question is his, and it
// stays open.
struct Knower {
  using Answers = std::optional<Value> (*)(const Question& question);
  // `unfit` is the first answer that none of the options says.
  using Asks = std::optional<Parts> (*)(const Question& question, const Value& unfit);

  std::string_view name, says;
  std::variant<Answers, Asks> answer;
  // The candidate's own word to this very question stands, whatever the question seems to want; what he has typed into
  // this very form even letter by letter.
  enum class Word { Others, His, ToTheLetter } word = Word::Others;
};
// All of them, in the order in which they are asked.
const std::vector<Knower>& whoAnswers();

// Nothing for an empty one.
inline std::optional<Value> ifKnown(Value value) { return value ? std::optional(std::move(value)) : std::nullopt; }

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value);

// "Salary", and beside it "What your employer pays you": what he said to the label alone answers something else.
bool turnedByHelp(std::string_view label, const Control& control, const Said& said, std::string_view company,
                  std::string_view country);

// ---- rows of the table in who_answers.cpp -------------------------------------------------------------------------

// What he said to a fact's question, else what the profile tells: the very label where the control shows its options
// (facts_told.cpp).
std::optional<Value> fact(const Question& question);
// What he has said before (said_before.cpp).
std::optional<Value> agreement(const Question& question);
std::optional<Value> typedHere(const Question& question);
std::optional<Value> hisWord(const Question& question);
std::optional<Value> hisChoices(const Question& question);
std::optional<Value> hisWordElsewhere(const Question& question);
std::optional<Value> alike(const Question& question);

// Questions for more than one thing, or for a part of one that they name.
std::optional<Parts> severalThings(const Question& question, const Value& unfit);  // things_asked.cpp
std::optional<Value> thatJob(const Question& question);
std::optional<Value> underItsName(const Question& question);
std::optional<Parts> thatTime(const Question& question, const Value& unfit);  // halves_asked.cpp
std::optional<Parts> whichYes(const Question& question, const Value& unfit);
std::optional<Parts> yesForYears(const Question& question, const Value& unfit);
std::optional<Parts> oneOfSeveral(const Question& question, const Value& unfit);
std::optional<Parts> bothHalves(const Question& question, const Value& unfit);
std::optional<Parts> twoLanguages(const Question& question, const Value& unfit);

// What a control asks of one job or school, where the heading over it names such, or as if one of this kind did.
std::optional<OfHistory> entryAsked(const Known& known, const Control& control,
                                    std::optional<EntryKind> kind = std::nullopt);

}  // namespace quillon::answers
