#pragma once
// Amounts of money in free text.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quillon::answers {

// The first amount in a text as plain digits, without the signs between thousands; empty when there is none.
std::string AmountText(std::string_view text);
// The currency that a text names, as three capital letters, or empty.
std::string_view CurrencyIn(std::string_view text);
// "$ per year" without another word: the money of a place that writes its own so, else that of the United States.
// "Pesos" are those of the place, or nobody knows whose.
std::string_view LocalMoneyIn(std::string_view text, std::string_view local);
// "120k USD" is 120000 and "USD". Nothing when no amount above 0 can be read.
struct Salary {
  int64_t Amount = 0;
  std::string_view Currency;  // may be empty
  bool operator==(const Salary&) const = default;
};
std::optional<Salary> ParseSalary(std::string_view text);
// Whether a label asks for a bare number, without a currency.
bool NumericOnly(std::string_view label);
// Pay as it is typed where the question, or what stands beside its field, has said a part of it: "1500" in a field with
// "€ per month", "R$ 2.300,00" where one asks "por mês". A field whose example is a bare number ("Ex.: 2.500,00") takes
// one, for the time that people there think of.
std::string PayBeside(std::string_view pay, std::string_view question, std::string_view affix = {},
                      std::string_view example = {});
// In what pay is counted there, as the sign beside its field or the question tells: 1000 for "k€", "in thousands of
// euros" and ".000 €", 10000 for "in units of 10,000 yen", 100000 for "Lakhs per annum". Else 1.
double PayUnitIn(std::string_view affix, std::string_view question);
// "Salary in €" for "Salary in T€": what the question asks, however pay is counted there.
std::string WithoutPayUnit(std::string_view question);
// Pay as it is typed where it is counted so.
std::string PayInUnits(std::string pay, std::string_view affix, std::string_view question);

}  // namespace quillon::answers
