#pragma once
// What forms ask for: one row for each subject. It tells by which words the subject is known, what an answer to it
// holds for, where that lives, how an option is chosen for it and how it is learned. The rows stand in subjects/, each
// with its relatives.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/options.h"
#include "answers/shared_words_internal.h"
#include "answers/vocabulary_internal.h"

namespace quillon::answers {

struct Asked;
struct Known;
struct Value;

// How far an answer goes; its key says so (see answerKey).
enum class Holds { Everywhere, Country, Pay, Language, Tool, Company, Hours };

// Kinds of controls, as a set.
using Kinds = uint16_t;
namespace kind {
inline constexpr Kinds text = 1, textarea = 2, select = 4, combobox = 8, radio = 16, buttons = 32, checkbox = 64,
                       file = 128, other = 256;
inline constexpr Kinds choices = checkbox | radio | select | combobox | buttons;
inline constexpr Kinds typed = text | textarea | select | combobox | radio | buttons;
inline constexpr Kinds anyButFile = 511 & ~file;
}  // namespace kind

// The subject is guessed for a control of these kinds by the words' `guess`.
struct Guess {
  Kinds kinds = 0;
  Vocabulary words;
};

// What his answers to a subject are beside their text.
namespace trait {
inline constexpr uint32_t byDefault = 1;   // the answer sheet has one that he never gave
inline constexpr uint32_t onlyHis = 2;     // neither a similar question's answer nor the service's may stand in
inline constexpr uint32_t inProfile = 4;   // the profile tells it: what he says against it on one form is for that one
inline constexpr uint32_t narrow = 16;     // a fact beside an intent that asks for nearly the same
inline constexpr uint32_t identifies = 8;  // a number that identifies him: it never travels to the service
inline constexpr uint32_t reworded = 32;   // a fact whose `value` says what he told in the form's own way
}  // namespace trait

struct Given;  // an answer on its way into the profile, see learn_internal.h

struct Subject {
  std::string_view intent;    // an intent, or a fact (see facts_internal.h)
  std::string_view key = {};  // of his saved answer; empty: he has none beside the profile
  Holds holds = Holds::Everywhere;
  uint32_t traits = 0;
  std::vector<Guess> guesses = {};                 // without one: its words' `guess`, for any control but a file
  uint32_t also = 0;                               // the shared lists that go with its words, beside theirs
  Vocabulary words = {};                           // from words/*.txt
  std::string (*profile)(const Known&) = nullptr;  // the part of the profile where it lives
  // What is known. Without a function: the saved answer, else what the profile says, implies or assumes.
  Value (*value)(const Asked&) = nullptr;
  // The same for a fact: the very label where the control shows its options.
  std::string (*tell)(const Asked&) = nullptr;
  // The option for an answer, or -1. Without a function: one that says what the answer says and no more.
  int (*choose)(std::string_view value, const OptionTexts& options, std::string_view question) = nullptr;
  // Puts an answer where all questions of the subject find it. Nothing when it can't be used like that. Without a
  // function: under the subject's key.
  std::optional<std::string_view> (*learn)(Given&) = nullptr;
  std::string_view file = {};  // subjects/NAME.cpp, whose words stand in words/NAME.txt; told by subjects()

  bool is(uint32_t trait) const { return (traits & trait) != 0; }
};

// All of them, narrow ones before broad ones.
const std::vector<Subject>& subjects();
const Subject* subjectNamed(std::string_view intent);  // null when there is none

// The rows of each file.
std::vector<Subject> consentSubjects();
std::vector<Subject> permissionSubjects();
std::vector<Subject> citizenshipSubjects();
std::vector<Subject> ageSubjects();
std::vector<Subject> nameSubjects();
std::vector<Subject> contactSubjects();
std::vector<Subject> identitySubjects();
std::vector<Subject> documentSubjects();
std::vector<Subject> placeSubjects();
std::vector<Subject> paySubjects();
std::vector<Subject> movingSubjects();
std::vector<Subject> workplaceSubjects();
std::vector<Subject> demandSubjects();
std::vector<Subject> wantedWorkSubjects();
std::vector<Subject> workSubjects();
std::vector<Subject> noticeSubjects();
std::vector<Subject> historySubjects();
std::vector<Subject> experienceSubjects();
std::vector<Subject> yearsSubjects();
std::vector<Subject> schoolSubjects();
std::vector<Subject> educationSubjects();
std::vector<Subject> languageSubjects();
std::vector<Subject> skillSubjects();
std::vector<Subject> employerSubjects();
std::vector<Subject> surveySubjects();

}  // namespace quillon::answers
