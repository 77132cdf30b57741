#pragma once
// What the imitated sites share: the postings, the pages' files, the accounts, the mails, the obstacles, and the shelf
// where everything ends up. A site is one function that answers a visit, or nothing when the address isn't its own.
#include <deque>
#include <map>
#include <mutex>

#include "boards/boards.h"
#include "employers/body_internal.h"

namespace quillon::standins {

std::string pageFile(std::string_view name);  // of this folder; empty when there is none

// What stands for {{name}} in a page's file. Names that end in "HTML" or "JSON" stand as they are, the others escaped.
// {{Name|Nome}} is a text in the page's language.
using Values = std::map<std::string, std::string, std::less<>>;

// What becomes of an application that was sent.
struct Verdict {
  enum Kind { Taken, Refused, NeedsCode, Unanswered } How = Taken;
  std::string Problem;   // what the person is told
  std::string ThankYou;  // where the employer wants people to go afterwards; empty: the site's own page
  std::string Pending;   // what a code belongs to
  int Status = 200;
  // For pages that send by script: {"thankYou":"…"}, {"problem":"…"} or {"needsCode":true}.
  Reply json() const;
};

struct Office {
  Office(Boards& allBoards, size_t requestsKept) : boards(allBoards), remembered(requestsKept) {}

  Boards& boards;
  const size_t remembered;
  mutable std::recursive_mutex mutex;  // of all that changes
  std::deque<Received> requests;
  std::vector<Application> applications;
  std::vector<Mail> mails;

  // ---- pages ----
  // A file of this folder, filled in. Every page also gets common/common.js and the names of its obstacles.
  Reply page(const Visit& visit, const std::string& file, const Values& values = {}, bool portuguese = false);
  // The open posting at an address; at the company "acme" there always is one.
  std::optional<ShownPosting> posting(const Visit& visit) const;
  Values valuesOf(const ShownPosting& posting) const;  // title, company, place, textHTML, number

  // ---- what arrives ----
  std::vector<Application> drafts() const;
  void forget();
  // Keeps an upload under the address that the page will name it by.
  void store(File file, const std::string& address);
  // Decides about an application. A field whose value is the address of an upload becomes that file. A code goes to
  // `email`; without one there is none.
  Verdict send(const Visit& visit, Application application, const std::string& email);
  // The same for a form that the browser sends itself: answers the page that follows, which is `thanks`, or the form
  // again, with a value "refusal" in the site's own words.
  Reply sendForm(const Visit& visit, Application application, const std::string& form, Values values,
                 const std::string& thanks, bool portuguese = false);
  // Drafts: what a person has saved for a posting, piece by piece. `body` is JSON; the piece is its member.
  struct Whose {
    std::string Site, Address, Person;
    auto operator<=>(const Whose&) const = default;
  };
  void save(const Whose& whose, const std::string& piece, std::string_view body, std::string_view member);
  std::string saved(const Whose& whose) const;      // all pieces, as a JSON object
  std::string lastSaved(const Whose& whose) const;  // the piece's name
  bool sent(const Whose& whose) const;
  Verdict sendDraft(const Visit& visit, const Whose& whose);

  // ---- people ----
  struct Account {
    std::string Password;
    std::string Unconfirmed;  // the e-mailed code that is still awaited
  };
  std::map<std::string, Account> accounts;       // by site and e-mail address: "gupy nora@example.com"
  std::string open(const std::string& account);  // signs in; the answer goes into a cookie
  std::optional<std::string> signedIn(std::string_view cookie) const;  // the account
  std::string write(Mail mail);                                        // with a fresh code, which it answers

  // ---- obstacles ----
  struct Standing {
    Obstacle What;
    std::string Match;
    int Times;
  };
  std::vector<Standing> obstacles;
  bool meets(Obstacle obstacle, const std::string& hostAndPath, bool count = true);

 private:
  void attach(Application& application) const;  // uploads in place of their addresses
  struct Draft {
    std::map<std::string, json::Value> pieces;
    std::string last;
  };
  std::map<Whose, Draft> drafts_;
  std::map<std::string, File> stored_;
  std::map<std::string, std::string> sessions_;
  struct Pending {
    std::string code;
    Application application;
  };
  std::map<std::string, Pending> pending_;
};

// The sign-in page of a site where one account serves all employers. Any e-mail address is let in; a tab that opens it
// with
// "?email=ADDRESS" is signed in at once.
struct Portal {
  std::string Site, Cookie, Domain;
};
Reply answerPortal(Office& office, const Visit& visit, const Portal& portal);

// The sites, each in a file of its own.
std::optional<Reply> answerGreenhouseForm(Office& office, const Visit& visit);
std::optional<Reply> answerLeverForm(Office& office, const Visit& visit);
std::optional<Reply> answerAshbyForm(Office& office, const Visit& visit);
std::optional<Reply> answerWorkdayForm(Office& office, const Visit& visit);
std::optional<Reply> answerSmartRecruitersForm(Office& office, const Visit& visit);
std::optional<Reply> answerGupyForm(Office& office, const Visit& visit);
std::optional<Reply> answerSolidesForm(Office& office, const Visit& visit);
std::optional<Reply> answerOwnSite(Office& office, const Visit& visit);  // of an employer; all other sources too
std::optional<Reply> answerStorage(Office& office, const Visit& visit);  // where pages put files beforehand
std::optional<Reply> answerCaptcha(Office& office, const Visit& visit);  // the providers' frames

}  // namespace quillon::standins
