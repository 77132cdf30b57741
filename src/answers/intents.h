#pragma once
// What a field asks for: its intent, found from what is written about it.
#include <string>
#include <string_view>
#include <vector>

#include "answers/intent_names.h"

namespace quillon::answers {

// Whether a text is the name of an intent.
bool KnownIntent(std::string_view text);

// The intent of a control of this kind ("text", "select", …, see Control::Kind) from what is written about it, the most
// telling text first. Empty when nothing tells it.
std::string_view Classify(std::string_view kind, const std::vector<std::string_view>& texts);
// All that the rules find in these texts, in the same order.
std::vector<std::string_view> Guesses(std::string_view kind, const std::vector<std::string_view>& texts);

// Whether only the candidate may answer: neither a similar question's answer nor the service's may stand in.
bool OnlyHis(std::string_view intent);

// The words that the rules know for a value of the attribute autocomplete; empty for any other.
std::string_view AutocompleteLabel(std::string_view autocomplete);

// Whether a field wants a few sentences rather than a fact.
bool OpenQuestion(std::string_view label, std::string_view fieldType);

}  // namespace quillon::answers
