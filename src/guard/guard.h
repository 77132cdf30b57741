#pragma once
// What may leave a tab. Pages are read freely; whatever else a page sends, on its own or because a form was filled in,
// is refused and listed unless it was allowed here. The same holds for its frames, workers and pop-ups.
//
// Two halves stand against one another's gaps: a script in every document (guard.js) stops forms and messages before
// they become a request, and every request waits in the browser until it was decided here.
//
//   guard::Watch watch(*browser);
//   const auto guard = TRY(watch.Open(context, {.Uploads = adapter.FillEndpoints()}));
//   TRY(guard->Tab().Navigate(context, address));
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/pattern.h"
#include "base/url.h"
#include "browser/browser.h"
#include "guard/expected_answers.h"

namespace quillon::guard {

// The right to send an application. It exists only as part of a permit to submit, so whoever has none can't open a
// guard, not even by mistake.
class SendRight {
 public:
  SendRight(const SendRight&) = delete;
  SendRight& operator=(const SendRight&) = delete;

 protected:
  SendRight() = default;
  ~SendRight() = default;
};

// Null for an address that can't be parsed. Called on the guard's thread: it must be quick and not call the guard.
using AddressTest = std::function<bool(const Url*)>;

// Whether both belong to one registered domain. IP addresses only belong to themselves.
bool SameSite(std::string_view host, std::string_view other);

// Whether a page of this host keeps its files with the other: its own site, or one that stores files for others.
bool KeepsFilesOf(std::string_view host, std::string_view page);

struct Rules {
  const SendRight* Right = nullptr;  // null: a dry run, in which nobody can send
  // The hosts of the site that the patterns below were written for, with those under them. They hold on its pages only,
  // and once the candidate's data stand in any other one, nothing is asked for before the final click that this page
  // hadn't named before.
  std::vector<std::string> Own;
  // Patterns of what may be sent at any time: over the address; the second over method, blank and address. One that
  // doesn't compile is left out.
  std::vector<std::string> Uploads, Steps;
  // Patterns, over the address, of what keeps a single answer as soon as it is set. A submit lets it pass; a dry run
  // keeps the page waiting for it, because some take back what was refused.
  std::vector<std::string> Saves;
  AddressTest Destination;  // see Guard::SetDestination
  // What addresses mustn't hold before the click, because a form can also be sent by reading: an e-mail address, a
  // name, a phone number. A submit may tell it the site's own.
  std::vector<std::string> Withheld;
  // What the job and its company are called, as "Send it now?" may name them.
  std::vector<std::string> Names;
};

// One request that was no mere read, and was let through.
struct SentRequest {
  std::string Method, URL;
  int Status = 0;  // 0 while no answer is known; -1 when the request failed without one
  enum class Reason { Upload, Step, Captcha, Save, Submit } By = Reason::Upload;
  bool File = false;           // a file goes with it
  bool Marked = false;         // a Submit that holds something of his: an answer, or a mark, see Guard::OpenForSubmit
  std::set<std::string> Told;  // ids of the texts he has written that it holds, see ExpectedAnswers
  bool Unread = false;         // it can hold them all, in a writing that only the page knows
  bool Long = false;           // as long as all of them together
  bool Beacon = false;         // the page doesn't wait for its answer
  bool Objects = false;        // its answer names errors, whatever its status
  std::string Why;             // what it says of them, when it refuses
  bool AsForm = false;         // it went as an application would: a step that a stranger's page wanted, or its form
  bool HoldsFile = false;      // the same, with his file in it
  bool IsTaken() const { return Status >= 200 && Status < 400 && !Objects; }
  bool IsRefused() const { return Status < 0 || Status >= 400 || Objects; }
  // Whether its answer objects to what was sent. Any other failure may come from the web server, or from what an old
  // script does once it has kept everything: its page of thanks is missing, or must not be read.
  bool IsDeclined() const {
    constexpr int objections[] = {400, 401, 409, 410, 422};
    return Objects || std::ranges::find(objections, Status) != std::end(objections);
  }
};

struct SendOutcome {
  bool Seen = false;                   // something was sent to the site that the guard was opened for
  bool Accepted = false;               // and some of it was answered with a status from 200 to 399
  bool Waiting = false;                // some of it has no answer yet
  std::optional<SentRequest> Refused;  // the first that failed, or was answered with 400 or more
};

// What became of the answers on a site that keeps each one as it is set.
struct SavedAnswers {
  bool Waiting = false;              // some have no answer yet
  std::vector<std::string> Unsaved;  // labels of those that the page hasn't sent
  std::vector<std::string> Refused;  // of those that the site didn't take
  std::vector<std::string> Others;   // and of those for which the page had another answer, which was held back
};

namespace detail {
struct GuardedTab;
class Loop;
}  // namespace detail

// Any thread may call it. Nothing here waits for the browser except what takes a Context.
class Guard {
 public:
  explicit Guard(std::shared_ptr<detail::GuardedTab> guarded) : tab_(std::move(guarded)) {}
  ~Guard();  // closes the tab
  Guard(const Guard&) = delete;
  Guard& operator=(const Guard&) = delete;

  const browser::Tab& Tab() const;

  // ---- what may pass ----

  // Where the tab and its pop-ups may go, frames inside a page aside, and where a form may be sent. None: anywhere.
  void SetDestination(AddressTest test);
  // Further patterns like Rules::Steps, until the answer is dropped.
  using Steps = std::shared_ptr<void>;
  enum class Tells { Part, Step };  // one answer or entry, which nobody takes for an application; or a step of the form
  [[nodiscard]] Steps AddSteps(const std::vector<std::string>& patterns, Tells what = Tells::Part);
  // While the answer lives, the page may keep files: with its own site, and where sites store them. Never in a tab that
  // was opened without a right, and where the form itself goes only with the form, which the program hands in: what a
  // script sends there is an application.
  [[nodiscard]] Steps AllowUploads(std::string_view form = {});
  // From now on forms may be sent to these hosts and what serves them; empty ones are ignored. A tab that was opened
  // without a right stays shut. By the marks, texts of the form, its own send is told from others. Once a site has
  // taken something, the tab may go and read whatever page it is led to. Many companies share some sites: the test
  // tells which addresses there are the right one's; none: all.
  void OpenForSubmit(const SendRight& right, const std::vector<std::string>& hosts,
                     const std::vector<std::string>& marks = {}, AddressTest receiver = nullptr);
  // Shuts it again, until the next time: nothing was sent, and an answer is still to be written in another way.
  void Withdraw();

  // ---- what it may say ----

  bool IsOwn(std::string_view host) const;  // see Rules::Own
  // The address by which the tab came to the site whose page it shows: what that has led it on to may be of this visit
  // only. Empty before there was a page.
  std::string Entry() const;
  void Enter(std::string_view address);  // the same, where the program itself leads it on to a form
  // The page, by its address, whose form is being filled in: with the first answer his data are in it.
  void FillsIn(const Url& page);
  // What he looks up in a list of the page's: it has to ask for that.
  void LooksUp(std::string_view text);
  // Tells what is being put into the form. From then on a submit lets nothing pass that says something else, and no
  // application without its file.
  void Expect(Answer answer);
  // Asked on any thread after the final click, before a page sends what can be the application. What it names has
  // changed since it was reviewed, and nothing is sent any more.
  void LookBeforeSending(std::function<std::string()> changed);
  void HoldBack(std::string label);  // the same: it has changed
  // Asks it now, for the browser's own sends: while they are under way no page can be read.
  bool HasChanged() const;
  // How many addresses a stranger's page has asked for in a dry run while his answers stood in it. All had been named
  // before, but which ones it chooses can tell what it has read.
  size_t Choices() const;
  // Labels of the answers that something else was to be sent for. Once there are some, nothing more is sent.
  std::vector<std::string> HeldBack() const;
  // Nothing when the site doesn't keep single answers, or in a dry run, which tells it none.
  std::optional<SavedAnswers> Saved() const;
  bool KeepsAnswers() const;  // whether the site does

  // ---- the script in the page ----

  // Lets the tab's present document send, for the final click. False: the page can't be reached, or not lifted.
  bool LiftForClick(const Context& context, const SendRight& right) const;
  // Lets one form be sent, the one to which this control belongs, until RevokeForm or the next document. None when it
  // belongs to no form.
  Result<std::optional<browser::Element>> AllowForm(const Context& context, const browser::Element& control) const;
  void RevokeForm(const Context& context, const browser::Element& form) const;
  // Lets the page hear when that form is submitted, as many need to show their next step. The browser sends nothing.
  Result<std::optional<browser::Element>> LetStep(const Context& context, const browser::Element& control) const;

  // ---- what happened; stays readable when the tab is closed ----

  // Without the first sends, when `since` is what Sends() said before something was clicked.
  quillon::guard::SendOutcome SubmitOutcome(size_t since = 0) const;
  std::vector<SentRequest> Submits(size_t since = 0) const;       // the same, one by one
  size_t Sends() const;                                           // how many were let through so far, for any reason
  quillon::guard::SendOutcome UploadOutcome(size_t since) const;  // the same, of what AllowUploads let through
  bool HasFileGoneAlong(size_t since) const;                      // with a step or the application, not by itself
  // Only of sends whose method, blank and address fit.
  quillon::guard::SendOutcome SubmitOutcomeOf(const Pattern& pattern) const;
  // What was refused, in order: "POST https://host/path", without what follows "?" or "#". It only grows, to 1000. A
  // frame or pop-up that couldn't be guarded never ran: "TARGET iframe https://host/ (left paused: reason)".
  std::vector<std::string> Blocked() const;
  size_t BlockedFiles() const;                // how many of these had a file with them
  bool Passed(SentRequest::Reason by) const;  // whether anything was let through for this reason
  // Whether sites have taken a good part of what he has written from this tab, at once or piece by piece. Only then has
  // an employer the application. Empty: nobody can read what they took.
  std::optional<bool> HasApplication() const;
  // Whether his file or a good part of his answers went to a stranger's site as a form goes, before the final click: as
  // a step, or with the file. Some keep that as an application.
  bool HandedIn() const;
  void LeadsOn();  // the site asks for more: what it has got so far was a step, and no application

  // ---- its end ----

  // The tab is left to the user. Until he opens it, it loads nothing and saves no files; from then on its pop-ups stay
  // in front.
  void Keep();
  bool Open() const;  // false once the tab is gone, also when the user closed it
  // Closes the tab and its pop-ups, and refuses whatever they still try to send. Never waits.
  void Close();

 private:
  void begin() const;
  Result<std::optional<browser::Element>> tellForm(const Context& context, const browser::Element& control,
                                                   std::string_view what) const;
  std::shared_ptr<detail::GuardedTab> tab_;
};

// Guards the tabs of one browser: make one for each browser, and let it go before the browser. From its first tab on
// every new tab of the browser starts held; those that no guarded page opened are let run at once.
class Watch {
 public:
  explicit Watch(browser::Browser& browser);
  ~Watch();  // closes all guarded tabs, within 5 seconds
  Watch(const Watch&) = delete;
  Watch& operator=(const Watch&) = delete;

  // A new blank tab under guard.
  Result<std::shared_ptr<Guard>> Open(const Context& context, const Rules& rules,
                                      browser::Opened where = browser::Opened::InFront);

 private:
  browser::Browser& browser_;
  std::shared_ptr<detail::Loop> loop_;
};

}  // namespace quillon::guard
