#pragma once
// Numbers of documents that say themselves whether they are mistyped.
#include <optional>
#include <string_view>

#include "base/error.h"

namespace quillon::forms {

// Whether these are the eleven digits of a CPF: the last two follow from the others.
bool IsCPF(std::string_view text);
// What is wrong with the number that is to go into a field of this intent, for the user; nothing when that isn't known.
std::optional<Error> Mistyped(std::string_view intent, std::string_view text);

}  // namespace quillon::forms
