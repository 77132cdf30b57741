#pragma once
// Which of the sentences around a field asks.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/form.h"
#include "answers/tongues_internal.h"
#include "jobs/jobs.h"

namespace quillon::answers {

struct Said {
  std::string asks;                    // what wants an answer
  std::string beside;                  // what stands around it: it changes no yes into a no
  std::string all;                     // both, in their order
  std::vector<std::string> here = {};  // names of the job's town, normalised: not all of them are known as places
  bool points = false;                 // the question is nothing without what stands beside it
  std::optional<Tongue> other = {};    // the form is in this language; what it says stands here in English
  bool translated = false;             // so it does, whether or not answers can be typed in the form's language
  bool defined = false;                // a text beside the label says what is asked, and not how things are
};
// "Nombre(s)" is "Nombre", "funcionário(a)" is "funcionário".
std::string withoutEndings(std::string_view label);
// "Job title (Of your last manager)": the label of a field whose help text makes another question of it.
std::string withHelp(std::string_view label, const Control& control);
std::string_view withoutHelp(std::string_view label, const Control& control);

// The label with the statement of a lone box, the help text, and a heading that names other people.
Said saidBy(std::string_view label, const Control& control);
Said saidBy(std::string_view label);
// The same for a job: where a question names its title or its town, it speaks of the job.
Said saidOf(std::string_view label, const Control& control, const jobs::Job& job);

// "Not in the U.S. yet? Tell us. (Optional)" is three sentences, each with the sign that ends it.
std::vector<std::string_view> sentencesOf(std::string_view text);
bool asks(std::string_view sentence);

// "Did you go to university?" wants a yes or a no, and no name.
bool opensWithVerb(std::string_view question);

// Questions that say nothing without the sentence before them (pointing_back.cpp). "We only hire people who live in
// Ireland. Is that you?" asks "Do you live in Ireland?", and "We ask everybody for their first language. What is
// yours?" for his. Empty when the question doesn't point back, or the statement tells nothing.
std::string askedBefore(std::string_view question, std::string_view statement);

// "Você tem disponibilidade?", "Are you available?": for what, stands beside it.
bool asksForReadiness(std::string_view question);

}  // namespace quillon::answers
