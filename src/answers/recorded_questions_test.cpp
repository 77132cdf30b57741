// Questions that real forms ask, with what four candidates would accept as answers, and corrections of theirs with what
// later questions may get then. What goes wrong today stands in faults.txt: nothing may be added to it, and what is
// mended must be taken out.
#include <gtest/gtest.h>

#include <set>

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

// Compares what goes wrong with the lines of faults.txt that begin like this.
void expectKnown(const std::set<std::string>& faults, const std::vector<std::string_view>& kinds) {
  std::set<std::string> known;
  const std::string text = *files::read(data / "faults.txt");
  for (const std::string_view line : text::split(text, "\n"))
    if (std::ranges::any_of(kinds, [&](std::string_view kind) { return line.starts_with(kind); })) known.emplace(line);
  for (const std::string& fault : faults) EXPECT_TRUE(known.contains(fault)) << "new: " << fault;
  for (const std::string& fault : known)
    EXPECT_TRUE(faults.contains(fault)) << "mended, take it out of faults.txt: " << fault;
}

std::map<std::string, profile::Profile> candidates() {
  std::map<std::string, profile::Profile> all;
  for (const auto& entry : files::fs::directory_iterator(data / "candidates"))
    all[entry.path().stem().string()] = recorded<profile::Profile>(entry.path());
  return all;
}

TEST(RecordedQuestions, GetNoNewWrongAnswer) {
  std::set<std::string> wrong;
  int right = 0, answerable = 0;
  const auto people = candidates();
  for (const Case& asked : recorded<std::vector<Case>>("questions.json"))
    for (const auto& [who, profile] : people) {
      const auto known = asked.Right.find(who);
      const std::vector<std::string> accepted = known == asked.Right.end() ? std::vector<std::string>() : known->second;
      const Answered answer = answerTo(asked, profile, then);
      const bool fits = isRight(accepted, answer.Text);
      if (!fits && !answer.Text.empty() && !answer.Marked)
        wrong.insert(fmt::format("wrong: {} {} gets {}", who, text::quoted(asked.Label), text::quoted(answer.Text)));
      // Where blank is right, too, nobody needs an answer.
      const bool needed = !accepted.empty() && !isRight(accepted, "");
      answerable += needed;
      right += needed && fits;
    }
  expectKnown(wrong, {"wrong: "});
  EXPECT_GE(right * 100, answerable * 80) << right << " of " << answerable;
}

TEST(RecordedQuestions, NoNewCorrectionStraysOrIsLost) {
  std::set<std::string> faults;
  const auto people = candidates();
  for (const Correction& correction : recorded<std::vector<Correction>>("corrections.json")) {
    const profile::Profile &before = people.at(correction.Candidate), after = taught(correction, before, then);
    const std::string given = fmt::format("{} {} = {}", correction.Candidate, text::quoted(correction.Given.Label),
                                          text::quoted(correction.Given.Answer));
    if (!isRight({correction.Given.Answer}, answerTo(correction.Given, after, then).Text))
      faults.insert(fmt::format("lost: {}", given));
    for (const Correction::Later& later : correction.Then) {
      const Answered answer = answerTo(later, after, then);
      if (later.Expected ? !isRight({*later.Expected}, answer.Text)
                         : !answer.Text.empty() && !answer.Marked && strays(later, before, after, then))
        faults.insert(fmt::format("{}: {}, and {} gets {}", later.Expected ? "lost" : "strays", given,
                                  text::quoted(later.Label), text::quoted(answer.Text)));
    }
  }
  expectKnown(faults, {"lost: ", "strays: "});
}

}  // namespace
}  // namespace quillon::answers
