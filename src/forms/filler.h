#pragma once
// Fills in the form in a run's tab as a careful person would. It reads the form, finds each answer in what is known of
// the candidate or asks the service, types and clicks, and checks whether the page has taken it.
//
//   forms::Filler filler(run, {.Root = "#application-form"});
//   TRY(filler.FillStep());               // once for each page of the form
//   outcome.Fields = filler.Fields;
//   outcome.Unfilled = filler.Unfilled();
//
// A field that can't be filled in never stops the others: its record tells what went wrong. Only a page that can't be
// read, a page that the run may not touch, and the end of the run stop it.
//
// A submit repeats what the user has reviewed. It uses the service's answers of the dry run again, each for one field
// of the same kind and label, and asks nobody anything new.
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

using answers::Date;

// Fills in the parts of a site that work in their own way, for adapters written for that site.
class Widgets {
 public:
  virtual ~Widgets() = default;
  // Called after the form was read. Returns the controls that replace those found.
  virtual std::vector<Control> Controls(Filler& filler, std::vector<Control> found) { return found; }
  // Called before the filler fills in a control. `field` contains its label, intent and options. Returns the record of
  // the field if it was handled here (Filler::Filled and Filler::Skipped make one), and nothing if the filler is to do
  // it.
  virtual std::optional<FieldResult> Fill(Filler& filler, const Control& control, const FieldResult& field) {
    return std::nullopt;
  }
};

// A text field that suggests values while somebody types: the selectors of the field and of its suggestions.
struct Suggesting {
  std::string Input, Options;
};

// How to fill in a form. Its selectors also find elements in shadow roots and in frames of the same site.
struct FormSpec {
  std::string Root;           // a selector of the form; if it is empty or finds nothing, the whole page counts
  std::string ChoiceButtons;  // a selector of boxes whose buttons are the options of one question
  // the site has no description: options that the page draws itself are recognised by their looks
  bool ByLooks = false;
  std::vector<Suggesting> Autocomplete;
  // called when the files are attached, because some sites then fill in other fields
  std::function<void(Run&)> AfterFiles;
  bool KeepFilled = false;                  // keeps what the page already shows, unless the candidate's own data differ
  std::shared_ptr<forms::Widgets> Widgets;  // may be null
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
  FormSpec Spec;                    // adapters may change the root from step to step
  std::vector<FieldResult> Fields;  // the records of all steps so far, in the order in which they were filled in
  Duration SettleFor = 8s;          // how long to wait at most until the next step no longer changes
  // Called at each step for the buttons that the service is to explain, because no rule has found the way on.
  std::function<std::vector<PageControl>()> NeedControls;
  StepMap Map;  // the service's answer for this step

  // Fills in the step that the tab shows. It waits until the form no longer changes, attaches the files, answers the
  // questions, and repeats that until no new questions appear and the page shows what the records say. Fails when the
  // form can't be read, when the run may not touch the page (ErrRecipeNotAuthorized), and when the run ends. Records
  // made before stay in Fields.
  Result<void> FillStep();
  // For a later submit that goes on with this form: the next FillStep only fills in what the candidate has answered
  // since. False when the form must be begun again, because the page has changed or an earlier step contains an answer
  // that he no longer gives.
  bool GoOn();
  // Compares the page with what was reviewed, before a step is left and before the application is sent. An answer that
  // the page has changed is entered once more. If that doesn't help, its record says so and needs the user's review.
  Result<void> LookAgain();
  // The required questions without an answer.
  std::vector<FieldResult> Unfilled() const;
  std::span<store::FieldResult> OfStep();  // the records of the present step
  // The record of the question to which an element belongs, or null. It may be the control's own element or that of an
  // option.
  FieldResult* FieldOf(std::string_view elementId);
  // Whether answers that the site has refused can be written differently. The next LookAgain does that, once for each:
  // as the site's message asks, or else a number with its digits alone, or an address as a full one. A later submit
  // writes such answers correctly at once.
  bool WritesOtherwise();
  // A function that returns an answered question whose text has changed since, or nothing. Any thread may call it at
  // any time, even after the filler has gone.
  std::function<std::string()> Reworded() const;
  // Whether the site says that it couldn't take the résumé. Its fields then count as not filled in.
  bool ResumeRejected();

  // ---- elements, by their element ids (browser/page_script.h) ----

  // Reads the questions that the page shows now, in its order.
  Result<std::vector<Control>> Discover();
  // The questions as they were when FillStep or LookAgain had finished.
  const std::vector<Control>& Seen() const;
  // How the questions on the page compare with those: the same with their answers, the same but blank, more, or
  // different ones.
  enum class Asks { TheSame, Again, More, Others };
  Asks AsksNow();
  // The element with this id. Fails when it has gone, or when the run may not touch the page.
  Result<browser::Element> Element(std::string_view id) const;
  Result<void> Click(std::string_view id);
  bool Checked(std::string_view id);               // whether a box or an option is selected; false when it has gone
  std::string Read(const Control& control) const;  // the control's present answer; empty when it can't be read
  // The visible options of a drawn list. Waits until there are some, for at most `limit` (zero: looks once). `selector`
  // finds the options; without one, those of the control's own list are taken.
  std::vector<Option> WaitOptions(std::string_view id, std::string_view selector, Duration limit);
  // Scrolls a long list, which draws only the visible part: on from `last`, the last visible option, or back to the
  // top. False when it doesn't move.
  bool ScrollOptions(const Option& last, bool top) const;
  bool MayScroll(const Option& last) const;  // whether ScrollOptions could go on
  // Opens a drawn list as a person would, and returns its options.
  std::vector<Option> OpenCombo(const browser::Element& element, const Control& control);
  // Clicks the button with which some lists must be confirmed. Returns whether there was one and it has closed the
  // list.
  bool ConfirmCombo(const Control& control);
  // closes only this list, not what stands around it
  void CloseCombo(const browser::Element& element, const Control& control);

  // ---- typing ----

  using Same = std::function<bool(std::string_view shown, std::string_view wanted)>;
  struct Typing {
    bool Leave = true;  // leave the field afterwards, as a person does
    bool Keys = false;  // press single keys, for pages that start a search with each one
    // compares the text on the page with the typed one; without it they must be equal except for line breaks and blanks
    // at the ends
    Same Equal;
  };
  // Replaces the text of a field at the run's typing pace. Fails when the page shows a different text afterwards.
  Result<void> TypeInto(const browser::Element& element, std::string_view text, const Control& control,
                        const Typing& how);
  Result<void> TypeInto(const browser::Element& element, std::string_view text, const Control& control) {
    return TypeInto(element, text, control, Typing());
  }
  // The same, followed by the key Enter.
  Result<void> TypeAndEnter(const browser::Element& element, std::string_view text, const Control& control);
  void ClearText(const browser::Element& element);
  // Types text where the focus is, at the run's typing pace. If the focus moves away meanwhile, because the user looks
  // around in the window, it is brought back.
  Result<void> Insert(std::string_view text, bool keys = false);

  // ---- values ----

  const answers::Resolver& Known() const;  // everything that is known of the candidate, for any form
  // The known answer for a field, without asking the service. An answer that the user has reviewed comes first; its
  // source is "llm".
  answers::Value Want(const FieldResult& field, const Control& control) const;
  std::optional<Date> DateIn(std::string_view text) const;  // reads a date as people write it where the candidate lives
  // The text for a date field: for a notice of "30 days" it is the day after these; any other text stays as it is.
  std::string AsDay(const FieldResult& field, std::string text) const;
  bool MayAsk(const FieldResult& field) const;  // whether the service may be asked about such a field
  // For a question that the user hasn't reviewed, in a submit: the record that leaves it to him, with the answer that
  // it would get. Nothing when it may be answered. On steps that the dry run couldn't see, only questions about who he
  // is, how to reach him, and plain facts of his profile are answered at once.
  std::optional<FieldResult> AskedLate(const Control& control, const FieldResult& field) const;
  // The places in Fields of plain facts that a submit has filled in on such steps. The user checks them before the
  // application is sent.
  std::vector<size_t> ToldAhead() const;
  // Asks the service. Empty when it has no answer or may not be asked. The field needs a review when the answer is
  // unsure or the request has failed.
  std::string Ask(FieldResult& field, const std::vector<std::string>& options, const Control& control);
  // Fills in a select, or a group of options or buttons.
  FieldResult FillChoice(const Control& control, FieldResult field);
  // Tells the guard which answer is about to be entered, so that no request can send a different one. `value` is a
  // text, a day as 2027-02-01, the name of a file, or the chosen options.
  void Expect(const Control& control, const FieldResult& field, std::string_view value, bool day = false) const;
  // The same for these options.
  FieldResult FillAs(const Control& control, FieldResult field, const std::vector<int>& picks, std::string_view source);

  // Makes the record of a field that was filled in, or of one that wasn't. The latter needs a review when it has an
  // error, is required, or needed one before.
  static FieldResult Filled(FieldResult field, std::string_view value, std::string_view source);
  static FieldResult Skipped(FieldResult field, const std::optional<Error>& error = {});

 private:
  std::unique_ptr<FillerState> state_;
};

// Whether the service was too busy to answer some fields, so that it is worth trying again a little later.
bool AnswersBusy(const std::vector<FieldResult>& fields);

// Fails with ErrRecipeNotAuthorized when the run may not touch the tab's page. It asks the browser for the address,
// because a page could lie.
Result<void> CheckDestination(const Run& run);

// Clicks an element once with the mouse, or by script if the mouse can't reach it. It never clicks twice: when the
// button has gone down, the page may already be at work.
Result<void> Click(const Context& context, const browser::Element& element,
                   const std::function<bool()>& mayLetGo = nullptr);

// Repeats a test until it is true. False when the time is over or the run has ended. Used after clicks, because a page
// changes only when its scripts have run.
bool ComesTrue(const Run& run, Duration limit, const std::function<bool()>& test);

// Waits for a random time between these two.
Result<void> Pause(const Run& run, Duration least, Duration most);

}  // namespace quillon::forms
