#pragma once
// What a filler remembers of its form, and the functions by which its parts work together.
#include <map>
#include <set>

#include "forms/filler.h"
#include "forms/form_scripts_internal.h"
#include "forms/whom_internal.h"

namespace quillon::forms {

// What a field showed when it was filled in, to notice later when the page has changed it.
struct Kept {
  std::string Control;  // the id of its control
  std::string Asked;    // its question
  std::string Shown;    // what the control showed when it was left; for a file, what stood in its place before
  bool BySite = false;  // the adapter has filled it in, and its value may show anywhere
};

// Tells which record belongs to which element of the page.
class Records {
 public:
  void BeginStep(size_t fields);
  size_t StepStart() const { return start_; }
  // Assigns the elements of a control and of its options to the record at this place.
  void Assign(const Control& control, size_t place, Kept kept);
  void Keep(size_t place, Kept kept) { kept_[place] = std::move(kept); }  // for a control that has gone
  void Release(const Control& control);                                   // these elements no longer have a record
  void Part(size_t place) { kept_.erase(place); }  // the record no longer changes, whatever happens to its control
  std::optional<size_t> PlaceOf(std::string_view element) const;
  // the same, but only if the record belongs to the present step
  std::optional<size_t> InStep(std::string_view element) const;
  const Kept& At(size_t place) const;
  std::vector<std::string> Elements() const;  // all elements that have a record

 private:
  std::map<std::string, size_t, std::less<>> places_;
  std::map<size_t, Kept> kept_;
  size_t start_ = 0;
};

// What the fields of a form tell about each other. Made anew each time the form is read.
struct Neighbours {
  std::string Currency;    // the chosen currency, when the salary has a list for it
  bool DialApart = false;  // the dialling code has a field of its own
  // For a phone number that is split into several fields: the first digit and the number of digits of each.
  std::map<std::string, std::pair<size_t, size_t>, std::less<>> PhoneParts;
  // The same for other answers, such as a postal code. Whole: the number of characters that all fields take together.
  struct Part {
    size_t From = 0, Size = 0, All = 0;
  };
  std::map<std::string, Part, std::less<>> Parts;
  bool FirstNameApart = false, MiddleNameApart = false, LastNameApart = false;  // it is asked for in a field of its own
  std::set<std::string, std::less<>> Others;  // the labels of questions about other people
  std::string ResumePlace;                    // the control that takes the résumé, when no file field is called so
};

// The questions of this form that were put to the service.
struct Inquiries {
  std::shared_ptr<forms::Answerer> Answerer;  // null when nobody may be asked
  int Asked = 0;
  struct Answered {
    forms::Question Question;
    forms::Answer Answer;
  };
  std::map<std::string, Answered> Answers;  // by control, so that no question is asked twice
};

// The state of the page before a file was chosen: how many requests it had sent, tried to send and begun, and its text.
struct SentBefore {
  size_t Sends = 0, Blocked = 0, BlockedFiles = 0, Begun = 0;
  std::vector<std::string> Lines;
};

// A file that the page has removed from its field, perhaps to upload it. That may begin only after a while.
struct Taken {
  std::string Control;
  browser::Element Input;
  std::string File;
  SentBefore Before;
  guard::Guard::Steps Allowed;
  std::chrono::steady_clock::time_point Since = std::chrono::steady_clock::now();
};

// A file that stays in its field and is sent together with the form.
struct Carried {
  std::string Place;  // the file field's control
  size_t Sends = 0;   // how many requests the page had sent before
};

// For forms that take jobs, schools and the like one by one. The kinds are those of answers/entry_kinds.cpp.
struct History {
  std::map<std::string, answers::Entry> Of;  // which entry each control belongs to, also for controls that have gone
  std::set<answers::Entry> Saved;            // entries that this run has saved in the page
  // entries that were cancelled because only he knows an answer; they count as saved until he has given it
  std::set<answers::Entry> GivenUp;
  std::set<answers::Entry> Kept;  // entries that the page already had, from an earlier application or from his résumé
  std::set<answers::Entry> Listed;        // those of them that can be changed or deleted there
  std::optional<answers::Entry> Written;  // the entry that is being written
  std::set<std::string> Tried;            // buttons that were pressed for an entry, each once
  std::set<answers::EntryKind> Begun;     // kinds of which an entry was begun
  std::set<answers::EntryKind> Enough;    // kinds of which no more entries are added
  std::set<answers::EntryKind> Takes;     // kinds whose button saves the fields beside it
  std::optional<std::string> Form;        // the selector of the form itself, while a dialog asks for an entry
  bool HeldBack = false;                  // the site must be told of each entry, which only a submit does
  bool Stuck = false;                     // a dialog can neither be saved nor closed
};

// What an earlier submit has filled in before it stopped, for the next one.
struct Earlier {
  FieldResult Field;
  std::optional<forms::Control> Control;  // nothing when the page no longer asks it
  forms::Kept Kept;
};

struct FillerState {
  explicit FillerState(const forms::Run& run);
  FieldResult describe(const Filler& filler, const Control& control) const;

  answers::FormAnswers Answers;
  std::vector<Control> Seen;       // the questions of the present step, as they were when it was complete
  std::map<size_t, Control> Left;  // the questions of the steps before, by the places of their records
  std::vector<Earlier> Stands;     // what an earlier submit has filled in on this step
  std::set<std::string> Answered;  // see Filler::Reworded: the answered questions as they were worded at the last look
  Inquiries Service;
  forms::Records Records;
  forms::Neighbours Neighbours;
  forms::History History;
  std::vector<Taken> Files;  // files of the present step that the page has removed from their fields
  std::map<std::string, forms::Carried> Carried;          // by the name of the file
  std::map<std::string, std::vector<std::string>> Names;  // the names that requests may use for each control
  std::set<std::string, std::less<>> InSight;             // fields that aren't covered by anything
  std::map<std::string, size_t> Others;      // records of questions that only a person can answer, by label
  std::map<std::string, std::string> Terms;  // the text behind the links of each control
  // by question: what the site has said against its answer, which was rewritten since
  std::map<std::string, std::string> Refused;
  std::set<size_t> Rewritten;  // records whose answer is to be rewritten now
  // MarksFree: the form marks optional questions. MarksNeeded: it marks required ones
  bool MarksFree = false, MarksNeeded = false;
  bool MarksAnswers = false;         // it marks required questions other than tick boxes
  std::set<size_t> ToldAhead;        // places of records, see Filler::ToldAhead
  int HeldBack = 0;                  // how often the page has left it to the browser to send its form
  bool WaitsForSite = false;         // … which a dry run doesn't allow
  size_t Reloads = 0;                // how often a submit has allowed it
  std::vector<std::string> Touched;  // the controls of this step that were filled in since the last look
  // the control into which text was typed last, and how the page showed that text
  std::pair<std::string, std::string> Typed;
};

// ---- steps and their records ----

// Ends a step: its questions are remembered, because a later submit may go on with this form and take over what stands
// there.
void leaveStep(FillerState& state);
void takeOver(Filler& filler, FillerState& state);
// All answers for this run's form: what is known of the candidate and, in a submit, what he has reviewed.
answers::FormAnswers answersFor(const Run& run);
// Entries that were cancelled because an answer was missing are written again.
void writeAgain(History& history);

// ---- what the page does ----

inline const Error ErrDisappeared =
    adapters::FieldError(adapters::FieldKind("gone"), "field disappeared from the page");
constexpr Duration ChoiceShows = 1s;  // how long a page may take to show a choice
// All lines of text on the page; and those that are new since then.
std::vector<std::string> linesOn(const Run& run);
std::vector<std::string> newLines(const Run& run, const std::vector<std::string>& before);
// Repeats a test until it is true, after a search was typed or a list was opened. As long as the page is loading, an
// empty list doesn't mean "nothing found".
bool comesOfSearch(const Run& run, const std::function<bool()>& test);
// The options of a list that has begun to show them, once no more are added.
std::vector<Option> wholeList(Filler& filler, const Control& control, const std::string& selector,
                              std::vector<Option> options);
// Leaves out fields that are covered by something else or lie outside of the page.
void leaveHidden(const Run& run, FillerState& state, std::vector<Found>& controls);

// ---- what a question asks, and who may answer it ----

// Asks the service for all answers that these controls will need, if it takes many questions in one request.
void prefetch(Filler& filler, FillerState& state, const std::vector<Control>& controls);
// Whether a field asks who he is or how to reach him.
bool isAboutContact(const FieldResult& field);
// Whether a question is asked for each job or school and only he can answer it for an earlier one: "Reason for
// leaving". Its record names the job or school.
bool hasAnswerOfItsOwn(const answers::Resolver& known, const Control& control);
// The answer to questions about the entries or the file that are being added, such as the kind of a document.
answers::Value ofWhatItGets(const Filler& filler, const FillerState& state, const Control& control);
// Whether a form has room for one more entry than he has. Its fields stay blank.
bool isSpare(const answers::Entry& about, const profile::Profile& profile);
// Whether a blank question should be answered though it isn't surely required: the form marks it, or it marks neither
// required nor optional questions.
bool isWanted(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field);
// Whether a tick box is one that most forms require: that everything is true, or that he has read the conditions.
bool vouches(const Control& control);
// The control with only these options chosen.
Control withPicks(Control control, const std::vector<int>& picks);
// Whether an answer is a web address without "https://": "example.com/ana".
bool isBareAddress(const FieldResult& field, std::string_view text);
// Whether the answer could be written differently after the site has refused it with this message.
bool hasOtherWriting(const FieldResult& field);

// ---- what only the user may decide ----

// Whether the review says that the answer to this question ends the form. Such an answer is clicked last.
bool endsForm(const Permit::Contents& permit, const Control& control);
// Whether an answer that was just entered belongs to Filler::ToldAhead.
bool isToldAhead(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field);
// The record of an answer that the page has chosen itself. It is sent like any other, so the user must have reviewed
// it.
FieldResult presetByPage(const Filler& filler, FieldResult field);

// ---- sites that nobody has described ----

// Whether the tab shows a page of another site than the one of the run's description. An employer's address can look
// like a known site's, though his form is different.
bool isStrangers(const Run& run);
// Whether an answer is only planned and not typed. That holds for dry runs on sites without a description, and for
// answers that identify the candidate or could harm him, because an unknown page could send them on in ways that the
// guard doesn't know. The record tells what a submit will type.
bool keepsToItself(const Filler& filler, const FieldResult& field, std::string_view value);
FieldResult planned(FieldResult field, std::string_view value, std::string_view source);
// Whether the page has tried since then to send something to its own site, and the guard has refused it.
bool triedToSend(const Run& run, size_t since);
// Whether an empty list may get its options only in a submit, because the site must first be told another answer.
bool optionsCome(const Filler& filler);

}  // namespace quillon::forms
