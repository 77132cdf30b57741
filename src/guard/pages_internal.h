#pragma once
// The pages of a guarded tab and of its pop-ups: which ones there are, what the tab shows, and whose it is now.
#include "base/url.h"
#include "guard/paused_internal.h"

namespace quillon::guard::detail {

class Pages {
 public:
  // ---- what they show ----

  void load(const Paused& paused, const Url& address) {  // a document
    origins_.insert(originOf(address));
    if (!isWhole(paused.frameId)) return;
    if (address.hostName() != host_ || paused.redirectedRequestId != document_) entry_ = paused.request.url;
    host_ = address.hostName();
    document_ = paused.requestId;
  }
  const std::string& host() const { return host_; }    // of the page that the tab shows
  const std::string& entry() const { return entry_; }  // see Guard::Entry
  void enter(std::string_view address) { entry_ = address; }
  // Whether one of them has had this origin. Shared workers are recognised by it, because they have no opener.
  bool hasShown(const Url& address) const { return origins_.contains(originOf(address)); }

  // ---- which ones there are ----

  bool adopt(const std::string& page) {  // by its target; false when the tab is being closed
    if (!closed_) targets_.insert(page);
    return !closed_;
  }
  // Whether a frame is a whole page. The id of its main frame is also that of its target.
  bool isWhole(const std::string& frame) const { return frame.empty() || targets_.contains(frame); }

  // ---- whose they are ----

  void keep() { kept_ = true; }       // for the user, see Guard::Keep
  void giveToUser() { his_ = true; }  // he has opened the tab since
  bool areHis() const { return his_; }
  bool mayLoad() const { return !closed_ && (!kept_ || his_); }
  bool isClosed() const { return closed_; }
  std::optional<std::set<std::string>> close() {  // the pages to close; nothing when that has happened before
    return std::exchange(closed_, true) ? std::nullopt : std::optional(targets_);
  }

 private:
  static std::string originOf(const Url& address) { return address.Scheme + "://" + address.Host; }

  std::string host_, entry_, document_;  // document: the id of the request for the page
  std::set<std::string> targets_;
  std::set<std::string, std::less<>> origins_;
  bool closed_ = false, kept_ = false, his_ = false;
};

}  // namespace quillon::guard::detail
