#pragma once
// The days of the week, by their names in the languages of most forms.
#include <array>
#include <optional>
#include <span>
#include <string_view>

namespace quillon::answers {

using Week = std::array<std::string_view, 7>;
std::span<const Week> weeks();

// "Tuesday", "Tuesdays", "terça-feira", or its first letters where no other day begins with them.
std::optional<size_t> dayIn(std::string_view normal, const Week& week, bool whole);
bool isWeekday(std::string_view normal);  // in any of them

}  // namespace quillon::answers
