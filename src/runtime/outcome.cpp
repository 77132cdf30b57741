#include "adapters/field_errors.h"
#include "adapters/outcomes.h"
#include "answers/inbox.h"
#include "base/text.h"
#include "forms/filler.h"
#include "i18n/i18n.h"
#include "runtime/outcome_internal.h"

namespace quillon::runtime {
namespace {

Error busyService() {
  return Error(
      i18n::T("the AI was too busy to answer some required questions: run the dry run again in a few minutes",
              "a IA estava ocupada demais para responder a algumas perguntas obrigatórias: simule de novo daqui a "
              "alguns minutos"),
      {adapters::ErrServiceBusy});
}

// Whether a newer description of the site could do better, and why.
std::string faultOf(const std::optional<Error>& error, const Traces& traces) {
  if (!error || !error->is(adapters::ErrFormNotFound)) return traces.Missing;
  // Any other cause names what stands in the form's place.
  return error->causes().empty() || error->is(adapters::ErrSiteChanged) ? error->text() : "";
}

}  // namespace

pipeline::Attempted AttemptedOf(const Context& context, Result<forms::Outcome> filled, const Traces& traces) {
  pipeline::Attempted attempted;
  store::ApplyRun& run = attempted.Run;
  run.SideEffects.emplace();
  if (!filled) {
    attempted.Err = filled.error();
    return attempted;
  }
  forms::Outcome& outcome = *filled;
  static_cast<adapters::Identity&>(run) = outcome.Adapter;
  run.Clicked = outcome.Clicked;
  run.Submitted = outcome.Submitted;
  run.Confirmation = std::move(outcome.Confirmation);
  run.Fields = std::move(outcome.Fields);
  run.Unfilled = std::move(outcome.Unfilled);
  run.Screenshot = std::move(outcome.Screenshot);
  run.SideEffects = std::move(outcome.SideEffects);
  if (traces.MadeAccount) run.SideEffects->emplace_back(store::EffectAccount);

  std::optional<Error>& error = attempted.Err = std::move(outcome.Err);
  const bool busy = forms::AnswersBusy(run.Fields), incomplete = !run.Unfilled.empty();
  if (!error && busy && incomplete) error = busyService();
  if ((error || incomplete) && !busy && !context.ended()) run.AdapterFault = faultOf(error, traces);
  for (const Error& byUser : {browser::ErrBrowserGone, browser::ErrTabClosed}) {
    if (!error || !error->is(byUser)) continue;
    run.AdapterFault.clear();
    if (!run.Clicked)
      error = adapters::EndsAs(adapters::Kind("browser_closed"), byUser,
                               {byUser});  // whatever was being done at that moment
  }
  return attempted;
}

void NoteLeftOut(store::ApplyRun& run, const answers::Applicant& applicant) {
  const auto now = answers::AnswersNow(run.Fields, applicant.Profile, applicant.Job);
  for (size_t i = 0; i < now.size(); ++i) {
    store::FieldResult& field = run.Fields[i];
    const std::string& answer = now[i].Value;
    if (!field.Required || !text::isBlank(field.Value) || !field.Err.empty() || !now[i].Answered) continue;
    field.Fail(adapters::FieldError(adapters::FieldKind("left_out"),
                                    fmt::format("{} was known, and the form left blank", text::quoted(answer)),
                                    answer));
    for (store::FieldResult& open : run.Unfilled)
      if (open.Label == field.Label && open.FieldType == field.FieldType && open.Err.empty()) open = field;
  }
}

}  // namespace quillon::runtime
