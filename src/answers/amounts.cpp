#include "answers/amounts.h"

#include <cmath>

#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {

std::string AmountText(std::string_view text) {
  static const Pattern amount(R"(\d[\d.,\s]*)");
  const auto match = amount.find(text);
  if (!match) return "";
  const std::string_view found = text::trimRightOf(text::trim((*match)[0]), ".,");
  static const Pattern thousands(R"(^\d{1,3}([.,\s]\d{3})+$)");
  const bool grouped = thousands.matches(found);
  std::string plain;
  for (const char c : found)
    if ((c >= '0' && c <= '9') || (!grouped && (c == '.' || c == ','))) plain += c;
  // "80k", "5 mil", "80-100k"
  static const Pattern thousand(R"((?i)^\s*(?:(?:-|–|to|a|até)\s*\d[\d.,\s]*)?(?:k|mil)\b)");
  if (!thousand.matches(text.substr(match->end))) return plain;
  const auto number = text::number(text::replaceAll(plain, ",", "."));
  return number && *number < 1e9 ? std::to_string(std::llround(*number * 1000)) : plain;
}

std::string_view CurrencyIn(std::string_view text) {
  static const WordIndex codes({"USD", "EUR", "GBP", "BRL", "CAD", "AUD", "CHF", "JPY", "INR", "MXN",
                                "ARS", "CLP", "COP", "PEN", "UYU", "PLN", "SEK", "NOK", "DKK", "ISK",
                                "CZK", "HUF", "RON", "BGN", "ZAR", "NZD", "SGD", "HKD", "ILS", "AED",
                                "CNY", "KRW", "TWD", "IDR", "MYR", "THB", "VND", "UAH"});
  const std::string upper = text::upper(text);
  for (const std::string_view word :
       text::splitWhere(upper, [](char32_t c) { return !text::isLetter(c) && !text::isDigit(c) && c != U'_'; }))
    if (const int code = codes.find(word); code >= 0) return codes.words()[size_t(code)];
  static constexpr std::pair<std::string_view, std::string_view> signs[]{
      {"R$", "BRL"}, {"€", "EUR"}, {"£", "GBP"}, {"US$", "USD"}};
  for (const auto& [sign, code] : signs)
    if (text::contains(text, sign)) return code;
  return {};
}

std::optional<Salary> ParseSalary(std::string_view text) {
  const auto number = text::number(text::replaceAll(AmountText(text), ",", "."));
  if (!number || !(*number > 0) || !(*number < 9e15)) return std::nullopt;
  return Salary{int64_t(*number), CurrencyIn(text)};
}

bool NumericOnly(std::string_view label) {
  static const Phrases phrases{"numeric",         "numerical",   "numbers only",     "only numbers", "number only",
                               "only the number", "no currency", "without currency", "numerico",     "apenas numeros",
                               "somente numeros", "sem moeda",   "solo numeros",     "sin moneda"};
  return phrases.in(Normalize(label));
}

NameParts SplitName(std::string_view name) {
  const auto words = text::fields(name);
  if (words.empty()) return {};
  return {std::string(words[0]), text::join(std::vector(words.begin() + 1, words.end()), " ")};
}

PhoneNumber ReadPhone(std::string_view text) {
  text = text::trim(text);
  PhoneNumber phone{.International = text.starts_with("+") || text.starts_with("00"), .Digits = DigitsOf(text)};
  if (phone.International) phone.Digits = text::withoutPrefix(phone.Digits, "00");
  phone.National = phone.Digits;
  const auto pieces = text::splitWhere(text::trimLeftOf(text, "+0"),
                                       [](char32_t c) { return c == ' ' || c == '(' || c == ')' || c == '-'; });
  if (phone.International && pieces.size() > 1) phone.National = text::withoutPrefix(phone.Digits, pieces[0]);
  return phone;
}

std::vector<std::string> PlaceParts(std::string_view location) {
  std::string text(location);
  for (const std::string_view dash : {" - ", " – ", " — "}) text = text::replaceAll(text, dash, ",");
  if (text.size() > 3 && text[text.size() - 3] == '/') text[text.size() - 3] = ',';  // "Campinas/SP"
  std::vector<std::string> parts;
  for (const std::string_view part : text::split(text, ",")) parts.emplace_back(text::trim(part));
  return parts;
}

std::string CityOf(std::string_view location) { return PlaceParts(location).front(); }

std::string CountryPartOf(std::string_view location) {
  const auto parts = PlaceParts(location);
  return parts.size() > 1 ? parts.back() : std::string();
}

}  // namespace quillon::answers
