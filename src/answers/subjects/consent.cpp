#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/sentences_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/consent_internal.h"
#include "answers/words/shared_internal.h"

// What he agrees to, and the documents that a form takes.
namespace quillon::answers {
namespace {

// The day on which he signs. A field for dates takes the word, and so it is the day on which the form is sent.
std::string dateToday(const Asked& asked) {
  return typesDay(asked.control) ? "today" : asked.candidate().now.local().rfc3339().substr(0, 10);
}

}  // namespace

bool namesMore(std::string_view text) {
  static const Pattern more(fmt::format("{}|{}|{} (?:\\w+ )?{}", patternOf(words::news), patternOf(words::later),
                                        patternOf(words::others), patternOf(words::jobsAndCompanies))),
      sharing(patternOf(words::sharedWith)),
      denial(R"(\b(?:no|not|never|nao|nicht|keine?|pas|non|niet|geen|nie|inte|ej|ikke)\b)");
  // "I may withdraw it, with effect for the future"
  if (more.matches(text::replaceAll(Normalize(text), "effect for the future", ""))) return true;
  // "My data won't be passed on to third parties"
  return std::ranges::any_of(sentencesOf(text), [](std::string_view sentence) {
    const std::string normal = Normalize(sentence);
    return sharing.matches(normal) && !denial.matches(normal);
  });
}

std::vector<Subject> consentSubjects() {
  return {
      {.intent = IntentRecruitmentDataConsent,
       .key = "recruitment_data_consent",
       .traits = trait::onlyHis,
       .guesses = {{kind::choices, words::recruitmentDataConsent.more(
                                       {.guess = words::consent,
                                        .guessWith = words::privacyWords,
                                        .guessUnless = together({words::otherConsents, words::attestation})})}},
       .words = words::recruitmentDataConsent},
      {.intent = IntentIgnore, .guesses = {{kind::file, words::ignore}}},
      {.intent = IntentCoverLetterFile, .guesses = {{kind::file, words::coverLetterFile}}},
      {.intent = IntentResume, .guesses = {{kind::file, words::resume}}},
      {.intent = IntentCoverLetterText,
       .traits = trait::onlyHis | trait::inProfile,
       .guesses = {{kind::textarea, words::coverLetterText}},
       .words = words::coverLetterText,
       .profile = [](const Known& known) { return std::string(known.coverLetterText); }},
      {.intent = FactOwnStatement, .words = words::ownStatement},
      {.intent = FactToday, .words = words::today, .tell = dateToday},
  };
}

}  // namespace quillon::answers
