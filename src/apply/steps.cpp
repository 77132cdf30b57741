#include "apply/steps.h"

#include <set>

#include "apply/binding_buttons.h"
#include "apply/find_form.h"
#include "apply/leave_step.h"
#include "apply/page_internal.h"
#include "apply/submit.h"
#include "apply/trail.h"
#include "apply/unseen_steps.h"
#include "apply/way_on.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/form_maps.h"
#include "i18n/i18n.h"

namespace quillon::apply {

namespace {

constexpr int usualSteps = 60, mostClicks = 100;  // some pages ask a single question
constexpr Duration usualStepLimit = 10s, laterSettle = 3s;

class Walker {
 public:
  Walker(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
         SubmitSpec& submit, std::string first)
      : filler(filler),
        run(filler.Run),
        wizard(wizard),
        roots(roots),
        submit(submit),
        wayOn(filler, wizard, submit),
        first(std::move(first)) {}

  Result<Walk> walk(bool wasSent) {
    if (wasSent) {
      trail.Leave(filler.OfStep());
      trail.HandIn();
      result.Handed = true;
      ++result.Step;
    }
    result.Final = false;
    refused = {};
    filler.NeedControls = [this] { return wayOn.Missing(); };
    auto done = steps();
    filler.NeedControls = nullptr;
    PassBanners(run, "", false);
    if (!done) return fail(done.error());
    return result;
  }

 private:
  // Where a step leads: to the next one; or the walk ends there, because the form does, because the user must look
  // first, or because nothing leads on.
  enum class Leads { On, Nowhere };
  static Result<Leads> endAfter(const Result<void>& done) {
    TRY(done);
    return Leads::Nowhere;
  }

  Result<void> steps() {
    for (;; ++result.Step)
      if (TRY(step()) == Leads::Nowhere) return {};
  }
  bool isLast() const { return result.Step >= (wizard && wizard->MaxSteps > 0 ? wizard->MaxSteps : usualSteps); }

  // Fills it in, and finds out how it ends: by an answer, by a button that leads on, or by the one that sends.
  Result<Leads> step() {
    run.Step = result.Step;
    if (result.Step > 1) filler.SettleFor = laterSettle;
    PassBanners(run, filler.Spec.Root, true);
    if (roots.empty()) noteOthers();
    const size_t before = run.Guard ? run.Guard->Blocked().size() : 0;
    TRY(filler.FillStep());
    if (filler.ResumeRejected()) return Leads::Nowhere;
    answersLead = answersLead || hasGoneOn();
    if (!isLast() && goesOnByItself()) return Leads::On;
    // The form may have taken the place of a dialog that only wanted the résumé.
    if (roots.empty() && (filler.Spec.Root.empty() || !Shows(run, filler.Spec.Root)))
      submit.Root = filler.Spec.Root = newRoot();

    StepControls controls = waysOut();
    if (const auto answer = answerThatEnds(controls, before); !answer.Next.empty()) return endAfter(finishBy(answer));
    if (controls.Next.empty() && WaitsForResume(filler)) {
      sayUnseen(ShownOnceRead(), result.Step - 1);  // they may show in this very step
      return Leads::Nowhere;
    }
    if (controls.Next.empty() && controls.Submit.empty() && goesOnElsewhere()) return Leads::On;
    // Sites whose forms have one page make some with more: what leads on counts where nothing sends.
    const bool onePage = !wizard && (controls.Next.empty() || SubmitButton(run, submit));
    if (onePage || isLast()) return endAfter(finish(controls));
    const bool byService = controls.Next.empty() && askService(controls);
    return controls.Next.empty() ? withoutWayOn(controls) : goOnBy(controls, byService);
  }

  // The buttons at its end. An answer may be one of them.
  StepControls waysOut() {
    auto controls = result.Step == 1 && !first.empty() ? StepControls{.Next = first, .Kind = "next"} : wayOn.Find();
    if (auto answer = answerThatSends(); !answer.Next.empty()) controls = std::move(answer);
    if (roots.empty() && !controls.Skip.empty() && saysNothing())
      controls = {.Next = controls.Skip, .Kind = "next", .NextText = "skip"};
    if (wizard && controls.Next.empty() && sendsALine(controls.SubmitText))
      controls = {.Next = controls.Submit, .Kind = "next", .NextText = controls.SubmitText};
    return controls;
  }
  // Where an answer alone leads on, the last one sends them all: the page has tried to since so many requests were held
  // back.
  StepControls answerThatEnds(const StepControls& controls, size_t before) const {
    const bool ends = answersLead && controls.Next.empty() && !controls.Submit.empty() && triedToSend(before);
    return ends ? onlyAnswer() : StepControls();
  }
  bool askService(StepControls& controls) {
    for (const auto& [id, role] : filler.Map.Roles)
      if (role == "next" || role == "review") {
        report("next-step button", "Wizard.Next, next and review texts", Worded(FoundBy::Service));
        controls.Next = id;
        controls.Kind = role;
        return true;
      }
    return false;
  }

  // No button leads on: the form ends here, its answers lead on, or the page waits for something.
  Result<Leads> withoutWayOn(const StepControls& controls) {
    TRY(finish(controls));
    if (result.Final) return Leads::Nowhere;
    if (roots.empty() && Shows(run, "input[type=password]")) return fail(adapters::ErrAccountWall);
    // An answer may lead on by itself, or bring the button that does.
    if (TRY(waitsForSubmit(""))) return Leads::Nowhere;
    if (!isLast() && goesOn(usualStepLimit)) return Leads::On;
    if (result.Thanks) return Leads::Nowhere;
    if (triedToSend(held)) {
      sayUnseen(ShownOnceSent(), result.Step - 1);
      return Leads::Nowhere;
    }
    if (roots.empty() && AskForMissing(filler)) return Leads::Nowhere;
    report("next-step button", "Wizard.Next, next, review and submit texts", "none");
    return Leads::Nowhere;
  }

  Result<Leads> goOnBy(const StepControls& controls, bool byService) {
    if (std::ranges::any_of(filler.OfStep(), isMissing)) return Leads::Nowhere;
    if (KeepsAnswers(filler.OfStep(), true)) {
      TRY(noteReceiver(controls.Next));
      sayUnseen(ShownOnceComplete(), result.Step);
      return Leads::Nowhere;
    }
    if (roots.empty() && !sendsALine(controls.NextText) && SendsAsReviewed(run, controls.NextText, filler.Fields))
      return endAfter(finishBy(controls));
    if (trail.IsBack(filler.OfStep(), [this] { return complains(); }) && !TRY(corrects())) return Leads::Nowhere;
    if (!HasAgreed(filler, controls.Next, saidBefore.Lines) || !TRY(leave(controls, byService))) return Leads::Nowhere;
    // Who asks as in a talk takes a moment before the next question.
    (void)forms::ComesOfIt(run, laterSettle, [&] {
      submit.Root = filler.Spec.Root = newRoot();
      return !filler.Spec.Root.empty();
    });
    return Leads::On;
  }

  // A page that only shows his answers once more has the same form for news as the one before.
  void noteOthers() {
    static const std::string script = browser::PageScript(browser::Looking(scripts::formsBeside));
    for (std::string& other : LookAt<std::vector<std::string>>(run, script, filler.Spec.Root).value_or(run.Beside))
      if (std::ranges::find(run.Beside, other) == run.Beside.end()) run.Beside.push_back(std::move(other));
  }

  // Whether another question has taken the place of a choice that was the only one: many pages go on a moment after it,
  // and a click would hand in the next step.
  bool goesOnByItself() {
    constexpr Duration soon = 1500ms;
    const auto& asked = filler.Seen();
    const bool choice = asked.size() == 1 && asked.front().Kind != "text" && asked.front().Kind != "textarea" &&
                        !asked.front().HandsIn();
    const auto* field = choice ? filler.FieldOf(asked.front().ID) : nullptr;
    const bool leads = field && !text::isBlank(field->Value) && filler.Spec.ByLooks &&
                       forms::ComesOfIt(run, soon, [&] { return asksOthers(); });
    answersLead = answersLead || leads;
    return leads;
  }
  // Whether the question that shows has taken the place of others as soon as these were answered.
  bool hasGoneOn() const {
    const auto isAsked = [](const store::FieldResult& field) { return field.FieldType != "note"; };
    return filler.Seen().size() == 1 && std::ranges::count_if(filler.OfStep(), isAsked) > 1;
  }
  bool asksOthers() { return filler.AsksNow() == forms::Filler::Asks::Others; }
  bool goesOn(Duration limit) {
    const auto leadsOn = [&] {
      const StepControls controls = wayOn.Find();
      return !controls.Next.empty() || !controls.Submit.empty();
    };
    const auto comes = [&] { return (result.Handed && thanked()) || asksOthers() || leadsOn(); };
    return filler.Spec.ByLooks && forms::ComesOfIt(run, limit, comes) && !result.Thanks;
  }
  // Whether the page wanted to tell its site of a step since so many requests were held back: a dry run never lets it.
  bool triedToSend(size_t since) const {
    const auto blocked = run.Guard && !run.Permit ? run.Guard->Blocked() : std::vector<std::string>();
    const std::string host = forms::PageHost(run);
    return std::any_of(blocked.begin() + ptrdiff_t(std::min(since, blocked.size())), blocked.end(),
                       [&](const std::string& send) {
                         const auto address = Url::parse(text::cut(send, " ").after);
                         return address && guard::SameSite(address->hostName(), host) && !IsCounter(address->text());
                       });
  }

  // Whether "Send" sends a line of a talk: nobody is hired by a single answer, and what has led on does so again.
  bool sendsALine(const std::string& words) {
    static const Pattern plain(fmt::format(R"((?i)^\W*({})?\W*$)", SendWords));  // or only a sign
    const auto& asked = filler.Seen();
    const bool line = asked.size() == 1 && (asked.front().Kind == "text" || asked.front().Kind == "textarea");
    const auto isNote = [](const store::FieldResult& field) { return field.FieldType == "note"; };
    const bool first = std::ranges::count_if(filler.Fields, std::not_fn(isNote)) == 1;
    return roots.empty() && line && plain.matches(words) && (first || ledOn.contains(words));
  }
  // Where the answers are buttons of the form, or replies in a talk, his own hands in the step.
  StepControls answerThatSends() const {
    for (const answers::Control& control : filler.Seen())
      if (auto answer = control.HandsIn() ? answerTo(control) : StepControls(); !answer.Next.empty()) return answer;
    return {};
  }
  StepControls answerTo(const answers::Control& control) const {
    if (const auto* const field = filler.FieldOf(control.ID))
      for (const answers::Option& option : control.Options)
        if (option.Label == field->Value) return {.Next = option.Click, .Kind = "next", .NextText = option.Label};
    return {};
  }
  // The answer to a step that only wants one of several.
  StepControls onlyAnswer() const {
    const auto& asked = filler.Seen();
    const bool one = roots.empty() && asked.size() == 1 && !asked.front().Multiple && !asked.front().HandsIn() &&
                     (asked.front().Kind == "radio" || asked.front().Kind == "buttons");
    return one ? answerTo(asked.front()) : StepControls();
  }
  // Whether he leaves out all that the step asks, and may.
  bool saysNothing() {
    const auto isLeft = [](const store::FieldResult& field) {
      return field.FieldType == "note" || (field.IsQuietBlank() && !field.Required);
    };
    return !filler.Seen().empty() && std::ranges::all_of(filler.OfStep(), isLeft);
  }

  // Whether the page asks the rest in another form: many draw it beside the place for the résumé once they have read
  // it.
  bool goesOnElsewhere() {
    if (!filler.Spec.ByLooks || !roots.empty()) return false;
    const auto form = FindForm(run);
    if (!form || !form->Application || !form->Wall.empty() || !left.insert(filler.Spec.Root).second ||
        left.contains(form->Root))
      return false;
    submit.Root = filler.Spec.Root = form->Root;
    return true;
  }

  // Whether the page has no answer to a question that wants one. What he hasn't seen yet isn't told.
  static bool isMissing(const store::FieldResult& field) {
    const bool planned = field.ErrKind == adapters::FieldKind("asked_late") && field.Source != "site";
    return planned || (field.Required && text::isBlank(field.Value));
  }
  // Whether the page says something against the step that it didn't say when one was left last.
  bool complains() {
    const StepErrors said = errors();
    const std::string before = text::join(saidBefore.Lines, "\n");
    const auto isNew = [&](const std::string& text) { return !text::contains(before, text); };
    return std::ranges::any_of(said.Fields, isNew, &StepErrors::Field::Message) ||
           std::ranges::any_of(said.General, isNew);
  }
  // Whether the site only misses what it asks since then, and that is answered now: all that it names, or else what it
  // asks for the first time.
  bool hasWhatWasMissing(const StepErrors& said) {
    const auto isAnswered = [](const store::FieldResult& field) {
      return !text::isBlank(field.Value) && !field.HasTrouble();
    };
    if (said.Fields.empty())
      return std::ranges::any_of(filler.OfStep(), [&](const store::FieldResult& field) {
        return field.Required && isAnswered(field) && !trail.HasAsked(field);
      });
    return std::ranges::all_of(said.Fields, [&](const StepErrors::Field& one) {
      const store::FieldResult* const field = filler.FieldOf(one.ID);
      return field && isAnswered(*field) && !trail.HasTold(*field);
    });
  }
  // Only a field that the site has named is written in another way, and once.
  Result<bool> corrects() {
    const StepErrors said = errors();
    if (hasWhatWasMissing(said)) return true;
    MarkInvalid(filler, said, result.Step);
    if (!said.Any()) AskForMissing(filler);
    if (!filler.WritesOtherwise()) return false;
    TRY(filler.LookAgain());
    return true;
  }

  // A click that is to lead on to the next step, and what else it may be.
  struct Press {
    std::string Control, Label, Said;  // Said: by the button that was chosen for it
    bool ByNext = false;               // which is none that only shows his answers once more
    bool MayBeFinal = false;  // on a form that nobody has described, "next" may be the word of the button that sends
    bool IsStep = false;      // its words only lead on
    bool HandsIn = false;     // the site gets the step at once: a page whose request was refused may wait for ever
    bool More = false;        // the page names others behind it
    size_t Sends = 0;         // requests that had left before
    bool Handed = false;      // and one has since
  };
  Press pressOf(const StepControls& controls, bool byService) const {
    Press press{.Control = controls.Next,
                .Label = std::string(text::isBlank(controls.NextText) ? controls.Kind : controls.NextText),
                .Said = controls.NextText,
                .ByNext = controls.Kind == "next",
                .MayBeFinal = roots.empty() && !byService,
                .More = run.Permit && NamesSteps(run)};
    press.IsStep = press.MayBeFinal && (controls.Kind == "review" || wayOn.OnlyLeadsOn(press.Label));
    press.HandsIn = run.Permit && run.Guard && press.IsStep && isReviewed();
    press.Sends = press.HandsIn ? run.Guard->Sends() : 0;
    return press;
  }
  bool isReviewed() const { return bool(CheckAnswers({.Fields = filler.Fields, .Unfilled = filler.Unfilled()})); }
  // Whether the page has made nothing of the click, though it might have sent the step.
  bool isIdle(const Press& press, const Change& change) const {
    return press.HandsIn && change.kind == Change::Kind::unchanged && run.Guard->Sends() == press.Sends &&
           run.Guard->Blocked().size() == held;
  }

  // Goes on to the next step; false when the walk ends here.
  Result<bool> leave(const StepControls& controls, bool byService) {
    if (++clicks > mostClicks) return false;  // a page may ask one thing more each time
    Press press = pressOf(controls, byService);
    run.Progress("filling", i18n::Sprintf("step {}: {}", "etapa {}: {}", result.Step + 1, press.Label));
    const Trail before = trail;
    if (run.Permit && run.Guard && StepsToCome(run)) run.Guard->LeadsOn();
    trail.Leave(filler.OfStep());
    held = run.Guard ? run.Guard->Blocked().size() : 0;
    if (roots.empty()) SeeBeforeQuestion(run);
    Change change = TRY(click(press));
    if (filler.ResumeRejected()) return false;
    if (change.kind == Change::Kind::unchanged) change = TRY(clickInstead(press, std::move(change)));

    // What the page has to tell its site first is held back in a dry run. A submit lets it go, once he has reviewed it.
    if (press.IsStep && press.MayBeFinal && !press.Handed && change.kind == Change::Kind::blocked) {
      if (!run.Permit) {
        TRY(noteReceiver(press.Control));
        sayUnseen(ShownOnceSent(), result.Step);
      } else if (!isReviewed()) {
        trail = before;  // the user looks first, and then it is left
        return false;
      } else {
        handedIn(press);
        change = TRY(send(press.Control, change.blocked));
      }
    }
    const bool stays = change.kind == Change::Kind::invalid || change.kind == Change::Kind::unchanged;
    if (stays && TRY(isAsked(press))) return false;
    return follow(press, std::move(change));
  }

  Result<Change> click(Press& press) {
    Change change = TRY(press.HandsIn ? send(press.Control, {}) : advance(press.Control));
    // A button moves away while it is pressed when a notice above it goes.
    if (isIdle(press, change)) change = TRY(send(press.Control, {}));
    press.Handed = press.HandsIn && run.Guard->Sends() > press.Sends;
    if (press.Handed) handedIn(press);
    return change;
  }
  void handedIn(const Press& press) {
    trail.HandIn();
    result.Handed = true;
    result.More = press.More;
  }
  // Another button, where the service knows one.
  Result<Change> clickInstead(Press& press, Change change) {
    std::string other = wayOn.Instead(press.Control);
    if (other.empty()) return change;
    report("step change", "clicking " + press.Label, Worded(FoundBy::Service));
    press.Control = std::move(other);
    press.Said.clear();
    press.MayBeFinal = false;
    return advance(press.Control);
  }
  // Whether the page stays because it asks whether to send the application, or waits for something that a submit
  // brings.
  Result<bool> isAsked(const Press& press) {
    const std::string yes = roots.empty() && !press.Handed ? SendQuestionOn(run, filler.Fields, false) : "";
    if (yes.empty()) return waitsForSubmit(press.Control);
    end(yes, FoundBy::Looks);
    return true;
  }

  // Where the click has led.
  Result<bool> follow(const Press& press, Change change) {
    const bool unsent = press.MayBeFinal && !press.Handed;  // it may be the one that sends the application
    if (change.kind == Change::Kind::moved || change.asks == forms::Filler::Asks::Others) ledOn.insert(press.Label);
    switch (change.kind) {
      case Change::Kind::moved: refused = {}; return !thanked();
      case Change::Kind::invalid: return objected(std::move(change.errors), change.asks);
      case Change::Kind::sentBack:
        MarkInvalid(filler, change.errors, result.Step);
        return fail("{}: {}", adapters::ErrRefused, text::join(change.errors.General, " "));
      case Change::Kind::blocked: {
        if (unsent) break;
        const std::string sends = text::join(change.blocked, ", ");
        report("step change", "the step change sends " + sends, "none");
        return fail("{} (step {}: {})", adapters::ErrStepBlocked, result.Step, sends);
      }
      case Change::Kind::again:
        if (!refused.Any()) return true;  // it may be another one, see Trail
        [[fallthrough]];
      case Change::Kind::unchanged:
        if (namesWhatIsMissing(press.Control, ledOn.contains(press.Label))) return false;
        // Nothing is sent twice, and what doesn't even lead on sends nothing.
        if (unsent && !isIdle(press, change) && press.ByNext) break;
        report("step change", "clicking " + press.Label, "none");
        return fail(LeadsNowhere(filler, press.Label));
    }
    end(press.Control, FoundBy::Looks, press.Said);
    return false;
  }

  // The page says something against the step. Whether it goes on all the same.
  Result<bool> objected(StepErrors said, forms::Filler::Asks asks) {
    if (asks == forms::Filler::Asks::Others) return true;  // it had gone on by itself, and speaks of what it asks now
    if (asks == forms::Filler::Asks::More) {
      const size_t known = filler.Fields.size();
      TRY(filler.LookAgain());
      if (filler.Fields.size() > known) return filler.Unfilled().empty() && TRY(leave(wayOn.Find(), false));
    }
    MarkInvalid(filler, said, result.Step);
    if (!filler.WritesOtherwise()) return false;
    refused = std::move(said);
    TRY(filler.LookAgain());
    return leave(wayOn.Find(), false);
  }

  // Whether it can be told why a step doesn't go on. A button that has led on before (`leads`) waits for an answer.
  bool namesWhatIsMissing(const std::string& clicked, bool leads) {
    if (refused.Any()) {  // it says the same again
      MarkInvalid(filler, refused, result.Step);
      return true;
    }
    if (AskForSaid(filler, errors().SaidSince(saidBefore))) return true;
    const auto element = filler.Element(clicked);
    if (!element || !(leads || StaysOff(run, *element))) return false;
    AskForMissing(filler);
    return !filler.Unfilled().empty();
  }

  // Whether the step can't go on before the application is sent, or before the site has the résumé.
  Result<bool> waitsForSubmit(const std::string& clicked) {
    if (KeepsAnswers(filler.OfStep(), false)) {
      TRY(noteReceiver(clicked));
      sayUnseen(ShownOnceComplete(), result.Step);
      return true;
    }
    if (WaitsForResume(filler))
      sayUnseen(ShownOnceRead(), result.Step - 1);  // they may show in this very step
    else if (HoldsBackFile(filler.OfStep()))        // the page misses it, too
      sayUnseen(ShownOnceComplete(), result.Step);
    else
      return false;
    return true;
  }

  void sayUnseen(std::string why, int last) { filler.Fields.push_back(UnseenSteps(std::move(why), last)); }
  // To whom a submit will hand in this step.
  Result<void> noteReceiver(const std::string& control) {
    if (const auto element = filler.Element(control)) TRY(ReceiverOf(run, *element, filler.Fields));
    return {};
  }
  // Some pages keep their parts one by one, and let nobody send before.
  Result<void> keepParts(const std::string& final) {
    static const std::string script = browser::PageScript(scripts::partSavers);
    if (!run.Permit || !roots.empty() || !CheckAnswers({.Fields = filler.Fields, .Unfilled = filler.Unfilled()}))
      return {};
    const auto savers = LookAt<std::vector<std::string>>(run, script, final).value_or(std::vector<std::string>());
    if (savers.empty()) return {};
    const StepErrors before = errors();
    for (const std::string& saver : savers)
      TRY(letting(saver, {}, [&](const browser::Element& element) -> Result<void> {
        const size_t begun = run.Activity ? run.Activity->Begun() : 0;
        TRY(forms::Click(run.Life, element));
        TRY(forms::AwaitReaction(run, 400ms));
        if (run.Activity) (void)forms::ComesTrue(run, usualStepLimit, [&] { return !run.Activity->Awaits(begun); });
        return {};
      }));
    result.Handed = true;
    StepErrors said = errors().Since(before);
    said.General.clear();  // "Saved"
    if (said.Any()) MarkInvalid(filler, said, result.Step);
    return {};
  }

  // A submit may hand in a step that the user has reviewed.
  Result<Change> send(const std::string& control, const std::vector<std::string>& sends) {
    return letting(control, sends, [&](const browser::Element&) { return advance(control); });
  }
  // Does this while the site may be told of a step by this control.
  template <class Work>
  auto letting(const std::string& control, const std::vector<std::string>& sends, Work&& work)
      -> decltype(work(std::declval<browser::Element>())) {
    const Context limit = run.Life.withTimeout(PageLimit);
    const auto element = TRY(filler.Element(control));
    std::vector<std::string> targets = sends;
    std::string action = TRY(ReceiverOf(run, element, filler.Fields));
    if (action.empty()) action = TRY(run.Tab.Address(limit));
    targets.push_back("POST " + std::string(WithoutQuery(action)));
    for (std::string& target : targets) target = "^" + patternQuoted(target) + R"(([?#]|$))";
    if (sends.empty()) targets.push_back(R"(^\w+ https?://)" + patternQuoted(forms::PageHost(run)) + "[:/]");
    const auto steps = run.Guard->AddSteps(targets, guard::Guard::Tells::Step);
    const auto form = TRY(run.Guard->AllowForm(limit, element));
    auto done = work(element);
    if (form) run.Guard->RevokeForm(run.Life.withTimeout(PageLimit), *form);
    return done;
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

  void end(std::string control, FoundBy by, std::string said = "") {
    result.Final = true;
    submit.FallbackSaid = std::move(said);
    // The last step may only show once more what was answered: its button's end is the form's.
    if (submit.Root.empty()) submit.Root = fmt::format("[data-ql-id=\"{}\"]", control);
    submit.Fallback = std::move(control);
    submit.FallbackBy = by;
  }
  Result<void> finish(const StepControls& controls) {
    if (!controls.Submit.empty()) {
      (void)HasAgreed(filler, controls.Submit, saidBefore.Lines);  // else his answer is missing
      TRY(keepParts(controls.Submit));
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

  // The same by an answer or a button whose words the review holds.
  Result<void> finishBy(const StepControls& controls) {
    TRY(finish({.Submit = controls.Next}));
    submit.FallbackSaid = controls.NextText;
    return {};
  }

  // ---- leaving a step ----

  StepErrors errors() { return ErrorsOf(run, filler.Spec.Root, submit.Errors); }
  Result<Change> advance(const std::string& control) {
    const Duration limit = wizard && wizard->StepTimeout > 0s ? wizard->StepTimeout : usualStepLimit;
    saidBefore = errors();
    return LeaveStep(filler, control, saidBefore, submit.Errors, limit);
  }

  std::string newRoot() {
    for (const auto& root : roots)
      if (Shows(run, root)) return root;
    // The last step may ask nothing any more, and something else on the page may. One whose questions were folded away
    // has another behind it.
    static const std::string folds = browser::PageScript(R"js(root => {
      const fields = deepAll(formBox(root), FIELDS);
      return fields.length > 0 && !fields.some(usable);
    })js");
    const bool shows = roots.empty() && Shows(run, filler.Spec.Root);
    if (shows && !LookAt<bool>(run, folds, filler.Spec.Root).value_or(false)) return filler.Spec.Root;
    const auto form = FindForm(run);
    if (form && !form->Root.empty()) return form->Root;
    // Where the questions were, the same form may now show the answers.
    static const std::string whole = browser::PageScript(R"js(root => {
      const form = nearest(first(root), 'form');
      if (!form || !shown(form)) return '';
      form.setAttribute('data-ql-root', idOf(form));
      return `[data-ql-root="${idOf(form)}"]`;
    })js");
    return shows ? filler.Spec.Root : LookAt<std::string>(run, whole, filler.Spec.Root).value_or("");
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
  const WayOn wayOn;
  const std::string first;  // leads on from the first step
  Walk result;
  Trail trail;
  int clicks = 0;               // that were to lead on
  bool answersLead = false;     // without any
  size_t held = 0;              // requests that the guard had held back when a step was left last
  std::set<std::string> ledOn;  // what the buttons say that did
  std::set<std::string> left;   // forms whose rest stands in another one
  StepErrors refused;           // what this step said before an answer was written in another way
  StepErrors saidBefore;        // all that the page said when a step was left last
};

}  // namespace

Error LeadsNowhere(const forms::Filler& filler, std::string_view clicked) {
  const auto isAsked = [](const store::FieldResult& field) {
    return field.FieldType != "note" && !text::isBlank(field.Label);
  };
  const auto last = std::find_if(filler.Fields.rbegin(), filler.Fields.rend(), isAsked);
  const std::string where =
      last == filler.Fields.rend() ? i18n::T("its beginning", "o começo") : text::quoted(last->Label);
  const auto why = clicked.empty() ? i18n::Errorf("apply: no button leads on after {}",
                                                  "apply: nenhum botão leva adiante depois de {}", where)
                                   : i18n::Errorf("apply: the form doesn't go on after {}, though {} was clicked",
                                                  "apply: o formulário não avança depois de {}, mesmo clicando em {}",
                                                  where, text::quoted(clicked));
  return adapters::EndsAs(adapters::Kind("needs_you"), why.error(), {adapters::ErrUserStep});
}

Walking WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
                  SubmitSpec& submit, std::string first) {
  return [walker = std::make_shared<Walker>(filler, wizard, roots, submit, std::move(first))](bool wasSent) {
    return walker->walk(wasSent);
  };
}

}  // namespace quillon::apply
