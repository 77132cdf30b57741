#pragma once
// Amounts of pay and what time they are for.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "answers/form.h"
#include "answers/value.h"

namespace quillon::answers {

struct Asked;
struct Said;

// What an amount of money is paid for, as keys name it: "month", "week", "day", "hour"; empty for a year.
// "month14" is one of fourteen payments in a year, "month13" one of thirteen.
struct PayPeriod {
  std::string_view unit;
  bool stated = false;  // the question says so; else it is what one means where that currency is paid
};
PayPeriod payPeriod(std::string_view question, std::string_view currency);
PayPeriod payPeriod(const Said& said, std::string_view currency);  // what asks counts first

// Whether only digits go into a field.
bool typesNumber(const Control& control, std::string_view question);

struct WishedPay {
  Value value;
  bool fits = false;  // the amount is in the currency that the question is about, and for its period
};
WishedPay wishedPay(const Asked& asked);
// Whether an answer names another time than the question: "$21 an hour", where a year's pay is asked.
bool isPayForOtherTime(const Asked& asked, std::string_view said);
// The amount of such an answer for the time that is asked, where only a number is typed: of "$21 an hour" the 21 would
// stay. Any other answer as it is; empty where nobody can tell.
std::string payForTimeAsked(const Asked& asked, std::string said);
// Whether what somebody else says that he wants can't be: the amount for a year where a month is asked, less than his
// least, another currency. `bare`: only the number will be typed.
bool contradictsWish(const Asked& asked, std::string_view said, bool bare);

}  // namespace quillon::answers
