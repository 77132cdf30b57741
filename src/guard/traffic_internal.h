#pragma once
// What a tab has sent and what became of it, and what it was kept from sending.
#include <unordered_map>

#include "base/error.h"
#include "guard/expected_answers.h"
#include "guard/sent.h"

namespace quillon::guard::detail {

class Traffic {
 public:
  using Reason = SentRequest::Reason;

  // ---- what happens ----

  void send(SentRequest request, const std::string& id = {});  // it is let through; web sockets have no id
  void redirect(const std::string& id);                        // the site's answer leads elsewhere
  void answer(const std::string& id, int status);
  void hear(const std::string& id, const std::string& body, bool refuses);  // the text of the site's answer
  void refuse(std::string request, bool file);
  // a frame or pop-up that couldn't be guarded, and was never run
  void leavePaused(std::string_view type, std::string_view address, const Error& reason);
  void leadOn() { ledOn_ = sent_.size(); }  // see Guard::LeadsOn
  // Adds up what was sent in addresses and on web sockets, because a form can leave there in pieces, or encoded: his
  // answers, and how many bytes can contain more of them. True when all of it now amounts to the application. The
  // request that is sent next stands for it, and gets the answers that follow.
  bool addAside(std::set<std::string> told, size_t size, const ExpectedAnswers& expected);
  const std::set<std::string>& toldAside() const { return toldAside_; }

  // ---- what has happened ----

  size_t count() const { return sent_.size(); }
  const SentRequest& at(size_t place) const { return sent_[place]; }
  std::vector<SentRequest> submits(size_t since) const;
  // `fits` chooses among the requests that were sent for this reason.
  template <class Fits>
  SendOutcome outcome(Reason by, size_t since, const Fits& fits) const {
    SendOutcome outcome;
    for (size_t i = since; i < sent_.size(); ++i) {
      const SentRequest& send = sent_[i];
      if (send.By != by || !fits(send)) continue;
      outcome.Seen = true;
      outcome.Accepted |= send.IsTaken();
      outcome.Waiting |= send.Status == 0;
      if (!outcome.Refused && send.IsRefused()) outcome.Refused = send;
    }
    return outcome;
  }
  bool isHeard(const std::string& id) const;  // it matters what the site says to this request
  bool hasPassed(Reason by) const;
  bool hasSentFile() const;
  bool hasFileGoneAlong(size_t since) const;  // see Guard::HasFileGoneAlong
  // Whether a site has accepted a part of the application. `redirected`: or has answered this request by leading
  // elsewhere.
  bool isTaken(const std::string& redirected = {}) const;
  std::optional<bool> hasApplication(const ExpectedAnswers& expected) const;  // see Guard::HasApplication
  bool hasHandedIn(const ExpectedAnswers& expected) const;                    // see Guard::HandedIn
  const std::vector<std::string>& blocked() const { return blocked_; }
  size_t blockedFiles() const { return blockedFiles_; }

 private:
  std::optional<size_t> placeOf(const std::string& id) const;

  std::vector<SentRequest> sent_;                 // in the order in which they were let through
  std::unordered_map<std::string, size_t> byId_;  // places in sent_
  size_t ledOn_ = 0;                              // how much was sent before Guard::LeadsOn was called
  std::set<std::string> toldAside_;
  size_t sizeAside_ = 0;
  std::optional<size_t> aside_;  // the place in sent_ that stands for what was sent aside
  std::vector<std::string> blocked_;
  size_t blockedFiles_ = 0;
};

}  // namespace quillon::guard::detail
