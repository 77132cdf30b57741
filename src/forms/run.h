#pragma once
// One application that is being filled in. All code that works on its page gets this Run, which contains the tab and
// its guard, the applicant, and what the caller offers.
//
// A dry run has no Permit. Without one nothing can be sent, because the function that clicks the final button requires
// it.
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/identity.h"
#include "answers/form.h"
#include "base/context.h"
#include "browser/activity.h"
#include "browser/tab.h"
#include "guard/guard.h"
#include "store/application_records.h"
#include "tasks/forms.h"

namespace quillon::forms {

using answers::Control;
using answers::Option;
using store::FieldResult;

class FormMaps;  // the service's answers about unknown forms, see form_maps.h
class Filler;
struct FillerState;

// The pauses that a person makes while typing. All zero: no pauses.
struct Pace {
  Duration KeyMin = 20ms, KeyMax = 80ms;        // between keys
  Duration FieldMin = 150ms, FieldMax = 600ms;  // between fields
};

// ---- questions to the service -------------------------------------------------------------------------------------

struct Question {
  std::string Label, FieldType;
  std::vector<std::string> Options;  // empty for questions with a free text
  bool Required = false;
  int64_t MaxLength = 0;  // 0 means no limit
  bool operator==(const Question&) const = default;
};
struct Answer {
  std::string Text;
  bool NeedsReview = false;
  bool Answered = false;  // false when the service had no answer
};
class Answerer {
 public:
  virtual ~Answerer() = default;
  virtual Result<forms::Answer> Answer(const Context& context, const Question& question) = 0;
  // Whether many questions can be asked in one request.
  virtual bool Batches() const { return false; }
  // Returns one answer for each question, in the same order.
  virtual Result<std::vector<forms::Answer>> AnswerAll(const Context& context, const std::vector<Question>& questions) {
    return fail("the questions can't be asked at once");
  }
};

// ---- what a site account needs ------------------------------------------------------------------------------------

// Keeps the passwords of the candidate's accounts on employers' sites.
class Secrets {
 public:
  virtual ~Secrets() = default;
  virtual Result<void> Delete(std::string_view key) = 0;
  virtual Result<std::optional<std::string>> Get(std::string_view key) = 0;
  virtual Result<void> Set(std::string_view key, std::string_view value) = 0;
};

// ---- reports ------------------------------------------------------------------------------------------------------

// A site no longer looks as its description says. Contains nothing that the candidate has entered.
struct Breakage {
  std::string Host, Adapter;
  int Step = 0;
  std::string What;       // what is missing
  std::string Tried;      // how it was looked for
  std::string Fallback;   // what was used instead, or "none"
  std::string Outline;    // the fields and buttons of the form
  std::string Structure;  // the page's elements, ids and roles, without its texts
  std::string Message() const;
  std::string Context() const;  // the name under which reports of this kind are collected
};

// The service's opinion on the page after the final click.
struct Verdict {
  std::string Text;  // "confirmed", "needs_more_input", "unclear" or "error"; empty when it wasn't asked
  double Confidence = 0;
};

// What the caller offers to a run: whom it may ask, and who is told about its progress. Any of these may be missing.
struct Offers {
  std::function<void(std::string_view phase, std::string_view detail)> Progress;
  std::function<void(const Breakage&)> Broken;
  std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> MapForm;
  std::shared_ptr<forms::Answerer> Answerer;
  std::shared_ptr<forms::Secrets> Secrets;
};

// ---- the right to send --------------------------------------------------------------------------------------------

// The right to send one application once. It contains what the user has reviewed. Only the runtime can make one, from a
// stored dry run.
class Permit : public guard::SendRight {
 public:
  struct Contents {  // a struct of its own, so that nothing in a finished permit can be changed
    std::vector<store::FieldResult> Reviewed;  // the records of the dry run
    adapters::Identity ReviewedAdapter;        // empty when none was recorded
    // Called just before the click with the adapter that will click. An error prevents the click.
    std::function<Result<void>(const adapters::Identity&)> Gate;
    // Called when the click has sent nothing, before the gate is asked again. An error means that there is no second
    // click.
    std::function<Result<void>()> SentNothing;
    // Asks the service about the page after the click; may be missing.
    std::function<Result<Verdict>(const Context&, std::string_view page, std::string_view before, bool addressChanged)>
        Confirm;
    // Whether the review contains a note with this text, such as that of the button that sends.
    bool Notes(std::string_view words) const;
  };
  const Contents& operator*() const { return contents_; }
  const Contents* operator->() const { return &contents_; }

 private:
  friend struct PermitOffice;  // the only ones who can make a permit: the runtime, and tests
  explicit Permit(Contents contents) : contents_(std::move(contents)) {}
  Contents contents_;
};

// ---- the run ------------------------------------------------------------------------------------------------------

struct Outcome;

struct Run {
  quillon::Context Life;  // ends with the run; its deadline can be moved
  browser::Tab Tab;
  std::shared_ptr<guard::Guard> Guard;
  std::shared_ptr<browser::Activity> Activity;  // without it, every wait takes its full time
  const forms::Permit* Permit = nullptr;        // null in a dry run
  answers::Applicant Applicant;
  forms::Offers Offers;
  forms::Pace Pace;
  const quillon::Clock* Clock = &quillon::Clock::system();  // for every wait
  std::shared_ptr<FormMaps> Maps;
  std::string AdapterName;  // "greenhouse", …, "generic"
  adapters::Identity Adapter;
  int Step = 1;  // the step of the form, set while it is being walked through
  // small forms beside the steps that don't belong to the application, by `signOfForm`
  std::vector<std::string> Beside;
  // a form, or a button that leads to it, was there: if a page is missing now, the posting itself still exists
  bool PostingSeen = false;
  bool Watched = true;        // the user has started it himself: the tab comes to the front when it needs him
  bool AccountSetup = false;  // only an account on the site is to be created
  // the page has sent its whole form with a file by itself, and the site may keep that as an application
  bool SentItself = false;
  std::function<bool(std::string_view address)> MayTouch;  // tells which pages may be filled in; without it, all
  // Called at each step and before the click: whose form stands at this address. An error when it isn't the posting's;
  // a note for the review when it may belong to another company. May be missing.
  std::function<Result<std::optional<store::FieldResult>>(std::string_view address)> WhoseForm;
  std::set<std::string> Reported;  // what was already reported as missing in this run
  // Set when a submit ends because something waits for the candidate. The next submit calls it to go on with the form
  // in the tab. It returns nothing when the form must be begun again.
  std::function<std::optional<Outcome>()> GoOn;

  bool Submits() const { return Permit != nullptr; }
  void Progress(std::string_view phase, std::string_view detail) const {
    if (Offers.Progress) Offers.Progress(phase, detail);
  }
  Result<void> Sleep(Duration duration) const { return Clock->sleep(Life, duration); }
  // Waits between two looks at the page: until it has changed, or for a moment.
  Result<void> AwaitChange() const { return Activity ? Activity->AwaitChange(Life, *Clock, 100ms) : Sleep(50ms); }
};

// The result of a run. It always tells what was filled in, also when `Err` is set.
struct Outcome {
  // Written by the adapter. A URL is only set if it isn't the one that was opened.
  std::string URL;                                   // empty: the one that was opened
  std::vector<store::FieldResult> Fields, Unfilled;  // Unfilled: the required fields that are blank
  bool Clicked = false;                              // the final button was clicked
  bool Submitted = false;                            // and the site has confirmed the application
  std::string Confirmation;                          // the site's words
  std::string AdapterVariant;                        // set when the adapter has chosen it while filling in the form
  std::string Screenshot;                            // a PNG; if it is empty, the page at the end of the run counts
  std::optional<Error> Err;

  // Written by the engine.
  adapters::Identity Adapter;  // the adapter that was used, with its variant
  std::string AdapterOrigin;   // see apply::AdapterInfo
  bool AdapterAutoSubmit = false;
  std::vector<std::string> Blocked;            // the requests that the guard has refused
  std::vector<store::SideEffect> SideEffects;  // what was sent in addition to reads: uploads, saved drafts
  quillon::Duration Duration{};

  bool NeedsReview() const {
    return !Unfilled.empty() || std::ranges::any_of(Fields, [](const auto& field) { return field.NeedsReview; });
  }
};

}  // namespace quillon::forms
