#pragma once
// Forms that a submit has left open because something waits for the user. Each stays in its hidden tab until the next
// submit of the same job.
#include <mutex>

#include "apply/adapter.h"
#include "base/task.h"

namespace quillon::apply {

// A form that is being filled in.
struct Begun {
  std::shared_ptr<const apply::Adapter> Adapter;
  AdapterInfo Info;
  std::string Variant;          // which variant of the form the adapter has found
  adapters::Identity Reviewed;  // the adapter that made the reviewed dry run
  std::string Address;          // of the posting, or of its form
  std::string Documents;        // see DocumentsOf
  forms::Run Run;
  // Set when the form begins to wait: the page, the step and the time.
  std::string Page;
  int Step = 0;
  std::chrono::steady_clock::time_point Until;

  // Whether another submit would fill in the same form with the same answers and files.
  bool IsSame(const Begun& other) const;
};
std::string DocumentsOf(const answers::Applicant& applicant);  // a digest of the files that go with the application

// Any thread may call it.
class WaitingForms {
 public:
  ~WaitingForms() { life_.cancel(); }
  // Keeps a form if the next submit can go on with it, which the outcome tells.
  void Keep(const std::shared_ptr<Begun>& form, const forms::Outcome& outcome);
  std::shared_ptr<Begun> Take(std::string_view job);  // gives the job's form back; null when none waits
  void Close(std::string_view job) { (void)Take(job); }
  // Closes the forms that wait on the site of this address. Called when another application begins there, because many
  // sites keep only one application of each visitor.
  void CloseAt(const std::string& address);

 private:
  std::mutex mutex_;
  std::vector<std::shared_ptr<Begun>> forms_;  // the oldest first
  const Context life_;
  TaskGroup tasks_;
};

}  // namespace quillon::apply
