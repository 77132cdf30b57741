#pragma once
// Steps of a form that a dry run can't see, because the site shows them only after it has received a part of the
// application.
#include "forms/filler.h"

namespace quillon::apply {

// Why they can't be seen: the site must first receive this step, the complete form, the résumé, or the news that
// somebody applies; or the candidate must first accept what the way there costs.
enum class ShownOnce { Sent, Complete, Read, Begun, Accepted };
// A record which tells the user that steps after number `last` weren't seen. In such steps a submit fills in only who
// the candidate is and how to reach him, and shows him every other question first (Filler::AskedLate).
store::FieldResult UnseenSteps(ShownOnce what, int last);
// Adds such a record if the page waits for something that only a submit does: it lacks an answer or a file which the
// dry run has kept back. `button` leads on from this step. Returns whether it does.
Result<bool> NoteUnseen(forms::Filler& filler, const std::string& button);

// Whether a dry run has left answers of this step blank because they are only typed when the application is sent. With
// `required`, only answers count that the step requires.
bool KeepsAnswers(std::span<const store::FieldResult> step, bool required);
// Whether the form has only asked for files so far, and a dry run has held one of them back. The questions then come
// after the site has read the file.
bool WaitsForResume(const forms::Filler& filler);

}  // namespace quillon::apply
