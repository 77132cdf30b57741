#pragma once
// Some countries count their qualifications, each in its own way: a bachelor's degree is level 6 in Britain and level 7
// in New Zealand.
#include <set>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// A degree as he calls it, with how high it counts and where he lives.
struct Earned {
  std::string_view degree;
  std::set<int> ranks;
  std::string_view home = {};
};
// The option for it among numbered levels, or -1. What they count is told by the question or by an option, else by the
// country of the job.
int chooseNumbered(const Earned& earned, const OptionTexts& options, std::string_view question,
                   std::string_view country = {});

}  // namespace quillon::answers
