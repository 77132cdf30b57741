#pragma once
// What proves that a site received an application: the page before the click and after it, and what went out in
// between.
#include <set>

#include "apply/objections.h"
#include "apply/submit_spec.h"

namespace quillon::apply {

// What the page shows.
struct PageView {
  std::string URL, Ready, Title, Body, Heading;
  std::string Around;  // of the body's text, what its links and buttons say, and what stands on every page
  std::vector<std::string> Success;  // the text of each selector's first element that has some
  bool Root = false;                 // the form still shows
  bool Covered = false;              // but something lies over it
  bool Spent = false;                // or nothing sends it any more, and it asks for nothing else
  std::string Button;                // what the one that was clicked says since then
  std::string Errors;
  bool Code = false;                // it asks for a code that it has e-mailed
  std::string WayOn;                // a button that leads on to sending, or a question that waits for an answer
  bool Part = false;                // which opens a part of the form that isn't complete yet
  bool Aside = false;               // a question that may stay unanswered, as far as its looks tell
  std::string Awaits;               // a button that may wait for him: "Start test"
  bool Offers = false;              // it offers to apply, as a posting does
  std::vector<std::string> Closed;  // what it says of this posting, if it is closed
  static void fields(auto& self, auto&& field) {
    field("url", self.URL);
    field("ready", self.Ready);
    field("title", self.Title);
    field("body", self.Body);
    field("around", self.Around);
    field("heading", self.Heading);
    field("success", self.Success);
    field("root", self.Root);
    field("covered", self.Covered);
    field("spent", self.Spent);
    field("button", self.Button);
    field("errors", self.Errors);
    field("code", self.Code);
    field("wayOn", self.WayOn);
    field("part", self.Part);
    field("aside", self.Aside);
    field("awaits", self.Awaits);
    field("offers", self.Offers);
  }
};
std::optional<PageView> ViewPage(const forms::Run& run, const SubmitSpec& spec, bool beforeClick = false);

// What counts as old, because it showed before the click.
struct PageBefore {
  std::string URL;
  std::string Name;  // by which a page may speak to him
  std::string Title, Heading, Errors, WayOn;
  std::set<std::string, std::less<>> Sentences;
  size_t SuccessTextHits = 0;
  StepErrors Objections;           // of the form against its answers
  std::vector<bool> SuccessShown;  // of each selector
  bool Code = false;
  size_t Sends = 0, Blocked = 0;  // that the guard had let through, and held back
  std::string Summary() const;
};
// A page that can't be seen now would make old words count as new ones: that is an error, before anything was sent.
Result<PageBefore> SeeBefore(const forms::Run& run, const SubmitSpec& spec);

// What the form says against its answers since then: "Phone: too short".
std::vector<std::string> ObjectionsSince(const forms::Run& run, const SubmitSpec& spec, const PageBefore& before);
// A sentence of the page after the click that refuses the application, or empty: "This position has been filled".
std::string RefusedWith(const PageView& after, const PageBefore& before);
bool Thanks(const PageView& after, const PageBefore& before);            // it thanks for an application
std::string TroubleIn(const PageView& after, const PageBefore& before);  // what it says went wrong; empty: nothing
// What it says where a confirmation should stand: of trouble, of a step that is left, or that it is sorry. `asks`: the
// page goes on to ask something, which is that step.
std::string SaidInstead(const PageView& after, const PageBefore& before, bool asks = false);
// What he must still do before the application counts; empty: nothing.
std::string LeftToDo(const PageView& after, const PageBefore& before);

// What the page says now that it didn't before, a line for each sentence; and shortened.
std::string AllNewsIn(const PageView& after, const PageBefore& before);
std::string NewsIn(const PageView& after, const PageBefore& before);

// How the site answered what was sent since the click. Pages send other things too: what counts clicks is left out, and
// where something held the candidate's own data, that was the application.
struct Answered {
  bool Sent = false;  // anything at all that isn't a mere counter
  bool Accepted = false;
  std::optional<guard::SentRequest> Refused;
  bool Waiting = false;  // of all that isn't a mere counter
  std::optional<guard::SentRequest> AnyRefused;
  // Whether the site has answered whatever may have been the application, each time; and each time with a refusal. Who
  // breaks down over it, or never answers, may have it all the same.
  bool Settled = false, Declined = false;
};
Answered AnswerOf(std::vector<guard::SentRequest> sends);
bool IsCounter(std::string_view address);  // of visits, clicks and the like

// Nothing proves anything while the form still shows, a way on remains, or the site objects. That the form has gone is
// no proof: whoever refuses without a word shows his list of jobs as well.
struct Proof {
  std::string Text;      // the site's words
  bool General = false;  // only general words of thanks, none that the site's description names
  std::string Left;      // what he must still do before the application counts, as the site says it
};
// Asked only once the site has taken what was sent: a page can thank for nothing, and write any address into its bar.
std::optional<Proof> ConfirmedBy(const PageView& after, const SubmitSpec& spec, const PageBefore& before);

// Whether the page still stands in an application that other steps follow, or that waits to be sent: what was handed in
// so far is none yet.
bool StepsToCome(const forms::Run& run);
// What the page says when its site has ended the session, and forgotten what was entered; empty: it hasn't.
std::string EndedSession(const forms::Run& run);

// It was perhaps sent, and the page says something else than thanks, or nothing.
std::unexpected<Error> NotConfirmed(std::string_view words);

// Writes it into the outcome; ErrLeftToFinish when he must still do something.
Result<void> Accept(forms::Outcome& outcome, Proof proof);

// A second opinion on the page after the click. It can take back a confirmation, and never give one.
forms::Verdict SecondOpinion(const forms::Run& run, const forms::Permit& permit, const PageView& after,
                             const PageBefore& before);
struct Judgement {
  bool Confirmed = false;
  std::string Note;
};
Judgement Combine(bool found, const forms::Verdict& verdict);

}  // namespace quillon::apply
