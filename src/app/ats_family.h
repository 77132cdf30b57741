#pragma once
#include <string_view>

namespace quillon::app {

// The vendor behind an application site, by its domain ("gupy.io"), or "other": reports of broken forms name no
// employer.
std::string_view AtsFamily(std::string_view host);

}  // namespace quillon::app
