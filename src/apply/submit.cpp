#include "apply/submit.h"

#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/filler.h"
#include "i18n/i18n.h"

namespace quillon::apply {

using adapters::ErrNoConfirmation;

namespace {

constexpr Duration usualLimit = 30s, codeLimit = 10min, refusalPatience = 2s, enabledWait = 5s;
constexpr Duration goneFor = 1s;  // sites take the form away while they send, too

const Pattern& thankYou() {
  static const Pattern pattern(ThankYou);
  return pattern;
}

std::string_view firstLine(std::string_view text) {
  for (const std::string_view line : text::split(text, "\n"))
    if (const auto words = text::trim(line); !words.empty()) return words;
  return {};
}
std::string lineAt(std::string_view text, const Match& match) {
  const size_t before = text.substr(0, match.start).rfind('\n');
  const size_t start = before == text.npos ? 0 : before + 1;
  return std::string(text::trim(text.substr(start, text.find('\n', match.end) - start)));
}
std::string shortened(std::string_view text) { return std::string(text::firstCharacters(text::trim(text), 200)); }

// The words of the newest match, when there are more than before the click. On another page the first one is the news.
std::optional<std::string> newWords(const Pattern& pattern, std::string_view body, size_t before, bool moved) {
  const auto matches = pattern.findAll(body);
  if (matches.size() <= before) return std::nullopt;
  return lineAt(body, moved ? matches.front() : matches.back());
}

std::optional<Proof> confirmedOwn(bool acknowledged, const PageView& after, const SubmitSpec& spec,
                                  const PageBefore& before) {
  if (after.URL.empty() || after.Ready == "loading") return std::nullopt;
  const bool moved = after.URL != before.URL;
  for (size_t i = 0; i < after.Success.size(); ++i)
    if (!after.Success[i].empty() && !(i < before.SuccessShown.size() && before.SuccessShown[i]))
      return Proof{.Text = std::string(firstLine(after.Success[i]))};
  if (!spec.SuccessText.empty())
    if (const auto pattern = Pattern::parse(spec.SuccessText))
      if (auto words = newWords(*pattern, after.Body, before.SuccessTextHits, moved)) return Proof{.Text = *words};

  const std::string_view first = firstLine(after.Body);
  const std::string words(first.empty() ? std::string_view(after.URL) : first);
  if (moved && (first.empty() || first != before.Heading))
    for (const auto& part : spec.SuccessURL)
      if (text::contains(after.URL, part) && !text::contains(before.URL, part)) return Proof{.Text = words};
  if (!spec.Root.empty() && !after.Root && acknowledged) return Proof{.Text = words, .FormGone = true};
  return std::nullopt;
}

std::string confirmTried(const SubmitSpec& spec) {
  std::vector<std::string> tried = spec.Success;
  tried.insert(tried.end(), spec.SuccessURL.begin(), spec.SuccessURL.end());
  if (!spec.SuccessText.empty()) tried.push_back(spec.SuccessText);
  return text::join(tried, ", ");
}

}  // namespace

// ---- the page before and after ------------------------------------------------------------------------------------

std::optional<PageView> ViewPage(const forms::Run& run, const SubmitSpec& spec) {
  static const std::string script = browser::PageScript(scripts::viewPage);
  auto view = LookAt<PageView>(run, script, spec.Success, spec.Root, spec.Errors);
  if (!view || view->Success.size() != spec.Success.size()) return std::nullopt;
  return view;
}

Result<PageBefore> SeeBefore(const forms::Run& run, const SubmitSpec& spec) {
  std::optional<PageView> view;
  for (int tries = 0; !view; ++tries) {
    if (tries == 3)
      return i18n::Errorf("apply: not submitting: the page doesn't answer",
                          "apply: não enviado: a página não responde");
    if (tries > 0) TRY(run.Sleep(500ms));
    view = ViewPage(run, spec);
  }
  PageBefore before{.URL = std::move(view->URL),
                    .Title = shortened(view->Title),
                    .Heading = shortened(firstLine(view->Heading)),
                    .Errors = std::move(view->Errors),
                    .ThankYouHits = thankYou().findAll(view->Body).size(),
                    .Code = view->Code};
  if (run.Guard) before.Sends = run.Guard->Sends();
  for (const auto& shown : view->Success) before.SuccessShown.push_back(!shown.empty());
  if (!spec.SuccessText.empty())
    if (const auto pattern = Pattern::parse(spec.SuccessText))
      before.SuccessTextHits = pattern->findAll(view->Body).size();
  return before;
}

std::string PageBefore::Summary() const {
  std::vector<std::string> parts;
  if (!Title.empty()) parts.push_back("title: " + Title);
  if (!Heading.empty()) parts.push_back("heading: " + Heading);
  parts.emplace_back("an application form, filled in, before its submit button was clicked");
  return text::join(parts, "; ");
}

std::optional<Proof> ConfirmedBy(bool acknowledged, const PageView& after, const SubmitSpec& spec,
                                 const PageBefore& before) {
  const bool moved = !after.URL.empty() && !before.URL.empty() && after.URL != before.URL;
  if (spec.NeedsNative && !acknowledged && !moved) return std::nullopt;
  if (auto proof = confirmedOwn(acknowledged, after, spec, before)) return proof;
  if (spec.Generic || after.URL.empty() || after.Ready == "loading") return std::nullopt;
  if (auto words = newWords(thankYou(), after.Body, before.ThankYouHits, moved))
    return Proof{.Text = *words, .How = "generic finder"};
  return std::nullopt;
}

// ---- the second opinion -------------------------------------------------------------------------------------------

forms::Verdict SecondOpinion(const forms::Run& run, const forms::Permit& permit, const PageView& after,
                             const PageBefore& before) {
  if (!permit->Confirm) return {};
  const bool moved = !after.URL.empty() && after.URL != before.URL;
  auto verdict = permit->Confirm(run.Life.withTimeout(20s), after.Body, before.Summary(), moved);
  if (!verdict) {
    run.Progress("submitting", "confirmation check unavailable: " + verdict.error().text());
    return {};
  }
  for (const std::string_view known : {"confirmed", "error", "needs_more_input", "unclear"})
    if (verdict->Text == known) return *verdict;
  return {};
}

Judgement Combine(bool found, const forms::Verdict& verdict) {
  // Halves go to the even neighbour.
  const std::string sure = fmt::format("{}%", int(std::nearbyint(verdict.Confidence * 100)));
  if (found) {
    if (verdict.Text == "error")
      return {false,
              fmt::format("the page looks like a confirmation, but an AI check reads it as an error ({})", sure)};
    if (verdict.Text == "needs_more_input")
      return {false,
              fmt::format("the page looks like a confirmation, but an AI check reads it as asking for more input "
                          "({})",
                          sure)};
    return {true, ""};
  }
  if (verdict.Text == "confirmed")
    return {false,
            fmt::format("an AI check reads the page as a confirmation ({}), but the app could not confirm it", sure)};
  if (verdict.Text == "error") return {false, fmt::format("an AI check reads the page as an error ({})", sure)};
  if (verdict.Text == "needs_more_input")
    return {false, fmt::format("an AI check reads the page as asking for more input ({})", sure)};
  return {};
}

// ---- sending ------------------------------------------------------------------------------------------------------

std::vector<std::string> ReviewLabels(const forms::Outcome& outcome) {
  std::vector<std::string> labels;
  for (const auto& field : outcome.Fields)
    if (field.NeedsReview && !adapters::OptionalBlank(field.Required, field.Value, field.Err))
      labels.push_back(field.Label.empty() ? fmt::format("(unlabelled {})", field.FieldType) : field.Label);
  return labels;
}

Result<void> CheckAnswers(const forms::Outcome& outcome) {
  if (!outcome.Unfilled.empty()) return fail(adapters::ErrRequiredFieldsUnfilled);
  if (const auto labels = ReviewLabels(outcome); !labels.empty())
    return fail("{}: {}", adapters::ErrFieldsNeedReview, text::join(labels, "; "));
  return {};
}

std::optional<browser::Element> SubmitButton(const forms::Run& run, const SubmitSpec& spec) {
  // By its words alone another button could be found, elsewhere on the page.
  if (spec.Generic && spec.FallbackHow == "generic finder")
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

std::string SubmitTried(const SubmitSpec& spec) {
  std::vector<std::string> tried = spec.Buttons;
  tried.push_back(spec.ButtonText);
  std::string text = text::join(tried, ", ");
  return text::trim(text).empty() ? "submit texts" : text;
}

namespace {

Result<browser::Element> controlOf(forms::Run& run, const SubmitSpec& spec) {
  if (auto control = SubmitButton(run, spec)) return std::move(*control);
  auto control = ElementOf(run, spec.Fallback);
  forms::Report(run, {.Host = forms::PageHost(run),
                      .What = "submit button",
                      .Tried = SubmitTried(spec),
                      .Fallback = control ? spec.FallbackHow : "none",
                      .Outline = forms::OutlineOf(run, spec.Root)});
  if (!control) return fail("apply: submit button not found");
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
  Result<std::string> Wait() {
    for (;;) {
      auto view = ViewPage(run, spec);
      const Time now = run.Clock->now();
      if (!view && !run.Tab.Session().Open()) return fail("{}: {}", ErrNoConfirmation, browser::ErrTabClosed);
      if (view && view->Code && !before.Code) {
        // The code is sent by the user's own click, and each page that asks for it is shut at first.
        (void)run.Guard->LiftForClick(run.Life.withTimeout(PageLimit), permit);
        if (!code) awaitCode(now);
        if (now >= until) return codeMissed();
        TRY(run.Sleep(500ms));
        continue;
      }
      const auto sent = run.Guard->SubmitOutcome(before.Sends);
      if (!code) TRY(checkRefused(sent, now));
      if (view) {
        if (auto proof = proofIn(*view, sent, now)) return judged(*std::move(proof), *view);
        // What it said before the click is no answer to it, unless nothing was sent at all.
        const bool refuses = !view->Errors.empty() && (view->Errors != before.Errors || !sent.Seen);
        if (!code && refuses && now - start > refusalPatience)
          return fail("apply: form rejected the submission: {}", view->Errors);
      }
      if (now >= until) return code ? codeMissed() : unconfirmed();
      if (each) each();
      TRY(run.Sleep(200ms));
    }
  }

 private:
  // The site has sent a code by e-mail, and only the user can read it.
  void awaitCode(Time now) {
    code = true;
    until = now + codeLimit;
    (void)run.Life.extend(codeLimit + 1min);
    if (run.Watched) (void)run.Tab.BringToFront(run.Life.withTimeout(PageLimit));
    run.Progress("code", "");
  }
  static std::unexpected<Error> codeMissed() {
    return fail("{}: the site asked for the code it emailed, and it wasn't entered in time", ErrNoConfirmation);
  }

  Result<void> checkRefused(const guard::SendOutcome& sent, Time now) {
    if (!sent.Refused) return {};
    if (!refusedSince) refusedSince = now;
    if (now - *refusedSince <= refusalPatience) return {};
    const auto& [method, address, status, by] = *sent.Refused;
    if (status <= 0)
      return fail("{}: the submission request failed ({} {})", ErrNoConfirmation, method, WithoutQuery(address));
    return fail("{}: the server rejected the submission (HTTP {} from {})", ErrNoConfirmation, status,
                WithoutQuery(address));
  }

  // That the form has gone proves little by itself: every send must have been taken, no other form may stand there
  // instead, such as the same one with complaints, and it must stay so.
  std::optional<Proof> proofIn(PageView& view, const guard::SendOutcome& sent, Time now) {
    auto proof = ConfirmedBy(sent.Accepted, view, spec, before);
    if (!proof || !proof->FormGone) return proof;
    const auto form = FindForm(run);
    if (sent.Refused || sent.Waiting || !form || form->Fields > 0 || !form->Wall.empty()) {
      goneSince.reset();
      view.Root = true;
      return ConfirmedBy(sent.Accepted, view, spec, before);
    }
    if (!goneSince) goneSince = now;
    if (now - *goneSince < goneFor) return std::nullopt;
    return proof;
  }

  Result<std::string> judged(Proof proof, const PageView& view) {
    if (!proof.How.empty())
      forms::Report(run, {.Host = forms::PageHost(run),
                          .What = "confirmation",
                          .Tried = confirmTried(spec),
                          .Fallback = proof.How,
                          .Outline = forms::OutlineOf(run, spec.Root)});
    const auto judgement = Combine(true, SecondOpinion(run, permit, view, before));
    if (!judgement.Confirmed) return fail("{}: {}", ErrNoConfirmation, judgement.Note);
    return std::move(proof.Text);
  }

  std::unexpected<Error> unconfirmed() {
    const auto view = ViewPage(run, spec);
    if (!view) return fail(ErrNoConfirmation);
    if (ShowsCaptchaFrame(run)) return fail("{} (a captcha is showing)", ErrNoConfirmation);
    const auto note = Combine(false, SecondOpinion(run, permit, *view, before)).Note;
    return note.empty() ? fail(ErrNoConfirmation) : fail("{} ({})", ErrNoConfirmation, note);
  }

  forms::Run& run;
  const forms::Permit& permit;
  const SubmitSpec& spec;
  const std::function<void()>& each;
  const PageBefore before;
  const Time start;
  Time until;
  bool code = false;
  std::optional<Time> refusedSince, goneSince;
};

std::string hostOf(const std::string& address) {
  const auto url = Url::parse(address);
  return url ? url->hostName() : std::string();
}

Result<void> checkSendable(const forms::Run& run, const forms::Permit& permit, const forms::Outcome& outcome) {
  TRY(CheckAnswers(outcome));
  if (!run.Guard || run.Permit != &permit || outcome.Clicked)
    return fail("apply: refusing to submit outside a guarded Submit run");
  return forms::CheckDestination(run);
}

}  // namespace

Result<void> OpenSends(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                       std::vector<std::string> hosts) {
  TRY(checkSendable(run, permit, outcome));
  hosts.push_back(hostOf(TRY(run.Tab.Address(run.Life.withTimeout(PageLimit)))));
  // From here on the application counts as perhaps sent, so nothing may fail any more but the click.
  if (permit->Gate)
    if (auto open = permit->Gate(run.Adapter); !open) return fail("apply: not submitting: {}", open.error());
  run.Guard->OpenForSubmit(permit, hosts);
  outcome.Clicked = true;
  if (!run.Guard->LiftForClick(run.Life, permit)) run.Progress("submitting", "could not lift the page guard");
  return {};
}

Result<void> AwaitConfirmation(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                               const SubmitSpec& spec, PageBefore before, const std::function<void()>& each) {
  outcome.Confirmation = TRY(Confirmation(run, permit, spec, std::move(before), each).Wait());
  outcome.Submitted = true;
  return {};
}

Result<void> SubmitForm(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome, const SubmitSpec& spec) {
  TRY(checkSendable(run, permit, outcome));
  const auto control = TRY(controlOf(run, spec));
  TRY(waitEnabled(run, control));
  auto before = TRY(SeeBefore(run, spec));
  TRY(OpenSends(run, permit, outcome, {hostOf(control.FormAction(run.Life.withTimeout(PageLimit)).value_or(""))}));
  if (auto clicked = forms::Click(run.Life, control); !clicked) return fail("apply: click submit: {}", clicked.error());
  return AwaitConfirmation(run, permit, outcome, spec, std::move(before));
}

}  // namespace quillon::apply
