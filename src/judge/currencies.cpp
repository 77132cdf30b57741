/*
 * Keeps one table of currencies and answers questions about codes, countries and signs from it.
 * Currencies() joins the detailed entries with the bare codes of the rest, and FindCurrency finds
 * an entry by its position in that list; PricedCurrency builds on it. The lookups by country use
 * the detailed entries alone, as the others have no countries. Signs have their own small tables,
 * because one sign can stand for several currencies.
 */
#include "judge/currencies.h"

#include "base/phrases.h"
#include "base/text.h"

namespace quillon::judge {
namespace {

using enum Currency::Way;

// clang-format off
constexpr Currency known[] = {
    {"USD", "us", 1, Dollars | WellPaid},
    {"EUR", "ie fr de es pt it nl be lu at fi gr sk si ee lv lt mt cy hr", 1.1, WellPaid},
    {"GBP", "gb", 1.3, WellPaid},
    {"BRL", "br", 0.18, Monthly | Dollars | OnlyAtHome},
    {"CAD", "ca", 0.73, Dollars | WellPaid},
    {"AUD", "au", 0.66, Dollars | WellPaid},
    {"NZD", "nz", 0.6, Dollars | WellPaid},
    {"SGD", "sg", 0.75, Dollars},
    {"HKD", "hk", 0, Dollars},
    {"MXN", "mx", 0.055, Monthly | Dollars | OnlyAtHome | Pesos},
    {"ARS", "ar", 0.0007, Monthly | Dollars | OnlyAtHome | Pesos},
    {"CLP", "cl", 0.001, Monthly | Dollars | OnlyAtHome | Pesos},
    {"COP", "co", 0.00025, Monthly | Dollars | OnlyAtHome | Pesos},
    {"PEN", "pe", 0.27, Monthly | OnlyAtHome},
    {"UYU", "uy", 0.025, Monthly | Dollars | OnlyAtHome | Pesos},
    {"CHF", "ch", 1.15, WellPaid}, {"PLN", "pl", 0.26, Monthly}, {"SEK", "se", 0.1, Monthly | WellPaid}, {"NOK", "no", 0.095, WellPaid}, {"DKK", "dk", 0.15, Monthly | WellPaid},
    {"JPY", "jp", 0.0067}, {"INR", "in", 0.012}, {"ILS", "il", 0.28},
    {"ISK", "is", 0.007, WellPaid}, {"CZK", "cz", 0.043, Monthly}, {"HUF", "hu", 0.0027, Monthly}, {"RON", "ro", 0.22, Monthly},
    {"BGN", "bg", 0.55, Monthly}, {"ZAR", "za", 0.055, Monthly}, {"AED", "ae", 0.27, Monthly}, {"CNY", "cn", 0.14, Monthly},
    {"KRW", "kr", 0.0007}, {"TWD", "tw", 0.031, Monthly}, {"IDR", "id", 0.00006, Monthly}, {"MYR", "my", 0.22, Monthly},
    {"THB", "th", 0.028, Monthly}, {"VND", "vn", 0.00004, Monthly}, {"UAH", "ua", 0.024, Monthly},
    {"TRY", "tr", 0, MayBeAWord}, {"SAR", "sa", 0, MayBeAWord}, {"PHP", "ph", 0, MayBeAWord | Pesos},
    {"RSD", "rs", 0, MayBeAWord}, {"EGP", "eg", 0, MayBeAWord}, {"NGN", "ng", 0, MayBeAWord},
    {"KES", "ke", 0, MayBeAWord}};
// clang-format on
constexpr std::string_view others =
    "AFN ALL AMD AOA AWG AZN BAM BBD BDT BHD BIF BMD BND BOB BSD BTN BWP BYN BZD CDF CRC CUP CVE DJF DOP DZD ERN ETB "
    "FJD FKP GEL GHS GIP GMD GNF GTQ GYD HNL HTG IQD IRR JMD JOD KGS KHR KMF KPW KWD KYD KZT LAK LBP LKR LRD LSL LYD "
    "MAD MDL MGA MKD MMK MNT MOP MRU MUR MVR MWK MZN NAD NIO NPR OMR PAB PGK PKR PYG QAR RUB RWF SBD SCR SDG SHP SLE "
    "SOS SRD SSP STN SVC SYP SZL TJS TMT TND TOP TTD TZS UGX UZS VES VUV WST XAF XCD XOF XPF YER ZMW ZWL";

}  // namespace

const std::vector<Currency>& Currencies() {
  static const std::vector<Currency> all = [] {
    std::vector<Currency> list(std::begin(known), std::end(known));
    // These entries have no countries and a Worth of 0, so PricedCurrency refuses them.
    for (const std::string_view code : text::fields(others)) list.push_back({.Code = code, .Ways = MayBeAWord});
    return list;
  }();
  // The list is built once and never changed, so pointers to its elements stay valid while the
  // program runs.
  return all;
}

const Currency* FindCurrency(std::string_view code) {
  static const WordIndex codes = [] {
    std::vector<std::string> words;
    // The words must be in the same order as Currencies(), because the position found here is used
    // as an index into that list.
    for (const Currency& currency : Currencies()) words.emplace_back(currency.Code);
    return WordIndex(std::move(words));
  }();
  const int place = codes.find(code);
  return place < 0 ? nullptr : &Currencies()[size_t(place)];
}

const Currency* PricedCurrency(std::string_view code) {
  // A code can exist and still give null: HKD is known, but its Worth is 0.
  const Currency* const found = FindCurrency(text::upper(text::trim(code)));
  return found && found->Worth > 0 ? found : nullptr;
}

std::string_view CountryCurrency(std::string_view country) {
  const std::string code = text::lower(text::trim(country));
  // The length must be checked because the search below looks for any part of the list: "u" would
  // be found in "us", and an empty text in the first entry.
  if (code.size() != 2) return {};
  for (const Currency& currency : known)
    if (text::contains(currency.Countries, code)) return currency.Code;
  return {};
}

std::string_view SignedCurrency(std::string_view text, std::string_view dollars) {
  // The order matters, since the first sign contained in the text wins. "CA$" also contains "A$",
  // and "R$" contains "$", so the longer signs must come before the ones inside them.
  static constexpr std::pair<std::string_view, std::string_view> signs[]{
      {"R$", "BRL"}, {"US$", "USD"}, {"CA$", "CAD"}, {"C$", "CAD"}, {"NZ$", "NZD"}, {"HK$", "HKD"}, {"AU$", "AUD"},
      {"A$", "AUD"}, {"$", ""},      {"€", "EUR"},   {"£", "GBP"},  {"¥", "JPY"},   {"₹", "INR"},   {"Kč", "CZK"}};
  // A plain "$" without a currency for `dollars` is passed over and the search goes on, so "$ or
  // €" can still give EUR.
  for (const auto& [sign, code] : signs)
    if (text::contains(text, sign) && !(code.empty() && dollars.empty())) return code.empty() ? dollars : code;
  return {};
}

bool MayMean(std::string_view sign, const Currency& currency) {
  static constexpr std::pair<std::string_view, std::string_view> letters[]{{"r", "ZAR"},
                                                                           {"kr", "SEK NOK DKK ISK"},
                                                                           {"kronor", "SEK"},
                                                                           {"kroner", "NOK DKK"},
                                                                           {"rs", "INR PKR LKR NPR"},
                                                                           {"zł", "PLN"},
                                                                           {"kč", "CZK"},
                                                                           {"ft", "HUF"},
                                                                           {"lei", "RON"},
                                                                           {"rm", "MYR"},
                                                                           {"dhs", "AED"},
                                                                           {"fr", "CHF"}};
  // Case, outer spaces and full stops at the end don't matter: "Kr." is compared as "kr".
  const std::string bare = text::lower(text::trimRightOf(text::trim(sign), "."));
  // "$" is decided by the currency's own mark, so a new dollar or peso currency needs no entry in
  // `letters`.
  if (bare == "$") return currency.Is(Currency::Dollars);
  // The sign must match a whole entry, and the code must be in that entry's list: "kr" fits SEK
  // and NOK, but "kronor" only SEK. A sign that isn't listed, such as "R$", fits none.
  return std::ranges::any_of(letters, [&](const auto& letter) {
    return letter.first == bare && text::contains(letter.second, currency.Code);
  });
}

}  // namespace quillon::judge
