#pragma once
// The option that fits an answer. The candidate's answers are free text, the options are the employer's words: where
// none fits for sure, there is no choice (-1), never a guess. Options are given by their labels, in the page's order.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/form.h"
#include "answers/polarity.h"
#include "base/error.h"

namespace quillon::answers {

using OptionTexts = std::vector<std::string>;

int ChooseOption(std::string_view value, const OptionTexts& options);
// The same, for an answer whose intent is known: levels of languages and education are compared by rank, travel by
// percentage, notice by days. An option that adds something of its own is none: "No, but I would move" to "No". What
// the question says itself adds nothing.
int Choose(std::string_view intent, std::string_view value, const OptionTexts& options, std::string_view question = {});
// The option that means this place, or -1: never one in another country, and for the candidate's home town the one in
// his state.
int ChoosePlace(std::string_view place, std::string_view home, const OptionTexts& options);
// The first day that a notice leaves free, as 2027-01-24: who has 30 days' notice can start in 30 days. Empty when the
// text names no time.
std::string DayAfterNotice(std::string_view notice, const Time& now);
// Every option that the answer names ("Design, Sales; Marketing"), in its order.
std::vector<int> ChooseMany(std::string_view value, const OptionTexts& options);

// Whether more than one box of a group may be ticked: not where they say yes and no.
bool TakesSeveral(const Control& control);

// That an answer fits nothing that a field offers.
Error NoOption(std::string_view answer);

// What to pick in a control for an answer: nothing when the answer fits none of its options. An empty list is a success
// too: a lone checkbox whose answer is no stays unticked.
std::optional<std::vector<int>> PickOptions(std::string_view intent, std::string_view value, const Control& control);

}  // namespace quillon::answers
