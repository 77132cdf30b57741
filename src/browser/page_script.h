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

// The function as Tab::Call and Element::Call take it: they hand it the library, which each document gets once. Make it
// once, not for each call.
std::string PageScript(std::string_view function);
// A function that only looks, and so asks each element each thing once.
std::string Looking(std::string_view function);

}  // namespace quillon::browser
