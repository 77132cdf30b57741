#pragma once
// What was decided when the program was built.
#include <string_view>

namespace quillon::app {

std::string_view Version();  // "0.1.13"
bool DevelopmentBuild();     // lets the user choose the Quillon service

}  // namespace quillon::app
