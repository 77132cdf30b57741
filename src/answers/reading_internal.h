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
  std::string tool = {};  // the one name that no list holds, where the subject takes one: "years of Tableau"
  std::string core =
      {};  // what asks, where all the rest only says why: "Phone (So that the home manager can ring you)"
};
// Only what asks is read, unless it points to what stands beside it: "Does that suit you?" The company is the
// employer's name and may be empty.
Reading read(std::string_view intent, const Said& said, std::string_view company, Tongue tongue);

// What a control asks for. The rules guess it from its texts (see Classify); the first guess counts that the question
// bears out. Another one stays only where nobody but the candidate may answer.
struct Recognised {
  std::string_view intent;
  bool guessed = false;     // the rules found something
  bool understood = false;  // and the question says nothing else
};
Recognised recognise(std::string_view kind, const std::vector<std::string_view>& texts, const Said& said,
                     std::string_view company, Tongue tongue);

// The subject, or the fact, that a label asks for and nothing else. Its intent is empty when there is none.
struct Sole {
  std::string_view intent;
  Reading reading;
  // Whether its answer depends neither on where the job is nor on who offers it.
  bool isTrueAnywhere() const;
};
Sole soleSubject(std::string_view label, std::string_view company, Tongue tongue);

// Whether a subject or a fact accounts for each word of what is said, as it stands.
bool isUnderstood(const Said& said);

// "Number", "Data": only what stands beside it says of what.
bool namesNothing(std::string_view label);

// "If yes, which one?", normalised: nobody else answers it.
bool asksMoreOfYes(std::string_view normal);

// The subjects without an intent of their own (see facts_internal.h) that a normalised question may be about.
std::vector<std::string_view> factsNamed(std::string_view normal);

}  // namespace quillon::answers
