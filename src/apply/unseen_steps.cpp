/*
 * Decides whether a dry run has come to a point that it can't see beyond, and puts that into a
 * record for the user. NoteUnseen looks at the fields that the filler has collected: answers kept
 * back until sending, or a file held back. From these it picks the reason, and UnseenSteps turns
 * the reason and a step number into a skipped field with a translated text.
 */
#include "apply/unseen_steps.h"

#include "apply/hand_in.h"
#include "i18n/i18n.h"

namespace quillon::apply {

static std::string whyUnseen(ShownOnce what) {
  const auto later = [](std::string_view en, std::string_view pt) {
    return i18n::Sprintf(
        "{}: Submit fills them in from your profile, and shows you what is new before the application goes out",
        "{}: Enviar preenche com o seu perfil, e mostra o que for novo antes de a candidatura sair", i18n::T(en, pt));
  };
  switch (what) {
    case ShownOnce::Sent:
      return later("they only show once this one was sent", "só aparecem depois que esta é enviada");
    case ShownOnce::Complete:
      return later("they only show once this one is complete, and some of it is typed when you send",
                   "só aparecem depois que esta está completa, e parte dela é preenchida quando você enviar");
    case ShownOnce::Read:
      return later("they only show once this one has your resume", "só aparecem depois que esta recebe seu currículo");
    case ShownOnce::Begun:
      return later("they only show once this one was begun on its site",
                   "só aparecem depois que esta é iniciada no site");
    // Leaves the switch for the sentence below, which doesn't promise that Submit fills these
    // steps in.
    case ShownOnce::Accepted: break;
  }
  return i18n::T("they only show once you have accepted what stands before them",
                 "só aparecem depois que você aceita o que vem antes delas");
}

store::FieldResult UnseenSteps(ShownOnce what, int last) {
  return forms::Filler::Skipped(
      {.Label = i18n::T("The form's next steps", "Próximas etapas do formulário"), .FieldType = "text"},
      adapters::FieldError(adapters::FieldKind("unseen_steps"), whyUnseen(what), std::to_string(last)));
}

bool KeepsAnswers(std::span<const store::FieldResult> step, bool required) {
  // Without `required` the first half holds for every field, so only the kind of error counts.
  return std::ranges::any_of(step, [&](const auto& field) {
    return (field.Required || !required) && field.ErrKind == adapters::FieldKind("typed_when_sent");
  });
}

// Whether a dry run has held back a file of this step.
static bool holdsBackFile(std::span<const store::FieldResult> step) {
  return std::ranges::find(step, adapters::FieldKind("upload_held_back"), &store::FieldResult::ErrKind) != step.end();
}

bool WaitsForResume(const forms::Filler& filler) {
  const auto asksNothing = [](const auto& field) { return field.FieldType == "file" || field.FieldType == "note"; };
  // Looks at the fields of all steps so far, not only at this one. Because a held back file must
  // be among them, all_of never passes on an empty list.
  return !filler.Run.Permit && holdsBackFile(filler.Fields) && std::ranges::all_of(filler.Fields, asksNothing);
}

Result<bool> NoteUnseen(forms::Filler& filler, const std::string& button) {
  const int step = filler.Run.Step;
  const bool answers = KeepsAnswers(filler.OfStep(), false);
  // Comes before a record is added: if it fails, the error is returned and Fields gets no record
  // from here.
  if (answers) TRY(NoteReceiver(filler, button));
  // Step - 1 counts this step itself among the unseen ones: at step 2 the record says 1, while the
  // branch below says 2.
  if (!answers && WaitsForResume(filler))
    filler.Fields.push_back(UnseenSteps(ShownOnce::Read, step - 1));  // more questions may appear in this same step
  else if (answers || holdsBackFile(filler.OfStep()))                 // the page itself requires the file, too
    filler.Fields.push_back(UnseenSteps(ShownOnce::Complete, step));
  else
    return false;
  return true;
}

}  // namespace quillon::apply
