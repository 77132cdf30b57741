#pragma once
// Currencies: their codes, signs and countries, and roughly what they are worth.
#include <string_view>
#include <vector>

namespace quillon::judge {

struct Currency {
  std::string_view Code;
  std::string_view Countries;  // the two-letter codes of the countries where people are paid in it
  double Worth = 0;            // of one unit in dollars, roughly; 0 when unknown
  enum Way : unsigned {
    Monthly = 1,     // pay is usually named by the month
    Dollars = 2,     // "$" means this currency in its own country
    OnlyAtHome = 4,  // no other country pays in it
    MayBeAWord = 8,  // "ALL" and "TOP" are also words: they only count in capitals beside a number
    Pesos = 16,
    WellPaid = 32,  // the pay of a year is far above what people elsewhere earn in a month
  };
  unsigned Ways = 0;
  bool Is(Way way) const { return Ways & way; }
};
const std::vector<Currency>& Currencies();

const Currency* FindCurrency(std::string_view code);  // `code` is in capitals; null when there is no such currency
// The same by a code in any case; null also when nobody knows what the currency is worth.
const Currency* PricedCurrency(std::string_view code);
// By a country's two letters in any case, or empty.
std::string_view CountryCurrency(std::string_view country);
// The currency whose sign stands in a text, or empty. "$" is used by many countries: it means the currency `dollars`,
// or nothing if that is empty.
std::string_view SignedCurrency(std::string_view text, std::string_view dollars = {});
// Whether a sign that stands alone may mean this currency: "R" means the rand, "kr." any of the crowns.
bool MayMean(std::string_view sign, const Currency& currency);

}  // namespace quillon::judge
