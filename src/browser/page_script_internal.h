#pragma once
// How page scripts get their library: it is made once in each document, and handed to them as their first argument.
#include <string>
#include <string_view>

namespace quillon::browser {

bool isPageScript(std::string_view function);
const std::string& libraryFunction();  // makes it

}  // namespace quillon::browser
