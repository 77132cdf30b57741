#pragma once
// One application being filled in: a Run is handed to everything that works on its page. It holds the tab and its
// guard, who applies, and what the caller offers to the run.
//
// A dry run has no Permit, and without one nothing can be sent: the function that clicks the final button asks for it.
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

class FormMaps;  // form_maps.h: what the service once said of unknown forms

// The pauses of a person at the keyboard. All zero: none.
struct Pace {
  Duration KeyMin = 20ms, KeyMax = 80ms;        // between keys
  Duration FieldMin = 150ms, FieldMax = 600ms;  // between fields
};

// ---- questions to the service -------------------------------------------------------------------------------------

struct Question {
  std::string Label, FieldType;
  std::vector<std::string> Options;  // empty for free text
  bool Required = false;
  int64_t MaxLength = 0;  // 0: no limit
  bool operator==(const Question&) const = default;
};
struct Answer {
  std::string Text;
  bool NeedsReview = false;
  bool Answered = false;  // false: the service had no answer
};
class Answerer {
 public:
  virtual ~Answerer() = default;
  virtual Result<forms::Answer> Answer(const Context& context, const Question& question) = 0;
  // Whether many questions cost one request.
  virtual bool Batches() const { return false; }
  // One answer for each question, in their order.
  virtual Result<std::vector<forms::Answer>> AnswerAll(const Context& context, const std::vector<Question>& questions) {
    return fail("the questions can't be asked at once");
  }
};

// ---- what a site account needs ------------------------------------------------------------------------------------

// The passwords of the candidate's accounts on employers' sites.
class Secrets {
 public:
  virtual ~Secrets() = default;
  virtual Result<void> Delete(std::string_view key) = 0;
  virtual Result<std::optional<std::string>> Get(std::string_view key) = 0;
  virtual Result<void> Set(std::string_view key, std::string_view value) = 0;
};

// ---- reports ------------------------------------------------------------------------------------------------------

// A site no longer looks as its description says. Holds no values that the candidate entered.
struct Breakage {
  std::string Host, Adapter;
  int Step = 0;
  std::string What;       // what was missing
  std::string Tried;      // what was looked for
  std::string Fallback;   // what was used instead, or "none"
  std::string Outline;    // the form's controls and buttons
  std::string Structure;  // how the page is built: elements, ids and roles, without a text of it
  std::string Message() const;
  std::string Context() const;  // under which it is filed
};

// What the service reads in the page after the click.
struct Verdict {
  std::string Text;  // "confirmed", "needs_more_input", "unclear", "error"; empty: nobody was asked
  double Confidence = 0;
};

// Whom a run tells and asks. Apart from the applicant, because all of it may be missing: then it is done without.
struct Offers {
  std::function<void(std::string_view phase, std::string_view detail)> Progress;
  std::function<void(const Breakage&)> Broken;
  std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> MapForm;
  std::shared_ptr<forms::Answerer> Answerer;
  std::shared_ptr<forms::Secrets> Secrets;
};

// ---- the right to send --------------------------------------------------------------------------------------------

// The right to send one application, once: what the user reviewed, and who is asked before the click. Only the runtime
// makes one, from the stored dry run.
class Permit : public guard::SendRight {
 public:
  struct Contents {                            // apart from the permit, in which nothing can be changed any more
    std::vector<store::FieldResult> Reviewed;  // the fields of the dry run
    adapters::Identity ReviewedAdapter;        // all empty: none was recorded
    // Asked just before the click, with the adapter that is to click. An error stops it.
    std::function<Result<void>(const adapters::Identity&)> Gate;
    // Told when the click has sent no application, before the gate is asked for another one. An error: there is none.
    std::function<Result<void>()> SentNothing;
    // A second opinion on the page after the click; may be absent.
    std::function<Result<Verdict>(const Context&, std::string_view page, std::string_view before, bool addressChanged)>
        Confirm;
    // Whether the review has a note of these words, such as those of the button that sends it.
    bool Notes(std::string_view words) const;
  };
  const Contents& operator*() const { return contents_; }
  const Contents* operator->() const { return &contents_; }

 private:
  friend struct PermitOffice;  // defined by the runtime, and by tests
  explicit Permit(Contents contents) : contents_(std::move(contents)) {}
  Contents contents_;
};

// ---- the run ------------------------------------------------------------------------------------------------------

struct Outcome;

struct Run {
  quillon::Context Life;  // of the run; its deadline can be moved
  browser::Tab Tab;
  std::shared_ptr<guard::Guard> Guard;
  std::shared_ptr<browser::Activity> Activity;  // of the tab; absent: every wait takes its whole time
  const forms::Permit* Permit = nullptr;        // null: a dry run
  answers::Applicant Applicant;
  forms::Offers Offers;
  forms::Pace Pace;
  const quillon::Clock* Clock = &quillon::Clock::system();  // of every wait
  std::shared_ptr<FormMaps> Maps;
  std::string AdapterName;  // "greenhouse", …, "generic"
  adapters::Identity Adapter;
  int Step = 1;                     // of the form, set by whoever walks it
  std::vector<std::string> Beside;  // small forms that stood beside its steps, and are none, by `signOfForm`
  bool PostingSeen = false;   // its form or a way to that was there: a page that is missing now is only on the way
  bool Watched = true;        // the user asked for it: its tab comes forward when it needs him
  bool AccountSetup = false;  // only the site's account is wanted
  bool SentItself = false;    // the page has sent its whole form with a file: the site may keep that as an application
  std::function<bool(std::string_view address)> MayTouch;  // the pages that may be filled in; absent: all
  // Asked at each step and before the click: whose form stands at an address. An error when it isn't the posting's, and
  // a note for the review when it may be another company's. Absent: nobody asks.
  std::function<Result<std::optional<store::FieldResult>>(std::string_view address)> WhoseForm;
  std::set<std::string> Reported;  // breakages that were reported already
  // Left by a submit that ended because something waits for the candidate. Once this run is that of the next submit, it
  // goes on with the form as it stands in the tab; nothing when it has to begin anew. Absent: it always has.
  std::function<std::optional<Outcome>()> GoOn;

  bool Submits() const { return Permit != nullptr; }
  void Progress(std::string_view phase, std::string_view detail) const {
    if (Offers.Progress) Offers.Progress(phase, detail);
  }
  Result<void> Sleep(Duration duration) const { return Clock->sleep(Life, duration); }
  // Between two looks at the page: until it has changed, or for a moment.
  Result<void> AwaitChange() const { return Activity ? Activity->AwaitChange(Life, *Clock, 100ms) : Sleep(50ms); }
};

// What came of it. `Err` stands beside the rest, because a run that failed has filled fields all the same.
struct Outcome {
  // Written by the adapter.
  std::string URL;                                   // empty: the one that was opened
  std::vector<store::FieldResult> Fields, Unfilled;  // Unfilled: required fields left blank
  bool Clicked = false;                              // the final button was clicked
  bool Submitted = false;                            // and the site confirmed that it received the application
  std::string Confirmation;                          // its words
  std::string AdapterVariant;                        // when the adapter chose it while filling
  std::string Screenshot;                            // PNG; empty: the page as it is in the end
  std::optional<Error> Err;

  // Written by the engine.
  adapters::Identity Adapter;  // that did the work, its variant included
  std::string AdapterOrigin;   // of its site description
  bool AdapterAutoSubmit = false;
  std::vector<std::string> Blocked;            // what the page tried to send, see guard::Guard
  std::vector<store::SideEffect> SideEffects;  // what was let through beside reads: upload, draft_save
  quillon::Duration Duration{};

  bool NeedsReview() const {
    return !Unfilled.empty() || std::ranges::any_of(Fields, [](const auto& field) { return field.NeedsReview; });
  }
};

}  // namespace quillon::forms
