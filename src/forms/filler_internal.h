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

// Ends a step: its questions are remembered, because a later submit may go on with this form and take over what stands
// there.
void leaveStep(FillerState& state);
void takeOver(Filler& filler, FillerState& state);
// Whether an answer is a web address without "https://": "example.com/ana".
bool isBareAddress(const FieldResult& field, std::string_view text);
// All answers for this run's form: what is known of the candidate and, in a submit, what he has reviewed.
answers::FormAnswers answersFor(const Run& run);

bool sameText(std::string_view shown, std::string_view wanted);
// Whether two texts are the same in a different notation: "01/02/2027" and "2027-02-01".
bool sameContent(std::string_view shown, std::string_view wanted);
// Splits a text into what is typed at once: single characters, or words if the text is long.
std::vector<std::string> typingChunks(std::string_view text);
// Types a text with single key presses, for fields that take only one character at a time.
Result<void> pressKeys(const Run& run, std::string_view text);

// The page's error message for an answer that was just entered, or empty.
std::string objectionTo(const Filler& filler, const browser::Element& element);
// Types the first of these notations that the page accepts. On a site without a description, a field that is emptied or
// marked as wrong when it is left has refused the text.
Result<void> typeOneOf(Filler& filler, const browser::Element& element, const std::vector<std::string>& writings,
                       const Control& control, const Filler::Typing& how);

// The control with only these options chosen.
Control withPicks(Control control, const std::vector<int>& picks);

inline const Error ErrDisappeared =
    adapters::FieldError(adapters::FieldKind("gone"), "field disappeared from the page");

constexpr Duration SearchMost = 20s, ChoiceShows = 1s;

// All lines of text on the page; and those that are new since then.
std::vector<std::string> linesOn(const Run& run);
std::vector<std::string> newLines(const Run& run, const std::vector<std::string>& before);

// Presses Enter in a field, in a way that neither sends the form nor chooses the highlighted option of a list.
bool pressEnterIn(const Run& run, const std::string& id);

// Whether the page is still loading something.
bool isFetching(const Run& run);
// Repeats a test until it is true, after a search was typed or a list was opened. As long as the page is loading, an
// empty list doesn't mean "nothing found".
bool comesOfSearch(const Run& run, const std::function<bool()>& test);

// The options of a list that has begun to show them, once no more are added.
std::vector<Option> wholeList(Filler& filler, const Control& control, const std::string& selector,
                              std::vector<Option> options);

bool isPlace(std::string_view intent);
bool hasPostcode(std::string_view place);
// The position of the option that means this place, or -1. If the options contain postal codes, it must be his.
int choosePlace(const Filler& filler, std::string_view place, const std::vector<std::string>& options);
// Whether the place is his town written with a postal code that his profile doesn't contain.
bool tellsPostcode(const Filler& filler, std::string_view place);
// The position of his own address in a list for "14 High Street": the only one in his town, or -1.
int homeAmong(const Filler& filler, std::string_view street, const std::vector<std::string>& addresses);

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

// Whether a question is asked for each job or school and only he can answer it for an earlier one: "Reason for
// leaving". Its record names the job or school.
bool hasAnswerOfItsOwn(const answers::Resolver& known, const Control& control);

// Whether a field asks who he is or how to reach him.
bool isAboutContact(const FieldResult& field);

// Whether an answer that was just entered belongs to Filler::ToldAhead.
bool isToldAhead(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field);

// Whether a blank question should be answered though it isn't surely required: the form marks it, or it marks neither
// required nor optional questions.
bool isWanted(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field);

// Whether the review says that the answer to this question ends the form. Such an answer is clicked last.
bool endsForm(const Permit::Contents& permit, const Control& control);

// The record of an answer that the page has chosen itself. It is sent like any other, so the user must have reviewed
// it.
FieldResult presetByPage(const Filler& filler, FieldResult field);

// Asks the browser for what pages hide from scripts, such as closed shadow roots, and makes it available to them.
void hearOwnElements(const Run& run, const std::string& root);
// Adds to what stands beside a consent what it links to.
void readTerms(const Filler& filler, FillerState& state, std::vector<Control>& controls);
// Asks the browser for the names of controls without visible text, as screen readers read them out.
void nameSilent(const Filler& filler, std::vector<Control>& controls);

// Leaves out fields that are covered by something else or lie outside of the page.
void leaveHidden(const Run& run, FillerState& state, std::vector<Found>& controls);

// Asks the service for all answers that these controls will need, if it takes many questions in one request.
void prefetch(Filler& filler, FillerState& state, const std::vector<Control>& controls);

// ---- amounts and numbers ----

// The number in a text, for fields that take only digits: "R$ 12.000" and "$12,000" are 12000, "5 years" is 5. Empty
// when there is none or more than one.
std::string plainNumber(std::string_view text);
// Notations of a whole amount, in the order in which they are tried: some fields take its last digits for cents.
std::vector<std::string> amountWritings(const std::string& text);
// Whether a field shows this amount, in any notation.
bool showsAmount(std::string_view shown, std::string_view wanted);

// The position of this currency in a list, or -1.
int currencyOption(std::string_view currency, const std::vector<Option>& options);

// Whether a slider counts in thousands: it stands at 70 where the page shows 70,000.
bool countsThousands(const Filler& filler, const browser::Element& element);
// Moves the handle of a drawn slider to a number. If there are two numbers, its two handles are moved to them.
Result<void> moveSlider(const Filler& filler, const browser::Element& element, const std::vector<std::string>& numbers);
// Moves the handle to the position with this name, such as "often" between "never" and "always". Returns the name that
// the page shows.
Result<std::string> moveSliderTo(const Filler& filler, const browser::Element& element, std::string_view word);

// ---- dates ----

// Field types of the browser for dates that can't be typed as one text.
bool isCalendarType(std::string_view type);
// Sets the date of a field that can't be typed into: the browser's own date field, a calendar, or one field for each
// part.
FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value, const std::optional<Date>& date);
// Sets a time that has one field for hours and one for minutes. `time` is in minutes after midnight.
Result<void> fillClock(Filler& filler, const browser::Element& element, int time);
// Opens a field's calendar and chooses a day with its lists, arrows and days. Returns the date that the field holds
// then: the day, or its month if only that is wanted; empty when it shows a different one.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control, const Date& date,
                         bool isOpen = false);
// The same for a range: chooses two days.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control,
                         const std::pair<Date, Date>& days);
// Whether a text field opens a calendar when it gets the focus.
bool opensCalendar(const Filler& filler, const browser::Element& element, const Control& control);
// Whether a calendar opens over the field as soon as it gets the focus.
bool opensOver(const Filler& filler, const browser::Element& element, const Control& control);
// Separates both ends of a range in a record.
constexpr std::string_view Span = " – ";
// daysIn: the two days that a text names. The second function enters them into a field for a range, and returns what
// that holds then; empty when it doesn't take them.
std::optional<std::pair<Date, Date>> daysIn(const Filler& filler, std::string_view text);
std::string fillSpan(Filler& filler, const browser::Element& element, const Control& control,
                     const std::pair<Date, Date>& days);
// Whether a calendar is visible beside a control.
bool showsCalendar(const Filler& filler, const Control& control);
// Whether no calendar is visible. It waits for one of the field before, which may still be closing.
bool showsNoCalendar(const Filler& filler, const Control& control);
// Clicks beside an open calendar. Some stay open over other questions until then, and only then keep or drop the typed
// date. Returns whether there was one.
bool leaveCalendar(const Filler& filler, const browser::Element& element, const Control& control);
// Notations of a day or a month for a field that doesn't name its own: the one of the job's country, if known, then the
// one that everybody understands, then the one of the candidate's country. Where "01/02" could be read in two ways, the
// unambiguous one comes first.
std::vector<std::string> writingsOf(const Filler& filler, const browser::Element& element, std::string_view question,
                                    const Date& date);
// Finds out in which order a calendar reads day and month, by typing a day that can't be a month. Empty when it takes
// no typed date.
std::string shapeTaken(Filler& filler, const browser::Element& element, const Control& control,
                       const FieldResult& field, Date date);

// ---- one control of each kind ----

// Marks a text field as one that has turned out to be a list.
void knowAsList(const Run& run, const browser::Element& field);
// Whether the control says that entries are added with the key Enter.
bool asksForKey(const Control& control);
// Splits an answer into its entries: "Lathe, glue press".
std::vector<std::string> entriesOf(const FieldResult& field, std::string_view value);
// Whether a text field collects entries: each is added with Enter and then shown beside it.
bool takesEntries(Filler& filler, const Control& control, const FieldResult& field);
FieldResult fillEntries(Filler& filler, const Control& control, FieldResult field);
// Whether the answer could be written differently after the site has refused it with this message.
bool hasOtherWriting(const FieldResult& field);
FieldResult fillText(Filler& filler, const FillerState& state, const Control& control, FieldResult field);
FieldResult fillCombo(Filler& filler, FillerState& state, const Control& control, FieldResult field);
bool vouches(const Control& control);
// Chooses the first option of a drawn list that fits.
Result<void> chooseInList(Filler& filler, const std::string& id, const std::function<bool(std::string_view)>& fits);
FieldResult fillFile(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept);
// Called before the step is left: waits for uploads that the page has begun, and records whether they have succeeded.
void awaitFiles(Filler& filler, FillerState& state);

// Whether a form has room for one more entry than he has. Its fields stay blank.
bool isSpare(const answers::Entry& about, const profile::Profile& profile);
// Finds out to which of his jobs and schools each control belongs.
void tellEntries(const Filler& filler, FillerState& state, std::vector<Control>& controls);
// The answer to "Do you want to add another job?", which depends on the entries that the form already has. Nothing for
// other questions.
answers::Value anotherEntry(const Filler& filler, const FillerState& state, const Control& control);
// The answer to questions about the entries or the file that are being added, such as the kind of a document.
answers::Value ofWhatItGets(const Filler& filler, const FillerState& state, const Control& control);
// When a step is left, its entries count as saved.
void keepEntries(Filler& filler, FillerState& state);
// Saves the entry that was written, or begins the next one. False when there is nothing to do.
bool nextEntry(Filler& filler, FillerState& state, const std::vector<Control>& controls);
// Entries that were cancelled because an answer was missing are written again.
void writeAgain(History& history);

// If the page has several fields for the résumé, keeps only one of them.
void onePlaceForResume(const FillerState& state, std::vector<Control>& controls);
// The control that must be for the résumé although its words don't say so. Empty when there is none or it isn't
// certain.
std::string resumePlace(const Filler& filler, const FillerState& state, const std::vector<Control>& controls);

// asksKindOfPaper: whether a list asks what kind of document a file is: "Letter; Résumé". The second function gives the
// answer for the file that the form has got.
bool asksKindOfPaper(const Control& control);
answers::Value kindOfPaper(const Filler& filler, const FillerState& state, const Control& control);

// A file field that got its file in this step. The page may have drawn a new one since.
struct GivenPlace {
  std::string ID;  // the id of its control
  bool Holds = false;
  size_t Record = 0;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("holds", self.Holds);
  }
};
std::vector<GivenPlace> givenPlaces(const Filler& filler, const FillerState& state, const Control& control);
// The text around a file field.
std::string besideFile(const Filler& filler, std::string_view id);
// Whether the site has given the form back without this file. The page may still show the file's name, but a field that
// was drawn anew is empty.
bool cameBackWithout(const Filler& filler, const FillerState& state, std::string_view file);
// The error for a file that the page has removed from its field, with the page's message if there is one.
Error fileNotKept(const Filler& filler, std::string_view id);

// Whether the text of a list shows the country with this dialling code: "+351", "PT +351", or "PT" with the code "351".
bool showsDialCode(std::string_view shown, std::string_view code);
// Whether a drawn list shows this option. `shown` is its text now, `left` the text that it had when the option was
// chosen (both normalised).
bool showsChoice(const std::string& shown, std::string_view choice, const std::string& left);
// Whether exactly these options are chosen. `labels` are those of a record, one after the other.
bool showsOptions(const Control& control, std::string_view labels);

// ---- phone numbers ----

// The position of the dialling code of this number in a list that stands beside it, or -1.
int dialOption(std::string_view number, const std::string& home, const std::vector<Option>& options,
               bool ofPhone = false);
// The dialling code in a text: "+33". In phone numbers "France" and "FR" count as well.
std::string dialCodeIn(std::string_view text, bool ofPhone);

// Whether a list is for the dialling code, as far as that can be told before it is opened.
bool isDialList(const Control& control);

// Sets the country in front of a phone field, if there is such a list. Returns what is left to type: the number without
// its dialling code, or all of it.
std::string pickPhoneCountry(const Filler& filler, const browser::Element& element, const std::string& number);

// Notations of the number, the most likely one first. `refused` is the site's message about another notation, or empty.
std::vector<std::string> phoneWritings(const Filler& filler, const FillerState& state, const Control& control,
                                       const std::string& number, const std::optional<std::string>& refused);
// The same for a message that names the notation: "Enter as 555-555-5555", "10 digits", "without the country code".
// Empty when it doesn't.
std::vector<std::string> phoneAsAsked(const Filler& filler, const std::string& number, std::string_view text);

struct PhoneParts {
  std::string country, national;  // country is empty when none fits or the number names none
  bool operator==(const PhoneParts&) const = default;
};
using DialCodes = std::map<std::string, std::string>;  // by country, in lower case
PhoneParts splitPhone(std::string_view number, const DialCodes& dial, const std::vector<std::string>& preferred);

}  // namespace quillon::forms
