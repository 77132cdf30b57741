#pragma once
// Amounts of pay: what time they are for, and under which key they are kept.
#include <cstdint>
#include <string>
#include <string_view>

#include "answers/tongues_internal.h"

namespace quillon::answers {

// What an amount of money is paid for, as keys name it: "month", "week", "day", "hour"; empty for a year.
struct PayPeriod {
  std::string_view unit;
  bool stated = false;  // the question says so; else it is what one means where that currency is paid
};
PayPeriod payPeriod(std::string_view question, std::string_view currency);
// Whether one names pay by the month where this currency is used.
bool paidMonthly(std::string_view currency);

// An amount for a year with its currency and period, as people write it.
std::string yearlyPay(int64_t amount, std::string_view currency, Tongue tongue);

// An amount that names its currency.
std::string withCurrency(std::string_view amount, std::string_view currency);

// The key of the pay that one wants in this currency for a month, a week, a day or an hour.
std::string payKey(std::string_view currency, std::string_view unit);

}  // namespace quillon::answers
