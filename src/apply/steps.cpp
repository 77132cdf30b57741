#include "apply/steps.h"

#include "answers/options.h"
#include "answers/wording.h"
#include "apply/find_form.h"
#include "apply/leave_step.h"
#include "apply/page_internal.h"
#include "apply/summary.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/form_maps.h"
#include "i18n/i18n.h"
#include "judge/form_texts.h"

namespace quillon::apply {

namespace {

struct FinalTest {
  std::string text;
  bool final = false;
  static void fields(auto& self, auto&& field) {
    field("text", self.text);
    field("final", self.final);
  }
};

}  // namespace

Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts) {
  static const std::string script = browser::PageScript(scripts::isFinal);
  const auto seen = control.Call<FinalTest>(run.Life.withTimeout(PageLimit), script, finalSelectors);
  if (!seen) return fail("apply: cannot classify native step control: {}", seen.error());
  if (seen->final) return fail("apply: final submission control cannot be used as a step action");
  for (const auto& text : finalTexts)
    if (!text.empty() && TRY(Pattern::parse("(?i)" + text)).matches(seen->text))
      return fail("apply: final submission text cannot be used as a step action");
  return {};
}

store::FieldResult UnseenSteps(std::string why, int last) {
  return forms::Filler::Skipped(
      {.Label = i18n::T("The form's next steps", "Próximas etapas do formulário"), .FieldType = "text"},
      adapters::FieldError(adapters::FieldKind("unseen_steps"), std::move(why), std::to_string(last)));
}

// A sentence about such steps, up to what a submit does there.
static std::string shownLater(std::string_view en, std::string_view pt) {
  return i18n::Sprintf(
      "{}: Submit fills them in from your profile, and shows you what is new before the application "
      "goes out",
      "{}: Enviar preenche com o seu perfil, e mostra o que for novo antes de a candidatura sair", i18n::T(en, pt));
}

std::string ShownOnceSent() {
  return shownLater("they only show once this one was sent", "só aparecem depois que esta é enviada");
}

namespace {

constexpr int usualSteps = 30;
constexpr Duration usualStepLimit = 10s, laterSettle = 3s;

// What the page offers at the end of a step, by element id.
struct StepControls {
  std::string Next, Kind, NextText, Submit;
  static void fields(auto& self, auto&& field) {
    field("next", self.Next);
    field("kind", self.Kind);
    field("nextText", self.NextText);
    field("submit", self.Submit);
  }
};

class Walker {
 public:
  Walker(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
         SubmitSpec& submit, std::string first)
      : filler(filler), run(filler.Run), wizard(wizard), roots(roots), submit(submit), first(std::move(first)) {}

  Result<Walk> walk() {
    filler.NeedControls = [this] { return missingControls(); };
    auto done = steps();
    filler.NeedControls = nullptr;
    PassBanners(run, "", false);
    if (!done) return fail(done.error());
    return result;
  }

 private:
  // Ends where the form ends, where the user must look first, or where nothing leads on.
  Result<void> steps() {
    const int most = wizard && wizard->MaxSteps > 0 ? wizard->MaxSteps : usualSteps;
    for (;; ++result.Step) {
      run.Step = result.Step;
      const size_t before = stepStart = filler.Fields.size();
      if (result.Step > 1) filler.SettleFor = laterSettle;
      PassBanners(run, filler.Spec.Root, true);
      TRY(filler.FillStep());
      if (filler.ResumeRejected()) return {};
      if (goesOnByItself()) continue;
      // The form may have taken the place of a dialog that only wanted the résumé.
      if (roots.empty() && !filler.Spec.Root.empty() && !Shows(run, filler.Spec.Root))
        submit.Root = filler.Spec.Root = newRoot();

      auto controls = result.Step == 1 && !first.empty() ? StepControls{.Next = first, .Kind = "next"} : find();
      if (controls.Next.empty() && waitsForResume()) {
        sayBehindResume();
        return {};
      }
      // Sites whose forms have one page make some with more: what leads on counts where nothing sends.
      const bool onePage = !wizard && (controls.Next.empty() || SubmitButton(run, submit));
      if (onePage || result.Step >= most) return finish(controls);
      bool byService = false;
      if (controls.Next.empty())
        for (const auto& [id, role] : filler.Map.Roles)
          if (role == "next" || role == "review") {
            report("next-step button", "Wizard.Next, next and review texts", Worded(FoundBy::Service));
            controls.Next = id;
            controls.Kind = role;
            byService = true;
            break;
          }
      if (controls.Next.empty()) {
        TRY(finish(controls));
        if (!result.Final) report("next-step button", "Wizard.Next, next, review and submit texts", "none");
        return {};
      }
      if (std::any_of(filler.Fields.begin() + ptrdiff_t(before), filler.Fields.end(), isMissing)) return {};
      if (keepsToItself(true)) {
        TRY(noteReceiver(controls.Next));
        sayIncomplete();
        return {};
      }

      if (saysTheSame() && !TRY(corrects())) return {};
      if (!agreed(controls.Next) || !TRY(leave(controls, byService))) return {};
      submit.Root = filler.Spec.Root = newRoot();
    }
  }

  // Whether another question has taken the place of a choice that was the only one: many pages go on a moment after it,
  // and a click would hand in the next step.
  bool goesOnByItself() {
    constexpr Duration soon = 1500ms;
    const auto& asked = filler.Seen();
    const bool choice = asked.size() == 1 && asked.front().Kind != "text" && asked.front().Kind != "textarea";
    const auto* field = choice ? filler.FieldOf(asked.front().ID) : nullptr;
    if (!filler.Spec.ByLooks || !field || text::isBlank(field->Value)) return false;
    return forms::ComesOfIt(run, soon, [&] { return filler.AsksNow() == forms::Filler::Asks::Others; });
  }

  // Whether the page has no answer to a question that wants one. What he hasn't seen yet isn't told.
  static bool isMissing(const store::FieldResult& field) {
    const bool planned = field.ErrKind == adapters::FieldKind("asked_late") && field.Source != "site";
    return planned || (field.Required && text::isBlank(field.Value));
  }
  // What this step would tell the site.
  std::set<std::string> says() const {
    std::set<std::string> said;
    for (size_t i = stepStart; i < filler.Fields.size(); ++i)
      if (const store::FieldResult& field = filler.Fields[i]; field.FieldType != "note" && !text::isBlank(field.Value))
        said.insert(toldBy(field));
    return said;
  }
  static std::string toldBy(const store::FieldResult& field) { return field.Label + "\n" + field.Value; }
  // Whether it is the step that was left last, or handed in. Its site may have kept it, whatever the page objects to.
  bool saysTheSame() const {
    const std::set<std::string> now = says();
    if (now.size() > 1 && now == left) return true;
    const auto same = size_t(std::ranges::count_if(now, [&](const auto& one) { return handedIn.contains(one); }));
    return same > 1 && 2 * same > std::max(now.size(), handedIn.size());
  }
  // Whether the site has named nothing but questions that it only asks since then, and that are answered now.
  bool hasWhatWasMissing(const StepErrors& said) {
    return !said.Fields.empty() && std::ranges::all_of(said.Fields, [&](const StepErrors::Field& one) {
      const store::FieldResult* const field = filler.FieldOf(one.ID);
      return field && !text::isBlank(field->Value) && !field->HasTrouble() && !handedIn.contains(toldBy(*field));
    });
  }
  // Only a field that the site has named is written in another way, and once.
  Result<bool> corrects() {
    const StepErrors said = errors();
    if (hasWhatWasMissing(said)) return true;
    MarkInvalid(filler, said, result.Step);
    if (!said.Any()) AskForMissing(filler, stepStart);
    if (said.Fields.empty() || !filler.WritesOtherwise()) return false;
    TRY(filler.LookAgain());
    return true;
  }

  // What the last page wants of him that only shows his answers once more.
  std::optional<answers::Control> summaryAsks(const std::string& send) {
    const std::string binds = filler.OfStep().empty() ? SummaryBinds(run, linesBefore) : "";
    if (binds.empty()) return std::nullopt;
    const std::string agrees = i18n::T("I agree", "Concordo");
    return answers::Control{.ID = send,
                            .Kind = "checkbox",
                            .Type = "checkbox",
                            .Label = binds,
                            .Required = true,
                            .Options = {{.ID = send, .Label = agrees, .Value = agrees}}};
  }

  // Some buttons agree to something, and only he does. Whether he has, or this one doesn't.
  bool agreed(const std::string& id) {
    static const std::string script = browser::PageScript(scripts::agreement);
    const auto button = filler.Spec.ByLooks ? ElementOf(run, id) : std::nullopt;
    if (!button) return true;
    const auto said =
        button->Call<std::optional<answers::Control>>(run.Life.withTimeout(PageLimit), script, judge::WordsOfForms());
    const auto asked = said && *said ? *said : summaryAsks(id);
    if (!asked) return true;
    const answers::Control& control = *asked;
    store::FieldResult field = filler.Known().Describe(control);
    const answers::Value known = filler.Want(field, control);
    const auto picks = answers::PickOptions(field.Intent, known.Text, control);
    const bool agrees = known && picks && !picks->empty();
    filler.Fields.push_back(agrees
                                ? forms::Filler::Filled(std::move(field), control.Options.front().Label, known.Source)
                                : forms::Filler::Skipped(std::move(field)));
    return agrees;
  }

  // Goes on to the next step; false when the walk ends here.
  Result<bool> leave(const StepControls& controls, bool byService) {
    const std::string label(text::isBlank(controls.NextText) ? controls.Kind : controls.NextText);
    run.Progress("filling", i18n::Sprintf("step {}: {}", "etapa {}: {}", result.Step + 1, label));
    std::string clicked = controls.Next;
    // On a form that nobody has described, "next" may be the word of the button that sends.
    bool mayBeFinal = roots.empty() && !byService;
    // A page whose request was refused may wait for an answer for ever, so a reviewed step is handed in at once.
    const bool step = mayBeFinal && (controls.Kind == "review" || leadsToAStep(label));
    const bool hands =
        run.Permit && run.Guard && step && CheckAnswers({.Fields = filler.Fields, .Unfilled = filler.Unfilled()});
    const size_t sends = hands ? run.Guard->Sends() : 0;
    std::set<std::string> told = left = says();
    Change change = TRY(hands ? send(clicked, {}) : advance(clicked));
    const bool handed = hands && run.Guard->Sends() > sends;
    if (handed) handedIn = std::move(told);
    result.Handed = result.Handed || handed;
    if (filler.ResumeRejected()) return false;
    if (change.kind == Change::Kind::unchanged)
      if (const std::string other = recovery(clicked); !other.empty()) {
        report("step change", "clicking " + label, Worded(FoundBy::Service));
        change = TRY(advance(clicked = other));
        mayBeFinal = false;
      }

    if (step && mayBeFinal && !handed && change.kind == Change::Kind::blocked) {
      if (!run.Permit) {
        TRY(noteReceiver(clicked));
        sayUnseen();
      } else {
        if (!CheckAnswers({.Fields = filler.Fields, .Unfilled = filler.Unfilled()}))
          return false;  // the user looks first
        result.Handed = true;
        handedIn = std::move(told);
        change = TRY(send(clicked, change.blocked));
      }
    }
    const bool stays = change.kind == Change::Kind::invalid || change.kind == Change::Kind::unchanged;
    if (stays && TRY(waitsForSubmit(clicked))) return false;
    switch (change.kind) {
      case Change::Kind::moved: refused = {}; return !thanked();
      case Change::Kind::invalid: return objected(std::move(change.errors), change.asks);
      case Change::Kind::blocked: {
        if (mayBeFinal && !handed) break;
        const std::string sends = text::join(change.blocked, ", ");
        report("step change", "the step change sends " + sends, "none");
        return fail("{} (step {}: {})", adapters::ErrStepBlocked, result.Step, sends);
      }
      case Change::Kind::unchanged:
        if (namesWhatIsMissing(clicked)) return false;
        if (mayBeFinal && !handed && controls.Kind == "next") break;  // nothing is sent twice
        report("step change", "clicking " + label, "none");
        return i18n::Errorf("apply: step {} did not go on after clicking {}",
                            "apply: a etapa {} não avançou depois de clicar em {}", result.Step, text::quoted(label));
    }
    end(clicked, FoundBy::Looks);
    return false;
  }

  // The page says something against the step. Whether it goes on all the same.
  Result<bool> objected(StepErrors said, forms::Filler::Asks asks) {
    if (asks == forms::Filler::Asks::Others) return true;  // it had gone on by itself, and speaks of what it asks now
    if (asks == forms::Filler::Asks::More) {
      const size_t known = filler.Fields.size();
      TRY(filler.LookAgain());
      if (filler.Fields.size() > known) return filler.Unfilled().empty() && TRY(leave(find(), false));
    }
    MarkInvalid(filler, said, result.Step);
    if (!filler.WritesOtherwise()) return false;
    refused = std::move(said);
    TRY(filler.LookAgain());
    return leave(find(), false);
  }

  // Whether it can be told why a step doesn't go on.
  bool namesWhatIsMissing(const std::string& clicked) {
    if (refused.Any()) {  // it says the same again
      MarkInvalid(filler, refused, result.Step);
      return true;
    }
    const auto element = filler.Element(clicked);
    if (!element || !StaysOff(run, *element)) return false;
    AskForMissing(filler, stepStart);
    return !filler.Unfilled().empty();
  }

  // Whether the step can't go on before the application is sent, or before the site has the résumé.
  Result<bool> waitsForSubmit(const std::string& clicked) {
    if (keepsToItself(false)) {
      TRY(noteReceiver(clicked));
      sayIncomplete();
      return true;
    }
    if (waitsForResume())
      sayBehindResume();
    else if (std::ranges::any_of(filler.OfStep(), isHeldBack))  // the page misses it, too
      sayIncomplete();
    else
      return false;
    return true;
  }

  // Whether a control only leads on, and doesn't send the application under another name. Should one that says so have
  // been the last, the page thanks (see thanked).
  bool leadsToAStep(std::string_view label) {
    static const Pattern sure("(?i)next|save|step|salvar|guardar|" + std::string(NextText));
    static const std::string script = browser::PageScript(scripts::showsSteps);
    // Nobody is hired by an e-mail address: where no file was asked for yet, any button leads on.
    const bool file = std::ranges::find(filler.Fields, "file", &store::FieldResult::FieldType) != filler.Fields.end();
    return !file || sure.matches(label) || LookAt<bool>(run, script).value_or(false);
  }
  // Whether a dry run has left out answers of this step that it only gives when the application is sent.
  bool keepsToItself(bool required) const {
    return std::any_of(filler.Fields.begin() + ptrdiff_t(stepStart), filler.Fields.end(), [&](const auto& field) {
      return (field.Required || !required) && field.ErrKind == adapters::FieldKind("typed_when_sent");
    });
  }
  static bool isHeldBack(const store::FieldResult& field) {
    return field.ErrKind == adapters::FieldKind("upload_held_back");
  }
  // Whether the form has asked for nothing but files, of which a dry run has held one back. Nobody is hired without a
  // word of himself: the questions come once the site has read it.
  bool waitsForResume() const {
    const auto asksNothing = [](const auto& field) { return field.FieldType == "file" || field.FieldType == "note"; };
    return !run.Permit && std::ranges::any_of(filler.Fields, isHeldBack) &&
           std::ranges::all_of(filler.Fields, asksNothing);
  }
  // To whom a submit will hand in this step.
  Result<void> noteReceiver(const std::string& control) {
    if (const auto element = filler.Element(control)) TRY(ReceiverOf(run, *element, filler.Fields));
    return {};
  }
  void sayIncomplete() {
    sayUnseen(shownLater("they only show once this one is complete, and some of it is typed when you send",
                         "só aparecem depois que esta está completa, e parte dela é preenchida quando você enviar"));
  }
  // What a dry run can't reach, because the site wants this step first.
  void sayUnseen() { sayUnseen(ShownOnceSent()); }
  // They may show in this very step.
  void sayBehindResume() {
    sayUnseen(
        shownLater("they only show once this one has your resume", "só aparecem depois que esta recebe seu currículo"),
        result.Step - 1);
  }
  void sayUnseen(std::string why) { sayUnseen(std::move(why), result.Step); }
  void sayUnseen(std::string why, int last) { filler.Fields.push_back(UnseenSteps(std::move(why), last)); }
  // A submit may hand in a step that the user has reviewed.
  Result<Change> send(const std::string& control, const std::vector<std::string>& sends) {
    const Context limit = run.Life.withTimeout(PageLimit);
    const auto element = TRY(filler.Element(control));
    std::vector<std::string> targets = sends;
    std::string action = TRY(ReceiverOf(run, element, filler.Fields));
    if (action.empty()) action = TRY(run.Tab.Address(limit));
    targets.push_back("POST " + std::string(WithoutQuery(action)));
    for (std::string& target : targets) target = "^" + patternQuoted(target) + R"(([?#]|$))";
    if (sends.empty()) targets.push_back(R"(^\w+ https?://)" + patternQuoted(forms::PageHost(run)) + "[:/]");
    const auto steps = run.Guard->AddSteps(targets);
    const auto form = TRY(run.Guard->AllowForm(limit, element));
    auto change = advance(control);
    if (form) run.Guard->RevokeForm(run.Life.withTimeout(PageLimit), *form);
    return change;
  }
  // Whether what was taken for a step was the last one: then the employer has the application.
  bool thanked() {
    if (!run.Permit || !roots.empty()) return false;
    const auto form = FindForm(run);
    const auto view = ViewPage(run, submit);
    const bool over = form && form->Fields == 0 && form->Begins.empty();
    if (view && over) result.Thanks = ConfirmedBy(*view, {.Generic = true}, PageBefore());
    return result.Thanks.has_value();
  }

  void end(std::string control, FoundBy by) {
    result.Final = true;
    // The last step may only show once more what was answered: its button's end is the form's.
    if (submit.Root.empty()) submit.Root = fmt::format("[data-ql-id=\"{}\"]", control);
    submit.Fallback = std::move(control);
    submit.FallbackBy = by;
  }
  Result<void> finish(const StepControls& controls) {
    if (!controls.Submit.empty()) {
      (void)agreed(controls.Submit);  // else his answer is missing
      end(controls.Submit, FoundBy::Looks);
      return {};
    }
    for (const auto& [id, role] : filler.Map.Roles)
      if (role == "submit") {
        end(id, FoundBy::Service);
        return {};
      }
    result.Final = !wizard;  // a form of one page: whoever sends it looks for the button again
    return {};
  }

  StepControls find() {
    static const std::string script = browser::PageScript(browser::Looking(scripts::findControls));
    std::vector<std::string> next;
    std::string_view nextText = NextText, reviewText = ReviewText;
    if (wizard) {
      next = wizard->Next;
      if (!wizard->NextText.empty()) nextText = wizard->NextText;
      if (!wizard->ReviewText.empty()) reviewText = wizard->ReviewText;
    }
    return LookAt<StepControls>(run, script, filler.Spec.Root, next, nextText, reviewText, submit.Buttons,
                                AnyOf({submit.ButtonText, SubmitText}))
        .value_or(StepControls());
  }
  std::vector<forms::PageControl> missingControls() {
    const auto controls = find();
    if (!controls.Next.empty() || !controls.Submit.empty()) return {};
    return forms::PageControls(run, filler.Spec.Root);
  }

  // ---- leaving a step ----

  StepErrors errors() { return ErrorsOf(run, filler.Spec.Root, submit.Errors); }
  Result<Change> advance(const std::string& control) {
    const Duration limit = wizard && wizard->StepTimeout > 0s ? wizard->StepTimeout : usualStepLimit;
    const StepErrors before = errors();
    linesBefore = before.Lines;
    return LeaveStep(filler, control, before, submit.Errors, limit);
  }

  std::string newRoot() {
    for (const auto& root : roots)
      if (Shows(run, root)) return root;
    // The last step may ask nothing any more, and something else on the page may. One whose questions were folded away
    // has another behind it.
    static const std::string folds = browser::PageScript(R"js(root => {
      const fields = deepAll(first(root) || document.body, FIELDS);
      return fields.length > 0 && !fields.some(usable);
    })js");
    const bool shows = roots.empty() && Shows(run, filler.Spec.Root);
    if (shows && !LookAt<bool>(run, folds, filler.Spec.Root).value_or(false)) return filler.Spec.Root;
    const auto form = FindForm(run);
    return form && !form->Root.empty() ? form->Root : shows ? filler.Spec.Root : "";
  }

  // ---- when a click changed nothing ----

  bool mayRecover() {
    return !run.Life.ended() && forms::CheckDestination(run) && OffLimits(run) && !ShowsCaptchaChallenge(run) &&
           isBareNotFound(WallOf(run)) && !errors().Any();
  }
  // A plain button of this form that neither sends nor signs in anywhere.
  bool leadsOn(const forms::PageControl& control) {
    if (control.Disabled || !control.InForm || control.Tag != "button" || control.Type != "button") return false;
    const auto element = filler.Element(control.ID);
    return element && RefuseFinalAsNext(run, *element, submit.Buttons,
                                        {submit.ButtonText, std::string(SubmitText), std::string(AvoidText)});
  }
  // The one other control that the service takes for the way on; empty when there is any doubt.
  std::string recovery(const std::string& failed) {
    if (!run.Offers.MapForm || !mayRecover()) return "";
    const std::string before = SignatureOf(run);
    if (before.empty()) return "";
    std::vector<forms::PageControl> candidates;
    for (auto& control : forms::PageControls(run, filler.Spec.Root))
      if (control.ID != failed && leadsOn(control)) candidates.push_back(std::move(control));
    if (candidates.empty()) return "";
    const auto fields = filler.Discover();
    if (!fields) return "";

    std::string chosen;
    for (const auto& [id, role] : forms::MapStep(run, "", *fields, {}, candidates).Roles)
      if (role == "next" || role == "review") {
        if (!chosen.empty()) return "";
        chosen = id;
      }
    if (chosen.empty() || SignatureOf(run) != before || !mayRecover()) return "";
    for (const auto& control : forms::PageControls(run, filler.Spec.Root))
      if (control.ID == chosen && leadsOn(control)) return chosen;
    return "";
  }

  void report(std::string what, std::string tried, std::string fallback) {
    forms::Report(run, {.Host = forms::PageHost(run),
                        .Step = result.Step,
                        .What = std::move(what),
                        .Tried = std::move(tried),
                        .Fallback = std::move(fallback),
                        .Outline = forms::OutlineOf(run, filler.Spec.Root)});
  }

  forms::Filler& filler;
  forms::Run& run;
  const std::optional<WizardSpec>& wizard;
  const std::vector<std::string>& roots;
  SubmitSpec& submit;
  const std::string first;  // leads on from the first step
  Walk result;
  std::set<std::string> left, handedIn;  // what the steps said that were left and handed in last
  StepErrors refused;                    // what this step said before an answer was written in another way
  std::vector<std::string> linesBefore;  // all that the page said when a step was left last
  size_t stepStart = 0;                  // in the filler's records
};

}  // namespace

Result<Walk> WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard,
                       const std::vector<std::string>& roots, SubmitSpec& submit, std::string first) {
  return Walker(filler, wizard, roots, submit, std::move(first)).walk();
}

}  // namespace quillon::apply
