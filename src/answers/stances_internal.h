#pragma once
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// The option that says yes or no as the answer does, without either word: "That works for me", "Indisponível". It says
// nothing that the question and the other options don't, and there is no second one like it. Or -1.
int chooseStance(std::string_view intent, std::string_view value, const OptionTexts& options,
                 std::string_view question);

}  // namespace quillon::answers
