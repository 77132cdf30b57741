/*
 * Keeps a list of the requests that were let through, and answers questions about it. An entry is
 * added by send(); redirect(), answer() and hear() find it again by its id and note what the site
 * said, and an unknown id changes nothing. Entries are never removed or reordered, so a place, or
 * an earlier count() used as `since`, stays valid.
 */
#include <algorithm>

#include "guard/site_answers_internal.h"
#include "guard/traffic_internal.h"

namespace quillon::guard::detail {

constexpr size_t MostBlocked = 1000;

void Traffic::send(SentRequest request, const std::string& id) {
  // An id that comes again leads to the newer entry from now on, so redirect() must come before
  // the next request is sent under the same id.
  if (!id.empty()) byId_[id] = sent_.size();
  sent_.push_back(std::move(request));
}

std::optional<size_t> Traffic::placeOf(const std::string& id) const {
  const auto found = byId_.find(id);
  return found == byId_.end() ? std::nullopt : std::optional(found->second);
}

void Traffic::redirect(const std::string& id) {
  if (const auto place = placeOf(id); place && sent_[*place].Status == 0) sent_[*place].Status = 302;
}

void Traffic::answer(const std::string& id, int status) {
  // 0 would mean that the answer is still awaited.
  if (const auto place = placeOf(id)) sent_[*place].Status = status ? status : -1;
}

bool Traffic::isHeard(const std::string& id) const {
  const auto place = placeOf(id);
  return place &&
         (sent_[*place].By == Reason::Save || sent_[*place].By == Reason::Submit || sent_[*place].By == Reason::Upload);
}

void Traffic::hear(const std::string& id, const std::string& body, bool refuses) {
  if (!isHeard(id)) return;
  SentRequest& send = sent_[*placeOf(id)];
  // With `refuses`, Objects stays false and IsDeclined goes by the status alone: a 500 that lists
  // errors may still be a technical failure.
  send.Objects = !refuses && SaysNo(body);
  if (refuses || send.Objects) send.Why = WhyNot(body);
}

void Traffic::refuse(std::string request, bool file) {
  if (blocked_.size() < MostBlocked) blocked_.push_back(std::move(request));
  blockedFiles_ += file;
}

void Traffic::leavePaused(std::string_view type, std::string_view address, const Error& reason) {
  blocked_.push_back(fmt::format("TARGET {} {} (left paused: {})", type, address, reason));
}

bool Traffic::addAside(std::set<std::string> told, size_t size, const ExpectedAnswers& expected) {
  toldAside_.merge(told);
  sizeAside_ += size;
  if (aside_) {
    sent_[*aside_].Told = toldAside_;
    return false;
  }
  // Where no request contained his answers in plain writing, as many bytes as they have may be all of them.
  const size_t whole = expected.Written();
  // If the answers have 120 bytes, pieces of 50, 40 and 30 reach that with the third one.
  const bool untold = size && whole && sizeAside_ >= whole && std::ranges::none_of(sent_, &SentRequest::Marked);
  const bool applies = untold || expected.IsGoodPart(toldAside_);
  // This is the place of the request that is sent next, so the caller must send it before anything
  // else is added. Later calls only update its answers and return false.
  if (applies) aside_ = sent_.size();
  return applies;
}

std::vector<SentRequest> Traffic::submits(size_t since) const {
  std::vector<SentRequest> submits;
  for (size_t i = since; i < sent_.size(); ++i)
    if (sent_[i].By == Reason::Submit) submits.push_back(sent_[i]);
  return submits;
}

bool Traffic::hasPassed(Reason by) const {
  return std::ranges::any_of(sent_, [&](const SentRequest& send) { return send.By == by; });
}

bool Traffic::hasSentFile() const {
  return std::ranges::any_of(sent_, [](const SentRequest& send) {
    // An upload counts once the site has accepted it, a file in another request already while its
    // answer is awaited.
    return send.By == Reason::Upload ? send.IsTaken() : send.File && !send.IsRefused();
  });
}

bool Traffic::hasFileGoneAlong(size_t since) const {
  return since < sent_.size() && std::any_of(sent_.begin() + ptrdiff_t(since), sent_.end(),
                                             [](const auto& send) { return send.File && send.By != Reason::Upload; });
}

bool Traffic::isTaken(const std::string& redirected) const {
  const auto before = placeOf(redirected);
  return std::ranges::any_of(sent_, [&](const SentRequest& send) {
    return send.By == Reason::Submit && !send.Beacon && (send.IsTaken() || (before && &send == &sent_[*before]));
  });
}

std::optional<bool> Traffic::hasApplication(const ExpectedAnswers& expected) const {
  std::set<std::string> taken;
  bool unread = false;
  for (const SentRequest& send : sent_) {
    // A step that has no answer yet counts as if it were taken.
    if (!send.IsTaken() && (send.By != Reason::Step || send.Status != 0)) continue;
    taken.insert(send.Told.begin(), send.Told.end());
    unread |= send.By == Reason::Submit && (send.Unread || (send.Beacon && send.Long));
  }
  using enum ExpectedAnswers::Share;
  const auto share = expected.ShareOf(taken);
  if (expected.Telling() == 0 || share == Most || (share == Half && hasSentFile())) return true;
  // Nothing means undecided: half of the answers without a file, or fewer with a file or an
  // unreadable submit.
  return unread || share == Half || hasSentFile() ? std::nullopt : std::optional(false);
}

bool Traffic::hasHandedIn(const ExpectedAnswers& expected) const {
  const auto isKept = [](const SentRequest& send) { return send.AsForm && !send.IsDeclined(); };
  // Something must have been kept since leadOn(), but the answers are then added up from the very
  // first request.
  if (std::none_of(sent_.begin() + ptrdiff_t(ledOn_), sent_.end(), isKept)) return false;
  std::set<std::string> told;
  for (const SentRequest& send : sent_) {
    if (!isKept(send)) continue;
    // His file is enough by itself, even if the request failed with a 500.
    if (send.HoldsFile) return true;
    if (send.By == Reason::Step && send.IsRefused()) continue;
    told.insert(send.Told.begin(), send.Told.end());
  }
  return told.size() > 1 && expected.IsGoodPart(told);  // an e-mail address alone is no application
}

}  // namespace quillon::guard::detail
