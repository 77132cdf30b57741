#pragma once
#include <string_view>

namespace quillon::net {

// "Not Found" for 404; empty for a number that means nothing.
std::string_view StatusText(int status);

}  // namespace quillon::net
