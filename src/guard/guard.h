#pragma once
// Decides what may leave a tab. Pages may read freely; anything else that a page sends, by itself or because a form was
// filled in, is refused and listed unless it was allowed here. The same holds for the page's frames, workers and
// pop-ups.
//
// There are two barriers, because each has gaps. A script in every document (guard.js) stops forms and messages before
// they become requests, and every request waits in the browser until it was decided here.
//
//   guard::Watch watch(*browser);
//   const auto guard = TRY(watch.Open(context, {.Uploads = adapter.FillEndpoints()}));
//   TRY(guard->Tab().Navigate(context, address));
#include "base/pattern.h"
#include "browser/browser.h"
#include "guard/expected_answers.h"
#include "guard/rules.h"
#include "guard/sent.h"

namespace quillon::guard {

namespace detail {
struct GuardedTab;
class Loop;
}  // namespace detail

// The guard of one tab. Any thread may call it. Only the functions that take a Context wait for the browser.
class Guard {
 public:
  explicit Guard(std::shared_ptr<detail::GuardedTab> guarded) : tab_(std::move(guarded)) {}
  ~Guard();  // closes the tab
  Guard(const Guard&) = delete;
  Guard& operator=(const Guard&) = delete;

  const browser::Tab& Tab() const;

  // ---- what may pass ----

  // Limits where the tab and its pop-ups may go, and where a form may be sent. Frames inside a page aren't limited.
  // Without a test they may go anywhere.
  void SetDestination(AddressTest test);
  // Allows further patterns like Rules::Steps, for as long as the returned object lives.
  using Steps = std::shared_ptr<void>;
  // Part: a single answer or entry, which can't be an application. Step: a whole step of the form.
  enum class Tells { Part, Step };
  [[nodiscard]] Steps AddSteps(const std::vector<std::string>& patterns, Tells what = Tells::Part);
  // Allows the page to upload files for as long as the returned object lives: to its own site, and to services that
  // store files. A dry run never allows it. `form` is the address to which the form itself is sent; a script may upload
  // only the file there, because anything more would be an application.
  [[nodiscard]] Steps AllowUploads(std::string_view form = {});
  // Allows the form to be sent to these hosts, and to the hosts that serve them; empty ones are ignored. A dry run
  // allows nothing. `marks` are texts from the form, by which its request is told from others. `receiver` tells which
  // addresses belong to the right company, on sites that many companies share. Once a site has accepted something, the
  // tab may read any page to which it is led.
  void OpenForSubmit(const SendRight& right, const std::vector<std::string>& hosts,
                     const std::vector<std::string>& marks = {}, AddressTest receiver = nullptr);
  // Takes that back until the next call: nothing was sent, and an answer must first be written in another way.
  void Withdraw();

  // ---- what it may say ----

  bool IsOwn(std::string_view host) const;  // see Rules::Own
  // The address by which the tab came to the site that it shows now. The page's present address may be valid for this
  // visit only. Empty before the first page.
  std::string Entry() const;
  void Enter(std::string_view address);  // sets it, where the program itself opens a form
  // Tells which page's form is being filled in. With the first answer, the page has the candidate's data.
  void FillsIn(const Url& page);
  // Tells what is typed into a list that the page searches on its site: the page may ask for that.
  void LooksUp(std::string_view text);
  // Tells which answer is being put into the form. From then on a submit lets no request pass that contradicts it, and
  // no application without its file.
  void Expect(Answer answer);
  // Sets a function that is called after the final click, before the page sends anything that may be the application.
  // It returns the name of what has changed since the user's review; then nothing is sent any more. It may be called on
  // any thread.
  void LookBeforeSending(std::function<std::string()> changed);
  void HoldBack(std::string label);  // reports such a change directly
  // Calls that function now. For forms that the browser itself sends: while it does so, no page can be read.
  bool HasChanged() const;
  // How many addresses a page of an unknown site has asked for in a dry run while the answers stood in it. All of them
  // were known before, but which ones the page chooses may reveal what it has read.
  size_t Choices() const;
  // Labels of the answers in whose place something else was to be sent. Once there is one, nothing more is sent.
  std::vector<std::string> HeldBack() const;
  // Nothing on sites that don't save single answers, and in a dry run.
  std::optional<SavedAnswers> Saved() const;
  bool KeepsAnswers() const;  // whether the site does

  // ---- the script in the page ----

  // Lets the present document send its form, for the final click. False when the page doesn't answer.
  bool LiftForClick(const Context& context, const SendRight& right) const;
  // Lets the form of this control be sent, until RevokeForm or until the next document. Returns the form; nothing when
  // the control belongs to none.
  Result<std::optional<browser::Element>> AllowForm(const Context& context, const browser::Element& control) const;
  void RevokeForm(const Context& context, const browser::Element& form) const;
  // Tells the page that its form was submitted, which many pages need to show their next step. The browser sends
  // nothing.
  Result<std::optional<browser::Element>> LetStep(const Context& context, const browser::Element& control) const;

  // ---- what happened; stays readable when the tab is closed ----

  // The outcome of everything that may be the application. `since` is what Sends() has returned earlier: only later
  // requests count.
  SendOutcome SubmitOutcome(size_t since = 0) const;
  std::vector<SentRequest> Submits(size_t since = 0) const;  // the single requests
  size_t Sends() const;                           // the number of requests that were let through so far, for any reason
  SendOutcome UploadOutcome(size_t since) const;  // the outcome of what AllowUploads has let through
  bool HasFileGoneAlong(size_t since) const;      // whether a file was sent together with a step or the application
  // The same for requests whose method, blank and address fit the pattern.
  SendOutcome SubmitOutcomeOf(const Pattern& pattern) const;
  // The refused requests in their order: "POST https://host/path", without query and fragment; at most 1000. A frame or
  // pop-up that couldn't be guarded was never run, and is listed as "TARGET iframe https://host/ (left paused:
  // reason)".
  std::vector<std::string> Blocked() const;
  size_t BlockedFiles() const;                // how many of them contained a file
  bool Passed(SentRequest::Reason by) const;  // whether anything was let through for this reason
  // Whether sites have accepted a good part of his answers from this tab, at once or in pieces. Only then an employer
  // has the application. Nothing when what they accepted can't be read.
  std::optional<bool> HasApplication() const;
  // Whether his file or a good part of his answers was sent to an unknown site as a form before the final click. Some
  // sites keep that as an application.
  bool HandedIn() const;
  void LeadsOn();  // the site has asked further questions: what it has received so far was a step, and no application

  // ---- its end ----

  // Leaves the tab to the user. It loads nothing and stores no files until he opens it; after that, its pop-ups come to
  // the front.
  void Keep();
  bool Open() const;  // false once the tab is gone, also when the user closed it
  // Closes the tab and its pop-ups, and refuses whatever they still try to send. It doesn't wait for the browser.
  void Close();

 private:
  void begin() const;
  Result<std::optional<browser::Element>> tellForm(const Context& context, const browser::Element& control,
                                                   std::string_view what) const;
  std::shared_ptr<detail::GuardedTab> tab_;
};

// Guards tabs of a browser. There is one for each browser, and it must be destroyed before the browser. Once it has
// opened a tab, every new tab of the browser waits until this class has seen it; those that no guarded page has opened
// go on at once.
class Watch {
 public:
  explicit Watch(browser::Browser& browser);
  ~Watch();  // closes all guarded tabs, within 5 seconds
  Watch(const Watch&) = delete;
  Watch& operator=(const Watch&) = delete;

  // Opens a blank guarded tab.
  Result<std::shared_ptr<Guard>> Open(const Context& context, const Rules& rules,
                                      browser::Opened where = browser::Opened::InFront);

 private:
  browser::Browser& browser_;
  std::shared_ptr<detail::Loop> loop_;
};

}  // namespace quillon::guard
