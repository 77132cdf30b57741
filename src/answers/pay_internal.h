#pragma once
// Amounts of pay: what time they are for, and under which key they are kept.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "answers/tongues_internal.h"

namespace quillon::answers {

class Candidate;

// What an amount of money is paid for, as keys name it: "month", "week", "day", "hour"; empty for a year.
struct PayPeriod {
  std::string_view unit;
  bool stated = false;  // the question says so; else it is what one means where that currency is paid
};
PayPeriod payPeriod(std::string_view question, std::string_view currency);
// Whether one names pay by the month where this currency is used.
bool paidMonthly(std::string_view currency);

// Whether somebody can be paid so little in a year. Where one is paid by the month, that amount is easily given for a
// year by mistake.
bool canBeForYear(int64_t amount, std::string_view currency);

// The least that he wants to earn in this currency for such a time, whatever time he named it for: a month is a twelfth
// of a year, a year has 2,080 hours of work. Nothing for a day or a week, and where his amount can't be for that time.
struct LeastPay {
  int64_t amount = 0;      // never below what he said
  bool ofProfile = false;  // else from an answer that he saved
};
std::optional<LeastPay> leastPay(const Candidate& candidate, std::string_view currency, std::string_view unit);

// An amount with its currency as people write it, and for what time it is: nothing when the question says so itself.
std::string writtenPay(int64_t amount, std::string_view currency, Tongue tongue,
                       std::optional<std::string_view> unit = std::nullopt);

// An amount that names its currency.
std::string withCurrency(std::string_view amount, std::string_view currency);

// The key of the pay that one wants in this currency for a month, a week, a day or an hour.
std::string payKey(std::string_view currency, std::string_view unit);

}  // namespace quillon::answers
