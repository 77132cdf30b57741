#pragma once
// Recognises numbers of documents that contain a typing error, by their check digits.
#include <optional>
#include <string_view>

#include "base/error.h"

namespace quillon::forms {

// Whether a text is a valid CPF: eleven digits, of which the last two are computed from the others.
bool IsCPF(std::string_view text);
// What is wrong with a number for a field of this intent, as a message for the user. Nothing when it is right or can't
// be checked.
std::optional<Error> Mistyped(std::string_view intent, std::string_view text);

}  // namespace quillon::forms
