#pragma once
#include <optional>
#include <string_view>

namespace quillon::app {

// A file of the interface, which is packed into the program; "index.html" is the page itself.
std::optional<std::string_view> PageFile(std::string_view path);

}  // namespace quillon::app
