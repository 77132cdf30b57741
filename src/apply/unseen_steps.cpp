#include "apply/unseen_steps.h"

#include "i18n/i18n.h"

namespace quillon::apply {

store::FieldResult UnseenSteps(std::string why, int last) {
  return forms::Filler::Skipped(
      {.Label = i18n::T("The form's next steps", "Próximas etapas do formulário"), .FieldType = "text"},
      adapters::FieldError(adapters::FieldKind("unseen_steps"), std::move(why), std::to_string(last)));
}

// Why the steps can't be seen; the text goes on with what a submit does there.
static std::string shownLater(std::string_view en, std::string_view pt) {
  return i18n::Sprintf(
      "{}: Submit fills them in from your profile, and shows you what is new before the application "
      "goes out",
      "{}: Enviar preenche com o seu perfil, e mostra o que for novo antes de a candidatura sair", i18n::T(en, pt));
}

std::string ShownOnceSent() {
  return shownLater("they only show once this one was sent", "só aparecem depois que esta é enviada");
}

std::string ShownOnceComplete() {
  return shownLater("they only show once this one is complete, and some of it is typed when you send",
                    "só aparecem depois que esta está completa, e parte dela é preenchida quando você enviar");
}

std::string ShownOnceRead() {
  return shownLater("they only show once this one has your resume", "só aparecem depois que esta recebe seu currículo");
}

std::string ShownOnceBegun() {
  return shownLater("they only show once this one was begun on its site",
                    "só aparecem depois que esta é iniciada no site");
}

std::string ShownOnceAccepted() {
  return i18n::T("they only show once you have accepted what stands before them",
                 "só aparecem depois que você aceita o que vem antes delas");
}

bool KeepsAnswers(std::span<const store::FieldResult> step, bool required) {
  return std::ranges::any_of(step, [&](const auto& field) {
    return (field.Required || !required) && field.ErrKind == adapters::FieldKind("typed_when_sent");
  });
}

bool HoldsBackFile(std::span<const store::FieldResult> step) {
  return std::ranges::find(step, adapters::FieldKind("upload_held_back"), &store::FieldResult::ErrKind) != step.end();
}

bool WaitsForResume(const forms::Filler& filler) {
  const auto asksNothing = [](const auto& field) { return field.FieldType == "file" || field.FieldType == "note"; };
  return !filler.Run.Permit && HoldsBackFile(filler.Fields) && std::ranges::all_of(filler.Fields, asksNothing);
}

}  // namespace quillon::apply
