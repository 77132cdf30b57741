#pragma once
// Scripts for foreign pages share one small library (library/*.js): element ids, a search through shadow roots and
// frames, what a person can see, and the text that he reads.
//
//   // forms/find_button.js:  text => { const found = deepAll(document, 'button').find(b => textOf(b) === text); ... }
//   static const std::string script = browser::PageScript(scripts::findButton);
//   const auto id = TRY(tab.Call<std::string>(context, script, "Next"));
//
// An element has the same id in all scripts, for as long as the page keeps it: its attribute "data-ql-id".
#include <string>
#include <string_view>

namespace quillon::browser {

// Prepares a function for Tab::Call and Element::Call, which give it the library; each document loads that only once.
// Call this once for each script, not for each use.
std::string PageScript(std::string_view function);
// The same for a function that only reads the page. It may remember what it has found out about each element.
std::string Looking(std::string_view function);

}  // namespace quillon::browser
