#pragma once
// The user's LinkedIn, in a browser of its own. He signs in there himself, and whatever reaches other people goes out
// by his own click.
//
//   auto linkedIn = linkedin::NewAssistant({.Profile = data / "browser-profile"});
//   const auto outcome = TRY(linkedIn->Do(context, {.Kind = "headline", .Text = text}, [&](auto phase, auto detail)
//   {…}));
//
// One task at a time uses the browser. What the user sees comes first: a step, a read of the window and a sign-in end a
// background read (ErrGaveWay) and wait until its browser is closed; while one of them runs, everything else is refused
// at once with ErrWindowBusy. A warning ends the task with a BlockedError, or with outcome "blocked".
//
// All operations may be called from any thread. Open, Close, CloseWindow and SetShowWindow never wait: they may be
// called under a lock that the progress callback of a running task takes.
#include <functional>
#include <memory>

#include "base/context.h"
#include "base/files.h"
#include "linkedin/diagnostics.h"
#include "linkedin/records.h"
#include "linkedin/task.h"
#include "linkedin/warnings.h"

namespace quillon::linkedin {

// What a background read found, with what ended it: numbers read before a captcha are as good as others.
struct StatsResult {
  StatsReport Report;
  std::optional<linkedin::Diagnostic> Diagnostic;  // when numbers are missing
  std::optional<Error> Err;                        // ErrNoNumbers when there is none at all
};

// Counters of a people search whose results couldn't be read; found with as<PeopleDiag>() in ReadPeople's error.
struct PeopleDiag {
  int64_t Links = 0;           // to profiles
  int64_t Results = 0;         // entries of lists with such a link
  int64_t Unnamed = 0;         // that show no name
  std::string String() const;  // on one line, for the log
  std::string text() const;    // for the user
};

using Progress = std::function<void(std::string_view phase, std::string_view detail)>;
using Status = std::function<void(std::string_view status)>;

// An interface, so that tests of its callers can do without a browser.
class Assistant {
 public:
  virtual ~Assistant() = default;

  // ---- the window ----
  virtual bool Open() const = 0;
  // "search" (results of a job search), "job", "other", or empty when no window is open. "other" while a task runs.
  // Asks the browser, which takes 2 seconds at the most.
  virtual std::string WindowPage() const = 0;
  // Closes the window; a task that uses it ends as if the user had closed it. The next task opens a new one.
  virtual void CloseWindow() = 0;
  // For good: ends what runs, and refuses everything afterwards. The destructor waits until the browser has ended.
  virtual void Close() = 0;

  // Carries out one step up to the user's click, and watches what becomes of it. Fails when it can't be carried out,
  // and with the context's error when that ends. Nothing is typed unless the page's address and the box's label are the
  // right ones.
  virtual Result<Outcome> Do(const Context& context, const Task& task, const Progress& progress) = 0;

  // ---- pages opened in the window, which starts when it isn't open ----
  virtual Result<void> OpenPage(const Context& context,
                                std::string_view page) = 0;  // home, sent, analytics, connections
  virtual Result<void> OpenCompanySearch(const Context& context, std::string_view name) = 0;
  virtual Result<void> OpenCompany(const Context& context, std::string_view slug) = 0;
  virtual Result<void> OpenPeopleSearch(const Context& context, std::string_view companyID,
                                        std::string_view keywords) = 0;
  virtual Result<JobPosting> OpenJob(const Context& context, std::string_view jobID) = 0;  // and reads it

  // ---- the page that the window shows, as it is now: ErrOtherPage when it is another one ----
  virtual Result<std::vector<CompanyHit>> ReadCompanyResults(const Context& context) = 0;
  virtual Result<Company> ReadCompany(const Context& context) = 0;  // ErrNoCompanyID until the page tells it
  virtual Result<std::vector<Person>> ReadPeople(const Context& context) = 0;
  // The id of the company whose people the window's search is for; empty when it is for several or none.
  virtual Result<std::string> SearchedCompany(const Context&) { return ""; }
  virtual Result<JobSearch> ReadJobSearch(const Context& context) = 0;
  virtual Result<JobPosting> ReadJob(const Context& context) = 0;
  virtual Result<JobPoster> ReadJobPoster(const Context& context) = 0;  // fails when the posting names nobody

  // ---- in the background: a browser without a window, or a tab behind the user's own when the window is open ----
  // One at a time, the next one waits. Fail with a NeedsYouError when LinkedIn wants to see the user.
  virtual StatsResult Stats(const Context& context) = 0;
  virtual Result<NetworkPage> Connections(const Context& context) = 0;
  virtual void SetShowWindow(bool show) = 0;  // for background reads that LinkedIn refuses without a window

  // ---- in a window of their own, which closes at the end; CloseWindow first ----
  // Waits until the user has signed in: ErrLoginTimeout, ErrWindowClosed. Reports "launching" and "waiting_for_login".
  virtual Result<void> SignIn(const Context& context, Duration loginTimeout, const Status& status) = 0;
  // The same, then reads the user's own profile. Also reports "reading_profile".
  virtual Result<ProfileText> Scrape(const Context& context, Duration loginTimeout, const Status& status) = 0;
};

struct AssistantOptions {
  files::fs::path Profile;                               // the browser's profile folder: keeps him signed in
  std::function<void(const Diagnostic&)> Diagnose = {};  // after each read of the window that failed or lacks something
  Duration LoginTimeout = 5min;                          // for the user to sign in during a step
  Duration StepTimeout = 15min;                          // for his click
  Duration FindTimeout = 15s;                            // until a box counts as not found
  Duration Poll = 500ms;
  Duration SaveDelay = 2s;  // before the program clicks Save: time to see and to change the text
};
std::unique_ptr<Assistant> NewAssistant(AssistantOptions options);

}  // namespace quillon::linkedin
