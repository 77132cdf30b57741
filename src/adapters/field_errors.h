#pragma once
// What a field's record may say beside an answer: why it is blank, what the page made of it, or what still happens with
// it.
//
// As the end of an attempt (outcomes.h), each has a kind that is stored with the field, and everything decides by that:
// the text is for people, and what a page or the service writes may stand in it. An error carries its kind:
//
//   Error notDate(std::string_view answer) { return FieldError(FieldKind("no_date"), "…", answer); }
//   field.Fail(notDate("soon"));    // field.ErrKind == "no_date", field.ErrAbout == "soon"
//
// To add one, write a row into FieldErrorKinds; the contract's test tells the page (docs/changing.md).
#include <string>
#include <string_view>

#include "base/error.h"

namespace quillon::adapters {

// What it means for the review.
enum class FieldTrouble {
  None,        // nothing is wrong: it only tells what happens later
  Unfit,       // the field can't hold this answer, and could hold another one
  Unanswered,  // there was nothing to put into it
  Look,        // the user should look at it, whether it is required or not
};

struct FieldErrorKindInfo {
  std::string_view Name;
  FieldTrouble Means;
  std::string_view Words;  // what ErrAbout holds stands in braces
};
inline constexpr FieldErrorKindInfo FieldErrorKinds[] = {
    {"typed_when_sent", FieldTrouble::None, "a dry run keeps this answer to itself"},
    // The answer.
    {"no_option", FieldTrouble::Unfit, "{the answer} is none of the choices"},
    {"no_date", FieldTrouble::Unfit, "{the answer} is no date"},
    {"no_time", FieldTrouble::Unfit, "{the answer} names a day without a time"},
    {"no_number", FieldTrouble::Unfit, "{the answer} is no number"},
    {"left_out", FieldTrouble::Unfit, "the form was left blank there, though {the answer} was known"},
    {"no_answer", FieldTrouble::Unanswered, "the service had no answer: {its words}"},
    {"busy", FieldTrouble::Unanswered, "the service had no time"},
    {"no_place", FieldTrouble::Unanswered, "the form has no place for {a part of the profile}"},
    {"mistyped", FieldTrouble::Look, "the number of a document has a typing error"},
    {"too_long", FieldTrouble::Look, "{the answer} is too long"},
    // The page.
    {"not_kept", FieldTrouble::Look, "the page shows {something else}"},
    {"not_chosen", FieldTrouble::Look, "the page didn't take {the choice}"},
    {"refused", FieldTrouble::Look, "the form says: {its words}"},
    {"gone", FieldTrouble::Look, "the field has gone"},
    {"no_upload", FieldTrouble::Look, "the site doesn't have the file"},
    {"upload_held_back", FieldTrouble::Look, "the site gets the file when it is sent"},
    // What only the user can do.
    {"yours", FieldTrouble::Look, "only the user can answer it"},
    {"needed", FieldTrouble::Look, "the form can't be sent without it"},
    {"asked_late", FieldTrouble::Look, "it wasn't there when the form was reviewed"},
    // Records that stand for no question of the page.
    {"told_ahead", FieldTrouble::Look, "a step that the review didn't show has it already"},
    {"unseen_steps", FieldTrouble::Look, "steps that a dry run couldn't see"},
    {"no_resume", FieldTrouble::Look, "the form has no place for the résumé that the program knows of"},
    {"earlier_steps", FieldTrouble::Look, "steps that the site has from an earlier visit"},
    {"failed", FieldTrouble::Look, "a failure"},  // any other error
};

consteval std::string_view FieldKind(std::string_view name) {
  for (const FieldErrorKindInfo& kind : FieldErrorKinds)
    if (kind.Name == name) return kind.Name;
  throw "no such kind of error";
}
const FieldErrorKindInfo& FindFieldKind(std::string_view name);  // "failed" for names that it doesn't know
// Whether a submit only stopped so that the user sees an answer that the review didn't show.
constexpr bool WaitsToBeSeen(std::string_view kind) {
  return kind == FieldKind("asked_late") || kind == FieldKind("told_ahead");
}

// An error of this kind. `about` is what its text speaks of: the answer that doesn't fit, or what the page shows.
Error FieldError(std::string_view kind, std::string text, std::string_view about = {}, std::vector<Error> causes = {});

struct FieldErrorInfo {
  std::string Kind, About;
};
FieldErrorInfo FieldErrorOf(const Error& error);

// Fields of earlier versions were stored without a kind: for them alone it is read from the text, in either language.
FieldErrorInfo FieldErrorOfOldText(std::string_view error);

}  // namespace quillon::adapters
