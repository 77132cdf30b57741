#pragma once
// Puts the scripts of this folder together as a page runs them.
#include <initializer_list>
#include <string>
#include <string_view>

#include "browser/page_script.h"
#include "forms/scripts_internal.h"

namespace quillon::forms {

// A page function together with the functions of other files that it calls.
std::string formScript(std::string_view function, std::initializer_list<std::string_view> helpers);
// The same for a function that only reads the page.
std::string lookScript(std::string_view function, std::initializer_list<std::string_view> helpers);
// The words by which forms mark their questions, as the constant MARKS.
const std::string& marksOfForms();
// The functions that read a form's questions: questions.js and the files that belong to it.
const std::string& questionsBelow();
// The page script that finds a form's controls.
const std::string& DiscoverScript();

}  // namespace quillon::forms
