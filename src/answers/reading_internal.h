#pragma once
// What a question says, word by word. The rules guess its subject from a few words; here every other word must be
// accounted for too, or nobody can say what it really asks.
#include <string>
#include <string_view>
#include <vector>

#include "answers/sentences_internal.h"
#include "answers/tongues_internal.h"

namespace quillon::answers {

struct Reading {
  bool whole = false;     // it asks for the intent's subject and nothing else
  bool general = false;   // and it names no place or number either, where these would change the answer
  bool reversed = false;  // a yes to it is a no to the subject: "Would it be a problem to relocate?"
  bool details = false;   // with a yes it wants more than a yes: "If so, who?"
  bool sure = false;      // every word of it is known
  bool speaks = false;    // it speaks of the subject, whatever it asks
  // It asks what he is to an employer, but names none and doesn't mean the one who asks: "Have you ever worked in a
  // hotel?"
  bool elsewhere = false;
  // What no list of the subject holds: a name where it takes one ("years of Tableau"), else what keeps the question
  // from being understood.
  std::string unknown = {};
  std::string core = {};  // what asks, where the rest only says why: "Phone (So that the home manager can ring you)"
};
// Only what asks is read, unless it points to what stands beside it: "Does that suit you?" The company is the
// employer's name and may be empty.
Reading read(std::string_view intent, const Said& said, std::string_view company, Tongue tongue);

// Whether a question means the employer who asks, or one that it names, where its subject is his relation to one. True
// for any other subject.
bool meansEmployer(std::string_view intent, std::string_view question, std::string_view company);

// The subject, or the fact, that is asked for and nothing else. Its intent is empty when there is none.
struct Sole {
  std::string_view intent = {};
  Reading reading = {};
  // Whether its answer depends neither on where the job is nor on who offers it.
  bool isTrueAnywhere() const;
};
Sole soleSubject(std::string_view label, std::string_view company, Tongue tongue);

// What a control asks for, but no fact. The rules guess it from its texts (see Classify); the first guess counts that
// the question bears out. Another one stays, with a reading that isn't whole, only where nobody but the candidate may
// answer.
struct Recognised : Sole {
  bool guessed = false;  // the rules found something
};
Recognised recognise(std::string_view kind, const std::vector<std::string_view>& texts, const Said& said,
                     std::string_view company, Tongue tongue);

// For each row of subjects() how many of a question's words are its own; less than one for a word that others have,
// too.
std::vector<double> ownWordsIn(const Said& said);

// Whether a subject or a fact accounts for each word of what is said, as it stands.
bool isUnderstood(const Said& said);

// "Number", "Data": only what stands beside it says of what.
bool namesNothing(std::string_view label);

// "If yes, which one?", normalised: nobody else answers it.
bool asksMoreOfYes(std::string_view normal);

// The subjects without an intent of their own (see facts_internal.h) that a normalised question may be about.
std::vector<std::string_view> factsNamed(std::string_view normal);

}  // namespace quillon::answers
