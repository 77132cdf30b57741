#include "apply/run_form.h"

#include "adapters/field_errors.h"
#include "answers/intents.h"
#include "apply/binding_buttons.h"
#include "apply/find_form.h"
#include "apply/leave_step.h"
#include "apply/objections.h"
#include "apply/page_internal.h"
#include "apply/review_note.h"
#include "apply/submit.h"
#include "apply/unseen_steps.h"
#include "base/text.h"
#include "i18n/i18n.h"

namespace quillon::apply {

namespace {

constexpr Duration formLimit = 15s;
constexpr std::string_view byLooks = "form structure and apply texts";

// Finds the form by the site's description, or by its looks.
Result<Finding> locate(forms::Filler& filler, const FormPlan& plan) {
  forms::Run& run = filler.Run;
  if (!plan.Roots.empty()) {
    auto root = ReachForm(run, plan.Roots, plan.Openers, formLimit);
    if (root) return Finding{.Root = std::move(*root)};
    if (!root.error().is(adapters::ErrFormNotFound)) return fail(root.error());
  }
  const std::string roots = text::join(plan.Roots, ", ");
  auto found = FindGeneric(run, formLimit, [&](const std::string& button, bool offers) {
    return AcceptsTerms(filler, button, offers ? answers::Stands::Apart : answers::Stands::Beside);
  });
  if (!found.Err) {
    if (!roots.empty())
      Report(run, found.Root, "form root", roots, Worded(found.By));
    else if (found.By == FoundBy::Service)
      Report(run, found.Root, "form root", std::string(byLooks), Worded(found.By));
    return found;
  }
  if (!isBareNotFound(*found.Err)) return fail(*found.Err);
  if (Error why = WhyNoForm(run); !isBareNotFound(why)) return fail(std::move(why));
  Report(run, "", "application form", roots.empty() ? std::string(byLooks) : fmt::format("{}; {}", roots, byLooks),
         "none");
  return fail(roots.empty() ? *found.Err : adapters::ErrSiteChanged);
}

std::optional<browser::Element> finalControl(const forms::Run& run, const SubmitSpec& submit) {
  auto control = SubmitButton(run, submit);
  return control ? std::move(control) : ElementOf(run, submit.Fallback);
}

// Marks answers that the browser itself counts as invalid. It then doesn't send the form, and the site never hears of
// the click. Blank fields are marked elsewhere.
void markRefused(forms::Filler& filler, const SubmitSpec& submit) {
  static const std::string script = browser::PageScript(scripts::refusedFields);
  const forms::Run& run = filler.Run;
  const auto control = finalControl(run, submit);
  if (!control) return;
  // Blank answers of earlier steps were accepted by the page. If the last button is disabled though nobody has clicked
  // it, an answer of this step is missing.
  if (submit.FallbackSaid.empty() && StaysOff(run, *control)) AskForMissing(filler);
  StepErrors errors{.Fields = control->Call<std::vector<StepErrors::Field>>(run.Life.withTimeout(PageLimit), script)
                                  .value_or(std::vector<StepErrors::Field>())};
  std::erase_if(errors.Fields, [&](const StepErrors::Field& field) {
    const store::FieldResult* known = filler.FieldOf(field.ID);
    return known && ((known->Required && text::isBlank(known->Value)) ||
                     known->ErrKind == adapters::FieldKind("typed_when_sent") ||
                     known->ErrKind == adapters::FieldKind("asked_late"));
  });
  MarkInvalid(filler, errors, run.Step);
}

// Moves the pointer to the button that sends, and checks whether the questions still read as before. A page may change
// a question as soon as the pointer is there. At this moment nothing else changes the page, so any new word in an
// answered question is one that he hasn't seen.
Result<void> staysAsReviewed(const forms::Filler& filler, const SubmitSpec& submit) {
  const forms::Run& run = filler.Run;
  const auto control = finalControl(run, submit);
  if (!control) return {};
  const auto reworded = filler.Reworded();
  if (control->Hover(run.Life.withTimeout(PageLimit))) {  // otherwise the click reports the reason
    TRY(forms::AwaitReaction(run, 400ms));
    if (const std::string question = reworded(); !question.empty())
      return fail("{}: {}", adapters::ErrFieldsNeedReview, question);
  }
  if (run.Guard) run.Guard->LookBeforeSending(reworded);
  return {};
}

// Adds a note to the review if the application has no résumé. A submit only goes on if he has seen it.
void noteMissingResume(const forms::Run& run, std::vector<store::FieldResult>& fields) {
  const auto of = [](std::string_view kind) {
    return [kind](const store::FieldResult& field) { return field.ErrKind == kind; };
  };
  const bool there = std::ranges::any_of(fields, [](const store::FieldResult& field) {
    const bool tells = field.ErrKind == adapters::FieldKind("no_upload");  // the field itself says why there is no file
    return field.Intent == answers::IntentResume && (tells || !text::isBlank(field.Value));
  });
  if (there || run.Applicant.ResumePath.empty() ||
      std::ranges::any_of(fields, of(adapters::FieldKind("unseen_steps"))))  // a later step may ask for it
    return;
  constexpr std::string_view kind = adapters::FieldKind("no_resume");
  store::FieldResult note = forms::Filler::Skipped(
      {.Label = i18n::T("Your resume", "Seu currículo"), .FieldType = "note"},
      adapters::FieldError(
          kind, i18n::T("no place for it was found in this form: the application would go without it",
                        "nenhum lugar para ele foi encontrado neste formulário: a candidatura iria sem ele")));
  if (run.Permit) note.NeedsReview = std::ranges::none_of((*run.Permit)->Reviewed, of(kind));
  fields.push_back(std::move(note));
}

// For sites that save each answer at once: a dry run leaves no answers there, only files.
void sayWhatIsThere(const forms::Run& run, forms::Outcome& outcome) {
  if (!run.Guard || !run.Guard->KeepsAnswers()) return;
  const bool file = std::ranges::any_of(
      outcome.Fields, [](const auto& field) { return field.FieldType == "file" && !text::isBlank(field.Value); });
  outcome.Fields.push_back(ReviewNote(
      i18n::T("What the site has so far", "O que o site já tem"),
      file ? i18n::T("Only your resume: it gets your answers when you submit",
                     "Só o seu currículo: as respostas vão quando você enviar")
           : i18n::T("Nothing: it gets your answers when you submit", "Nada: as respostas vão quando você enviar")));
}

// On an unknown site the page could tell its site something by the addresses that it loads. A few of them reveal hardly
// anything.
void sayWhatItCouldTell(const forms::Run& run, forms::Outcome& outcome) {
  constexpr size_t few = 8;
  const size_t choices = run.Guard ? run.Guard->Choices() : 0;
  if (choices <= few) return;
  outcome.Fields.push_back(ReviewNote(
      i18n::T("What the page may have told its site", "O que a página pode ter dito ao site"),
      i18n::Sprintf("Nothing was sent, but it asked for {} more addresses while your answers stood in the form: by its "
                    "choice it could tell a part of them",
                    "Nada foi enviado, mas ela pediu mais {} endereços enquanto as suas respostas estavam no "
                    "formulário: pela escolha, poderia dizer uma parte delas",
                    choices)));
}

// A form that has asked him nothing isn't an application, whatever its button says.
bool asksNothing(const forms::Outcome& outcome) {
  return outcome.Unfilled.empty() && std::ranges::all_of(outcome.Fields, [](const store::FieldResult& field) {
           return field.FieldType == "note" || field.Source == "site" ||
                  (text::isBlank(field.Value) && !field.Required && field.Err.empty());
         });
}

// Shows him the answers that were given on steps which he hadn't reviewed, before the application is sent.
void showToldAhead(const forms::Filler& filler, forms::Outcome& outcome) {
  for (const size_t place : filler.ToldAhead()) {
    store::FieldResult& field = outcome.Fields.at(place);
    if (text::isBlank(field.Value) || field.HasTrouble()) continue;
    field.NeedsReview = true;
    field.Fail(forms::ToldOnTheWay());
  }
}

// Counts the application as clicked if the site has received something that it may take for one.
void countClick(const forms::Run& run, forms::Outcome& outcome) {
  if ((*run.Permit)->Gate) (void)(*run.Permit)->Gate(run.Adapter);
  outcome.Clicked = true;
}

// For a site that has taken the last step for the application, or may have.
Result<void> concludeTaken(const forms::Run& run, const SubmitSpec& submit, const Walk& walk, forms::Outcome& outcome) {
  countClick(run, outcome);
  if (submit.Generic && asksNothing(outcome))
    return i18n::Errorf("{}: the site took the click alone for an application, which has nothing of yours in it",
                        "{}: o site tomou só o clique por uma candidatura, e nela não há nada seu",
                        adapters::ErrNoConfirmation);
  if (walk.Thanks && run.Guard->HasApplication().value_or(false)) return Accept(outcome, *walk.Thanks);
  const auto view = ViewPage(run, submit);
  return NotConfirmed(view ? NewsIn(*view, PageBefore()) : "");
}

// Leaves the filled form to the user, and makes sure that nobody sends it.
Result<void> concludeDryRun(forms::Run& run, const SubmitSpec& submit, const Walk& walk, forms::Outcome& outcome) {
  const auto control = finalControl(run, submit);
  if (control) {
    TRY(ReceiverOf(run, *control, outcome.Fields));
    if (auto note = submit.Generic ? ButtonNote(run, *control, submit.FallbackSaid) : std::nullopt)
      outcome.Fields.push_back(*std::move(note));
  }
  const bool expected = submit.Generic && submit.FallbackBy != FoundBy::Service && !submit.Fallback.empty();
  if (walk.IsReady() && !expected && !SubmitButton(run, submit))
    Report(run, submit.Root, "submit button", SubmitTried(submit), Worded(submit.FallbackBy), run.Step);
  if (walk.IsReady() && !control) return fail(ErrNoButton);  // a submit would fail for the same reason
  sayWhatIsThere(run, outcome);
  sayWhatItCouldTell(run, outcome);
  DisableSending(run, submit.Buttons, AnyOf({submit.ButtonText, SubmitText}));
  return {};
}

// Completes a form that is filled in.
Result<void> conclude(const forms::Filler& filler, const SubmitSpec& submit, const Walk& walk,
                      forms::Outcome& outcome) {
  forms::Run& run = filler.Run;
  if (walk.IsReady() && !walk.HandedIn && submit.Generic && asksNothing(outcome))
    return fail(adapters::ErrFormNotFound);
  ReportFilled(run, outcome);
  if (walk.End == Walk::Ends::Thanked || walk.End == Walk::Ends::Gone) return concludeTaken(run, submit, walk, outcome);
  if (run.Permit) {
    showToldAhead(filler, outcome);
    if (walk.IsReady()) {
      run.Progress("submitting", "");
      return SubmitForm(run, *run.Permit, outcome, submit);
    }
    TRY(CheckAnswers(outcome));
  }
  if (run.Permit || walk.End == Walk::Ends::Stuck) {
    Error why = WhyNoForm(run);
    return fail(isBareNotFound(why) ? LeadsNowhere(filler) : std::move(why));
  }
  return concludeDryRun(run, submit, walk, outcome);
}

// Whether the site has given the form back: with his answers in it, and with error messages or red fields. Only then
// may it be sent a second time. Any other page may mean that they have the application.
bool isGivenBack(forms::Filler& filler, const StepText& before, const StepText& now) {
  // a page that still waits for its site says nothing about it
  if (now.Page == before.Page || now.Page <= 0) return false;
  const forms::Filler::Asks asks = filler.AsksNow();
  if (filler.Seen().empty() || asks == forms::Filler::Asks::Others || now.ThanksSince(before)) return false;
  if (!now.GivenBackSince(before).empty()) return true;
  const StepErrors said = now.Since(before);
  // A blank form may be meant for the next application.
  if (asks == forms::Filler::Asks::Again)
    return std::ranges::any_of(said.Fields, std::not_fn(&StepErrors::Field::Missing));
  return !said.Fields.empty() || NamesAnswer(filler, said.General);
}
// The error for a form that the site hasn't taken, in the words of its page. Nothing if it may have the application.
std::optional<Error> refusalOf(forms::Filler& filler, const SubmitSpec& submit, const StepText& before) {
  const StepText now = TextOf(filler.Run, submit.Root, submit.Errors);
  const bool back = isGivenBack(filler, before, now);
  const auto said = back ? now.GivenBackSince(before) : SentBack(filler, before, now);
  if (!said.empty()) return errorf("{}: {}", adapters::ErrRefused, text::join(said, " "));
  return back ? std::optional(adapters::ErrRefused) : std::nullopt;
}

// Whether only his answers can be the reason why a page has sent nothing since `held` requests were held back.
bool isAboutAnswers(const forms::Run& run, const Error& why, size_t held) {
  return !why.is(adapters::ErrCaptchaToSolve) && HeldBackSince(run, held).empty();
}

// Marks the answers to which a page objects that has sent nothing, or whose site has refused the form.
void markObjections(forms::Filler& filler, const SubmitSpec& submit, const StepText& before, bool aboutAnswers,
                    forms::Outcome& outcome) {
  const StepText now = TextOf(filler.Run, submit.Root, submit.Errors);
  StepErrors said{.General = SentBack(filler, before, now)};
  if (!said.Any()) said = now.Since(before);
  // An error that was there before the click may have prevented the sending.
  if (!said.Any()) said.Fields = now.Errors.Fields;
  // The site's answer may be more precise than its page: "Something went wrong".
  const auto refused = AnswerOf(filler.Run.Guard->Submits()).AnyRefused;
  const std::string why = refused ? refused->Why : "";
  const std::vector<std::string> all = now.SaidSince(before);
  const bool asked = said.Fields.empty() && aboutAnswers && (refused || !said.Any()) && AskForRefused(filler, why, all);
  if (asked) said = {};
  if (!said.Any() && !asked) std::ranges::copy_if(all, std::back_inserter(said.General), MissesAnswers);
  if (!said.Any() && !asked) return;
  const std::vector<store::FieldResult> notes(outcome.Fields.begin() + ptrdiff_t(filler.Fields.size()),
                                              outcome.Fields.end());
  MarkInvalid(filler, said, filler.Run.Step);
  outcome.Fields = filler.Fields;
  outcome.Fields.insert(outcome.Fields.end(), notes.begin(), notes.end());
  outcome.Unfilled = filler.Unfilled();
}

// Fails if the session has ended. The site has then forgotten the earlier steps, and has no application. But if the
// last step didn't say that others follow, it may have been the last one.
Result<void> sessionHolds(const forms::Run& run, bool more) {
  const std::string ended = run.Guard && (more || !run.Guard->HandedIn()) ? EndedSession(run) : "";
  return ended.empty() ? Result<void>() : fail("{}: {}", adapters::ErrSessionOver, ended);
}

// Removes a click that has sent nothing from the record. Returns whether the form may be sent again.
bool takeClickBack(const forms::Run& run, forms::Outcome& outcome) {
  const auto& takeBack = (*run.Permit)->SentNothing;
  outcome.Clicked = takeBack && !takeBack();
  return !outcome.Clicked;
}

// Whether the page only wants some answers in another notation. Nothing was sent, so the form can be sent again after
// that.
bool wantsOtherWriting(forms::Filler& filler, const Error& why, forms::Outcome& outcome) {
  const forms::Run& run = filler.Run;
  if (!outcome.Clicked || !why.is(adapters::ErrNothingSent) || !run.Guard->HeldBack().empty() ||
      !filler.WritesOtherwise())
    return false;
  run.Guard->Withdraw();  // requests that the page still wants to make are refused
  return !AnswerOf(run.Guard->Submits()).Sent && takeClickBack(run, outcome);
}

// Whether the site has answered with a further form of the same application.
bool asksTheRest(forms::Filler& filler) {
  const auto next = FindForm(filler.Run);
  if (!next || !(next->Application || !next->Begins.empty()) || !next->Wall.empty()) return false;
  const std::string root = std::exchange(filler.Spec.Root, next->Root);
  const bool others = filler.AsksNow() == forms::Filler::Asks::Others;
  if (!others) filler.Spec.Root = root;
  return others;
}

// A form and the progress in it.
struct Form {
  Form(forms::Run& run, FormPlan given) : Plan(std::move(given)), Filler(run, std::move(Plan.Form)) {}
  FormPlan Plan;
  forms::Filler Filler;
  Walking Walk;  // set when the form was found
};

// Does what comes after the last step.
Result<void> concludeWalk(Form& form, const Result<apply::Walk>& walk, forms::Outcome& outcome) {
  auto& [plan, filler, walking] = form;
  forms::Run& run = filler.Run;
  const bool isReady = walk && walk->IsReady();
  // Questions that have changed since the step was filled in prevent the sending.
  if (isReady && run.Permit) {
    TRY(filler.LookAgain());
    TRY(staysAsReviewed(filler, plan.Submit));
  }
  if (isReady) markRefused(filler, plan.Submit);
  outcome.Fields = filler.Fields;
  outcome.Unfilled = filler.Unfilled();
  if (isReady) noteMissingResume(run, outcome.Fields);
  if (auto address = run.Tab.Address(run.Life)) outcome.URL = std::move(*address);
  if (run.Permit && !isReady) TRY(sessionHolds(run, walk && walk->More));
  if (!walk) return fail(walk.error());
  if (plan.Submit.Generic && ShowsCaptchaChallenge(run)) return fail(adapters::ErrCaptchaToSolve);
  const StepText before = run.Permit ? TextOf(run, plan.Submit.Root, plan.Submit.Errors) : StepText();
  const size_t held = HeldBackSoFar(run);
  auto done = conclude(filler, plan.Submit, *walk, outcome);
  if (!done && outcome.Clicked && done.error().is(adapters::ErrNoConfirmation))
    if (auto refusal = refusalOf(filler, plan.Submit, before)) done = fail(*std::move(refusal));
  if (!done && (done.error().is(adapters::ErrNothingSent) || done.error().is(adapters::ErrRefused)))
    markObjections(filler, plan.Submit, before, isAboutAnswers(run, done.error(), held), outcome);
  return done;
}

Result<void> fillAndConclude(forms::Run& run, Form& form, forms::Outcome& outcome) {
  auto& [plan, filler, walking] = form;
  if (!walking) {
    const auto place = locate(filler, plan);
    if (!place && run.Permit && place.error().is(adapters::ErrNoConfirmation)) countClick(run, outcome);
    const Finding found = TRY(place);
    run.PostingSeen = true;
    if (found.Unseen || found.Waits) {
      outcome.URL = TRY(run.Tab.Address(run.Life));
      outcome.Fields = filler.Fields;
      outcome.Unfilled = filler.Unfilled();
      if (run.WhoseForm)
        if (auto note = TRY(run.WhoseForm(outcome.URL))) outcome.Fields.push_back(*std::move(note));
      outcome.Fields.push_back(UnseenSteps(found.Waits ? ShownOnce::Accepted : ShownOnce::Begun, 0));
      return run.Permit ? CheckAnswers(outcome) : Result<void>();
    }
    filler.Spec.Root = plan.Submit.Root = found.Root;
    if (plan.Submit.Generic && plan.Wizard) plan.Submit.AsksTheRest = [&filler] { return asksTheRest(filler); };
    walking = WalkSteps(filler, plan.Wizard, plan.Roots, plan.Submit, found.First);
  }
  run.Progress("filling", "");
  auto walk = walking(false);
  for (;;) {
    auto done = concludeWalk(form, walk, outcome);
    if (done) return done;
    if (done.error().is(ErrAsksTheRest) && takeClickBack(run, outcome)) {
      run.Guard->Withdraw();
      run.Guard->LookBeforeSending(nullptr);  // the check belonged to the step that has gone
      plan.Submit.Root = filler.Spec.Root;
      outcome = {};
      walk = walking(true);
    } else if (!wantsOtherWriting(filler, done.error(), outcome)) {
      return done;
    }
  }
}

}  // namespace

forms::Outcome RunForm(forms::Run& run, FormPlan plan) {
  const auto form = std::make_shared<Form>(run, std::move(plan));
  const auto fill = [&run, form] {
    forms::Outcome outcome;
    if (auto done = fillAndConclude(run, *form, outcome); !done) outcome.Err = done.error();
    return outcome;
  };
  return FillIn(run, form->Filler, fill);
}

forms::Outcome FillIn(forms::Run& run, forms::Filler& filler, std::function<forms::Outcome()> fill) {
  if (run.Permit)
    run.GoOn = [&filler, fill]() -> std::optional<forms::Outcome> {
      return filler.GoOn() ? std::optional(fill()) : std::nullopt;
    };
  return fill();
}

void ReportFilled(const forms::Run& run, const forms::Outcome& outcome) {
  run.Progress("reviewing", i18n::Sprintf("{} fields filled, {} required left empty",
                                          "{} campos preenchidos, {} obrigatórios vazios",
                                          outcome.Fields.size() - outcome.Unfilled.size(), outcome.Unfilled.size()));
}

Result<std::string> ReachForm(forms::Run& run, const std::vector<std::string>& roots,
                              const std::vector<Opener>& openers, Duration limit, Duration rest) {
  static const std::string whichShows =
      browser::PageScript("selectors => selectors.findIndex(selector => deepAll(document, selector).some(shown))");
  const Time until = run.Clock->now() + limit;
  std::vector<bool> clicked(openers.size());
  std::optional<forms::Stillness> still;  // since the last click
  bool atRest = false;                    // as of the look before: what has appeared last may have been the form
  for (;;) {
    const int shown = LookAt<int>(run, whichShows, roots).value_or(-1);
    if (shown >= 0) return roots[size_t(shown)];
    if (!still) still.emplace(run, limit, rest);
    for (size_t i = 0; i < openers.size(); ++i) {
      if (clicked[i]) continue;
      const Context look = run.Life.withTimeout(PageLimit);
      const auto found = openers[i].Text.empty() ? run.Tab.Find(look, openers[i].CSS)
                                                 : run.Tab.FindText(look, openers[i].CSS, openers[i].Text);
      if (!found || !*found || !(*found)->Visible(look).value_or(false)) continue;
      TRY(forms::CheckDestination(run));
      clicked[i] = true;
      still.reset();
      atRest = false;
      if (forms::Click(run.Life, **found)) WaitLoad(run);
      run.PostingSeen = true;
      break;
    }
    if (atRest || run.Clock->now() >= until) return fail(adapters::ErrFormNotFound);
    if (rest > 0s && still) atRest = still->Shows(SignatureOf(run));
    TRY(run.AwaitChange());
  }
}

}  // namespace quillon::apply
