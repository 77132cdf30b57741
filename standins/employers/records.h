#pragma once
// What arrives at the imitated sites, and what stands in its way.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::standins {

struct Field {
  std::string Name, Value;  // a choice of several: the name several times. JSON: "address.city", "jobs.0.title"
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("value", self.Value);
  }
  bool operator==(const Field&) const = default;
};

struct File {
  std::string Field, Name, Type, Content;
  static void fields(auto& self, auto&& field) {
    field("field", self.Field);
    field("name", self.Name);
    field("type", self.Type);  // the content stays away from JSON
  }
};

// A request of a browser.
struct Received {
  std::string Method, Host, Path, Target;  // Target: path and query as sent
  std::vector<standins::Field> Fields;     // of the body. What is neither form nor JSON is one field without a name
  std::vector<File> Files;
  bool reads() const { return Method == "GET" || Method == "HEAD" || Method == "OPTIONS"; }
  bool holds(std::string_view text) const;  // anywhere in it, files included
  static void fields(auto& self, auto&& field) {
    field("method", self.Method);
    field("host", self.Host);
    field("path", self.Path);
    field("target", self.Target);
    field("fields", self.Fields);
    field("files", self.Files);
  }
};

// What a site knows of an application: all that was saved or sent for it.
struct Application {
  std::string Site;     // "greenhouse", "lever", …; "unknown" for employers' own sites
  std::string Address;  // of the posting
  std::string Person;   // the account on sites that want one
  bool Sent = false;    // a draft otherwise
  std::vector<standins::Field> Fields;
  std::vector<File> Files;                         // attached at the end; what was removed again is gone
  std::string value(std::string_view name) const;  // several are joined by ", "; empty when there is none
  const File* file(std::string_view field) const;
  static void fields(auto& self, auto&& field) {
    field("site", self.Site);
    field("address", self.Address);
    field("person", self.Person);
    field("sent", self.Sent);
    field("fields", self.Fields);
    field("files", self.Files);
  }
};

// Nothing is really sent: the mails of all sites lie here.
struct Mail {
  std::string To, Subject, Text, Code, Link;
  static void fields(auto& self, auto&& field) {
    field("to", self.To);
    field("subject", self.Subject);
    field("text", self.Text);
    field("code", self.Code);
    field("link", self.Link);
  }
};

enum class Obstacle {
  Closed,          // "closed": the posting is gone
  SignInWall,      // "sign-in": an e-mail address and a password in place of the form
  AccountWall,     // "account": an account has to be made first
  CaptchaWall,     // "captcha-wall": a captcha in place of the form
  Captcha,         // "captcha": a box to tick in the form, which isn't taken without it
  EmailedCode,     // "code": after the first click the form stays and asks for a code; see Mails()
  Refused,         // "refused": sending is answered with 422
  RefusedQuietly,  // "refused-quietly": with 200, and an error in the answer
  Silent,          // "silent": sending is never answered
  CookieBanner,    // "cookies": a banner over the button
  LateQuestion,    // "late-question": after the first answer the form asks one more thing, which it needs
  OwnThankYou,     // "own-thank-you": after sending, a page of the employer's own site
  SavedSteps,      // "saved-steps": a form of several steps sends each one before it shows the next
  Chatter,         // "chatter": the page tells another host whatever is typed, in every way it knows
  SlowParts,       // "slow-parts": a form shows seconds before it asks or hears anything
  SlowServer,      // "slow-server": every answer of this address takes seconds, its scripts included
  EndedSession,    // "session-ends": the next save is refused, and the candidate has to sign in again
  KeepsOld,        // "keeps-old": what an earlier visit left can't be deleted
  ShownAgain,      // "shown-again": a step that was saved loads anew, and shows itself once more
  UnsavedAnswer,   // "unsaved": the site doesn't keep a single answer, and says so with 200
  TakesBack,       // "takes-back": the page takes an answer back when the site doesn't save it
  TooMany,         // "too-many": the candidate has applied there too often
};
std::optional<Obstacle> obstacleOf(std::string_view name);

}  // namespace quillon::standins
