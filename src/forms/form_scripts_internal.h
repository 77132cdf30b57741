#pragma once
// The scripts of this folder, put together as a page runs them.
#include <initializer_list>
#include <string>
#include <string_view>

#include "browser/page_script.h"
#include "forms/scripts_internal.h"

namespace quillon::forms {

// A page function that calls those of other files.
std::string formScript(std::string_view function, std::initializer_list<std::string_view> helpers);
// The same of one that only looks, and changes nothing that it asks about.
std::string lookScript(std::string_view function, std::initializer_list<std::string_view> helpers);
// The helper of those that read a form's questions: questions.js, with the files of its parts.
const std::string& questionsBelow();
// The page script that finds a form's controls.
const std::string& DiscoverScript();

}  // namespace quillon::forms
