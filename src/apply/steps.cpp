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

constexpr int usualSteps = 60, mostClicks = 100;  // some forms ask one question on each page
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
  // What comes after a step. The walk ends where the form does, where the user must look first, and where no button
  // leads on.
  enum class Then { NextStep, End };
  static Result<Then> endAfter(const Result<void>& done) {
    TRY(done);
    return Then::End;
  }

  Result<void> steps() {
    for (;; ++result.Step)
      if (TRY(step()) == Then::End) return {};
  }
  bool isLast() const { return result.Step >= (wizard && wizard->MaxSteps > 0 ? wizard->MaxSteps : usualSteps); }

  // Fills in the present step and finds out how it ends: by an answer, by a button that leads on, or by the one that
  // sends.
  Result<Then> step() {
    run.Step = result.Step;
    if (result.Step > 1) filler.SettleFor = laterSettle;
    PassBanners(run, filler.Spec.Root, true);
    if (roots.empty()) noteOthers();
    const size_t before = run.Guard ? run.Guard->Blocked().size() : 0;
    TRY(filler.FillStep());
    if (filler.ResumeRejected()) return Then::End;
    answersLead = answersLead || hasGoneOn();
    if (!isLast() && goesOnByItself()) return Then::NextStep;
    // The form may have replaced a dialog that only asked for the résumé.
    if (roots.empty() && (filler.Spec.Root.empty() || !Shows(run, filler.Spec.Root)))
      submit.Root = filler.Spec.Root = newRoot();

    StepControls controls = waysOut();
    if (const auto answer = answerThatEnds(controls, before); !answer.Next.empty()) return endAfter(finishBy(answer));
    if (controls.Next.empty() && WaitsForResume(filler)) {
      sayUnseen(ShownOnceRead(), result.Step - 1);  // the missing questions may appear in this same step
      return Then::End;
    }
    if (controls.Next.empty() && controls.Submit.empty() && goesOnElsewhere()) return Then::NextStep;
    // Some sites that are described as having one page have forms with several. So a button that leads on counts if
    // there is none that sends.
    const bool onePage = !wizard && (controls.Next.empty() || SubmitButton(run, submit));
    if (onePage || isLast()) return endAfter(finish(controls));
    const bool byService = controls.Next.empty() && askService(controls);
    return controls.Next.empty() ? withoutWayOn(controls) : goOnBy(controls, byService);
  }

  // The buttons at the end of the step. One of the answers may be such a button.
  StepControls waysOut() {
    auto controls = result.Step == 1 && !first.empty() ? StepControls{.Next = first, .Kind = "next"} : wayOn.Find();
    if (auto answer = answerThatSends(); !answer.Next.empty()) controls = std::move(answer);
    if (roots.empty() && !controls.Skip.empty() && saysNothing())
      controls = {.Next = controls.Skip, .Kind = "next", .NextText = "skip"};
    if (wizard && controls.Next.empty() && sendsALine(controls.SubmitText))
      controls = {.Next = controls.Submit, .Kind = "next", .NextText = controls.SubmitText};
    return controls;
  }
  // In forms where each answer leads on by itself, the last answer sends the form. The page has tried to do so if
  // requests were held back since `before`.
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

  // For a step without a button that leads on: the form may end here, an answer may lead on, or the page may wait for
  // something.
  Result<Then> withoutWayOn(const StepControls& controls) {
    TRY(finish(controls));
    if (result.Final) return Then::End;
    if (roots.empty() && Shows(run, "input[type=password]")) return fail(adapters::ErrAccountWall);
    // An answer may lead on by itself, or make a button appear.
    if (TRY(waitsForSubmit(""))) return Then::End;
    if (!isLast() && goesOn(usualStepLimit)) return Then::NextStep;
    if (result.Thanks) return Then::End;
    if (triedToSend(held)) {
      sayUnseen(ShownOnceSent(), result.Step - 1);
      return Then::End;
    }
    if (roots.empty() && AskForMissing(filler)) return Then::End;
    report("next-step button", "Wizard.Next, next, review and submit texts", "none");
    return Then::End;
  }

  Result<Then> goOnBy(const StepControls& controls, bool byService) {
    if (std::ranges::any_of(filler.OfStep(), isMissing)) return Then::End;
    if (KeepsAnswers(filler.OfStep(), true)) {
      TRY(noteReceiver(controls.Next));
      sayUnseen(ShownOnceComplete(), result.Step);
      return Then::End;
    }
    if (roots.empty() && !sendsALine(controls.NextText) && SendsAsReviewed(run, controls.NextText, filler.Fields))
      return endAfter(finishBy(controls));
    if (trail.IsBack(filler.OfStep(), [this] { return complains(); }) && !TRY(corrects())) return Then::End;
    if (!HasAgreed(filler, controls.Next, saidBefore.Lines)) return Then::End;
    if (TRY(leave(controls, byService)) == Then::End) return Then::End;
    // Forms that look like a chat take a moment before the next question.
    (void)forms::ComesOfIt(run, laterSettle, [&] {
      submit.Root = filler.Spec.Root = newRoot();
      return !filler.Spec.Root.empty();
    });
    return Then::NextStep;
  }

  // Remembers the other forms on the page, such as one for a newsletter. A page that only shows his answers once more
  // has the same ones.
  void noteOthers() {
    static const std::string script = browser::PageScript(browser::Looking(scripts::formsBeside));
    for (std::string& other : LookAt<std::vector<std::string>>(run, script, filler.Spec.Root).value_or(run.Beside))
      if (std::ranges::find(run.Beside, other) == run.Beside.end()) run.Beside.push_back(std::move(other));
  }

  // Whether the page has gone on after the only question was answered with a click. Many pages do so after a moment; a
  // further click would then already hand in the next step.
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
  // Whether there is only one question now, which has replaced others as soon as they were answered.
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
  // Whether the page has tried to tell its site of a step, counted from the requests that were held back earlier. A dry
  // run never allows that.
  bool triedToSend(size_t since) const {
    const auto blocked = run.Guard && !run.Permit ? run.Guard->Blocked() : std::vector<std::string>();
    const std::string host = forms::PageHost(run);
    return std::any_of(blocked.begin() + ptrdiff_t(std::min(since, blocked.size())), blocked.end(),
                       [&](const std::string& send) {
                         const auto address = Url::parse(text::cut(send, " ").after);
                         return address && guard::SameSite(address->hostName(), host) && !IsCounter(address->text());
                       });
  }

  // Whether "Send" only sends one line of a chat. That is the case for the first question, because no application
  // consists of one answer, and for buttons that have led on before.
  bool sendsALine(const std::string& words) {
    static const Pattern plain(fmt::format(R"((?i)^\W*({})?\W*$)", SendWords));  // a button may also have only a sign
    const auto& asked = filler.Seen();
    const bool line = asked.size() == 1 && (asked.front().Kind == "text" || asked.front().Kind == "textarea");
    const auto isNote = [](const store::FieldResult& field) { return field.FieldType == "note"; };
    const bool first = std::ranges::count_if(filler.Fields, std::not_fn(isNote)) == 1;
    return roots.empty() && line && plain.matches(words) && (first || ledOn.contains(words));
  }
  // In forms whose answers are buttons, and in chats, his answer itself hands in the step.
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
  // The answer of a step that has only one question with several options.
  StepControls onlyAnswer() const {
    const auto& asked = filler.Seen();
    const bool one = roots.empty() && asked.size() == 1 && !asked.front().Multiple && !asked.front().HandsIn() &&
                     (asked.front().Kind == "radio" || asked.front().Kind == "buttons");
    return one ? answerTo(asked.front()) : StepControls();
  }
  // Whether he leaves all questions of the step blank, and none is required.
  bool saysNothing() {
    const auto isLeft = [](const store::FieldResult& field) {
      return field.FieldType == "note" || (field.IsQuietBlank() && !field.Required);
    };
    return !filler.Seen().empty() && std::ranges::all_of(filler.OfStep(), isLeft);
  }

  // Whether the page asks the remaining questions in another form. Many pages show it beside the field for the résumé
  // after they have read that.
  bool goesOnElsewhere() {
    if (!filler.Spec.ByLooks || !roots.empty()) return false;
    const auto form = FindForm(run);
    if (!form || !form->Application || !form->Wall.empty() || !left.insert(filler.Spec.Root).second ||
        left.contains(form->Root))
      return false;
    submit.Root = filler.Spec.Root = form->Root;
    return true;
  }

  // Whether a required question has no answer on the page. Answers that he hasn't reviewed aren't entered.
  static bool isMissing(const store::FieldResult& field) {
    const bool planned = field.ErrKind == adapters::FieldKind("asked_late") && field.Source != "site";
    return planned || (field.Required && text::isBlank(field.Value));
  }
  // Whether the page shows an error message that wasn't there when the last step was left.
  bool complains() {
    const StepErrors said = errors();
    const std::string before = text::join(saidBefore.Lines, "\n");
    const auto isNew = [&](const std::string& text) { return !text::contains(before, text); };
    return std::ranges::any_of(said.Fields, isNew, &StepErrors::Field::Message) ||
           std::ranges::any_of(said.General, isNew);
  }
  // Whether the site has only missed answers that are there now: all those that its messages are about, or else a
  // required question that is new.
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
  // Enters refused answers in another notation, each only once, and only those that the site has named.
  Result<bool> corrects() {
    const StepErrors said = errors();
    if (hasWhatWasMissing(said)) return true;
    MarkInvalid(filler, said, result.Step);
    if (!said.Any()) AskForMissing(filler);
    if (!filler.WritesOtherwise()) return false;
    TRY(filler.LookAgain());
    return true;
  }

  // A click on the button that should lead to the next step.
  struct Press {
    // Said: the button's own text; Label: the same, or the kind of button if it has none
    std::string Control, Label, Said;
    bool ByNext = false;      // the button says "next", and not "review"
    bool MayBeFinal = false;  // the site has no description, so the button may also send the application
    bool IsStep = false;      // its text only leads on
    // the step is sent to the site at once, because a page whose request was refused may wait for ever
    bool HandsIn = false;
    bool More = false;    // the page says that more steps follow
    size_t Sends = 0;     // how many requests had been sent before
    bool Handed = false;  // a request was sent since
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
  // Whether the click had no effect at all, though it could have sent the step.
  bool isIdle(const Press& press, const Change& change) const {
    return press.HandsIn && change.kind == Change::Kind::unchanged && run.Guard->Sends() == press.Sends &&
           run.Guard->Blocked().size() == held;
  }

  // Clicks the button that leads on, and finds out where that has led.
  Result<Then> leave(const StepControls& controls, bool byService) {
    if (++clicks > mostClicks) return Then::End;  // a page may go on asking for ever
    Press press = pressOf(controls, byService);
    run.Progress("filling", i18n::Sprintf("step {}: {}", "etapa {}: {}", result.Step + 1, press.Label));
    const Trail before = trail;
    if (run.Permit && run.Guard && StepsToCome(run)) run.Guard->LeadsOn();
    trail.Leave(filler.OfStep());
    held = run.Guard ? run.Guard->Blocked().size() : 0;
    if (roots.empty()) SeeBeforeQuestion(run);
    Change change = TRY(click(press));
    if (filler.ResumeRejected()) return Then::End;
    if (change.kind == Change::Kind::unchanged) change = TRY(clickInstead(press, std::move(change)));

    const bool tellsSite = change.kind == Change::Kind::blocked && press.IsStep && press.MayBeFinal && !press.Handed;
    if (tellsSite && run.Permit) {
      if (!isReviewed()) {
        trail = before;  // the step is left once the user has looked at it
        return Then::End;
      }
      handedIn(press);
      change = TRY(send(press.Control, change.blocked));
    } else if (tellsSite) {  // a dry run can't see what follows
      TRY(noteReceiver(press.Control));
      sayUnseen(ShownOnceSent(), result.Step);
    }
    const bool stays = change.kind == Change::Kind::invalid || change.kind == Change::Kind::unchanged;
    if (stays && TRY(endsHere(press))) return Then::End;
    return follow(press, std::move(change));
  }

  Result<Change> click(Press& press) {
    Change change = TRY(press.HandsIn ? send(press.Control, {}) : advance(press.Control));
    // When a message above the button closes, the button moves and the click misses it.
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
  // Clicks another button, if the service knows one.
  Result<Change> clickInstead(Press& press, Change change) {
    std::string other = wayOn.Instead(press.Control);
    if (other.empty()) return change;
    report("step change", "clicking " + press.Label, Worded(FoundBy::Service));
    press.Control = std::move(other);
    press.Said.clear();
    press.MayBeFinal = false;
    return advance(press.Control);
  }
  // Whether the walk ends at this step: the page asks whether to send the application, or waits for something that only
  // a submit does.
  Result<bool> endsHere(const Press& press) {
    const std::string yes = roots.empty() && !press.Handed ? SendQuestionOn(run, filler.Fields, false) : "";
    if (yes.empty()) return waitsForSubmit(press.Control);
    end(yes, FoundBy::Looks);
    return true;
  }

  // Decides what comes next, by what the click has changed.
  Result<Then> follow(const Press& press, Change change) {
    const bool unsent = press.MayBeFinal && !press.Handed;  // the button may be the one that sends the application
    if (change.kind == Change::Kind::moved || change.asks == forms::Filler::Asks::Others) ledOn.insert(press.Label);
    switch (change.kind) {
      case Change::Kind::moved: refused = {}; return thanked() ? Then::End : Then::NextStep;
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
        if (!refused.Any()) return Then::NextStep;  // it may be another step that looks the same, see Trail
        [[fallthrough]];
      case Change::Kind::unchanged:
        if (namesWhatIsMissing(press.Control, ledOn.contains(press.Label))) return Then::End;
        // It may be the button that sends the application: then the walk ends at it. But if the click could have sent
        // something and hasn't, it isn't.
        if (unsent && !isIdle(press, change) && press.ByNext) break;
        report("step change", "clicking " + press.Label, "none");
        return fail(LeadsNowhere(filler, press.Label));
    }
    end(press.Control, FoundBy::Looks, press.Said);
    return Then::End;
  }

  // Handles error messages: enters the refused answers in another notation and leaves the step again.
  Result<Then> objected(StepErrors said, forms::Filler::Asks asks) {
    if (asks == forms::Filler::Asks::Others)
      return Then::NextStep;  // the page had already gone on, and the messages are about its new questions
    if (asks == forms::Filler::Asks::More) {
      const size_t known = filler.Fields.size();
      TRY(filler.LookAgain());
      if (filler.Fields.size() > known) return filler.Unfilled().empty() ? leave(wayOn.Find(), false) : Then::End;
    }
    MarkInvalid(filler, said, result.Step);
    if (!filler.WritesOtherwise()) return Then::End;
    refused = std::move(said);
    TRY(filler.LookAgain());
    return leave(wayOn.Find(), false);
  }

  // Marks the answers for which the page waits. Returns whether there are any. `leads`: the same button has led on
  // before, so it must be waiting for an answer.
  bool namesWhatIsMissing(const std::string& clicked, bool leads) {
    if (refused.Any()) {  // it repeats the same error
      MarkInvalid(filler, refused, result.Step);
      return true;
    }
    if (AskForSaid(filler, errors().SaidSince(saidBefore))) return true;
    const auto element = filler.Element(clicked);
    if (!element || !(leads || StaysOff(run, *element))) return false;
    AskForMissing(filler);
    return !filler.Unfilled().empty();
  }

  // Whether the next step only shows in a submit: after the application was sent, or after the site has got the résumé.
  Result<bool> waitsForSubmit(const std::string& clicked) {
    if (KeepsAnswers(filler.OfStep(), false)) {
      TRY(noteReceiver(clicked));
      sayUnseen(ShownOnceComplete(), result.Step);
      return true;
    }
    if (WaitsForResume(filler))
      sayUnseen(ShownOnceRead(), result.Step - 1);  // the missing questions may appear in this same step
    else if (HoldsBackFile(filler.OfStep()))        // the page itself requires the file, too
      sayUnseen(ShownOnceComplete(), result.Step);
    else
      return false;
    return true;
  }

  void sayUnseen(std::string why, int last) { filler.Fields.push_back(UnseenSteps(std::move(why), last)); }
  // Notes to whom a submit will send this step.
  Result<void> noteReceiver(const std::string& control) {
    if (const auto element = filler.Element(control)) TRY(ReceiverOf(run, *element, filler.Fields));
    return {};
  }
  // Saves the parts of a form that have a button of their own. Some pages don't allow the application to be sent
  // before.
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
    said.General.clear();  // these include messages such as "Saved"
    if (said.Any()) MarkInvalid(filler, said, result.Step);
    return {};
  }

  // Clicks a button and lets the site receive the step, which the user has reviewed.
  Result<Change> send(const std::string& control, const std::vector<std::string>& sends) {
    return letting(control, sends, [&](const browser::Element&) { return advance(control); });
  }
  // Runs `work` while the page may send a step with this control.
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
  // Whether the step that was handed in was the last one. Then the employer has the application.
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
    // The last step may only show the answers once more. Then the form ends at its button.
    if (submit.Root.empty()) submit.Root = fmt::format("[data-ql-id=\"{}\"]", control);
    submit.Fallback = std::move(control);
    submit.FallbackBy = by;
  }
  Result<void> finish(const StepControls& controls) {
    if (!controls.Submit.empty()) {
      // if he hasn't agreed yet, his missing answer is in the records now
      (void)HasAgreed(filler, controls.Submit, saidBefore.Lines);
      TRY(keepParts(controls.Submit));
      end(controls.Submit, FoundBy::Looks);
      return {};
    }
    for (const auto& [id, role] : filler.Map.Roles)
      if (role == "submit") {
        end(id, FoundBy::Service);
        return {};
      }
    result.Final = !wizard;  // a form with one page: whoever sends it looks for the button again
    return {};
  }

  // The same for an answer, or for a button whose text the review contains.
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
    // The last step may have no questions, while something else on the page does. If its questions were folded away,
    // the next step is another form.
    static const std::string folds = browser::PageScript(R"js(root => {
      const fields = deepAll(formBox(root), FIELDS);
      return fields.length > 0 && !fields.some(usable);
    })js");
    const bool shows = roots.empty() && Shows(run, filler.Spec.Root);
    if (shows && !LookAt<bool>(run, folds, filler.Spec.Root).value_or(false)) return filler.Spec.Root;
    const auto form = FindForm(run);
    if (form && !form->Root.empty()) return form->Root;
    // The form may now show the answers in place of the questions.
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
  const std::string first;  // the button that leads on from the first step
  Walk result;
  Trail trail;
  int clicks = 0;               // on buttons that should lead on
  bool answersLead = false;     // the form goes on without a button when a question is answered
  size_t held = 0;              // how many requests the guard had held back when the last step was left
  std::set<std::string> ledOn;  // the texts of buttons that have led on
  std::set<std::string> left;   // forms whose remaining questions stand in another form
  StepErrors refused;           // the error messages that made us enter answers in another notation
  StepErrors saidBefore;        // everything that the page said when the last step was left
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
