#pragma once
// A page that nobody has described, with the candidate's answers in it. It may ask only for what it knew before, so
// that it can tell nobody what it has read.
#include "base/json.h"
#include "guard/named_internal.h"
#include "guard/paused_internal.h"

namespace quillon::guard::detail {

class Stranger {
 public:
  void fillsIn(bool unknown) { unknown_ = unknown; }  // whether the form is an unknown site's
  // An answer is put into the form. True for the first one that an unknown site's page gets.
  bool lend();
  bool isLent() const { return lent_; }
  void type(std::string_view text) { named_.Type(text); }  // he searches for this

  // ---- before his first answer ----

  void ask(const Url& address) {
    if (!lent_) named_.Ask(address);
  }
  void await(const std::string& request) {
    if (!lent_) unanswered_.insert(request);
  }
  void answered(const std::string& request) { unanswered_.erase(request); }
  bool waits() const { return !unanswered_.empty(); }  // for an answer to what it asked before
  void hear(const Paused& paused, const std::string& body);

  // ---- since then ----

  bool says(const Url& address) { return named_.Says(address); }  // it contains nothing new
  bool saysHost(const Url& address) const { return named_.SaysHost(address); }
  // What becomes of a request that says nothing new; nothing when it may pass. `again`: it may be repeated.
  std::optional<Verdict> spare(const Paused& paused, const Url& address, bool again);
  json::Raw recalled(const Paused& paused) const;  // the command that gives the page an earlier answer
  size_t choices() const { return choices_; }      // see Guard::Choices
  // The headers that may go with a request after those were removed into which the page could write what it reads, such
  // as its own address. Nothing when all may stay.
  std::optional<std::vector<Paused::Header>> quietHeaders(const Paused& paused, bool reads);

 private:
  struct Brought {
    int Status = 0;
    std::vector<Paused::Header> Headers;
    std::string Body;
  };
  bool unknown_ = false, lent_ = false;
  Named named_;
  std::set<std::string> unanswered_;                     // ids of requests
  std::map<std::string, Brought, std::less<>> brought_;  // the answers that the page got before, by Named::Timeless
  size_t broughtSize_ = 0, choices_ = 0;
};

}  // namespace quillon::guard::detail
