#include "answers/amounts.h"

#include "base/pattern.h"
#include "base/text.h"
#include "forms/amounts_internal.h"

namespace quillon::forms {
namespace {

// The amount in cents; nothing when the text contains no number or several. After the last sign, three digits are
// thousands.
std::optional<int64_t> centsOf(std::string_view text) {
  static const Pattern numbers(R"(\d+(?:[.,\s\x{a0}\x{202f}'’]\d+)*)");
  const auto found = numbers.findAll(text);
  if (found.size() != 1) return std::nullopt;
  const std::string_view number = found[0][0];
  const size_t sign = number.find_last_of(".,");
  const size_t decimals = sign == number.npos ? 0 : number.size() - sign - 1;
  std::string digits;
  for (const char letter : number)
    if (letter >= '0' && letter <= '9') digits += letter;
  if (digits.size() > 15) return std::nullopt;
  const int64_t value = text::integer(digits).value_or(0);
  return decimals == 2 ? value : decimals == 1 ? value * 10 : value * 100;
}

}  // namespace

std::string plainNumber(std::string_view text) {
  // "A 1" is a name and not a number
  static const Pattern begins(R"(^[^\pL\d]*(?:(?:R|US|CA?|AU?|MX|HK|S)\$|[A-Z]{3}\b|Rs\b|kr\b)?[^\pL\d]*\d)");
  const auto cents = centsOf(text);
  if (!cents || !begins.matches(text)) return {};
  if (*cents % 100 == 0) return std::to_string(*cents / 100);
  return fmt::format("{}.{:02}", *cents / 100, *cents % 100);
}

bool showsAmount(std::string_view shown, std::string_view wanted) {
  // "Curitiba1420": the field also got the text that was meant for another one
  static const Pattern joined(R"(\pL{4,}\d|\d\pL{4,})");
  const auto amount = centsOf(wanted);
  return !joined.matches(shown) && amount && *amount > 0 && centsOf(shown) == amount;
}

std::vector<std::string> amountWritings(const std::string& text) {
  static const Pattern more(R"(\d\W*\pL*\W+\pL|\d\W*\pL{4,})");  // the rest, such as "a year", would be lost
  // These words may be left out, because there a number alone means a month too.
  static const Pattern month(R"(^(.*\d) (?:por mês|al mes)$)");
  const auto monthly = month.find(text);
  const std::string plain = monthly ? std::string((*monthly)[1]) : text;
  std::vector<std::string> writings{text};
  const std::string digits = plainNumber(plain);
  if (digits.empty() || more.matches(plain) || !showsAmount(answers::AmountText(plain), plain)) return writings;
  const int64_t cents = centsOf(plain).value_or(0);
  writings.insert(writings.end(), {digits, std::to_string(cents), fmt::format("{},{:02}", cents / 100, cents % 100),
                                   fmt::format("{}.{:02}", cents / 100, cents % 100)});
  return writings;
}

int currencyOption(std::string_view currency, const std::vector<Option>& options) {
  if (text::isBlank(currency) || options.size() < 2) return -1;
  int pick = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    if (text::characters(options[i].Label) > 40) return -1;
    std::string_view named = answers::CurrencyIn(options[i].Label);
    if (named.empty()) named = answers::CurrencyIn(options[i].Value);
    if (named.empty()) return -1;  // the list belongs to another question about money
    if (!text::equalFold(named, text::trim(currency))) continue;
    if (pick >= 0) return -1;  // the options are amounts, and not currencies
    pick = int(i);
  }
  return pick;
}

}  // namespace quillon::forms
