/*
 * Answers requests for LinkedIn's host from memory, and control calls on localhost that set what
 * the next pages will meet. Answer sorts out control calls and static files first, then holds one
 * mutex while it treats the rest as a sign-in, a deed or a page load. Notices are counters: meets
 * spends one use and names the notice, which then becomes a redirect, a deed's reply or part of
 * the page's state. Deeds and visits pile up until Forget, so a test can read back what the
 * browser did. The private methods expect the mutex to be held already, while the public setters
 * and getters take it themselves.
 */
#include "linkedin_site.h"

#include <array>

#include "base/text.h"

namespace quillon::standins {
namespace {

// Read in both directions: noticeOf goes from name to value, meets and page from value to name. A
// notice without a row here could be neither put by name nor reported.
constexpr std::array<std::pair<std::string_view, Notice>, 13> notices{{{"captcha", Notice::Captcha},
                                                                       {"checkpoint", Notice::Checkpoint},
                                                                       {"restricted", Notice::Restricted},
                                                                       {"unusual", Notice::Unusual},
                                                                       {"signed-out", Notice::SignedOut},
                                                                       {"unavailable", Notice::Unavailable},
                                                                       {"weekly-limit", Notice::WeeklyLimit},
                                                                       {"limit", Notice::Limit},
                                                                       {"near-limit", Notice::NearLimit},
                                                                       {"note-quota", Notice::NoteQuota},
                                                                       {"email", Notice::Email},
                                                                       {"short-notes", Notice::ShortNotes},
                                                                       {"search-limit", Notice::SearchLimit}}};
// The rows must stand in the order of the Layout enum, because page uses the value as an index:
// Renewed is 1 and finds "renewed".
constexpr std::array<std::pair<std::string_view, Layout>, 3> layouts{
    {{"usual", Layout::Usual}, {"renewed", Layout::Renewed}, {"foreign", Layout::Foreign}}};

constexpr std::string_view own = "nora-vale";

// A file that can't be read gives empty text and no error, so a wrong folder shows up as a blank
// page or script.
std::string file(std::string_view name) { return files::read(files::fs::path(LINKEDIN_PAGES) / name).value_or(""); }

// Must run without mutex_, since each method it calls locks it and std::mutex can't be locked
// twice by one thread.
Reply control(LinkedInSite& site, const Request& request) {
  const auto value = json::read<json::Value>(request.Body).value_or(json::Value());
  const std::string_view call = text::withoutPrefix(request.Path, "/stand-in/linkedin/");
  if (call == "deeds") return Reply::json(json::writeIndented(site.Deeds()));
  if (call == "visits") return Reply::json(json::writeIndented(site.Visits()));
  if (call == "forget") return site.Forget(), Reply::json("{}");
  if (call == "accept") return site.Accept(std::string(value["person"].string())), Reply::json("{}");
  if (call == "look") {
    // An unknown layout leaves the current one, but the language is set on each call: without
    // "pt-BR" the pages go back to English.
    const auto layout = layoutOf(value["layout"].string());
    if (layout) site.SetLayout(*layout);
    site.SetPortuguese(value["language"].string() == "pt-BR");
    return Reply::json("{}");
  }
  if (const auto notice = noticeOf(value["notice"].string()); notice && call == "put") {
    // Without a usable "times" the notice stands for INT_MAX uses, in effect until it is taken
    // back; 0 takes it back.
    site.Put(*notice, int(text::integer(value["times"].number()).value_or(INT_MAX)));
    return Reply::json("{}");
  }
  return Reply::json("{\"error\":\"see standins/linkedin/README.md\"}", 404);
}

}  // namespace

std::optional<Notice> noticeOf(std::string_view name) {
  for (const auto& [known, notice] : notices)
    if (known == name) return notice;
  return {};
}
std::optional<Layout> layoutOf(std::string_view name) {
  for (const auto& [known, layout] : layouts)
    if (known == name) return layout;
  return {};
}

LinkedInSite::LinkedInSite() { Forget(); }

// Replaces the count and doesn't add to it: 5 followed by 1 leaves one use.
void LinkedInSite::Put(Notice notice, int times) {
  std::lock_guard lock(mutex_);
  notices_[notice] = times;
}
void LinkedInSite::SetLayout(Layout layout) {
  std::lock_guard lock(mutex_);
  layout_ = layout;
}
void LinkedInSite::SetPortuguese(bool portuguese) {
  std::lock_guard lock(mutex_);
  portuguese_ = portuguese;
}
// Both sets change under one lock, so no page shows the person as invited and connected at once.
// Someone who was never invited becomes connected too.
void LinkedInSite::Accept(const std::string& person) {
  std::lock_guard lock(mutex_);
  invited_.erase(person);
  connected_.insert(person);
}
// Also gives a new site its starting state through the constructor, so the first network is
// defined here alone.
void LinkedInSite::Forget() {
  std::lock_guard lock(mutex_);
  notices_.clear();
  layout_ = Layout::Usual;
  portuguese_ = false;
  invited_ = {"tomas-lind"};
  connected_ = {"ana-reis", "ivo-melo"};
  deeds_.clear();
  visits_.clear();
}
// Returns a copy made under the lock, because another thread may be adding deeds meanwhile.
std::vector<Deed> LinkedInSite::Deeds() const {
  std::lock_guard lock(mutex_);
  return deeds_;
}
std::vector<std::string> LinkedInSite::Visits() const {
  std::lock_guard lock(mutex_);
  return visits_;
}

// The order of the list is the priority, and only the notice found loses a use: with Captcha and
// Checkpoint both standing, Captcha goes first and Checkpoint waits for a later call. The name
// points into the constant table, so it stays valid after the lock is released.
std::optional<std::string_view> LinkedInSite::meets(std::initializer_list<Notice> wanted) {
  for (const Notice notice : wanted)
    if (const auto found = notices_.find(notice); found != notices_.end() && found->second > 0) {
      --found->second;
      for (const auto& [name, known] : notices)
        if (known == notice) return name;
    }
  return {};
}

std::string LinkedInSite::answerDeed(const json::Value& deed) {
  const std::string what(deed["what"].string()), to(deed["to"].string()), text(deed["text"].string());
  if (what == "invitation") {
    // A refused invitation leaves no trace: it enters neither invited_ nor the deeds.
    if (const auto limit = meets({Notice::WeeklyLimit, Notice::Limit}))
      return fmt::format(R"({{"notice":"{}"}})", *limit);
    invited_.insert(to);
  }
  deeds_.push_back({what, to, text});
  // Checked after the deed is recorded, because this invitation does go out. The test on what
  // comes first, so that a message doesn't use up the notice.
  if (what == "invitation" && meets({Notice::NearLimit})) return R"({"notice":"near-limit"})";
  return "{}";
}

std::string LinkedInSite::page(const Request& request, std::string_view notice) {
  json::Writer state;
  state.open('{');
  state.member("notice", notice);
  state.member("layout", layouts[size_t(layout_)].first);
  state.member("own", own);
  state.member("invited", std::vector(invited_.begin(), invited_.end()));
  state.member("connected", std::vector(connected_.begin(), connected_.end()));
  state.member("deeds", deeds_);
  // These are only looked at and not spent, so they stay until they are put to 0 or forgotten.
  // Asking contains first keeps the lookup from adding empty entries to the map.
  for (const auto& [name, known] : notices)  // what its dialogs and searches meet
    if (known == Notice::NoteQuota || known == Notice::Email || known == Notice::ShortNotes ||
        known == Notice::SearchLimit)
      state.member(name, notices_.contains(known) && notices_[known] > 0);
  state.close('}');
  std::string html = text::replaceAll(file("page.html"), "{{language}}", portuguese_ ? "pt-BR" : "en");
  html = text::replaceAll(html, "{{stateJSON}}", state.out);
  return text::replaceAll(html, "{{worldJSON}}", file("world.json"));
}

std::optional<Reply> LinkedInSite::Answer(const Request& request) {
  if (isLocalhost(request.Host) && request.Path.starts_with("/stand-in/linkedin/")) return control(*this, request);
  if (request.Host != "www.linkedin.com" && request.Host != "linkedin.com") return {};
  if (request.Path == "/stand-in/app.js" || request.Path == "/stand-in/forms.js")
    return Reply{.Body = file(request.Path.substr(10)),
                 .Headers = {{"Content-Type", "text/javascript; charset=utf-8"}}};
  if (request.Path == "/stand-in/look.css")
    return Reply{.Body = file("look.css"), .Headers = {{"Content-Type", "text/css; charset=utf-8"}}};

  const auto is = [&](std::string_view place) { return request.Path.starts_with(place); };
  std::lock_guard lock(mutex_);
  // The added "; " lets the cookie match in first place too, while a longer name that merely ends
  // in li_at doesn't.
  const bool signedIn = text::contains(fmt::format("; {}", request.header("Cookie")), "; li_at=");
  if (request.Method == "POST") {
    if (request.Path == "/checkpoint/lg/login-submit") {
      // Signing in ends any remaining uses of the notice; otherwise the next page would sign the
      // member out again.
      notices_.erase(Notice::SignedOut);
      const std::string back(Query::parse(request.Body).get("session_redirect"));
      // A missing target, or one that isn't a path, becomes /feed/. Status 303 makes the browser
      // follow with a GET.
      Reply in = Reply::redirect(back.starts_with("/") ? back : "/feed/", 303);
      in.Headers.push_back(
          {"Set-Cookie", "li_at=stand-in; Path=/; Domain=.linkedin.com; Secure; HttpOnly; Max-Age=8640000"});
      return in;
    }
    if (!signedIn) return Reply{.Status = 401};
    return Reply::json(answerDeed(json::read<json::Value>(request.Body).value_or(json::Value())));
  }
  // A preloaded frame gets the page without a notice; it spends no use and isn't noted as a visit.
  if (is("/preload/") && request.header("Sec-Fetch-Dest") == "iframe") return Reply::html(page(request, ""));
  if (request.header("Sec-Fetch-Dest") != "document") return Reply{.Status = 404};

  // Noted before any redirect, so opening /in/me/ leaves two visits: that address and the profile
  // it leads to.
  visits_.push_back(request.Target);
  if (is("/login") || is("/uas/login") || is("/authwall")) return Reply::html(page(request, ""));
  if (is("/checkpoint/")) {
    // Solved or not, the page stays until the notice is taken back.
    return Reply::html(page(request, request.Query.get("notice")));
  }
  // The login and checkpoint pages have returned by now, so they don't use up this notice. The
  // cookie is cleared only when the notice struck, not when it was missing anyway.
  const bool leaves = meets({Notice::SignedOut}).has_value();
  if (!signedIn || leaves) {
    Reply out = Reply::redirect("/uas/login?session_redirect=" + queryEscaped(request.Target));
    if (leaves)
      out.Headers.push_back({"Set-Cookie", "li_at=; Path=/; Domain=.linkedin.com; Secure; HttpOnly; Max-Age=0"});
    return out;
  }
  // The name travels in the query, and the /checkpoint/ branch shows it from there without
  // spending another use.
  if (const auto check = meets({Notice::Captcha, Notice::Checkpoint, Notice::Restricted}))
    return Reply::redirect(fmt::format("/checkpoint/challenge/AgE1?notice={}", *check));
  // Drops the 7 characters of "/in/me/" and keeps the rest with its query: /in/me/details/skills/
  // becomes /in/nora-vale/details/skills/.
  if (is("/in/me/")) return Reply::redirect(fmt::format("/in/{}/{}", own, request.Target.substr(7)));
  if (request.Path == "/") return Reply::redirect("/feed/");
  // A profile that can't be shown leads to an address of its own.
  if (is("/in/") && !is("/in/unavailable/") && layout_ == Layout::Renewed && meets({Notice::Unavailable}))
    return Reply::redirect("/in/unavailable/");
  return Reply::html(page(request, meets({Notice::Unavailable, Notice::Unusual}).value_or("")));
}

}  // namespace quillon::standins
