#pragma once
// Times of the day, in minutes after midnight.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::answers {

// "7:15 AM", "07:15", "19h30", "7.15 Uhr", "8 pm", "noon". Nothing for any other text, a number alone among them.
std::optional<int> ReadTime(std::string_view text);
// How it may be written: "07:15", "7:15 AM", "07:15 AM".
std::vector<std::string> TimeWritings(int time);

}  // namespace quillon::answers
