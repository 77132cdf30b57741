#pragma once
// What a candidate's own sentences limit. Each is read once: what it is about, from which value on, and for which jobs.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "service/subjects.h"

namespace quillon::standins {

struct Limit {
  enum Kind {
    about,       // one of the subjects
    own,         // what only his own words name
    need,        // the same, and he can't do without it
    employed,    // he wants to be employed
    contractor,  // he wants to be none
    distance,    // how far it is from his home
    pay          // the least that he takes
  };
  Kind Is = own;
  const Subject* About = nullptr;
  std::optional<double> Value;      // how much of it he takes; nothing: none at all
  bool Least = false;               // he takes it from this value on, not up to it
  bool Whole = true;                // every word was understood; otherwise it refuses nothing by itself
  std::vector<const Subject*> For;  // only jobs that speak of these
  std::optional<Kind> Contract;     // only jobs of this kind of contract
  std::string Currency;             // of the pay; empty where he doesn't say it
  bool Hourly = false;
  bool Either = false;  // "38,000 or 20 an hour": the latter only where one is paid by the hour
  // Words of his own: what it is, what makes it good again ("unless"), and where alone it is good ("only in the
  // north").
  std::vector<std::string> Named, Unless, Within;
};

struct Limits {
  std::vector<Limit> All;
  std::vector<std::string> Open;  // sentences that limit something which nobody here knows
};
// `among`: the text tells other things, too, and only what it plainly refuses is a limit.
Limits LimitsIn(std::string_view wishes, bool among = false);

// Kinds of contracts. The words of `loosely` are also said of other people and of products.
struct ContractKind {
  std::string_view plainly, loosely;
};
extern const ContractKind Permanent, Passing;

}  // namespace quillon::standins
