#pragma once
// How scripts get their library. It is created once in each document, and passed to them as their first argument. It
// also keeps the scripts themselves, so that the browser reads and compiles each of them only once.
#include <string>
#include <string_view>

namespace quillon::browser {

bool isPageScript(std::string_view function);
const std::string& libraryFunction();  // creates the library
// The call of a script that the library has kept under this name, and the call that stores it there.
std::string callKept(std::string_view name);
std::string keepAndCall(std::string_view name, std::string_view script);

}  // namespace quillon::browser
