#pragma once
// The money of the world: by which code, sign or country it is known, and roughly what it is worth.
#include <string_view>
#include <vector>

namespace quillon::judge {

struct Currency {
  std::string_view Code;
  std::string_view Countries;  // where people are paid in it, by their two letters
  double Worth = 0;            // of one unit, roughly, in dollars; 0: not known
  enum Way : unsigned {
    Monthly = 1,     // people think of their pay by the month
    Dollars = 2,     // at home "$" means it
    OnlyAtHome = 4,  // nobody is paid in it anywhere else
    MayBeAWord = 8,  // "ALL", "TOP": only in capitals beside a number it is money
    Pesos = 16,
    WellPaid = 32,  // a year's pay is far above what people elsewhere earn in a month
  };
  unsigned Ways = 0;
  bool Is(Way way) const { return Ways & way; }
};
const std::vector<Currency>& Currencies();

const Currency* FindCurrency(std::string_view code);  // in capitals; null when there is none
// By a country's two letters in any case, or empty.
std::string_view CountryCurrency(std::string_view country);
// Whose sign stands in a text, or empty. "$" alone is that of many: it means `dollars`, or nothing.
std::string_view SignedCurrency(std::string_view text, std::string_view dollars = {});
// Whether a sign that stands alone may mean a currency: "R" the rand, "kr." each of the crowns.
bool MayMean(std::string_view sign, const Currency& currency);

}  // namespace quillon::judge
