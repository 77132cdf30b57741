#pragma once
// One tab with a page of LinkedIn's: what it shows, and whether LinkedIn stops the user there. Used by one task at a
// time.
#include "base/url.h"
#include "browser/browser.h"
#include "linkedin/diagnostics.h"
#include "linkedin/places_internal.h"
#include "linkedin/records.h"
#include "linkedin/warnings.h"

namespace quillon::linkedin {

// A script of this folder as Tab::Call wants it, with the libraries that it uses.
std::string PageScript(std::string_view function);

struct Look {
  std::string Warning;  // its kind, or empty
  std::string Mark;     // where the page says so: "address", "dialog", …
  bool Weekly = false;
  static void fields(auto& self, auto&& field) {
    field("Warning", self.Warning);
    field("Mark", self.Mark);
    field("Weekly", self.Weekly);
  }
};

class Page {
 public:
  Page() = default;
  explicit Page(browser::Tab tab) : tab_(std::move(tab)) {}
  const browser::Tab& Tab() const { return tab_; }

  // The address as the browser knows it. Only LinkedIn's own pages have a path, the others an empty one.
  Result<Url> Address(const Context& context) const;
  Result<std::string> Path(const Context& context) const;

  // Opens a page of LinkedIn's and waits until it is there, at most half a minute. Whether LinkedIn shows what was
  // asked for is told by Check and Path.
  Result<void> Go(const Context& context, std::string_view place) const;
  Result<linkedin::Look> Look(const Context& context) const;
  // A BlockedError when LinkedIn stops the user here.
  Result<void> Check(const Context& context) const;
  Result<bool> SignedIn(const Context& context) const;

  // Calls a script of this folder (PageScript). A page that is just moving on is asked once more.
  template <class T = void, class... Args>
  Result<T> Ask(const Context& context, std::string_view script, const Args&... args) const {
    const Context limit = context.withTimeout(AnswerLimit);
    for (int tries = 0;; ++tries) {
      auto answer = tab_.Call<T>(limit, script, args...);
      if (answer || !answer.error().is(browser::ErrNavigated) || tries == 20) return answer;
      TRY(limit.sleep(50ms));
    }
  }

  Result<Diagnostic> Describe(const Context& context, std::string_view what) const;

 private:
  static constexpr Duration AnswerLimit = 20s;
  browser::Tab tab_;
};

// What a page says can't be told for sure: better nothing than a wrong name, title or company.
Error LooksDifferent(std::string_view english, std::string_view portuguese);

// The user closed the window or the tab, or the browser ended.
bool IsClosed(const Error& error);
// A captcha, a security check or the end of the session as a NeedsYouError; any other error as it is.
Error NeedsUser(const Error& error);

// ---- what pages say: each checks for warnings and for the right page first
// ---------------------------------------------

Result<std::vector<CompanyHit>> ReadCompanyResults(const Context& context, const Page& page);
Result<Company> ReadCompany(const Context& context, const Page& page);
Result<std::vector<Person>> ReadPeople(const Context& context, const Page& page);
Result<JobSearch> ReadJobSearch(const Context& context, const Page& page, Time now);
Result<JobPosting> ReadJob(const Context& context, const Page& page);
Result<JobPoster> ReadJobPoster(const Context& context, const Page& page);

// Of a search for people; empty unless it names exactly one company.
std::string SearchedCompany(const Url& address);
// "search", "job" or "other", by the address alone.
std::string_view KindOfPage(const Url& address);
// The time that "2 days ago" or "há 2 dias" means; zero for anything else.
Time PostedAt(std::string_view words, Time now);
// How many connections "Ana, Ivo and 3 other mutual connections" counts.
int64_t MutualCount(std::string_view words);

}  // namespace quillon::linkedin
