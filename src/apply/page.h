#pragma once
// Reads what a page shows instead of the application form, beside it and after it. A page that doesn't answer counts as
// showing nothing, which is no error. All waits follow the run's clock.
#include <string>
#include <string_view>

#include "adapters/outcomes.h"
#include "forms/form_maps.h"

namespace quillon::apply {

inline constexpr Duration PageLimit = 5s;  // for one question to the page

// Calls a function in the page; nothing when the page doesn't answer in time.
template <class T, class... Args>
std::optional<T> LookAt(const forms::Run& run, std::string_view script, const Args&... args) {
  auto answer = run.Tab.Call<T>(run.Life.withTimeout(PageLimit), script, args...);
  if (!answer) return std::nullopt;
  return std::move(*answer);
}
// An address without its query, for messages: the query may hold the candidate's data.
inline std::string_view WithoutQuery(std::string_view address) {
  return address.substr(0, address.find_first_of("?#"));
}
inline std::string HostOf(std::string_view address) { return Url::parse(address).value_or(Url()).hostName(); }

// Measures for how long something has been so without a break.
class Lasting {
 public:
  // Whether it has been so for longer than this. To be called at each look with what it is like then.
  bool For(Duration least, bool isSo, Time now) {
    if (!isSo) since_.reset();
    if (isSo && !since_) since_ = now;
    return isSo && now - *since_ > least;
  }

 private:
  std::optional<Time> since_;
};

// Who has found a control that no site description names. Reports call them "none", "generic finder" and "AI mapping".
enum class FoundBy { Nobody, Looks, Service };
std::string Worded(FoundBy by);

// Reports that the page lacks something that was expected, see forms::Breakage. `root` selects the form.
void Report(forms::Run& run, std::string_view root, std::string what, std::string tried, std::string fallback,
            int step = 0);

// The element to which the program has given this id; nothing when the page no longer has it.
std::optional<browser::Element> ElementOf(const forms::Run& run, std::string_view id);
// Whether an element that fits the selector is visible.
bool Shows(const forms::Run& run, std::string_view selector);
bool ShowsText(const forms::Run& run, std::string_view selector);
// Waits until such an element is visible; false when the time is over or the run has ended.
bool WaitVisible(const forms::Run& run, std::string_view selector, Duration limit);
// Waits until the page is loaded, but not for pictures that never arrive.
void WaitLoad(const forms::Run& run, Duration limit = 30s);

// The form that looks most like an application, on a site that has no description.
struct FoundForm {
  std::string Root;          // a selector; empty when there is none
  int Fields = 0;            // how many of its fields can be filled in
  bool File = false;         // one of them takes a file
  bool Application = false;  // it looks like an application form
  // the page is the first step of a form: it "asks" about a person, only "leads" to more, or wants that he "agrees"
  std::string Begins;
  bool Applies = false;  // it has a button that leads on, and that button or the address speaks of applying
  std::string Wall;      // "login" or "account" when the page wants that first, else empty
  std::string Heading;   // the page's heading
  static void fields(auto& self, auto&& field) {
    field("root", self.Root);
    field("fields", self.Fields);
    field("file", self.File);
    field("application", self.Application);
    field("begins", self.Begins);
    field("applies", self.Applies);
    field("wall", self.Wall);
    field("heading", self.Heading);
  }
};
// Looks once, for at most 5 seconds; nothing when the page didn't answer. `came`: the posting's own button has led to
// this page.
std::optional<FoundForm> FindForm(const forms::Run& run, bool came = false);

// What stands in the form's place: ErrLoginWall or ErrCaptchaWall, or ErrFormNotFound itself when it is neither.
Error WallOf(const forms::Run& run);
// The same once no button on the page leads to a form. It also looks at how the site answered: with an error, or with
// another page than the one asked for.
Error WhyNoForm(const forms::Run& run);
inline const Error ErrTurnedAway =
    adapters::EndsAs(adapters::Kind("captcha"), adapters::ErrFormNotFound.text() + ": the site doesn't let the app in",
                     {adapters::ErrFormNotFound});
inline const Error ErrWayMissing = adapters::EndsAs(
    adapters::Kind("no_form"), adapters::ErrFormNotFound.text() + ": the way to it ends at a page that doesn't exist",
    {adapters::ErrFormNotFound});
bool ShowsCaptchaFrame(const forms::Run& run);      // any frame of a captcha service
bool ShowsCaptchaChallenge(const forms::Run& run);  // one that waits for the user's click
// The sentences of the page's text which say that this posting is closed or gone. The page may say so of others, too.
// `applied`: the candidate has just sent his application.
std::vector<std::string> SaysClosed(const forms::Run& run, std::string_view text, bool applied);
// Fails when the page says so: with ErrPostingClosed, or with ErrWayMissing when the page behind the posting's button
// is missing.
Result<void> StillThere(const forms::Run& run);
// Fails for sites that must never be automated. Asked where an application begins, and again wherever the tab was led.
Result<void> OffLimits(const Url& start);
Result<void> OffLimits(const forms::Run& run);

// While this is on, clicks go through cookie banners to what lies under them, so that nobody has to choose for the
// user. `form` is a selector.
void PassBanners(const forms::Run& run, std::string_view form, bool on);

// Ends a dry run: disables every control that could send the form. These are all submit buttons, and whatever fits the
// selectors or whose text fits the pattern (in JavaScript's syntax, upper and lower case are the same).
void DisableSending(const forms::Run& run, const std::vector<std::string>& selectors, std::string_view pattern);

// Patterns for the texts of buttons, in JavaScript's syntax, for upper and lower case.
extern const std::string_view SubmitText, NextText, ReviewText;
// those with which a posting offers to apply, though they look like sending: "Apply now"
extern const std::string_view OfferText;
extern const std::string_view SendWords;  // words that mean sending whatever stands around them
extern const std::string_view AvoidText;  // buttons for signing in, and for applying through other sites
// One pattern that fits whatever one of these fits. Empty ones are left out.
std::string AnyOf(const std::vector<std::string_view>& patterns);

}  // namespace quillon::apply
