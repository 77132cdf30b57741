#pragma once
// Options that stand against each other without saying yes or no.
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// How a normalised option stands to what is asked: a yes unless it denies something. One that makes a condition is
// neither.
Polarity stanceOf(std::string_view normal);

// The yes or the no of two options, one of which denies what the other says: "I meet this; I don't meet this". Or -1.
int chooseSide(bool yes, const OptionTexts& options);

// "Wouldn't be a problem; Would be a problem", where the question speaks of none: the first one is the yes. Or -1.
int chooseByProblem(bool yes, const OptionTexts& options, std::string_view question);

// The option that says yes or no as the answer does, without either word: "That works for me", "Indisponível". It says
// nothing that the question and the other options don't, and there is no second one like it. Or -1.
int chooseStance(std::string_view intent, std::string_view value, const OptionTexts& options,
                 std::string_view question);

}  // namespace quillon::answers
