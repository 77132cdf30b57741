#pragma once
// Fills in the form that a run's tab shows, the way a careful person would: reads it, answers each question from what
// is known of the candidate or by asking the service, types and clicks, and looks whether the page took it.
//
//   forms::Filler filler(run, {.Root = "#application-form"});
//   TRY(filler.FillStep());               // once for each page of the form
//   outcome.Fields = filler.Fields;
//   outcome.Unfilled = filler.Unfilled();
//
// A field that can't be filled never stops the others: its record says what went wrong. Only a page that can't be read,
// one that the run may not touch, and the end of the run do.
//
// A run that sends repeats what the user reviewed: the service's answers of the dry run are used again, one for each
// field of that kind and label, and nobody is asked anything new.
//
// A filler belongs to one form and one thread. All its waits use the run's clock and end with the run.
#include <span>

#include "answers/dates.h"
#include "answers/form_answers.h"
#include "browser/tab.h"
#include "forms/form_maps.h"
#include "forms/run.h"
#include "forms/stillness.h"
#include "forms/troubles.h"

namespace quillon::forms {

using answers::Control;
using answers::Date;
using answers::Option;
using store::FieldResult;

class Filler;
struct FillerState;

// What a site draws itself and the filler can't know.
class Widgets {
 public:
  virtual ~Widgets() = default;
  // After each reading of the form: the controls that take the place of those found.
  virtual std::vector<Control> Controls(Filler& filler, std::vector<Control> found) { return found; }
  // Asked before the filler fills a control itself. The field comes with its label, intent and options, and goes back
  // as it shall be recorded (Filler::Filled and Filler::Skipped write such records); nothing means that the filler does
  // it.
  virtual std::optional<FieldResult> Fill(Filler& filler, const Control& control, const FieldResult& field) {
    return std::nullopt;
  }
};

// A text field that suggests values while one types: selectors of the field and of its suggestions.
struct Suggesting {
  std::string Input, Options;
};

// How one form is filled. Selectors also find what stands in shadow roots and in frames of the same site.
struct FormSpec {
  std::string Root;           // the form; empty, or not found: the whole page
  std::string ChoiceButtons;  // boxes whose buttons are the choices of one question
  bool ByLooks = false;       // nobody has described it: choices that it draws itself are found by their looks
  std::vector<Suggesting> Autocomplete;
  std::function<void(Run&)> AfterFiles;     // once files were attached: some sites fill other fields then
  bool KeepFilled = false;                  // what the page already shows stays, unless the candidate's own data differ
  std::shared_ptr<forms::Widgets> Widgets;  // may be absent
  std::string Prepare;                      // a page function without arguments, called before each reading of the form
};

class Filler {
 public:
  Filler(forms::Run& run, FormSpec spec);
  ~Filler();
  Filler(const Filler&) = delete;
  Filler& operator=(const Filler&) = delete;

  // ---- a form, step by step ----

  forms::Run& Run;
  FormSpec Spec;                    // the root may change from step to step
  std::vector<FieldResult> Fields;  // of all steps so far, in the order filled
  Duration SettleFor = 8s;          // how long the next step may take to stop changing; most are done far sooner
  // Asked at each step for the buttons that the service shall look at, by whoever misses one.
  std::function<std::vector<PageControl>()> NeedControls;
  StepMap Map;  // what the service said of this step

  // Fills in what the tab shows now: waits until the form stands still, attaches the files, then answers the rest, and
  // looks again until no questions appear any more and the page shows what the records say. Fails when the form can't
  // be read, with ErrRecipeNotAuthorized when the page isn't one that the run may touch, and with the run's own end.
  // What was filled until then stays in Fields.
  Result<void> FillStep();
  // A later submit goes on with this step: the run knows by now what the candidate has answered since, and the next
  // FillStep fills in that and leaves the rest. False when the form has to be begun anew, because the page doesn't show
  // the step as it was left, or an earlier one has told what he doesn't say any more.
  bool GoOn();
  // Compares the step once more with what was reviewed, before it is left and before the application is sent. What the
  // page shows otherwise is set again once; where that doesn't help the record says so, and needs review.
  Result<void> LookAgain();
  // The required fields that are blank.
  std::vector<FieldResult> Unfilled() const;
  std::span<store::FieldResult> OfStep();  // what was recorded of this one
  // The record that was made for an element of the page, or null: for a control or for one of its choices.
  FieldResult* FieldOf(std::string_view elementId);
  // Whether answers that the site has refused can be written in another way, each once: as it says that it wants them,
  // else a number with digits alone, and an address as a whole one. LookAgain does so. What was refused in the submit
  // before is written so at once.
  bool WritesOtherwise();
  // Told at any time from now on, on any thread: a question with an answer in it whose words are new, or nothing. It
  // may outlive the filler.
  std::function<std::string()> Reworded() const;
  // Whether the site says that it couldn't take the résumé. Its fields are then marked as not filled.
  bool ResumeRejected();

  // ---- elements, by their element ids (browser/page_script.h) ----

  // The questions of the step as the page shows them now, in its order.
  Result<std::vector<Control>> Discover();
  // The same as they were when FillStep or LookAgain had nothing left to do.
  const std::vector<Control>& Seen() const;
  // What the page asks now, compared with that: the same with its answers, the same without them, more, or other
  // things.
  enum class Asks { TheSame, Again, More, Others };
  Asks AsksNow();
  // Fails when the element is gone and when the page isn't one that the run may touch.
  Result<browser::Element> Element(std::string_view id) const;
  Result<void> Click(std::string_view id);
  bool Checked(std::string_view id);               // a box, a choice or a pressed button; false when it is gone
  std::string Read(const Control& control) const;  // what the page shows in it; empty when that can't be read
  // The choices that the page shows for a drawn list, looked for until some show or the limit passes (zero: one look).
  // A selector says where they stand; without one they are the list that belongs to the control.
  std::vector<Option> WaitOptions(std::string_view id, std::string_view selector, Duration limit);
  // Scrolls the list that ends with this choice, on or back to its top: long ones draw only what is in view. False when
  // it doesn't move.
  bool ScrollOptions(const Option& last, bool top) const;
  bool MayScroll(const Option& last) const;  // whether it would move on
  // Opens a drawn list the way a person would, and answers its choices.
  std::vector<Option> OpenCombo(const browser::Element& element, const Control& control);
  // Presses the button by which some lists take what was chosen. Whether there was one, and it closed the list.
  bool ConfirmCombo(const Control& control);
  void CloseCombo(const browser::Element& element, const Control& control);  // and nothing that stands around it

  // ---- typing ----

  using Same = std::function<bool(std::string_view shown, std::string_view wanted)>;
  struct Typing {
    bool Leave = true;  // the field afterwards, as a person does who goes on to the next
    bool Keys = false;  // key by key, for pages that begin a search with them
    Same Equal;  // when the page counts as showing the text; absent: but for line breaks and the ends it must be it
  };
  // Takes the place of what stood there, at the run's pace. Fails when the page shows something else afterwards.
  Result<void> TypeInto(const browser::Element& element, std::string_view text, const Control& control,
                        const Typing& how);
  Result<void> TypeInto(const browser::Element& element, std::string_view text, const Control& control) {
    return TypeInto(element, text, control, Typing());
  }
  // The same, confirmed with the key Enter.
  Result<void> TypeAndEnter(const browser::Element& element, std::string_view text, const Control& control);
  void ClearText(const browser::Element& element);
  // Where the focus is, at the run's pace. Should the focus go elsewhere meanwhile, it is taken back: the user may be
  // looking around in the window.
  Result<void> Insert(std::string_view text, bool keys = false);

  // ---- values ----

  const answers::Resolver& Known() const;  // what is known of the candidate, whatever the form
  // What is known for this field without asking the service. A reviewed answer comes first; its source is "llm".
  answers::Value Want(const FieldResult& field, const Control& control) const;
  std::optional<Date> DateIn(std::string_view text) const;  // as people write it where the candidate lives
  // What a field for a date is told: for "30 days" of notice the day after them, any other text as it is.
  std::string AsDay(const FieldResult& field, std::string text) const;
  bool MayAsk(const FieldResult& field) const;  // the service, for a field of this intent
  // A submit answers what the review showed: a page may ask for more once it is to be sent. How any other question is
  // recorded, with what it would be told if the form insists on it (the field's value, or what is known): then the user
  // looks first. Only who he is, where he is reached and plain facts about him may follow on steps that a dry run
  // couldn't see.
  std::optional<FieldResult> AskedLate(const Control& control, const FieldResult& field) const;
  // Places in Fields: plain facts that a submit has told such steps by itself. He looks at them before the application
  // is sent.
  std::vector<size_t> ToldAhead() const;
  // The service's answer, or empty when there is none or it may not be asked. Marks the field for review when the
  // answer is unsure or failed.
  std::string Ask(FieldResult& field, const std::vector<std::string>& options, const Control& control);
  // Fills a select, or a group of choices or buttons, the ordinary way.
  FieldResult FillChoice(const Control& control, FieldResult field);
  // Tells the guard what is about to be put into a field, so that nothing else is sent for it: a text, a day as
  // 2027-02-01, a file's name, or the options that are picked.
  void Expect(const Control& control, const FieldResult& field, std::string_view value, bool day = false) const;
  // The same, with these of its options.
  FieldResult FillAs(const Control& control, FieldResult field, const std::vector<int>& picks, std::string_view source);

  // How a field is recorded that was filled, and one that wasn't: that one needs review when it has an error, is
  // required, or needed it before.
  static FieldResult Filled(FieldResult field, std::string_view value, std::string_view source);
  static FieldResult Skipped(FieldResult field, const std::optional<Error>& error = {});

 private:
  std::unique_ptr<FillerState> state_;
};

// Whether the service was too busy to answer some fields: the user may run it again a little later.
bool AnswersBusy(const std::vector<FieldResult>& fields);

// ErrRecipeNotAuthorized when the tab has come to a page that the run may not touch. Asks the browser, not the page.
Result<void> CheckDestination(const Run& run);

// Clicks once, with the mouse; by script where the mouse can't reach the element. Never twice: what happens after the
// button went down is the page's business.
Result<void> Click(const Context& context, const browser::Element& element,
                   const std::function<bool()>& mayLetGo = nullptr);

// Looks until it is true: pages show what became of a click only when their own script has run. False when the limit
// has passed or the run has ended.
bool ComesTrue(const Run& run, Duration limit, const std::function<bool()>& test);

// A pause of at least the first and less than the second duration.
Result<void> Pause(const Run& run, Duration least, Duration most);

}  // namespace quillon::forms
