#pragma once
// What a candidate says of his conditions in his own words. A sentence of which a word isn't understood limits nothing
// by itself.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"

namespace quillon::judge {

// The kinds of job for which people want different pay: "CLT" and "permanent", "PJ" and "CIS", nights, with a room, by
// the hour or for a time.
enum class JobKind { Any, Employed, Contractor, Nights, Days, Housed, Remote, Onsite, Casual };

// Nothing where a posting leaves it open.
std::optional<bool> IsOf(const jobs::Job& job, JobKind kind);

// The lowest pay that he accepts.
struct PayLimit {
  int64_t Least = 0;
  std::string Currency;        // empty: his own
  std::string Interval;        // as in jobs::Compensation; empty when he doesn't say it
  JobKind For = JobKind::Any;  // only for jobs of this kind
  bool Open = false;           // he names an exception that wasn't understood
  bool operator==(const PayLimit&) const = default;
};

struct Wish {
  std::string Text;           // one sentence, or the part of it that isn't about pay
  std::vector<PayLimit> Pay;  // from "PJ só acima de 9 mil por mês"; empty when the sentence also says something else
  bool Excepted = false;      // its sentence names an exception: nothing in it refuses a job outright
};
std::vector<Wish> WishesIn(std::string_view text);

// The first of the service's concerns about a job that is about one of the candidate's conditions, and uses the same
// words as the condition and the posting. Empty when there is none.
std::string_view ConcernAboutWish(const jobs::Job& job, const std::vector<std::string>& concerns,
                                  std::string_view wishes);

}  // namespace quillon::judge
