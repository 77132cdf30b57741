#include "flows/smartrecruiters/smartrecruiters.h"

#include "answers/intents.h"
#include "apply/run_form.h"
#include "base/text.h"
#include "browser/page_script.h"
#include "flows/scripts_internal.h"
#include "flows/site_flow.h"
#include "forms/filler.h"
#include "sites/services.h"

namespace quillon::flows {

namespace {

constexpr int mostPages = 8;
constexpr Duration showLimit = 15s, formLimit = 20s, uploadLimit = 20s, nextLimit = 15s;
constexpr std::string_view nextButton = R"(oc-button[data-test="footer-next"])";
constexpr std::string_view submitButton = R"(oc-button[data-test="footer-submit"])";
constexpr std::string_view questionsForm = "oc-screening-questions sr-screening-questions-form";
constexpr std::string_view expired = "expiring-posting";

// ---- from the posting to its form ---------------------------------------------------------------------------------

struct Entry {
  bool here = false;
  std::string url;
  static void fields(auto& self, auto&& field) {
    field("here", self.here);
    field("url", self.url);
  }
};

// Ends without an error also when there is no way in: what shows then tells why.
Result<void> openForm(const forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  namespace site = sites::smartrecruiters;
  static const std::string script = browser::PageScript(scripts::smartrecruitersEntry);
  const std::vector<std::string_view> hosts{site::Host, site::CareersHost};
  const Time until = run.Clock->now() + showLimit;
  for (int moves = 0; moves < 3 && run.Clock->now() < until;) {
    const Entry entry = LookAt<Entry>(run, script, site::ApplyWord, hosts).value_or(Entry());
    if (entry.here || apply::Shows(run, expired)) return {};
    if (entry.url.empty() && !apply::StillThere(run)) return fail(adapters::ErrPostingExpired);
    if (entry.url.empty()) {
      TRY(run.AwaitChange());
      continue;
    }
    TRY(FollowLink(run, recipe, confined, entry.url, "SmartRecruiters form destination"));
    ++moves;
  }
  return {};
}

// ---- the form -----------------------------------------------------------------------------------------------------

// How one of its panes is recognised, and where its fields are.
struct Pane {
  std::vector<std::string> shows, roots;
};

class Form {
 public:
  Form(forms::Run& run, const RecipePlan& plan) : run(run), filler(run, RecipeFormSpec(plan)), variant(plan.Name) {
    if (filler.Spec.ChoiceButtons.empty()) filler.Spec.ChoiceButtons = "spl-radio-group";
    if (const auto& roots = plan.Form.Roots; roots.size() == 2)
      for (const auto& [pane, root] : {std::pair(&personal, roots[0]), std::pair(&screening, roots[1])}) {
        AddNew(pane->roots, {root});
        AddNew(pane->shows, {root});
      }
    if (const auto& wizard = plan.Form.Wizard) {
      AddNew(next, wizard->Next);
      nextText = wizard->NextText;
      if (wizard->StepTimeoutMs > 0) stepLimit = std::chrono::milliseconds(wizard->StepTimeoutMs);
    }
    submit =
        ExtendSubmitSpec({.Buttons = {std::string(submitButton)},
                          .Success = {R"([data-test="success-page-confirmation"])", R"([data-test="success-page"])"},
                          .SuccessURL = {"/success"},
                          .SuccessText = "(?i)application submitted|has been submitted successfully"},
                         plan);
  }

  static forms::Outcome Fill(const std::shared_ptr<Form>& form) {
    return apply::FillIn(form->run, form->filler, [form] {
      forms::Outcome outcome{.AdapterVariant = form->variant};
      if (auto done = form->fill(outcome); !done) outcome.Err = done.error();
      return outcome;
    });
  }

 private:
  // From the pane that shows to the end; called again, from the one where it has stopped.
  Result<void> fill(forms::Outcome& outcome) {
    if (!pane) pane = TRY(reach());
    run.Progress("filling", "");
    const auto filled = fillPanes();
    outcome.Fields = filler.Fields;
    outcome.Unfilled = filler.Unfilled();
    if (auto address = run.Tab.Address(run.Life)) outcome.URL = std::move(*address);
    TRY(filled);
    if (apply::ShowsCaptchaChallenge(run)) return fail(adapters::ErrCaptchaToSolve);

    apply::ReportFilled(run, outcome);
    if (!run.Permit) {
      apply::DisableSending(run, submit.Buttons, apply::AnyOf({submit.ButtonText, apply::SubmitText}));
      return {};
    }
    run.Progress("submitting", "");
    return apply::SubmitForm(run, *run.Permit, outcome, submit);
  }

  bool shows(const std::vector<std::string>& selectors) const { return apply::Shows(run, text::join(selectors, ", ")); }
  bool shows(std::string_view selector) const { return apply::Shows(run, selector); }

  // The pane with which the form begins.
  Result<const Pane*> reach() {
    std::vector<std::string> signs = personal.shows;
    AddNew(signs, screening.shows);
    signs.emplace_back(expired);
    const auto shown = apply::ReachForm(run, signs, {}, formLimit);
    if (!shown) return fail(shown.error().is(adapters::ErrFormNotFound) ? MissingForm(run) : shown.error());
    if (*shown == expired) return fail(adapters::ErrPostingExpired);
    return std::ranges::find(screening.shows, *shown) == screening.shows.end() ? &personal : &screening;
  }

  // Whether the application still goes on here.
  Result<void> checkPage() const {
    if (text::contains(TRY(PathOf(run)), "/assessment")) return fail(adapters::ErrAssessmentStep);
    if (shows(expired)) return fail(adapters::ErrPostingExpired);
    return {};
  }

  // A page without a known way on may be half a form.
  Result<void> endHere() const {
    if (shows(submit.Buttons)) return {};
    return fail(MissingForm(run, text::join(next, ", ") + ", " + text::join(submit.Buttons, ", ")));
  }

  // Ends at the pane that can be sent, or where the user has to look first.
  Result<void> fillPanes() {
    if (pane == &personal) {
      filler.Spec.AfterFiles = [this](forms::Run&) { awaitUpload(); };
      TRY(fillPane(personal));
      if (!resumeArrived() || !filler.Unfilled().empty()) return {};
      if (!shows(next)) return endHere();
      if (!TRY(goOn())) return {};
      filler.Spec.AfterFiles = nullptr;
      pane = &screening;
    }
    // Most forms have one more page, some employers' have several.
    for (run.Step = std::max(run.Step, 2);; ++run.Step) {
      TRY(fillPane(screening));
      if (!filler.Unfilled().empty()) return {};
      if (shows(submit.Buttons) || !shows(next)) return endHere();
      if (run.Step == mostPages) return fail("apply: more than {} SmartRecruiters pages", mostPages);
      if (!TRY(goOn())) return {};
    }
  }

  // A script of their own draws the employer's questions. What stands around them may be there long before: without
  // them it looks like a whole form.
  Result<void> awaitQuestions() const {
    if (!run.Tab.Find(run.Life.withTimeout(PageLimit), questionsForm).value_or(std::nullopt)) return {};
    forms::Stillness still(run, formLimit, 1s);
    while (!apply::ShowsText(run, questionsForm) && !still.Shows("")) TRY(still.Next());
    return {};
  }

  Result<void> fillPane(const Pane& pane) {
    TRY(checkPage());
    TRY(awaitQuestions());
    const auto root = std::ranges::find_if(pane.roots, [&](const auto& selector) { return shows(selector); });
    submit.Root = filler.Spec.Root = root == pane.roots.end() ? "" : *root;  // a page of another kind: all of it
    return filler.FillStep();
  }

  // ---- from one page to the next ----

  std::string questions() {
    std::string labels;
    if (const auto controls = filler.Discover())
      for (const auto& control : *controls) labels += control.Label + "\n";
    return labels;
  }

  Result<browser::Element> nextControl() const {
    const Context limit = run.Life.withTimeout(PageLimit);
    for (const auto& selector : next) {
      const bool byText = selector != nextButton && !nextText.empty();
      const auto found = byText ? run.Tab.FindText(limit, selector, nextText) : run.Tab.Find(limit, selector);
      if (found && *found) return **found;
    }
    return fail("apply: smartrecruiters: Next button not found");
  }

  // False when the page stays, because it objects to an answer: the user sees to which.
  Result<bool> goOn() {
    const auto control = TRY(nextControl());
    TRY(apply::RefuseFinalAsNext(run, control, submit.Buttons, {std::string(apply::SubmitText), submit.ButtonText}));
    filler.Spec.Root.clear();  // the next page may have another one
    const std::string before = questions();
    const size_t sends = run.Guard ? run.Guard->Blocked().size() : 0;
    if (auto clicked = ClickOn(run, control); !clicked)
      return fail("apply: smartrecruiters: click Next: {}", clicked.error());
    Result<void> page;
    forms::Stillness still(run, 200ms);
    const auto arrived = [&] {
      if (!(page = checkPage())) return true;
      const std::string now = questions();
      return still.Shows(now) && now != before && (!now.empty() || shows(submitButton));
    };
    if (forms::ComesTrue(run, stepLimit, arrived)) {
      TRY(page);
      return true;
    }
    TRY(run.Life.check());
    // The answers shall leave before the form ends: somebody else goes on with them.
    if (run.Step > 1 && run.Guard && run.Guard->Blocked().size() > sends) return fail(adapters::ErrAssessmentStep);
    const apply::StepErrors errors = apply::ErrorsOf(run, submit.Root);
    if (!errors.Any()) return fail("apply: smartrecruiters: the form did not accept its page {}", run.Step);
    apply::MarkInvalid(filler, errors, run.Step);
    return false;
  }

  // ---- the résumé ----

  // "none", "busy", "done" or "failed"; empty when the page can't be asked. The name of a file that was there before
  // proves nothing: one must have left in this run.
  std::string uploadState() const {
    static const std::string script = browser::PageScript(scripts::smartrecruitersUpload);
    const std::string name = files::fs::path(run.Applicant.ResumePath).filename().string();
    const std::string state = LookAt<std::string>(run, script, name).value_or("");
    const bool left = !run.Guard || run.Guard->Passed(guard::SentRequest::Reason::Upload);
    return state == "done" && !left ? "busy" : state;
  }
  void awaitUpload() const {
    (void)forms::ComesTrue(run, uploadLimit, [&] { return uploadState() != "busy"; });
  }
  // Otherwise the user sees it in the résumé's field, and nothing is sent.
  bool resumeArrived() {
    bool arrived = true;
    for (auto& field : filler.Fields) {
      if (field.Intent != answers::IntentResume || field.FieldType != "file" || field.Value.empty()) continue;
      if (const std::string state = uploadState(); state == "done" || state == "none") continue;
      arrived = false;
      field.NeedsReview = true;
      if (field.Err.empty()) field.Fail(forms::NoUpload("the resume did not upload"));
    }
    return arrived;
  }

  forms::Run& run;
  forms::Filler filler;
  const std::string variant;
  const Pane* pane = nullptr;  // that shows
  Pane personal{{R"(oc-oneclick-form [data-test="personal-information"])"}, {"oc-oneclick-form"}};
  Pane screening{{std::string(questionsForm)}, {"oc-screening-questions"}};
  std::vector<std::string> next{std::string(nextButton)};
  std::string nextText;
  Duration stepLimit = nextLimit;
  apply::SubmitSpec submit;
};

}  // namespace

forms::Outcome FillSmartRecruiters(forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  forms::Outcome outcome;
  const auto form = [&]() -> Result<std::shared_ptr<Form>> {
    TRY(openForm(run, recipe, confined));
    return std::make_shared<Form>(run, TRY(ChoosePlan(run, recipe, confined, outcome)));
  }();
  if (form) return Form::Fill(*form);
  outcome.Err = form.error();
  return outcome;
}

}  // namespace quillon::flows
