#pragma once
// The words on buttons that send an application, for the program and for page scripts, where they are called SENDING.
// They are patterns in JavaScript's syntax, for upper and lower case.
#include <string>
#include <string_view>

namespace quillon::browser {

const std::string& SendingWords();  // words each of which is enough to recognise such a button
const std::string& SendingTexts();  // the whole text of such a button: "Yes, send my application now"
std::string_view OfferingTexts();   // those of them that also stand on the buttons of postings: "Apply now"

}  // namespace quillon::browser
