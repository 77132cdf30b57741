#pragma once
// What a tab may send, and to whom: by its rules, for a while, and with the final click.
#include "base/pattern.h"
#include "guard/rules.h"
#include "guard/sent.h"

namespace quillon::guard::detail {

using Patterns = std::vector<std::shared_ptr<const Pattern>>;
Patterns compiled(const std::vector<std::string>& patterns);  // leaves out those that don't compile

// Services that check whether a person is there. A submit may send to them before its click.
bool isCaptcha(const Url& address);

class Permissions {
 public:
  explicit Permissions(const Rules& rules);

  bool submits() const { return submits_; }
  bool savesAnswers() const { return !saves_.empty(); }
  bool isOwn(std::string_view host) const;  // see Rules::Own
  // Whether data for a site may go to this host. Hosts under one domain may belong to different companies. So the page
  // must have asked this host before, or its name must say that it serves the whole site ("api.", "apply.").
  bool serves(std::string_view host, std::string_view site) const;
  void meet(const std::string& host) { met_.insert(host); }  // the page has asked it before the click
  bool withholds(const Url& address) const;                  // it contains one of Rules::Withheld

  void setDestination(AddressTest test) { destination_ = std::move(test); }
  bool mayGoTo(const Url* address) const { return !destination_ || destination_(address); }

  // ---- for a while, see Guard::AddSteps and Guard::AllowUploads ----

  void addSteps(const Patterns& steps, bool whole);
  void endSteps(const Patterns& steps, bool whole);
  bool handsInSteps() const { return wholeSteps_ > 0; }
  void allowUploads(std::string_view form);
  void endUploads() { --uploading_; }
  bool takesFiles() const { return uploading_ > 0; }
  // Whether an address is the one to which the form itself is sent. Many pages have only one address, and tell by its
  // query which part of the page is meant: "?2-1.form" and "?2-1.upload", or nothing and "?handler=upload".
  bool goesToForm(const Url& address) const;
  // Whether a submit may read this address although an unknown page could tell something by it.
  bool mayAsk(const Url& address, std::string_view text) const;

  // ---- the final click, see Guard::OpenForSubmit ----

  void open(const std::vector<std::string>& hosts, const std::vector<std::string>& marks, AddressTest receiver);
  void withdraw() { open_ = false; }
  bool isOpen() const { return open_; }
  bool isReceiver(const Url& address) const;      // it belongs to a site that may get the application
  bool isMarked(std::string_view content) const;  // it contains a mark of the form
  bool takesData() const { return open_ || takesFiles() || !moreSteps_.empty(); }

  // Why this request may be sent; nothing when it may not. The rules' patterns don't hold on a stranger's page.
  std::optional<SentRequest::Reason> reasonFor(const std::string& method, const std::string& address, const Url* url,
                                               bool stranger) const;

 private:
  bool isServed(std::string_view host) const;  // one of the sites for which the tab was opened is reached there

  const bool submits_;
  const std::vector<std::string> own_, withheld_;  // withheld: in lower case; of phone numbers only the digits
  const Patterns uploads_, steps_, saves_;
  std::set<std::string, std::less<>> met_;
  AddressTest destination_, receiver_;
  Patterns moreSteps_;
  int wholeSteps_ = 0, uploading_ = 0;
  std::string form_;  // the address to which the form itself is sent
  bool open_ = false;
  std::vector<std::string> sites_, marks_;
};

}  // namespace quillon::guard::detail
