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
  // The others may be words: "ALL", "TOP". In capitals beside a number they are money.
  static const WordIndex rare(
      {"AFN", "ALL", "AMD", "AOA", "AWG", "AZN", "BAM", "BBD", "BDT", "BHD", "BIF", "BMD", "BND", "BOB", "BSD",
       "BTN", "BWP", "BYN", "BZD", "CDF", "CRC", "CUP", "CVE", "DJF", "DOP", "DZD", "EGP", "ERN", "ETB", "FJD",
       "FKP", "GEL", "GHS", "GIP", "GMD", "GNF", "GTQ", "GYD", "HNL", "HTG", "IQD", "IRR", "JMD", "JOD", "KES",
       "KGS", "KHR", "KMF", "KPW", "KWD", "KYD", "KZT", "LAK", "LBP", "LKR", "LRD", "LSL", "LYD", "MAD", "MDL",
       "MGA", "MKD", "MMK", "MNT", "MOP", "MRU", "MUR", "MVR", "MWK", "MZN", "NAD", "NGN", "NIO", "NPR", "OMR",
       "PAB", "PGK", "PHP", "PKR", "PYG", "QAR", "RSD", "RUB", "RWF", "SAR", "SBD", "SCR", "SDG", "SHP", "SLE",
       "SOS", "SRD", "SSP", "STN", "SVC", "SYP", "SZL", "TJS", "TMT", "TND", "TOP", "TRY", "TTD", "TZS", "UGX",
       "UZS", "VES", "VUV", "WST", "XAF", "XCD", "XOF", "XPF", "YER", "ZMW", "ZWL"});
  static const Pattern beside(R"(\b([A-Z]{3})\s?\d|\d\s?([A-Z]{3})\b)");
  for (const Match& match : beside.findAll(text))
    if (const int code = rare.find(match.has(1) ? match[1] : match[2]); code >= 0) return rare.words()[size_t(code)];
  static const Phrases names{
      {1, {"reais", "real brasileiro"}},
      {2, {"euro", "euros"}},
      {4, {"pounds", "libras"}},
      {8,
       {"us dollars", "u s dollars", "american dollars", "united states dollars", "us dollar", "dolares americanos"}}};
  const uint32_t named = names.in(Normalize(text));
  if (named) return named == 1 ? "BRL" : named == 2 ? "EUR" : named == 4 ? "GBP" : named == 8 ? "USD" : "";
  static constexpr std::pair<std::string_view, std::string_view> signs[]{
      {"R$", "BRL"}, {"€", "EUR"},   {"£", "GBP"},   {"US$", "USD"}, {"CA$", "CAD"},
      {"C$", "CAD"}, {"NZ$", "NZD"}, {"HK$", "HKD"}, {"A$", "AUD"},  {"AU$", "AUD"}};
  for (const auto& [sign, code] : signs)
    if (text::contains(text, sign)) return code;
  return {};
}

std::string_view DollarsIn(std::string_view text, std::string_view local) {
  static const Pattern sign(R"((?:^|[^\p{L}])\$)");
  static const WordIndex dollars({"USD", "CAD", "AUD", "NZD", "SGD", "HKD", "MXN", "ARS", "CLP", "COP", "UYU", "BRL"});
  if (!sign.matches(text)) return {};
  return dollars.find(local) >= 0 ? local : "USD";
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

}  // namespace quillon::answers
