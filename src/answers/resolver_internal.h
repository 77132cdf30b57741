#pragma once
// One question of a form, read once. Whoever may know its answer (see who_answers.cpp) goes by this record and looks at
// no text of the form again; who needs to know more about a question adds a member here.
#include <string_view>
#include <vector>

#include "answers/known_internal.h"
#include "answers/reading_internal.h"
#include "answers/resolver.h"
#include "answers/statements.h"

namespace quillon::answers {

struct Question {
  Question(const Resolver& resolver, const Known& known, std::string_view intent, std::string_view label,
           const Control& control);
  Question(const Question&) = delete;

  const Resolver& resolver;
  const std::string_view intent;  // the subject that it asks for, as Describe found it; may be empty
  const std::string_view label;   // with which his answer to it is kept
  const Control& written;         // as it stands in the form
  const Control control;          // its texts in English, where they are in none of the languages that are read as such
  const Said said;                // what asks, and what only stands around that
  const Tongue tongue;            // of the form: answers are typed in it
  const Setting setting;          // what of the job and of him decides how far an answer holds
  const Asked asked;              // the part of this record that the subjects go by, with how far an answer holds
  const Statement statement;      // what an answer to it would make him agree to, declare or promise
  const Reading reading;          // whether it asks for its subject and nothing else, and whether a yes to it means no
  const bool typed;               // it takes a text, and no choice
};

Setting settingOf(const Known& known, const Control& control);

// The record in a few lines, to be read by people.
std::vector<std::string> howRead(const Question& question);

// Whether a yes or a no alone is no answer there: "Which programs have you used?"
bool wantsMore(const Question& question, std::string_view text);
// The same, or a text names other pay than he has.
bool contradicts(const Question& question, std::string_view text);
// By the subject alone, whatever else the question says.
Value valueOf(std::string_view intent, const Asked& asked);

// What is written about a control, the most telling text first.
struct Written {
  const std::string name, readable, together;
  std::vector<std::string_view> texts;
  Written(const Control& control, std::string_view label);
  Written(const Written&) = delete;
};

// Who may know an answer. Nothing: he doesn't, and the next one is asked. An empty value: the question is his, and it
// stays open.
struct Knower {
  std::string_view name, says;
  std::optional<Value> (*answer)(const Question& question);
  // The candidate's own word to this very question stands, whatever the question seems to want; what he has typed into
  // this very form even letter by letter.
  enum class Word { Others, His, ToTheLetter } word = Word::Others;
};
// All of them, in the order in which they are asked.
const std::vector<Knower>& whoAnswers();

// Nothing for an empty one.
inline std::optional<Value> ifKnown(Value value) { return value ? std::optional(std::move(value)) : std::nullopt; }

// ---- what he has said before (said_before.cpp) --------------------------------------------------------------------

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value);

// "Salary", and beside it "What your employer pays you": what he said to the label alone answers something else.
bool turnedByHelp(std::string_view label, const Control& control, const Said& said, std::string_view company,
                  std::string_view country);

// His answer to this very question; loose where it was another employer or another job that asked.
Value savedFor(const Question& question);

// Rows of the table in who_answers.cpp.
std::optional<Value> agreement(const Question& question);
std::optional<Value> typedHere(const Question& question);
std::optional<Value> hisWord(const Question& question);
std::optional<Value> hisChoices(const Question& question);
std::optional<Value> hisWordElsewhere(const Question& question);
std::optional<Value> alike(const Question& question);

// ---- questions for more than one thing, or for a part of one that they name (things_asked.cpp) --------------------
// Each part is put to the resolver as a question of its own.

std::optional<Value> severalThings(const Question& question);  // things_asked.cpp
std::optional<Value> thatJob(const Question& question);
std::optional<Value> oneOfSeveral(const Question& question);  // halves_asked.cpp
std::optional<Value> bothHalves(const Question& question);
std::optional<Value> twoLanguages(const Question& question);
// "Yes, up to 2 years; Yes, longer; No" to "Have you worked in a hotel?": the one for as long as he did.
std::optional<Value> yesForYears(const Question& question);
// Of "Yes, and a car; Yes, but no car; No" the one that is true of him who said yes.
Value whichYes(const Question& question);

std::optional<Value> underItsName(const Question& question);
// What it asks of the job that he had at a time which it names; empty where it asks for anything else.
Value ofThatTime(const Question& question);  // halves_asked.cpp

// "Employer name and town", below a heading over his jobs.
std::optional<OfHistory> severalOfEntry(const Resolver& resolver, const Control& control);

}  // namespace quillon::answers
