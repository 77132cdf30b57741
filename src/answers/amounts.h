#pragma once
// Amounts of money in free text, and the parts of names, phone numbers and places.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quillon::answers {

// The first amount in a text as plain digits, without the signs between thousands; empty when there is none.
std::string AmountText(std::string_view text);
// The currency that a text names, as three capital letters, or empty.
std::string_view CurrencyIn(std::string_view text);
// "120k USD" is 120000 and "USD". Nothing when no amount above 0 can be read.
struct Salary {
  int64_t Amount = 0;
  std::string_view Currency;  // may be empty
  bool operator==(const Salary&) const = default;
};
std::optional<Salary> ParseSalary(std::string_view text);
// Whether a label asks for a bare number, without a currency.
bool NumericOnly(std::string_view label);

// A name's first word, and the words after it.
struct NameParts {
  std::string First, Rest;
  bool operator==(const NameParts&) const = default;
};
NameParts SplitName(std::string_view name);

// "+55 (11) 98765-4321", as people write it.
struct PhoneNumber {
  bool International = false;  // it names its country
  std::string Digits;          // all of them, without the "00" of calls abroad
  std::string National;        // without the country's code, if that stands apart
};
PhoneNumber ReadPhone(std::string_view text);

// "São Paulo - SP, Brazil" is in the city "São Paulo" and the country "Brazil". A place of one part names no country.
std::string CityOf(std::string_view location);
std::vector<std::string> PlaceParts(std::string_view location);  // the city first
std::string CountryPartOf(std::string_view location);

}  // namespace quillon::answers
