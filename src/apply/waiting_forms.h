#pragma once
// Forms that a submit had to leave because something waits for the user: each stays in its hidden tab, for the next
// submit of that job.
#include <mutex>

#include "apply/adapter.h"
#include "base/task.h"

namespace quillon::apply {

// A form that is being filled in.
struct Begun {
  std::shared_ptr<const apply::Adapter> Adapter;
  AdapterInfo Info;
  std::string Variant;          // that it has chosen while filling
  adapters::Identity Reviewed;  // the adapter of the dry run
  std::string Address;          // of the posting or its form
  std::string Documents;        // see DocumentsOf
  forms::Run Run;
  // Once it waits: where, at which step, and how long.
  std::string Page;
  int Step = 0;
  std::chrono::steady_clock::time_point Until;

  // Whether another submit would fill in the same form in the same way.
  bool IsSame(const Begun& other) const;
};
std::string DocumentsOf(const answers::Applicant& applicant);  // a digest of what goes with an application

// Any thread may call it.
class WaitingForms {
 public:
  ~WaitingForms() { life_.cancel(); }
  // Keeps a form that ended like this, if the next submit can go on with it.
  void Keep(const std::shared_ptr<Begun>& form, const forms::Outcome& outcome);
  std::shared_ptr<Begun> Take(std::string_view job);  // null when there is none
  void Close(std::string_view job) { (void)Take(job); }
  // Those on the site of this address, because another application was begun there: many sites remember one of each
  // visitor.
  void CloseAt(const std::string& address);

 private:
  std::mutex mutex_;
  std::vector<std::shared_ptr<Begun>> forms_;  // the oldest first
  const Context life_;
  TaskGroup tasks_;
};

}  // namespace quillon::apply
