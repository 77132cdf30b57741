// Questions as most forms ask them, with the subject of each: whoever takes words away sees here what they were for.
#include <gtest/gtest.h>

#include "answers/reading_internal.h"
#include "base/files.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

TEST(EverydayQuestions, AreUnderstoodAndTheirLookAlikesAreNot) {
  const std::string text = files::read(files::fs::path(QUILLON_TEST_DATA) / "everyday.txt").value();
  int questions = 0;
  for (const std::string_view line : text::split(text, "\n")) {
    if (line.empty() || line.starts_with('#')) continue;
    const auto [subject, question, apart] = text::cut(line, "\t");
    ASSERT_TRUE(apart) << line;
    EXPECT_EQ(soleSubject(question, "Acme", tongueOf(question, "")).intent, subject) << question;
    ++questions;
  }
  EXPECT_GT(questions, 500);
}

}  // namespace
}  // namespace quillon::answers
