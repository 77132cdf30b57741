#pragma once
// What a filler remembers of its form.
#include <map>
#include <set>

#include "browser/page_script.h"
#include "forms/filler.h"
#include "forms/scripts_internal.h"

namespace quillon::forms {

// The page script that finds a form's controls.
const std::string& DiscoverScript();

// An answer that was put into a field. When the page loses it, the same one is used again.
struct Tried {
  answers::Value Value;
  bool Unsure = false;
  bool BySite = false;  // what the site draws itself may show its value anywhere
  std::string Shown;    // by a text field, when it was left
};

struct FillerState {
  explicit FillerState(const forms::Run& run);
  FieldResult describe(const Filler& filler, const Control& control) const;

  answers::FormAnswers Answers;
  std::shared_ptr<forms::Answerer> Answerer;  // null: nobody is asked
  struct Answered {
    forms::Question Question;
    forms::Answer Answer;
  };
  std::map<std::string, Answered> Prefetched;  // by control

  // Of the whole form.
  int Asked = 0;                                       // questions to the service
  bool DialApart = false;                              // the country's code of the phone number has a field of its own
  std::map<std::string, size_t, std::less<>> FieldOf;  // elements to places in Fields
  std::map<size_t, std::string> MadeFor;               // places in Fields to controls
  std::map<size_t, Tried> Tries;                       // places in Fields to answers

  std::string Currency;                        // of the salary, when it has a list of its own
  std::set<std::string, std::less<>> InSight;  // fields that nothing lies over

  // Of one step.
  std::set<std::string> Done;                 // controls
  std::set<std::string> Lost;                 // those whose value the page had lost once already
  size_t StepStart = 0;                       // in Fields
  bool LastNameApart = false;                 // a field of its own asks for it
  std::set<std::string, std::less<>> Others;  // questions about somebody else, as their labels stand in records

  // Of the control at hand.
  bool Again = false;  // it had this answer before
  Tried Now;
};

bool sameText(std::string_view shown, std::string_view wanted);
// Whether a page only writes it its own way: "01/02/2027" for "2027-02-01".
bool sameContent(std::string_view shown, std::string_view wanted);
// What is typed at one go: single characters, or whole words in long texts.
std::vector<std::string> typingChunks(std::string_view text);

constexpr std::string_view Disappeared = "field disappeared from the page";

constexpr Duration SuggestionsShow = 4s, ChoiceShows = 1s;

bool isPlace(std::string_view intent);
std::string notStuck(std::string_view shown);  // and that the page shows something else

// On a site that nobody has described, a dry run types nothing that identifies the candidate or could be held against
// him: what stands in a page can leave it in ways that nobody has thought of. The record says what a submit types.
bool keepsToItself(const Filler& filler, const FieldResult& field, std::string_view value);
FieldResult planned(FieldResult field, std::string_view value, std::string_view source);

// Leaves out the fields that lie under something else or outside of the page.
void leaveHidden(const Run& run, FillerState& state, std::vector<Control>& controls);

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

// ---- one control of each kind ----

FieldResult fillText(Filler& filler, FillerState& state, const Control& control, FieldResult field);
FieldResult fillCombo(Filler& filler, const Control& control, FieldResult field);
FieldResult fillFile(Filler& filler, FillerState& state, const Control& control, FieldResult field);

// ---- phone numbers ----

// For a list of dialling codes that stands beside the number: its option for this number, or -1.
int dialOption(std::string_view number, const std::string& home, const std::vector<Option>& options);

// Sets the country in front of a phone field, if it has one, and answers what is left to type: the national part, or
// the whole number when there is nothing to set.
std::string pickPhoneCountry(const Filler& filler, const browser::Element& element, const std::string& number);

struct PhoneParts {
  std::string country, national;  // no country: none fits, or the number names none
  bool operator==(const PhoneParts&) const = default;
};
using DialCodes = std::map<std::string, std::string>;  // of countries in small letters
PhoneParts splitPhone(std::string_view number, const DialCodes& dial, const std::vector<std::string>& preferred);
std::string nationalPart(std::string_view number, size_t digits);  // what follows so many digits

}  // namespace quillon::forms
