#pragma once
// LinkedIn, imitated under its real host name: one member's account with his profile, his network, companies, people
// and jobs. It takes whatever he saves or sends, and shows every warning on request.
//
//   standins::LinkedInSite site;
//   auto proxy = standins::Server::start({.Certificates = authority}, [&](const auto& request) {
//     return site.Answer(request).value_or(standins::Reply{.Status = 404});
//   });
//   …                                       // sign in at https://www.linkedin.com/login, with any address and password
//   site.Put(standins::Notice::WeeklyLimit);  // the next invitation meets it
//
// README.md tells who is there and how true the pages are.
#include <climits>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "server/server.h"

namespace quillon::standins {

enum class Notice {
  Captcha,      // "captcha": a security check in place of the next page
  Checkpoint,   // "checkpoint": it wants a code from the member's e-mail
  Restricted,   // "restricted": the account is restricted
  Unusual,      // "unusual": "we noticed unusual activity", over the next page
  SignedOut,    // "signed-out": the session has ended
  Unavailable,  // "unavailable": there is no such page
  WeeklyLimit,  // "weekly-limit": sending an invitation is refused
  Limit,        // "limit": the same, without a word about the week
  NearLimit,    // "near-limit": the invitation goes, and a dialog says that the week's limit is near
  NoteQuota,    // "note-quota": no further note this month
  Email,        // "email": connecting asks for the person's e-mail address
  ShortNotes,   // "short-notes": a note takes 200 characters
  SearchLimit,  // "search-limit": people searches find nobody until the month ends
};
std::optional<Notice> noticeOf(std::string_view name);

// How the pages are built.
enum class Layout {
  Usual,    // "usual": the older of the two builds that live side by side
  Renewed,  // "renewed": the newer one
  Foreign,  // "foreign": other words too
};
std::optional<Layout> layoutOf(std::string_view name);

// Something that the member's browser sent.
struct Deed {
  std::string What;  // "headline", "about", "experience", "skill", "project", …, "invitation", "message"
  std::string To;    // the person or the position
  std::string Text;
  static void fields(auto& self, auto&& field) {
    field("what", self.What);
    field("to", self.To);
    field("text", self.Text);
  }
  bool operator==(const Deed&) const = default;
};

class LinkedInSite {
 public:
  LinkedInSite();
  // Nothing for a host that isn't its own. From any thread. Also answers the control calls of README.md at the proxy's
  // own address.
  std::optional<Reply> Answer(const Request& request);

  void Put(Notice notice, int times = INT_MAX);
  void SetLayout(Layout layout);
  void SetPortuguese(bool portuguese);
  void Accept(const std::string& person);  // his invitation
  void Forget();                           // all of that, and whatever was sent

  std::vector<Deed> Deeds() const;
  std::vector<std::string> Visits() const;  // the pages opened: path and query

 private:
  std::string answerDeed(const json::Value& deed);
  std::string page(const Request& request, std::string_view notice);
  std::optional<std::string_view> meets(std::initializer_list<Notice> notices);  // the name of the first that stands

  mutable std::mutex mutex_;
  std::map<Notice, int> notices_;
  Layout layout_ = Layout::Usual;
  bool portuguese_ = false;
  std::set<std::string> invited_, connected_;
  std::vector<Deed> deeds_;
  std::vector<std::string> visits_;
};

}  // namespace quillon::standins
