#pragma once
// Decides about each request of a guarded tab, by what it may send, what stands in its form, and what it has sent.
#include "guard/pages_internal.h"
#include "guard/permissions_internal.h"
#include "guard/stranger_internal.h"
#include "guard/traffic_internal.h"

namespace quillon::guard::detail {

class Decisions {
 public:
  explicit Decisions(const Rules& rules) : may(rules) {}

  // What a decision depends on, each with a subject of its own. They may also be asked and told directly.
  Permissions may;
  Traffic traffic;
  Stranger stranger;
  Pages pages;

  // ---- requests ----

  Verdict decide(const Paused& paused);
  Verdict refuse(const Paused& paused);
  void answered(const Paused& paused);         // notes the status with which a site has answered
  bool wantsBody(const Paused& paused) const;  // whether hear() must get the answer's text before the page does
  void hear(const Paused& paused, const std::string& body);
  // a message on a web socket, which no request reports
  void say(const std::string& address, std::string_view message);
  // The function of Guard::LookBeforeSending when it must be called before this request is decided, else null.
  std::function<std::string()> looksFirst(const Paused& paused) const;
  bool mayHandIn(const Paused& paused) const;  // whether the request may bring the site some of his data
  std::optional<std::vector<Paused::Header>> quietHeaders(const Paused& paused);  // see Stranger::quietHeaders
  // Whether the host's name may be looked up. A page could write what it reads into the name itself.
  bool namesHost(const Paused& paused) const;
  // A page of an unknown site has his answers, and he hasn't sent them yet.
  bool isLent() const { return stranger.isLent() && !may.isOpen(); }

  // ---- his answers, see the functions of Guard with these names ----

  void fillsIn(const std::string& host) { stranger.fillsIn(!host.empty() && !may.isOwn(host)); }
  // Both return true when an unknown site's page gets the first of his data by it.
  bool lookUp(std::string_view text);
  bool expect(Answer answer);
  void lookBeforeSending(std::function<std::string()> changed) { changed_ = std::move(changed); }
  std::function<std::string()> changed() const { return changed_; }
  void holdBack(std::string label);
  const std::vector<std::string>& heldBack() const { return heldBack_; }
  std::optional<SavedAnswers> saved() const;
  std::optional<bool> hasApplication() const { return traffic.hasApplication(expected_); }
  bool hasHandedIn() const { return traffic.hasHandedIn(expected_); }

 private:
  using Reason = SentRequest::Reason;

  Verdict decideReading(const Paused& paused, const Url* url);
  Verdict decideSending(const Paused& paused, const Url* url);
  Verdict pass(const Paused& paused, Reason reason, std::string_view text, std::set<std::string> told, bool asks);
  bool mayShow(const Paused& paused, const Url* url) const;
  bool isStrange() const;
  bool isRead(const Paused& paused) const;
  bool couldTell(const Paused& paused, const Url& address) const;
  bool keepsFile(const Paused& paused, const Url* url) const;
  bool asksWhatItBrings(const Paused& paused, const Url* url) const;
  bool isOneChoice(const Content& content, std::string_view body) const;
  bool loadsPart(const Content& content) const;
  bool goesAsForm(const Paused& paused, Reason reason) const;
  bool saysOther(const Paused& paused, Reason reason);
  bool holdsAnswers(const Url& address) const;
  bool appliesElsewhere(const Url& address) const;
  bool appliesWithOther(const Url& address);
  std::optional<std::set<std::string>> appliesByReading(const Paused& paused, const Url& address);

  ExpectedAnswers expected_;
  std::function<std::string()> changed_;
  std::vector<std::string> heldBack_;
  // for each answer the place of the request that saves it; nothing for one that was held back
  std::map<std::string, std::optional<size_t>> saved_;
  // What the page read before the click, for each address without its query.
  struct Asked {
    std::set<std::string> Told;
    size_t Size = 0;                               // how many bytes can contain data
    std::set<std::string, std::less<>> Addresses;  // the addresses that were asked for since the click
  };
  std::map<std::string, Asked, std::less<>> asked_;
};

}  // namespace quillon::guard::detail
