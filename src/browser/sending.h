#pragma once
// What buttons say that send an application: for the program, and for the library of page scripts, which knows it as
// SENDING. Patterns in a page's syntax, for any letter case.
#include <string>
#include <string_view>

namespace quillon::browser {

const std::string& SendingWords();  // by one of which each of them says so
const std::string& SendingTexts();  // all that a button may say: "Yes, send my application now"
std::string_view OfferingTexts();   // what of that a posting says as well: "Apply now"

}  // namespace quillon::browser
