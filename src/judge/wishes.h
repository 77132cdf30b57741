#pragma once
// Compares what a posting clearly says about its pay with what the candidate wants. Unclear statements decide nothing.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "judge/said_wishes.h"
#include "profile/profile.h"

namespace quillon::judge {

struct Currency;

// Whether a minimum pay without an interval is meant for a year or for a month. Where pay is usually named by the
// month, an amount that is too small for a year means a month. Unsure when both are possible.
enum class PayTime { Year, Month, Unsure };
PayTime TimeOfWish(int64_t amount, std::string_view currency);
// Whether pay in this currency is usually named by the month.
bool PaidMonthly(std::string_view currency);

// The least that he takes for a job.
struct LeastPay {
  double InAYear;
  const Currency* Money;
  int Hours;  // that are paid in a year, where a posting names pay for an hour
  // Whether it is more than all that a posting may mean by this pay.
  bool IsAbove(const jobs::Compensation& pay) const;
};

// What he wants to be paid, read once for many postings.
class PayWishes {
 public:
  explicit PayWishes(const profile::Preferences& wanted);

  // Whether all pay that the posting names is below his minimum.
  bool PaysTooLittle(const jobs::Job& job) const;

  struct Demands {
    std::vector<LeastPay> Sure;     // he demands each of these for this job
    std::vector<LeastPay> Perhaps;  // he demands it in his own words for the kinds of job that this one may be
  };
  // `pays` is what the posting names (described_pay.h).
  Demands For(const jobs::Job& job, const std::vector<jobs::Compensation>& pays) const;

 private:
  int64_t minimum_;
  std::string currency_;
  std::vector<PayLimit> limits_;  // in his own words
  bool byContract_;               // he names other pay for employees than for contractors
};

// The same for a single posting.
inline bool PaysTooLittle(const jobs::Job& job, const profile::Preferences& wanted) {
  return PayWishes(wanted).PaysTooLittle(job);
}

}  // namespace quillon::judge
