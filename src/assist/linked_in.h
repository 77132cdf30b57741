#pragma once
// All LinkedIn features, each after those that it uses. They live from the opening of the database to the program's
// end.
#include "assist/found_jobs.h"
#include "assist/numbers.h"
#include "assist/outreach.h"
#include "assist/recruiters.h"
#include "assist/suggestions.h"

namespace quillon::assist {

class LinkedIn {
 public:
  explicit LinkedIn(Outside outside);  // starts nothing
  // Ends what runs, closes the browser and refuses everything afterwards. The destructor waits until it has ended.
  void Close() { assistant_->Close(); }
  // The next user is another person: what runs ends, and the sign-in in the window goes.
  Result<void> ForgetPerson();

 private:
  const Outside outside_;
  std::unique_ptr<linkedin::Assistant> assistant_;

 public:
  assist::Warnings Warnings{outside_};
  assist::Pacing Pacing{outside_, Warnings};
  assist::Steps Steps{outside_, *assistant_, Warnings, Pacing};
  assist::SignIns SignIns{outside_, *assistant_, Warnings, Steps};
  assist::Reads Reads{outside_, *assistant_, Warnings, Steps, SignIns};
  assist::Suggestions Suggestions{outside_, Warnings, Pacing, Steps};
  assist::Outreach Outreach{outside_, Warnings, Pacing, Steps};
  assist::Recruiters Recruiters{outside_, Warnings, Reads};
  assist::Numbers Numbers{outside_, Reads, Steps, SignIns};
  assist::FoundJobs FoundJobs{outside_, *assistant_, Warnings, Reads};
};

}  // namespace quillon::assist
