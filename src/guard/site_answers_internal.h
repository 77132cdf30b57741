#pragma once
// Reads how sites answer requests, in JSON.
#include <string>
#include <string_view>

namespace quillon::guard::detail {

// Whether an answer reports an error although its status says success: {"errors":[…]}, {"success":false}.
bool SaysNo(std::string_view body);
// The sentences of an answer that say what is wrong: "Phone is missing". Empty when there are none.
std::string WhyNot(std::string_view body);

}  // namespace quillon::guard::detail
