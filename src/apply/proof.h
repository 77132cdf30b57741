#pragma once
// Finds out whether a site has received an application, by comparing the page before and after the click, and by the
// requests that were sent in between.
#include <set>

#include "apply/step_errors.h"
#include "apply/submit_spec.h"

namespace quillon::apply {

// What the page shows.
struct PageView {
  std::string URL, Ready, Title, Body, Heading;
  // the page's text with the texts of its links and buttons, and with what stands on every page of the site
  std::string Around;
  std::vector<std::string> Success;  // for each selector, the text of the first element that has any
  bool Root = false;                 // the form is still visible
  bool Covered = false;              // but something lies over it
  bool Spent = false;                // the form is still visible, but has no button that sends and asks nothing else
  std::string Button;                // what the clicked button says now
  std::string Errors;
  bool Code = false;                // the page asks for a code that was sent by e-mail
  std::string WayOn;                // a button that leads on to sending, or a question that must be answered
  bool Part = false;                // that button opens a part of the form that isn't complete yet
  bool Aside = false;               // a question that may be left unanswered, as far as its looks tell
  std::string Awaits;               // a button that may be meant for the candidate: "Start test"
  bool Offers = false;              // it has a button to apply, as postings have
  std::vector<std::string> Closed;  // the sentences that say that this posting is closed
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

// What was there before the click, and therefore proves nothing.
struct PageBefore {
  std::string URL;
  std::string Name;  // the candidate's first name, by which a page may address him
  std::string Title, Heading, Errors, WayOn;
  std::set<std::string, std::less<>> Sentences;
  size_t SuccessTextHits = 0;
  StepText Objections;             // error messages that the form already showed
  std::vector<bool> SuccessShown;  // of each selector
  bool Code = false;
  size_t Sends = 0, Blocked = 0;  // how many requests the guard had let through and held back
  std::string Summary() const;
};
// Fails when the page can't be read: without it, old text would later look like news. Nothing has been sent at that
// time.
Result<PageBefore> SeeBefore(const forms::Run& run, const SubmitSpec& spec);

// The form's error messages since then: "Phone: too short".
std::vector<std::string> ObjectionsSince(const forms::Run& run, const SubmitSpec& spec, const PageBefore& before);
// A sentence after the click that refuses the application, such as "This position has been filled"; or empty.
std::string RefusedWith(const PageView& after, const PageBefore& before);
bool Thanks(const PageView& after, const PageBefore& before);            // whether the page thanks for an application
std::string TroubleIn(const PageView& after, const PageBefore& before);  // what the page says went wrong, or empty
// What the page says in place of a confirmation: that something failed, that a step is left to do, or that it is sorry.
// `asks`: the page goes on with questions, and these are that step.
std::string SaidInstead(const PageView& after, const PageBefore& before, bool asks = false);
// What the candidate must still do before the application counts, or empty.
std::string LeftToDo(const PageView& after, const PageBefore& before);

// The sentences that the page didn't show before, one a line. The second function shortens the text.
std::string AllNewsIn(const PageView& after, const PageBefore& before);
std::string NewsIn(const PageView& after, const PageBefore& before);

// How the site has answered the requests since the click. Mere counters of visits and clicks are left out. When a
// request held the candidate's own data, only those that did count as the application.
struct Answered {
  bool Sent = false;  // a request other than a counter was sent
  bool Accepted = false;
  std::optional<guard::SentRequest> Refused;
  bool Waiting = false;  // one of these has no answer yet
  std::optional<guard::SentRequest> AnyRefused;
  // Settled: every request that may have been the application was answered. Declined: each answer was a refusal. A site
  // that fails with an error or never answers may have received the application all the same.
  bool Settled = false, Declined = false;
};
Answered AnswerOf(std::vector<guard::SentRequest> sends);

// How many requests the guard has held back so far, to be remembered before a click.
inline size_t HeldBackSoFar(const forms::Run& run) { return run.Guard ? run.Guard->Blocked().size() : 0; }
// Those that were held back since, worded as in Guard::Blocked. Mere counters of visits and clicks are left out here,
// too: no page tells its site of an application by them.
std::vector<std::string> HeldBackSince(const forms::Run& run, size_t since);
// Those of them that go to the page's own site, as the steps of its form do.
std::vector<std::string> StepsHeldBackSince(const forms::Run& run, size_t since);

// The page's words that confirm the application. Nothing counts as a proof while the form is still visible, a button
// leads on, or the site shows errors. That the form has gone proves nothing: some sites refuse silently and show their
// list of jobs.
struct Proof {
  std::string Text;      // the site's words
  bool General = false;  // only general words of thanks, and none that the site description names
  std::string Left;      // what he must still do before the application counts, as the site says it
};
// To be called only once the site has accepted what was sent: a page can thank for nothing, and show any address.
std::optional<Proof> ConfirmedBy(const PageView& after, const SubmitSpec& spec, const PageBefore& before);

// Whether the page says that more steps follow, or that the application waits to be sent. Then what was handed in so
// far is no application yet.
bool StepsToCome(const forms::Run& run);
// What the page says when the session has ended and the site has forgotten the answers; or empty.
std::string EndedSession(const forms::Run& run);

// The error for an application that may have been sent, though the page doesn't confirm it.
std::unexpected<Error> NotConfirmed(std::string_view words);

// Writes the proof into the outcome. Fails with ErrLeftToFinish when the candidate must still do something.
Result<void> Accept(forms::Outcome& outcome, Proof proof);

// Asks the service what the page after the click means. Its answer can withdraw a confirmation, but never give one.
forms::Verdict SecondOpinion(const forms::Run& run, const forms::Permit& permit, const PageView& after,
                             const PageBefore& before);
struct Judgement {
  bool Confirmed = false;
  std::string Note;
};
Judgement Combine(bool found, const forms::Verdict& verdict);

}  // namespace quillon::apply
