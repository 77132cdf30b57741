#pragma once
// What a site's words say of an application after the click that sends it. No phrase is known as a whole: a sentence
// says that an application has arrived when it names what was sent and that it came in, in this order or the other, and
// nothing in it denies that or puts it off. Its words stand in words/answers.txt.
#include <cstdint>
#include <string_view>
#include <vector>

namespace quillon::apply {

enum class Says : uint8_t {
  Nothing,
  Arrived,    // "We have received your application", "Thank you for applying"
  Thanks,     // "Thank you!", and doesn't say for what, or says that he'll hear from them
  Interest,   // "Thanks for your interest", which many a page tells everybody, or "Your reference is 18272"
  Promises,   // "We'll be in touch"
  Left,       // the candidate must do something before it counts: "Please confirm your e-mail address to complete it"
  Trouble,    // "Your application could not be sent", "Something went wrong"
  Refused,    // "We can't accept your application"
  Otherwise,  // something else was done with it: "Your application has been saved"
  Sorry,      // it regrets something, which may also be that it can't answer everybody
};
Says WhatItSays(std::string_view sentence);
// Where a site has taken the application, its form is gone and nothing there waits for him, nearly any words end it:
// the first of them that speak of that, thank, promise or cheer. Empty, where one among all that the page has said
// since the click may mean that something is wrong or left to do, or nobody knows what it says. Beside a button that
// may wait for him, thanks alone aren't enough.
std::string_view EndingIn(const std::vector<std::string_view>& sentences, std::string_view name, bool mayWait = false);
// "Your session has timed out".
bool EndsSession(std::string_view sentence);
// "Please correct: Telephone", and "Use the back button of your browser", which stands beside it.
bool WantsCorrected(std::string_view sentence);
// The same, or "Your application was not sent", without a word of something that went wrong on its way: so a site says
// that it hasn't taken what it gives back.
bool GivesBack(std::string_view sentence);
// "Nothing was sent": so a site that broke down says that it hasn't got the application.
bool SaysUnsent(std::string_view sentence);
bool LeadsBack(std::string_view sentence);
// Whether these words, which begin a sentence, put off the rest of it: "Once", "If you".
bool PutsOff(std::string_view words);

std::vector<std::string_view> SentencesOf(std::string_view text);  // trimmed, none is empty

}  // namespace quillon::apply
