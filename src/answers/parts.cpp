/*
 * Cuts a name, a phone number or a place, as people write them, into its pieces by looking at
 * spaces, signs and commas alone, with no list of countries or codes.
 */
#include "answers/parts.h"

#include <algorithm>

#include "answers/wording.h"
#include "base/text.h"

namespace quillon::answers {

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
  // Without the leading "+" or zeros the first piece is the country's code, if a separator follows
  // it: "+55 11 98765-4321" gives 11987654321 as National. Where nothing separates the code,
  // National keeps all the digits.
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

// front() needs at least one part, so PlaceParts must not drop empty ones.
std::string CityOf(std::string_view location) { return PlaceParts(location).front(); }

std::string CountryPartOf(std::string_view location) {
  const auto parts = PlaceParts(location);
  // A place of one part names no country: "Lisbon" gives an empty text here.
  return parts.size() > 1 ? parts.back() : std::string();
}

}  // namespace quillon::answers
