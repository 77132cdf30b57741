#pragma once
// What a guarded tab has sent, and what became of it.
#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace quillon::guard {

// A request that did more than read, and was let through.
struct SentRequest {
  std::string Method, URL;
  int Status = 0;  // 0 while no answer is known; -1 when the request failed without one
  enum class Reason { Upload, Step, Captcha, Save, Submit } By = Reason::Upload;
  bool File = false;  // it contains a file
  // a request of the kind Submit that contains one of his answers, or a mark (see Guard::OpenForSubmit)
  bool Marked = false;
  std::set<std::string> Told;  // the ids of his answers that it contains, see ExpectedAnswers
  bool Unread = false;         // it may contain all of them in an encoding that only the page can read
  bool Long = false;           // it is at least as long as all of them together
  bool Beacon = false;         // the page doesn't wait for the answer
  bool Objects = false;        // the site's answer lists errors, even if its status says success
  std::string Why;             // the site's error message
  bool AsForm = false;     // it was sent like an application: a step of a form on an unknown site, or the form itself
  bool HoldsFile = false;  // the same, and it contains his file
  bool IsTaken() const { return Status >= 200 && Status < 400 && !Objects; }
  bool IsRefused() const { return Status < 0 || Status >= 400 || Objects; }
  // Whether the site has refused the content. Any other failure may only be technical: some old sites store the
  // application first, and then fail to show their page of thanks.
  bool IsDeclined() const {
    constexpr int objections[] = {400, 401, 409, 410, 422};
    return Objects || std::ranges::find(objections, Status) != std::end(objections);
  }
};

struct SendOutcome {
  bool Seen = false;                   // something was sent to a site for which the guard was opened
  bool Accepted = false;               // the site has answered a part of it with a status from 200 to 399
  bool Waiting = false;                // a part of it has no answer yet
  std::optional<SentRequest> Refused;  // the first one that failed, or was answered with 400 or more
};

// What has happened to the answers, on a site that saves each one as soon as it is set.
struct SavedAnswers {
  bool Waiting = false;              // some requests have no answer yet
  std::vector<std::string> Unsaved;  // labels of the answers that the page hasn't sent
  std::vector<std::string> Refused;  // labels of the answers that the site has refused
  // labels of the answers in whose place the page wanted to send something else; that was held back
  std::vector<std::string> Others;
};

}  // namespace quillon::guard
