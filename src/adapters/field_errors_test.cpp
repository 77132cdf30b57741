/*
 * Checks both ways in which a field's error gets its kind: read from old stored wording, and
 * carried inside an Error.
 */
#include "adapters/field_errors.h"

#include <gtest/gtest.h>

#include "adapters/outcomes.h"

namespace quillon::adapters {
namespace {

// Only what the program itself once wrote tells the kind, never what a page or the service said.
TEST(FieldErrorKinds, AreReadFromTheTextsOfOldFields) {
  // Several rows hold the words of two kinds, such as "the form says: typed when you send", and so
  // pin the order of the rows in `marks`. `error` is a std::string because one row is joined with
  // ErrServiceBusy's text at run time.
  struct {
    std::string error;
    std::string_view kind, about;
  } const cases[] = {
      {"", "", ""},
      {"typed when you send", "typed_when_sent", ""},
      {"answer \"L\" matches no option", "no_option", "L"},
      {"\"say \\\"soon\\\"\" is not a date", "no_date", "say \"soon\""},
      {"answerer: 5 matches no option", "no_answer", "5 matches no option"},
      {"answerer: " + ErrServiceBusy.text(), "busy", ""},
      {"the form says: typed when you send", "refused", "typed when you send"},
      {"o formulário diz: \"x\" is not a date", "refused", "\"x\" is not a date"},
      {"value did not stick (page shows \"\")", "not_kept", ""},
      {"selection \"Rua (Centro)\" did not stick", "not_chosen", "Rua (Centro)"},
      {"they only show once this one was sent: Submit fills them in from your profile, and stops when something is "
       "missing",
       "unseen_steps", ""},
      {"browser: the tab was closed", "failed", ""},
  };
  for (const auto& old : cases) {
    const FieldErrorInfo read = FieldErrorOfOldText(old.error);
    EXPECT_EQ(read.Kind, old.kind) << old.error;
    EXPECT_EQ(read.About, old.about) << old.error;
  }
}

TEST(FieldErrorKinds, TravelWithTheCause) {
  // The kind has to survive when errorf wraps the error in further words.
  const FieldErrorInfo known = FieldErrorOf(errorf("pick: {}", FieldError(FieldKind("gone"), "no such field")));
  EXPECT_EQ(known.Kind, "gone");
  // The same text without a kind gives "failed": FieldErrorOf never guesses from the words.
  EXPECT_EQ(FieldErrorOf(Error("no such field")).Kind, "failed");
}

}  // namespace
}  // namespace quillon::adapters
