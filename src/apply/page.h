#pragma once
// What a page shows instead of the application form, beside it and after it. A page that can't be asked shows nothing:
// that is never an error by itself. All waits go by the run's clock.
#include <string>
#include <string_view>

#include "adapters/outcomes.h"
#include "forms/form_maps.h"

namespace quillon::apply {

inline constexpr Duration PageLimit = 5s;  // for one question to the page

// What a page function answers; nothing when the page doesn't.
template <class T, class... Args>
std::optional<T> LookAt(const forms::Run& run, std::string_view script, const Args&... args) {
  auto answer = run.Tab.Call<T>(run.Life.withTimeout(PageLimit), script, args...);
  if (!answer) return std::nullopt;
  return std::move(*answer);
}
// An address without what may name the candidate, for messages.
inline std::string_view WithoutQuery(std::string_view address) {
  return address.substr(0, address.find_first_of("?#"));
}

// Who has found what no description names. Only reports put it into words: "none", "generic finder", "AI mapping".
enum class FoundBy { Nobody, Looks, Service };
std::string Worded(FoundBy by);

// The element with this id of ours; none when the page has it no more.
std::optional<browser::Element> ElementOf(const forms::Run& run, std::string_view id);
// Whether an element that fits the selector shows, and whether one does that has text of its own.
bool Shows(const forms::Run& run, std::string_view selector);
bool ShowsText(const forms::Run& run, std::string_view selector);
// Until one shows; false when the time is over or the run has ended.
bool WaitVisible(const forms::Run& run, std::string_view selector, Duration limit);
// Until the page is complete, but for pictures that don't arrive.
void WaitLoad(const forms::Run& run, Duration limit = 30s);

// The application form that a page shows whose site nobody has described.
struct FoundForm {
  std::string Root;          // a selector; empty when there is none
  int Fields = 0;            // that can be filled in
  bool File = false;         // one of them takes a file
  bool Application = false;  // it looks like an application form
  std::string Begins;    // or its first step: "asks" about a person, only "leads" on to more, or wants that he "agrees"
  bool Applies = false;  // it leads on, and it or its address speaks of applying
  std::string Wall;      // "login", "account" or empty
  std::string Heading;   // of the page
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
// One look, within 5 seconds; nothing when the page didn't answer. `came`: the posting's own button has led here.
std::optional<FoundForm> FindForm(const forms::Run& run, bool came = false);

// What stands where the form should be: ErrLoginWall, ErrCaptchaWall, or ErrFormNotFound itself, which names none.
Error WallOf(const forms::Run& run);
// The same once nothing on the page leads to a form. What the site answered with counts, too: an error, another page.
Error WhyNoForm(const forms::Run& run);
inline const Error ErrTurnedAway =
    adapters::EndsAs(adapters::Kind("captcha"), adapters::ErrFormNotFound.text() + ": the site doesn't let the app in",
                     {adapters::ErrFormNotFound});
inline const Error ErrWayMissing = adapters::EndsAs(
    adapters::Kind("no_form"), adapters::ErrFormNotFound.text() + ": the way to it ends at a page that doesn't exist",
    {adapters::ErrFormNotFound});
bool ShowsCaptchaFrame(const forms::Run& run);      // any frame of a captcha service
bool ShowsCaptchaChallenge(const forms::Run& run);  // one that waits for the user's click
// The sentences of a text that say that a posting is closed or gone.
std::vector<std::string> ClosingSentences(std::string_view text);
// Those that the page, whose text this is, says of this posting: it may list others. `applied`: he has just sent his
// application.
std::vector<std::string> SaysClosed(const forms::Run& run, std::string_view text, bool applied);
// Fails where the page has one: with ErrPostingClosed, or with ErrWayMissing when a page is missing behind the posting.
Result<void> StillThere(const forms::Run& run);
// The refusal of a site that is never automated: where an application begins, and where the tab was led to.
Result<void> OffLimits(const Url& start);
Result<void> OffLimits(const forms::Run& run);

// While this is on, clicks reach what lies under a cookie banner; nobody chooses for the user. The form is a selector.
void PassBanners(const forms::Run& run, std::string_view form, bool on);

// A dry run ends with every control disabled that could send: those that fit the selectors or whose text fits the
// pattern (the page's syntax, any letter case), and all submit buttons.
void DisableSending(const forms::Run& run, const std::vector<std::string>& selectors, std::string_view pattern);

// The texts of buttons, as patterns in the page's syntax, for any letter case.
extern const std::string_view SubmitText, NextText, ReviewText;
extern const std::string_view OfferText;  // of those that send, what says the same on a posting: "Apply now"
extern const std::string_view SendWords;  // by which one says that it sends, whatever stands around them
// Beside a sign-in, a profile to make or a file to read it all from: the way in that needs none of them.
extern const std::string_view AvoidText;  // signing in, and other sites' buttons
// Patterns as alternatives of one; empty ones are left out.
std::string AnyOf(const std::vector<std::string_view>& patterns);

}  // namespace quillon::apply
