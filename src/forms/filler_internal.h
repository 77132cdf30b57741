#pragma once
// What a filler remembers of its form.
#include <map>
#include <set>

#include "forms/filler.h"
#include "forms/form_scripts_internal.h"
#include "forms/whom_internal.h"

namespace quillon::forms {

// What is remembered of a field that was filled in, to tell later whether the page still holds it.
struct Kept {
  std::string Control;  // the element that it was made for
  std::string Asked;    // what that asked
  std::string Shown;    // what that showed when it was left; of a place for files what stood there before
  bool BySite = false;  // what the site draws itself may show its value anywhere
};

// Which record of the filler belongs to which element of the page.
class Records {
 public:
  void BeginStep(size_t fields);
  size_t StepStart() const { return start_; }
  // From now on the elements of this control, its choices too, belong to the record at this place.
  void Assign(const Control& control, size_t place, Kept kept);
  void Keep(size_t place, Kept kept) { kept_[place] = std::move(kept); }  // of a control that is gone
  void Release(const Control& control);                                   // they belong to none any more
  void Part(size_t place) { kept_.erase(place); }  // it stays as it is, whatever becomes of its control
  std::optional<size_t> PlaceOf(std::string_view element) const;
  std::optional<size_t> InStep(std::string_view element) const;  // the same, if it was made in this step
  const Kept& At(size_t place) const;
  std::vector<std::string> Elements() const;  // all that belong to one

 private:
  std::map<std::string, size_t, std::less<>> places_;
  std::map<size_t, Kept> kept_;
  size_t start_ = 0;
};

// What the form's fields tell about one another. Made anew with each look at the form.
struct Neighbours {
  std::string Currency;    // of the salary, when it has a list of its own
  bool DialApart = false;  // the country's code of the phone number has a field of its own
  // Of a phone number that has several fields: which of its digits each one takes, from where and how many.
  std::map<std::string, std::pair<size_t, size_t>, std::less<>> PhoneParts;
  // The same of any other answer, such as a postal code, with the characters that all of its fields take.
  struct Part {
    size_t From = 0, Size = 0, All = 0;
  };
  std::map<std::string, Part, std::less<>> Parts;
  bool FirstNameApart = false, MiddleNameApart = false, LastNameApart = false;  // a field of its own asks for it
  std::set<std::string, std::less<>> Others;  // questions about somebody else, as their labels stand in records
  std::string ResumePlace;                    // the control for it, where no place for files is called so
};

// The questions of one form to the service.
struct Inquiries {
  std::shared_ptr<forms::Answerer> Answerer;  // null: nobody is asked
  int Asked = 0;
  struct Answered {
    forms::Question Question;
    forms::Answer Answer;
  };
  std::map<std::string, Answered> Answers;  // by control: the same question isn't asked twice
};

// How much a page had sent and tried to send before a file was chosen, how many requests it had begun, and its words.
struct SentBefore {
  size_t Sends = 0, Blocked = 0, BlockedFiles = 0, Begun = 0;
  std::vector<std::string> Lines;
};

// A file that the page took away. It may look at it for a while before it sends it.
struct Taken {
  std::string Control;
  browser::Element Input;
  std::string File;
  SentBefore Before;
  guard::Guard::Steps Allowed;
  std::chrono::steady_clock::time_point Since = std::chrono::steady_clock::now();
};

// A file that lies in the form, and goes to the site with it.
struct Carried {
  std::string Place;  // the control that got it
  size_t Sends = 0;   // how much the page had sent before
};

// What this form takes one by one: a row of answers/entry_kinds.cpp for each kind.
struct History {
  std::map<std::string, answers::Entry> Of;  // by control, also of those that are gone
  std::set<answers::Entry> Saved;            // what the page has of this run
  std::set<answers::Entry> GivenUp;          // what counts as saved until he has answered what only he knows of it
  std::set<answers::Entry> Kept;             // what it had already, from an earlier one or from his résumé
  std::set<answers::Entry> Listed;           // of those what can be changed or taken away there
  std::optional<answers::Entry> Written;     // the one that was begun or opened last
  std::set<std::string> Tried;               // buttons of entries: each is pressed once
  std::set<answers::EntryKind> Begun;        // kinds of which one was begun
  std::set<answers::EntryKind> Enough;       // of which the page gets no more
  std::set<answers::EntryKind> Takes;        // whose button takes what is written beside it
  std::optional<std::string> Form;           // where it is, while a dialog of its own asks for an entry
  bool HeldBack = false;                     // the site wants to be told of each, which only a submit does
  bool Stuck = false;                        // a dialog neither takes what stands in it nor closes
};

// What was filled in before a submit had to stop, for the next one.
struct Earlier {
  FieldResult Field;
  std::optional<forms::Control> Control;  // none: the page asks for it no more
  forms::Kept Kept;
};

struct FillerState {
  explicit FillerState(const forms::Run& run);
  FieldResult describe(const Filler& filler, const Control& control) const;

  answers::FormAnswers Answers;
  std::vector<Control> Seen;       // the questions of the step, as they were when nothing was left to do
  std::map<size_t, Control> Left;  // those of the steps before, by their records
  std::vector<Earlier> Stands;     // what this step has from an earlier submit
  std::set<std::string> Answered;  // see Filler::Reworded: the words at the last look
  Inquiries Service;
  forms::Records Records;
  forms::Neighbours Neighbours;
  forms::History History;
  std::vector<Taken> Files;                               // of this step
  std::map<std::string, forms::Carried> Carried;          // by the file's name
  std::map<std::string, std::vector<std::string>> Names;  // of controls, as requests may call them
  std::set<std::string, std::less<>> InSight;             // fields that nothing lies over
  std::map<std::string, size_t> Others;                   // by label: records of what only a person can answer
  std::map<std::string, std::string> Terms;               // by control: what it links to
  std::map<std::string, std::string> Refused;             // by question: what the site said against its answer, which
                                                          // is written in another way since
  std::set<size_t> Rewritten;                             // records whose answer is to be written so now
  bool MarksFree = false, MarksNeeded = false;            // the form says what may stay blank, or what must not
  bool MarksAnswers = false;                              // and not only of boxes to tick
  std::set<size_t> ToldAhead;                             // places of records, see Filler::ToldAhead
  int HeldBack = 0;                           // how often the page has left it to the browser to send its form
  bool WaitsForSite = false;                  // and it was a dry run, which doesn't let it
  size_t Reloads = 0;                         // how often a submit let it
  std::vector<std::string> Touched;           // the controls of this step that were worked on since
  std::pair<std::string, std::string> Typed;  // the control that was typed into last, and how the page showed that
};

// A form that several submits fill in: what a step was asked is remembered when it is left, and what stands in one
// already is taken over.
void leaveStep(FillerState& state);
void takeOver(Filler& filler, FillerState& state);
// Whether an answer is an address that doesn't say how it is reached: "example.com/ana".
bool isBareAddress(const FieldResult& field, std::string_view text);
// What is known of the candidate, and in a submit what he has reviewed.
answers::FormAnswers answersFor(const Run& run);

bool sameText(std::string_view shown, std::string_view wanted);
// Whether a page only writes it its own way: "01/02/2027" for "2027-02-01".
bool sameContent(std::string_view shown, std::string_view wanted);
// What is typed at one go: single characters, or whole words in long texts.
std::vector<std::string> typingChunks(std::string_view text);
// Where the focus is, as the keyboard types it: some fields of a page's own take only one character at a time.
Result<void> pressKeys(const Run& run, std::string_view text);

// What the page says against an answer that it has just got; empty when it has nothing against it.
std::string objectionTo(const Filler& filler, const browser::Element& element);
// Types a text in the first of these writings that fits and that the page takes. Where nobody has described the form,
// it may empty a field as soon as it is left, or mark it as wrong.
Result<void> typeOneOf(Filler& filler, const browser::Element& element, const std::vector<std::string>& writings,
                       const Control& control, const Filler::Typing& how);

// The control as it is once these of its options are chosen.
Control withPicks(Control control, const std::vector<int>& picks);

inline const Error ErrDisappeared =
    adapters::FieldError(adapters::FieldKind("gone"), "field disappeared from the page");

constexpr Duration SearchMost = 20s, ChoiceShows = 1s;

// All that the page says, line by line; and what it says since then.
std::vector<std::string> linesOn(const Run& run);
std::vector<std::string> newLines(const Run& run, const std::vector<std::string>& before);

// The key hands in no form, and chooses nothing that a list has marked by itself.
bool pressEnterIn(const Run& run, const std::string& id);

// Whether the page still fetches something.
bool isFetching(const Run& run);
// Looks until it is true, after a search was typed or for a list that shows no options yet: a slow answer is none of
// "no such place".
bool comesOfSearch(const Run& run, const std::function<bool()>& test);

// The options of a list that has begun to show them, once no more come.
std::vector<Option> wholeList(Filler& filler, const Control& control, const std::string& selector,
                              std::vector<Option> options);

bool isPlace(std::string_view intent);
bool hasPostcode(std::string_view place);
// The option that means this place, or -1. Where it tells a postal code, that is his.
int choosePlace(const Filler& filler, std::string_view place, const std::vector<std::string>& options);
// Whether an option for his town tells his postal code, which his profile doesn't name with it.
bool tellsPostcode(const Filler& filler, std::string_view place);
// "14 High Street" in a list of addresses: the only one in his town, or -1.
int homeAmong(const Filler& filler, std::string_view street, const std::vector<std::string>& addresses);

// Whether the tab has come to a page of another site than the one that the run's description tells of: an employer's
// address may carry the mark of a site whose form he doesn't show.
bool isStrangers(const Run& run);

// On a site that nobody has described, a dry run types nothing that identifies the candidate or could be held against
// him: what stands in a page can leave it in ways that nobody has thought of. The record says what a submit types.
bool keepsToItself(const Filler& filler, const FieldResult& field, std::string_view value);
FieldResult planned(FieldResult field, std::string_view value, std::string_view source);
// Whether the page tried to send something to its own site since then, and wasn't let.
bool triedToSend(const Run& run, size_t since);
// Whether a blank list may get its options only in a submit, when its site hears what they depend on.
bool optionsCome(const Filler& filler);

// Whether a question is asked for each of his jobs or schools and only he knows what to say of an earlier one: "Reason
// for leaving". Its record names the one.
bool hasAnswerOfItsOwn(const answers::Resolver& known, const Control& control);

// Whether a field asks who he is and where he is reached.
bool isAboutContact(const FieldResult& field);

// Whether an answer that was just filled in belongs to Filler::ToldAhead.
bool isToldAhead(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field);

// Whether a form goes without an answer only by accident: it marks the question, or it marks nothing, neither what it
// needs nor what may stay blank, and asks.
bool isWanted(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field);

// Whether the form goes by the answer to this question, as the review says: it is clicked last.
bool endsForm(const Permit::Contents& permit, const Control& control);

// What the page has chosen beforehand is sent like any answer, so a submit wants it reviewed as well.
FieldResult presetByPage(const Filler& filler, FieldResult field);

// Asks the browser for what the page tells no script, and hands it to them.
void hearOwnElements(const Run& run, const std::string& root);
// Adds to what stands beside a consent what it links to.
void readTerms(const Filler& filler, FillerState& state, std::vector<Control>& controls);
// Names the controls for which the page shows no words as the browser names them for screen readers.
void nameSilent(const Filler& filler, std::vector<Control>& controls);

// Leaves out the fields that lie under something else or outside of the page.
void leaveHidden(const Run& run, FillerState& state, std::vector<Found>& controls);

// Asks the service for all answers that these controls will want, if it takes many questions at once.
void prefetch(Filler& filler, FillerState& state, const std::vector<Control>& controls);

// ---- amounts and numbers ----

// The number in a text as a field that takes nothing else wants it: "R$ 12.000" and "$12,000" are 12000, "5 years"
// is 5. Empty when there is none, or several.
std::string plainNumber(std::string_view text);
// Ways to type a whole amount: fields with a mask of their own take its last digits for cents.
std::vector<std::string> amountWritings(const std::string& text);
// Whether a field shows this amount, however it writes it.
bool showsAmount(std::string_view shown, std::string_view wanted);

// For a list of currencies: the option of this one, or -1.
int currencyOption(std::string_view currency, const std::vector<Option>& options);

// Whether a slider stands at 70 where its page shows 70,000.
bool countsThousands(const Filler& filler, const browser::Element& element);
// Moves the handle of a slider that the page draws itself to a number; of one that asks for a span, its two to both
// ends.
Result<void> moveSlider(const Filler& filler, const browser::Element& element, const std::vector<std::string>& numbers);
// Moves it to the place with this name, "often" between "never" and "always": what the page calls it.
Result<std::string> moveSliderTo(const Filler& filler, const browser::Element& element, std::string_view word);

// ---- dates ----

// Dates that can't be typed as one text.
bool isCalendarType(std::string_view type);
// Sets the date of a field that takes no typing: the browser's own, a calendar, or one of several parts.
FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value, const std::optional<Date>& date);
// Sets a time of the day, in minutes after midnight, whose parts are fields of their own.
Result<void> fillClock(Filler& filler, const browser::Element& element, int time);
// Opens a field's calendar and leads it to a day by its own lists, arrows and days. What the field holds then: that
// day, or its month where it wants no day; empty when it shows another one.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control, const Date& date,
                         bool isOpen = false);
// The same to two days, one after the other.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control,
                         const std::pair<Date, Date>& days);
// Whether a text field opens a calendar for whoever comes to it.
bool opensCalendar(const Filler& filler, const browser::Element& element, const Control& control);
// Whether a calendar opens over a field as soon as somebody comes to it.
bool opensOver(const Filler& filler, const browser::Element& element, const Control& control);
// What stands between both ends in the record of a span.
constexpr std::string_view Span = " – ";
// Two days that a text names, and the same in a field that asks for both. What that holds then; empty when it doesn't
// take them.
std::optional<std::pair<Date, Date>> daysIn(const Filler& filler, std::string_view text);
std::string fillSpan(Filler& filler, const browser::Element& element, const Control& control,
                     const std::pair<Date, Date>& days);
// Whether a calendar shows beside a control.
bool showsCalendar(const Filler& filler, const Control& control);
// Whether none does, once the one of the field before has closed.
bool showsNoCalendar(const Filler& filler, const Control& control);
// Some calendars stay open over other questions until one clicks beside them, and only then keep what was typed, or
// drop it. Whether there was one.
bool leaveCalendar(const Filler& filler, const browser::Element& element, const Control& control);
// A day, or a month, as a field may want it that names no form of a date: as people write it where the job is, if that
// is known, as everybody reads it, and as it is written where the candidate lives. Where "01/02" may be read in two
// ways, the second comes first.
std::vector<std::string> writingsOf(const Filler& filler, const browser::Element& element, std::string_view question,
                                    const Date& date);
// Which form of a date a calendar reads that names none: a day that can't be a month tells. Empty when it takes no such
// text.
std::string shapeTaken(Filler& filler, const browser::Element& element, const Control& control,
                       const FieldResult& field, Date date);

// ---- one control of each kind ----

// Remembers that a text field has turned out to be a list.
void knowAsList(const Run& run, const browser::Element& field);
// Whether it says that each entry is taken by the key Enter.
bool asksForKey(const Control& control);
// The single things that an answer names: "Lathe, glue press".
std::vector<std::string> entriesOf(const FieldResult& field, std::string_view value);
// Whether a text field takes one entry after another, each with the key Enter, and shows them beside it.
bool takesEntries(Filler& filler, const Control& control, const FieldResult& field);
FieldResult fillEntries(Filler& filler, const Control& control, FieldResult field);
// Whether there is another way to write an answer to which the site has said this.
bool hasOtherWriting(const FieldResult& field);
FieldResult fillText(Filler& filler, const FillerState& state, const Control& control, FieldResult field);
FieldResult fillCombo(Filler& filler, FillerState& state, const Control& control, FieldResult field);
bool vouches(const Control& control);
// Chooses the first option that fits of a list that the page draws itself.
Result<void> chooseInList(Filler& filler, const std::string& id, const std::function<bool(std::string_view)>& fits);
FieldResult fillFile(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept);
// Before the step is left: waits for the files that its page has taken, and notes what became of them.
void awaitFiles(Filler& filler, FillerState& state);

// Whether a form offers one more than he has, which stays blank.
bool isSpare(const answers::Entry& about, const profile::Profile& profile);
// Tells which of his jobs and schools each part of the form is about.
void tellEntries(const Filler& filler, FillerState& state, std::vector<Control>& controls);
// What a page says to "Do you want to add another job?", by those that the form has; nothing to any other question.
answers::Value anotherEntry(const Filler& filler, const FillerState& state, const Control& control);
// The answer where a page asks about the entries or the file that it gets: that says nothing more of him.
answers::Value ofWhatItGets(const Filler& filler, const FillerState& state, const Control& control);
// What stood on a step that was left the form has.
void keepEntries(Filler& filler, FillerState& state);
// Saves the entry of work or education that was written, or begins the next one. False when there is none.
bool nextEntry(Filler& filler, FillerState& state, const std::vector<Control>& controls);
// Those that were given up for his answers are written again.
void writeAgain(History& history);

// Leaves one place for the résumé where a page has several.
void onePlaceForResume(const FillerState& state, std::vector<Control>& controls);
// The control that must be the résumé's place though its words don't say so; empty when there is none, or no doubt.
std::string resumePlace(const Filler& filler, const FillerState& state, const std::vector<Control>& controls);

// Whether a list asks of which kind a file is: "Letter; Résumé". And what it says of the one that its form has got.
bool asksKindOfPaper(const Control& control);
answers::Value kindOfPaper(const Filler& filler, const FillerState& state, const Control& control);

// Where the page got a file in this step, and whether a place for files stands there that it has drawn since.
struct GivenPlace {
  std::string ID;  // of the control that stood there
  bool Holds = false;
  size_t Record = 0;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("holds", self.Holds);
  }
};
std::vector<GivenPlace> givenPlaces(const Filler& filler, const FillerState& state, const Control& control);
// What the page says around a place for files.
std::string besideFile(const Filler& filler, std::string_view id);
// Whether a file has gone with a form that its site gave back: a place that is drawn anew holds none, though the page
// may name it there.
bool cameBackWithout(const Filler& filler, const FillerState& state, std::string_view file);
// A file that a page has taken out of its place, by what it says against it there.
Error fileNotKept(const Filler& filler, std::string_view id);

// Whether a list that says this shows the country with this code: "+351", "PT +351" or "PT" the one with "351".
bool showsDialCode(std::string_view shown, std::string_view code);
// Whether a drawn list shows this choice, as it stands now and as it stood when the choice was made (both normalised).
bool showsChoice(const std::string& shown, std::string_view choice, const std::string& left);
// Whether just these options are chosen; a record has their labels side by side.
bool showsOptions(const Control& control, std::string_view labels);

// ---- phone numbers ----

// For a list of dialling codes that stands beside the number: its option for this number, or -1.
int dialOption(std::string_view number, const std::string& home, const std::vector<Option>& options,
               bool ofPhone = false);
// The dialling code that a text tells: "+33", or of a phone number also "France" and "FR".
std::string dialCodeIn(std::string_view text, bool ofPhone);

// Whether a list wants the dialling code, as far as it tells before it is opened.
bool isDialList(const Control& control);

// Sets the country in front of a phone field, if it has one, and answers what is left to type: the national part, or
// the whole number when there is nothing to set.
std::string pickPhoneCountry(const Filler& filler, const browser::Element& element, const std::string& number);

// How it can be typed, the likeliest way first. `refused`: what the site said against another way, or nothing.
std::vector<std::string> phoneWritings(const Filler& filler, const FillerState& state, const Control& control,
                                       const std::string& number, const std::optional<std::string>& refused);
// The same as a text wants it: "Enter as 555-555-5555", "10 digits", "without the country code". Empty where it says
// nothing of it.
std::vector<std::string> phoneAsAsked(const Filler& filler, const std::string& number, std::string_view text);

struct PhoneParts {
  std::string country, national;  // no country: none fits, or the number names none
  bool operator==(const PhoneParts&) const = default;
};
using DialCodes = std::map<std::string, std::string>;  // of countries in small letters
PhoneParts splitPhone(std::string_view number, const DialCodes& dial, const std::vector<std::string>& preferred);

}  // namespace quillon::forms
