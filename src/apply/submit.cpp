#include "apply/submit.h"

#include "answers/statements.h"
#include "answers/wording.h"
#include "apply/find_form.h"
#include "apply/owner.h"
#include "apply/page_internal.h"
#include "apply/proof.h"
#include "apply/review_note.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/filler.h"
#include "i18n/i18n.h"
#include "sites/postings.h"

namespace quillon::apply {

using adapters::ErrNoConfirmation;

namespace {

constexpr Duration usualLimit = 30s, codeLimit = 10min, refusalPatience = 2s, enabledWait = 5s;
constexpr Duration secondThoughts = 4s;
constexpr Duration lateAnswer = 30s, lateWords = 5s;  // beyond the limit, for a send that waits, and one just answered
constexpr Duration clickLimit = 2min, opinionLimit = 30s;

std::string confirmTried(const SubmitSpec& spec) {
  std::vector<std::string> tried = spec.Success;
  tried.insert(tried.end(), spec.SuccessURL.begin(), spec.SuccessURL.end());
  if (!spec.SuccessText.empty()) tried.push_back(spec.SuccessText);
  return text::join(tried, ", ");
}

}  // namespace

// ---- sending ------------------------------------------------------------------------------------------------------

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

// Whether a step wants to know more than the review has shown.
static bool asksMore(const forms::Outcome& outcome) {
  return std::ranges::any_of(outcome.Fields,
                             [](const auto& field) { return field.ErrKind == adapters::FieldKind("asked_late"); });
}

Result<void> CheckStep(const forms::Outcome& outcome) {
  return asksMore(outcome) ? CheckAnswers(outcome) : Result<void>();
}

std::optional<browser::Element> SubmitButton(const forms::Run& run, const SubmitSpec& spec) {
  // By its words alone another button could be found, elsewhere on the page.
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
  return !forms::ComesTrue(run, 1s, [&] {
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

std::optional<store::FieldResult> ButtonNote(const forms::Run& run, const browser::Element& control) {
  static const Pattern plain("(?i)" + AnyOf({SubmitText, NextText, ReviewText}));
  std::string words = wordsOn(run, control);
  if (text::isBlank(words) || plain.matches(words)) return std::nullopt;
  store::FieldResult note = ReviewNote(i18n::T("The button that sends it", "O botão que envia"), std::move(words));
  const auto isSame = [&](const store::FieldResult& seen) {
    return seen.FieldType == note.FieldType && seen.Value == note.Value;
  };
  if (run.Permit && std::ranges::none_of((*run.Permit)->Reviewed, isSame)) {
    note.NeedsReview = true;
    note.Fail(forms::AskedOnlyNow());
  }
  return note;
}

namespace {

Result<browser::Element> controlOf(forms::Run& run, const SubmitSpec& spec) {
  if (auto control = SubmitButton(run, spec)) return std::move(*control);
  auto control = ElementOf(run, spec.Fallback);
  forms::Report(run, {.Host = forms::PageHost(run),
                      .What = "submit button",
                      .Tried = SubmitTried(spec),
                      .Fallback = Worded(control ? spec.FallbackBy : FoundBy::Nobody),
                      .Outline = forms::OutlineOf(run, spec.Root)});
  if (!control) return fail(ErrNoButton);
  return std::move(*control);
}

// A disabled button takes no click, and the application would count as sent without ever having been. Some are only
// released when the page has looked through the answers.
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

// Sites that keep each answer as it is set get none with the click, so it waits until they have them all. What they are
// not told, because the page counts it as no change, their own check finds.
Result<void> awaitSaves(const forms::Run& run) {
  constexpr Duration late = 10s, limit = 30s;  // a busy page takes a while to save the last one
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

class Confirmation {
 public:
  Confirmation(forms::Run& run, const forms::Permit& permit, const SubmitSpec& spec, PageBefore before,
               const std::function<void()>& each)
      : run(run),
        permit(permit),
        spec(spec),
        each(each),
        before(std::move(before)),
        start(run.Clock->now()),
        until(start + (spec.Timeout > 0s ? spec.Timeout : usualLimit)) {}

  // The site's words, once they are sure.
  Result<Proof> Wait() {
    for (;;) {
      auto view = ViewPage(run, spec);
      const Time now = run.Clock->now();
      if (!view && !run.Tab.Session().Open()) return fail("{}: {}", ErrNoConfirmation, browser::ErrTabClosed);
      if (view && view->Code && !before.Code) {
        // The code is sent by the user's own click, and each page that asks for it is shut at first.
        (void)run.Guard->LiftForClick(run.Life.withTimeout(PageLimit), permit);
        if (!run.Watched) return codeWanted(*view);
        if (!code) awaitCode(now);
        if (now >= until) return codeMissed();
        TRY(run.Sleep(500ms));
        continue;
      }
      Answered answer = AnswerOf(run.Guard->Submits(before.Sends));
      answer.Accepted = answer.Accepted && run.Guard->HasApplication().value_or(false);
      if (!run.Guard->HeldBack().empty()) return fail(adapters::ErrOtherAnswer);
      if (!code) TRY(checkRefused(answer, now));
      if (view) {
        if (auto proof = proofIn(*view, answer)) return lasting(TRY(judged(*std::move(proof), *view)));
        if (!code && !answer.Refused && now - start > refusalPatience) TRY(checkObjection(*view, answer));
        // What it said before the click is no answer to it, unless nothing was sent at all.
        const bool seen = run.Guard->SubmitOutcome(before.Sends).Seen;
        const bool refuses = !view->Errors.empty() && (view->Errors != before.Errors || !seen);
        if (!code && refuses && now - start > refusalPatience) return objected(answer, view->Errors);
      }
      if (isLate(answer, now)) {
        if (code) return codeMissed();
        if (view && stayedHere(*view, answer)) return unsent(*view);
        return unconfirmed(answer);
      }
      if (each) each();
      TRY(run.Sleep(200ms));
    }
  }

 private:
  // The site has sent a code by e-mail, and only the user can read it.
  void awaitCode(Time now) {
    code = true;
    run.Guard->LookBeforeSending(nullptr);  // what is new there now is his own
    until = now + codeLimit;
    (void)run.Life.extend(codeLimit + 1min);
    (void)run.Tab.BringToFront(run.Life.withTimeout(PageLimit));
    run.Progress("code", "");
  }
  // Who thanks already has the application, and only wants to know whose it is.
  std::unexpected<Error> codeWanted(const PageView& view) const {
    const bool taken = AnswerOf(run.Guard->Submits(before.Sends)).Accepted && Thanks(view, before);
    return taken ? fail("{}: {}", adapters::ErrLeftToFinish, NewsIn(view, before)) : fail(adapters::ErrCodeWanted);
  }
  static std::unexpected<Error> codeMissed() {
    return fail("{}: the site asked for the code it emailed, and it wasn't entered in time", ErrNoConfirmation);
  }

  // In the site's own words, where it has any.
  static std::unexpected<Error> refused(std::string_view words) {
    return words.empty() ? fail(adapters::ErrRefused) : fail("{}: {}", adapters::ErrRefused, words);
  }
  // The page says no. Where its site has taken what he has written, it may have kept it.
  std::unexpected<Error> objected(const Answered& answer, std::string_view words) const {
    if (answer.Settled && (answer.Declined || run.Guard->HasApplication() == false)) return refused(words);
    return i18n::Errorf("{}: the page says: {}", "{}: a página diz: {}", ErrNoConfirmation, words);
  }
  std::unexpected<Error> refusal(const Answered& answer, const guard::SentRequest& send) const {
    const auto view = answer.Declined || send.Objects ? ViewPage(run, spec) : std::nullopt;
    const std::string words = view ? NewsIn(*view, before) : "", status = fmt::format("HTTP {}", send.Status);
    // Who names errors and thanks all the same may have it.
    if (answer.Declined && !(send.Objects && view && Thanks(*view, before)))
      return refused(words.empty() ? status : send.Objects ? words : fmt::format("{} ({})", words, status));
    if (send.Objects)
      return i18n::Errorf("{}: the site answered with errors, and its page says: {}",
                          "{}: o site respondeu com erros, e a página diz: {}", ErrNoConfirmation, words);
    if (send.Status <= 0)
      return fail("{}: the submission request failed ({} {})", ErrNoConfirmation, send.Method, WithoutQuery(send.URL));
    return fail("{}: the server rejected the submission (HTTP {} from {})", ErrNoConfirmation, send.Status,
                WithoutQuery(send.URL));
  }
  // Pages that were refused may try once more by themselves.
  Result<void> checkRefused(const Answered& answer, Time now) {
    if (!answer.Refused || answer.Waiting) {
      refusedSince.reset();
      return {};
    }
    if (!refusedSince) refusedSince = now;
    if (now - *refusedSince <= refusalPatience) return {};
    return refusal(answer, *answer.Refused);
  }

  // A page that objects to an answer sends nothing, and one that won't have the application says so beside its thanks.
  Result<void> checkObjection(const PageView& view, const Answered& answer) const {
    if (const std::string refusal = RefusedWith(view, before); !refusal.empty())
      return fail("{}: {}", ErrNoConfirmation, refusal);
    const bool stayed = stayedHere(view, answer);
    const auto mayObject = [&](const PageView& seen) {
      return stayed ? stayedHere(seen, answer) : answer.Settled && seen.Root && !seen.Covered && !Thanks(seen, before);
    };
    if (!mayObject(view)) return {};
    std::string words = text::join(ObjectionsSince(run, spec, before), "; ");
    if (words.empty() && !stayed) words = TroubleIn(view, before);
    if (words.empty()) return {};
    // Since the look the page may have gone on: then the words are its thanks.
    if (const auto now = ViewPage(run, spec); !now || !mayObject(*now)) return {};
    if (!stayed) return objected(answer, words);
    return i18n::Errorf("{}: the form says: {}", "{}: o formulário diz: {}", adapters::ErrNothingSent, words);
  }

  // Whether nothing has left the tab since the click. What a page says to its site past all requests would have changed
  // it: so the form must be there as before, or the page tell of the failure.
  bool stayedHere(const PageView& view, const Answered& answer) const {
    if (answer.Sent || view.URL != before.URL) return false;
    if (!spec.Generic && run.Guard->Sends() != before.Sends) return false;  // it may have gone as a step
    return view.Root || (!heldBack().empty() && !TroubleIn(view, before).empty());
  }
  std::string heldBack() const {
    const auto blocked = run.Guard->Blocked();
    for (size_t i = before.Blocked; i < blocked.size(); ++i)
      if (!IsCounter(text::cut(blocked[i], " ").after)) return blocked[i];
    return {};
  }
  std::unexpected<Error> unsent(const PageView& view) const {
    if (ShowsCaptchaFrame(run))
      return fail(Error(adapters::ErrNothingSent.text() + " (a captcha is showing)",
                        {adapters::ErrNothingSent, adapters::ErrCaptchaToSolve}));
    if (const std::string send = heldBack(); !send.empty())
      return i18n::Errorf("{}: the page wanted to send it elsewhere, which was held back: {}",
                          "{}: a página queria enviar para outro lugar, e isso foi retido: {}",
                          adapters::ErrNothingSent, send);
    static const Pattern wants(
        R"((?i)\b(required|mandatory|must|please|missing|invalid|at least|obrigat[óo]ri|preench|informe|inv[áa]lid|)"
        R"(obligatori|complet[ea]|pflicht|bitte|erforderlich|requis|obligatoire))");
    if (const std::string news = NewsIn(view, before); wants.matches(news))
      return i18n::Errorf("{}: the form says: {}", "{}: o formulário diz: {}", adapters::ErrNothingSent, news);
    return i18n::Errorf("{}: the form is still there as it was", "{}: o formulário continua lá como estava",
                        adapters::ErrNothingSent);
  }

  // An answer that came just in time is still to be shown, and one that is on its way may be the right one.
  bool isLate(const Answered& answer, Time now) {
    if (answer.Accepted && !acceptedSince) acceptedSince = now;
    if (now < until) return false;
    if (answer.Waiting && now < until + lateAnswer) return false;
    return !acceptedSince || now >= *acceptedSince + lateWords;
  }

  std::optional<Proof> proofIn(const PageView& view, const Answered& answer) const {
    return answer.Refused || !answer.Accepted ? std::nullopt : ConfirmedBy(view, spec, before);
  }
  // Some thank at once, and find out a little later that they can't take it.
  Result<Proof> lasting(Proof proof) const {
    for (const Time end = run.Clock->now() + secondThoughts; run.Clock->now() < end && run.Sleep(200ms);) {
      const auto view = ViewPage(run, spec);
      const std::string refusal = view ? RefusedWith(*view, before) : "";
      const std::string against = view && refusal.empty() ? TroubleIn(*view, before) : refusal;
      if (!against.empty())
        return i18n::Errorf("{}: the page says: {}", "{}: a página diz: {}", ErrNoConfirmation, against);
    }
    return proof;
  }

  Result<Proof> judged(Proof proof, const PageView& view) {
    if (!proof.Left.empty()) return proof;
    if (proof.General)
      forms::Report(run, {.Host = forms::PageHost(run),
                          .What = "confirmation",
                          .Tried = confirmTried(spec),
                          .Fallback = Worded(FoundBy::Looks),
                          .Outline = forms::OutlineOf(run, spec.Root)});
    const auto judgement = Combine(true, SecondOpinion(run, permit, view, before));
    if (!judgement.Confirmed) return fail("{}: {}", ErrNoConfirmation, judgement.Note);
    return proof;
  }

  std::unexpected<Error> unconfirmed(const Answered& answer) {
    if (answer.AnyRefused) return refusal(answer, *answer.AnyRefused);
    const auto view = ViewPage(run, spec);
    if (!view) return fail(ErrNoConfirmation);
    const bool goesOn = (view->Root && !view->Covered) || !view->WayOn.empty();
    if (const std::string left = LeftToDo(*view, before); answer.Accepted && !left.empty() && !goesOn)
      return fail("{}: {}", adapters::ErrLeftToFinish, left);
    if (ShowsCaptchaFrame(run))
      return fail(Error(ErrNoConfirmation.text() + " (a captcha is showing)",
                        {ErrNoConfirmation, adapters::ErrCaptchaToSolve}));
    if (answer.Sent && Thanks(*view, before) && !run.Guard->HasApplication().value_or(false))
      return i18n::Errorf("{}: the page thanks, but nothing that was sent could be read as your application",
                          "{}: a página agradece, mas nada do que foi enviado pôde ser lido como a sua candidatura",
                          ErrNoConfirmation);
    if (const std::string words = SaidInstead(*view, before); !words.empty())
      return i18n::Errorf("{}: the page says: {}", "{}: a página diz: {}", ErrNoConfirmation, words);
    if (const auto note = Combine(false, SecondOpinion(run, permit, *view, before)).Note; !note.empty())
      return fail("{} ({})", ErrNoConfirmation, note);
    if (const std::string words = NewsIn(*view, before); answer.Accepted && !goesOn && !words.empty())
      return i18n::Errorf("{}: the page says: {}", "{}: a página diz: {}", ErrNoConfirmation, words);
    return fail(ErrNoConfirmation);
  }

  forms::Run& run;
  const forms::Permit& permit;
  const SubmitSpec& spec;
  const std::function<void()>& each;
  const PageBefore before;
  const Time start;
  Time until;
  bool code = false;
  std::optional<Time> refusedSince, acceptedSince;
};

std::string hostOf(const std::string& address) {
  const auto url = Url::parse(address);
  return url ? url->hostName() : std::string();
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
  const bool elsewhere = !action.empty() && hostOf(action) != forms::PageHost(run);
  if (run.WhoseForm && (elsewhere || (form && !form->ID.empty())))
    if (auto note = TRY(run.WhoseForm(action))) fields.push_back(*std::move(note));
  return action;
}

Result<void> OpenSends(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                       std::vector<std::string> addresses) {
  TRY(checkSendable(run, permit, outcome));
  addresses.push_back(TRY(run.Tab.Address(run.Life.withTimeout(PageLimit))));
  std::vector<std::string> hosts;
  for (const std::string& address : addresses) hosts.push_back(hostOf(address));
  if (!run.Life.extend(clickLimit)) TRY(run.Life.check());
  // From here on the application counts as perhaps sent, so nothing may fail any more but the click.
  if (permit->Gate)
    if (auto open = permit->Gate(run.Adapter); !open) return fail("apply: not submitting: {}", open.error());
  run.Guard->OpenForSubmit(permit, hosts, {run.Applicant.Profile.Basics.Email}, SameOwner(addresses));
  outcome.Clicked = true;
  if (!run.Guard->LiftForClick(run.Life, permit)) run.Progress("submitting", "could not lift the page guard");
  return {};
}

Result<void> AwaitConfirmation(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                               const SubmitSpec& spec, PageBefore before, const std::function<void()>& each) {
  // However late the click came, its proof gets all its time.
  (void)run.Life.extend((spec.Timeout > 0s ? spec.Timeout : usualLimit) + lateAnswer + lateWords + opinionLimit);
  return Accept(outcome, TRY(Confirmation(run, permit, spec, std::move(before), each).Wait()));
}

namespace {

struct SendQuestion {
  std::string ID, Text;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Text);
  }
};
// "Send it now?" belongs to the click, and is answered once: until then the page has sent nothing. Whatever else it
// asks there only he answers.
std::optional<SendQuestion> questionBefore(const forms::Run& run, bool click) {
  static const std::string script = browser::PageScript(scripts::sendQuestion);
  return LookAt<std::optional<SendQuestion>>(run, script, click).value_or(std::nullopt);
}
// The same on a page of its own, which shows once more what he has answered. Only where the click was on a button that
// may just have led on. Its text is what is new there.
std::optional<SendQuestion> summaryAfter(const forms::Run& run, const std::vector<std::string>& before) {
  static const std::string script = browser::PageScript(scripts::summaryButton);
  auto summary = LookAt<std::optional<SendQuestion>>(run, script, SubmitText).value_or(std::nullopt);
  if (!summary) return std::nullopt;
  // Of a question it may have left the star away.
  std::set<std::string> known;
  for (const std::string& line : before) known.insert(answers::CleanLabel(line));
  std::vector<std::string_view> news;
  for (const std::string_view line : text::split(summary->Text, "\n"))
    if (!known.contains(answers::CleanLabel(line))) news.push_back(line);
  summary->Text = text::join(news, "\n");
  return summary;
}
// Each line speaks for itself, unless it goes on with the one before: his answers side by side say nothing.
bool asksMore(const SendQuestion& question) {
  std::vector<std::string> said;
  for (const std::string_view line : text::split(question.Text, "\n")) {
    const std::string_view words = text::trim(line);
    if (!said.empty() && !words.empty() && text::isLower(text::decode(words).rune))
      said.back() += fmt::format(" {}", words);
    else
      said.emplace_back(words);
  }
  return std::ranges::any_of(said, [](const std::string& words) {
    const answers::Control control{.Kind = "radio", .Label = words, .Options = {{.Label = "Yes"}, {.Label = "No"}}};
    return answers::StatementIn(control).SaidBy(0);
  });
}

}  // namespace

Result<void> SubmitForm(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome, const SubmitSpec& spec) {
  TRY(checkSendable(run, permit, outcome, spec.Root));
  const auto control = TRY(controlOf(run, spec));
  if (auto note = spec.Generic ? ButtonNote(run, control) : std::nullopt) {
    outcome.Fields.push_back(*std::move(note));
    TRY(CheckAnswers(outcome));
  }
  TRY(awaitSaves(run));
  TRY(waitEnabled(run, control));
  const std::string receiver = TRY(ReceiverOf(run, control, outcome.Fields));
  auto before = TRY(SeeBefore(run, spec));
  const auto uploads = run.Guard->AllowUploads();  // some pages keep the file until now
  TRY(OpenSends(run, permit, outcome, {receiver}));
  (void)questionBefore(run, true);
  static const Pattern next("(?i)" + std::string(NextText));
  const bool leads = next.matches(wordsOn(run, control));
  const auto clicked = forms::Click(run.Life, control, [&] {
    const auto note = spec.Generic ? ButtonNote(run, control) : std::nullopt;
    if (note && note->NeedsReview) run.Guard->HoldBack(note->Value);
    return run.Guard->HeldBack().empty() && !run.Guard->HasChanged();
  });
  if (!clicked) return fail("apply: click submit: {}", clicked.error());
  bool answered = !spec.Generic;
  const std::vector<std::string> lines = before.Objections.Lines;
  const size_t sends = before.Sends;
  return AwaitConfirmation(run, permit, outcome, spec, std::move(before), [&] {
    const bool sent = run.Guard->Sends() > sends;
    if (answered || (sent && !leads)) return;
    const auto question = sent ? summaryAfter(run, lines) : questionBefore(run, false);
    if (!question || asksMore(*question)) return;
    answered = true;
    (void)run.Guard->LiftForClick(run.Life.withTimeout(PageLimit), permit);
    if (const auto yes = ElementOf(run, question->ID)) (void)forms::Click(run.Life, *yes);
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
  run.Guard->Close();  // the page may think better of it: nothing leaves any more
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
  if (!run.Permit || outcome.Clicked || outcome.Submitted || !run.Guard->HandedIn()) return;
  if (outcome.Err && outcome.Err->is(adapters::ErrRefused)) return;
  // A site that leads on to further questions wants his answers to them first. One that objects to what it has got may
  // have kept it.
  const auto isOpen = [](const auto& field) { return field.ErrKind != adapters::FieldKind("refused"); };
  if (asksMore(outcome) || std::ranges::any_of(outcome.Unfilled, isOpen)) return;
  run.Guard->Close();
  outcome.Clicked = true;
  // Its causes would say that nothing was sent.
  const std::string why = outcome.Err ? outcome.Err->text() : "";
  outcome.Err =
      i18n::Errorf("{}: the site already has a part of your application, and may have kept it: {}",
                   "{}: o site já tem parte da sua candidatura, e pode ter ficado com ela: {}", ErrNoConfirmation, why)
          .error();
}

}  // namespace quillon::apply
