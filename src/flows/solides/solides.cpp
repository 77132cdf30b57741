/*
 * Takes an application through the tabs of the Sólides curriculum and sends it if there is a
 * permit. The run opens the address of the form, chooses a plan and hands over to a form object,
 * which looks at the page, fills the tab that shows, leaves it and looks again until the review.
 * There a dry run disables the send button and ends, while a run with a permit clicks and waits
 * for the site's answer and its words. Sign-in, behavioural test and most demands of a posting end
 * the run with an error for the candidate.
 */
#include "flows/solides/solides.h"

#include "adapters/application_sites.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "apply/proof.h"
#include "apply/run_form.h"
#include "base/text.h"
#include "flows/solides/solides_internal.h"
#include "forms/breakage.h"
#include "forms/filler.h"
#include "i18n/i18n.h"

namespace quillon::flows {

namespace {

// Holds when the plan has no limit of its own. It counts passes of the loop, so a notice or a
// reopened form uses up one as well.
constexpr int usualTabs = 8;
constexpr Duration tabLimit = 20s, changeLimit = 20s, sendLimit = 45s, alertLasts = 700ms, laterSettle = 3s;
constexpr Duration refusalPatience = 2s;

// ---- what only the candidate can do -------------------------------------------------------------------------------

const Error takeProfiler = i18n::E(
    "Sólides asks for its Profiler (a behavioural test) before it sends the application: take it on Sólides yourself, "
    "then run this again",
    "a Sólides pede o Profiler (um teste comportamental) antes de enviar a candidatura: faça o teste na Sólides e "
    "depois tente de novo");
const Error confirmRequirements = i18n::E(
    "the posting asks you to confirm you meet its requirements (an affirmative or PCD-only vacancy): open it on "
    "Sólides yourself",
    "a vaga pede que você confirme que atende aos requisitos (vaga afirmativa ou exclusiva para PCD): abra-a na "
    "Sólides");
const Error showLicence = i18n::E(
    "the posting requires a driver's license (CNH): save that you have one in your answers, or open it on Sólides "
    "yourself",
    "a vaga exige carteira de motorista (CNH): salve nas suas respostas que você tem uma, ou abra a vaga na Sólides");

// ---- the application ----------------------------------------------------------------------------------------------

// What the site is asked for when an application is sent; saving the curriculum goes elsewhere.
const Pattern& sendsApplication() {
  static const Pattern request(
      R"(^(POST|PATCH|PUT) \S+/applicants/(apply-job|pre-apply|applications/[^/?#]+)([?#]\S*)?$)");
  return request;
}

// Held by a shared pointer because the function given to FillIn keeps it: the state of the walk
// has to outlive the call, so that a later pass can go on from the tab where the last one stopped.
class Curriculum {
 public:
  Curriculum(forms::Run& run, const RecipePlan& plan, const Url& address)
      : run(run), variant(plan.Name), address(address), filler(run, solidesForm()), roots{filler.Spec.Root} {
    AddNew(roots, plan.Form.Roots);
    AddNew(words.Finish, {plan.Submit.ButtonText});
    // Without a wizard in the plan, or with a limit of zero or less, the usual number of tabs
    // stays.
    if (const auto& wizard = plan.Form.Wizard) {
      AddNew(words.Next, {wizard->NextText});
      if (wizard->MaxSteps > 0) most = int(wizard->MaxSteps);
    }
    submit = ExtendSubmitSpec({.SuccessText = std::string(solidesDone)}, plan);
  }

  static forms::Outcome Fill(const std::shared_ptr<Curriculum>& form) {
    return apply::FillIn(form->run, form->filler, [form] {
      // Starts afresh on each pass, so an error or a field of an earlier one isn't reported again.
      form->outcome = {.AdapterVariant = form->variant};
      if (auto done = form->walk(); !done) form->outcome.Err = done.error();
      apply::PassBanners(form->run, "", false);
      if (auto page = form->run.Tab.Address(form->run.Life)) form->outcome.URL = std::move(*page);
      return form->outcome;
    });
  }

 private:
  // From the tab that shows to the end of the application, or of what may be done now.
  Result<void> walk() {
    bool reopened = false;
    // The tab where the last pass stopped may be filled again; the tabs already left may not.
    seen.erase(stopped);
    for (int passes = 0; passes < most; ++passes) {
      const SolidesView view = awaitSolides(run, words, tabLimit);
      TRY(run.Life.check());
      if (view.SignIn) return fail(adapters::ErrSolidesSignIn);
      if (!view.Done.empty())
        return fail("{}: {}", adapters::ErrFormNotFound,
                    i18n::T("Sólides shows this application as already sent",
                            "a Sólides mostra esta candidatura como já enviada"));
      if (view.Profiler) return UserStep(takeProfiler.text());
      // Being sent to the home page is answered once by opening the form again. The second time
      // this is passed over, and the checks below decide.
      if (view.Home && !std::exchange(reopened, true)) {
        TRY(Go(run, address));
        continue;
      }
      if (!view.Notice.empty()) {
        TRY(answerNotice(view));
        continue;
      }
      if (view.Tab == "review" && !view.Finish.empty()) return review(view);
      if (view.Next.empty() && view.Save.empty()) return fail(MissingForm(run));
      // A tab that was left already and comes back would make the run go in circles, so it ends
      // here.
      if (!seen.insert(view.Tab).second)
        return i18n::Errorf("apply: Sólides sent the run back to its {} tab", "apply: a Sólides voltou para a aba {}",
                            text::quoted(view.Tab));
      // Counts the tabs, not the passes. If the run stopped on the second tab, that one is erased
      // and inserted again on return, and the step is 2 as before.
      run.Step = int(seen.size());
      // Set before anything can fail, and cleared only once the tab is left, so each early return
      // in between keeps the tab open for another pass.
      stopped = view.Tab;
      TRY(fill(view.Tab));
      TRY(apply::CheckStep(outcome));
      if (!outcome.Unfilled.empty()) return stop();
      // False is no failure: the page has objections and this is a dry run, so the walk ends and
      // the report shows them.
      if (!TRY(leave(view.Tab))) return {};
      stopped.clear();
    }
    return i18n::Errorf("apply: more than {} Sólides steps", "apply: mais de {} etapas na Sólides", most);
  }

  // ---- one tab ----

  Result<void> fill(const std::string& tab) {
    run.Progress("filling", fmt::format("Sólides: {}", tab));
    // The tabs after the first one get their own time to settle.
    if (run.Step > 1) filler.SettleFor = laterSettle;
    // The plan may name several roots, and the one that shows can differ from tab to tab. If none
    // shows, the first is used, so the filler always has one.
    const auto root = std::ranges::find_if(roots, [&](const auto& each) { return apply::Shows(run, each); });
    filler.Spec.Root = root == roots.end() ? roots.front() : *root;
    apply::PassBanners(run, filler.Spec.Root, true);
    const auto filled = filler.FillStep();
    // Comes before the result is returned, so that the fields are in the report even when filling
    // failed.
    note();
    return filled;
  }
  void note() {
    outcome.Fields = filler.Fields;
    outcome.Unfilled = filler.Unfilled();
  }
  // The user has to answer first: a dry run is there to show him what.
  Result<void> stop() const {
    if (run.Permit) return fail(adapters::ErrRequiredFieldsUnfilled);
    return {};
  }

  // Goes on to the next tab; false when the run ends here as it should.
  Result<bool> leave(const std::string& tab) {
    if (apply::ShowsCaptchaChallenge(run)) return fail(adapters::ErrCaptchaToSolve);
    const SolidesView view = lookAtSolides(run, words);
    // Most views are left by the next button; the save button counts only when there is no next
    // one.
    const std::string& id = view.Next.empty() ? view.Save : view.Next;
    if (id.empty()) return fail(MissingForm(run, "Avançar, Salvar e revisar"));
    const auto button = TRY(filler.Element(id));
    // The button was found by its place on the page. If it turns out to be the one that sends the
    // application, clicking it here would go past the permit.
    TRY(apply::RefuseFinalAsNext(run, button, submit.Buttons, words.Finish));
    TRY(ClickOn(run, button));

    const Time until = run.Clock->now() + changeLimit;
    // An alert has to stand for more than 700 ms to count. One that shows at 0 and is gone at the
    // look at 500 ms clears the time, and the next alert starts from zero.
    std::optional<Time> alertSince;
    for (;;) {
      TRY(run.AwaitChange());
      const SolidesView now = lookAtSolides(run, words);
      if (now.Alert.empty()) alertSince.reset();
      if (!now.Alert.empty() && !alertSince) alertSince = run.Clock->now();
      if (alertSince && run.Clock->now() - *alertSince > alertLasts) {
        // The page's own errors are put on the fields first and the outcome is refreshed after
        // that, so the report has them whether the run then fails or just ends.
        apply::MarkInvalid(filler, errorsOfSolides(run), run.Step);
        note();
        TRY(stop());
        return false;
      }
      // Checked before the signs of progress, since a message that the curriculum wasn't saved
      // must not be passed over because the tab has changed.
      if (!now.Toast.empty())
        return i18n::Errorf("apply: Sólides did not save the curriculum: {}",
                            "apply: a Sólides não salvou o currículo: {}", now.Toast);
      if (now.SignIn || now.Profiler || !now.Done.empty() || !now.Notice.empty()) return true;
      // A new tab name alone isn't enough: until the tab has a button it can't be worked with, and
      // the wait goes on.
      if (now.Tab != tab && now.HasButton()) return true;
      if (run.Clock->now() >= until) break;
    }
    forms::Report(run, {.Host = forms::PageHost(run),
                        .Step = run.Step,
                        .What = "step change",
                        .Tried = "Sólides' Avançar / Salvar e revisar",
                        .Fallback = "none",
                        .Outline = forms::OutlineOf(run, roots.front())});
    return i18n::Errorf("apply: Sólides did not go on from its {} tab", "apply: a Sólides não avançou da aba {}",
                        text::quoted(tab));
  }

  // The posting names what it demands, and asks whether to go on. Only a licence is known for sure.
  Result<void> answerNotice(const SolidesView& view) {
    // The phrases below are written in lower case and without accents, to be compared with
    // normalised text.
    const std::string notice = answers::Normalize(view.Notice);
    const auto names = [&](std::string_view phrase) { return answers::HasPhrase(notice, phrase); };
    // These come before the licence, so a notice that names both PCD and CNH goes to the candidate
    // even if the licence is known. Any notice that names neither goes to him as well.
    if (names("afirmativa") || names("pcd") || names("deficiencia") || names("2 ou mais requisitos"))
      return fail("{}: {}", adapters::ErrRequirements, confirmRequirements);
    if (!names("cnh") && !names("habilitacao")) return fail("{}: {}", adapters::ErrRequirements, confirmRequirements);
    const auto licence = filler.Known().ValueOf(answers::IntentDriversLicense, "");
    // Only a clear yes among the saved answers lets the run go on; no answer, or one that can be
    // read either way, stops it.
    if (answers::PolarityOf(answers::Normalize(licence.Text)) != answers::Polarity::Yes)
      return fail("{}: {}", adapters::ErrRequirements, showLicence);
    TRY(filler.Click(view.NoticeGo));
    return forms::AwaitReaction(run, 400ms);
  }

  // ---- the end ----

  Result<void> review(const SolidesView& view) {
    // A button that goes on instead of finishing leads to the test.
    if (text::contains(text::lower(view.FinishText), "continuar") || view.Profile == "missing" ||
        view.Profile == "expired")
      return UserStep(takeProfiler.text());
    if (apply::ShowsCaptchaChallenge(run)) return fail(adapters::ErrCaptchaToSolve);
    // Comes before the branch, so a dry run and a sending run both report what was filled in.
    apply::ReportFilled(run, outcome);
    if (run.Permit) return send(view.Finish);
    std::vector<std::string_view> texts(words.Finish.begin(), words.Finish.end());
    // A dry run leaves the form on the review tab, one click from being sent, so that click is
    // disabled.
    apply::DisableSending(run, submit.Buttons, apply::AnyOf(texts));
    return {};
  }

  Result<void> send(const std::string& button) {
    run.Progress("submitting", "");
    // Taken before the click, as the state to compare with: words that stood on the page already
    // prove nothing, and sends made earlier aren't those of this click.
    const auto before = TRY(apply::SeeBefore(run, submit));
    const std::string api(adapters::FindApplicationSite("firstparty.solides")->SendsTo);
    // Has to come before the click, since the request would otherwise be held back. Only the
    // address of the site's own application interface is opened.
    TRY(apply::OpenSends(run, *run.Permit, outcome, {api}));
    if (auto clicked = filler.Click(button); !clicked) return fail("apply: click submit: {}", clicked.error());

    const Time until = run.Clock->now() + sendLimit;
    std::optional<Time> refusedSince;  // the page has its own words for it, a moment later
    for (;;) {
      TRY(run.AwaitChange());
      const auto sent = run.Guard->SubmitOutcomeOf(sendsApplication());
      const SolidesView view = lookAtSolides(run, words);
      // A request that was accepted doesn't end the wait by itself; the page has to confirm it
      // too, and until then the loop goes on.
      if (auto proof = sent.Accepted ? confirmed(before) : std::nullopt)
        return apply::Accept(outcome, *std::move(proof));
      const Time now = run.Clock->now();
      if (sent.Refused && !refusedSince) refusedSince = now;
      // With a refusal at second 10, a message at second 11 is taken into the error at once;
      // without one, the run gives up at second 12.
      if (refusedSince && (!view.Toast.empty() || now - *refusedSince >= refusalPatience))
        return refusal(*sent.Refused, view.Toast);
      const bool late = now >= until;
      // Asks for any submission since the click, not just one to the known paths. Only if there is
      // none may the run say that nothing was sent.
      if (!run.Guard->SubmitOutcome(before.Sends).Seen && (view.Profiler || !view.Toast.empty() || late))
        return notSent(view);
      // Something did leave the tab and no clear answer came, so the application may have arrived;
      // the error must not claim otherwise.
      if (late) return fail(adapters::ErrNoConfirmation);
    }
  }
  // Nothing left the tab: whatever the reason is, the click counts as none.
  static std::unexpected<Error> notSent(const SolidesView& view) {
    // Carries two kinds of error: callers can see both that the candidate has a step to take and
    // that nothing was sent.
    if (view.Profiler)
      return fail(
          Error(UserStep(takeProfiler.text()).error().text(), {adapters::ErrUserStep, adapters::ErrNothingSent}));
    const std::string why = view.Toast.empty()
                                ? i18n::T(" (no request after the click)", " (nenhum envio depois do clique)")
                                : ": " + view.Toast;
    return fail(
        Error(i18n::T("apply: Sólides did not send the application", "apply: a Sólides não enviou a candidatura") + why,
              {adapters::ErrNothingSent}));
  }

  // The site has taken the application, and says so in words that weren't there before. General words of thanks don't
  // count: they stand on the page of a saved curriculum, too.
  std::optional<apply::Proof> confirmed(const apply::PageBefore& before) {
    const auto view = apply::ViewPage(run, submit);
    auto proof = view ? apply::ConfirmedBy(*view, submit, before) : std::nullopt;
    return proof && proof->General ? std::nullopt : proof;
  }

  static std::unexpected<Error> refusal(const guard::SentRequest& send, const std::string& toast) {
    // At this point 401 is taken for a missing Profiler and becomes a step for the candidate, but
    // it is marked as refused, since a request did go out.
    if (send.Status == 401)
      return fail(Error(UserStep(takeProfiler.text()).error().text(), {adapters::ErrUserStep, adapters::ErrRefused}));
    if (send.Status == 409)
      return i18n::Errorf("{}: this CPF is on another Sólides account (HTTP 409)",
                          "{}: este CPF está em outra conta Sólides (HTTP 409)", adapters::ErrRefused);
    // There was no HTTP status at all, so it isn't known whether the site got the request: no
    // confirmation, rather than a refusal.
    if (send.Status <= 0)
      return fail("{}: the submission request failed ({} {})", adapters::ErrNoConfirmation, send.Method,
                  WithoutQuery(send.URL));
    // Only a status that counts as declined is reported as a refusal; after others the application
    // may still have been taken.
    return fail("{}: Sólides answered HTTP {}{}",
                send.IsDeclined() ? adapters::ErrRefused : adapters::ErrNoConfirmation, send.Status,
                toast.empty() ? "" : ": " + toast);
  }

  forms::Run& run;
  forms::Outcome outcome;
  const std::string variant;
  const Url address;
  // Must stay above the roots: members are initialised in the order of their declaration, and the
  // first root is read from this one.
  forms::Filler filler;
  std::vector<std::string> roots;
  SolidesWords words;
  apply::SubmitSpec submit;
  std::set<std::string> seen;  // tabs
  std::string stopped;         // the one that isn't left yet
  int most = usualTabs;
};

}  // namespace

forms::Outcome FillSolides(forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  forms::Outcome outcome;
  // The steps stand in a lambda that is called at once, so that each of them can return its error
  // early; the error then ends up in the outcome, which is what this function has to return.
  const auto form = [&]() -> Result<std::shared_ptr<Curriculum>> {
    const std::string address = TRY(curriculumOf(run.Applicant.Job));
    run.Progress("opening", WithoutQuery(address));
    // The page is opened before the plan is chosen. A confined recipe may be refused here, and
    // then no form is made.
    TRY(FollowLink(run, recipe, confined, address, "Sólides curriculum destination"));
    const auto plan = TRY(ChoosePlan(run, recipe, confined, outcome));
    return std::make_shared<Curriculum>(run, plan, TRY(Url::parse(address)));
  }();
  if (form) return Curriculum::Fill(*form);
  outcome.Err = form.error();
  return outcome;
}

}  // namespace quillon::flows
