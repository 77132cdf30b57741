#pragma once
// How far a question reaches: "in the last 5 years", "up to 20 kg".
#include <string>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

struct Extent {
  enum Of { Nothing, Past, Weight } of = Nothing;
  double amount = 0;  // in months, or in kilograms
};
struct Extended {
  std::string asks;  // the question without it
  Extent extent;
};
Extended extentIn(std::string_view question);

// Whether an answer to a question that reaches so far is one to the same question that reaches elsewhere. Who never did
// it didn't do it last year, and who lifts 20 kg lifts 15.
// Without a time they ask for all his life.
bool reaches(const Extent& said, Polarity answer, const Extent& asked);

}  // namespace quillon::answers
