// Questions that real forms ask, with what four candidates would accept as answers, and corrections of theirs with what
// later questions may get then.
#include <gtest/gtest.h>

#include "answers/trial_cases.h"
#include "base/files.h"

namespace quillon::answers {
namespace {

const files::fs::path data = files::fs::path(QUILLON_TEST_DATA) / "recorded";
const Time then = Time::fromCivil(2026, 12, 26);  // their answers count years and notice periods from this day

template <class Record>
Record recorded(const files::fs::path& name) {
  return json::read<Record>(*files::read(data / name)).value();
}

std::map<std::string, profile::Profile> candidates() {
  std::map<std::string, profile::Profile> all;
  for (const auto& entry : files::fs::directory_iterator(data / "candidates"))
    all[entry.path().stem().string()] = recorded<profile::Profile>(entry.path());
  return all;
}

// How many of the questions that a profile answers are answered, in percent. None may be answered wrongly.
int answeredOf(const char* file) {
  int right = 0, answerable = 0;
  const auto people = candidates();
  for (const Case& asked : recorded<std::vector<Case>>(file))
    for (const auto& [who, profile] : people) {
      const auto known = asked.Right.find(who);
      const std::vector<std::string> accepted = known == asked.Right.end() ? std::vector<std::string>() : known->second;
      const Answered answer = answerTo(asked, profile, then);
      const bool fits = isRight(accepted, answer.Text);
      EXPECT_TRUE(fits || answer.Text.empty() || answer.Marked)
          << asked.Label << "\n  " << who << " gets " << answer.Text << " [" << answer.By << "]";
      // Where blank is right, too, nobody needs an answer.
      const bool needed = !accepted.empty() && !isRight(accepted, "");
      answerable += needed;
      right += needed && fits;
    }
  EXPECT_GT(answerable, 500);
  return right * 100 / std::max(answerable, 1);
}

TEST(RecordedQuestions, MostAreAnsweredAndNoneWrongly) { EXPECT_GE(answeredOf("questions.json"), 80); }

// As forms of small employers in thirteen languages word them. A third only looks like what a profile tells.
TEST(RecordedQuestions, InThirteenLanguagesToo) { EXPECT_GE(answeredOf("languages.json"), 90); }

// The plainest questions of all, each worded as most employers do. Some are about what he had to say himself once.
TEST(RecordedQuestions, EverydayPhrasesAreAllAnsweredAndNoneWrongly) {
  const auto people = candidates();
  int questions = 0;
  for (const Correction& told : recorded<std::vector<Correction>>("everyday.json")) {
    const profile::Profile &before = people.at(told.Candidate),
                           after = told.Given.Answer.empty() ? before : taught(told, before, then);
    for (const Correction::Later& asked : told.Then) {
      EXPECT_TRUE(isRight({*asked.Expected}, answerTo(asked, after, then).Text))
          << asked.Label << " gets " << answerTo(asked, after, then).Text << " (" << told.Candidate << ")";
      ++questions;
    }
  }
  EXPECT_EQ(questions, 639);
}

TEST(RecordedQuestions, NoCorrectionStraysAndNoneIsLost) {
  const auto people = candidates();
  for (const Correction& correction : recorded<std::vector<Correction>>("corrections.json")) {
    const profile::Profile &before = people.at(correction.Candidate), after = taught(correction, before, then);
    const std::string said =
        fmt::format("after {} = {} ({})", correction.Given.Label, correction.Given.Answer, correction.Candidate);
    EXPECT_TRUE(isRight({shownFor(correction)}, answerTo(correction.Given, after, then).Text)) << said;
    for (const Correction::Later& later : correction.Then) {
      const Answered answer = answerTo(later, after, then);
      if (later.Expected)
        EXPECT_TRUE(isRight({*later.Expected}, answer.Text)) << later.Label << " gets " << answer.Text << " " << said;
      else
        EXPECT_TRUE(answer.Text.empty() || answer.Marked || !strays(later, before, after, then))
            << later.Label << " gets " << answer.Text << " " << said;
    }
  }
}

}  // namespace
}  // namespace quillon::answers
