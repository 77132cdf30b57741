#pragma once
// What each word of a question does for a subject: a question is understood when all are accounted for. All texts are
// normalised.
#include <string>
#include <string_view>
#include <vector>

#include "answers/tongues_internal.h"

namespace quillon::answers {

struct Span {
  size_t from, to;
  bool operator==(const Span&) const = default;
  bool holds(const Span& other) const { return from <= other.from && other.to <= to; }
};

// What the words of a question do for a subject.
struct Accounts {
  std::vector<Span> known, turns, others;
  bool needed = false, alsoNeeded = false;  // one of those that must be there is

  bool explain(const Span& part) const;
  // "without restrictions" is one thing, and no denial.
  bool inPhrase(const Span& part) const;
};

// `together`: what a job demands is read with the question, and asks for nothing more.
Accounts accountsOf(size_t row, std::string_view normal, Tongue tongue, bool together);

// All places of a phrase.
void addPhrase(std::vector<Span>& spans, std::string_view normal, std::string_view phrase);
// The names of places, with the codes of their states. Of the job's town nobody else may know that it is one.
void addPlaces(std::vector<Span>& known, std::string_view normal, std::string_view question,
               const std::vector<std::string>& here);

// Whether nobody knows what a yes would answer, because something else is denied than what is asked.
bool turnsAnotherThing(std::string_view normal, const std::vector<Span>& turns);
// How often a question is turned round. What overlaps does it once.
size_t timesTurned(std::vector<Span> turns);

bool isNumber(std::string_view word);
bool hasNumber(std::string_view normal);

// Whether every word of a text is harmless, belongs to the intent's subject or stands in the other text.
bool saysNoMore(std::string_view intent, std::string_view normal, std::string_view other);

}  // namespace quillon::answers
