#include "apply/submit.h"

#include "answers/terms.h"
#include "apply/find_form.h"
#include "apply/owner.h"
#include "apply/page_internal.h"
#include "apply/proof.h"
#include "apply/review_note.h"
#include "apply/site_words.h"
#include "apply/summary.h"
#include "base/text.h"
#include "forms/filler.h"
#include "i18n/i18n.h"
#include "sites/postings.h"

namespace quillon::apply {

using adapters::ErrNoConfirmation;

namespace {

constexpr Duration clickLimit = 2min, enabledWait = 5s;

}  // namespace

std::vector<std::string> ReviewLabels(const forms::Outcome& outcome) {
  std::vector<std::string> labels;
  for (const auto& field : outcome.Fields)
    if (field.NeedsReview && !field.IsQuietBlank())
      labels.push_back(field.Label.empty() ? fmt::format("(unlabelled {})", field.FieldType) : field.Label);
  return labels;
}

Result<void> CheckAnswers(const forms::Outcome& outcome) {
  if (!outcome.Unfilled.empty()) return fail(adapters::ErrRequiredFieldsUnfilled);
  if (const auto labels = ReviewLabels(outcome); !labels.empty())
    return fail("{}: {}", adapters::ErrFieldsNeedReview, text::join(labels, "; "));
  return {};
}

// Whether a step has questions that the review hasn't shown.
static bool asksMore(const forms::Outcome& outcome) {
  return std::ranges::any_of(outcome.Fields,
                             [](const auto& field) { return field.ErrKind == adapters::FieldKind("asked_late"); });
}

Result<void> CheckStep(const forms::Outcome& outcome) {
  return asksMore(outcome) ? CheckAnswers(outcome) : Result<void>();
}

std::optional<browser::Element> SubmitButton(const forms::Run& run, const SubmitSpec& spec) {
  // If it were searched by its text again, a button elsewhere on the page could be found.
  if (spec.Generic && spec.FallbackBy == FoundBy::Looks)
    if (auto control = ElementOf(run, spec.Fallback)) return control;
  const Context limit = run.Life.withTimeout(PageLimit);
  for (const auto& selector : spec.Buttons)
    if (auto found = run.Tab.Find(limit, selector); found && *found && (*found)->Visible(limit).value_or(false))
      return std::move(**found);
  if (spec.ButtonText.empty()) return std::nullopt;
  static const std::string script = browser::PageScript(scripts::findButton);
  if (auto found = run.Tab.CallElement(limit, script, spec.ButtonText)) return std::move(*found);
  return std::nullopt;
}

bool StaysOff(const forms::Run& run, const browser::Element& control) {
  constexpr Duration upload = 30s;  // many buttons are disabled while a file is being uploaded
  return !forms::ComesOfIt(run, upload, [&] {
    return !control
                .Call<bool>(
                    run.Life.withTimeout(PageLimit),
                    "function () { return this.disabled === true || this.getAttribute('aria-disabled') === 'true' }")
                .value_or(false);
  });
}

std::string SubmitTried(const SubmitSpec& spec) {
  std::vector<std::string> tried = spec.Buttons;
  tried.push_back(spec.ButtonText);
  std::string text = text::join(tried, ", ");
  return text::isBlank(text) ? "submit texts" : text;
}

static std::string wordsOn(const forms::Run& run, const browser::Element& control) {
  static const std::string script = browser::PageScript("function () { return wordsOn(this) }");
  return control.Call<std::string>(run.Life.withTimeout(PageLimit), script).value_or("");
}

std::optional<store::FieldResult> ButtonNote(const forms::Run& run, const browser::Element& control,
                                             std::string_view said) {
  static const Pattern plain("(?i)" + AnyOf({SubmitText, NextText, ReviewText}));
  std::string words = said.empty() ? wordsOn(run, control) : std::string(said);
  // "Apply without saving" means the same as "Apply".
  static const std::string less = browser::PageScript(
      "function () { const [, way = '', without = ''] = BESIDE.exec(wordsOn(this)) || []; return without && way }");
  if (text::isBlank(words) || plain.matches(words) ||
      (said.empty() && plain.matches(control.Call<std::string>(run.Life.withTimeout(PageLimit), less).value_or(""))))
    return std::nullopt;
  store::FieldResult note = ReviewNote(i18n::T("The button that sends it", "O botão que envia"), std::move(words));
  if (run.Permit && !(*run.Permit)->Notes(note.Value)) {
    note.NeedsReview = true;
    note.Fail(forms::AskedOnlyNow());
  }
  return note;
}

bool SendsAsReviewed(const forms::Run& run, std::string_view words, std::span<const store::FieldResult> fields) {
  if (!run.Permit || text::isBlank(words) || !(*run.Permit)->Notes(words)) return false;
  return std::ranges::all_of((*run.Permit)->Reviewed, [&](const store::FieldResult& seen) {
    return seen.FieldType == "note" || text::isBlank(seen.Value) ||
           std::ranges::find(fields, seen.Label, &store::FieldResult::Label) != fields.end();
  });
}

namespace {

Result<browser::Element> controlOf(forms::Run& run, const SubmitSpec& spec) {
  if (auto control = SubmitButton(run, spec)) return std::move(*control);
  auto control = ElementOf(run, spec.Fallback);
  Report(run, spec.Root, "submit button", SubmitTried(spec), Worded(control ? spec.FallbackBy : FoundBy::Nobody));
  if (!control) return fail(ErrNoButton);
  return std::move(*control);
}

// Waits until the button is enabled. A click on a disabled button does nothing, and the application would count as
// sent. Many pages enable theirs only after they have checked the answers.
Result<void> waitEnabled(const forms::Run& run, const browser::Element& control) {
  const Time until = run.Clock->now() + enabledWait;
  for (;;) {
    const auto off =
        control.Call<bool>(run.Life.withTimeout(PageLimit), "function() { return this.disabled === true }");
    if (!off || !*off) return {};
    if (run.Clock->now() >= until)
      return i18n::Errorf("apply: not submitting: the site keeps its submit button disabled",
                          "apply: não enviado: o site mantém o botão de envio desativado");
    TRY(run.Sleep(200ms));
  }
}

// For sites that save each answer at once: they get no answers with the click, so it waits until all are saved. Answers
// that the page didn't send, because it saw no change, are found by the site's own check.
Result<void> awaitSaves(const forms::Run& run) {
  constexpr Duration late = 10s, limit = 30s;  // a busy page needs a while to save the last answer
  const Time start = run.Clock->now();
  for (;;) {
    const auto saved = run.Guard->Saved();
    if (!saved) return {};
    const bool missing = !saved->Unsaved.empty() || !saved->Refused.empty() || !saved->Others.empty();
    if (!saved->Waiting && !missing) return {};
    const Duration waited = run.Clock->now() - start;
    if (!saved->Waiting && waited >= late) {
      if (!saved->Others.empty()) return fail("{}: {}", adapters::ErrOtherAnswer, text::join(saved->Others, "; "));
      if (saved->Refused.empty()) return {};
      return i18n::Errorf("apply: not submitting: the site didn't take your answer to {}",
                          "apply: não enviado: o site não aceitou a sua resposta a {}",
                          text::join(saved->Refused, "; "));
    }
    if (waited >= limit)
      return i18n::Errorf("apply: not submitting: the site doesn't say whether it has your answers",
                          "apply: não enviado: o site não diz se tem as suas respostas");
    TRY(run.Sleep(100ms));
  }
}

Result<void> checkSendable(const forms::Run& run, const forms::Permit& permit, const forms::Outcome& outcome,
                           std::string_view root = "") {
  TRY(CheckAnswers(outcome));
  if (!run.Guard || run.Permit != &permit || outcome.Clicked)
    return fail("apply: refusing to submit outside a guarded Submit run");
  if (run.WhoseForm)
    for (const std::string& address : TRY(forms::FormAddresses(run, root))) TRY(run.WhoseForm(address));
  return forms::CheckDestination(run);
}

}  // namespace

Result<std::string> ReceiverOf(const forms::Run& run, const browser::Element& control,
                               std::vector<store::FieldResult>& fields) {
  std::string action = control.FormAction(run.Life.withTimeout(PageLimit)).value_or("");
  const auto form = sites::ResolveForm(action);
  const bool elsewhere = !action.empty() && HostOf(action) != forms::PageHost(run);
  if (run.WhoseForm && (elsewhere || (form && !form->ID.empty())))
    if (auto note = TRY(run.WhoseForm(action))) fields.push_back(*std::move(note));
  return action;
}

Result<void> OpenSends(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                       std::vector<std::string> addresses) {
  TRY(checkSendable(run, permit, outcome));
  addresses.push_back(TRY(run.Tab.Address(run.Life.withTimeout(PageLimit))));
  std::vector<std::string> hosts;
  for (const std::string& address : addresses) hosts.push_back(HostOf(address));
  if (!run.Life.extend(clickLimit)) TRY(run.Life.check());
  // a click can't be recorded while another one still is
  if (run.SentItself && permit->SentNothing) TRY(permit->SentNothing());
  // From here on the application counts as perhaps sent, so nothing but the click may follow.
  if (permit->Gate)
    if (auto open = permit->Gate(run.Adapter); !open) return fail("apply: not submitting: {}", open.error());
  run.Guard->OpenForSubmit(permit, hosts, {run.Applicant.Profile.Basics.Email}, SameOwner(addresses));
  outcome.Clicked = true;
  if (!run.Guard->LiftForClick(run.Life, permit)) run.Progress("submitting", "could not lift the page guard");
  return {};
}

namespace {

struct SendQuestion {
  std::string ID, Text;
  std::string Dialog;  // the dialog that contains the question
  bool Shows = false;  // the dialog may also show his answers
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Text);
    field("dialog", self.Dialog);
    field("shows", self.Shows);
  }
};
}  // namespace

void SeeBeforeQuestion(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::sendQuestion);
  (void)LookAt<std::optional<SendQuestion>>(run, script, true, false);
}
// Whether a question would cost him something or commit him beyond what he has accepted in the form.
static bool asksForMore(const std::string& question, const std::vector<store::FieldResult>& told) {
  const std::string terms = answers::TermsIn(question, answers::Stands::Beside);
  return !terms.empty() && std::ranges::any_of(text::split(terms, "\n"), [&](std::string_view term) {
    return std::ranges::none_of(told, [&](const store::FieldResult& field) {
      return !text::isBlank(field.Value) && text::contains(field.Label + "\n" + field.Statement, term);
    });
  });
}

std::string SendQuestionOn(const forms::Run& run, const std::vector<store::FieldResult>& told, bool sent) {
  static const std::string script = browser::PageScript(scripts::sendQuestion);
  const auto question = LookAt<std::optional<SendQuestion>>(run, script, false, sent).value_or(std::nullopt);
  if (!question || (question->Dialog.empty() && !BindingWords(question->Text).empty())) return "";
  if (question->Shows && !BindsBesideAnswers(run, {}, told, question->Dialog).empty()) return "";
  if (asksForMore(question->Text, told)) return "";
  const auto hasIt = [](std::string_view sentence) {
    const Says says = WhatItSays(sentence);
    return says == Says::Arrived || says == Says::Thanks;
  };
  return sent && std::ranges::any_of(SentencesOf(question->Text), hasIt) ? "" : question->ID;
}

Result<void> SubmitForm(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome, const SubmitSpec& spec) {
  TRY(checkSendable(run, permit, outcome, spec.Root));
  const auto control = TRY(controlOf(run, spec));
  const std::string words = wordsOn(run, control);
  if (auto note = spec.Generic ? ButtonNote(run, control, spec.FallbackSaid) : std::nullopt) {
    outcome.Fields.push_back(*std::move(note));
    TRY(CheckAnswers(outcome));
  }
  TRY(awaitSaves(run));
  TRY(waitEnabled(run, control));
  const std::string receiver = TRY(ReceiverOf(run, control, outcome.Fields));
  auto before = TRY(SeeBefore(run, spec));
  const auto uploads = run.Guard->AllowUploads();  // some pages upload the file only now
  TRY(OpenSends(run, permit, outcome, {receiver}));
  SeeBeforeQuestion(run);
  const auto clicked = forms::Click(run.Life, control, [&] {
    const auto note = spec.Generic && wordsOn(run, control) != words ? ButtonNote(run, control) : std::nullopt;
    if (note && note->NeedsReview) run.Guard->HoldBack(note->Value);
    return run.Guard->HeldBack().empty() && !run.Guard->HasChanged();
  });
  if (!clicked) return fail("apply: click submit: {}", clicked.error());
  bool answered = !spec.Generic;
  const size_t sends = before.Sends;
  return AwaitConfirmation(run, permit, outcome, spec, std::move(before), [&] {
    const std::string question = answered ? "" : SendQuestionOn(run, outcome.Fields, run.Guard->Sends() > sends);
    if (question.empty()) return;
    answered = true;
    (void)run.Guard->LiftForClick(run.Life.withTimeout(PageLimit), permit);
    if (const auto yes = ElementOf(run, question)) (void)forms::Click(run.Life, *yes);
  });
}

static void settleAnswer(const forms::Run& run, forms::Outcome& outcome) {
  const std::string others = outcome.Submitted ? "" : text::join(run.Guard->HeldBack(), "; ");
  if (others.empty() && outcome.Err && outcome.Err->is(adapters::ErrRefused)) {
    run.Guard->Close();
    outcome.Clicked = false;
    return;
  }
  if (others.empty() && !(outcome.Err && outcome.Err->is(adapters::ErrNothingSent))) return;
  run.Guard->Close();  // the page may still change its mind, so nothing more may be sent
  outcome.Clicked = outcome.Clicked && AnswerOf(run.Guard->Submits()).Sent;
  if (outcome.Clicked)
    outcome.Err = others.empty()
                      ? ErrNoConfirmation
                      : errorf("{}: the page had another answer than you reviewed: {}", ErrNoConfirmation, others);
  else if (!others.empty())
    outcome.Err = errorf("{}: {}", adapters::ErrOtherAnswer, others);
}

void SettleClick(const forms::Run& run, forms::Outcome& outcome) {
  settleAnswer(run, outcome);
  if (!run.Permit || outcome.Clicked || outcome.Submitted) return;
  const bool clicked = AnswerOf(run.Guard->Submits()).Sent;  // before the site asked further questions
  const bool handedIn = run.Guard->HandedIn();
  if (!clicked && !handedIn) return;
  // A click counts as none if the site asks further questions. If the site has objected to what it received, it may
  // have kept it, unless that was only a step or the page itself refuses what is still to be sent.
  const bool unsent = outcome.Err && outcome.Err->is(adapters::ErrNothingSent);
  const auto isOpen = [&](const auto& field) {
    // the page asks a question, and says nothing else
    const bool missing = text::isBlank(field.Value) && field.ErrAbout != field.Label;
    return field.NeedsReview && !field.IsQuietBlank() &&
           (missing || unsent || field.ErrKind != adapters::FieldKind("refused"));
  };
  const auto hasNone = [&] {
    return (outcome.Err && (outcome.Err->is(adapters::ErrRefused) || outcome.Err->is(adapters::ErrSessionOver))) ||
           asksMore(outcome) || std::ranges::any_of(outcome.Fields, isOpen) || (!clicked && StepsToCome(run));
  };
  // What a page has sent by itself, its site may have kept as an application.
  if (!(run.SentItself && handedIn) && hasNone()) return;
  run.Guard->Close();
  outcome.Clicked = true;
  // The error's causes would say that nothing was sent.
  const std::string why = outcome.Err ? outcome.Err->text() : "";
  outcome.Err =
      i18n::Errorf("{}: the site already has a part of your application, and may have kept it: {}",
                   "{}: o site já tem parte da sua candidatura, e pode ter ficado com ela: {}", ErrNoConfirmation, why)
          .error();
}

}  // namespace quillon::apply
