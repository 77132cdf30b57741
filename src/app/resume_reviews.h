#pragma once
// A résumé is read again: what it says differently is shown to the user, and nothing in his profile changes until he
// has decided. What he turned down stays turned down at later imports. The last import can be taken back as long as
// nothing else has changed the profile since.
//
//   auto review = TRY(reviews.Preview(context, store, file, status));
//   auto done = TRY(reviews.Apply(store, review.Token, decisions));
//
// One review is open at a time: a new one takes its place. Only one of these operations runs at a time; the caller sees
// to that. Cancel may come at any moment.
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/context.h"
#include "base/files.h"
#include "profile/import_review.h"
#include "store/store.h"

namespace quillon::app {

struct ResumeReview {
  std::string Outcome;  // "review" or "cancelled"
  std::string Token, File;
  std::vector<profile::Change> Changes;
  int64_t Hidden = 0;                // changes that the user turned down at an earlier import
  std::vector<std::string> LeftOut;  // lines of the résumé that have no place in a profile
  static void fields(auto& self, auto&& field) {
    field("outcome", self.Outcome);
    field("token", self.Token);
    field("file", self.File);
    field("changes", self.Changes);
    field("hidden", self.Hidden);
    field("leftOut", self.LeftOut);
  }
};

// The lines of a résumé of which neither the profile that was read from it nor his achievements say anything.
Result<std::vector<std::string>> LeftOut(store::Store& store, std::string_view resume, const profile::Profile& read);

class ResumeReviews {
 public:
  struct Options {
    std::mutex& Editing;  // held while the profile is read, changed and written
    std::function<Result<profile::Profile>(const Context&, std::string_view text)> Extract;  // by the service
  };
  explicit ResumeReviews(Options options) : options_(std::move(options)) {}
  ~ResumeReviews() { Cancel(""); }

  // Reads the file and compares. `status` hears "reading_file", then "extracting", and at the end "done" or "error".
  Result<ResumeReview> Preview(const Context& context, store::Store& store, const files::fs::path& file,
                               const std::function<void(std::string_view)>& status);
  struct Applied {
    int64_t Count = 0;                   // of changes
    std::optional<ResumeReview> Review;  // the profile had changed meanwhile: nothing was applied, look again
  };
  Result<Applied> Apply(store::Store& store, std::string_view token, const std::vector<profile::Decision>& decisions);
  void Cancel(std::string_view token);  // an empty one means any
  Result<void> Undo(store::Store& store);

 private:
  struct Pending {
    std::string token;
    files::fs::path copy;  // of the chosen file, which may be gone when the user has decided
    std::string name;
    profile::Profile next;
    std::string base;  // fingerprint of the profile that the changes were made from
    std::vector<profile::Change> changes;
    int64_t hidden = 0;
    std::vector<std::string> leftOut;
    ~Pending();
    ResumeReview review() const;
  };
  static Result<void> compare(store::Store& store, Pending& pending);

  const Options options_;
  std::mutex mutex_;  // guards which one is pending
  std::shared_ptr<Pending> pending_;
};

}  // namespace quillon::app
