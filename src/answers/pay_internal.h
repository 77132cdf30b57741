#pragma once
// Amounts of pay and what time they are for.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "answers/known_internal.h"
#include "answers/tongues_internal.h"

namespace quillon::answers {

// What an amount of money is paid for, as keys name it: "month", "week", "day", "hour"; empty for a year.
// "month14" is one of fourteen payments in a year.
struct PayPeriod {
  std::string_view unit;
  bool stated = false;  // the question says so; else it is what one means where that currency is paid
};
PayPeriod payPeriod(std::string_view question, std::string_view currency);
PayPeriod payPeriod(const Said& said, std::string_view currency);  // what asks counts first

// Whether only digits go into a field.
bool typesNumber(const Control& control, std::string_view question);

// The least that he wants to earn in this currency for such a time, whatever time he named it for: a month is a twelfth
// of a year, a year has 2,080 hours of work. Nothing for a day or a week, and where nobody knows what his amount is
// for.
struct LeastPay {
  double amount = 0;       // never below what he said; of an hour to the cent
  bool ofProfile = false;  // else from an answer that he saved
};
std::optional<LeastPay> leastPay(const Candidate& candidate, std::string_view currency, std::string_view unit);

// An amount with its currency as people write it, and for what time it is: nothing when the question says so itself.
std::string writtenPay(double amount, std::string_view currency, Tongue tongue,
                       std::optional<std::string_view> unit = std::nullopt);

// An amount that names its currency.
std::string withCurrency(std::string_view amount, std::string_view currency);

struct WishedPay {
  Value value;
  bool fits = false;  // the amount is in the currency that the question is about, and for its period
};
WishedPay wishedPay(const Asked& asked);
// Whether what somebody else says that he wants can't be: the amount for a year where a month is asked, less than his
// least, another currency. `bare`: only the number will be typed.
bool contradictsWish(const Asked& asked, std::string_view said, bool bare);

}  // namespace quillon::answers
