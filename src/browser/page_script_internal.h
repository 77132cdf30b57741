#pragma once
// How page scripts get their library: it is made once in each document, and handed to them as their first argument. It
// also keeps them: the browser reads and compiles each one once, and it gets quicker with every call.
#include <string>
#include <string_view>

namespace quillon::browser {

bool isPageScript(std::string_view function);
const std::string& libraryFunction();  // makes it
// Calls a script that the library keeps under this name, and the call that has put it there.
std::string callKept(std::string_view name);
std::string keepAndCall(std::string_view name, std::string_view script);

}  // namespace quillon::browser
