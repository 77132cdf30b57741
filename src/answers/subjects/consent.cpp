#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/words/consent_internal.h"
#include "answers/words/shared_internal.h"

// What he agrees to, and the documents that a form takes.
namespace quillon::answers {
namespace {

// The day on which he signs. A field for dates takes the word, and so it is the day on which the form is sent.
std::string today(const Asked& asked) {
  return typesDay(asked.control) ? "today" : asked.candidate().now.local().rfc3339().substr(0, 10);
}

}  // namespace

std::vector<Subject> consentSubjects() {
  return {
      {.intent = IntentRecruitmentDataConsent,
       .key = "recruitment_data_consent",
       .traits = trait::onlyHis,
       .guesses = {{kind::choices, words::recruitmentDataConsent.more(
                                       {.guess = words::consent,
                                        .guessWith = words::privacyWords,
                                        .guessUnless = together({words::otherConsents, words::attestation})})}},
       .also = shared::employer,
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
      {.intent = FactToday, .words = words::today, .tell = today},
  };
}

}  // namespace quillon::answers
