#include "apply/binding_buttons.h"

#include "answers/options.h"
#include "apply/page_internal.h"
#include "apply/summary.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/form_texts.h"

namespace quillon::apply {

// What the last page wants of him that only shows his answers once more.
static std::optional<answers::Control> summaryAsks(forms::Filler& filler, const std::string& send,
                                                   const std::vector<std::string>& linesBefore) {
  if (!filler.OfStep().empty()) return std::nullopt;
  const std::string binds = BindsBesideAnswers(filler.Run, linesBefore, filler.Fields);
  if (binds.empty()) return std::nullopt;
  const std::string agrees = i18n::T("I agree", "Concordo");
  return answers::Control{.ID = send,
                          .Kind = "checkbox",
                          .Type = "checkbox",
                          .Label = binds,
                          .Required = true,
                          .Options = {{.ID = send, .Label = agrees, .Value = agrees}}};
}

// Whether the button is his answer to a question of this step: that one holds all that stands with it.
static bool isAnswer(forms::Filler& filler, const std::string& button) {
  return std::ranges::any_of(filler.Seen(), [&](const answers::Control& control) {
    const store::FieldResult* const field = filler.FieldOf(control.ID);
    return field && std::ranges::any_of(control.Options, [&](const answers::Option& one) {
             return one.Click == button && one.Label == field->Value;
           });
  });
}

bool HasAgreed(forms::Filler& filler, const std::string& button, const std::vector<std::string>& linesBefore) {
  static const std::string script = browser::PageScript(scripts::agreement);
  const auto element = filler.Spec.ByLooks ? ElementOf(filler.Run, button) : std::nullopt;
  if (!element) return true;
  const auto said = element->Call<std::optional<answers::Control>>(filler.Run.Life.withTimeout(PageLimit), script,
                                                                   judge::WordsOfForms());
  const auto asked = said && *said ? *said : summaryAsks(filler, button, linesBefore);
  if (!asked) return true;
  const answers::Control& control = *asked;
  const bool smallPrint = control.Label == control.Options.front().Label;
  if (!smallPrint && isAnswer(filler, button)) return true;
  store::FieldResult field = filler.Known().Describe(control);
  const answers::Value known = filler.Want(field, control);
  const auto picks = answers::PickOptions(field.Intent, known.Text, control);
  const bool agrees = known && picks && !picks->empty();
  filler.Fields.push_back(agrees ? forms::Filler::Filled(std::move(field), control.Options.front().Label, known.Source)
                                 : forms::Filler::Skipped(std::move(field)));
  return agrees;
}

}  // namespace quillon::apply
