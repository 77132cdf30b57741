// Waits after the click until the site's answer is certain.
#include "answers/terms.h"
#include "apply/page_internal.h"
#include "apply/proof.h"
#include "apply/site_words.h"
#include "apply/submit.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/form_texts.h"

namespace quillon::apply {

using adapters::ErrNoConfirmation;

namespace {

constexpr Duration usualLimit = 30s, codeLimit = 10min, opinionLimit = 30s;
constexpr Duration refusalPatience = 2s, secondThoughts = 4s;
// lateAnswer: more time for a request that has no answer yet. lateWords: more time for the page to show an answer that
// has just arrived
constexpr Duration lateAnswer = 30s, lateWords = 5s;

std::string confirmTried(const SubmitSpec& spec) {
  std::vector<std::string> tried = spec.Success;
  tried.insert(tried.end(), spec.SuccessURL.begin(), spec.SuccessURL.end());
  if (!spec.SuccessText.empty()) tried.push_back(spec.SuccessText);
  return text::join(tried, ", ");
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

  // Waits until the site's words are certain.
  Result<Proof> Wait() {
    for (;;) {
      auto view = ViewPage(run, spec);
      const Time now = run.Clock->now();
      if (!view && !run.Tab.Session().Open()) return fail("{}: {}", ErrNoConfirmation, browser::ErrTabClosed);
      if (view && view->Code && !before.Code) {
        // The user himself sends the code. Each page that asks for it has to be allowed to send.
        (void)run.Guard->LiftForClick(run.Life.withTimeout(PageLimit), permit);
        if (!run.Watched) return codeWanted(*view);
        if (!code) awaitCode(now);
        if (now >= until) return codeMissed();
        TRY(run.Sleep(500ms));
        continue;
      }
      Answered answer = AnswerOf(run.Guard->Submits(before.Sends));
      const bool taken = answer.Accepted && !answer.Waiting && !answer.AnyRefused;
      answer.Accepted = answer.Accepted && run.Guard->HasApplication().value_or(false);
      if (!run.Guard->HeldBack().empty()) return fail(adapters::ErrOtherAnswer);
      if (!code) TRY(checkRefused(answer, now));
      if (view) {
        if (auto proof = proofIn(*view, answer)) return lasting(TRY(judged(*std::move(proof), *view)));
        if (!code && !answer.Refused && now - start > refusalPatience) TRY(checkObjection(*view, answer));
        // Words from before the click don't answer it, unless nothing was sent at all.
        const bool seen = run.Guard->SubmitOutcome(before.Sends).Seen;
        const bool refuses = !view->Errors.empty() && (view->Errors != before.Errors || !seen);
        if (!code && refuses && now - start > refusalPatience) return objected(answer, view->Errors);
        if (asksTheRest(*view, taken, now)) return fail("{}: {}", ErrNoConfirmation, ErrAsksTheRest);
      }
      if (isLate(answer, now)) {
        if (code) return codeMissed();
        if (view && (stayedHere(*view, answer) || nothingLeft(answer))) return unsent(*view);
        return unconfirmed(answer);
      }
      if (each) each();
      TRY(run.Sleep(200ms));
    }
  }

 private:
  // The site has sent a code by e-mail, which only the user can read.
  void awaitCode(Time now) {
    code = true;
    run.Guard->LookBeforeSending(nullptr);  // he is typing the code, so new answers on the page are his own
    until = now + codeLimit;
    (void)run.Life.extend(codeLimit + 1min);
    (void)run.Tab.BringToFront(run.Life.withTimeout(PageLimit));
    run.Progress("code", "");
  }
  // A site that thanks already has the application, and only wants to check the e-mail address.
  std::unexpected<Error> codeWanted(const PageView& view) const {
    const bool taken = AnswerOf(run.Guard->Submits(before.Sends)).Accepted && Thanks(view, before);
    return taken ? fail("{}: {}", adapters::ErrLeftToFinish, NewsIn(view, before)) : fail(adapters::ErrCodeWanted);
  }
  static std::unexpected<Error> codeMissed() {
    return fail("{}: the site asked for the code it emailed, and it wasn't entered in time", ErrNoConfirmation);
  }

  // The error for a refused application, with the site's own words if there are any.
  static std::unexpected<Error> refused(std::string_view words) {
    return words.empty() ? fail(adapters::ErrRefused) : fail("{}: {}", adapters::ErrRefused, words);
  }
  // Adds what the site's answer says, because many pages only show that something went wrong.
  static std::string withReason(std::string words, const std::optional<guard::SentRequest>& refusal) {
    if (!refusal || refusal->Why.empty() || text::contains(words, refusal->Why)) return words;
    return words.empty() ? refusal->Why : fmt::format("{} ({})", words, refusal->Why);
  }
  // The page refuses the application. If the site has accepted his data, it may have kept them all the same.
  std::unexpected<Error> objected(const Answered& answer, std::string_view said) const {
    const std::string words = withReason(std::string(said), answer.AnyRefused);
    if (answer.Settled && (answer.Declined || run.Guard->HasApplication() == false)) return refused(words);
    return NotConfirmed(words);
  }
  std::unexpected<Error> refusal(const Answered& answer, const guard::SentRequest& send) const {
    const bool answered = answer.Declined || send.Objects || send.Status >= 500;
    const auto view = answered ? ViewPage(run, spec) : std::nullopt;
    const std::string words = withReason(view ? NewsIn(*view, before) : "", send),
                      status = fmt::format("HTTP {}", send.Status);
    // A site that lists errors but also thanks may have the application.
    if (answer.Declined && !(send.Objects && view && Thanks(*view, before)))
      return refused(words.empty() ? status : send.Objects ? words : fmt::format("{} ({})", words, status));
    if (view && view->Root && std::ranges::any_of(SentencesOf(AllNewsIn(*view, before)), SaysUnsent))
      return refused(words);
    if (send.Objects)
      return i18n::Errorf("{}: the site answered with errors, and its page says: {}",
                          "{}: o site respondeu com erros, e a página diz: {}", ErrNoConfirmation, words);
    if (send.Status <= 0)
      return fail("{}: the submission request failed ({} {})", ErrNoConfirmation, send.Method, WithoutQuery(send.URL));
    return fail("{}: the server rejected the submission (HTTP {} from {})", ErrNoConfirmation, send.Status,
                WithoutQuery(send.URL));
  }
  // Some pages try again by themselves after a refusal.
  Result<void> checkRefused(const Answered& answer, Time now) {
    if (!refusing.For(refusalPatience, answer.Refused && !answer.Waiting, now)) return {};
    return refusal(answer, *answer.Refused);
  }

  // A page that objects to an answer sends nothing. One that refuses the application may thank and say so beside it.
  Result<void> checkObjection(const PageView& view, const Answered& answer) const {
    if (const std::string refusal = RefusedWith(view, before); !refusal.empty())
      return fail("{}: {}", ErrNoConfirmation, refusal);
    const bool stayed = stayedHere(view, answer);
    const auto mayObject = [&](const PageView& seen, const Answered& told) {
      return stayed ? stayedHere(seen, told) : told.Settled && seen.Root && !seen.Covered && !Thanks(seen, before);
    };
    if (!mayObject(view, answer)) return {};
    std::string words = text::join(ObjectionsSince(run, spec, before), "; ");
    if (words.empty() && !stayed) words = TroubleIn(view, before);
    if (words.empty()) return {};
    // The page may have sent the form since, or gone on. Then these words belong to its thanks.
    const auto now = ViewPage(run, spec);
    if (!now || !mayObject(*now, AnswerOf(run.Guard->Submits(before.Sends)))) return {};
    if (!stayed) return objected(answer, words);
    return i18n::Errorf("{}: the form says: {}", "{}: o formulário diz: {}", adapters::ErrNothingSent, words);
  }

  // Whether further questions have taken the form's place, and are still there after a moment.
  bool asksTheRest(const PageView& view, bool taken, Time now) {
    const bool asks = taken && spec.AsksTheRest && !view.Code && !view.WayOn.empty() && !Thanks(view, before) &&
                      SaidInstead(view, before, true).empty() && RefusedWith(view, before).empty() &&
                      spec.AsksTheRest();
    return asking.For(refusalPatience, asks, now);
  }

  // Whether nothing was sent since the click. A page may also talk to its site in ways that no request shows; that
  // would have changed the page. So the form must look as before, or the page must report a failure.
  bool stayedHere(const PageView& view, const Answered& answer) const {
    if (answer.Sent || view.URL != before.URL) return false;
    if (!spec.Generic && run.Guard->Sends() != before.Sends) return false;  // it may have been sent as a step
    const bool drawnAnew = !view.WayOn.empty() && view.WayOn == before.WayOn;
    return view.Root || drawnAnew || (!heldBack().empty() && !TroubleIn(view, before).empty());
  }
  // Whether the site has received none of his data, whatever the page says. Requests that the guard has held back were
  // never sent.
  bool nothingLeft(const Answered& answer) const {
    const bool asStep = !spec.Generic && run.Guard->Sends() != before.Sends;
    return !answer.Sent && !asStep && run.Guard->HasApplication() == false;
  }
  std::string heldBack() const {
    const auto held = HeldBackSince(run, before.Blocked);
    return held.empty() ? "" : held.front();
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
        "(?i)" + judge::WordsOfForms().Required +
        R"(|\b(?:must|please|missing|invalid|at least|preench|informe|inv[áa]lid|complet[ea]|bitte))");
    if (const std::string news = NewsIn(view, before); wants.matches(news))
      return i18n::Errorf("{}: the form says: {}", "{}: o formulário diz: {}", adapters::ErrNothingSent, news);
    if (const std::string terms = answers::TermsIn(AllNewsIn(view, before), answers::Stands::Beside); !terms.empty())
      return i18n::Errorf("{}: the page wants more of you: {}", "{}: a página quer mais de você: {}",
                          adapters::ErrNothingSent, terms);
    if (const std::string news = NewsIn(view, before); text::contains(news, "?"))  // only he can answer that
      return i18n::Errorf("{}: the page asks: {}", "{}: a página pergunta: {}", adapters::ErrNothingSent, news);
    if (!view.Root) return fail(adapters::ErrNothingSent);
    return i18n::Errorf("{}: the form is still there as it was", "{}: o formulário continua lá como estava",
                        adapters::ErrNothingSent);
  }

  // Whether the time is over. An answer that has just arrived still has to be shown by the page, and a request that is
  // under way may bring the right one.
  bool isLate(const Answered& answer, Time now) {
    if (answer.Accepted && !acceptedSince) acceptedSince = now;
    if (now < until) return false;
    if (answer.Waiting && now < until + lateAnswer) return false;
    return !acceptedSince || now >= *acceptedSince + lateWords;
  }

  std::optional<Proof> proofIn(const PageView& view, const Answered& answer) const {
    return answer.Refused || !answer.Accepted ? std::nullopt : ConfirmedBy(view, spec, before);
  }
  // Some sites thank at once, and report a little later that they can't take the application.
  Result<Proof> lasting(Proof proof) const {
    for (const Time end = run.Clock->now() + secondThoughts; run.Clock->now() < end && run.Sleep(200ms);) {
      const auto view = ViewPage(run, spec);
      const std::string refusal = view ? RefusedWith(*view, before) : "";
      const std::string against = view && refusal.empty() ? TroubleIn(*view, before) : refusal;
      if (!against.empty()) return NotConfirmed(against);
    }
    return proof;
  }

  Result<Proof> judged(Proof proof, const PageView& view) {
    if (!proof.Left.empty()) return proof;
    if (proof.General) Report(run, spec.Root, "confirmation", confirmTried(spec), Worded(FoundBy::Looks));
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
    if (const std::string words = SaidInstead(*view, before); !words.empty()) return NotConfirmed(words);
    if (const auto note = Combine(false, SecondOpinion(run, permit, *view, before)).Note; !note.empty())
      return fail("{} ({})", ErrNoConfirmation, note);
    const std::string words = goesOn ? text::join(ObjectionsSince(run, spec, before), "; ") : NewsIn(*view, before);
    return NotConfirmed(answer.Accepted ? words : "");
  }

  forms::Run& run;
  const forms::Permit& permit;
  const SubmitSpec& spec;
  const std::function<void()>& each;
  const PageBefore before;
  const Time start;
  Time until;
  bool code = false;
  Lasting refusing, asking;
  std::optional<Time> acceptedSince;
};

}  // namespace

Result<void> AwaitConfirmation(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                               const SubmitSpec& spec, PageBefore before, const std::function<void()>& each) {
  // The proof gets its full time, however late in the run the click has come.
  (void)run.Life.extend((spec.Timeout > 0s ? spec.Timeout : usualLimit) + lateAnswer + lateWords + opinionLimit);
  return Accept(outcome, TRY(Confirmation(run, permit, spec, std::move(before), each).Wait()));
}

}  // namespace quillon::apply
