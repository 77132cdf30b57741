#pragma once
// The intents whose answer depends on more than themselves: on the words of the question, the job, or both.
#include <string_view>

#include "answers/form.h"
#include "answers/known_internal.h"

namespace quillon::answers {

// workplace.cpp: where he would work, and how much of it in an office.
Value workMode(const Known& known, std::string_view intent, std::string_view question);
Value relocation(const Known& known, std::string_view question);
Value travel(const Known& known, std::string_view question);
Value livesThere(const Known& known, std::string_view question);  // "Are you based in the EU?"
bool namesPlace(std::string_view question);
// "Yes; No; I already live in the area": then neither a yes nor a no is the answer of who lives there.
bool livesHere(const Control& control, std::string_view home, std::string_view job);

// work_permission.cpp
Value workPermission(const Known& known, std::string_view intent, std::string_view question);
Value withoutSponsorship(const Known& known, std::string_view question);

// pay.cpp
struct WishedPay {
  Value value;
  bool fits = false;  // the amount is in the currency that the question is about, and for its period
};
WishedPay wishedPay(const Known& known, std::string_view question);
// Whether what somebody else says that he wants can't be: the amount for a year where a month is asked, less than his
// least, another currency. `bare`: only the number will be typed.
bool contradictsWish(const Known& known, std::string_view question, std::string_view said, bool bare);

// experience.cpp: what he has done, and the languages that he speaks.
Value yearsOfExperience(const Known& known, std::string_view question);
Value workedHere(const Known& known, std::string_view question);
Value languageLevel(const Known& known, std::string_view question);

}  // namespace quillon::answers
