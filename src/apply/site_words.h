#pragma once
// Understands what a site says about an application after the click that sends it. No whole sentences are stored: a
// sentence means "arrived" when it contains a word for the application and a word for receiving, in either order, and
// nothing that denies or postpones it. The words stand in words/answers.txt, and a table tells what they mean together
// (`Sentence::Means`).
#include <cstdint>
#include <string_view>
#include <vector>

namespace quillon::apply {

enum class Says : uint8_t {
  Nothing,
  Arrived,    // "We have received your application", "Thank you for applying"
  Thanks,     // "Thank you!" without saying for what, or with the promise to write to him
  Interest,   // "Thanks for your interest", which many pages say to everybody, or "Your reference is 18272"
  Promises,   // "We'll be in touch"
  Left,       // the candidate must do something before it counts: "Please confirm your e-mail address to complete it"
  Trouble,    // "Your application could not be sent", "Something went wrong"
  Refused,    // "We can't accept your application"
  Otherwise,  // something else was done with the application: "Your application has been saved"
  Sorry,      // it regrets something, perhaps only that it can't answer everybody
};
Says WhatItSays(std::string_view sentence);
// The sentence that ends an application. To be called when the site has accepted the request, the form has gone and no
// question is left: then a sentence that merely thanks, promises an answer or cheers is enough. Empty when any sentence
// since the click may mean that something failed or is left to do, and when none says enough. `mayWait`: the page has a
// button that may be meant for the candidate; then thanks alone aren't enough.
std::string_view EndingIn(const std::vector<std::string_view>& sentences, std::string_view name, bool mayWait = false);
// "Your session has timed out".
bool EndsSession(std::string_view sentence);
// "Please correct: Telephone", also in the form "Use the back button of your browser".
bool WantsCorrected(std::string_view sentence);
// Whether the site says that it hasn't taken the form and the candidate must correct it: as above, or "Your application
// was not sent" without a word of a technical failure.
bool GivesBack(std::string_view sentence);
// "Nothing was sent": a site that broke down says so when it has received nothing.
bool SaysUnsent(std::string_view sentence);
bool LeadsBack(std::string_view sentence);
// Whether these words, with which a sentence begins, make the rest of it a condition: "Once", "If you".
bool PutsOff(std::string_view words);

std::vector<std::string_view> SentencesOf(std::string_view text);  // trimmed, none is empty

}  // namespace quillon::apply
