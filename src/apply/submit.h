#pragma once
// The one click that sends an application, and the proof that the site received it. Only what is new after the click
// proves anything; a click without proof is a failure, and nobody clicks a second time.
#include "apply/page.h"

namespace quillon::apply {

// How a form is sent, and what proves that it arrived.
struct SubmitSpec {
  std::vector<std::string> Buttons;     // selectors, tried in order
  std::string ButtonText;               // then a pattern for a button's text, in the page's syntax; letter case counts
  std::vector<std::string> Success;     // selectors of what has text only afterwards
  std::vector<std::string> SuccessURL;  // parts of an address
  std::string SuccessText;              // a Pattern for the page's text
  std::string Errors;                   // selector of what the site says against it
  Duration Timeout{};                   // for the proof; 0 is 30 seconds
  bool Generic = false;                 // nobody has described this form
  bool NeedsNative = true;  // words alone prove nothing: an accepted send or a new address must stand beside
  // Set by whoever walks the form:
  std::string Root;
  std::string Fallback, FallbackHow;  // the id of the control that sends, and how it was found
};

// Sends the filled form and waits until the site has confirmed it. Writes Clicked, Submitted and Confirmation of the
// outcome; an e-mailed code gives the user ten minutes.
Result<void> SubmitForm(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome, const SubmitSpec& spec);

// ---- its pieces, for sites that send in a way of their own --------------------------------------------------------

// The labels of answers that the user should see first.
std::vector<std::string> ReviewLabels(const forms::Outcome& outcome);
// Nothing goes to the employer while a required field is blank or an answer waits for the user's look.
Result<void> CheckAnswers(const forms::Outcome& outcome);
// The control that sends: on a form that nobody has described, the one at which the walk ended.
std::optional<browser::Element> SubmitButton(const forms::Run& run, const SubmitSpec& spec);
std::string SubmitTried(const SubmitSpec& spec);  // for reports

// What the page shows.
struct PageView {
  std::string URL, Ready, Title, Body, Heading;
  std::vector<std::string> Success;  // the text of each selector's first element that has some
  bool Root = false;                 // the form still shows
  bool Covered = false;              // but something lies over it
  std::string Errors;
  bool Code = false;  // it asks for a code that it has e-mailed
  std::string WayOn;  // a button that leads on to sending, or a question that waits for an answer
  // The form, emptied for the next application, or a question that nobody has to answer: what may show once an
  // application was taken, and only then.
  bool Leftover = false;
  bool Login = false;  // it asks for a password
  static void fields(auto& self, auto&& field) {
    field("url", self.URL);
    field("ready", self.Ready);
    field("title", self.Title);
    field("body", self.Body);
    field("heading", self.Heading);
    field("success", self.Success);
    field("root", self.Root);
    field("covered", self.Covered);
    field("errors", self.Errors);
    field("code", self.Code);
    field("wayOn", self.WayOn);
    field("leftover", self.Leftover);
    field("login", self.Login);
  }
};
std::optional<PageView> ViewPage(const forms::Run& run, const SubmitSpec& spec, bool beforeClick = false);

// What counts as old, because it showed before the click.
struct PageBefore {
  std::string URL, Title, Heading, Errors;
  size_t SuccessTextHits = 0, ThankYouHits = 0, TroubleHits = 0, SignInHits = 0, RefusalHits = 0;
  std::vector<std::string> Objections;  // of the form against its answers
  std::vector<bool> SuccessShown;       // of each selector
  bool Login = false, Code = false;
  size_t Sends = 0, Blocked = 0;  // that the guard had let through, and held back
  std::string Summary() const;
};
// A page that can't be seen now would make old words count as new ones: that is an error, before anything was sent.
Result<PageBefore> SeeBefore(const forms::Run& run, const SubmitSpec& spec);

// What the form says against its answers: "Phone: too short".
std::vector<std::string> Objections(const forms::Run& run, const SubmitSpec& spec);
// A sentence of the page after the click that refuses the application, or empty: "This position has been filled".
std::string RefusedWith(const PageView& after, const PageBefore& before);
bool HasTrouble(const PageView& after, const PageBefore& before);  // it says that something went wrong

// Where the form of this control is sent; empty: to its own page. A page may hand in its form to another company, whose
// form it is then (forms::Run::WhoseForm): a dry run notes it in these fields.
Result<std::string> ReceiverOf(const forms::Run& run, const browser::Element& control,
                               std::vector<store::FieldResult>& fields);

// Whatever must hold before anything goes to the employer; then the guard opens for the tab's own site and those of
// these addresses. From here on the application counts as perhaps sent: Clicked is written. Once in a run.
Result<void> OpenSends(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                       std::vector<std::string> addresses);

// After the click: waits until the site has confirmed that it received the application, and writes Submitted and
// Confirmation. `each` is called after every look that showed neither a proof nor a refusal: some sites ask once more.
Result<void> AwaitConfirmation(forms::Run& run, const forms::Permit& permit, forms::Outcome& outcome,
                               const SubmitSpec& spec, PageBefore before, const std::function<void()>& each = {});

// At the end of a run, whatever its flow made of it: when the page sent nothing (ErrNothingSent), or the guard kept
// here what said something else than the form was filled in with, then nothing will leave the tab any more. The click
// counts as none, unless something else had left already.
void SettleClick(const forms::Run& run, forms::Outcome& outcome);

// How the site answered what was sent since the click. Pages send other things too: what counts clicks is left out, and
// where something held the candidate's own data, that was the application.
struct Answered {
  bool Sent = false;  // anything at all that isn't a mere counter
  bool Accepted = false;
  std::optional<guard::SentRequest> Refused;
  bool Waiting = false, AllTaken = false;  // of all that isn't a mere counter
  std::optional<guard::SentRequest> AnyRefused;
};
Answered AnswerOf(std::vector<guard::SentRequest> sends);
bool IsCounter(std::string_view address);  // of visits, clicks and the like

// Nothing proves anything while the form still shows, a way on remains, or the site objects or asks to sign in.
struct Proof {
  std::string Text;       // the site's words
  std::string How;        // "generic finder" when only general words of thanks were found
  bool FormGone = false;  // nothing but the form's end: it must last to count
};
std::optional<Proof> ConfirmedBy(bool acknowledged, const PageView& after, const SubmitSpec& spec,
                                 const PageBefore& before);

// A second opinion on the page after the click. It can take back a confirmation, and never give one.
forms::Verdict SecondOpinion(const forms::Run& run, const forms::Permit& permit, const PageView& after,
                             const PageBefore& before);
struct Judgement {
  bool Confirmed = false;
  std::string Note;
};
Judgement Combine(bool found, const forms::Verdict& verdict);

}  // namespace quillon::apply
